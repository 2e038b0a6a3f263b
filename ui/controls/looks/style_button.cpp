/*
 * Shows a description of a display style in the box before the button and lets the user change it
 * in a modal CStyleChooserSheet. DDX_StyleButtonCreate has to attach the button and hand over the
 * offer before DDX_Style can exchange the style.
 */
#include "ui/controls/looks/style_button.h"

#include "platform/data/resources/ids.h"
#include "platform/window/dialogs/data_exchange.h"
#include "ui/controls/looks/style_chooser_sheet.h"
#include "ui/framework/windows/hint_tool_tip.h"

const CRuntimeClass CStyleButton::kClass{"CStyleButton", &CFieldButton::kClass};

constexpr int kDownArrowCell = 31, kCustomCell = 32;

BOOL CStyleButton::Create(CHintToolTipCtrl *hints, const CString &hint, HWND window, const CStyleOffer &offer) {
    if (!SubclassWindow(window))
        return FALSE;
    m_offer = offer;
    m_face.m_imageSide = kRight;
    m_face.m_imageMargin = {4, 0};
    m_face.SetImage(kDownArrowCell);
    const CString box =
        hint.IsEmpty() ? CString("In this box you will see a description of the selected style.") : hint;
    SetHintTexts(hints, TRUE, box + "\r\n\r\nTo change the style, click the 'Change' button.",
                 "Click this button to change the selected style.");
    return TRUE;
}

void CStyleButton::SetStyle(const CDisplayStyle &style) {
    m_style = style;
    // Before Create there is no window, so the style is only stored. This also keeps the offer's
    // options, which Create supplies, from being used too early.
    CWnd *box = m_hWnd ? GetPreviousWindow() : nullptr;
    if (!box)
        return;
    const CString description = m_offer.options->Describe(m_style);
    box->SetWindowText(m_offer.expandLabel ? m_offer.expandLabel(description) : description);
}

void CStyleButton::ShowCustom(bool isCustom) {
    m_face.SetImage(isCustom ? kCustomCell : kDownArrowCell);
    Redraw();
    if (isCustom)
        GetPreviousWindow()->SetWindowText("Custom");
    else
        SetStyle(m_style);
}

BOOL CStyleButton::OnClicked() {
    // The sheet edits its own copy of the style, which is taken over only on OK; any other ending
    // leaves the button as it was.
    CStyleChooserSheet sheet(this, GetPopupOrigin(), GetPopupOriginAbove(), m_offer, m_style);
    if (sheet.DoModal() == IDOK)
        SetStyle(sheet.m_style);
    return TRUE;
}

void DDX_StyleButtonCreate(CDataExchange *exchange, int boxId, CStyleButton &button, const CString &hint,
                           const CStyleOffer &offer) {
    if (const HWND window = FindFreeFieldButton(exchange, boxId, button))
        button.Create(GetHints(exchange), hint, window, offer);
}

void DDX_Style(CDataExchange *exchange, int boxId, CDisplayStyle &style) {
    const CWnd *box = exchange->PrepareCtrl(boxId);
    // The button is looked up as the window after the box. If that is not an attached
    // CStyleButton, the caller's style stays untouched.
    CStyleButton *button = box ? DynamicDownCast<CStyleButton>(box->GetNextWindow()) : nullptr;
    if (!button)
        return;
    if (exchange->m_bSaveAndValidate)
        style = button->GetDisplayStyle();
    else
        button->SetStyle(style);
}
