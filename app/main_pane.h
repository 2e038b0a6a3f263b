#pragma once

#include "recordui/list/record_list_view.h"
#include "ui/framework/views/pane_wnd.h"

// The upper row of the main window.
class CMainPane : public CPaneWnd {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    void CreatePanes(CCreateContext *context) override;
    void AttachFormPane(CPaneWnd &lowerRow, CCreateContext *context); // adds the one that follows the list
    BOOL CanActivatePane(int, int) override { return FALSE; }         // there is one list, of dogs
    void OnPaneActivated(int before, int now) override;

private:
    void OnDestroy();
    bool m_wasShown = false;
};
