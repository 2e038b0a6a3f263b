/*
 * Answers questions about sizes from a fixed table, but asks the desktop for the screen, the title
 * bar and the wheel.
 */
#include "platform/window/desktop/system_metrics.h"

#include "platform/window/core/convert.h"
#include "platform/window/desktop/screens.h"

#include <QGuiApplication>
#include <QScreen>
#include <QStyleHints>

int GetSystemMetrics(int index) {
    // The SM_ constants are the indexes: SM_CXVSCROLL is 2 and gives 17. The zeros at 0, 1 and 13
    // only hold places, since those are answered before the table is read.
    static constexpr int kSizes[] = {0, 0, 17, 17, 1, 1, 2, 2, 32, 32, 16, 16, 20, 0, 4, 4, 4, 4};
    if (index == SM_CXSCREEN || index == SM_CYSCREEN) {
        const QSize size = GetCurrentScreen().size();
        return index == SM_CXSCREEN ? size.width() : size.height();
    }
    if (index == SM_CYCAPTION)
        return GetTitleHeight();
    return index > SM_CYSCREEN && index < int(std::size(kSizes)) ? kSizes[index] : 0;
}

bool IsOnScreen(const RECT &rect) {
    // Screens are asked one by one, as the rectangle around them all may have gaps.
    const QList<QScreen *> screens = QGuiApplication::screens();
    return std::any_of(screens.begin(), screens.end(),
                       [&](const QScreen *screen) { return screen->geometry().intersects(ToQt(rect)); });
}

CFont &GetMessageFont() { return GetDefaultGuiFont(); }
CFont &GetMenuFont() { return GetDefaultGuiFont(); }
int GetWheelLines() { return QGuiApplication::styleHints()->wheelScrollLines(); }
