/*
 * Gives a time-of-day field its comparing, matching, display and import, mostly by passing the
 * work to CTimeOfDay and to the time condition classes. New conditions and replace rules start
 * from the current time, and display and import share the text form of CTimeOfDay.
 */
#include "fields/time/time_field_value.h"

#include "fields/time/time_search.h"

int CTimeOfDayFieldValue::CompareTo(CTimeOfDay time) const {
    // The second comparison yields 1 or 0, so equal times give 0. A time that is not set holds -1
    // and comes before midnight, which is 0.
    return m_value.m_minutes < time.m_minutes ? -1 : m_value.m_minutes > time.m_minutes;
}

BOOL CTimeOfDayFieldValue::HasSameContent(const CFieldValue &other) const { return other.GetNumber() == GetNumber(); }

int CTimeOfDayFieldValue::CompareContent(const CFieldValue &other, const CFieldCompareData &) const {
    return CompareTo(checked_cast<const CTimeOfDayFieldValue &>(other).m_value);
}

BOOL CTimeOfDayFieldValue::MatchesContent(const CFieldMatchData &condition) const {
    return checked_cast<const CTimeOfDayFieldMatchData &>(condition).IsMetBy(*this);
}

std::unique_ptr<CFieldCompareData> CTimeOfDayFieldValue::CreateCompareData(int fieldId, CFieldRegister &, BOOL) const {
    return std::make_unique<CTimeOfDayFieldCompareData>(fieldId);
}

std::unique_ptr<CFieldMatchData> CTimeOfDayFieldValue::CreateMatchData(int fieldId, CFieldRegister &, BOOL) const {
    auto condition = std::make_unique<CTimeOfDayFieldMatchData>(fieldId, CFieldMatchData::SpecificValue);
    condition->m_operand.SetNow();
    return condition;
}

std::unique_ptr<CFieldReplace> CTimeOfDayFieldValue::CreateReplace(int fieldId) const {
    CTimeOfDay now;
    now.SetNow();
    auto rule = std::make_unique<CTimeOfDayFieldReplace>(fieldId, now);
    // Comes after construction, so that the rule takes over this field's value in addition to the
    // current time.
    rule->SetFromValue(*this);
    return rule;
}

void CTimeOfDayFieldValue::FormatText(CString &out, CFieldRegister &) const {
    out = HasValue() ? m_value.Format() : CString();
}

void CTimeOfDayFieldValue::GetDefaultText(CString &out, CFieldRegister &) const { out = m_value.Format(); }

void CTimeOfDayFieldValue::FormatWithOptions(CString &out, CFieldRegister &, const CStringArray &, int) const {
    out = m_value.Format();
}

void CTimeOfDayFieldValue::GetCanonicalText(CString &out) const { out = m_value.Format(); }

int CTimeOfDayFieldValue::ParseText(CFieldRegister &, const char *text, const char *, CFieldValueArray &out) const {
    out.DeleteAll();
    CTimeOfDay time;
    // A refused text gives 0 and leaves out empty, whereas an accepted one gives a single value. A
    // null text is read like an empty one, which stands for a time that is not set.
    if (!time.Parse(text ? text : ""))
        return 0;
    out.Add(std::make_unique<CTimeOfDayFieldValue>(m_fieldId, time));
    return out.GetSize();
}
