#pragma once

#include "fields/base/field_replace.h"
#include "fields/links/reference_field_value.h"

// Finds links, to one record or to any, and leads them to another.
class CReferenceFieldReplace : public CFieldReplace {
public:
    explicit CReferenceFieldReplace(int fieldId = 0) : CFieldReplace(fieldId) {}
    CReferenceFieldReplace *Clone() const override { return new CReferenceFieldReplace(*this); }
    BOOL IsEqual(const CPersistentObject &other) const override;
    void SetFromValue(const CFieldValue &value) override;
    BOOL WriteNewValue(CFieldValue &value) const override;

    int m_recordToFind = CReferenceFieldValue::kNoRecord;
    int m_newRecord = CReferenceFieldValue::kNoRecord; // none removes the link

protected:
    BOOL FindsContent(const CFieldValue &value) const override { return value.GetNumber() == m_recordToFind; }
};
