/*
 * Passes m_areas through the shared area controls at each data exchange, so the caller fills it
 * beforehand and reads it afterwards.
 */
#pragma once

#include "forms/areas/text_area_controls.h"
#include "ui/framework/dialogs/my_dialog.h"

// "Custom Text": nine areas, written by hand.
class CCustomTextDlg : public CMyDialog {
public:
    CCustomTextDlg(CRegistersDocument &document, CWnd *parent) : CMyDialog(626, parent), m_document(document) {}
    void DoDataExchange(CDataExchange *exchange) override { m_controls.DoDataExchange(exchange, m_areas, m_document); }

    CTextAreas m_areas;

private:
    // Must outlive the dialog.
    CRegistersDocument &m_document;
    CTextAreaControls m_controls;
};
