#pragma once

#include "fields/base/comparison.h"
#include "fields/date/date_field_value.h"

// A year comes before its months, a month before its days.
//
//     BYTE 91, BYTE 0
class CDateFieldCompareData : public CFieldCompareData {
public:
    using CFieldCompareData::CFieldCompareData;
    FieldClass GetClass() const override { return FieldClass::Date; }
    CDateFieldCompareData *Clone() const override { return new CDateFieldCompareData(*this); }
    void Serialize(CArchive &archive) override;
    std::unique_ptr<CKeyCache> AllocKeyCache(int recordCount) const override;
    void FillKeyCache(CKeyCache &cache, int recordNo, const CFieldValue &value) const override;
};

// Compares as far as both dates are known: every day of 2003 is equal to 2003, and none is later.
//
//     BYTE 92, BYTE 1, BYTE operator, date
//     version 0: the date is WORD year, BYTE month, BYTE day
class CDateFieldMatchData : public CComparisonMatchData<CDateFieldValue> {
public:
    using CComparisonMatchData::CComparisonMatchData;
    FieldClass GetClass() const override { return FieldClass::Date; }
    CDateFieldMatchData *Clone() const override { return new CDateFieldMatchData(*this); }
    BOOL GetIndexRange(CIndexRange &range) const override;

protected:
    void DescribeValue(CString &out, CFieldRegister &reg) const override;
    const CStoredBlock &GetBlock() const override;
    void StoreOperand(CArchive &archive) const override { archive << m_operand; }
    CDate LoadOperand(CArchive &archive, BYTE version) const override;
};

using CDateFieldReplace = CComparisonReplace<CDateFieldValue>;
