#pragma once

#include "platform/data/base/geometry.h"
#include "platform/data/base/string.h"

class CDC;

// Where something stands in a rectangle, or beside something else. Stored with pictures, texts and forms.
enum EPlace : int {
    kCentre,
    kTop,
    kBottom,
    kRight,
    kLeft,
    kTopRight,
    kTopLeft,
    kBottomRight,
    kBottomLeft,
};

// An item larger than the room that the margins leave is cut to it. Margins count once, on the side where the item
// stands.
CRect AlignRectInRect(int width, int height, const RECT &rect, int marginX, int marginY, int place);

// How a picture of the shared strip and a caption share a rectangle: the face of buttons and of items in lists.
class CItemFace {
public:
    int m_imageAlignment = kCentre, m_captionAlignment = kCentre;
    int m_imageSide = kLeft; // of the caption; kCentre is the left too
    CSize m_imageMargin{0, 0}, m_captionMargin{8, 0};

    static constexpr int kNoImage = -1; // keeps its room
    // Cells of the strip; the second is shown while disabled, and greyed.
    void SetImage(int cell) { SetImage(cell, cell); }
    void SetImage(int cell, int disabledCell) { m_hasImage = true, m_cell = cell, m_disabledCell = disabledCell; }

    enum EFlags : UINT { disabled = 1, noPrefix = 2 };
    // In the font of the context, on the face colour (automatic: on what is there). The side of the image may have a
    // background of its own.
    void Draw(CDC *dc, CRect rect, CPoint offset, UINT flags, const CString &caption, COLORREF captionColour,
              COLORREF faceColour, COLORREF imageBackground = kAutomaticColour) const;

private:
    struct CAreas {
        CRect image, caption;
        CSize captionSize;
    };
    CAreas Divide(const CRect &rect, CSize image, CSize caption) const;
    CRect GetImageSide(CRect rect, const CRect &caption) const;

    bool m_hasImage = false;
    int m_cell = kNoImage, m_disabledCell = kNoImage;
};
