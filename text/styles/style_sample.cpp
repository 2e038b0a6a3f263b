#include "text/styles/style_sample.h"

#include "core/numbers.h"
#include "db/text/text_style.h"
#include "text/markup/markup_text.h"

void DrawStyleSample(CDC *dc, const CRect &rect, const CString &styleText, const CString &caption, COLORREF colour) {
    CNamedStringMap styles;
    styles.SetAt("Default", styleText);
    CMarkupText text;
    text.Layout(
        styles, dc, "{r" + ColourToText(colour) + "}" + caption, "Default",
        {.width = rect.Width(), .height = rect.Height(), .paragraphSpacing = 2, .flags = CMarkupText::kKeepLastLine});
    text.AlignLines(CMarkupText::kCentred);
    const CSize size = text.GetSize();
    const CPoint corner(rect.left + std::max((rect.Width() - size.cx) / 2, 0),
                        rect.top + (rect.Height() - size.cy) / 2);
    text.Draw(dc, CRect(corner, size), rect, CMarkupText::kEllipsisWhenClipped);
}
