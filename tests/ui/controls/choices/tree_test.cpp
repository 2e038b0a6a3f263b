/*
 * Checks how a tree of named templates shows, selects and returns an item through a dialog's data
 * exchange. The fixture builds the command tree, and each test opens a modal dialog that fills its
 * tree control from it. The steps run inside DoModal, where they select items and compare folder
 * pictures; the chosen name is read after it returns.
 */
#include "ui/controls/choices/my_tree.h"

#include "core/program/messages.h"
#include "platform/data/base/scopes.h"
#include "platform/data/resources/resources.h"
#include "platform/window/dialogs/data_exchange.h"
#include "platform/window/dialogs/dialog.h"
#include "tests/driver/driver.h"

#include <gtest/gtest.h>

namespace {

// Chooses a form template by its name.
class CTemplateDlg : public CDialog {
public:
    explicit CTemplateDlg(const CMenuCommandTree &templates, UINT flags)
        : CDialog(7), m_templates(templates), m_flags(flags) {
        m_tree.m_sharedPictures = TRUE;
    }
    BOOL OnInitDialog() override {
        // Attaches the tree control early. It must be filled before the base class runs the
        // exchange, since DDX_TreeSelection looks for m_name among the items.
        DDX_TreeControl(std::make_unique<CDataExchange>(this, FALSE).get(), 10, m_tree);
        m_templates.FillTree(m_tree);
        return CDialog::OnInitDialog();
    }
    void DoDataExchange(CDataExchange *exchange) override {
        DDX_TreeControl(exchange, 10, m_tree);
        DDX_TreeSelection(exchange, m_tree, m_name, "a form template", m_flags);
    }

    // Only a reference, so the templates have to outlive the dialog.
    const CMenuCommandTree &m_templates;
    UINT m_flags;
    CMyTreeCtrl m_tree;
    CString m_name;
};

class TreeTest : public testing::Test {
protected:
    void SetUp() override {
        AddResourceSource("dialogs_test.txt", "dialog 7 160 120 \"Templates\"\n"
                                              "  tree 10 5 5 150 90\n"
                                              "  default 1 5 101 50 14 \"OK\"\n");
        // Ids count up from 100 in the order of adding: "Templates" 100, "Charts" 101, the two
        // generations 102 and 103, "Cover" 104. The tests find items by these numbers, so the
        // order matters.
        CMenuCommandList *all = m_templates.Add(std::make_unique<CMenuCommandList>("Templates", -1));
        CMenuCommandList *charts = m_templates.Add(std::make_unique<CMenuCommandList>("Charts", -1), all);
        for (const char *name : {"3 Generations", "5 Generations"})
            m_templates.Add(std::make_unique<CMenuCommandGroup>(name, 41, m_templates.GetNextId()), charts);
        m_templates.Add(std::make_unique<CMenuCommandGroup>("Cover", 42, m_templates.GetNextId()), all);
    }
    void TearDown() override { RemoveAddedResources(); }
    // A folder shows its state by its picture. The item handle is read from the command set, so
    // this works only while the dialog's tree exists.
    static int GetImage(const CMyTreeCtrl &tree, const CMenuCommandSet *set) {
        TVITEM item;
        item.mask = TVIF_IMAGE;
        item.hItem = set->m_treeItem;
        tree.GetItem(item);
        return item.iImage;
    }

    CMenuCommandTree m_templates{100};
};

TEST_F(TreeTest, FoldersOpenForTheNamedItem) {
    CTemplateDlg dialog(m_templates, 0);
    dialog.m_name = "5 Generations";
    CSteps steps{[&] {
        CMyTreeCtrl &tree = dialog.m_tree;
        const CMenuCommandSet *charts = m_templates.CommandById(101);
        SavePicture(dialog, "tree");
        EXPECT_EQ(GetImage(tree, charts), charts->m_openImage);
        // Without flags, the named item's folder is opened but the item itself is not selected.
        EXPECT_FALSE(tree.GetSelectedItem());
        tree.CollapseAll();
        EXPECT_EQ(GetImage(tree, charts), charts->m_closedImage);
        EXPECT_FALSE(tree.ShowByName("Nobody's", 0));
        tree.SelectItem(charts->m_treeItem);
        Click(dialog, IDOK);
    }};
    dialog.DoModal();
    EXPECT_EQ(dialog.m_name, "3 Generations"); // the first in the selected list
}

TEST_F(TreeTest, ARequiredChoiceIsAskedFor) {
    CString message;
    // The host's function is replaced for this test and put back at the end. It keeps the text and
    // answers OK; message is declared first because the function refers to it.
    const CValueScope messages(g_messageHost.show,
                               [&](const CAppMessage &shown) { return message = shown.text, int(IDOK); });
    CTemplateDlg dialog(m_templates, kRequired);
    CSteps steps{[&] {
        // A folder does not count as a choice under kRequired, so OK brings the message and the
        // dialog stays open for the next attempt.
        dialog.m_tree.SelectItem(m_templates.CommandById(101)->m_treeItem);
        Click(dialog, IDOK);
        EXPECT_EQ(message, "Please select a form template.");
        dialog.m_tree.SelectItem(m_templates.CommandById(104)->m_treeItem);
        Click(dialog, IDOK);
    }};
    EXPECT_EQ(dialog.DoModal(), int(IDOK));
    EXPECT_EQ(dialog.m_name, "Cover");
}

TEST_F(TreeTest, ShowingANameClosesOtherFoldersWhateverTheFlags) {
    EXPECT_TRUE(std::unique_ptr<CObject>(CMyTreeCtrl::kClass.CreateObject())->IsKindOf(CMyTreeCtrl::kClass));
    CTemplateDlg dialog(m_templates, 0);
    dialog.m_name = "5 Generations";
    CSteps steps{[&] {
        const CMenuCommandSet *charts = m_templates.CommandById(101);
        // A name that is not found changes nothing: "Charts" stays open. Finding "Cover", which
        // lies outside it, closes it even with keepExpanded.
        EXPECT_FALSE(dialog.m_tree.ShowByName("Nobody's", CMyTreeCtrl::keepExpanded));
        EXPECT_EQ(GetImage(dialog.m_tree, charts), charts->m_openImage);
        EXPECT_TRUE(dialog.m_tree.ShowByName("Cover", CMyTreeCtrl::keepExpanded));
        EXPECT_EQ(GetImage(dialog.m_tree, charts), charts->m_closedImage);
        Press(VK_ESCAPE);
    }};
    dialog.DoModal();
}

} // namespace
