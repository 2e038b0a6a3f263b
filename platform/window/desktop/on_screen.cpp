/*
 * Runs Qt's events until the window is exposed, for 300 milliseconds at most, then paints it
 * without waiting for the message loop.
 */
#include "platform/window/desktop/on_screen.h"

#include "platform/window/core/host_widget.h"
#include "platform/window/core/message_queue.h"
#include "platform/window/core/wnd.h"

#include <QDeadlineTimer>
#include <QThread>
#include <QWindow>

void PutOnScreen(CWnd &window) {
    constexpr int kMostMilliseconds = 300;
    const auto node = FindNode(window.m_hWnd);
    // The host is checked on each round, as the events that run meanwhile may take it away.
    const auto isWaiting = [&] { return node->host && !node->host->windowHandle()->isExposed(); };
    if (!node || !node->host || !node->host->windowHandle())
        return;
    for (const QDeadlineTimer deadline(kMostMilliseconds); isWaiting() && !deadline.hasExpired(); QThread::msleep(1))
        RunPendingQtEvents();
    if (!node->host)
        return;
    window.UpdateWindow();
    node->host->repaint();
    RunPendingQtEvents();
}
