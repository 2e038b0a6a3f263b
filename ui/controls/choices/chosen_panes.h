#pragma once

#include "ui/controls/choices/my_combo_box.h"
#include "ui/controls/creation/own_controls.h"
#include "ui/framework/views/pane_wnd.h"

// Panes from which the user chooses, by the control above them or with Ctrl+Tab.
class CChosenPanes : public CPaneWnd {
public:
    BOOL PreTranslateMessage(MSG *message) override;
};

// With a tab for each, which explains itself when the pane has a tip.
class CTabPane : public CChosenPanes {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    CRect GetPaneArea() const override;
    BOOL CreateControls() override;
    void LayoutPanes() override;
    void OnPaneAdded(const CPaneRecord &pane) override;
    void OnPaneActivated(int, int now) override { m_tabs.SetCurSel(now); }

private:
    void OnSelChange(NMHDR *header, LRESULT *result);
    void OnNeedText(NMHDR *header, LRESULT *result);

    CMyTabCtrl m_tabs;
};

// With a list that drops down.
class CViewSelector : public CChosenPanes {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    CString m_labelText;

    CRect GetPaneArea() const override;
    BOOL CreateControls() override;
    void LayoutPanes() override;
    void OnPaneAdded(const CPaneRecord &pane) override;
    void OnPaneActivated(int, int now) override { m_list.SetCurSel(now); }

private:
    void OnSelChange();

    CMyStatic m_label;
    CMyComboBox m_list;
};
