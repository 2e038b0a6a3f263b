/*
 * Implements one window class that acts as push button, check box, radio button, group box or
 * owner-drawn button, chosen by the type bits of the node's style. A mouse press or the space bar
 * sets m_held in OnMessage, Press records whether it looks pushed, EndPress finishes and tells
 * whether that makes a click, and Click changes the check and notifies the parent. Painting reads
 * the same fields, so they are changed before Redraw is called. CButton is the program's side, to
 * which drawing requests are passed back.
 */
#include "platform/window/controls/button.h"

#include "platform/window/controls/control.h"
#include "platform/window/core/behaviours.h"

#include <QApplication>
#include <QStyleOption>

const CRuntimeClass CButton::kClass{"CButton", &CWnd::kClass};

BOOL CButton::OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT *result) {
    if (message == WM_DRAWITEM)
        return DrawItem(reinterpret_cast<DRAWITEMSTRUCT *>(lParam));
    return CWnd::OnChildNotify(message, wParam, lParam, result);
}

namespace {

constexpr int kIndicatorGap = 4; // between a check box and its text

class CButtonBehaviour : public CControl {
public:
    // The type goes through SetType even though the style already holds it, because seeThrough has
    // to be set from it.
    explicit CButtonBehaviour(CNode &node) : CControl(node) { SetType(node.style); }
    LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    DWORD GetType() const { return m_node.style & BS_TYPEMASK; }
    void SetType(DWORD type);
    LRESULT GetDialogCode() const;

    void Press(bool pressed, UINT action = ODA_SELECT);
    bool EndPress(); // TRUE = it was pressed until now
    void Click();
    void SetCheck(int check);
    bool CheckOnlyThis(); // of its group

    void Paint() override;
    void DrawPushButton(CDC &dc);
    void DrawIndicator(CDC &dc);
    void DrawGroupBox(CDC &dc);
    void DrawOwner(CDC &dc);
    CRect DrawLabel(CDC &dc, const CRect &room, UINT defaultAlignment);
    QStyle::State GetState() const;

    int m_check = 0;
    bool m_held = false;    // by the mouse or the space bar
    bool m_pressed = false; // and not moved off
    UINT m_drawAction = 0;  // why an owner-drawn one is drawn again
};

void CButtonBehaviour::SetType(DWORD type) {
    // Replaces the type bits alone; alignment, grouping and other styles survive a BM_SETSTYLE.
    m_node.style = (m_node.style & ~BS_TYPEMASK) | (type & BS_TYPEMASK);
    m_node.seeThrough = GetType() == BS_GROUPBOX;
}

// Besides serving dialogs, the radio button flag is what CheckOnlyThis looks for when it clears
// the rest of a group.
LRESULT CButtonBehaviour::GetDialogCode() const {
    switch (GetType()) {
    case BS_PUSHBUTTON:
        return DLGC_BUTTON | DLGC_UNDEFPUSHBUTTON;
    case BS_DEFPUSHBUTTON:
        return DLGC_BUTTON | DLGC_DEFPUSHBUTTON;
    case BS_AUTORADIOBUTTON:
        return DLGC_BUTTON | DLGC_RADIOBUTTON;
    case BS_GROUPBOX:
        return DLGC_STATIC;
    }
    return DLGC_BUTTON;
}

LRESULT CButtonBehaviour::OnMessage(UINT message, WPARAM wParam, LPARAM lParam) {
    switch (message) {
    case WM_GETDLGCODE:
        return GetDialogCode();
    case WM_NCHITTEST:
        // A group box lets the mouse through to the controls that it surrounds.
        if (GetType() == BS_GROUPBOX)
            return HTTRANSPARENT;
        break;
    case BM_GETCHECK:
        return m_check;
    case BM_SETCHECK:
        SetCheck(int(wParam));
        return 0;
    case BM_SETSTYLE:
        SetType(DWORD(wParam));
        Redraw();
        return 0;
    case BM_CLICK:
        Click();
        return 0;

    case WM_LBUTTONDOWN:
    // The second press of a quick pair arrives as a double click; it is handled as a plain press,
    // so that fast clicking loses none.
    case WM_LBUTTONDBLCLK:
        if (!TakeFocus())
            return 0;
        SetCaptureTo(m_node.handle);
        m_held = true;
        Press(true);
        return 0;
    case WM_MOUSEMOVE:
        // Moving off lifts the button but leaves m_held set, so moving back presses it again.
        // Without the capture, as when the space bar holds it, the mouse has no say.
        if (m_held && GetCaptureWindow() == m_node.handle)
            Press(GetClient().PtInRect(CPoint(SignedLow(lParam), SignedHigh(lParam))));
        return 0;
    case WM_LBUTTONUP:
    case WM_KEYUP:
        // Keys other than space never reach EndPress, so releasing one leaves a press under way.
        if ((message == WM_LBUTTONUP || wParam == VK_SPACE) && EndPress())
            Click();
        return 0;
    case WM_KEYDOWN:
        if (wParam != VK_SPACE)
            break;
        m_held = true;
        Press(true);
        return 0;
    case WM_CAPTURECHANGED:
    case WM_CANCELMODE:
        // The result is ignored: a press that is broken off doesn't click.
        EndPress();
        return 0;
    case WM_KILLFOCUS:
        EndPress();
        [[fallthrough]];
    case WM_SETFOCUS:
        m_drawAction |= ODA_FOCUS;
        break;
    }
    return CControl::OnMessage(message, wParam, lParam);
}

void CButtonBehaviour::Press(bool pressed, UINT action) {
    if (m_pressed == pressed)
        return;
    m_pressed = pressed;
    // Reasons add up until the next owner drawing takes them all.
    m_drawAction |= action;
    Redraw();
}

bool CButtonBehaviour::EndPress() {
    if (!m_held)
        return false;
    // Cleared before the capture is released, since that may bring WM_CAPTURECHANGED and lead back
    // here; the second call then returns at once.
    m_held = false;
    // Kept before Press(false) wipes it. It is false when the mouse was let go outside, and then
    // no click follows.
    const bool pressed = m_pressed;
    Press(false);
    if (GetCaptureWindow() == m_node.handle)
        SetCaptureTo(HWND());
    return pressed;
}

void CButtonBehaviour::Click() {
    // The check changes before the parent is told, so a handler that asks for it gets the new
    // value. Types without a case here just notify.
    switch (GetType()) {
    case BS_AUTOCHECKBOX:
        SetCheck(!m_check);
        break;
    case BS_AUTO3STATE:
        // Goes round from 0 to 1 to 2 and back to 0.
        SetCheck((m_check + 1) % 3);
        break;
    case BS_AUTORADIOBUTTON:
        // The messages to the group can destroy this button, and then there is nothing left to
        // notify from.
        if (!CheckOnlyThis())
            return;
    }
    NotifyParent(m_node, BN_CLICKED);
}

void CButtonBehaviour::SetCheck(int check) {
    if (m_check == check)
        return;
    m_check = check;
    Redraw();
}

bool CButtonBehaviour::CheckOnlyThis() {
    CNode *first = &m_node;
    // Goes back to the sibling that opens the group, or to the first one if none has WS_GROUP.
    while (!(first->style & WS_GROUP) && first->GetPrevious())
        first = first->GetPrevious();
    std::vector<HWND> others;
    // The opener has WS_GROUP itself and so is let in by name; the next one with it ends the
    // group. Of A (group), B, C, D (group), a click on C collects A and B. Handles are gathered
    // before any message is sent, as a handler may change the list of siblings.
    for (CNode *node = first; node && (node == first || !(node->style & WS_GROUP)); node = node->GetNext())
        if (node != &m_node)
            others.push_back(node->handle);
    // Other controls in the group, such as check boxes, don't answer as radio buttons and keep
    // their state.
    for (HWND other : others)
        if (SendMessage(other, WM_GETDLGCODE) & DLGC_RADIOBUTTON)
            SendMessage(other, BM_SETCHECK, 0);
    SetCheck(1);
    return !m_node.IsGone();
}

void CButtonBehaviour::Paint() {
    CPaintDC dc(m_node.handle);
    if (!dc.GetPainter())
        return;
    switch (GetType()) {
    case BS_OWNERDRAW:
        return DrawOwner(dc);
    case BS_GROUPBOX:
        return DrawGroupBox(dc);
    case BS_PUSHBUTTON:
    case BS_DEFPUSHBUTTON:
        return DrawPushButton(dc);
    }
    DrawIndicator(dc);
}

void CButtonBehaviour::DrawOwner(CDC &dc) {
    DRAWITEMSTRUCT item;
    item.CtlType = ODT_BUTTON;
    // Takes the gathered reasons and resets them, so the next drawing doesn't report them again.
    item.itemAction = ODA_DRAWENTIRE | std::exchange(m_drawAction, 0);
    if (m_pressed)
        item.itemState |= ODS_SELECTED;
    if (HasFocus())
        item.itemState |= ODS_FOCUS;
    if (!m_node.enabled)
        item.itemState |= ODS_DISABLED;
    item.rcItem = GetClient();
    EraseControl(m_node, WM_CTLCOLORBTN, dc);
    SendDrawItem(dc, item);
}

QStyle::State CButtonBehaviour::GetState() const {
    QStyle::State state = m_pressed ? QStyle::State_Sunken : QStyle::State_Raised;
    state.setFlag(QStyle::State_HasFocus, HasFocus());
    return state;
}

void CButtonBehaviour::DrawPushButton(CDC &dc) {
    BeginText(dc, WM_CTLCOLORBTN);
    QStyleOptionButton option;
    PrepareOption(option, GetClient().Size(), m_node.enabled, GetState());
    if (GetType() == BS_DEFPUSHBUTTON)
        option.features = QStyleOptionButton::DefaultButton;
    DrawStyled(dc, {}, QStyle::CE_PushButtonBevel, option);
    CRect room = GetClient();
    room.DeflateRect(3, 2);
    DrawLabel(dc, room, DT_CENTER);
}

void CButtonBehaviour::DrawIndicator(CDC &dc) {
    BeginText(dc, WM_CTLCOLORSTATIC);
    const bool radio = GetType() == BS_AUTORADIOBUTTON;
    const int size =
        QApplication::style()->pixelMetric(radio ? QStyle::PM_ExclusiveIndicatorWidth : QStyle::PM_IndicatorWidth);
    const CRect client = GetClient();
    const int room = client.Height() - size;
    // BS_VCENTER is the top and bottom bits together, so both or neither centre the mark: a height
    // of 20 and a mark of 14 leave 6, and it starts at 3.
    const int top = (m_node.style & BS_VCENTER) == BS_TOP      ? 0
                    : (m_node.style & BS_VCENTER) == BS_BOTTOM ? room
                                                               : room / 2;

    QStyleOptionButton option;
    const QStyle::State check[] = {QStyle::State_Off, QStyle::State_On, QStyle::State_NoChange};
    // BM_SETCHECK stores whatever number it gets, so it is clamped before it picks from the three
    // states.
    PrepareOption(option, CSize(size, size), m_node.enabled, GetState() | check[std::clamp(m_check, 0, 2)]);
    DrawStyled(dc, {0, top}, radio ? QStyle::PE_IndicatorRadioButton : QStyle::PE_IndicatorCheckBox, option);

    CRect label = DrawLabel(dc, CRect(size + kIndicatorGap, 0, client.right, client.bottom), DT_LEFT);
    if (!HasFocus() || m_node.text.IsEmpty())
        return;
    label.InflateRect(2, 1);
    // The focus frame stands a little outside the text and is cut to the client area, or its edges
    // could fall out of sight.
    label.IntersectRect(label, client);
    dc.DrawFocusRect(label);
}

void CButtonBehaviour::DrawGroupBox(CDC &dc) {
    // What lies inside shows; only the frame and the title are the box's own.
    constexpr int kTitleIndent = 8, kTitleGap = 2;
    const int textHeight = GetTextHeight();
    CRect frame = GetClient();
    // Puts the top line level with the middle of the title: a text height of 16 starts the frame
    // at 8.
    frame.top += textHeight / 2;
    CRect title(kTitleIndent, 0, frame.right - kTitleIndent, textHeight);
    dc.SelectObject(&GetFont());
    if (!m_node.text.IsEmpty()) {
        dc.DrawText(m_node.text, &title, DT_SINGLELINE | DT_CALCRECT);
        title.right = std::min(title.right, frame.right - kTitleIndent);
        // The title's place is kept out of the clip region, which leaves a gap in the line without
        // erasing what lies behind. The region is lifted again before the title is drawn.
        dc.ExcludeClipRect(CRect(title.left - kTitleGap, title.top, title.right + kTitleGap, title.bottom));
    }
    dc.DrawEdge(frame, EDGE_ETCHED, BF_RECT);
    dc.SelectClipRgn(nullptr);

    AskControlColours(m_node, WM_CTLCOLORSTATIC, dc);
    if (!m_node.enabled)
        dc.SetTextColor(GetSysColor(COLOR_GRAYTEXT));
    dc.SetBkMode(TRANSPARENT);
    dc.DrawText(m_node.text, &title, DT_SINGLELINE);
}

CRect CButtonBehaviour::DrawLabel(CDC &dc, const CRect &room, UINT defaultAlignment) {
    UINT format = HasStyle(BS_MULTILINE) ? DT_WORDBREAK : DT_SINGLELINE;
    // BS_CENTER is the left and right bits together, so it is compared whole before the single
    // bits; no bit at all means the caller's default.
    const DWORD alignment = m_node.style & BS_CENTER;
    format |= alignment == BS_CENTER  ? DT_CENTER
              : alignment == BS_RIGHT ? DT_RIGHT
              : alignment             ? DT_LEFT
                                      : defaultAlignment;

    CRect text = room;
    dc.DrawText(m_node.text, &text, format | DT_CALCRECT);
    // The text is measured first and then placed: 40 by 14 in a room of 100 by 20, centred both
    // ways, starts at (30, 3). Text that is too wide is held to the room's width.
    const CSize size(std::min(text.Width(), room.Width()), text.Height());
    const int spareX = room.Width() - size.cx, spareY = room.Height() - size.cy;
    const int x = format & DT_CENTER ? spareX / 2 : format & DT_RIGHT ? spareX : 0;
    const DWORD vertical = m_node.style & BS_VCENTER;
    // Centred text taller than the room starts at its top, so the first line stays visible.
    const int y = vertical == BS_TOP ? 0 : vertical == BS_BOTTOM ? spareY : std::max(0, spareY / 2);
    text = CRect(room.TopLeft() + CPoint(x, y), size);
    dc.DrawText(m_node.text, &text, format);
    // Where the text really stands, which DrawIndicator needs for the focus frame.
    return text;
}

} // namespace

std::unique_ptr<CBehaviour> MakeButton(CNode &node) { return std::make_unique<CButtonBehaviour>(node); }
