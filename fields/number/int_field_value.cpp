/*
 * Reads and writes whole numbers as plain digits and makes the sort order, condition and
 * replacement for them. Parsing accepts blank text as a value without a number, and SetNumber
 * settles which numbers count as none.
 */
#include "fields/number/int_field_value.h"

#include "core/texts/numbers.h"
#include "core/texts/texts.h"
#include "fields/number/int_search.h"
#include "platform/data/base/code_page.h"

#include <charconv>

int CIntFieldValue::CompareContent(const CFieldValue &other, const CFieldCompareData &) const {
    return CompareTo(other.GetNumber());
}

BOOL CIntFieldValue::MatchesContent(const CFieldMatchData &condition) const {
    return checked_cast<const CIntFieldMatchData &>(condition).IsMetBy(*this);
}

std::unique_ptr<CFieldCompareData> CIntFieldValue::CreateCompareData(int fieldId, CFieldRegister &, BOOL) const {
    return std::make_unique<CIntFieldCompareData>(fieldId);
}

std::unique_ptr<CFieldMatchData> CIntFieldValue::CreateMatchData(int fieldId, CFieldRegister &, BOOL) const {
    return std::make_unique<CIntFieldMatchData>(fieldId, CFieldMatchData::SpecificValue);
}

std::unique_ptr<CFieldReplace> CIntFieldValue::CreateReplace(int fieldId) const {
    auto rule = std::make_unique<CIntFieldReplace>(fieldId, 0);
    rule->SetFromValue(*this);
    return rule;
}

void CIntFieldValue::FormatText(CString &out, CFieldRegister &) const {
    out = HasValue() ? FormatIntText(m_value) : CString();
}

void CIntFieldValue::FormatWithOptions(CString &out, CFieldRegister &, const CStringArray &, int) const {
    GetCanonicalText(out);
}

void CIntFieldValue::GetCanonicalText(CString &out) const { out = FormatIntText(m_value); }

// The whole text must be one number.
int CIntFieldValue::ParseText(CFieldRegister &, const char *text, const char *, CFieldValueArray &out) const {
    out.DeleteAll();
    CString typed = text;
    // Blank text keeps this number, which SetNumber then marks as no value, so blank input still
    // adds one entry.
    int number = kNoNumber;
    if (TrimString(typed) > 0) {
        const char *first = typed.GetString(), *last = first + typed.GetLength();
        // std::from_chars takes a minus but no plus. Asking for a digit behind the plus keeps
        // "+-5" from being read as -5.
        if (first[0] == '+' && IsDigitChar(first[1]))
            ++first;
        const char *end = std::from_chars(first, last, number).ptr;
        // For "12a" the end falls short of last. Digits too many for an int are all passed over
        // but leave number at kNoNumber, so the range test refuses them.
        if (end != last || number <= -kNoNumber || number >= kNoNumber)
            return 0;
    }
    out.Add(std::make_unique<CIntFieldValue>(m_fieldId, number));
    return out.GetSize();
}

void CIntFieldValue::GetXmlType(CString &out, CString &) const { out = "int"; }
