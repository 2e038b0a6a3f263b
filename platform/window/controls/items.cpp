/*
 * Keeps the items of a list box or combo box: insertion in order or at a given place, search by
 * text or by typed letters, heights and drawing. The height and look of owner-drawn items, and the
 * order of those without strings, come from the control's parent. It is asked by messages sent in
 * the middle of an insertion, a height query or a drawing, so its handlers run inside these
 * methods. AnswerItemMessage turns list box messages into calls on the items and leaves the rest,
 * insertion and deletion among them, to its caller.
 */
#include "platform/window/controls/items.h"

#include "platform/data/base/code_page.h"

#include <cstring>

static constexpr int kFieldMargin = 2; // above and below the text in the field of a combo box

CItems::CItem CItems::MakeItem(LPARAM value) const {
    if (HasStrings())
        return {CString(reinterpret_cast<const char *>(value))};
    return {CString(), value};
}

// Halves the range until it finds the place behind all items that are not greater. With b, d, d, f
// a new d is less than the last, so the search runs from 0 to 4: item 2 is equal, low becomes 3,
// item 3 is greater, high becomes 3, and it goes in at 3.
int CItems::Add(LPARAM value) {
    if (!(m_control.style & LBS_SORT))
        return Insert(-1, value);
    const CItem added = MakeItem(value);
    int low = 0, high = GetCount();
    if (high > 0 && Compare(added, high - 1) >= 0) // as they come when they are in order already
        low = high;
    while (low < high) { // equal ones keep the order in which they came
        const int middle = (low + high) / 2;
        if (Compare(added, middle) < 0)
            high = middle;
        else
            low = middle + 1;
    }
    return Insert(low, value);
}

int CItems::Insert(int index, LPARAM value) {
    if (index == -1)
        index = GetCount();
    if (index < 0 || index > GetCount())
        return -1;
    m_items.insert(m_items.begin() + index, std::make_unique<CItem>(MakeItem(value)));
    // Measured only now that the item is in its place, because Measure reads its data by index for
    // the parent.
    if (m_control.style & LBS_OWNERDRAWVARIABLE)
        m_items[index]->height = Measure(index);
    return index;
}

int CItems::Compare(const CItem &added, int index) const {
    const CItem &other = *m_items[index];
    if (HasStrings())
        return added.text.CompareNoCase(other.text);
    COMPAREITEMSTRUCT items;
    items.CtlType = m_type;
    items.CtlID = m_control.id;
    items.hwndItem = m_control.handle;
    // The new item has no index yet; the parent has to tell it by its data.
    items.itemID1 = -1;
    items.itemData1 = added.data;
    items.itemID2 = index;
    items.itemData2 = other.data;
    return int(SendMessage(GetParent(), WM_COMPAREITEM, m_control.id, LPARAM(&items)));
}

// The height of the text stands unless the control is owner-drawn and its parent sets another. The
// result is at least 1, as GetHeight takes a stored 0 for not asked yet and would ask again each
// time.
int CItems::Measure(int index) const {
    MEASUREITEMSTRUCT item;
    item.CtlType = m_type;
    item.CtlID = m_control.id;
    item.itemID = index;
    item.itemWidth = m_control.GetClientSize().cx;
    item.itemHeight = GetFont().GetMetrics().GetTextMetric().tmHeight + (index == -1 ? kFieldMargin : 0);
    item.itemData = Has(index) ? GetData(index) : 0;
    if (IsOwnerDrawn())
        SendMessage(GetParent(), WM_MEASUREITEM, m_control.id, LPARAM(&item));
    return std::max(1, item.itemHeight);
}

// With LBS_OWNERDRAWVARIABLE an item's height was stored at its insertion. Otherwise one height
// serves all items and is asked for once, as that of item 0, even while there are none.
int CItems::GetHeight(int index) {
    if (index >= 0 && (m_control.style & LBS_OWNERDRAWVARIABLE))
        return Has(index) ? m_items[index]->height : Measure(-1);
    int &height = index == -1 ? m_fieldHeight : m_height;
    if (height == 0)
        height = Measure(index == -1 ? -1 : 0);
    return height;
}

bool CItems::Matches(int index, std::string_view text, bool whole) const {
    const std::string_view other = GetText(index);
    // The sizes come first because the comparison below reads as many characters of the item as
    // text has.
    if (whole ? other.size() != text.size() : other.size() < text.size())
        return false;
    return std::equal(text.begin(), text.end(), other.begin(),
                      [](char a, char b) { return LowerChar(a) == LowerChar(b); });
}

int CItems::Find(int start, const char *text, bool whole) const {
    // Here text is the data itself, not a pointer to read; start and whole play no part, and the
    // first match from the top wins.
    if (!HasStrings()) { // by their data
        const auto found =
            std::find_if(m_items.begin(), m_items.end(), [&](const auto &item) { return item->data == LPARAM(text); });
        return found == m_items.end() ? -1 : int(found - m_items.begin());
    }
    // An empty beginning would fit every item, so it finds none; an empty whole text can still
    // find an empty item.
    if (!text || (!whole && !*text))
        return -1;
    const int count = GetCount();
    for (int i = 1; i <= count; ++i) {
        // The start item itself comes last: with 4 items and start 2 the order is 3, 0, 1, 2. A
        // start of -1 begins at 0.
        const int index = (std::clamp(start, -1, count - 1) + i) % count;
        if (Matches(index, text, whole))
            return index;
    }
    return -1;
}

int CItems::FindLetter(int start, char letter) {
    if (!HasStrings())
        return -1;
    // Spelling goes on from the item it has reached, and that item may stay: with Bach, Bartok and
    // Berg, at Bach after "b", an "a" keeps Bach and an "r" then leads to Bartok. A letter that
    // fits no longer beginning starts anew, behind the current item.
    const bool goesOn = !m_typingPause.IsOver() && Has(start) && Matches(start, m_typed, false);
    m_typingPause.Restart();
    m_typed += letter;
    if (const int index = goesOn ? Find(start - 1, m_typed, false) : -1; index >= 0)
        return index;
    m_typed = CString(letter);
    return Find(start, m_typed, false);
}

void CItems::Draw(CDC &dc, int index, const CRect &rect, UINT state, const std::vector<int> &tabStops) {
    if (!m_control.enabled)
        state |= ODS_DISABLED;
    // Both ways out restore this state, so that the font, clipping and colours set here or by the
    // parent do not carry over to the next item.
    const int saved = dc.SaveDC();
    dc.SelectObject(&GetFont());
    dc.IntersectClipRect(rect);
    if (IsOwnerDrawn()) {
        DRAWITEMSTRUCT item;
        item.CtlType = m_type;
        item.CtlID = m_control.id;
        item.itemID = index;
        item.itemAction = ODA_DRAWENTIRE;
        item.itemState = state;
        item.hwndItem = m_control.handle;
        item.dc = &dc;
        item.rcItem = rect;
        item.itemData = Has(index) ? GetData(index) : 0;
        SendMessage(GetParent(), WM_DRAWITEM, m_control.id, LPARAM(&item));
        dc.RestoreDC(saved);
        return;
    }

    constexpr int kIndent = 2;
    if (state & ODS_SELECTED) {
        dc.FillSolidRect(rect, GetSysColor(state & ODS_DISABLED ? COLOR_BTNFACE : COLOR_HIGHLIGHT));
        dc.SetTextColor(GetSysColor(COLOR_HIGHLIGHTTEXT));
    }
    // After the selection, so that the grey replaces the highlight colour of the text in an item
    // that is both selected and disabled.
    if (state & ODS_DISABLED)
        dc.SetTextColor(GetSysColor(COLOR_GRAYTEXT));
    dc.SetBkMode(TRANSPARENT);
    if (Has(index)) {
        const int y = rect.top + (rect.Height() - GetFont().GetMetrics().GetTextMetric().tmHeight) / 2;
        // Tab stops count from where the text begins, not from the edge of the item.
        if (m_control.style & LBS_USETABSTOPS)
            dc.TabbedTextOut(rect.left + kIndent, y, GetText(index), tabStops, rect.left + kIndent);
        else
            dc.TextOut(rect.left + kIndent, y, GetText(index));
    }
    if (state & ODS_FOCUS)
        dc.DrawFocusRect(rect);
    dc.RestoreDC(saved);
}

bool AnswerItemMessage(CItems &items, UINT message, WPARAM wParam, LPARAM lParam, LRESULT &result) {
    const int index = int(wParam);
    // Turns any answer into -1 when there is no such item. The arguments are worked out before
    // this check, so the cases below must test the index themselves before they read an item.
    const auto answer = [&](LRESULT value) {
        result = items.Has(index) ? value : -1;
        return true;
    };
    switch (message) {
    case LB_GETCOUNT:
        result = items.GetCount();
        return true;
    case LB_GETTEXTLEN:
        return answer(items.Has(index) ? items.GetText(index).GetLength() : -1);
    case LB_GETTEXT:
        // The buffer must have room for the length that LB_GETTEXTLEN gives and one more, as the
        // terminating zero is copied too.
        if (items.Has(index))
            std::memcpy(reinterpret_cast<char *>(lParam), items.GetText(index).GetString(),
                        std::size_t(items.GetText(index).GetLength()) + 1);
        return answer(items.Has(index) ? items.GetText(index).GetLength() : -1);
    case LB_GETITEMDATA:
        return answer(items.Has(index) ? items.GetData(index) : -1);
    case LB_SETITEMDATA:
        if (items.Has(index))
            items.SetData(index, lParam);
        return answer(index);
    case LB_GETITEMIMAGE:
        return answer(items.Has(index) ? items.GetImage(index) : -1);
    case LB_SETITEMIMAGE:
        if (items.Has(index))
            items.SetImage(index, int(lParam));
        return answer(index);
    case LB_FINDSTRING:
    case LB_FINDSTRINGEXACT:
        // The index is the item to start after, so -1 is valid here and the check in answer does
        // not apply.
        result = items.Find(index, reinterpret_cast<const char *>(lParam), message == LB_FINDSTRINGEXACT);
        return true;
    case LB_GETITEMHEIGHT:
        result = items.GetHeight(index);
        return true;
    }
    return false;
}
