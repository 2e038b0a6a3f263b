#pragma once

#include "persist/settings.h"
#include "ui/framework/dialogs/my_dialog.h"
#include "ui/framework/dialogs/my_property_sheet.h"

// Dialogs, sheets and pages that edit settings. Each holds copies of those that it shows, and names the exchanger of
// their module, which fills the copies before the user sees them and applies them after OK.
class CSettingsExchanger {
public:
    virtual ~CSettingsExchanger() = default;
    virtual BOOL ExchangeSettings(CObject *holder, BOOL load) { return m_exchanger && m_exchanger(holder, load); }

    SettingsExchanger m_exchanger = nullptr;
};

class CSettingsDlg : public CMyDialog, public CSettingsExchanger {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    using CMyDialog::CMyDialog;

    int DoModal() override;
};

class CSettingsPage : public CMyPropertyPage, public CSettingsExchanger {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    using CMyPropertyPage::CMyPropertyPage;
};

class CSettingsSheet : public CMyPropertySheet {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    using CMyPropertySheet::CMyPropertySheet;

    int DoModal() override;
    virtual BOOL ExchangePages(BOOL load); // TRUE when a setting has changed
};
