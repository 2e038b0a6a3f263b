/*
 * Keeps the Qt cursor behind each handle in one map. CreateCursor adds images under new handles;
 * GetQCursor looks handles up and builds the others on first use.
 */
#include "platform/window/desktop/cursors.h"

#include <QCursor>
#include <QPixmap>

#include <map>

// Never freed: cursors must not outlive the application object.
static auto &made = *new std::map<HCURSOR, QCursor>;

HCURSOR CreateCursor(const QImage &image, CPoint hotSpot) {
    static HCURSOR last(100); // beyond the standard ones
    // The first image gets 101, and numbers are not used again.
    last = HCURSOR(last.value + 1);
    made[last] = QCursor(QPixmap::fromImage(image), hotSpot.x, hotSpot.y);
    return last;
}

const QCursor &GetQCursor(HCURSOR cursor) {
    static constexpr Qt::CursorShape kShapes[] = {
        Qt::ArrowCursor,        Qt::WaitCursor,      Qt::CrossCursor,     Qt::IBeamCursor,   Qt::SizeHorCursor,
        Qt::SizeVerCursor,      Qt::SizeFDiagCursor, Qt::SizeBDiagCursor, Qt::SizeAllCursor, Qt::ForbiddenCursor,
        Qt::PointingHandCursor, Qt::WhatsThisCursor, Qt::SplitVCursor,    Qt::SplitHCursor,  Qt::BusyCursor};
    const auto found = made.find(cursor);
    if (found != made.end())
        return found->second;
    // Standard handles count from 1: 1 is the arrow, 15 the busy cursor.
    const bool known = cursor && cursor.value <= std::size(kShapes);
    // References into a std::map stay valid while other cursors are added, so callers may keep
    // this one.
    return made[cursor] = QCursor(known ? kShapes[cursor.value - 1] : Qt::ArrowCursor);
}
