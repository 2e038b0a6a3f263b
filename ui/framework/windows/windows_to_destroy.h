#pragma once

class CWnd;

// A window that only stands in until the next one comes: the progress of long work, the splash window. Whatever dialog,
// sheet, message box or CMyWnd opens next destroys it first and never belongs to it.
class CWndToDestroyLink {
public:
    explicit CWndToDestroyLink(CWnd *window) : m_window(window) {}
    ~CWndToDestroyLink() { Unregister(); }
    CWndToDestroyLink(const CWndToDestroyLink &) = delete;
    CWndToDestroyLink &operator=(const CWndToDestroyLink &) = delete;

    void Register();   // before the window is shown
    bool Unregister(); // whether it was

private:
    CWnd *m_window;
};

void DestroyWndsToDestroy();
CWnd *FilterParentWnd(CWnd *parent); // null in place of a window that is about to go
