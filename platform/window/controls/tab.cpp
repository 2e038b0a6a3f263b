/*
 * Runs a tab bar: keeps the tabs, lays them out in one row or several, draws them and turns mouse
 * and keys into a choice. CTabCtrl adds no state of its own; its calls travel as messages to
 * OnMessage in CTabBehaviour. Changes to the tabs or the size end in Layout, which works out the
 * places that hit testing and painting read later. A choice by the user goes through Choose, which
 * tells the parent, while TCM_SETCURSEL reaches SetCurrent directly and stays silent.
 */
#include "platform/window/controls/tab.h"

#include "platform/data/base/code_page.h"
#include "platform/window/controls/control.h"
#include "platform/window/controls/tool_tip.h"
#include "platform/window/core/behaviours.h"
#include "platform/window/drawing/marked_text.h"
#include "platform/window/drawing/whole_pixels.h"

#include <QApplication>
#include <QPainter>
#include <QStyleOption>

const CRuntimeClass CTabCtrl::kClass{"CTabCtrl", &CWnd::kClass};

namespace {

class CTabBehaviour : public CControl {
public:
    // Its display area belongs to the pages, whether they stand in front of it or behind.
    explicit CTabBehaviour(CNode &node) : CControl(node) { node.seeThrough = true; }
    LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    struct CTab {
        TCITEM item;
        // In client coordinates once Layout is done; until its last loop, left and right are
        // counted from 0 without kMargin.
        CRect place;
        int row = 0;
    };

    bool Has(int index) const { return index >= 0 && index < int(m_tabs.size()); }
    int SetCurrent(int index);
    void Choose(int index); // by the user
    int HitTest(CPoint client) const;
    bool OnKey(UINT key);
    bool ChooseByLetter(char letter);

    void Layout();
    void ShowCurrent(); // in a single row that is too long
    void SpreadRows();
    void BringRowToFront();
    int GetTabHeight() const { return GetTextHeight() + 8; }
    int GetBarHeight() const { return kMargin + GetTabHeight() * std::max(1, m_rows); }
    CRect GetArrow(int direction) const; // of a single row that is too long
    void AdjustRect(bool larger, CRect &rect) const;

    void ShowTip(MSG message); // a copy: the current one changes with each message sent
    void Paint() override;
    void DrawTab(CDC &dc, int index);

    static constexpr int kMargin = 2, kTextMargin = 8, kFrame = 3, kArrowWidth = 16;

    std::vector<CTab> m_tabs;
    // -1 while no tab is current, as after the current one was deleted.
    int m_current = -1;
    int m_rows = 1;
    int m_first = 0; // of a single row, what stands at the left
    bool m_tooLong = false;
    CToolTipCtrl m_tip;
    // The tab last seen under the pointer, or -1. The tip knows the whole control as a single
    // tool, so the change from tab to tab is tracked here.
    int m_tipTab = -1;
};

LRESULT CTabBehaviour::OnMessage(UINT message, WPARAM wParam, LPARAM lParam) {
    const CPoint client(SignedLow(lParam), SignedHigh(lParam));
    const int index = int(wParam);
    switch (message) {
    case TCM_INSERTITEM: {
        // An index out of range is not refused: a negative one inserts at the front, one that is
        // too large appends.
        const int place = std::clamp(index, 0, int(m_tabs.size()));
        m_tabs.insert(m_tabs.begin() + place, CTab{*reinterpret_cast<const TCITEM *>(lParam), {}});
        // The tab that was current stays so: with 2 current, an insertion at 1 makes it 3. While
        // none is current, -1 becomes 0, so the first tab put into an empty control is current at
        // once, without a notice.
        m_current += m_current >= place || m_current == -1;
        Layout();
        return place;
    }
    case TCM_DELETEITEM:
        if (!Has(index))
            return FALSE;
        m_tabs.erase(m_tabs.begin() + index);
        // Deleting the current tab leaves none current, not a neighbour. A current tab further
        // right moves down with the rest: 3 becomes 2 when tab 1 goes.
        m_current = m_current == index ? -1 : m_current - (m_current > index);
        Layout();
        return TRUE;
    case TCM_GETITEM:
        if (!Has(index))
            return FALSE;
        *reinterpret_cast<TCITEM *>(lParam) = m_tabs[index].item;
        return TRUE;
    case TCM_SETITEM: {
        const TCITEM &from = *reinterpret_cast<const TCITEM *>(lParam);
        if (!Has(index))
            return FALSE;
        if (from.mask & TCIF_TEXT)
            m_tabs[index].item.text = from.text;
        if (from.mask & TCIF_PARAM)
            m_tabs[index].item.lParam = from.lParam;
        Layout();
        return TRUE;
    }
    case TCM_GETITEMCOUNT:
        return LRESULT(m_tabs.size());
    case TCM_GETCURSEL:
        return m_current;
    case TCM_SETCURSEL:
        return SetCurrent(index);
    case TCM_HITTEST:
        return HitTest(*reinterpret_cast<const CPoint *>(lParam));
    case TCM_ADJUSTRECT:
        AdjustRect(wParam, static_cast<CRect &>(*reinterpret_cast<RECT *>(lParam)));
        return 0;
    case TCM_GETITEMRECT:
        if (!Has(index))
            return FALSE;
        *reinterpret_cast<RECT *>(lParam) = m_tabs[index].place;
        return TRUE;

    case WM_SYSCHAR: // offered by the dialog
        if (ChooseByLetter(char(wParam)))
            return TRUE;
        break;
    case WM_GETDLGCODE:
        return DLGC_WANTARROWS | DLGC_WANTCHARS;
    case WM_NCHITTEST: // by screen position
        // Below the bar the control declines the mouse, so that it reaches the pages that share
        // the area.
        return SignedHigh(lParam) - m_node.GetOriginOnScreen().y >= GetBarHeight() ? HTTRANSPARENT : HTCLIENT;
    case WM_DESTROY:
        m_tip.DestroyWindow();
        break;
    case WM_LBUTTONDOWN:
        ShowTip(CWnd::GetCurrentMessage());
        // The arrows are asked before the tabs, because in a row that is too long tabs may lie
        // beneath them. A press scrolls by one tab and leaves the current one alone, even if that
        // goes out of sight.
        for (int direction : {-1, 1})
            if (m_tooLong && GetArrow(direction).PtInRect(client)) {
                m_first = std::clamp(m_first + direction, 0, int(m_tabs.size()) - 1);
                Layout();
                return 0;
            }
        if (const int tab = HitTest(client); tab >= 0 && tab != m_current)
            Choose(tab);
        else if (tab >= 0)
            TakeFocus();
        return 0;
    case WM_MOUSEMOVE:
        ShowTip(CWnd::GetCurrentMessage());
        return 0;
    case WM_KEYDOWN:
        if (OnKey(UINT(wParam)))
            return 0;
        break;
    case WM_SIZE:
    case WM_SETFONT:
    case WM_STYLECHANGED:
        // The base class has the message first; then the row is measured afresh from its first
        // tab, and ShowCurrent scrolls again if it is still too long.
        CControl::OnMessage(message, wParam, lParam);
        m_node.seeThrough = true;
        m_first = 0; // there may be room for all
        Layout();
        ShowCurrent();
        return 0;
    }
    return CControl::OnMessage(message, wParam, lParam);
}

// An index of -1 is accepted and leaves no tab current. The result is the tab that was current
// before, so -1 can mean a refused index or that there was none.
int CTabBehaviour::SetCurrent(int index) {
    if (index != -1 && !Has(index))
        return -1;
    const int old = std::exchange(m_current, index);
    if (old != index) {
        Layout();
        ShowCurrent();
    }
    return old;
}

// The selection changes before the notice goes out, so a handler of TCN_SELCHANGE that asks for
// the current tab gets the new one. The notice is sent even if index was current already, and
// nothing here touches the control after it.
void CTabBehaviour::Choose(int index) {
    if (m_node.IsGone())
        return;
    SetCurrent(index);
    NMHDR header;
    header.code = TCN_SELCHANGE;
    NotifyParent(m_node, header);
}

int CTabBehaviour::HitTest(CPoint client) const {
    // Layout works out no new x for tabs scrolled off to the left, so their old places must not be
    // hit.
    for (int i = m_first; i < int(m_tabs.size()); ++i)
        if (m_tabs[i].place.PtInRect(client))
            return i;
    return -1;
}

bool CTabBehaviour::OnKey(UINT key) {
    const int step = key == VK_LEFT || key == VK_UP ? -1 : key == VK_RIGHT || key == VK_DOWN ? 1 : 0;
    // There is no wrapping: at either end the key does nothing, yet counts as used. With no tab
    // current, right or down leads to tab 0, since -1 + 1 is 0.
    if (step != 0 && Has(m_current + step))
        Choose(m_current + step);
    return step != 0;
}

// Of several tabs with that letter underlined, the next.
bool CTabBehaviour::ChooseByLetter(char letter) {
    const int count = int(m_tabs.size());
    // The search starts behind the current tab and ends with it: of 4 tabs with 2 current, the
    // order is 3, 0, 1, 2. Without tabs the loop does not run, so there is no division by zero.
    for (int step = 1; step <= count; ++step)
        if (const int index = (m_current + step) % count; GetMnemonic(m_tabs[index].item.text) == LowerChar(letter))
            return Choose(index), true;
    return false;
}

// Rows are counted from the top; that of the current tab touches the display area.
void CTabBehaviour::Layout() {
    const int room = GetClient().Width() - 2 * kMargin;
    const bool wraps = HasStyle(TCS_MULTILINE);
    if (wraps)
        m_first = 0;
    int x = 0, row = 0;
    for (int i = m_first; i < int(m_tabs.size()); ++i) {
        CTab &tab = m_tabs[i];
        const int width = GetFont().GetMetrics().GetPixelWidth(tab.item.text) + 2 * kTextMargin;
        // The test of x keeps a tab wider than the room from leaving an empty row before it. With
        // a room of 196 and tabs of 80, the third would end at 240 and so begins a new row.
        if (wraps && x > 0 && x + width > room) {
            x = 0;
            ++row;
        }
        tab.row = row;
        tab.place = CRect(x, 0, x + width, 0);
        x += width;
    }
    m_rows = row + 1;
    // Once the row is scrolled, what is left of it may fit, but the arrows are still needed to get
    // back.
    m_tooLong = !wraps && (x > room || m_first > 0);
    // Spreading expects places that start at 0, so it must come before the loop that adds kMargin.
    if (m_rows > 1 && !HasStyle(TCS_RAGGEDRIGHT))
        SpreadRows();
    BringRowToFront();
    for (CTab &tab : m_tabs) {
        const int top = kMargin + tab.row * GetTabHeight();
        tab.place = CRect(tab.place.left + kMargin, top, tab.place.right + kMargin, top + GetTabHeight());
    }
    Redraw();
}

void CTabBehaviour::ShowCurrent() {
    if (!m_tooLong || !Has(m_current))
        return;
    // First scrolls back if the current tab is off to the left, then forward one tab at a time
    // until it ends before the arrows. Each step needs a new Layout, as that moves the places. The
    // loop stops at the current tab itself, so one wider than the room shows its beginning.
    m_first = std::min(m_first, m_current);
    Layout();
    while (m_first < m_current && m_tabs[m_current].place.right > GetArrow(-1).left) {
        ++m_first;
        Layout();
    }
}

void CTabBehaviour::SpreadRows() {
    const int room = GetClient().Width() - 2 * kMargin;
    for (std::size_t first = 0; first < m_tabs.size();) {
        std::size_t end = first;
        while (end < m_tabs.size() && m_tabs[end].row == m_tabs[first].row)
            ++end;
        const int used = m_tabs[end - 1].place.right, count = int(end - first);
        // Shares out the spare width by edges, not by tabs, so neighbours still touch and rounding
        // does not add up. With a room of 196, 180 used and 3 tabs, the edges move by 0, 5, 10 and
        // 16. A lone tab that is too wide gets a negative share and shrinks to the room.
        const auto stretch = [&](int edge, int before) { return edge + (room - used) * before / count; };
        for (std::size_t i = first; i < end; ++i) {
            const int before = int(i - first);
            m_tabs[i].place.left = stretch(m_tabs[i].place.left, before);
            m_tabs[i].place.right = stretch(m_tabs[i].place.right, before + 1);
        }
        first = end;
    }
}

void CTabBehaviour::BringRowToFront() {
    if (!Has(m_current))
        return;
    const int front = m_tabs[m_current].row;
    for (CTab &tab : m_tabs)
        tab.row = (tab.row + m_rows - 1 - front) % m_rows;
}

CRect CTabBehaviour::GetArrow(int direction) const {
    // Both arrows stand at the right end: in a client area 200 wide, the left one covers 168 to
    // 184 and the right one 184 to 200.
    const int right = GetClient().right - (direction < 0 ? kArrowWidth : 0);
    return CRect(right - kArrowWidth, kMargin, right, kMargin + GetTabHeight() - 2);
}

void CTabBehaviour::AdjustRect(bool larger, CRect &rect) const {
    const int direction = larger ? -1 : 1;
    rect.left += direction * kFrame;
    // The bar height comes from the rows of the last Layout, not from the width of rect. With one
    // row of 24, the top moves by 2 + 24 + 3 = 29.
    rect.top += direction * (GetBarHeight() + kFrame);
    rect.right -= direction * kFrame;
    rect.bottom -= direction * kFrame;
}

void CTabBehaviour::ShowTip(MSG message) {
    if (!HasStyle(TCS_TOOLTIPS))
        return;
    CWnd *self = CWnd::FromHandle(m_node.handle);
    // The tip window is made when first needed. The tool gets no text, so the tip asks the parent
    // each time, which can answer for the tab under the pointer.
    if (!m_tip.m_hWnd && m_tip.Create(self))
        m_tip.AddTool(self);
    const int tab = HitTest({SignedLow(message.lParam), SignedHigh(message.lParam)});
    // Hides the tip of the tab just left; the relayed move below then starts the delay for the new
    // one.
    if (std::exchange(m_tipTab, tab) != tab)
        m_tip.Pop();
    if (tab >= 0)
        m_tip.RelayEvent(message);
}

void CTabBehaviour::Paint() {
    CPaintDC dc(m_node.handle);
    if (!dc.GetPainter())
        return;
    dc.SelectObject(&GetFont());
    dc.SetBkMode(TRANSPARENT);
    dc.SetTextColor(GetSysColor(m_node.enabled ? COLOR_BTNTEXT : COLOR_GRAYTEXT));

    CRect frame = GetClient();
    // The frame begins one pixel above the end of the bar, so that the current tab, drawn last,
    // can cover its edge.
    frame.top = GetBarHeight() - 1;
    CRect inside = frame;
    inside.DeflateRect(1, 1, 1, 2);
    // The clip that spares the display area must be undone before the tabs are drawn.
    const int saved = dc.SaveDC();
    if (!inside.IsRectEmpty()) // in the colour of the pages, which leave a margin
        dc.ExcludeClipRect(inside);
    QStyleOptionTabWidgetFrame option;
    PrepareOption(option, frame.Size(), m_node.enabled);
    DrawStyled(dc, frame.TopLeft(), QStyle::PE_FrameTabWidget, option);
    dc.RestoreDC(saved);

    for (int i = m_first; i < int(m_tabs.size()); ++i)
        if (i != m_current)
            DrawTab(dc, i);
    if (m_current >= m_first) // over its neighbours and the frame
        DrawTab(dc, m_current);
    if (!m_tooLong)
        return;
    dc.DrawFrameControl(GetArrow(-1), DFC_SCROLL, DFCS_SCROLLLEFT);
    dc.DrawFrameControl(GetArrow(1), DFC_SCROLL, DFCS_SCROLLRIGHT);
}

void CTabBehaviour::DrawTab(CDC &dc, int index) {
    const CTab &tab = m_tabs[index];
    const bool current = index == m_current;
    QStyleOptionTab option;
    PrepareOption(option, tab.place.Size(), m_node.enabled);
    option.state.setFlag(QStyle::State_Selected, current);
    option.state.setFlag(QStyle::State_HasFocus, current && HasFocus());
    // Comparing with m_first before looking at the tab to the left keeps index - 1 from being read
    // for tab 0; the test for the last tab guards index + 1 likewise.
    const bool first = index == m_first || m_tabs[index - 1].row != tab.row;
    const bool last = index == int(m_tabs.size()) - 1 || m_tabs[index + 1].row != tab.row;
    option.position = first && last ? QStyleOptionTab::OnlyOneTab
                      : first       ? QStyleOptionTab::Beginning
                      : last        ? QStyleOptionTab::End
                                    : QStyleOptionTab::Middle;
    if (!last && index + 1 == m_current)
        option.selectedPosition = QStyleOptionTab::NextIsSelected;
    else if (!first && index - 1 == m_current)
        option.selectedPosition = QStyleOptionTab::PreviousIsSelected;
    // By way of a picture: the style sets a clip of its own and would draw over what lies in front.
    const int unit = std::max(1, int(dc.GetPixelRatio()));
    QImage shape(ToDevicePixels(*dc.GetPainter(), ToQt(tab.place)).size(), QImage::Format_ARGB32_Premultiplied);
    shape.setDevicePixelRatio(unit);
    // The picture is sized in device pixels, but the style draws in logical ones: with a unit of
    // 2, a picture of 160 by 48 gets a rect of 80 by 24.
    option.rect.setSize(shape.size() / unit);
    shape.fill(Qt::transparent);
    QPainter painter(&shape);
    QApplication::style()->drawControl(QStyle::CE_TabBarTabShape, &option, &painter);
    painter.end();
    dc.DrawImage(tab.place, shape);
    CRect text = tab.place;
    dc.DrawText(tab.item.text, &text, DT_SINGLELINE | DT_VCENTER | DT_CENTER);
    if (current && HasFocus()) {
        text.DeflateRect(4, 4);
        dc.DrawFocusRect(text);
    }
}

} // namespace

std::unique_ptr<CBehaviour> MakeTabControl(CNode &node) { return std::make_unique<CTabBehaviour>(node); }
