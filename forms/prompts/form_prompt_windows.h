#pragma once

#include "forms/prompts/dynamic_layout.h"
#include "ui/framework/dialogs/my_dialog.h"
#include "ui/framework/dialogs/my_property_sheet.h"

// The windows in which boxes ask their questions before a record is printed: a dialog when one page will do, else a
// sheet.

// Ends at once, with IDABORT, when there is nothing to ask.
class CFormPromptDlg : public CMyDialog {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    explicit CFormPromptDlg(CWnd *parent) : CMyDialog(CDynamicLayout::kPrototypes, parent) {}

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override { m_layout.DoDataExchange(exchange); }
    void UpdateControlStates() override;

    CDynamicLayout m_layout;

private:
    void FitAround(CSize items);
};

class CFormPromptPage : public CMyPropertyPage {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    using CMyPropertyPage::CMyPropertyPage;

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override { m_layout.DoDataExchange(exchange); }
    void UpdateControlStates() override;

    CDynamicLayout m_layout;
};

// All its pages are as large as the largest needs.
class CFormPromptSheet : public CMyPropertySheet {
public:
    using CMyPropertySheet::CMyPropertySheet;

    CFormPromptPage &AddPromptPage(const CString &title);
    int DoModal() override;

private:
    std::vector<CDynamicLayout *> m_layouts;
};
