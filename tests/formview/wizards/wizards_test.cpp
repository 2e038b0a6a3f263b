/*
 * Runs the form wizards through their real dialogs and checks the forms that come out. A wizard
 * does not return until its dialog is closed, so a test first hands its steps to a CSteps object;
 * each step then works on the dialog that is open, by its controls or the keyboard, and closes it.
 * The resulting text is read into m_form, where the tests look up boxes, styles and paper, while
 * m_picture receives the picture number.
 */
#include "formview/wizards/new_form.h"

#include "forms/details/details_box.h"
#include "formview/pane/forms_display_menu.h"
#include "formview/wizards/wizard_windows.h"
#include "pedigree/chart/ancestors_box.h"
#include "platform/data/base/checked_cast.h"
#include "platform/data/base/scopes.h"
#include "platform/window/drawing/dc.h"
#include "tests/driver/driver.h"
#include "tests/formview/shown_forms.h"
#include "ui/controls/config_items/config_item_windows.h"

#include <gmock/gmock.h>

using testing::HasSubstr;

namespace {

// kKinds and kCopy take the two numbers after kTemplates, 39923 and 39924. kFirstWidth is the
// first of a column of fields whose numbers lie four apart.
enum { kPaper = 39222, kLayout = 39473, kStyle = 39475, kFirstWidth = 41374, kTemplates = 39922, kKinds, kCopy };

class Wizards : public CShownFormsTest {
protected:
    const CValueScope<CConfigItemHost> m_windows{g_configItemHost, MakeConfigItemHost({})};

    static CWnd &Top() { return *GetModalOwner(); }
    static CPropertySheet &Sheet() { return checked_cast<CPropertySheet &>(Top()); }
    static CWnd &Page() { return *Sheet().GetActivePage(); }
    static void Accept() { Click(Top(), IDOK); }
    static void Pick(CWnd &host, int id, const char *text) {
        const CWnd &combo = *host.GetDlgItem(id);
        // CB_SETCURSEL does not notify the parent, so CBN_SELCHANGE is sent by hand below. A text
        // that is not found gives index -1, for which CB_SETCURSEL returns an error, and the test
        // fails.
        ASSERT_GE(combo.SendMessage(CB_SETCURSEL, combo.SendMessage(CB_FINDSTRINGEXACT, -1, LPARAM(text))), 0) << text;
        host.SendMessage(WM_COMMAND, MAKELONG(id, CBN_SELCHANGE), LPARAM(combo.m_hWnd));
        Settle();
    }

    CWizardBase &Find(const char *name) {
        return checked_cast<CWizardBase &>(*m_dogs.Schema().FindFormDefinition(name));
    }
    void Run(CWizardBase &wizard, std::initializer_list<CSteps::Step> steps) {
        // Must exist before RunWizard, which comes back only when the steps have closed its
        // dialog.
        const CSteps running(steps);
        EXPECT_TRUE(m_form.SetText(wizard.RunWizard({m_dogs}, m_picture)));
    }
    std::optional<CNewForm> RunNewForm(std::initializer_list<CSteps::Step> steps) {
        const CSteps running(steps);
        return RunNewFormWizard(m_dogs, m_dogs.m_forms.m_texts, nullptr);
    }
    // Refers into m_form, so it is good only until the next SetText, and the form must have a box
    // of that name.
    const CAncestorsBoxSettings &Chart() { return checked_cast<CAncestorsBox &>(*m_form.FindBox("Ancestors")).m_chart; }
    const CDisplayStyle &Details() {
        return checked_cast<CDetailsBox &>(*m_form.FindBox("Details")).m_options.m_displayStyle;
    }

    CForm m_form;
    int m_picture = -1;
};

TEST_F(Wizards, ANewDatabaseHasTheirFormsAndTemplates) {
    EXPECT_EQ(m_dogs.m_forms.m_texts.GetCount(), 118);
    EXPECT_EQ(m_dogs.m_templates.m_texts.GetCount(), 268);
    EXPECT_EQ(m_contacts.m_templates.m_texts.GetCount(), 10);
    EXPECT_EQ(m_contacts.m_forms.m_texts.GetCount(), 2);
    EXPECT_TRUE(m_contacts.m_forms.m_texts.Find("Dogs - Document Forms - Dogs Bred By"));
    // The text is asked of the register, not taken from the stored entry; it must parse and yield
    // at least one box.
    for (CRegister *reg : {&m_dogs, &m_contacts})
        for (const auto &[name, stored] : reg->m_templates.m_texts)
            EXPECT_TRUE(m_form.SetText(reg->GetTemplateText(name)) && !m_form.GetBoxes().empty()) << name;

    // The 5 and the Bracketed of the name must show in the chart; index 4 is the last of its five
    // styles.
    ASSERT_TRUE(m_form.SetText(m_dogs.m_forms.GetFullText("Pedigree - 5 G Bracketed, Logo, Inbreeding")));
    EXPECT_EQ(Chart().m_gridStyle, kBracketedGrid);
    EXPECT_EQ(Chart().m_count, 5);
    EXPECT_STREQ(Chart().m_styles[4].ToText(), "a7,1,2,3:1,3,2,a18000a0,sw");
    EXPECT_STREQ(Details().ToText(), "a7,1,11,2:1,10,3,2,a20480010038004000000000a0,sw");
    EXPECT_THAT(m_dogs.m_forms.GetFullText("Record Details - Notes").GetString(), HasSubstr("{T17}"));
}

TEST_F(Wizards, AStyleResetsTheDetailsButNotTheWidths) {
    Run(Find("Pedigree"), {[] {
            EXPECT_EQ(Top().GetWindowText(), "Pedigree Wizard");
            EXPECT_EQ(Page().GetDlgItemText(kLayout), "Logo+Details+Signature");
            EXPECT_EQ(Page().GetDlgItemText(kStyle), "Breed + Variety");
            Pick(Page(), kLayout, "Logo+Details+Picture+Name & Address+Signature");
            SavePicture(Top(), "wizard_pedigree");
            Sheet().SetActivePage(1), Settle();
            SavePicture(Top(), "wizard_pedigree_details");
            // Fields 41374, 41378, 41382 and 41386. They are filled in before the style is chosen
            // on the first page, so that the choice has something it could overwrite.
            for (int row = 0; row < 4; ++row)
                Page().SetDlgItemText(kFirstWidth + 4 * row, "25");
            Sheet().SetActivePage(0);
            Pick(Page(), kStyle, "Breed + Reg. No.s");
            Accept();
        }});
    EXPECT_EQ(Chart().m_widths[0].GetDouble(), 25);
    // A copy, as the second Run replaces the form that Chart refers into.
    const CDisplayStyle seen = Chart().m_styles[0];

    Run(Find("Pedigree"), {[] { Pick(Page(), kStyle, "Breed + Reg. No.s"), Accept(); }});
    // 21 is the width when nobody types one: the 25 above was the typed value, and it is not
    // carried into a later run.
    EXPECT_EQ(Chart().m_widths[0].GetDouble(), 21);
    EXPECT_TRUE(Chart().m_styles[0] == seen);
    EXPECT_THAT(seen.ToText().GetString(), HasSubstr("a48000a0"));
    EXPECT_EQ(m_picture, 41);
}

TEST_F(Wizards, ALayoutBringsItsPaperBack) {
    Run(Find("Pedigree Cover Sheet"), {[] {
            Pick(Page(), kLayout, "Folded");
            EXPECT_EQ(Page().GetDlgItemText(kPaper), "Default-Landscape");
            // Changed on purpose, so that the next layout has something to set right; the form
            // must end up with landscape again.
            Pick(Page(), kPaper, "Default-Portrait");
            Pick(Page(), kLayout, "Folded+Logo+Picture+Reverse");
            SavePicture(Top(), "wizard_cover_sheet");
            Sheet().SetActivePage(1), Settle();
            SavePicture(Top(), "wizard_cover_sheet_details");
            Sheet().SetActivePage(0);
            Pick(Page(), kStyle, "Breed + Variety + Reg. No.s & Inbreeding");
            Accept();
        }});
    EXPECT_EQ(m_form.m_pageDecoration.m_printerPaperName, "Default-Landscape");
    EXPECT_TRUE(m_form.FindBox("Reverse") && m_form.m_coverSheetMark);
    EXPECT_EQ(m_picture, 42);
    EXPECT_STREQ(Details().ToText(), "a7,1,9,2:1,10,3,1,a480010078004000000000a0,c");

    CDC screen;
    ASSERT_TRUE(m_form.Layout(&m_dogs, &screen, {1000, 1000}));
    // Of a width of 1000 each half gets 480, with 40 between them in the middle. Details and
    // picture share the right half, 10 apart, and the reverse fills the left.
    EXPECT_TRUE(m_form.FindBox("Details")->GetPlacedRect() == CRect(520, 210, 1000, 490));
    EXPECT_TRUE(m_form.FindBox("Picture")->GetPlacedRect() == CRect(520, 500, 1000, 1000));
    EXPECT_TRUE(m_form.FindBox("Reverse")->GetPlacedRect() == CRect(0, 0, 480, 1000));
}

TEST_F(Wizards, EachDialogOfOnePageGivesItsLayout) {
    // Nothing is picked in these dialogs, so the first layout must come out, with picture 7 rather
    // than 8.
    for (UINT source : {462, 555, 576, 464}) {
        CFormWizard wizard("Label", 9);
        wizard.m_layoutDialogId = source;
        wizard.AddTextLayout("Small - Round", "round", "Default", 7, "Default-Portrait");
        wizard.AddTextLayout("Large - Square", "square", "Default", 8, "Default-Portrait");
        Run(wizard, {[&] { SavePicture(Top(), ("wizard_" + std::to_string(source)).c_str()), Accept(); }});
        EXPECT_EQ(m_picture, 7) << source;
    }
}

TEST_F(Wizards, EachLayoutPageGivesItsLayout) {
    // The least that TWizardSheet gets by with as its details page: this constructor and a
    // SetStyle.
    struct CNoDetails : CMyPropertyPage {
        CNoDetails(CRegister &, int) : CMyPropertyPage(837) {}
        void SetStyle(int) {}
    };
    CFormWizard wizard("Label", 9);
    wizard.AddTextLayout("Round", "round", "Default", 7, "Default-Portrait");
    wizard.AddTextLayout("Square", "square", "Default", 8, "Default-Landscape");
    for (UINT source : {420, 463}) {
        TWizardSheet<CNoDetails> sheet(wizard, {m_dogs}, source);
        // Square is the second layout, so landscape and picture 8 can come only from the pick and
        // not from a default.
        const CSteps steps{[] { Pick(Page(), kLayout, "Square"), Accept(); }};
        ASSERT_TRUE(sheet.Ask());
        EXPECT_THAT(wizard.BuildForm(m_dogs, sheet, m_picture).GetString(), HasSubstr("Default-Landscape"));
        EXPECT_EQ(m_picture, 8) << source;
    }
}

TEST_F(Wizards, ANewFormNeedsAFreeNameAndATemplate) {
    // The message is announced before the key that brings it up. Page 0 must stay active, or the
    // wrong name was let through.
    const auto refuse = [this](const char *name, const char *message) {
        m_messages.Expect(message);
        Type(name), Press(VK_RETURN);
        EXPECT_EQ(Sheet().GetActiveIndex(), 0);
    };
    const auto form = RunNewForm({[&] {
        SavePicture(Top(), "new_form_name");
        refuse("   ", "between 1 and 255 characters");
        // One character over the limit. The text is set directly, as refuse then types nothing and
        // only presses Enter.
        Page().SetDlgItemText(40444, CString('x', 256));
        refuse("", "between 1 and 255 characters");
        Page().SetDlgItemText(40444, "");
        refuse("a:b", "You may not use the : character here");
        refuse(kPlainForm, "There is already a form with this name");
        // Nothing is cleared before this: a refused name must be left so that typing replaces it,
        // or form->name below would not be exactly "A & B".
        Type("A & B"), Press(VK_RETURN);
        EXPECT_EQ(Top().GetDlgItemText(ID_WIZFINISH), "Continue");
        Click(Page(), kCopy);
        EXPECT_EQ(Top().GetDlgItemText(ID_WIZFINISH), "Finish");
        m_messages.Expect("Please select a form template");
        Click(Top(), ID_WIZFINISH);
        Page().GetDlgItem(kTemplates)->SetFocus();
        // Goes to the last branch, opens it and goes on to its last entry.
        Press(VK_END), Press(VK_RIGHT), Press(VK_END);
        SavePicture(Top(), "new_form_source");
        Click(Top(), ID_WIZFINISH);
    }});
    ASSERT_TRUE(form);
    EXPECT_EQ(form->name, "A & B");
    EXPECT_EQ(form->picture, 43);
}

TEST_F(Wizards, NewFormGoesOnToAWizardByKeyboard) {
    // The first Enter leaves the name page, the second accepts Continue and opens the wizard,
    // which gets the next step.
    const CSteps::Step name = [] { Type("Mine"), Press(VK_RETURN), Press(VK_RETURN); };
    EXPECT_FALSE(RunNewForm({name, [] { Press(VK_ESCAPE); }}));
    const auto form = RunNewForm({name, [] { Press(VK_RETURN); }});
    ASSERT_TRUE(form);
    EXPECT_EQ(form->picture, 41);
}

TEST_F(Wizards, OneTypeIsNoChoice) {
    // One list serves both calls: the dogs use up the first step, the contacts the second. The
    // dogs are asked for a type, while the contacts' wizard opens at once.
    const CSteps steps{
        [] {
            EXPECT_EQ(Top().GetWindowText(), "Select Template Type");
            SavePicture(Top(), "wizard_type");
            Press(VK_ESCAPE);
        },
        [] {
            EXPECT_EQ(Top().GetWindowText(), "Dogs Template Wizard");
            Pick(Top(), kStyle, "Bred By - By Date of Birth");
            Accept();
        },
    };
    EXPECT_FALSE(CreateFormWithWizard(m_form, m_dogs, FALSE, nullptr));
    EXPECT_TRUE(CreateFormWithWizard(m_form, m_contacts, FALSE, nullptr));
    EXPECT_THAT(m_form.GetText().GetString(), HasSubstr("sorted by date of birth"));
}

TEST_F(Wizards, TheirSubMenusSayHowToAddMore) {
    const auto listHelp = [](CRegister &reg) {
        CFormsDisplayMenu menu;
        menu.Rebuild(reg.m_forms);
        // Taken between Rebuild and Populate, so that the loop below sees only the items that
        // Populate adds. It ends at the first number without an item.
        UINT id = menu.GetNextId();
        menu.Populate(&reg.Schema());
        std::vector<std::string> captions;
        for (CFormsDisplayMenu::CItemInfo item; menu.GetItemInfo(id++, item);)
            captions.push_back(item.caption.GetString());
        return captions;
    };
    EXPECT_THAT(listHelp(m_dogs),
                testing::ElementsAre("New Pedigree Layouts", "New Pedigree Cover Sheets", "New Forms"));
    EXPECT_THAT(listHelp(m_contacts), testing::IsEmpty());
}

} // namespace
