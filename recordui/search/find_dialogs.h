#pragma once

#include "recordui/conditions/field_find_dlg.h"
#include "recordui/search/search_editors.h"

// The next listed record that meets one condition.
class CFindRecordDlg : public CFieldFindDlg {
public:
    CFindRecordDlg(CRegister &reg, CWnd *parent) : CFieldFindDlg(590, reg, parent) {}

    BOOL m_startAtTop = TRUE;

    void DoDataExchange(CDataExchange *exchange) override;
};

// The next one that meets several.
class CPowerFindDlg : public CMyDialog {
public:
    CPowerFindDlg(CRegister &reg, CWnd *parent) : CMyDialog(578, parent), m_editor(reg) {}

    CMatchConditionsEditor m_editor;
    BOOL m_startAtTop = TRUE;

    void DoDataExchange(CDataExchange *exchange) override;
};
