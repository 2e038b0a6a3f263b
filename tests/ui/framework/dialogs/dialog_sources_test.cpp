// Every dialog source as the user sees it. Their pictures lie in the folder "pictures" of the build, and
// tools/dialog_sheets puts them on contact sheets.

#include "core/terms/terms.h"
#include "platform/data/resources/ids.h"
#include "platform/data/resources/resources.h"
#include "platform/window/frames/win_app.h"
#include "tests/driver/dialog_faults.h"
#include "tests/driver/driver.h"
#include "ui/framework/dialogs/my_dialog.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace {

constexpr int kMargin = 5, kButtonHeight = 14;

// The program measures on them or fills them, or their buttons stand in a column at the side.
constexpr UINT kOfAnotherShape[] = {110, 458, 479, 537, 643, 645};

std::vector<const CDialogSource *> ListUsualDialogs() {
    std::vector<const CDialogSource *> dialogs;
    for (UINT id : ListDialogSources())
        if (!(FindDialogSource(id)->style & WS_CHILD) && std::ranges::count(kOfAnotherShape, id) == 0)
            dialogs.push_back(FindDialogSource(id));
    return dialogs;
}

CRect GetClosedRect(const CControlSource &control) {
    CRect rect = control.rect;
    if (control.className == "ComboBox")
        rect.bottom = rect.top + 12;
    return rect;
}

TEST(DialogSources, EveryTextHasRoomAndEveryMnemonicOneControl) {
    SetProductTerms();
    RegisterWindowClass("Holder", {});
    CWnd holder; // of forms that are part of another window
    holder.CreateEx(0, "Holder", "", WS_POPUP | WS_VISIBLE, {0, 0, 800, 600}, nullptr, 0);
    for (const BOOL american : {FALSE, TRUE}) {
        g_bAmericanEnglish = american;
        SetSpellingTerms();
        RegisterStandardTerms("");
        for (UINT id : ListDialogSources()) {
            CMyDialog dialog;
            ASSERT_TRUE(dialog.Create(id, &holder)) << id;
            for (const std::string &fault : ListDialogFaults(dialog))
                ADD_FAILURE() << id << ", " << fault;
            if (!american) {
                dialog.ShowWindow(SW_SHOW);
                SavePicture(dialog, ("dialog_" + std::to_string(id)).c_str());
            }
        }
    }
    g_bAmericanEnglish = FALSE;
}

// A unit more or less is not seen. At the left, what is also shown inside a group box stands further in.
TEST(DialogSources, HaveTheSameMargins) {
    for (const CDialogSource *dialog : ListUsualDialogs()) {
        SCOPED_TRACE(dialog->id);
        CRect used = GetClosedRect(dialog->controls.front());
        for (const CControlSource &control : dialog->controls)
            used.UnionRect(used, GetClosedRect(control));
        EXPECT_GE(used.left, kMargin - 1);
        EXPECT_GE(used.top, kMargin);
        EXPECT_NEAR(dialog->size.cx - used.right, kMargin, 1);
        EXPECT_NEAR(dialog->size.cy - used.bottom, kMargin, 1);
    }
}

TEST(DialogSources, EndWithOkCancelAndHelpAtTheBottomRight) {
    for (const CDialogSource *dialog : ListUsualDialogs()) {
        SCOPED_TRACE(dialog->id);
        std::vector<CRect> row;
        for (const UINT id : {UINT(IDOK), UINT(IDCANCEL), UINT(ID_HELP)})
            for (const CControlSource &control : dialog->controls)
                if (control.id == id && (control.style & WS_VISIBLE))
                    row.push_back(control.rect);
        for (std::size_t i = 0; i < row.size(); ++i) {
            EXPECT_EQ(row[i].Height(), kButtonHeight);
            EXPECT_EQ(row[i].bottom, dialog->size.cy - kMargin);
            if (i + 1 < row.size())
                EXPECT_GE(row[i + 1].left, row[i].right + kMargin);
            else
                EXPECT_NEAR(row[i].right, dialog->size.cx - kMargin, 1);
        }
    }
}

} // namespace
