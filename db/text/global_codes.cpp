/*
 * Looks up a field code by name, ignoring case, in a table of functions and returns the text it
 * stands for at this moment. The options and purpose of the call travel to the chosen function in
 * a CRequest, which the two date codes alone make use of.
 */
#include "db/text/global_codes.h"

#include "core/program/preferences.h"
#include "core/program/user_name.h"
#include "core/texts/numbers.h"
#include "fields/base/field_value.h"
#include "fields/date/date_field_value.h"
#include "platform/data/system/system.h"

namespace {

struct CRequest {
    // Held by reference, so a request must not outlive the call that made it.
    const CStringArray &options;
    int purpose;

    CString Format(const CDate &date) const {
        // For an export the options have no effect.
        return purpose == CFieldValue::ExportText ? date.Format(g_strExportDateFormat)
                                                  : FormatOutputDate(date, options);
    }
};

CString FormatTime(const CRequest &) {
    const CLocalTime now = GetLocalTime();
    return FormatIntText(now.hour, 2) + ":" + FormatIntText(now.minute, 2);
}

CString FormatPrintDate(const CRequest &request) {
    // The asterisks stand in while no printing date is set.
    return CurrentPrintingDate.IsEmpty() ? CString("***") : request.Format(CurrentPrintingDate);
}

CString GetLogo(const CRequest &) {
    // A path is wrapped as a p tag, while a text goes in as it stands.
    return g_bDefaultLogoIsPath ? "{p" + g_strDefaultLogoPath + "}" : g_strDefaultLogoText;
}

constexpr struct {
    const char *name;
    // A plain function pointer: a lambda here can't capture, so what it needs must be in the
    // request or global.
    CString (*resolve)(const CRequest &request);
} kCodes[] = {
    {"Date", [](const CRequest &request) { return request.Format(CDate::Today()); }},
    {"PrintDate", FormatPrintDate},
    {"Time", FormatTime},
    {"CurrencySymbol", [](const CRequest &) { return g_strCurrencySymbol; }},
    {"Logo", GetLogo},
    {"LogoText", [](const CRequest &) { return g_strDefaultLogoText; }},
    {"LogoPath", [](const CRequest &) { return g_strDefaultLogoPath; }},
    {"UserName", [](const CRequest &) { return GetUserFullName(); }},
};

} // namespace

CString ResolveGlobalFieldCode(const CString &name, const CStringArray &options, int purpose) {
    for (const auto &code : kCodes)
        if (name.CompareNoCase(code.name) == 0)
            return code.resolve({options, purpose});
    return {};
}

CString MakeFieldCode(const CString &name) { return "<" + name + ">"; }
