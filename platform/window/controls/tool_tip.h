#pragma once

#include "platform/window/core/wnd.h"

// TTN_NEEDTEXT goes to the parent of the tool's window, with that window's id.
struct TOOLTIPTEXT : NMHDR {
    HWND tool;
    CString text; // empty: no tip
};

struct TOOLINFO { // of TTM_ADDTOOL and TTM_DELTOOL
    HWND tool;
    const char *text = nullptr; // null: it is asked for each time
};

enum : UINT { TTDT_AUTOPOP = 2, TTDT_INITIAL = 3 };

// Explains other windows while the pointer rests on them. It sees their mouse messages when its owner relays them.
class CToolTipCtrl : public CWnd {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    BOOL Create(CWnd *owner, DWORD style = 0);

    // Without a text, it is asked for each time.
    BOOL AddTool(CWnd *tool, const char *text = nullptr);
    void DelTool(CWnd *tool);

    void Activate(BOOL active) { SendMessage(TTM_ACTIVATE, active); }
    void RelayEvent(const MSG &message) { SendMessage(TTM_RELAYEVENT, 0, LPARAM(&message)); }
    HWND WindowFromPoint(CPoint screen) const { return HWND(SendMessage(TTM_WINDOWFROMPOINT, 0, LPARAM(&screen))); }
    void SetMaxTipWidth(int width) { SendMessage(TTM_SETMAXTIPWIDTH, 0, width); } // longer lines are wrapped
    void SetDelayTime(UINT which, int milliseconds) { SendMessage(TTM_SETDELAYTIME, which, milliseconds); }
    void Pop() { SendMessage(TTM_POP); }
};
