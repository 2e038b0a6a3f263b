#pragma once

#include "forms/properties/box_property_sheet.h"
#include "ui/controls/looks/colour_button.h"

// Size, place, background and name of a box. It can't be left with rules that depend on each other in a circle.
class CBoxGeneralPage : public CBoxPropertyPage {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    explicit CBoxGeneralPage(CBoxPropertySheet &sheet) : CBoxPropertyPage(416, sheet) {}
    void DoDataExchange(CDataExchange *exchange) override;

    CBoxSettings m_settings;

private:
    void UpdateControls();
    void VerifyPlacement(CDataExchange *exchange);
    void OnRename();

    CColourButton m_backgroundButton;
};
