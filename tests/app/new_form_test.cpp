/*
 * Drives the dialogs for forms and their templates as a user would, then checks the form lists of
 * the open herd. Each Use runs the program; a second Use in a test sees only what the first one
 * saved. Steps queued with Choose or Make handle the modal dialogs in the order in which they
 * open, so each step must leave the dialog that the next one expects.
 */
#include "core/program/commands.h"
#include "tests/app/form_view_fixture.h"

#include "platform/data/base/checked_cast.h"
#include "tests/core/program/message_script.h"
#include "ui/controls/choices/my_tree.h"
#include "ui/framework/dialogs/my_property_sheet.h"

namespace {

constexpr char kRow5[] = "Pedigree - 5 G With Text Watermark";

class NewForms : public CFormViewTest {
protected:
    static CWnd &Top() { return *GetModalOwner(); }
    static CWnd &Page() { return *checked_cast<CPropertySheet &>(Top()).GetActivePage(); }
    static void Accept() { Click(Top(), IDOK); }
    static void SelectLine(int listId, const char *beginning, const CWnd &host) {
        const CWnd &list = *host.GetDlgItem(listId);
        // LB_FINDSTRING takes the first line that begins with the text. If none does, it gives -1,
        // LB_SETCURSEL then returns -1 too, and the check fails.
        ASSERT_GE(list.SendMessage(LB_SETCURSEL, list.SendMessage(LB_FINDSTRING, -1, LPARAM(beginning))), 0);
        // LB_SETCURSEL sends no notification, so the host is told here as it would be after a
        // click.
        host.SendMessage(WM_COMMAND, MAKELONG(listId, LBN_SELCHANGE), LPARAM(list.m_hWnd));
        Settle();
    }

    void MakeByWizard(const char *name, const char *kind) {
        constexpr int kKinds = 39923;
        Make(name, {[=] { Type(name), Press(VK_RETURN), SelectLine(kKinds, kind, Page()), Press(VK_RETURN); }, Accept});
    }
    static CSteps::Step ChooseTemplate(const char *name, const char *templateName) {
        constexpr int kTemplates = 39922, kCopy = 39924;
        return [=] {
            Type(name), Press(VK_RETURN), Click(Page(), kCopy);
            auto &tree = checked_cast<CMyTreeCtrl &>(*Page().GetDlgItem(kTemplates));
            // The root item's data is a pointer to its command set, in which the template is found
            // by name; templateName must be there.
            auto &group = *reinterpret_cast<CMenuCommandSet *>(tree.GetItemData(tree.GetRootItem()));
            tree.SelectItem(group.FindByName(templateName)->m_treeItem);
            Click(Top(), ID_WIZFINISH);
        };
    }
    void MakeFromTemplate(const char *name, const char *templateName) {
        Make(name, {ChooseTemplate(name, templateName)});
    }
    // As a click on its item of the Display menu does.
    bool ChooseInMenu(const CString &name) {
        constexpr int kDisplayButton = 39379;
        {
            const CSteps look{[] { Press(VK_ESCAPE); }};
            // The button's own menu is only opened and closed with Escape; the choice is made
            // below by sending the command.
            Click(*m_pane, kDisplayButton);
        }
        CFormsDisplayMenu menu;
        menu.Rebuild(Forms());
        CFormsDisplayMenu::CItemInfo item;
        // The numbers run on from FirstDisplayedForm without a gap, so the first one without an
        // item ends the search.
        for (UINT id = command::FirstDisplayedForm; menu.GetItemInfo(id, item); ++id)
            if (item.name == name)
                Send(id);
        return m_view->GetDisplayedFormName() == name && Window().IsLaidOut();
    }
    // The first box of the displayed form, by its General page.
    void NarrowInDesignMode() {
        constexpr int kWidthPercentage = 39081;
        Send(command::DesignMode);
        Window().SelectBox(m_view->GetDesignCopy().GetBox(0).GetName());
        Choose(command::BoxProperties, {[] {
                   checked_cast<CPropertySheet &>(Top()).SetActivePage(0), Settle();
                   Page().SetDlgItemText(kWidthPercentage, "30");
                   Accept();
               }});
        CMessageScript messages;
        // The second DesignMode command leaves the mode and asks, so the answer must be ready
        // before it is sent.
        messages.Expect("Do you want to keep the changes", IDYES);
        Send(command::DesignMode);
    }
    CFormList &Forms() const { return Document().m_animals.m_forms; }
    CFormList &Templates() const { return Document().m_animals.m_templates; }

private:
    void Make(const char *name, std::initializer_list<CSteps::Step> steps) {
        CMessageScript messages;
        messages.Expect("use the Design Mode feature");
        // Cleared so that the flag found set at the end comes from the new form.
        Document().SetModifiedFlag(FALSE);
        Choose(command::NewForm, steps);
        Settle();
        EXPECT_EQ(m_view->GetDisplayedFormName(), name);
        EXPECT_TRUE(Window().IsLaidOut() && Document().IsModified()) << name;
    }
};

TEST_F(NewForms, AreShownAtOnceAndAfterARestart) {
    Use([&] {
        MakeByWizard("Pedigree", "Pedigree"), NarrowInDesignMode();
        // Hyphen, percent sign and ampersand can mean something in menus and format strings; as
        // parts of a name they must come through unchanged.
        MakeByWizard("- x", "Pedigree Cover"), NarrowInDesignMode();
        MakeByWizard("100%", "Record"), NarrowInDesignMode();
        MakeFromTemplate("A & B", kRow5);
        EXPECT_EQ(Forms().GetFormText("A & B").GetLength(), 1776);
        NarrowInDesignMode();
        Save();
        // The wizard is left after the name was given. The document was saved just before, so any
        // change would show in the flag.
        Choose(command::NewForm, {[] { Type("Never\n\n"); }, [] { Press(VK_ESCAPE); }});
        EXPECT_FALSE(Forms().HasItem("Never") || Document().IsModified());
    });
    Use([&] {
        const std::pair<const char *, int> made[] = {{"Pedigree", 41}, {"- x", 42}, {"100%", 43}, {"A & B", 41}};
        for (const auto &[name, picture] : made) {
            EXPECT_TRUE(ChooseInMenu(name)) << name;
            EXPECT_EQ(Forms().m_ids[name], picture);
            EXPECT_TRUE(Window().GetForm().GetBox(0).GetSettings().m_width == CBoxMeasure::OfPage(30)) << name;
            Choose(command::Print, {[] { Press(VK_RETURN); }});
        }
        EXPECT_EQ(m_server.m_jobs.size(), 4u);
    });
}

TEST_F(NewForms, TemplatesAreMadeRenamedAndDeleted) {
    constexpr int kDelete = 39118, kList = 39121, kNew = 39122, kRename = 39123;
    Use([&] {
        Templates().SetItem("Damaged", "a3,nonsense", 41);
        Choose(command::FormTemplates, {[] { SelectLine(kList, "Record Details - Notes", Top()); },
                                        [] {
                                            // This template may not be renamed, while kRow5 below
                                            // may.
                                            EXPECT_FALSE(Top().GetDlgItem(kRename)->IsWindowEnabled());
                                            SavePicture(Top(), "form_templates");
                                            SelectLine(kList, "Damaged", Top());
                                        },
                                        [] { Click(Top(), kDelete), SelectLine(kList, kRow5, Top()); },
                                        [] { Click(Top(), kRename); }, [] { Type("Old & Good\n"); },
                                        [] { Click(Top(), kNew); }, [] { Type("Mine\n"); }, Accept, Accept, Accept});
        Save();
    });
    Use([&] {
        EXPECT_EQ(Templates().GetFormText("Old & Good").GetLength(), 1776);
        EXPECT_EQ(Templates().m_ids["Mine"], 41);
        // "Damaged" is gone; "Old & Good" and "Mine" come on top of the 268 built-in ones, among
        // them kRow5 under its old name: 270.
        EXPECT_EQ(Templates().m_texts.GetCount(), 268 + 2); // the built-in one is back
    });
}

TEST_F(NewForms, OnlyAChangedTemplateIsStored) {
    constexpr int kUpdate = 39120, kList = 39121, kPaper = 39222;
    static constexpr char kNotes[] = "Record Details - Notes";
    const auto turnPaper = [] {
        const CListComboAdapter papers(*Page().GetDlgItem(kPaper));
        papers.SetCurSel(papers.FindText("Default-Landscape"));
        Accept();
    };
    Use([&] {
        Choose(command::FormTemplates,
               {[] { SelectLine(kList, kNotes, Top()); }, [] { Click(Top(), kUpdate); }, turnPaper, Accept});
        Save();
    });
    Use([&] {
        // The changed template takes the place of the built-in one with its name, so the count
        // stays at 268.
        EXPECT_EQ(Templates().m_texts.GetCount(), 268);
        for (const auto &[name, text] : Templates().m_texts)
            EXPECT_EQ(text.Find("Default-Landscape") >= 0, name == kNotes) << name;
        EXPECT_EQ(std::ranges::count(Templates().GetProtectedNames(), kNotes), 1);
    });
}

TEST_F(NewForms, ATemplateWithoutATextMakesNone) {
    Use([&] {
        CMessageScript messages;
        messages.Expect("Unknown form 'Pedigree - Lost'");
        Templates().SetItem("Pedigree - Lost", {}, 41);
        // Make is not used here, since it expects the message and the modified flag of a form that
        // was made.
        Choose(command::NewForm, {ChooseTemplate("Mine", "Pedigree - Lost")});
        EXPECT_FALSE(Forms().HasItem("Mine"));
    });
}

} // namespace
