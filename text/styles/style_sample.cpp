/*
 * Draws a caption in a given text style, centred in a rectangle. Both entry points lay the text
 * out for the size of the rectangle; the fitted one repeats this in smaller type while the result
 * is too wide.
 */
#include "text/styles/style_sample.h"

#include "core/texts/numbers.h"
#include "db/text/text_style.h"
#include "text/markup/markup_text.h"

namespace {

CMarkupText LayOutCentred(CDC *dc, CSize room, const CString &styleText, const CString &caption, COLORREF colour) {
    CNamedStringMap styles;
    styles.SetAt("Default", styleText);
    CMarkupText text;
    text.Layout(styles, dc, "{r" + ColourToText(colour) + "}" + caption, "Default",
                {.width = room.cx, .height = room.cy, .paragraphSpacing = 2, .flags = CMarkupText::kKeepLastLine});
    text.AlignLines(CMarkupText::kCentred);
    return text;
}

void DrawCentred(CDC *dc, const CRect &rect, const CMarkupText &text) {
    const CSize size = text.GetSize();
    // A text wider than the rectangle starts at its left edge, so that its beginning stays in
    // sight; one that is too high runs over equally at top and bottom.
    const CPoint corner(rect.left + std::max((rect.Width() - size.cx) / 2, 0),
                        rect.top + (rect.Height() - size.cy) / 2);
    text.Draw(dc, CRect(corner, size), rect, CMarkupText::kEllipsisWhenClipped);
}

} // namespace

void DrawStyleSample(CDC *dc, const CRect &rect, const CString &styleText, const CString &caption, COLORREF colour) {
    DrawCentred(dc, rect, LayOutCentred(dc, rect.Size(), styleText, caption, colour));
}

void DrawFittedCaption(CDC *dc, const CRect &rect, const CString &styleText, const CString &caption, COLORREF colour) {
    constexpr int kSmallestLegible = 7;
    CMarkupText text = LayOutCentred(dc, rect.Size(), styleText, caption, colour);
    // Shrinks a copy of the style point by point: 9 tries 8 and 7, and the layout at 7 is drawn
    // even if it is still too wide. A style of 7 points or less keeps its size.
    if (CTextStyle style; text.GetSize().cx > rect.Width() && style.SetText(styleText))
        while (text.GetSize().cx > rect.Width() && --style.m_pointSize >= kSmallestLegible)
            text = LayOutCentred(dc, rect.Size(), style.GetText(), caption, colour);
    DrawCentred(dc, rect, text);
}
