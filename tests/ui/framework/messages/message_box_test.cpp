// What the program says to its user, and how he has it say less.

#include "core/files/files.h"
#include "persist/settings.h"
#include "platform/data/base/scopes.h"
#include "platform/data/system/settings_store.h"
#include "platform/data/system/system.h"
#include "platform/window/drawing/dc.h"
#include "tests/driver/driver.h"
#include "ui/framework/messages/message_prompts.h"
#include "ui/framework/windows/windows_to_destroy.h"

#include <gtest/gtest.h>

namespace {

// Control ids of the windows under test, which must agree with theirs. kHide counts on from kShow
// to 39910 and kAnswers to 39911, and 39912 is left out.
enum : int { kShow = 39909, kHide, kAnswers, kPrompts = 39913, kRestoreDefaults = 39915, kSwitchOff = 39921 };

class MessageBoxTest : public testing::Test {
protected:
    // The store gets a folder named after this test's own temporary file before the prompts are
    // exchanged with it, so a message switched off in one test does not stay off in the next.
    void SetUp() override {
        CSettingsStore::Get().SetFolder(m_place.GetName() + ".d");
        ExchangeMessagePromptSettings(nullptr, TRUE);
    }

    // For as long as the fixture lives, messages go to the real box instead of to whatever host
    // was set before.
    const CValueScope<CMessageHost> m_host{g_messageHost, {.show = ShowMessageBox, .print = {}}};
    CTempFile m_place;

    // Dereferenced without a check, so call it from a step, while a box is up.
    static CWnd &Box() { return *CWnd::GetActiveWindow(); }
    // The exchange with FALSE writes the prompts held in memory, so the string read back is the
    // present state and not that of the last save.
    static CString GetStored() {
        ExchangeMessagePromptSettings(nullptr, FALSE);
        return GetProfileString("MessageBoxes", "Settings");
    }
};

// Each row is answered first with Enter and then with Escape. A box is modal, so its steps are
// queued before it is shown and run one at a time whenever it waits for input.
TEST_F(MessageBoxTest, EveryButtonSet) {
    struct {
        UINT type;
        DWORD extendedFlags;
        int enter, escape; // 0: the box stays
    } const sets[] = {
        {MB_OK, 0, IDOK, IDOK},
        {MB_OKCANCEL, 0, IDOK, IDCANCEL},
        {MB_ABORTRETRYIGNORE, 0, IDABORT, 0},
        {MB_YESNOCANCEL | MB_DEFBUTTON3, 0, IDCANCEL, IDCANCEL},
        {MB_YESNO | MB_DEFBUTTON2, 0, IDNO, 0},
        {MB_RETRYCANCEL, 0, IDRETRY, IDCANCEL},
        {MB_YESNO, MBX_YESNOTOALL, IDYES, 0}, // the standard set
        {MB_OK, MBX_OKTOALLCANCEL, IDOK, IDCANCEL},
        {MB_OK, MBX_ABORTRETRYIGNORE, IDABORT, 0},
        {MB_OK, MBX_YESNOTOALLCANCEL | 0x400, IDCANCEL, IDCANCEL},
        {MB_OK, MBX_YESNOTOALL | 0x100, IDYESTOALL, 0},
        {MB_OK, MBX_RETRYTOALLCANCEL, IDRETRY, IDCANCEL},
        {MB_OK, MBX_YESTOALLNO | 0x200, IDNO, 0},
        {MB_OK, MBX_PRINTINFO, IDOK, IDOK},
    };
    for (const auto &set : sets) {
        // The mask keeps the button set and drops the default button, so MB_YESNO | MB_DEFBUTTON2,
        // which is 0x104, gives "message_4_0".
        const std::string name = "message_" + std::to_string(set.type & 0xF) + "_" + std::to_string(set.extendedFlags);
        SCOPED_TRACE(name);
        const CAppMessage message{.text = "Rex & Bella have no common ancestor. ",
                                  .type = set.type | MB_ICONQUESTION,
                                  .extendedFlags = set.extendedFlags};
        {
            CSteps steps{[&] { SavePicture(Box(), name.c_str()); }, [] { Press(VK_RETURN); }};
            EXPECT_EQ(ShowAppMessageBox(message), set.enter);
        }
        // Set by the second step, which runs only if something still waits after Escape.
        bool stays = false;
        CSteps steps{[] { Press(VK_ESCAPE); }, [&] { stays = true, Press(VK_RETURN); }};
        if (set.escape) { // the second step then has nothing to wait for
            EXPECT_EQ(ShowAppMessageBox(message), set.escape);
            EXPECT_FALSE(stays);
            // Escape has closed the box, so one more is shown to use up the step that is left
            // over.
            ShowAppMessageBox(message);
        } else {
            // Escape did nothing here, and the Return of the second step ends the same box with
            // its proposed button.
            EXPECT_EQ(ShowAppMessageBox(message), set.enter);
        }
        EXPECT_TRUE(stays);
    }
}

// Yes and Yes to all begin with the same letter. Alt+Y and then Return must come out as the plain
// Yes.
TEST_F(MessageBoxTest, ALetterNeverAnswersForAll) {
    CSteps steps{[] { Press({VK_MENU, 'Y'}); }, [] { Press(VK_RETURN); }};
    EXPECT_EQ(AskYesYesToAllNo(nullptr, 0, "Replace Rex?"), IDYES);
}

TEST_F(MessageBoxTest, GrowsWithItsText) {
    // Keeps the system functions as they were and puts them back at the end of the test, so the
    // work area replaced below does not leak into others.
    const CValueScope saved(System());
    System().workArea = [] { return CRect(0, 0, 1000, 700); };
    CString text = "The contact 'A. Rowbotham' is the breeder of these dogs:\n";
    // 49 characters twenty times over make 980 without a line break, so the box has to wrap them
    // itself.
    for (int dog = 0; dog < 20; ++dog)
        text += "Champion Of Champions From The House By The Sea, ";
    CSteps steps{[] {
                     SavePicture(Box(), "message_long");
                     // Window rectangles are all in screen coordinates, so label, buttons and box
                     // can be compared directly.
                     const CRect box = Box().GetWindowRect(), label = Box().GetDlgItem(40454)->GetWindowRect();
                     EXPECT_GT(label.Width(), 3 * label.Height());
                     for (int button : {int(IDYES), int(IDNO), int(kSwitchOff)}) {
                         const CRect rect = Box().GetDlgItem(button)->GetWindowRect();
                         EXPECT_GE(rect.top, label.bottom);
                         EXPECT_LT(rect.bottom, box.bottom);
                         EXPECT_LT(rect.right, box.right);
                     }
                 },
                 [] { Press(VK_RETURN); }};
    AskYesNo("Long", 0, "%s", text.GetString());
}

// At ten pixels a line the text alone would fill the 600 pixels of the work area. The box must
// stay within them and still have a Yes that can be clicked.
TEST_F(MessageBoxTest, SixtyLinesScrollAboveTheButtons) {
    const CValueScope saved(System());
    System().workArea = [] { return CRect(0, 0, 1000, 600); };
    CString text;
    for (int dog = 0; dog < 60; ++dog)
        text += "Rex of Larkfield has no mother.\n";
    CSteps steps{[] {
        SavePicture(Box(), "message_of_sixty_lines");
        EXPECT_LE(Box().GetWindowRect().Height(), 600);
        Click(Box(), IDYES);
    }};
    EXPECT_TRUE(AskYesNo("Sixty", 0, "%s", text.GetString()));
}

TEST_F(MessageBoxTest, ALongPathIsNotCut) {
    const CString path = "/media/margaret/a-memory-stick-with-a-long-name/kennel/backups/of-this-year/Kennel.bak";
    CSteps steps{[&] {
        // The path has no space to break at, so the label must be at least as wide as the path
        // measured by itself.
        EXPECT_GE(Box().GetDlgItem(40454)->GetClientRect().Width(), CDC().GetTextExtent(path).cx);
        Press(VK_RETURN);
    }};
    InfoBox(nullptr, 0, "Failed to open %s today", path.GetString());
}

TEST_F(MessageBoxTest, AMessageCanBeSwitchedOff) {
    const auto ask = [] { return AskYesNo("K", 0, "Is Rex a dog?"); };
    {
        // The tick alone ends nothing; the message is switched off by the answer that follows it.
        CSteps steps{[] { Click(Box(), kSwitchOff); }, [] { Click(Box(), IDNO); }};
        EXPECT_FALSE(ask());
    }
    EXPECT_TRUE(g_bSettingsChanged);
    EXPECT_TRUE(ask()); // the button proposed, without a box
    // The first number is the length of what follows "b,": "1,K=-7" has six characters. Then come
    // the number of entries and the entries. The value is the answer's id plus one, here IDYES, 6
    // + 1, and the minus means that the message is hidden. The No given above is not what is kept.
    EXPECT_EQ(GetStored(), "6,b,1,K=-7");
}

// If the first round had switched the message off, the second would get its proposed answer
// without a box and not IDCANCEL.
TEST_F(MessageBoxTest, CancelSwitchesNothingOff) {
    for (bool byKey : {false, true}) {
        CSteps steps{[] { Click(Box(), kSwitchOff); }, [=] { byKey ? Press(VK_ESCAPE) : Click(Box(), IDCANCEL); }};
        EXPECT_EQ(AskYesNoCancel("K", 0, "Save?"), IDCANCEL);
    }
    // A box with OK alone returns IDOK for Escape too, yet Escape must still count as cancelling
    // for the tick.
    CSteps steps{[] { Click(Box(), kSwitchOff); }, [] { Press(VK_ESCAPE); }};
    EXPECT_EQ(InfoBox("K", 0, "Saved"), IDOK);
    // No entries, and "0" is one character long.
    EXPECT_EQ(GetStored(), "1,b,0");
}

TEST_F(MessageBoxTest, PromptsAreChosenInTheirDialog) {
    // No steps are queued, so the dialog has to return by itself.
    EXPECT_EQ(ShowMessagePromptsDialog(nullptr), IDCANCEL); // there are none
    // The first argument is the key under which the answer is stored and asked for. The text holds
    // a description and, after the line break, a short title; the type gives the buttons that can
    // be chosen as the answer.
    RegisterMessagePrompt("BackupReminder", "This reminds you to back up your database.\nBackup Reminder",
                          MB_OK | MB_ICONINFORMATION);
    RegisterMessagePrompt("PromptSaveSettings",
                          "This is the prompt that asks you whether you wish to save changed settings when the program "
                          "exits\nSave settings prompt",
                          MB_YESNOCANCEL | MB_ICONQUESTION);
    RegisterMessagePrompt("RunTutorialPrompt", "This offers the tutorial.\nTutorial", MB_YESNO | MB_DEFBUTTON2);

    // Runs the dialog once with the given steps, the last of which must close it, and returns how
    // it was closed.
    const auto change = [](std::initializer_list<CSteps::Step> steps) {
        CSteps all(steps);
        return ShowMessagePromptsDialog(nullptr);
    };
    // Down to the second prompt, then by keys alone to "I don't want to see", the answers and "No".
    EXPECT_EQ(change({[] { Press(VK_DOWN); }, [] { Type("\t"); }, [] { Press(VK_DOWN); }, [] { Type("\tn"); },
                      [] { SavePicture(Box(), "message_prompts"); }, [] { Press(VK_RETURN); }}),
              IDOK);
    // IDNO is 7, stored as 8, with the minus of a hidden prompt. The two prompts left alone have
    // no entry.
    EXPECT_EQ(GetStored(), "23,b,1,PromptSaveSettings=-8");
    EXPECT_EQ(AskYesNoCancel("PromptSaveSettings", 0, "Save?"), IDNO);

    // Restoring the defaults takes effect with OK, so Escape leaves the stored string as it was.
    EXPECT_EQ(change({[] { Click(Box(), kRestoreDefaults); }, [] { Press(VK_ESCAPE); }}), IDCANCEL);
    EXPECT_EQ(GetStored(), "23,b,1,PromptSaveSettings=-8");
    // Showing the prompt again takes the minus away and leaves the 8, which makes the string one
    // character shorter: 22 for 23.
    EXPECT_EQ(change({[] { Press(VK_DOWN); }, [] { Click(Box(), kShow); }, [] { Press(VK_RETURN); }}), IDOK);
    EXPECT_EQ(GetStored(), "22,b,1,PromptSaveSettings=8") << "shown again, with its answer kept";
}

TEST_F(MessageBoxTest, TransientWindowsGoFirst) {
    CWnd progress;
    progress.CreateEx(0, "Static", "Loading", WS_POPUP | WS_VISIBLE, CRect(0, 0, 100, 50), nullptr, 0);
    // Declared after the window it points to, and so destroyed before it.
    CWndToDestroyLink link(&progress);
    link.Register();
    // By the time the box waits for input, the registered window must be gone.
    CSteps steps{[&] { EXPECT_FALSE(progress.m_hWnd); }, [] { Press(VK_RETURN); }};
    InfoBox(nullptr, 0, "Loaded");
}

} // namespace
