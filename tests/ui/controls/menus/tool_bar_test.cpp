/*
 * Drives a tool bar and its customising dialog through real windows and compares the resulting
 * button ids with the expected ones. The fixture clears the settings folder before each test,
 * makes a frame and opens the bar, so that a test starts from the full set of buttons. Tests then
 * rearrange the bar, destroy it and open it again, or write to the store themselves to see how
 * what they wrote is read back.
 */
#include "ui/controls/menus/my_tool_bar.h"

#include "core/program/registry_key.h"
#include "core/terms/terms.h"
#include "platform/data/system/settings_store.h"
#include "platform/window/frames/frame_wnd.h"
#include "tests/driver/driver.h"
#include "ui/controls/menus/command_pictures.h"
#include "ui/framework/windows/window_functions.h"

#include <gmock/gmock.h>

#include <filesystem>

using testing::ElementsAre;

namespace {

constexpr UINT kBack = 33212, kForward = 33218, kAdd = 33211, kSave = 57603;
enum : int { kAvailable = 101, kShown, kAddButton, kRemoveButton, kResetButton, kUp, kDown };

class ToolBarTest : public testing::Test {
protected:
    static void SetUpTestSuite() {
        SetProductTerms();
        RegisterStandardTerms("/usr/share/stirpex");
        RegisterMenuCommandTexts(103);
    }
    void SetUp() override {
        const std::string folder = testing::TempDir() + "tool_bar_test";
        std::filesystem::remove_all(folder);
        CSettingsStore::Get().SetFolder(CString(folder));
        m_frame = new CFrameWnd; // goes with its window
        m_frame->CreateEx(0, nullptr, "Main", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(0, 0, 400, 330), nullptr, 0);
        Open();
    }
    void TearDown() override {
        m_toolBar.DestroyWindow();
        m_frame->DestroyWindow();
    }

    // Also called again after DestroyWindow on the same object. SetButtons gives the full set of
    // 11 entries, and only then can RestoreLayout replace it by what is stored under the state
    // key, so the key must be set first.
    void Open() {
        m_toolBar.Create(m_frame, WS_CHILD | WS_VISIBLE | CBRS_LEFT);
        m_toolBar.LoadToolBar(103);
        m_toolBar.SetButtons({{kBack, TBSTYLE_DROPDOWN, 33213},
                              {kForward, TBSTYLE_DROPDOWN, 33219},
                              {0, TBSTYLE_SEP},
                              {kAdd},
                              {33229},
                              {35334},
                              {33163},
                              {35333},
                              {kSave},
                              {57667},
                              {34300}});
        m_toolBar.SetStateKey("FrameState_2.07", "Toolbar");
        m_toolBar.RestoreLayout();
        Settle();
    }
    // Empties the bar by deleting the first button until that fails, then appends. FindButton is
    // asked while the bar is empty, so it must also know buttons that are not shown; id 0 gives a
    // separator.
    void SetLayout(std::initializer_list<UINT> ids) {
        while (m_toolBar.DeleteButton(0)) {
        }
        for (UINT id : ids)
            m_toolBar.InsertButton(-1, m_toolBar.FindButton(id));
    }
    std::vector<UINT> GetLayout() const {
        std::vector<UINT> ids;
        for (int i = 0; i < m_toolBar.GetButtonCount(); ++i)
            ids.push_back(m_toolBar.GetButton(i)->id);
        return ids;
    }

    CFrameWnd *m_frame = nullptr;
    CMyToolBar m_toolBar;
};

TEST_F(ToolBarTest, SuperfluousSeparatorsGo) {
    // The leading separator goes and the two in the middle become one, but the one at the end
    // stays.
    SetLayout({0, kBack, 0, 0, kForward, 0});
    m_toolBar.RemoveExtraSeparators();
    EXPECT_THAT(GetLayout(), ElementsAre(kBack, 0, kForward, 0));
}

TEST_F(ToolBarTest, HiddenButtonsGoWithTheirSeparators) {
    SetLayout({kBack, 0, kForward, 0, kAdd});
    // Without Forward, two separators would meet between Back and Add, and one of them goes too.
    // Save is hidden but not on the bar, which changes nothing.
    m_toolBar.SetHiddenButtons({kForward, kSave});
    m_toolBar.RemoveHiddenButtons();
    EXPECT_THAT(GetLayout(), ElementsAre(kBack, 0, kAdd));
}

TEST_F(ToolBarTest, LayoutOutlivesTheBar) {
    SavePicture(*m_frame, "tool_bar");
    EXPECT_EQ(m_toolBar.GetButton(0)->data, 33213u);
    SetLayout({kForward, 0, kAdd});
    m_toolBar.DestroyWindow();
    Open();
    EXPECT_THAT(GetLayout(), ElementsAre(kForward, 0, kAdd));

    CRegistryKey key;
    OpenRegistryKey(key, "FrameState_2.07");
    // Of the first string 33218, one separator and 33211 remain, hence 3. The others name no known
    // command, and then the bar shows its full set of 11 instead of standing empty.
    for (const auto &[stored, count] :
         {std::pair("33218,99,0,x,33211", 3), std::pair("99,0", 11), std::pair("", 11), std::pair("\xFF,,,", 11)}) {
        // The bar ends before the string is written, so that nothing it stores on its way out can
        // replace the string.
        m_toolBar.DestroyWindow();
        key.SetString("Toolbar", stored);
        Open();
        EXPECT_EQ(m_toolBar.GetButtonCount(), count) << stored;
    }
}

TEST_F(ToolBarTest, TheUserArrangesIt) {
    SetLayout({kBack, kForward, kSave});
    // Customise does not return until its dialog closes, so the steps must be set up before the
    // call; they run while the dialog is open.
    CSteps steps{[&] {
        CWnd &dialog = *CWnd::GetActiveWindow();
        SavePicture(dialog, "customise_tool_bar");
        Click(dialog, kDown); // Back
        EXPECT_THAT(GetLayout(), ElementsAre(kForward, kBack, kSave));
        // Typing picks the entry by the start of its text. The button is added right after Back,
        // the entry just moved, and so before Save.
        dialog.GetDlgItem(kAvailable)->SetFocus();
        Type("add d");
        Click(dialog, kAddButton);
        EXPECT_THAT(GetLayout(), ElementsAre(kForward, kBack, kAdd, kSave));
        DoubleClick(*dialog.GetDlgItem(kShown), {20, 5});
        EXPECT_THAT(GetLayout(), ElementsAre(kBack, kAdd, kSave));
        Click(dialog, kResetButton);
        EXPECT_EQ(GetLayout().size(), 11u);
        Press(VK_ESCAPE);
    }};
    m_toolBar.Customise();
    // While the bar floats, the dialog can still be opened but changes nothing: a double click
    // that removed Forward above now leaves all 11.
    m_toolBar.Dock(EBarSide::floating, CPoint(50, 50));
    CSteps floating{[&] {
        CWnd &dialog = *CWnd::GetActiveWindow();
        EXPECT_FALSE(dialog.GetDlgItem(kAddButton)->IsWindowEnabled());
        DoubleClick(*dialog.GetDlgItem(kShown), {20, 5});
        EXPECT_EQ(GetLayout().size(), 11u);
        Press(VK_ESCAPE);
    }};
    m_toolBar.Customise();
}

TEST_F(ToolBarTest, StoredBeyondTheScreenItFloatsInsideIt) {
    m_toolBar.Dock(EBarSide::floating, CPoint(50, 50));
    m_toolBar.SaveState("State", "Bar");
    // Docked again first, so that only LoadState can make it float.
    m_toolBar.Dock(EBarSide::top);
    CSettingsStore::Get().WriteText("State", "BarPos", "9000 9000");
    m_toolBar.LoadState("State", "Bar");
    ASSERT_TRUE(m_toolBar.IsFloating());
    EXPECT_TRUE(GetWorkArea().PtInRect(m_toolBar.GetWindowRect().CenterPoint()));
}

} // namespace
