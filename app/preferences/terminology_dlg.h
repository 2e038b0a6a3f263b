/*
 * Declares the dialog that edits a list of terms in memory, which its opener can read afterwards
 * together with the choice to keep them with the database.
 */
#pragma once

#include "core/terms/terms.h"
#include "platform/window/controls/list_box.h"
#include "ui/framework/dialogs/my_dialog.h"

// The words that a breeder may replace by her own.
class CTerminologyDlg : public CMyDialog {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    CTerminologyDlg();

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;

    std::vector<CUserTerm> m_terms = ListUserTerms();
    int m_keepWithDatabase = FALSE;

private:
    CString GetRowText(const CUserTerm &term) const;
    void OnSelect();
    void OnWordChange();

    CListBox m_list;
    // Index into m_terms of the row being edited, or -1 for none.
    int m_edited = -1;
};
