/*
 * Runs the whole application inside the test process, against a folder of its own. The constructor
 * empties that folder and points both the settings store and System().userDataFolder at it, so
 * what one Run leaves there can be found by the next Run of the same test. Run starts the
 * application, hands the main frame and the record list to the steps, then closes it through its
 * own message loop. Choose and IsEnabled are meant for those steps, while a main window exists.
 */
#pragma once

#include "app/app_command_line.h"
#include "app/keldo_app.h"
#include "app/main_doc.h"
#include "app/main_frame.h"
#include "formview/window/form_view_host.h"
#include "platform/data/base/scopes.h"
#include "platform/data/system/settings_store.h"
#include "platform/data/system/system.h"
#include "tests/app/quiet_start.h"
#include "tests/driver/driver.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <unistd.h>

// The program, started again and again on a machine that begins without it.
class CStartedProgramTest : public testing::Test {
protected:
    // Members are initialised before this body runs, so m_system is built from System() before
    // userDataFolder is replaced here.
    CStartedProgramTest() {
        std::filesystem::remove_all(m_folder.GetString());
        std::filesystem::create_directories(m_folder.GetString());
        CSettingsStore::Get().SetFolder(m_folder);
        System().userDataFolder = [this] { return m_folder; };
        SetWelcome(false);
    }

    ~CStartedProgramTest() override { std::filesystem::remove_all(m_folder.GetString()); }

    // Runs the steps in the started program, which then closes; a modified database is not saved.
    void Run(std::function<void(CMainFrame &, CRecordListView &)> use, const CString &path = {},
             std::initializer_list<CSteps::Step> firstSteps = {}) {
        CKeldoApp application;
        g_commandLine = {};
        g_commandLine.m_bShowSplash = m_showsSplash;
        if (!path.IsEmpty()) {
            g_commandLine.m_nShellCommand = CCommandLineInfo::fileOpen;
            g_commandLine.m_strFileName = path;
        }
        {
            const CSteps steps(firstSteps);
            // A failure here leaves Run but not the calling test, which goes on.
            ASSERT_TRUE(application.InitInstance());
            // What a form says of itself when it is first shown.
            m_queueMessage = std::exchange(g_formViewHost.queueMessage, [](auto &&...) {});
            Settle();
        }
        auto &frame = static_cast<CMainFrame &>(*application.m_pMainWnd);
        CMainDoc &document = *application.GetMainDocument();
        use(frame, *CRecordListView::Find(document));
        document.SetModifiedFlag(FALSE);
        // Posted rather than sent, so that the close waits in the queue until the message loop in
        // application.Run() takes it.
        frame.PostMessage(WM_CLOSE);
        EXPECT_EQ(application.Run(), 0);
        EXPECT_EQ(application.m_pMainWnd, nullptr);
        EXPECT_EQ(application.ExitInstance(), 0);
    }

    static void Choose(UINT command, std::initializer_list<CSteps::Step> steps = {}) {
        // SendMessage returns once the command has been handled, so the steps stay in place for as
        // long as the command runs.
        const CSteps running(steps);
        AfxGetMainWnd()->SendMessage(WM_COMMAND, command);
    }

    static bool IsEnabled(CMainFrame &frame, UINT command) {
        class CState : public CCmdUI {
        public:
            // The state starts as false and changes only through this override.
            void Enable(BOOL on) override {
                CCmdUI::Enable(on);
                isEnabled = on;
            }
            bool isEnabled = false;
        } state;
        state.m_nID = command;
        state.DoUpdate(&frame, TRUE);
        return state.isEnabled;
    }

    // The process id keeps test processes that run at the same time out of each other's folder.
    const CString m_folder = CString(testing::TempDir() + "start_test" + std::to_string(getpid()));
    BOOL m_showsSplash = FALSE;
    decltype(CFormViewHost::queueMessage) m_queueMessage; // of the program; the steps run without it
    CValueScope<CSystem> m_system{System()};
};
