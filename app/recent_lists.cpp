/*
 * Copies what is remembered of one database between an object and its registry key. One function
 * serves both directions, with load choosing, and the base class exchanges its own values first.
 * Lists travel as text and dates as a number, each through a helper that converts both ways.
 */
#include "app/recent_lists.h"

#include "db/record_numbers.h"

namespace {

// In the order of CRecentLists::Options; the assertion below checks only the count.
constexpr const char *kOptionNames[] = {"MRUImportDatabaseOptions",  "MRUExportOPSXData",
                                        "MRUImportOPSXData",         "MRUImportCP4Options",
                                        "MRUImportGedcomOptions",    "MRUImportKCBSDatabaseOptions",
                                        "MRUImportKCBSUpdateOptions"};
static_assert(std::size(kOptionNames) == CRecentLists::kOptions);

// A text that FromText refuses leaves an empty list, not a half-filled one.
void ExchangeList(BOOL &success, CRegistryKey &key, BOOL load, const char *name, CRecentList &list) {
    CString text = list.ToText();
    ExchangeRegString(success, !load, key, name, text, {});
    if (!load)
        return;
    list.Reset();
    if (!list.FromText(text))
        list.Reset();
}

// Packs the date into decimal digits: 19 November 1981 becomes 19811119, and loading takes 1981,
// 11 and 19 apart again. Zero or less gives an empty date.
void ExchangeDate(BOOL &success, CRegistryKey &key, BOOL load, const char *name, CDate &date) {
    int number = date.m_year * 10000 + date.m_month * 100 + date.m_day;
    ExchangeRegDWord(success, !load, key, name, number, 0);
    if (load)
        date = number > 0 ? MakeStoredDate(number / 10000, number / 100 % 100, number % 100) : CDate();
}

} // namespace

void CRecentLists::Reset() {
    CDocSettings::Reset();
    m_activeRegister = kAnimalRegister;
    m_emailAddresses.Reset();
    m_webSites.Reset();
    m_lastBackup.Clear();
    m_options.fill({});
}

void CRecentLists::Exchange(CRegistryKey &key, BOOL load) {
    CDocSettings::Exchange(key, load);
    BOOL success = TRUE;
    ExchangeRegDWordInRange(success, !load, key, "MRU_Reg", m_activeRegister, kAnimalRegister, kContactRegister,
                            kAnimalRegister);
    ExchangeList(success, key, load, "MRUEmailAddressesNew", m_emailAddresses);
    ExchangeList(success, key, load, "MRUWebSitesNew", m_webSites);
    ExchangeDate(success, key, load, "DateLastBackup", m_lastBackup);
    for (int i = 0; i < kOptions; ++i)
        ExchangeRegString(success, !load, key, kOptionNames[i], m_options[i], {});
}
