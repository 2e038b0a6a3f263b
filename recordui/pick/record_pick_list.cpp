/*
 * Shows the entries of an index as lines of text and keeps one of them selected, by caret or by
 * typing. SetSource settles the first selection and ShowRecords puts the caret on it. Typed
 * letters go through TypeAhead, which searches the index and moves the caret; OnCaretChange then
 * turns the row into the selected record. Letters that match nothing are only counted, and while
 * there are some the selection is kNoRecord, though the caret keeps its row. Drawing and the keys
 * both depend on that difference.
 */
#include "recordui/pick/record_pick_list.h"

#include "db/register.h"
#include "platform/window/core/message_map.h"
#include "platform/window/drawing/dc.h"
#include "records/text_conditions.h"
#include "recordui/list/record_cells.h"
#include "recordui/search/quick_search.h"
#include "ui/framework/drawing/shared_drawing.h"
#include "ui/framework/windows/window_functions.h"

#include <algorithm>

namespace {

// The values by which its entries stand while records are being changed.
ValueVersion GetSortedVersion(const CRegisterIndex &index) {
    // Searches by position and by match both use this version; with another they would compare
    // values that don't fit the order of the entries.
    return index.m_immediate ? ValueBeforeEdit : CommittedValue;
}

// Goes through the entries in index order, so the result is the topmost record that can be chosen.
// An empty index, or one with every entry excluded, gives kNoRecord.
int FindSelectableRecord(const CRegisterIndex &index, const CEntryNoArray &excluded) {
    for (int recordNo : index.m_entries)
        if (excluded.Find(recordNo) < 0)
            return recordNo;
    return kNoRecord;
}

// What it is sorted by but does not show, then its columns.
std::vector<CCustomColumn> ListRowItems(const CRegisterIndex &index, bool firstColumnOnly) {
    // This drops the sort fields too. An index without columns falls through and is described by
    // its sort fields.
    if (firstColumnOnly && !index.m_columns.IsEmpty())
        return {index.m_columns[0]};
    std::vector<CCustomColumn> items;
    const CFieldCompareDataArray &order = index.m_sortOrder.m_components;
    for (int i = 0; i < order.GetSize(); ++i) {
        const int fieldId = order[i]->m_fieldId;
        // Sorted by fields 5 and 7 with columns 7 and 9, a row shows 5, 7, 9. The second count
        // keeps a field that occurs twice in the order from being shown twice.
        if (!std::ranges::count(index.m_columns, fieldId, &CCustomColumn::m_fieldId) &&
            !std::ranges::count(items, fieldId, &CCustomColumn::m_fieldId))
            items.emplace_back(fieldId);
    }
    items.insert(items.end(), index.m_columns.begin(), index.m_columns.end());
    return items;
}

} // namespace

bool HasSelectableRecords(const CRegisterIndex &index, const CEntryNoArray &excluded) {
    return FindSelectableRecord(index, excluded) != kNoRecord;
}

const CMessageMap CRecordPickList::messageMap{&CListWnd::messageMap,
                                              {
                                                  on::KeyDown<&CRecordPickList::OnKeyDown>(),
                                                  on::Char<&CRecordPickList::OnChar>(),
                                              }};

BOOL CRecordPickList::SetSource(CRegisterIndex &index, int initialRecord, const CEntryNoArray *excluded) {
    m_index = &index;
    // A copy, so the caller's array need not outlive this call.
    m_excluded = excluded ? *excluded : CEntryNoArray();
    m_prefix.Empty();
    m_selectedRecord = initialRecord;
    // FindSelectedRow looks for m_selectedRecord in m_index, so both must be set by now. A
    // proposal that is excluded or not in the index gives way to the first selectable record.
    if (m_excluded.Find(initialRecord) >= 0 || FindSelectedRow() < 0)
        m_selectedRecord = FindSelectableRecord(index, m_excluded);
    return m_selectedRecord != kNoRecord;
}

int CRecordPickList::FindSelectedRow() const {
    return m_index->FindRecordPosition(m_selectedRecord, GetSortedVersion(*m_index));
}

void CRecordPickList::ShowRecords() {
    SetExtents(1, GetDialogFontMetrics().tmHeight); // rows are as wide as the window, which never scrolls across
    SetCaretIndex(FindSelectedRow());
    SetItemCount(m_index->m_entries.GetSize());
    EnsureCaretVisible(TRUE);
}

BOOL CRecordPickList::IsItemSelectable(int row) const { return m_excluded.Find(m_index->m_entries[row]) < 0; }

// Makes the record under the caret the selected one and forgets the letters in vain. The prefix is
// left alone, since TypeAhead calls this with the new prefix already in place.
void CRecordPickList::OnCaretChange() {
    m_vainLetters = 0;
    m_selectedRecord = GetCaretIndex() >= 0 ? m_index->m_entries[GetCaretIndex()] : kNoRecord;
    CListWnd::OnCaretChange();
}

// --- Typing

int CRecordPickList::GetTextField(int place) const {
    const CFieldCompareDataArray &order = m_index->m_sortOrder.m_components;
    // A place behind the last sort field, such as 2 when there are two, counts as no field, just
    // like a field that isn't text.
    const int fieldId = place < order.GetSize() ? order[place]->m_fieldId : field::None;
    return m_index->GetRegister().Schema().GetField(fieldId).group == FieldGroup::Text ? fieldId : field::None;
}

int CRecordPickList::FindSelectableMatch(const CEntryMatchData &filter) const {
    int row = -1;
    // Each search starts one row below the last match. If rows 3 and 4 match and 3 is excluded,
    // the second search starts at 4 and returns it. A negative row ends the loop before it is used
    // to look up an entry.
    do
        row = m_index->FindMatch(filter, row + 1, kNoRecord, 0, GetSortedVersion(*m_index));
    while (row >= 0 && !IsItemSelectable(row));
    return row;
}

int CRecordPickList::FindTyped(const CString &typed) const {
    CEntryMatchData beginning, wholeName;
    AddTextCondition(beginning, GetKeyField(), typed, kMatchStart);
    const int row = FindSelectableMatch(beginning);
    // Only when no key begins with the whole input is it split, the first part being matched with
    // the first sort field, the second with the second, and so on. With more parts than text
    // fields to match, the failed result stands.
    const std::vector<CTypedPart> parts = SplitTypedName(typed);
    if (row >= 0 || parts.empty() || GetTextField(int(parts.size()) - 1) == field::None)
        return row;
    for (int place = 0; const auto &[text, isWhole] : parts)
        AddTextCondition(wholeName, GetTextField(place++), text, isWhole ? kMatchWhole : kMatchStart);
    return FindSelectableMatch(wholeName);
}

// After letters that no name goes on with, nobody is selected until they are taken back, the user chooses a row, or he
// begins anew after a pause.
void CRecordPickList::TypeAhead(char character) {
    if (GetKeyField() == field::None)
        return;
    // Must be asked before the pause is restarted below, and the old prefix must be gone before
    // the search uses it.
    if (m_typingPause.IsOver()) {
        m_vainLetters = 0;
        m_prefix.Empty();
        InvalidateItem(GetCaretIndex());
    }
    m_typingPause.Restart();
    const int row = FindTyped(m_prefix + character);
    // Vain letters are not kept in m_prefix, so one more makes all that follow vain. After "Ro"
    // and a vain "x", a "b" would be searched as "Rob" although "Roxb" was typed; it only raises
    // the count to 2.
    if (row < 0 || m_vainLetters > 0) {
        ++m_vainLetters;
        m_selectedRecord = kNoRecord;
        InvalidateItem(GetCaretIndex());
        return Beep();
    }
    m_prefix += character;
    SetCaretIndex(row);
    EnsureCaretVisible(FALSE);
    // Called even if the caret stays on its row, because the selection may have been kNoRecord
    // until now.
    OnCaretChange();
}

void CRecordPickList::OnChar(UINT character, UINT, UINT) {
    constexpr UINT kRubOut = 0x7F;
    // Control characters arrive here as well; Backspace is dealt with in OnKeyDown and must not be
    // typed into the prefix.
    if (character >= ' ' && character != kRubOut)
        TypeAhead(char(character));
}

void CRecordPickList::TakeLetterBack() {
    m_typingPause.Restart();
    // Vain letters come off first, and the prefix is shortened only when none are left. The caret
    // stays where it is in either case; just the highlighted part changes.
    if (m_vainLetters == 0)
        m_prefix = m_prefix.Left(m_prefix.GetLength() - 1);
    else if (--m_vainLetters == 0 && !m_prefix.IsEmpty())
        OnCaretChange(); // the row where it stands is right again
    InvalidateItem(GetCaretIndex());
}

void CRecordPickList::OnKeyDown(UINT key, UINT repeat, UINT flags) {
    const bool isNobody = m_selectedRecord == kNoRecord;
    if (isNobody && key == VK_RETURN)
        return Beep();
    // The range covers Page Up, Page Down, End, Home and the arrows. With nobody selected, such a
    // key only selects the caret's row again and does not move.
    if (isNobody && key >= VK_PRIOR && key <= VK_DOWN) {
        InvalidateItem(GetCaretIndex());
        return OnCaretChange();
    }
    if (key == VK_BACK || key == VK_DELETE)
        TakeLetterBack();
    CListWnd::OnKeyDown(key, repeat, flags);
}

// --- Drawing

CRecordPickList::CRow CRecordPickList::DescribeRow(int row) const {
    CRow described;
    for (const CCustomColumn &item : ListRowItems(*m_index, m_firstColumnOnly)) {
        const CString text = GetCellText(item, m_index->GetRegister(), m_index->m_entries[row]);
        if (text.IsEmpty())
            continue;
        if (!described.text.IsEmpty())
            described.text += ", ";
        // Taken after the separator is added: behind "Rex" the key starts at 5. If the key's cell
        // is empty, keyStart stays -1 and nothing is highlighted.
        if (item.m_fieldId == GetKeyField())
            described.keyStart = described.text.GetLength();
        described.text += text;
    }
    return described;
}

void CRecordPickList::DrawItem(CDC *dc, const CRect &rect, int row, bool isCaret) {
    constexpr int kTextMargin = 2;
    isCaret = isCaret && m_selectedRecord != kNoRecord;
    const auto [text, keyStart] = DescribeRow(row);
    const CListColours colours = GetItemColours(isCaret, row);
    const auto draw = [&](const CRect &part, COLORREF ink, COLORREF paper) {
        dc->SetTextColor(ink);
        dc->SetBkColor(paper);
        dc->ExtTextOut(rect.left + kTextMargin, rect.top, ETO_OPAQUE | ETO_CLIPPED, &part, text);
    };
    const auto getEdge = [&](int length) { return rect.left + kTextMargin + dc->GetTextExtent(text, length).cx; };

    // The font has to be selected before getEdge measures with it.
    dc->SelectObject(&GetDialogFont());
    draw(rect, colours.text, colours.background);
    const int typed = m_prefix.GetLength();
    // The whole text is drawn again from the same origin but clipped to the typed letters, so the
    // swapped colours fall exactly on them. The comparison fails for a row found by the parts of a
    // name, which then has no highlight.
    if (isCaret && typed > 0 && keyStart >= 0 && text.Mid(keyStart, typed).CompareNoCase(m_prefix) == 0)
        draw({getEdge(keyStart), rect.top, getEdge(keyStart + typed), rect.bottom}, colours.background, colours.text);
}
