/*
 * Turns the menu of forms into one line of text, with submenus in brackets and a star for a check
 * mark, and compares that.
 */
#include "core/program/commands.h"
#include "formview/pane/forms_display_menu.h"

#include <gtest/gtest.h>

namespace {

std::string Describe(const CIconMenu &menu) {
    std::string text;
    for (int i = 0; i < menu.GetMenuItemCount(); ++i) {
        text += (i > 0 ? ", " : "") + std::string(menu.GetItemText(i, MF_BYPOSITION));
        if (const CIconMenu *subMenu = menu.GetSubMenu(i))
            text += " (" + Describe(*subMenu) + ")";
        else if (menu.GetMenuState(i, MF_BYPOSITION) & MF_CHECKED)
            text += "*";
    }
    return text;
}

TEST(FormsDisplayMenuTest, FormsAreGroupedByTheBeginningsOfTheirNames) {
    CFormsDisplayMenu forms;
    for (const char *name : {"Chart - 10 G - Plain", "Show & Tell", "Chart - 9 G"})
        forms.AddForm(name, -1);
    forms.Populate(nullptr);
    forms.CheckForm("Show & Tell");
    forms.CheckForm("Chart - 9 G");
    CIconPopupMenu menu;
    forms.InsertIntoMenu(menu, 0);
    // 9 comes before 10, so numbers are ordered by value. Only the form checked last has a star.
    EXPECT_EQ(Describe(menu), "Chart (9 G*, 10 G (Plain)), Show && Tell");

    CFormsDisplayMenu::CItemInfo item;
    // Commands follow the order of adding, not of the menu; three forms use offsets 0 to 2.
    ASSERT_TRUE(forms.GetItemInfo(command::FirstDisplayedForm, item));
    EXPECT_EQ(item.name, "Chart - 10 G - Plain");
    EXPECT_FALSE(forms.GetItemInfo(command::FirstDisplayedForm + 3, item));
}

} // namespace
