#pragma once

#include "platform/data/objects/command.h"
#include "platform/window/core/messages.h"

// The queue of messages. Order: what was posted, then mouse and keys, then painting, then timers.
BOOL GetMessage(MSG &message); // waits for one; FALSE = the program is to end, which stays so until the main loop ends
// Whether GetMessage would return at once, and with what; the message stays. Pending paints happen here.
BOOL PeekMessage(MSG *message = nullptr);
void TranslateMessage(const MSG &message); // a key that means a character puts it next in the queue
LRESULT DispatchMessage(const MSG &message);

// The main loop and what the program adds to every loop. The application object is the only one.
class CWinThread : public CCmdTarget {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    CWinThread();
    ~CWinThread() override;

    CWnd *m_pMainWnd = nullptr;

    virtual int Run(); // until WM_QUIT; returns its exit code
    // Takes one message and has it handled; FALSE for WM_QUIT. Also the pump of modal loops and of long work.
    virtual BOOL PumpMessage();
    // Sees each message before its window does, and may consume it (TRUE). The base asks the message's window, then
    // every parent up to the top-level window.
    virtual BOOL PreTranslateMessage(MSG *message);
    // FALSE for what does not start idle work.
    virtual BOOL IsIdleMessage(const MSG &message);
    // When the queue is empty, from 0 up while it answers TRUE. Never inside a modal loop.
    virtual BOOL OnIdle(int count);
    // An exception that no handler caught, and that the user does not know of yet. Its message counts as handled.
    virtual void ReportException(const class CException &exception);

private:
    bool m_startsIdleWork = false; // the message handled last
};

// Null in a program without one, such as a test of the layer; loops then work all the same.
CWinThread *AfxGetThread();
BOOL PumpMessage(); // the thread's, or the plain one
CWnd *AfxGetMainWnd();

// Makes the QApplication and lets the layer answer for the system (keys, work area, beep). Once, before any window.
void StartWindowLayer(int &argc, char **argv);
