/*
 * Turns an amount of money into text and back, and makes the sort orders, conditions and
 * replacements that work on it. Texts for display, typing, print and export go through
 * CCurrency::Format with a pair of patterns from the preferences. The canonical text is put
 * together here instead, and the XML value reuses it.
 */
#include "fields/money/currency_field_value.h"

#include "core/program/preferences.h"
#include "core/texts/numbers.h"
#include "fields/base/template_options.h"
#include "fields/money/currency_search.h"

BOOL CCurrencyFieldValue::HasSameContent(const CFieldValue &other) const {
    return m_value == checked_cast<const CCurrencyFieldValue &>(other).m_value;
}

int CCurrencyFieldValue::CompareContent(const CFieldValue &other, const CFieldCompareData &) const {
    return CompareTo(checked_cast<const CCurrencyFieldValue &>(other).m_value);
}

BOOL CCurrencyFieldValue::MatchesContent(const CFieldMatchData &condition) const {
    return checked_cast<const CCurrencyFieldMatchData &>(condition).IsMetBy(*this);
}

std::unique_ptr<CFieldCompareData> CCurrencyFieldValue::CreateCompareData(int fieldId, CFieldRegister &, BOOL) const {
    return std::make_unique<CCurrencyFieldCompareData>(fieldId);
}

std::unique_ptr<CFieldMatchData> CCurrencyFieldValue::CreateMatchData(int fieldId, CFieldRegister &, BOOL) const {
    auto condition = std::make_unique<CCurrencyFieldMatchData>(fieldId, CFieldMatchData::SpecificValue);
    condition->m_operand = CCurrency(CMoney());
    return condition;
}

std::unique_ptr<CFieldReplace> CCurrencyFieldValue::CreateReplace(int fieldId) const {
    auto rule = std::make_unique<CCurrencyFieldReplace>(fieldId, CCurrency(CMoney()));
    rule->SetFromValue(*this);
    return rule;
}

void CCurrencyFieldValue::FormatText(CString &out, CFieldRegister &) const {
    out = HasValue() ? m_value.Format(g_listCurrency.positive, g_listCurrency.negative) : CString();
}

void CCurrencyFieldValue::GetDefaultText(CString &out, CFieldRegister &) const {
    out = m_value.Format(g_dataEntryCurrency.positive, g_dataEntryCurrency.negative);
}

void CCurrencyFieldValue::FormatWithOptions(CString &out, CFieldRegister &, const CStringArray &options,
                                            int flags) const {
    // The flags are compared as a whole, not as bits, so ExportText joined with another flag takes
    // the print branch.
    if (flags == ExportText) {
        out = m_value.Format(g_exportCurrency.positive, g_exportCurrency.negative);
        return;
    }
    // A copy, so the options change the patterns for this call and not the preferences.
    CCurrencyPatterns patterns = g_outputCurrency;
    ReadTemplateOption(options, "posfmt=", patterns.positive);
    ReadTemplateOption(options, "negfmt=", patterns.negative);
    out = m_value.Format(patterns.positive, patterns.negative);
}

// Other programs and later settings read it, so the user's symbols have no part in it.
void CCurrencyFieldValue::GetCanonicalText(CString &out) const {
    out.Empty();
    if (!m_value.m_hasValue)
        return;
    out = FormatIntText(m_value.m_amount.GetUnits());
    // Working from the right keeps the places still to come unshifted: 1234567 becomes "1234,567",
    // then "1,234,567". The test i > 0 keeps "123" from getting a comma in front.
    for (int i = out.GetLength() - 3; i > 0; i -= 3)
        out.Insert(i, ',');
    // The sign follows the grouping, for "-123" is four characters long and would become "-,123".
    if (m_value.m_amount.IsNegative())
        out.Insert(0, '-');
    out += "." + FormatIntText(m_value.m_amount.GetHundredths(), 2);
}

int CCurrencyFieldValue::ParseText(CFieldRegister &, const char *text, const char *, CFieldValueArray &out) const {
    out.DeleteAll();
    CCurrency currency;
    // Blank or null text is no failure: it parses to an empty currency and adds one value without
    // content. A result of 0 means that neither pattern fitted.
    if (!currency.Parse(text ? text : "", g_importTextCurrency.positive, g_importTextCurrency.negative))
        return 0;
    out.Add(std::make_unique<CCurrencyFieldValue>(m_fieldId, currency));
    return out.GetSize();
}

void CCurrencyFieldValue::GetXmlType(CString &out, CString &attributes) const {
    out = "currency";
    attributes = "format='%a.%b'";
}

void CCurrencyFieldValue::GetXmlValue(CString &out, CString &attributes) const {
    attributes = "format='%a.%b'";
    GetCanonicalText(out);
}
