#include "bench/platform/toolkit/start.h"

#include "platform/window/core/message_loop.h"

#include <QApplication>

void StartWithoutDisplay() {
    if (qApp)
        return;
    qputenv("QT_QPA_PLATFORM", "offscreen");
    // Without a display there is nothing to raise or grab, of which the toolkit would complain between the figures.
    qInstallMessageHandler([](QtMsgType, const QMessageLogContext &, const QString &) {});
    static char name[] = "bench";
    static char *arguments[] = {name, nullptr};
    static int count = 1;
    StartWindowLayer(count, arguments);
}
