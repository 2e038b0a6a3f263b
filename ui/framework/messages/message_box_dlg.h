#pragma once

#include "core/program/messages.h"
#include "ui/framework/dialogs/my_dialog.h"

// The row of buttons of a message box.
struct CMessageBoxButtons {
    std::vector<UINT> ids; // from the left
    UINT cancelId = 0;     // what Escape and the close box answer; 0: they do nothing
    UINT defaultId = 0;
};
// A standard set goes before one of the program's own (MBX_...).
CMessageBoxButtons GetMessageBoxButtons(UINT type, DWORD extendedFlags);
const char *GetMessageBoxButtonLabel(UINT id); // "&Yes"; "???" for a button that no box has

// What the program says to its user: an icon, a text, buttons and, where the message can be switched off, a box to
// tick.
class CMyMessageBoxDlg : public CMyDialog {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    CMyMessageBoxDlg(CWnd *parent, const CAppMessage &message, bool canBeSwitchedOff);

    BOOL IsSwitchedOff() const { return m_switchedOff; } // ticked, and closed with a button

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;
    void OnCancel() override;

private:
    void OnAnswer(UINT id);
    void OnPrintInfo() { g_messageHost.print(GetWindowText(), m_message.text, this); }
    int MakeButtons(); // the width of their row
    void FitText(int rowWidth);
    void Grow(int dx, int dy);

    const CAppMessage m_message;
    const CMessageBoxButtons m_buttons;
    int m_switchedOff = FALSE;
};
