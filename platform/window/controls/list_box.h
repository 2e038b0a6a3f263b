#pragma once

#include "platform/window/core/wnd.h"

// Items by index from 0. What fails returns -1. Items without strings (owner-drawn, no LBS_HASSTRINGS) hold only their
// data, given in place of the text.
class CListBox : public CWnd {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    BOOL Create(DWORD style, const RECT &rect, CWnd *parent, UINT id) {
        return CWnd::Create("ListBox", "", style, rect, parent, id);
    }

    // items
    int GetCount() const { return int(SendMessage(LB_GETCOUNT)); }
    int AddString(const char *text) { return int(SendMessage(LB_ADDSTRING, 0, LPARAM(text))); } // sorted with LBS_SORT
    int InsertString(int index, const char *text) { return int(SendMessage(LB_INSERTSTRING, index, LPARAM(text))); }
    int DeleteString(int index) { return int(SendMessage(LB_DELETESTRING, index)); } // how many are left
    void ResetContent() { SendMessage(LB_RESETCONTENT); }
    int GetTextLen(int index) const { return int(SendMessage(LB_GETTEXTLEN, index)); }
    int GetText(int index, char *buffer) const { return int(SendMessage(LB_GETTEXT, index, LPARAM(buffer))); }
    void GetText(int index, CString &text) const;
    std::intptr_t GetItemData(int index) const { return SendMessage(LB_GETITEMDATA, index); }
    int SetItemData(int index, std::intptr_t data) { return int(SendMessage(LB_SETITEMDATA, index, data)); }
    void *GetItemDataPtr(int index) const { return reinterpret_cast<void *>(GetItemData(index)); }
    int SetItemDataPtr(int index, void *data) { return SetItemData(index, reinterpret_cast<std::intptr_t>(data)); }

    // Ignoring case, from the item after start (-1 = from the first), and on from the top.
    int FindString(int start, const char *prefix) const {
        return int(SendMessage(LB_FINDSTRING, start, LPARAM(prefix)));
    }
    int FindStringExact(int start, const char *text) const {
        return int(SendMessage(LB_FINDSTRINGEXACT, start, LPARAM(text)));
    }
    int SelectString(int start, const char *prefix) { return int(SendMessage(LB_SELECTSTRING, start, LPARAM(prefix))); }

    // selection
    int GetCurSel() const { return int(SendMessage(LB_GETCURSEL)); }
    int SetCurSel(int index) { return int(SendMessage(LB_SETCURSEL, index)); }
    int GetSel(int index) const { return int(SendMessage(LB_GETSEL, index)); }
    int SetSel(int index, BOOL select = TRUE) { return int(SendMessage(LB_SETSEL, select, index)); } // -1 = all
    int GetSelCount() const { return int(SendMessage(LB_GETSELCOUNT)); }
    int GetSelItems(int room, int *indexes) const { return int(SendMessage(LB_GETSELITEMS, room, LPARAM(indexes))); }

    // place
    int GetTopIndex() const { return int(SendMessage(LB_GETTOPINDEX)); }
    int SetTopIndex(int index) { return int(SendMessage(LB_SETTOPINDEX, index)); }
    int GetItemHeight(int index) const { return int(SendMessage(LB_GETITEMHEIGHT, index)); }
    int GetItemRect(int index, RECT *rect) const { return int(SendMessage(LB_GETITEMRECT, index, LPARAM(rect))); }
    void SetHorizontalExtent(int width) { SendMessage(LB_SETHORIZONTALEXTENT, width); }
    BOOL SetTabStops(int count, const int *stops) { // in dialog units
        return BOOL(SendMessage(LB_SETTABSTOPS, count, LPARAM(stops)));
    }

    // What the items' owner answers. The base leaves each to the parent.
    static constexpr int kAskParent = -3;
    virtual BOOL DrawItem(DRAWITEMSTRUCT * /*item*/) { return FALSE; }
    virtual BOOL MeasureItem(MEASUREITEMSTRUCT * /*item*/) { return FALSE; }
    virtual int CompareItem(COMPAREITEMSTRUCT * /*items*/) { return kAskParent; } // below, at or above 0
    // The item to go to, -1 for what the list does by itself, -2 for nothing.
    virtual int VKeyToItem(UINT /*key*/, UINT /*index*/) { return kAskParent; }
    virtual int CharToItem(UINT /*character*/, UINT /*index*/) { return kAskParent; }

protected:
    BOOL OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT *result) override;
};
