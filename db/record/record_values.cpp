/*
 * Reads and changes the field values of a record, which can keep older versions beside the current
 * one. m_values holds the current values by slot, m_changes those from before the edit, and
 * m_committedValues those that were committed, if m_hasCommittedValues is set. The typed getters
 * go through GetContent to FindFieldValue, which picks the version. The typed setters go through
 * GetContentForEdit to GetFieldValueForEdit, so the old value is copied before the new one is
 * written, and they hand empty input to ClearField.
 */
#include "db/record/record.h"

#include "fields/boolean/boolean_field_value.h"
#include "fields/date/date_field_value.h"
#include "fields/links/reference_field_value.h"
#include "fields/money/currency_field_value.h"
#include "fields/number/int_field_value.h"
#include "fields/text/text_field_value.h"
#include "fields/time/time_field_value.h"
#include "platform/data/base/require.h"

namespace {

// Null when the list has no value for the field. The first match wins, so a field should be in a
// list once only; KeepValue sees to that for m_changes.
const CFieldValue *FindById(const CFieldValueArray &values, int fieldId) {
    for (int i = 0; i < values.GetSize(); ++i)
        if (values[i]->m_fieldId == fieldId)
            return values[i];
    return nullptr;
}

// The content of a value of that class, or what stands for none.
template <class Value, class Content, class Initial>
Content GetContent(const CRecord &record, int fieldId, ValueVersion version, Content Value::*content,
                   const Initial &initial) {
    // The cast below is unchecked, so the field must belong to the group of the value class.
    Require(record.GetSchema().GetField(fieldId).group == kGroupOf<Value>);
    const CFieldValue *value = record.FindFieldValue(fieldId, version);
    // A value that was never made and one that is marked as empty both give the initial content.
    return value && value->HasValue() ? static_cast<const Value *>(value)->*content : Content(initial);
}

// For writing: the record keeps the old value before the reference is handed out, so call this
// only when a change follows.
template <class Value> Value &GetContentForEdit(CRecord &record, int fieldId) {
    Require(record.GetSchema().GetField(fieldId).group == kGroupOf<Value>);
    return static_cast<Value &>(record.GetFieldValueForEdit(fieldId));
}

} // namespace

// Values and their versions.

CFieldValue &CRecord::GetFieldValue(int fieldId) {
    // Only stored fields have a slot; asking for another one is an error of the caller.
    const int slot = GetSchema().m_storedFields.IndexOf(fieldId);
    Require(slot >= 0);
    // Values are made on first use, so an empty slot means that the field has had none yet.
    if (!m_values[slot])
        m_values.SetAt(slot, GetSchema().CreateFieldValue(fieldId));
    return *m_values[slot];
}

// Searches from the oldest version asked for towards the current one. A field that is missing from
// an older list has not changed since, so the next list answers for it: if an edit has touched
// field 7 only, ValueBeforeEdit finds 7 in m_changes and takes field 8 from m_values. The result
// is null when the slot is empty.
const CFieldValue *CRecord::FindFieldValue(int fieldId, ValueVersion version) const {
    if (version == CommittedValue && m_hasCommittedValues)
        if (const CFieldValue *value = FindById(m_committedValues, fieldId))
            return value;
    if (version == ValueBeforeEdit || (version == CommittedValue && m_hasCommittedValues))
        if (const CFieldValue *value = FindById(m_changes, fieldId))
            return value;
    const int slot = GetSchema().m_storedFields.IndexOf(fieldId);
    Require(slot >= 0);
    return m_values[slot];
}

// Only the first change of an edit is kept; a second copy would hold a value from the middle of
// the edit. GetFieldValue makes a missing value first, so that there is something to clone and the
// field can be seen to have been empty.
void CRecord::KeepValue(int fieldId) {
    if (m_isEditing && !FindById(m_changes, fieldId))
        m_changes.Add(std::unique_ptr<CFieldValue>(GetFieldValue(fieldId).Clone()));
}

CFieldValue &CRecord::GetFieldValueForEdit(int fieldId) {
    // Must come before the caller gets the reference, as the value is changed in place.
    KeepValue(fieldId);
    return GetFieldValue(fieldId);
}

BOOL CRecord::IsFieldEmpty(int fieldId, ValueVersion version) const {
    const CFieldValue *value = FindFieldValue(fieldId, version);
    return !value || !value->HasValue();
}

// Reading.

CString CRecord::GetText(int fieldId, const CString &initial, ValueVersion version) const {
    return GetContent(*this, fieldId, version, &CTextFieldValue::m_text, initial);
}
int CRecord::GetFlag(int fieldId, int initial, ValueVersion version) const {
    return GetContent(*this, fieldId, version, &CBooleanFieldValue::m_value, initial);
}
// An empty link reads as kNoRecord, so callers can test the number alone.
int CRecord::GetReference(int fieldId, ValueVersion version) const {
    return GetContent(*this, fieldId, version, &CReferenceFieldValue::m_recordNo, kNoRecord);
}
CDate CRecord::GetDate(int fieldId, const CDate &initial, ValueVersion version) const {
    return GetContent(*this, fieldId, version, &CDateFieldValue::m_value, initial);
}
CTimeOfDay CRecord::GetTimeOfDay(int fieldId, const CTimeOfDay &initial, ValueVersion version) const {
    return GetContent(*this, fieldId, version, &CTimeOfDayFieldValue::m_value, initial);
}
CCurrency CRecord::GetCurrency(int fieldId, ValueVersion version) const {
    return GetContent(*this, fieldId, version, &CCurrencyFieldValue::m_value, CCurrency());
}
int CRecord::GetInt(int fieldId, int initial, ValueVersion version) const {
    return GetContent(*this, fieldId, version, &CIntFieldValue::m_value, initial);
}

// Changing.

void CRecord::ClearField(int fieldId) {
    // Clearing an empty field makes no value and keeps no change. Otherwise the content stays
    // where it is and only the mark says that it no longer counts.
    if (!IsFieldEmpty(fieldId))
        GetFieldValueForEdit(fieldId).m_noValue = TRUE;
}

void CRecord::SetText(int fieldId, const CString &text) {
    if (text.IsEmpty())
        return ClearField(fieldId);
    GetContentForEdit<CTextFieldValue>(*this, fieldId).SetText(text);
}
void CRecord::SetFlag(int fieldId, int value) {
    // The unknown state is not stored as a flag: it is the empty field.
    if (value == kUnknown)
        return ClearField(fieldId);
    GetContentForEdit<CBooleanFieldValue>(*this, fieldId).SetFlag(value);
}
void CRecord::SetReference(int fieldId, int recordNo) {
    if (recordNo == kNoRecord)
        return ClearField(fieldId);
    GetContentForEdit<CReferenceFieldValue>(*this, fieldId).SetRecordNo(recordNo);
}
void CRecord::SetDate(int fieldId, const CDate &date) {
    if (date.IsEmpty())
        return ClearField(fieldId);
    GetContentForEdit<CDateFieldValue>(*this, fieldId).SetDate(date);
}
void CRecord::SetTimeOfDay(int fieldId, const CTimeOfDay &time) {
    if (!time.IsSet())
        return ClearField(fieldId);
    GetContentForEdit<CTimeOfDayFieldValue>(*this, fieldId).SetTime(time);
}
void CRecord::SetCurrency(int fieldId, const CCurrency &currency) {
    if (!currency.m_hasValue)
        return ClearField(fieldId);
    GetContentForEdit<CCurrencyFieldValue>(*this, fieldId).SetCurrency(currency);
}
void CRecord::SetInt(int fieldId, int value) {
    // Both limits are outside the range: kNoNumber and -kNoNumber themselves clear the field too.
    if (value <= -CFieldValue::kNoNumber || value >= CFieldValue::kNoNumber)
        return ClearField(fieldId);
    GetContentForEdit<CIntFieldValue>(*this, fieldId).SetNumber(value);
}

// The stamps go through the ordinary setters, so during an edit their old values are kept like
// those of other fields.
void CRecord::StampCreated() {
    CTimeOfDay now;
    now.SetNow();
    SetDate(field::DateCreated, CDate::Today());
    SetTimeOfDay(field::TimeCreated, now);
}
void CRecord::StampUpdated() {
    CTimeOfDay now;
    now.SetNow();
    SetDate(field::DateUpdated, CDate::Today());
    SetTimeOfDay(field::TimeUpdated, now);
}
