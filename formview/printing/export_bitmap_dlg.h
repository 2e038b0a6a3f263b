#pragma once

#include "formview/printing/image_printer.h"
#include "formview/printing/print_form_dlg.h"
#include "pictures/choosing/file_edit.h"
#include "ui/controls/looks/colour_button.h"

// "Save Form As": the pages of a form as picture files.
class CExportBitmapDlg : public CPrintFormDlg {
public:
    CExportBitmapDlg(CWnd *parent, const CFormToPrint &form);

    void DoDataExchange(CDataExchange *exchange) override;

    CImageOptions m_image;

private:
    BOOL Print() override;

    CFileEdit m_fileBrowse;
    CMyEdit m_fileNameEdit;
    CMyComboBox m_sizeCombo;
    CColourButton m_backgroundButton;
};
