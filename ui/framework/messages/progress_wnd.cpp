/*
 * Shows a small popup with a message, a bar and a button while the calling code works, and keeps
 * the program responsive. Show disables the owner, and DestroyWindow enables it again if it was
 * enabled before. Between them the work calls SetPos, which moves the bar and handles the waiting
 * messages; there a click or Escape leads to Cancel, which sets the flag that the work polls.
 * MakeLayout computes all places from the flags, and Layout applies them to the window and keeps
 * the text rectangles for painting.
 */
#include "ui/framework/messages/progress_wnd.h"

#include "core/texts/texts.h"
#include "platform/data/base/scopes.h"
#include "platform/window/core/message_loop.h"
#include "platform/window/core/message_map.h"
#include "platform/window/core/wnd_ref.h"
#include "platform/window/dialogs/dialog.h"
#include "platform/window/drawing/dc.h"
#include "ui/framework/drawing/shared_drawing.h"
#include "ui/framework/windows/window_functions.h"

#include <cstdarg>

namespace {

enum : UINT { kButtonId = 10, kBarId = 12, kIconId = 13 };
constexpr UINT kTextFormat = DT_WORDBREAK | DT_NOPREFIX;

// At 96 pixels per inch this is 13.
int GetMargin() { return ScreenPixelsPerInch().cx / 7; }

// The cursor belongs to the window class, so there are two: an arrow where the user has to answer,
// a busy cursor where he has to wait.
const char *RegisterProgressClass(bool takesInput) {
    const HCURSOR cursor = LoadStandardCursor(takesInput ? EStandardCursor::arrow : EStandardCursor::busy);
    const char *const name = takesInput ? "WaitingMessage" : "ProgressMessage";
    return RegisterWindowClass(name, {.cursor = cursor, .redrawOnResize = true}) ? name : nullptr;
}

} // namespace

const CRuntimeClass CProgressWnd::kClass{"CProgressWnd", &CMyWnd::kClass};
const CMessageMap CProgressWnd::messageMap{&CMyWnd::messageMap,
                                           {
                                               on::Paint<&CProgressWnd::OnPaint>(),
                                               on::EraseBkgnd<&CProgressWnd::OnEraseBkgnd>(),
                                               on::Close<&CProgressWnd::Cancel>(),
                                               on::Command<&CProgressWnd::Cancel>(kButtonId),
                                           }};

// --- Life

BOOL CProgressWnd::Show(CWnd *parent, UINT iconId, const CString &caption, const CString &message, UINT flags) {
    if (m_active && m_hWnd)
        return TRUE;
    // A window made by Create is taken as it is, and the arguments are then ignored.
    if (!m_hWnd && !Create(parent, iconId, caption, message, flags))
        return FALSE;
    // EnableWindow returns nonzero if the window was disabled before. An owner that somebody else
    // had disabled is therefore not enabled by DestroyWindow.
    if (CWnd *owner = FromHandle(m_owner))
        m_ownerWasEnabled = !owner->EnableWindow(FALSE);
    EnableWindow();
    if (!Has(kButton))
        m_waitCursor.emplace();
    // Must be set before messages are handled below, since TakeFocus and Cancel depend on it.
    m_active = true;
    if (Has(kBar))
        SetRangeAndPos(m_position, m_maximum); // handles messages, which the owner must not get any more
    return TRUE;
}

BOOL CProgressWnd::Create(CWnd *parent, UINT iconId, const CString &caption, const CString &message, UINT flags) {
    constexpr UINT kProgramIconInMenus = 0xFFFF;
    m_waitCursor.reset();
    // Has to come before the resets: it still needs the old m_owner and m_ownerWasEnabled to give
    // the previous owner its input back.
    DestroyWindow();
    m_cancelled = m_ownerWasEnabled = FALSE;
    m_position = 0;
    m_maximum = 100;
    m_message = message;
    m_status.Empty();
    // The icon depends on the id alone; a kIcon passed without one is dropped.
    m_flags = flags & ~kIcon;
    if (!caption.IsEmpty())
        m_flags |= kCaption;
    if (iconId) {
        m_flags |= kIcon;
        m_icon.SetIcon(kIconId, iconId == kProgramIconInMenus ? kDefaultIcon : iconId);
    }

    CWnd *above = FilterParentWnd(parent);
    if (!above)
        above = GetModalOwner();
    CWnd *owner = above ? FindOwningDialog(above) : nullptr;
    m_owner = owner ? owner->m_hWnd : HWND();
    const DWORD style = WS_POPUP | (Has(kCaption) ? WS_CAPTION : WS_BORDER);
    const DWORD exStyle = WS_EX_TOOLWINDOW | WS_EX_DLGMODALFRAME | (Has(kTopmost) ? WS_EX_TOPMOST : 0);
    const char *const className = RegisterProgressClass(Has(kOk));
    // The size is provisional. Layout sets the real one before the window is centered and shown.
    if (!className || !CreateEx(exStyle, className, caption, style, {0, 0, 390, 130}, owner, 0) || !CreateControls())
        return FALSE;
    Layout();
    CenterWindow(owner);
    ShowWindow(SW_SHOWNOACTIVATE);
    UpdateWindow();
    if (!IsInBackground())
        BringWindowToTop();
    return TRUE;
}

BOOL CProgressWnd::CreateControls() {
    // A placeholder for all controls, until Layout moves them.
    const CRect later(0, 0, 10, 10);
    if (Has(kIcon)) {
        if (!m_iconStatic.Create("", WS_CHILD | WS_VISIBLE | SS_ICON | SS_NOPREFIX, later, this, kIconId))
            return FALSE;
        m_icon.ShowIcon();
    }
    const DWORD smooth = Has(kSmooth) ? PBS_SMOOTH : 0;
    if (Has(kBar) && !m_bar.Create(WS_CHILD | WS_VISIBLE | smooth, later, this, kBarId))
        return FALSE;
    // kOk only changes the look and the keys of the button; without kButton there is none.
    if (!Has(kButton))
        return TRUE;
    const DWORD standard = Has(kOk) ? BS_DEFPUSHBUTTON : BS_PUSHBUTTON;
    if (!m_button.Create(Has(kOk) ? " OK " : " Cancel ", WS_CHILD | WS_VISIBLE | WS_TABSTOP | standard, later, this,
                         kButtonId))
        return FALSE;
    m_button.SetFont(&GetMessageFont());
    return TRUE;
}

// The owner first, or another program would come to the front. Where one is already, it stays.
BOOL CProgressWnd::DestroyWindow() {
    // After Cancel the window may be gone already and can't tell any more whether it was in front.
    const bool wasInFront = m_cancelled || GetActiveWindow();
    // Clearing m_active here keeps a second call, such as the destructor's, from enabling the
    // owner again.
    CWnd *owner = std::exchange(m_active, false) && m_ownerWasEnabled ? FromHandle(m_owner) : nullptr;
    if (owner)
        owner->EnableWindow();
    const BOOL result = m_hWnd && CMyWnd::DestroyWindow();
    if (owner && wasInFront && !GetActiveWindow())
        owner->SetForegroundWindow();
    return result;
}

// --- Layout

CSize CProgressWnd::GetButtonSize() const {
    const CSize text = CDC().GetTextExtent(m_button.GetWindowText() + "  ");
    return {text.cx + 4 * GetSystemMetrics(SM_CXEDGE), text.cy + 3 * GetSystemMetrics(SM_CYEDGE)};
}

// The icon at the left; beside it the message, the bar and the button in one row, and the status.
CProgressWnd::CLayout CProgressWnd::MakeLayout() const {
    const int margin = GetMargin(), gap = GetSystemMetrics(SM_CYEDGE);
    const int width = m_messageWidth < 1 ? 390 : m_messageWidth;
    CDC dc;
    dc.SelectObject(&LargeBoldFont());
    // The text is wrapped at less than the full width. At 96 pixels per inch with a width of 390
    // that is 364, but the rectangle below stays 390 wide, or wider if a single long word needs
    // it. Without an icon the client area is then 13 + 390 + 13 = 416 wide.
    CRect text(0, 0, width - 2 * margin, 0);
    dc.DrawText(m_message, &text, kTextFormat | DT_CALCRECT);
    TEXTMETRIC metric;
    dc.GetTextMetrics(&metric);

    CLayout layout;
    CPoint at(margin, margin);
    if (Has(kIcon)) {
        layout.icon = CRect(at, CSize(GetSystemMetrics(SM_CXICON), GetSystemMetrics(SM_CYICON)));
        at.x = layout.icon.right + margin;
    }
    layout.message = CRect(at, CSize(std::max(width, text.Width()), text.Height()));
    at.y = layout.message.bottom + gap;
    // Measured even without a button, because it also gives the height of the bar.
    const CSize button = GetButtonSize();
    if (Has(kButton))
        layout.button = CRect(CPoint(layout.message.right - button.cx, at.y), button);
    if (Has(kBar))
        layout.bar =
            CRect(at.x, at.y, Has(kButton) ? layout.button.left - gap : layout.message.right, at.y + button.cy);
    // Has is true if one of the flags is set, so a bar or a button alone takes up the row too.
    if (Has(kBar | kButton))
        at.y += button.cy + gap;
    if (Has(kStatusLine))
        layout.status = CRect(at, CSize(layout.message.Width(), metric.tmHeight + metric.tmInternalLeading));

    // UnionRect ignores empty rectangles, so parts that were not asked for don't count.
    CRect all = layout.message;
    for (const CRect &part : {layout.icon, layout.bar, layout.button, layout.status})
        all.UnionRect(all, part);
    layout.client = CSize(all.right + margin, all.bottom + margin);
    return layout;
}

void CProgressWnd::Layout() {
    const CLayout layout = MakeLayout();
    m_messageRect = layout.message;
    m_statusRect = layout.status;
    CRect window({}, layout.client);
    AdjustWindowRectEx(&window, GetStyle(), FALSE, GetExStyle());
    // The upper left corner stays, so a later Layout, as in RemoveButton, resizes the window in
    // place.
    SetWindowPos(nullptr, 0, 0, window.Width(), window.Height(), SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
    for (const auto &[control, place] :
         {std::pair<CWnd *, CRect>{&m_iconStatic, layout.icon}, {&m_bar, layout.bar}, {&m_button, layout.button}})
        if (control->m_hWnd)
            control->MoveWindow(place);
}

void CProgressWnd::OnPaint() {
    CPaintDC dc(this);
    dc.SelectObject(&LargeBoldFont());
    dc.SetBkMode(TRANSPARENT);
    dc.SetTextColor(GetSysColor(COLOR_BTNTEXT));
    dc.DrawText(m_message, &m_messageRect, kTextFormat);
    if (Has(kStatusLine))
        dc.DrawText(m_status, &m_statusRect, kTextFormat);
}

void CProgressWnd::Redraw(const CRect &rect) {
    if (m_hWnd)
        RedrawWindow(&rect);
}

// --- Texts

void CProgressWnd::SetMessage(const char *format, ...) {
    va_list arguments;
    va_start(arguments, format);
    m_message = FormatTextV(format, arguments);
    va_end(arguments);
    Redraw(m_messageRect);
}

void CProgressWnd::SetStatusText(const char *format, ...) {
    va_list arguments;
    va_start(arguments, format);
    SetStatus(FormatTextV(format, arguments));
    va_end(arguments);
}

void CProgressWnd::SetStatusText(UINT formatId, ...) {
    va_list arguments;
    va_start(arguments, formatId);
    SetStatus(FormatResourceV(formatId, arguments));
    va_end(arguments);
}

void CProgressWnd::SetStatus(const CString &text) {
    m_status = text;
    if (Has(kStatusLine))
        Redraw(m_statusRect);
}

// --- Progress

void CProgressWnd::SetRangeAndPos(int position, int maximum) {
    // Comes first, because SetPos limits the position to it.
    m_maximum = maximum;
    if (m_bar.m_hWnd)
        m_bar.SetRange32(0, maximum);
    SetPos(position);
}

// With a maximum of 100, 150 becomes 100 and -5 becomes 0. The result comes from the local
// variable, since PumpMessages may have deleted this object.
int CProgressWnd::SetPos(int position) {
    m_position = position = std::max(0, std::min(position, m_maximum));
    if (m_bar.m_hWnd)
        m_bar.SetPos(m_position);
    PumpMessages();
    return position;
}

// The user works in another program, as may happen when this one saves by itself.
bool CProgressWnd::IsInBackground() const {
    const CWnd *owner = FromHandle(m_owner);
    return owner && owner->IsWindowVisible() && !GetActiveWindow();
}

// Whoever waits for the user waits for the button.
void CProgressWnd::TakeFocus() {
    CWnd *const target = Has(kOk) && m_button.m_hWnd ? static_cast<CWnd *>(&m_button) : this;
    if (m_active && m_hWnd && GetFocus() != target && !IsInBackground())
        target->SetFocus();
}

bool CProgressWnd::IsCancelledBy(const MSG &message) const {
    if (!Has(kButton))
        return false;
    if (message.message == WM_CHAR)
        return message.wParam == VK_ESCAPE || (Has(kOk) && message.wParam == VK_RETURN);
    // Both the point of the message and the window rectangle are in screen coordinates.
    return message.message == WM_LBUTTONUP && m_active && m_button.m_hWnd &&
           m_button.GetWindowRect().PtInRect(message.pt);
}

// The end of the program stays in the queue, for the main loop to see. What a message opens, such as a question at the
// end of the session, doesn't take this window's place: the work goes on, and its owner must not take input before.
void CProgressWnd::PumpMessages() {
    TakeFocus();
    const CWndRef self(this);
    // Read now, as the member is out of reach once the object has deleted itself. From here on,
    // members may be used only while self holds or this is false.
    const bool mayBeDeleted = m_autoDelete;
    const bool givesWay = m_destroyLink.Unregister();
    // Runs on the early returns below as well.
    const CAtScopeEnd giveWayAgain([&] {
        if (givesWay && (self || !mayBeDeleted))
            m_destroyLink.Register();
    });
    MSG next;
    // Only peeks, so that a cancelling message is noticed before it is dispatched. The test for
    // the object must stay in front of m_cancelled.
    while ((self || !mayBeDeleted) && !m_cancelled && PeekMessage(&next)) {
        if (IsCancelledBy(next))
            Cancel();
        if (next.hwnd && !IsWindow(next.hwnd)) // the message went with it; the pump would wait for another one
            return;
        if (!PumpMessage())
            return;
    }
}

void CProgressWnd::WaitUntilClosed() {
    TakeFocus();
    // m_cancelled ends the wait for a window that Cancel has merely hidden, m_hWnd for one that
    // was destroyed.
    while (m_hWnd && !m_cancelled && PumpMessage()) {
    }
}

// Serves the OK button, where Return counts as well as Escape. For a Cancel button the test is
// made in PumpMessages.
BOOL CProgressWnd::PreTranslateMessage(MSG *message) {
    if (!Has(kOk) || !IsCancelledBy(*message))
        return CMyWnd::PreTranslateMessage(message);
    Cancel();
    return TRUE;
}

void CProgressWnd::RemoveButton() {
    if (!Has(kButton) || m_cancelled)
        return;
    // From now on Cancel does nothing, so the close box has no effect either. Layout must see the
    // flag cleared to give the bar the room of the button.
    m_flags &= ~kButton;
    m_button.DestroyWindow();
    Layout();
    m_waitCursor.emplace();
    // Stays last, as handling messages may delete this object.
    PumpMessages();
}

// The owner takes no input before the work has really stopped.
void CProgressWnd::Cancel() {
    if (!Has(kButton))
        return;
    m_cancelled = TRUE;
    // Taken before the window is destroyed, since this object may not outlive that. Nothing after
    // it may use a member.
    const CWndRef owner(FromHandle(m_owner));
    if (m_active && m_autoDelete)
        DestroyWindow(); // this is gone then, and nobody is left to enable the owner later
    else if (m_active)
        CMyWnd::DestroyWindow();
    else if (m_hWnd)
        ShowWindow(SW_HIDE);
    if (!owner)
        return;
    owner->SetForegroundWindow();
    owner->PostMessage(WM_NULL); // for whoever waits
}
