/*
 * Moves the two common switches between the dialog and the caller's options, and offers a country
 * box that falls back on the default country.
 */
#include "exchange/import/driver/import_options_dlg.h"

#include "core/texts/postal_address.h"
#include "fields/plain/regional_defaults.h"
#include "platform/window/dialogs/data_exchange.h"

enum : int { kPromptToResolve = 39787, kRemoveDiacritics = 40446 };

void CImportOptionsDlg::DoDataExchange(CDataExchange *exchange) {
    CMyDialog::DoDataExchange(exchange);
    DDX_Check(exchange, kPromptToResolve, m_common.m_promptToResolve);
    DDX_Check(exchange, kRemoveDiacritics, m_common.m_removeDiacritics);
}

void DDX_DefaultCountry(CDataExchange *exchange, int id, CMyComboBox &combo, CString &country) {
    combo.m_defaultText = GetDefaultCountryName();
    DDX_Control(exchange, id, combo);
    // The exchange runs for loading and for saving, so the names are filled in only once.
    if (combo.Items().GetCount() == 0)
        combo.Items().Fill(GetCountryNames());
    DDX_ComboText(exchange, id, country, -1);
    // Only saving replaces an empty text; while loading, the country stays empty and the box has
    // its default text.
    if (exchange->m_bSaveAndValidate && country.IsEmpty())
        country = combo.m_defaultText;
}
