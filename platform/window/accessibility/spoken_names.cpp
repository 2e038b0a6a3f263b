/*
 * Works out what to call a window from its own text and from what stands around it. GetSpokenName
 * tries the window's text, then its label, then the first line of its hint and, for a control, the
 * text of its parent. Labels are found by going back through the windows before it, so the order
 * of siblings matters. Nothing is kept between calls.
 */
#include "platform/window/accessibility/spoken_names.h"

#include "platform/data/base/code_page.h"
#include "platform/window/controls/tool_tip.h"
#include "platform/window/drawing/marked_text.h"

#include <QString>

static bool IsOfClass(const CNode &node, const char *name) { return node.className.CompareNoCase(name) == 0; }

// Trimming comes before the test for a colon, so "&Name: " becomes "Name"; "&Open\tCtrl+O" becomes
// "Open, Ctrl+O".
QString ToSpoken(const CString &text, bool hasMnemonic) {
    std::string shown(text.View());
    if (hasMnemonic)
        TakePrefix(shown);
    QString spoken = TextToUnicode(shown).trimmed();
    if (spoken.endsWith(':'))
        spoken.chop(1);
    return spoken.replace('\t', ", ");
}

QString GetSpokenHint(const CNode &node) {
    // The search begins at the parent, and the nearest window above with a tool tip is the one
    // asked.
    const CNode *holder = node.parent;
    while (holder && !(holder->object && holder->object->m_pHintToolTip))
        holder = holder->parent;
    CString hint;
    if (holder)
        holder->object->m_pHintToolTip->SendMessage(TTM_GETTEXT, WPARAM(node.handle), LPARAM(&hint));
    return ToSpoken(hint.SpanExcluding("\r\n"), false);
}

static const CNode *GetPrevious(const CNode &node) { return const_cast<CNode &>(node).GetPrevious(); }

static bool IsStaticText(const CNode &node) {
    return IsOfClass(node, "Static") && (node.style & SS_TYPEMASK) <= SS_LEFTNOWORDWRAP;
}

// What is asked for by the label before a button, or before the first radio button of its group, as in "Sex: ( ) Male".
static QString GetQuestion(const CNode &button) {
    // With "Sex:" before the group of Male and Female, Female goes back to Male, where WS_GROUP
    // stops it, and gets "Sex, " put before its name. Other buttons look only at the window
    // directly before them.
    const CNode *first = &button;
    while ((button.style & BS_TYPEMASK) == BS_AUTORADIOBUTTON && !(first->style & WS_GROUP) && GetPrevious(*first))
        first = GetPrevious(*first);
    const CNode *before = GetPrevious(*first);
    const bool isAsked = before && before->visible && IsStaticText(*before) && before->text.Right(1) == ":";
    return isAsked ? ToSpoken(before->text) + ", " : QString();
}

// The text of an edit or combo box is its value. A button may show a picture only.
static QString GetOwnName(const CNode &node) {
    if (IsOfClass(node, "Edit") || IsOfClass(node, "ComboBox"))
        return {};
    // Here an ampersand is part of the text, so a window title "R&D" stays whole.
    const bool isPlain = !node.parent || (IsOfClass(node, "Static") && (node.style & SS_NOPREFIX));
    const QString name = ToSpoken(node.text, !isPlain);
    if (!IsOfClass(node, "Button"))
        return name;
    return name.isEmpty() ? GetSpokenHint(node) : GetQuestion(node) + name;
}

static bool IsLabel(const CNode &node) {
    const DWORD type = node.style & BS_TYPEMASK;
    const bool isTitle = IsOfClass(node, "Button") && type >= BS_AUTOCHECKBOX && type <= BS_GROUPBOX;
    return node.visible && !node.text.IsEmpty() && (isTitle || IsStaticText(node));
}

// Texts, pictures and panes do without a name.
static bool IsControl(const CNode &node) {
    for (const char *name : {"Edit", "ComboBox", "ListBox", "TreeView", "SpinButton", "ScrollBar", "Progress"})
        if (IsOfClass(node, name))
            return true;
    if (IsOfClass(node, "Button"))
        return (node.style & BS_TYPEMASK) != BS_GROUPBOX;
    return (node.style & WS_TABSTOP) && !IsOfClass(node, "Static");
}

const CNode *FindLabel(const CNode &node) {
    if (!IsControl(node) || IsOfClass(node, "TabControl") || !GetOwnName(node).isEmpty())
        return nullptr;
    // The edit field inside a combo box goes by the label of the box.
    if (node.parent && IsOfClass(*node.parent, "ComboBox"))
        return FindLabel(*node.parent);
    const CNode *before = GetPrevious(node);
    while (before && !IsLabel(*before))
        before = GetPrevious(*before);
    return before;
}

const CNode *FindLabelled(const CNode &label) {
    const CNode *next = IsLabel(label) ? const_cast<CNode &>(label).GetNext() : nullptr;
    while (next && !next->visible)
        next = const_cast<CNode *>(next)->GetNext();
    // The next visible window must choose this label itself. Two edit boxes after one label both
    // find it, but the label leads only to the first.
    return next && FindLabel(*next) == &label ? next : nullptr;
}

QString GetSpokenName(const CNode &node) {
    if (const QString own = GetOwnName(node); !own.isEmpty())
        return own;
    if (const CNode *label = FindLabel(node))
        return GetOwnName(*label);
    const QString hint = GetSpokenHint(node);
    return hint.isEmpty() && node.parent && IsControl(node) ? GetOwnName(*node.parent) : hint;
}
