#pragma once

#include "recordui/conditions/field_match_page.h"
#include "recordui/conditions/hosted_page.h"

#include <map>

// One condition on a field of the user's choice. Each field keeps what was typed for it while the dialog is open.
class CFieldFindDlg : public TFieldPageDlg<CMyDialog> {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    CFieldFindDlg(UINT templateId, CRegister &reg, CWnd *parent) : TFieldPageDlg(templateId, parent), m_register(reg) {}

    std::unique_ptr<CFieldMatchData> m_condition; // to begin with, if any, and after OK

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;

private:
    CFieldPage *GetPage() const override { return m_page.Get(); }
    void LeavePage() override { m_page.Leave(*this); }
    void ShowPage();
    void OnFieldChosen();
    void ApplyKind();

    CRegister &m_register;
    std::map<int, std::unique_ptr<CFieldMatchPage>> m_pages; // by field
    CHostedPage m_page{kPageOnly, kStandardMatchControls};
};
