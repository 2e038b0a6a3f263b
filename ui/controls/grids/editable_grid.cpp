/*
 * Puts an edit box over a cell of a list and passes the typed text to the grid's owner, who holds
 * the texts. A notice from the list or a typed letter leads to BeginCellEdit, which makes the box
 * as a child of the list; EndEdit closes it and hands its text to SetCellText. The list recognises
 * an open box as its top child window. Columns are added between Reset and ApplyRowCount, and the
 * editable flags stand in the same order as the columns.
 */
#include "ui/controls/grids/editable_grid.h"

#include "platform/window/core/message_map.h"
#include "platform/window/drawing/tools.h"
#include "ui/framework/windows/window_functions.h"

#include <algorithm>

const CMessageMap CEditableGrid::CGridList::messageMap{&CColumnListWnd::messageMap,
                                                       {
                                                           on::ReflectNotify<&CGridList::OnEditCell>(LWN_EDITCELL),
                                                           on::Char<&CGridList::OnChar>(),
                                                       }};

BOOL CEditableGrid::CGridList::OnEditCell(NMHDR *notice, LRESULT *) {
    m_grid.BeginCellEdit(static_cast<const NMLISTCELL *>(notice)->cell);
    return TRUE;
}

// A letter takes the place of the cell's text, which the new edit box has selected.
void CEditableGrid::CGridList::OnChar(UINT character, UINT, UINT) {
    // Space and the control characters below it, such as Enter and Escape, start no edit.
    if (character <= VK_SPACE)
        return;
    OnEditItem();
    if (const CWnd *edit = GetTopWindow())
        edit->SendMessage(WM_CHAR, character);
}

void CEditableGrid::Reset() {
    m_list.ClearColumns();
    m_editable.clear();
    m_list.m_cellFocus = m_cellSelection;
    m_list.m_stripes = m_rowShading;
}

void CEditableGrid::AddColumn(const CString &caption, BOOL editable, int width, const CString &key) {
    // "dlg_cfn" and "name" make the key "dlg_cfn_name", so SetName has to come before AddColumn.
    // An empty key stays empty.
    m_list.AddColumn({.title = caption, .size = width, .key = key.IsEmpty() ? key : m_name + "_" + key});
    m_editable.push_back(editable);
}

void CEditableGrid::ApplyRowCount() {
    m_list.RecalcColumns();
    m_list.SetItemCount(m_rowCount);
    // Moves to the first editable column: with the flags FALSE, TRUE its index is 1, which is one
    // step to the right.
    m_list.GoToColumn(int(std::ranges::find(m_editable, true) - m_editable.begin()));
}

void CEditableGrid::CGridList::GoToColumn(int column) {
    while (column-- > 0)
        OnHorzKey(VK_RIGHT);
}

// An open edit box stands in its cell; what was typed is taken before the cell moves away.
void CEditableGrid::CGridList::ScrollTo(int x, int topIndex) {
    if (GetTopWindow())
        SetFocus();
    CColumnListWnd::ScrollTo(x, topIndex);
}

CString CEditableGrid::CGridList::GetCellText(int row, int column) const {
    CString text;
    m_grid.GetCellText(text, row, column);
    return text;
}

void CEditableGrid::DrawCell(CDC *dc, const CListCell &cell) {
    m_list.DrawCellText(dc, cell, m_list.GetCellText(cell.row, cell.column));
}

void CEditableGrid::BeginCellEdit(const CListCell &cell) {
    if (!m_editable[cell.column])
        return Beep();
    const CString text = m_list.GetCellText(cell.row, cell.column);
    // An edit box deletes itself along with its window. If no window was made, that never happens,
    // and it is deleted here.
    if (auto *edit = new CInPlaceEdit(*this, cell, text); !edit->m_hWnd) {
        delete edit;
        Beep();
    }
}

CInPlaceEdit::CInPlaceEdit(CEditableGrid &grid, const CListCell &cell, const CString &text)
    : CInPlaceEditBase(&grid.GetList(), cell.rect, 0, 0, text, 0), m_grid(grid), m_row(cell.row),
      m_column(cell.column) {
    m_arrowsEnd = FALSE;
    if (!m_hWnd)
        return;
    SetFont(&GetDefaultGuiFont());
    SetHeightForLines(1);
}

void CInPlaceEdit::EndEdit() {
    // Posted rather than sent, so that the window still exists when its text is read below.
    PostMessage(WM_CLOSE);
    if (m_endKey == VK_ESCAPE)
        return;
    CEditableGrid &grid = m_grid; // a message about the text lets this window close
    const int row = m_row;
    grid.SetCellText(row, m_column, GetWindowTextTrimmed(this));
    // Only locals are used from here on, as this object may be gone once SetCellText returns.
    grid.GetList().InvalidateItem(row);
}
