// A frame is four bands. The upper and the lower one draw the corners; all four keep their lines clear of them. Where
// two edges meet without a corner, each line steps in by those outside it, so that the lines make closed rectangles.

#include "forms/frames/frame_pictures.h"
#include "forms/frames/picture_styles.h"
#include "forms/frames/rule.h"
#include "pictures/picture.h"
#include "ui/framework/drawing/item_face.h"
#include "ui/framework/drawing/scaling.h"

#include <algorithm>

namespace {

constexpr COLORREF kWhite = RGB(255, 255, 255);

struct CSide {
    EPlace place;
    CSwitch CFrameStyle::*edge;
    bool isHorizontal, isFirst; // the top and the left are the first of their kind
    EPlace corners[2];          // at its beginning and its end, from the left or the top
    EPlace tilesBegin;          // going round clockwise
};
// The order matters: DrawBand picks the neighbour at each end by index, rows 0 and 1 for upright
// sides and rows 2 and 3 for level ones, and GetInsets unpacks the table as top, bottom, left,
// right.
constexpr CSide kSides[] = {
    {kTop, &CFrameStyle::m_top, true, true, {kTopLeft, kTopRight}, kTopLeft},
    {kBottom, &CFrameStyle::m_bottom, true, false, {kBottomLeft, kBottomRight}, kBottomRight},
    {kLeft, &CFrameStyle::m_left, false, true, {kTopLeft, kBottomLeft}, kBottomLeft},
    {kRight, &CFrameStyle::m_right, false, false, {kTopRight, kBottomRight}, kTopRight},
};

// The rectangle of that size in a corner of another one, however small that is.
CRect InCorner(CSize size, const CRect &rect, int place) {
    const bool isLeft = place == kTopLeft || place == kBottomLeft, isTop = place == kTopLeft || place == kTopRight;
    return {CPoint(isLeft ? rect.left : rect.right - size.cx, isTop ? rect.top : rect.bottom - size.cy), size};
}

// Keeps a reference to the style, so it must not outlive it. Draw fills m_cornerSizes before any
// band reads them.
class CFramePainter {
public:
    CFramePainter(const CFrameStyle &style, CDC *dc, const CRect &outer, const CRect &clip, CResolution resolution)
        : m_style(style), m_dc(dc), m_outer(outer), m_clip(clip), m_resolution(resolution) {}

    void Draw() {
        // Corners come first because fitting them to the device can change their size, and
        // DrawBand needs the final one. They are drawn even where no edge is on.
        for (const int place : {kTopLeft, kTopRight, kBottomLeft, kBottomRight})
            m_cornerSizes[CornerFromPlacement(place)] = DrawCorner(place);
        for (const CSide &side : kSides)
            if (m_style.*side.edge)
                DrawBand(side);
    }

private:
    // The minimum of 1 pixel keeps a hairline visible at a low resolution. Callers sort out sizes
    // of zero first, as those would become 1 too.
    CSize GetThickness(const CDecimal &size) const {
        return {std::max(ToDeviceLength(size, m_resolution.x), 1), std::max(ToDeviceLength(size, m_resolution.y), 1)};
    }
    CSize DrawCorner(int place) const;
    void DrawBand(const CSide &side) const;
    void DrawLine(const CFrameLine &line, const CRect &rect, const CSide &side) const;
    void DrawShape(int shape, COLORREF colour, const CRect &rect, CSize piece, const CTiling &tiling) const;
    void DrawPiece(int shape, COLORREF colour, const CRect &piece) const;

    const CFrameStyle &m_style;
    CDC *const m_dc;
    const CRect m_outer, m_clip;
    const CResolution m_resolution;
    CSize m_cornerSizes[4];
};

// Returns the room that it takes.
CSize CFramePainter::DrawCorner(int place) const {
    const CFrameCorner &corner = m_style.m_corners[CornerFromPlacement(place)];
    if (!IsAboveZero(corner.size))
        return {};
    CSize size = GetThickness(corner.size);
    const CCachedPicture cached = LoadCornerPicture(corner, place, m_dc);
    if (const CPicture *picture = cached.GetPicture()) {
        // The fitted size is also the one returned, so the lines stop where the picture ends. If
        // no picture loads and the style isn't built in, the wanted size still stays free.
        size = FitSizeToDCFloat(m_dc, size, picture->GetScaleX(), picture->GetScaleY());
        picture->Draw(m_dc, InCorner(size, m_outer, place), m_clip);
    } else if (int shape; FindBuiltInPictureStyle(corner.pictureStyle, &shape)) {
        DrawShape(shape, GetFrameColour(corner.colour, m_dc), InCorner(size, m_outer, place), size, {});
    }
    return size;
}

// Goes from the outermost line inwards, moving offset by each thickness. With an outer height of
// 100 and lines of 2 and 3 pixels, the upper band fills rows 0 to 2 and 2 to 5, the lower one 98
// to 100 and 95 to 98.
void CFramePainter::DrawBand(const CSide &side) const {
    const bool isHorizontal = side.isHorizontal;
    const auto along = [=](CSize size) { return isHorizontal ? size.cx : size.cy; };
    const auto across = [=](CSize size) { return isHorizontal ? size.cy : size.cx; };

    // How far the lines keep from each end, and whether that grows from line to line.
    int clearance[2];
    bool isJoin[2];
    for (const int end : {0, 1}) {
        const int index = CornerFromPlacement(side.corners[end]);
        const CFrameCorner &corner = m_style.m_corners[index];
        const CDecimal &gap = isHorizontal ? corner.gapX : corner.gapY;
        const bool hasCorner = IsAboveZero(corner.size) || IsAboveZero(gap);
        const int gapLength = ToDeviceLength(gap, isHorizontal ? m_resolution.x : m_resolution.y);
        clearance[end] = hasCorner ? along(m_cornerSizes[index]) + gapLength : 0;
        // Lines step in only towards an edge that is drawn and meets this one without a corner.
        // For a level side, end 0 looks at kSides[2], the left one.
        isJoin[end] = !hasCorner && m_style.*kSides[(isHorizontal ? 2 : 0) + end].edge;
    }

    int offset = 0;
    for (const CFrameLine &line : m_style.m_lines) {
        if (!IsAboveZero(line.size))
            continue;
        const CSize thickness = GetThickness(line.size);
        const int rest = across(m_outer.Size()) - offset - across(thickness);
        const int before = side.isFirst ? offset : rest, behind = side.isFirst ? rest : offset;
        const CRect insets = isHorizontal ? CRect(clearance[0], before, clearance[1], behind)
                                          : CRect(before, clearance[0], behind, clearance[1]);
        DrawLine(line, InsideInsets(m_outer, insets), side);
        offset += across(thickness);
        // After a line of 2 pixels the next one starts 2 further in at a joined end, which is just
        // where the neighbouring side puts its own next line.
        for (const int end : {0, 1})
            clearance[end] += isJoin[end] ? along(thickness) : 0;
    }
}

void CFramePainter::DrawLine(const CFrameLine &line, const CRect &rect, const CSide &side) const {
    CRect visible;
    // Clearances can leave a line no length. Its rectangle is then empty, IntersectRect fails, and
    // the line is skipped like one outside the clip.
    if (!visible.IntersectRect(rect, m_clip))
        return;
    // Cut tiles are anchored at the corner where a clockwise round enters the side, such as the
    // top right for the right side. Whole tiles use the side's own place, anything else the
    // centre.
    const int anchor = line.tiling == kCutTiles ? side.tilesBegin : line.tiling == kWholeTiles ? side.place : kCentre;
    const CTiling tiling{.place = anchor, .mode = line.tiling, .fit = line.stretch != 0};

    const CCachedPicture cached = LoadLinePicture(line, side.place, m_dc);
    if (const CPicture *picture = cached.GetPicture()) {
        picture->DrawTiled(m_dc, rect, visible, {}, picture->GetScaledSize(m_resolution.x, m_resolution.y), tiling);
    } else if (int shape; FindBuiltInPictureStyle(line.pictureStyle, &shape)) {
        const COLORREF colour = GetFrameColour(line.colour, m_dc);
        // Shapes repeat in squares as wide as the line is thick: a band of 200 by 6 gets pieces of
        // 6 by 6.
        const int square = std::min(rect.Width(), rect.Height());
        if (colour == kWhite && line.transparent)
            return;
        if (shape == kSolidShape)
            DrawRule(m_dc, rect, m_clip, colour);
        else
            DrawShape(shape, colour, rect, {square, square}, tiling);
    }
}

void CFramePainter::DrawShape(int shape, COLORREF colour, const CRect &rect, CSize piece, const CTiling &tiling) const {
    CRect visible;
    if (!visible.IntersectRect(rect, m_clip))
        return;
    if (shape == kSolidShape)
        return FillRectSolid(m_dc, visible, colour);
    if (tiling.fit)
        piece = FitSizeToDC(m_dc, rect.Size(), piece);
    // An empty piece would make the remainder below divide by zero and keep the loops from
    // advancing.
    if (piece.cx < 1 || piece.cy < 1)
        return;

    // The pieces lie on a grid through the anchor; only those that can be seen are visited.
    const CRect anchor = AlignRectInRect(piece.cx, piece.cy, rect, 0, 0, tiling.place);
    const CRect area = tiling.mode == kOneTile ? anchor : visible;
    // Gives the last grid position at or before the edge. A C++ remainder can be negative, hence
    // the added length: edge 3, grid 10 and length 20 give -7, then 13, and so -10, one step
    // before 10.
    const auto first = [](int edge, int grid, int length) { return edge - ((edge - grid) % length + length) % length; };
    const int saved = m_dc->SaveDC();
    m_dc->IntersectClipRect(visible);
    for (int y = first(area.top, anchor.top, piece.cy); y < area.bottom; y += piece.cy)
        for (int x = first(area.left, anchor.left, piece.cx); x < area.right; x += piece.cx) {
            const CRect tile(CPoint(x, y), piece);
            CRect inside;
            inside.IntersectRect(tile, rect);
            // The test uses the full rectangle, not the visible part, so that a partial repaint
            // shows the same whole tiles as a complete one.
            if (tiling.mode != kWholeTiles || inside == tile)
                DrawPiece(shape, colour, tile);
        }
    m_dc->RestoreDC(saved);
}

void CFramePainter::DrawPiece(int shape, COLORREF colour, const CRect &piece) const {
    if (shape != kRectangleShape) {
        const CBrush brush = shape == kEllipseShape ? CBrush(colour) : kHollowBrush;
        const CBrush *before = m_dc->SelectObject(&brush);
        m_dc->Ellipse(piece);
        m_dc->SelectObject(before);
        return;
    }
    constexpr double kBarInches = 0.02;
    // At 300 dots per inch the bar is 6 pixels. The upper bound of clamp can't fall below the
    // lower one, because DrawShape lets no piece under 1 pixel through.
    const int bar = std::clamp(ToDeviceLength(kBarInches, m_resolution.x), 1, std::min(piece.Width(), piece.Height()));
    for (const CRect &side : {CRect(piece.left, piece.top, piece.right, piece.top + bar),
                              CRect(piece.left, piece.bottom - bar, piece.right, piece.bottom),
                              CRect(piece.left, piece.top + bar, piece.left + bar, piece.bottom - bar),
                              CRect(piece.right - bar, piece.top + bar, piece.right, piece.bottom - bar)})
        FillRectSolid(m_dc, side, colour);
}

// In inches.
double GetSideInset(const CFrameStyle &style, const CSide &side) {
    double room = 0;
    if (style.*side.edge) {
        room = (side.isHorizontal ? style.m_padY : style.m_padX).GetDouble();
        for (const CFrameLine &line : style.m_lines)
            room += line.size.GetDouble();
    }
    // Corners can ask for room even at an edge that is off. With a pad of 0.1 and lines of 0.02
    // and 0.03 the side needs 0.15; a corner pad of 0.25 raises that to 0.25.
    for (const int place : side.corners) {
        const CFrameCorner &corner = style.m_corners[CornerFromPlacement(place)];
        room = std::max(room, (side.isHorizontal ? corner.padY : corner.padX).GetDouble());
    }
    return std::max(room, 0.0);
}

} // namespace

CRect CFrameStyle::GetInsets(CSize dotsPerInch) const {
    const auto &[top, bottom, left, right] = kSides;
    const auto inset = [&](const CSide &side) {
        return ToDeviceLength(GetSideInset(*this, side), side.isHorizontal ? dotsPerInch.cy : dotsPerInch.cx);
    };
    // These are four distances and not a rectangle, in the order in which InsideInsets takes them.
    return {inset(left), inset(top), inset(right), inset(bottom)};
}

void CFrameStyle::Draw(CDC *dc, const CRect &outer, const CRect &clip, CResolution resolution) const {
    CFramePainter(*this, dc, outer, clip, resolution).Draw();
}
