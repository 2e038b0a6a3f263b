#pragma once

#include "fields/links/reference_match_data.h"
#include "recordui/conditions/field_match_page.h"
#include "recordui/conditions/hosted_page.h"

#include <map>

// A condition on a field of the linked record: that field is chosen from a list, and the page of its type stands below.
// Fields of one type share what was typed.
class CReferenceFieldMatchPage : public CFieldMatchPage {
public:
    using CFieldMatchPage::CFieldMatchPage;

    UINT GetTemplateId() const override { return 593; }
    CFieldMatchData &GetCondition() override { return m_condition; }
    void SetData(const CFieldMatchData &condition) override;
    void GetData(CFieldMatchData &out) const override;

    CWnd *GetValueControl(const CMyDialog &dialog, CWnd *before) const override;
    void DoDataExchange(CDataExchange *exchange, CSides validate) override;
    void InitDialog(CMyDialog &dialog) override;
    void EnableControls(CMyDialog &dialog, CSides enable) override { m_inner.EnableAll(dialog, enable.find); }
    BOOL OnDialogMessage(CMyDialog &dialog, UINT message, WPARAM wParam, LPARAM lParam, LRESULT *result) override;
    void OnDestroy(CMyDialog &dialog) override { m_inner.Leave(dialog); }

private:
    CRegister &GetLinkedRegister() const;
    void ShowInnerPage(CMyDialog &dialog);

    CReferenceFieldMatchData m_condition;
    std::map<FieldClass, std::unique_ptr<CFieldMatchPage>> m_pages;
    CHostedPage m_inner{kInnerPageOnly, kStandardMatchControls};
    bool m_isSwitching = false;
};
