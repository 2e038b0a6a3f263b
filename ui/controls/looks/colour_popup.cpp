/*
 * Shows a popup of colour cells and reports one colour to its owner. The constructor finds the
 * cell of the current colour, lays the cells out and opens the window at the resulting size. Mouse
 * and arrow keys both go through SetHotCell, which also records the colour in m_colour.
 * CloseChosen sends that colour, after a detour through the colour dialog for the cell below the
 * grid, while CloseCancelled reports only the closing.
 */
#include "ui/controls/looks/colour_popup.h"

#include "core/terms/terms.h"
#include "persist/colours.h"
#include "persist/settings.h"
#include "platform/window/core/message_map.h"
#include "platform/window/dialogs/system_dialogs.h"
#include "platform/window/drawing/dc.h"
#include "platform/window/drawing/system_colours.h"
#include "ui/framework/drawing/shared_drawing.h"

#include <algorithm>

const CMessageMap CColourPopup::messageMap{&CPopupWnd::messageMap,
                                           {
                                               on::Paint<&CColourPopup::OnPaint>(),
                                               on::MouseMove<&CColourPopup::OnMouseMove>(),
                                               on::LButtonUp<&CColourPopup::OnLButtonUp>(),
                                               on::KeyDown<&CColourPopup::OnKeyDown>(),
                                           }};

// Each grid cell indexes GetNamedColours directly, so that list must hold at least 44 entries.
constexpr int kColumns = 11, kRows = 4, kColourCount = kColumns * kRows;
constexpr int kCellSide = 18, kEdge = 2;

CColourPopup::CColourPopup(CPoint origin, CPoint above, CWnd *owner, COLORREF colour, CCustomColours *customColours,
                           const CString &topText)
    : m_owner(owner->m_hWnd), m_initialColour(colour), m_colour(colour), m_customColours(customColours),
      m_topText(ExpandTerms(topText)), m_otherText(!customColours       ? ""
                                                   : g_bAmericanEnglish ? "Other Colors..."
                                                                        : "Other Colours...") {
    // Both texts must be set by now, because FindCell uses them to decide which extra cells exist.
    // The chosen cell only marks the current colour; no cell is hot until the mouse or a key makes
    // one so.
    m_chosenCell = FindCell(colour);
    CRect frame(CPoint(), Layout());
    AdjustWindowRectEx(&frame, WS_POPUP | WS_BORDER, FALSE, 0);
    CreatePopup(owner, FitPopupRect(origin, above, frame.Size()));
}

// --- Cells

CSize CColourPopup::Layout() {
    // Sets the rectangles and the grid origin that GetCellRect depends on, and returns the client
    // size. With texts 13 high and narrower than the grid, the top cell spans 2 to 19, the grid
    // starts at 25, the lower cell spans 101 to 118, and the popup is 202 by 120.
    const CDC dc;
    const CSize top = dc.GetTextExtent(m_topText), other = dc.GetTextExtent(m_otherText);
    const int textHeight = std::max(top.cy, other.cy) + 2 * kEdge;
    const int width = std::max({kColumns * kCellSide, top.cx, other.cx}) + 2 * kEdge;

    m_gridOrigin = {kEdge, kEdge};
    if (!m_topText.IsEmpty()) {
        m_topRect = {kEdge, kEdge, width - kEdge, kEdge + textHeight};
        m_gridOrigin.y += m_topRect.bottom + 2 * kEdge;
    }
    const int height = m_gridOrigin.y + kRows * kCellSide + kEdge;
    if (m_otherText.IsEmpty())
        return {width, height};
    m_otherRect = {kEdge, height + kEdge, width - kEdge, height + kEdge + textHeight};
    return {width, m_otherRect.bottom + kEdge};
}

CRect CColourPopup::GetCellRect(int cell) const {
    // kNoCell yields an empty rectangle, so it can be invalidated or hit-tested without effect.
    if (cell < 0)
        return cell == kTopCell ? m_topRect : cell == kOtherCell ? m_otherRect : CRect();
    // Cells count along the rows: cell 13 is in column 2 of row 1, 36 to the right of the grid
    // origin and 18 below it.
    return {m_gridOrigin + CPoint(cell % kColumns * kCellSide, cell / kColumns * kCellSide),
            CSize(kCellSide, kCellSide)};
}

// This order is also the ring that GetNeighbour walks, and painting and hit testing visit the same
// cells.
std::vector<int> CColourPopup::GetCells() const {
    std::vector<int> cells;
    if (!m_topText.IsEmpty())
        cells.push_back(kTopCell);
    for (int cell = 0; cell < kColourCount; ++cell)
        cells.push_back(cell);
    if (!m_otherText.IsEmpty())
        cells.push_back(kOtherCell);
    return cells;
}

int CColourPopup::FindCell(COLORREF colour) const {
    if (colour == kAutomaticColour && !m_topText.IsEmpty())
        return kTopCell;
    const auto colours = GetNamedColours();
    // The place in the list of names is the cell number. A colour without a name belongs to the
    // lower cell if there is one, otherwise to none.
    if (const auto named = std::ranges::find(colours, colour, &CNamedColour::colour); named != colours.end())
        return int(named - colours.begin());
    return m_otherText.IsEmpty() ? kNoCell : kOtherCell;
}

int CColourPopup::HitTest(CPoint at) const {
    for (int cell : GetCells())
        if (GetCellRect(cell).PtInRect(at))
            return cell;
    return kNoCell;
}

// The cells form a ring. A key that leaves the grid goes on from its first or last colour.
int CColourPopup::GetNeighbour(UINT key) const {
    const int direction = key == VK_RIGHT || key == VK_DOWN ? 1 : -1;
    const int inGrid = m_hotCell + direction * (key == VK_UP || key == VK_DOWN ? kColumns : 1);
    // Down from cell 5 gives 16 and stays in the grid. Down from 40 would give 51, so the ring
    // below takes over.
    if (m_hotCell >= 0 && inGrid >= 0 && inGrid < kColourCount)
        return inGrid;

    // With no hot cell the start is also the last colour for Right and Down, or the first for Left
    // and Up. The first press therefore lands just outside the grid, or at its opposite end if no
    // text cell is there.
    const int from = m_hotCell < kNoCell ? m_hotCell : direction > 0 ? kColourCount - 1 : 0;
    const std::vector<int> cells = GetCells();
    const int count = int(cells.size()), place = int(std::ranges::find(cells, from) - cells.begin());
    // Adding the count keeps the index from going negative: in a ring of 46, going back from place
    // 0 gives 45.
    return cells[(place + direction + count) % count];
}

void CColourPopup::SetHotCell(int cell) {
    // The old cell must be repainted as well, or its highlight would remain.
    for (int changed : {m_hotCell, cell}) {
        const CRect rect = GetCellRect(changed);
        InvalidateRect(&rect, FALSE);
    }
    m_hotCell = cell;
    // The lower cell leaves m_colour alone, since its colour is known only after the dialog.
    if (cell == kTopCell)
        m_colour = kAutomaticColour;
    else if (cell >= 0)
        m_colour = GetNamedColours()[cell].colour;
}

// --- Drawing

void CColourPopup::OnPaint() {
    CPaintDC dc(this);
    for (int cell : GetCells())
        cell < 0 ? DrawTextCell(dc, cell) : DrawColourCell(dc, cell);
}

void CColourPopup::DrawTextCell(CDC &dc, int cell) const {
    const bool hot = cell == m_hotCell, chosen = !hot && cell == m_chosenCell;
    CRect rect = GetCellRect(cell);
    dc.FillRect(rect, GetSharedBrush(COLOR_BTNFACE));
    rect.DeflateRect(1, 1);
    if (hot || chosen) // a relief alone is too faint to follow with the keys
        dc.FillRect(rect, GetSharedBrush(hot ? COLOR_HIGHLIGHT : COLOR_3DLIGHT));
    if (hot || chosen)
        dc.DrawEdge(rect, hot ? BDR_RAISEDINNER : BDR_SUNKENOUTER, BF_RECT);
    dc.SetBkMode(TRANSPARENT);
    dc.SetTextColor(GetSysColor(hot ? COLOR_HIGHLIGHTTEXT : COLOR_BTNTEXT));
    dc.DrawText(cell == kTopCell ? m_topText : m_otherText, &rect, DT_CENTER | DT_VCENTER | DT_SINGLELINE);
}

void CColourPopup::DrawColourCell(CDC &dc, int cell) const {
    const bool hot = cell == m_hotCell, chosen = !hot && cell == m_chosenCell;
    CRect rect = GetCellRect(cell);
    dc.FillRect(rect, GetSharedBrush(hot ? COLOR_HIGHLIGHT : chosen ? COLOR_BTNHIGHLIGHT : COLOR_INFOBK));
    if (chosen)
        dc.DrawEdge(rect, EDGE_SUNKEN, BF_RECT);
    // Three units come off each side, leaving a swatch of 12 by 12 inside a cell of 18, with the
    // highlight visible around it.
    rect.DeflateRect(kEdge + 1, kEdge + 1);
    dc.FillSolidRect(rect, GetNamedColours()[cell].colour);
    dc.FrameRect(rect, GetSharedBrush(COLOR_BTNSHADOW));
}

// --- Choosing

void CColourPopup::OnMouseMove(UINT, CPoint at) {
    // Between cells the last hot cell stays hot, and movement within one cell causes no
    // repainting.
    if (const int cell = HitTest(at); cell != kNoCell && cell != m_hotCell)
        SetHotCell(cell);
}

void CColourPopup::OnLButtonUp(UINT keys, CPoint at) {
    OnMouseMove(keys, at); // a finger comes down without moving first
    if (HitTest(at) != kNoCell)
        CloseChosen();
}

void CColourPopup::OnKeyDown(UINT key, UINT, UINT) {
    // The four arrow keys have consecutive codes, so the range covers exactly them.
    if (key >= VK_LEFT && key <= VK_DOWN)
        SetHotCell(GetNeighbour(key));
    HandlePopupKey(key);
}

bool CColourPopup::ChooseOtherColour() {
    // The dialog takes the focus, which would otherwise close the popup while this method still
    // needs it. Custom colours are certain to exist here, because the lower cell is left out
    // without them.
    m_closeOnFocusLoss = FALSE;
    const CCustomColours before = *m_customColours;
    // The automatic colour is not a real colour to start the dialog from, so black stands in.
    m_colour = m_initialColour == kAutomaticColour ? RGB(0, 0, 0) : m_initialColour;
    const bool isChosen = ChooseColour(m_colour, *m_customColours, FromHandle(m_owner));
    // Compared whether or not a colour was chosen, so edits to the custom colours are marked for
    // saving even after a cancel.
    if (*m_customColours != before)
        g_bSettingsChanged = TRUE;
    return isChosen;
}

// If no cell ever became hot, m_colour is still the initial colour and that is what the owner
// gets. Cancelling the colour dialog cancels the popup too.
void CColourPopup::CloseChosen() {
    if (m_hotCell == kOtherCell && !ChooseOtherColour())
        return CloseCancelled();
    NotifySelect(FromHandle(m_owner), 0, m_colour);
    CPopupWnd::CloseChosen();
}

void CColourPopup::CloseCancelled() {
    // CColourButton depends on this notice to become enabled again when nothing was chosen.
    NotifyClose(FromHandle(m_owner));
    CPopupWnd::CloseCancelled();
}
