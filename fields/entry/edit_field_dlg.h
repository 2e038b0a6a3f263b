#pragma once

#include "ui/framework/dialogs/my_dialog.h"

// One text, of one line or several.
class CEditFieldDlg : public CMyDialog {
public:
    CEditFieldDlg(CWnd *parent, BOOL isMultiline);

    CString m_text;

    void DoDataExchange(CDataExchange *exchange) override;
};

// One of two states, or neither.
class CEditBooleanFieldDlg : public CMyDialog {
public:
    enum : int { kNotSet = 2 };

    CEditBooleanFieldDlg(CWnd *parent, const CStringArray &choiceTexts); // FALSE, TRUE and perhaps "not set"

    int m_state = kNotSet;

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;

private:
    const CStringArray m_choiceTexts;
};

// Gives the radio buttons from that one on their texts, as far as both go.
void SetRadioTexts(CWnd *first, const CStringArray &texts, const char *prefix = "");
