/*
 * Shows the logo settings on a property page and carries them to and from the box. The page gets a
 * copy of the box's settings, its controls change only that copy, and applying takes it back if it
 * differs.
 */
#include "forms/kinds/logo_page.h"

#include "core/program/preferences.h"
#include "pictures/preview/picture_file_edit.h"
#include "platform/window/core/message_map.h"
#include "ui/framework/dialogs/dialog_exchange.h"

enum : int { kUseDefault = 39851, kUseOtherPicture, kPath, kUseCustom };

const CMessageMap CLogoPage::messageMap{
    &CBoxPropertyPage::messageMap,
    {
        on::Control<&CLogoPage::EnableControls>(BN_CLICKED, kUseDefault, kUseCustom),
    }};

void CLogoPage::DoDataExchange(CDataExchange *exchange) {
    // The mode comes first because ExchangePath depends on it.
    DDX_RadioOffset(CLogoSettings::kDefaultLogo, CLogoSettings::kCustomLogo, exchange, kUseDefault, m_logo.m_mode);
    m_customText.DoDataExchange(exchange, m_logo.m_customText, GetDocument());
    ExchangePath(exchange);
    EnableControls();
}

void CLogoPage::ExchangePath(CDataExchange *exchange) {
    DDX_Control(exchange, kPath, m_path);
    DDX_FileEditCreate(exchange, kPath, m_pathButton,
                       "This is the name of a picture file that is to be used as the logo.", kPictureFiles,
                       {.title = "Logo Picture", .initialFolder = g_strDefaultPictureFolder});
    // The file has to exist only when the other picture is chosen, so an old path does not hold up
    // the other modes.
    DDX_PicturePath(exchange, kPath, m_logo.m_picturePath,
                    m_logo.m_mode == CLogoSettings::kOtherPicture ? kMustExist | kIsFile : UINT(kIsFile));
}

void CLogoPage::EnableControls() {
    m_pathButton.Enable(IsDlgButtonChecked(kUseOtherPicture));
    m_customText.Enable(IsDlgButtonChecked(kUseCustom));
}

void CLogoBox::AddPropertyPages(CBoxPropertySheet &sheet) {
    CContentBox::AddPropertyPages(sheet);
    sheet.AddBoxPage<CLogoPage>().m_logo = m_logo;
}

BOOL CLogoBox::ApplyPropertyPages(CBoxPropertySheet &sheet) {
    const BOOL changed = CContentBox::ApplyPropertyPages(sheet);
    // TakeIfChanged stands before the ||, so the logo is taken even when the base class has
    // already reported a change.
    return TakeIfChanged(m_logo, sheet.GetBoxPage<CLogoPage>().m_logo) || changed;
}
