/*
 * Runs one multiple-choice dialog twice and checks the texts and item indexes it returns, with one
 * step for each run.
 */
#include "platform/data/resources/ids.h"
#include "tests/driver/driver.h"
#include "ui/controls/choices/multi_select_dlg.h"

#include <gtest/gtest.h>

namespace {

TEST(MultiSelectDlg, GivesTextsWithTheirPlaces) {
    CMultiSelectDlg dialog(564);
    dialog.m_itemTexts = {"Rosie", "", "Rex", "Max"};
    dialog.m_itemPictures = {14, -1, 15, 15};
    // "m" finds "Max" by its beginning, whatever the capitals, and "Tom" matches nothing and is
    // dropped. The results follow the order of the items.
    dialog.m_selectedTexts = {"m", "Rex", "Tom"};
    dialog.m_prompt = "Which dogs?";
    CSteps steps{
        [&] {
            SavePicture(dialog, "multi_select");
            Click(dialog, IDOK);
        },
        [&] {
            Click(dialog, 39907);
            Click(dialog, IDOK);
        },
    };
    dialog.DoModal();
    EXPECT_EQ(dialog.m_selectedTexts, (CStringArray{"Rex", "Max"}));
    dialog.DoModal();
    // The button selects everything except the empty text at 1, whose index stays reserved.
    EXPECT_EQ(dialog.m_selectedIndexes, (std::vector{0, 2, 3}));
}

} // namespace
