#pragma once

#include "platform/window/core/wnd.h"

// A scroll bar as a control of its own. It reports to its parent and moves only when the parent says so.
class CScrollBar : public CWnd {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    BOOL Create(DWORD style, const RECT &rect, CWnd *parent, UINT id) {
        return CWnd::Create("ScrollBar", "", style, rect, parent, id);
    }

    int GetScrollPos() const { return CWnd::GetScrollPos(SB_CTL); }
    int SetScrollPos(int position, BOOL redraw = TRUE) { return CWnd::SetScrollPos(SB_CTL, position, redraw); }
    BOOL GetScrollInfo(SCROLLINFO &info, UINT mask = SIF_ALL) const { return CWnd::GetScrollInfo(SB_CTL, info, mask); }
    BOOL SetScrollInfo(const SCROLLINFO &info, BOOL redraw = TRUE) { return CWnd::SetScrollInfo(SB_CTL, info, redraw); }
    int GetScrollLimit() const { return CWnd::GetScrollLimit(SB_CTL); }
};
