/*
 * Turns the lines of a dialog resource into dialogs and their controls, with positions and style
 * bits worked out. ReadDialogs directs each line: a dialog or block line opens a new list of
 * controls, and the lines after it add to that list, either one control through TakeControl or a
 * whole block through Include. Both controls and dialogs start with default styles, which
 * TakeStyles then changes word by word from a table.
 */
#include "platform/data/resources/resource_reader.h"
#include "platform/data/resources/styles.h"

namespace {

struct ControlKind {
    std::string_view word;
    const char *className;
    DWORD style, exStyle = 0;
};
// HASSTRINGS is set from the start, here and for combo boxes; the word "nostrings" takes it away
// again.
constexpr DWORD kListStyle = WS_TABSTOP | WS_VSCROLL | LBS_NOTIFY | LBS_HASSTRINGS;
constexpr DWORD kComboStyle = WS_TABSTOP | WS_VSCROLL | CBS_HASSTRINGS;
// Where a control starts, before its style words apply. Several words share a window class and
// differ only in styles. All are lower case, since a capital marks a class name in TakeControl.
constexpr ControlKind kKinds[] = {
    {"static", "Static", SS_LEFT},
    {"icon", "Static", SS_ICON},
    {"line", "Static", SS_ETCHEDHORZ},
    {"edit", "Edit", WS_TABSTOP | ES_AUTOHSCROLL, WS_EX_CLIENTEDGE},
    {"button", "Button", WS_TABSTOP | BS_PUSHBUTTON},
    {"default", "Button", WS_TABSTOP | BS_DEFPUSHBUTTON},
    {"check", "Button", WS_TABSTOP | BS_AUTOCHECKBOX},
    {"check3", "Button", WS_TABSTOP | BS_AUTO3STATE},
    {"radio", "Button", WS_TABSTOP | BS_AUTORADIOBUTTON},
    {"group", "Button", BS_GROUPBOX},
    {"list", "ListBox", kListStyle, WS_EX_CLIENTEDGE},
    {"combo", "ComboBox", kComboStyle | CBS_DROPDOWN | CBS_AUTOHSCROLL},
    {"droplist", "ComboBox", kComboStyle | CBS_DROPDOWNLIST},
    {"spin", "SpinButton", UDS_SETBUDDYINT | UDS_AUTOBUDDY | UDS_ARROWKEYS},
    {"progress", "Progress", 0},
    {"tree", "TreeView", WS_TABSTOP | TVS_HASBUTTONS | TVS_HASLINES | TVS_LINESATROOT | TVS_SHOWSELALWAYS,
     WS_EX_CLIENTEDGE},
    {"tab", "TabControl", WS_TABSTOP},
    {"scroll", "ScrollBar", SBS_HORZ},
};

// What a word does to the styles of a class.
struct StyleWord {
    std::string_view word, className; // no class = every control
    DWORD set, clear = 0, exSet = 0, exClear = 0;
};
// One word can have a row for each class, as "centre" and "multiline" do. The alignments of a
// static are values of one field, not separate bits, so their rows clear SS_TYPEMASK first: with
// the usual 1 for SS_CENTER and 2 for SS_RIGHT, both together would make 3, which is SS_ICON. A
// multiline edit loses ES_AUTOHSCROLL, which would keep its lines from wrapping.
constexpr StyleWord kControlWords[] = {
    {"group", "", WS_GROUP},
    {"tab", "", WS_TABSTOP},
    {"notab", "", 0, WS_TABSTOP},
    {"disabled", "", WS_DISABLED},
    {"hidden", "", 0, WS_VISIBLE},
    {"vscroll", "", WS_VSCROLL},
    {"hscroll", "", WS_HSCROLL},
    {"border", "", WS_BORDER},
    {"sunken", "", 0, 0, WS_EX_CLIENTEDGE},
    {"flat", "", 0, 0, 0, WS_EX_CLIENTEDGE},
    {"centre", "Static", SS_CENTER, SS_TYPEMASK},
    {"right", "Static", SS_RIGHT, SS_TYPEMASK},
    {"noprefix", "Static", SS_NOPREFIX},
    {"nowrap", "Static", SS_LEFTNOWORDWRAP, SS_TYPEMASK},
    {"middle", "Static", SS_CENTERIMAGE},
    {"notify", "Static", SS_NOTIFY},
    {"ownerdraw", "Static", SS_OWNERDRAW, SS_TYPEMASK},
    {"centre", "Edit", ES_CENTER},
    {"right", "Edit", ES_RIGHT},
    {"multiline", "Edit", ES_MULTILINE | ES_AUTOVSCROLL, ES_AUTOHSCROLL},
    {"readonly", "Edit", ES_READONLY},
    {"password", "Edit", ES_PASSWORD},
    {"digits", "Edit", ES_NUMBER},
    {"left", "Button", BS_LEFT},
    {"centre", "Button", BS_CENTER},
    {"right", "Button", BS_RIGHT},
    {"multiline", "Button", BS_MULTILINE},
    {"ownerdraw", "Button", BS_OWNERDRAW, BS_TYPEMASK},
    {"sorted", "ListBox", LBS_SORT},
    {"multi", "ListBox", LBS_MULTIPLESEL},
    {"extended", "ListBox", LBS_EXTENDEDSEL},
    {"columns", "ListBox", LBS_USETABSTOPS},
    {"ownerdraw", "ListBox", LBS_OWNERDRAWFIXED},
    {"nostrings", "ListBox", 0, LBS_HASSTRINGS},
    {"anyheight", "ListBox", LBS_NOINTEGRALHEIGHT},
    {"keys", "ListBox", LBS_WANTKEYBOARDINPUT},
    {"sorted", "ComboBox", CBS_SORT},
    {"ownerdraw", "ComboBox", CBS_OWNERDRAWFIXED},
    {"nostrings", "ComboBox", 0, CBS_HASSTRINGS},
    {"smooth", "Progress", PBS_SMOOTH},
    {"editlabels", "TreeView", TVS_EDITLABELS},
    {"multiline", "TabControl", TCS_MULTILINE | TCS_RAGGEDRIGHT},
    {"tooltips", "TabControl", TCS_TOOLTIPS},
    {"vertical", "ScrollBar", SBS_VERT},
};
constexpr DWORD kTitle = WS_CAPTION | WS_SYSMENU;
// The order of words on the line matters here. WS_CAPTION contains WS_BORDER, so "untitled border"
// ends with a border, while "border untitled" clears it again.
constexpr StyleWord kDialogWords[] = {
    {"child", "", WS_CHILD | DS_CONTROL, WS_POPUP | kTitle | DS_MODALFRAME, 0, WS_EX_DLGMODALFRAME},
    {"untitled", "", 0, kTitle},
    {"border", "", WS_BORDER},
    {"resizable", "", WS_THICKFRAME, DS_MODALFRAME, 0, WS_EX_DLGMODALFRAME},
    {"maximise", "", WS_MAXIMIZEBOX},
    {"minimise", "", WS_MINIMIZEBOX},
    {"vscroll", "", WS_VSCROLL},
    {"help", "", 0, 0, WS_EX_CONTEXTHELP},
    {"tool", "", 0, 0, WS_EX_TOOLWINDOW},
    {"topmost", "", 0, 0, WS_EX_TOPMOST},
};

template <std::size_t Count>
void TakeStyles(CResourceLine &line, const StyleWord (&words)[Count], std::string_view className, DWORD &style,
                DWORD &exStyle) {
    // Stops at the first thing that is no word and leaves it to the caller, which takes the text
    // next.
    while (line.HasWord()) {
        const CString name = line.TakeWord();
        const StyleWord *found = nullptr;
        // The search goes on after a match, so the last fitting row wins. A special row for one
        // class must stand below a general row with the same word.
        for (const StyleWord &word : words)
            if (word.word == name.View() && (word.className.empty() || word.className == className))
                found = &word;
        if (!found)
            ThrowResourceError("unknown style \"%1\"", {name.View()});
        // Clearing first lets a row replace a whole field. Each word works on the result of those
        // before it, so "tab notab" ends without WS_TABSTOP.
        style = (style & ~found->clear) | found->set;
        exStyle = (exStyle & ~found->exClear) | found->exSet;
    }
}

// The order on the line is fixed: kind, id, left, top, width, height, style words, text.
CControlSource TakeControl(CResourceLine &line) {
    CControlSource control;
    control.line = line.GetNumber();
    // Every control starts visible; only the word "hidden" changes that.
    control.style = WS_CHILD | WS_VISIBLE;
    const CString word = line.TakeWord();
    for (const ControlKind &kind : kKinds)
        if (kind.word == word.View()) {
            control.className = kind.className;
            control.style |= kind.style;
            control.exStyle = kind.exStyle;
        }
    if (control.className.IsEmpty()) {
        // A capital first letter means the name of a window class, taken as it stands. Such a
        // control gets no styles from kKinds: "Edit" makes an edit too, but without the tab stop
        // and the sunken edge of "edit".
        if (word[0] < 'A' || word[0] > 'Z')
            ThrowResourceError("unknown control kind \"%1\"", {word.View()});
        control.className = word;
    }
    control.id = line.Skip("-") ? kNoId : line.TakeId();
    control.rect.left = line.TakeNumber();
    control.rect.top = line.TakeNumber();
    // The line gives width and height, the rectangle holds edges: 10 20 60 12 becomes left 10, top
    // 20, right 70, bottom 32.
    control.rect.right = control.rect.left + line.TakeNumber();
    control.rect.bottom = control.rect.top + line.TakeNumber();
    // Must come after the class is settled, because the class decides which rows apply.
    TakeStyles(line, kControlWords, control.className.View(), control.style, control.exStyle);
    control.text = line.TakeText();
    line.ExpectEnd();
    return control;
}

void TakeDialog(CResourceLine &line, CDialogSource &dialog) {
    dialog.size.cx = line.TakeNumber();
    dialog.size.cy = line.TakeNumber();
    // An ordinary dialog is a titled popup with a modal frame. The words take away what doesn't
    // fit, as "child" does with all of these.
    dialog.style = WS_POPUP | kTitle | DS_MODALFRAME;
    dialog.exStyle = WS_EX_DLGMODALFRAME;
    // The rows of kDialogWords name no class, so the empty one given here matches them all.
    TakeStyles(line, kDialogWords, "", dialog.style, dialog.exStyle);
    dialog.caption = line.TakeText();
    line.ExpectEnd();
}

void Include(CResourceLine &line, const CResourceSet &set, std::vector<CControlSource> &controls) {
    const CString name = line.TakeWord();
    // Blocks enter the set as their lines are read, so one must stand before the line that
    // includes it.
    const auto block = set.blocks.find(name);
    if (block == set.blocks.end())
        ThrowResourceError("no block \"%1\" stands above", {name.View()});
    CPoint offset;
    // The offset is optional, but its two numbers come together.
    if (line.HasWord()) {
        offset.x = line.TakeNumber();
        offset.y = line.TakeNumber();
    }
    line.ExpectEnd();
    // Goes over a copy because controls may be the very list of that block, when a block includes
    // itself; adding to it would then upset the loop.
    for (CControlSource control : std::vector(block->second)) {
        // Moves the control without resizing it: offset 5 7 turns 10 20 70 32 into 15 27 75 39.
        control.rect.OffsetRect(offset);
        control.line = line.GetNumber();
        controls.push_back(control);
    }
}

} // namespace

void ReadDialogs(CResourceSet &set, const CResourceLines &lines) {
    std::vector<CControlSource> *controls = nullptr; // of the dialog or block that is being read
    // Each line is a copy, since taking words from it moves it forward and the lines themselves
    // are const.
    for (CResourceLine line : lines)
        lines.Guard(line, [&] {
            // The words "block", "dialog" and "include" are tried before any control, so none of
            // them can serve as a control kind.
            if (line.Skip("block")) {
                controls = &AddResource(set.blocks, line.TakeWord());
                return line.ExpectEnd();
            }
            if (line.Skip("dialog")) {
                const UINT id = line.TakeId();
                CDialogSource &dialog = AddResource(set.dialogs, id);
                dialog.id = id;
                // From here on, controls go to this dialog until the next dialog or block line.
                controls = &dialog.controls;
                return TakeDialog(line, dialog);
            }
            // Also met by an include at the top, as there is no list yet to add to.
            if (!controls)
                ThrowResourceError("this stands before the first dialog");
            if (line.Skip("include"))
                return Include(line, set, *controls);
            controls->push_back(TakeControl(line));
        });
}
