#pragma once

#include "platform/data/base/collections.h"
#include "ui/controls/edits/in_place_edit.h"
#include "ui/controls/lists/column_list_wnd.h"

#include <vector>

// A table whose cells are edited in place. Its owner derives from it and keeps the texts:
//
//     Bind(kListId);            // before the dialog's controls are made
//     Reset();
//     SetName("dlg_cfn");
//     AddColumn("Name", TRUE, 20, "name");
//     m_rowCount = 12;
//     ApplyRowCount();          // once they exist
class CEditableGrid {
public:
    CEditableGrid() = default;
    virtual ~CEditableGrid() = default;
    CEditableGrid(const CEditableGrid &) = delete;
    CEditableGrid &operator=(const CEditableGrid &) = delete;

    virtual void GetCellText(CString &text, int row, int column) = 0;
    virtual void SetCellText(int row, int column, const CString &text) = 0; // checks it, too

    void Bind(UINT controlId) { m_list.RegisterInstance(controlId); }
    void Reset();
    void SetName(const CString &name) { m_name = name; }
    // The width is that of a list's column; with a key, the user's own is remembered.
    void AddColumn(const CString &caption, BOOL editable, int width, const CString &key);
    void ApplyRowCount();

    // The list asks for both by itself.
    void DrawCell(CDC *dc, const CListCell &cell);
    void BeginCellEdit(const CListCell &cell);

    CColumnListWnd &GetList() { return m_list; }

    int m_rowCount = 0;
    BOOL m_cellSelection = TRUE, m_rowShading = TRUE; // of the next Reset

private:
    class CGridList : public CColumnListWnd {
    public:
        static const CMessageMap messageMap;
        const CMessageMap &GetMessageMap() const override { return messageMap; }
        explicit CGridList(CEditableGrid &grid) : m_grid(grid) {}
        CString GetCellText(int row, int column) const override;
        void ScrollTo(int x, int topIndex) override;
        void GoToColumn(int column); // from the first one

    private:
        void DrawCell(CDC *dc, const CListCell &cell) override { m_grid.DrawCell(dc, cell); }
        BOOL OnEditCell(NMHDR *notice, LRESULT *result);
        void OnChar(UINT character, UINT repeat, UINT flags);

        CEditableGrid &m_grid;
    };

    CGridList m_list{*this};
    CString m_name;
    std::vector<bool> m_editable; // by column
};

// Edits one cell of a grid. Made with new; it deletes itself.
class CInPlaceEdit : public CInPlaceEditBase {
public:
    CInPlaceEdit(CEditableGrid &grid, const CListCell &cell, const CString &text);

protected:
    void EndEdit() override;

private:
    CEditableGrid &m_grid;
    const int m_row, m_column;
};

// The texts of one row, for the owner of a grid. Rows are known by their first cell.
class CGridRow {
public:
    void AddCell(const CString &text) { m_cells.Add(text); }
    BOOL IsEqual(const CGridRow &other) const { return Compare(other) == 0; }
    int Compare(const CGridRow &other) const { return m_cells[0].Compare(other.m_cells[0]); }

    CStringArray m_cells;
};
