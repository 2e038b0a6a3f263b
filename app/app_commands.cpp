// What the menus do with the program as a whole.

#include "app/keldo_app.h"

#include "app/help/help_files.h"
#include "app/help/tip_of_the_day_dlg.h"
#include "app/splash/logo_message_wnd.h"
#include "core/program/commands.h"
#include "core/terms/terms.h"
#include "ui/framework/commands/command_object.h"
#include "ui/framework/messages/message_prompts.h"
#include "ui/framework/windows/shell_links.h"

namespace {

// A command that is one function of the application.
template <void (CWinApp::*handler)()> class TAppCommand : public TCommandObject<CKeldoApp> {
public:
    using TCommandObject::TCommandObject;

protected:
    int DoExecute() override {
        (GetTarget().*handler)();
        // The handler returns nothing, so the command counts as done even when the user cancelled
        // in it.
        return TRUE;
    }
};
using COpenCommand = TAppCommand<&CWinApp::OnFileOpen>;
using CExitCommand = TAppCommand<&CWinApp::OnAppExit>;

class CNewCommand : public TCommandObject<CKeldoApp> {
public:
    using TCommandObject::TCommandObject;

protected:
    int DoExecute() override {
        // The wait cursor lasts until the end of this scope, and so covers the whole of OnFileNew.
        const CWaitCursor waiting;
        GetTarget().OnFileNew();
        return TRUE;
    }
};

// One class serves all ids from ID_FILE_MRU_FIRST to ID_FILE_MRU_LAST, and the distance from the
// first id is the index into the list of recent files.
class CRecentDatabaseCommand : public TCommandObject<CKeldoApp> {
public:
    using TCommandObject::TCommandObject;

    void UpdateCmdUI(CCmdUI *ui) override {
        // Only the first id writes the list. The others, and the first too when it is disabled,
        // get the ordinary update.
        if (m_id == ID_FILE_MRU_FIRST && IsEnabled())
            GetTarget().OnUpdateRecentFileMenu(ui); // writes all of them
        else
            CCommandObject::UpdateCmdUI(ui);
    }

protected:
    int DoExecute() override {
        const CRecentFiles &files = GetTarget().GetRecentFiles();
        const int index = int(m_id - ID_FILE_MRU_FIRST);
        // The count is tested first, as there may be more ids than files: with two files, the
        // third id gives index 2 and opens nothing. A file that CanBeOpened refuses is passed over
        // in the same way.
        if (index < files.GetCount() && CKeldoApp::CanBeOpened(files[index]))
            GetTarget().OnOpenRecentFile(m_id);
        return TRUE;
    }
};

class CMessagePromptsCommand : public TCommandObject<CKeldoApp> {
public:
    using TCommandObject::TCommandObject;
    // Asked anew at each update, so the command becomes available as soon as there are prompts to
    // show.
    BOOL IsEnabled() override { return CCommandObject::IsEnabled() && HasMessagePrompts(); }

protected:
    int DoExecute() override {
        ShowMessagePromptsDialog(nullptr);
        return TRUE;
    }
};

// The Help menu.
class CHelpCommand : public TCommandObject<CKeldoApp> {
public:
    using TCommandObject::TCommandObject;

protected:
    int DoExecute() override {
        constexpr UINT kFaqTopic = 0x2AFC9;
        // The two links return whether they could be opened; the other cases end in TRUE. Whatever
        // has no case of its own is taken for a tutorial, numbered from 0 at FirstTutorial, so a
        // new id that is mapped to this class needs its case here.
        switch (m_id) {
        case command::Faq:
            GetTarget().WinHelp(kFaqTopic, HELP_CONTEXT, "Main");
            break;
        case command::TipOfTheDay:
            CTipOfTheDayDlg().DoModal();
            break;
        case command::VisitMakersWebSite:
            return OpenWebLink(ExpandTerms("~AppWebSite~"));
        case command::MailToMaker:
            return OpenMailLink(ExpandTerms("~AppEmail~"));
        case command::About:
            ShowAboutWindow();
            break;
        default:
            g_helpFiles.ShowTutorial(int(m_id - command::FirstTutorial));
        }
        return TRUE;
    }
};

} // namespace

// The command is built only to be asked and is never run. The answer thus follows the same rule as
// the menu item, with no second copy of it to keep in step.
bool CKeldoApp::MayOpenDatabase() { return COpenCommand(this, ID_FILE_OPEN).IsEnabled(); }

// Two ids in an entry stand for a range with both ends included. The Help entries carry
// kAlsoInDesignMode and the others don't, so a new command must decide which group it belongs to.
const CMessageMap CKeldoApp::messageMap =
    CCommandMap{&CWinApp::messageMap,
                {
                    on::Run<CNewCommand>(ID_FILE_NEW),
                    on::Run<COpenCommand>(ID_FILE_OPEN),
                    on::Run<CRecentDatabaseCommand>(ID_FILE_MRU_FIRST, ID_FILE_MRU_LAST),
                    on::Run<CExitCommand>(ID_APP_EXIT),
                    on::Run<CMessagePromptsCommand>(command::MessagePrompts),
                    on::Command<&CKeldoApp::OnTestCommand>(command::TestCommand),
                    on::Run<CHelpCommand>(command::FirstTutorial, command::LastTutorial, kAlsoInDesignMode),
                    on::Run<CHelpCommand>(command::Faq, kAlsoInDesignMode),
                    on::Run<CHelpCommand>(command::TipOfTheDay, kAlsoInDesignMode),
                    on::Run<CHelpCommand>(command::VisitMakersWebSite, kAlsoInDesignMode),
                    on::Run<CHelpCommand>(command::MailToMaker, kAlsoInDesignMode),
                    on::Run<CHelpCommand>(command::About, kAlsoInDesignMode),
                }};
