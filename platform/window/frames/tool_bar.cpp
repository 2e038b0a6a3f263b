/*
 * Shows a row or column of buttons, separators and an optional grip, and turns clicks into
 * commands for the owner. Nothing about positions is stored: GetItemRect adds them up from the
 * buttons, and drawing, hit testing and invalidation all rely on it. Changes to the buttons or
 * pictures end in Changed, which drops the indexes held by the mouse state and has the owner lay
 * out again. A press takes the capture, a release sends the command or docks the dragged bar, and
 * losing the capture ends either.
 */
#include "platform/window/frames/tool_bar.h"

#include "platform/data/resources/resources.h"
#include "platform/window/controls/control.h"
#include "platform/window/core/message_map.h"
#include "platform/window/drawing/system_colours.h"

#include <QStyleOption>

namespace {

constexpr int kMargin = 2;  // around the buttons
constexpr int kPadding = 4; // around a picture
constexpr int kSeparator = 8;
constexpr int kArrowWidth = 11;
constexpr int kGrip = 8;
constexpr int kDockingRange = 40; // how near a side a bar must be dropped

// Writes a handler's answers into the button it is given, which for UpdateState is a copy.
class CButtonUI : public CCmdUI {
public:
    explicit CButtonUI(CToolBarButton &button) : m_button(button) { m_nID = button.id; }
    void Enable(BOOL on) override {
        m_bEnableChanged = true;
        m_button.enabled = on;
    }
    void SetCheck(int check) override { m_button.check = check; }

private:
    CToolBarButton &m_button;
};

} // namespace

const CRuntimeClass CToolBar::kClass{"CToolBar", &CControlBar::kClass};
const CMessageMap CToolBar::messageMap{&CControlBar::messageMap,
                                       {
                                           on::Paint<&CToolBar::OnPaint>(),
                                           on::MouseMove<&CToolBar::OnMouseMove>(),
                                           on::LButtonDown<&CToolBar::OnLButtonDown>(),
                                           on::LButtonUp<&CToolBar::OnLButtonUp>(),
                                           on::Message<&CToolBar::OnMouseLeave>(WM_MOUSELEAVE),
                                           on::Message<&CToolBar::OnCaptureChanged>(WM_CAPTURECHANGED),
                                           on::Message<&CToolBar::OnAutoSize>(TB_AUTOSIZE),
                                       }};

BOOL CToolBar::Create(CWnd *parent, DWORD style, UINT id) { return CreateBar(parent, style, id); }

BOOL CToolBar::LoadToolBar(UINT id) {
    const std::vector<WORD> *commands = FindToolBarSource(id);
    if (!commands)
        return FALSE;
    m_buttons.clear();
    int image = 0;
    // Command 0 is a separator and uses up no picture: commands 10, 0, 11 get pictures 0, -1 and
    // 1.
    for (WORD command : *commands)
        m_buttons.push_back({command, command ? TBSTYLE_BUTTON : TBSTYLE_SEP, 0, command ? image++ : -1});
    Changed();
    return TRUE;
}

void CToolBar::SetImageList(std::shared_ptr<const CImageList> images) {
    m_images = std::move(images);
    // Without a list the last picture size stays, so the buttons keep their size.
    if (m_images)
        m_imageSize = m_images->GetImageSize();
    Changed();
}

// Also the range check for the other methods: an index of -1 gives null. The pointer holds only
// until the buttons change.
const CToolBarButton *CToolBar::GetButton(int index) const {
    return index >= 0 && index < GetButtonCount() ? &m_buttons[index] : nullptr;
}

BOOL CToolBar::InsertButton(int index, const CToolBarButton &button) {
    if (index > GetButtonCount())
        return FALSE;
    // A negative index appends, as does one equal to the count.
    m_buttons.insert(index < 0 ? m_buttons.end() : m_buttons.begin() + index, button);
    Changed();
    return TRUE;
}

BOOL CToolBar::DeleteButton(int index) {
    if (!GetButton(index))
        return FALSE;
    m_buttons.erase(m_buttons.begin() + index);
    Changed();
    return TRUE;
}

int CToolBar::CommandToIndex(UINT id) const {
    // Separators share the id 0, so that id is not looked up.
    for (int i = 0; i < GetButtonCount(); ++i)
        if (m_buttons[i].id == id && id != 0)
            return i;
    return -1;
}

void CToolBar::Changed() {
    // Both hold indexes, which may now mean another button or none.
    m_hot = m_pressed = {};
    if (IsWindow(m_hWnd)) {
        LayOutOwner();
        Invalidate();
    }
}

CSize CToolBar::GetButtonSize(const CToolBarButton &button, bool vertical) const {
    // Pictures of 16 by 15 make buttons of 24 by 23, or 35 by 23 with an arrow. A separator is 8
    // long in the direction of the bar.
    const CSize plain(m_imageSize.cx + 2 * kPadding, m_imageSize.cy + 2 * kPadding);
    if (button.id == 0)
        return vertical ? CSize(plain.cx, kSeparator) : CSize(kSeparator, plain.cy);
    return {plain.cx + (button.style & TBSTYLE_DROPDOWN ? kArrowWidth : 0), plain.cy};
}

// An index without a button gives an empty rectangle. With a grip and buttons 24 wide, the first
// starts at 2 + 8 = 10 and the second at 34.
CRect CToolBar::GetItemRect(int index) const {
    if (!GetButton(index))
        return {};
    const bool vertical = IsVertical();
    const int grip = m_canBeDragged ? kGrip : 0;
    CPoint at = vertical ? CPoint(kMargin, kMargin + grip) : CPoint(kMargin + grip, kMargin);
    for (int i = 0; i < index; ++i) {
        const CSize size = GetButtonSize(m_buttons[i], vertical);
        (vertical ? at.y : at.x) += vertical ? size.cy : size.cx;
    }
    return {at, GetButtonSize(m_buttons[index], vertical)};
}

CSize CToolBar::GetBarSize(bool vertical) const {
    // Has to add up the same lengths as GetItemRect, plus the margin at the far end: two buttons
    // of 24 by 23 with a grip need 4 + 8 + 48 = 60 by 27.
    int length = 2 * kMargin + (m_canBeDragged ? kGrip : 0), breadth = 0;
    for (const CToolBarButton &button : m_buttons) {
        const CSize size = GetButtonSize(button, vertical);
        length += vertical ? size.cy : size.cx;
        breadth = std::max(breadth, vertical ? size.cx : size.cy);
    }
    breadth += 2 * kMargin;
    return vertical ? CSize(breadth, length) : CSize(length, breadth);
}

void CToolBar::UpdateState(CCmdTarget &target, BOOL disableIfNoHandler) {
    for (int i = 0; i < GetButtonCount(); ++i) {
        CToolBarButton button = m_buttons[i]; // a handler may change the buttons
        CButtonUI ui(button);
        ui.m_nIndex = i;
        ui.m_nIndexMax = GetButtonCount();
        ui.m_pOther = this;
        ui.DoUpdate(&target, disableIfNoHandler);
        // The handler may have removed or replaced this button, and the answer is then dropped. An
        // unchanged button is not repainted.
        if (i >= GetButtonCount() || m_buttons[i].id != button.id || m_buttons[i] == button)
            continue;
        m_buttons[i].enabled = button.enabled;
        m_buttons[i].check = button.check;
        const CRect rect = GetItemRect(i);
        InvalidateRect(&rect);
    }
}

CToolBar::CHit CToolBar::HitTest(CPoint client) const {
    for (int i = 0; i < GetButtonCount(); ++i) {
        const CRect rect = GetItemRect(i);
        // Separators cannot be hit. The last 11 pixels of a button with a menu are its arrow: from
        // 24 on if it is 35 wide.
        if (m_buttons[i].id != 0 && rect.PtInRect(client))
            return {i, m_buttons[i].style & TBSTYLE_DROPDOWN && client.x >= rect.right - kArrowWidth};
    }
    return {};
}

bool CToolBar::IsOnGrip(CPoint client) const { return m_canBeDragged && (IsVertical() ? client.y : client.x) < kGrip; }

void CToolBar::Highlight(CHit hit) {
    const CHit old = std::exchange(m_hot, hit);
    // Comes with every mouse move; only a change repaints and tells the owner.
    if (old == hit)
        return;
    // The button left and the one entered; an index of no button gives an empty rectangle and is
    // passed over.
    for (int index : {old.index, hit.index}) {
        const CRect rect = GetItemRect(index);
        if (!rect.IsRectEmpty())
            InvalidateRect(&rect);
    }
    // The status bar explains the button.
    const CToolBarButton *button = GetButton(hit.index);
    if (CWnd *owner = GetDockOwner())
        owner->SendMessage(button ? WM_SETMESSAGESTRING : WM_POPMESSAGESTRING, button ? button->id : 0);
}

void CToolBar::DrawButton(CDC &dc, int index) const {
    const CToolBarButton &button = m_buttons[index];
    const CRect rect = GetItemRect(index);
    if (button.id == 0) {
        CRect line = rect;
        // The etched line is two pixels thick, so in a separator of 8 it starts at 8 / 2 - 1 = 3
        // to lie in the middle.
        if (IsVertical())
            line.top += rect.Height() / 2 - 1;
        else
            line.left += rect.Width() / 2 - 1;
        dc.DrawEdge(line, EDGE_ETCHED, IsVertical() ? BF_TOP : BF_LEFT);
        return;
    }
    // A pressed button looks down only while the mouse is over it, just as OnLButtonUp sends the
    // command only there.
    const bool hot = m_hot.index == index && button.enabled, down = m_pressed.index == index && hot;
    if (hot || button.check) {
        QStyleOption option;
        PrepareOption(option, rect.Size(), button.enabled,
                      (down || button.check ? QStyle::State_Sunken | QStyle::State_On : QStyle::State_Raised) |
                          QStyle::State_AutoRaise | (hot ? QStyle::State_MouseOver : QStyle::State_None));
        DrawStyled(dc, rect.TopLeft(), QStyle::PE_PanelButtonTool, option);
    }
    // A button held down counts as 1 here, which shifts the picture by a pixel; a checked one
    // stays put.
    const CPoint at = rect.TopLeft() + CPoint(kPadding + down, kPadding + down);
    if (m_images)
        m_images->Draw(&dc, button.image, at, !button.enabled);
    if (button.style & TBSTYLE_DROPDOWN) {
        dc.SetTextColor(GetSysColor(button.enabled ? COLOR_BTNTEXT : COLOR_GRAYTEXT));
        const CPoint middle(rect.right - kArrowWidth / 2 - 1, rect.CenterPoint().y);
        const CPoint arrow[] = {middle + CPoint(-3, -1), middle + CPoint(3, -1), middle + CPoint(0, 2)};
        const CBrush brush(dc.GetTextColor());
        dc.SelectObject(&kNullPen);
        dc.SelectObject(&brush);
        dc.Polygon(arrow, 3);
        // Lasting tools go back into the DC before the local brush is destroyed.
        dc.SelectObject(&kBlackPen);
        dc.SelectObject(&kWhiteBrush);
    }
}

void CToolBar::OnPaint() {
    CPaintDC dc(this);
    if (m_canBeDragged) {
        CRect grip =
            IsVertical() ? CRect(4, 3, GetClientRect().right - 4, 6) : CRect(3, 4, 6, GetClientRect().bottom - 4);
        dc.DrawEdge(grip, BDR_RAISEDINNER, BF_RECT);
    }
    for (int i = 0; i < GetButtonCount(); ++i)
        if (dc.RectVisible(GetItemRect(i)))
            DrawButton(dc, i);
}

void CToolBar::OnMouseMove(UINT, CPoint client) {
    // While the bar is dragged, the buttons it passes stay unlit.
    if (!m_dragged)
        Highlight(HitTest(client));
}

void CToolBar::OnLButtonDown(UINT, CPoint client) {
    m_dragged = IsOnGrip(client);
    const CHit hit = HitTest(client);
    const CToolBarButton *button = GetButton(hit.index);
    if (!m_dragged && (!button || !button->enabled))
        return;
    // The arrow reports at once and takes no capture, so the release that follows sends no
    // command. Nothing uses the button after the message, as the owner may change the buttons
    // meanwhile.
    if (!m_dragged && hit.onArrow) {
        NMTOOLBAR notice;
        notice.hwndFrom = m_hWnd;
        notice.idFrom = GetDlgCtrlID();
        notice.code = TBN_DROPDOWN;
        notice.command = button->id;
        GetDockOwner()->SendMessage(WM_NOTIFY, notice.idFrom, LPARAM(&notice));
        return;
    }
    SetCapture();
    m_pressed = m_dragged ? CHit{} : hit;
    Invalidate();
}

void CToolBar::OnLButtonUp(UINT, CPoint client) {
    if (GetCapture() != this)
        return;
    // Copied first, since ReleaseCapture sends WM_CAPTURECHANGED, whose handler clears both
    // members.
    const CHit pressed = m_pressed;
    const bool dragged = m_dragged;
    ReleaseCapture();
    if (dragged) {
        ClientToScreen(&client);
        return DockAt(client);
    }
    // Looked up again by index and checked, because it may have been disabled since the press.
    const CToolBarButton *button = GetButton(pressed.index);
    if (button && button->enabled && HitTest(client).index == pressed.index)
        GetDockOwner()->SendMessage(WM_COMMAND, button->id);
}

// Near a side of its owner, or inside the owner beyond it, the bar docks there; elsewhere it floats.
void CToolBar::DockAt(CPoint screen) {
    const CRect frame = GetDockOwner()->GetWindowRect();
    // Distances are absolute, so a drop just outside a side counts like one inside. In a frame of
    // 800 by 600 at the origin, a drop at 30, 200 is 30 from the left and docks there; at 400, 300
    // the nearest side is 300 away and the bar floats.
    const std::pair<int, EBarSide> distances[] = {{std::abs(screen.x - frame.left), EBarSide::left},
                                                  {std::abs(screen.y - frame.top), EBarSide::top},
                                                  {std::abs(frame.right - screen.x), EBarSide::right},
                                                  {std::abs(frame.bottom - screen.y), EBarSide::bottom}};
    // Pairs compare by distance first, then by side, so a tie in a corner goes to the lower
    // EBarSide value.
    const auto nearest = *std::min_element(std::begin(distances), std::end(distances));
    if (nearest.first <= kDockingRange)
        Dock(nearest.second);
    else
        Dock(EBarSide::floating, screen);
}

LRESULT CToolBar::OnMouseLeave(WPARAM, LPARAM) { return Highlight({}), 0; }

// The one place where a press or drag ends, whether the button was released or another window took
// the capture.
LRESULT CToolBar::OnCaptureChanged(WPARAM, LPARAM) {
    m_pressed = {};
    m_dragged = false;
    Invalidate();
    return 0;
}

LRESULT CToolBar::OnAutoSize(WPARAM, LPARAM) { return Changed(), 0; }
