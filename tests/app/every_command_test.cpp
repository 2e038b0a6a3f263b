// Every command that a person can reach is given, every page of what opens is shown, and all is cancelled.

#include "core/program/commands.h"
#include "tests/app/form_view_fixture.h"

#include "platform/window/dialogs/property_sheet.h"
#include "tests/driver/desktop_dialogs.h"
#include "tests/driver/dialog_faults.h"
#include "tests/driver/menu_lines.h"
#include "tests/support/verify_database.h"
#include "ui/framework/windows/shell_links.h"

#include <regex>
#include <set>

namespace {

// One state of the program in which all commands are tried. The name becomes part of the name of
// the test, so it may hold only letters and digits.
struct CSituation {
    const char *name;
    bool hasHerd, isDesigning;
};
void PrintTo(const CSituation &situation, std::ostream *out) { *out << situation.name; }

void ExpectNoPlaceholder(const std::string &text) {
    static const std::regex placeholder("~\\w+~");
    // The quick search for a tilde spares most texts the slower regular expression.
    EXPECT_FALSE(text.find('~') != text.npos && std::regex_search(text, placeholder)) << text;
}

void ExpectNoPlaceholders(const CWnd &window) {
    // A hidden window is skipped together with its children.
    if (!window.IsWindowVisible())
        return;
    ExpectNoPlaceholder(window.GetWindowText().GetString());
    for (const CWnd *child = window.GetTopWindow(); child; child = child->GetNextWindow())
        ExpectNoPlaceholders(*child);
}

bool CanBeClicked(const CWnd &dialog, int id) {
    const CWnd *button = dialog.GetDlgItem(id);
    return button && button->IsWindowVisible() && button->IsWindowEnabled();
}

// Gives commands one after the other and answers whatever they open. InSituation prepares the
// program and hooks Answer into the waiting of modal loops, Try gives one command and checks that
// the records are unchanged, and Restore brings back the starting point for the next one.
class EveryCommand : public CFormViewTest, public testing::WithParamInterface<CSituation> {
protected:
    EveryCommand() {
        // Links and files count as opened, but no other program is started.
        System().openWithProgram = System().openLink = [](const CString &) { return TRUE; };
    }

    void InSituation(const std::function<void()> &walk) {
        const auto use = [&](CMainFrame &frame, CRecordListView &list) {
            m_frame = &frame, m_list = &list;
            m_pane = static_cast<CDocumentFormPane *>(list.GetFormPaneWindow());
            m_view = static_cast<CDocFormView *>(m_pane->GetFormView());
            m_index = list.GetCurrentIndex()->m_name, m_dog = list.GetCurrentRecordNo();
            // Saved before the walk, so that Restore can open the same database again from its
            // path.
            Save();
            m_records = DescribeRecords(Document());
            const auto desktop = CancelDesktopDialogs();
            // A modal loop calls this when it has nothing to do. The empty message wakes the loop,
            // so that it looks again at what the answer has changed.
            const CValueScope waiting(WhileWaiting(), [this] { return Answer(), PostMessage({}, WM_NULL), true; });
            Restore();
            walk();
            // Design mode has to be left before the database is checked, since the last Restore
            // may have switched it on.
            SetDesignMode(false);
            ExpectSoundDatabase(Document());
        };
        Run(use, {}, {[] { Press(GetParam().hasHerd ? VK_RETURN : VK_ESCAPE); }});
    }

    void Try(const std::string &name, const std::function<void()> &give) {
        SCOPED_TRACE(name);
        ExpectNoPlaceholder(name);
        // The limit on answers holds for each command, not for the whole walk.
        m_answers = 0;
        give();
        Settle();
        // A disabled main window means that something is still open in front of it. The failure
        // that Answer adds when it gives up also ends this loop.
        while (!m_frame->IsWindowEnabled() && !HasFailure()) // what has no loop of its own
            Answer();
        ExpectNoPlaceholders(*m_frame);
        // Some commands open another database, and its records cannot be compared with those noted
        // at the start.
        if (Document().GetPathName() == m_path) {
            // A search for relatives asks nothing, and its result is kept.
            EXPECT_TRUE(!Document().IsModified() || name.find("Associated Records") != name.npos);
            EXPECT_EQ(DescribeRecords(Document()), m_records);
        }
        Restore();
    }

    // Each line of the menu that this opens, if it opens one; how many there are.
    std::size_t TryMenu(const std::string &name, const std::function<void()> &open) {
        std::vector<CMenuLine> lines;
        // The first opening only lists the lines. Answer takes this function away before it runs
        // it, and so closes the menu with Escape when it is asked again.
        m_inMenu = [&] { lines = ListOpenMenuLines(); };
        Try(name, open);
        std::string all;
        for (const CMenuLine &line : lines)
            all += line.path;
        // The joined paths identify a menu. One that has been walked before counts as 0 lines and
        // is not tried again.
        if (!m_menus.insert(all).second)
            return 0;
        for (const CMenuLine &line : lines) {
            // Choosing a line closes the menu, so it is opened anew for each of them.
            m_inMenu = [&] { ChooseInOpenMenu(line); };
            if (line.isEnabled && !IsForm(line.command))
                Try(name + ": " + line.path, open);
        }
        m_inMenu = {};
        return lines.size();
    }

    static bool IsForm(UINT id) { return id >= command::FirstDisplayedForm && id < command::FirstTutorial; }

    bool m_takesPictures = false; // for tools/dialog_sheets

private:
    void Restore() {
        if (Document().GetPathName() != m_path || Document().IsModified()) {
            // Design mode is ended and the flag cleared first, so that opening the file brings no
            // question about changes.
            SetDesignMode(false);
            Document().SetModifiedFlag(FALSE);
            AfxGetApp()->GetDocTemplate()->OpenDocumentFile(m_path);
            Settle();
        }
        if (GetParam().hasHerd && !DesignModeOn)
            m_list->GoToRecord(&m_index, m_dog);
        SetDesignMode(GetParam().isDesigning);
        // Lets menus and toolbar catch up with the restored state before the next command.
        AfxGetApp()->OnIdle(0);
    }

    void SetDesignMode(bool isOn) {
        // The command toggles, so it is sent only when the state is not yet the wanted one.
        if (DesignModeOn != isOn)
            Send(command::DesignMode);
        EXPECT_EQ(DesignModeOn, isOn);
    }

    void Answer() {
        constexpr int kMostAnswers = 50;
        // The 51st answer to one command reports a failure and quits, so that a dialog which
        // cannot be left does not hang the test.
        if (++m_answers > kMostAnswers) {
            ADD_FAILURE() << "There is no way out of " << GetModalOwner()->GetWindowText().GetString();
            return PostQuitMessage(0);
        }
        if (IsMenuOpen())
            return m_inMenu ? std::exchange(m_inMenu, {})() : Press(VK_ESCAPE);
        CWnd &top = *GetModalOwner();
        if (const auto *dialog = dynamic_cast<CDialog *>(&top))
            LookAt(*dialog);
        if (auto *sheet = dynamic_cast<CPropertySheet *>(&top); sheet && ShowNextPage(*sheet))
            return;
        // A question with Yes and No but without Cancel does not react to Escape.
        if (CanBeClicked(top, IDNO) && !CanBeClicked(top, IDCANCEL))
            return Click(top, IDNO);
        Press(VK_ESCAPE);
    }

    void LookAt(const CDialog &dialog) {
        ExpectNoPlaceholders(dialog);
        for (const std::string &fault : ListDialogFaults(dialog))
            if (!fault.ends_with("&Name:, &Neuter")) // the values of a field go by their first letters
                ADD_FAILURE() << dialog.GetWindowText().GetString() << ", " << fault;
        for (const std::string &fault : ListNamelessControls(dialog))
            ADD_FAILURE() << dialog.GetWindowText().GetString() << ", " << fault;
        const auto *sheet = dynamic_cast<const CPropertySheet *>(&dialog);
        // A sheet is known by its active page, so each page gets its own picture, and only the
        // first time it is seen.
        const UINT id = (sheet ? *sheet->GetActivePage() : dialog).GetTemplateId();
        if (m_takesPictures && m_pictured.insert(id).second)
            SavePicture(dialog, ("opened_" + std::to_string(id)).c_str());
    }

    // A page may refuse to be left, so each is asked for only once.
    bool ShowNextPage(CPropertySheet &sheet) {
        // Counts the requests for each window, starting at 0. A sheet of three pages gets 0, 1 and
        // 2; the fourth call returns false, and Answer goes on to close it. The page shown here is
        // examined at the next answer.
        const int page = m_pagesShown[sheet.m_hWnd]++;
        if (page >= sheet.GetPageCount())
            return false;
        if (!sheet.IsWizard())
            return sheet.SetActivePage(page), true;
        // A wizard that offers no Next is at its end.
        if (!CanBeClicked(sheet, ID_WIZNEXT))
            return false;
        FillIn(*sheet.GetActivePage());
        Click(sheet, ID_WIZNEXT);
        return true;
    }

    // The least that a wizard wants before it goes on: a name, or a field.
    static void FillIn(const CWnd &page) {
        constexpr int kAddField = 39820, kAnyValue = 39457;
        // Without a button for fields the page wants a name, which goes to the control that has
        // the focus.
        if (!CanBeClicked(page, kAddField))
            return Type("Rex");
        // For as long as this click lasts, the dialog it opens is confirmed. The usual Answer
        // would cancel it, and the wizard would still lack its field.
        const CValueScope waiting(WhileWaiting(), [] {
            if (CanBeClicked(*GetModalOwner(), kAnyValue))
                Click(*GetModalOwner(), kAnyValue);
            return Click(*GetModalOwner(), IDOK), PostMessage({}, WM_NULL), true;
        });
        Click(page, kAddField);
    }

    std::string m_records;
    CString m_index;
    int m_dog = kNoRecord;
    std::function<void()> m_inMenu;
    std::set<std::string> m_menus;
    std::map<HWND, int> m_pagesShown;
    std::set<UINT> m_pictured;
    int m_answers = 0;
};

TEST_P(EveryCommand, OfTheMainMenu) {
    m_takesPictures = GetParam().hasHerd;
    InSituation([&] {
        const std::vector<CMenuLine> lines = ListMenuLines(*m_frame, *m_frame->GetMenu());
        // Guards against a walk that passes because it found hardly any commands.
        EXPECT_GT(lines.size(), 100u);
        for (const CMenuLine &line : lines) {
            ExpectNoPlaceholder(line.path);
            CString prompt;
            prompt.LoadString(line.command);
            ExpectNoPlaceholder(prompt.GetString());
            // Exit would end the program in the middle of the walk.
            if (!line.isEnabled || line.command == ID_APP_EXIT)
                continue;
            CCmdHandlerInfo handler;
            // With a place for the handler given, the call only looks for it and does not run the
            // command.
            EXPECT_TRUE(m_frame->OnCmdMsg(line.command, CN_COMMAND, nullptr, &handler)) << line.path;
            Try(line.path, [&] { Send(line.command); });
        }
    });
}

TEST_P(EveryCommand, OfKeysAndToolbar) {
    InSituation([&] {
        for (const CAccelerator &key : *FindAcceleratorSource(103))
            Try("key of " + std::to_string(key.id), [&] {
                // The keys have to arrive at the list, wherever the last command left the focus.
                m_list->FocusList();
                const int modifier = key.control ? VK_CONTROL : key.alt ? VK_MENU : 0;
                key.shift  ? Press({modifier, VK_SHIFT, key.key})
                : modifier ? Press({modifier, key.key})
                           : Press(key.key);
            });
        const CToolBar &bar = m_frame->GetToolBar();
        EXPECT_GT(bar.GetButtonCount(), 5);
        for (int i = 0; i < bar.GetButtonCount(); ++i) {
            const CRect rect = bar.GetItemRect(i);
            const std::string name = "button " + std::to_string(bar.GetButton(i)->id);
            Try(name, [&] { Click(bar, rect.CenterPoint()); });
            // The arrow lies at the right edge, so a click 3 pixels inside it opens the menu,
            // while the centre gives the command itself.
            if (bar.GetButton(i)->style & TBSTYLE_DROPDOWN)
                TryMenu(name, [&] { Click(bar, {rect.right - 3, rect.CenterPoint().y}); });
        }
    });
}

// Whatever lies under a grid of points: rows, headings, boxes, ancestors and the room between them.
TEST_P(EveryCommand, OfContextMenus) {
    InSituation([&] {
        std::size_t lines = 0;
        const CRect area = m_frame->GetClientRect();
        for (CPoint at(0, 10); at.y < area.bottom; at.y += 22)
            for (at.x = 40 + at.y % 50; at.x < area.right; at.x += 190)
                lines += TryMenu("at " + std::to_string(at.x) + "," + std::to_string(at.y),
                                 [&] { RightClick(*m_frame, at); });
        // At least one point must have opened a menu, or the walk would have shown nothing.
        EXPECT_GT(lines, 0u);
    });
}

// Without a dog there is no form to design.
INSTANTIATE_TEST_SUITE_P(, EveryCommand,
                         testing::Values(CSituation{"Herd", true, false}, CSituation{"HerdInDesignMode", true, true},
                                         CSituation{"Empty", false, false}),
                         testing::PrintToStringParamName());

} // namespace
