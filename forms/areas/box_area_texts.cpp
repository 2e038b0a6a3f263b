/*
 * Fills the nine areas with the texts of a record, places them in a rectangle and draws them.
 * Prepare comes first, then LayOut, which makes the layouts that PlaceAreas and Draw rely on.
 * Placing starts from the size of each layout, brought back from the type size it was made for and
 * scaled to the drawing. Draw asks PlaceAreas for the rectangles each time, so nothing about a
 * position is kept between calls.
 */
#include "forms/areas/box_area_texts.h"

#include "db/registers_document.h"
#include "text/markup/markup_text.h"
#include "ui/framework/drawing/item_face.h"
#include "ui/framework/drawing/scaling.h"

#include <algorithm>

namespace {

using CAreaRects = CBoxAreaTexts::CAreaRects;

// An area without a layout has an empty rectangle, which intersects nothing and so never counts as
// a collision.
bool DoRowsMeet(const CAreaRects &rects) {
    for (const auto &[upper, lower] : {std::pair(0, 1), {0, 2}, {1, 2}})
        for (const int one : GetAreaRow(upper).FromLeft())
            for (const int other : GetAreaRow(lower).FromLeft())
                if (CRect().IntersectRect(rects[one], rects[other]))
                    return true;
    return false;
}

// In its proportions. But one that rounding, or ink that hangs over, makes a hair too wide only loses the hair, for
// lines that move up would leave their pages.
CSize ShrinkInto(CSize room, CSize size) {
    constexpr double kHair = 0.05;
    // In a room 100 wide, a width of 104 is cut to 100, since 104 * 0.95 = 98.8. A width of 106
    // gives 100.7 and is scaled by 100 / 106 below, height included.
    if (size.cx * (1 - kHair) < room.cx)
        size.cx = std::min(size.cx, room.cx);
    if (size.cx <= room.cx && size.cy <= room.cy)
        return size;
    const double scale = std::min(double(room.cx) / size.cx, double(room.cy) / size.cy);
    return {int(size.cx * scale + 0.5), int(size.cy * scale + 0.5)};
}

// The top and the bottom row get their heights, the middle one what lies between. When the three are too much, they
// shrink in proportion.
std::array<CRect, kAreaRowCount> DivideIntoBands(const CRect &content, const std::array<CSize, kAreaCount> &sizes) {
    int heights[kAreaRowCount] = {};
    for (int row = 0; row < kAreaRowCount; ++row)
        for (const int place : GetAreaRow(row).FromLeft())
            heights[row] = std::max(heights[row], sizes[place].cy);
    // Heights of 60, 20 and 40 in a content 100 high give 100 / 120: the top row gets 50, the
    // bottom row 33 and the middle one the 17 between.
    const double scale = std::min(1.0, content.Height() / (double(heights[0]) + heights[1] + heights[2]));
    const int upper = content.top + int(heights[0] * scale + 0.5);
    // Both heights may round up. If rows of 1 and 1 share a height of 1, the lower edge would come
    // out above the upper one without the maximum.
    const int lower = std::max(upper, content.bottom - int(heights[2] * scale + 0.5));
    return {CRect(content.left, content.top, content.right, upper), CRect(content.left, upper, content.right, lower),
            CRect(content.left, lower, content.right, content.bottom)};
}

} // namespace

const CNamedStringMap &GetTextStyleMap(const CRegister *reg) {
    // Static, because a reference to it is returned.
    static const CNamedStringMap none;
    return reg ? reg->GetDocument().GetTextStyles().m_texts : none;
}

void CBoxAreaTexts::Prepare(const CTextAreas &areas, CRegister *reg, int recordNo, const CString &namePrefix,
                            const CString &caretText) {
    // kNoRecord is let through without asking IsUsed, so templates are expanded for it as well.
    const bool expand = reg && (recordNo == kNoRecord || reg->IsUsed(recordNo));
    for (int place = 0; place < kAreaCount; ++place) {
        const CString &text = areas[place].text;
        m_texts[place] =
            expand ? reg->ExpandRecordTemplate(recordNo, text, namePrefix, caretText, CRegister::ForFunctions) : text;
    }
}

CSize CBoxAreaTexts::GetAreaSize(int place) const {
    const CSize size = m_layouts[place] ? m_layouts[place]->GetSize() : CSize();
    // The layout was made in an enlarged room: one 200 wide at type size 50 really takes 100.
    return m_typeSize == 100 ? size : ScaleSize(size, {m_typeSize, m_typeSize}, {100, 100});
}

CBoxAreaTexts::CAreaRects CBoxAreaTexts::PlaceAreas(const CRect &content, CSize drawn, CSize laidOut) const {
    std::array<CSize, kAreaCount> sizes;
    CAreaRects rects;
    const auto put = [&](int place, const CRect &room) {
        const CSize size = ShrinkInto(room.Size(), sizes[place]);
        rects[place] = AlignRectInRect(size.cx, size.cy, room, 0, 0, place);
    };
    // At first each area may use the whole content, as if it were alone.
    for (int place = 0; place < kAreaCount; ++place)
        if (m_layouts[place]) {
            sizes[place] = ScaleSize(GetAreaSize(place), drawn, laidOut);
            put(place, content);
        }
    if (m_rowsMayMeet || !DoRowsMeet(rects))
        return rects;

    // The sizes are still those from before any shrinking, so put starts afresh and no area is
    // scaled down twice.
    const auto bands = DivideIntoBands(content, sizes);
    for (int row = 0; row < kAreaRowCount; ++row)
        for (const int place : GetAreaRow(row).FromLeft())
            if (m_layouts[place])
                put(place, bands[row]);
    return rects;
}

void CBoxAreaTexts::Draw(CDC *dc, const CRect &content, const CRect &clip, CSize drawn, CSize laidOut,
                         UINT deviceFlags) const {
    const CAreaRects rects = PlaceAreas(content, drawn, laidOut);
    const UINT flags = deviceFlags & kColourOff ? UINT(CMarkupText::kBlack) : 0;
    // An area without a layout is passed over here, as its empty rectangle has no visible part;
    // its pointer is null.
    for (int row = 0; row < kAreaRowCount; ++row) // a PDF file is read and copied in this order
        for (const int place : GetAreaRow(row).FromLeft())
            if (CRect visible; visible.IntersectRect(rects[place], clip))
                m_layouts[place]->Draw(dc, rects[place], visible, flags);
}
