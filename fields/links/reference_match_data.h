#pragma once

#include "fields/base/field_match_data.h"

// Tests a field of the linked record. There is always a nested condition on that field; it counts for a specific value.
//
//     BYTE 8A, BYTE 0, then the nested condition with its class in front
class CReferenceFieldMatchData : public CFieldMatchData {
public:
    explicit CReferenceFieldMatchData(int fieldId = 0, int kind = NoValue) : CFieldMatchData(fieldId, kind) {}
    CReferenceFieldMatchData(const CReferenceFieldMatchData &other);
    FieldClass GetClass() const override { return FieldClass::Reference; }
    CReferenceFieldMatchData *Clone() const override { return new CReferenceFieldMatchData(*this); }
    BOOL IsEqual(const CPersistentObject &other) const override;
    void Serialize(CArchive &archive) override;

    const CFieldMatchData *GetNested() const { return m_nested.get(); }
    void SetNested(std::unique_ptr<CFieldMatchData> nested) { m_nested = std::move(nested); }
    void SetFromValue(const CFieldValue &) override {} // equal links are a dynamic condition
    BOOL CanNarrowIndex(const CFieldCompareData &component) const override;
    BOOL GetIndexRange(CIndexRange &range) const override;
    BOOL FitsRegister(CFieldRegister &reg) const override;

    BOOL MatchLinked(int recordNo, CFieldRegister &linked, ValueVersion version) const;

protected:
    void DescribeValue(CString &out, CFieldRegister &reg) const override; // "Surname, 'Smith', left match"

private:
    std::unique_ptr<CFieldMatchData> m_nested;
};
