/*
 * Gives programs a progress bar window whose calls become messages, so the range and position live
 * with the window's behaviour and this class holds no state of its own.
 */
#pragma once

#include "platform/window/core/wnd.h"

class CProgressCtrl : public CWnd {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    BOOL Create(DWORD style, const RECT &rect, CWnd *parent, UINT id) {
        return CWnd::Create("Progress", "", style, rect, parent, id);
    }

    void SetRange32(int lower, int upper) { SendMessage(PBM_SETRANGE32, lower, upper); } // 0 to 100 at first
    int SetPos(int position) { return int(SendMessage(PBM_SETPOS, position)); }          // the old one
    int GetPos() const { return int(SendMessage(PBM_GETPOS)); }
};
