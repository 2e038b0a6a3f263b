/*
 * Walks a dialog in two ways and returns a line of text for each fault found. One walk follows the
 * child windows, measures their texts and remembers the first owner of each mnemonic; the other
 * follows the accessibility tree and looks for elements without a name. Both recurse depth first
 * and append to a list that the public function owns.
 */
#include "tests/driver/dialog_faults.h"

#include "platform/window/accessibility/spoken_window.h"
#include "platform/window/drawing/dc.h"
#include "platform/window/drawing/marked_text.h"

#include <QRect>

#include <map>

namespace {

bool IsLabel(const CWnd &control) {
    return GetClassName(control.m_hWnd) == "Static" && (control.GetStyle() & SS_TYPEMASK) <= SS_LEFTNOWORDWRAP;
}
bool IsButton(const CWnd &control) { return GetClassName(control.m_hWnd) == "Button"; }
// The label test comes first because the low style bits mean something else in other window
// classes.
bool HasPrefix(const CWnd &control) { return !IsLabel(control) || !(control.GetStyle() & SS_NOPREFIX); }

// The room that a control leaves for its text; empty when it shows none.
CSize GetTextRoom(const CWnd &control) {
    constexpr int kIndicator = 20, kButtonFrame = 6;
    const CSize size = control.GetClientRect().Size();
    const DWORD type = control.GetStyle() & BS_TYPEMASK;
    if (IsLabel(control))
        return size;
    // The empty size tells IsCut that there is nothing to measure.
    if (!IsButton(control) || type == BS_OWNERDRAW)
        return {};
    // A check box 100 wide leaves 80 for its text, a push button 94.
    const bool isIndicator = type == BS_AUTOCHECKBOX || type == BS_AUTO3STATE || type == BS_AUTORADIOBUTTON;
    return {size.cx - (isIndicator ? kIndicator : kButtonFrame), size.cy};
}

bool IsCut(const CWnd &control) {
    const CSize room = GetTextRoom(control);
    // Word wrapping lets the height grow and widens the rectangle only for a word that does not
    // fit. In a room of 80 by 16, a text that wraps to 26 high is cut; one pixel of excess height
    // is let pass.
    CRect needed(0, 0, room.cx, 0);
    CDC dc;
    if (const CFont *font = control.GetFont())
        dc.SelectObject(font);
    dc.DrawText(control.GetWindowText(), &needed,
                DT_CALCRECT | DT_WORDBREAK | (HasPrefix(control) ? 0 : UINT(DT_NOPREFIX)));
    return room != CSize() && (needed.Width() > room.cx || needed.Height() > room.cy + 1);
}

void CollectFaults(const CWnd &parent, std::map<char, std::string> &mnemonics, std::vector<std::string> &faults) {
    for (const CWnd *control = parent.GetTopWindow(); control; control = control->GetNextWindow()) {
        const std::string text(control->GetWindowText().View());
        // Measured before the test for visibility, so a hidden control is reported too. Its
        // mnemonic and its children are left out.
        if (IsCut(*control))
            faults.push_back("cut: " + text);
        if (!(control->GetStyle() & WS_VISIBLE))
            continue;
        // The map keeps the first text for a letter, so three controls A, B and C that share one
        // are reported as "A, B" and "A, C".
        if (const char letter = GetMnemonic(text);
            letter && (IsButton(*control) || IsLabel(*control)) && HasPrefix(*control))
            if (const auto [first, isNew] = mnemonics.try_emplace(letter, text); !isNew)
                faults.push_back("same mnemonic: " + first->second + ", " + text);
        CollectFaults(*control, mnemonics, faults);
    }
}

void CollectNameless(const QAccessibleInterface &spoken, std::vector<std::string> &faults) {
    constexpr QAccessible::Role kNeedNone[] = {QAccessible::Pane,    QAccessible::Grouping,   QAccessible::Separator,
                                               QAccessible::Graphic, QAccessible::StaticText, QAccessible::StatusBar};
    constexpr int kMostItems = 100;
    const QAccessible::Role role = spoken.role();
    // An element without a role is reported even when it has a name.
    if (role == QAccessible::NoRole ||
        (spoken.text(QAccessible::Name).isEmpty() && std::ranges::count(kNeedNone, role) == 0)) {
        // Relative to the parent, so the line does not depend on where the dialog stands on the
        // screen.
        const QPoint place = spoken.rect().topLeft() - spoken.parent()->rect().topLeft();
        faults.push_back("nameless: role " + std::to_string(role) + " at " + std::to_string(place.x()) + ", " +
                         std::to_string(place.y()));
    }
    // Limits the children visited at each level, which keeps long lists from flooding the result.
    for (int i = 0; i < std::min(spoken.childCount(), kMostItems); ++i)
        CollectNameless(*spoken.child(i), faults);
}

} // namespace

std::vector<std::string> ListDialogFaults(const CWnd &dialog) {
    std::map<char, std::string> mnemonics;
    std::vector<std::string> faults;
    CollectFaults(dialog, mnemonics, faults);
    return faults;
}

std::vector<std::string> ListNamelessControls(const CWnd &dialog) {
    std::vector<std::string> faults;
    CollectNameless(*GetSpoken(dialog.m_hWnd), faults);
    return faults;
}
