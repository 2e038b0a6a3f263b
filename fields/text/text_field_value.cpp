/*
 * Holds the behaviour of a text field: comparing, matching, display, import and XML output.
 * Comparing and matching hand the text to the order or condition object that the caller passes,
 * which must be the text variant made by the Create methods here. Import runs from an option
 * string through ParseImportOptions to ParseText, where multi-line fields use the split text and
 * other fields the lookup file.
 */
#include "fields/text/text_field_value.h"

#include "core/terms/import_lookup.h"
#include "core/texts/compare.h"
#include "core/texts/numbers.h"
#include "core/texts/texts.h"
#include "core/texts/xml_text.h"
#include "fields/text/text_compare_data.h"
#include "fields/text/text_match_data.h"
#include "fields/text/text_replace.h"

// The first two commas divide the items and the rest is the file name, commas included:
// "1,;,a,b.txt" gives the split text ";" and the file "a,b.txt". Missing items come out empty.
CTextImportOptions CTextFieldValue::ParseImportOptions(std::string_view text) {
    const auto takeItem = [&text] {
        const std::string_view item = text.substr(0, text.find(','));
        // The last item has no comma after it, so the count is held to what is left.
        text.remove_prefix(std::min(item.size() + 1, text.size()));
        return item;
    };
    CTextImportOptions options;
    int caseMode;
    // A case mode that is no number or out of range leaves the default of 0.
    if (ParseIntText(takeItem(), caseMode) && caseMode >= kCaseUnchanged && caseMode <= kCaseToggle)
        options.caseMode = caseMode;
    options.split = CString(takeItem());
    options.lookupFile = CString(text);
    return options;
}

// The split text must hold no comma, because ParseImportOptions would end it there.
CString CTextFieldValue::BuildImportOptions(const CTextImportOptions &options) {
    return FormatIntText(options.caseMode) + "," + options.split + "," + options.lookupFile;
}

BOOL CTextFieldValue::HasSameContent(const CFieldValue &other) const {
    return m_text == checked_cast<const CTextFieldValue &>(other).m_text;
}

int CTextFieldValue::CompareContent(const CFieldValue &other, const CFieldCompareData &order) const {
    return checked_cast<const CTextFieldCompareData &>(order).CompareTexts(m_text, other.GetText());
}

BOOL CTextFieldValue::MatchesContent(const CFieldMatchData &condition) const {
    const auto &wanted = checked_cast<const CTextFieldMatchData &>(condition);
    return MatchText(m_text.View(), wanted.m_pattern.View(), wanted.m_mode);
}

std::unique_ptr<CFieldCompareData> CTextFieldValue::CreateCompareData(int fieldId, CFieldRegister &, BOOL) const {
    return std::make_unique<CTextFieldCompareData>(fieldId);
}

std::unique_ptr<CFieldMatchData> CTextFieldValue::CreateMatchData(int fieldId, CFieldRegister &, BOOL) const {
    return std::make_unique<CTextFieldMatchData>(fieldId, CFieldMatchData::SpecificValue);
}

std::unique_ptr<CFieldReplace> CTextFieldValue::CreateReplace(int fieldId) const {
    auto rule = std::make_unique<CTextFieldReplace>(fieldId);
    rule->SetFromValue(*this);
    return rule;
}

void CTextFieldValue::FormatText(CString &out, CFieldRegister &) const {
    out = HasValue() ? m_text : CString();
    if (out.Find('\n') < 0)
        return;
    CStringArray lines;
    SplitLines(m_text.View(), lines);
    // Without this, blank lines would show up as doubled commas.
    RemoveEmptyStrings(lines);
    out = JoinStringArray(lines, ", ");
}

void CTextFieldValue::GetDefaultText(CString &out, CFieldRegister &) const {
    const int lineEnd = m_text.Find("\r\n");
    // Dots mark that more lines follow: "a\r\nb" becomes "a...".
    out = lineEnd < 0 ? m_text : m_text.Left(lineEnd) + "...";
}

void CTextFieldValue::FormatWithOptions(CString &out, CFieldRegister &, const CStringArray &options, int) const {
    out = m_text;
    if (options.IsEmpty() || options[0].CompareNoCase("filename") != 0)
        return;
    const int backslash = m_text.ReverseFind('\\');
    // A slash counts only when there is no backslash. With neither, ReverseFind gives -1 and
    // Mid(0) keeps the whole text; "C:\docs\a.txt" becomes "a.txt".
    out = m_text.Mid((backslash >= 0 ? backslash : m_text.ReverseFind('/')) + 1);
}

BOOL CTextFieldValue::IsMultilineField(const CFieldRegister &reg, int fieldId) {
    return reg.Schema().GetFieldKind(fieldId) != FieldKind::Pseudo &&
           (reg.Schema().FieldFlags(fieldId) & kMultilineField);
}

void CTextFieldValue::GetDefaultImportFormat(CString &out, CFieldRegister &) const { out = BuildImportOptions({}); }

void CTextFieldValue::DescribeImportFormat(CString &out, const char *format, CFieldRegister &reg) const {
    const CTextImportOptions options = ParseImportOptions(format ? format : "");
    out = GetTextCaseModeName(options.caseMode);
    // The same choice as in ParseText, so that an option without effect on this kind of field is
    // not mentioned.
    if (IsMultilineField(reg, m_fieldId)) {
        if (!options.split.IsEmpty())
            AppendWithComma(out, ("multiline split at " + options.split).View());
    } else if (!options.lookupFile.IsEmpty())
        AppendWithComma(out, ("lookup via " + options.lookupFile).View());
}

// Lines are trimmed and empty ones dropped; a line end in round brackets is none.
static CString SplitIntoLines(const CString &text, const CString &split) {
    CStringArray lines;
    SplitText(ReplaceAll(text.View(), split.View(), "\n").View(), lines, "\n", kTrimItems, -1, '(', ')');
    TrimStringArray(lines);
    return JoinStringArray(lines, "\n");
}

int CTextFieldValue::ParseText(CFieldRegister &reg, const char *text, const char *format, CFieldValueArray &out) const {
    out.DeleteAll();
    const CTextImportOptions options = ParseImportOptions(format ? format : "");
    // The case is changed first, so the split text and the entries of the lookup table are
    // compared with the converted letters.
    CString converted = ConvertTextCase(text ? text : "", options.caseMode);
    if (IsMultilineField(reg, m_fieldId)) {
        if (!options.split.IsEmpty())
            converted = SplitIntoLines(converted, options.split);
        // Needed with or without a split text: SplitIntoLines joins with a bare "\n", while the
        // field keeps CR LF.
        converted = ToCrLf(converted.View());
    } else if (!options.lookupFile.IsEmpty()) {
        // A text that the table doesn't have stays as it is.
        if (const CString *replacement = GetImportLookupTable(options.lookupFile).Lookup(converted))
            converted = *replacement;
    }
    auto value = std::make_unique<CTextFieldValue>(m_fieldId);
    // SetText would mark even an empty text as a value. The object is added in both cases, and
    // CCompositeFieldValue relies on finding it.
    if (!converted.IsEmpty())
        value->SetText(converted);
    out.Add(std::move(value));
    return out.GetSize();
}

void CTextFieldValue::GetXmlType(CString &out, CString &) const { out = "string"; }
void CTextFieldValue::GetXmlValue(CString &out, CString &) const { out = EscapeXmlText(m_text.View()); }
