/*
 * Keeps a colour, an edit box showing it and the button behind that box in step.
 * DDX_ColourButtonCreate attaches both windows once, then DDX_Colour carries the value in and out
 * of the dialog. A click opens a CColourPopup, which answers through OnPopupSelect or
 * OnPopupClose.
 */
#include "ui/controls/looks/colour_button.h"

#include "core/terms/terms.h"
#include "core/texts/texts.h"
#include "persist/colours.h"
#include "platform/window/dialogs/data_exchange.h"
#include "platform/window/drawing/system_colours.h"
#include "ui/framework/windows/hint_tool_tip.h"

const CRuntimeClass CColourButton::kClass{"CColourButton", &CFieldButton::kClass};

constexpr int kPaletteCell = 26;

BOOL CColourButton::Attach(CHintToolTipCtrl *hints, const CString &hint, HWND window, CCustomColours *customColours,
                           const CString &topText) {
    if (!SubclassWindow(window))
        return FALSE;
    m_field.m_deselectOnFocus = TRUE;
    // The box must directly precede the button in window order. DDX_Colour relies on the same
    // order when it looks for the button after the box.
    if (const CWnd *edit = GetPreviousWindow())
        m_field.SubclassWindow(edit->m_hWnd);
    m_topText = topText;
    m_customColours = customColours;
    m_face.SetImage(kPaletteCell);

    CString editHint = hint;
    AppendWithSeparator(editHint, "Click the button on the right to change the ~colour~.", "\r\n\r\n");
    SetHintTexts(hints, TRUE, editHint, "Click this button to select a ~colour~.");
    return TRUE;
}

// The name must be legible on any colour.
static COLORREF GetContrastingColour(COLORREF colour) {
    // The weights add up to 1000, so the result stays within 0 to 255. Pure yellow gives 225 and
    // black text, pure blue gives 29 and white text.
    const int brightness = (299 * GetRValue(colour) + 587 * GetGValue(colour) + 114 * GetBValue(colour)) / 1000;
    return brightness < 128 ? RGB(255, 255, 255) : RGB(0, 0, 0);
}

void CColourButton::SetColour(COLORREF colour) {
    m_colour = colour;
    const bool automatic = colour == kAutomaticColour;
    m_field.SetBackgroundColour(automatic ? GetSysColor(COLOR_WINDOW) : colour);
    m_field.SetTextColour(automatic ? GetSysColor(COLOR_WINDOWTEXT) : GetContrastingColour(colour));
    // Without an attached box only the colour and the box's colours are kept; there is no window
    // to take the name.
    if (!m_field.m_hWnd)
        return;
    if (automatic)
        m_field.SetWindowText(m_topText.IsEmpty() ? CString("Default") : ExpandTerms(m_topText));
    else
        m_field.SetWindowText(GetColourName(colour));
}

BOOL CColourButton::OnClicked() {
    // Stays disabled while the popup is open, so a second one cannot be opened. Both popup answers
    // enable it again.
    Enable(FALSE);
    new CColourPopup(GetPopupOrigin(), GetPopupOriginAbove(), this, m_colour, m_customColours, m_topText);
    return TRUE;
}

void CColourButton::OnPopupSelect(WPARAM, LPARAM colour) {
    SetColour(COLORREF(colour));
    Enable(TRUE);
    // Runs after the new colour is set, so a handler can call GetColour. SetColour itself does not
    // call it, so loading a dialog does not count as a choice.
    if (m_onChosen)
        m_onChosen();
}

void DDX_ColourButtonCreate(CDataExchange *exchange, int editId, CColourButton &button, const CString &hint,
                            const CString &topText) {
    if (const HWND window = FindFreeFieldButton(exchange, editId, button))
        button.Attach(GetHints(exchange), hint, window, &g_customColours, topText);
}

void DDX_Colour(CDataExchange *exchange, int editId, COLORREF &colour) {
    const CWnd *edit = exchange->PrepareCtrl(editId);
    CColourButton *button = edit ? DynamicDownCast<CColourButton>(edit->GetNextWindow()) : nullptr;
    if (!button)
        return;
    if (exchange->m_bSaveAndValidate)
        colour = button->GetColour();
    else
        button->SetColour(colour);
}
