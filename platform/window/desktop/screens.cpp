#include "platform/window/desktop/screens.h"

#include "platform/data/system/system.h"
#include "platform/window/core/host_widget.h"
#include "platform/window/core/message_queue.h"
#include "platform/window/dialogs/dialog_keys.h"
#include "platform/window/dialogs/dialog_window.h"

#include <QApplication>
#include <QScreen>

#include <cmath>

const QScreen &GetCurrentScreen() {
    const CWnd *main = AfxGetMainWnd();
    for (HWND window : {GetActiveTop(), main ? main->m_hWnd : HWND()})
        if (const auto node = FindNode(window); node && node->host)
            return *node->host->screen();
    return *QGuiApplication::primaryScreen();
}

// What the window manager's frame will leave of the area. The owner's tells of it before the window is shown.
static CRect GetRoom(const CNode &window, const CRect &area) {
    constexpr int kUsualTitle = 30;
    if ((window.style & WS_CAPTION) != WS_CAPTION)
        return area;
    const auto owner = FindNode(window.owner);
    const QWidget *shown = window.visible ? window.host : owner && owner->visible ? owner->host : nullptr;
    if (!shown)
        return {area.left, area.top + kUsualTitle, area.right, area.bottom};
    const CRect inside = FromQt(shown->geometry()), outside = FromQt(shown->frameGeometry());
    return {area.left + inside.left - outside.left, area.top + inside.top - outside.top,
            area.right + inside.right - outside.right, area.bottom + inside.bottom - outside.bottom};
}

static void KeepInside(CNode &window, const CRect &room) {
    if (window.className == kDialogClass)
        static_cast<CDialogBehaviour &>(*window.behaviour).FitHeight(room.Height());
    if (window.dead)
        return;
    const CRect &rect = window.rect;
    const CPoint place(std::max(room.left, std::min(rect.left, room.right - rect.Width())),
                       std::max(room.top, std::min(rect.top, room.bottom - rect.Height())));
    SetNodeRect(window, CRect(place, rect.Size()), SWP_NOSIZE);
}

int GetTitleHeight() {
    const auto active = FindNode(GetActiveTop());
    return active && active->host ? active->host->geometry().top() - active->host->frameGeometry().top() : 0;
}

int GetRoomFor(const CNode &dialog) { return GetRoom(dialog, System().workArea()).Height(); }

void FitDialog(CNode &dialog) {
    if (const CRect room = GetRoom(dialog, System().workArea()); dialog.rect.Height() > room.Height())
        KeepInside(dialog, room);
}

void KeepOnScreen(CNode &window) {
    if (window.visible && window.showState == SW_RESTORE && !window.host->IsPopup())
        KeepInside(window, GetRoom(window, FromQt(window.host->screen()->availableGeometry())));
}

void WatchScreens() {
    const auto tell = [] {
        for (HWND window : GetTopLevelWindows())
            QueueHostEvent(window, EHostEvent::screenChanged);
    };
    const auto watch = [tell](const QScreen *screen) {
        QObject::connect(screen, &QScreen::availableGeometryChanged, qApp, tell);
    };
    std::ranges::for_each(QGuiApplication::screens(), watch);
    QObject::connect(qApp, &QGuiApplication::screenAdded, qApp, watch);
    QObject::connect(qApp, &QGuiApplication::screenRemoved, qApp, tell);
}

// As the user has set it: the size that is drawn is rounded to pixels.
static double GetPoints(const QFont &font) {
    constexpr double kPointsOfPixel = 0.75;
    return font.pointSizeF() > 0 ? font.pointSizeF() : font.pixelSize() * kPointsOfPixel;
}

// In quarters, at which lines stay sharp. The usual sizes, 9 to 11 points, leave everything as it is.
static double GetFontScale() {
    constexpr double kUsualSize = 10, kStep = 0.25, kLargest = 3;
    if (QGuiApplication::platformName() != QLatin1String("xcb")) // no desktop
        return 1;
    const double size = GetPoints(QGuiApplication::font());
    return std::clamp(std::round(size / kUsualSize / kStep) * kStep, 1.0, kLargest);
}

void StartToolkit(int &argc, char **argv) {
    constexpr char kScale[] = "QT_SCALE_FACTOR"; // read once, when the application object is made
    const std::vector<char *> arguments(argv, argv + argc);
    auto *application = new QApplication(argc, argv); // lives as long as the process: static objects may still need it
    const double scale = GetFontScale();
    if (scale == 1)
        return;

    delete application;
    argc = int(arguments.size());
    std::ranges::copy(arguments, argv);
    const QByteArray before = qgetenv(kScale);
    qputenv(kScale, QByteArray::number(scale * (before.isEmpty() ? 1 : before.toDouble())));
    new QApplication(argc, argv);
    if (before.isNull()) // programs that this one starts see to their own scale
        qunsetenv(kScale);
    else
        qputenv(kScale, before);

    QFont font = QApplication::font(); // of the desktop's dialogs, which would grow twice
    font.setPointSizeF(GetPoints(font) / scale);
    QApplication::setFont(font);
}
