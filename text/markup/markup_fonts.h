#pragma once

#include "platform/data/objects/object.h"
#include "platform/window/drawing/tools.h"

#include <map>
#include <tuple>

class CTextStyle;

// How far ink reaches beyond the advance of a text.
struct COverhang {
    int left = 0, right = 0;
};

class CCharWidthTable {
public:
    void Fill(const CDC &dc); // for its selected font
    COverhang GetOverhang(std::string_view text) const;

private:
    std::array<ABC, 256> m_widths{};
};

// A font as one device measures it.
struct CMarkupFont {
    CFont font;
    TEXTMETRIC metrics;
    CCharWidthTable widths;
};

// The fonts of all texts that are laid out on one device context; it lives as long as that.
class CMarkupFontCache : public CObject {
public:
    static const CMarkupFont &GetFont(CDC &dc, const CTextStyle &style);

private:
    std::map<std::tuple<int, WORD, CString>, CMarkupFont> m_fonts; // by size, emphasis and name
};
