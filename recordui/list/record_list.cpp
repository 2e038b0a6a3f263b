#include "recordui/list/record_list.h"

#include "db/register.h"
#include "db/schema/field_catalogue.h"
#include "db/view_redraw_lock.h"
#include "platform/data/base/code_page.h"
#include "recordui/list/record_cells.h"

namespace {

CString KeepLetters(const CString &text) {
    CString letters;
    for (char character : text.View())
        if (IsLetterChar(character))
            letters += character;
    return letters;
}

// Of the record that the index remembers; -1 when that is gone or no longer listed.
int FindSavedPosition(const CRegisterIndex &index) {
    const int saved = index.LoadPosition();
    return index.GetRegister().IsUsed(saved) ? index.FindRecordPosition(saved) : -1;
}

} // namespace

void CRecordListCtrl::SetIndex(CRegisterIndex *index, const CString &settingsKey) {
    ClearColumns();
    m_index = index;
    m_currentRecord = kNoRecord;
    m_currentPosition = -1;
    if (!index)
        return;
    const CRegister &reg = index->GetRegister();
    const CString kind = reg.Schema().m_kindName;
    const CString prefix = settingsKey.IsEmpty() ? CString() : settingsKey + "_" + kind + "_" + index->m_name + "_";
    for (const CCustomColumn &column : index->m_columns) {
        CListColumn shown;
        shown.title = column.GetHeading(reg);
        if (column.m_fieldId)
            shown.size = reg.GetFieldColumnWidth(column.m_fieldId);
        if (reg.Schema().GetGroup(FieldGroup::Date).Contains(column.m_fieldId))
            shown.size += 4; // digits are wider than the average letter, and half a date is of no use
        if (!prefix.IsEmpty())
            shown.key = prefix +
                        (column.m_fieldId ? CString(GetFieldInternalName(column.m_fieldId)) : KeepLetters(shown.title));
        AddColumn(shown);
    }
    RecalcColumns();

    if (m_useSavedPositions)
        MakeCurrent(FindSavedPosition(*index));
    if (m_currentPosition < 0)
        MakeCurrent(0);
}

void CRecordListCtrl::MakeCurrent(int position) {
    const bool exists = m_index && position >= 0 && position < m_index->m_entries.GetSize();
    m_currentPosition = exists ? position : -1;
    m_currentRecord = exists ? m_index->m_entries[position] : kNoRecord;
}

int CRecordListCtrl::GetRecordAt(int row) const {
    if (!m_index || row < 0 || row >= m_index->m_entries.GetSize())
        return kNoRecord;
    const int recordNo = m_index->m_entries[row];
    return m_index->GetRegister().IsUsed(recordNo) ? recordNo : kNoRecord;
}

int CRecordListCtrl::GetCurrentRecordNo() const { return GetRecordAt(GetCaretIndex()); }

void CRecordListCtrl::ResolveCurrent() {
    const int before = m_currentPosition;
    MakeCurrent(-1);
    if (!m_index)
        return;
    if (m_useSavedPositions)
        MakeCurrent(FindSavedPosition(*m_index));
    if (m_currentPosition < 0)
        MakeCurrent(before);
    if (m_currentPosition < 0)
        MakeCurrent(0);
    if (m_useSavedPositions && m_currentPosition >= 0)
        m_index->SavePosition(m_currentRecord);
}

void CRecordListCtrl::ShowCurrent(BOOL centre) {
    SetItemCount(m_index ? m_index->m_entries.GetSize() : 0);
    const int position = m_currentRecord == kNoRecord ? -1 : m_index->FindRecordPosition(m_currentRecord);
    SetCaretIndex(position >= 0 ? position : GetItemCount() > 0 ? 0 : -1);
    EnsureCaretVisible(centre);
    Invalidate();
}

void CRecordListCtrl::OnCaretChange() {
    MakeCurrent(GetCaretIndex());
    if (m_useSavedPositions && m_index)
        m_index->SavePosition(m_currentRecord);
    CColumnListWnd::OnCaretChange();
}

BOOL CRecordListCtrl::CanInteract(CString &reason) const {
    if (!m_isLocked || !m_isLocked())
        return TRUE;
    reason = "You need to finish designing the form before you can change the selected record";
    return FALSE;
}

// While records change, rows stay blank, so that nobody reads one that is half done.
bool CRecordListCtrl::CanDraw() const {
    return m_index && !CViewRedrawLock::IsLocked(m_index->GetRegister().GetDocument());
}

CString CRecordListCtrl::GetCellText(int row, int column) const {
    const int recordNo = CanDraw() ? GetRecordAt(row) : kNoRecord;
    return recordNo == kNoRecord ? CString()
                                 : ::GetCellText(m_index->m_columns[column], m_index->GetRegister(), recordNo);
}

void CRecordListCtrl::OnCellContextMenu(UINT keys, int row, int column, CPoint at) {
    if (!CanDraw())
        return;
    NMRECORDITEM notice;
    notice.index = row;
    notice.keys = keys;
    notice.point = at;
    notice.column = column;
    notice.recordNo = GetRecordAt(row);
    Notify(notice, LWN_CONTEXTMENU);
}

void CRecordListCtrl::DrawCell(CDC *dc, const CListCell &cell) {
    if (CanDraw())
        DrawRecordCell(m_index->m_columns[cell.column], m_index->GetRegister(), GetRecordAt(cell.row), *this, *dc,
                       cell);
}
