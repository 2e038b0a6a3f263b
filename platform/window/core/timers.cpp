/*
 * Keeps the timers in one list and hands them out through TakeDueTimer, as a WM_TIMER message or
 * by calling a function. A single one-shot QTimer is set for the earliest due time and only wakes
 * the loop; it delivers nothing itself.
 */
#include "platform/data/system/system.h"
#include "platform/window/core/message_queue.h"
#include "platform/window/core/window_tree.h"

#include <QCoreApplication>
#include <QTimer>

#include <algorithm>

namespace {

struct CWindowTimer {
    HWND window;
    UINT id;
    UINT interval;
    std::int64_t due;
    void (*call)() = nullptr; // instead of a message
};

std::vector<CWindowTimer> timers;
std::int64_t lastNow = 0;

} // namespace

// When the clock is set back, the timers go back with it.
static std::int64_t ReadClock() {
    const std::int64_t now = System().now();
    // With lastNow 5000 and a timer due at 5300, a clock set back to 1000 makes it due at 1300,
    // still 300 away.
    if (now < lastNow)
        for (CWindowTimer &timer : timers)
            timer.due -= lastNow - now;
    return lastNow = now;
}

static void WakeWhenDue() {
    static QTimer *const waker = [] {
        auto *timer = new QTimer(QCoreApplication::instance());
        timer->setSingleShot(true);
        timer->callOnTimeout(&WakeForeignLoop);
        return timer;
    }();
    if (timers.empty())
        return waker->stop();
    const auto next = std::ranges::min_element(timers, {}, &CWindowTimer::due);
    // An overdue timer gives 1 and a distant one at most a minute, after which TakeDueTimer finds
    // nothing due and sets the waker again.
    waker->start(int(std::clamp<std::int64_t>(next->due - ReadClock(), 1, 60'000)));
}

bool SetWindowTimer(HWND window, UINT id, UINT milliseconds) {
    if (!FindNode(window))
        return false;
    KillWindowTimer(window, id);
    constexpr UINT kShortest = 10;
    const UINT interval = std::max(milliseconds, kShortest);
    timers.push_back({window, id, interval, ReadClock() + interval});
    WakeWhenDue();
    return true;
}

// The waker is not set anew here; if it comes for a timer that is gone, TakeDueTimer finds nothing
// due.
bool KillWindowTimer(HWND window, UINT id) {
    return std::erase_if(timers, [&](const CWindowTimer &timer) { return timer.window == window && timer.id == id; });
}

void KillTimers(HWND window) {
    std::erase_if(timers, [&](const CWindowTimer &timer) { return timer.window == window; });
}

void SetCallTimer(void (*call)(), UINT first, UINT interval) {
    // There is at most one timer with a call, and a null call just removes it.
    std::erase_if(timers, [](const CWindowTimer &timer) { return timer.call; });
    if (call)
        timers.push_back({{}, 0, interval, ReadClock() + first, call});
    WakeWhenDue();
}

bool TakeDueTimer(MSG &message) {
    while (!timers.empty()) {
        const std::int64_t now = ReadClock();
        const auto next = std::ranges::min_element(timers, {}, &CWindowTimer::due);
        if (next->due > now) {
            WakeWhenDue(); // the waker may have come a little early
            break;
        }
        // With an interval of 100, a timer due at 1000 but reached at 1350 is next due at 1450.
        next->due = now + next->interval; // ticks that were missed do not pile up
        message = {next->window, WM_TIMER, next->id};
        WakeWhenDue();
        if (!next->call)
            return true;
        // The function may change the list, so next is not used after it and the search starts
        // again.
        next->call();
    }
    return false;
}
