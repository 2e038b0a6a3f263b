/*
 * Wraps the modal run of dialogs and sheets in an exchange of settings: loaded before the window
 * opens, applied only when the answer is IDOK. A sheet passes this on to those of its pages that
 * are settings pages.
 */
#include "ui/framework/dialogs/settings_dialog.h"

const CRuntimeClass CSettingsDlg::kClass{"CSettingsDlg", &CMyDialog::kClass};
const CRuntimeClass CSettingsPage::kClass{"CSettingsPage", &CMyPropertyPage::kClass};
const CRuntimeClass CSettingsSheet::kClass{"CSettingsSheet", &CMyPropertySheet::kClass};

int CSettingsDlg::DoModal() {
    ExchangeSettings(this, TRUE);
    const int result = CMyDialog::DoModal();
    if (result == IDOK)
        ExchangeSettings(this, FALSE);
    return result;
}

int CSettingsSheet::DoModal() {
    ExchangePages(TRUE);
    const int result = CMyPropertySheet::DoModal();
    if (result == IDOK)
        ExchangePages(FALSE);
    return result;
}

BOOL CSettingsSheet::ExchangePages(BOOL load) {
    BOOL changed = FALSE;
    // The results are joined with |=, so every settings page is exchanged even after one has
    // reported a change.
    for (int i = 0; i < GetPageCount(); ++i)
        if (auto *page = DynamicDownCast<CSettingsPage>(GetPage(i)))
            changed |= page->ExchangeSettings(page, load);
    return changed;
}
