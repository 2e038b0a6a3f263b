/*
 * Shows a tree of items as scrolling rows and lets the user open, select, drag and rename them.
 * CTreeCtrl packs its calls into messages, and CTreeBehaviour answers them from m_items, which
 * holds the items and the list of rows. Changes end in Changed, which drops that list and marks
 * the scroll bars as out of date; both are worked out again when next needed. Notices to the
 * parent run its code in the middle of an operation, so items are kept by handle across them and
 * looked up again afterwards.
 */
#include "platform/window/controls/tree.h"

#include "platform/data/base/code_page.h"
#include "platform/window/controls/control.h"
#include "platform/window/controls/label_edit.h"
#include "platform/window/controls/tree_items.h"
#include "platform/window/core/behaviours.h"
#include "platform/window/core/message_queue.h"
#include "platform/window/desktop/system_metrics.h"

#include <QStyleOption>

const CRuntimeClass CTreeCtrl::kClass{"CTreeCtrl", &CWnd::kClass};

HTREEITEM CTreeCtrl::InsertItem(const char *text, HTREEITEM parent, HTREEITEM after) {
    return InsertItem(text, 0, 0, parent, after);
}

HTREEITEM CTreeCtrl::InsertItem(const char *text, int image, int selectedImage, HTREEITEM parent, HTREEITEM after) {
    TVINSERTSTRUCT insert{parent, after, {}};
    insert.item.mask = TVIF_TEXT | TVIF_IMAGE | TVIF_SELECTEDIMAGE;
    insert.item.text = text;
    insert.item.iImage = image;
    insert.item.iSelectedImage = selectedImage;
    return InsertItem(insert);
}

// The result of GetItem is not looked at: for an unknown item the getters below return what a new
// TVITEM holds.
static TVITEM ReadItem(const CTreeCtrl &tree, HTREEITEM item) {
    TVITEM read;
    read.hItem = item;
    tree.GetItem(read);
    return read;
}

BOOL CTreeCtrl::ItemHasChildren(HTREEITEM item) const { return ReadItem(*this, item).cChildren; }
CString CTreeCtrl::GetItemText(HTREEITEM item) const { return ReadItem(*this, item).text; }
LPARAM CTreeCtrl::GetItemData(HTREEITEM item) const { return ReadItem(*this, item).lParam; }
UINT CTreeCtrl::GetItemState(HTREEITEM item, UINT mask) const { return ReadItem(*this, item).state & mask; }

// The mask names the fields that are meant, so the setters leave the rest of the item as it was.
static TVITEM MakeChange(UINT mask, HTREEITEM item) {
    TVITEM change;
    change.mask = mask;
    change.hItem = item;
    return change;
}

BOOL CTreeCtrl::SetItemText(HTREEITEM item, const char *text) {
    TVITEM change = MakeChange(TVIF_TEXT, item);
    change.text = text;
    return SetItem(change);
}

BOOL CTreeCtrl::SetItemData(HTREEITEM item, LPARAM data) {
    TVITEM change = MakeChange(TVIF_PARAM, item);
    change.lParam = data;
    return SetItem(change);
}

BOOL CTreeCtrl::SetItemImage(HTREEITEM item, int image, int selectedImage) {
    TVITEM change = MakeChange(TVIF_IMAGE | TVIF_SELECTEDIMAGE, item);
    change.iImage = image;
    change.iSelectedImage = selectedImage;
    return SetItem(change);
}

BOOL CTreeCtrl::GetItemRect(HTREEITEM item, RECT *rect, BOOL textOnly) const {
    TVITEMRECT place{item, {}};
    // When the item has no row, as below a closed parent, rect is left untouched.
    if (!SendMessage(TVM_GETITEMRECT, textOnly, LPARAM(&place)))
        return FALSE;
    *rect = place.rect;
    return TRUE;
}

namespace {

class CTreeBehaviour : public CControl {
public:
    // The tree starts without scroll bars, whatever style was asked for; UpdateBars sees to them
    // once the rows are known.
    explicit CTreeBehaviour(CNode &node) : CControl(node) { node.style &= ~(WS_HSCROLL | WS_VSCROLL); }
    LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    // items; each that reaches a handler may find the item gone afterwards
    bool Delete(CTreeItem *item);
    CTreeItem *GetRelative(CTreeItem *item, UINT which) const;
    bool Expand(HTREEITEM handle, UINT how);
    void Select(CTreeItem *item);
    bool EnsureVisible(HTREEITEM handle);
    bool Notify(int code, UINT action, HTREEITEM before, HTREEITEM now);

    // places
    int GetRowHeight() const;
    int GetTextStart(const CTreeItem &item) const; // in the whole width
    CRect GetTextRect(CTreeItem &item, int row) const;
    CTreeItem *HitTest(CPoint client);
    bool IsOnButton(const CTreeItem &item, int x) const;
    // Counts whole rows only, and at least 1, so that paging moves even in a very low window.
    int GetPageSize() const { return std::max(1, GetClient().Height() / GetRowHeight()); }
    void Changed(); // what there is, or how high or wide
    void UpdateBars();
    void ScrollTo(int top, int left);

    // the user
    void OnPress(CPoint client, bool twice);
    void OnMove(WPARAM keys, CPoint client);
    HWND EditLabel(HTREEITEM handle);
    void EndEditLabel(HTREEITEM handle, const std::optional<CString> &text);
    void OnKey(UINT key);
    void OnChar(char character);

    void Paint() override;
    void DrawRow(CDC &dc, CTreeItem &item, int row);

    static constexpr int kIndent = 19, kTextMargin = 2, kImageGap = 3;
    static constexpr UINT kEditTimer = 1, kEditDelay = 600; // longer than a double click takes

    CTreeItems m_items;
    CImageList *m_images = nullptr;
    // Handles, not pointers: the item may be deleted at any notice, and a lookup then finds
    // nothing.
    HTREEITEM m_selected, m_pressed;
    CPoint m_pressPoint;
    HWND m_labelEdit;
    int m_top = 0, m_left = 0; // rows and pixels scrolled off
    int m_width = 0;           // of the widest row
    // Cleared by whatever changes the rows, the size or the scroll position; UpdateBars sets it.
    bool m_barsValid = false;
};

LRESULT CTreeBehaviour::OnMessage(UINT message, WPARAM wParam, LPARAM lParam) {
    const CPoint client(SignedLow(lParam), SignedHigh(lParam));
    switch (message) {
    case TVM_INSERTITEM: {
        const CTreeItem *item = m_items.Insert(*reinterpret_cast<const TVINSERTSTRUCT *>(lParam));
        Changed();
        return item ? LRESULT(item->handle) : 0;
    }
    case TVM_DELETEITEM:
        return Delete(m_items.Find(HTREEITEM(lParam)));
    case TVM_GETCOUNT:
        return m_items.GetCount();
    case TVM_GETITEM: {
        TVITEM &to = *reinterpret_cast<TVITEM *>(lParam);
        const CTreeItem *item = m_items.Find(to.hItem);
        if (!item)
            return FALSE;
        CTreeItems::Read(*item, to);
        // Being selected is not stored in the item but derived from m_selected, so it is added to
        // what is read.
        to.state |= item->handle == m_selected ? UINT(TVIS_SELECTED) : 0;
        return TRUE;
    }
    case TVM_SETITEM: {
        const TVITEM &from = *reinterpret_cast<const TVITEM *>(lParam);
        CTreeItem *item = m_items.Find(from.hItem);
        if (!item)
            return FALSE;
        CTreeItems::Write(*item, from);
        Changed();
        return TRUE;
    }
    case TVM_GETNEXTITEM: {
        const CTreeItem *item = GetRelative(m_items.Find(HTREEITEM(lParam)), UINT(wParam));
        // The root is an item inside m_items but not for callers: the parent of a top item is
        // reported as 0.
        return item && !m_items.IsRoot(*item) ? LRESULT(item->handle) : 0;
    }
    case TVM_SELECTITEM:
        // 0 clears the selection, while a handle that is not found is refused and leaves the
        // selection alone.
        if (lParam && !m_items.Find(HTREEITEM(lParam)))
            return FALSE;
        Select(m_items.Find(HTREEITEM(lParam)));
        return TRUE;
    case TVM_EXPAND:
        return Expand(HTREEITEM(lParam), UINT(wParam));
    case TVM_ENSUREVISIBLE:
        return EnsureVisible(HTREEITEM(lParam));
    case TVM_SETIMAGELIST: {
        // The control keeps a bare pointer and does not delete the list; the caller gets the old
        // one back.
        CImageList *old = std::exchange(m_images, reinterpret_cast<CImageList *>(lParam));
        Changed();
        return LRESULT(old);
    }
    case TVM_GETITEMRECT: {
        TVITEMRECT &place = *reinterpret_cast<TVITEMRECT *>(lParam);
        CTreeItem *item = m_items.Find(place.hItem);
        const int row = m_items.GetRow(item);
        if (row < 0)
            return FALSE;
        place.rect = GetTextRect(*item, row);
        // Without wParam the caller wants the whole row across the client area, not just the text.
        if (!wParam)
            place.rect = CRect(0, place.rect.top, GetClient().right, place.rect.bottom);
        return TRUE;
    }

    case WM_GETDLGCODE:
        return DLGC_WANTARROWS | DLGC_WANTCHARS;
    case WM_LBUTTONDOWN:
    case WM_LBUTTONDBLCLK:
        OnPress(client, message == WM_LBUTTONDBLCLK);
        return 0;
    case WM_MOUSEMOVE:
        OnMove(wParam, client);
        return 0;
    case TVM_EDITLABEL:
        return LRESULT(EditLabel(HTREEITEM(lParam)));
    case TVM_GETEDITCONTROL:
        return LRESULT(m_labelEdit);
    case WM_TIMER:
        // The timer is stopped at its first tick, since one slow click asks for one edit. If the
        // focus has gone meanwhile, no editor opens.
        if (wParam == kEditTimer && KillWindowTimer(m_node.handle, kEditTimer) && HasFocus())
            EditLabel(m_selected);
        return 0;
    case WM_RBUTTONDOWN:
        TakeFocus();
        return 0;
    case WM_RBUTTONUP: {
        NMHDR header;
        header.code = NM_RCLICK;
        LRESULT taken = 0;
        // The base class sees the click only if the notice went through and the parent left it
        // alone.
        if (!NotifyParent(m_node, header, &taken) || taken)
            return 0;
        break;
    }
    case WM_KEYDOWN:
        OnKey(UINT(wParam));
        break;
    case WM_CHAR:
        OnChar(char(wParam));
        return 0;
    case WM_VSCROLL:
        ScrollTo(GetScrollTarget(GetScrollCode(wParam), GetScrollPosition(wParam), m_top, 1, GetPageSize(),
                                 int(m_items.GetRows().size()) - GetPageSize()),
                 m_left);
        return 0;
    case WM_HSCROLL:
        ScrollTo(m_top, GetScrollTarget(GetScrollCode(wParam), GetScrollPosition(wParam), m_left, kIndent,
                                        GetClient().Width(), m_width - GetClient().Width()));
        return 0;
    case WM_MOUSEWHEEL:
        if (!HasStyle(WS_VSCROLL))
            break;
        // The high word is signed: -240 is two notches towards the user, which at 3 lines a notch
        // moves m_top down by 6. Less than a notch divides to 0 and moves nothing.
        ScrollTo(m_top - std::int16_t(HIWORD(wParam)) / WHEEL_DELTA * GetWheelLines(), m_left);
        return TRUE;
    case WM_SIZE:
    case WM_SETFONT:
        CControl::OnMessage(message, wParam, lParam);
        Changed();
        return 0;
    }
    return CControl::OnMessage(message, wParam, lParam);
}

bool CTreeBehaviour::Delete(CTreeItem *item) {
    if (!item)
        return false;
    // Must come before the deletion, while the selected item can still be found. The selection is
    // dropped without TVN_SELCHANGED.
    if (m_items.IsBelow(m_items.Find(m_selected), *item))
        m_selected = HTREEITEM();
    m_items.Delete(*item);
    Changed();
    return true;
}

CTreeItem *CTreeBehaviour::GetRelative(CTreeItem *item, UINT which) const {
    switch (which) {
    case TVGN_ROOT:
        return m_items.Find(TVI_ROOT)->firstChild;
    case TVGN_CARET:
        return m_items.Find(m_selected);
    case TVGN_CHILD:
        // Without an item, the children of the root are meant, so the first top item is returned.
        return (item ? item : m_items.Find(TVI_ROOT))->firstChild;
    }
    if (!item)
        return nullptr;
    // A code not handled above, other than next and previous, is answered with the parent, which
    // for a top item is the root.
    return which == TVGN_NEXT ? item->next : which == TVGN_PREVIOUS ? item->previous : item->parent;
}

// Sends copies of the two items; a handle that is not found leaves its half as it was created.
// True means that the notice went through and the handler returned 0, which matters where it may
// refuse.
bool CTreeBehaviour::Notify(int code, UINT action, HTREEITEM before, HTREEITEM now) {
    NMTREEVIEW notice;
    notice.code = code;
    notice.action = action;
    if (const CTreeItem *item = m_items.Find(before))
        CTreeItems::Read(*item, notice.itemOld);
    if (const CTreeItem *item = m_items.Find(now))
        CTreeItems::Read(*item, notice.itemNew);
    LRESULT refused = 0;
    return NotifyParent(m_node, notice, &refused) && !refused;
}

bool CTreeBehaviour::Expand(HTREEITEM handle, UINT how) {
    CTreeItem *item = m_items.Find(handle);
    if (!item || m_items.IsRoot(*item) || !item->CanOpen())
        return false;
    const bool expand = how == TVE_TOGGLE ? !item->expanded : how == TVE_EXPAND;
    // Already as wanted counts as success, and no notice is sent.
    if (item->expanded == expand)
        return true;
    const UINT action = expand ? TVE_EXPAND : TVE_COLLAPSE;
    // Sent before anything changes, so the parent can refuse, or insert the children of an item
    // that had none yet.
    if (!Notify(TVN_ITEMEXPANDING, action, HTREEITEM(), handle))
        return false;
    item = m_items.Find(handle); // the handler may have read its children anew
    // If the handler deleted the item or supplied no children, there is nothing to open.
    if (!item || (expand && !item->firstChild))
        return false;
    item->expanded = expand;
    Changed();
    if (!expand && m_items.Find(m_selected) != item && m_items.IsBelow(m_items.Find(m_selected), *item))
        Select(item); // what is selected can be seen
    // Select above sends a notice too, whose handler may have deleted the item or the whole tree.
    if (m_items.Find(handle) && !m_node.IsGone())
        Notify(TVN_ITEMEXPANDED, action, HTREEITEM(), handle);
    return true;
}

// The new handle is stored before anything else runs. EnsureVisible can open parents and so call
// handlers; if one of them selects something else, that nested call has sent its own notice and
// this one is dropped.
void CTreeBehaviour::Select(CTreeItem *item) {
    const HTREEITEM handle = item ? item->handle : HTREEITEM();
    if (handle == m_selected)
        return;
    const HTREEITEM before = std::exchange(m_selected, handle);
    Redraw();
    EnsureVisible(handle);
    if (m_node.IsGone() || m_selected != handle)
        return;
    Notify(TVN_SELCHANGED, 0, before, handle);
}

bool CTreeBehaviour::EnsureVisible(HTREEITEM handle) {
    std::vector<HTREEITEM> closed;
    // Collected from the inside out and opened from the back, so the outermost parent comes first.
    // Handles are kept because opening one can change the items.
    for (CTreeItem *item = m_items.Find(handle); item && item->parent; item = item->parent)
        if (!item->parent->expanded)
            closed.push_back(item->parent->handle);
    for (; !closed.empty(); closed.pop_back())
        if (!Expand(closed.back(), TVE_EXPAND) || m_node.IsGone())
            return false;
    const int row = m_items.GetRow(m_items.Find(handle));
    if (row < 0)
        return false;
    UpdateBars(); // one of them may take the last row
    if (row < m_top)
        ScrollTo(row, m_left);
    else if (row >= m_top + GetPageSize())
        ScrollTo(row - GetPageSize() + 1, m_left);
    return true;
}

int CTreeBehaviour::GetRowHeight() const {
    // At least the text height plus 3, so the divisions by it are not by zero even without images.
    return std::max(GetTextHeight() + 3, m_images ? m_images->GetImageSize().cy + 1 : 0);
}

int CTreeBehaviour::GetTextStart(const CTreeItem &item) const {
    const int levels = m_items.GetLevel(item) + (HasStyle(TVS_LINESATROOT) ? 1 : 0);
    // At level 1 with lines at the root and images 16 wide, the text starts at 2 * 19 + 16 + 3 =
    // 57.
    return levels * kIndent + (m_images ? m_images->GetImageSize().cx + kImageGap : 0);
}

// In client coordinates, so it moves with the scrolling. The row is not checked and may lie
// outside the client area.
CRect CTreeBehaviour::GetTextRect(CTreeItem &item, int row) const {
    const int width = GetFont().GetMetrics().GetPixelWidth(item.text) + 2 * kTextMargin;
    return CRect({GetTextStart(item) - m_left, (row - m_top) * GetRowHeight()}, CSize(width, GetRowHeight()));
}

CTreeItem *CTreeBehaviour::HitTest(CPoint client) {
    const int row = m_top + client.y / GetRowHeight();
    // Any x in the row will do, also beside the text. The client area is tested first, which rules
    // out a negative row.
    return GetClient().PtInRect(client) && row < int(m_items.GetRows().size()) ? m_items.GetRows()[row] : nullptr;
}

bool CTreeBehaviour::IsOnButton(const CTreeItem &item, int x) const {
    // The button takes the kIndent pixels before the image, where DrawRow puts it: with the text
    // at 57, an image of 16 and nothing scrolled off, x from 19 to 37.
    const int end = GetTextStart(item) - (m_images ? m_images->GetImageSize().cx + kImageGap : 0) - m_left;
    return HasStyle(TVS_HASBUTTONS) && item.CanOpen() && x >= end - kIndent && x < end;
}

void CTreeBehaviour::Changed() {
    m_items.ForgetRows();
    m_barsValid = false; // worked out once, before the next painting
    Redraw();
}

void CTreeBehaviour::UpdateBars() {
    // Set before the work, so that a call arriving while the bars change returns at once.
    if (std::exchange(m_barsValid, true))
        return;
    m_width = 0;
    // Adding m_left undoes the scrolling: text from 38, 100 wide, ends at 108 when 30 are scrolled
    // off, and counts as 138.
    for (CTreeItem *item : m_items.GetRows())
        m_width = std::max(m_width, GetTextRect(*item, 0).right + m_left);
    // With fewer or narrower rows than before, the old position may lie too far out; this brings
    // it back into range.
    ScrollTo(m_top, m_left);
    UpdateBar(SB_VERT, int(m_items.GetRows().size()), GetPageSize(), m_top);
    UpdateBar(SB_HORZ, m_width, GetClient().Width(), m_left);
    UpdateBar(SB_VERT, int(m_items.GetRows().size()), GetPageSize(), m_top); // the other may have taken a row
    m_barsValid = true;                                                      // although the client area has changed
}

void CTreeBehaviour::ScrollTo(int top, int left) {
    if (IsWindow(m_labelEdit)) // which would be left behind
        return;
    // The inner max keeps the upper limit from falling below 0 when everything fits, as clamp
    // requires.
    top = std::clamp(top, 0, std::max(0, int(m_items.GetRows().size()) - GetPageSize()));
    left = std::clamp(left, 0, std::max(0, m_width - GetClient().Width()));
    if (top == m_top && left == m_left)
        return;
    m_top = top;
    m_left = left;
    // The bars show the position as well, so they have to be brought up to date before the next
    // painting.
    m_barsValid = false;
    Redraw();
}

void CTreeBehaviour::OnPress(CPoint client, bool twice) {
    // Read before TakeFocus changes it: a click that merely brings the focus here must not begin
    // an edit.
    const bool hadFocus = HasFocus();
    // The second press of a double click thus cancels the edit that the first one may have
    // started.
    KillWindowTimer(m_node.handle, kEditTimer);
    m_pressed = {};
    if (!TakeFocus())
        return;
    CTreeItem *item = HitTest(client);
    if (!item)
        return;
    const HTREEITEM handle = item->handle;
    if (IsOnButton(*item, client.x)) {
        Expand(handle, TVE_TOGGLE);
        return;
    }
    if (!twice) {
        m_pressed = handle;
        m_pressPoint = client;
        // A click on the text of the item already selected asks for an edit after the delay.
        // Select then does nothing, as the handle is the same.
        if (HasStyle(TVS_EDITLABELS) && hadFocus && handle == m_selected &&
            GetTextRect(*item, m_items.GetRow(item)).PtInRect(client))
            SetWindowTimer(m_node.handle, kEditTimer, kEditDelay);
        Select(item);
        return;
    }
    NMHDR header;
    header.code = NM_DBLCLK;
    LRESULT taken = 0;
    // The handler may delete the item, so the handle is passed on, and Expand looks it up.
    if (NotifyParent(m_node, header, &taken) && !taken)
        Expand(handle, TVE_TOGGLE);
}

void CTreeBehaviour::OnMove(WPARAM keys, CPoint client) {
    const CPoint way = client - m_pressPoint;
    // The button may have been released outside; the first move without it forgets the press.
    if (!(keys & MK_LBUTTON))
        m_pressed = {};
    if (!m_pressed ||
        (std::abs(way.x) <= GetSystemMetrics(SM_CXDRAG) && std::abs(way.y) <= GetSystemMetrics(SM_CYDRAG)))
        return;
    KillWindowTimer(m_node.handle, kEditTimer);
    // Clearing m_pressed along with the notice makes for one drag per press, however far the
    // pointer goes on.
    Notify(TVN_BEGINDRAG, 0, HTREEITEM(), std::exchange(m_pressed, {}));
}

HWND CTreeBehaviour::EditLabel(HTREEITEM handle) {
    constexpr int kLeastWidth = 120;
    // One editor at a time. Making the item visible also proves that it exists, so the lookup for
    // the notice finds it.
    if (IsWindow(m_labelEdit) || !handle || !EnsureVisible(handle))
        return {};
    NMTVDISPINFO notice;
    notice.code = TVN_BEGINLABELEDIT;
    CTreeItems::Read(*m_items.Find(handle), notice.item);
    LRESULT refused = 0;
    // The parent may refuse, or delete the item while it handles the notice; neither opens an
    // editor.
    CTreeItem *item = NotifyParent(m_node, notice, &refused) && !refused ? m_items.Find(handle) : nullptr;
    if (!item)
        return {};
    CRect rect = GetTextRect(*item, m_items.GetRow(item));
    // Leaves space for typing: a text 60 wide is extended by 60 to reach 120, one of 150 by
    // kIndent.
    rect.InflateRect(1, 1, std::max(kIndent, kLeastWidth - rect.Width()), 1);
    return m_labelEdit = CLabelEdit::Open(*CWnd::FromHandle(m_node.handle), rect, item->text,
                                          [this, handle](const auto &text) { EndEditLabel(handle, text); });
}

void CTreeBehaviour::EndEditLabel(HTREEITEM handle, const std::optional<CString> &text) {
    if (!m_items.Find(handle))
        return;
    NMTVDISPINFO notice;
    notice.code = TVN_ENDLABELEDIT;
    notice.item.hItem = handle;
    // Without a text the mask is 0, so even a parent that agrees changes nothing.
    notice.item.mask = text ? UINT(TVIF_TEXT) : 0;
    notice.item.text = text.value_or(CString());
    const auto node = FindNode(m_node.handle); // outlives the notice
    // The new text is stored only if the parent returns nonzero. It goes through a message to the
    // handle, because the handler may have destroyed the control and no member may be used after
    // the notice.
    if (LRESULT taken = 0; NotifyParent(*node, notice, &taken) && taken)
        SendMessage(node->handle, TVM_SETITEM, 0, LPARAM(&notice.item));
}

void CTreeBehaviour::OnKey(UINT key) {
    KillWindowTimer(m_node.handle, kEditTimer);
    const auto &rows = m_items.GetRows();
    if (rows.empty())
        return;
    CTreeItem *item = m_items.Find(m_selected);
    const int row = m_items.GetRow(item), last = int(rows.size()) - 1;
    // Clamping makes up on the first row and down on the last stay where they are.
    const auto go = [&](int to) { Select(rows[std::clamp(to, 0, last)]); };
    switch (key) {
    case VK_UP:
        return go(row - 1);
    case VK_DOWN:
        return go(row + 1);
    case VK_PRIOR:
        // One row less than a page, so the row at the edge stays in sight: with a page of 10, the
        // selection moves by 9.
        return go(row - GetPageSize() + 1);
    case VK_NEXT:
        return go(row + GetPageSize() - 1);
    case VK_HOME:
        return go(0);
    case VK_END:
        return go(last);
    }
    if (!item)
        return;
    switch (key) {
    case VK_LEFT:
        // The flag can still be set when the children are gone, so both are tested. An open item
        // closes; otherwise the selection goes to the parent, and a top item stays selected.
        if (item->expanded && item->firstChild)
            Expand(m_selected, TVE_COLLAPSE);
        else if (!m_items.IsRoot(*item->parent))
            Select(item->parent);
        return;
    case VK_RIGHT:
        if (item->expanded && item->firstChild)
            Select(item->firstChild);
        else
            Expand(m_selected, TVE_EXPAND);
        return;
    case VK_ADD:
        Expand(m_selected, TVE_EXPAND);
        return;
    case VK_SUBTRACT:
        Expand(m_selected, TVE_COLLAPSE);
        return;
    case VK_BACK:
        if (!m_items.IsRoot(*item->parent))
            Select(item->parent);
    }
}

void CTreeBehaviour::OnChar(char character) {
    const auto &rows = m_items.GetRows();
    const int count = int(rows.size()), row = m_items.GetRow(m_items.Find(m_selected));
    // Starts behind the selection and comes back to it last: of 5 rows with 3 selected, the order
    // is 4, 0, 1, 2, 3. Repeating a letter thus walks through its items. The cast keeps characters
    // above 127 from counting as negative.
    for (int i = 1; BYTE(character) > ' ' && i <= count; ++i) {
        CTreeItem *item = rows[(row + i) % count];
        if (!item->text.IsEmpty() && LowerChar(item->text[0]) == LowerChar(character))
            return Select(item);
    }
}

void CTreeBehaviour::Paint() {
    // Before the painting begins, as a bar that appears or goes changes the client area.
    UpdateBars();
    CPaintDC dc(m_node.handle);
    if (!dc.GetPainter())
        return;
    BeginText(dc, WM_CTLCOLORLISTBOX);
    const auto &rows = m_items.GetRows();
    const int first = m_top + dc.m_paintRect.top / GetRowHeight();
    // Rounded up so that a row cut by the lower edge is drawn too: with rows of 20, m_top at 5 and
    // an area from 30 to 70, rows 6 to 8 are drawn.
    const int end = std::min(int(rows.size()), m_top + (dc.m_paintRect.bottom + GetRowHeight() - 1) / GetRowHeight());
    for (int row = first; row < end; ++row)
        DrawRow(dc, *rows[row], row);
}

void CTreeBehaviour::DrawRow(CDC &dc, CTreeItem &item, int row) {
    const CRect text = GetTextRect(item, row);
    // Works leftwards from the text: first past the image, then to the button.
    int x = text.left;
    if (m_images) {
        const CSize size = m_images->GetImageSize();
        x -= size.cx + kImageGap;
        m_images->Draw(&dc, item.handle == m_selected ? item.selectedImage : item.image,
                       {x, text.top + (text.Height() - size.cy) / 2}, !m_node.enabled);
    }
    if (HasStyle(TVS_HASBUTTONS) && item.CanOpen()) {
        QStyleOption option;
        PrepareOption(option, CSize(kIndent, text.Height()), m_node.enabled, QStyle::State_Children);
        option.state.setFlag(QStyle::State_Open, item.expanded);
        DrawStyled(dc, {x - kIndent, text.top}, QStyle::PE_IndicatorBranch, option);
    }

    const COLORREF colour = dc.GetTextColor();
    // Without the focus, the selection is seen only with TVS_SHOWSELALWAYS, and then in the
    // quieter colour.
    const bool selected = item.handle == m_selected && (HasFocus() || HasStyle(TVS_SHOWSELALWAYS));
    if (selected) {
        dc.FillSolidRect(text, GetSysColor(HasFocus() ? COLOR_HIGHLIGHT : COLOR_BTNFACE));
        if (m_node.enabled)
            dc.SetTextColor(GetSysColor(HasFocus() ? COLOR_HIGHLIGHTTEXT : COLOR_BTNTEXT));
    }
    CRect room = text;
    room.DeflateRect(kTextMargin, 0);
    dc.DrawText(item.text, &room, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX);
    // The dc serves the other rows too, which must not inherit the colour of the selected one.
    dc.SetTextColor(colour);
}

} // namespace

std::unique_ptr<CBehaviour> MakeTreeView(CNode &node) { return std::make_unique<CTreeBehaviour>(node); }
