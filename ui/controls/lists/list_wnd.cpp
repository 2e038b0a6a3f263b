/*
 * Scrolls, paints and moves a caret through rows that it knows only by their number; a subclass
 * draws them. A new count, extent or window size leads to RecalcLayout, which derives the scroll
 * limits and the rows in sight that painting, scrolling and hit tests then read. Keys, wheel and
 * clicks look for a selectable row, set the caret, scroll to it and last of all notify the parent,
 * which may destroy the window in answer. The place changes in ScrollTo, which clamps it, so its
 * callers may ask for one beyond the ends.
 */
#include "ui/controls/lists/list_wnd.h"

#include "core/program/messages.h"
#include "core/program/preferences.h"
#include "persist/colours.h"
#include "platform/window/core/message_map.h"
#include "platform/window/core/wnd_ref.h"
#include "platform/window/drawing/dc.h"
#include "platform/window/drawing/system_colours.h"
#include "ui/framework/drawing/dark_desktop.h"
#include "ui/framework/drawing/scaling.h"
#include "ui/framework/windows/window_functions.h"

const CRuntimeClass CListWnd::kClass{"CListWnd", &CWnd::kClass};
// Gaining and losing the focus share a handler, since either way only the caret's row has to be
// drawn anew.
const CMessageMap CListWnd::messageMap{&CWnd::messageMap,
                                       {
                                           on::Size<&CListWnd::OnSize>(),
                                           on::Paint<&CListWnd::OnPaint>(),
                                           on::HScroll<&CListWnd::OnHScroll>(),
                                           on::VScroll<&CListWnd::OnVScroll>(),
                                           on::KeyDown<&CListWnd::OnKeyDown>(),
                                           on::LButtonDown<&CListWnd::OnLButtonDown>(),
                                           on::LButtonDblClk<&CListWnd::OnLButtonDblClk>(),
                                           on::RButtonDown<&CListWnd::OnRButtonDown>(),
                                           on::MouseWheel<&CListWnd::OnMouseWheel>(),
                                           on::ContextMenu<&CListWnd::OnContextMenu>(),
                                           on::SetFocus<&CListWnd::OnFocusChange>(),
                                           on::KillFocus<&CListWnd::OnFocusChange>(),
                                           on::Enable<&CListWnd::OnEnable>(),
                                           on::GetDlgCode<&CListWnd::OnGetDlgCode>(),
                                       }};

// --- Creation

namespace {

constexpr char kWindowClass[] = "LISTWND";

struct CWaitingList {
    UINT controlId;
    CListWnd *list;
};
// Shared by all lists, and owns none of them. An entry goes when its window takes the object or
// when the object is destroyed.
std::vector<CWaitingList> waitingLists;

// Each object is handed out once. Of two that wait under the same id, the one registered first is
// taken first.
CWnd *TakeWaitingList(UINT controlId) {
    const auto found = std::ranges::find(waitingLists, controlId, &CWaitingList::controlId);
    if (found == waitingLists.end())
        return nullptr;
    CWnd *list = found->list;
    waitingLists.erase(found);
    return list;
}

// Runs again for each list that is made, so RegisterWindowClass has to bear repeated calls.
void RegisterListClass() {
    RegisterWindowClass(kWindowClass, {.backgroundColour = COLOR_BTNFACE,
                                       .redrawOnResize = true,
                                       .doubleClicks = true,
                                       .takeWaitingObject = &TakeWaitingList});
}

} // namespace

// A list whose dialog was never made is still waiting; its entry would point to a dead object.
CListWnd::~CListWnd() {
    std::erase_if(waitingLists, [this](const CWaitingList &waiting) { return waiting.list == this; });
}

void CListWnd::RegisterInstance(UINT controlId) {
    RegisterListClass();
    waitingLists.push_back({controlId, this});
}

BOOL CListWnd::Create(DWORD style, const RECT &rect, CWnd *parent, UINT id) {
    RegisterListClass();
    return CWnd::Create(kWindowClass, "", style, rect, parent, id);
}

// The row has to exist, as IsItemSelectable is asked without a check. Out of sight, its rect is
// empty.
CSpokenItem CListWnd::GetSpokenItem(int row) const {
    return {.text = GetRowText(row),
            .rect = GetItemRect(row),
            .selected = row == m_caretIndex,
            .disabled = !IsItemSelectable(row)};
}

// --- Layout

void CListWnd::SetItemCount(int count) {
    // Set first, since the search for a caret reads it. A caret beyond a smaller count is brought
    // back in RecalcLayout. Neither step notifies the parent.
    m_count = count;
    if (m_caretIndex < 0)
        m_caretIndex = FindSelectable(0);
    RecalcLayout();
}

void CListWnd::SetExtents(int width, int rowHeight) {
    m_contentWidth = width;
    m_rowHeight = rowHeight;
    RecalcLayout();
}

CRect CListWnd::GetRowsRect() const {
    const CRect client = GetClientRect();
    return {0, m_headerHeight, client.right, client.bottom - m_footerHeight};
}

// How far rows of that width and number scroll in a room, across and down. A bar takes room, which may make the other
// one necessary.
static CSize FindScrollRange(int width, int count, int rowHeight, CSize room, CSize bars) {
    // In a room of 100 by 100 with bars of 17, 12 rows of height 10 and width 95 fit across but
    // leave 2 below. The bar for them takes 17, so right goes from -5 to 12. That calls for the
    // other bar, and only 83 / 10 = 8 rows fit: the result is 12 and 4. The second count cannot be
    // smaller than the first, so no third round is needed.
    int right = width - room.cx;
    const auto getBelow = [&] { return count - std::max(0, room.cy - (right > 0 ? bars.cy : 0)) / rowHeight; };
    int below = getBelow();
    if (below > 0) {
        right += bars.cx;
        below = getBelow();
    }
    return {std::max(0, right), std::max(0, below)};
}

void CListWnd::RecalcLayout() {
    // Showing a bar sends WM_SIZE, which comes back here through OnSize; m_inLayout turns that
    // call away. Without a window the members are only stored, for a later call to use.
    if (!m_hWnd || m_inLayout)
        return;
    const CWindowValueScope inLayout(*this, m_inLayout, true); // the bars change the window's size

    const CSize size = GetTrueClientSize(this), bars = GetScrollBarSizes(this);
    bool hasRows = m_contentWidth > 0 && m_rowHeight > 0;
    CSize range;
    if (hasRows) {
        range = FindScrollRange(m_contentWidth, m_count, m_rowHeight,
                                {size.cx, size.cy - m_headerHeight - m_footerHeight}, bars);
        // Where bars are needed but the window is no larger than they are, no rows are shown at
        // all.
        hasRows = range == SIZE{} || (size.cx > bars.cx && size.cy > bars.cy);
    }
    m_hMax = hasRows ? range.cx : 0;
    m_vMax = hasRows ? range.cy : 0;
    ShowScrollBar(SB_HORZ, m_hMax > 0);
    ShowScrollBar(SB_VERT, m_vMax > 0);

    // Asked only now, since showing or hiding the bars has changed the client area.
    const CRect area = GetRowsRect();
    const int height = hasRows ? std::max(0, area.Height()) : 0;
    // A height of 105 with rows of 20 gives 5 full rows and 6 visible ones, the last cut off.
    m_fullRows = hasRows ? height / m_rowHeight : 0;
    m_visibleRows = hasRows ? (height + m_rowHeight - 1) / m_rowHeight : 0;
    SetBar(SB_HORZ, m_hMax, area.Width());
    SetBar(SB_VERT, m_vMax, m_fullRows);
    // The old place may lie beyond the new limits; ScrollTo clamps it. It needs the limits and
    // m_fullRows, so it comes after them.
    ScrollTo(m_hOffset, m_topIndex);

    // A caret beyond the end, or on a row that can no longer be selected, moves up to the nearest
    // one that can, or to -1.
    m_caretIndex = FindSelectableBackward(std::min(m_caretIndex, m_count - 1));
    Invalidate();
}

// Windows lets the thumb go no further than nMax - nPage + 1, so the page is added to the limit. A
// limit of 4 with a page of 8 gives nMax 11, and 11 - 8 + 1 is 4 again.
void CListWnd::SetBar(int bar, int limit, int page) {
    SCROLLINFO info;
    info.fMask = SIF_RANGE | SIF_PAGE;
    info.nPage = std::max(1, page);
    info.nMax = limit + info.nPage - 1;
    SetScrollInfo(bar, info);
}

void CListWnd::OnSize(UINT, int, int) {
    Default();
    RecalcLayout();
}

// --- Scrolling

void CListWnd::ScrollTo(int x, int topIndex) {
    x = std::clamp(x, 0, m_hMax);
    topIndex = std::clamp(topIndex, 0, m_vMax);
    SetScrollPos(SB_HORZ, x);
    SetScrollPos(SB_VERT, topIndex);
    // Positive when the rows move down: from top row 5 to 3 it is 2.
    const int rows = m_topIndex - topIndex;
    // After a move sideways, or by a whole page or more, no pixels are worth keeping and all is
    // drawn anew. A call that changes nothing invalidates nothing, even with no full row in sight.
    if (x != m_hOffset || std::abs(rows) >= m_fullRows) {
        if (x != m_hOffset || rows != 0)
            Invalidate();
        m_hOffset = x;
        m_topIndex = topIndex;
        return;
    }
    // The rows move as pixels; one that is cut off is drawn anew, before and after.
    InvalidateItem(m_topIndex + m_fullRows);
    const CRect area = GetRowsRect();
    // The area is also the clip, so header and footer stay in place. m_topIndex changes only
    // afterwards, because the row to invalidate before the move is measured from the old one.
    ScrollWindow(0, rows * m_rowHeight, &area, &area);
    m_topIndex = topIndex;
    InvalidateItem(m_topIndex + m_fullRows);
}

void CListWnd::OnScroll(int bar, UINT code, int position) {
    const bool down = bar == SB_VERT;
    // Down, the unit is a row; across, it is a pixel, so that a content width of 500 gives steps
    // of 5 and 50.
    const int line = down ? 1 : m_contentWidth / 100, page = down ? m_fullRows : m_contentWidth / 10;
    int target = down ? m_topIndex : m_hOffset;
    switch (code) {
    case SB_LINEUP:
        target -= line;
        break;
    case SB_LINEDOWN:
        target += line;
        break;
    case SB_PAGEUP:
        target -= page;
        break;
    case SB_PAGEDOWN:
        target += page;
        break;
    // The list follows the thumb while it is dragged. Codes without a case, such as the one sent
    // on its release, leave the target where it is.
    case SB_THUMBTRACK:
        target = position;
        break;
    case SB_TOP:
        target = 0;
        break;
    case SB_BOTTOM:
        target = down ? m_vMax : m_hMax;
        break;
    }
    ScrollTo(down ? m_hOffset : target, down ? target : m_topIndex);
    UpdateWindow();
}

void CListWnd::EnsureCaretVisible(BOOL centre) {
    if (m_caretIndex < 0)
        return;
    // Centring scrolls even when the caret is in sight already: caret 50 with 10 full rows gives
    // top row 45. With two rows or fewer it falls back to the smallest scroll.
    if (centre && m_fullRows > 2)
        ScrollTo(m_hOffset, m_caretIndex - m_fullRows / 2);
    else if (m_caretIndex < m_topIndex)
        ShowCaretAt(atTop);
    else if (m_caretIndex >= m_topIndex + m_fullRows)
        ShowCaretAt(atBottom);
}

// At the bottom, caret 20 with 8 full rows gives top row 13. Where not even one row fits, it
// counts as one and the caret's row comes to the top.
void CListWnd::ShowCaretAt(EEdge edge) {
    ScrollTo(m_hOffset, edge == atTop ? m_caretIndex : m_caretIndex - std::max(m_fullRows, 1) + 1);
}

// --- Rows and the caret

CRect CListWnd::GetItemRect(int index) const {
    // Row -1 has the place of the first row, but only while the list is scrolled to its top. The
    // left edge lies outside the window by the horizontal offset, so a row can be drawn from its
    // start; only the bottom is cut to the area.
    const bool isVisible = IsValid(index) && index >= m_topIndex && index < m_topIndex + m_visibleRows;
    if (!isVisible && (index != -1 || m_topIndex > 0 || m_visibleRows == 0))
        return {};
    const CRect area = GetRowsRect();
    const int top = area.top + (std::max(index, 0) - m_topIndex) * m_rowHeight;
    return {-m_hOffset, top, area.right, std::min(top + m_rowHeight, area.bottom)};
}

// Nothing is erased, so DrawItem has to cover the whole rect that it gets.
void CListWnd::InvalidateItem(int index) {
    const CRect rect = GetItemRect(index);
    if (!rect.IsRectEmpty())
        InvalidateRect(&rect, FALSE);
}

int CListWnd::FindSelectableForward(int index) const {
    while (index < m_count && !IsSelectable(index))
        ++index;
    return index < m_count ? index : -1;
}

int CListWnd::FindSelectableBackward(int index) const {
    while (index >= 0 && !IsSelectable(index))
        --index;
    // A start before -1 also ends as -1: caret 2 moved by -5 asks for -3.
    return std::max(index, -1);
}

int CListWnd::FindSelectable(int index) const {
    const int below = FindSelectableForward(index);
    return below >= 0 ? below : FindSelectableBackward(index);
}

void CListWnd::SetCaretIndex(int index) {
    // The old row is invalidated while m_caretIndex still names it, then the new one, as both
    // change their look.
    InvalidateItem(m_caretIndex);
    m_caretIndex = std::max(index, -1);
    InvalidateItem(m_caretIndex);
}

bool CListWnd::IsInteractive() const {
    CString reason;
    if (CanInteract(reason))
        return true;
    // A refusal without a reason stays silent.
    if (!reason.IsEmpty())
        InfoBox(nullptr, 0, "%s", reason.GetString());
    return false;
}

// Page Up and the like.
void CListWnd::MoveCaretTo(int index, EEdge edge) {
    if (!IsInteractive() || index < 0)
        return;
    // Compared before the caret is set. The scroll happens in any case, the notification only
    // after a real move.
    const bool moves = index != m_caretIndex;
    SetCaretIndex(index);
    ShowCaretAt(edge);
    if (moves)
        OnCaretChange();
}

void CListWnd::MoveCaretBy(int rows) {
    const int wanted = m_caretIndex < 0 ? 0 : m_caretIndex + rows;
    // The search goes on in the direction of the move: from 3 down by 1, with 4 and 5 not
    // selectable, it lands on 6. Without a caret it starts at row 0.
    const int index = rows < 0 ? FindSelectableBackward(wanted) : FindSelectableForward(wanted);
    if (index >= 0 && index != m_caretIndex) {
        SetCaretIndex(index);
        if (index < m_topIndex || index >= m_topIndex + m_fullRows)
            ShowCaretAt(rows < 0 ? atTop : atBottom);
        OnCaretChange();
    } else if (rows > 0) { // rows that cannot be selected may follow
        OnScroll(SB_VERT, SB_LINEDOWN, 0);
    } else if (GetItemRect(m_caretIndex).IsRectEmpty()) {
        ShowCaretAt(atTop);
    }
}

// --- Keys and mouse. Whatever is told of them may end the window, so nothing follows it.

void CListWnd::OnKeyDown(UINT key, UINT, UINT) {
    if (m_count == 0)
        return;
    switch (key) {
    case VK_RETURN:
        if (IsValid(m_caretIndex))
            OnItemActivate(GetModifierKeyFlags(), m_caretIndex);
        break;
    case VK_F2:
        OnEditItem();
        break;
    case VK_LEFT:
    case VK_RIGHT:
        OnHorzKey(key);
        break;
    case VK_UP:
    case VK_DOWN:
        // MoveCaretBy does not ask this itself, as the wheel has its own check; MoveCaretTo does.
        if (IsInteractive())
            MoveCaretBy(key == VK_UP ? -1 : 1);
        break;
    case VK_PRIOR:
        // The search goes on away from the caret, after a clamp to the list: caret 12 with 5 full
        // rows looks from 7 upwards, and Page Down from 17 downwards.
        MoveCaretTo(FindSelectableBackward(std::max(m_caretIndex - m_fullRows, 0)), atTop);
        break;
    case VK_NEXT:
        MoveCaretTo(FindSelectableForward(std::min(m_caretIndex + m_fullRows, m_count - 1)), atBottom);
        break;
    case VK_HOME:
        MoveCaretTo(FindSelectableForward(0), atTop);
        break;
    case VK_END:
        MoveCaretTo(FindSelectableBackward(m_count - 1), atBottom);
        break;
    default:
        Default();
    }
}

int CListWnd::ClickAt(CPoint at) {
    if (IsWindowEnabled() && GetFocus() != this)
        SetFocus();
    const CRect area = GetRowsRect();
    // The row height is checked before the division below. IsInteractive comes last, as it may
    // show a message, which a click beside the rows should not do.
    if (m_rowHeight <= 0 || at.y < area.top || at.y >= area.bottom || !IsInteractive())
        return -1;
    // With the rows starting at 20, a height of 16 and top row 10, a click at 60 is on row 12.
    // Below the last row the index is too large and IsSelectable turns it down.
    const int index = (at.y - area.top) / m_rowHeight + m_topIndex;
    if (!IsSelectable(index))
        return -1;

    const CWndRef self(this);
    // Told before the caret moves, so that a handler can see whether the row was the caret
    // already. It may destroy the window, hence the check of self before a member is touched.
    OnItemClick(at, index);
    if (!self)
        return -1;
    if (index != m_caretIndex) {
        SetCaretIndex(index);
        if (index >= m_topIndex + m_fullRows)
            ShowCaretAt(atBottom);
        UpdateWindow();
    }
    // Sent for each click on a selectable row, even if the caret was there before.
    OnCaretChange();
    return self ? index : -1;
}

void CListWnd::OnLButtonDblClk(UINT keys, CPoint at) {
    const int index = ClickAt(at);
    // The index is -1 as well when a handler ended the window during the click, so nothing is
    // called on it then.
    if (index >= 0)
        OnItemActivate(keys, index);
}

void CListWnd::OnRButtonDown(UINT keys, CPoint at) {
    if (!IsInteractive())
        return;
    const CWndRef self(this);
    const int index = ClickAt(at);
    // An index of -1 is passed on, for a menu beside the rows. As ClickAt also returns -1 when the
    // window is gone, only self tells the two apart.
    if (self)
        OnItemContextMenu(keys, index, at);
}

void CListWnd::OnContextMenu(CWnd *, CPoint screen) {
    const bool isFromKeyboard = screen == POINT{-1, -1}; // that of the mouse has come with the press
    if (isFromKeyboard && IsValid(m_caretIndex))
        OnItemContextMenu(GetModifierKeyFlags(), m_caretIndex, screen);
}

BOOL CListWnd::OnMouseWheel(UINT keys, short turn, CPoint) {
    CString reason;
    // Asks CanInteract directly, not IsInteractive, so that turning the wheel brings up no
    // message; the reason is dropped.
    if (keys & (MK_SHIFT | MK_CONTROL) || !IsValid(m_caretIndex) || !CanInteract(reason))
        return FALSE;
    // A notch of 120 away from the user gives -1, one row up. A turn of 30 rounds to 0 and moves
    // nothing; a large one is held to a page.
    if (const int rows = std::clamp(MulDiv(-turn, 1, WHEEL_DELTA), -m_fullRows, m_fullRows))
        MoveCaretBy(rows);
    return TRUE;
}

void CListWnd::OnHorzKey(UINT key) { OnScroll(SB_HORZ, key == VK_LEFT ? SB_PAGEUP : SB_PAGEDOWN, 0); }

void CListWnd::OnItemClick(CPoint, int index) {
    if (index == m_caretIndex)
        OnEditItem();
}

// --- Notifications

void CListWnd::Notify(NMHDR &notice, int code) {
    notice.hwndFrom = m_hWnd;
    notice.idFrom = UINT(GetDlgCtrlID());
    notice.code = code;
    // SendMessage returns only when the parent has dealt with the notice, so this may live on the
    // caller's stack. The parent finds the NMLISTITEM behind the NMHDR.
    if (const CWnd *parent = GetParent())
        parent->SendMessage(WM_NOTIFY, notice.idFrom, LPARAM(&notice));
}

void CListWnd::OnItemActivate(UINT keys, int index) {
    NMLISTITEM notice;
    notice.index = index;
    notice.keys = keys;
    Notify(notice, LWN_ACTIVATE);
}

void CListWnd::OnItemContextMenu(UINT keys, int index, CPoint at) {
    NMLISTITEM notice;
    notice.index = index;
    notice.keys = keys;
    notice.point = at;
    Notify(notice, LWN_CONTEXTMENU);
}

void CListWnd::OnCaretChange() {
    NMLISTITEM notice;
    notice.index = m_caretIndex;
    Notify(notice, LWN_CARETCHANGE);
}

// --- Painting

void CListWnd::OnPaint() {
    // Made even if there is nothing to draw, as it marks the window as painted; otherwise WM_PAINT
    // would keep coming.
    CPaintDC dc(this);
    if (m_visibleRows == 0) {
        FillRectSolid(&dc, dc.m_paintRect, GetSysColor(COLOR_WINDOW));
        return;
    }
    OnBeginPaint(&dc);
    const int end = std::min(m_count, m_topIndex + m_visibleRows);
    for (int row = 0; row < end - m_topIndex; ++row) {
        // Only the order changes, not the places: rows 10 to 12 are drawn as 12, 11, 10, so a row
        // may paint over the one below it.
        const int index = m_paintBottomUp ? end - 1 - row : m_topIndex + row;
        const CRect rect = GetItemRect(index);
        if (dc.RectVisible(rect))
            DrawItem(&dc, rect, index, index == m_caretIndex);
    }
    CRect empty = GetRowsRect();
    empty.left = -m_hOffset;
    empty.top += (end - m_topIndex) * m_rowHeight;
    if (!empty.IsRectEmpty() && dc.RectVisible(empty))
        DrawBackground(&dc, empty);
    // Drawn after the rows, which would cover it. Without a caret this is the place of the first
    // row.
    const CRect caret = GetItemRect(m_caretIndex);
    if (GetFocus() == this && !caret.IsRectEmpty())
        DrawFocus(&dc, caret);
    OnEndPaint(&dc);
}

void CListWnd::DrawBackground(CDC *dc, const CRect &rect) { FillRectSolid(dc, rect, GetSysColor(COLOR_WINDOW)); }

void CListWnd::DrawFocus(CDC *dc, const CRect &rect) { dc->DrawFocusRect(rect); }

static COLORREF Choose(COLORREF preference, COLORREF automatic) {
    return preference == kAutomaticColour ? automatic : preference;
}

// Black is the default, which no one could read on a dark desktop.
static COLORREF GetRowTextColour() {
    return g_crEntColour == 0 && IsDarkDesktop() ? GetSysColor(COLOR_BTNTEXT)
                                                 : Choose(g_crEntColour, GetSysColor(COLOR_BTNTEXT));
}

CListColours CListWnd::GetItemColours(bool selected, int index) const {
    struct {
        COLORREF text, selectedText, disabledText, background, alternate, selectedBackground;
    } set;
    if (m_systemColours) {
        const COLORREF window = GetSysColor(COLOR_WINDOW);
        set = {GetSysColor(COLOR_WINDOWTEXT),
               GetSysColor(COLOR_HIGHLIGHTTEXT),
               GetSysColor(COLOR_GRAYTEXT),
               window,
               window,
               GetSysColor(COLOR_HIGHLIGHT)};
    } else {
        const COLORREF face = GetSysColor(COLOR_BTNFACE);
        set = {GetRowTextColour(),
               GetSysColor(COLOR_HIGHLIGHTTEXT),
               GetSysColor(COLOR_BTNSHADOW),
               Choose(g_crEntBg, face),
               Choose(g_crEntBgAlternate, LightenColour(face, 10)),
               Choose(g_crEntBgSelected, GetSysColor(COLOR_HIGHLIGHT))};
    }
    // Rows 0, 2, 4 and so on take the alternate colour, but only in the user's own colours and not
    // when selected.
    const bool striped =
        !m_systemColours && m_stripes && g_bAlternatingIndexBackgroundColours && !selected && index % 2 == 0;
    const COLORREF plain = striped ? set.alternate : set.background;

    CListColours colours;
    if (!IsWindowEnabled())
        colours = {set.disabledText, plain};
    else if (selected)
        colours = {set.selectedText, set.selectedBackground};
    else
        colours = {set.text, plain};
    // IsValid comes first, so the subclass is not asked about row -1.
    if (IsWindowEnabled() && IsValid(index) && !IsItemSelectable(index))
        colours.text = selected ? set.background : set.disabledText;

    // Text must not vanish in its background, as when the user has chosen one colour for both. The
    // selected text colour is tried first, and if that is the same too, a fixed pair replaces
    // both.
    if (colours.text == colours.background)
        colours.text = set.selectedText;
    if (colours.text == colours.background)
        colours = {RGB(0xC0, 0xC0, 0xC0), RGB(0xFF, 0xFF, 0xFF)};
    return colours;
}
