/*
 * Lets the user switch panes by tabs, by a drop-down list or by Ctrl+Tab. Both kinds of window
 * keep their control at the top and report the rest as the pane area, which LayoutPanes reads
 * before the base class lays out the panes. OnPaneAdded appends one entry for a pane, so the index
 * of an entry serves as the index of its pane. A choice goes through ActivatePane, and
 * OnPaneActivated brings the control into line.
 */
#include "ui/controls/choices/chosen_panes.h"

#include "core/program/preferences.h"
#include "platform/data/system/system.h"
#include "platform/window/core/message_map.h"
#include "platform/window/desktop/system_metrics.h"
#include "ui/framework/windows/window_functions.h"

BOOL CChosenPanes::PreTranslateMessage(MSG *message) {
    if (message->message == WM_KEYDOWN && message->wParam == VK_TAB && System().isKeyDown(VK_CONTROL)) {
        // Going back adds the count less one, so the sum never turns negative: with 4 panes and
        // the first active, (0 + 3) % 4 is 3.
        const int step = System().isKeyDown(VK_SHIFT) ? GetPaneCount() - 1 : 1;
        // The count is tested first, since the remainder would otherwise divide by zero when there
        // are no panes.
        return GetPaneCount() > 0 && ActivatePane((GetActivePane() + step) % GetPaneCount());
    }
    return CPaneWnd::PreTranslateMessage(message);
}

// --- Tabs

constexpr UINT kTabsId = 40102;

const CRuntimeClass CTabPane::kClass{"CTabPane", &CPaneWnd::kClass, CRuntimeClass::kNeverStored,
                                     &CreateObjectOf<CTabPane>};
const CMessageMap CTabPane::messageMap{&CPaneWnd::messageMap,
                                       {
                                           on::Notify<&CTabPane::OnSelChange>(TCN_SELCHANGE, kTabsId),
                                           on::Notify<&CTabPane::OnNeedText>(TTN_NEEDTEXT, kTabsId),
                                       }};

BOOL CTabPane::CreateControls() {
    if (!m_tabs.Create(WS_CHILD | WS_VISIBLE | TCS_TOOLTIPS | TCS_RAGGEDRIGHT, GetClientRect(), this, kTabsId))
        return FALSE;
    // Creation succeeds without a tooltip window, but once there is one, the tabs must be
    // registered with it.
    return !m_hints.EnsureCreated() || m_hints.AddTool(&m_tabs);
}

CRect CTabPane::GetPaneArea() const {
    CRect area = GetClientRect(), inside = area;
    if (m_tabs.m_hWnd)
        m_tabs.AdjustRect(FALSE, &inside);
    // Just the top of the adjusted rectangle is used, so the panes reach the other three edges
    // without the margins of the tab control. Before the control exists, they get the whole client
    // area.
    area.top = inside.top;
    return area;
}

void CTabPane::LayoutPanes() {
    CRect tabs = GetClientRect();
    tabs.bottom = GetPaneArea().top;
    m_tabs.MoveWindow(tabs);
    CPaneWnd::LayoutPanes();
}

void CTabPane::OnPaneAdded(const CPaneRecord &pane) {
    m_tabs.InsertItem(m_tabs.GetItemCount(), pane.title);
    // While no pane is active yet, the first tab is shown as selected.
    m_tabs.SetCurSel(std::max(0, GetActivePane()));
    LayoutPanes(); // the first tab makes room for itself
}

void CTabPane::OnSelChange(NMHDR *, LRESULT *) {
    // The control has already changed its own selection when the notice arrives, so a refused
    // change must be put back here.
    if (!ActivatePane(m_tabs.GetCurSel()))
        m_tabs.SetCurSel(GetActivePane());
}

void CTabPane::OnNeedText(NMHDR *header, LRESULT *) {
    // The tabs are registered as one tool, so the tab meant is found from the position of the
    // cursor.
    CPoint at = GetCursorPos();
    m_tabs.ScreenToClient(&at);
    const int tab = m_tabs.HitTest(at);
    // HitTest gives -1 beside the tabs, and the upper bound protects the index into m_panes.
    if (g_bToolTipsEnabled && tab >= 0 && tab < GetPaneCount())
        static_cast<TOOLTIPTEXT *>(header)->text = m_panes[tab].tip;
}

// --- List

constexpr UINT kListId = 101;

const CRuntimeClass CViewSelector::kClass{"CViewSelector", &CPaneWnd::kClass, CRuntimeClass::kNeverStored,
                                          &CreateObjectOf<CViewSelector>};
const CMessageMap CViewSelector::messageMap{&CPaneWnd::messageMap,
                                            {on::Control<&CViewSelector::OnSelChange>(CBN_SELCHANGE, kListId)}};

BOOL CViewSelector::CreateControls() {
    // A provisional size; LayoutPanes places both controls.
    const CRect later(0, 0, 100, 100);
    m_list.m_pictureItems = TRUE;
    // Without CBS_SORT the items stay in the order of the panes, which the index passed to
    // ActivatePane relies on.
    return m_label.Create(m_labelText, WS_CHILD | WS_VISIBLE, later, this) &&
           m_list.Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP | CBS_DROPDOWNLIST, later, this, kListId);
}

CRect CViewSelector::GetPaneArea() const {
    CRect area = GetClientRect();
    area.top = m_list.m_hWnd ? GetWindowSize(&m_list).cy : 0;
    return area;
}

void CViewSelector::LayoutPanes() {
    constexpr int kGap = 4, kItemsShown = 20;
    const CRect panes = GetPaneArea();
    const CFontMetrics &font = GetDefaultGuiFont().GetMetrics();
    const int height = font.GetTextMetric().tmHeight;
    const int width = std::max(font.GetPixelWidth(m_labelText.View()), font.GetPixelWidth(" View:"));
    m_label.MoveWindow(CRect(CPoint(0, (panes.top - height) / 2), CSize(width, height)));
    // The height given to a drop-down list includes its open part: 20 items of 18 pixels make 360.
    // The closed field keeps its own height, which GetPaneArea measures.
    m_list.MoveWindow(CRect(width + kGap, 0, panes.right, kItemsShown * m_list.GetItemHeight(0)));
    CPaneWnd::LayoutPanes();
}

void CViewSelector::OnPaneAdded(const CPaneRecord &pane) {
    m_list.AddString(pane.title);
    m_list.SetCurSel(std::max(0, GetActivePane()));
}

void CViewSelector::OnSelChange() {
    if (!ActivatePane(m_list.GetCurSel()))
        m_list.SetCurSel(GetActivePane());
}
