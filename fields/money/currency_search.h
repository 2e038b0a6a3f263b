/*
 * Declares how money fields are sorted and searched. The order supplies keys to a cache, and the
 * condition fills in the steps that its comparison template leaves to the value type: the block
 * head, the operand's stored form and its description.
 */
#pragma once

#include "fields/base/comparison.h"
#include "fields/money/currency_field_value.h"

//     BYTE 93, BYTE 0
class CCurrencyFieldCompareData : public CFieldCompareData {
public:
    using CFieldCompareData::CFieldCompareData;
    FieldClass GetClass() const override { return FieldClass::Currency; }
    CCurrencyFieldCompareData *Clone() const override { return new CCurrencyFieldCompareData(*this); }
    void Serialize(CArchive &archive) override;
    std::unique_ptr<CKeyCache> AllocKeyCache(int recordCount) const override;
    void FillKeyCache(CKeyCache &cache, int recordNo, const CFieldValue &value) const override;
};

//     BYTE 94, BYTE 1, BYTE operator, currency
//     version 0: the amount alone
class CCurrencyFieldMatchData : public CComparisonMatchData<CCurrencyFieldValue> {
public:
    using CComparisonMatchData::CComparisonMatchData;
    FieldClass GetClass() const override { return FieldClass::Currency; }
    CCurrencyFieldMatchData *Clone() const override { return new CCurrencyFieldMatchData(*this); }

protected:
    void DescribeValue(CString &out, CFieldRegister &reg) const override;
    const CStoredBlock &GetBlock() const override;
    // Writes the form that LoadOperand reads for version 1. A change here needs a higher version
    // in the block and a branch for the old one there.
    void StoreOperand(CArchive &archive) const override { CCurrency::Write(archive, m_operand); }
    CCurrency LoadOperand(CArchive &archive, BYTE version) const override;
};

using CCurrencyFieldReplace = CComparisonReplace<CCurrencyFieldValue>;
