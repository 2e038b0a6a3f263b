#pragma once

#include "platform/window/frames/status_bar.h"
#include "ui/framework/views/dialog_view.h"

// A view full of controls, above a status bar if it wants one.
class CBarDialogView : public CDialogView {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    using CDialogView::CDialogView;

    void SetStatusText(const char *text); // in the last part, which takes the room that is left

    void DoDataExchange(CDataExchange *) override { SetUpStatusBar(); }
    // Both answer whether they could: else it is tried again with the next size.
    virtual BOOL LayoutStatusBar(CRect &area); // takes its share
    virtual BOOL LayoutContent(const CRect & /*area*/) { return TRUE; }

protected:
    // Set by the constructor of a view with a status bar. The parts before the last are as wide as these texts of the
    // string table.
    BOOL m_hasStatusBar = FALSE;
    std::vector<UINT> m_partTextIds;
    CStatusBarCtrl m_statusBar;

private:
    static constexpr UINT WM_LAYOUTPENDING = WM_USER + 33;

    void SetUpStatusBar();
    bool RunPendingLayout();
    void OnSize(UINT how, int cx, int cy);
    LRESULT OnLayoutPending(WPARAM wParam, LPARAM lParam);
    LRESULT OnIdleUpdate(WPARAM wParam, LPARAM lParam);

    CSize m_pendingSize; // without one, the layout is done
};
