#pragma once

#include "platform/window/core/wnd.h"

// One pass of values between the members of a dialog and its controls. CWnd::DoDataExchange names them in order; the
// first that fails ends the pass, and what was exchanged before stays.
class CDataExchange {
public:
    CDataExchange(CWnd *dialog, BOOL saveAndValidate);

    const BOOL m_bSaveAndValidate; // TRUE = from the controls
    CWnd *const m_pDlgWnd;
    CToolTipCtrl *const m_pHintToolTip; // of the dialog

    CWnd *PrepareCtrl(int id); // names the control that is dealt with; null when there is none
    // The user goes back to that control. Call it after telling why.
    [[noreturn]] void Fail();

private:
    HWND m_control;
};

// Each does nothing without its control.
void DDX_Control(CDataExchange *exchange, int id, CWnd &control); // attaches it once
void DDX_Text(CDataExchange *exchange, int id, CString &value);
void DDX_Text(CDataExchange *exchange, int id, int &value);       // "Please enter a whole number."
void DDX_Check(CDataExchange *exchange, int id, int &value);      // 0, 1, 2 = undecided
void DDX_Radio(CDataExchange *exchange, int firstId, int &value); // place in the group, -1 = none
// After the exchange of the number.
void DDV_MinMaxInt(CDataExchange *exchange, int value, int minimum, int maximum);
