/*
 * Lays out and draws an image and a caption in one rectangle. Draw measures both with their
 * margins, Divide gives each an area of the rectangle, and AlignRectInRect then places each inside
 * its own area. Horizontal and vertical positions are worked out separately by the same span
 * functions, so a place such as kTopLeft is first taken apart into one end for each direction.
 */
#include "ui/framework/drawing/item_face.h"

#include "platform/window/drawing/dc.h"
#include "platform/window/drawing/picture_source.h"
#include "ui/framework/drawing/scaling.h"
#include "ui/framework/drawing/shared_drawing.h"

namespace {

// The two directions follow the same rules, so each is worked out alone.
enum class EEnd { middle, low, high };

// Places that name neither left nor right, such as kTop, count as the middle here; GetEndY does
// the same for kLeft and kRight.
constexpr EEnd GetEndX(int place) {
    switch (place) {
    case kLeft:
    case kTopLeft:
    case kBottomLeft:
        return EEnd::low;
    case kRight:
    case kTopRight:
    case kBottomRight:
        return EEnd::high;
    }
    return EEnd::middle;
}

constexpr EEnd GetEndY(int place) {
    switch (place) {
    case kTop:
    case kTopLeft:
    case kTopRight:
        return EEnd::low;
    case kBottom:
    case kBottomLeft:
    case kBottomRight:
        return EEnd::high;
    }
    return EEnd::middle;
}

struct CSpan {
    int from, to;
    int Length() const { return to - from; }
};

// In a room from 0 to 100 with a margin of 8, a length of 40 lies at 8 to 48 for low, at 52 to 92
// for high and at 34 to 74 for middle. The middle is that of the room after the margin, so it lies
// half a margin beyond the true one.
CSpan Align(int length, CSpan room, int margin, EEnd end) {
    const int available = room.Length() - margin;
    length = std::min(length, available);
    const int spare = std::max(0, available - length);
    const int from = end == EEnd::low    ? room.from + margin
                     : end == EEnd::high ? room.to - margin - length
                                         : room.from + margin + spare / 2;
    return {from, from + length};
}

struct CDivision {
    CSpan image, caption;
    int captionLength;
};

// Image and caption side by side. When both are centred they stay together in the middle.
CDivision Divide(CSpan room, int imageLength, int captionLength, EEnd side, bool centred) {
    // With nothing to separate in this direction, both keep the whole room and may overlap in it.
    CDivision result{room, room, captionLength};
    if (imageLength <= 0 || captionLength <= 0 || side == EEnd::middle)
        return result;
    if (side == EEnd::low)
        result.image.to = result.caption.from = room.from + imageLength;
    else
        result.image.from = result.caption.to = room.to - imageLength;
    result.captionLength = std::max(0, std::min(captionLength, result.caption.Length()));
    // Half of what the caption leaves over moves the pair inwards. In a room from 0 to 100, an
    // image of 20 on the low side and a caption of 40 give a half of 20: the image moves to 20 to
    // 40, the caption's area becomes 40 to 80, and equal space is left at both ends.
    const int half = (result.caption.Length() - result.captionLength) / 2;
    if (!centred || half <= 0)
        return result;
    result.caption.from += half;
    result.caption.to -= half;
    const int step = side == EEnd::low ? half : -half;
    result.image.from += step;
    result.image.to += step;
    return result;
}

} // namespace

CRect AlignRectInRect(int width, int height, const RECT &rect, int marginX, int marginY, int place) {
    const CSpan x = Align(width, {rect.left, rect.right}, marginX, GetEndX(place));
    const CSpan y = Align(height, {rect.top, rect.bottom}, marginY, GetEndY(place));
    return {x.from, y.from, x.to, y.to};
}

CItemFace::CAreas CItemFace::Divide(const CRect &rect, CSize image, CSize caption) const {
    // Only the horizontal direction turns kCentre into the left. Vertically it stays in the
    // middle, so the two are divided side by side and not one above the other. A corner divides
    // them in both directions.
    const EEnd sideX = GetEndX(m_imageSide == kCentre ? int(kLeft) : m_imageSide);
    const bool centredX = GetEndX(m_imageAlignment) == EEnd::middle && GetEndX(m_captionAlignment) == EEnd::middle;
    const bool centredY = GetEndY(m_imageAlignment) == EEnd::middle && GetEndY(m_captionAlignment) == EEnd::middle;
    const CDivision x = ::Divide({rect.left, rect.right}, image.cx, caption.cx, sideX, centredX);
    const CDivision y = ::Divide({rect.top, rect.bottom}, image.cy, caption.cy, GetEndY(m_imageSide), centredY);
    return {CRect(x.image.from, y.image.from, x.image.to, y.image.to),
            CRect(x.caption.from, y.caption.from, x.caption.to, y.caption.to), CSize(x.captionLength, y.captionLength)};
}

// The image's part of the face, up to the middle of the caption's margin.
CRect CItemFace::GetImageSide(CRect rect, const CRect &caption) const {
    const EEnd sideX = GetEndX(m_imageSide == kCentre ? int(kLeft) : m_imageSide), sideY = GetEndY(m_imageSide);
    // A caption area that starts at the rectangle's own edge was not divided off, as when there is
    // no caption; the image's background then covers the full width.
    if (sideX == EEnd::low && caption.left > rect.left)
        rect.right = caption.left + m_captionMargin.cx / 2;
    else if (sideX == EEnd::high && caption.right < rect.right)
        rect.left = caption.right + m_captionMargin.cx / 2;
    if (sideY == EEnd::low && caption.top > rect.top)
        rect.bottom = caption.top + m_captionMargin.cy / 2;
    else if (sideY == EEnd::high && caption.bottom < rect.bottom)
        rect.top = caption.bottom + m_captionMargin.cy / 2;
    return rect;
}

void CItemFace::Draw(CDC *dc, CRect rect, CPoint offset, UINT flags, const CString &caption, COLORREF captionColour,
                     COLORREF faceColour, COLORREF imageBackground) const {
    rect.OffsetRect(offset);
    if (faceColour != kAutomaticColour)
        FillRectSolid(dc, rect, faceColour);

    const UINT format = DT_SINGLELINE | (flags & noPrefix ? DT_NOPREFIX : 0u);
    CSize imageBox, captionBox;
    // What counts is that an image was set, not which cell, so kNoImage takes up room like any
    // other.
    if (m_hasImage)
        imageBox = CSize(kPictureSize.cx + m_imageMargin.cx, kPictureSize.cy + m_imageMargin.cy);
    if (!caption.IsEmpty()) {
        CRect text;
        // Measured with the same prefix flag as the drawing below, as an ampersand that marks a
        // shortcut takes no width.
        dc->DrawText(caption, &text, format | DT_CALCRECT);
        captionBox = CSize(text.Width() + m_captionMargin.cx, text.Height() + m_captionMargin.cy);
    }
    const CAreas areas = Divide(rect, imageBox, captionBox);

    if (m_hasImage) {
        if (imageBackground != kAutomaticColour && imageBackground != faceColour)
            FillRectSolid(dc, GetImageSide(rect, areas.caption), imageBackground);
        const CRect at = AlignRectInRect(kPictureSize.cx, kPictureSize.cy, areas.image, m_imageMargin.cx,
                                         m_imageMargin.cy, m_imageAlignment);
        SharedImageList().Draw(dc, flags & disabled ? m_disabledCell : m_cell, at.TopLeft(), flags & disabled);
    }
    // In an area from 0 to 100, a text of 40 with a margin of 8 is placed as a box of 48 at 30 to
    // 78. The text starts at the left of that box and covers 30 to 70, so the margin evens out the
    // shift that Align makes.
    if (!caption.IsEmpty()) {
        // With its margin the caption is as wide as the box, which puts a centred one exactly into the middle.
        CRect at = AlignRectInRect(areas.captionSize.cx, areas.captionSize.cy, areas.caption, m_captionMargin.cx,
                                   m_captionMargin.cy, m_captionAlignment);
        // Transparent, so that the backgrounds filled above stay visible behind the letters.
        const int oldMode = dc->SetBkMode(TRANSPARENT);
        const COLORREF oldColour = dc->SetTextColor(flags & disabled ? GetSysColor(COLOR_GRAYTEXT) : captionColour);
        dc->DrawText(caption, &at, format);
        dc->SetTextColor(oldColour);
        dc->SetBkMode(oldMode);
    }
}
