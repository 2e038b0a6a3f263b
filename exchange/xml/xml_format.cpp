/*
 * Turns the texts of an exchange file into field values. A type comes from its word in the file
 * or, by default, from the fid; DecodeTypedValue then picks the decoder by that type and by the
 * class of the field to fill. Text fields take any known type, rewritten in the user's own output
 * formats, while other fields need the matching type.
 */
#include "exchange/xml/xml_format.h"

#include "core/program/preferences.h"
#include "core/texts/numbers.h"
#include "core/texts/texts.h"
#include "fields/boolean/boolean_field_value.h"
#include "fields/date/date_field_value.h"
#include "fields/money/currency_field_value.h"
#include "fields/number/int_field_value.h"
#include "fields/text/text_field_value.h"
#include "platform/data/base/checked_cast.h"
#include "platform/data/base/code_page.h"

#include <optional>

namespace {

// A row with one number covers just that fid, because last defaults to first. In a range the lower
// number comes first, also below zero, as in -202 to -201; otherwise no fid would match.
constexpr struct {
    OpsxType type;
    int first, last = first;
} kTypedFids[] = {
    {OpsxType::Date, 11, 19},     {OpsxType::Date, 102},     {OpsxType::Date, 104},     {OpsxType::Date, 219},
    {OpsxType::Date, 509},        {OpsxType::Date, 532},     {OpsxType::Date, 560},     {OpsxType::Date, 573},
    {OpsxType::Date, 601},        {OpsxType::Date, 604},     {OpsxType::Date, 610},     {OpsxType::Date, 616},
    {OpsxType::Date, -202, -201}, {OpsxType::Date, -115},    {OpsxType::Date, -113},    {OpsxType::Bool, 21, 29},
    {OpsxType::Bool, 502, 503},   {OpsxType::Bool, 505},     {OpsxType::Bool, 728},     {OpsxType::Bool, -229, -222},
    {OpsxType::Bool, -220, -209}, {OpsxType::Bool, -114},    {OpsxType::Bool, -112},    {OpsxType::Bool, -109, -106},
    {OpsxType::Currency, 31, 39}, {OpsxType::Currency, 611}, {OpsxType::Currency, 617}, {OpsxType::Int, 41, 49},
};

// "%a" stands for the whole units and "%b" for the hundredths; letters are the currency.
CString MakeCurrencyPattern(std::string_view format, const char *units) {
    // Only the first letter adds an S and further ones are dropped, so "EUR %a.%b" with units "X"
    // gives "S X.Y", and with "-X" it gives "S -X.Y".
    CString pattern;
    for (; !format.empty(); format.remove_prefix(1)) {
        if (format.starts_with("%a") || format.starts_with("%b")) {
            format.remove_prefix(1);
            pattern += format[0] == 'a' ? units : "Y";
        } else if (!IsLetterChar(format[0])) {
            pattern += format[0];
        } else if (pattern.Find('S') < 0) {
            pattern += 'S';
        }
    }
    return pattern;
}

// Files have "." and ",", whatever the user's own symbols are.
CCurrency DecodeCurrency(const CString &text, const CString &givenFormat) {
    const CString format = givenFormat.IsEmpty() ? "$%a.%b" : givenFormat;
    CCurrency amount;
    // Commas go first, since the user's own fractional symbol may be a comma: "1,234.50" becomes
    // "1234.50" and then "1234,50".
    amount.Parse(ReplaceChar(ReplaceChar(text, ',', ""), '.', g_strCurrencyFractionalSymbol),
                 MakeCurrencyPattern(format, "X"), MakeCurrencyPattern(format, "-X"));
    return amount;
}

CDate DecodeDate(const CString &text) {
    CDate date;
    // A failed parse returns a fresh date, not whatever the attempt left behind.
    return date.Parse(text, "yyyymmdd", TRUE) ? date : CDate();
}

std::optional<int> DecodeInt(const CString &text) {
    int number = 0;
    // A text without a digit is no number. Both limits are excluded because kNoNumber is what
    // marks an empty number field in DecodeTypedValue.
    const bool fits = ParseIntText(text, number) && text.FindOneOf("0123456789") >= 0 &&
                      number > -CFieldValue::kNoNumber && number < CFieldValue::kNoNumber;
    return fits ? std::optional(number) : std::nullopt;
}

std::optional<int> DecodeFlag(const CString &text) {
    int state = 0;
    // A third state, above TRUE, counts as unreadable, so callers get just FALSE or TRUE.
    return ParseTriState(text, state) && state <= TRUE ? std::optional(state) : std::nullopt;
}

// Numbers and flags that can't be read give an empty text, as does the type Unknown.
CString DecodeAsText(const CString &text, OpsxType type, const CString &currencyFormat) {
    switch (type) {
    case OpsxType::String:
        return text;
    case OpsxType::Date:
        return DecodeDate(text).Format(g_strOutputDateFormat);
    case OpsxType::Currency:
        return DecodeCurrency(text, currencyFormat).Format(g_outputCurrency.positive, g_outputCurrency.negative);
    case OpsxType::Int:
        return DecodeInt(text) ? FormatIntText(*DecodeInt(text)) : CString();
    case OpsxType::Bool:
        return DecodeFlag(text) ? TriStateName(*DecodeFlag(text)) : CString();
    case OpsxType::Unknown:
        break;
    }
    return {};
}

} // namespace

OpsxType ParseOpsxType(std::string_view word) {
    // The list must keep the order of OpsxType after Unknown: "date" has index 1 and becomes 2,
    // which is Date.
    return OpsxType(FindCommaListItem("string,date,bool,currency,int", word) + 1);
}

OpsxType DefaultOpsxType(int fid) {
    for (const auto &row : kTypedFids)
        if (fid >= row.first && fid <= row.last)
            return row.type;
    return OpsxType::String;
}

// The value must come in empty, because the result is simply whether it has one at the end. A type
// that doesn't match the field, or a flag that can't be read, leaves it untouched, so an old value
// would be reported as a success.
BOOL DecodeTypedValue(const CString &text, OpsxType type, const CString &currencyFormat, CFieldValue &value) {
    const FieldClass wanted = value.GetClass();
    if (wanted == FieldClass::Text)
        checked_cast<CTextFieldValue &>(value).SetTextOrNull(DecodeAsText(text, type, currencyFormat));
    else if (wanted == FieldClass::Date && type == OpsxType::Date)
        checked_cast<CDateFieldValue &>(value).SetDate(DecodeDate(text));
    else if (wanted == FieldClass::Currency && type == OpsxType::Currency)
        checked_cast<CCurrencyFieldValue &>(value).SetCurrency(DecodeCurrency(text, currencyFormat));
    else if (wanted == FieldClass::Int && type == OpsxType::Int)
        checked_cast<CIntFieldValue &>(value).SetNumber(DecodeInt(text).value_or(CFieldValue::kNoNumber));
    else if (wanted == FieldClass::Boolean && type == OpsxType::Bool && DecodeFlag(text))
        checked_cast<CBooleanFieldValue &>(value).SetFlag(*DecodeFlag(text));
    return value.HasValue();
}
