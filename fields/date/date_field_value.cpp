/*
 * Implements a date value whose month or day may be unknown, which is held as 0. Dates are printed
 * by the output preference, by template options or in fixed forms for export and sorting, and are
 * read by an import format that falls back on a preference. Two comparisons exist side by side:
 * CompareContent looks at the whole date and serves sorting, whereas CompareTo ignores the parts
 * that either side lacks.
 */
#include "fields/date/date_field_value.h"

#include "core/program/preferences.h"
#include "fields/base/template_options.h"
#include "fields/date/date_search.h"
#include "fields/plain/date_formats.h"

static constexpr std::string_view kImportFormatMark = "A:";

CString ParseDateImportFormat(std::string_view text) {
    // "A:dd/mm/yyyy" gives "dd/mm/yyyy". A bare "A:" has no format behind it and gives the
    // preference, like text without the mark.
    const bool hasFormat = text.starts_with(kImportFormatMark) && text.size() > kImportFormatMark.size();
    return hasFormat ? CString(text.substr(kImportFormatMark.size())) : g_strImportTextDateFormat;
}

CString MakeDateImportFormat(const CString &format) { return CString(kImportFormatMark) + format; }

BOOL MayDateBePartial(const CFieldRegister &reg, int fieldId) {
    return (reg.Schema().FieldFlags(fieldId) & kPartialDateField) != 0;
}

int CDateFieldValue::CompareTo(const CDate &date) const {
    CDate own = m_value, other = date;
    // Months go first, since a day means nothing once the month is dropped: 2003 against 15 March
    // 2003 compares 2003 with 2003 and gives 0. March 2003 against that day drops only the day,
    // and also gives 0.
    if (own.m_month == 0 || other.m_month == 0)
        own.m_month = other.m_month = own.m_day = other.m_day = 0;
    if (own.m_day == 0 || other.m_day == 0)
        own.m_day = other.m_day = 0;
    return own.Compare(other);
}

BOOL CDateFieldValue::HasSameContent(const CFieldValue &other) const {
    return m_value == checked_cast<const CDateFieldValue &>(other).m_value;
}

// CompareTo would not do for sorting: March and April 2003 both equal 2003 there, yet differ from
// each other.
int CDateFieldValue::CompareContent(const CFieldValue &other, const CFieldCompareData &) const {
    return m_value.Compare(checked_cast<const CDateFieldValue &>(other).m_value);
}

BOOL CDateFieldValue::MatchesContent(const CFieldMatchData &condition) const {
    return checked_cast<const CDateFieldMatchData &>(condition).IsMetBy(*this);
}

std::unique_ptr<CFieldCompareData> CDateFieldValue::CreateCompareData(int fieldId, CFieldRegister &, BOOL) const {
    return std::make_unique<CDateFieldCompareData>(fieldId);
}

std::unique_ptr<CFieldMatchData> CDateFieldValue::CreateMatchData(int fieldId, CFieldRegister &, BOOL) const {
    auto condition = std::make_unique<CDateFieldMatchData>(fieldId, CFieldMatchData::SpecificValue);
    // A new condition starts from today, not from the date of this value.
    condition->m_operand = CDate::Today();
    return condition;
}

std::unique_ptr<CFieldReplace> CDateFieldValue::CreateReplace(int fieldId) const {
    auto rule = std::make_unique<CDateFieldReplace>(fieldId, CDate::Today());
    rule->SetFromValue(*this);
    return rule;
}

void CDateFieldValue::FormatText(CString &out, CFieldRegister &) const {
    out = HasValue() ? m_value.Format(g_strOutputDateFormat) : CString();
}

void CDateFieldValue::GetDefaultText(CString &out, CFieldRegister &) const { out = m_value.Format("dd-mmm-yyyy"); }
void CDateFieldValue::GetCanonicalText(CString &out) const { out = m_value.Format("yyyy/mm/dd"); }

CString FormatOutputDate(const CDate &date, const CStringArray &options) {
    CString format = g_strOutputDateFormat, referenceText, referenceFormat;
    ReadTemplateOption(options, "fmt=", format);
    ReadTemplateOption(options, "rel=", referenceText);
    ReadTemplateOption(options, "relfmt=", referenceFormat);
    CDate reference = CDate::Today();
    // The reference day stays today unless both options are given. If they are given but the text
    // does not fit its format, the reference is cleared rather than left at today.
    if (!referenceText.IsEmpty() && !referenceFormat.IsEmpty() &&
        !reference.Parse(referenceText, referenceFormat, FALSE))
        reference.Clear();
    return date.Format(format, reference);
}

void CDateFieldValue::FormatWithOptions(CString &out, CFieldRegister &, const CStringArray &options, int flags) const {
    // These two uses ignore the template options. Year, month and day in that order make the text
    // sort like the dates.
    if (flags == ExportText || flags == SortableDate)
        out = m_value.Format(flags == ExportText ? g_strExportDateFormat : CString("yyyy/mm/dd"));
    else
        out = FormatOutputDate(m_value, options);
}

void CDateFieldValue::GetDefaultImportFormat(CString &out, CFieldRegister &) const {
    out = MakeDateImportFormat(g_strImportTextDateFormat);
}

void CDateFieldValue::DescribeImportFormat(CString &out, const char *format, CFieldRegister &) const {
    out = DescribeDateFormat(ParseDateImportFormat(format ? format : ""), GetInputDateFormats(), CDate::Today());
}

int CDateFieldValue::ParseText(CFieldRegister &reg, const char *text, const char *format, CFieldValueArray &out) const {
    out.DeleteAll();
    CDate date;
    // Whether a date without day or month is accepted depends on the field's flag in the schema. A
    // text that cannot be read returns 0 with an empty array.
    if (!date.Parse(text ? text : "", ParseDateImportFormat(format ? format : ""), MayDateBePartial(reg, m_fieldId)))
        return 0;
    out.Add(std::make_unique<CDateFieldValue>(m_fieldId, date));
    return out.GetSize();
}

void CDateFieldValue::GetXmlType(CString &out, CString &) const { out = "date"; }

void CDateFieldValue::GetXmlValue(CString &out, CString &) const {
    // Unknown parts are written as zeros: the year 2003 alone becomes "20030000".
    out.Format("%04d%02d%02d", m_value.m_year, m_value.m_month, m_value.m_day);
}
