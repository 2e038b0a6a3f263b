#pragma once

#include "ui/controls/looks/style_button.h"
#include "ui/framework/dialogs/my_property_sheet.h"

#include <vector>

class CStyleOptionsPage;

// Drops down from a style button: pages of check boxes, and one with the settings of those that are ticked.
class CStyleChooserSheet : public CMyPropertySheet {
public:
    CStyleChooserSheet(CWnd *parent, CPoint origin, CPoint above, const CStyleOffer &offer, const CDisplayStyle &style);

    const CStyleOffer m_offer;
    CDisplayStyle m_style;

    CString GetOptionLabel(int index) const;
    void UpdateChoices(); // to what is ticked on all pages

    int DoModal() override;
    BOOL OnInitDialog() override;

private:
    const CPoint m_origin, m_above;
    std::vector<CStyleOptionsPage *> m_optionPages;
};

class CStyleChooserPage : public CMyPropertyPage {
protected:
    CStyleChooserPage(UINT templateId, CStyleChooserSheet &chooser) : CMyPropertyPage(templateId), m_chooser(chooser) {}

    CStyleChooserSheet &m_chooser;
};
