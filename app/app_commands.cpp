// What the menus do with the program as a whole.

#include "app/keldo_app.h"

#include "core/commands.h"
#include "ui/framework/commands/command_object.h"
#include "ui/framework/messages/message_prompts.h"

namespace {

// A command that is one function of the application.
template <void (CWinApp::*handler)()> class TAppCommand : public TCommandObject<CKeldoApp> {
public:
    using TCommandObject::TCommandObject;

protected:
    int DoExecute() override {
        (GetTarget().*handler)();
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
        const CWaitCursor waiting;
        GetTarget().OnFileNew();
        return TRUE;
    }
};

class CRecentDatabaseCommand : public TCommandObject<CKeldoApp> {
public:
    using TCommandObject::TCommandObject;

    void UpdateCmdUI(CCmdUI *ui) override {
        if (m_id == ID_FILE_MRU_FIRST && IsEnabled())
            GetTarget().OnUpdateRecentFileMenu(ui); // writes all of them
        else
            CCommandObject::UpdateCmdUI(ui);
    }

protected:
    int DoExecute() override {
        GetTarget().OnOpenRecentFile(m_id);
        return TRUE;
    }
};

class CMessagePromptsCommand : public TCommandObject<CKeldoApp> {
public:
    using TCommandObject::TCommandObject;
    BOOL IsEnabled() override { return CCommandObject::IsEnabled() && HasMessagePrompts(); }

protected:
    int DoExecute() override {
        ShowMessagePromptsDialog(nullptr);
        return TRUE;
    }
};

} // namespace

bool CKeldoApp::MayOpenDatabase() { return COpenCommand(this, ID_FILE_OPEN).IsEnabled(); }

const CMessageMap CKeldoApp::messageMap{&CWinApp::messageMap,
                                        {
                                            on::Execute<CNewCommand>(ID_FILE_NEW),
                                            on::Show<CNewCommand>(ID_FILE_NEW),
                                            on::Execute<COpenCommand>(ID_FILE_OPEN),
                                            on::Show<COpenCommand>(ID_FILE_OPEN),
                                            on::Execute<CRecentDatabaseCommand>(ID_FILE_MRU_FIRST, ID_FILE_MRU_LAST),
                                            on::Show<CRecentDatabaseCommand>(ID_FILE_MRU_FIRST, ID_FILE_MRU_LAST),
                                            on::Execute<CExitCommand>(ID_APP_EXIT),
                                            on::Show<CExitCommand>(ID_APP_EXIT),
                                            on::Execute<CMessagePromptsCommand>(command::MessagePrompts),
                                            on::Show<CMessagePromptsCommand>(command::MessagePrompts),
                                            on::Command<&CKeldoApp::OnTestCommand>(command::TestCommand),
                                            on::Update<&CKeldoApp::OnUpdateHelp>(ID_HELP_FINDER),
                                        }};
