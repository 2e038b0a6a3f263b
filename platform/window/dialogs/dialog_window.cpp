#include "platform/window/dialogs/dialog_window.h"

#include "platform/data/resources/ids.h"
#include "platform/window/controls/control.h"
#include "platform/window/core/behaviours.h"
#include "platform/window/dialogs/dialog_keys.h"

#include <algorithm>

static constexpr int kGap = 3;   // above and below the buttons of a dialog that scrolls
static constexpr int kLine = 20; // that it scrolls at a time

LRESULT CDialogBehaviour::OnMessage(UINT message, WPARAM wParam, LPARAM lParam) {
    const SCROLLINFO &bar = m_node.scroll[SB_VERT];
    const bool scrolls = m_scrollEdge > 0 && (m_node.style & WS_VSCROLL);
    const auto scroll = [&](UINT code, int position) {
        ScrollTo(GetScrollTarget(code, position, bar.nPos, kLine, m_scrollEdge - kLine, bar.nMax + 1 - bar.nPage));
    };
    switch (message) {
    case DM_GETDEFID:
        return m_defaultId ? MAKELONG(int(m_defaultId), DC_HASDEFID) : 0;
    case DM_SETDEFID:
        m_defaultId = UINT(wParam);
        ShowDefaultButton(GetFocusWindow(), GetFocusWindow());
        return TRUE;
    case WM_NEXTDLGCTL:
        return GoToControl(wParam, lParam), 0;
    case WM_CLOSE:
        return CancelDialog(m_node), 0;
    case WM_ERASEBKGND:
        return EraseControl(m_node, WM_CTLCOLORDLG, *reinterpret_cast<CDC *>(wParam)), TRUE;
    case WM_VSCROLL:
        if (scrolls && !lParam)
            return scroll(LOWORD(wParam), int(wParam >> 32)), 0;
        break;
    case WM_MOUSEWHEEL:
        if (scrolls)
            return scroll(SB_THUMBPOSITION, bar.nPos - SignedHigh(LPARAM(wParam)) * 3 * kLine / WHEEL_DELTA), 0;
        break;
    }
    return CBehaviour::OnMessage(message, wParam, lParam);
}

void CDialogBehaviour::GoToControl(WPARAM wParam, LPARAM isWindow) {
    const auto focused = FindNode(isWindow ? HWND(wParam) : GetFocusWindow());
    CNode *next = isWindow ? focused.get() : FindTabStop(m_node, focused.get(), wParam);
    if (next)
        FocusControl(*next);
}

// --- Higher than the screen

CRect CDialogBehaviour::GetRoomOf(const CNode &child) const {
    CRect room = CBehaviour::GetRoomOf(child);
    if (m_node.rect.Height() == m_fittedHeight && !IsInButtonRow(child))
        room.bottom = m_scrollEdge;
    return room;
}

bool CDialogBehaviour::IsInButtonRow(const CNode &child) const {
    return std::ranges::find(m_buttonRow, child.handle) != m_buttonRow.end();
}

// The buttons that end the dialog, with all beside and below them, unless they stand further up.
std::vector<HWND> CDialogBehaviour::FindButtonRow() const {
    int top = 0;
    for (const auto &child : m_node.children)
        if (child->id == IDOK || child->id == IDCANCEL || (child->id == m_defaultId && m_defaultId))
            top = std::max(top, child->rect.top);
    std::vector<HWND> row;
    if (top > m_node.GetClientSize().cy / 2)
        for (const auto &child : m_node.children)
            if (child->rect.top >= top - kGap)
                row.push_back(child->handle);
    return row;
}

void CDialogBehaviour::FitHeight(int most) {
    const std::shared_ptr<CNode> keep = FindNode(m_node.handle);
    const int before = m_node.rect.Height();
    if (before != m_fittedHeight) // it is as the program has made it
        m_wantedHeight = before;
    const int height = std::min(m_wantedHeight, most);
    if (height == before)
        return;
    if (m_node.style & WS_THICKFRAME) // its controls follow its size
        return SetNodeRect(m_node, CRect(m_node.rect.TopLeft(), CSize(m_node.rect.Width(), height)), 0);
    ScrollTo(0);
    m_buttonRow = FindButtonRow();
    std::vector<CRect> places;
    for (HWND button : m_buttonRow)
        places.push_back(FindNode(button)->rect);
    SetNodeRect(m_node, CRect(m_node.rect.TopLeft(), CSize(m_node.rect.Width(), height)), 0);
    m_fittedHeight = height;
    m_scrollEdge = m_node.GetClientSize().cy;
    for (std::size_t i = 0; i < places.size(); ++i) {
        const auto button = FindNode(m_buttonRow[i]);
        if (button && button->rect == places[i]) // else the program keeps it at the bottom itself
            SetNodeRect(*button, places[i] + CPoint(0, height - before), 0);
        if (button)
            m_scrollEdge = std::min(m_scrollEdge, button->rect.top - kGap);
    }
    if (m_node.dead)
        return;
    if (height == m_wantedHeight) { // there is room again
        m_buttonRow.clear();
        m_scrollEdge = m_node.GetClientSize().cy;
    }
    UpdateBar();
    InvalidateNode(m_node, nullptr, true, EChildren::all);
}

void CDialogBehaviour::UpdateBar() {
    int bottom = 0;
    for (const auto &child : m_node.children)
        if (!IsInButtonRow(*child))
            bottom = std::max(bottom, child->rect.bottom);
    SCROLLINFO &bar = m_node.scroll[SB_VERT];
    bar.nMax = bottom + kGap - 1;
    bar.nPage = m_scrollEdge;
    const bool wanted = bottom > m_scrollEdge;
    if (wanted == bool(m_node.style & WS_VSCROLL))
        return;
    m_node.style ^= WS_VSCROLL;
    CRect rect = m_node.rect;
    rect.right += wanted ? kScrollBarWidth : -kScrollBarWidth;
    SetNodeRect(m_node, rect, 0);
}

void CDialogBehaviour::ScrollTo(int position) {
    const int by = std::exchange(m_node.scroll[SB_VERT].nPos, position) - position;
    if (by == 0)
        return;
    const auto children = m_node.children;
    for (const auto &child : children)
        if (!child->dead && !IsInButtonRow(*child))
            SetNodeRect(*child, child->rect + CPoint(0, by), SWP_NOREDRAW);
    InvalidateNode(m_node, nullptr, true, EChildren::all);
}

void CDialogBehaviour::ShowControl(const CNode &control) {
    for (const CNode *above = &control; above != &m_node; above = above->parent)
        if (!above || IsInButtonRow(*above))
            return;
    const int top = control.GetOriginOnSurface().y - m_node.GetClientInWindow().top,
              bottom = top + control.rect.Height();
    const int by = top < 0 ? top - kGap : std::max(0, bottom + kGap - m_scrollEdge);
    if (m_node.style & WS_VSCROLL && by != 0)
        SendMessage(m_node.handle, WM_VSCROLL, MakeScroll(SB_THUMBPOSITION, m_node.scroll[SB_VERT].nPos + by));
}

std::unique_ptr<CBehaviour> MakeDialog(CNode &node) { return std::make_unique<CDialogBehaviour>(node); }
