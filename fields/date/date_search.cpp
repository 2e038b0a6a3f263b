/*
 * Sorts and searches dates that may lack a day or month. Sort keys are numbers in which an unknown
 * part is 0 and so comes before the known ones. The search condition widens its index range to
 * take in partial dates and still loads an older stored form.
 */
#include "fields/date/date_search.h"

#include "core/program/preferences.h"
#include "core/texts/texts.h"

static constexpr CStoredBlock kOrderBlock{0x91, 0, 8035, 8078};
static constexpr CStoredBlock kConditionBlock{0x92, 1, 8036, 8079};

void CDateFieldCompareData::Serialize(CArchive &archive) {
    CFieldCompareData::Serialize(archive);
    ExchangeBlockHead(archive, kOrderBlock);
}

// Two bytes hold 157 years of these.
static int GetSortKey(const CDate &date) { return (date.m_year * 13 + date.m_month) * 32 + date.m_day; }

std::unique_ptr<CKeyCache> CDateFieldCompareData::AllocKeyCache(int recordCount) const {
    // A year takes 13 * 32 = 416 keys, as month and day may be 0. Starting 100 years back leaves
    // about 57 years ahead within two bytes.
    const CDate first(CDate::Today().m_year - 100, 0, 0);
    return std::make_unique<CKeyCache>(recordCount, CKeyCache::TwoBytes, GetSortKey(first));
}

void CDateFieldCompareData::FillKeyCache(CKeyCache &cache, int recordNo, const CFieldValue &value) const {
    cache.Set(recordNo, GetSortKey(checked_cast<const CDateFieldValue &>(value).m_value));
}

BOOL CDateFieldMatchData::GetIndexRange(CIndexRange &range) const {
    if (!CComparisonMatchData::GetIndexRange(range))
        return FALSE;
    // A date known only to the year or the month matches too, and stands before the others.
    const auto &[year, month, day] = m_operand;
    // For 15 March 2003 the range begins at 2003 itself. It therefore also holds days that do not
    // match, such as 10 January, and only narrows the search.
    if (range.low)
        range.low = std::make_unique<CDateFieldValue>(m_fieldId, CDate(year, 0, 0));
    // For 2003 the end is 31 December; for February 2003 it is day 31, which need not exist
    // because it only bounds the order.
    if (range.high)
        range.high = std::make_unique<CDateFieldValue>(m_fieldId, CDate(year, month ? month : 12, day ? day : 31));
    return TRUE;
}

const CStoredBlock &CDateFieldMatchData::GetBlock() const { return kConditionBlock; }

CDate CDateFieldMatchData::LoadOperand(CArchive &archive, BYTE version) const {
    if (version == 0)
        return LoadBareDate(archive);
    CDate date;
    archive >> date;
    return date;
}

void CDateFieldMatchData::DescribeValue(CString &out, CFieldRegister &) const {
    out = m_operand.IsEmpty()
              ? CString()
              : JoinWithSpaces(GetTimeOperatorText(m_operator), m_operand.Format(g_strOutputDateFormat));
}
