/*
 * Gets the look and geometry of a scroll bar from the application's Qt style and follows one press
 * on it. Drawing, hit tests and thumb geometry all use the same style option, so they agree with
 * each other. The tracker runs from Begin through Move and Repeat to End and sends scroll codes to
 * the function given to Begin. It keeps no bar; callers pass a current one each time.
 */
#include "platform/window/controls/scroll_bar_part.h"

#include "platform/window/core/convert.h"
#include "platform/window/drawing/whole_pixels.h"

#include <QApplication>
#include <QPainter>
#include <QStyleOptionSlider>

// The last position still shows a full page: 0 to 99 with a page of 10 ends at 90. A page larger
// than the range gives nMin, never less.
int CScrollBarPart::GetLimit() const { return std::max(info.nMin, info.nMax - std::max(info.nPage - 1, 0)); }

static QStyleOptionSlider MakeOption(const CScrollBarPart &bar) {
    QStyleOptionSlider option;
    option.rect = QRect(QPoint(), ToQt(bar.size));
    option.palette = QApplication::palette();
    option.palette.setCurrentColorGroup(bar.enabled ? QPalette::Active : QPalette::Disabled);
    option.orientation = bar.vertical ? Qt::Vertical : Qt::Horizontal;
    option.state = QStyle::State_Active;
    option.state.setFlag(QStyle::State_Enabled, bar.enabled);
    option.state.setFlag(QStyle::State_Horizontal, !bar.vertical);
    option.state.setFlag(QStyle::State_Sunken, bar.pressed != QStyle::SC_None);
    option.minimum = bar.info.nMin;
    option.maximum = bar.GetLimit();
    option.pageStep = std::max(bar.info.nPage, 1);
    option.singleStep = 1;
    option.sliderPosition = option.sliderValue = std::clamp(bar.info.nPos, option.minimum, option.maximum);
    option.subControls = QStyle::SC_All;
    option.activeSubControls = bar.pressed;
    return option;
}

static QRect GetRect(const CScrollBarPart &bar, QStyle::SubControl part) {
    const QStyleOptionSlider option = MakeOption(bar);
    return QApplication::style()->subControlRect(QStyle::CC_ScrollBar, &option, part);
}

void CScrollBarPart::Draw(QPainter &painter, POINT at) const {
    const QStyleOptionSlider option = MakeOption(*this);
    const CWholePixels pixels(painter, option.rect.translated(ToQt(at)), CWholePixels::sign);
    painter.setClipRect(option.rect.adjusted(-1, -1, 0, 0), Qt::IntersectClip); // the style draws the thumb wider
    QApplication::style()->drawComplexControl(QStyle::CC_ScrollBar, &option, &painter);
}

QStyle::SubControl CScrollBarPart::HitTest(POINT point) const {
    const QStyleOptionSlider option = MakeOption(*this);
    return QApplication::style()->hitTestComplexControl(QStyle::CC_ScrollBar, &option, ToQt(point));
}

int CScrollBarPart::GetThumbStart() const {
    const QRect thumb = GetRect(*this, QStyle::SC_ScrollBarSlider);
    return vertical ? thumb.top() : thumb.left();
}

int CScrollBarPart::PositionOfThumb(int start) const {
    const QRect groove = GetRect(*this, QStyle::SC_ScrollBarGroove), thumb = GetRect(*this, QStyle::SC_ScrollBarSlider);
    const int first = vertical ? groove.top() : groove.left();
    const int room = vertical ? groove.height() - thumb.height() : groove.width() - thumb.width();
    // With a groove from 16, 100 long, a thumb of 20 and positions 0 to 90, a start of 56 is 40 of
    // 80 free pixels and gives 45. Starts beyond either end give the first or last position.
    return QStyle::sliderValueFromPosition(info.nMin, GetLimit(), start - first, room);
}

static constexpr struct {
    QStyle::SubControl part;
    UINT code;
} kSteps[] = {
    {QStyle::SC_ScrollBarSubLine, SB_LINEUP},
    {QStyle::SC_ScrollBarAddLine, SB_LINEDOWN},
    {QStyle::SC_ScrollBarSubPage, SB_PAGEUP},
    {QStyle::SC_ScrollBarAddPage, SB_PAGEDOWN},
};

// The thumb has no row in the table, so pressing it reports nothing until it moves.
void CScrollTracker::Step() {
    const Report report = m_report; // the program may end the tracking
    for (const auto &step : kSteps)
        if (step.part == m_pressed)
            return report(step.code, 0);
}

void CScrollTracker::Begin(const CScrollBarPart &bar, POINT point, Report report) {
    m_report = std::move(report);
    m_point = point;
    m_position = bar.info.nPos;
    m_pressed = bar.HitTest(point);
    // Keeps the thumb from jumping to the mouse: pressed at 60 on a thumb that starts at 50, the
    // grip is 10, and a move to 75 puts the start at 65.
    m_grip = (bar.vertical ? point.y : point.x) - bar.GetThumbStart();
    Step();
}

void CScrollTracker::Move(const CScrollBarPart &bar, POINT point) {
    // Kept for arrows and page areas too, because Repeat tests this point.
    m_point = point;
    if (m_pressed != QStyle::SC_ScrollBarSlider)
        return;
    m_position = bar.PositionOfThumb((bar.vertical ? point.y : point.x) - m_grip);
    const Report report = m_report;
    report(SB_THUMBTRACK, m_position);
}

void CScrollTracker::Repeat(const CScrollBarPart &bar) {
    // Steps pause while the mouse is off the pressed part, and also once the thumb has arrived
    // under it.
    if (bar.HitTest(m_point) == m_pressed)
        Step();
}

void CScrollTracker::End() {
    // The state is cleared before anything is reported, so an End called from within a report
    // finds no function and returns.
    const Report report = std::exchange(m_report, {});
    const bool dragged = std::exchange(m_pressed, QStyle::SC_None) == QStyle::SC_ScrollBarSlider;
    if (!report)
        return;
    // Copied because the first report may start a new tracking, which sets m_position again.
    const int position = m_position;
    if (dragged)
        report(SB_THUMBPOSITION, position);
    report(SB_ENDSCROLL, 0);
}
