/*
 * Runs the whole program with random input for a number of steps and ends the process at the first
 * failure. Run starts the program again whenever it has closed too early. While the program waits
 * for input, a hook calls TakeStep, which either checks the database or has Act do one thing to
 * one window; Note counts and logs it. A timer looks after the desktop's dialogs and long work,
 * which don't reach that hook. Choices are weighted towards what was used least, and after the
 * last step Act turns to Leave until the program closes.
 */
#include "tests/driver/monkey/monkey.h"

#include "app/app_command_line.h"
#include "app/keldo_app.h"
#include "app/main_doc.h"
#include "core/program/commands.h"
#include "formview/window/design_mode.h"
#include "platform/data/base/scopes.h"
#include "platform/window/core/message_queue.h"
#include "platform/window/core/window_tree.h"
#include "platform/window/dialogs/message_box.h"
#include "platform/window/dialogs/property_sheet.h"
#include "platform/window/frames/menu.h"
#include "tests/driver/driver.h"
#include "tests/driver/menu_lines.h"
#include "tests/driver/queued_input.h"
#include "tests/support/verify_database.h"
#include "ui/framework/messages/message_box_dlg.h"

#include <gtest/gtest.h>

#include <QTimer>

#include <csignal>
#include <cstdio>
#include <sys/time.h>
#include <unistd.h>

namespace {

constexpr int kFormWindow = 39248;
constexpr int kStepsBetweenChecks = 250, kLongestTrip = 120, kStepsToLeave = 200;

// Behind these lies most of the program.
constexpr UINT kDeepCommands[] = {command::DesignMode,     command::BoxProperties, command::NewForm,
                                  command::Print,          command::AddRecord,     command::UpdateRecord,
                                  command::FormProperties, command::Search,        command::ImportAnimalsText,
                                  command::FindAndReplace, command::AddLitter,     command::Preferences,
                                  command::Backup,         command::Restore};

// A step that hangs ends the process where it stands. Processor time counts first, so that a busy machine is no hang.
void WindUpWatchdog() {
    // Setting a timer replaces the one still running, so each call starts the count again: 60
    // seconds of processor time or 600 of real time. The empty interval makes it fire once.
    for (const auto &[timer, seconds] : {std::pair(ITIMER_PROF, 60), std::pair(ITIMER_REAL, 600)}) {
        const itimerval once{{}, {seconds, 0}};
        setitimer(timer, &once, nullptr);
    }
}

void OnHang(int) {
    // Uses write because a signal handler may interrupt printf halfway, and calling it again from
    // here isn't allowed.
    constexpr std::string_view kText = "The last step hangs.\n";
    [[maybe_unused]] const auto written = write(STDOUT_FILENO, kText.data(), kText.size());
    std::abort();
}

// Whatever went wrong, the steps behind it would only bury it.
void StopAtFailure() {
    if (!testing::Test::HasFailure())
        return;
    // _Exit runs no destructors and need not flush stdio, so the log has to be written out first.
    std::fflush(stdout);
    std::_Exit(1);
}

bool IsUsable(const CWnd *window) { return window && window->IsWindowVisible() && window->IsWindowEnabled(); }

bool TakesInput(const CWnd &window) {
    const CString kind = GetClassName(window.m_hWnd);
    // A label counts only if it reports clicks, and a group box never does. A dialog is no target
    // itself, but CollectTargets still goes through its children.
    if (kind == "Static")
        return window.GetStyle() & SS_NOTIFY;
    if (kind == "Button")
        return (window.GetStyle() & BS_TYPEMASK) != BS_GROUPBOX;
    return kind != "Dialog" && !window.GetClientRect().IsRectEmpty();
}

struct CTarget {
    CWnd *control;
    UINT dialogId;
    std::string name; // the same whenever it is met
};

void CollectTargets(const CWnd &window, UINT dialogId, std::vector<CTarget> &targets) {
    if (const auto *dialog = dynamic_cast<const CDialog *>(&window))
        dialogId = dialog->GetTemplateId();
    // Counts hidden and disabled siblings too. Otherwise a control's name would change as its
    // neighbours come and go, and its count of uses would be lost.
    int position = 0;
    for (CWnd *child = window.GetTopWindow(); child; child = child->GetNextWindow(), ++position) {
        if (!IsUsable(child))
            continue;
        if (TakesInput(*child))
            targets.push_back({child, dialogId,
                               std::to_string(dialogId) + "/" + std::to_string(position) + " " +
                                   GetClassName(child->m_hWnd).GetString() + " " +
                                   std::to_string(child->GetDlgCtrlID())});
        CollectTargets(*child, dialogId, targets);
    }
}

// Falls from 32 for something unused to 22 after one use and 7 after ten, and never below 2, so
// nothing drops out entirely.
int WeighNovelty(int uses) { return 2 + 60 / (2 + uses); }

// Sub-menus hold many of a kind, above all the forms.
int WeighCommand(const CMenuLine &line) {
    // Multiplied by the novelty, an unused deep command weighs 200 * 32 = 6400, an unused form 32.
    // After ten uses the deep one is down to 1400.
    if (std::ranges::count(kDeepCommands, line.command))
        return 200;
    const bool isForm = line.command >= command::FirstDisplayedForm && line.command < command::FirstTutorial;
    return isForm ? 1 : line.positions.size() < 3 ? 50 : 15;
}

bool IsWayOut(const CWnd &control) {
    constexpr int kIds[] = {IDOK, IDCANCEL, IDYES, IDNO, ID_WIZNEXT, ID_WIZFINISH};
    return std::ranges::count(kIds, control.GetDlgCtrlID()) && GetClassName(control.m_hWnd) == "Button";
}

// Tells how deep a window lies in a chain of dialogs; a window without an owner gives 0.
int CountOwners(const CWnd &top) { return top.GetOwner() ? 1 + CountOwners(*top.GetOwner()) : 0; }

} // namespace

// --- The run

void CMonkey::Run(int steps) {
    m_lastStep = steps;
    std::signal(SIGPROF, OnHang);
    std::signal(SIGALRM, OnHang);
    const CValueScope<std::function<bool()>> waiting(WaitHook(), [this] { return TakeStep(), true; });
    QTimer busy;
    busy.callOnTimeout([this] { LookWhileBusy(); });
    busy.start(1);
    // Replaces the real exit, so that the program ending doesn't end the run, unless a test has
    // failed.
    System().exitProcess = [](int) { StopAtFailure(); };
    System().messageBox = [this](const CString &text, const CString &caption, UINT type) {
        NoteMessage(text, type);
        return ShowPlainMessageBox(text, caption, type);
    };
    // Each start is itself noted as a step, so the loop ends even if the program closes at once.
    while (m_step < m_lastStep)
        RunProgram();
}

void CMonkey::RunProgram() {
    Note("start");
    CKeldoApp application;
    const CValueScope running(m_application, &application);
    // The hook in place is copied into the lambda before it is replaced, since the new one must
    // pass the message on to it.
    const CValueScope noting(g_messageHost.show, [this, show = g_messageHost.show](const CAppMessage &message) {
        NoteMessage(message.text, message.type);
        return show(message);
    });
    g_commandLine = {};
    EXPECT_EQ(application.Start(0, nullptr), 0);
    StopAtFailure();
}

void CMonkey::NoteMessage(const CString &text, UINT type) {
    // The bits below hold the buttons: MB_ICONHAND | MB_YESNO is 0x14, and the mask leaves 0x10.
    constexpr UINT kIconMask = 0xF0;
    CString line = text.Left(160);
    line.Replace('\n', ' ');
    std::printf("       says: %s\n", line.GetString());
    // Keeps the whole text, not the shortened line, for Mend to search in a later step.
    m_complaint = text.View();
    EXPECT_NE(type & kIconMask, MB_ICONHAND) << "A stop box: " << text.GetString();
    // During a check any box but an information counts as a failure, even a question.
    EXPECT_FALSE(m_isChecking && (type & kIconMask) != MB_ICONINFORMATION) << "Saving and opening went wrong.";
    StopAtFailure();
}

void CMonkey::Note(const std::string &what) {
    // AnswerDesktop gives an empty text when it did nothing. That must not count as a step or wind
    // up the watchdog, or the timer would hide a hang.
    if (what.empty())
        return;
    // Flushed at once, because the abort after a hang need not write out what stdio still holds.
    std::printf("%6d %s\n", ++m_step, what.c_str());
    std::fflush(stdout);
    WindUpWatchdog();
    m_stepStart = std::clock();
}

// The desktop's dialogs have loops of their own, and long work never waits.
void CMonkey::LookWhileBusy() {
    constexpr std::clock_t kPatience = 5 * CLOCKS_PER_SEC;
    if (IsInForeignLoop())
        return Note(m_hands.AnswerDesktop());
    // std::clock counts processor time, so only work that keeps computing for 5 seconds gets an
    // Escape.
    if (std::clock() - m_stepStart < kPatience || !CWnd::GetActiveWindow())
        return;
    std::printf("       is impatient, so the steps from here on may differ in another run\n");
    // Leaves another 5 seconds before the next Escape. The watchdog isn't wound up here, so work
    // that takes no notice still ends as a hang.
    m_stepStart = std::clock();
    const CQueuedInput queued;
    Press(VK_ESCAPE);
}

void CMonkey::TakeStep() {
    EXPECT_LT(m_step, m_lastStep + kStepsToLeave) << "There is no way out.";
    EXPECT_LT(m_stepsWithoutWindow, kStepsToLeave) << "No window takes input.";
    StopAtFailure();
    m_playpen.Pass(m_dice.OneIn(400) ? 3'600'000 * m_dice.Below(100) : m_dice.Below(600));
    CWnd *frame = AfxGetMainWnd();
    // At rest means that the main window takes input, with no dialog, capture or check in the way.
    // Only then may a check start, so one never begins inside another.
    const bool isAtRest = IsUsable(frame) && GetModalOwner() == frame && !CWnd::GetCapture() && !m_isChecking;
    if (isAtRest)
        m_lastRest = m_step;
    if (isAtRest && !DesignModeOn && m_step >= m_nextCheck) {
        CheckDatabase();
    } else {
        const CQueuedInput queued;
        Note(Act());
    }
    // Does nothing by itself, but gives the message loop something to come round for after a step
    // that left no message.
    PostMessage({}, WM_NULL);
}

std::string CMonkey::Act() {
    if (std::string answer = m_hands.AnswerDesktop(); !answer.empty())
        return answer;
    // An open menu or list holds the capture and has to be dealt with before any other window is
    // chosen.
    const CWnd *capture = CWnd::GetCapture();
    if (const CString kind = capture ? GetClassName(capture->m_hWnd) : ""; kind == "Menu" || kind == "ComboList")
        return kind.GetString() + (": " + m_hands.UseOpenList(*capture));
    CWnd *top = ChooseWindow();
    // Counts only steps in a row; TakeStep fails the run when they reach 200.
    m_stepsWithoutWindow = top ? 0 : m_stepsWithoutWindow + 1;
    if (!top)
        return "wait";
    if (!IsUsable(CWnd::GetActiveWindow()))
        top->SetActiveWindow();
    // Read before the action, which may close the window.
    const std::string title = "\"" + std::string(top->GetWindowText().Left(40).View()) + "\" ";
    if (m_step >= m_lastStep)
        return title + Leave(*top);
    if (std::string mended = Mend(*top); !mended.empty())
        return title + mended;
    if (capture || m_dice.OneIn(25))
        return title + m_hands.PressAnyKey();
    if (m_dice.OneIn(150))
        return title + m_hands.UseFrameOf(*top);
    if (top == AfxGetMainWnd() && DesignModeOn && m_dice.OneIn(3))
        return title + m_hands.OpenWhatIsIn(*top->GetDescendantWindow(kFormWindow));
    if (top == AfxGetMainWnd() && m_dice.OneIn(DesignModeOn ? 3 : 2))
        return ChooseCommand(*top);
    return title + UseControl(*top);
}

// When a message has gone, the edit that it was about has the focus.
std::string CMonkey::Mend(const CWnd &top) {
    // While the message box is still up the complaint is kept for later, when the edit has the
    // focus again.
    if (m_complaint.empty() || dynamic_cast<const CMyMessageBoxDlg *>(&top))
        return {};
    // Taken out whether or not it is used, so that one complaint is answered at most once.
    const std::string complaint = std::exchange(m_complaint, {});
    CWnd *focus = CWnd::GetFocus();
    if (&top == AfxGetMainWnd() || !IsUsable(focus) || GetClassName(focus->m_hWnd) != "Edit" || m_dice.OneIn(6))
        return {};
    return "mend: " + m_hands.Mend(*focus, complaint);
}

std::string CMonkey::Leave(CWnd &top) {
    // Other windows and open captures have to go first, mostly by Escape; a control is tried one
    // time in three, as not everything yields to Escape.
    if (&top != AfxGetMainWnd() || CWnd::GetCapture())
        return m_dice.OneIn(3) ? UseControl(top) : (Press(VK_ESCAPE), "escape");
    if (DesignModeOn)
        return top.PostMessage(WM_COMMAND, command::DesignMode), "leave Design Mode";
    ExpectSoundDatabase(*m_application->GetMainDocument());
    // Without changes to save, closing has nothing to ask about.
    m_application->GetMainDocument()->SetModifiedFlag(FALSE);
    return top.PostMessage(WM_CLOSE), "close";
}

// --- Choosing

// Mostly the modal one; beside it may be a floating bar or a popup.
CWnd *CMonkey::ChooseWindow() {
    if (IsUsable(GetModalOwner()) && !m_dice.OneIn(5))
        return GetModalOwner();
    for (HWND window : GetTopLevelWindows())
        if (IsUsable(CWnd::FromHandle(window)) && GetClassName(window) != "ToolTip")
            return CWnd::FromHandle(window);
    return nullptr;
}

std::string CMonkey::ChooseCommand(CWnd &frame) {
    constexpr int kRecordMenu = 1;
    // In Design Mode the third menu gets 60 of 80 parts, otherwise 7 of 27.
    const int position = int(m_dice.PickByWeight({9, 6, DesignModeOn ? 60 : 7, 4, 1}));
    std::vector<CMenuLine> lines = ListMenuLines(frame, *frame.GetMenu()->GetSubMenu(position), position);
    if (position == kRecordMenu) // these have only their keys
        for (const UINT id : {command::PowerFind, command::FindAndReplace})
            lines.push_back({id, "by its key", {}, !DesignModeOn});
    std::vector<int> weights;
    // Looking up an enabled command also enters it in m_commands with 0 uses, which is how
    // PrintTally knows of commands that were offered but never chosen.
    for (const CMenuLine &line : lines)
        weights.push_back(line.isEnabled ? WeighCommand(line) * WeighNovelty(m_commands[line.command]) : 0);
    // PickByWeight would run past the end if all weights were 0. An empty list is caught here too.
    if (std::ranges::count(weights, 0) == std::ssize(weights))
        return "a menu that offers nothing";
    const CMenuLine &line = lines[m_dice.PickByWeight(weights)];
    ++m_commands[line.command];
    // Posted, not sent: a command that opens a dialog would otherwise not return until the dialog
    // had closed, and this step would not be noted before that.
    frame.PostMessage(WM_COMMAND, line.command);
    return "command " + std::to_string(line.command) + " " + line.path;
}

int CMonkey::Weigh(const CWnd &control, const std::string &name, bool isTired) {
    const CString kind = GetClassName(control.m_hWnd);
    const int id = control.GetDlgCtrlID(), novelty = WeighNovelty(m_uses[name]);
    // Buttons that close a dialog hardly count until it has become tiresome. Then going on in a
    // wizard weighs three times as much as the other ways out, so that its later pages are
    // reached.
    if (IsWayOut(control))
        return id == ID_WIZNEXT || id == ID_WIZFINISH ? (isTired ? 9000 : 20) : (isTired ? 3000 : 1);
    if (kind == "Button" && id == ID_HELP)
        return 1;
    if (kind == "TabControl")
        return 6 * int(control.SendMessage(TCM_GETITEMCOUNT));
    // Larger controls weigh more: 400 by 300 gives 120'000 / 20'000 = 6, so seven times the
    // novelty, and nine times is the most. One with children gets half, since the children are
    // targets as well.
    const CSize size = control.GetClientRect().Size();
    return control.GetTopWindow() ? novelty / 2 : novelty * (1 + std::min(size.cx * size.cy / 20'000, 8));
}

std::string CMonkey::UseControl(CWnd &top) {
    std::vector<CTarget> targets;
    CollectTargets(top, 0, targets);
    if (targets.empty())
        return m_hands.Use(top);
    // Dialogs open each other without end, so the deeper one lies, and the better it is known, the sooner it is left.
    int novelty = 0;
    for (const CTarget &target : targets)
        novelty += WeighNovelty(m_uses[target.name]);
    // Ten unused controls have a novelty of 320. With one owner that makes 320 / 5 / 2 + 5 = 37,
    // so a stay of 0 to 36 visits.
    const int stay = m_dice.Below(novelty / 5 / (1 + CountOwners(top)) + 5);
    // Only the stay drawn at the first visit is kept, and each visit takes one off. More than 120
    // steps since the main window was last at rest tire as well, however new the dialog.
    const bool isTired =
        --m_stays.try_emplace(top.m_hWnd, stay).first->second < 0 || m_step > m_lastRest + kLongestTrip;
    std::vector<int> weights;
    for (const CTarget &target : targets) {
        m_dialogs.insert(target.dialogId);
        // A tab control without tabs would weigh 0; with at least 1 each, PickByWeight always has
        // something to find.
        weights.push_back(std::max(1, Weigh(*target.control, target.name, isTired)));
    }
    const CTarget &target = targets[m_dice.PickByWeight(weights)];
    ++m_uses[target.name];
    const std::string name = target.name + " \"" + target.control->GetWindowText().Left(30).GetString() + "\": ";
    return name + m_hands.Use(*target.control);
}

// --- Checking

// An empty database soon makes room for a new one, which may have a herd again.
void CMonkey::CheckDatabase() {
    Note("check the database");
    m_nextCheck = m_step + kStepsBetweenChecks;
    // Makes NoteMessage stricter and keeps TakeStep from starting another check while this one
    // runs.
    const CValueScope checking(m_isChecking, true);
    m_playpen.WriteFiles();
    CMainDoc &document = *m_application->GetMainDocument();
    ExpectSoundDatabase(document);
    // Taken before saving, to be compared with what comes back from the file.
    const std::string records = DescribeRecords(document);
    const CString path = (m_playpen.GetDocuments() / (m_dice.OneIn(2) ? "one.sdg" : "two.sdg")).c_str();
    ASSERT_TRUE(document.DoSave(path, FALSE));
    // Otherwise opening the file could ask whether to save the changes first.
    document.SetModifiedFlag(FALSE);
    ASSERT_TRUE(m_application->GetDocTemplate()->OpenDocumentFile(path));
    ExpectSoundDatabase(document);
    EXPECT_EQ(DescribeRecords(document), records);
    if (document.m_animals.GetRecordCount() == 0 && m_dice.OneIn(2))
        AfxGetMainWnd()->PostMessage(WM_COMMAND, ID_FILE_NEW);
}

// Lists the commands that were enabled but never chosen and the dialogs never met, to show what
// the run missed. The casts to void give both branches of each choice the same type.
void CMonkey::PrintTally() const {
    std::string commands, dialogs;
    int chosen = 0, reached = 0;
    for (const auto &[id, uses] : m_commands)
        uses > 0 ? void(++chosen) : void(commands += " " + std::to_string(id));
    for (UINT id : ListDialogSources())
        m_dialogs.contains(id) ? void(++reached) : void(dialogs += " " + std::to_string(id));
    std::printf("%d steps reached %d commands and %d dialogs.\nOther commands:%s\nOther dialogs:%s\n", m_step, chosen,
                reached, commands.c_str(), dialogs.c_str());
}
