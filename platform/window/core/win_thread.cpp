/*
 * Runs the message loop of the program's thread object, with idle work in between. Run calls
 * OnIdle while no message waits and more work is asked for, then handles one message through
 * PumpMessage, which notes in m_startsIdleWork whether idle work should begin again.
 */
#include "platform/data/base/exceptions.h"
#include "platform/data/resources/ids.h"
#include "platform/data/system/system.h"
#include "platform/window/core/message_queue.h"
#include "platform/window/core/window_tree.h"

static CWinThread *theThread = nullptr;

const CRuntimeClass CWinThread::kClass{"CWinThread", &CCmdTarget::kClass};

CWinThread *AfxGetThread() { return theThread; }
CWnd *AfxGetMainWnd() { return theThread ? theThread->m_pMainWnd : nullptr; }

CWinThread::CWinThread() { theThread = this; }
// A thread object made later may have taken the place already, and then it stays.
CWinThread::~CWinThread() {
    if (theThread == this)
        theThread = nullptr;
}

// No message is around it whose handling would end with the exception.
static BOOL DoIdleWork(CWinThread &thread, int count) {
    try {
        return thread.OnIdle(count);
    } catch (const CException &exception) {
        ReportLostException(exception);
        return FALSE;
    }
}

// A count of -1 means that idle work is done until a message starts it anew. CWinThread::OnIdle
// returns FALSE at 0, so one round runs; an override that returns TRUE is called again with 1, 2
// and so on until a message waits.
int CWinThread::Run() {
    for (int count = 0;;) {
        while (count >= 0 && !::PeekMessage())
            count = DoIdleWork(*this, count) ? count + 1 : -1;
        if (!PumpMessage())
            return TakeQuitMessage();
        if (m_startsIdleWork)
            count = 0;
    }
}

BOOL CWinThread::PumpMessage() {
    MSG message;
    if (!GetMessage(message))
        return FALSE;
    const BOOL startsIdleWork = IsIdleMessage(message);
    HandleMessage(message);
    m_startsIdleWork = startsIdleWork; // after those of loops inside
    return TRUE;
}

BOOL CWinThread::PreTranslateMessage(MSG *message) { return PreTranslateByWindows(*message); }

// Mouse moves come in quick succession, and a round of command updates after each would be wasted.
BOOL CWinThread::IsIdleMessage(const MSG &message) {
    return message.message != WM_MOUSEMOVE && message.message != WM_NCMOUSEMOVE;
}

BOOL CWinThread::OnIdle(int count) {
    if (count > 0)
        return FALSE;
    if (m_pMainWnd && m_pMainWnd->IsWindowVisible()) {
        m_pMainWnd->SendMessage(WM_IDLEUPDATECMDUI, TRUE);
        m_pMainWnd->SendMessageToDescendants(WM_IDLEUPDATECMDUI, TRUE);
    }
    FreeTemporaryWindows();
    return FALSE;
}

void CWinThread::ReportException(const CException &exception) {
    System().messageBox(exception.GetErrorMessage(), {}, MB_OK | MB_ICONHAND);
}
