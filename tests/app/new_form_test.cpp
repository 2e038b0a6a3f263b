#include "tests/app/form_view_fixture.h"

#include "platform/data/checked_cast.h"
#include "tests/core/message_script.h"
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
        ASSERT_GE(list.SendMessage(LB_SETCURSEL, list.SendMessage(LB_FINDSTRING, -1, LPARAM(beginning))), 0);
        host.SendMessage(WM_COMMAND, MAKELONG(listId, LBN_SELCHANGE), LPARAM(list.m_hWnd));
        Settle();
    }

    void MakeByWizard(const char *name, const char *kind) {
        constexpr int kKinds = 39923;
        Make(name, {[=] { Type(name), Press(VK_RETURN), SelectLine(kKinds, kind, Page()), Press(VK_RETURN); }, Accept});
    }
    void MakeFromTemplate(const char *name, const char *templateName) {
        constexpr int kTemplates = 39922, kCopy = 39924;
        Make(name, {[=] {
                 Type(name), Press(VK_RETURN), Click(Page(), kCopy);
                 auto &tree = checked_cast<CMyTreeCtrl &>(*Page().GetDlgItem(kTemplates));
                 auto &group = *reinterpret_cast<CMenuCommandSet *>(tree.GetItemData(tree.GetRootItem()));
                 tree.SelectItem(group.FindByName(templateName)->m_treeItem);
                 Click(Top(), ID_WIZFINISH);
             }});
    }
    // As a click on its item of the Display menu does.
    bool ChooseInMenu(const CString &name) {
        constexpr int kDisplayButton = 39379;
        {
            const CSteps look{[] { Press(VK_ESCAPE); }};
            Click(*m_pane, kDisplayButton);
        }
        CFormsDisplayMenu menu;
        menu.Rebuild(Forms());
        CFormsDisplayMenu::CItemInfo item;
        for (UINT id = command::FirstDisplayedForm; menu.GetItemInfo(id, item); ++id)
            if (item.name == name)
                Send(id);
        return m_view->GetDisplayedFormName() == name && Window().IsLaidOut();
    }
    CFormList &Forms() const { return Document().m_animals.m_forms; }
    CFormList &Templates() const { return Document().m_animals.m_templates; }

private:
    void Make(const char *name, std::initializer_list<CSteps::Step> steps) {
        CMessageScript messages;
        messages.Expect("use the Design Mode feature");
        Document().SetModifiedFlag(FALSE);
        Choose(command::NewForm, steps);
        Settle();
        EXPECT_EQ(m_view->GetDisplayedFormName(), name);
        EXPECT_TRUE(Window().IsLaidOut() && Document().IsModified()) << name;
    }
};

TEST_F(NewForms, AreShownAtOnceAndAfterARestart) {
    Use([&] {
        MakeByWizard("Pedigree", "Pedigree");
        MakeByWizard("- x", "Pedigree Cover");
        MakeByWizard("100%", "Record");
        MakeFromTemplate("A & B", kRow5);
        Save();
        Choose(command::NewForm, {[] { Type("Never\n\n"); }, [] { Press(VK_ESCAPE); }});
        EXPECT_FALSE(Forms().HasItem("Never") || Document().IsModified());
    });
    Use([&] {
        const std::pair<const char *, int> made[] = {{"Pedigree", 41}, {"- x", 42}, {"100%", 43}, {"A & B", 41}};
        for (const auto &[name, picture] : made) {
            EXPECT_TRUE(ChooseInMenu(name)) << name;
            EXPECT_EQ(Forms().m_ids[name], picture);
            Choose(command::Print, {[] { Press(VK_RETURN); }});
        }
        EXPECT_EQ(m_server.m_jobs.size(), 4u);
        EXPECT_EQ(Forms().GetFormText("A & B").GetLength(), 1776);
    });
}

TEST_F(NewForms, TemplatesAreMadeRenamedAndDeleted) {
    constexpr int kDelete = 39118, kList = 39121, kNew = 39122, kRename = 39123;
    Use([&] {
        Templates().SetItem("Damaged", "a3,nonsense", 41);
        Choose(command::FormTemplates, {[] { SelectLine(kList, "Record Details - Notes", Top()); },
                                        [] {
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
        EXPECT_EQ(Templates().m_texts.GetCount(), 268 + 2); // the built-in one is back
    });
}

} // namespace
