/*
 * Runs a nested message loop for a window until EndModalLoop clears the flag that ContinueModal
 * reports, or until the window or the program ends.
 */
#include "platform/data/base/scopes.h"
#include "platform/data/resources/ids.h"
#include "platform/window/core/message_loop.h"
#include "platform/window/core/wnd.h"

#include <utility>

// The program's end leaves every modal loop as cancelled.
int CWnd::RunModalLoop(UINT flags) {
    m_bInModalLoop = m_bContinueModal = true;
    const CAtScopeEnd end([this] { m_bInModalLoop = m_bContinueModal = false; });
    bool isIdleDue = true, isShowDue = flags & MLF_SHOWONIDLE;
    // Copied at the start, so that IsWindow asks about the window the loop began with.
    const HWND window = m_hWnd;
    while (ContinueModal()) {
        // Idle steps run one at a time and only on an empty queue, so a message that one of them
        // brings is handled before the next.
        if ((isIdleDue || isShowDue) && !::PeekMessage()) {
            if (std::exchange(isShowDue, false)) {
                ShowWindow(SW_SHOWNORMAL);
                UpdateWindow();
            } else if (std::exchange(isIdleDue, false) && !(flags & MLF_NOKICKIDLE)) {
                SendMessage(WM_KICKIDLE);
            }
            continue;
        }
        if (!::PumpMessage() || !IsWindow(window)) {
            m_nModalResult = IDCANCEL;
            break;
        }
        isIdleDue = true;
    }
    return m_nModalResult;
}

BOOL CWnd::ContinueModal() { return m_bContinueModal; }

void CWnd::EndModalLoop(int result) {
    m_nModalResult = result;
    if (std::exchange(m_bContinueModal, false))
        PostMessage(WM_NULL); // wakes the loop
}
