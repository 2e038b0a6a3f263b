/*
 * Holds one time of day as a field value that the general code can sort, match, format and parse
 * through CFieldValue. The time sits in m_value, and SetTime also tells the base class whether
 * there is one. The Create methods hand out the objects that sort, search and replace such values.
 */
#pragma once

#include "fields/base/field_value.h"
#include "fields/plain/time_of_day.h"

class CTimeOfDayFieldValue : public CFieldValue {
public:
    explicit CTimeOfDayFieldValue(int fieldId = 0) : CFieldValue(fieldId) {}
    CTimeOfDayFieldValue(int fieldId, CTimeOfDay time) : CFieldValue(fieldId) { SetTime(time); }
    FieldClass GetClass() const override { return FieldClass::TimeOfDay; }
    CTimeOfDayFieldValue *Clone() const override { return new CTimeOfDayFieldValue(*this); }
    /* The whole object is copied, base part included, so the other value must be of this class
       too. */
    void Assign(const CFieldValue &other) override { *this = checked_cast<const CTimeOfDayFieldValue &>(other); }
    /* CTimeOfDayFieldCompareData::FillKeyCache stores this number as the record's sort key. */
    int GetNumber() const override { return m_value.m_minutes; }
    void SetTime(CTimeOfDay time) {
        m_value = time;
        m_noValue = !time.IsSet();
    }
    int CompareTo(CTimeOfDay time) const;

    std::unique_ptr<CFieldCompareData> CreateCompareData(int fieldId, CFieldRegister &reg, BOOL dynamic) const override;
    std::unique_ptr<CFieldMatchData> CreateMatchData(int fieldId, CFieldRegister &reg, BOOL dynamic) const override;
    std::unique_ptr<CFieldReplace> CreateReplace(int fieldId) const override;

    void FormatText(CString &out, CFieldRegister &reg) const override;
    void GetDefaultText(CString &out, CFieldRegister &reg) const override;
    void FormatWithOptions(CString &out, CFieldRegister &reg, const CStringArray &options, int flags) const override;
    void GetCanonicalText(CString &out) const override;
    int ParseText(CFieldRegister &reg, const char *text, const char *format, CFieldValueArray &out) const override;

    /* Use SetTime to change it: a direct write leaves m_noValue as it was. */
    CTimeOfDay m_value;

protected:
    BOOL HasSameContent(const CFieldValue &other) const override;
    int CompareContent(const CFieldValue &other, const CFieldCompareData &order) const override;
    BOOL MatchesContent(const CFieldMatchData &condition) const override;
};
