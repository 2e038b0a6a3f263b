#include "tests/driver/driver.h"

#include "app/app_command_line.h"
#include "app/keldo_app.h"
#include "app/main_doc.h"
#include "app/main_frame.h"
#include "core/files.h"
#include "core/preferences.h"
#include "platform/data/settings_store.h"
#include "platform/data/system.h"
#include "tests/core/message_script.h"

#include <gtest/gtest.h>

#include <filesystem>

namespace {

constexpr int kViewCombo = 39115;

// The program, started again and again on a machine that begins without it.
class StartTest : public testing::Test {
protected:
    StartTest() {
        std::filesystem::remove_all(m_folder.GetString());
        std::filesystem::create_directories(m_folder.GetString());
        CSettingsStore::Get().SetFolder(m_folder);
        System().userDataFolder = [this] { return m_folder; };
    }

    // Runs the steps in the started program, which then closes; a modified database is not saved.
    void Run(std::function<void(CMainFrame &, CRecordListView &)> use, const CString &path = {},
             std::initializer_list<CSteps::Step> firstSteps = {}) {
        CKeldoApp application;
        g_commandLine = {};
        if (!path.IsEmpty()) {
            g_commandLine.m_nShellCommand = CCommandLineInfo::fileOpen;
            g_commandLine.m_strFileName = path;
        }
        {
            const CSteps steps(firstSteps);
            ASSERT_TRUE(application.InitInstance());
        }
        Settle();
        auto &frame = static_cast<CMainFrame &>(*application.m_pMainWnd);
        CMainDoc &document = *application.GetMainDocument();
        use(frame, *CRecordListView::Find(document));
        document.SetModifiedFlag(FALSE);
        frame.PostMessage(WM_CLOSE);
        EXPECT_EQ(application.Run(), 0);
        EXPECT_EQ(application.m_pMainWnd, nullptr);
        EXPECT_EQ(application.ExitInstance(), 0);
    }

    static void ChooseView(CRecordListView &view, const char *name) {
        CWnd &combo = *view.GetDlgItem(kViewCombo);
        combo.SetFocus();
        combo.SendMessage(CB_SELECTSTRING, WPARAM(-1), LPARAM(name));
        view.SendMessage(WM_COMMAND, MAKELONG(kViewCombo, CBN_SELCHANGE), LPARAM(combo.m_hWnd));
        Settle();
    }

    const CString m_folder = CString(testing::TempDir() + "start_test");
    CScopedSystem m_system;
};

TEST_F(StartTest, TheFirstStartOffersAHerd) {
    Run(
        [](CMainFrame &frame, CRecordListView &view) {
            SavePicture(frame, "main_window");
            EXPECT_EQ(frame.GetWindowText(), "Stirpex for Dogs - untitled");
            EXPECT_EQ(view.GetRegister().GetRecordCount(), 30);
            EXPECT_EQ(view.GetRegister().GetRecordTitle(view.GetCurrentRecordNo()), "CH Windermoor Bramble");
            CStringArray names;
            CListComboAdapter combo(*view.GetDlgItem(kViewCombo));
            for (int i = 0; i < combo.GetCount(); ++i)
                names.Add(combo.GetText(i));
            EXPECT_EQ(names, (CStringArray{"By breed", "By breeder", "By date of creation", "By date of last update",
                                           "By father", "By mother", "By name", "By owner", "By reg. no.", "By title",
                                           "Inbreeding table", "Search Results"}));
            EXPECT_EQ(static_cast<CStatusBarCtrl *>(view.GetDlgItem(1))->GetText(kSimplePart), " 30 dogs");
            ChooseView(view, "Search Results");
            EXPECT_EQ(static_cast<CStatusBarCtrl *>(view.GetDlgItem(1))->GetText(kSimplePart), " 0/30 dogs");
        },
        {}, {[] { Press(VK_RETURN); }});
}

TEST_F(StartTest, EscapeBeginsWithoutRecords) {
    Run(
        [](CMainFrame &, CRecordListView &view) {
            EXPECT_EQ(view.GetRegister().GetRecordCount(), 0);
            EXPECT_EQ(static_cast<CStatusBarCtrl *>(view.GetDlgItem(1))->GetText(kSimplePart), " 0 dogs");
        },
        {}, {[] { Press(VK_ESCAPE); }});
}

TEST_F(StartTest, GoesBackToWhereTheUserWas) {
    Run(
        [](CMainFrame &frame, CRecordListView &view) {
            CListWnd &list = *DynamicDownCast<CListWnd>(view.GetDlgItem(40043));
            const auto place = [&] { return std::pair(view.GetShownPlace().indexName, list.GetCaretIndex()); };
            const auto press = [&](UINT command) { frame.SendMessage(WM_COMMAND, command), Settle(); };
            list.SetFocus();
            Press(VK_HOME);
            for (int i = 0; i < 3; ++i)
                Press(VK_DOWN);
            press(33212);
            press(33212);
            EXPECT_EQ(place(), std::pair(CString(), 1));
            press(33218);
            EXPECT_EQ(place(), std::pair(CString(), 2));
            ChooseView(view, "By breed");
            EXPECT_EQ(place().first, "breed");
            press(33212);
            EXPECT_EQ(place(), std::pair(CString(), 2));
        },
        {}, {[] { Press(VK_RETURN); }});
}

TEST_F(StartTest, EverythingIsWhereItWas) {
    const CString path = m_folder + "/Herd.sdg";
    int chosen = kNoRecord;
    Run(
        [&](CMainFrame &frame, CRecordListView &view) {
            ChooseView(view, "By breed");
            view.FocusList();
            Press(VK_END);
            chosen = view.GetCurrentRecordNo();
            CDocument &document = view.GetRegister().GetDocument();
            ASSERT_TRUE(document.DoSave(path));
            EXPECT_EQ(frame.GetWindowText(), "Stirpex for Dogs - Herd.sdg");
        },
        {}, {[] { Press(VK_RETURN); }});
    Run([&](CMainFrame &frame, CRecordListView &view) { // the last database reopens, without a question
        EXPECT_EQ(frame.GetWindowText(), "Stirpex for Dogs - Herd.sdg");
        EXPECT_EQ(view.GetShownPlace().indexName, "breed");
        EXPECT_EQ(view.GetCurrentRecordNo(), chosen);
    });
}

TEST_F(StartTest, ClosingAModifiedDatabaseAsks) {
    Run(
        [](CMainFrame &frame, CRecordListView &view) {
            EXPECT_TRUE(view.GetRegister().GetDocument().IsModified());
            int questions = 0;
            System().messageBox = [&](const CString &text, const CString &, UINT) {
                EXPECT_EQ(text, "Save changes to untitled?");
                ++questions;
                return int(IDCANCEL);
            };
            frame.SendMessage(WM_CLOSE);
            EXPECT_EQ(questions, 1);
            EXPECT_TRUE(frame.IsWindowVisible());
            EXPECT_EQ(view.GetRegister().GetRecordCount(), 30);
        },
        {}, {[] { Press(VK_RETURN); }});
}

TEST(CommandLineTest, KnowsItsSwitchesAndPathsThatBeginWithASlash) {
    const auto parse = [](std::vector<CString> arguments) {
        CAppCommandLineInfo info;
        ParseCommandLine(arguments, info);
        return info;
    };
    EXPECT_EQ(parse({"/data/Herd.sdg"}).m_strFileName, "/data/Herd.sdg");
    EXPECT_EQ(parse({"/data/Herd.sdg"}).m_nShellCommand, CCommandLineInfo::fileOpen);
    EXPECT_TRUE(parse({"/INSTALL"}).m_install);
    const CAppCommandLineInfo checked = parse({"Herd.sdg", "-disablecheck"});
    EXPECT_TRUE(checked.m_disableCheck);
    EXPECT_EQ(checked.m_strFileName, "Herd.sdg");
    EXPECT_EQ(checked.m_nShellCommand, CCommandLineInfo::fileOpen);
    EXPECT_EQ(parse({"-winver=9"}).m_nShellCommand, CCommandLineInfo::fileNew);
}

} // namespace
