/*
 * Turns texts from a source into field values and hands them to an import target through
 * AddImportValue. DecodeImportField parses a text by the format of its column, while CValueSender
 * serves code that already knows which field it has. Replaced letters, texts that can't be parsed
 * and values left out are told to the target through its On... methods.
 */
#include "exchange/import/import_reader.h"

#include "core/texts/numbers.h"
#include "core/texts/texts.h"
#include "db/register.h"
#include "exchange/import/fields/import_field.h"
#include "fields/boolean/boolean_field_value.h"
#include "fields/date/date_field_value.h"
#include "fields/text/text_field_value.h"
#include "platform/data/base/foreign_letters.h"

// FALSE means that the target has declined to go on after a text that can't be parsed. An ignored
// column counts as done.
BOOL CImportTarget::DecodeImportField(CRegister &reg, const CImportField &field, const CString &sourceText) {
    if (field.IsIgnored())
        return TRUE;
    const bool isPath = field.GetType().m_fieldId == field::Picture; // which has every letter of its file
    const CString text = isPath ? sourceText : TakeLetters(sourceText);
    const int link = field.GetLink();
    CFieldValueArray values;
    if (field.GetType().ParseText(field.GetValueRegister(), text, field.m_format, values) > 0) {
        // Detach hands each value over to the target, so the array no longer owns it. A whole name
        // is announced after its parts have been added.
        for (int i = 0; i < values.GetSize(); ++i)
            AddImportValue(reg, values.Detach(i), link);
        if (field.GetType().m_fieldId == field::FullContactName)
            OnWholeName(link);
        return TRUE;
    }
    if (!OnDecodeError(field, text))
        return FALSE;
    // The target has accepted the error, so each field of the column still gets a newly created
    // value in place of the one that could not be read.
    CFieldIdArray fieldIds; // of a composite field several
    field.GetType().GetFieldIds(fieldIds);
    for (int fieldId : fieldIds)
        AddImportValue(reg, field.GetValueRegister().Schema().CreateFieldValue(fieldId), link);
    return TRUE;
}

CString CImportTarget::TakeLetters(const CString &text) {
    CString kept = ReplaceForeignLetters(text);
    // Compared before trimming, so blanks at the ends alone are not reported as lost letters. Such
    // a text goes back untrimmed.
    if (kept == text)
        return text;
    kept.Trim();
    TellLetters(text, kept);
    return kept;
}

void CImportTarget::TellLetters(const CString &text, const CString &kept) {
    if (kept != text)
        OnLettersLost(text, kept);
}

void CImportTarget::LeaveOut(CRegister &reg, int fieldId, const CString &text) {
    // True when the whole text consists of these characters, and also when it is empty.
    // "12/00/1990" is reported because of its other digits.
    const bool saysNothing = text.SpanIncluding("0 ./-?") == text; // such as "00/00/0000"
    if (!saysNothing)
        OnLeftOut(reg, fieldId, text);
}

template <class Value> void CValueSender::Send(std::unique_ptr<Value> value) const {
    const CRegister &owner = m_link ? *m_register.LinkedRegister(m_link) : m_register;
    // A value goes out only if the register that receives it holds the field in the group that
    // belongs to this type of value. Otherwise it is dropped without a report, so a caller need
    // not ask first.
    if (owner.Schema().GetField(value->m_fieldId).group == kGroupOf<Value>)
        m_target.AddImportValue(m_register, std::move(value), m_link);
}

void CValueSender::Text(int fieldId, const CString &text) const { Send(MakeTextValue(fieldId, text)); }

void CValueSender::GivenText(int fieldId, const CString &text) const {
    if (!text.IsEmpty())
        Text(fieldId, text);
}

void CValueSender::Flag(int fieldId, bool flag) const { Send(std::make_unique<CBooleanFieldValue>(fieldId, flag)); }

void CValueSender::Date(int fieldId, const CSourceDate &date) const {
    // An empty date still has its source text, which is reported where the register has a date
    // field of that id.
    if (!date.date.IsEmpty())
        Send(std::make_unique<CDateFieldValue>(fieldId, date.date));
    else if (m_register.Schema().GetField(fieldId).group == FieldGroup::Date)
        LeaveOut(fieldId, date.text);
}

CPersonName CPersonName::Split(const CString &fullName) {
    CPersonName name;
    name.isWhole = true;
    SplitPersonName(fullName, name.surname, name.title, name.forenames);
    return name;
}

void CValueSender::LeaveOut(int fieldId, const CString &text) const { m_target.LeaveOut(m_register, fieldId, text); }

void CValueSender::PersonName(const CPersonName &name) const {
    // A linked person without a surname is not sent at all. With the title "Mrs" and the forenames
    // "Ann", the text "Mrs Ann" is reported under the link field instead.
    if (m_link && name.surname.IsEmpty())
        return LeaveOut(m_link, JoinWithSpaces(name.title, name.forenames));
    Text(field::Surname, name.surname);
    Text(field::Forenames, name.forenames);
    Text(field::ContactTitle, name.title);
    if (name.isWhole)
        m_target.OnWholeName(m_link);
}

CSourceDate MakeCompleteDate(int year, int month, int day) {
    // Goes by way of texts so that the numbers can still be shown if they make no date.
    return MakeCompleteDate(FormatIntText(year), FormatIntText(month), FormatIntText(day));
}

CSourceDate MakeCompleteDate(const CString &yearText, const CString &monthText, const CString &dayText) {
    // The text is put together before parsing, so it is there when the date stays empty: the year
    // "2003", the month "spring" and no day give "/spring/2003".
    CSourceDate result{{}, dayText + "/" + monthText + "/" + yearText};
    int year = 0, month = 0, day = 0;
    if (ParseIntText(yearText, year) && ParseIntText(monthText, month) && ParseIntText(dayText, day))
        result.date.Set(year, month, day, FALSE);
    return result;
}
