/*
 * Sorts, searches and replaces yes-or-no values. The sort order packs each value into one bit, the
 * search condition stores its flag and can offer an index range, and the replace rule decides what
 * it finds and writes the new flag. They read values through IsTrue, so one that is not set counts
 * as FALSE unless a method asks HasValue first.
 */
#include "fields/boolean/boolean_search.h"

#include "fields/base/stored_block.h"
#include "fields/boolean/boolean_field_value.h"

// The first two numbers of each block are the leading bytes given in the layout comments of the
// classes.
static constexpr CStoredBlock kOrderBlock{0x86, 0, 8030, 8071};
static constexpr CStoredBlock kConditionBlock{0x8B, 0, 8031, 8072};

static bool IsTrue(const CFieldValue &value) { return checked_cast<const CBooleanFieldValue &>(value).IsTrue(); }

void CBooleanFieldCompareData::Serialize(CArchive &archive) {
    CFieldCompareData::Serialize(archive);
    ExchangeBlockHead(archive, kOrderBlock);
}

std::unique_ptr<CKeyCache> CBooleanFieldCompareData::AllocKeyCache(int recordCount) const {
    return std::make_unique<CKeyCache>(recordCount, CKeyCache::OneBit);
}

// One bit cannot tell "not set" from FALSE; both get the key 0.
void CBooleanFieldCompareData::FillKeyCache(CKeyCache &cache, int recordNo, const CFieldValue &value) const {
    cache.Set(recordNo, IsTrue(value));
}

// The negations reduce each BOOL to true or false, so flags of 1 and 2 are equal.
BOOL CBooleanFieldMatchData::IsEqual(const CPersistentObject &other) const {
    return CFieldMatchData::IsEqual(other) && !checked_cast<const CBooleanFieldMatchData &>(other).m_value == !m_value;
}

void CBooleanFieldMatchData::Serialize(CArchive &archive) {
    if (archive.IsStoring()) {
        CFieldMatchData::Serialize(archive);
        ExchangeBlockHead(archive, kConditionBlock);
        // Storing writes exactly 0 or 1, while loading accepts any non-zero byte as TRUE. The
        // order of head and byte must be the same in both branches.
        archive << BYTE(m_value != FALSE);
        return;
    }
    m_value = FALSE;
    CFieldMatchData::Serialize(archive);
    ExchangeBlockHead(archive, kConditionBlock);
    BYTE value;
    archive >> value;
    m_value = value != 0;
}

void CBooleanFieldMatchData::SetFromValue(const CFieldValue &value) {
    // Without a value only the kind changes, and m_value keeps its former flag.
    m_kind = value.HasValue() ? SpecificValue : NoValue;
    if (value.HasValue())
        m_value = IsTrue(value);
}

BOOL CBooleanFieldMatchData::GetIndexRange(CIndexRange &range) const {
    if (m_kind != SpecificValue)
        return FALSE;
    // Both bounds hold the same flag, so the range covers a single state. Other kinds of condition
    // return FALSE before the range is touched.
    range.order = std::make_unique<CBooleanFieldCompareData>(m_fieldId);
    range.low = std::make_unique<CBooleanFieldValue>(m_fieldId, m_value);
    range.high = std::make_unique<CBooleanFieldValue>(m_fieldId, m_value);
    return TRUE;
}

void CBooleanFieldMatchData::DescribeValue(CString &out, CFieldRegister &reg) const {
    out = CBooleanFieldValue::GetChoiceText(reg, m_fieldId, m_value);
}

BOOL CBooleanFieldReplace::IsEqual(const CPersistentObject &other) const {
    const auto &rule = checked_cast<const CBooleanFieldReplace &>(other);
    return CFieldReplace::IsEqual(other) && !rule.m_valueToFind == !m_valueToFind && !rule.m_newValue == !m_newValue;
}

void CBooleanFieldReplace::SetFromValue(const CFieldValue &value) {
    m_findKind = value.HasValue() ? FindSpecificValue : FindNoValue;
    if (value.HasValue())
        m_valueToFind = IsTrue(value);
}

BOOL CBooleanFieldReplace::Finds(const CFieldValue &value) const {
    // The base class decides first; the second part adds records without a value, but only to a
    // rule that looks for FALSE.
    return CFieldReplace::Finds(value) || (m_findKind == FindSpecificValue && !m_valueToFind && !value.HasValue());
}

BOOL CBooleanFieldReplace::FindsContent(const CFieldValue &value) const {
    return (m_valueToFind != FALSE) == IsTrue(value);
}

BOOL CBooleanFieldReplace::WriteNewValue(CFieldValue &value) const {
    const CBooleanFieldValue changed(value.m_fieldId, m_newValue);
    // FALSE tells the caller that nothing was changed.
    if (value.IsEqual(changed))
        return FALSE;
    value.Assign(changed);
    return TRUE;
}
