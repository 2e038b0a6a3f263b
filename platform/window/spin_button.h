#pragma once

#include "platform/window/wnd.h"

struct NMUPDOWN : NMHDR { // UDN_DELTAPOS; TRUE refuses the step
    int iPos = 0, iDelta = 0;
};

// Two arrows that step the number in an edit box: the control before it, or one that it is given. The edit may be empty
// or hold more than the range; only a step brings it back inside.
class CSpinButtonCtrl : public CWnd {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    BOOL Create(DWORD style, const RECT &rect, CWnd *parent, UINT id) {
        return CWnd::Create("SpinButton", "", style, rect, parent, id);
    }

    void SetRange(int lower, int upper) { SendMessage(UDM_SETRANGE, 0, MAKELONG(upper, lower)); } // 16 bits each
    void SetRange32(int lower, int upper) { SendMessage(UDM_SETRANGE32, lower, upper); }
    void GetRange32(int &lower, int &upper) const { SendMessage(UDM_GETRANGE32, WPARAM(&lower), LPARAM(&upper)); }
    int SetPos(int position) { return int(SendMessage(UDM_SETPOS, 0, position)); } // the old one
    int GetPos() const { return int(SendMessage(UDM_GETPOS)); }
    CWnd *SetBuddy(CWnd *edit) {
        return FromHandle(HWND(SendMessage(UDM_SETBUDDY, WPARAM(edit ? edit->m_hWnd : HWND()))));
    }
    CWnd *GetBuddy() const { return FromHandle(HWND(SendMessage(UDM_GETBUDDY))); }
};
