#pragma once

#include "fields/base/field_compare_data.h"

// Sorts links by a field of the linked record. There is always a nested component for that field, in the same
// direction.
//
//     BYTE 85, BYTE 0, then the nested component with its class in front
class CReferenceFieldCompareData : public CFieldCompareData {
public:
    CReferenceFieldCompareData() = default; // for loading
    CReferenceFieldCompareData(int fieldId, std::unique_ptr<CFieldCompareData> nested);
    CReferenceFieldCompareData(const CReferenceFieldCompareData &other);
    FieldClass GetClass() const override { return FieldClass::Reference; }
    CReferenceFieldCompareData *Clone() const override { return new CReferenceFieldCompareData(*this); }
    BOOL IsEqual(const CPersistentObject &other) const override;
    void Serialize(CArchive &archive) override;

    const CFieldCompareData *GetNested() const { return m_nested.get(); }
    void SetNested(std::unique_ptr<CFieldCompareData> nested);
    void SetAscending(BOOL ascending) override;
    BOOL HasSameOptions(const CFieldCompareData &other) const override;
    void Describe(CString &out, CFieldRegister &reg) const override; // "Name, ascending"
    BOOL FitsRegister(CFieldRegister &reg) const override;

    int CompareLinked(int recordA, int recordB, CFieldRegister &linked, ValueVersion version) const;

    std::unique_ptr<CKeyCache> AllocKeyCache(int recordCount) const override;
    void FillKeyCache(CKeyCache &cache, int recordNo, const CFieldValue &value) const override;
    void FinishKeyCache(CKeyCache &cache, CFieldRegister &reg, ValueVersion version) const override;

private:
    std::unique_ptr<CFieldCompareData> m_nested;
};
