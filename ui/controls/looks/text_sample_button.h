#pragma once

#include "platform/window/drawing/dc.h"
#include "platform/window/drawing/system_colours.h"
#include "ui/framework/windows/field_button.h"

#include <functional>

// A button that shows its caption in place of a face: plainly, or as a sample of a text style.
class CTextSampleButton : public CFieldButton {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    void SetPlainText(UINT format);                // DT_...
    void SetSampleStyle(const CString &styleText); // shown by the next Redraw
    void SetFramed(BOOL framed);
    void SetShowFocus(BOOL showFocus);
    void SetColours(COLORREF enabled, COLORREF disabled); // may be automatic
    void SetEnabledColour(COLORREF colour, BOOL redraw);
    void SetDisabledColour(COLORREF colour, BOOL redraw);
    int m_enabledFace = COLOR_3DFACE;

    // With a window, a click becomes this message in place of telling the dialog.
    HWND m_clickWindow;
    UINT m_clickMessage = 0;
    WPARAM m_clickWParam = 0;
    LPARAM m_clickLParam = 0;
    BOOL m_postClick = FALSE;

    BOOL DrawItem(DRAWITEMSTRUCT *item) override;

protected:
    BOOL OnClicked() override;
    virtual void DrawCaption(CDC &dc, const CRect &rect) const;
    COLORREF GetCaptionColour() const;

private:
    void ChangeColour(COLORREF &own, COLORREF colour, BOOL redraw);

    bool m_plain = true;
    UINT m_format = DT_CENTER | DT_VCENTER | DT_SINGLELINE | DT_NOPREFIX | DT_END_ELLIPSIS;
    CString m_styleText;
    BOOL m_framed = TRUE, m_showFocus = TRUE;
    COLORREF m_enabledColour = kAutomaticColour, m_disabledColour = kAutomaticColour;
};

// Draws a caption in a text style, centred and clipped to the rectangle. Unset, samples are drawn plainly.
struct CTextSampleHost {
    std::function<void(CDC *dc, const CRect &rect, const CString &styleText, const CString &caption, COLORREF colour)>
        draw;
};
inline CTextSampleHost g_textSampleHost;
