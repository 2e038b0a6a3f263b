#include "fields/base/field_replace.h"

#include "fields/base/field_value.h"

BOOL CFieldReplace::IsEqual(const CPersistentObject &other) const {
    const auto &rule = checked_cast<const CFieldReplace &>(other);
    return rule.m_fieldId == m_fieldId && rule.m_findKind == m_findKind &&
           !rule.m_replaceWithNoValue == !m_replaceWithNoValue;
}

BOOL CFieldReplace::Finds(const CFieldValue &value) const {
    if (m_findKind == FindNoValue || !value.HasValue())
        return m_findKind == FindNoValue && !value.HasValue();
    return m_findKind == FindAnyValue || FindsContent(value);
}
