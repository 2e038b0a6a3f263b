/*
 * Paints a button as its caption on a plain face, with an optional sunken frame and focus
 * rectangle, and can turn a click into a message to a chosen window. The setters store what
 * DrawItem reads later, and most of them redraw at once. DrawItem prepares the font and colours,
 * then leaves the text to DrawCaption, which uses the hook in g_textSampleHost for samples.
 */
#include "ui/controls/looks/text_sample_button.h"

#include "platform/window/drawing/system_colours.h"
#include "ui/framework/drawing/shared_drawing.h"

#include <utility>

const CRuntimeClass CTextSampleButton::kClass{"CTextSampleButton", &CFieldButton::kClass};

// The format replaces the default whole; DT_VCENTER has an effect only together with
// DT_SINGLELINE.
void CTextSampleButton::SetPlainText(UINT format) {
    m_plain = true;
    m_format = format;
    Redraw();
}

void CTextSampleButton::SetSampleStyle(const CString &styleText) {
    m_plain = false;
    m_styleText = styleText;
}

void CTextSampleButton::SetFramed(BOOL framed) {
    m_framed = framed;
    Redraw();
}

void CTextSampleButton::SetShowFocus(BOOL showFocus) {
    m_showFocus = showFocus;
    Redraw();
}

void CTextSampleButton::SetColours(COLORREF enabled, COLORREF disabled) {
    SetEnabledColour(enabled, TRUE);
    SetDisabledColour(disabled, TRUE);
}

void CTextSampleButton::SetEnabledColour(COLORREF colour, BOOL redraw) {
    ChangeColour(m_enabledColour, colour, redraw);
}

void CTextSampleButton::SetDisabledColour(COLORREF colour, BOOL redraw) {
    ChangeColour(m_disabledColour, colour, redraw);
}

// The colour is stored in any case; a redraw follows only if it differs from the old one and the
// caller wants it.
void CTextSampleButton::ChangeColour(COLORREF &own, COLORREF colour, BOOL redraw) {
    if (std::exchange(own, colour) != colour && redraw)
        Redraw();
}

// The automatic colour is looked up at each drawing, so it follows the system colours.
COLORREF CTextSampleButton::GetCaptionColour() const {
    const bool enabled = IsWindowEnabled();
    const COLORREF own = enabled ? m_enabledColour : m_disabledColour;
    return own != kAutomaticColour ? own : GetSysColor(enabled ? COLOR_BTNTEXT : COLOR_3DSHADOW);
}

// Without a hook, a sample too is drawn plainly, in m_format. DrawText gets a copy of the
// rectangle, as it may write to it.
void CTextSampleButton::DrawCaption(CDC &dc, const CRect &rect) const {
    if (CRect room = rect; m_plain || !g_textSampleHost.draw)
        dc.DrawText(GetWindowText(), &room, m_format);
    else
        g_textSampleHost.draw(&dc, rect, m_styleText, GetWindowText(), GetCaptionColour());
}

BOOL CTextSampleButton::DrawItem(DRAWITEMSTRUCT *item) {
    CDC &dc = *item->dc;
    const CFont *font = GetParent() ? GetParent()->GetFont() : nullptr;
    // Without a parent's font the current one is selected again, so that there is one to put back
    // at the end in either case.
    const CFont *before = dc.SelectObject(font ? font : dc.GetCurrentFont());

    CRect rect = item->rcItem;
    // An index of a system colour, not a colour itself. A disabled button ignores m_enabledFace.
    const int face = IsWindowEnabled() ? m_enabledFace : COLOR_3DFACE;
    dc.FillRect(rect, GetSharedBrush(face));
    if (m_framed) {
        dc.Draw3dRect(rect, GetSysColor(COLOR_3DSHADOW), GetSysColor(COLOR_3DHILIGHT));
        rect.DeflateRect(2, 2);
    }
    // Set before DrawCaption, because plain text takes its colours from the device context.
    dc.SetTextColor(GetCaptionColour());
    dc.SetBkColor(GetSysColor(face));
    DrawCaption(dc, rect);

    if (m_showFocus && item->itemState & ODS_FOCUS) {
        rect.DeflateRect(1, 1);
        dc.DrawFocusRect(rect);
    }
    dc.SelectObject(before);
    return TRUE;
}

// Sending waits until the message has been handled, posting doesn't. After either, nothing of the
// button is touched.
BOOL CTextSampleButton::OnClicked() {
    if (!m_clickWindow)
        return CFieldButton::OnClicked();
    if (m_postClick)
        ::PostMessage(m_clickWindow, m_clickMessage, m_clickWParam, m_clickLParam);
    else
        ::SendMessage(m_clickWindow, m_clickMessage, m_clickWParam, m_clickLParam);
    return TRUE;
}
