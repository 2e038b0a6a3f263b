#pragma once

#include "platform/window/frames/status_bar.h"
#include "ui/framework/dialogs/my_dialog.h"

#include <span>

// A dialog that can be dragged larger, with a status bar. The first pane takes a text; the command handlers of the
// others keep them up to date.
class CStatusBarDlg : public CMyDialog {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    CStatusBarDlg(UINT templateId, CWnd *parent, std::span<const UINT> panes)
        : CMyDialog(templateId, parent), m_panes(panes.begin(), panes.end()) {}

    void SetStatusText(const char *text) { m_statusBar.SetPaneText(0, text); }
    const CRect &GetContentArea() const { return m_contentArea; } // what the bars leave
    virtual void OnBarsPlaced() {}

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;
    void UpdateControlStates() override;

private:
    void OnSize(UINT how, int cx, int cy);
    void PlaceBars();

    const std::vector<UINT> m_panes;
    CStatusBar m_statusBar;
    CRect m_contentArea;
    bool m_isInitialised = false;
};
