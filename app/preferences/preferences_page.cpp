/*
 * Lets preferences be edited as copies, so that the program's variables change only when a page is
 * applied. Taking a page copies the variables of its rows in the preference table, the exchange
 * methods move those copies to and from controls, and applying writes them back.
 * ExchangePreferences directs this: given a page it takes or applies that page's copies, and
 * without one it loads or saves the whole set.
 */
#include "app/preferences/preferences_page.h"

#include "core/program/messages.h"
#include "fields/plain/regional_defaults.h"
#include "platform/data/base/checked_cast.h"
#include "ui/framework/dialogs/decimal_exchange.h"
#include "ui/framework/dialogs/dialog_exchange.h"
#include "ui/framework/dialogs/text_limits.h"

#include <algorithm>

// Each copy is keyed by the address of its variable, so looking up a variable of another page
// throws.
void CPreferenceCopies::Take(EPreferencePage page) {
    m_values.clear();
    for (const CPreference &row : g_preferences)
        if (row.page == page)
            std::visit([&](auto *variable) { m_values[variable] = *variable; }, row.variable);
}

BOOL CPreferenceCopies::Apply() const {
    BOOL hasChanged = FALSE;
    for (const auto &copy : m_values)
        std::visit(
            [&]<class T>(T *variable) {
                const T &value = std::get<T>(copy.second);
                // The exchange hands back the old value: with 3 in the variable and 5 in the copy,
                // 3 != 5 marks a change.
                hasChanged |= std::exchange(*variable, value) != value;
            },
            copy.first);
    // Or-ed in, so that applying an unchanged page keeps a change noted earlier.
    g_bSettingsChanged |= hasChanged;
    return hasChanged;
}

void CPreferenceCopies::ExchangeNumber(CDataExchange *exchange, int id, int &variable) {
    const CPreference &row =
        *std::ranges::find(g_preferences, CPreference::Variable(&variable), &CPreference::variable);
    SetSpinRange(exchange->m_pDlgWnd, id, row.least, row.most);
    // The control works on a local number, which reaches the copy only after the range check.
    int number = (*this)[variable];
    DDX_Text(exchange, id, number);
    DDV_MinMaxInt(exchange, number, row.least, row.most);
    (*this)[variable] = number;
}

void CPreferenceCopies::ExchangeCheck(CDataExchange *exchange, int id, int &variable) {
    int isOn = (*this)[variable] != 0;
    DDX_Check(exchange, id, isOn);
    (*this)[variable] = isOn;
}

void CPreferenceCopies::ExchangeText(CDataExchange *exchange, int id, CString &variable) {
    DDX_TextLength(exchange, id, (*this)[variable], 0, kMostTextLength);
}

CPreferencesPage::CPreferencesPage(UINT templateId, EPreferencePage page) : CSettingsPage(templateId), m_page(page) {
    m_exchanger = ExchangePreferences;
}

static BOOL ApplyPage(CPreferenceCopies &copies) {
    // Asked before Apply, since afterwards variables and copies are equal. A variable of another
    // page never differs, so these questions suit every page.
    const bool isNewEnglish = copies.Differs(g_bAmericanEnglish), isNewCache = copies.Differs(g_nMaxCacheSize);
    const bool isNewFont = copies.Differs(g_nListFontHeight);
    const BOOL hasChanged = copies.Apply();
    if (isNewFont)
        InfoBox(nullptr, 0, "You will need to restart ~AppName~ in order for the new list font size to take effect.");
    if (isNewEnglish)
        InfoBox(nullptr, 0, "Please restart ~AppName~ for changes to the American English setting to take place.");
    if (isNewCache)
        InfoBox(nullptr, 0, "Please restart ~AppName~ for changes to the cache size setting to take place.");
    return hasChanged;
}

BOOL ExchangePreferences(CObject *holder, BOOL load) {
    auto *page = checked_cast<CPreferencesPage *>(holder);
    if (page && !load)
        return ApplyPage(page->m_copies);
    if (page) {
        page->m_copies.Take(page->m_page);
    } else if (load) {
        LoadPreferences();
        CheckFormatPreferences();
    } else {
        SavePreferences();
    }
    return FALSE;
}
