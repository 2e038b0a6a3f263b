/*
 * Keeps a status bar and anchored controls in place in a resizable dialog. The bar is made during
 * the first loading exchange, and each later change of size lays out the controls, then the bars,
 * and stores the area left between them.
 */
#include "ui/framework/dialogs/status_bar_dlg.h"

#include "platform/window/core/message_map.h"
#include "platform/window/dialogs/data_exchange.h"
#include "ui/framework/windows/window_functions.h"

const CMessageMap CStatusBarDlg::messageMap{&CMyDialog::messageMap, {on::Size<&CStatusBarDlg::OnSize>()}};

void CStatusBarDlg::DoDataExchange(CDataExchange *exchange) {
    CMyDialog::DoDataExchange(exchange);
    if (!exchange->m_bSaveAndValidate && !m_statusBar.m_hWnd && m_statusBar.Create(this))
        m_statusBar.SetIndicators(m_panes.data(), int(m_panes.size()));
}

BOOL CStatusBarDlg::OnInitDialog() {
    // Sizes that arrive while the base class sets up the window must not start a layout yet.
    m_isInitialised = false;
    const BOOL result = CMyDialog::OnInitDialog();
    const CSize size = m_anchors.GetInitialSize(), screen = GetWorkArea().Size();
    // With a first size of 800 by 700 and a work area of 1500 by 900, the minimum is 1000 by 700.
    m_limits.ptMinTrackSize = CPoint(std::max(size.cx, screen.cx * 2 / 3), std::max(size.cy, screen.cy * 2 / 3));
    m_resizable = TRUE;
    m_isInitialised = true;
    EnforceMinimumSize();
    PlaceBars(); // a remembered size was given before
    return result;
}

void CStatusBarDlg::OnSize(UINT, int, int) {
    Default();
    if (m_isInitialised)
        PlaceBars();
}

void CStatusBarDlg::PlaceBars() {
    m_anchors.Layout();
    m_contentArea = RepositionBars(*this, AFX_IDW_CONTROLBAR_FIRST, AFX_IDW_CONTROLBAR_LAST);
    OnBarsPlaced();
    Invalidate();
}

void CStatusBarDlg::UpdateControlStates() {
    SendMessageToDescendants(WM_IDLEUPDATECMDUI, TRUE);
    CMyDialog::UpdateControlStates();
}
