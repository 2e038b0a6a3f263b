/*
 * Brings signals into the message loop through a pipe: the handler writes the signal's number as
 * one byte, and a notifier on the other end reads it and calls back with the name.
 */
#include "platform/window/desktop/end_signals.h"

#include "platform/window/core/message_queue.h"

#include <QApplication>
#include <QSocketNotifier>

#include <cerrno>
#include <csignal>
#include <cstring>
#include <fcntl.h>
#include <unistd.h>

static int pipeEnds[2];

static void OnSignal(int number) { // may do little more than this
    // write may change errno under the code that the signal has interrupted.
    const int error = errno;
    const char byte = char(number);
    [[maybe_unused]] const ssize_t count = write(pipeEnds[1], &byte, 1);
    errno = error;
}

void WatchEndSignals(std::function<void(const CString &signal)> onSignal) {
    // Neither end may block: the handler must return even when the pipe is full, and the reading
    // loop ends when nothing is left.
    if (pipe2(pipeEnds, O_CLOEXEC | O_NONBLOCK) != 0)
        return;
    auto *notifier = new QSocketNotifier(pipeEnds[0], QSocketNotifier::Read, qApp);
    QObject::connect(notifier, &QSocketNotifier::activated, notifier, [onSignal = std::move(onSignal)] {
        // SIGTERM arrives as byte 15, for which sigabbrev_np gives "TERM".
        for (char number; read(pipeEnds[0], &number, 1) == 1;)
            GuardCallFromQt([&] { onSignal(CString("SIG") + sigabbrev_np(number)); });
    });
    for (int number : {SIGTERM, SIGINT, SIGHUP}) {
        struct sigaction old, action{};
        action.sa_handler = OnSignal;
        action.sa_flags = SA_RESTART;
        if (sigaction(number, nullptr, &old) == 0 && old.sa_handler != SIG_IGN) // as nohup wants it
            sigaction(number, &action, nullptr);
    }
}
