// What every dialog of the program has from its base.

#include "core/files/files.h"
#include "core/program/registry_key.h"
#include "platform/data/resources/resources.h"
#include "platform/data/system/settings_store.h"
#include "platform/window/controls/static.h"
#include "platform/window/drawing/system_colours.h"
#include "platform/window/frames/win_app.h"
#include "tests/driver/driver.h"
#include "ui/framework/dialogs/my_dialog.h"
#include "ui/framework/windows/my_wnd.h"
#include "ui/framework/windows/window_functions.h"

#include <gtest/gtest.h>

namespace {

constexpr char kSource[] = R"(
dialog 60000 200 80 resizable "Kennel of ~Animals~"
  static - 5 7 40 8 "&Name:"
  edit 10 50 5 100 12
  button - 150 5 12 12 ownerdraw
  check 11 50 22 100 10 "&Boarding"
  default 1 90 61 50 14 "OK"
  button 2 145 61 50 14 "Cancel"

dialog 60001 60 30 "Empty"
  default 1 5 5 50 14 "OK"
)";

// Ctrl+B gives command 1, which is IDOK. The table has the same number as the first dialog.
constexpr char kAccelerators[] = R"(
accelerators 60000
  Ctrl+B 1
)";

class DialogTest : public testing::Test {
protected:
    void SetUp() override {
        AddResourceSource("dialogs_test.txt", kSource);
        AddResourceSource("accelerators_test.txt", kAccelerators);
        // The settings go to a folder named after this test's own temporary file, so that no test
        // reads a placement stored by another.
        CSettingsStore::Get().SetFolder(m_place.GetName() + ".d");
    }
    void TearDown() override { RemoveAddedResources(); }

    CTempFile m_place;
};

class CKennelDlg : public CMyDialog {
public:
    explicit CKennelDlg(CWnd *parent = nullptr) : CMyDialog(60000, parent) {}
    BOOL OnInitDialog() override {
        const BOOL result = CMyDialog::OnInitDialog();
        m_hints.SetHint(this, 10, "The name of the ~animal~'s kennel\r\nAs it is registered.");
        // The anchors need the controls, which exist once the base has run. The edit box grows, as
        // only its right edge moves; the OK button keeps its size and follows the corner.
        m_anchors.AddAnchor(10, kRightMoves);
        m_anchors.AddAnchor(IDOK, kLeftMoves | kRightMoves | kTopMoves | kBottomMoves);
        return result;
    }
};

TEST_F(DialogTest, KeysReachControlsCommandsAndHelp) {
    class CMainWnd : public CWnd {
    public:
        // The sum is also the return value, so it becomes nonzero with the first help command.
        BOOL OnCommand(WPARAM wParam, LPARAM) override { return m_helped += LOWORD(wParam) == ID_HELP; }
        int m_helped = 0;
    } mainWindow;
    mainWindow.CreateEx(0, "Static", "Main", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(0, 0, 300, 200), nullptr, 0);
    CWinApp application;
    application.m_pMainWnd = &mainWindow;

    CKennelDlg dialog;
    CSteps steps{
        [&] { SavePicture(dialog, "dialog"); },
        [] { Press(VK_F1); },
        [] {
            Press({VK_SHIFT, VK_F1});
        }, // another kind of help
        [&] {
            // F1 reached the main window once; Shift+F1 starts the other kind of help and must not
            // add to the count.
            EXPECT_EQ(mainWindow.m_helped, 1);
            Press(VK_ESCAPE); // ends that, not the dialog
        },
        [] {
            // IDOK as the result also shows that Escape left the dialog open before.
            Press({VK_CONTROL, 'B'});
        },
    };
    EXPECT_EQ(dialog.DoModal(), IDOK);
}

TEST_F(DialogTest, HintsShowAsTipsAndAsNotes) {
    // A hint of several lines gets the plural heading, one of a single line the singular. 14 is 5
    // for "First", 4 for the line ends and 5 for "TIPS:".
    EXPECT_EQ(FormatHintText("First\r\nSecond").Left(14), "First\r\n\r\nTIPS:");
    EXPECT_EQ(FormatHintText("First").Left(13), "First\r\n\r\nTIP:");
    CKennelDlg dialog;
    const auto noteOpen = [&] { return CWnd::GetActiveWindow() != &dialog; };
    const auto ask = [&](int id) {
        Press({VK_SHIFT, VK_F1});
        Click(dialog, id);
    };
    CSteps steps{
        [&] {
            // Moves the time on by hand, so that the tip appears without a real wait.
            CTestClock clock;
            MoveMouse(*dialog.GetDlgItem(10), {5, 5});
            clock.Advance(1000);
            EXPECT_TRUE(dialog.m_hints.IsWindowVisible());
            SavePicture(dialog.m_hints, "hint");
            ask(11);
            EXPECT_FALSE(noteOpen()) << "it has no hint";
            ask(10);
        },
        [&] {
            ASSERT_TRUE(noteOpen());
            SavePicture(*CWnd::GetActiveWindow(), "note");
            Press(VK_RETURN);
        },
        [&] {
            EXPECT_FALSE(noteOpen());
            ask(10);
            Click(*CWnd::GetActiveWindow(), IDOK);
        },
        [&] {
            EXPECT_FALSE(noteOpen());
            Press(VK_ESCAPE);
        },
    };
    dialog.DoModal();
}

TEST_F(DialogTest, ATitleIsShownAsGiven) {
    CKennelDlg dialog;
    // The name is put in as it is: its own "%s" is not filled again, and neither the tildes nor
    // the ampersand are taken for marks.
    dialog.SetTitle("'%s' Properties", "100%s ~Animal~ & Co");
    CSteps steps{[&] {
        EXPECT_EQ(dialog.GetWindowText(), "'100%s ~Animal~ & Co' Properties");
        dialog.SetTitle("Later");
        dialog.UpdateData();
        EXPECT_EQ(dialog.GetTitle(), "Later");
        Press(VK_ESCAPE);
    }};
    dialog.DoModal();
}

TEST_F(DialogTest, AnchoredControlsFollowTheSize) {
    CWnd window;
    window.CreateEx(0, "Static", "", WS_POPUP, CRect(0, 0, 300, 200), nullptr, 0);
    // Each control starts at 10, 10, 60, 30 in a window of 300 x 200, which then grows by 60 both
    // ways. Moving adds 60 to an edge, so right 60 becomes 120. Scaling multiplies: 360 / 300
    // makes 10 and 60 into 12 and 72, and 260 / 200 makes 10 and 30 into 13 and 39. Following
    // takes over the shift of the control referred to; without such a control the edge stays.
    const struct {
        UINT flags;
        CAnchorReferences references;
        CRect wider; // at 360 x 260
    } rows[] = {
        {kLeftMoves | kRightMoves, {}, {70, 10, 120, 30}},
        {kLeftScales | kRightScales, {}, {12, 10, 72, 30}},
        {kRightMoves | kBottomMoves, {}, {10, 10, 120, 90}},
        {kTopScales | kBottomScales, {}, {10, 13, 60, 39}},
        {kLeftFollows | kRightFollows, {.left = 1, .right = 1}, {70, 10, 120, 30}},
        {kLeftFollows, {.left = 99}, {10, 10, 60, 30}}, // there is none
    };
    CControlAnchors anchors(&window);
    // The growth is measured from this size, so it must be recorded before the window changes.
    anchors.RecordInitialSize();
    std::vector<std::unique_ptr<CStatic>> controls;
    for (const auto &row : rows) {
        controls.push_back(std::make_unique<CStatic>());
        // Taken after the push, so the ids begin at 1 and reference 1 means the control of the
        // first row.
        const UINT id = UINT(controls.size());
        controls.back()->Create("", WS_CHILD, CRect(10, 10, 60, 30), &window, id);
        EXPECT_TRUE(anchors.AddAnchor(int(id), row.flags, row.references));
    }
    EXPECT_FALSE(anchors.AddAnchor(99, kLeftMoves));
    const auto expectPlaces = [&](CSize size, bool first) {
        window.MoveWindow(CRect({0, 0}, size));
        anchors.Layout();
        for (std::size_t i = 0; i < controls.size(); ++i)
            EXPECT_EQ(GetWindowRectInParent(controls[i].get()), first ? CRect(10, 10, 60, 30) : rows[i].wider) << i;
    };
    expectPlaces({360, 260}, false);
    // Back at the first size each control must stand exactly where it began, so rounding may not
    // add up over layouts.
    expectPlaces({300, 200}, true);
}

TEST_F(DialogTest, AWindowRemembersItsPlace) {
    CRegistryKey key;
    OpenRegistryKey(key, "Place");
    const CRect area = GetWorkArea();
    const CSize size(300, 200);
    const CPoint centred = area.CenterPoint() - CPoint(150, 100);
    // A place is used only if it can be read in full: "120" lacks a number, so the window is
    // centred. One outside the screen is moved in with its size kept: 9000 becomes the right edge
    // less the width of 300, and -900 to -500 becomes 0 to 400, given a work area that starts at
    // 0. An incomplete or empty rectangle gives the default one.
    const struct {
        CWindowPlacement::EMode mode;
        const char *name, *stored;
        CRect rect;
    } rows[] = {
        {CWindowPlacement::kPositionOnly, "TopLeft", "120 40", {{120, 40}, size}},
        {CWindowPlacement::kPositionOnly, "TopLeft", "120", {centred, size}},
        {CWindowPlacement::kPositionOnly, "TopLeft", "9000 40", {{area.right - 300, 40}, size}},
        {CWindowPlacement::kFull, "Rect", "20 30 420 330", {20, 30, 420, 330}},
        {CWindowPlacement::kFull, "Rect", "1 2 3", CWindowPlacement::kDefaultRect},
        {CWindowPlacement::kFull, "Rect", "50 50 50 40", CWindowPlacement::kDefaultRect}, // nobody could see it
        {CWindowPlacement::kFull, "Rect", "-900 30 -500 330", {0, 30, 400, 330}},
    };
    for (const auto &row : rows) {
        CWnd window;
        window.CreateEx(0, "Static", "", WS_POPUP, CRect({0, 0}, size), nullptr, 0);
        key.SetString(row.name, row.stored);
        CWindowPlacement placement;
        placement.Load(key, row.mode);
        placement.ToWindow(&window, row.mode);
        EXPECT_EQ(window.GetWindowRect(), row.rect) << row.stored;

        placement.FromWindow(&window, row.mode);
        placement.Save(key, row.mode);
        CWindowPlacement again;
        again.Load(key, row.mode);
        // Only the corner is compared, because the mode for positions alone does not restore a
        // size.
        EXPECT_EQ(again.m_rect.TopLeft(), row.rect.TopLeft());
    }
}

TEST_F(DialogTest, AMinimisedWindowReturnsToItsFullSize) {
    CWindowPlacement placement;
    // The first pass maximises and then minimises a window and records it. The second applies that
    // record to a new window, which must reach the same state without any call to ShowWindow here.
    for (bool again : {false, true}) {
        CWnd window;
        window.CreateEx(0, "Static", "", WS_OVERLAPPEDWINDOW, CRect(20, 30, 320, 230), nullptr, 0);
        if (again) {
            placement.ToWindow(&window, CWindowPlacement::kFull);
        } else {
            window.ShowWindow(SW_SHOWMAXIMIZED);
            window.ShowWindow(SW_SHOWMINIMIZED);
        }
        Settle();
        EXPECT_TRUE(window.IsIconic());
        // Cleared, so that what is checked below comes from this window and not from the pass
        // before.
        placement = {};
        placement.FromWindow(&window, CWindowPlacement::kFull);
        EXPECT_TRUE(placement.m_iconized && placement.m_maximized);
        // The rectangle is that of the restored window, not of the icon or the maximised window.
        EXPECT_EQ(placement.m_rect, CRect(20, 30, 320, 230));
    }
}

TEST_F(DialogTest, OpensWhereItWasClosed) {
    for (const CPoint place : {CPoint(30, 50), CPoint(70, 90)}) {
        CKennelDlg dialog;
        dialog.m_placementKey = "Kennel";
        dialog.m_placementMode = CWindowPlacement::kFull;
        dialog.m_savePlacement = TRUE;
        CSteps steps{[&] {
            if (place.x == 70) { // the second time
                EXPECT_EQ(dialog.GetWindowRect(), CRect(30, 50, 430, 250));
                const CRect edit = GetWindowRectInParent(dialog.GetDlgItem(10));
                // The source is 200 units wide, which is 200 * 6 / 4 = 300 pixels, and its edit
                // box of 100 units is 150. At a stored width of 400 the box gains 100 and must be
                // 250. Were the anchors recorded only after the placement is applied, it would
                // stay at 150.
                EXPECT_EQ(edit.Width(), 150 + 400 - MulDiv(200, 6, 4)) << "anchored at the size of the source";
            }
            dialog.MoveWindow(CRect(place, CSize(400, 200)));
            Press(VK_ESCAPE);
        }};
        dialog.DoModal();
    }
}

TEST_F(DialogTest, TransientWindowsVanish) {
    static int alive;
    struct CProgress : CMyWnd {
        // Each object deletes itself with its window, so the pointers in the array below may not
        // be used once the dialog runs.
        CProgress() { ++alive, m_autoDelete = TRUE; }
        ~CProgress() override { --alive; }
    };
    CMyWnd *windows[3];
    for (CMyWnd *&window : windows) {
        window = new CProgress;
        window->CreateEx(0, "Static", "", WS_POPUP | WS_VISIBLE, CRect(0, 0, 50, 20), nullptr, 0);
    }
    for (CMyWnd *window : windows)
        window->m_destroyLink.Register();
    // A window that is about to vanish is no use as a parent, because its end would take the
    // dialog along.
    EXPECT_EQ(FilterParentWnd(windows[1]), nullptr);
    CMyDialog dialog(60001, windows[1]);
    CSteps steps{[] {
        // The dialog was given one of these windows as its parent, yet all three are gone by its
        // first step and it still runs to IDOK.
        EXPECT_EQ(alive, 0);
        Press(VK_RETURN);
    }};
    EXPECT_EQ(dialog.DoModal(), IDOK);
}

TEST_F(DialogTest, TheEndOfTheProgramEndsAPump) {
    CMyDialog dialog;
    dialog.Create(60001);
    PostQuitMessage(7);
    // The pump meets the quit message and cancels the dialog, but must leave the message for the
    // loops outside. GetMessage below therefore still returns FALSE, with the exit code 7.
    dialog.PumpWaitingMessages();
    EXPECT_TRUE(dialog.IsCancelled());
    MSG message;
    EXPECT_FALSE(GetMessage(message));
    EXPECT_EQ(message.wParam, 7u);
    CSteps reset{};
}

TEST_F(DialogTest, ATitleIsShownEachTimeTheDialogRuns) {
    CKennelDlg dialog;
    // Set once for both runs. The window is made anew each time and must not fall back to the
    // title of the source.
    dialog.SetTitle("Rex");
    for (int run = 0; run < 2; ++run) {
        CSteps steps{[&] {
            EXPECT_EQ(dialog.GetWindowText(), "Rex") << run;
            Press(VK_ESCAPE);
        }};
        dialog.DoModal();
    }
}

TEST_F(DialogTest, GrowsToItsParentWithItsAnchoredControls) {
    CWnd parent;
    parent.CreateEx(0, "Static", "", WS_POPUP | WS_VISIBLE, CRect(0, 0, 500, 60), nullptr, 0);
    CSize plain;
    // The order matters: the first run notes the plain size with which the second compares itself.
    for (const BOOL grows : {FALSE, TRUE}) {
        CKennelDlg dialog(&parent);
        dialog.m_growToParent = grows;
        CSteps steps{[&] {
            if (grows) {
                EXPECT_EQ(GetWindowSize(&dialog), CSize(500, plain.cy)) << "never smaller";
                EXPECT_EQ(dialog.m_availableClient.cx, dialog.GetClientRect().Width());
                // The box starts at 150 pixels and gains all the width that the dialog gains over
                // its plain size.
                EXPECT_EQ(GetWindowSize(dialog.GetDlgItem(10)).cx, 150 + 500 - plain.cx);
            }
            plain = GetWindowSize(&dialog);
            Press(VK_ESCAPE);
        }};
        dialog.DoModal();
    }
}

TEST_F(DialogTest, FurtherModesOfPlacementApplyTheSizeTheyHold) {
    const CRect held(40, 50, 240, 150);
    // The held rectangle is 200 x 100 and the window 300 x 200. Only the mode for positions alone
    // keeps the size of the window; the others, even the number 9, apply the held one.
    const struct {
        int mode;
        CSize size;
    } rows[] = {{CWindowPlacement::kPositionOnly, {300, 200}},
                {CWindowPlacement::kAlsoFull, held.Size()},
                {CWindowPlacement::kPositionAndSize, held.Size()},
                {9, held.Size()}};
    for (const auto &row : rows) {
        CWnd window;
        window.CreateEx(0, "Static", "", WS_POPUP, CRect(0, 0, 300, 200), nullptr, 0);
        CWindowPlacement placement;
        placement.m_rect = held;
        const int show = placement.ToWindow(&window, CWindowPlacement::EMode(row.mode));
        EXPECT_EQ(window.GetWindowRect(), CRect(held.TopLeft(), row.size)) << row.mode;
        // Only this mode returns a show command; -1 means that there is none to apply.
        EXPECT_EQ(show != -1, row.mode == CWindowPlacement::kAlsoFull) << row.mode;
    }
}

} // namespace
