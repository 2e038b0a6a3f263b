/*
 * Keeps the registered exchangers and supplies the steps they are made of.
 * ExchangeAllSettings(TRUE) lets them read their variables from the store; later changes go
 * through Update, which compares, stores and may raise g_bSettingsChanged. SaveChangedSettings
 * looks at that flag, runs the exchangers in the other direction and then saves the store. The
 * ExchangeProfile functions differ in how they read and write the store, while Exchange chooses
 * the direction for them.
 */
#include "persist/settings.h"

#include "core/program/messages.h"
#include "platform/data/system/settings_store.h"

BOOL g_bSettingsChanged = FALSE;

namespace {

struct Exchangers {
    std::vector<SettingsExchanger> all;
    std::size_t loaded = 0;
};
// Made at the first call, so an exchanger registered while another file's globals are being set up
// still finds the list.
Exchangers &Registered() {
    static Exchangers exchangers;
    return exchangers;
}

template <class T> bool IsSame(const T &a, const T &b) { return a == b; }
// For maps this exact match wins over the template above.
bool IsSame(const CStringIntMap &a, const CStringIntMap &b) { return StringToValueMapsEqual(a, b); }

// An equal value leaves the flag alone, and a FALSE mark does not take back a flag that an earlier
// change has raised.
template <class T> BOOL Update(T &setting, const T &value, BOOL mark) {
    if (IsSame(setting, value))
        return FALSE;
    setting = value;
    g_bSettingsChanged = g_bSettingsChanged || mark;
    return TRUE;
}

// With a copy, load means from setting to copy, and neither read nor write runs, so the store
// stays untouched. Without one, a value read from the store replaces the setting directly and
// marks nothing.
template <class T, class Read, class Write>
void Exchange(CProfileExchange &exchange, const char *entry, T &setting, T *copy, Read read, Write write) {
    if (!copy)
        exchange.load ? read() : write();
    else if (exchange.load)
        *copy = setting;
    else if (Update(setting, *copy, entry != nullptr))
        exchange.hasChanged = TRUE;
}

} // namespace

void RegisterSettingsExchanger(SettingsExchanger exchanger) { Registered().all.push_back(exchanger); }

void ExchangeAllSettings(BOOL load) {
    Exchangers &exchangers = Registered();
    // Loading starts behind those already loaded, so their variables are not overwritten from the
    // store: with 5 loaded and 7 registered, only indexes 5 and 6 run. Saving runs all 7.
    for (std::size_t i = load ? exchangers.loaded : 0; i < exchangers.all.size(); ++i)
        exchangers.all[i](nullptr, load);
    if (load)
        exchangers.loaded = exchangers.all.size();
}

BOOL SaveChangedSettings(BOOL prompt) {
    if (!g_bSettingsChanged)
        return TRUE;
    // Without a prompt the answer counts as yes. After a no the flag stays set, so the next call
    // asks again.
    const int answer = prompt ? AskYesNoCancel("PromptSaveSettings", 0,
                                               "Settings have been changed.\n\n"
                                               "Do you want to save the new settings permanently?")
                              : int(IDYES);
    if (answer == IDYES) {
        ExchangeAllSettings(FALSE);
        g_bSettingsChanged = !CSettingsStore::Get().Save();
    }
    return answer != IDCANCEL;
}

BOOL UpdateSettingInt(int &setting, int value, BOOL mark) { return Update(setting, value, mark); }
BOOL UpdateSettingString(CString &setting, const CString &text, BOOL mark) { return Update(setting, text, mark); }
BOOL UpdateSettingStringArray(CStringArray &setting, const CStringArray &texts, BOOL mark) {
    return Update(setting, texts, mark);
}
BOOL UpdateSettingStringIntMap(CStringIntMap &setting, const CStringIntMap &map, BOOL mark) {
    return Update(setting, map, mark);
}

void ExchangeProfileInt(CProfileExchange &exchange, const char *entry, int &setting, int initial, int *copy) {
    Exchange(
        exchange, entry, setting, copy, [&] { setting = GetProfileInt(exchange.section, entry, initial); },
        [&] { WriteProfileInt(exchange.section, entry, setting); });
}

void ExchangeProfileIntText(CProfileExchange &exchange, const char *entry, int &setting, int initial, int *copy) {
    Exchange(
        exchange, entry, setting, copy, [&] { setting = GetProfileIntText(exchange.section, entry, initial); },
        [&] { WriteProfileIntText(exchange.section, entry, setting); });
}

void ExchangeProfileString(CProfileExchange &exchange, const char *entry, CString &setting, const CString &initial,
                           CString *copy) {
    Exchange(
        exchange, entry, setting, copy, [&] { setting = GetProfileString(exchange.section, entry, initial); },
        [&] { WriteProfileString(exchange.section, entry, setting); });
}

void ExchangeProfileStringList(CProfileExchange &exchange, const char *entry, CStringArray &setting,
                               const CStringArray *initial, CStringArray *copy) {
    Exchange(
        exchange, entry, setting, copy,
        [&] { GetProfileStringList(exchange.section, entry, initial, setting, exchange.loading); },
        [&] { WriteProfileStringList(exchange.section, entry, setting, exchange.storing); });
}

void ExchangeProfileStringIntMap(CProfileExchange &exchange, const char *entry, CStringIntMap &setting,
                                 const CStringIntMap *initial, CStringIntMap *copy) {
    Exchange(
        exchange, entry, setting, copy, [&] { GetProfileStringMap(exchange.section, entry, initial, setting); },
        [&] { WriteProfileStringMap(exchange.section, entry, setting); });
}
