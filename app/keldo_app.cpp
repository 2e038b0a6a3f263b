/*
 * Takes the program from its command line to an open database, keeps it running and saves its
 * settings on the way out. InitInstance sets the words, claims the instance, loads the settings
 * and registers schemas and forms, and only then prints, installs or opens a database. Another
 * start, a dropped file or an end signal doesn't act at once: it leaves a note in m_pathToOpen or
 * m_isAskedToEnd and posts WM_NULL, and OnIdle deals with it through DoWhatWaits. OnIdle also
 * saves the settings regularly and gives open documents their idle time. Steps that end the start
 * with a code of their own leave it in m_exitCode, which ExitInstance hands on.
 */
#include "app/keldo_app.h"

#include "app/app_command_line.h"
#include "app/backup/file_rotation.h"
#include "app/design_mode_commands.h"
#include "app/help/help_files.h"
#include "app/help/tip_of_the_day_dlg.h"
#include "app/main_doc.h"
#include "app/main_frame.h"
#include "app/preferences/preferences_page.h"
#include "app/print_run.h"
#include "app/shared_words.h"
#include "app/splash/logo_message_wnd.h"
#include "core/files/files.h"
#include "core/files/paths.h"
#include "core/files/replacing.h"
#include "core/program/commands.h"
#include "core/program/messages.h"
#include "core/program/preferences.h"
#include "core/program/registry_key.h"
#include "fields/plain/regional_defaults.h"
#include "formview/printing/printer_device.h"
#include "formview/window/design_mode.h"
#include "formview/wizards/form_wizards.h"
#include "pedigree/pedigree_forms.h"
#include "persist/colours.h"
#include "persist/settings.h"
#include "pictures/cached_picture.h"
#include "platform/data/base/checked_cast.h"
#include "platform/data/resources/ids.h"
#include "platform/data/system/crash_report.h"
#include "platform/data/system/settings_store.h"
#include "platform/data/system/system.h"
#include "platform/data/system/user_folders.h"
#include "platform/window/desktop/desktop.h"
#include "platform/window/desktop/dropped_files.h"
#include "platform/window/desktop/end_signals.h"
#include "ui/controls/lists/column_extents.h"
#include "ui/framework/messages/message_prompts.h"
#include "ui/framework/windows/window_functions.h"
#include "ui/framework/windows/windows_to_destroy.h"

#include <algorithm>

namespace {

constexpr UINT kApplicationTitle = 57344;
constexpr UINT kMainResources = 103; // menu, keys, toolbar and names of the document
constexpr UINT kAutoSaveTitle = 2002;
constexpr CSize kLeastScreen{800, 600};
constexpr int kSettingsPeriod = 60'000; // milliseconds; a crash costs no more of them
constexpr const char *kTutorialPrompt = "RunTutorialPrompt";
constexpr const char *kProductTitle = "Stirpex for Dogs 2";

// Messages that can be switched off.
constexpr struct {
    // The text has two parts divided by a line break: a sentence that describes the message, then
    // its short title. The type holds message box flags, where MB_DEFBUTTON2 makes No the default.
    const char *key, *text;
    UINT type;
} kPrompts[] = {
    {"PromptSaveSettings",
     "This is the prompt that asks you whether you wish to save changed settings when the program exits\nSave settings "
     "prompt",
     MB_YESNOCANCEL | MB_ICONQUESTION},
    {"DisplaySizeWarning", "This is the warning about use of 800x600 display size.\nDisplay Size Warning",
     MB_ICONEXCLAMATION},
    {"BackupReminder", "This is the message reminding you to take regular backups\nBackup Reminder",
     MB_ICONINFORMATION},
    {"EmptyImportError", "This is the error message when an empty import file is seen\nEmpty Import Error Message",
     MB_ICONINFORMATION},
    {kTutorialPrompt,
     "This is the message that is displayed asking whether you want to run the tutorial\nRun Tutorial Prompt",
     MB_YESNO | MB_ICONQUESTION | MB_DEFBUTTON2},
    {"AddOrUpdateRecordNotInIndex",
     "This is the prompt that is displayed when you add or update a record and that record does not need the record "
     "inclusion criteria for the active index\nNew/Edited Record not in index reminder",
     MB_ICONINFORMATION},
    {"PromptGotoNonActiveIndex",
     "This is the prompt you see when you attempt to go to a record that is not included in the active index for that "
     "record type\nGo to Non-active index prompt",
     MB_YESNO | MB_ICONQUESTION},
    {"SearchResult",
     "This is the message that is displayed when you perform a search that generates one or more hits\nSearch Result",
     MB_ICONINFORMATION},
    {"ExportResult",
     "This is the message that is displayed after exporting that tells you which file was written\nExport Result",
     MB_ICONINFORMATION},
    {"ImportSummaryMsg",
     "This is the message that is displayed during importing that tells you how many records were imported\nImport "
     "Summary Message",
     MB_ICONINFORMATION},
    {"SlowSearch",
     "This is the warning that is displayed when you are about to perform a search that may take a long time to "
     "execute\nSlow Search",
     MB_YESNO | MB_ICONQUESTION | MB_DEFBUTTON2},
    {"DesignModePrompt",
     "This is the message that is displayed when you create a new document form, to remind you about the use of Design "
     "Mode to make further ~customisations~\nDesign Mode Prompt",
     MB_ICONINFORMATION},
    {"WarnOnLengthySearch",
     "This is the message that is displayed when you attempt a search operation that might take a long time to "
     "complete\nLengthy Search Warning",
     MB_YESNO | MB_ICONQUESTION | MB_DEFBUTTON2},
};

// The sixteen colours that the user has mixed.
BOOL ExchangeCustomColours(CObject *holder, BOOL load) {
    // When saving, the text is filled before the exchange, which writes it; when loading, it
    // starts empty and the exchange fills it.
    CString text = load ? CString() : CustomColoursToText();
    CProfileExchange exchange{load, "Preferences"};
    if (!holder)
        ExchangeProfileString(exchange, "Colours", text);
    // Text that can't be read as colours puts the standard ones back, so a damaged entry doesn't
    // stop the loading.
    if (!holder && load && !CustomColoursFromText(text))
        ResetCustomColours();
    return FALSE;
}

constexpr SettingsExchanger kExchangers[] = {ExchangeMessagePromptSettings, ExchangePreferences, ExchangeCustomColours,
                                             ExchangeListWindowSettings, ExchangeTipOfTheDaySettings};

// Fonts, pens and brushes are made when they are first asked for.
BOOL BuildSharedResources() {
    // Only the temporary folder can make this fail, and InitInstance then gives up the start.
    SetSharedWords();
    SetPictureCacheLimit();
    return InitTempFolder();
}

void ReleaseSharedResources() {
    ClearPictureCache();
    PurgePrinterDevices();
    FreeTempFileRegistry();
}

} // namespace

const CRuntimeClass CKeldoApp::kClass{"CKeldoApp", &CWinApp::kClass};

// --- Start

BOOL CKeldoApp::InitInstance() {
    // Has to come first: LoadSettings builds its keys from the registry root that is set here, and
    // the messages of CheckScreen expand the program's terms.
    SetWords();
    ParseCommandLine(GetArguments(), g_commandLine);
    if (g_commandLine.m_nShellCommand == CCommandLineInfo::appUnregister)
        return FALSE;
    const bool opensFile = g_commandLine.m_nShellCommand == CCommandLineInfo::fileOpen;
    if (opensFile)
        g_commandLine.m_strFileName = ResolveInCurrentFolder(g_commandLine.m_strFileName); // a later start has another
    // A print run makes no claim, so it can work while the program is open. When the claim fails,
    // the path has gone to the instance that is already running and this process ends.
    if (!g_commandLine.IsPrintRun() && !m_instance.Claim(opensFile ? g_commandLine.m_strFileName : CString()))
        return FALSE;
    m_instance.m_onRequest = [this](const CString &path) { OnOtherInstance(path); };
    if (!BuildSharedResources() || !CheckScreen())
        return FALSE;
    LoadSettings();
    CMainDoc::DefineRecordSchemas();
    RegisterPedigreeForms();
    RegisterFormWizards();
    // Printing needs the settings, schemas and forms made above, but no template, main window or
    // splash, so it branches off here. The negation turns success into exit code 0 and failure
    // into 1.
    if (g_commandLine.IsPrintRun()) {
        m_exitCode = !PrintDatabase(ResolveInCurrentFolder(g_commandLine.m_strFileName), g_commandLine.m_printer);
        return FALSE;
    }
    SetDesignModeCommands();
    g_isIndexCheckDisabled = g_commandLine.m_disableCheck;
    SetDocTemplate(std::make_unique<CSingleDocTemplate>(kMainResources, CMainDoc::kClass, CMainFrame::kClass));
    if (g_commandLine.m_install) {
        RunInstallation();
        return FALSE;
    }
    g_helpFiles.Locate(GetProgramFolder());
    // The splash stays off when CheckMessagePrompt says yes to the tutorial question, which
    // Welcome asks later. This relies on LoadSettings having registered that prompt.
    EnableSplash(g_commandLine.m_bShowSplash && !CheckMessagePrompt(kTutorialPrompt));
    ShowSplash();
    if (System().defaultPrinter().IsEmpty())
        WarningBox(nullptr, 0,
                   "There does not appear to be a default printer set up on this system. This will result in some "
                   "documents not being displayed.\n\nTo fix this, please install a printer.");
    if (!OpenFirstDatabase()) {
        HideSplash();
        return FALSE;
    }
    // The handler only sets a flag; the empty message wakes the loop, and the next idle pass turns
    // the flag into WM_CLOSE. Closing then takes the same way as when the user closes the window.
    WatchEndSignals([this](const CString &signal) {
        AddToCrashLog("Asked to end by " + signal + ".");
        m_isAskedToEnd = true;
        if (m_pMainWnd)
            m_pMainWnd->PostMessage(WM_NULL);
    });
    Welcome();
    return TRUE;
}

// The product terms come first because the registry root is made from one of them, and every later
// registry access depends on that root.
void CKeldoApp::SetWords() {
    SetProductTerms();
    CString title;
    title.LoadString(kApplicationTitle);
    SetAppName(title);
    SetRegistryRoot(ExpandTerms("~AppDir~"));
    SetRegionalPreferenceDefaults();
    // Read directly because the spelling terms are needed before LoadSettings runs. A stored value
    // wins over the regional default: with 0 stored, g_bAmericanEnglish becomes false whatever the
    // region suggested; with nothing stored, the default stays.
    CRegistryKey key;
    if (DWORD isAmerican; OpenRegistryKey(key, "Preferences", TRUE) && key.QueryDWord("AmericanEnglish", isAmerican))
        g_bAmericanEnglish = isAmerican != 0;
    SetSpellingTerms();
    RegisterStandardTerms(GetProgramFolder());
}

// Earlier versions stored them with the folder that the program was in.
static void ForgetOldProgramFolder() {
    // If the utility is stored as /old/tolvex and that file is gone, the folder is /old, and a
    // logo path of /old/logo.png becomes logo.png. The folder is held in a copy, so changing the
    // utility path first doesn't disturb the other two.
    CString folder, name;
    if (SplitFolderAndName(g_strPdfUtilityPath, &folder, &name) && name == "tolvex" &&
        !FileExists(g_strPdfUtilityPath)) // else somebody has chosen it, or it is still of use
        for (CString *path : {&g_strPdfUtilityPath, &g_strPdfIncludePath, &g_strDefaultLogoPath})
            path->Replace(folder + "/", "");
}

void CKeldoApp::LoadSettings() {
    // Defaults are set before ExchangeAllSettings reads the stored values, or they would come too
    // late to stand in for missing ones.
    SetPreferenceDefault(g_strDefaultPictureFolder, GetPicturesFolder());
    SetPreferenceDefault(g_strBackupFolder, System().documentsFolder());
    SetPreferenceDefault(g_strRestoreFolder, System().documentsFolder());
    GetRecentFiles().Load(GetRegistryRoot() + "\\Recent File List");
    RememberLastFolders(GetRegistryRoot() + "\\Last Folders");
    // The exchangers must be registered before the call below, which runs them to load the
    // settings.
    for (SettingsExchanger exchanger : kExchangers)
        RegisterSettingsExchanger(exchanger);
    ExchangeAllSettings(TRUE);
    // Works on the paths just loaded, so it can't be moved above the exchange.
    ForgetOldProgramFolder();
    for (const auto &prompt : kPrompts)
        RegisterMessagePrompt(prompt.key, prompt.text, prompt.type);
}

BOOL CKeldoApp::CheckScreen() {
    if (IsDisplayMissing() && !g_commandLine.IsPrintRun()) {
        AfxMessageBox(ExpandTerms("~AppName~ needs a display, and there is none. Start it from your desktop.\n\nOnly "
                                  "printing works without one: stirpex -p FILE"));
        m_exitCode = 1;
        return FALSE;
    }
    const CSize screen = System().screenSize();
    // Both sides must reach the minimum: 800x600 passes, while 1024x500 is refused for its height.
    if (screen.cx >= kLeastScreen.cx && screen.cy >= kLeastScreen.cy)
        return TRUE;
    CString text;
    text.Format(
        "~AppName~ requires a minimum display resolution of 800x600. Your computer is currently using "
        "%dx%d.\n\nWhen you click the OK button below ~AppName~ will exit.\n\nNOTE: You can normally adjust the "
        "screen resolution in the settings of your desktop.",
        screen.cx, screen.cy);
    AfxMessageBox(ExpandTerms(text));
    return FALSE;
}

// An installer starts this once: what is missing is told, and the settings exist from then on.
void CKeldoApp::RunInstallation() {
    // Any text that comes back from the setup counts as a printer problem. It brings a warning
    // only, and the installation goes on.
    if (!CPrinterDevice().Setup({}).IsEmpty())
        WarningBox(nullptr, 0,
                   "Your computer either does not have a printer set up, or there is a problem accessing it.\n\nPrint "
                   "operations will be unavailable.");
    InfoBox(nullptr, 0, "%s is installed.\n\nChoose %s from your desktop's menu to start it.", kProductTitle,
            kProductTitle);
    // FALSE means saving. Everything is written here, so nothing counts as changed afterwards.
    ExchangeAllSettings(FALSE);
    g_bSettingsChanged = FALSE;
}

// Who has only looked into an older version goes on with the herd, also if that was restored and so has an older date.
// Any other backup opens again, for its herd may be lost or on another computer.
static CString FindLastDatabase(const CRecentFiles &files) {
    // The list must not be empty; OpenFirstDatabase checks that before it calls.
    const CKnownFile last = LookAt(files[0]);
    if (!IsBackupName(last.path))
        return last.path;
    CString herd, name, similar;
    // The backup's name gets the extension of a database, so that it can be compared with the
    // names of ordinary files in the list.
    SplitFolderAndName(ChangeFileExtension(last.path, ExpandTerms("~ext~")), nullptr, &herd);
    // Two kinds of match are sought. A file that counts the backup among its own ends the search
    // at once, whatever its date; one that merely has the same name and is not older is kept in
    // reserve, the first such one only. If the list is backup B, X with the same name, then Y that
    // has B as a backup, X is noted but Y is returned.
    for (int i = 1; i < files.GetCount(); ++i) {
        const CString &file = files[i];
        if (IsBackupName(file))
            continue;
        if (std::ranges::count(ListBackupNames(file, kMostBackups), last.path) > 0 && FileExists(file))
            return file;
        if (similar.IsEmpty() && SplitFolderAndName(file, nullptr, &name) && name.CompareNoCase(herd) == 0 &&
            LookAt(file).time >= last.time)
            similar = file;
    }
    // Without a match of either kind the backup itself is opened.
    return similar.IsEmpty() ? last.path : similar;
}

BOOL CKeldoApp::OpenFirstDatabase() {
    const bool nothingNamed = g_commandLine.m_nShellCommand == CCommandLineInfo::fileNew;
    // Works on a copy, so g_commandLine still tells what the user asked for.
    CCommandLineInfo first = g_commandLine;
    if (nothingNamed && g_bLoadLastFile && GetRecentFiles().GetCount() > 0) {
        first.m_nShellCommand = CCommandLineInfo::fileOpen;
        first.m_strFileName = FindLastDatabase(GetRecentFiles());
    }
    if (!ProcessShellCommand(first)) {
        // A file named on the command line that doesn't open ends the start. If it was only the
        // last file used, a new database takes its place.
        if (!nothingNamed)
            return FALSE;
        first.m_nShellCommand = CCommandLineInfo::fileNew;
        if (!ProcessShellCommand(first))
            return FALSE;
    }
    // The frame came into being with the shell command, so its menu is built and it is shown only
    // now that a document is there. Dropped files take the same waiting route as those from
    // another start.
    if (auto *frame = DynamicDownCast<CMainFrame>(m_pMainWnd)) {
        frame->RebuildMainMenu();
        frame->ShowWindow(SW_SHOW);
        frame->UpdateWindow();
        AcceptDroppedFiles(*frame, [this](const CString &path) { OpenWhenIdle(path); });
    }
    return TRUE;
}

void CKeldoApp::Welcome() {
    // Relies on the window and document that OpenFirstDatabase has made. Both commands are posted,
    // not sent, so they run once the message loop has begun; the tutorial takes precedence over
    // the tip.
    if (g_helpFiles.HasTutorials() &&
        AskYesNoDefaultNo(kTutorialPrompt, 0,
                          "Would you like to run the Tutorial to get you started with ~AppName~?\n\nNOTE: We strongly "
                          "recommend this if this is the first time you have used ~AppName~."))
        m_pMainWnd->PostMessage(WM_COMMAND, command::FirstTutorial);
    else if (g_bShowTipsAtStartup)
        m_pMainWnd->PostMessage(WM_COMMAND, command::TipOfTheDay);
    if (CRecordListView *list = CRecordListView::Find(*GetMainDocument()))
        list->FocusList(); // when it came up behind the question, it could not take the focus
}

// Another start of the program has handed over what it was to open, and ended.
void CKeldoApp::OnOtherInstance(const CString &path) {
    // A request that arrives before there is a main window is dropped.
    if (!m_pMainWnd)
        return;
    if (m_pMainWnd->IsIconic())
        m_pMainWnd->ShowWindow(SW_RESTORE);
    // A disabled main window means that a modal dialog is open. That dialog comes to the front
    // instead, and the path waits until it is finished.
    CWnd *inUse = m_pMainWnd->IsWindowEnabled() ? m_pMainWnd : m_pMainWnd->GetLastActivePopup();
    inUse->SetForegroundWindow();
    OpenWhenIdle(path);
}

void CKeldoApp::OpenWhenIdle(const CString &path) {
    if (path.IsEmpty() || !m_pMainWnd)
        return;
    // There is room for one path: when two arrive before the next idle pass, the second replaces
    // the first. The empty message does nothing itself but makes the loop go round and reach
    // OnIdle.
    m_pathToOpen = path;
    m_pMainWnd->PostMessage(WM_NULL);
}

// What the desktop brings waits until nothing else runs, no dialog and no printing.
void CKeldoApp::DoWhatWaits() {
    // The path is taken out before it is used, so an idle pass during the opening can't open it a
    // second time. If an unfinished form design forbids opening, the user is told and the path is
    // forgotten.
    if (const CString path = std::exchange(m_pathToOpen, {}); !path.IsEmpty() && m_pMainWnd) {
        if (!MayOpenDatabase())
            FormDesignNotFinishedMessage();
        else if (CanBeOpened(path))
            GetDocTemplate()->OpenDocumentFile(path);
    }
    // Comes after the opening, and WM_CLOSE is posted, so a request to end that arrives together
    // with a path is carried out last.
    if (std::exchange(m_isAskedToEnd, false) && m_pMainWnd)
        m_pMainWnd->PostMessage(WM_CLOSE);
}

bool CKeldoApp::CanBeOpened(const CString &path) {
    // Must precede the test, which has to judge the file as this call leaves it.
    PutBackReplaced(path);
    if (IsDatabase(path))
        return true;
    WarningBox(nullptr, 0, FileExists(path) ? "%s is not a database, or can't be read." : "%s was not found.",
               path.GetString());
    return false;
}

// --- Loop and end

CMainDoc *CKeldoApp::GetMainDocument() const {
    // Gives null while there is no main frame, or when its document is of another class; callers
    // have to allow for that.
    const auto *frame = DynamicDownCast<CMainFrame>(m_pMainWnd);
    return frame ? DynamicDownCast<CMainDoc>(frame->GetActiveDocument()) : nullptr;
}

int CKeldoApp::Run() {
    const int code = CWinApp::Run();
    // Sent, not posted, because no loop is left to fetch a posted message.
    if (m_pMainWnd) // the end of the session has waited for what was under way
        m_pMainWnd->SendMessage(WM_ENDSESSION);
    return code;
}

BOOL CKeldoApp::PreTranslateMessage(MSG *message) {
    if (SplashPreTranslateMessage(*message))
        return TRUE;
    // Delete becomes a record command only if the focus lies in the main window itself. In the
    // find box it still edits text, and in a dialog the owner differs, so the key passes through.
    // Returning TRUE keeps the focused control from handling it as well.
    if (message->message == WM_KEYDOWN && message->wParam == VK_DELETE && m_pMainWnd) {
        CWnd *focus = CWnd::GetFocus();
        if (focus && focus->GetDlgCtrlID() != int(kFindBoxId) && FindOwningDialog(focus) == m_pMainWnd) {
            m_pMainWnd->PostMessage(WM_COMMAND,
                                    System().isKeyDown(VK_SHIFT) ? command::DeleteRecords : command::DeleteRecord);
            return TRUE;
        }
    }
    return CWinApp::PreTranslateMessage(message);
}

BOOL CKeldoApp::IsIdleMessage(const MSG &message) {
    // Without this, every movement of the mouse would bring on the idle work below. The wheel lies
    // outside both ranges and is left to CWinApp.
    const bool isMouse = (message.message >= WM_MOUSEMOVE && message.message <= WM_MBUTTONDBLCLK) ||
                         (message.message >= WM_NCMOUSEMOVE && message.message <= WM_NCMBUTTONDBLCLK);
    return !isMouse && CWinApp::IsIdleMessage(message);
}

BOOL CKeldoApp::OnIdle(int count) {
    DoWhatWaits();
    const std::int64_t now = System().now();
    // The time starts at 0, so the first idle pass saves at once. If that is at 100,000, the next
    // is due at 160,000; should the clock then fall back to 10,000, 160,000 lies beyond 70,000 and
    // it saves immediately instead of waiting too long.
    if (now >= m_settingsTime || m_settingsTime > now + kSettingsPeriod) { // or the clock was set back
        m_settingsTime = now + kSettingsPeriod;
        SaveSettings();
    }
    BOOL wantsMore = CWinApp::OnIdle(count);
    const std::vector<CRegistersDocument *> documents = CRegistersDocument::GetOpenDocuments();
    // For a CMainDoc this call also drives automatic saving and the index check. The |= still
    // calls each document after one has asked for more time.
    for (CRegistersDocument *document : documents)
        wantsMore |= document->TrimMemory(count);
    return wantsMore;
}

int CKeldoApp::DoMessageBox(const CString &text, UINT type, UINT helpId) {
    DestroyWndsToDestroy();
    return CWinApp::DoMessageBox(text, AddDefaultIcon(type), helpId);
}

BOOL CKeldoApp::DoPromptFileName(CString &path, UINT titleId, BOOL open) {
    const CMainDoc *document = GetMainDocument();
    // An automatic save that has to ask for a name shows its own title, so the user can tell why
    // the question appears.
    titleId = document && document->IsAutoSaving() ? kAutoSaveTitle : titleId;
    // Only a file to be opened is tested; a name for saving may belong to no file yet. Cancelling
    // skips the test.
    return CWinApp::DoPromptFileName(path, titleId, open) && (!open || CanBeOpened(path));
}

// Handles a single topic and the contents; other help commands do nothing.
void CKeldoApp::WinHelp(std::uintptr_t data, UINT command, const char *) {
    if (command == HELP_CONTEXT)
        g_helpFiles.ShowTopic(UINT(data));
    else if (command == HELP_FINDER)
        g_helpFiles.ShowContents();
}

void CKeldoApp::SaveSettings() {
    // The recent files and changed settings go into the store first, since its Save then writes
    // them out.
    GetRecentFiles().Save();
    SaveChangedSettings(FALSE);
    // The flag is touched only when saving fails, and is set before the box appears. As this runs
    // from idle time again and again, the user would otherwise get the same warning each minute.
    if (!CSettingsStore::Get().Save() && !std::exchange(m_hasToldOfSettings, true))
        WarningBox(nullptr, 0,
                   "Your settings can't be saved in %s.\n\nYour databases are not affected, but the next time the "
                   "program is started it will have forgotten which settings you changed.",
                   CSettingsStore::Get().GetFilePath().GetString());
}

int CKeldoApp::ExitInstance() {
    HideSplash();
    ReleaseSharedResources();
    if (g_commandLine.IsPrintRun()) // it may run beside the program, whose settings they are
        return m_exitCode;
    SaveSettings();
    // The larger code wins, so a failure noted in m_exitCode isn't hidden by a 0 from the base
    // class.
    return std::max(m_exitCode, CWinApp::ExitInstance());
}
