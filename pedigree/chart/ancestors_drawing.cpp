/*
 * Takes the chart from a record to the screen in three steps. PrepareContent gives each cell its
 * text, MeasureContent finds margins and measures and fits the texts to a trial layout, and
 * DrawContent makes the layout that is shown, scaled to the size it gets. That last layout is
 * kept, and GetDrawnBlocks and HitTestContent answer from it. Without measures no layout succeeds,
 * so measuring must come before drawing.
 */
#include "pedigree/chart/ancestors_box.h"

#include "db/record_numbers.h"
#include "db/text/text_style.h"
#include "forms/frames/rule.h"
#include "text/markup/markup_fonts.h"
#include "text/markup/markup_text.h"
#include "ui/controls/looks/default_text_colour.h"
#include "ui/framework/drawing/item_face.h"
#include "ui/framework/drawing/scaling.h"

// The cells of a generation share their texts and differ only in path and caret text. Cell 4, for
// instance, takes the path of the mother's side followed by "MotherFather". A count that can't be
// shown gives no cells.
void CAncestorsBox::PrepareContent(CRegister *reg, int recordNo) {
    const int count = CountShownGenerations();
    m_cellTexts.assign(FirstCellOf(count), {});
    for (int generation = 0; generation < count; ++generation) {
        const CTextAreas areas = GetGenerationText(generation);
        for (int cell = FirstCellOf(generation); cell < FirstCellOf(generation + 1); ++cell)
            m_cellTexts[cell].Prepare(areas, reg, recordNo, GetCellPath(cell), GetSide(cell).caretText);
    }
}

// Measuring.

void CAncestorsBox::ClearLayout() {
    // Empty measures make every layout fail until the chart is measured again. The prepared cell
    // texts are kept, as they don't depend on the size.
    CBox::ClearLayout();
    m_measures = {};
    m_margin = m_sidewaysMargin = {};
    m_drawLayout.Reset();
}

// The chart claims all the room offered, whatever its texts need; the texts are fitted to the
// cells instead.
CSize CAncestorsBox::MeasureContent(CRegister *reg, const CForm &, CDC *dc, const CContentRoom &room) {
    const auto toDevice = [this](const CDecimal &inches) {
        return CSize(ToDeviceLength(inches, m_resolution.cx), ToDeviceLength(inches, m_resolution.cy));
    };
    const CNamedStringMap &styles = GetTextStyleMap(reg);
    CTextStyle titleStyle;
    titleStyle.LoadByName(styles, GetTitleStyleName());

    m_margin = toDevice(m_chart.m_lineSpacing);
    // At 300 units to the inch this is about 9. It is a minimum for the left and right margins,
    // and in sideways cells also for those above and below, where the ends of turned lines lie.
    const CSize clearance = toDevice(Inches(0.03)); // of the ends of a line from the chart's
    m_margin.cx = std::max(m_margin.cx, clearance.cx);
    m_sidewaysMargin = {m_margin.cx, std::max(m_margin.cy, clearance.cy)};
    m_measures = {.size = {room.width, room.height},
                  .line = toDevice(m_chart.m_lineThickness),
                  .titleHeight = PointsToDeviceUnits(titleStyle.m_pointSize + 1, dc) + 2 * m_margin.cy};
    // CloseGaps compares this height with that of the last column's cells. Only the boxes style
    // draws a frame within the cell's height, so only there does it count.
    if (const int count = CountShownGenerations()) {
        CTextStyle nameStyle;
        nameStyle.LoadByName(styles, GetGenerationText(count - 1)[kCentre].styleName);
        const int frame = m_chart.m_gridStyle == kBoxesGrid ? m_measures.line.cy : 0;
        m_measures.lastCellHeight =
            CMarkupFontCache::GetFont(*dc, nameStyle).metrics.tmHeight + 2 * (m_margin.cy + frame);
    }
    // DrawContent will lay out anew with the new measures. The layout below is a local one that
    // serves to find the room for the texts.
    m_drawLayout.Reset();
    if (CAncestorsBoxLayout layout; layout.Layout(m_chart, m_measures.size, m_measures))
        LayOutTexts(styles, dc, layout);
    return m_measures.size;
}

void CAncestorsBox::LayOutTexts(const CNamedStringMap &styles, CDC *dc, const CAncestorsBoxLayout &layout) {
    const auto roomIn = [](const CRect &rect, CSize margin) {
        return CContentRoom{std::max(rect.Width() - 2 * margin.cx, 0), std::max(rect.Height() - 2 * margin.cy, 0)};
    };
    // Three generations have 14 cells and four have 30, so texts prepared for another count would
    // be paired with the wrong cells or run past the end. Once cleared, they are skipped by the
    // loop below and by GetDrawnBlocks.
    if (m_cellTexts.size() != layout.m_cells.size()) // prepared with other settings
        m_cellTexts.clear();
    for (int generation = 0; generation < m_chart.m_count && !m_cellTexts.empty(); ++generation) {
        const CTextAreas areas = GetGenerationText(generation);
        for (int cell = FirstCellOf(generation); cell < FirstCellOf(generation + 1); ++cell)
            m_cellTexts[cell].LayOut(styles, dc, areas, roomIn(layout.m_cells[cell], GetMargin(cell)),
                                     IsSideways(cell) ? CBoxAreaTexts::kVertical : CBoxAreaTexts::kKeepNotes);
    }

    // Titles say the same for every record, so they are prepared here, without one, and not in
    // PrepareContent. There are none when the layout has no titles.
    m_titleTexts.assign(layout.m_titles.size(), {});
    for (int generation = 0; generation < int(m_titleTexts.size()); ++generation) {
        const CTextAreas areas = GetTitleText(generation);
        m_titleTexts[generation].Prepare(areas, nullptr, kNoRecord);
        m_titleTexts[generation].LayOut(styles, dc, areas, roomIn(layout.m_titles[generation], m_margin));
    }
}

// Drawing.

std::vector<CAncestorsBox::CDrawnBlock> CAncestorsBox::GetDrawnBlocks(CPoint contentOrigin) const {
    // The blocks point into the text vectors of this box, so they must not be used after it has
    // been prepared or measured again. Titles come first, then cells in the order of their
    // numbers.
    const CPoint origin = contentOrigin + m_drawLayout.GetOffset();
    std::vector<CDrawnBlock> blocks;
    const auto add = [&](const CRect &rect, CSize layoutMargin, COLORREF colour, const CBoxAreaTexts &texts) {
        // The margins were measured in units of the layout, while the rectangles are already those
        // of the drawing.
        const CSize margin = ScaleSizeToDevice(layoutMargin);
        CRect textRect = rect + origin;
        textRect.DeflateRect(margin.cx, margin.cy);
        blocks.push_back({rect + origin, textRect, colour, &texts});
    };
    for (std::size_t i = 0; i < std::min(m_titleTexts.size(), m_drawLayout.m_titles.size()); ++i)
        add(m_drawLayout.m_titles[i], m_margin, m_chart.m_titleBackground, m_titleTexts[i]);
    for (std::size_t i = 0; i < std::min(m_cellTexts.size(), m_drawLayout.m_cells.size()); ++i)
        add(m_drawLayout.m_cells[i], GetMargin(int(i)), m_chart.GetCellColour(IsMaleCell(int(i))), m_cellTexts[i]);
    return blocks;
}

// What has no colour of its own shows the background of the box, which lies there already.
void CAncestorsBox::DrawContent(const CBoxDrawing &drawing, const CRect &content, const CRect &clip) {
    CDC *dc = drawing.dc;
    // The layout is reused while the size stays the same. A failed one has been reset, so it is
    // tried again at the next drawing.
    if (!m_drawLayout.IsValid() || m_drawLayout.m_givenSize != content.Size())
        m_drawLayout.Layout(m_chart, content.Size(), m_measures);
    if (!m_drawLayout.IsValid())
        return DrawTextInEllipse(dc, content, "Too Small To Show", 9, true, RGB(127, 127, 127), RGB(255, 255, 255),
                                 RGB(0, 0, 0));

    const COLORREF ink = m_chart.m_lineColour != kAutomaticColour ? m_chart.m_lineColour : GetDefaultTextColour(dc);
    for (const CRect &line : m_drawLayout.m_lines)
        DrawRule(dc, line + (content.TopLeft() + m_drawLayout.GetOffset()), clip, ink);
    for (const CDrawnBlock &block : GetDrawnBlocks(content.TopLeft())) {
        // Cut to the clip, so that no colour is painted outside the part being drawn.
        if (CRect visible; block.colour != kAutomaticColour && visible.IntersectRect(block.rect, clip))
            FillRectSolid(dc, visible, block.colour);
        // Empty when the margins take up the whole cell; the colour is then shown without a text.
        if (!block.textRect.IsRectEmpty())
            block.texts->Draw(dc, block.textRect, clip, m_drawRect.Size(), m_layoutSize, drawing.deviceFlags);
    }
}

void CAncestorsBox::HitTestContent(CPoint inContent, UINT, CHit &hit) const {
    // A point on a title, a line or a gap leaves the hit as it was, and so does any point before
    // the first drawing.
    if (const int cell = m_drawLayout.FindCell(inContent); cell >= 0) {
        hit.route = GetCellPath(cell);
        hit.cursorId = CHit::kRouteCursor;
    }
}
