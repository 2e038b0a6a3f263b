/*
 * Stores the sort order and the search condition for times of day, supplies sort keys, and puts a
 * condition into words.
 */
#include "fields/time/time_search.h"

#include "core/texts/texts.h"

static constexpr CStoredBlock kOrderBlock{0x9D, 0, 8065, 8109};
static constexpr CStoredBlock kConditionBlock{0x9E, 0, 8066, 8110};

void CTimeOfDayFieldCompareData::Serialize(CArchive &archive) {
    // The base part comes first in the archive, then the head; changing the order would make
    // stored data unreadable.
    CFieldCompareData::Serialize(archive);
    ExchangeBlockHead(archive, kOrderBlock);
}

std::unique_ptr<CKeyCache> CTimeOfDayFieldCompareData::AllocKeyCache(int recordCount) const {
    // A day has 24 * 60 = 1440 minutes, so a count of them fits into two bytes.
    return std::make_unique<CKeyCache>(recordCount, CKeyCache::TwoBytes);
}

void CTimeOfDayFieldCompareData::FillKeyCache(CKeyCache &cache, int recordNo, const CFieldValue &value) const {
    cache.Set(recordNo, value.GetNumber());
}

const CStoredBlock &CTimeOfDayFieldMatchData::GetBlock() const { return kConditionBlock; }

// The version is ignored: the operand is read in one way for all.
CTimeOfDay CTimeOfDayFieldMatchData::LoadOperand(CArchive &archive, BYTE) const {
    CTimeOfDay time;
    LoadTimeOfDay(archive, time);
    return time;
}

void CTimeOfDayFieldMatchData::DescribeValue(CString &out, CFieldRegister &) const {
    out = m_operand.IsSet() ? JoinWithSpaces(GetTimeOperatorText(m_operator), m_operand.Format()) : CString();
}
