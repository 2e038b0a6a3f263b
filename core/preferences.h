#pragma once

#include "core/terms.h"

#include <climits>
#include <variant>

// The general preferences. Each is a variable here and a row below, which gives the variable its default when the
// program starts; loading and saving walk the table.

inline int g_nMeasurementUnits; // inches, millimetres, centimetres, points

struct CPreference {
    const char *name; // below the key "Preferences"
    // Its type is the kind; a colour is stored as the text of its number.
    std::variant<int *, COLORREF *, CString *> variable;
    std::variant<int, COLORREF, CString> initial;
    int least, most; // of a number; what is stored beyond is brought to the nearer end

    CPreference(const char *name, int &variable, int initial, int least = INT_MIN, int most = INT_MAX)
        : name(name), variable(&variable), initial(initial), least(least), most(most) {
        variable = initial;
    }
    CPreference(const char *name, COLORREF &variable, COLORREF initial)
        : name(name), variable(&variable), initial(initial), least(0), most(0) {
        variable = initial;
    }
    CPreference(const char *name, CString &variable, const char *initial)
        : name(name), variable(&variable), initial(CString(initial)), least(0), most(0) {
        variable = initial;
    }
};

inline CPreference g_preferences[] = {
    {"AmericanEnglish", g_bAmericanEnglish, FALSE},
    {"MeasurementUnits", g_nMeasurementUnits, 0, 0, 3},
};

// A default that depends on the country, the program's folder and the like; set before loading.
void SetPreferenceDefault(const void *variable, std::variant<int, COLORREF, CString> initial);
// A value that is missing or unreadable becomes the default.
void LoadPreferences();
BOOL SavePreferences();
