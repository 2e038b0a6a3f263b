/*
 * Creates each font once per device context, in a cache that the context itself holds, and works
 * out from a table of character widths how far the ink of a text sticks out.
 */
#include "text/markup/markup_fonts.h"

#include "db/text/text_style.h"
#include "platform/window/drawing/dc.h"
#include "text/styles/style_font.h"

void CCharWidthTable::Fill(const CDC &dc) { dc.GetCharABCWidths(' ', 255, &m_widths[' ']); }

COverhang CCharWidthTable::GetOverhang(std::string_view text) const {
    std::int64_t pen = 0, lowest = 0, highest = 0;
    for (char character : text) {
        const ABC &width = m_widths[BYTE(character)];
        // A letter with A -2, B 10 and C -3 has ink from -2 to 8 and an advance of 5, so it
        // reaches out 2 to the left and 3 to the right.
        lowest = std::min(lowest, pen += width.abcA);
        highest = std::max(highest, pen += width.abcB);
        pen += width.abcC;
    }
    return {int(-lowest), int(std::max(highest, pen) - pen)};
}

const CMarkupFont &CMarkupFontCache::GetFont(CDC &dc, const CTextStyle &style) {
    if (!dc.m_attached)
        dc.m_attached = std::make_shared<CMarkupFontCache>();
    auto &fonts = static_cast<CMarkupFontCache &>(*dc.m_attached).m_fonts;
    const auto [place, isNew] = fonts.try_emplace({style.m_pointSize, style.m_emphasis.flags, style.m_fontName});
    // A map doesn't move its entries, so the reference stays good while others are added.
    CMarkupFont &entry = place->second;
    if (isNew) {
        CreateFont(style, &dc, entry.font, entry.metrics);
        const CFont *previous = dc.SelectObject(&entry.font);
        entry.widths.Fill(dc);
        dc.SelectObject(previous);
    }
    return entry;
}
