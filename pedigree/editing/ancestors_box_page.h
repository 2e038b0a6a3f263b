/*
 * Declares the property page of an ancestors box, which leaves the chart controls to a rows
 * controller and keeps the custom texts itself.
 */
#pragma once

#include "forms/properties/box_property_sheet.h"
#include "pedigree/chart/ancestors_box.h"
#include "pedigree/editing/generation_rows.h"

// The settings of a chart. "Advanced" gives a generation a text of the user's own.
class CAncestorsBoxPage : public CBoxPropertyPage {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    explicit CAncestorsBoxPage(CBoxPropertySheet &sheet);
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;

    // Working copies: the box fills them when it adds the page and compares them with its own on
    // applying.
    CAncestorsBoxSettings m_chart;
    CCustomTexts m_customTexts;

private:
    void ShowAdvanced(int row);
    void OnAdvanced(UINT id);
    bool EditCustomText(int row);
    // The reset commands depend on this, as both need a readable count.
    bool HasCount() const { return m_controller.HasCount(); }
    void OnResetStyles();
    void OnResetWidths() { m_controller.ResetWidths(m_chart); }

    CGenerationRowsController m_controller;
};
