#pragma once

#include "platform/window/core/wnd.h"

// Two arrows that step the number in the edit box before them. That may be empty or hold more than the range; only a
// step brings it back inside.
class CSpinButtonCtrl : public CWnd {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    BOOL Create(DWORD style, const RECT &rect, CWnd *parent, UINT id) {
        return CWnd::Create("SpinButton", "", style, rect, parent, id);
    }

    void SetRange32(int lower, int upper) { SendMessage(UDM_SETRANGE32, lower, upper); }
};
