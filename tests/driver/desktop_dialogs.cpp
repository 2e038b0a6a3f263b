/*
 * Polls with a timer that fires in whatever Qt event loop runs, so a dialog's own blocking loop
 * cancels it.
 */
#include "tests/driver/desktop_dialogs.h"

#include <QApplication>
#include <QDialog>
#include <QTimer>

std::shared_ptr<void> CancelDesktopDialogs() {
    const auto timer = std::make_shared<QTimer>();
    timer->callOnTimeout([] {
        if (auto *dialog = qobject_cast<QDialog *>(QApplication::activeModalWidget()))
            dialog->reject();
    });
    timer->start(5);
    return timer;
}
