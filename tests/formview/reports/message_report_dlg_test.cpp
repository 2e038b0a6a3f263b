/*
 * Drives the report of errors and warnings by scripted steps. The first letter of a line, E or W,
 * sorts it, and that decides the counts, the labels in the copied text and whether the user can
 * answer yes.
 */
#include "formview/reports/message_report_dlg.h"
#include "platform/window/desktop/desktop.h"
#include "tests/driver/driver.h"

#include <gtest/gtest.h>

namespace {

TEST(MessageReport, CountsAndCopiesItsLines) {
    CSteps steps{[] {
        const CWnd &dialog = *GetModalOwner();
        EXPECT_STREQ(dialog.GetWindowText(), "Checks");
        EXPECT_STREQ(dialog.GetDlgItemText(39428), "1 error, 2 warnings.\n\nMend them.");
        SavePicture(dialog, "message_report");
        Click(dialog, 39424);
        Click(dialog, 1);
    }};
    // One error is enough for FALSE, even though the flags let Enter answer yes.
    EXPECT_FALSE(
        ShowErrorWarningReport(nullptr, "Checks", {"Eno name", "Wodd", "Wold", ""}, kEnterAnswersYes, "Mend them."));
    CString copied;
    GetClipboardText(copied);
    EXPECT_STREQ(copied, "Error:     no name\r\nWarning:   odd\r\nWarning:   old");
}

TEST(MessageReport, WarningsAloneAskAQuestion) {
    // No steps are waiting here, so the call has to return without a dialog.
    EXPECT_FALSE(ShowErrorWarningReport(nullptr, "", {""}, kYesIsDefault));
    for (UINT flags : {0u, UINT(kYesIsDefault), UINT(kYesIsDefault | kTallReport)}) {
        CSteps steps{[] {
            SavePicture(*GetModalOwner(), "message_report_question");
            Press(VK_RETURN);
        }};
        // Enter takes the default button: no with flags 0, yes with kYesIsDefault, whatever the
        // height of the report.
        EXPECT_EQ(ShowErrorWarningReport(nullptr, "", {"Wodd"}, flags, "Go on?"), flags != 0);
    }
}

} // namespace
