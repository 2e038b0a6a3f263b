#include "app/main_doc.h"

#include "app/sample_data.h"
#include "core/files/files.h"
#include "core/program/preferences.h"
#include "core/texts/numbers.h"
#include "db/transaction.h"
#include "platform/data/system/system.h"
#include "tests/records/kennel.h"

#include <csignal>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <sys/ptrace.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

std::int64_t MakeTime(int month, int day, int hour = 12, int minute = 0, int second = 0) {
    return FromLocalTime({2026, month, day, hour, minute, second});
}

std::string ReadFile(const CString &path) {
    std::ifstream stream(path.GetString(), std::ios::binary);
    return {std::istreambuf_iterator<char>(stream), {}};
}

// A database in an empty folder, with a clock that stands still.
class CMainDocTest : public testing::Test {
protected:
    CMainDocTest() {
        std::filesystem::remove_all(m_folder.GetString());
        std::filesystem::create_directories(m_folder.GetString());
        CSettingsStore::Get().SetFolder(m_folder + "/settings");
        System().now = [this] { return m_now; };
        g_nBackupCount = 2;
        g_nAutoSaveMinutes = 0;
        m_document.OnNewDocument();
    }
    ~CMainDocTest() override {
        g_mainDocWindows = {};
        std::filesystem::remove_all(m_folder.GetString());
    }

    CString Path(const char *name) const { return m_folder + "/" + name; }
    void SetContents(int number) { // something to recognise a file by
        m_document.BeginCommit(1);
        CRecord &contact = *m_document.m_contacts.CreateRecord();
        contact.SetText(field::Surname, "Smith " + FormatIntText(number));
        m_document.m_contacts.StoreNewRecord(contact);
        m_document.Commit(TRUE);
    }
    int CountContactsIn(const char *name) {
        CMainDoc other;
        other.SetSmallMemoryLimits(TRUE);
        return FileExists(Path(name)) && other.OnOpenDocument(Path(name)) ? other.m_contacts.GetRecordCount() : 0;
    }

private:
    struct CKinds {
        CKinds() { DefineKinds(); }
    } m_kinds;

protected:
    const CString m_folder = CString(testing::TempDir() + "main_doc_test" + std::to_string(getpid()));
    CScopedSystem m_system;
    std::int64_t m_now = MakeTime(3, 1);
    CMessageScript m_messages;
    CHostScript m_host;
    CMainDoc m_document;
};

TEST_F(CMainDocTest, RefusesFilesOfOtherKindsAndLaterVersions) {
    ASSERT_TRUE(m_document.OnSaveDocument(Path("Herd.sdg")));
    const std::string saved = ReadFile(Path("Herd.sdg"));
    EXPECT_EQ(saved.substr(0, 18), std::string("\x13\xFD\x0B\0\5keldo\xCF\0\0\0\0\0\x0C\xFD", 18));

    const struct {
        int at;
        const char *bytes;
        const char *message;
    } changes[] = {
        {0, "\x0C", "document expected) (1)"},
        {2, "\x0C", "document format) (1)"},
        {5, "KELDO", "document format) (2)"},
        {10, "\xD0", "later version of Stirpex. You will need to upgrade"},
    };
    for (const auto &change : changes) {
        std::string damaged = saved;
        damaged.replace(change.at, strlen(change.bytes), change.bytes);
        std::ofstream(Path("Damaged.sdg").GetString(), std::ios::binary) << damaged;
        m_messages.Expect(change.message);
        EXPECT_FALSE(m_document.OnOpenDocument(Path("Damaged.sdg")));
        EXPECT_FALSE(m_document.IsModified());
    }

    std::string older = saved;
    older[10] = '\xCE';
    std::ofstream(Path("Older.sdg").GetString(), std::ios::binary) << older;
    m_messages.Expect("written by an old version");
    EXPECT_TRUE(m_document.OnOpenDocument(Path("Older.sdg")));
    EXPECT_TRUE(m_document.IsModified());
    EXPECT_TRUE(m_document.OnOpenDocument(Path("Herd.sdg")));
    EXPECT_FALSE(m_document.IsModified());
}

// Does the work in a child process, which is killed before its nth system call. False when it had ended by then.
bool KillBeforeSystemCall(int n, const std::function<void()> &work) {
    const pid_t child = fork();
    if (child == 0) {
        if (ptrace(PTRACE_TRACEME, 0, nullptr, nullptr) == 0 && raise(SIGSTOP) == 0)
            work();
        _exit(0);
    }
    int status = 0;
    waitpid(child, &status, 0);
    for (int stops = 0; stops < 2 * n - 1 && WIFSTOPPED(status); ++stops) { // one on the way in, one on the way out
        ptrace(PTRACE_SYSCALL, child, nullptr, nullptr);
        waitpid(child, &status, 0);
    }
    if (!WIFSTOPPED(status))
        return false;
    kill(child, SIGKILL);
    waitpid(child, &status, 0);
    return true;
}

TEST_F(CMainDocTest, KilledAtAnyMomentOfASaveItLeavesAWholeDatabase) {
    if (!KillBeforeSystemCall(1, [] {}))
        GTEST_SKIP() << "processes can't be traced here";
    for (int backups : {0, 2}) {
        g_nBackupCount = backups;
        int oldOnes = 0, newOnes = 0;
        for (bool wasKilled = true; wasKilled;) {
            ASSERT_TRUE(m_document.OnSaveDocument(Path("D.sdg")));
            const int before = m_document.m_contacts.GetRecordCount();
            SetContents(before);
            wasKilled = KillBeforeSystemCall(oldOnes + newOnes + 1, [&] { m_document.OnSaveDocument(Path("D.sdg")); });
            ASSERT_TRUE(FileExists(Path("D.sdg"))) << "killed before call " << oldOnes + newOnes + 1;
            const int after = CountContactsIn("D.sdg");
            ASSERT_TRUE(after == before || after == before + 1);
            ++(after == before ? oldOnes : newOnes);
        }
        EXPECT_GT(oldOnes, 5);
        EXPECT_GT(newOnes, 1);
    }
}

TEST_F(CMainDocTest, APrivateDatabaseStaysPrivate) {
    namespace fs = std::filesystem;
    const fs::perms kPrivate = fs::perms::owner_read | fs::perms::owner_write;
    ASSERT_TRUE(m_document.OnSaveDocument(Path("D.sdg")));
    fs::permissions(Path("D.sdg").GetString(), kPrivate);
    for (int call = 1; KillBeforeSystemCall(call, [&] { m_document.OnSaveDocument(Path("D.sdg")); }); ++call)
        for (const fs::directory_entry &file : fs::directory_iterator(m_folder.GetString()))
            ASSERT_TRUE(file.is_directory() || file.status().permissions() == kPrivate) << file.path();
    ASSERT_TRUE(m_document.OnSaveDocument(Path("D.sdg")));
    EXPECT_EQ(fs::status(Path("D.sdg").GetString()).permissions(), kPrivate);
}

TEST_F(CMainDocTest, NothingIsSavedWhileATransactionIsOpen) {
    {
        const CTransaction transaction(m_document);
        CRecord &contact = *m_document.m_contacts.CreateRecord();
        contact.SetText(field::Surname, "Unconfirmed");
        m_document.m_contacts.StoreNewRecord(contact);
        EXPECT_THROW(CTransaction{m_document}, CNotSupportedException);
        EXPECT_FALSE(m_document.OnSaveDocument(Path("D.sdg")));
        EXPECT_FALSE(FileExists(Path("D.sdg")));
    }
    EXPECT_EQ(m_document.m_contacts.GetRecordCount(), 0) << "left without a commit";
}

TEST_F(CMainDocTest, KeepsNumberedBackupsUntilItSavesByItself) {
    for (int contents = 1; contents <= 4; ++contents) {
        SetContents(contents);
        ASSERT_TRUE(m_document.OnSaveDocument(Path("D.xyz")));
    }
    EXPECT_EQ(CountContactsIn("D.xyz"), 4);
    EXPECT_EQ(CountContactsIn("D.xy1"), 3);
    EXPECT_EQ(CountContactsIn("D.xy2"), 2);
    EXPECT_FALSE(FileExists(Path("D.xy3")));

    m_document.SetPathName(Path("D.xyz"), FALSE);
    g_nAutoSaveMinutes = 5;
    SetContents(5);
    m_now = MakeTime(3, 1, 10, 0, 1); // the change is seen
    m_document.TrimMemory(0);
    m_now = MakeTime(3, 1, 10, 5, 1);
    m_document.TrimMemory(0);
    EXPECT_EQ(CountContactsIn("D.xyz"), 4);
    m_now += 1;
    m_document.TrimMemory(0);
    EXPECT_EQ(CountContactsIn("D.xyz"), 5);
    EXPECT_TRUE(m_document.IsModified());

    SetContents(6);
    ASSERT_TRUE(m_document.OnSaveDocument(Path("D.xyz")));
    EXPECT_EQ(CountContactsIn("D.xyz"), 6);
    EXPECT_EQ(CountContactsIn("D.xy1"), 4);
    EXPECT_EQ(CountContactsIn("D.xy2"), 3);
}

TEST_F(CMainDocTest, SavesAnOpenedBackupUnderItsOwnName) {
    for (int contents = 1; contents <= 3; ++contents) {
        SetContents(contents);
        ASSERT_TRUE(m_document.OnSaveDocument(Path("D.xyz")));
    }
    for (int backupCount : {2, 1, 0}) { // with another number, and with none left
        g_nBackupCount = backupCount;
        ASSERT_TRUE(m_document.OnOpenDocument(Path("D.xy1")));
        const int before = m_document.m_contacts.GetRecordCount();
        SetContents(10 + backupCount);
        ASSERT_TRUE(m_document.OnSaveDocument(Path("D.xy1")));
        EXPECT_EQ(CountContactsIn("D.xy1"), before + 1);
    }
}

TEST_F(CMainDocTest, SavesTheFileBehindALink) {
    std::filesystem::create_directories(Path("real").GetString());
    ASSERT_TRUE(m_document.OnSaveDocument(Path("real/D.xyz")));
    std::filesystem::create_symlink("real/D.xyz", Path("Link.abc").GetString());
    SetContents(1);
    ASSERT_TRUE(m_document.OnSaveDocument(Path("Link.abc")));
    EXPECT_TRUE(std::filesystem::is_symlink(Path("Link.abc").GetString()));
    EXPECT_EQ(CountContactsIn("real/D.xyz"), 1);
}

TEST_F(CMainDocTest, NothingIsLostWhenSavingFails) {
    m_messages.Expect("Filename must have an extension");
    std::filesystem::create_directories(Path("a.b").GetString());
    EXPECT_FALSE(m_document.OnSaveDocument(Path("a.b/Kennel")));
    EXPECT_TRUE(std::filesystem::is_empty(Path("a.b").GetString()));

    SetContents(1);
    ASSERT_TRUE(m_document.OnSaveDocument(Path("D.xyz")));
    const std::string saved = ReadFile(Path("D.xyz"));
    SetContents(2);
    std::filesystem::create_directories(Path("_$t7m6p5.123/full").GetString()); // can't be removed
    m_messages.Expect("already exists - cannot continue");
    EXPECT_FALSE(m_document.OnSaveDocument(Path("D.xyz")));
    EXPECT_EQ(ReadFile(Path("D.xyz")), saved);
    EXPECT_TRUE(m_document.IsModified());
    std::filesystem::remove_all(Path("_$t7m6p5.123").GetString());

    m_messages.Expect(Path("gone") + " was not found");
    EXPECT_FALSE(m_document.OnSaveDocument(Path("gone/D.xyz")));

    std::filesystem::create_directories(Path("D.xy2/full").GetString()); // the oldest backup can't go
    m_messages.Expect("Failed to delete");
    EXPECT_FALSE(m_document.OnSaveDocument(Path("D.xyz")));
    EXPECT_EQ(ReadFile(Path("D.xyz")), saved);
    EXPECT_TRUE(m_document.IsModified());
}

TEST_F(CMainDocTest, AFailedOpeningLeavesNoPathToSaveTo) {
    ASSERT_TRUE(m_document.OnSaveDocument(Path("A.sdg")));
    m_document.SetPathName(Path("A.sdg"), FALSE);
    const std::string saved = ReadFile(Path("A.sdg"));
    std::ofstream(Path("Letter.txt").GetString()) << "Dear Mrs Ashworth";
    m_messages.Expect("document expected");
    EXPECT_FALSE(m_document.OnOpenDocument(Path("Letter.txt")));
    EXPECT_FALSE(m_document.IsModified());

    static int questions;
    questions = 0;
    DocumentHost().promptFileName = [](CDocument &, CString &, UINT, bool) -> BOOL { return ++questions < 0; };
    EXPECT_FALSE(m_document.DoFileSave());
    DocumentHost().promptFileName = nullptr;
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
    EXPECT_EQ(m_document.GetRecentLists().m_lastBackup, CDate(2026, 3, 5));
}

TEST_F(CMainDocTest, RemembersEachDatabaseByItsName) {
    ASSERT_TRUE(m_document.OnSaveDocument(Path("D.xyz")));
    m_document.SetPathName(Path("D.xyz"), FALSE);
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
    SetTerm("Father", "Father", true);
    ASSERT_TRUE(m_document.OnOpenDocument(Path("D.xyz")));
    EXPECT_EQ(ExpandTerms("~father~"), "sire");
    m_document.OnNewDocument();
    EXPECT_EQ(ExpandTerms("~father~"), "father");
}

TEST_F(CMainDocTest, ANewDatabaseCanHaveASampleHerd) {
    g_mainDocWindows.wantsSampleData = [] { return TRUE; };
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
