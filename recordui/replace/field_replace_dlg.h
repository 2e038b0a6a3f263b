#pragma once

#include "formview/scope/output_dlg.h"
#include "recordui/conditions/hosted_page.h"
#include "recordui/replace/field_replace_page.h"

#include <map>

// A dialog that shows the page of a rule, whose controls are enabled as its radio buttons say.
template <class Base> class TReplacePageDlg : public TFieldPageDlg<Base> {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    using TFieldPageDlg<Base>::TFieldPageDlg;

    void DoDataExchange(CDataExchange *exchange) override;

protected:
    CFieldReplacePage *GetPage() const override = 0;
    void EnablePage() { GetPage()->EnableByKinds(*this); }

private:
    LRESULT OnEnablePage(WPARAM, LPARAM) {
        EnablePage();
        return 0;
    }
};

// The page of a rule as a dialog of its own. After OK the page has the rule.
class CFieldReplaceDlg : public TReplacePageDlg<CMyDialog> {
public:
    CFieldReplaceDlg(CFieldReplacePage &page, CWnd *parent)
        : TReplacePageDlg(page.GetTemplateId(), parent), m_page(page) {}

    int DoModal() override;
    BOOL OnInitDialog() override;

private:
    CFieldReplacePage *GetPage() const override { return &m_page; }

    CFieldReplacePage &m_page;
};

// Which records, which field, and the rule. Each field keeps its rule while the dialog is open.
class CFieldFindReplaceDlg : public TReplacePageDlg<COutputDlg> {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    CFieldFindReplaceDlg(CRegisterIndex &listed, int currentRecord, CWnd *parent);

    const CFieldReplace &GetRule() const { return m_pages.at(m_fieldId)->GetRule(); } // after OK

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;

private:
    CFieldReplacePage *GetPage() const override { return checked_cast<CFieldReplacePage *>(m_page.Get()); }
    void LeavePage() override { m_page.Leave(*this); }
    void ShowPage();

    int m_fieldId;
    std::map<int, std::unique_ptr<CFieldReplacePage>> m_pages; // by field
    CHostedPage m_page{kPageOnly, {}};
};
