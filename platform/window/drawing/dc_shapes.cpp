/*
 * Draws lines, shapes, edges and parts of controls with the context's painter. Solid upright lines
 * and plain rectangles are made of filled rectangles through Fill and FillSides, which keeps them
 * sharp; curves, slanted lines and dashes go through DrawPath, which smooths them. GetThickness
 * gives both ways the same line width. Fill and FillSides check for a painter themselves, but
 * GetThickness and DrawPath do not, so their callers must do it first. Parts of controls other
 * than menu marks are left to the desktop's style.
 */
#include "platform/window/controls/control.h"
#include "platform/window/drawing/dc_target.h"
#include "platform/window/drawing/ink.h"
#include "platform/window/drawing/system_colours.h"
#include "platform/window/drawing/whole_pixels.h"

#include <QApplication>
#include <QPainter>
#include <QPainterPath>
#include <QStyleOption>

#include <cmath>

namespace {

// What is drawn inverts what is below.
class CInverting {
public:
    // The source colour plays no part in this mode, only the area covered does, and covering it a
    // second time brings the old pixels back. The mode lasts as long as the object.
    explicit CInverting(QPainter &painter) : m_painter(painter) {
        painter.setCompositionMode(QPainter::RasterOp_NotDestination);
    }
    ~CInverting() { m_painter.setCompositionMode(QPainter::CompositionMode_SourceOver); }

private:
    QPainter &m_painter;
};

QRectF ToQtF(const RECT &rect) { return QRectF(ToQt(rect)); }

// A pattern whose bitmap is missing or not created paints nothing, like a hollow brush.
QBrush MakeBrush(const CBrush &brush) {
    if (brush.m_kind == CBrush::solid)
        return GetInk(brush.m_colour);
    if (brush.m_kind == CBrush::pattern && brush.m_pattern && brush.m_pattern->IsCreated())
        return GetInk(QBrush(*brush.m_pattern->GetImage()));
    return Qt::NoBrush;
}

} // namespace

double CDC::GetThickness(int width) const {
    const QTransform device = m_painter->deviceTransform();
    // The root of the determinant is the mean scale of both axes. At 1.5, width 1 gives 1.5, cut
    // to 1 pixel, which is 0.67 logical units; width 3 gives 4 pixels. The small addition keeps a
    // product just under a whole number from losing a pixel, and widths below 1 count as 1.
    const double scale = std::sqrt(std::abs(device.determinant()));
    return std::max(1.0, std::floor(std::max(width, 1) * scale + 1e-6)) / scale;
}

void CDC::Fill(const QRectF &rect, const CBrush &brush) {
    if (m_painter && rect.isValid() && brush.m_kind != CBrush::hollow)
        m_painter->fillRect(rect, MakeBrush(brush));
}

// The left and upper sides leave the corners to the other two.
void CDC::FillSides(const QRectF &rect, double thickness, COLORREF topLeft, COLORREF bottomRight, UINT sides) {
    if (!m_painter || !rect.isValid())
        return;
    const double t = thickness, w = rect.width(), h = rect.height();
    // A side that is not asked for gives its corner to its neighbour. With all four sides on a 10
    // by 10 rectangle and thickness 1, the top is 9 wide, the left 8 high, the bottom 10 wide and
    // the right 9 high, so no pixel is painted twice.
    const double right = sides & BF_RIGHT ? t : 0, bottom = sides & BF_BOTTOM ? t : 0, top = sides & BF_TOP ? t : 0;
    if (sides & BF_TOP)
        m_painter->fillRect(QRectF(rect.left(), rect.top(), w - right, t), GetInk(topLeft));
    if (sides & BF_LEFT)
        m_painter->fillRect(QRectF(rect.left(), rect.top() + top, t, h - top - bottom), GetInk(topLeft));
    if (sides & BF_BOTTOM)
        m_painter->fillRect(QRectF(rect.left(), rect.bottom() - t, w, t), GetInk(bottomRight));
    if (sides & BF_RIGHT)
        m_painter->fillRect(QRectF(rect.right() - t, rect.top(), t, h - bottom), GetInk(bottomRight));
}

// A null brush means the selected one here, whereas FrameRect draws nothing without a brush.
void CDC::FillRect(const RECT &rect, const CBrush *brush) { Fill(ToQtF(rect), brush ? *brush : *m_state.brush); }

void CDC::FillSolidRect(const RECT &rect, COLORREF colour) {
    SetBkColor(colour);
    Fill(ToQtF(rect), CBrush(colour));
}

void CDC::FrameRect(const RECT &rect, const CBrush *brush) {
    if (m_painter && brush)
        FillSides(ToQtF(rect), GetThickness(1), brush->m_colour, brush->m_colour);
}

// A relief in the desktop's light and shadow is one soft line here, as around the style's own controls.
void CDC::Draw3dRect(const RECT &rect, COLORREF topLeft, COLORREF bottomRight) {
    // Matches the two colours in either order, so raised and sunken reliefs come out alike. Pairs
    // of other colours are drawn as given.
    const auto isPair = [&](int light, int shadow) {
        const COLORREF a = GetSysColor(light), b = GetSysColor(shadow);
        return (topLeft == a && bottomRight == b) || (topLeft == b && bottomRight == a);
    };
    if (isPair(COLOR_3DHILIGHT, COLOR_3DSHADOW))
        topLeft = bottomRight = GetSysColor(COLOR_OUTLINE);
    else if (isPair(COLOR_3DLIGHT, COLOR_3DDKSHADOW))
        topLeft = bottomRight = GetSysColor(COLOR_3DFACE);
    if (m_painter)
        FillSides(ToQtF(rect), GetThickness(1), topLeft, bottomRight);
}

void CDC::InvertRect(const RECT &rect) {
    if (!m_painter)
        return;
    // Must outlive the Fill below, as its destructor ends the inverting.
    const CInverting inverting(*m_painter);
    Fill(ToQtF(rect), kBlackBrush);
}

void CDC::DrawFocusRect(const RECT &rect) {
    if (!m_painter)
        return;
    const CInverting inverting(*m_painter);
    const CWholePixels pixels(*m_painter, ToQt(rect));
    const int right = pixels.GetRect().right(), bottom = pixels.GetRect().bottom();
    // Every other pixel, by its place: rectangles that touch join without a break.
    QList<QRect> dots;
    const auto dot = [&](int x, int y) {
        if ((rect.left + x + rect.top + y) % 2 == 0)
            dots.append(QRect(x, y, 1, 1));
    };
    for (int x = 0; x <= right; ++x) {
        // A rectangle one pixel high has the same upper and lower row. Adding its dots twice would
        // invert them twice and leave nothing to see; the check on the width below does the same
        // for columns. The corners belong to the rows, so the columns start at 1 and stop before
        // the bottom.
        dot(x, 0);
        if (bottom > 0)
            dot(x, bottom);
    }
    for (int y = 1; y < bottom; ++y) {
        dot(0, y);
        if (right > 0)
            dot(right, y);
    }
    // A pen would add an outline and make each dot larger than its one pixel.
    m_painter->setPen(Qt::NoPen);
    m_painter->setBrush(Qt::black);
    m_painter->drawRects(dots);
}

// With the current brush and pen. The outline runs through the middle of its pixels.
void CDC::DrawPath(const QPainterPath &path, bool filled) {
    // Indexed by the pen's style, so the order must follow the values of the PS_ constants.
    // PS_NULL is kept away from it below.
    static constexpr Qt::PenStyle kStyles[] = {Qt::SolidLine, Qt::DashLine, Qt::DotLine, Qt::DashDotLine};
    const CPen &pen = *m_state.pen;
    const double thickness = GetThickness(pen.m_width);
    // A pen is centred on its path, so the path moves by half a line, but by no more than half a
    // unit. At scale 1, a line at x = 3 covers 3 to 4 with width 1, and 2 to 5 with width 3.
    const double middle = std::min(thickness, 1.0) / 2;
    QPen outline(Qt::NoPen);
    if (pen.m_style != PS_NULL)
        outline = QPen(GetInk(pen.m_colour), thickness, kStyles[pen.m_style],
                       pen.m_width > 1 ? Qt::RoundCap : Qt::FlatCap, pen.m_width > 1 ? Qt::RoundJoin : Qt::MiterJoin);
    m_painter->setRenderHint(QPainter::Antialiasing);
    m_painter->setPen(outline);
    m_painter->setBrush(filled ? MakeBrush(*m_state.brush) : Qt::NoBrush);
    m_painter->drawPath(path.translated(middle, middle));
    // The fills elsewhere count on smoothing being off.
    m_painter->setRenderHint(QPainter::Antialiasing, false);
}

BOOL CDC::Rectangle(const RECT &rect) {
    if (!m_painter || rect.right <= rect.left || rect.bottom <= rect.top)
        return FALSE;
    const CPen &pen = *m_state.pen;
    if (pen.m_style == PS_SOLID && pen.m_width <= 1) {
        Fill(ToQtF(rect), *m_state.brush);
        FillSides(ToQtF(rect), GetThickness(1), pen.m_colour, pen.m_colour);
        return TRUE;
    }
    if (pen.m_style == PS_NULL) {
        Fill(ToQtF(rect), *m_state.brush);
        return TRUE;
    }
    QPainterPath path;
    // The path is one unit smaller because DrawPath moves it by half a unit and the pen adds
    // another half. At scale 1, a dashed pen of width 1 on 0 to 10 runs from 0.5 to 9.5 and its
    // ink ends at 10.
    path.addRect(ToQtF(rect).adjusted(0, 0, -1, -1));
    DrawPath(path, true);
    return TRUE;
}

BOOL CDC::Ellipse(const RECT &rect) {
    if (!m_painter)
        return FALSE;
    // Makes room for the outline on the right and bottom; without a pen the ellipse takes the full
    // rectangle.
    const double outline = m_state.pen->m_style == PS_NULL ? 0 : std::min(GetThickness(1), 1.0);
    QPainterPath path;
    path.addEllipse(ToQtF(rect).adjusted(0, 0, -outline, -outline));
    DrawPath(path, true);
    return TRUE;
}

// Closes the outline itself, so the first point need not be repeated. Where the outline crosses
// itself, the path's default odd-even rule decides what is filled.
BOOL CDC::Polygon(const POINT *points, int count) {
    if (!m_painter || count < 2)
        return FALSE;
    QPainterPath path(ToQt(points[0]));
    for (int i = 1; i < count; ++i)
        path.lineTo(ToQt(points[i]));
    path.closeSubpath();
    DrawPath(path, true);
    return TRUE;
}

BOOL CDC::PolyBezier(const POINT *points, int count) {
    if (!m_painter || count < 4)
        return FALSE;
    QPainterPath path(ToQt(points[0]));
    // After the starting point each curve takes three points: two controls and its end, which
    // starts the next curve. Points left over are ignored, so 6 points draw one curve and 7 draw
    // two.
    for (int i = 1; i + 2 < count; i += 3)
        path.cubicTo(ToQt(points[i]), ToQt(points[i + 1]), ToQt(points[i + 2]));
    DrawPath(path, false);
    return TRUE;
}

CPoint CDC::MoveTo(int x, int y) { return std::exchange(m_state.position, CPoint(x, y)); }

BOOL CDC::LineTo(int x, int y) {
    // The position moves even when nothing can be drawn.
    const CPoint from = MoveTo(x, y);
    const CPen &pen = *m_state.pen;
    if (!m_painter)
        return FALSE;
    if (pen.m_style == PS_NULL || from == CPoint(x, y))
        return TRUE;
    if (pen.m_style != PS_SOLID || (from.x != x && from.y != y)) {
        QPainterPath path(ToQt(from));
        path.lineTo(x, y);
        DrawPath(path, false);
        return TRUE;
    }
    const double thickness = GetThickness(pen.m_width);
    // A whole-number division: width 3 puts one unit before the line and width 4 also one, so the
    // extra unit of an even width falls below or to the right.
    const double before = pen.m_width > 1 ? (pen.m_width - 1) / 2 : 0;
    // Towards the left or upwards the first point counts, and again not the last.
    const double start = from.y == y ? (from.x < x ? from.x : x + 1) : (from.y < y ? from.y : y + 1);
    // One of the differences is 0 here, so the sum is the length. From 2 to 6 the line covers 2 to
    // 5; from 6 to 2 it starts at 3 and covers 3 to 6.
    const double length = std::abs(from.x - x) + std::abs(from.y - y);
    m_painter->fillRect(from.y == y ? QRectF(start, y - before, length, thickness)
                                    : QRectF(x - before, start, thickness, length),
                        GetInk(pen.m_colour));
    return TRUE;
}

BOOL CDC::DrawEdge(RECT &rect, UINT edge, UINT flags) {
    if (!m_painter)
        return FALSE;
    const bool hasOuter = edge & (BDR_RAISEDOUTER | BDR_SUNKENOUTER);
    const bool hasInner = edge & (BDR_RAISEDINNER | BDR_SUNKENINNER);
    // One unit for each ring asked for: 2 for EDGE_RAISED, 1 for BDR_SUNKENOUTER alone. Raised or
    // sunken makes no difference to the look.
    const int width = hasOuter + hasInner;
    // Every kind of edge is one soft line; a second ring keeps its room.
    const COLORREF face = GetSysColor(COLOR_3DFACE), line = GetSysColor(COLOR_OUTLINE);
    if (flags & BF_MIDDLE)
        Fill(ToQtF(rect), CBrush(face));
    // The face colour goes first over both rings, then the line covers the outer one.
    if (width > 1)
        FillSides(ToQtF(rect), width, face, face, flags);
    if (width > 0)
        FillSides(ToQtF(rect), GetThickness(1), line, line, flags);
    // Takes the rings off the sides that were asked for, so the caller can go on inside: {0, 0,
    // 20, 10} with EDGE_SUNKEN and BF_RECT becomes {2, 2, 18, 8}.
    if (flags & BF_ADJUST)
        rect = RECT{rect.left + (flags & BF_LEFT ? width : 0), rect.top + (flags & BF_TOP ? width : 0),
                    rect.right - (flags & BF_RIGHT ? width : 0), rect.bottom - (flags & BF_BOTTOM ? width : 0)};
    return TRUE;
}

// In the middle of the rectangle and in the colour of the text.
void CDC::DrawMenuMark(const RECT &rect, UINT mark) {
    const CPoint middle = CRect(rect).CenterPoint();
    const CBrush brush(m_state.textColour);
    const CPen thick(PS_SOLID, 2, m_state.textColour);
    // The brush and pen above live only in this function, and m_state holds bare pointers to them.
    // The whole state must be put back before returning, or they would dangle.
    const CState old = m_state;
    SelectObject(&brush);
    SelectObject(mark == DFCS_MENUCHECK ? &thick : &kNullPen);
    if (mark == DFCS_MENUBULLET) {
        Ellipse({middle.x - 3, middle.y - 3, middle.x + 3, middle.y + 3});
    } else if (mark == DFCS_MENUARROW) {
        const POINT arrow[] = {{middle.x - 2, middle.y - 4}, {middle.x + 2, middle.y}, {middle.x - 2, middle.y + 4}};
        Polygon(arrow, 3);
    } else {
        QPainterPath tick(QPointF(middle.x - 4, middle.y));
        tick.lineTo(middle.x - 1, middle.y + 3);
        tick.lineTo(middle.x + 4, middle.y - 3);
        DrawPath(tick, false);
    }
    m_state = old;
}

BOOL CDC::DrawFrameControl(const RECT &rect, UINT type, UINT state) {
    struct Element {
        UINT type, kind;
        QStyle::PrimitiveElement element;
    };
    // Searched by type and kind together, since kinds repeat: 0 is a check box among buttons and
    // an upward arrow among scroll parts.
    static constexpr Element kElements[] = {
        {DFC_BUTTON, DFCS_BUTTONCHECK, QStyle::PE_IndicatorCheckBox},
        {DFC_BUTTON, DFCS_BUTTONRADIO, QStyle::PE_IndicatorRadioButton},
        {DFC_BUTTON, DFCS_BUTTONPUSH, QStyle::PE_PanelButtonCommand},
        {DFC_SCROLL, DFCS_SCROLLUP, QStyle::PE_IndicatorArrowUp},
        {DFC_SCROLL, DFCS_SCROLLDOWN, QStyle::PE_IndicatorArrowDown},
        {DFC_SCROLL, DFCS_SCROLLLEFT, QStyle::PE_IndicatorArrowLeft},
        {DFC_SCROLL, DFCS_SCROLLRIGHT, QStyle::PE_IndicatorArrowRight},
        {DFC_SCROLL, DFCS_SCROLLCOMBOBOX, QStyle::PE_IndicatorArrowDown},
    };
    if (!m_painter)
        return FALSE;
    // The low byte names the part, the higher bits its look: 0x404 is a radio button, kind 4, that
    // is checked.
    const UINT kind = state & 0xFF;
    if (type == DFC_MENU)
        return DrawMenuMark(rect, kind), TRUE;
    const auto found = std::find_if(std::begin(kElements), std::end(kElements),
                                    [&](const Element &e) { return e.type == type && e.kind == kind; });
    if (found == std::end(kElements))
        return FALSE;

    QStyle::State look = state & DFCS_PUSHED ? QStyle::State_Sunken : QStyle::State_Raised;
    look |= state & DFCS_CHECKED ? QStyle::State_On : QStyle::State_Off;
    QStyleOptionButton option;
    PrepareOption(option, CRect(rect).Size(), !(state & DFCS_INACTIVE), look);
    CPoint at(rect.left, rect.top);
    if (type == DFC_SCROLL) {
        DrawStyled(*this, at, QStyle::PE_PanelButtonCommand, option);
        // The arrow sits on a button panel with 3 units free on each side: in a part of 16 by 16
        // it gets 10 by 10, moved by 3. The panel must be drawn before the option shrinks.
        option.rect.adjust(0, 0, -6, -6);
        at = at + CPoint(3, 3);
    }
    DrawStyled(*this, at, found->element, option);
    return TRUE;
}
