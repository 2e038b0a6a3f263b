#pragma once

#include "core/program/preferences.h"
#include "ui/framework/dialogs/settings_dialog.h"

#include <map>

// The values of one page's preferences while they are edited, each found by its variable: `copies[g_nBackupCount]`.
class CPreferenceCopies {
public:
    void Take(EPreferencePage page);
    BOOL Apply() const; // TRUE when a preference has changed

    template <class T> T &operator[](T &variable) { return std::get<T>(m_values.at(&variable)); }
    template <class T> bool Differs(T &variable) {
        return m_values.contains(&variable) && (*this)[variable] != variable;
    }

    // The controls of a number, with its range on the arrows behind them, of a check box and of a text.
    void ExchangeNumber(CDataExchange *exchange, int id, int &variable);
    void ExchangeCheck(CDataExchange *exchange, int id, int &variable);
    void ExchangeText(CDataExchange *exchange, int id, CString &variable);

private:
    std::map<CPreference::Variable, CPreference::Value> m_values;
};

class CPreferencesPage : public CSettingsPage {
public:
    CPreferencesPage(UINT templateId, EPreferencePage page);

    const EPreferencePage m_page;
    CPreferenceCopies m_copies;
};

// The settings exchanger of all preferences; its holder is a CPreferencesPage.
BOOL ExchangePreferences(CObject *holder, BOOL load);
