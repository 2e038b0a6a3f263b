#pragma once

#include "persist/profile.h"

// The program's settings are variables of the modules that use them. Each module has one exchanger, which moves all of
// them in one direction: between the variables and the store or, with a holder (a settings dialog or page), between the
// variables and the holder's copies. It returns TRUE when a variable has changed.
using SettingsExchanger = BOOL (*)(CObject *holder, BOOL load);

void RegisterSettingsExchanger(SettingsExchanger exchanger);
// Loading runs those that have not been loaded yet.
void ExchangeAllSettings(BOOL load);

// A setting has changed since the last save.
extern BOOL g_bSettingsChanged;
// FALSE = cancelled. When the store refuses, the flag stays set and the next save tries again.
BOOL SaveChangedSettings(BOOL prompt);

// Store a value that differs, and tell so. With mark, the change will be saved.
BOOL UpdateSettingInt(int &setting, int value, BOOL mark);
BOOL UpdateSettingString(CString &setting, const CString &text, BOOL mark);
BOOL UpdateSettingStringArray(CStringArray &setting, const CStringArray &texts, BOOL mark);
BOOL UpdateSettingStringIntMap(CStringIntMap &setting, const CStringIntMap &map, BOOL mark);

// The steps of an exchanger. Without a copy, between setting and store; with one, between setting and copy, where a
// null entry keeps a change from being marked.
struct CProfileExchange {
    BOOL load;
    const char *section;
    BOOL hasChanged = FALSE;                            // a setting took another value from its copy
    TextTransform storing = nullptr, loading = nullptr; // of lists
};
void ExchangeProfileInt(CProfileExchange &exchange, const char *entry, int &setting, int initial = 0,
                        int *copy = nullptr);
void ExchangeProfileIntText(CProfileExchange &exchange, const char *entry, int &setting, int initial = 0,
                            int *copy = nullptr);
void ExchangeProfileString(CProfileExchange &exchange, const char *entry, CString &setting, const CString &initial = {},
                           CString *copy = nullptr);
void ExchangeProfileStringList(CProfileExchange &exchange, const char *entry, CStringArray &setting,
                               const CStringArray *initial = nullptr, CStringArray *copy = nullptr);
void ExchangeProfileStringIntMap(CProfileExchange &exchange, const char *entry, CStringIntMap &setting,
                                 const CStringIntMap *initial = nullptr, CStringIntMap *copy = nullptr);
