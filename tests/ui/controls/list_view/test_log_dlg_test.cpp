/*
 * Fills the list of a log dialog past 8000 lines, then checks its scrolling, its fresh start and
 * its halt.
 */
#include "ui/controls/list_view/test_log_dlg.h"

#include "platform/data/base/checked_cast.h"
#include "tests/driver/driver.h"

#include <gtest/gtest.h>

TEST(TestLog, ShowsItsNewestLineUntilItIsHalted) {
    CTestLogDlg dialog;
    const auto work = [&] {
        CMyListBox &list = checked_cast<CMyListBox &>(*dialog.GetDlgItem(40114));
        list.SetRedraw(FALSE);
        // With 8001 lines the last has index 8000; the wide line added next finds the list full
        // and is alone in it afterwards.
        for (int line = 1; line <= 8001; ++line)
            dialog.Log("Line %d", line);
        list.SetRedraw(TRUE);
        CRect last;
        list.GetItemRect(8000, &last);
        EXPECT_LE(last.bottom, list.GetClientRect().bottom);
        EXPECT_GT(last.bottom + last.Height(), list.GetClientRect().bottom);

        dialog.AddLogLine(CString('W', 200));
        EXPECT_EQ(list.GetCount(), 1);
        EXPECT_TRUE(list.GetStyle() & WS_HSCROLL);
        Click(dialog, 40115);
        dialog.Log("too late");
        EXPECT_EQ(list.Items().GetText(list.GetCount() - 1), "*** interrupted");
        EXPECT_FALSE(dialog.GetDlgItem(40115)->IsWindowEnabled());
        SavePicture(dialog, "test_log");
    };
    // The same dialog object is opened twice, so a halted log must start afresh.
    for (int run = 0; run < 2; ++run) {
        CSteps steps{work, [&] { Click(dialog, IDCANCEL); }};
        dialog.DoModal();
    }
}
