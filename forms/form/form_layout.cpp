/*
 * Finds a place for each box, though one may depend on the position or size of another. PlaceBoxes
 * repeats a step over the unplaced boxes until a pass gets no further. Layout passes it a step
 * that works with a device and then counts the pages; SolveFormLayout passes one that needs no
 * device and names a box that is left over. The layout becomes valid only at the very end, so a
 * failed one has no pages to draw.
 */
#include "forms/form/form.h"

#include "platform/data/base/scopes.h"
#include "platform/window/drawing/dc.h"

#include <algorithm>
#include <utility>

CBox *CForm::PlaceBoxes(const std::function<BOOL(CBox &)> &step) {
    for (const auto &box : m_boxes)
        box->ClearLayout();
    BuildBoxIndex();
    const CAtScopeEnd drop([this] { DropBoxIndex(); });

    // The exchange tests the flag and clears it for the coming pass. If the first box depends on
    // the second, the first pass can place the second and the next pass the first. A step may
    // return TRUE only when it got further, or the loop would not end.
    for (bool progress = true; std::exchange(progress, false);)
        for (const auto &box : m_boxes)
            if (!box->IsPlaced() && step(*box))
                progress = true;
    const auto unplaced = std::ranges::find_if_not(m_boxes, &CBox::IsPlaced);
    return unplaced == m_boxes.end() ? nullptr : unplaced->get();
}

BOOL CForm::Layout(CRegister *reg, CDC *dc, CSize pageSize, UINT layoutFlags) {
    ClearLayout();
    m_layout.resolution = {dc->GetDeviceCaps(LOGPIXELSX), dc->GetDeviceCaps(LOGPIXELSY)};
    m_layout.pageSize = pageSize;
    m_layout.pageMargins = m_pageDecoration.m_pageBorder.GetInsets(m_layout.resolution);
    const CRect printable = InsideInsets(CRect({}, pageSize), m_layout.pageMargins);
    m_layout.printableSize = printable.Size();
    if (m_layout.resolution.cx <= 0 || m_layout.resolution.cy <= 0 || printable.IsRectEmpty())
        return FALSE;
    if (PlaceBoxes([&](CBox &box) { return box.ResolveLayoutStep(reg, *this, dc, layoutFlags); }))
        return FALSE;

    CSize &extent = m_layout.contentExtent;
    for (const auto &box : m_boxes) {
        const CRect rect = box->GetPlacedRect();
        extent = {std::max(extent.cx, rect.right), std::max(extent.cy, rect.bottom)};
    }
    // Rounds up: with pages 4500 high, an extent of 4500 gives 1 page and 4501 gives 2. An extent
    // of 0 gives no page.
    const int pageCount = (extent.cy + pageSize.cy - 1) / pageSize.cy;
    if (pageCount > kMostPages || std::max(extent.cx, extent.cy) >= kFarthestInLayout)
        return FALSE;

    for (const auto &box : m_boxes)
        box->MeasureInPlace(reg, *this, dc);
    m_layout.pageCount = pageCount;
    m_layout.isValid = true;
    return TRUE;
}

CBox *CForm::FindMainBox() const {
    CBox *tallest = nullptr;
    // Of several boxes of the same height the first one is kept.
    for (const auto &box : m_boxes)
        if (box->CanBeMainBox() && (!tallest || box->m_layoutSize.cy > tallest->m_layoutSize.cy))
            tallest = box.get();
    return tallest;
}

CString CForm::SolveFormLayout() {
    ClearLayout();
    const CBox *unplaced = PlaceBoxes([this](CBox &box) { return box.MarkResolvable(*this); });
    if (!unplaced)
        return {};
    return "There are circular dependencies on the position or size of '" + unplaced->GetName() +
           "' which mean they cannot be determined as it is.";
}
