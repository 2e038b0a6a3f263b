/*
 * Creates two edits in a popup window for each setting of m_owned and registers them with a list,
 * to see which still exist when that list has gone out of scope.
 */
#include "ui/controls/creation/created_controls.h"

#include <gtest/gtest.h>

TEST(CreatedControls, GoWithTheirListOnlyWhenItOwnsThem) {
    CWnd dialog;
    dialog.CreateEx(0, "Static", "", WS_POPUP, CRect(0, 0, 300, 200), nullptr, 0);
    for (const BOOL owned : {FALSE, TRUE}) {
        CWnd gone, edit;
        {
            CCreatedControls controls;
            controls.m_owned = owned;
            for (CWnd *control : {&gone, &edit}) {
                ASSERT_TRUE(control->Create("Edit", "", WS_CHILD, CRect(0, 0, 50, 20), &dialog, 10));
                controls.Add(control->m_hWnd);
            }
            EXPECT_EQ(controls.IndexOf(edit.m_hWnd), 1);
            EXPECT_EQ(controls.IndexOf(dialog.m_hWnd), -1);
            // The first entry dies ahead of the list, and EnableAll must still reach the edit
            // behind it.
            gone.DestroyWindow();
            controls.EnableAll(FALSE);
            EXPECT_FALSE(edit.IsWindowEnabled());
        }
        EXPECT_EQ(!IsWindow(edit.m_hWnd), bool(owned));
    }
}
