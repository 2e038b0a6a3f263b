/*
 * Wraps the messages of a combo box in typed calls. Apart from the owner-draw hooks it keeps no
 * state and does no work: each call sends a CB_ message to the window, whose behaviour holds the
 * items and the selection. Derived classes can answer for owner-drawn items by overriding the
 * hooks, which OnChildNotify calls before the parent is asked.
 */
#pragma once

#include "platform/window/core/wnd.h"

// An edit box (child 1001) or a field, with a list that drops down. Its height at creation is that of the open list.
class CComboBox : public CWnd {
public:
    static constexpr int kEditId = 1001;
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    BOOL Create(DWORD style, const RECT &rect, CWnd *parent, UINT id) {
        return CWnd::Create("ComboBox", "", style, rect, parent, id);
    }

    // items, as in a list box
    int GetCount() const { return int(SendMessage(CB_GETCOUNT)); }
    int AddString(const char *text) { return int(SendMessage(CB_ADDSTRING, 0, LPARAM(text))); }
    int InsertString(int index, const char *text) { return int(SendMessage(CB_INSERTSTRING, index, LPARAM(text))); }
    // Answers with the number of items left, or -1 if there was no such item.
    int DeleteString(int index) { return int(SendMessage(CB_DELETESTRING, index)); }
    void ResetContent() { SendMessage(CB_RESETCONTENT); }
    int GetLBTextLen(int index) const { return int(SendMessage(CB_GETLBTEXTLEN, index)); }
    // The caller provides the room: GetLBTextLen plus the closing zero.
    int GetLBText(int index, char *buffer) const { return int(SendMessage(CB_GETLBTEXT, index, LPARAM(buffer))); }
    void GetLBText(int index, CString &text) const;
    std::intptr_t GetItemData(int index) const { return SendMessage(CB_GETITEMDATA, index); }
    int SetItemData(int index, std::intptr_t data) { return int(SendMessage(CB_SETITEMDATA, index, data)); }
    void *GetItemDataPtr(int index) const { return reinterpret_cast<void *>(GetItemData(index)); }
    // The pointer is merely stored as a number; what it points to stays the caller's to delete.
    int SetItemDataPtr(int index, void *data) { return SetItemData(index, reinterpret_cast<std::intptr_t>(data)); }
    int FindString(int start, const char *prefix) const {
        return int(SendMessage(CB_FINDSTRING, start, LPARAM(prefix)));
    }
    int FindStringExact(int start, const char *text) const {
        return int(SendMessage(CB_FINDSTRINGEXACT, start, LPARAM(text)));
    }
    int SelectString(int start, const char *prefix) { return int(SendMessage(CB_SELECTSTRING, start, LPARAM(prefix))); }

    int GetCurSel() const { return int(SendMessage(CB_GETCURSEL)); }
    // Sends no CBN_SELCHANGE, as that is kept for the user's choices. An index of -1 clears the
    // selection.
    int SetCurSel(int index) { return int(SendMessage(CB_SETCURSEL, index)); }

    // the list
    void ShowDropDown(BOOL show = TRUE) { SendMessage(CB_SHOWDROPDOWN, show); }
    BOOL GetDroppedState() const { return BOOL(SendMessage(CB_GETDROPPEDSTATE)); }
    int GetTopIndex() const { return int(SendMessage(CB_GETTOPINDEX)); }
    int SetTopIndex(int index) { return int(SendMessage(CB_SETTOPINDEX, index)); }
    int GetItemHeight(int index) const { return int(SendMessage(CB_GETITEMHEIGHT, index)); } // -1 = the field
    // Taken over when the list opens next; one that is already open keeps its width.
    void SetHorizontalExtent(int width) { SendMessage(CB_SETHORIZONTALEXTENT, width); }

    // What the items' owner answers; the base leaves each to the parent.
    static constexpr int kAskParent = -3;
    virtual BOOL DrawItem(DRAWITEMSTRUCT * /*item*/) { return FALSE; }
    virtual BOOL MeasureItem(MEASUREITEMSTRUCT * /*item*/) { return FALSE; } // id -1 = the field
    // The answer is an order, so the value for "not answered" lies apart from the usual -1, 0 and
    // 1.
    virtual int CompareItem(COMPAREITEMSTRUCT * /*items*/) { return kAskParent; }

protected:
    BOOL OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT *result) override;
};
