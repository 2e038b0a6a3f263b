/*
 * Tests links by a condition on one field of the linked record. MatchLinked loads that field and
 * hands it to the nested condition, which this object owns and clones with itself. For index
 * searches, CanNarrowIndex tells whether an index component suits the condition, and GetIndexRange
 * supplies the bounds.
 */
#include "fields/links/reference_match_data.h"

#include "fields/base/field_value_ptr.h"
#include "fields/base/stored_block.h"
#include "fields/links/reference_compare_data.h"

static constexpr CStoredBlock kBlock{0x8A, 0, 8054, 8097};

CReferenceFieldMatchData::CReferenceFieldMatchData(const CReferenceFieldMatchData &other)
    : CFieldMatchData(other), m_nested(other.m_nested ? other.m_nested->Clone() : nullptr) {}

BOOL CReferenceFieldMatchData::IsEqual(const CPersistentObject &other) const {
    if (!CFieldMatchData::IsEqual(other))
        return FALSE;
    const CFieldMatchData *nested = checked_cast<const CReferenceFieldMatchData &>(other).GetNested();
    return !nested || !m_nested ? nested == m_nested.get() : m_nested->IsEqual(*nested);
}

void CReferenceFieldMatchData::Serialize(CArchive &archive) {
    if (archive.IsLoading())
        m_nested.reset();
    CFieldMatchData::Serialize(archive);
    ExchangeBlockHead(archive, kBlock);
    // A nested condition must have been set before storing, as it is written without a test for
    // null.
    if (archive.IsStoring())
        StoreFieldMatchData(archive, *m_nested);
    else
        m_nested = LoadFieldMatchData(archive, TRUE);
}

BOOL CReferenceFieldMatchData::CanNarrowIndex(const CFieldCompareData &component) const {
    if (!CFieldMatchData::CanNarrowIndex(component) || component.GetClass() != FieldClass::Reference || !m_nested)
        return FALSE;
    const CFieldCompareData *nested = checked_cast<const CReferenceFieldCompareData &>(component).GetNested();
    // The index must go through the same linked field: one sorted by the linked surname is no help
    // for a condition on the linked city.
    return nested && nested->m_fieldId == m_nested->m_fieldId;
}

BOOL CReferenceFieldMatchData::GetIndexRange(CIndexRange &range) const {
    if (m_kind != SpecificValue || !m_nested || !m_nested->GetIndexRange(range))
        return FALSE;
    // Only the order is wrapped. The bounds remain values of the linked field, which is the kind
    // of key that CReferenceFieldValue::CompareToKey expects for a Reference order.
    range.order = std::make_unique<CReferenceFieldCompareData>(m_fieldId, std::move(range.order));
    return TRUE;
}

void CReferenceFieldMatchData::DescribeValue(CString &out, CFieldRegister &reg) const {
    CFieldRegister &linked = *reg.LinkedRegister(m_fieldId);
    CString condition;
    linked.GetFieldLabel(out, m_nested->m_fieldId);
    m_nested->Describe(condition, linked);
    out += ", " + condition;
}

BOOL CReferenceFieldMatchData::FitsRegister(CFieldRegister &reg) const {
    return CFieldMatchData::FitsRegister(reg) && !IsLinkClass(m_nested->GetClass()) &&
           m_nested->FitsRegister(*reg.LinkedRegister(m_fieldId));
}

BOOL CReferenceFieldMatchData::MatchLinked(int recordNo, CFieldRegister &linked, ValueVersion version) const {
    // A record number was passed, so there is a link: AnyValue holds and NoValue fails without
    // loading anything.
    if (m_kind != SpecificValue)
        return m_kind == AnyValue;
    CFieldValuePtr value;
    return value.Load(linked, recordNo, m_nested->m_fieldId, version)->Matches(linked, *m_nested, version);
}
