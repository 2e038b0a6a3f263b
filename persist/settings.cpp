#include "persist/settings.h"

#include "core/program/messages.h"
#include "platform/data/system/settings_store.h"

BOOL g_bSettingsChanged = FALSE;

namespace {

struct Exchangers {
    std::vector<SettingsExchanger> all;
    std::size_t loaded = 0;
};
Exchangers &Registered() {
    static Exchangers exchangers;
    return exchangers;
}

template <class T> bool IsSame(const T &a, const T &b) { return a == b; }
bool IsSame(const CStringIntMap &a, const CStringIntMap &b) { return StringToValueMapsEqual(a, b); }

template <class T> BOOL Update(T &setting, const T &value, BOOL mark) {
    if (IsSame(setting, value))
        return FALSE;
    setting = value;
    g_bSettingsChanged = g_bSettingsChanged || mark;
    return TRUE;
}

template <class T, class Read, class Write>
void Exchange(BOOL *changed, BOOL load, const char *entry, T &setting, T *copy, Read read, Write write) {
    if (!copy)
        load ? read() : write();
    else if (load)
        *copy = setting;
    else if (Update(setting, *copy, entry != nullptr) && changed)
        *changed = TRUE;
}

} // namespace

void RegisterSettingsExchanger(SettingsExchanger exchanger) { Registered().all.push_back(exchanger); }

void ExchangeAllSettings(BOOL load) {
    Exchangers &exchangers = Registered();
    for (std::size_t i = load ? exchangers.loaded : 0; i < exchangers.all.size(); ++i)
        exchangers.all[i](nullptr, load);
    if (load)
        exchangers.loaded = exchangers.all.size();
}

BOOL SaveChangedSettings(BOOL prompt) {
    if (!g_bSettingsChanged)
        return TRUE;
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

void ExchangeProfileInt(BOOL *changed, BOOL load, const char *section, const char *entry, int initial, int &setting,
                        int *copy) {
    Exchange(
        changed, load, entry, setting, copy, [&] { setting = GetProfileInt(section, entry, initial); },
        [&] { WriteProfileInt(section, entry, setting); });
}

void ExchangeProfileIntText(BOOL *changed, BOOL load, const char *section, const char *entry, int initial, int &setting,
                            int *copy) {
    Exchange(
        changed, load, entry, setting, copy, [&] { setting = GetProfileIntText(section, entry, initial); },
        [&] { WriteProfileIntText(section, entry, setting); });
}

void ExchangeProfileString(BOOL *changed, BOOL load, const char *section, const char *entry, const CString &initial,
                           CString &setting, CString *copy) {
    Exchange(
        changed, load, entry, setting, copy, [&] { setting = GetProfileString(section, entry, initial); },
        [&] { WriteProfileString(section, entry, setting); });
}

void ExchangeProfileStringList(BOOL *changed, BOOL load, const char *section, const char *entry,
                               const CStringArray *initial, CStringArray &setting, CStringArray *copy,
                               TextTransform storing, TextTransform loading) {
    Exchange(
        changed, load, entry, setting, copy, [&] { GetProfileStringList(section, entry, initial, setting, loading); },
        [&] { WriteProfileStringList(section, entry, setting, storing); });
}

void ExchangeProfileStringIntMap(BOOL *changed, BOOL load, const char *section, const char *entry,
                                 const CStringIntMap *initial, CStringIntMap &setting, CStringIntMap *copy) {
    Exchange(
        changed, load, entry, setting, copy, [&] { GetProfileStringMap(section, entry, initial, setting); },
        [&] { WriteProfileStringMap(section, entry, setting); });
}
