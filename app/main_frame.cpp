/*
 * Builds the main window with its toolbar, status bar and two-row splitter, and keeps their state
 * in the registry from one run to the next. LoadFrame creates the window, in which OnCreate makes
 * the bars and OnCreateClient fills the splitter; the menu comes separately, through
 * RebuildMainMenu. Commands go to the active pane first, then to the other one, then to the frame.
 * A one-second timer helps the queue of waiting messages along. OnClose and OnQueryEndSession both
 * ask CanCloseMainFrame for leave, and OnDestroy stores the placement.
 */
#include "app/main_frame.h"

#include "app/help/help_files.h"
#include "core/program/commands.h"
#include "core/program/messages.h"
#include "core/program/preferences.h"
#include "core/program/registry_key.h"
#include "db/registers_document.h"
#include "fields/plain/time_of_day.h"
#include "formview/window/design_mode.h"
#include "persist/settings.h"
#include "platform/data/base/checked_cast.h"
#include "platform/data/system/system.h"
#include "platform/window/core/message_map.h"
#include "platform/window/desktop/lock_keys.h"
#include "platform/window/drawing/picture_source.h"
#include "platform/window/frames/win_app.h"
#include "ui/framework/commands/command_object.h"
#include "ui/framework/dialogs/dialog_support.h"
#include "ui/framework/drawing/shared_drawing.h"
#include "ui/framework/windows/window_placement.h"

namespace {

constexpr const char *kStateKey = "FrameState_2.07";
constexpr UINT kProgramIcon = 103, kMainMenu = 103, kToolBar = 103, kDebugMenu = 93;
constexpr UINT kCommandToolBar = 59392, kCommandStatusBar = 59393;
constexpr UINT kCapsPane = 0xE701, kNumPane = 0xE702;
constexpr UINT kIndicators[] = {0, kCapsPane, kNumPane, command::ClockPane};
constexpr UINT kTick = 1, kTickMilliseconds = 1000;
constexpr int kMinimumRow = 20;

// What the upper row takes of the window until the user moves the bar.
constexpr int kDefaultShare[] = {60, 20}; // percent, for contacts and dogs
constexpr int kFourRows = 160;            // with their headings: that much also where everything is enlarged

// Takes the percentage, but no less than four rows, which in turn get at most half of the height.
// For dogs, 1000 gives 200, 600 gives 160 instead of 120, and 200 gives 100 instead of 40.
int GetDefaultHeight(int kind, int frameHeight) {
    const int share = frameHeight * kDefaultShare[kind] / 100;
    return std::max({share, std::min(kFourRows, frameHeight / 2), kMinimumRow});
}

// Commands of the toolbar, and what the arrows of two of them open.
constexpr struct {
    UINT id, dropDown;
} kButtons[] = {{command::GoBack, command::GoBackMenu},
                {command::GoForward, command::GoForwardMenu},
                {0, 0},
                {command::AddRecord, 0},
                {command::UpdateRecord, 0},
                {command::AddLitter, 0},
                {command::Print, command::PrintHistoryMenu},
                {command::BreedersAndOwners, 0},
                {ID_FILE_SAVE, 0},
                {ID_HELP_FINDER, 0},
                {command::FirstTutorial, 0}};

// Only who sets this value by hand sees the menu.
bool IsDebugMenuEnabled() {
    // A missing key, a missing value and a stored 0 all leave the menu out.
    CRegistryKey key;
    DWORD isEnabled = 0;
    return OpenRegistryKey(key, "Config", TRUE) && key.QueryDWord("EnableDebugMenu", isEnabled) && isEnabled;
}

CString GetBarsKey() { return GetRegistryRoot() + "\\" + kStateKey; }
// There is room for one digit: kind 1 gives "SplitterPosition1", and kinds above 9 would need
// another way.
CString SplitterValueName(int kind) { return CString("SplitterPosition") + char('0' + kind); }

class CConfigureToolbarCommand : public TCommandObject<CMainFrame> {
public:
    using TCommandObject::TCommandObject;

    BOOL IsEnabled() override {
        const CMyToolBar &bar = GetTarget().GetToolBar();
        return CCommandObject::IsEnabled() && bar.IsShown() && bar.MayChange();
    }

protected:
    int DoExecute() override {
        GetTarget().GetToolBar().Customise();
        return TRUE;
    }
};

} // namespace

const CMessageMap CMainSplitterWnd::messageMap{&CSplitterWnd::messageMap,
                                               {on::MouseWheel<&CMainSplitterWnd::OnMouseWheel>()}};

const CRuntimeClass CMainFrame::kClass{"CMainFrame", &CFrameWnd::kClass, CRuntimeClass::kNeverStored,
                                       &CreateObjectOf<CMainFrame>};
const CMessageMap CMainFrame::messageMap =
    CCommandMap{&CFrameWnd::messageMap,
                {
                    on::Create<&CMainFrame::OnCreate>(),
                    on::Destroy<&CMainFrame::OnDestroy>(),
                    on::Close<&CMainFrame::OnClose>(),
                    on::SysColorChange<&CMainFrame::OnSysColorChange>(),
                    on::Message<&CMainFrame::OnCommandHelp>(WM_COMMANDHELP),
                    on::Message<&CMainFrame::OnQueryEndSession>(WM_QUERYENDSESSION),
                    on::Message<&CMainFrame::OnEndSession>(WM_ENDSESSION),
                    on::Size<&CMainFrame::OnSize>(),
                    on::Timer<&CMainFrame::OnTimer>(),
                    on::Command<&CMainFrame::ShowNextFrameMessage>(command::ShowNextMessage),
                    on::Update<&CMainFrame::OnUpdateLockPane>(kCapsPane),
                    on::Update<&CMainFrame::OnUpdateLockPane>(kNumPane),
                    on::Update<&CMainFrame::OnUpdateClockPane>(command::ClockPane),
                    on::Run<CConfigureToolbarCommand>(command::ConfigureToolbar),
                    on::Notify<&CMainFrame::OnToolbarDropDown>(TBN_DROPDOWN, kCommandToolBar),
                }};

// --- Creation

BOOL CMainFrame::LoadFrame(UINT id, CCreateContext *context) {
    // Only the texts of the commands come from the menu here; RebuildMainMenu loads the menu
    // itself.
    RegisterMenuCommandTexts(kMainMenu);
    return CFrameWnd::LoadFrame(id, context);
}

int CMainFrame::OnCreate(CREATESTRUCT *create) {
    // The result -1 makes Windows give up the window, so there is no frame without its bars.
    if (CFrameWnd::OnCreate(create) == -1 || !CreateBars())
        return -1;
    SetIcon(LoadIcon(kProgramIcon), TRUE);
    SetTimer(kTick, kTickMilliseconds);
    return 0;
}

BOOL CMainFrame::CreateBars() {
    if (!m_toolBar.Create(this, WS_CHILD | WS_VISIBLE | CBRS_LEFT, kCommandToolBar) || !m_toolBar.LoadToolBar(kToolBar))
        return FALSE;
    std::vector<CToolBarButton> buttons;
    // The menu command of an arrow travels in the button's data, where OnToolbarDropDown finds it
    // again. A 0 makes a plain button.
    for (const auto &[id, dropDown] : kButtons)
        buttons.push_back({.id = id, .style = dropDown ? TBSTYLE_DROPDOWN : TBSTYLE_BUTTON, .data = dropDown});
    m_toolBar.SetButtons(std::move(buttons));
    m_toolBar.SetStateKey(kStateKey, "Toolbar");
    m_toolBar.RestoreLayout();
    m_toolBar.EnableDocking(TRUE);
    if (!m_statusBar.Create(this, WS_CHILD | CBRS_BOTTOM, kCommandStatusBar) ||
        !m_statusBar.SetIndicators(kIndicators, int(std::size(kIndicators))))
        return FALSE;
    // Reset stands in when no state can be loaded, as on a first start. The status bar has no such
    // fallback and stays as it was created.
    if (!m_toolBar.LoadState(GetBarsKey(), "Toolbar"))
        m_toolBar.Reset();
    m_statusBar.LoadState(GetBarsKey(), "StatusBar");
    return TRUE;
}

BOOL CMainFrame::OnCreateClient(CREATESTRUCT *, CCreateContext *context) {
    if (!m_splitter.CreateStatic(this, 2, 1))
        return FALSE;
    if (!m_splitter.CreateView(0, 0, CMainPane::kClass, {130, kMinimumRow}, context) ||
        !m_splitter.CreateView(1, 0, CBlankPaneWnd::kClass, {130, kMinimumRow}, context))
        return FALSE;
    m_recordPane = static_cast<CMainPane *>(m_splitter.GetPane(0, 0));
    // The form pane is tied to the list in the upper row, so both rows must exist by now.
    m_recordPane->AttachFormPane(checked_cast<CPaneWnd &>(*m_splitter.GetPane(1, 0)), context);
    return TRUE;
}

void CMainFrame::RebuildMainMenu() {
    // The window lets go of the menu before its items are destroyed, and gets it back only when it
    // is complete.
    SetMenu(nullptr);
    m_mainMenu.m_isMenuBar = true;
    m_mainMenu.DestroyItems();
    m_mainMenu.LoadMenu(kMainMenu);
    m_menuWords = ListUserTerms();
    if (CIconMenu *help = m_mainMenu.GetSubMenu(m_mainMenu.FindText("Help"))) {
        g_helpFiles.AddTutorialItems(*help);
        RemoveMissingAddresses(*help);
    }
    if (IsDebugMenuEnabled())
        AddDebugMenu();
    SetMenu(&m_mainMenu);
    DrawMenuBar();
}

void CMainFrame::FollowWords() {
    // The noted words are empty until the menu has been built, so an early call cannot build it
    // before the commands are known.
    if (!m_menuWords.empty() && m_menuWords != ListUserTerms())
        RebuildMainMenu();
}

LRESULT CMainFrame::OnCommandHelp(WPARAM, LPARAM) { return ShowContextHelp(kDialogHelpBase + kMainMenu, FALSE); }

void CMainFrame::AddDebugMenu() {
    CIconMenu source;
    std::unique_ptr<CIconMenu> debug;
    CIconMenu *const database = m_mainMenu.GetSubMenu(m_mainMenu.FindText("Database"));
    // RemoveItem hands the submenu over as an owned object, so it outlives the local source when
    // it moves into the Database menu. The search for "Debug" keeps it from being added twice.
    if (database && database->FindText("Debug") < 0 && source.LoadMenu(kDebugMenu) &&
        source.RemoveItem(0, MF_BYPOSITION, &debug))
        database->AppendSubMenu(0, std::move(debug), "&Debug");
}

// --- Place

void CMainFrame::ActivateFrame(int show) {
    // Only the first activation loads the stored placement, which may replace the caller's show.
    // OnDestroy reads the same flag, so a window that was never activated does not overwrite what
    // is stored.
    if (!std::exchange(m_wasActivated, true))
        ExchangeFramePlacement(FALSE, &show);
    CFrameWnd::ActivateFrame(show);
}

// The first time the window fills the screen.
void CMainFrame::ExchangeFramePlacement(BOOL save, int *show) {
    CRegistryKey key;
    if (!OpenRegistryKey(key, kStateKey))
        return;
    CWindowPlacement placement;
    // This is set before Load, as the value for a first start; saving overwrites it from the
    // window. Since show is written only when loading, it may be null when saving.
    placement.m_maximized = TRUE;
    if (save) {
        placement.FromWindow(this, CWindowPlacement::kFull);
        placement.Save(key, CWindowPlacement::kFull);
    } else {
        placement.Load(key, CWindowPlacement::kFull);
        *show = placement.ToWindow(this, CWindowPlacement::kFull);
    }
}

void CMainFrame::RestoreSplitterPosition(int kind) {
    int height = -1;
    CRegistryKey key;
    if (DWORD stored; OpenRegistryKey(key, kStateKey, TRUE) && key.QueryDWord(SplitterValueName(kind), stored))
        height = int(stored);
    // A missing value leaves -1, and a stored 0 is no usable height either, so both lead to the
    // default.
    m_hasDefaultSplit = height < 1;
    if (m_hasDefaultSplit)
        height = GetDefaultHeight(kind, GetClientRect().Height());
    // OnSize compares the row with this height to learn whether the user has moved the bar since.
    m_restoredHeight = height;
    m_splitter.SetRowInfo(0, height, kMinimumRow);
    m_splitter.RecalcLayout();
}

// A window that is being maximised hears of its size late. One that shrinks leaves the list its rows.
void CMainFrame::OnSize(UINT how, int cx, int cy) {
    CFrameWnd::OnSize(how, cx, cy);
    // The default only grows, and only while the bar is where it was put. With 600 pixels the list
    // of dogs gets 160; maximised to 1000 it gets 200, and back at 600 it keeps 200, as 160 is not
    // more. A height of 0 means that a stored position is in use, or that none has been set yet.
    const int height = m_hasDefaultSplit ? m_splitter.GetIdealRowHeight(0) : 0;
    if (height > 0 && height == m_restoredHeight && GetDefaultHeight(kAnimalRegister, cy) > height)
        RestoreSplitterPosition(kAnimalRegister);
}

void CMainFrame::SaveSplitterPosition(int kind) {
    CRegistryKey key;
    // The ideal height is the one asked for, so a row squeezed by a small window is stored
    // unsqueezed.
    if (OpenRegistryKey(key, kStateKey))
        key.SetDWord(SplitterValueName(kind), DWORD(m_splitter.GetIdealRowHeight(0)));
}

// --- Commands

BOOL CMainFrame::OnCmdMsg(UINT id, int code, void *extra, CCmdHandlerInfo *info) {
    // No pane has a handler for the items of a dropped menu, so they would be greyed without this.
    // The range is empty, last below first, whenever no such menu is open.
    if (code == CN_UPDATE_COMMAND_UI && id >= m_firstDropped && id <= m_lastDropped) {
        static_cast<CCmdUI *>(extra)->Enable();
        return TRUE;
    }
    CWnd *const active = m_splitter.m_hWnd ? m_splitter.GetActivePane() : nullptr;
    if (auto *pane = DynamicDownCast<CPaneWnd>(active); pane && pane->OnCmdMsg(id, code, extra, info))
        return TRUE;
    // The active pane has already declined, so it is passed over. Commands can arrive before the
    // splitter has a window, hence the test of its handle.
    for (int row = 0; m_splitter.m_hWnd && row < 2; ++row)
        if (auto *pane = DynamicDownCast<CPaneWnd>(m_splitter.GetPane(row, 0));
            pane && pane != active && pane->OnCmdMsg(id, code, extra, info))
            return TRUE;
    return CFrameWnd::OnCmdMsg(id, code, extra, info);
}

void CMainFrame::OnToolbarDropDown(NMHDR *notice, LRESULT *) {
    const auto &pressed = *static_cast<NMTOOLBAR *>(notice);
    const CToolBarButton button = m_toolBar.FindButton(pressed.command);
    if (!button.data)
        return;
    // The rectangle has to be in screen coordinates and in place before the command is sent,
    // because TrackDropDownMenu puts the menu at its lower left corner while SendMessage is still
    // running.
    m_dropDownButton = m_toolBar.GetItemRect(m_toolBar.CommandToIndex(pressed.command));
    m_toolBar.ClientToScreen(&m_dropDownButton);
    SendMessage(WM_COMMAND, button.data);
}

int CMainFrame::TrackDropDownMenu(CIconPopupMenu &menu) {
    if (menu.GetMenuItemCount() == 0)
        return -1;
    menu.m_relativePosition = FALSE;
    menu.SetTrackPosition(this, m_dropDownButton.left, m_dropDownButton.bottom);
    // The ids must run without gaps in the order of the items, for the position is the chosen id
    // less the first. With items 500 to 502, choosing 501 gives 1; a cancelled menu returns 0,
    // which is below 500 and gives -1.
    const UINT first = menu.GetMenuItemID(0);
    m_firstDropped = first;
    m_lastDropped = menu.GetMenuItemID(menu.GetMenuItemCount() - 1);
    const int chosen = menu.TrackEx(TPM_VERTICAL | TPM_RETURNCMD, &m_dropDownButton);
    m_lastDropped = m_firstDropped - 1;
    return chosen >= int(first) ? chosen - int(first) : -1;
}

void CMainFrame::OnUpdateLockPane(CCmdUI *ui) {
    const CLockKeys keys = GetLockKeys();
    ui->Enable(ui->m_nID == kCapsPane ? keys.caps : keys.num);
}

void CMainFrame::OnUpdateClockPane(CCmdUI *ui) {
    const CLocalTime now = GetLocalTime();
    // Minutes since midnight: 14:05 becomes 845.
    ui->SetText(CTimeOfDay(60 * now.hour + now.minute).Format());
    ui->Enable();
}

void CMainFrame::QueueFrameMessage(const CString &promptKey, const CString &text) {
    m_messages.push_back({promptKey, text});
    // Only the first message starts the chain. Later ones wait for ShowNextFrameMessage, which
    // posts the next command itself, so they do not pile up.
    if (m_messages.size() == 1)
        PostMessage(WM_COMMAND, command::ShowNextMessage);
}

void CMainFrame::ShowNextFrameMessage() {
    if (m_messages.empty() || !IsWindowEnabled()) // not on top of a dialog: a later tick will show it
        return;
    // The message is copied and removed before the box opens, because the box runs a message loop
    // in which new ones may be queued.
    const CQueuedMessage message = m_messages.front();
    m_messages.pop_front();
    // The text goes in as an argument, so a percent sign in it is not taken for a format.
    if (!message.text.IsEmpty())
        InfoBoxPrintable(message.promptKey, 0, "%s", message.text.GetString());
    if (!m_messages.empty())
        PostMessage(WM_COMMAND, command::ShowNextMessage);
}

// --- End

BOOL CMainFrame::CanCloseMainFrame() {
    if (DesignModeOn)
        FormDesignNotFinishedMessage();
    // While a form is being designed the settings are not even offered for saving.
    return !DesignModeOn && SaveChangedSettings(FALSE);
}

void CMainFrame::OnClose() {
    if (!CanCloseMainFrame())
        return;
    // The bars are stored first, since the base class may destroy the window.
    m_toolBar.SaveState(GetBarsKey(), "Toolbar");
    m_statusBar.SaveState(GetBarsKey(), "StatusBar");
    CFrameWnd::OnClose();
}

LRESULT CMainFrame::OnQueryEndSession(WPARAM wParam, LPARAM lParam) {
    const BOOL mayEnd = CanCloseMainFrame() && CFrameWnd::OnQueryEndSession(wParam, lParam);
    CDocument *document = GetActiveDocument();
    // A document still modified after a yes was left unsaved on purpose, so OnEndSession must not
    // save it either.
    m_savesAtEnd = mayEnd && document && !document->IsModified(); // otherwise the user wants nothing saved
    return mayEnd;
}

// The user may have gone on while another program delayed the end. What he is at ends first: quitting leaves every loop
// as cancelled, and then the program comes back here.
LRESULT CMainFrame::OnEndSession(WPARAM wParam, LPARAM lParam) {
    auto *document = dynamic_cast<CRegistersDocument *>(GetActiveDocument());
    if (document && document->IsBusy()) {
        PostQuitMessage(0);
        return 0;
    }
    // This has to come before the base class, which may end the program.
    if (document && m_savesAtEnd && document->IsModified())
        document->DoFileSave();
    return CFrameWnd::OnEndSession(wParam, lParam);
}

void CMainFrame::OnDestroy() {
    // The placement is read from the window, so this must happen while it still exists.
    if (m_wasActivated)
        ExchangeFramePlacement(TRUE);
    KillTimer(kTick);
    CFrameWnd::OnDestroy();
}

void CMainFrame::OnSysColorChange() {
    // The shared colours are renewed first, so that whatever the base class sets off already finds
    // the new ones.
    RefreshSystemColours();
    CFrameWnd::OnSysColorChange();
}
