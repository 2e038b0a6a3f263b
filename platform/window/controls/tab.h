#pragma once

#include "platform/window/core/wnd.h"

enum : UINT { TCIF_TEXT = 1, TCIF_PARAM = 8 };

struct TCITEM {
    UINT mask = 0; // TCIF_...
    CString text;
    LPARAM lParam = 0;
};

// A row of tabs above a display area, in which its owner shows the page.
class CTabCtrl : public CWnd {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    BOOL Create(DWORD style, const RECT &rect, CWnd *parent, UINT id) {
        return CWnd::Create("TabControl", "", style, rect, parent, id);
    }

    int InsertItem(int index, const TCITEM &item) { return int(SendMessage(TCM_INSERTITEM, index, LPARAM(&item))); }
    int InsertItem(int index, const char *text) { return InsertItem(index, TCITEM{TCIF_TEXT, text}); }
    BOOL GetItem(int index, TCITEM &item) const { return BOOL(SendMessage(TCM_GETITEM, index, LPARAM(&item))); }
    BOOL SetItem(int index, const TCITEM &item) { return BOOL(SendMessage(TCM_SETITEM, index, LPARAM(&item))); }
    BOOL DeleteItem(int index) { return BOOL(SendMessage(TCM_DELETEITEM, index)); }
    int GetItemCount() const { return int(SendMessage(TCM_GETITEMCOUNT)); }

    int GetCurSel() const { return int(SendMessage(TCM_GETCURSEL)); }
    int SetCurSel(int index) { return int(SendMessage(TCM_SETCURSEL, index)); } // the old one; tells nobody
    int HitTest(CPoint client) const { return int(SendMessage(TCM_HITTEST, 0, LPARAM(&client))); }
    BOOL GetItemRect(int index, RECT *rect) const { return BOOL(SendMessage(TCM_GETITEMRECT, index, LPARAM(rect))); }
    // From the control's rectangle to its display area; larger: the other way.
    void AdjustRect(BOOL larger, RECT *rect) const { SendMessage(TCM_ADJUSTRECT, larger, LPARAM(rect)); }
};
