/*
 * Runs a property sheet modally and plays the user through steps that were queued before DoModal,
 * which returns once a step has closed the sheet. Pages with the template ids 580, 581 and 582
 * write each call the sheet makes to them into one shared list, so the tests can compare the order
 * of calls across pages. Other tests follow the keyboard focus, the active page and the wizard
 * buttons instead.
 */
#include "tests/driver/driver.h"

#include "platform/data/resources/ids.h"
#include "platform/window/dialogs/data_exchange.h"
#include "platform/window/dialogs/property_sheet.h"
#include "platform/window/frames/win_app.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

constexpr const char *kSources = R"(
dialog 580 180 80 child "Names"
    edit 10 7 7 80 12
dialog 581 200 100 child "Places"
    edit 20 7 7 80 12
    button 21 7 27 50 14 "&In the page"
dialog 582 160 60 child "Last"
    edit 30 7 7 80 12
)";

class CNotedPage : public CPropertyPage {
public:
    CNotedPage(UINT id, std::vector<std::string> &notes) : CPropertyPage(id), m_notes(notes) {}
    BOOL OnInitDialog() override { return Note("made"), CPropertyPage::OnInitDialog(); }
    BOOL OnSetActive() override { return Note("shown"), CPropertyPage::OnSetActive(); }
    // The note is written even when the page refuses. With m_letsGo FALSE the base class is not
    // asked at all.
    BOOL OnKillActive() override { return Note("left"), m_letsGo && CPropertyPage::OnKillActive(); }
    BOOL OnApply() override { return Note("applied"), TRUE; }
    BOOL OnQueryCancel() override { return Note("asked"), m_letsGo; }
    LRESULT OnWizardNext() override { return m_next; }
    void Note(const char *what) { m_notes.push_back(std::to_string(GetTemplateId()) + " " + what); }

    // The fixture owns the list, so it has to outlive the page.
    std::vector<std::string> &m_notes;
    BOOL m_letsGo = TRUE;
    LRESULT m_next = 0;
};

class PropertySheetTest : public testing::Test {
protected:
    void SetUp() override {
        AddResourceSource("dialogs.txt", kSources);
        for (CNotedPage *page : {&m_names, &m_places, &m_last})
            m_sheet.AddPage(page);
    }
    void TearDown() override { RemoveAddedResources(); }
    // Hands over the notes and leaves an empty list, so each check sees only what happened since
    // the one before.
    std::vector<std::string> Take() { return std::exchange(m_notes, {}); }
    void ClickTab(int index) {
        CRect tab;
        m_sheet.GetTabControl()->GetItemRect(index, &tab);
        Click(*m_sheet.GetTabControl(), tab.CenterPoint());
    }

    std::vector<std::string> m_notes;
    // Members are destroyed in reverse order: the sheet goes before the pages it points to, and
    // the pages before the list they write into.
    CNotedPage m_names{580, m_notes}, m_places{581, m_notes}, m_last{582, m_notes};
    CPropertySheet m_sheet{"Sheet"};
};

TEST_F(PropertySheetTest, PagesAreMadeWhenShownAndAppliedTogether) {
    CSteps steps{[&] {
                     EXPECT_EQ(CWnd::GetFocus()->GetDlgCtrlID(), 10);
                     EXPECT_THAT(Take(), ElementsAre("580 made", "580 shown"));
                     SavePicture(m_sheet, "sheet");
                     ClickTab(1);
                     // A page gets its window only when it is first shown, so 581 is made after
                     // 580 has been left.
                     EXPECT_THAT(Take(), ElementsAre("580 left", "581 made", "581 shown"));
                     SavePicture(m_sheet, "sheet_second_page");
                     m_places.m_letsGo = FALSE;
                     // Page 581 now refuses to be left, so both the active page and the selected
                     // tab must stay where they were. The same flag then refuses Escape, which is
                     // why a second step is needed to close the sheet.
                     ClickTab(0);
                     EXPECT_EQ(m_sheet.GetActivePage(), &m_places);
                     EXPECT_EQ(m_sheet.GetTabControl()->GetCurSel(), 1);
                     Press(VK_ESCAPE);
                     EXPECT_THAT(Take(), ElementsAre("581 left", "581 asked"));
                     m_places.SetTitle("Elsewhere");
                     TCITEM item;
                     item.mask = TCIF_TEXT;
                     m_sheet.GetTabControl()->GetItem(1, item);
                     EXPECT_EQ(item.text, "Elsewhere");
                 },
                 [&] {
                     m_places.m_letsGo = TRUE;
                     Press(VK_RETURN);
                 }};
    EXPECT_EQ(m_sheet.DoModal(), IDOK);
    // Page 582 was never shown and so is not applied. Page 580 is, although it is no longer the
    // active one.
    EXPECT_THAT(Take(), ElementsAre("581 left", "580 applied", "581 applied"));
}

TEST_F(PropertySheetTest, TheTabKeyWalksThroughPageButtonsAndTabs) {
    std::vector<int> ids;
    m_sheet.SetActivePage(1);
    CSteps steps{[&] {
        // There are six stops, so the seventh turn shows that the focus comes round to the edit
        // field 20 again.
        for (int i = 0; i < 7; ++i) {
            ids.push_back(CWnd::GetFocus()->GetDlgCtrlID());
            Type("\t");
        }
        Press(VK_ESCAPE);
    }};
    EXPECT_EQ(m_sheet.DoModal(), IDCANCEL);
    EXPECT_THAT(ids, ElementsAre(20, 21, IDOK, IDCANCEL, ID_HELP, ID_SHEETTAB, 20));
}

TEST_F(PropertySheetTest, AltAndALetterGoToTabsToo) {
    m_places.SetTitle("&Places");
    m_last.SetTitle("F&inal");
    CSteps steps{[&] {
        Press({VK_MENU, 'I'});
        EXPECT_EQ(m_sheet.GetActivePage(), &m_last);
        Press({VK_MENU, 'P'});
        EXPECT_EQ(m_sheet.GetActivePage(), &m_places);
        Press({VK_MENU, 'I'}); // a button of the page has it too
        EXPECT_EQ(CWnd::GetFocus()->GetDlgCtrlID(), 21);
        // The focus is on button 21 by now, so the same keys move on to the next holder of the
        // letter, the tab.
        Press({VK_MENU, 'I'});
        EXPECT_EQ(m_sheet.GetActivePage(), &m_last);
        Press(VK_ESCAPE);
    }};
    m_sheet.DoModal();
}

TEST_F(PropertySheetTest, AnotherPageTakesThePlaceOfOneThatIsDestroyed) {
    auto extra = std::make_unique<CNotedPage>(581, m_notes);
    m_sheet.AddPage(extra.get());
    m_sheet.SetActivePage(extra.get());
    CSteps steps{[&] {
        // The fourth page dies while it is shown. Its neighbour takes over and the tabs go from
        // four to three.
        extra.reset();
        Settle();
        EXPECT_EQ(m_sheet.GetActivePage(), &m_last);
        EXPECT_TRUE(m_last.IsWindowVisible());
        EXPECT_EQ(m_sheet.GetTabControl()->GetItemCount(), 3);
        Click(m_sheet, IDOK);
    }};
    EXPECT_EQ(m_sheet.DoModal(), IDOK);
}

TEST_F(PropertySheetTest, WizardsGoFromPageToPage) {
    m_sheet.SetWizardMode();
    CSteps steps{[&] {
                     EXPECT_EQ(m_sheet.GetWindowText(), "Names");
                     m_sheet.SetWizardButtons(PSWIZB_NEXT);
                     Settle();
                     EXPECT_FALSE(m_sheet.GetDlgItem(ID_WIZBACK)->IsWindowEnabled());
                     SavePicture(m_sheet, "wizard");
                     // The page's answer to Next is the id of the page to go to, so 581 is
                     // skipped.
                     m_names.m_next = 582;
                     Press(VK_RETURN);
                     EXPECT_EQ(m_sheet.GetActivePage(), &m_last);
                     m_sheet.SetFinishText("Continue");
                     m_sheet.SetWizardButtons(PSWIZB_BACK | PSWIZB_FINISH);
                     Settle();
                     // Back follows the order in which the pages were added: from 582 it leads to
                     // 581, not to 580 where the user came from.
                     Press({VK_MENU, 'B'});
                     EXPECT_EQ(m_sheet.GetActivePage(), &m_places);
                     EXPECT_EQ(m_sheet.GetDlgItemText(ID_WIZFINISH), "Continue");
                 },
                 [&] { Click(m_sheet, ID_WIZFINISH); }};
    EXPECT_EQ(m_sheet.DoModal(), int(ID_WIZFINISH));
}

} // namespace
