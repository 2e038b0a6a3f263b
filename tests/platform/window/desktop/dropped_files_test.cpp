/*
 * Checks that files dropped on a window reach its callback one path at a time. Qt drag and drop
 * events are sent straight to the widget behind the window, which is found by its title.
 */
#include "platform/window/desktop/dropped_files.h"

#include "platform/window/core/wnd.h"
#include "tests/driver/driver.h"

#include <QApplication>
#include <QDropEvent>
#include <QMimeData>
#include <QUrl>
#include <QWidget>

#include <gmock/gmock.h>

namespace {

TEST(DroppedFiles, AreReportedOneByOne) {
    RegisterWindowClass("Target", {});
    CWnd window;
    window.CreateEx(0, "Target", "Herd", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(0, 0, 200, 100), nullptr, 0);
    std::vector<CString> paths;
    AcceptDroppedFiles(window, [&](const CString &path) { paths.push_back(path); });

    QWidget *host = nullptr;
    for (QWidget *widget : QApplication::topLevelWidgets())
        if (widget->isVisible() && widget->windowTitle() == "Herd")
            host = widget;
    ASSERT_TRUE(host && host->acceptDrops());
    const auto drop = [&](const QMimeData &data) {
        QDragEnterEvent enter({5, 5}, Qt::CopyAction, &data, Qt::LeftButton, Qt::NoModifier);
        // Ignored beforehand, so that only the receiver can turn it into an accepted one; the drop
        // follows only then.
        enter.ignore();
        QApplication::sendEvent(host, &enter);
        // Shift and the offered actions suggest a move, yet the answer must be a copy.
        QDropEvent event({5, 5}, Qt::CopyAction | Qt::MoveAction, &data, Qt::LeftButton, Qt::ShiftModifier);
        if (enter.isAccepted()) {
            QApplication::sendEvent(host, &event);
            EXPECT_EQ(event.dropAction(), Qt::CopyAction) << "the file stays where it is";
        }
        return enter.isAccepted();
    };
    QMimeData files, text;
    // The web address is passed over without spoiling the drop, whereas plain text is refused even
    // if it reads like a path.
    files.setUrls({QUrl::fromLocalFile("/data/Herd.sdg"), QUrl("https://kennel.example/Herd.sdg"),
                   QUrl::fromLocalFile("/data/My dogs.sdg")});
    text.setText("/data/Herd.sdg");
    EXPECT_TRUE(drop(files));
    EXPECT_FALSE(drop(text));
    EXPECT_THAT(paths, testing::ElementsAre(CString("/data/Herd.sdg"), CString("/data/My dogs.sdg")));
}

} // namespace
