#include "recordui/list/typed_record_list.h"

#include "db/register.h"
#include "platform/window/core/message_map.h"
#include "platform/window/drawing/dc.h"
#include "recordui/search/quick_search.h"
#include "ui/framework/windows/window_functions.h"

#include <algorithm>

const CMessageMap CTypedRecordList::messageMap{&CRecordListCtrl::messageMap,
                                               {
                                                   on::KeyDown<&CTypedRecordList::OnKeyDown>(),
                                                   on::Char<&CTypedRecordList::OnChar>(),
                                               }};

void CTypedRecordList::OnChar(UINT character, UINT, UINT) {
    constexpr UINT kRubOut = 0x7F;
    if (m_typingPause.IsOver() && character != VK_BACK)
        ForgetTyped();
    m_typingPause.Restart();
    if (character == VK_BACK && !m_typed.IsEmpty())
        Seek(m_typed.Left(m_typed.GetLength() - 1));
    else if (character >= ' ' && character != kRubOut && GetItemCount() > 0)
        Seek(m_typed + char(character));
}

void CTypedRecordList::Seek(const CString &typed) {
    if (GetCaretIndex() >= 0)
        m_lastRow = GetCaretIndex();
    const int row = typed.IsEmpty() ? m_lastRow : FindByBeginning(*GetIndex(), typed);
    SetCaretIndex(row);
    EnsureCaretVisible(FALSE);
    OnCaretChange();
    m_typed = typed;
    if (row < 0)
        Beep();
}

// The arrows go on from where the search ended.
void CTypedRecordList::OnKeyDown(UINT key, UINT repeat, UINT flags) {
    if (GetCaretIndex() < 0 && key >= VK_PRIOR && key <= VK_DOWN)
        SetCaretIndex(m_lastRow);
    CRecordListCtrl::OnKeyDown(key, repeat, flags);
}

void CTypedRecordList::OnCaretChange() {
    ForgetTyped();
    CRecordListCtrl::OnCaretChange();
}

void CTypedRecordList::DrawCell(CDC *dc, const CListCell &cell) {
    CRecordListCtrl::DrawCell(dc, cell);
    const CRegisterIndex &index = *GetIndex();
    const CCustomColumn &column = index.m_columns[cell.column];
    if (!cell.highlight || m_typed.IsEmpty() || column.m_fieldId != index.m_sortOrder.m_components[0]->m_fieldId)
        return;
    constexpr int kMargins = 4;
    const CString text = GetCellText(cell.row, cell.column).Left(m_typed.GetLength());
    CListCell typed = cell;
    typed.rect.right = std::min(cell.rect.right, cell.rect.left + int(dc->GetTextExtent(text).cx) + kMargins);
    std::swap(typed.colours.text, typed.colours.background);
    DrawCellText(dc, typed, text);
}
