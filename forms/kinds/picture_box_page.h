#pragma once

#include "forms/kinds/picture_box.h"
#include "forms/properties/box_property_sheet.h"
#include "pictures/preview/picture_wnd.h"

// The label, and the picture of the record that the form is shown for.
class CPictureBoxPage : public CBoxPropertyPage {
public:
    explicit CPictureBoxPage(CBoxPropertySheet &sheet) : CBoxPropertyPage(577, sheet) {}
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;

    CPictureBoxData m_data;
    CString m_namePrefix;

private:
    CPictureWnd m_preview;
};
