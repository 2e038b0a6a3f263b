#pragma once

#include "platform/window/controls/list_box.h"
#include "ui/controls/menus/my_tool_bar.h"
#include "ui/framework/dialogs/my_dialog.h"

// Puts buttons on the toolbar, takes them off and moves them; each change shows at once. A floating bar stays as it is.
class CCustomiseToolBarDlg : public CMyDialog {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    explicit CCustomiseToolBarDlg(CMyToolBar &toolBar) : CMyDialog(110), m_toolBar(toolBar) {}

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;

private:
    enum : UINT { kAvailable = 101, kShown, kAdd, kRemove, kReset, kUp, kDown };

    // Buttons with their pictures; the data are their commands.
    class CButtonList : public CListBox {
    public:
        void Add(UINT id);
        UINT GetSelected() const { return UINT(GetItemData(GetCurSel())); }
        BOOL MeasureItem(MEASUREITEMSTRUCT *item) override;
        BOOL DrawItem(DRAWITEMSTRUCT *item) override;
    };

    void Fill(int selected); // of the buttons that are shown
    void Move(int by);
    void EnableButtons();
    void OnAdd();
    void OnRemove();
    void OnReset();
    void OnUp() { Move(-1); }
    void OnDown() { Move(1); }

    CMyToolBar &m_toolBar;
    CButtonList m_available, m_shown;
};
