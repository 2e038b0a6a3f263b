// How the texts of a box find their size. Smaller letters break into the same lines as full ones do in a room that is
// larger by as much. So it is the room that changes here; drawing scales the result back.

#include "forms/areas/box_area_texts.h"
#include "text/markup/markup_picture.h"
#include "text/markup/markup_text.h"
#include "ui/framework/drawing/item_face.h"
#include "ui/framework/drawing/scaling.h"

#include <algorithm>

namespace {

// In per cent of what the styles say. Words are broken rather than set much smaller.
constexpr int kFullSize = 100, kLeastSizeOfWholeWords = 50, kLeastSize = 20;
constexpr int kInvisible = 3; // so small a difference is not worth another try

// In letters. Only web addresses and the like are longer; a box that grows keeps its size and breaks them. One that may
// span pages breaks every word that no line can hold.
constexpr int kLongestWord = 25;

// So many points stand free between two texts, or they would read as one. When they are set smaller it is twice as
// many, and they have as many beside them and a part of the height.
constexpr int kAirBeside = 4;
constexpr int kHeightPerAir = 12;

int GetHeightOfPictures(const CMarkupText &text) {
    int height = 0;
    for (const CMarkupLine &line : text.GetLines())
        for (const CMarkupTextRun &run : line.runs)
            if (run.picture)
                height = std::max(height, run.picture->GetSize().cy);
    return height;
}

} // namespace

struct CBoxAreaTexts::CRequest {
    const CNamedStringMap &styles;
    CDC &dc;
    const CTextAreas &areas;
    CContentRoom room;
    UINT flags;
    int air = PointsToDeviceUnits(kAirBeside, &dc);

    CSize GetRoomAt(int typeSize) const {
        const CSize all(std::max(room.width, 0), room.height);
        if (typeSize == kFullSize || room.height == -1 || flags & kBreakWords)
            return all;
        return {std::max(all.cx - air, 0), all.cy - all.cy / kHeightPerAir};
    }
    int GetGapAt(int typeSize) const { return typeSize == kFullSize ? air : 2 * air; } // between two
};

static int Enlarge(int length, int typeSize) { return int(std::int64_t(length) * kFullSize / typeSize); }

CSize CBoxAreaTexts::LayOut(const CNamedStringMap &styles, CDC *dc, const CTextAreas &areas, const CContentRoom &room,
                            UINT flags, BOOL fixedHeight) {
    m_rowsMayMeet = fixedHeight;
    CRequest request{styles, *dc, areas, room, flags};
    CSize size = LayOutAt(kFullSize, request);
    if (room.height == -1) {
        if (!(flags & kBreakWords))
            return size;
        request.room.height = size.cy; // too much if a long word makes them smaller
    }

    if (!DoAreasFit(request)) {
        CBoxAreaTexts best = *this; // what never fits is scaled down when drawn
        int fitting = kLeastSize - 1, tooLarge = kFullSize;
        while (tooLarge - fitting > kInvisible) {
            const int between = (fitting + tooLarge) / 2;
            const CSize smaller = LayOutAt(between, request);
            const bool fits = DoAreasFit(request);
            (fits ? fitting : tooLarge) = between;
            if (fits) {
                best = *this;
                size.cy = MulDiv(smaller.cy, between, kFullSize) + 1; // each row is rounded by itself
            }
        }
        *this = best;
    }
    return {size.cx, std::min(size.cy, request.room.height)};
}

CSize CBoxAreaTexts::LayOutAt(int typeSize, const CRequest &request) {
    m_typeSize = typeSize;
    const CContentRoom &room = request.room;
    const CSize offered = request.GetRoomAt(typeSize);
    CMarkupRoom rest{.width = Enlarge(offered.cx, typeSize),
                     .height = offered.cy == -1 ? -1 : Enlarge(offered.cy, typeSize),
                     .paragraphSpacing = request.areas.m_paragraphSpacing,
                     .flags = request.flags,
                     .longestWholeWord = typeSize < kLeastSizeOfWholeWords || room.maySpanPages ? 0 : kLongestWord};
    if (typeSize < kLeastSizeOfWholeWords && !(request.flags & kVertical))
        rest.flags |= CMarkupText::kBreakWords;
    if (room.pageHeight != -1)
        rest.grid = {Enlarge(room.pageSpace, typeSize), Enlarge(std::max(room.pageHeight, 1), typeSize),
                     Enlarge(room.pageGap, typeSize)};

    const CSize size = LayOutRows(request, rest);
    const int excess = size.cy - rest.height;
    if (rest.height == -1 || excess <= 0 || m_rowsMayMeet)
        return size;
    int pictureHeight = 0;
    for (const auto &layout : m_layouts)
        if (layout)
            pictureHeight = std::max(pictureHeight, GetHeightOfPictures(*layout));
    if (pictureHeight == 0)
        return size;
    // It has taken all that it was offered. It gives back what the texts need, but keeps a quarter.
    rest.pictureHeight = std::max(pictureHeight - excess - request.air, rest.height / 4);
    return LayOutRows(request, rest);
}

CSize CBoxAreaTexts::LayOutRows(const CRequest &request, CMarkupRoom rest) {
    DeleteLayouts();
    const int width = rest.width, gap = Enlarge(request.GetGapAt(m_typeSize), m_typeSize);
    const UINT flags = rest.flags;
    // Labels keep their values beside them.
    const int leastBesideLeft = m_typeSize == kFullSize ? 0 : int(std::int64_t(width) * 3 / 5);
    // Lines that run up a column have its length, but for what else stands in it.
    enum { kLeftColumn, kMiddleColumn, kRightColumn, kColumnCount };
    const bool isSideways = request.flags & kVertical && rest.height != -1;
    int lengths[kColumnCount];
    std::ranges::fill(lengths, rest.height);
    const auto layOut = [&](int place, int column, int offeredWidth) {
        if (m_texts[place].IsEmpty())
            return CSize();
        if (isSideways)
            rest.height = lengths[column];
        const auto layout = std::make_shared<CMarkupText>();
        rest.width = std::max(offeredWidth, 0);
        rest.flags = flags | (place == kCentre ? 0 : UINT(CMarkupText::kAllIsNote)); // names stand in the centre
        layout->Layout(request.styles, &request.dc, m_texts[place], request.areas[place].styleName, rest);
        layout->AlignLines(request.areas[place].justification);
        m_layouts[place] = layout;
        lengths[column] = std::max(lengths[column] - layout->GetSize().cy - gap, 0);
        return layout->GetSize();
    };

    CSize total;
    for (int row = 0; row < kAreaRowCount; ++row) {
        const CAreaRow places = GetAreaRow(row);
        const CSize middle = layOut(places.middle, kMiddleColumn, width);
        const int beside = (width - middle.cx) / 2 - gap;
        const CSize left = layOut(places.left, kLeftColumn, middle.cx < 1 ? width : beside);
        const int besideLeft = left.cx < 1 ? width : std::max(width - left.cx - gap, leastBesideLeft);
        const CSize right = layOut(places.right, kRightColumn, middle.cx < 1 ? besideLeft : beside);

        const int height = std::max({middle.cy, left.cy, right.cy});
        total = {std::max({total.cx, middle.cx, left.cx, right.cx}), std::min(total.cy + height, kFarthestInLayout)};
        rest.grid = rest.grid.Below(height);
        if (rest.height != -1 && !m_rowsMayMeet && !isSideways)
            rest.height = std::max(rest.height - height, 0);
    }
    return total;
}

// Whether each has its full size and stands free.
bool CBoxAreaTexts::DoAreasFit(const CRequest &request) const {
    CSize room = request.GetRoomAt(m_typeSize);
    if (request.flags & kBreakWords) // ink that hangs over one line makes the full ones a hair too wide
        room.cx += request.air;
    const CAreaRects rects = PlaceAreas(CRect({}, room), room, room);
    const int free = request.GetGapAt(m_typeSize);
    const CSize gap = request.flags & kVertical ? CSize(0, free) : CSize(free, 0); // along the lines
    for (int place = 0; place < kAreaCount; ++place) {
        if (!m_layouts[place])
            continue;
        if (rects[place].Size() != GetAreaSize(place))
            return false;
        CRect taken = rects[place];
        taken.InflateRect(gap.cx, gap.cy);
        for (int other = 0; other < place && !m_rowsMayMeet; ++other)
            if (CRect().IntersectRect(taken, rects[other]))
                return false;
    }
    return true;
}
