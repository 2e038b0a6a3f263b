// The ways by which a dialog gives help, and what it survives.

#include "core/program/messages.h"
#include "platform/data/base/scopes.h"
#include "platform/data/resources/resources.h"
#include "platform/window/frames/win_app.h"
#include "tests/driver/driver.h"
#include "ui/framework/dialogs/my_dialog.h"

#include <gmock/gmock.h>

#include <stdexcept>

using testing::ElementsAre;

namespace {

enum : int { kBreed = 10 };

class CHelpfulApp : public CWinApp {
public:
    void WinHelp(std::uintptr_t page, UINT, const char *) override { m_pages.push_back(int(page)); }
    // Takes the help command itself, so that a click on Help passes through OnHelp to WinHelp
    // above, where the page is noted instead of shown.
    BOOL OnCmdMsg(UINT id, int code, void *extra, CCmdHandlerInfo *info) override {
        if (id != ID_HELP || code != CN_COMMAND)
            return CWinApp::OnCmdMsg(id, code, extra, info);
        OnHelp();
        return TRUE;
    }
    std::vector<int> m_pages;
};

class DialogHelpTest : public testing::Test {
protected:
    DialogHelpTest() {
        // The source must be added before Create looks for it. Both dialogs are made from it, and
        // only the help contexts 1 and 2 tell which of them was asked.
        AddResourceSource("dialogs_test.txt", "dialog 60050 170 50 \"Breed\"\n"
                                              "  combo 10 5 5 100 60\n"
                                              "  default 1 5 31 50 14 \"OK\"\n"
                                              "  button 57670 60 31 50 14 \"&Help\"\n");
        m_main.m_helpContextId = 1;
        m_main.Create(60050);
        m_main.ShowWindow(SW_SHOW);
        m_application.m_pMainWnd = &m_main;
        m_dialog.m_helpContextId = 2;
        Settle();
    }
    ~DialogHelpTest() override { RemoveAddedResources(); }

    CMyDialog m_main;
    CHelpfulApp m_application;
    CMyDialog m_dialog{60050, &m_main};
};

TEST_F(DialogHelpTest, TheHelpButtonReachesTheApplication) {
    CSteps steps{[&] { Click(m_dialog, ID_HELP); }, [] { Press(VK_ESCAPE); }};
    m_dialog.DoModal();
    // Page 2 is that of the open dialog; 1 would be that of its owner.
    EXPECT_THAT(m_application.m_pages, ElementsAre(2));
}

TEST_F(DialogHelpTest, HelpOnOpenIsThatOfTheDialogWhichOpens) {
    m_dialog.m_accelHelp.m_helpOnOpen = TRUE;
    CSteps steps{[] { Press(VK_ESCAPE); }};
    m_dialog.DoModal();
    EXPECT_THAT(m_application.m_pages, ElementsAre(2));
}

TEST_F(DialogHelpTest, AMessageWaitsUntilTheDialogCanBeSeen) {
    bool wasSeen = false;
    CString text;
    // Replaces the display of messages while the scope lives, and notes at the moment of the call
    // whether the dialog is already visible.
    const CValueScope messages(g_messageHost.show, [&](const CAppMessage &message) {
        wasSeen = m_dialog.IsWindowVisible();
        text += message.text;
        return int(IDOK);
    });
    // The percent sign must come through as text: a message used as a format would lose its "%s".
    m_dialog.m_accelHelp.m_pendingMessage = "100%s pure.";
    CSteps steps{[] { Press(VK_ESCAPE); }};
    m_dialog.DoModal();
    EXPECT_THAT(text.GetString(), testing::StartsWith("100%s pure."));
    EXPECT_TRUE(wasSeen);
}

TEST_F(DialogHelpTest, TheEditBoxOfAComboStandsForTheCombo) {
    CSteps steps{
        [&] {
            m_dialog.m_hints.SetHint(&m_dialog, kBreed, "As registered.");
            Press({VK_SHIFT, VK_F1});
            // The point lies in the edit box inside the combo, which is a window of its own
            // without a hint. The note opens only if the search goes on to the combo.
            Click(*m_dialog.GetDlgItem(kBreed), POINT{20, 8});
        },
        [&] {
            ASSERT_NE(CWnd::GetActiveWindow(), &m_dialog) << "the note";
            Press(VK_RETURN);
        },
        [] { Press(VK_ESCAPE); },
    };
    m_dialog.DoModal();
}

TEST_F(DialogHelpTest, AWindowMayEndWhenItIsAskedForHelp) {
    struct CShyWnd : CWnd {
        LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override {
            if (message != WM_HELP)
                return CWnd::WindowProc(message, wParam, lParam);
            // The window ends inside its own help message, so whoever sent that message must not
            // use the window afterwards. The object itself is on the stack and lives on.
            DestroyWindow();
            return 0;
        }
    } shy;
    CSteps steps{[&] {
        shy.Create("Button", "", WS_CHILD | WS_VISIBLE, CRect(200, 5, 240, 25), &m_dialog, 11);
        Press({VK_SHIFT, VK_F1});
        Click(shy, POINT{5, 5});
        EXPECT_FALSE(shy.m_hWnd);
        Press(VK_ESCAPE);
    }};
    m_dialog.DoModal();
}

TEST_F(DialogHelpTest, AnExceptionLeavesTheOwnerEnabled) {
    struct CFailingDlg : CMyDialog {
        using CMyDialog::CMyDialog;
        BOOL OnInitDialog() override {
            // Posted, not sent, so that it arrives only when the modal loop runs. The exception
            // then leaves from within that loop, when the owner is already disabled, and DoModal
            // has to destroy the dialog and enable the owner on the way out.
            PostMessage(WM_USER + 99);
            return CMyDialog::OnInitDialog();
        }
        BOOL PreTranslateMessage(MSG *message) override {
            if (message->message == WM_USER + 99)
                throw std::runtime_error("failed");
            return CMyDialog::PreTranslateMessage(message);
        }
    } dialog(60050, &m_main);
    EXPECT_THROW(dialog.DoModal(), std::runtime_error);
    EXPECT_FALSE(dialog.m_hWnd);
    EXPECT_TRUE(m_main.IsWindowEnabled());
}

} // namespace
