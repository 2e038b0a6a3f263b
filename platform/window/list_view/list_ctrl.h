#pragma once

#include "platform/window/accessibility/spoken_items.h"
#include "platform/window/list_view/header_ctrl.h"

#include <memory>

constexpr DWORD LVS_OWNERDRAWFIXED = 0x400; // WM_MEASUREITEM tells the height of all rows, WM_DRAWITEM draws each
enum : UINT { ODT_LISTVIEW = 102 };
enum : int { LVSCW_AUTOSIZE = -1, LVSCW_AUTOSIZE_USEHEADER = -2 }; // as a width: that of the content, of the title
// To the parent, with NMLISTVIEW; NM_DBLCLK too.
enum : int { LVN_ITEMCHANGED = -101, LVN_BEGINDRAG = -109 };

struct NMLISTVIEW : NMHDR {
    int row = -1;
    CPoint point; // where the button was pressed
};

// Rows with a text for each column, under a header. The focused row is the selected one.
class CListCtrl : public CWnd, public CSpokenItems {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    explicit CListCtrl(std::unique_ptr<CHeaderCtrl> header = std::make_unique<CHeaderCtrl>());
    ~CListCtrl() override { DestroyWindow(); }
    BOOL Create(DWORD style, const RECT &rect, CWnd *parent, UINT id); // empty

    // --- Columns
    CHeaderCtrl &GetHeader() const { return *m_header; }
    int InsertColumn(int column, const CString &title, int width);
    int GetColumnCount() const { return m_header->GetItemCount(); }
    int GetColumnWidth(int column) const { return m_header->GetItemWidth(column); } // -1 without it
    BOOL SetColumnWidth(int column, int width);

    // --- Rows
    int InsertItem(int row, const CString &text);
    BOOL DeleteItem(int row);
    int GetItemCount() const { return int(m_rows.size()); }
    CString GetItemText(int row, int column) const;
    BOOL SetItemText(int row, int column, const CString &text);

    int GetFocusedItem() const { return m_focused; } // -1 for none
    void SetFocusedItem(int row);                    // scrolls to it and tells the parent
    int GetTopIndex() const { return m_top; }
    CRect GetItemRect(int row) const; // as wide as the columns
    int HitTest(CPoint client) const; // -1 beside the rows

    int GetSpokenCount() const override { return GetItemCount(); }
    int GetSpokenCurrent() const override { return m_focused; }
    CSpokenItem GetSpokenItem(int row) const override;

protected:
    void MeasureRows();
    int OnCreate(CREATESTRUCT *create);
    LRESULT OnSetFont(WPARAM wParam, LPARAM lParam);
    void OnFocusChanged(CWnd *other);
    void OnMouseMove(UINT keys, CPoint at);

private:
    bool Has(int row) const { return row >= 0 && row < GetItemCount(); }
    const CFont &GetRowFont() const;
    int GetPageSize() const;
    int GetWholeWidth() const { return m_header->GetItemLeft(GetColumnCount()); }
    void Layout();
    void ScrollTo(int top, int left);
    void Notify(int code, int row) const;
    void DrawRow(CDC &dc, int row);

    void OnPaint();
    void OnSize(UINT, int, int) { Layout(); }
    void OnColumnChanged(NMHDR *, LRESULT *) { Layout(); }
    void OnHScroll(UINT code, int position, CWnd *bar);
    void OnVScroll(UINT code, int position, CWnd *bar);
    BOOL OnMouseWheel(UINT keys, short turn, CPoint screen);
    void OnLButtonDown(UINT keys, CPoint at);
    void OnLButtonDblClk(UINT keys, CPoint at);
    void OnKeyDown(UINT key, UINT repeat, UINT flags);
    UINT OnGetDlgCode() { return DLGC_WANTARROWS; }

    std::unique_ptr<CHeaderCtrl> m_header;
    std::vector<std::vector<CString>> m_rows; // a row may lack its last cells
    int m_focused = -1;
    int m_top = 0, m_left = 0; // rows and pixels scrolled off
    int m_rowHeight = 1, m_rowsTop = 0;
    CPoint m_pressPoint;
    bool m_mayDrag = false;
};
