/*
 * Turns a style into a GDI font for one device and reads that font's measures.
 */
#include "text/styles/style_font.h"

#include "db/text/text_style.h"
#include "platform/window/drawing/dc.h"

void CreateFont(const CTextStyle &style, CDC *dc, CFont &font, TEXTMETRIC &metrics, double scale) {
    constexpr double kLeastHeight = 4, kGreatestHeight = 10000, kPointsPerInch = 72;
    const double height = style.m_pointSize * scale * dc->GetDeviceCaps(LOGPIXELSY) / kPointsPerInch;
    const WORD flags = style.m_emphasis.flags;
    // A negative height means that of the characters themselves, without internal leading: 12
    // points at 96 dots per inch and scale 1 give -16.
    font.CreateFontIndirect({
        .lfHeight = -int(std::clamp(height, kLeastHeight, kGreatestHeight)),
        .lfWeight = flags & CTextEmphasis::Bold ? FW_BOLD : FW_NORMAL,
        .lfItalic = (flags & CTextEmphasis::Italic) != 0,
        .lfUnderline = (flags & CTextEmphasis::Underline) != 0,
        .lfFaceName = style.m_fontName,
    });
    // GetTextMetrics reads the selected font; putting the old one back leaves the caller free to
    // delete the new.
    const CFont *previous = dc->SelectObject(&font);
    dc->GetTextMetrics(&metrics);
    dc->SelectObject(previous);
}
