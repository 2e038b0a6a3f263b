/*
 * Checks how a form asks its questions before printing: the flow of controls, one page as a
 * dialog, several as a sheet, and none for the screen. The test boxes put label and edit box pairs
 * on a page and record each call with its flags, so a test can compare both the answers and the
 * order in which boxes were asked. Scripted steps type into the modal window and close it while
 * the prompting call is still running; without them that call would wait.
 */
#include "tests/forms/sample_forms.h"

#include "forms/prompts/dynamic_layout.h"
#include "forms/prompts/flow_layout.h"
#include "platform/window/controls/button.h"
#include "platform/window/dialogs/data_exchange.h"
#include "tests/driver/driver.h"
#include "tests/records/kennel.h"
#include "ui/framework/commands/command_object.h"
#include "ui/framework/dialogs/my_dialog.h"
#include "ui/framework/dialogs/my_property_sheet.h"
#include "ui/framework/windows/window_functions.h"

namespace {

TEST(FlowLayout, FillsLinesThenColumns) {
    CFlowLayout flow({6, 3, 6, 3}, {6, 3});
    EXPECT_EQ(flow.Place({100, 20}, false, false, false), CPoint(6, 3));
    // The arguments after the size ask for a new line, a new column and a separator. This item
    // follows the first at 6 + 100 + 6 = 112.
    EXPECT_EQ(flow.Place({50, 30}, false, false, false), CPoint(112, 3));
    // The new line starts below the tallest item of the one before: 3 + 30 + 3 = 36.
    EXPECT_EQ(flow.Place({80, 10}, true, false, false), CPoint(6, 36));
    // The first column reaches to 162. A gap of 6 puts the separator at 168, and the new column
    // starts at 176, back at the top margin.
    EXPECT_EQ(flow.Place({40, 40}, false, true, true), CPoint(176, 3));
    EXPECT_EQ(flow.GetVerticalSeparators(), std::vector{168});
    // The width is 176 + 40 + 6. The height comes from the first column, which reaches lower than
    // the second: 36 + 10 + 3 = 49.
    EXPECT_EQ(flow.Extent(), CSize(222, 49));
}

// A label and an edit box.
class CQuestion : public CPromptItem {
public:
    CQuestion(const char *label, DWORD flags) : m_label(label) { m_flags = flags, m_text = "Judge"; }

    BOOL CreateControls(CDynamicLayout &layout) override {
        // The label has to be made before the edit box, since the data exchange finds the edit box
        // as the second control.
        CWnd *label = layout.CreateControl(*this, CDynamicLayout::kStatic, m_label);
        CWnd *edit = layout.CreateControl(*this, CDynamicLayout::kEdit);
        label->MoveWindow(0, 3, 44, 14);
        // The label width is set in passing: the edit box starts at 48, four units past the
        // label's end.
        edit->MoveWindow(m_labelWidth = 48, 0, 90, 20);
        return TRUE;
    }
    void DoDataExchange(CDataExchange *exchange) override {
        DDX_Text(exchange, CWnd::FromHandle(m_controls[1])->GetDlgCtrlID(), m_answer);
    }

    const CString m_label;
    CString m_answer;
};

// Asks on a page of its own, or on the one that all share, and notes how it is called.
class CAskingBox : public CStaticTextBox {
public:
    CAskingBox(const char *name, UINT page, CString &calls) : m_page(page), m_calls(calls) { m_settings.SetName(name); }

    BOOL HasOwnPromptPage() const override { return m_page == CBoxPrompt::kOwnPage; }
    BOOL HasOtherRecordsPrompt() const override { return m_page == CBoxPrompt::kSharedPage; }
    // Records the name and the flags in hexadecimal at every call, but adds questions only when
    // there is a builder and the flags include this box's kind of page.
    BOOL CreatePromptControls(const CBoxPrompt &prompt) override {
        CString call;
        call.Format("%s%X ", GetName().GetString(), prompt.flags);
        m_calls += call;
        // The builder owns the items; the box keeps plain pointers until the answers are read.
        if (prompt.builder && prompt.flags & m_page)
            for (const auto &[label, flags] : m_questions)
                m_items.push_back(&prompt.builder->AddItem(std::make_unique<CQuestion>(label, flags)));
        return TRUE;
    }
    BOOL ReadPromptControls(const CBoxPrompt &) override {
        // Taking the list out leaves it empty, so a second prompt starts afresh and no pointer to
        // an item is kept after its answer is read.
        for (const CQuestion *item : std::exchange(m_items, {}))
            m_answers += item->m_answer + ";";
        return TRUE;
    }

    std::vector<std::pair<const char *, DWORD>> m_questions = {{"Show:", 0}};
    CString m_answers;

private:
    const UINT m_page;
    // All boxes of a test write to the same string, which therefore shows their order.
    CString &m_calls;
    std::vector<CQuestion *> m_items;
};

class FormPrompts : public CKennelTest {
protected:
    FormPrompts() {
        RegisterWindowClass("Printing", {});
        m_parent.CreateEx(0, "Printing", "", WS_POPUP | WS_VISIBLE, CRect(0, 0, 600, 400), nullptr, 0);
    }
    ~FormPrompts() override { m_parent.DestroyWindow(); }

    CAskingBox &Add(const char *name, UINT page) {
        // The cast holds because the number just returned by adding the box finds that very box.
        return static_cast<CAskingBox &>(
            *m_form.FindBoxByNumber(m_form.AddBox(std::make_unique<CAskingBox>(name, page, m_calls))));
    }
    BOOL Prompt(std::initializer_list<CSteps::Step> steps) {
        // The steps have to be in place before the call, which returns only when one of them has
        // closed the window.
        const CSteps running(steps);
        return m_form.PromptForPrinting(nullptr, &m_dogs, kNoRecord, &m_parent, "Print Rex");
    }

    CForm m_form;
    CString m_calls;
    CWnd m_parent;
};

TEST_F(FormPrompts, OnePageIsADialog) {
    CAskingBox &box = Add("A", CBoxPrompt::kOwnPage);
    box.m_questions = {{"Show:", 0},
                       {"Class:", CPromptItem::kNewLine},
                       {"Name:", CPromptItem::kNewColumn | CPromptItem::kSeparator | CPromptItem::kBeginsGroup},
                       {"Town:", CPromptItem::kNewLine | CPromptItem::kEndsGroup}};
    EXPECT_TRUE(Prompt({[] {
        Type("Summer\tOpen\tLee\tYork");
        SavePicture(*GetModalOwner(), "form_prompt");
        Press(VK_RETURN);
    }}));
    EXPECT_STREQ(box.m_answers, "Summer;Open;Lee;York;");
    EXPECT_FALSE(Prompt({[] { Press(VK_ESCAPE); }}));
    // There is one call for each prompt, the cancelled one included. 43 has the bits of both 42
    // and 41, the flags that a sheet uses in two separate rounds.
    EXPECT_STREQ(m_calls, "A43 A43 ");
}

TEST_F(FormPrompts, SeveralPagesAreASheet) {
    const CAskingBox &first = Add("A", CBoxPrompt::kOwnPage), &second = Add("B", CBoxPrompt::kOwnPage);
    const CAskingBox &shared = Add("C", CBoxPrompt::kSharedPage);
    EXPECT_TRUE(Prompt({[] {
        auto &sheet = checked_cast<CPropertySheet &>(*GetModalOwner());
        EXPECT_EQ(sheet.GetPageCount(), 3);
        // The shared page comes first, but the sheet opens on the first box's own page, so "one"
        // is typed there.
        EXPECT_EQ(sheet.GetActiveIndex(), 1);
        Type("one");
        SavePicture(sheet, "form_prompt_sheet");
        sheet.SetActivePage(0);
        // The page change has to be dealt with before the next keys are sent, or they could miss
        // the new page.
        Settle();
        Type("all\n");
    }}));
    // All three boxes are first asked about the shared page, then only the two with pages of their
    // own.
    EXPECT_STREQ(m_calls, "A42 B42 C42 A41 B41 ");
    // The second box's page is never opened, so its answer is read as empty.
    EXPECT_STREQ(first.m_answers + second.m_answers + shared.m_answers, "one;;all;");
}

TEST_F(FormPrompts, AControlFollowsTheCommandWhoseNumberItHas) {
    constexpr UINT kCommand = 39252;
    struct : CCommandHandlerMap {
        // Reports the command as disabled, which the button with the same number has to take over
        // when the dialog updates its controls.
        BOOL IsEnabled(UINT) override { return FALSE; }
    } guard;
    guard.AddCommands({kCommand});
    Add("A", CBoxPrompt::kOwnPage);
    Prompt({[] {
        CButton button;
        button.Create("More", WS_CHILD | WS_VISIBLE, CRect(5, 40, 60, 60), GetModalOwner(), kCommand);
        checked_cast<CMyDialog &>(*GetModalOwner()).UpdateControlStates();
        EXPECT_FALSE(button.IsWindowEnabled());
        // The button object ends with this step while the dialog is still open, so its window is
        // destroyed first.
        button.DestroyWindow();
        Press(VK_ESCAPE);
    }});
}

TEST_F(FormPrompts, OnTheScreenNothingIsAsked) {
    Add("A", CBoxPrompt::kOwnPage);
    // Without a parent window the call returns TRUE at once. No steps are set up here, so a dialog
    // would have nothing to close it. The box is still called once, with other flags.
    EXPECT_TRUE(m_form.PromptForPrinting(nullptr, &m_dogs, kNoRecord, nullptr, {}));
    EXPECT_STREQ(m_calls, "A21 ");
}

} // namespace
