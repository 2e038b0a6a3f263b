#pragma once

#include "recordui/conditions/field_match_page.h"

// The page of a condition as a dialog of its own. After OK the page has the condition, with its kind.
class CFieldMatchDlg : public TFieldPageDlg<CMyDialog> {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    CFieldMatchDlg(CFieldMatchPage &page, CWnd *parent) : TFieldPageDlg(page.GetTemplateId(), parent), m_page(page) {}

    int DoModal() override;
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;

private:
    CFieldPage *GetPage() const override { return &m_page; }
    void OnKindClicked();

    CFieldMatchPage &m_page;
};

BOOL EditCondition(CFieldMatchData &condition, CRegister &reg, CWnd *parent);
