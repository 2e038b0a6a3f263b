#pragma once

#include "platform/data/base/string.h"

// How a piece of text is set apart.
struct CTextEmphasis {
    enum Flags : WORD {
        Bold = 1,
        Italic = 2,
        Underline = 4,
        SmallCaps = 8,
        AllCaps = 0x10,
        Bigger = 0x20, // by one point
        FixedWidth = 0x40,
    };
    WORD flags = 0;
    COLORREF colour = kAutomaticColour;

    CString GetDisplayText() const;      // "Bold, Small Caps, Red"
    CString GetText() const;             // "Bold SmallCaps Red"; "Normal" for none
    void SetText(std::string_view text); // what it does not know is ignored
    CString GetMarkupPrefix() const;     // "{b+}{s+}{r#ff0000}"
    friend bool operator==(const CTextEmphasis &, const CTextEmphasis &) = default;
};
