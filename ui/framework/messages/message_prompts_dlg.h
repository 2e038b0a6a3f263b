#pragma once

#include "platform/window/controls/list_box.h"
#include "ui/framework/dialogs/my_dialog.h"
#include "ui/framework/messages/message_prompts.h"

// Lists the messages that can be switched off, and lets the user choose for each.
class CMessagePromptsDlg : public CMyDialog {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    CMessagePromptsDlg(CWnd *parent, const CStringIntMap &answers);

    const CStringIntMap &GetAnswers() const { return m_answers; }

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;

private:
    void FillPrompts();
    void ShowPrompt(); // the selected one
    void OnChooseShow();
    void StoreAnswer();
    void RestoreDefaults();

    CStringIntMap m_answers;
    CListBox m_promptList, m_answerList;
    const CMessagePrompt *m_prompt = nullptr; // the one shown
    int m_answer = 0;                         // its place in the list
};
