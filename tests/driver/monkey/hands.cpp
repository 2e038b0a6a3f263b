/*
 * Carries out single random actions on a window, or on one of Qt's own dialogs, and returns a
 * short text for the log. Use picks an action that suits the window class or falls back on the
 * mouse or a key. For an edit, Fill or Mend decides on a text and Write enters it. The choices
 * come from the shared dice, so adding or reordering a throw changes the steps that a seed leads
 * to. The first text met in an edit is remembered as a value to go back to.
 */
#include "tests/driver/monkey/hands.h"

#include "platform/window/desktop/desktop.h"
#include "tests/driver/driver.h"

#include <QAbstractItemView>
#include <QApplication>
#include <QColorDialog>
#include <QFileDialog>
#include <QLineEdit>
#include <QMenu>

#include <algorithm>
#include <regex>

namespace fs = std::filesystem;

namespace {

// Down stands here three times, so it comes in 3 of 10 picks and outweighs Up on the way through a
// list.
constexpr int kMovingKeys[] = {VK_DOWN, VK_DOWN, VK_DOWN, VK_UP, VK_LEFT, VK_RIGHT, VK_HOME, VK_END, VK_NEXT, VK_PRIOR};
constexpr int kOtherKeys[] = {VK_TAB, VK_RETURN, VK_ESCAPE, VK_SPACE, VK_DELETE,   VK_BACK,     VK_INSERT, VK_F1,
                              VK_F2,  VK_F4,     VK_F10,    VK_ADD,   VK_SUBTRACT, VK_MULTIPLY, VK_MENU};
constexpr int kModifiers[] = {VK_SHIFT, VK_CONTROL, VK_MENU};

constexpr const char *kNames[] = {"Rex", "Max", "Bess", "Lee", "Windermoor", "W", "a", "e", "Pug", "Ch", "O'Zo\xEB"};
constexpr const char *kNumbers[] = {"0", "1", "2", "3", "4", "5", "8", "10", "12", "25", "50", "100", "0.5", "2.5"};
constexpr const char *kDates[] = {"05/11/2001", "1998", "3/2010", "29/02/2020", "31/12/9999", "12:30"};
// Twenty nines don't fit into 64 bits, "%s%n%d" would upset a printf that took it as its format,
// and several brackets are never closed.
constexpr const char *kOddTexts[] = {"",
                                     " ",
                                     "-1",
                                     "255",
                                     "32767",
                                     "65536",
                                     "2147483647",
                                     "99999999999999999999",
                                     "1e308",
                                     "0.0001",
                                     "%s%n%d",
                                     "~Animal~",
                                     "~",
                                     "<Name>",
                                     "<Father.Name><Inbreeding>",
                                     "<b><if",
                                     "[Name] {x} |;,=",
                                     "\"a\\",
                                     "&&&",
                                     "*?",
                                     "..",
                                     "a/b.c",
                                     "\x80\xFF\xA0",
                                     "jo@example.org",
                                     "one\ntwo"};

std::string Describe(POINT at) { return std::to_string(at.x) + "," + std::to_string(at.y); }

// Looks only at the characters: "-1" and "0.5" pass and so would "1-2", but "12:30" and
// "05/11/2001" don't.
bool IsNumber(const std::string &text) {
    return !text.empty() && text.find_first_not_of("0123456789.-") == std::string::npos;
}

// The patterns stand in the last brackets.
bool IsOffered(const QFileDialog &dialog, const fs::path &file) {
    // Only the first filter counts. "Texts (*.txt *.csv)" leaves "*.txt *.csv", which is split at
    // the space; without a bracket lastIndexOf gives -1, and the whole filter is taken as
    // patterns.
    const QString filter = dialog.nameFilters().value(0);
    const QString patterns = filter.mid(filter.lastIndexOf('(') + 1).remove(')');
    return QDir::match(patterns.split(' '), file.filename().c_str());
}

} // namespace

// Nine times in ten a button, an edit or a tab control gets the action made for it. Otherwise, and
// for other classes, three uses in four go to the mouse and the rest to a key.
std::string CHands::Use(CWnd &control) {
    const CString kind = GetClassName(control.m_hWnd);
    const bool isUsual = !m_dice.OneIn(10);
    if (isUsual && kind == "Button")
        return Click(control, control.GetClientRect().CenterPoint()), "click";
    if (isUsual && kind == "Edit")
        return Fill(control);
    if (isUsual && kind == "TabControl")
        return ChooseTab(control);
    if (!m_dice.OneIn(4))
        return UseMouse(control);
    control.SetFocus();
    return PressAnyKey();
}

// Lists have their rows at the top and their ticks at the left.
CPoint CHands::PickPoint(const CWnd &window) {
    const CRect rect = window.GetClientRect();
    // At least one x in four falls within the left 40 pixels and one y in three within the top 60.
    // An empty window gives 0, as Below does for a count of 0.
    const int x = m_dice.Below(m_dice.OneIn(4) ? std::min(rect.Width(), 40) : rect.Width());
    return {x, m_dice.Below(m_dice.OneIn(3) ? std::min(rect.Height(), 60) : rect.Height())};
}

std::string CHands::UseMouse(const CWnd &window) {
    const CPoint at = PickPoint(window);
    // The weights add up to 24, so a plain click comes in 10 of 24 cases. Their order must match
    // the case numbers, and the eighth goes to default.
    switch (m_dice.PickByWeight({10, 4, 4, 2, 1, 1, 1, 1})) {
    case 0:
        return Click(window, at), "click " + Describe(at);
    case 1:
        return DoubleClick(window, at), "double click " + Describe(at);
    case 2:
        return RightClick(window, at), "right click " + Describe(at);
    case 3: {
        // One drag in four ends 200 higher, which is often above the window.
        const CPoint to = PickPoint(window) + CPoint(0, m_dice.OneIn(4) ? -200 : 0);
        return Drag(window, at, to), "drag " + Describe(at) + " to " + Describe(to);
    }
    case 4:
        return Click(window, at, {m_dice.Pick(kModifiers)}), "click with a key " + Describe(at);
    case 5:
        // Gives -4 to 2 notches, so the wheel turns down more often than up.
        return TurnWheel(window, at, (m_dice.Below(7) - 4) * WHEEL_DELTA), "wheel";
    case 6:
        return Click(window, {window.GetClientRect().right + 8, at.y}), "click at the scroll bar";
    default:
        return MoveMouse(window, at), "point at " + Describe(at);
    }
}

std::string CHands::OpenWhatIsIn(const CWnd &window) {
    const CRect rect = window.GetClientRect();
    // Braces evaluate from left to right, so x has its throw before y. Parentheses would leave the
    // order to the compiler, and a seed could then lead to different steps.
    const CPoint at{m_dice.Below(rect.Width()), m_dice.Below(rect.Height())};
    return DoubleClick(window, at), "double click " + Describe(at);
}

std::string CHands::ChooseTab(const CWnd &tabs) {
    const int index = m_dice.Below(int(tabs.SendMessage(TCM_GETITEMCOUNT)));
    CRect rect;
    tabs.SendMessage(TCM_GETITEMRECT, index, LPARAM(&rect));
    Click(tabs, rect.CenterPoint());
    return "tab " + std::to_string(index);
}

std::string CHands::UseOpenList(const CWnd &popup) {
    if (m_dice.OneIn(6))
        return PressAnyKey();
    const CRect rect = popup.GetClientRect();
    const CPoint at(rect.Width() / 2, m_dice.Below(rect.Height()));
    // Turning the wheel first, by 0 to 11 notches, can bring another row under the same point.
    if (m_dice.OneIn(3))
        TurnWheel(popup, at, -m_dice.Below(12) * WHEEL_DELTA);
    Click(popup, at);
    return "choose at " + Describe(at);
}

std::string CHands::UseFrameOf(CWnd &top) {
    // A window without a sizing frame can only be closed here; one with it is closed once in eight
    // times.
    if (!(top.GetStyle() & WS_THICKFRAME) || m_dice.OneIn(8))
        return top.PostMessage(WM_SYSCOMMAND, SC_CLOSE), "close";
    // Mostly gives 450 to 849 by 450 to 699; once in eight times 1 to 400 by 1 to 250, where a
    // layout has hardly any room.
    const int least = m_dice.OneIn(8) ? 1 : 450;
    const CPoint size{least + m_dice.Below(400), least + m_dice.Below(250)};
    top.SetWindowPos(nullptr, 0, 0, size.x, size.y, SWP_NOMOVE | SWP_NOZORDER);
    return "size " + Describe(size);
}

std::string CHands::PressAnyKey() {
    const std::size_t kind = m_dice.PickByWeight({3, 2, 2});
    const int key = kind == 0 ? m_dice.Pick(kMovingKeys) : kind == 1 ? m_dice.Pick(kOtherKeys) : 'A' + m_dice.Below(26);
    // A letter gets a modifier half the time, since that is how shortcuts are reached; other keys
    // get one in six times.
    const int modifier = m_dice.OneIn(kind == 2 ? 2 : 6) ? m_dice.Pick(kModifiers) : 0;
    modifier ? Press({modifier, key}) : Press(key);
    return "key " + std::to_string(key) + (modifier ? " with " + std::to_string(modifier) : "");
}

// --- Texts

std::string CHands::MakeUpText(const std::string &present) {
    // Four times in five a number is followed by a number and an absolute path by a file of the
    // playpen. Other texts, and the fifth time, go on to the mixed choice below.
    if (!m_dice.OneIn(5)) {
        if (IsNumber(present))
            return m_dice.Pick(kNumbers);
        if (present.starts_with('/'))
            return m_dice.Pick(m_playpen.ListFiles());
    }
    switch (m_dice.PickByWeight({8, 3, 3, 2, 5, 1, 1})) {
    case 0:
        return m_dice.Pick(kNames);
    case 1: {
        const std::string name = m_dice.Pick(kNames);
        return name + " " + std::to_string(m_dice.Below(100));
    }
    case 2:
        return m_dice.Pick(kNumbers);
    case 3:
        return m_dice.Pick(kDates);
    case 4:
        return m_dice.Pick(kOddTexts);
    case 5:
        return m_dice.Pick(m_playpen.ListFiles()).filename();
    default:
        return std::string(m_dice.Below(300), 'W');
    }
}

std::string CHands::Fill(CWnd &edit) {
    const std::string present(edit.GetWindowText().View());
    // try_emplace stores the text only at the first visit. MakeUpText is given that one and not
    // the present text, so an edit that began with "12" still mostly gets numbers after "Rex" was
    // typed into it.
    const std::string &first = m_firstTexts.try_emplace(edit.m_hWnd, present).first->second;
    return Write(edit, present != first && m_dice.OneIn(2) ? first : MakeUpText(first));
}

std::string CHands::Mend(CWnd &edit, const std::string &complaint) {
    // The tests run from the narrow to the broad and the first match wins: a complaint that names
    // both a folder and a file is answered with the folder.
    const auto says = [&](const char *words) { return std::regex_search(complaint, std::regex(words)); };
    if (says("[Ff]older"))
        return Write(edit, m_playpen.GetDocuments());
    // The window next to the edit is taken for its browse button. If there is none to be seen, the
    // later tests still apply.
    const CWnd *browse = edit.GetNextWindow();
    if (says("[Ff]ile") && browse && browse->IsWindowVisible())
        return Click(*browse, browse->GetClientRect().CenterPoint()), "browse";
    if (says("[Dd]ate|[Mm]onth|Year"))
        return Write(edit, m_dice.Pick(kDates));
    const std::string &first = m_firstTexts[edit.m_hWnd];
    if (says("number|amount|measurement|percentage|value"))
        return Write(edit, first.empty() ? m_dice.Pick(kNumbers) : first);
    // The number, up to 999, makes a clash with a name already in use unlikely.
    return Write(edit, first.empty() || m_dice.OneIn(3) ? "Rex " + std::to_string(m_dice.Below(1000)) : first);
}

// Typing a long text key by key would cost more than it finds.
std::string CHands::Write(CWnd &edit, const std::string &text) {
    constexpr std::size_t kLongestTyped = 12;
    edit.SetFocus();
    // Without selecting everything first, once in twelve times, the text goes in at the caret and
    // joins what is there.
    if (!m_dice.OneIn(12))
        Press({VK_CONTROL, 'A'});
    if (text.empty())
        Press(VK_BACK);
    else if (text.size() <= kLongestTyped)
        Type(CString(text));
    else
        SetClipboardText(CString(text)), Press({VK_CONTROL, 'V'});
    return "type \"" + text.substr(0, 70) + '"';
}

// --- The desktop's own windows

std::string CHands::AnswerDesktop() {
    // Asked for before the dialog, because a popup can be open on top of a modal one.
    if (auto *menu = qobject_cast<QMenu *>(QApplication::activePopupWidget())) {
        // For an empty menu value(0) gives null, hence the test. The menu is closed even when
        // nothing was triggered, or it would stay in the way of the next step.
        QAction *action = menu->actions().value(m_dice.Below(int(menu->actions().size())));
        if (action && action->isEnabled())
            action->trigger();
        return menu->close(), "menu of an edit";
    }
    auto *dialog = qobject_cast<QDialog *>(QApplication::activeModalWidget());
    // The empty text tells the caller that there was nothing to answer, so that it goes on to the
    // program's own windows.
    if (!dialog)
        return {};
    if (m_dice.OneIn(8))
        return dialog->reject(), "cancel the desktop's dialog";
    if (auto *files = qobject_cast<QFileDialog *>(dialog))
        return AnswerFileDialog(*files);
    if (auto *colours = qobject_cast<QColorDialog *>(dialog))
        colours->setCurrentColor(QRgb(m_dice.Below(1 << 24)));
    return dialog->accept(), "colour";
}

// Mostly a file of the kind that is asked for.
std::string CHands::AnswerFileDialog(QFileDialog &dialog) {
    std::vector<fs::path> files = m_playpen.ListFiles();
    const auto isOther = [&](const fs::path &file) { return !IsOffered(dialog, file); };
    // If no file fits, the list stays whole: erasing them all would leave Pick with nothing to
    // pick from.
    if (!m_dice.OneIn(10) && !std::ranges::all_of(files, isOther))
        std::erase_if(files, isOther);
    fs::path path = m_dice.Pick(files);
    // A dialog for folders gets the documents folder. Saving uses only saved0 to saved2 four times
    // in five, so existing files are soon written over.
    if (dialog.fileMode() == QFileDialog::Directory)
        path = m_playpen.GetDocuments();
    else if (dialog.acceptMode() == QFileDialog::AcceptSave && !m_dice.OneIn(5))
        path = m_playpen.GetDocuments() / ("saved" + std::to_string(m_dice.Below(3)));
    // Has to come before the name is set, since a selected row can put its own name into the edit.
    for (QAbstractItemView *view : dialog.findChildren<QAbstractItemView *>())
        view->clearSelection(); // which a thread of Qt makes in its own time
    dialog.findChild<QLineEdit *>("fileNameEdit")->setText(path.c_str());
    dialog.QDialog::accept(); // without Qt's own questions
    return "file " + path.filename().string();
}
