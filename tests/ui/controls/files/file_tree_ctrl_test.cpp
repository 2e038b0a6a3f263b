/*
 * Makes a small folder tree on disk in a temporary place, shows it in a CFileTreeCtrl and checks
 * what is listed, selected and renamed; the folder chooser is tested at the end. Photos and photos
 * exist side by side, so the tests need a file system that tells upper from lower case. The
 * helpers ListChildren and Rename go through SetSelectedPath, so both of them also change the
 * selection.
 */
#include "core/files/files.h"
#include "core/files/paths.h"
#include "tests/core/program/message_script.h"
#include "tests/driver/driver.h"
#include "tests/driver/file_dialog.h"
#include "tests/platform/window/controls/control_fixture.h"
#include "ui/controls/files/file_tree_ctrl.h"
#include "ui/controls/files/folder_chooser.h"

#include <filesystem>
#include <fstream>

namespace {

class FileTree : public ControlTest {
protected:
    void SetUp() override {
        ControlTest::SetUp();
        for (const char *folder : {"Photos/.hidden", "photos", "Banana", "apple"})
            std::filesystem::create_directories(Path(folder).GetString());
        for (const char *file : {"apple/a.jpg", "apple/.secret", "Aardvark.txt"})
            std::ofstream(Path(file).GetString());
        Open(m_tree, m_root);
        m_tree.SetFocus();
    }
    void TearDown() override { std::filesystem::remove_all(m_root.GetString()); }

    void Open(CFileTreeCtrl &tree, const CString &path) {
        tree.Create(nullptr, "", WS_CHILD | WS_VISIBLE | TVS_HASBUTTONS | TVS_LINESATROOT | TVS_EDITLABELS,
                    CRect(0, 0, 300, 280), &m_main, 100);
        tree.SetInitialPath(path, TRUE);
        Settle();
    }
    CString Path(const char *name) const { return CombinePath(m_root, name); }
    // Joins the texts of the direct children, with a plus after those that have children
    // themselves: "apple+ Banana ".
    CString ListChildren(const CString &path) {
        CString names;
        for (HTREEITEM item = m_tree.GetChildItem(m_tree.SetSelectedPath(path, TRUE)); item;
             item = m_tree.GetNextSiblingItem(item))
            names += m_tree.GetItemText(item) + (m_tree.ItemHasChildren(item) ? "+ " : " ");
        return names;
    }
    void Rename(const char *name, const char *keys) {
        ASSERT_TRUE(m_tree.EditLabel(m_tree.SetSelectedPath(Path(name), FALSE)));
        Type(keys);
    }

    CTempFile m_name{"d"};
    // Needs m_name to be declared before it; TearDown deletes the whole folder of this name.
    const CString m_root = m_name.GetName();
    CFileTreeCtrl m_tree;
};

TEST_F(FileTree, ListsFoldersFirstAndHiddenFoldersToo) {
    EXPECT_EQ(m_tree.GetSelectedPath(), m_root);
    EXPECT_STREQ(ListChildren(m_root), "apple+ Banana Photos+ photos Aardvark.txt ");
    EXPECT_STREQ(ListChildren(Path("apple")), "a.jpg ");
    SavePicture(m_main, "file_tree");
    m_tree.SetShowFiles(FALSE);
    EXPECT_EQ(m_tree.GetSelectedPath(), Path("apple"));
    // The folder apple loses its plus because it held only files, while Photos keeps its own
    // through the folder .hidden.
    EXPECT_STREQ(ListChildren(m_root), "apple Banana Photos+ photos ");
}

TEST_F(FileTree, SelectsAsFarAsThePathLeads) {
    const struct {
        // nullptr stands for an empty path. If only the last part is missing nothing is selected,
        // but "Photos/Spring/a" stops at Photos, the last folder found.
        const char *asked, *selected;
    } cases[] = {{"photos", "photos"}, {"BANANA", "Banana"}, {"Photos/Spring", nullptr}, {"Photos/Spring/a", "Photos"}};
    for (const auto &[asked, selected] : cases) {
        m_tree.SetSelectedPath(Path(asked), FALSE);
        EXPECT_EQ(m_tree.GetSelectedPath(), selected ? Path(selected) : CString()) << asked;
    }
}

TEST_F(FileTree, OpensAsFarAsARenamedFolderLeads) {
    CFileTreeCtrl tree;
    Open(tree, Path("Photos/Spring"));
    SavePicture(m_main, "file_tree_renamed");
    EXPECT_TRUE(tree.GetChildItem(tree.GetRootItem()));
}

TEST_F(FileTree, ASlowSecondClickRenames) {
    CTestClock clock;
    CRect label;
    m_tree.GetItemRect(m_tree.SetSelectedPath(Path("Banana"), FALSE), &label, TRUE);
    Click(m_tree, label.CenterPoint());
    // The second click opens the label only after a wait, which the test clock skips.
    clock.Advance(700);
    Type("Spring\n");
    EXPECT_EQ(m_tree.GetSelectedPath(), Path("Spring"));
    EXPECT_TRUE(FileExists(Path("Spring")));
    EXPECT_FALSE(FileExists(Path("Banana")));
}

TEST_F(FileTree, RefusesNamesThatWouldMoveOrReplace) {
    CMessageScript messages;
    messages.Expect("cannot be empty");
    // The label is selected as a whole when editing begins, so a single backspace empties it.
    Rename("Banana", "\b\n");
    messages.Expect("cannot be empty");
    Rename("Banana", "apple/b\n");
    messages.Expect("Unable to rename");
    Rename("Banana", "photos\n");
    Rename("Banana", "Cherry");
    Press(VK_ESCAPE);
    EXPECT_FALSE(m_tree.EditLabel(m_tree.GetRootItem()));
    // F5 reads the folder again, so the list shows the names on disk, not labels left over from
    // refused edits.
    Press(VK_F5);
    EXPECT_STREQ(ListChildren(m_root), "apple+ Banana Photos+ photos Aardvark.txt ");
}

TEST(FolderChooser, ShortensItsStatusLine) {
    CFolderChooser chooser("", nullptr);
    EXPECT_EQ(chooser.OnSelChanged(CString('a', 35)), CString('a', 35));
    // 35 characters are the limit before the dots, so 36 become 35 + 3 = 38.
    EXPECT_EQ(chooser.OnSelChanged(CString('a', 36)), CString('a', 35) + "...");
}

TEST_F(FileTree, AFolderIsChosenInTheSystemsDialog) {
    CFolderChooser chooser(m_root, &m_main);
    const CSteps steps{[&] { AnswerFileDialog(Path("apple")); }};
    EXPECT_EQ(chooser.Browse(), IDOK);
    EXPECT_EQ(chooser.GetFolder(), Path("apple"));
}

} // namespace
