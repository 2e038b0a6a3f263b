/*
 * Declares how whole number fields are sorted and searched. The order gives the number itself as
 * its sort key, and the condition tells its comparison template how to store, load and describe an
 * int operand.
 */
#pragma once

#include "fields/base/comparison.h"
#include "fields/number/int_field_value.h"

//     BYTE A2, BYTE 0
class CIntFieldCompareData : public CFieldCompareData {
public:
    using CFieldCompareData::CFieldCompareData;
    FieldClass GetClass() const override { return FieldClass::Int; }
    CIntFieldCompareData *Clone() const override { return new CIntFieldCompareData(*this); }
    void Serialize(CArchive &archive) override;
    std::unique_ptr<CKeyCache> AllocKeyCache(int recordCount) const override;
    void FillKeyCache(CKeyCache &cache, int recordNo, const CFieldValue &value) const override;
};

//     BYTE A3, BYTE 0, BYTE operator, DWORD number
class CIntFieldMatchData : public CComparisonMatchData<CIntFieldValue> {
public:
    using CComparisonMatchData::CComparisonMatchData;
    FieldClass GetClass() const override { return FieldClass::Int; }
    CIntFieldMatchData *Clone() const override { return new CIntFieldMatchData(*this); }

protected:
    void DescribeValue(CString &out, CFieldRegister &reg) const override;
    const CStoredBlock &GetBlock() const override;
    // Must stay the mirror of LoadOperand, which reads one DWORD whatever the version; another
    // layout would need a new version and a test for it there.
    void StoreOperand(CArchive &archive) const override { archive << DWORD(m_operand); }
    int LoadOperand(CArchive &archive, BYTE version) const override;
};

using CIntFieldReplace = CComparisonReplace<CIntFieldValue>;
