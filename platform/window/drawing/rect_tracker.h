#pragma once

#include "platform/data/base/geometry.h"

class CDC;

// The mark around something that is selected.
class CRectTracker {
public:
    enum EStyle : UINT { hatchedBorder = 4, resizeOutside = 0x10 };

    CRectTracker(const RECT &rect, UINT style) : m_rect(rect), m_nStyle(style) {}

    CRect GetTrueRect() const; // with the mark
    void Draw(CDC *dc) const;  // hatched in the context's text colour on its background colour

    CRect m_rect;
    UINT m_nStyle;
};
