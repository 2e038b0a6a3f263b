/*
 * Lays out a view of controls above an optional status bar. OnSize stores the new size as pending
 * and tries the layout at once; if the bar or the content isn't ready, the size stays pending.
 * Creating the bar posts a message that tries again and, on success, updates the views of the
 * document.
 */
#include "ui/framework/views/bar_dialog_view.h"

#include "platform/window/core/message_map.h"
#include "ui/framework/commands/command_object.h"

const CRuntimeClass CBarDialogView::kClass{"CBarDialogView", &CDialogView::kClass};
const CMessageMap CBarDialogView::messageMap{&CDialogView::messageMap,
                                             {
                                                 on::Size<&CBarDialogView::OnSize>(),
                                                 on::Message<&CBarDialogView::OnLayoutPending>(WM_LAYOUTPENDING),
                                                 on::Message<&CBarDialogView::OnIdleUpdate>(WM_IDLEUPDATECMDUI),
                                             }};

// --- Status bar

void CBarDialogView::SetUpStatusBar() {
    constexpr UINT kStatusBarId = 1;
    // Data exchange may run many times, but the bar is made once.
    if (!m_hasStatusBar || m_statusBar.m_hWnd)
        return;
    if (!m_statusBar.Create(WS_CHILD | WS_VISIBLE, {}, this, kStatusBarId))
        return;
    std::vector<int> rightEdges;
    int right = 0;
    for (UINT id : m_partTextIds) {
        constexpr int kRoom = 4;
        CString widest;
        widest.LoadString(id);
        // The edges add up: texts of 40 and 60 pixels give 44 and 108. The final -1 extends the
        // last part to the border.
        rightEdges.push_back(right += GetDefaultGuiFont().GetMetrics().GetPixelWidth(widest) + kRoom);
    }
    rightEdges.push_back(-1);
    m_statusBar.SetParts(rightEdges);
    m_statusBar.SetSimple(m_partTextIds.empty());
    PostMessage(WM_LAYOUTPENDING);
}

void CBarDialogView::SetStatusText(const char *text) {
    if (m_statusBar.m_hWnd)
        m_statusBar.SetText(text, m_partTextIds.empty() ? kSimplePart : int(m_partTextIds.size()), SBT_NOBORDERS);
}

// --- Layout

BOOL CBarDialogView::LayoutStatusBar(CRect &area) {
    if (!m_hasStatusBar)
        return TRUE;
    if (!m_statusBar.m_hWnd)
        return FALSE;
    // In an area 300 high, a bar of 22 leaves 278 for the content.
    const int top = area.bottom - m_statusBar.GetWindowRect().Height();
    m_statusBar.MoveWindow(CRect(area.left, top, area.right, area.bottom));
    area.bottom = top;
    return TRUE;
}

bool CBarDialogView::RunPendingLayout() {
    CRect area({}, m_pendingSize);
    // An empty area means that nothing is pending. The bar goes first, because it shrinks the area
    // that the content gets; a retry starts from the full size again.
    if (area.IsRectEmpty() || !LayoutStatusBar(area) || !LayoutContent(area))
        return false;
    m_pendingSize = {};
    return true;
}

void CBarDialogView::OnSize(UINT, int cx, int cy) {
    Default();
    m_pendingSize = CSize(cx, cy);
    RunPendingLayout();
}

LRESULT CBarDialogView::OnLayoutPending(WPARAM, LPARAM) {
    if (RunPendingLayout() && GetDocument())
        GetDocument()->UpdateAllViews(nullptr);
    return 0;
}

LRESULT CBarDialogView::OnIdleUpdate(WPARAM, LPARAM) {
    CEditCmdUI ui(true);
    UpdateDialogControls(this, TRUE, &ui);
    return 0;
}
