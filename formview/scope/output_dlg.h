#pragma once

#include "formview/scope/record_scope.h"
#include "ui/framework/dialogs/my_dialog.h"

class CRegistersDocument;

// The base of dialogs that do something with a choice of records. Where the source has the list kScopeCombo, the user
// chooses there; "%s" in its caption stands for the kind: "Export Dogs".
class COutputDlg : public CMyDialog {
public:
    static constexpr int kScopeCombo = 40066;

    COutputDlg(UINT templateId, CWnd *parent, CRegisterIndex *index, int currentRecord, int kind)
        : CMyDialog(templateId, parent), m_scope(index, currentRecord, kind) {}

    // Null without an index.
    CRegisterIndex *GetIndex() const { return m_scope.m_index; }
    CRegister *GetRegister() const { return m_scope.m_register; }
    CRegistersDocument *GetDocument() const;

    CRecordScope m_scope;

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;

private:
    CStringArray DescribeScopes() const;
};
