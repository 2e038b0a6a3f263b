/*
 * Brings up Qt and then connects the window layer to the rest of the program by filling the
 * function pointers of System(). The platform must be chosen before StartToolkit, while the
 * locale, the style and the watchers are set after it.
 */
#include "platform/data/system/system.h"
#include "platform/window/accessibility/screen_reader.h"
#include "platform/window/core/blink.h"
#include "platform/window/core/convert.h"
#include "platform/window/core/message_queue.h"
#include "platform/window/core/window_tree.h"
#include "platform/window/desktop/desktop.h"
#include "platform/window/desktop/screens.h"
#include "platform/window/desktop/session_end.h"
#include "platform/window/dialogs/message_box.h"
#include "platform/window/printing/cups_server.h"

#include <QApplication>
#include <QLoggingCategory>
#include <QScreen>
#include <QStyleFactory>

#include <clocale>

void StartWindowLayer(int &argc, char **argv) {
    // Windows must know their place on the screen, which Wayland keeps from them. Printing needs none.
    if (!qEnvironmentVariableIsSet("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "xcb;offscreen");
    const auto silenceToolkit = [] { QLoggingCategory::setFilterRules("qt.qpa.*=false\ndefault.warning=false"); };
    if (qEnvironmentVariableIsEmpty("DISPLAY")) // the program itself tells what it can't do without one
        silenceToolkit();
    StartToolkit(argc, argv);
    if (IsDisplayMissing()) // the one that was named is gone
        silenceToolkit();
    // On Unix QApplication takes over the locale of the environment, where a decimal comma would
    // change how C functions read and write numbers.
    std::setlocale(LC_NUMERIC, "C");
    QApplication::setStyle(QStyleFactory::create("Fusion"));
    QApplication::setQuitOnLastWindowClosed(false);
    StartRawInput();
    WatchScreens();
    StartScreenReader();
    WatchSessionEnd();

    SetPrintServer(new CCupsServer);
    // Chosen once, at the start: without a display nobody could see or close a box.
    System().messageBox = IsDisplayMissing() ? &TellOnStandardError : &ShowPlainMessageBox;
    System().isKeyDown = &IsKeyDown;
    System().beep = &BeepAndBlink;
    System().openWithProgram = &OpenWithProgram;
    System().openLink = &OpenLink;
    System().workArea = [] { return FromQt(GetCurrentScreen().availableGeometry()); };
    System().screenSize = [] {
        const QScreen &screen = GetCurrentScreen();
        // Qt gives the size in device-independent pixels: 1280 by 720 at a ratio of 1.5 becomes
        // 1920 by 1080.
        const QSizeF size = QSizeF(screen.size()) * screen.devicePixelRatio();
        return CSize(qRound(size.width()), qRound(size.height()));
    };
}
