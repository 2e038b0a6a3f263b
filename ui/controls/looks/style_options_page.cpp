/*
 * Turns a range of display options into check boxes, lays them out in columns and writes the ticks
 * back to the style that the chooser holds. SetOptionRange comes first and makes the entries,
 * Measure then gives them their rectangles, and OnInitDialog creates the boxes in these. From then
 * on the boxes hold the state, until DoDataExchange carries it to the style's settings and mask
 * words.
 */
#include "ui/controls/looks/style_options_page.h"

#include "core/texts/texts.h"
#include "platform/window/core/message_map.h"
#include "platform/window/dialogs/data_exchange.h"
#include "platform/window/drawing/dc.h"
#include "ui/framework/dialogs/control_metrics.h"
#include "ui/framework/windows/window_functions.h"

#include <algorithm>

const CMessageMap CStyleOptionsPage::messageMap{&CStyleChooserPage::messageMap,
                                                {on::CommandRange<&CStyleOptionsPage::OnBoxClicked>(kFirstBoxId, 500)}};

constexpr int kEdge = 2, kMargin = 6;

CStyleOptionsPage::CStyleOptionsPage(UINT templateId, CStyleChooserSheet &chooser)
    : CStyleChooserPage(templateId, chooser) {
    m_helpContextId = 612;
}

void CStyleOptionsPage::SetOptionRange(int first, int count) {
    const CDisplayStyleOptions &options = *m_chooser.m_offer.options;
    for (int index = first; index < first + count; ++index) {
        // A deque grows at its end without moving its elements, so an entry and the button inside
        // it stay where they are.
        CEntry &entry = m_entries.emplace_back();
        entry.index = index;
        entry.option = &options[index];
        entry.number = options.GetOptionNumber(index);
        entry.wasOn = false;
        // One common bit is enough: a mask of 6 counts as on when the style's word is 2.
        for (std::size_t word = 0; word < entry.option->mask.size(); ++word)
            entry.wasOn |= (entry.option->mask[word] & m_chooser.m_style.m_words[word]) != 0;
        entry.caption = m_chooser.GetOptionLabel(index);
    }
}

// --- Layout

static int GetRowHeight() { return std::max(GetCheckBoxSize().cy, GetTextHeightOfFont(GetDefaultGuiFont())); }

// With rows of 16 and a spacing of 4, an entry stands 20 below the one before, or 26 when it
// starts a group.
int CStyleOptionsPage::GetStep(int entry) const {
    return GetRowHeight() + GetCheckBoxSpacing() + (m_entries[entry].option->flags & kStartsGroup ? 3 * kEdge : 0);
}

// A group that does not fit moves whole to the next column, unless it is the first of its own.
int CStyleOptionsPage::FindColumnEnd(int first, int heightLimit) const {
    // 0 means that no group has started after the first entry; the loop begins at first + 1, so a
    // group it finds can't have index 0.
    int lastGroup = 0;
    // The first entry is not tested against the limit. A column thus takes at least one, however
    // low the limit, and the loop in Layout gets on.
    for (int i = first + 1, top = kMargin; i < std::ssize(m_entries); ++i) {
        if (m_entries[i].option->flags & kStartsGroup)
            lastGroup = i;
        top += GetStep(i);
        // With rows of 16, a spacing of 4, no groups and a limit of 60, the second entry ends at
        // 26 + 16 = 42 and fits; the third would end at 62, so the column ends before it.
        if (top + GetRowHeight() > heightLimit)
            return lastGroup ? lastGroup : i;
    }
    return int(m_entries.size());
}

// Gives the entries their rectangles for this limit, overwriting those of an earlier call, and
// returns the room they take with a margin around them. The limit doesn't count the lower margin.
CSize CStyleOptionsPage::Layout(int heightLimit) {
    const CDC dc;
    CRect all;
    for (int first = 0, end = 0, left = kMargin; first < std::ssize(m_entries); first = end) {
        end = FindColumnEnd(first, heightLimit);
        int width = 0;
        for (int i = first; i < end; ++i)
            width = std::max(width, dc.GetTextExtent(m_entries[i].caption).cx);
        // With a widest caption of 80 and a box of 13 the column is 99 wide; the first starts at 6
        // and the next at 6 + 99 + 6 = 111.
        width += GetCheckBoxSize().cx + 3 * kEdge;
        for (int i = first, top = kMargin; i < end; ++i) {
            // The top entry of a column gets no step, hence no gap for a group either.
            // FindColumnEnd counts in the same way, and the two must stay in step.
            top += i == first ? 0 : GetStep(i);
            m_entries[i].rect = CRect(CPoint(left, top), CSize(width, GetRowHeight()));
            all.UnionRect(all, m_entries[i].rect);
        }
        left += width + 3 * kEdge;
    }
    return {all.right + kMargin, all.bottom + kMargin};
}

CSize CStyleOptionsPage::Measure() {
    const CSize screen = GetWorkArea().Size();
    CSize size;
    // Low layouts are tried before high ones, and the first that is narrow enough stays: a work
    // area 1000 high gives limits of 450, 500 and 960. If none is, the last one stands. Either way
    // the rectangles in the entries belong to the size returned.
    for (int limit : {screen.cy * (screen.cy > 1599 ? 55 : 45) / 100, screen.cy / 2, screen.cy - 40})
        if (size = Layout(limit); size.cx <= screen.cx - 20)
            break;
    return size;
}

// --- The boxes

BOOL CStyleOptionsPage::OnInitDialog() {
    const CStyleOffer &offer = m_chooser.m_offer;
    UINT id = kFirstBoxId;
    for (CEntry &entry : m_entries) {
        // The "&" is doubled here and not in the stored caption, which Layout measures. Ids run in
        // the order of the entries, as OnBoxClicked gets the index back by subtracting
        // kFirstBoxId.
        if (!entry.box.Create(ReplaceChar(entry.caption, '&', "&&"),
                              WS_CHILD | WS_VISIBLE | WS_TABSTOP | BS_AUTOCHECKBOX, entry.rect, this, id++))
            return FALSE;
        // Once the box exists, IsOn asks it and no longer wasOn, so the old state has to be passed
        // on.
        entry.box.SetCheck(entry.wasOn);
        entry.box.EnableWindow(offer.options->IsOptionEnabled(entry.index, offer.allowRestricted));
        m_hints.SetHint(&entry.box, entry.option->hint);
    }
    const BOOL result = CStyleChooserPage::OnInitDialog();
    // Settles exclusive groups in which the style has several options on; the lowest wins. If 4
    // and 5 of a group from 3 to 5 are ticked, the call for 4 clears 5, and the one for 5 finds it
    // off and returns.
    for (UINT each = kFirstBoxId; each < id; ++each)
        OnBoxClicked(each);
    return result;
}

// Of an exclusive group only this one stays ticked.
void CStyleOptionsPage::OnBoxClicked(UINT id) {
    // Ids beyond the last entry are ignored, and so is a box that was just cleared; an exclusive
    // group may therefore end up with no tick.
    const int clicked = int(id) - kFirstBoxId, count = int(m_entries.size());
    if (clicked >= count || !m_entries[clicked].IsOn())
        return;
    const auto has = [this](int entry, int flag) { return m_entries[entry].option->flags & flag; };
    // Walks back to the start of the group. Meeting the end of an earlier group, or the top of the
    // list, means that the clicked box is in none. With a group from 2 to 4, a click on 4 gets to
    // 2, while one on 6 stops at 4 and changes nothing. The clicked entry's own end flag isn't
    // tested.
    int first = clicked;
    while (!has(first, kFirstOfExclusive))
        if (--first < 0 || has(first, kLastOfExclusive))
            return;
    // SetCheck sends no click, so this doesn't call itself again.
    for (int i = first; i < count; ++i) {
        m_entries[i].box.SetCheck(i == clicked);
        if (has(i, kLastOfExclusive))
            break;
    }
}

// Works for a page whose boxes were never created too, since IsOn then falls back on wasOn.
void CStyleOptionsPage::UpdateChoices() {
    CDisplayStyle &style = m_chooser.m_style;
    CStringArray texts;
    std::vector<int> numbers;
    for (const CString &text : style.m_choices) {
        CStyleChoice choice;
        if (!choice.FromText(text))
            continue;
        // A number that is not among these entries belongs to another page, and its text is kept
        // as it is. Texts that can't be read are dropped.
        const auto entry = std::ranges::find(m_entries, choice.number, &CEntry::number);
        if (entry != m_entries.end() && !entry->IsOn())
            continue;
        texts.Add(text);
        numbers.push_back(choice.number);
    }
    // Ticked options that have settings but no text yet get a fresh one with the style's
    // alignment; looking in numbers first prevents a second text for the same option.
    for (const CEntry &entry : m_entries)
        if (entry.IsOn() && !entry.option->texts[0].IsEmpty() && !std::ranges::count(numbers, entry.number))
            texts.Add(CStyleChoice{entry.number, {}, style.m_alignment}.ToText());
    // Replaced at the end, because the loop above still reads the old list.
    style.m_choices = texts;
}

void CStyleOptionsPage::DoDataExchange(CDataExchange *exchange) {
    CStyleChooserPage::DoDataExchange(exchange);
    if (!exchange->m_bSaveAndValidate)
        return;
    UpdateChoices();
    CDisplayOptionBits &words = m_chooser.m_style.m_words;
    // Bits outside the masks of this page keep their value. From 9, a ticked option with mask 6
    // makes 15, and an unticked one with mask 8 then makes 7.
    for (const CEntry &entry : m_entries)
        for (std::size_t i = 0; i < words.size(); ++i)
            words[i] = entry.IsOn() ? words[i] | entry.option->mask[i] : words[i] & ~entry.option->mask[i];
}
