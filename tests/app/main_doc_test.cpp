/*
 * Checks how the main document saves, opens and starts afresh: which files it refuses, when it
 * refuses to save, and what it remembers about a database in the file or outside it. The tests
 * write real files into the fixture's folder, some of them damaged on purpose, and open them in
 * the same m_document. An expected message is announced to m_messages before the call that shows
 * it. The modified flag and the record counts then tell what the call left behind.
 */
#include "tests/app/main_doc_fixture.h"

#include "app/sample_data.h"
#include "db/transaction.h"
#include "platform/data/base/scopes.h"
#include "platform/data/resources/ids.h"

namespace {

TEST_F(CMainDocTest, RefusesFilesOfOtherKindsAndLaterVersions) {
    ASSERT_TRUE(m_document.OnSaveDocument(Path("Herd.sdg")));
    const std::string saved = ReadFile(Path("Herd.sdg"));
    // The length is given because the text holds a zero byte, at which a string made from the
    // literal alone would end.
    EXPECT_EQ(saved.substr(0, 10), std::string("\x13\xFD\x0B\0\5keldo", 10));
    // BYTE is needed where char is signed: 207 would otherwise compare as -49. Only a lower bound
    // is checked, so the version may rise.
    EXPECT_GE(BYTE(saved[10]), 207) << "herds that breeders have would be refused";
    EXPECT_EQ(saved.substr(11, 7), std::string("\0\0\0\0\0\x0C\xFD", 7));

    const struct {
        int at;
        const char *bytes;
        const char *message;
    } changes[] = {
        {0, "\x0C", "document expected) (1)"},
        {2, "\x0C", "document format) (1)"},
        {5, "KELDO", "document format) (2)"},
        {10, "\xFF", "later version of Stirpex. You will need to upgrade"},
    };
    for (const auto &change : changes) {
        std::string damaged = saved;
        // As many bytes go out as come in, so later positions stay put. Because of strlen a row
        // cannot hold a zero byte.
        damaged.replace(change.at, strlen(change.bytes), change.bytes);
        std::ofstream(Path("Damaged.sdg").GetString(), std::ios::binary) << damaged;
        m_messages.Expect(change.message);
        EXPECT_FALSE(m_document.OnOpenDocument(Path("Damaged.sdg")));
        EXPECT_FALSE(m_document.IsModified());
    }

    std::string older = saved;
    // 0xCE is 206, one below the lowest value accepted above for a file just saved. Such a file
    // opens, but counts as modified.
    older[10] = '\xCE';
    std::ofstream(Path("Older.sdg").GetString(), std::ios::binary) << older;
    m_messages.Expect("written by an old version");
    EXPECT_TRUE(m_document.OnOpenDocument(Path("Older.sdg")));
    EXPECT_TRUE(m_document.IsModified());
    EXPECT_TRUE(m_document.OnOpenDocument(Path("Herd.sdg")));
    EXPECT_FALSE(m_document.IsModified());
}

// Its records would be read as damaged, and removed.
TEST_F(CMainDocTest, AHerdWhoseDogsHaveANewFieldIsNewer) {
    const auto saveAsNextVersion = [this] {
        // The schema is shared by the whole process, so this is done in the child process of
        // EXPECT_EXIT and ends with it. The file stays for the parent to open: m_folder was named
        // before the fork, so both use the same path.
        const_cast<CRecordSchema &>(AnimalSchema()).AddOldVersion({});
        _exit(m_document.OnSaveDocument(Path("Herd.sdg")) ? 0 : 1);
    };
    EXPECT_EXIT(saveAsNextVersion(), testing::ExitedWithCode(0), "");
    m_messages.Expect("later version");
    EXPECT_FALSE(m_document.OnOpenDocument(Path("Herd.sdg")));
}

TEST_F(CMainDocTest, NothingIsSavedWhileATransactionIsOpen) {
    {
        const CTransaction transaction(m_document);
        CRecord &contact = *m_document.m_contacts.CreateRecord();
        contact.SetText(field::Surname, "Unconfirmed");
        m_document.m_contacts.StoreNewRecord(contact);
        // Transactions do not nest: a second one on the same document throws.
        EXPECT_THROW(CTransaction{m_document}, CNotSupportedException);
        m_messages.Expect("being changed or saved just now");
        EXPECT_FALSE(m_document.OnSaveDocument(Path("D.sdg")));
        EXPECT_FALSE(FileExists(Path("D.sdg")));
    }
    EXPECT_EQ(m_document.m_contacts.GetRecordCount(), 0) << "left without a commit";
}

TEST_F(CMainDocTest, AFailedOpeningLeavesNoPathToSaveTo) {
    ASSERT_TRUE(m_document.OnSaveDocument(Path("A.sdg")));
    m_document.SetPathName(Path("A.sdg"), FALSE);
    const std::string saved = ReadFile(Path("A.sdg"));
    std::ofstream(Path("Letter.txt").GetString()) << "Dear Mrs Ashworth";
    m_messages.Expect("document expected");
    EXPECT_FALSE(m_document.OnOpenDocument(Path("Letter.txt")));
    EXPECT_FALSE(m_document.IsModified());

    int questions = 0;
    // Counts the question and returns false, as if the user had cancelled.
    const CValueScope prompt(g_documentHost.promptFileName, [&](auto &&...) { return ++questions < 0; });
    EXPECT_FALSE(m_document.DoFileSave());
    // Had the path of A.sdg survived the failed opening, the save would have gone there without a
    // question.
    EXPECT_EQ(questions, 1);
    EXPECT_EQ(ReadFile(Path("A.sdg")), saved);
}

TEST_F(CMainDocTest, RemindsOfBackupsEveryOtherDay) {
    ASSERT_TRUE(m_document.OnSaveDocument(Path("D.xyz"))); // notes 1 March
    for (int day = 9; day <= 12; ++day) {
        m_now = MakeTime(3, day);
        if (day == 10 || day == 12)
            m_messages.Expect("not been backed up for at least a week");
        ASSERT_TRUE(m_document.OnSaveDocument(Path("D.xyz")));
    }
    // The date is 7 days before the last reminder. By the same step the reminder on the 10th
    // leaves 3 March: the 11th is 8 days later and silent, as the 9th was after the 1st, and the
    // 12th is 9 days later and reminds.
    EXPECT_EQ(m_document.GetRecentLists().m_lastBackup, CDate(2026, 3, 5));
}

TEST_F(CMainDocTest, RemembersEachDatabaseByItsName) {
    ASSERT_TRUE(m_document.OnSaveDocument(Path("D.xyz")));
    m_document.SetPathName(Path("D.xyz"), FALSE);
    // Nothing is saved after this, yet the entry returns with D.xyz: it is kept outside the
    // database file, under the name set just before.
    m_document.AddRecentEmail("Smith");
    m_document.OnNewDocument();
    EXPECT_TRUE(m_document.GetRecentLists().m_emailAddresses.m_entries.IsEmpty());
    ASSERT_TRUE(m_document.OnOpenDocument(Path("D.xyz")));
    EXPECT_EQ(m_document.GetRecentLists().m_emailAddresses.m_entries, CStringArray{"Smith"});
    EXPECT_EQ(m_document.GetRecentLists().m_lastBackup, CDate(2026, 3, 1));
}

TEST_F(CMainDocTest, WordsTravelWithADatabaseAndStayWithIt) {
    SetTerm("Father", "Sire", true);
    m_document.m_hasOwnTerms = TRUE;
    ASSERT_TRUE(m_document.OnSaveDocument(Path("D.xyz")));
    m_document.OnNewDocument();
    // The usual word is put back by hand, so the "sire" expected below can only come from the
    // file.
    SetTerm("Father", "Father", true);
    ASSERT_TRUE(m_document.OnOpenDocument(Path("D.xyz")));
    EXPECT_EQ(ExpandTerms("~father~"), "sire");
    m_document.OnNewDocument();
    EXPECT_EQ(ExpandTerms("~father~"), "father");
}

TEST_F(CMainDocTest, CancellingANewDatabaseKeepsTheOpenOne) {
    g_mainDocHost.wantsSampleData = [] { return IDYES; };
    ASSERT_TRUE(m_document.OnNewDocument());
    g_mainDocHost.wantsSampleData = [] { return IDCANCEL; };
    EXPECT_FALSE(m_document.OnNewDocument());
    EXPECT_EQ(m_document.m_animals.GetRecordCount(), 30);
    EXPECT_TRUE(m_document.IsModified());
}

TEST_F(CMainDocTest, ANewDatabaseCanHaveASampleHerd) {
    g_mainDocHost.wantsSampleData = [] { return IDYES; };
    m_document.OnNewDocument();
    EXPECT_TRUE(m_document.IsModified());
    EXPECT_EQ(m_document.m_contacts.GetRecordCount(), 10);
    CRegister &dogs = m_document.m_animals;
    ASSERT_EQ(dogs.GetRecordCount(), 30);

    const struct {
        int number;
        const char *born, *registration;
    } expected[] = {
        {11, "19/11/1981", "XY 000011"}, {6, "23/02/1979", "XY 000006"}, {5, "28/05/1976", "XY 000005"},
        {30, "21/04/1976", "XY 000030"}, {2, "28/04/1976", "XY 000002"}, {8, "", ""},
    };
    const CTermMap terms = BuildSampleTerms();
    for (const auto &dog : expected) {
        CString name;
        name.Format("animal%dname", dog.number);
        CEntryMatchData filter;
        int found = kNoRecord;
        for (int position = 0; position < dogs.FindIndex("")->m_entries.GetSize(); ++position) {
            const int recordNo = dogs.FindIndex("")->m_entries[position];
            if (dogs.GetRecord(recordNo).GetText(field::Name) == *terms.Find(name))
                found = recordNo;
        }
        // Stops here if no dog matched, since kNoRecord is no record to read.
        ASSERT_NE(found, kNoRecord) << name.GetString();
        CRecord &record = dogs.GetRecord(found);
        EXPECT_EQ(record.GetText(field::RegistrationNo), dog.registration);
        const CDate born = record.GetDate(field::DateOfBirth);
        EXPECT_EQ(born.IsEmpty() ? CString() : born.Format("dd/mm/yyyy"), dog.born);
    }

    ASSERT_TRUE(m_document.OnSaveDocument(Path("Herd.sdg")));
    ASSERT_TRUE(m_document.OnOpenDocument(Path("Herd.sdg")));
    EXPECT_EQ(dogs.GetRecordCount(), 30);
    EXPECT_FALSE(m_document.IsModified());
}

} // namespace
