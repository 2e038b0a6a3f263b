/*
 * A property page for the choice between the default logo, another picture and a custom text, with
 * controls that are enabled to suit the choice.
 */
#pragma once

#include "forms/areas/text_area_controls.h"
#include "forms/kinds/logo_box.h"
#include "forms/properties/box_property_sheet.h"
#include "pictures/choosing/file_edit.h"

class CLogoPage : public CBoxPropertyPage {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    explicit CLogoPage(CBoxPropertySheet &sheet) : CBoxPropertyPage(562, sheet) {}
    void DoDataExchange(CDataExchange *exchange) override;

    /* A copy, filled when the page is added and compared with the box's own on applying. */
    CLogoSettings m_logo;

private:
    void ExchangePath(CDataExchange *exchange);
    void EnableControls();

    CTextAreaControls m_customText;
    CMyEdit m_path;
    CFileEdit m_pathButton;
};
