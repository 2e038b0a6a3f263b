#pragma once

#include "fields/base/field_compare_data.h"
#include "fields/base/field_match_data.h"
#include "fields/links/reference_field_value.h"

// Links by themselves, whatever the linked record holds. Indexes of unique fields and conditions made from values use
// these; users never see them.

//     BYTE 9A, BYTE 0
class CDynamicReferenceFieldCompareData : public CFieldCompareData {
public:
    using CFieldCompareData::CFieldCompareData;
    FieldClass GetClass() const override { return FieldClass::DynamicReference; }
    CDynamicReferenceFieldCompareData *Clone() const override { return new CDynamicReferenceFieldCompareData(*this); }
    void Serialize(CArchive &archive) override;
    std::unique_ptr<CKeyCache> AllocKeyCache(int recordCount) const override;
    void FillKeyCache(CKeyCache &cache, int recordNo, const CFieldValue &value) const override;
};

//     BYTE 9B, BYTE 0, DWORD record
class CDynamicReferenceFieldMatchData : public CFieldMatchData {
public:
    using CFieldMatchData::CFieldMatchData;
    FieldClass GetClass() const override { return FieldClass::DynamicReference; }
    CDynamicReferenceFieldMatchData *Clone() const override { return new CDynamicReferenceFieldMatchData(*this); }
    BOOL IsEqual(const CPersistentObject &other) const override;
    void Serialize(CArchive &archive) override;
    void SetFromValue(const CFieldValue &value) override;
    BOOL GetIndexRange(CIndexRange &range) const override;

    int m_recordNo = CReferenceFieldValue::kNoRecord;

protected:
    void DescribeValue(CString &out, CFieldRegister &) const override { out.Empty(); }
};
