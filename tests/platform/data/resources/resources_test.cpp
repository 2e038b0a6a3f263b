/*
 * Parses small resource texts and compares what the Find functions return with the expected
 * result, then checks the program's own sources. AddResourceSource takes a text under the file
 * name that decides how it is read, and the Find functions give the parsed form by id. Added
 * sources stay until RemoveAddedResources, so loops call it after each row and the fixture at the
 * end. The ResourceSources tests add nothing and measure the dialogs that are there.
 */
#include "platform/data/resources/resources.h"
#include "platform/data/resources/styles.h"

#include <gmock/gmock.h>

#include <set>

namespace {

class Resources : public testing::Test {
protected:
    ~Resources() override { RemoveAddedResources(); }

    static std::string ErrorOf(const CString &file, std::string_view text) {
        try {
            AddResourceSource(file, text);
        } catch (const CResourceError &error) {
            return error.text.GetString();
        }
        return "";
    }
};

TEST_F(Resources, FaultyLinesAreNamed) {
    const struct {
        const char *file, *text, *error;
    } cases[] = {
        {"dialogs.txt", "# buttons\ndialog 9 100 50\nbuton 1 0 0 50 14",
         "dialogs.txt:3: unknown control kind \"buton\""},
        {"dialogs.txt", "dialog 9 100 50\nbutton 1 0 0 50", "dialogs.txt:2: the line ends too early"},
        {"dialogs.txt", "dialog 9 100 50\nbutton 1 0 0 50 14 password", "dialogs.txt:2: unknown style \"password\""},
        {"dialogs.txt", "dialog 9 100 50 \"New", "dialogs.txt:1: a text lacks its closing quote"},
        {"dialogs.txt", "dialog 9 100 50\ninclude ok", "dialogs.txt:2: no block \"ok\" stands above"},
        {"dialogs.txt", "dialog 9 1 1\ndialog 9 1 1", "dialogs.txt:2: this id stands twice"},
        {"dialogs.txt", "dialog 65535 1 1", "dialogs.txt:1: \"65535\" is no id"},
        {"menus.txt", "menu 9\n item 1 \"A\"\nitem 2 \"B\"", "menus.txt:3: this stands outside a menu"},
        {"menus.txt", "menu 9\n itm 1 \"A\"", "menus.txt:2: \"itm\" is neither popup, item nor separator"},
        {"accelerators.txt", "accelerators 9\nCtrl+f 1", "accelerators.txt:2: unknown key \"Ctrl+f\""},
        {"toolbars.txt", "toolbar 9 1 x", "toolbars.txt:1: \"x\" is no number"},
        {"strings.txt", "1=a\\q", "strings.txt:1: \"\\\" stands before neither n, t, \" nor \\"},
        {"strings.txt", "1=\u4E2D", "strings.txt:1: a letter is not in the code page"},
    };
    for (const auto &row : cases) {
        EXPECT_EQ(ErrorOf(row.file, row.text), row.error);
        RemoveAddedResources();
    }
}

TEST_F(Resources, DialogsKeepTheOrderOfTheirLines) {
    // A line gives left, top, width and height: 5 7 30 8 becomes (5,7)-(35,15). The include moves
    // its block by 65 and 41, so the button at 0 0 50 14 lands at (65,41)-(115,55), at the
    // include's place in the order.
    AddResourceSource("dialogs.txt", R"(
        block ok
          default 1 0 0 50 14 "OK"
        dialog 9 120 60 resizable "New ~Animal~"
          static - 5 7 30 8 right "&Name:"
          edit 10 40 5 50 12 multiline vscroll
          button - 90 5 12 12 ownerdraw notab
          include ok 65 41
          ListWnd 0x20 5 20 50 30 tab "a\n\"b\""
    )");
    const CDialogSource *dialog = FindDialogSource(9);
    ASSERT_TRUE(dialog);
    EXPECT_EQ(dialog->caption, "New ~Animal~");
    EXPECT_EQ(dialog->style & (WS_CAPTION | WS_THICKFRAME), WS_CAPTION | WS_THICKFRAME);
    std::string found;
    for (const CControlSource &control : dialog->controls) {
        CString line;
        line.Format("%s %u (%d,%d)-(%d,%d) %s\n", control.className.GetString(), control.id, control.rect.left,
                    control.rect.top, control.rect.right, control.rect.bottom, control.text.GetString());
        found += line;
    }
    EXPECT_EQ(found, "Static 65535 (5,7)-(35,15) &Name:\n"
                     "Edit 10 (40,5)-(90,17) \n"
                     "Button 65535 (90,5)-(102,17) \n"
                     "Button 1 (65,41)-(115,55) OK\n"
                     "ListWnd 32 (5,20)-(55,50) a\n\"b\"\n");
    const DWORD visible = WS_CHILD | WS_VISIBLE;
    EXPECT_EQ(dialog->controls[0].style, visible | SS_RIGHT);
    // An edit has WS_TABSTOP without asking for it, while notab keeps it from the button in the
    // next check.
    EXPECT_EQ(dialog->controls[1].style, visible | WS_TABSTOP | WS_VSCROLL | ES_MULTILINE | ES_AUTOVSCROLL);
    EXPECT_EQ(dialog->controls[2].style, visible | BS_OWNERDRAW);
}

// Writes a menu as one line and calls itself for each popup: an item gives its id, a separator has
// id 0 and gives a dash, and a popup gives its text with its content in brackets.
std::string Outline(const std::vector<CMenuItemSource> &items) {
    std::string outline;
    for (const CMenuItemSource &item : items) {
        outline += outline.empty() ? "" : " ";
        outline += item.popup ? item.text + "(" + Outline(item.items).c_str() + ")"
                              : CString(item.id ? std::to_string(item.id) : "-");
    }
    return outline;
}

TEST_F(Resources, MenusNestByIndentation) {
    // In the second row D stands two blanks in and belongs to C, item 2 with three belongs to D,
    // and item 3, back at two, to C again.
    const struct {
        const char *lines, *outline;
    } cases[] = {
        {"item 1\n separator\n item 2\n separator", "1 - 2 -"},
        {"popup \"A\"\n popup \"C\"\n  popup \"D\"\n   item 2\n  item 3", "A() C(D(2) 3)"},
    };
    for (const auto &row : cases) {
        // The first line gets its blank from here; the later ones bring their own.
        AddResourceSource("menus.txt", std::string("menu 9\n ") + row.lines);
        EXPECT_EQ(Outline(*FindMenuSource(9)), row.outline);
        RemoveAddedResources();
    }
}

TEST_F(Resources, CommandsHaveTheirPromptsFromTheMenu) {
    AddResourceSource("menus.txt", "menu 9\n item 7 \"&Add\" \"Adds one\" \"Add\"\n item 8 \"B\" \"Menu\"");
    // Item 7 has no line here, so its last two texts in the menu are joined by a line break. For
    // item 8 this line wins over "Menu".
    AddResourceSource("strings.txt", "8=Own\\ttext ");
    EXPECT_EQ(*FindStringSource(7), "Adds one\nAdd");
    EXPECT_EQ(*FindStringSource(8), "Own\ttext ");
    EXPECT_EQ(*FindStringSource(0xF001), "Save As");
    EXPECT_FALSE(FindStringSource(9));
}

TEST_F(Resources, AcceleratorsAndToolBars) {
    AddResourceSource("accelerators.txt", "accelerators 9\nCtrl+Shift+F 1\nKeypad+ 3\nAlt+Left 4");
    std::string found;
    for (const CAccelerator &key : *FindAcceleratorSource(9))
        found += std::to_string(key.control * 100 + key.alt * 10 + key.shift) + " " + std::to_string(key.key) + " " +
                 std::to_string(key.id) + ", ";
    EXPECT_EQ(found, "101 70 1, 0 107 3, 10 37 4, ");
    AddResourceSource("toolbars.txt", "toolbar 9\n 5 separator\n 6");
    EXPECT_THAT(*FindToolBarSource(9), testing::ElementsAre(5, 0, 6));
}

// The program's own sources.

CRect ClosedRect(const CControlSource &control) {
    CRect rect = control.rect;
    // The height of a combo box includes its dropped list. The layout counts at most 12 for the
    // closed field: top 25 and height 60 give a bottom of 37, not 85.
    if (control.className == "ComboBox")
        rect.bottom = std::min(rect.bottom, rect.top + 12);
    return rect;
}

// Hidden controls, tab controls and group boxes may share their place with others. A button's type
// is a number within BS_TYPEMASK, not a set of flags, so it is compared as a whole.
bool MayHoldOthers(const CControlSource &control) {
    return !(control.style & WS_VISIBLE) || control.className == "TabControl" ||
           (control.className == "Button" && (control.style & BS_TYPEMASK) == BS_GROUPBOX);
}

TEST(ResourceSources, HaveNoFaultyLine) {
    for (const CString &error : CheckResourceSources())
        ADD_FAILURE() << error.GetString();
}

TEST(ResourceSources, DialogsAreLaidOutSoundly) {
    for (UINT id : ListDialogSources()) {
        const CDialogSource &dialog = *FindDialogSource(id);
        std::set<UINT> ids;
        const CControlSource *previous = nullptr;
        for (const CControlSource &control : dialog.controls) {
            SCOPED_TRACE("dialog " + std::to_string(id) + ", line " + std::to_string(control.line));
            const CRect rect = ClosedRect(control);
            // Controls without an id may repeat; insert reports false for an id that is already in
            // the set.
            EXPECT_TRUE(control.id == kNoId || ids.insert(control.id).second) << "its id stands twice";
            CRect inside;
            // The intersection equals the control only if no part of it sticks out of the dialog.
            inside.IntersectRect(rect, CRect({}, dialog.size));
            EXPECT_EQ(inside, rect) << "outside its dialog";
            // Stops at the current control, so each pair is compared once.
            for (const CControlSource *other = dialog.controls.data(); other != &control; ++other) {
                const bool mayOverlap = MayHoldOthers(control) || MayHoldOthers(*other);
                EXPECT_TRUE(mayOverlap || !inside.IntersectRect(rect, ClosedRect(*other)))
                    << "overlaps line " << other->line;
            }
            const bool isFieldButton =
                control.className == "Button" && control.id == kNoId && (control.style & BS_TYPEMASK) == BS_OWNERDRAW;
            // The name box of a link and the sample of a style are drawn by the program too, and have some behind them.
            const bool followsLink = previous && previous->className == "Button" &&
                                     (previous->style & BS_TYPEMASK) == BS_OWNERDRAW &&
                                     !(control.style & previous->style & WS_TABSTOP);
            // Only owner-drawn buttons without an id are bound by this. One that comes first in
            // its dialog fails, as previous is still null.
            EXPECT_TRUE(!isFieldButton || followsLink ||
                        (previous && (previous->className == "Edit" || previous->className == "ComboBox")))
                << "a field button without its edit";
            previous = &control;
        }
    }
}

} // namespace
