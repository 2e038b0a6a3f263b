/*
 * Declares the page on which the texts of a box are edited, in a copy that the page holds itself.
 */
#pragma once

#include "forms/areas/text_area_controls.h"
#include "forms/kinds/text_areas_box.h"
#include "forms/properties/box_property_sheet.h"

class CTextAreasPage : public CBoxPropertyPage {
public:
    explicit CTextAreasPage(CBoxPropertySheet &sheet) : CBoxPropertyPage(627, sheet) {}
    void DoDataExchange(CDataExchange *exchange) override;

    CTextAreasData m_data;

private:
    CTextAreaControls m_controls;
};
