#pragma once

#include "ui/controls/lists/list_wnd.h"

#include <optional>

struct CListColumn {
    CString title;
    int size = 0;         // average characters; below 0: pixels; at least its title
    int minRowHeight = 0; // 0: that of a text
    CString key;          // its width can be dragged and is kept under this name (column_extents.h); empty: neither
    int data = 0;         // the owner's

    int left = 0, width = 0; // of the text, found by RecalcColumns
};

struct CListCell {
    CRect rect;
    bool highlight = false;
    CListColours colours{};
    int row = 0, column = 0, data = 0;
};

enum : int { LWN_DRAWCELL = 4, LWN_EDITCELL };
struct NMLISTCELL : NMHDR {
    CDC *dc = nullptr; // to draw
    CListCell cell;    // to edit: with its margins
};

// A list with columns, whose widths the user drags. The parent draws the cells, or a subclass.
//
//     list.ClearColumns();
//     list.AddColumn({.title = "Name", .size = 20, .key = "Names"});
//     list.RecalcColumns();
//     list.SetItemCount(count);
class CColumnListWnd : public CListWnd {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    CColumnListWnd() { m_systemColours = FALSE; }

    void ClearColumns();
    int AddColumn(const CListColumn &column); // its index
    void RecalcColumns();                     // also after the window has been made: it shares out spare width
    const std::vector<CListColumn> &GetColumns() const { return m_columns; }

    void DrawCellText(CDC *dc, const CListCell &cell, const CString &text); // cut with "..." where it is too long

    virtual CString GetCellText(int /*row*/, int /*column*/) const { return {}; } // for a screen reader
    CString GetRowText(int row) const override;

    BOOL m_cellFocus = FALSE; // one cell of the caret row has the focus and can be edited

protected:
    virtual void DrawCell(CDC *dc, const CListCell &cell);
    virtual void OnCellContextMenu(UINT /*keys*/, int /*row*/, int /*column*/, CPoint /*at*/) {}

    void OnBeginPaint(CDC *dc) override;
    void DrawItem(CDC *dc, const CRect &rect, int index, bool isCaret) override;
    void DrawBackground(CDC *dc, const CRect &rect) override;
    void DrawFocus(CDC *dc, const CRect &rect) override;
    void OnEndPaint(CDC *dc) override;
    void OnItemContextMenu(UINT keys, int index, CPoint at) override;
    void OnItemClick(CPoint at, int index) override;
    void OnHorzKey(UINT key) override;
    void OnEditItem() override;

private:
    static constexpr int kTextMargin = 2; // before the text of a cell

    bool IsLast(int column) const { return column == int(m_columns.size()) - 1; }
    int GetCellStart(int column) const; // with its margins
    int GetCellEnd(int column) const;
    int GetContentWidth() const { return m_columns.empty() ? 0 : GetCellEnd(int(m_columns.size()) - 1); }
    CRect GetColumnRect(int column, const CRect &band) const; // the text's part of a row, or of the header
    void ShareOutWidth(int spare);
    void PlaceColumns();
    void SetColumnWidth(int column, int width);
    void DrawHeader(CDC *dc, const CRect &header);
    void DrawGrooves(CDC *dc);

    int FindColumn(int clientX) const;     // -1 for none
    int HitTestDivider(int clientX) const; // the column at its left, -1 for none
    bool BeginDrag(CPoint at);
    void InvalidateDragLine();
    CRect GetDragLine() const;
    void OnLButtonDown(UINT keys, CPoint at);
    void OnLButtonDblClk(UINT keys, CPoint at);
    void OnMouseMove(UINT keys, CPoint at);
    void OnLButtonUp(UINT keys, CPoint at);
    LRESULT OnCaptureChanged(WPARAM wParam, LPARAM lParam);
    BOOL OnSetCursor(CWnd *window, UINT hitTest, UINT message);

    struct CDrag {
        int column, from, to, least, most; // places in the contents
        CPoint pressedAt;
    };
    std::vector<CListColumn> m_columns;
    std::optional<CDrag> m_drag;
    int m_focusedColumn = -1; // with m_cellFocus
};
