/*
 * Sorts records by time of day and finds those whose time meets a condition. For sorting,
 * AllocKeyCache makes the cache and FillKeyCache then enters the key of one record at a time. The
 * condition inherits its comparison from CComparisonMatchData and supplies what is particular to
 * times: the block head, the stored operand and its description.
 */
#pragma once

#include "fields/base/comparison.h"
#include "fields/time/time_field_value.h"

//     BYTE 9D, BYTE 0
class CTimeOfDayFieldCompareData : public CFieldCompareData {
public:
    using CFieldCompareData::CFieldCompareData;
    FieldClass GetClass() const override { return FieldClass::TimeOfDay; }
    CTimeOfDayFieldCompareData *Clone() const override { return new CTimeOfDayFieldCompareData(*this); }
    void Serialize(CArchive &archive) override;
    std::unique_ptr<CKeyCache> AllocKeyCache(int recordCount) const override;
    void FillKeyCache(CKeyCache &cache, int recordNo, const CFieldValue &value) const override;
};

//     BYTE 9E, BYTE 0, BYTE operator, time
class CTimeOfDayFieldMatchData : public CComparisonMatchData<CTimeOfDayFieldValue> {
public:
    using CComparisonMatchData::CComparisonMatchData;
    FieldClass GetClass() const override { return FieldClass::TimeOfDay; }
    CTimeOfDayFieldMatchData *Clone() const override { return new CTimeOfDayFieldMatchData(*this); }

protected:
    void DescribeValue(CString &out, CFieldRegister &reg) const override;
    const CStoredBlock &GetBlock() const override;
    // LoadOperand must read exactly what is written here, or the data after it would be read from
    // the wrong position.
    void StoreOperand(CArchive &archive) const override { StoreTimeOfDay(archive, m_operand); }
    CTimeOfDay LoadOperand(CArchive &archive, BYTE version) const override;
};

using CTimeOfDayFieldReplace = CComparisonReplace<CTimeOfDayFieldValue>;
