#pragma once

#include "forms/form/form.h"

// Paper, watermark and border of a form or template: one of them in a dialog, or all three in a sheet.

enum EFormPart : LPARAM { kPrinterPaperPart = 0x1000, kWatermarkPart = 0x2000, kPageBorderPart = 0x4000 };

// For the program's table of editors. The context is the register; the option is CForm::kIsForm or not, with one part
// or none.
BOOL EditForm(CConfigItem &item, CWnd *parent, const CString &caption, BOOL isNew, CObject *context, LPARAM option);

// What the three editors are given. They change only the copy of the decoration.
struct CFormUnderEdit {
    const CForm &form;
    CRegister &reg;
    bool isForm; // not a template
    CPageDecoration decoration = form.m_pageDecoration;
};
