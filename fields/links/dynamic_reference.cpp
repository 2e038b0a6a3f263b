/*
 * Orders and tests links by record number alone. The compare data puts that number straight into a
 * four-byte key, and the match data holds one number that it can compare, store or turn into an
 * index range.
 */
#include "fields/links/dynamic_reference.h"

#include "fields/base/stored_block.h"

static constexpr CStoredBlock kOrderBlock{0x9A, 0, 8037, 8080};
static constexpr CStoredBlock kConditionBlock{0x9B, 0, 8038, 8081};

void CDynamicReferenceFieldCompareData::Serialize(CArchive &archive) {
    CFieldCompareData::Serialize(archive);
    ExchangeBlockHead(archive, kOrderBlock);
}

std::unique_ptr<CKeyCache> CDynamicReferenceFieldCompareData::AllocKeyCache(int recordCount) const {
    return std::make_unique<CKeyCache>(recordCount, CKeyCache::FourBytes);
}

void CDynamicReferenceFieldCompareData::FillKeyCache(CKeyCache &cache, int recordNo, const CFieldValue &value) const {
    cache.Set(recordNo, value.GetNumber());
}

BOOL CDynamicReferenceFieldMatchData::IsEqual(const CPersistentObject &other) const {
    return CFieldMatchData::IsEqual(other) &&
           checked_cast<const CDynamicReferenceFieldMatchData &>(other).m_recordNo == m_recordNo;
}

void CDynamicReferenceFieldMatchData::Serialize(CArchive &archive) {
    // Cleared before anything is read, so a load broken off by an exception does not leave the
    // former link behind.
    if (archive.IsLoading())
        m_recordNo = CReferenceFieldValue::kNoRecord;
    CFieldMatchData::Serialize(archive);
    ExchangeBlockHead(archive, kConditionBlock);
    if (archive.IsStoring()) {
        archive << DWORD(m_recordNo);
        return;
    }
    DWORD recordNo;
    archive >> recordNo;
    m_recordNo = int(recordNo);
}

void CDynamicReferenceFieldMatchData::SetFromValue(const CFieldValue &value) {
    m_kind = value.HasValue() ? SpecificValue : NoValue;
    if (value.HasValue())
        m_recordNo = value.GetNumber();
}

BOOL CDynamicReferenceFieldMatchData::GetIndexRange(CIndexRange &range) const {
    // Only a specific link gives a range; otherwise range stays untouched. Low and high are the
    // same link, which narrows the index to the entries for one record, and the order is dynamic
    // so that these bounds are compared as links.
    if (m_kind != SpecificValue)
        return FALSE;
    range.order = std::make_unique<CDynamicReferenceFieldCompareData>(m_fieldId);
    range.low = std::make_unique<CReferenceFieldValue>(m_fieldId, m_recordNo);
    range.high = std::make_unique<CReferenceFieldValue>(m_fieldId, m_recordNo);
    return TRUE;
}
