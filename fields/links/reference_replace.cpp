/*
 * Keeps a rule for redirecting links: a sample value sets which link to find, and WriteNewValue
 * puts the new record in its place.
 */
#include "fields/links/reference_replace.h"

BOOL CReferenceFieldReplace::IsEqual(const CPersistentObject &other) const {
    const auto &rule = checked_cast<const CReferenceFieldReplace &>(other);
    return CFieldReplace::IsEqual(other) && rule.m_recordToFind == m_recordToFind && rule.m_newRecord == m_newRecord;
}

void CReferenceFieldReplace::SetFromValue(const CFieldValue &value) {
    m_findKind = value.HasValue() ? FindSpecificValue : FindNoValue;
    if (value.HasValue())
        m_recordToFind = value.GetNumber();
}

BOOL CReferenceFieldReplace::WriteNewValue(CFieldValue &value) const {
    auto &link = checked_cast<CReferenceFieldValue &>(value);
    // An empty link counts as kNoRecord, so removing a link that is not there returns FALSE, as
    // does writing the same record again.
    const int recordNo = link.HasValue() ? link.m_recordNo : CReferenceFieldValue::kNoRecord;
    if (recordNo == m_newRecord)
        return FALSE;
    link.m_recordNo = m_newRecord;
    link.m_noValue = m_newRecord == CReferenceFieldValue::kNoRecord;
    return TRUE;
}
