/*
 * Runs the main window from its creation to the end of the program. LoadFrame creates the window
 * hidden; while that call still runs, OnCreate uses the create context to make the view, and
 * InitialUpdateFrame shows the result once the document has been filled. Title, focus, commands
 * and closing all start from m_activeView, with the template's document as the fallback.
 * Destroying the thread's main window ends the message loop.
 */
#include "platform/window/frames/frame_wnd.h"

#include "platform/data/resources/resources.h"
#include "platform/data/system/system.h"
#include "platform/window/core/message_map.h"
#include "platform/window/core/window_tree.h"
#include "platform/window/dialogs/dialog.h"
#include "platform/window/drawing/system_colours.h"
#include "platform/window/frames/accelerators.h"
#include "platform/window/frames/status_bar.h"
#include "platform/window/frames/win_app.h"

#include <cstdlib>

const CRuntimeClass CFrameWnd::kClass{"CFrameWnd", &CWnd::kClass, CRuntimeClass::kNeverStored,
                                      &CreateObjectOf<CFrameWnd>};
const CMessageMap CFrameWnd::messageMap{&CWnd::messageMap,
                                        {
                                            on::Create<&CFrameWnd::OnCreate>(),
                                            on::Destroy<&CFrameWnd::OnDestroy>(),
                                            on::Close<&CFrameWnd::OnClose>(),
                                            on::Size<&CFrameWnd::OnSize>(),
                                            on::SetFocus<&CFrameWnd::OnSetFocus>(),
                                            on::Activate<&CFrameWnd::OnActivate>(),
                                            on::Enable<&CFrameWnd::OnEnable>(),
                                            on::SysColorChange<&CFrameWnd::OnSysColorChange>(),
                                            on::Message<&CFrameWnd::OnQueryEndSession>(WM_QUERYENDSESSION),
                                            on::Message<&CFrameWnd::OnEndSession>(WM_ENDSESSION),
                                            on::Message<&CFrameWnd::OnInitMenuPopup>(WM_INITMENUPOPUP),
                                            on::Message<&CFrameWnd::OnMenuSelect>(WM_MENUSELECT),
                                            on::Message<&CFrameWnd::OnSetMessageString>(WM_SETMESSAGESTRING),
                                            on::Message<&CFrameWnd::OnPopMessageString>(WM_POPMESSAGESTRING),
                                            on::Message<&CFrameWnd::OnLayoutBars>(WM_LAYOUTBARS),
                                            on::Message<&CFrameWnd::OnIdleUpdate>(WM_IDLEUPDATECMDUI),
                                        }};

// Nothing is visible yet, as the style lacks WS_VISIBLE. After FALSE the object must not be
// touched: a frame whose window failed has already deleted itself. A missing menu is no failure.
BOOL CFrameWnd::LoadFrame(UINT id, CCreateContext *context) {
    m_id = id;
    m_accelerators = FindAcceleratorSource(id);
    const CRect screen = System().workArea();
    // Three quarters of the work area, from its top left corner: 1600 x 1000 gives 1200 x 750.
    // Multiplying comes first because 3 / 4 alone is 0 in whole numbers.
    const CRect place(screen.TopLeft(), CSize(screen.Width() * 3 / 4, screen.Height() * 3 / 4));
    if (!CreateEx(0, nullptr, nullptr, WS_OVERLAPPEDWINDOW | WS_CLIPCHILDREN, place, nullptr, 0, context))
        return FALSE;
    if (m_menu.LoadMenu(id))
        SetMenu(&m_menu);
    return TRUE;
}

BOOL CFrameWnd::PreCreateWindow(CREATESTRUCT &create) {
    // Registration runs once for all frames, and its result is kept: if it failed, later frames
    // can't be created either.
    static const BOOL registered = RegisterWindowClass("Frame", {.backgroundColour = COLOR_BTNFACE});
    // A derived frame that has already chosen a window class keeps it.
    if (!create.lpszClass)
        create.lpszClass = "Frame";
    return registered;
}

int CFrameWnd::OnCreate(CREATESTRUCT *create) {
    if (Default() == -1)
        return -1;
    // The context travels as the creation parameter and may be null. Returning -1 makes the
    // creation of the whole window fail.
    return OnCreateClient(create, static_cast<CCreateContext *>(create->lpCreateParams)) ? 0 : -1;
}

BOOL CFrameWnd::OnCreateClient(CREATESTRUCT *, CCreateContext *context) {
    if (!context || !context->newViewClass)
        return TRUE;
    // The id decides the place: RecalcLayout gives the child with AFX_IDW_PANE_FIRST what the bars
    // leave, so the rectangle given here is only a start.
    CWnd *window = CreateViewWindow(*context->newViewClass, this, AFX_IDW_PANE_FIRST, GetClientRect(), context);
    // A window that is no view itself is accepted too, but then there is no active view yet.
    if (auto *view = DynamicDownCast<CView>(window))
        SetActiveView(view);
    return window != nullptr;
}

void CFrameWnd::ActivateFrame(int show) {
    // SW_SHOW keeps the present size, so only an iconic window needs restoring.
    if (show == -1)
        show = IsIconic() ? SW_RESTORE : SW_SHOW;
    BringWindowToTop();
    ShowWindow(show);
}

void CFrameWnd::RecalcLayout() {
    RepositionBars(*this, AFX_IDW_CONTROLBAR_FIRST, AFX_IDW_CONTROLBAR_LAST, AFX_IDW_PANE_FIRST);
}

void CFrameWnd::UpdateTitle() {
    const CWinApp *application = AfxGetApp();
    // "Editor" and "Notes" give "Editor - Notes". Without an application name the title is just
    // "Notes", without a document title just "Editor".
    CString title = application ? application->GetAppName() : CString();
    if (const CDocument *document = GetActiveDocument(); document && !document->GetTitle().IsEmpty())
        title += (title.IsEmpty() ? CString() : CString(" - ")) + document->GetTitle();
    // OnIdleUpdate comes here again and again, so the window is only touched when the text
    // differs.
    if (title != GetWindowText())
        SetWindowText(title);
}

// The old view hears of the change in any case; notify counts for the new one only. A null view
// leaves the frame without an active one.
void CFrameWnd::SetActiveView(CView *view, BOOL notify) {
    CView *const old = m_activeView;
    if (old == view)
        return;
    m_activeView = nullptr; // nobody, while the old one may still refuse work
    if (old)
        old->OnActivateView(FALSE, view, old);
    // The old view may have activated another one from within its notification. That choice
    // stands, and this call gives way.
    if (m_activeView)
        return;
    m_activeView = view;
    if (view && notify)
        view->OnActivateView(TRUE, view, old);
    UpdateTitle();
}

CDocument *CFrameWnd::GetActiveDocument() const {
    if (m_activeView && m_activeView->GetDocument())
        return m_activeView->GetDocument();
    const CWinApp *application = AfxGetApp();
    return application && application->GetDocTemplate() ? application->GetDocTemplate()->GetDocument() : nullptr;
}

void CFrameWnd::InitialUpdateFrame(BOOL makeVisible) {
    // The views take in the document before the window appears. This runs again for later
    // documents in the same window, not just for the first.
    SendMessageToDescendants(WM_INITIALUPDATE);
    if (makeVisible)
        ActivateFrame();
    if (m_activeView)
        m_activeView->OnActivateView(TRUE, m_activeView, m_activeView);
    UpdateTitle();
}

void CFrameWnd::BeginModalState() {
    // Calls nest: with two begins, only the first disables windows and only the second end enables
    // them again.
    if (m_modalStates++ > 0)
        return;
    const HWND owner = GetModalOwner()->m_hWnd; // which whatever opens now will disable
    // The loop goes over a copy, so it doesn't depend on the list staying unchanged while windows
    // are disabled.
    for (HWND window : std::vector(GetTopLevelWindows())) {
        const auto node = FindNode(window);
        // Windows that are hidden or already disabled stay out of m_disabled, or EndModalState
        // would enable what someone else had disabled.
        if (window == m_hWnd || window == owner || !node || !node->visible || !node->enabled)
            continue;
        EnableNode(*node, false);
        m_disabled.push_back(window);
    }
}

void CFrameWnd::EndModalState() {
    // An end without a begin is ignored, so the count never drops below zero.
    if (m_modalStates == 0 || --m_modalStates > 0)
        return;
    // The list is emptied before the first window is enabled. Windows destroyed in the meantime
    // have no node and are passed over.
    for (HWND window : std::exchange(m_disabled, {}))
        if (const auto node = FindNode(window))
            EnableNode(*node, true);
}

void CFrameWnd::SetMessageText(const char *text) {
    if (auto *bar = DynamicDownCast<CStatusBar>(GetDlgItem(AFX_IDW_STATUS_BAR)))
        bar->SetPaneText(0, text);
}

// The prompt of a command is the first line of its string.
CString CFrameWnd::GetMessageString(UINT id) const {
    CString text;
    text.LoadString(id);
    return text.SpanExcluding("\n");
}

BOOL CFrameWnd::OnCmdMsg(UINT id, int code, void *extra, CCmdHandlerInfo *info) {
    // The first one that handles the command ends the search, so a view can take a command away
    // from the frame, and the frame from the application.
    return (m_activeView && m_activeView->OnCmdMsg(id, code, extra, info)) || CWnd::OnCmdMsg(id, code, extra, info) ||
           (AfxGetThread() && AfxGetThread()->OnCmdMsg(id, code, extra, info));
}

BOOL CFrameWnd::PreTranslateMessage(MSG *message) {
    if (CWnd::PreTranslateMessage(message))
        return TRUE;
    // 0 stands for no accelerator. Otherwise the command is carried out at once, and TRUE keeps
    // the key from being dispatched as well.
    const UINT command = FindAccelerator(m_accelerators, *message);
    if (command)
        SendMessage(WM_COMMAND, command);
    return command != 0;
}

void CFrameWnd::OnDestroy() {
    Default();
    if (AfxGetMainWnd() != this)
        return;
    // The frame deletes itself after this message, so the thread must not keep the pointer.
    AfxGetThread()->m_pMainWnd = nullptr;
    PostQuitMessage(0);
}

void CFrameWnd::OnClose() {
    CDocument *document = GetActiveDocument();
    // FALSE from SaveModified calls off the closing, with document and window left as they are.
    if (document && !document->SaveModified())
        return;
    if (document)
        document->OnCloseDocument();
    DestroyWindow();
}

LRESULT CFrameWnd::OnQueryEndSession(WPARAM, LPARAM) {
    CDocument *document = GetActiveDocument();
    // 0 asks the system not to end the session.
    return !document || document->SaveModified();
}

LRESULT CFrameWnd::OnEndSession(WPARAM, LPARAM) {
    if (CDocument *document = GetActiveDocument())
        document->SetModifiedFlag(FALSE); // what is to be saved has been
    // Sent, not posted: the process ends on the next line, before a message loop could deliver it.
    // The frame may have deleted itself by then, so no member is used after this.
    SendMessage(WM_CLOSE);
    std::_Exit(AfxGetApp()->ExitInstance()); // an open dialog or a print run would go on without its database
}

void CFrameWnd::OnSize(UINT how, int, int) {
    // A minimised window has no useful client area to share out.
    if (how != SIZE_MINIMIZED)
        RecalcLayout();
}

void CFrameWnd::OnSetFocus(CWnd *) {
    if (m_activeView)
        m_activeView->SetFocus();
}

void CFrameWnd::OnActivate(UINT state, CWnd *, BOOL) {
    Default();
    if (m_activeView)
        m_activeView->OnActivateFrame(state, this);
}

void CFrameWnd::OnSysColorChange() {
    Default();
    // The system tells top-level windows only, so the children hear of new colours from here.
    SendMessageToDescendants(WM_SYSCOLORCHANGE);
    RedrawWindow(nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN | RDW_FRAME);
}

LRESULT CFrameWnd::OnInitMenuPopup(WPARAM wParam, LPARAM) {
    // Items get their state just before the popup opens. TRUE has commands without a handler
    // disabled.
    if (CMenu *menu = CMenu::FromHandle(HMENU(wParam)))
        UpdateMenu(*menu, *this, TRUE);
    return 0;
}

LRESULT CFrameWnd::OnMenuSelect(WPARAM wParam, LPARAM) {
    // The id is in the lower 32 bits and the flags are in the upper: 0x500000007 means flags 5 and
    // id 7.
    const UINT id = UINT(wParam), flags = UINT(wParam >> 32);
    // Flags of 0xFFFF report a closed menu. Like submenus and separators, that has no prompt to
    // show.
    if (flags == 0xFFFF || flags & (MF_POPUP | MF_SEPARATOR))
        SendMessage(WM_POPMESSAGESTRING);
    else
        SendMessage(WM_SETMESSAGESTRING, id);
    return 0;
}

LRESULT CFrameWnd::OnSetMessageString(WPARAM wParam, LPARAM lParam) {
    // A text in lParam goes before the string of the id.
    SetMessageText(lParam ? CString(reinterpret_cast<const char *>(lParam)) : GetMessageString(UINT(wParam)));
    return 0;
}

// Earlier texts aren't kept, so this empties the pane instead of bringing one back.
LRESULT CFrameWnd::OnPopMessageString(WPARAM, LPARAM) { return SetMessageText(""), 0; }
LRESULT CFrameWnd::OnLayoutBars(WPARAM, LPARAM) { return RecalcLayout(), 0; }

// The small windows in which bars float.
std::vector<CWnd *> CFrameWnd::ListFloatingFrames() const {
    std::vector<CWnd *> found;
    // Being owned by this frame isn't enough, as dialogs can be too: the first child must be a
    // bar.
    for (HWND window : GetTopLevelWindows())
        if (CWnd *frame = FromHandle(window);
            FindNode(window)->owner == m_hWnd && DynamicDownCast<CControlBar>(frame->GetTopWindow()))
            found.push_back(frame);
    return found;
}

// Or the buttons of floating bars would work beside an open dialog.
void CFrameWnd::OnEnable(BOOL enabled) {
    for (CWnd *frame : ListFloatingFrames())
        frame->EnableWindow(enabled);
}

// The application reaches the bars inside this window.
LRESULT CFrameWnd::OnIdleUpdate(WPARAM wParam, LPARAM lParam) {
    for (CWnd *frame : ListFloatingFrames())
        frame->SendMessageToDescendants(WM_IDLEUPDATECMDUI, wParam, lParam);
    // Picks up a document title that has changed since the last idle time.
    UpdateTitle();
    return 0;
}
