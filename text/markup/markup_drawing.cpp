// Draws a laid-out text. All is worked out in the frame of the text, whose x runs along the lines from the corner
// where the first one begins; only the last step knows which way that is on the device.

#include "platform/window/drawing/dc.h"
#include "text/markup/markup_picture.h"
#include "text/markup/markup_text.h"
#include "ui/controls/looks/default_text_colour.h"

#include <cmath>

// Serves one call of CMarkupText::Draw. The constructor saves the device context and the
// destructor restores it, which takes back clip, font and colours. As that runs before the members
// are destroyed, m_drawFont is no longer selected when it goes.
class CMarkupPainter {
public:
    CMarkupPainter(const CMarkupText &text, CDC &dc, const CRect &destination, const CRect &clip, UINT flags);
    ~CMarkupPainter() { m_dc.RestoreDC(m_saved); }
    void Draw();

private:
    struct CRunPlace {
        double left, width; // in fractions of a unit, so that the gaps between runs stay even
        int top, bottom, baseline;
    };

    void DrawLine(const CMarkupLine &line, bool isLast);
    void DrawRun(const CMarkupTextRun &run, CRunPlace place, bool hasEllipsis);
    CString Shorten(CString text, CRunPlace &place) const;
    void SelectDrawFont(int fontIndex);

    double ScaleX(int x) const { return x * m_scaleX; }
    int ScaleY(int y) const { return int(std::lround(y * m_scaleY)); }
    CRect ToDevice(const CRect &rect) const;
    CRect FromDevice(const CRect &rect) const;

    const CMarkupText &m_text;
    CDC &m_dc;
    // The order matters: FromDevice reads m_destination, so that has to be set before m_clip and
    // the scales.
    const CRect m_destination, m_deviceClip, m_clip;
    const UINT m_flags;
    const double m_scaleX, m_scaleY;
    const int m_saved;
    CFont m_drawFont;
    int m_selectedFontIndex = -1;
};

CMarkupPainter::CMarkupPainter(const CMarkupText &text, CDC &dc, const CRect &destination, const CRect &clip,
                               UINT flags)
    : m_text(text), m_dc(dc), m_destination(destination), m_deviceClip(clip), m_clip(FromDevice(clip)), m_flags(flags),
      m_scaleX(double(FromDevice(destination).Width()) / text.m_width),
      m_scaleY(double(FromDevice(destination).Height()) / text.m_height), m_saved(dc.SaveDC()) {
    // Only after SaveDC in the initializers, or RestoreDC would leave the narrower clip behind.
    dc.IntersectClipRect(clip);
}

CRect CMarkupPainter::ToDevice(const CRect &rect) const {
    if (!m_text.m_vertical)
        return rect + m_destination.TopLeft();
    // A vertical text reads upwards from the bottom left corner. With that at (5, 100), a rect
    // from (10, 0) to (30, 12) becomes (5, 70) to (17, 90); FromDevice goes the same way back.
    return CRect(rect.top, -rect.right, rect.bottom, -rect.left) + CPoint(m_destination.left, m_destination.bottom);
}

CRect CMarkupPainter::FromDevice(const CRect &rect) const {
    if (!m_text.m_vertical)
        return rect - m_destination.TopLeft();
    const CRect moved = rect - CPoint(m_destination.left, m_destination.bottom);
    return {-moved.bottom, moved.left, -moved.top, moved.right};
}

void CMarkupPainter::Draw() {
    const std::vector<CMarkupLine> &lines = m_text.m_lines;
    const auto isAbove = [this](const CMarkupLine &line) { return ScaleY(line.rect.bottom) <= m_clip.top; };
    // The lines stand in order from top to bottom, so the first one in the clip is found by
    // halving, and the loop may end at the first one below it.
    for (auto line = std::ranges::partition_point(lines, isAbove);
         line != lines.end() && ScaleY(line->rect.top) < m_clip.bottom; ++line)
        DrawLine(*line, &*line == &lines.back());
}

void CMarkupPainter::DrawLine(const CMarkupLine &line, bool isLast) {
    const CRect rect = line.rect + CPoint(m_text.m_leftOverhang, 0);
    const bool isClipped = ScaleX(rect.right) > m_clip.right + 0.5;
    const bool hasEllipsis =
        isLast && (m_flags & CMarkupText::kEllipsis || (m_flags & CMarkupText::kEllipsisWhenClipped && isClipped));
    CRunPlace place{ScaleX(rect.left + line.firstX), 0, ScaleY(rect.top), ScaleY(rect.bottom),
                    ScaleY(rect.top + line.maxAscent)};
    const int lean = place.bottom - place.top; // no letter reaches further out of its run
    for (const CMarkupTextRun &run : line.runs) {
        // Moves on by the width of the run before, which is 0 for the first: widths of 10 and 20
        // put three runs at 0, 10 and 30 from the beginning.
        place.left += std::exchange(place.width, ScaleX(run.width));
        const double right = place.left + place.width;
        if (place.left >= m_clip.right + lean)
            return;
        // The dots go to the run that reaches the edge of the clip, or else to the last one; what
        // follows is left out.
        const bool endsLine = hasEllipsis && (right >= m_clip.right || &run == &line.runs.back());
        if (right > m_clip.left - lean)
            DrawRun(run, place, endsLine);
        if (endsLine)
            return;
    }
}

void CMarkupPainter::DrawRun(const CMarkupTextRun &run, CRunPlace place, bool hasEllipsis) {
    if (run.picture) {
        // Both edges are rounded from exact places, so a neighbour that begins where this one ends
        // gets the same edge.
        const CRect rect(int(std::lround(place.left)), place.top, int(std::lround(place.left + place.width)),
                         place.bottom);
        run.picture->Draw(m_dc, ToDevice(rect), m_deviceClip);
    }
    if (run.text.IsEmpty())
        return;
    // Before Shorten, which measures with the font that is selected.
    SelectDrawFont(run.fontIndex);
    const CString shortened = hasEllipsis ? Shorten(run.text, place) : CString();
    const std::string_view text = hasEllipsis ? shortened : run.text;
    if (m_text.m_vertical)
        m_dc.DrawTextRun(m_destination.left + place.baseline, m_destination.bottom - place.left, place.width, text,
                         true);
    else
        m_dc.DrawTextRun(m_destination.left + place.left, m_destination.top + place.baseline, place.width, text);
}

CString CMarkupPainter::Shorten(CString text, CRunPlace &place) const {
    constexpr char kDots[] = "...";
    const int dots = m_dc.GetTextExtent(kDots).cx;
    const auto measure = [&](int count) { return m_dc.GetTextExtent(text, count).cx; };
    int kept = 0;
    // With letters of 10, dots of 6 and 50 units of room, four letters are kept, as 46 fits and 56
    // doesn't. Even if none is kept, the dots are drawn.
    while (kept < text.GetLength() && place.left + measure(kept + 1) + dots <= m_clip.right)
        ++kept;
    place.width += measure(kept) + dots - measure(text.GetLength());
    return text.Left(kept) + kDots;
}

void CMarkupPainter::SelectDrawFont(int fontIndex) {
    if (std::exchange(m_selectedFontIndex, fontIndex) == fontIndex)
        return;
    auto [font, colour] = m_text.m_fonts[fontIndex];
    // Negative, as Windows takes that for the height of the letters; 0 would ask for a default
    // size, so -12 at a scale of 0.02 becomes -1.
    font.lfHeight = std::min(ScaleY(font.lfHeight), -1);
    m_drawFont.CreateFontIndirect(font);
    m_dc.SelectObject(&m_drawFont);
    if (m_flags & CMarkupText::kBlack)
        colour = RGB(0, 0, 0);
    m_dc.SetTextColor(colour == kAutomaticColour ? GetDefaultTextColour(&m_dc) : colour);
}

void CMarkupText::Draw(CDC *dc, const RECT &destination, const RECT &clip, UINT flags) const {
    // The painter divides by both sizes.
    if (m_width > 0 && m_height > 0 && !CRect(destination).IsRectEmpty() && !CRect(clip).IsRectEmpty())
        CMarkupPainter(*this, *dc, destination, clip, flags).Draw();
}
