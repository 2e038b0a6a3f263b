#pragma once

#include "platform/data/objects/command.h"
#include "platform/window/core/messages.h"

#include <memory>

class CDC;
class CFont;
class CMenu;
class CScrollBar;
class CToolTipCtrl;

// A window: an object around a handle. It may outlive its window and get another. Windows without an object of their
// own are reached through temporary ones, which live until the next idle time.
class CWnd : public CCmdTarget {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    CWnd();
    ~CWnd() override; // destroys the window
    CWnd(const CWnd &) = delete;
    CWnd &operator=(const CWnd &) = delete;

    HWND m_hWnd;
    CToolTipCtrl *m_pHintToolTip = nullptr;

    // life
    virtual BOOL Create(const char *className, const char *text, DWORD style, const RECT &rect, CWnd *parent, UINT id,
                        void *createParams = nullptr);
    BOOL CreateEx(DWORD exStyle, const char *className, const char *text, DWORD style, const RECT &rect, CWnd *parent,
                  UINT idOrMenu, void *createParams = nullptr);
    virtual BOOL PreCreateWindow(CREATESTRUCT &create);
    BOOL SubclassWindow(HWND window);
    BOOL SubclassDlgItem(UINT id, CWnd *parent);
    virtual void PreSubclassWindow() {}
    BOOL Attach(HWND window);
    HWND Detach();
    virtual BOOL DestroyWindow();
    virtual void PostNcDestroy() {} // may delete this
    static CWnd *FromHandle(HWND window);
    static CWnd *FromHandlePermanent(HWND window); // null when no object is attached
    HWND GetSafeHwnd() const { return m_hWnd; }

    // handling
    virtual LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam);
    virtual BOOL OnWndMsg(UINT message, WPARAM wParam, LPARAM lParam, LRESULT *result);
    virtual LRESULT DefWindowProc(UINT message, WPARAM wParam, LPARAM lParam);
    LRESULT Default(); // the current message again, without this object's handlers
    static const MSG &GetCurrentMessage();
    virtual BOOL OnCommand(WPARAM wParam, LPARAM lParam);
    virtual BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT *result);
    virtual BOOL OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT *result);
    virtual BOOL PreTranslateMessage(MSG *message);
    LRESULT SendMessage(UINT message, WPARAM wParam = 0, LPARAM lParam = 0) const;
    BOOL PostMessage(UINT message, WPARAM wParam = 0, LPARAM lParam = 0) const;
    void SendMessageToDescendants(UINT message, WPARAM wParam = 0, LPARAM lParam = 0, BOOL deep = TRUE);

    // family and order
    CWnd *GetParent() const; // the parent of a child, the owner of another window
    CWnd *GetOwner() const;
    CWnd *SetParent(CWnd *parent);
    CWnd *GetTopLevelParent() const; // owners count as parents
    CWnd *GetTopOwner() const;       // the top-level window that holds this one
    CWnd *GetParentFrame() const;
    virtual BOOL IsFrameWnd() const { return FALSE; }
    CWnd *GetLastActivePopup() const;
    CWnd *GetTopWindow() const; // first child
    CWnd *GetNextWindow() const;
    CWnd *GetPreviousWindow() const;
    CWnd *GetDlgItem(int id) const; // living children only
    CWnd *GetDescendantWindow(int id) const;
    int GetDlgCtrlID() const;
    void SetDlgCtrlID(int id);
    BOOL IsChild(const CWnd *window) const; // at any depth
    void BringWindowToTop();
    BOOL SetForegroundWindow();

    // place
    BOOL SetWindowPos(const CWnd *insertAfter, int x, int y, int cx, int cy, UINT flags);
    void MoveWindow(const RECT &rect, BOOL repaint = TRUE);
    void MoveWindow(int x, int y, int cx, int cy, BOOL repaint = TRUE);
    CRect GetWindowRect() const; // on the screen, without the window manager's frame
    CRect GetClientRect() const;
    void GetWindowRect(RECT *rect) const { *rect = GetWindowRect(); }
    void GetClientRect(RECT *rect) const { *rect = GetClientRect(); }
    void ClientToScreen(POINT *point) const;
    void ClientToScreen(RECT *rect) const;
    void ScreenToClient(POINT *point) const;
    void ScreenToClient(RECT *rect) const;
    void CenterWindow(CWnd *over = nullptr);
    WINDOWPLACEMENT GetWindowPlacement() const;
    BOOL SetWindowPlacement(const WINDOWPLACEMENT &placement);
    BOOL IsIconic() const;
    BOOL IsZoomed() const;

    // state
    BOOL ShowWindow(int show); // TRUE when it was visible
    BOOL IsWindowVisible() const;
    BOOL EnableWindow(BOOL enable = TRUE); // TRUE when it was disabled
    BOOL IsWindowEnabled() const;
    DWORD GetStyle() const;
    DWORD GetExStyle() const;
    BOOL ModifyStyle(DWORD remove, DWORD add, UINT swpFlags = 0);
    BOOL ModifyStyleEx(DWORD remove, DWORD add, UINT swpFlags = 0);
    void SetWindowText(const char *text);
    CString GetWindowText() const;
    void GetWindowText(CString &text) const { text = GetWindowText(); }
    int GetWindowTextLength() const;
    void SetFont(CFont *font, BOOL redraw = TRUE);
    CFont *GetFont() const;
    HICON SetIcon(HICON icon, BOOL big);
    CMenu *GetMenu() const;
    BOOL SetMenu(CMenu *menu);
    void DrawMenuBar();

    // focus and capture
    CWnd *SetFocus();
    static CWnd *GetFocus();
    CWnd *SetActiveWindow();
    static CWnd *GetActiveWindow();
    CWnd *SetCapture();
    static CWnd *GetCapture();

    // painting
    void Invalidate(BOOL erase = TRUE);
    void InvalidateRect(const RECT *rect, BOOL erase = TRUE);
    void UpdateWindow();
    BOOL RedrawWindow(const RECT *rect = nullptr, UINT flags = RDW_INVALIDATE | RDW_UPDATENOW | RDW_ERASE);
    void SetRedraw(BOOL redraw = TRUE);
    // Moves the pixels of the client area, or of one rectangle of it, with or without the children inside.
    void ScrollWindow(int dx, int dy, const RECT *rect = nullptr, const RECT *clip = nullptr);

    // scroll bars; they belong to the window and shrink its client area
    void ShowScrollBar(UINT bar, BOOL show = TRUE);
    int SetScrollPos(int bar, int position, BOOL redraw = TRUE); // the old one
    int GetScrollPos(int bar) const;
    BOOL SetScrollInfo(int bar, const SCROLLINFO &info, BOOL redraw = TRUE);
    BOOL GetScrollInfo(int bar, SCROLLINFO &info, UINT mask = SIF_ALL) const;
    int GetScrollLimit(int bar) const; // the maximum, or maximum - page + 1
    virtual CScrollBar *GetScrollBarCtrl(int /*bar*/) const { return nullptr; }

    // timers; setting an id again starts it anew
    UINT SetTimer(UINT id, UINT milliseconds);
    BOOL KillTimer(UINT id);

    // dialogs, also for windows that only hold controls
    virtual void DoDataExchange(class CDataExchange * /*exchange*/) {}
    BOOL UpdateData(BOOL saveAndValidate = TRUE);
    void UpdateDialogControls(CCmdTarget *target, BOOL disableIfNoHandler, CCmdUI *ui = nullptr);
    void SetDlgItemText(int id, const char *text);
    CString GetDlgItemText(int id) const;
    void SetDlgItemInt(int id, int value);
    int GetDlgItemInt(int id, BOOL *translated = nullptr) const;
    void CheckDlgButton(int id, UINT check);
    UINT IsDlgButtonChecked(int id) const;
    void CheckRadioButton(int firstId, int lastId, int checkedId);
    CWnd *GetNextDlgTabItem(CWnd *control, BOOL previous = FALSE) const;
    void NextDlgCtrl() const;
    void GotoDlgCtrl(CWnd *control);
    BOOL IsDialogMessage(MSG *message);   // handles it when it goes to a window inside
    BOOL PreTranslateInput(MSG *message); // the same for keys only

    // modal loop: the owner is disabled by the caller
    enum ModalFlags : UINT { MLF_NOIDLEMSG = 1, MLF_NOKICKIDLE = 2, MLF_SHOWONIDLE = 4 };
    int RunModalLoop(UINT flags = 0);
    virtual BOOL ContinueModal();
    virtual void EndModalLoop(int result);

protected:
    int m_nModalResult = 0;
    bool m_bInModalLoop = false, m_bContinueModal = false;

private:
    const CMessageEntry *FindMessageEntry(UINT message) const;
};

// Passes on to a control what its command says about it.
class CControlCmdUI : public CCmdUI {
public:
    void Enable(BOOL on = TRUE) override;
    void SetCheck(int check = 1) override;
    void SetText(const CString &text) override;
};

// Another object that sees each message of a window before the window does: the newest hook first, each passing on with
// CallNext. Any number, removed in any order, gone before WM_NCDESTROY.
class CWindowHook {
public:
    virtual ~CWindowHook() { Unhook(); }
    BOOL Hook(HWND window);
    void Unhook();
    HWND GetHookedWindow() const { return m_hooked; }
    virtual LRESULT OnHookedMessage(UINT message, WPARAM wParam, LPARAM lParam) {
        return CallNext(message, wParam, lParam);
    }

protected:
    LRESULT CallNext(UINT message, WPARAM wParam, LPARAM lParam);

private:
    friend LRESULT SendMessage(HWND, UINT, WPARAM, LPARAM);
    HWND m_hooked;
};

// Plain functions, for handles.
BOOL IsWindow(HWND window);
LRESULT SendMessage(HWND window, UINT message, WPARAM wParam = 0, LPARAM lParam = 0);
BOOL PostMessage(HWND window, UINT message, WPARAM wParam = 0, LPARAM lParam = 0);
void PostQuitMessage(int exitCode);
void ReleaseCapture();
HWND WindowFromPoint(POINT screen);
CPoint GetCursorPos();
CPoint GetMessagePos();
CString GetClassName(HWND window);
void AdjustWindowRectEx(RECT *rect, DWORD style, BOOL menu, DWORD exStyle);
HCURSOR SetCursor(HCURSOR cursor);

// Classes of the program's own windows. Those of controls exist: "Button", "Edit", "Static", "ListBox", "ComboBox",
// "ScrollBar", "SpinButton", "Progress", "TreeView", "TabControl", "ToolTip", "ToolBar", "StatusBar".
struct CWindowClass {
    HCURSOR cursor{};
    int backgroundColour = -1; // a COLOR_ index; -1 erases nothing
    bool redrawOnResize = false;
    bool doubleClicks = false;
    // Asked for the object that takes a window over as it is created, by its control id; null leaves it plain and
    // empty.
    CWnd *(*takeWaitingObject)(UINT id) = nullptr;
};
BOOL RegisterWindowClass(const char *name, const CWindowClass &type);
