#pragma once

#include "ui/controls/choices/my_combo_box.h"
#include "ui/controls/choices/my_list_box.h"
#include "ui/controls/looks/style_chooser_sheet.h"

// Order, labels and alignments of the ticked options that have such settings.
class CStyleAdvancedPage : public CStyleChooserPage {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    explicit CStyleAdvancedPage(CStyleChooserSheet &chooser) : CStyleChooserPage(611, chooser) {}

    void DoDataExchange(CDataExchange *exchange) override;
    BOOL OnSetActive() override;

private:
    void FillList();
    void ShowChoice();
    void StoreChoice();
    void MoveChoice(UINT buttonId);
    void EnableControls();

    CMyListBox m_list; // a line for each choice of the style
    CMyComboBox m_alignments;
    bool m_isShowing = false;
};
