#pragma once

#include "ui/controls/edits/my_edit.h"
#include "ui/framework/dialogs/my_dialog.h"

// Asks for one line of text (sources 496 to 499). As long as the text may not be used, OK is grey and the reason shown.
class CInputTextDlg : public CMyDialog {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    explicit CInputTextDlg(UINT templateId, CWnd *parent = nullptr);

    CString m_text; // proposed, and entered: without white space at both ends
    CString m_prompt;
    CString m_okCaption, m_cancelCaption; // in place of the usual ones
    BOOL m_emptyAllowed = TRUE;
    UINT m_emptyMessageId = 2008;
    CString m_allowedCharacters, m_forbiddenCharacters; // the second counts when the first is empty

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;

protected:
    virtual CString Validate(const CString &text) const; // what is wrong with it; empty when it may be used

private:
    void OnTextChange();

    CMyEdit m_edit;
};
