/*
 * Checks how configuration lists are reset to their standard items and imported from another
 * database. One document receives the items; a second one plays the friend's database, which is
 * saved to a temporary file and read back through the real import. Scripted steps operate the
 * dialogs, and message boxes are answered from a queue filled beforehand. Besides the items, most
 * tests look at the modified mark, which must be set just when something has changed.
 */
#include "app/config_data/config_data.h"

#include "app/main_doc.h"
#include "core/files/files.h"
#include "core/program/commands.h"
#include "tests/driver/driver.h"
#include "tests/records/kennel.h"

#include <gmock/gmock.h>

#include <fstream>

using testing::ElementsAre;

namespace {

constexpr int kImportAll = 40029, kList = 39905, kCancelAll = 91;

class CConfigDataTest : public testing::Test {
protected:
    CConfigDataTest() {
        m_document.OnNewDocument();
        m_friends.OnNewDocument();
    }

    void Run(UINT id) { ASSERT_TRUE(m_document.OnCmdMsg(id, CN_COMMAND, nullptr, nullptr)); }
    // Saves the friend's document anew on each call, so a test sets up its lists before calling
    // this. The steps have to stay alive until the import returns, since its dialogs run inside
    // that call.
    void Import(EConfigData kind, std::initializer_list<CSteps::Step> steps = {}) {
        ASSERT_TRUE(m_friends.OnSaveDocument(m_file.GetName()));
        const CSteps user(steps);
        ImportConfigDataFrom(m_document, kind, m_file.GetName());
    }
    static CWnd &Dialog() { return *CWnd::GetActiveWindow(); }
    static void ChooseToSelect() {
        SavePicture(Dialog(), "import_configuration");
        // Clicks the control that follows "import all" in the dialog, so this depends on the order
        // of the controls.
        Dialog().GetDlgItem(kImportAll)->GetNextWindow()->SendMessage(BM_CLICK);
        Click(Dialog(), IDOK);
    }
    static void Select(const char *name) {
        const CWnd &list = *Dialog().GetDlgItem(kList);
        // The search starts at -1 to cover the whole list. The name must be in it: a failed search
        // also gives -1, which LB_SETSEL takes to mean every item.
        list.SendMessage(LB_SETSEL, TRUE, list.SendMessage(LB_FINDSTRINGEXACT, WPARAM(-1), LPARAM(name)));
        Settle();
        SavePicture(Dialog(), "import_configuration_items");
        Click(Dialog(), IDOK);
    }

    // Members are initialised in the order of their declaration, so the kinds are defined before
    // the two documents below are constructed. It must stay above them.
    const bool m_areKindsDefined = (DefineKinds(), true);
    CMessageScript m_messages;
    CMainDoc m_document, m_friends;
    CTextStyleList &m_styles = m_document.GetTextStyles();
    CTempFile m_file{"sdg"};
};

TEST_F(CConfigDataTest, GroupsStandForTheirLists) {
    EXPECT_THAT(ExpandConfigDataKind(kAllConfigData), ElementsAre(7, 8, 9, 10, 16, 11, 17, 13, 19, 15, 21));
    EXPECT_THAT(ExpandConfigDataKind(kContactForms), ElementsAre(21));
    EXPECT_EQ(GetConfigDataName(kAnimalDocumentForms), "Dog Document Forms");

    // A set of pointers counts a list once, however many kinds lead to it. The size of 11
    // therefore proves that each of the 11 kinds has a list of its own; a null pointer would
    // reduce the number.
    std::set<CConfigItemListBase *> lists;
    for (EConfigData kind : ExpandConfigDataKind(kAllConfigData))
        lists.insert(GetConfigDataList(m_document, kind));
    lists.erase(nullptr);
    EXPECT_EQ(lists.size(), 11u);
}

TEST_F(CConfigDataTest, AResetLeavesTheStandardItems) {
    // A copy and not a reference, as the map itself is changed in the next lines.
    const CNamedStringMap standard = m_styles.m_texts;
    m_styles.SetItem("Default", "Arial,30", 52);
    m_styles.SetItem("Mine", "Arial,8", 52);
    m_messages.Expect("\n   Text Styles\n", IDNO);
    Run(command::ResetTextStyles);
    EXPECT_FALSE(m_document.IsModified());

    m_messages.Expect("\n   Text Styles\n", IDYES);
    Run(command::ResetTextStyles);
    EXPECT_TRUE(StringMapsEqual(m_styles.m_texts, standard));
    EXPECT_TRUE(m_document.IsModified());
}

TEST_F(CConfigDataTest, OwnTemplatesGoOnlyAfterASecondYes) {
    CFormList &templates = m_document.m_animals.m_templates;
    const int builtIn = templates.m_texts.GetCount();
    templates.SetItem("Mine", "text", 41);
    // The order of the rows matters, because neither the templates nor the modified mark are set
    // back in between. Cancel comes first and must change nothing; No resets the standard
    // templates but keeps the added one, giving builtIn + 1; Yes removes that too.
    for (const auto &[answer, own, isModified] : {std::tuple(IDCANCEL, 1, false), {IDNO, 1, true}, {IDYES, 0, true}}) {
        m_messages.Expect("Dog Document Form Templates", IDYES);
        m_messages.Expect("customised or added as well?", answer);
        Run(command::ResetAnimalTemplates);
        EXPECT_EQ(templates.m_texts.GetCount(), builtIn + own) << answer;
        EXPECT_EQ(bool(m_document.IsModified()), isModified) << answer;
    }
}

TEST_F(CConfigDataTest, ImportingAllTakesThePlaceOfTheList) {
    m_friends.GetContactTitles().RemoveAll();
    m_friends.GetContactTitles().SetItem("Herr", "", -1);
    const CStringArray standard = m_document.GetContactTitles().GetNames();
    // No has to come first: it leaves the standard titles to compare with, while Yes replaces them
    // with the single one from the file.
    for (int answer : {IDNO, IDYES}) {
        m_messages.Expect("Are you really sure", answer);
        Import(kContactTitles, {[] { Click(Dialog(), IDOK); }});
        EXPECT_EQ(m_document.GetContactTitles().GetNames(), answer == IDYES ? CStringArray{"Herr"} : standard);
        EXPECT_EQ(bool(m_document.IsModified()), answer == IDYES);
    }
}

TEST_F(CConfigDataTest, ItemsAreSelectedListByList) {
    m_friends.GetTextStyles().SetItem("Default", "Arial,30", 52);
    m_friends.GetTextStyles().SetItem("Theirs", "Arial,9", 52);
    m_styles.SetItem("Mine", "Arial,8", 52);
    const auto cancel = [] { Click(Dialog(), IDCANCEL); };
    Import(kTextStyles, {ChooseToSelect, cancel});
    EXPECT_FALSE(m_document.IsModified());

    // An empty list is passed over, so the first selection dialog is the one for text styles and
    // the next is for contact titles.
    m_friends.GetPrinterPaperConfigs().RemoveAll(); // the first of the lists
    Import(kAllConfigData, {ChooseToSelect, [] { Select("Default"); },
                            [] {
                                EXPECT_EQ(Dialog().GetWindowText(), "Import Contact Titles");
                                Click(Dialog(), kCancelAll);
                            }});
    // Cancelling everything at the second list does not undo the first: the selected style has
    // been taken over, the own one is kept, and the one not selected stays out.
    EXPECT_EQ(*m_styles.m_texts.Find("Default"), "Arial,30");
    EXPECT_TRUE(m_styles.m_texts.Find("Mine"));
    EXPECT_FALSE(m_styles.m_texts.Find("Theirs"));
    EXPECT_TRUE(m_document.IsModified());
}

TEST_F(CConfigDataTest, AFileThatIsNoDatabaseChangesNothing) {
    // Plain text takes the place of a database, so reading must fail before any list is touched.
    std::ofstream(m_file.GetName().GetString()) << "Dear Mrs Smith";
    m_messages.Expect("Corrupt file");
    ImportConfigDataFrom(m_document, kAllConfigData, m_file.GetName());
    EXPECT_FALSE(m_document.IsModified());
}

} // namespace
