/*
 * Checks how file dialogs build their filters, which texts the preview dialog starts with, and
 * what path a run returns. The filter tests read the dialog's members without showing it, while
 * the last test runs it modally and answers it from a step.
 */
#include "ui/framework/dialogs/file_dialog.h"

#include "platform/data/resources/ids.h"
#include "tests/driver/driver.h"
#include "tests/driver/file_dialog.h"
#include <gtest/gtest.h>

namespace {

class COpenDialog : public CMyFileDialog {
public:
    COpenDialog() : CMyFileDialog(TRUE) {}
    const CString &GetDefaultExtension() const { return m_defaultExtension; }
};

TEST(FileDialog, OffersAKindAndThoseBelow) {
    COpenDialog dialog;
    dialog.AddFilter(kAnyFile);
    EXPECT_EQ(dialog.m_filters[0].description, "All files (*.*)");
    EXPECT_EQ(dialog.GetDefaultExtension(), "");
    // Adds four filters behind the first: one that joins all the patterns, then the single kinds.
    // The default extension comes from the first pattern, "bmp".
    dialog.AddFilter(kBitmapFiles);
    ASSERT_EQ(dialog.m_filters.size(), 5);
    EXPECT_EQ(dialog.m_filters[1].patterns, "*.bmp;*.jpg;*.jpe;*.jpeg;*.png");
    EXPECT_EQ(dialog.m_filters[3].description, "JPEG image files (*.jpg;*.jpe;*.jpeg)");
    EXPECT_EQ(dialog.GetDefaultExtension(), "bmp");

    COpenDialog named;
    // Only the last parentheses hold patterns; "(small)" remains part of the description.
    named.AddFilterEntry("Litter (small) (*.jpg;*.jpe)");
    EXPECT_EQ(named.m_filters[0].patterns, "*.jpg;*.jpe");
    EXPECT_EQ(named.GetDefaultExtension(), "jpg");
}

TEST(FileDialog, HasTextsOfItsOwn) {
    CUIntArray kinds;
    kinds.Add(kPictureFiles);
    const CPreviewFileDialog plain(TRUE, "", "", "/herd", kinds);
    EXPECT_EQ(plain.m_title, "Select File");
    EXPECT_EQ(plain.m_okText, "Select");
    EXPECT_EQ(plain.m_initialFolder, "/herd");
}

TEST(FileDialog, GivesTheChosenFileEachTimeItRuns) {
    CMyFileDialog dialog(FALSE);
    dialog.AddFilterEntry("Texts (*.txt)");
    // The second run must give its own name, not that of the first, and both get ".txt" from the
    // filter.
    for (const char *name : {"rex", "bess"}) {
        const CString path = CString(testing::TempDir()) + "stirpex_chosen_" + name;
        CSteps steps{[&] { AnswerFileDialog(path); }};
        EXPECT_EQ(dialog.DoModal(), IDOK);
        EXPECT_EQ(dialog.GetPathName(), path + ".txt");
    }
}

} // namespace
