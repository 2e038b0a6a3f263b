#pragma once

#include "platform/data/base/collections.h"
#include "platform/window/core/wnd.h"

#include <span>

class CFontMetrics;

struct CListItem {
    int index = -1;
    CString text;
    int picture = -1; // cell of the shared strip, -1 = none
    std::intptr_t data = 0;
};

// The items of a list box or a combo box: what fills, reads or rearranges them works on either. Made for one use. Where
// nothing else is said, what fails returns -1.
class CListComboAdapter {
public:
    explicit CListComboAdapter(const CWnd &control);

    // --- Items
    int GetCount() const { return int(Send(LB_GETCOUNT)); }
    CListItem GetItem(int index) const;
    CString GetText(int index) const;
    int GetItemPicture(int index) const { return int(Send(LB_GETITEMIMAGE, index)); }
    std::intptr_t GetItemData(int index) const { return Send(LB_GETITEMDATA, index); }
    int SetItemData(int index, std::intptr_t data) const { return int(Send(LB_SETITEMDATA, index, data)); }
    int FindText(const char *text) const { return int(Send(LB_FINDSTRINGEXACT, -1, LPARAM(text))); } // ignoring case
    int FindItemData(int start, std::intptr_t data) const; // after start, and on from the top

    int AddItemWithData(const char *text, int picture, std::intptr_t data) const { // in its place when sorted
        return Complete(Send(LB_ADDSTRING, 0, LPARAM(text)), picture, data);
    }
    int InsertItemWithData(int index, const char *text, int picture, std::intptr_t data) const {
        return Complete(Send(LB_INSERTSTRING, index, LPARAM(text)), picture, data);
    }
    int DeleteString(int index) const { return int(Send(LB_DELETESTRING, index)); } // how many are left
    int MoveItem(int index, int by, bool select) const;                             // where it stands then
    void ResetContent() const { Send(LB_RESETCONTENT); }
    // In place of what was there; the selection keeps its position. Without data, each item has its index in the texts.
    void Fill(const CStringArray &texts, std::span<const int> pictures = {},
              std::span<const std::intptr_t> data = {}) const;
    // With the keys of a map, each with the picture that stands under it in the other.
    void Fill(const CMap<CString, CString> &texts, const CMap<CString, int> *pictures = nullptr) const;

    // --- Selection, of one item or several
    int GetCurSel() const { return int(Send(LB_GETCURSEL)); }
    int SetCurSel(int index) const { return int(Send(LB_SETCURSEL, index)); }
    int Select(int index) const;   // with several selected, -1 = all
    int Deselect(int index) const; // the same
    std::vector<int> GetSelectedIndexes() const;
    std::intptr_t GetSelectedData(std::intptr_t none) const;
    int SelectItemData(int start, std::intptr_t data) const;

    // --- Look
    void EnsureVisible(int index) const;
    void SetColumnTabs() const; // texts may have columns, with tabs between them

private:
    LRESULT Send(UINT message, WPARAM wParam = 0, LPARAM lParam = 0) const;
    int Complete(LRESULT index, int picture, std::intptr_t data) const;
    bool IsMultiSelect() const;
    bool HasPictures() const;
    const CFontMetrics &GetFontMetrics() const;
    void SetHorizontalExtent(int width) const;

    const CWnd &m_control;
    const bool m_isCombo;
};
