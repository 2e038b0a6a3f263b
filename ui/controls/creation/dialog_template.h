#pragma once

#include "platform/data/resources/resources.h"

#include <initializer_list>
#include <vector>

class CCreatedControls;
class CFont;
class CWnd;

// One control of a dialog source, with its place in pixels of the window that will show it.
struct CDialogItem {
    CControlSource source;
    CRect rect;
};

// The controls of a dialog source, to be made inside another window.
//
//     page.Load(this, 632);
//     page.RemoveItems({IDOK, IDCANCEL});
//     page.MoveItemsTo(x, y);
//     page.CreateControls(this, &m_controls, GetDlgItem(kBefore));
class CDialogTemplate {
public:
    BOOL Load(const CWnd *host, UINT sourceId); // without a host, all rectangles are empty
    void Reset() { *this = {}; }

    int FindItem(UINT id) const; // -1 when absent
    BOOL RemoveItem(UINT id);
    void RemoveItems(std::initializer_list<UINT> ids);

    // --- All items together
    CRect GetItemsRect() const; // combo boxes count as closed
    void MoveItemsTo(int x, int y);
    void CentreItems(const RECT &within);
    void CentreItemsHorizontally(int left, int right);
    void CentreItemsVertically(int top, int bottom);

    // With the parent's font and their terms expanded. In the tab order they follow that control or, without one, all
    // others. FALSE when one could not be made.
    BOOL CreateControls(CWnd *parent, CCreatedControls *created, const CWnd *after) const;
    HWND CreateItemWindow(int index, CWnd *parent, CFont *font, const CWnd *after, UINT id = 0, DWORD addedStyle = 0,
                          DWORD addedExStyle = 0) const;

    CString m_caption;
    std::vector<CDialogItem> m_items;

private:
    CRect MapItemRect(const RECT &rect) const;

    CSize m_baseUnits; // of the host
    bool m_hostIsDialog = false;
};
