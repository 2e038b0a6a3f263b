// Mouse and keys in a form window: which box is meant, and what the parent is told.

#include "formview/window/doc_form_wnd.h"
#include "platform/window/core/wnd_ref.h"
#include "ui/framework/windows/window_functions.h"

// What GetTrackCursor returns. CBox::CHit::kRouteCursor is another thing: a box's request to have
// its route tested first.
static constexpr UINT kRouteCursor = 1202;

// --- Where boxes lie

CBox *CDocFormWnd::HitTestBox(CPoint onCanvas, UINT keys, CBox::CHit &hit) const {
    // Cleared first, so that a miss leaves nothing from an earlier test.
    hit = {};
    if (!m_geometry)
        return nullptr;
    // Pages lie below each other in cells of equal height: with cells of 1000, a y of 2500 is on
    // page 2, counted from 0.
    const int page = onCanvas.y / m_geometry->GetCellSize().cy;
    for (const auto &box : m_form.GetBoxes())
        if (const auto rect = m_geometry->PlaceOnPage(box->GetPlacedRect(), page); rect && rect->PtInRect(onCanvas)) {
            // The first box in the form's order wins where several overlap. It gets the point
            // relative to its own corner on this page.
            box->HitTest(onCanvas - rect->TopLeft(), keys, hit);
            return box.get();
        }
    return nullptr;
}

// One rectangle for each page that has a part of the box, in page order. There are none before the
// geometry is known.
std::vector<CRect> CDocFormWnd::GetClientRects(const CBox &box) const {
    std::vector<CRect> rects;
    for (int page = 0; m_geometry && page < GetPageCount(); ++page)
        if (const auto rect = m_geometry->PlaceOnPage(box.GetPlacedRect(), page))
            rects.push_back(*rect - GetScrollPosition());
    return rects;
}

CRect CDocFormWnd::GetVisiblePart(const CBox &box) const {
    // The rectangle is a copy, which IntersectRect overwrites with the part in view. The first
    // page with such a part decides.
    for (CRect rect : GetClientRects(box))
        if (rect.IntersectRect(rect, GetClientRect()))
            return rect;
    return {};
}

void CDocFormWnd::InvalidateBox(const CBox &box) {
    for (CRect rect : GetClientRects(box)) {
        rect.InflateRect(1, 1); // at a fractional pixel ratio, edges reach into the next pixel
        InvalidateRect(&rect);
    }
}

void CDocFormWnd::ScrollIntoView(const CBox &box) {
    const std::vector<CRect> rects = GetClientRects(box);
    if (rects.empty() || IsBoxVisible(box))
        return;
    // Brings the centre of the box's first part to the centre of the window: from 900 down to a
    // centre of 300, it scrolls by 600.
    const CPoint distance = rects.front().CenterPoint() - GetClientRect().CenterPoint();
    OnScrollBy(distance.x, distance.y);
}

// --- The selection

CBox *CDocFormWnd::FindSelectedBox(int *index) const {
    // The selection is kept as a name, so it outlives a new layout. Until the form is laid out
    // there is no box to return.
    return IsLaidOut() && !m_selectedBox.IsEmpty() ? m_form.FindBox(m_selectedBox, index) : nullptr;
}

BOOL CDocFormWnd::SelectBox(const CString &name) {
    if (name == m_selectedBox)
        return FALSE;
    // Must happen before the name changes, since FindSelectedBox goes by m_selectedBox.
    if (const CBox *before = FindSelectedBox())
        InvalidateBox(*before);
    m_selectedBox = name;
    if (const CBox *now = FindSelectedBox())
        InvalidateBox(*now);
    return TRUE;
}

// --- Telling the parent

LRESULT CDocFormWnd::Notify(CDocFormNotify::ECode code, CBox *box, CPoint at, UINT keys, const CBox::CHit &hit) {
    const CWnd *parent = GetParent();
    // The notice lives on the stack and is gone once SendMessage returns, so the parent must not
    // keep its address.
    CDocFormNotify notice{
        code, box ? box->GetName() : CString(), box, keys, at, hit.route, hit.tip, GetScrollPosition()};
    return parent ? parent->SendMessage(CDocFormNotify::kMessage, 0, LPARAM(&notice)) : 0;
}

// A click moves a selection, but never begins one.
LRESULT CDocFormWnd::NotifyOfMouse(CDocFormNotify::ECode code, CPoint at, UINT keys) {
    CBox::CHit hit;
    CBox *box = HitTestBox(at + GetScrollPosition(), keys, hit);
    const bool isPress = code == CDocFormNotify::kButtonDown || code == CDocFormNotify::kRightButtonDown;
    // The mark is repainted at once, before the parent hears of the press.
    if (isPress && box && !m_selectedBox.IsEmpty() && SelectBox(box->GetName()))
        UpdateWindow();
    return Notify(code, box, at, keys, hit);
}

// Tells whether there is a selection, not whether the parent was told. A selected box that is out
// of view therefore still uses up the key, but nothing is done to it.
BOOL CDocFormWnd::NotifyForSelection(CDocFormNotify::ECode code) {
    const bool hasSelection = !m_selectedBox.IsEmpty();
    if (CBox *box = FindSelectedBox(); box && IsBoxVisible(*box)) {
        CBox::CHit hit;
        box->GetDesignNotifyTexts(GetModifierKeyFlags(), hit.route, hit.tip);
        Notify(code, box, GetBoxScreenCentre(*box), GetModifierKeyFlags(), hit);
    }
    return hasSelection;
}

// --- The mouse

UINT CDocFormWnd::GetTrackCursor(int x, int y, UINT keys) {
    CBox::CHit hit;
    CBox *box = HitTestBox(CPoint(x, y) + GetScrollPosition(), keys, hit);
    // The parent decides whether the route leads anywhere. If it answers 0, the base class picks
    // the cursor.
    if (hit.cursorId == CBox::CHit::kRouteCursor)
        hit.cursorId = Notify(CDocFormNotify::kTestRoute, box, {x, y}, keys, hit) ? kRouteCursor : 0;
    return hit.cursorId ? hit.cursorId : CZoomScrollWnd::GetTrackCursor(x, y, keys);
}

void CDocFormWnd::OnLButtonDown(UINT keys, CPoint at) {
    // The parent may destroy this window while it handles the press. The base class gets its turn
    // only if the parent returned 0 and the window is still there.
    const CWndRef self(this);
    if (!NotifyOfMouse(CDocFormNotify::kButtonDown, at, keys) && self)
        CZoomScrollWnd::OnLButtonDown(keys, at);
}

void CDocFormWnd::OnLButtonUp(UINT keys, CPoint at) {
    // The base class goes first, so nothing here touches the window after the parent has had its
    // say.
    CZoomScrollWnd::OnLButtonUp(keys, at);
    NotifyOfMouse(CDocFormNotify::kButtonUp, at, keys);
}

void CDocFormWnd::OnLButtonDblClk(UINT keys, CPoint at) { NotifyOfMouse(CDocFormNotify::kDoubleClick, at, keys); }
void CDocFormWnd::OnRButtonDown(UINT keys, CPoint at) { NotifyOfMouse(CDocFormNotify::kRightButtonDown, at, keys); }

// Not passed on: the press has had its menu, and the default would ask for a second one.
void CDocFormWnd::OnRButtonUp(UINT keys, CPoint at) { NotifyOfMouse(CDocFormNotify::kRightButtonUp, at, keys); }

void CDocFormWnd::OnContextMenu(CWnd *, CPoint at) {
    // (-1, -1) means that the keyboard asked for the menu. It is passed on unchanged, for it is no
    // place on the screen.
    if (at != CPoint(-1, -1))
        ScreenToClient(&at);
    Notify(CDocFormNotify::kContextMenu, nullptr, at, GetModifierKeyFlags());
}

// --- Keys

UINT CDocFormWnd::OnGetDlgCode() {
    // With a selection the window wants Tab as well, which OnKeyDown uses to go from box to box.
    // Without one, Tab and Enter are left to the dialog around it.
    return m_selectedBox.IsEmpty() ? DLGC_WANTARROWS | DLGC_WANTCHARS : DLGC_WANTALLKEYS;
}

BOOL CDocFormWnd::PreTranslateMessage(MSG *message) {
    // Caught before the base class sees them, as a dialog would take Enter for its default button.
    // With nothing selected, both keys go on as usual.
    if (message->message == WM_KEYDOWN && message->wParam == VK_RETURN &&
        NotifyForSelection(CDocFormNotify::kDoubleClick))
        return TRUE;
    if (message->message == WM_KEYDOWN && message->wParam == VK_DELETE && NotifyForSelection(CDocFormNotify::kDelete))
        return TRUE;
    return CDocFormWndBase::PreTranslateMessage(message);
}

void CDocFormWnd::OnKeyDown(UINT key, UINT repeat, UINT flags) {
    UpdateCursorIfInside();
    if (int index = 0; key == VK_TAB && FindSelectedBox(&index)) {
        const int count = m_form.GetBoxCount(), step = GetModifierKeyFlags() & MK_SHIFT ? -1 : 1;
        // Adding the count keeps the remainder from being negative: with 5 boxes, Shift+Tab on box
        // 0 gives (0 - 1 + 5) % 5 = 4, and Tab on box 4 gives 0.
        const CBox &next = m_form.GetBox((index + step + count) % count);
        SelectBox(next.GetName());
        return ScrollIntoView(next); // Enter opens only a box that can be seen
    }
    CZoomScrollWnd::OnKeyDown(key, repeat, flags);
    Default(); // the keys for the context menu and for help
}

void CDocFormWnd::OnOtherKey(UINT, UINT, UINT) {
    UpdateCursorIfInside();
    Default();
}

// Shift and Ctrl may change its shape.
void CDocFormWnd::UpdateCursorIfInside() {
    if (WindowFromPoint(GetCursorPos()) == m_hWnd)
        UpdateTrackCursor();
}
