/*
 * Draws one page of a form that has been laid out: the watermark, then the boxes in their order,
 * then the border. In the layout the pages lie below one another in one long strip; a box is moved
 * up to its page and scaled from layout units to the target rectangle. The resolution is scaled
 * along with it, so that borders and watermark keep their proportion to the boxes. Layout has to
 * succeed first, since its page size is the divisor of every scale.
 */
#include "forms/form/form.h"

#include "core/program/colour_depth.h"
#include "core/texts/page_ranges.h"
#include "pictures/cached_picture.h"
#include "pictures/picture.h"
#include "platform/data/base/scopes.h"
#include "platform/window/drawing/greys.h"
#include "ui/framework/drawing/scaling.h"
#include "ui/framework/drawing/shared_drawing.h"

#include <cmath>

CRect CForm::GetBoxRectOnPage(const CBox &box, int page, const CRect &pageRect) const {
    // Pages count from 0. With pages 4500 high, a box whose top is at 5000 gets 500 on page 1;
    // when the page is drawn at half size, that is 250 below the top of pageRect.
    const CRect onPage = box.GetPlacedRect() - CPoint(0, page * m_layout.pageSize.cy);
    return ScaleRect(onPage, pageRect.Size(), m_layout.pageSize) + pageRect.TopLeft();
}

// A page is a whole number of units wide and high. Scales that differ by no more than that are taken for one, or lines
// across might come out a unit thicker than lines down.
CResolution CForm::GetDrawnResolution(const CRect &pageRect) const {
    const double across = double(pageRect.Width()) / m_layout.pageSize.cx;
    const double down = double(pageRect.Height()) / m_layout.pageSize.cy;
    // A page of 6000 by 4500 drawn in 601 by 450 has scales of about 0.10017 and 0.1. They differ
    // by 0.00017, less than the 0.00039 allowed, so the scale across serves for both.
    const bool isEven = std::abs(across - down) <= 1.0 / m_layout.pageSize.cx + 1.0 / m_layout.pageSize.cy;
    return {m_layout.resolution.cx * across, m_layout.resolution.cy * (isEven ? across : down)};
}

void CForm::DrawPage(CDC *dc, const CPageDrawing &drawing) {
    // The page count is 0 until Layout has succeeded, so a form without a layout stops here too.
    if (drawing.page < 0 || drawing.page >= m_layout.pageCount)
        return;
    const CRect paper = drawing.paper.IsRectEmpty() ? drawing.pageRect : drawing.paper;
    CRect clip;
    if (!clip.IntersectRect(paper, drawing.clip.IsRectEmpty() ? paper : drawing.clip))
        return;
    const CValueScope grey(g_drawsInGrey, drawing.deviceFlags & kColourOff);
    DrawWatermark(dc, drawing, paper, clip);
    // Narrowed only after the watermark, which may cover the whole sheet; boxes and border stay
    // within the page.
    if (!clip.IntersectRect(clip, drawing.pageRect))
        return;

    const CBoxDrawing boxDrawing{dc, drawing.flags, drawing.deviceFlags, GetDrawnResolution(drawing.pageRect),
                                 drawing.reachable};
    for (const auto &box : m_boxes) {
        const CRect rect = GetBoxRectOnPage(*box, drawing.page, drawing.pageRect);
        // This also sorts out the boxes of other pages, whose rectangles fall outside the clip. A
        // box that crosses a page break meets the clip on both pages and is drawn on each.
        if (!CRect().IntersectRect(rect, clip))
            continue;
        box->Draw(boxDrawing, rect, clip);
        // Lasts until the end of this turn of the loop, so afterBox draws in colour while the next
        // box follows the page's setting again.
        const CValueScope marksHaveColours(g_drawsInGrey, false);
        if (drawing.afterBox)
            drawing.afterBox(*box, rect);
    }
    DrawPageBorder(dc, drawing.pageRect, clip);
}

void CForm::DrawPageBorder(CDC *dc, const CRect &pageRect, const CRect &clip) const {
    // Callers can come here without DrawPage and its check of the page count; a page size of zero
    // would be a divisor in GetDrawnResolution.
    if (m_layout.pageSize.cx > 0 && m_layout.pageSize.cy > 0)
        m_pageDecoration.m_pageBorder.Draw(dc, pageRect, clip, GetDrawnResolution(pageRect));
}

static CPictureOptions GetWatermarkOptions(const CPageDecoration &page, const CPageDrawing &drawing) {
    const int dpi = std::max(page.m_watermarkDpi, 0);
    const CChosenColours colours =
        drawing.flags & kDrawForPaper || page.m_screenUsesPrintSettings
            ? ChooseColourDepth(dpi, page.m_printColourDepth, page.m_printSmoothing, drawing.printerColourBits)
            : ChooseColourDepth(dpi, page.m_screenColourDepth, page.m_screenSmoothing, ScreenColourDepth());
    // Magnification and fade are kept as percentages and become factors here: 150 gives 1.5.
    return {.resolution = {dpi, dpi},
            .scale = page.m_watermarkMagnification.GetDouble() / 100,
            .colourDepth = colours.bitsPerPixel,
            .colourFlag = colours.colourFlag,
            .page = PageFromPageRanges(drawing.page, page.m_watermarkPages.View()),
            .colour = page.m_watermarkColour,
            .lightenFactor = page.m_watermarkFade.GetDouble() / 100,
            .maskFlag = page.m_watermarkTransparent != 0};
}

void CForm::DrawWatermark(CDC *dc, const CPageDrawing &drawing, const CRect &paper, CRect clip) const {
    const CPageDecoration &page = m_pageDecoration;
    CCachedPicture cached;
    if (m_watermarkPath.IsEmpty() || !cached.Load(m_watermarkPath, GetWatermarkOptions(page, drawing)))
        return;

    const CRect border = ScaleRect(m_layout.pageMargins, drawing.pageRect.Size(), m_layout.pageSize);
    // The margins are in layout units and were scaled to the device above. A watermark that bleeds
    // ignores them and takes the whole sheet.
    const CRect area = page.m_watermarkBleed ? paper : InsideInsets(drawing.pageRect, border);
    // Only cut tiles are clipped to the area; in the other modes the clip stays as DrawPage passed
    // it.
    if (page.m_watermarkTiling == kCutTiles && !clip.IntersectRect(clip, area))
        return;
    const CResolution resolution = GetDrawnResolution(drawing.pageRect);
    const CPicture &picture = *cached.GetPicture();
    picture.DrawTiled(dc, area, clip, {}, picture.GetScaledSize(resolution.x, resolution.y),
                      {.place = page.m_watermarkAlign,
                       .mode = page.m_watermarkTiling,
                       .fit = page.m_watermarkStretch != 0,
                       .shift = {ToDeviceLength(page.m_watermarkShiftX, resolution.x),
                                 ToDeviceLength(page.m_watermarkShiftY, resolution.y)}});
}
