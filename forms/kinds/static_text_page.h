#pragma once

#include "forms/kinds/static_text_box.h"
#include "forms/properties/box_property_sheet.h"
#include "ui/controls/config_items/config_item_combo.h"
#include "ui/controls/edits/my_edit.h"

// Whether blank lines are reduced has no control and stays as it is.
class CStaticTextPage : public CBoxPropertyPage {
public:
    explicit CStaticTextPage(CBoxPropertySheet &sheet) : CBoxPropertyPage(609, sheet) {}
    void DoDataExchange(CDataExchange *exchange) override;

    CStaticTextContents m_contents;

private:
    CMyEdit m_text;
    CMyComboBox m_justification, m_placement;
    CConfigItemCombo m_style;
};
