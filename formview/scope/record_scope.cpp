/*
 * Walks record numbers that come from a single record, an index, an allocation map or an array.
 * First sets the position and the step, and Next moves on from there until it returns kNoRecord.
 */
#include "formview/scope/record_scope.h"

#include "db/register.h"

#include <algorithm>

CRecordScope::CRecordScope(CRegisterIndex *index, int currentRecord, int kind)
    : m_register(index ? &index->GetRegister() : nullptr), m_index(index), m_currentRecord(currentRecord) {
    // kDefault, and kListedOrAll without an index, leave m_kind at kCurrent.
    if (kind == kListedOrAll && index)
        m_kind = index->m_entries.IsEmpty() ? kAll : kListed;
    else if (kind > kListedOrAll)
        m_kind = kind;
}

const CRegisterAllocationMap &CRecordScope::GetNumbers() const {
    return m_kind == kAll ? m_register->m_records.m_numbers : m_recordSet;
}

int CRecordScope::GetCount() const {
    switch (m_kind) {
    case kCurrent:
        return 1;
    case kListed:
        return m_index->m_entries.GetSize();
    case kAll:
    case kSet:
        return GetNumbers().GetCount();
    case kArray:
        return int(m_recordArray.size());
    }
    return 0;
}

int CRecordScope::First(BOOL backwards) {
    m_step = backwards && m_kind == kListed ? -1 : 1;
    // With 5 records listed, a backward walk starts at 4 and ends when the position is -1.
    m_position = m_step < 0 ? GetCount() - 1 : 0;
    return m_kind == kCurrent ? m_currentRecord : Next();
}

int CRecordScope::Next() {
    // Here m_position is a record number and not an index: after record 7 the search goes on from
    // 8.
    if (m_kind == kAll || m_kind == kSet) {
        const int recordNo = GetNumbers().FindNextUsed(m_position);
        m_position = std::min(recordNo + 1, kRecordLimit);
        return recordNo;
    }
    if (m_kind == kCurrent || m_position < 0 || m_position >= GetCount())
        return kNoRecord;
    const int position = std::exchange(m_position, m_position + m_step);
    return m_kind == kListed ? m_index->m_entries[position] : m_recordArray[position];
}

std::vector<int> CRecordScope::GetRecordNos() const {
    // A copy is walked, so a walk under way in this object keeps its place.
    CRecordScope walk = *this;
    std::vector<int> recordNos;
    for (int recordNo = walk.First(); recordNo != kNoRecord; recordNo = walk.Next())
        recordNos.push_back(recordNo);
    return recordNos;
}
