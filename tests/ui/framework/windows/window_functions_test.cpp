/*
 * Builds a dialog with a nested child page from text resources, then checks owner lookup and unit
 * conversion from a control inside that page.
 */
#include "ui/framework/windows/window_functions.h"

#include "platform/data/resources/resources.h"
#include "platform/window/dialogs/dialog.h"
#include "tests/driver/driver.h"

#include <gtest/gtest.h>

namespace {

TEST(WindowFunctions, ControlsKnowTheirDialogAndItsUnits) {
    AddResourceSource("dialogs_test.txt", "dialog 7 100 100 \"Outer\"\n  edit 10 5 5 60 12\n"
                                          "dialog 8 60 40 child\n  edit 11 5 5 50 12\n");
    CDialog outer, page;
    ASSERT_TRUE(outer.Create(7));
    ASSERT_TRUE(page.Create(8, &outer));
    CWnd *edit = page.GetDlgItem(11);
    EXPECT_EQ(FindOwningDialog(edit), &outer);
    EXPECT_EQ(GetWindowRectInParent(outer.GetDlgItem(10)).TopLeft(), DialogUnitsToPixels(5, 5, &outer));
    // Horizontal units are quarters of the average letter width, vertical ones eighths of the
    // letter height, so this is two letters each way, of 6 by 13 pixels.
    EXPECT_EQ(DialogUnitsToPixels(8, 16, edit), CPoint(12, 26));

    CFont large({.lfHeight = -22, .lfFaceName = "Liberation Sans"});
    edit->SetFont(&large);
    const CPoint units = DialogUnitsToPixels(8, 16, edit);
    EXPECT_NEAR(units.x, 24, 2);
    EXPECT_EQ(units.y, 2 * GetTextHeightOfFont(large));
    // The edit must let go of the font before it is destroyed.
    edit->SetFont(nullptr);
    RemoveAddedResources();
}

} // namespace
