// How a form window paints its sheets.

#include "formview/window/design_mode.h"
#include "formview/window/doc_form_wnd.h"
#include "formview/window/rulers.h"
#include "platform/window/drawing/dc.h"
#include "platform/window/drawing/rect_tracker.h"
#include "ui/framework/drawing/dark_desktop.h"
#include "ui/framework/drawing/shared_drawing.h"

namespace {

// Automatic colours are those of print, whatever the desktop's are.
class CPaperDC : public CPaintDC {
public:
    using CPaintDC::CPaintDC;
    int GetDeviceCaps(int index) const override {
        return index == TECHNOLOGY ? DT_RASPRINTER : CPaintDC::GetDeviceCaps(index);
    }
};

// Frame and shadow lie outside the paper. For paper from 100 to 200, the frame reaches from 98 to
// 202, and the shadow goes on to 204 at the right and bottom.
void DrawPaper(CDC &dc, const CRect &paper) {
    constexpr int kFrame = 2, kShadow = 2;
    CRect framed = paper;
    framed.InflateRect(kFrame, kFrame);
    const CRect shadow = framed + CPoint(kShadow, kShadow);
    dc.FillRect(CRect(framed.right, shadow.top, shadow.right, shadow.bottom), GetSharedBrush(COLOR_BTNSHADOW));
    dc.FillRect(CRect(shadow.left, framed.bottom, shadow.right, shadow.bottom), GetSharedBrush(COLOR_BTNSHADOW));
    // Two frames of one pixel, from the outside in, which end just at the edge of the paper.
    for (int i = 0; i < kFrame; ++i, framed.DeflateRect(1, 1))
        dc.FrameRect(framed, GetSharedBrush(COLOR_3DDKSHADOW));
    dc.FillRect(paper, &kWhiteBrush);
}

// In the outer half of the margins, where the edges of the printable area would meet those of the paper.
void DrawMarginMarks(CDC &dc, const CRect &paper, const CRect &printable) {
    static constexpr CBrush kOnDarkDesktop(RGB(224, 224, 224)); // whose own face would look like print
    const CBrush *brush = IsDarkDesktop() ? &kOnDarkDesktop : GetSharedBrush(COLOR_BTNFACE);
    // The right and bottom edges of a rectangle are exclusive, so its last pixel is one less. With
    // the paper's top at 0 and the printable area's at 40, the upper marks run from 0 to 20.
    for (int x : {printable.left, printable.right - 1}) {
        dc.FillRect(CRect(x, paper.top, x + 1, paper.top + (printable.top - paper.top) / 2), brush);
        dc.FillRect(CRect(x, paper.bottom - (paper.bottom - printable.bottom) / 2, x + 1, paper.bottom), brush);
    }
    for (int y : {printable.top, printable.bottom - 1}) {
        dc.FillRect(CRect(paper.left, y, paper.left + (printable.left - paper.left) / 2, y + 1), brush);
        dc.FillRect(CRect(paper.right - (paper.right - printable.right) / 2, y, paper.right, y + 1), brush);
    }
}

// Just inside the box, so that it goes when the box is drawn again.
void DrawSelectionMark(CDC &dc, const CRect &box, const CRect &page) {
    CRectTracker mark(box, CRectTracker::hatchedBorder | CRectTracker::resizeOutside);
    // How far the tracker's border reaches beyond its rectangle. Shrinking the rectangle by as
    // much on each side, say 4 pixels, makes the border end at the edge of the box.
    const int band = box.left - mark.GetTrueRect().left;
    mark.m_rect.DeflateRect(band, band);

    // The mark is drawn while the page is still being drawn, so its clipping and colours must not
    // stay for the boxes that follow.
    const int saved = dc.SaveDC();
    dc.IntersectClipRect(page);
    dc.SetTextColor(RGB(255, 255, 0));
    dc.SetBkColor(RGB(0, 0, 255));
    mark.Draw(&dc);
    dc.RestoreDC(saved);
}

} // namespace

void CDocFormWnd::OnPaint() {
    PrepareForm(); // first, for it may bring scroll bars and leave more to paint
    CPaperDC dc(this);
    OnPrepareDC(&dc);
    OnDraw(&dc);
}

void CDocFormWnd::OnDraw(CDC *dc) {
    const CRect update = dc->GetClipBox();
    // Done even without a geometry, so a window with no form to show is blank and not left
    // unpainted.
    dc->FillRect(update, GetSharedBrush(COLOR_BTNFACE));
    if (!m_geometry || update.IsRectEmpty())
        return;
    // The update area is in window coordinates, the pages are on the canvas. With cells of 1000,
    // an area from 1500 to 2600 on the canvas needs pages 1 and 2 only.
    const CRect onCanvas = update + GetScrollPosition();
    const int cellHeight = m_geometry->GetCellSize().cy;
    for (int page = onCanvas.top / cellHeight; page < GetPageCount() && page * cellHeight < onCanvas.bottom; ++page)
        DrawSheet(*dc, page, update);
}

void CDocFormWnd::DrawSheet(CDC &dc, int page, const CRect &update) {
    const CPageGeometry::CPageRects rects = m_geometry->GetPageRects(page);
    // From here on everything is in window coordinates.
    const CRect paper = rects.paper - GetScrollPosition(), printable = rects.printable - GetScrollPosition();
    DrawPaper(dc, paper);
    if (DesignModeOn)
        DrawRulers(dc, paper, m_geometry->GetGap(), m_geometry->GetPixelsPerInchX(), m_geometry->GetPixelsPerInchY());

    // Frame and shadow may need paint where the paper does not, so they are drawn before this
    // test. The contents are not.
    CRect visible;
    if (!visible.IntersectRect(paper, update))
        return;
    DrawMarginMarks(dc, paper, printable);
    // A preview has no record to show, so it gets placeholders. The callback puts the mark over
    // the selected box on each page where that box is drawn.
    m_form.DrawPage(&dc, {.page = page,
                          .pageRect = printable,
                          .paper = paper,
                          .clip = visible,
                          .flags = kDrawForScreen | (m_mode == kPreview ? kDrawPlaceholders : kDrawContents),
                          .deviceFlags = m_deviceFlags,
                          .printerColourBits = m_printerColourBits,
                          .afterBox = [&](const CBox &box, const CRect &rect) {
                              if (!m_selectedBox.IsEmpty() && box.GetName() == m_selectedBox)
                                  DrawSelectionMark(dc, rect, printable);
                          }});
}
