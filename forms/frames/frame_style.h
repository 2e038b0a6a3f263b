#pragma once

#include "forms/storage/form_values.h"
#include "platform/data/base/geometry.h"

#include <array>

class CDC;

inline constexpr char kDefaultPictureStyle[] = "Solid";

// One of the lines that run side by side along every edge.
struct CFrameLine {
    CDecimal size = Inches(0);
    int tiling = 2; // 0 one piece, 1 whole pieces only, 2 tiled
    COLORREF colour = kAutomaticColour;
    CString pictureStyle = kDefaultPictureStyle; // picture_styles.h
    CSwitch stretch{TRUE};
    CDecimal magnification = Percent(100);
    int dpi = 72;
    CDecimal fade = Percent(0);
    CSwitch transparent{TRUE}; // white is not drawn

    friend bool operator==(const CFrameLine &, const CFrameLine &) = default;
};

struct CFrameCorner {
    CString pictureStyle = kDefaultPictureStyle;
    CDecimal size = Inches(0);
    COLORREF colour = kAutomaticColour;
    CDecimal gapX = Inches(0), gapY = Inches(0); // between it and the lines
    CDecimal padX = Inches(0), padY = Inches(0); // the least room of the sides that meet here, whatever its size
    CDecimal magnification = Percent(100);
    CDecimal fade = Percent(0);
    CSwitch transparent{TRUE};

    friend bool operator==(const CFrameCorner &, const CFrameCorner &) = default;
};

// The place of a corner (EPlace) as an index of CFrameStyle::m_corners; any other place is the top left.
int CornerFromPlacement(int placement);

// The decoration around a box or a page. With one edge only, it is a separator.
//
//   list text: "d" | "0" for no frame, "1" for the single line, or "2" and:
//              top | right | bottom | left | pad X | pad Y | nine lines | four corners, their fields as above
//   "c" lacks the second item, "b" also the transparent switches, "a" also magnification, DPI and fade
class CFrameStyle {
public:
    static constexpr int kLineCount = 9;

    void SetDefaults() { *this = CFrameStyle(); }
    void SetPlainFrame(const CDecimal &lineSize, const CDecimal &pad, COLORREF colour); // one line all around
    BOOL IsEqual(const CFrameStyle &other) const { return *this == other; }
    friend bool operator==(const CFrameStyle &, const CFrameStyle &) = default;

    CString ToText() const;
    BOOL FromText(const CString &text); // FALSE leaves what could be read

    // --- frame_drawing.cpp. The frame lies inside the outer rectangle; the insets are the room of its four sides.
    CRect GetInsets(CSize dotsPerInch) const;
    void Draw(CDC *dc, const CRect &outer, const CRect &clip, CResolution resolution) const;

    CSwitch m_top, m_right, m_bottom, m_left;
    CDecimal m_padX = Inches(0), m_padY = Inches(0); // kept free inside the lines
    std::array<CFrameLine, kLineCount> m_lines;      // the outermost first
    std::array<CFrameCorner, 4> m_corners;           // top left, top right, bottom left, bottom right
};

// What a frame with these insets leaves of a rectangle.
inline CRect InsideInsets(CRect rect, const CRect &insets) {
    rect.DeflateRect(insets.left, insets.top, insets.right, insets.bottom);
    return rect;
}
