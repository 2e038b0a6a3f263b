#pragma once

#include "platform/window/core/wnd.h"

// Push button, check box, radio button or group box, by its style.
class CButton : public CWnd {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    BOOL Create(const char *text, DWORD style, const RECT &rect, CWnd *parent, UINT id) {
        return CWnd::Create("Button", text, style, rect, parent, id);
    }

    int GetCheck() const { return int(SendMessage(BM_GETCHECK)); }
    void SetCheck(int check) { SendMessage(BM_SETCHECK, check); } // 0, 1, 2 = undecided
    void Click() { SendMessage(BM_CLICK); }

    // Owner-drawn: FALSE leaves it to the parent.
    virtual BOOL DrawItem(DRAWITEMSTRUCT * /*item*/) { return FALSE; }

protected:
    BOOL OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT *result) override;
};
