#pragma once

#include "ui/framework/dialogs/my_dialog.h"

#include <array>

// One of several radio buttons. Their texts in the source are formats with up to two "%s".
class CChoiceDlg : public CMyDialog {
public:
    explicit CChoiceDlg(UINT templateId, CWnd *parent = nullptr);

    static constexpr int kMostChoices = 32;
    int m_selectedChoice = 0;    // from 0; when it is disabled, the next one is proposed
    DWORD m_disabledChoices = 0; // a bit for each
    std::array<std::array<CString, 2>, kMostChoices> m_arguments;
    CString m_prompt; // in place of that of the source

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;
};

// Any number of check boxes, at most 32 (sources 424 and 425). Each stands for a bit.
class CCheckChoiceDlg : public CMyDialog {
public:
    explicit CCheckChoiceDlg(UINT templateId, CWnd *parent = nullptr);

    struct COption {
        CString text;
        DWORD bit;
    };
    std::vector<COption> m_options;
    DWORD m_checked = 0, m_disabled = 0;
    CString m_prompt = "Select the option(s) you require:";
    CString m_noneMessage; // why OK needs at least one; empty: it doesn't

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;

private:
    int MakeOptions(); // how much higher the dialog has become
};
