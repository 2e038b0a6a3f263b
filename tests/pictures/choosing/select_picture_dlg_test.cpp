/*
 * Drives the grid of thumbnails, and the dialog around it, with simulated keys, drags and clicks.
 * The fixture fills a temporary folder with seven files and makes its parent the default picture
 * folder, so that Spring/c.jpg is a name relative to it. Three tests put a grid straight into the
 * main window. The last one clicks a button whose modal dialog is handled by prepared steps, one
 * for each time it opens.
 */
#include "core/files/file_kinds.h"
#include "core/files/files.h"
#include "core/files/paths.h"
#include "core/program/preferences.h"
#include "persist/profile.h"
#include "pictures/choosing/file_edit.h"
#include "pictures/choosing/select_picture_dlg.h"
#include "pictures/choosing/thumbnail_grid.h"
#include "platform/data/resources/ids.h"
#include "platform/data/system/system.h"
#include "platform/window/dialogs/data_exchange.h"
#include "tests/driver/driver.h"
#include "tests/platform/window/controls/control_fixture.h"

#include <filesystem>
#include <fstream>

namespace {

class PictureChoice : public ControlTest {
protected:
    void SetUp() override {
        ControlTest::SetUp();
        std::filesystem::create_directories(Path("Spring").GetString());
        std::filesystem::path photo;
        // The last .jpg that the iteration meets is taken, and its order is not fixed, so no test
        // may depend on what the photo shows.
        for (const auto &sample : std::filesystem::recursive_directory_iterator(SOURCE_DIR "/resources/samples"))
            if (sample.path().extension() == ".jpg")
                photo = sample.path();
        // b.jpg and B.jpg differ in case alone, so the file system must tell them apart; elsewhere
        // copy_file would throw at the second.
        for (const char *name : {"a.jpg", "b.jpg", "B.jpg", "c.jpg", "d.jpg", "e.jpg"})
            std::filesystem::copy_file(photo, CombinePath(Path("Spring"), name).GetString());
        // The seventh file has the extension of a picture but cannot be read as one; the grid
        // still has to count it.
        std::ofstream(Path("Spring/f.jpg").GetString()) << "no picture";
        g_strDefaultPictureFolder = m_root;
    }
    void TearDown() override { std::filesystem::remove_all(m_root.GetString()); }

    CString Path(const char *name) const { return CombinePath(m_root, name); }
    void ShowGrid(CThumbnailGrid &grid) {
        grid.Create(nullptr, "", WS_CHILD | WS_VISIBLE, CRect(0, 0, 390, 250), &m_main, 100);
        grid.SetFolder(Path("Spring"));
        grid.SetFocus();
    }

    CTempFile m_name{"d"};
    // Initialised from m_name, so it has to be declared after it.
    const CString m_root = m_name.GetName();
};

TEST_F(PictureChoice, KeysStayInTheirColumn) {
    CThumbnailGrid grid;
    ShowGrid(grid);
    // Seven cells in three columns: 4 is in the middle of the second row, and 6 is alone in the
    // third. A page is two rows, so from 1 it would reach 7, which does not exist, and stops at 4.
    // -1 means that nothing is selected.
    const struct {
        int from, key, to;
    } cases[] = {{1, VK_NEXT, 4}, {4, VK_DOWN, 4},   {4, VK_END, 5}, {6, VK_PRIOR, 0},
                 {3, VK_LEFT, 2}, {-1, VK_RIGHT, 0}, {6, VK_END, 6}};
    for (const auto &[from, key, to] : cases) {
        grid.SetSelection(from);
        Press(key);
        EXPECT_EQ(grid.GetSelection(), to) << from << ", key " << key;
    }
    // Relies on the last case, which leaves 6 selected: its row begins at 240 and is scrolled up
    // by one row of 120.
    EXPECT_EQ(grid.GetCellRect(6).top, 120); // scrolled into sight
    for (const char *name : {"b.jpg", "B.jpg"}) {
        grid.SelectByName(name);
        EXPECT_STREQ(grid.GetSelectedName(), name);
    }
}

TEST_F(PictureChoice, SlowPicturesComeOneByOne) {
    const CTestClock clock;
    CThumbnailGrid grid;
    ShowGrid(grid);
    Settle();
    const std::vector<DWORD> complete = GetPixels(grid);

    CMessageLog log{WM_PAINT};
    log.Watch(grid, "grid");
    // Each look at the clock finds a second gone, so a paint has time for one picture only and
    // must leave the rest to the next.
    System().now = [now = System().now()]() mutable { return now += 1000; };
    grid.Invalidate();
    Settle();
    EXPECT_EQ(std::ssize(log.Take()), grid.GetCount());
    EXPECT_TRUE(GetPixels(grid) == complete);
}

TEST_F(PictureChoice, ADraggedCornerSizesAllCellsForGood) {
    CThumbnailGrid grid;
    ShowGrid(grid);
    // The corner of cell 1 moves by -115 and 80. The height grows from 120 to 200; the width would
    // be 5 and is held at 30.
    Drag(grid, {238, 118}, {123, 198});
    EXPECT_EQ(grid.GetCellRect(1), CRect(30, 0, 60, 200));
    EXPECT_EQ(CThumbnailGrid().GetCellRect(0), CRect(0, 0, 30, 200));
}

TEST_F(PictureChoice, TheFieldGetsANameBelowThePictureFolder) {
    CWnd edit, window;
    CFileEdit button;
    edit.Create("Edit", "Spring/c.jpg", WS_CHILD | WS_VISIBLE, CRect(10, 10, 200, 30), &m_main, 100);
    window.Create("Button", "", WS_CHILD | WS_VISIBLE | BS_OWNERDRAW, CRect(200, 10, 220, 30), &m_main, 101);
    button.Create(nullptr, "", window.Detach(), kPictureFiles, {.title = "Logo"});
    const auto getDialog = []() -> auto & { return dynamic_cast<CSelectPictureDlg &>(*GetModalOwner()); };
    // Click returns only when the dialog has closed, so what happens inside must be laid down
    // beforehand.
    CSteps steps{
        [&] {
            CThumbnailGrid &grid = getDialog().GetGrid();
            EXPECT_STREQ(getDialog().GetWindowText(), "Select Logo");
            EXPECT_STREQ(grid.GetSelectedName(), "c.jpg");
            SavePicture(getDialog(), "select_picture");
            DoubleClick(grid, grid.GetCellRect(0).CenterPoint());
        },
        [&] { // where the last one was picked
            EXPECT_EQ(getDialog().GetGrid().GetCount(), 7);
            EXPECT_FALSE(getDialog().GetDlgItem(IDOK)->IsWindowEnabled());
            getDialog().GetGrid().SetFocus();
            Type("\t");
            EXPECT_NE(CWnd::GetFocus(), &getDialog().GetGrid());
            getDialog().GetGrid().SetFocus();
            Press(VK_ESCAPE);
        },
        [&] {
            EXPECT_EQ(getDialog().GetGrid().GetCount(), 7);
            Press(VK_ESCAPE);
        },
    };
    Click(m_main, 101);
    EXPECT_STREQ(edit.GetWindowText(), "Spring/a.jpg");
    edit.SetWindowText("");
    Click(m_main, 101);
    EXPECT_STREQ(edit.GetWindowText(), "");
    // The folder of this name is passed over, and the third step again finds the seven pictures of
    // the folder used last.
    edit.SetWindowText(CombinePath(GetProgramFolder(), "DemoLogo.mgf")); // nobody's own pictures are there
    Click(m_main, 101);
}

} // namespace
