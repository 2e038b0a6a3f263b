/*
 * Fills a drop-down list with one described example per offered format and carries the choice
 * between the list and the caller's string. Both functions share a template that turns the string
 * into a position, exchanges the position and turns it back.
 */
#include "fields/entry/format_combos.h"

#include "fields/plain/currency_text.h"
#include "fields/plain/date.h"
#include "fields/plain/date_formats.h"
#include "fields/plain/money.h"
#include "ui/controls/choices/choice_exchange.h"

#include <algorithm>

template <class Describe>
static void ExchangeFormat(CDataExchange *exchange, int id, CString &format, const CStringArray &formats,
                           Describe describe) {
    CStringArray lines;
    for (const CString &each : formats)
        lines.Add(describe(each));
    const auto found = std::ranges::find(formats, format);
    int place = found != formats.end() ? int(found - formats.begin()) : 0;
    DDX_ComboIndexRange(0, formats.GetUpperBound(), exchange, id, place, lines);
    // Runs in both directions, so merely showing the dialog already replaces a format that is not
    // offered by formats[0]. The list must therefore hold at least one format.
    format = formats[place];
}

void DDX_DateFormatCombo(CDataExchange *exchange, int id, CString &format, const CDateFormatList &formats) {
    ExchangeFormat(exchange, id, format, formats.formats,
                   [&](const CString &each) { return DescribeDateFormat(each, formats, CDate::Today()); });
}

void DDX_CurrencyFormatCombo(CDataExchange *exchange, int id, CString &pattern, const CStringArray &patterns) {
    ExchangeFormat(exchange, id, pattern, patterns, [](const CString &each) {
        return GetCurrencyPatternDisplay(each) + ", e.g. " + CCurrency(CMoney(1234567, 89, false)).Format(each, each);
    });
}
