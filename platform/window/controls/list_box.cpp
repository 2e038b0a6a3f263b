/*
 * Gives a list box its selection, caret, mouse and keyboard handling, on top of the scrolling view
 * and the items it shows. Messages about single items are answered first, then those of the
 * selection and the input, and the rest goes on to CItemView. User input changes the selection and
 * sets m_changed; ReportChange then sends one LBN_SELCHANGE, after a key or at the end of a drag.
 * Changes by the program are not reported. On the window's side, CListBox lets a derived class
 * answer the questions meant for the parent.
 */
#include "platform/window/controls/list_box.h"

#include "platform/data/system/system.h"
#include "platform/window/controls/item_view.h"
#include "platform/window/core/behaviours.h"

const CRuntimeClass CListBox::kClass{"CListBox", &CWnd::kClass};

void CListBox::GetText(int index, CString &text) const {
    // A failing index gives -1 and so leaves the text empty.
    const int length = GetTextLen(index);
    text.Empty();
    if (length > 0) {
        GetText(index, text.GetBufferSetLength(length));
        text.ReleaseBuffer(length);
    }
}

BOOL CListBox::OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT *result) {
    // kAskParent counts as no answer and lets the question go on to the parent. An override of
    // CompareItem must therefore not return -3 as an order.
    const auto answer = [result](int value) {
        *result = value;
        return value != kAskParent;
    };
    switch (message) {
    case WM_DRAWITEM:
        return DrawItem(reinterpret_cast<DRAWITEMSTRUCT *>(lParam));
    case WM_MEASUREITEM:
        return MeasureItem(reinterpret_cast<MEASUREITEMSTRUCT *>(lParam));
    case WM_COMPAREITEM:
        return answer(CompareItem(reinterpret_cast<COMPAREITEMSTRUCT *>(lParam)));
    case WM_VKEYTOITEM:
        // The caret's index is all that lies above the low word, just as AskForItem packs it;
        // where WPARAM has more than 32 bits, HIWORD would cut it.
        return answer(VKeyToItem(LOWORD(wParam), UINT(wParam >> 16)));
    case WM_CHARTOITEM:
        return answer(CharToItem(LOWORD(wParam), UINT(wParam >> 16)));
    }
    return CWnd::OnChildNotify(message, wParam, lParam, result);
}

namespace {

class CListBoxBehaviour : public CItemView {
public:
    explicit CListBoxBehaviour(CNode &node) : CItemView(node, std::make_shared<CItems>(node, ODT_LISTBOX)) {}
    LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    bool IsMultiple() const { return HasStyle(LBS_MULTIPLESEL | LBS_EXTENDEDSEL); }
    // A single selection lives in m_current, a multiple one in the flags of the items; the other
    // of the two means nothing in that mode.
    bool IsSelected(int index) const override { return IsMultiple() ? Items().IsSelected(index) : index == m_current; }
    bool IsFocused(int index) const override { return index == m_caret && HasFocus(); }

    // items
    int OnInserted(int index);
    int Delete(int index);
    void Reset();

    // selection, by the program
    int SetCurrent(int index);
    LRESULT Select(int index, bool select);
    int GetSelected(int room, int *indexes) const; // how many there are

    // selection, by the user
    void OnButtonDown(CPoint client, WPARAM keys);
    void OnDrag(CPoint client);
    void EndDrag();
    void OnKey(UINT key);
    void OnChar(char character);
    bool AskForItem(UINT message, UINT key, int &index); // TRUE = answered, also with "nothing"
    int GetKeyTarget(UINT key) const;
    void StepTo(int index); // by a key
    void GoTo(int index, bool extend);
    void SelectOnly(int first, int last);
    void Toggle(int index);
    void MoveCaret(int index);
    void ReportChange();

    static constexpr UINT kScrollTimer = 1, kScrollPeriod = 50;

    int m_current = -1; // with a single selection
    // The caret is the item the keys start from; the anchor is the end of an extended range that
    // stays in place while the caret moves.
    int m_caret = 0, m_anchor = 0;
    bool m_caretPlaced = false; // until then it stays on the first item
    bool m_dragging = false;
    bool m_changed = false; // by the user, and not reported yet
};

LRESULT CListBoxBehaviour::OnMessage(UINT message, WPARAM wParam, LPARAM lParam) {
    LRESULT result = 0;
    if (AnswerItemMessage(Items(), message, wParam, lParam, result))
        return result;
    const int index = int(wParam);
    switch (message) {
    case LB_ADDSTRING:
        return OnInserted(Items().Add(lParam));
    case LB_INSERTSTRING:
        return OnInserted(Items().Insert(index, lParam));
    case LB_DELETESTRING:
        return Delete(index);
    case LB_RESETCONTENT:
        Reset();
        return 0;

    case LB_GETCURSEL:
        // With a multiple selection this is the caret, whether or not its item is selected.
        return IsMultiple() ? (Items().GetCount() ? m_caret : -1) : m_current;
    case LB_SETCURSEL:
        return SetCurrent(index);
    case LB_SELECTSTRING: {
        const int found = Items().Find(index, reinterpret_cast<const char *>(lParam), false);
        return found < 0 ? -1 : SetCurrent(found);
    }
    case LB_GETSEL:
        return Items().Has(index) ? IsSelected(index) : -1;
    case LB_SETSEL:
        // The parameters are the other way round than in most of these messages: the index is in
        // lParam, the flag in wParam.
        return Select(int(lParam), wParam);
    case LB_GETSELCOUNT:
        return IsMultiple() ? GetSelected(0, nullptr) : -1;
    case LB_GETSELITEMS:
        // GetSelected counts beyond the room it has: with 5 selected and room for 3 it writes 3
        // indexes and returns 5, which the minimum turns into 3.
        return IsMultiple() ? std::min(GetSelected(index, reinterpret_cast<int *>(lParam)), index) : -1;

    case WM_GETDLGCODE:
        return DLGC_WANTARROWS | DLGC_WANTCHARS;
    case WM_LBUTTONDOWN:
        OnButtonDown({SignedLow(lParam), SignedHigh(lParam)}, wParam);
        return 0;
    case WM_LBUTTONDBLCLK:
        if (Items().Has(HitTest({SignedLow(lParam), SignedHigh(lParam)})))
            NotifyParent(m_node, LBN_DBLCLK);
        return 0;
    case WM_MOUSEMOVE:
        if (m_dragging)
            OnDrag({SignedLow(lParam), SignedHigh(lParam)});
        return 0;
    case WM_TIMER:
        if (wParam == kScrollTimer) {
            // The timer brings no position, so the pointer's place on the screen is turned into
            // the client coordinates that WM_MOUSEMOVE would give.
            const CPoint client = GetCursorPos() - m_node.GetOriginOnScreen() - m_node.GetClientInWindow().TopLeft();
            OnDrag(client);
        }
        return 0;
    case WM_LBUTTONUP:
    case WM_CAPTURECHANGED:
    case WM_CANCELMODE:
        EndDrag();
        return 0;
    case WM_KEYDOWN:
        OnKey(UINT(wParam));
        return 0;
    case WM_CHAR:
        OnChar(char(wParam));
        return 0;
    }
    return CItemView::OnMessage(message, wParam, lParam);
}

int CListBoxBehaviour::OnInserted(int index) {
    // The parent may have been asked for the order or height of the new item, and the window may
    // be gone since then.
    if (index < 0 || m_node.IsGone())
        return -1;
    // Keeps the places on the items they stood on: with the current item 2, an insertion at 1
    // makes it 3, one at 3 leaves it. The count already includes the new item, so the first one in
    // an empty list moves nothing.
    for (int *place : {&m_current, &m_caret, &m_anchor})
        if (*place >= index && m_caretPlaced && Items().GetCount() > 1)
            ++*place;
    OnItemsChanged();
    return index;
}

int CListBoxBehaviour::Delete(int index) {
    if (!Items().Has(index))
        return -1;
    Items().Delete(index);
    // Before the loop, because it moves the item behind the deleted one to this very index: after
    // deleting 2, a current 3 becomes 2 and must stay selected.
    if (m_current == index)
        m_current = -1;
    for (int *place : {&m_current, &m_caret, &m_anchor})
        if (*place > index)
            --*place;
    // If the caret was on the last item, it moves to the new last one; in an empty list it rests
    // at 0.
    m_caret = std::clamp(m_caret, 0, std::max(0, Items().GetCount() - 1));
    OnItemsChanged();
    return Items().GetCount();
}

void CListBoxBehaviour::Reset() {
    Items().Clear();
    m_current = -1;
    m_caret = m_anchor = 0;
    m_caretPlaced = false;
    OnItemsChanged();
}

// An index of -1 clears the selection and also returns -1, just like a failure. The caret then
// counts as not placed, so later insertions leave it on the first item.
int CListBoxBehaviour::SetCurrent(int index) {
    if (IsMultiple() || (index != -1 && !Items().Has(index)))
        return -1;
    m_current = index;
    m_caret = m_anchor = std::max(0, index);
    m_caretPlaced = index != -1;
    EnsureVisible(index);
    Redraw();
    return index;
}

// An index of -1 means all items and leaves caret and anchor where they are.
LRESULT CListBoxBehaviour::Select(int index, bool select) {
    if (!IsMultiple() || (index != -1 && !Items().Has(index)))
        return -1;
    if (index != -1) {
        Items().Select(index, select);
        m_anchor = index;
        MoveCaret(index);
    }
    for (int i = 0; index == -1 && i < Items().GetCount(); ++i)
        Items().Select(i, select);
    Redraw();
    return 0;
}

int CListBoxBehaviour::GetSelected(int room, int *indexes) const {
    int count = 0;
    for (int i = 0; i < Items().GetCount(); ++i)
        if (Items().IsSelected(i) && count++ < room)
            *indexes++ = i;
    return count;
}

void CListBoxBehaviour::OnButtonDown(CPoint client, WPARAM keys) {
    if (!TakeFocus())
        return;
    const int index = HitTest(client);
    // A press below the last item hits none and changes nothing; no drag begins either.
    if (!Items().Has(index))
        return;
    SetCaptureTo(m_node.handle);
    m_dragging = true;
    if (HasStyle(LBS_MULTIPLESEL)) {
        MoveCaret(index);
        Toggle(index);
        return;
    }
    // Control alone adds or removes one item and keeps the others; the range of a later Shift
    // starts here.
    if (HasStyle(LBS_EXTENDEDSEL) && (keys & MK_CONTROL) && !(keys & MK_SHIFT)) {
        MoveCaret(index);
        m_anchor = index;
        Toggle(index);
        return;
    }
    GoTo(index, keys & MK_SHIFT);
}

// Called for each move and, while the pointer is above or below the client area, by the timer as
// well, so that the selection and the view go on without a move. Where LBS_MULTIPLESEL is set,
// dragging selects nothing.
void CListBoxBehaviour::OnDrag(CPoint client) {
    const CRect room = GetClient();
    const bool outside = client.y < room.top || client.y >= room.bottom;
    CWnd &window = *CWnd::FromHandle(m_node.handle);
    if (outside)
        window.SetTimer(kScrollTimer, kScrollPeriod); // goes on while the pointer rests there
    else
        window.KillTimer(kScrollTimer);
    const int index = std::min(HitTest(client), Items().GetCount() - 1);
    if (index != m_caret && !HasStyle(LBS_MULTIPLESEL))
        GoTo(index, true);
}

void CListBoxBehaviour::EndDrag() {
    // The flag is cleared first: giving up the capture below can bring WM_CAPTURECHANGED, and with
    // it a second call, which must end here.
    if (!std::exchange(m_dragging, false))
        return;
    CWnd::FromHandle(m_node.handle)->KillTimer(kScrollTimer);
    // Another window may have the capture by now, and it must keep it.
    if (GetCaptureWindow() == m_node.handle)
        SetCaptureTo(HWND());
    ReportChange();
}

// Lets the parent choose the item for a key. An answer of -1 returns FALSE, and the list acts by
// itself; -2 returns TRUE with an index that no item has, so the callers do nothing; from 0 on it
// is the item to go to.
bool CListBoxBehaviour::AskForItem(UINT message, UINT key, int &index) {
    if (!HasStyle(LBS_WANTKEYBOARDINPUT) && Items().HasStrings())
        return false;
    LRESULT answer = -1;
    if (!SendToParent(message, key | WPARAM(m_caret) << 16, LPARAM(m_node.handle), &answer))
        return true;
    index = int(answer);
    return answer != -1;
}

// The result may lie outside the items, as in an empty list, where last is -1; OnKey checks it. A
// page keeps one item of overlap: with 8 items to a page and the caret at 10, page down leads to
// 17 and page up to 3.
int CListBoxBehaviour::GetKeyTarget(UINT key) const {
    const int last = Items().GetCount() - 1;
    const bool none = !IsMultiple() && m_current == -1; // the first step only selects
    switch (key) {
    case VK_UP:
    case VK_LEFT:
        return std::max(0, none ? m_caret : m_caret - 1);
    case VK_DOWN:
    case VK_RIGHT:
        return std::min(last, none ? m_caret : m_caret + 1);
    case VK_PRIOR:
        return std::max(0, m_caret - GetPageSize(GetTop()) + 1);
    case VK_NEXT:
        return std::min(last, m_caret + GetPageSize(GetTop()) - 1);
    case VK_HOME:
        return 0;
    case VK_END:
        return last;
    }
    return -1;
}

void CListBoxBehaviour::OnKey(UINT key) {
    int index = -1;
    if (!AskForItem(WM_VKEYTOITEM, key, index))
        index = GetKeyTarget(key);
    if (m_node.IsGone() || !Items().Has(index))
        return;
    StepTo(index);
}

void CListBoxBehaviour::StepTo(int index) {
    const bool shift = System().isKeyDown(VK_SHIFT), control = System().isKeyDown(VK_CONTROL);
    // Here the key moves only the caret and the selection stays; the space bar then toggles the
    // item, see OnChar.
    if (HasStyle(LBS_MULTIPLESEL) || (HasStyle(LBS_EXTENDEDSEL) && control && !shift))
        MoveCaret(index);
    else
        GoTo(index, shift);
    ReportChange();
}

void CListBoxBehaviour::OnChar(char character) {
    if (character == ' ' && IsMultiple()) {
        if (Items().Has(m_caret))
            Toggle(m_caret);
        ReportChange();
        return;
    }
    int index = -1;
    // Control characters such as Enter select nothing. Without the cast, letters above 127 would
    // be negative where char is signed, and would be dropped too.
    if (BYTE(character) < ' ')
        return;
    if (!AskForItem(WM_CHARTOITEM, BYTE(character), index))
        index = Items().FindLetter(IsMultiple() ? m_caret : m_current, character);
    // The parent was perhaps asked just before and may have destroyed the window in its answer.
    if (m_node.IsGone() || !Items().Has(index))
        return;
    StepTo(index);
}

// Selects the item, or with extend all from the anchor to it: with the anchor at 5, going to 2
// selects 2 to 5, and going on to 7 selects 5 to 7. Without LBS_EXTENDEDSEL extend has no effect.
// Going to the item that is already current is no change.
void CListBoxBehaviour::GoTo(int index, bool extend) {
    extend = extend && HasStyle(LBS_EXTENDEDSEL);
    MoveCaret(index);
    if (!extend)
        m_anchor = index;
    if (IsMultiple()) {
        SelectOnly(std::min(m_anchor, index), std::max(m_anchor, index));
    } else if (m_current != index) {
        m_current = index;
        m_changed = true;
    }
    Redraw();
}

void CListBoxBehaviour::SelectOnly(int first, int last) {
    for (int i = 0; i < Items().GetCount(); ++i) {
        const bool select = i >= first && i <= last;
        // Only a real difference counts, so selecting the same range again reports nothing.
        m_changed |= Items().IsSelected(i) != select;
        Items().Select(i, select);
    }
}

void CListBoxBehaviour::Toggle(int index) {
    Items().Select(index, !Items().IsSelected(index));
    m_changed = true;
    RedrawItem(index);
}

void CListBoxBehaviour::MoveCaret(int index) {
    m_caret = index;
    m_caretPlaced = true;
    EnsureVisible(index);
    Redraw();
}

void CListBoxBehaviour::ReportChange() {
    // The flag is cleared before the parent hears of it, since its handler may come back into this
    // list; nothing is touched afterwards.
    if (std::exchange(m_changed, false))
        NotifyParent(m_node, LBN_SELCHANGE);
}

} // namespace

std::unique_ptr<CBehaviour> MakeListBox(CNode &node) { return std::make_unique<CListBoxBehaviour>(node); }
