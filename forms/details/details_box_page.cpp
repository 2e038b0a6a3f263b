/*
 * Lets the user change the options of a details box on a property page: the style, or texts of
 * their own. The page edits a copy, which AddPropertyPages hands in and ApplyPropertyPages takes
 * back if it differs. While the page is open, the style button holds the chosen style, so handlers
 * fetch it from there before they use it, and UpdateControls sets the controls from m_options
 * again.
 */
#include "forms/details/details_box_page.h"

#include "core/program/messages.h"
#include "forms/areas/custom_text_dlg.h"
#include "platform/window/core/message_map.h"
#include "platform/window/dialogs/data_exchange.h"
#include "text/details/details_offer.h"
#include "ui/framework/windows/window_functions.h"

static constexpr UINT kSource = 457;
enum : int { kUseCustomStyle = 39172, kReset, kDescription };

BOOL CCustomTextEdit::OnClicked() {
    if (!m_options.m_useCustomText)
        return CStyleButton::OnClicked();
    // Asks again until there is some text or the user cancels. Each round starts from the stored
    // texts, so an entry that is all empty is dropped, and cancelling leaves the options as they
    // were.
    while (true) {
        CCustomTextDlg dialog(m_document, FindOwningDialog(this));
        dialog.m_areas = m_options.m_customText;
        if (dialog.DoModal() != IDOK)
            return TRUE;
        if (!dialog.m_areas.AllEmpty()) {
            m_options.m_customText = dialog.m_areas;
            return TRUE;
        }
        WarningBox(nullptr, 0, "You have not entered any custom data.\n\nThis does not make sense!");
    }
}

const CMessageMap CDetailsBoxPage::messageMap{&CBoxPropertyPage::messageMap,
                                              {
                                                  on::Command<&CDetailsBoxPage::OnUseCustomStyle>(kUseCustomStyle),
                                                  on::Command<&CDetailsBoxPage::ResetStyle>(kReset),
                                              }};

CDetailsBoxPage::CDetailsBoxPage(CBoxPropertySheet &sheet) : CBoxPropertyPage(kSource, sheet) {
    m_descriptionBox.SetPlainText(DT_WORDBREAK | DT_NOPREFIX | DT_END_ELLIPSIS);
    m_descriptionBox.SetFramed(FALSE);
}

void CDetailsBoxPage::DoDataExchange(CDataExchange *exchange) {
    DDX_Control(exchange, kDescription, m_descriptionBox);
    DDX_StyleButtonCreate(exchange, kDescription, m_styleButton,
                          "These are the details that are shown in the main 'details' box.",
                          MakeDetailsOffer(GetDetailsStyleOptions(), GetRegister(), m_options.m_kind != kNoDetails));
    // Only the style has to be fetched on saving: the custom flag and the custom texts are written
    // to m_options while the user works.
    if (exchange->m_bSaveAndValidate)
        DDX_Style(exchange, kDescription, m_options.m_displayStyle);
    else
        UpdateControls();
}

void CDetailsBoxPage::UpdateControls() {
    const bool isCustom = m_options.m_useCustomText;
    m_styleButton.SetStyle(m_options.m_displayStyle);
    m_styleButton.ShowCustom(isCustom);
    CheckDlgButton(kUseCustomStyle, isCustom);
}

// The user's own texts begin as those that the box shows.
void CDetailsBoxPage::OnUseCustomStyle() {
    // Comes first, because the texts below are made from this style and UpdateControls sets the
    // button from m_options; a style just chosen on the button would be lost otherwise.
    m_options.m_displayStyle = m_styleButton.GetDisplayStyle();
    m_options.m_useCustomText = IsDlgButtonChecked(kUseCustomStyle);
    if (m_options.m_useCustomText)
        MakeDetailsTextAreas(m_options.m_customText, m_options.m_kind, m_options.m_displayStyle);
    UpdateControls();
}

void CDetailsBoxPage::ResetStyle() {
    m_options.m_useCustomText = FALSE;
    MakeDefaultDetailsStyle(m_options.m_kind, DefaultBreedVarietyFlags(), m_options.m_displayStyle);
    UpdateControls();
}

void CDetailsBox::AddPropertyPages(CBoxPropertySheet &sheet) {
    CContentBox::AddPropertyPages(sheet);
    sheet.AddBoxPage<CDetailsBoxPage>().m_options = m_options;
}

BOOL CDetailsBox::ApplyPropertyPages(CBoxPropertySheet &sheet) {
    const BOOL changed = CContentBox::ApplyPropertyPages(sheet);
    // TakeIfChanged stands on the left so that it runs in any case. After "changed ||" it would be
    // skipped whenever the base pages had changed, and the new options would be lost.
    return TakeIfChanged(m_options, sheet.GetBoxPage<CDetailsBoxPage>().m_options) || changed;
}
