#include "forms/areas/box_area_texts.h"

#include "db/registers_document.h"
#include "text/markup/markup_text.h"
#include "ui/framework/drawing/item_face.h"

#include <algorithm>

namespace {

constexpr int kRowCount = 3;

using CAreaRects = CBoxAreaTexts::CAreaRects;

std::array<int, 3> GetPlaces(int row) {
    const CAreaRow places = GetAreaRow(row);
    return {places.middle, places.left, places.right};
}

bool DoRowsMeet(const CAreaRects &rects) {
    for (const auto &[upper, lower] : {std::pair(0, 1), {0, 2}, {1, 2}})
        for (const int one : GetPlaces(upper))
            for (const int other : GetPlaces(lower))
                if (CRect().IntersectRect(rects[one], rects[other]))
                    return true;
    return false;
}

// The top and the bottom row get their heights, the middle one what lies between. When the three are too much, they
// shrink in proportion.
std::array<CRect, kRowCount> DivideIntoBands(const CRect &content, const std::array<CSize, kAreaCount> &sizes) {
    int heights[kRowCount] = {};
    for (int row = 0; row < kRowCount; ++row)
        for (const int place : GetPlaces(row))
            heights[row] = std::max(heights[row], sizes[place].cy);
    const double scale = std::min(1.0, content.Height() / (double(heights[0]) + heights[1] + heights[2]));
    const int upper = content.top + int(heights[0] * scale + 0.5);
    const int lower = std::max(upper, content.bottom - int(heights[2] * scale + 0.5));
    return {CRect(content.left, content.top, content.right, upper), CRect(content.left, upper, content.right, lower),
            CRect(content.left, lower, content.right, content.bottom)};
}

} // namespace

const CNamedStringMap &GetTextStyleMap(const CRegister *reg) {
    static const CNamedStringMap none;
    return reg ? reg->GetDocument().GetTextStyles().m_texts : none;
}

void CBoxAreaTexts::Prepare(const CTextAreas &areas, CRegister *reg, int recordNo, const CString &namePrefix,
                            const CString &caretText) {
    const bool expand = reg && (recordNo == kNoRecord || reg->IsUsed(recordNo));
    for (int place = 0; place < kAreaCount; ++place) {
        const CString &text = areas[place].text;
        m_texts[place] =
            expand ? reg->ExpandRecordTemplate(recordNo, text, namePrefix, caretText, CRegister::ForFunctions) : text;
    }
}

CSize CBoxAreaTexts::GetAreaSize(int place) const { return m_layouts[place] ? m_layouts[place]->GetSize() : CSize(); }

CSize CBoxAreaTexts::LayOut(const CNamedStringMap &styles, CDC *dc, const CTextAreas &areas, CContentRoom room,
                            UINT flags, BOOL fixedHeight) {
    DeleteLayouts();
    m_rowsMayMeet = fixedHeight;
    CMarkupRoom rest{.height = room.height,
                     .paragraphSpacing = areas.m_paragraphSpacing,
                     .flags = flags & (kReduceBlankLines | kVertical)};
    if (room.pageSpace != -1)
        rest.grid = {std::max(room.pageSpace, 0), std::max(room.pageHeight, 1), room.pageGap};

    const auto layOut = [&](int place, int width) {
        if (m_texts[place].IsEmpty())
            return CSize();
        const auto layout = std::make_shared<CMarkupText>();
        rest.width = std::max(width, 0);
        layout->Layout(styles, dc, m_texts[place], areas[place].styleName, rest);
        layout->AlignLines(areas[place].justification);
        m_layouts[place] = layout;
        return layout->GetSize();
    };

    CSize total;
    for (int row = 0; row < kRowCount && (rest.height > 0 || room.height == -1 || flags & kAllRows); ++row) {
        const CAreaRow places = GetAreaRow(row);
        const CSize middle = layOut(places.middle, room.width);
        const int beside = (room.width - middle.cx) / 2;
        const CSize left = layOut(places.left, middle.cx < 1 ? room.width : beside);
        const CSize right = layOut(places.right, middle.cx < 1 ? room.width - left.cx : beside);

        const int height = std::max({middle.cy, left.cy, right.cy});
        total = {std::max({total.cx, middle.cx, left.cx, right.cx}), std::min(total.cy + height, kFarthestInLayout)};
        rest.grid = rest.grid.Below(height);
        if (room.height != -1 && !fixedHeight)
            rest.height = std::max(rest.height - height, 0);
    }
    if (room.height != -1)
        total.cy = fixedHeight ? room.height : std::min(total.cy, room.height);
    return total;
}

CBoxAreaTexts::CAreaRects CBoxAreaTexts::PlaceAreas(const CRect &content, CSize drawn, CSize laidOut) const {
    std::array<CSize, kAreaCount> sizes;
    CAreaRects rects;
    const auto put = [&](int place, const CRect &room) {
        if (m_layouts[place])
            rects[place] = AlignRectInRect(sizes[place].cx, sizes[place].cy, room, 0, 0, place);
    };
    for (int place = 0; place < kAreaCount; ++place) {
        sizes[place] = ScaleSize(GetAreaSize(place), drawn, laidOut);
        put(place, content);
    }
    if (m_rowsMayMeet || !DoRowsMeet(rects))
        return rects;

    const auto bands = DivideIntoBands(content, sizes);
    for (int row = 0; row < kRowCount; ++row)
        for (const int place : GetPlaces(row))
            put(place, bands[row]);
    return rects;
}

void CBoxAreaTexts::Draw(CDC *dc, const CRect &content, const CRect &clip, CSize drawn, CSize laidOut,
                         UINT deviceFlags) const {
    const CAreaRects rects = PlaceAreas(content, drawn, laidOut);
    for (int place = 0; place < kAreaCount; ++place)
        if (CRect visible; visible.IntersectRect(rects[place], clip))
            m_layouts[place]->Draw(dc, rects[place], visible, deviceFlags & kColourOff ? UINT(CMarkupText::kBlack) : 0);
}
