/*
 * Fills, reads and rearranges the items of a list box or combo box by window messages. The
 * requests are written with list box messages and pass through Send, which shifts their number for
 * a combo box. Nothing of the items is kept here: the adapter holds only a reference to the
 * control, which has to outlive it.
 */
#include "ui/controls/lists/list_items.h"

#include "platform/window/drawing/tools.h"
#include "ui/framework/windows/window_functions.h"

#include <numeric>

constexpr int kPictureMargin = 20; // what a picture takes before the text

CListComboAdapter::CListComboAdapter(const CWnd &control)
    : m_control(control), m_isCombo(GetWindowClassName(&control) == "ComboBox") {}

// What both kinds of control can do stands in the same order in their messages.
LRESULT CListComboAdapter::Send(UINT message, WPARAM wParam, LPARAM lParam) const {
    return m_control.SendMessage(m_isCombo ? message + CB_ADDSTRING - LB_ADDSTRING : message, wParam, lParam);
}

// In a combo box the same style bits have other meanings, so the kind of control is asked first.
bool CListComboAdapter::IsMultiSelect() const {
    return !m_isCombo && (m_control.GetStyle() & (LBS_MULTIPLESEL | LBS_EXTENDEDSEL));
}
bool CListComboAdapter::HasPictures() const {
    return m_control.GetStyle() & (LBS_OWNERDRAWFIXED | LBS_OWNERDRAWVARIABLE);
}

const CFontMetrics &CListComboAdapter::GetFontMetrics() const {
    const CFont *font = m_control.GetFont();
    return (font ? *font : GetDefaultGuiFont()).GetMetrics();
}

void CListComboAdapter::SetHorizontalExtent(int width) const {
    Send(LB_SETHORIZONTALEXTENT, width + (HasPictures() ? kPictureMargin : 0));
}

// --- Items

CString CListComboAdapter::GetText(int index) const {
    // A wrong index is answered with -1 and ends in an empty text, like an item without one.
    const int length = int(Send(LB_GETTEXTLEN, index));
    CString text;
    if (length > 0) {
        Send(LB_GETTEXT, index, LPARAM(text.GetBufferSetLength(length)));
        text.ReleaseBuffer(length);
    }
    return text;
}

CListItem CListComboAdapter::GetItem(int index) const {
    return {index, GetText(index), GetItemPicture(index), GetItemData(index)};
}

// Takes the answer to LB_ADDSTRING or LB_INSERTSTRING. LB_ERR and LB_ERRSPACE are both negative
// and become -1 before the index is used.
int CListComboAdapter::Complete(LRESULT index, int picture, std::intptr_t data) const {
    if (index < 0)
        return -1;
    Send(LB_SETITEMIMAGE, index, picture);
    return SetItemData(int(index), data);
}

// With 4 items and start 2 it looks at 3, 0, 1 and then 2 itself. A start of -1 begins at 0. An
// empty control does not come to the division.
int CListComboAdapter::FindItemData(int start, std::intptr_t data) const {
    const int count = GetCount();
    for (int i = 1; i <= count; ++i) {
        const int index = (start + i) % count;
        if (GetItemData(index) == data)
            return index;
    }
    return -1;
}

int CListComboAdapter::MoveItem(int index, int by, bool select) const {
    // Read whole before it is deleted. The new place counts in the list without the item: A moved
    // by 1 in A, B, C goes to 1 in B, C, between the two. The caller keeps index + by within the
    // list, as the item is gone by then.
    const CListItem item = GetItem(index);
    if (DeleteString(index) < 0)
        return -1;
    const int place = InsertItemWithData(index + by, item.text, item.picture, item.data);
    if (place >= 0 && select)
        Select(place);
    return place;
}

// A sorted control takes texts much faster in their order.
static std::vector<int> FindFillingOrder(const CStringArray &texts, bool sorted) {
    // Positions, not texts, so that pictures and data can still be found by them: b, a, c gives 1,
    // 0, 2. Equal texts keep their order.
    std::vector<int> order(texts.GetSize());
    std::iota(order.begin(), order.end(), 0);
    if (sorted)
        std::ranges::stable_sort(order, [&](int a, int b) { return texts[a].CompareNoCase(texts[b]) < 0; });
    return order;
}

void CListComboAdapter::Fill(const CStringArray &texts, std::span<const int> pictures,
                             std::span<const std::intptr_t> data) const {
    const CFontMetrics &font = GetFontMetrics();
    // Read before ResetContent, which clears the selection.
    const int selected = GetCurSel();
    int width = 0;
    m_control.SendMessage(WM_SETREDRAW, FALSE);
    ResetContent();
    for (int i : FindFillingOrder(texts, m_control.GetStyle() & LBS_SORT)) {
        AddItemWithData(texts[i], i < int(pictures.size()) ? pictures[i] : -1, i < int(data.size()) ? data[i] : i);
        width = std::max(width, font.GetPixelWidth(texts[i]));
    }
    SetHorizontalExtent(width + 4);
    // If 5 was selected and 3 items are left, 2 is selected, the last. -1 stays -1, also in an
    // empty control.
    SetCurSel(std::min(selected, GetCount() - 1));
    m_control.SendMessage(WM_SETREDRAW, TRUE);
}

void CListComboAdapter::Fill(const CMap<CString, CString> &texts, const CMap<CString, int> *pictures) const {
    CStringArray keys;
    std::vector<int> cells;
    for (const auto &[key, value] : texts) {
        const int *cell = pictures ? pictures->Find(key) : nullptr;
        keys.Add(key);
        cells.push_back(cell ? *cell : -1);
    }
    // The vector is of zeros, so each item gets 0; with no data the other Fill would give it its
    // index.
    Fill(keys, cells, std::vector<std::intptr_t>(cells.size()));
}

// --- Selection

int CListComboAdapter::Select(int index) const {
    if (IsMultiSelect())
        return int(Send(LB_SETSEL, TRUE, index));
    return index < 0 ? -1 : SetCurSel(index);
}

int CListComboAdapter::Deselect(int index) const {
    if (IsMultiSelect())
        return int(Send(LB_SETSEL, FALSE, index));
    return index < 0 || index == GetCurSel() ? SetCurSel(-1) : index;
}

std::vector<int> CListComboAdapter::GetSelectedIndexes() const {
    std::vector<int> indexes;
    if (IsMultiSelect()) {
        indexes.resize(Send(LB_GETSELCOUNT));
        Send(LB_GETSELITEMS, indexes.size(), LPARAM(indexes.data()));
    } else if (const int index = GetCurSel(); index >= 0) {
        indexes = {index};
    }
    return indexes;
}

std::intptr_t CListComboAdapter::GetSelectedData(std::intptr_t none) const {
    const int index = GetCurSel();
    return index < 0 ? none : GetItemData(index);
}

int CListComboAdapter::SelectItemData(int start, std::intptr_t data) const {
    const int index = FindItemData(start, data);
    // Data that is not found leaves the selection as it was.
    return index < 0 ? -1 : SetCurSel(index);
}

// --- Look

void CListComboAdapter::EnsureVisible(int index) const {
    if (index < 0)
        return;
    // Height and page are at least 1, against a division by zero. With a page of 10 from row 5,
    // index 17 sets the top to 8 and so becomes the last row in sight.
    const int height = std::max(1, int(Send(LB_GETITEMHEIGHT, index)));
    const int page = std::max(1, m_control.GetClientRect().Height() / height), top = int(Send(LB_GETTOPINDEX));
    if (index < top)
        Send(LB_SETTOPINDEX, index);
    else if (index >= top + page)
        Send(LB_SETTOPINDEX, index + 1 - page);
}

// In the widths of a character of the list's own font, in which it counts its stops.
void CListComboAdapter::SetColumnTabs() const {
    const CFontMetrics &font = GetFontMetrics();
    const int unit = std::max(1, font.GetTextMetric().tmAveCharWidth);
    std::vector<int> widths;
    for (int i = 0; i < GetCount(); ++i) {
        const CString text = GetText(i);
        std::size_t column = 0;
        for (int start = 0; start <= text.GetLength(); ++column) {
            const int tab = text.Find('\t', start), end = tab < 0 ? text.GetLength() : tab;
            if (column == widths.size())
                widths.push_back(0);
            widths[column] = std::max(widths[column], font.GetPixelWidth(text.View().substr(start, end - start)));
            start = end + 1;
        }
    }
    std::vector<int> stops;
    // Stops count in quarters of a character, and the 4 leaves one character between columns. With
    // a unit of 6, widths of 30 and 60 give stops at 24 and 68, and then an extent of 6 * 68 / 4 +
    // 2 = 104.
    for (int width : widths)
        stops.push_back(width * 4 / unit + 4 + (stops.empty() ? 0 : stops.back()));
    if (!m_isCombo && !HasPictures() && !stops.empty())
        Send(LB_SETTABSTOPS, stops.size(), LPARAM(stops.data()));
    SetHorizontalExtent((stops.empty() ? 0 : unit * stops.back() / 4) + 2);
}
