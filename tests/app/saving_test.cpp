// What is saved stays saved: killed saves, other programs, other people, protected files.

#include "tests/app/main_doc_fixture.h"

#include "platform/data/base/scopes.h"
#include "platform/data/files/file.h"

#include <csignal>
#include <linux/filter.h>
#include <linux/seccomp.h>
#include <map>
#include <sys/mount.h>
#include <sys/prctl.h>
#include <sys/ptrace.h>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <utility>

namespace {

using SavingTest = CMainDocTest;

// Does the work in a child process, which stops at a system call once it is time. 0 when it had ended by then.
pid_t StopWhen(const std::function<bool()> &isTime, const std::function<void()> &work) {
    // The child gets a copy of the memory. What the work does to a document is not seen by the
    // parent, which can learn the result only from the files.
    const pid_t child = fork();
    if (child == 0) {
        // Stopping itself lets the parent take over before the work begins. If tracing is refused,
        // the work is left out and the child just ends.
        if (ptrace(PTRACE_TRACEME, 0, nullptr, nullptr) == 0 && raise(SIGSTOP) == 0)
            work();
        // Leaves without returning, or the child would go on with the remaining tests as a second
        // test program.
        _exit(0);
    }
    int status = 0;
    waitpid(child, &status, 0);
    // Asks isTime at the first stop already, then whenever a system call begins or ends.
    while (WIFSTOPPED(status) && !isTime()) {
        ptrace(PTRACE_SYSCALL, child, nullptr, nullptr);
        waitpid(child, &status, 0);
    }
    // A child that is returned is still stopped, and the caller has to kill or release it and then
    // wait for it. One that has ended was already collected by waitpid.
    return WIFSTOPPED(status) ? child : 0;
}

// Before its nth system call. False when it had ended by then.
bool KillBeforeSystemCall(int n, const std::function<void()> &work) {
    // The initial stop uses up one count as well. For n = 3 it starts at 5: the initial stop and
    // both stops of calls 1 and 2 bring it to 0, which is met on the way into call 3.
    int stops = 2 * n - 1; // one on the way in, one on the way out
    const pid_t child = StopWhen([&] { return stops-- == 0; }, work);
    if (child == 0)
        return false;
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    return true;
}

TEST_F(SavingTest, KilledAtAnyMomentOfASaveItLeavesAWholeDatabase) {
    // Even empty work needs a system call to end the process, so false here means that tracing is
    // refused.
    if (!KillBeforeSystemCall(1, [] {}))
        GTEST_SKIP() << "processes can't be traced here";
    for (int backups : {0, 2}) {
        g_nBackupCount = backups;
        // Each round ends in one of the two counts, so their sum plus 1 is the number of the next
        // call to be killed at. The loop ends with the first save that runs to its end.
        int oldOnes = 0, newOnes = 0;
        for (bool wasKilled = true; wasKilled;) {
            std::filesystem::remove(Path("D.sdg").GetString()); // the last one may have changed it
            ASSERT_TRUE(m_document.OnSaveDocument(Path("D.sdg")));
            const int before = m_document.m_contacts.GetRecordCount();
            // Adds one contact. The file holds the number before, the document one more, so
            // counting the contacts in the file tells which version survived.
            SetContents(before);
            wasKilled = KillBeforeSystemCall(oldOnes + newOnes + 1, [&] { m_document.OnSaveDocument(Path("D.sdg")); });
            ASSERT_TRUE(FileExists(Path("D.sdg"))) << "killed before call " << oldOnes + newOnes + 1;
            const int after = CountContactsIn("D.sdg");
            ASSERT_TRUE(after == before || after == before + 1);
            ++(after == before ? oldOnes : newOnes);
        }
        // The kills must have hit both sides of the moment when the new file takes over. The save
        // that ended by itself counts as a new one, so more than 1 demands at least one kill after
        // that moment.
        EXPECT_GT(oldOnes, 5);
        EXPECT_GT(newOnes, 1);
    }
}

// As on a stick, for the rest of this process.
void RefuseSecondNames() {
    // Loads the number of the system call and compares it. link jumps over the next test to the
    // refusal, linkat falls through to it, and other calls jump on to the permission. The refused
    // ones fail with EPERM, as on a file system without hard links.
    sock_filter filter[] = {
        BPF_STMT(BPF_LD | BPF_W | BPF_ABS, offsetof(seccomp_data, nr)),
        BPF_JUMP(BPF_JMP | BPF_JEQ | BPF_K, SYS_link, 1, 0),
        BPF_JUMP(BPF_JMP | BPF_JEQ | BPF_K, SYS_linkat, 0, 1),
        BPF_STMT(BPF_RET | BPF_K, SECCOMP_RET_ERRNO | EPERM),
        BPF_STMT(BPF_RET | BPF_K, SECCOMP_RET_ALLOW),
    };
    const sock_fprog program{std::size(filter), filter};
    // Without special rights the kernel accepts a filter only after PR_SET_NO_NEW_PRIVS. A filter
    // can't be taken off again, which is why the tests call this in a child process.
    if (prctl(PR_SET_NO_NEW_PRIVS, 1, 0, 0, 0) != 0 || prctl(PR_SET_SECCOMP, SECCOMP_MODE_FILTER, &program) != 0)
        _exit(1);
}

TEST_F(SavingTest, KilledOnAStickItLeavesWholeDatabasesAndBackups) {
    if (!KillBeforeSystemCall(1, [] {}))
        GTEST_SKIP() << "processes can't be traced here";
    // Added once, before the saves, so that each database and backup below must hold exactly one
    // contact.
    SetContents(1);
    for (bool hasRoom : {true, false}) {
        // A folder that isn't empty occupies the name used for copying, so the save has to manage
        // without that copy.
        if (!hasRoom)
            std::filesystem::create_directories(Path("D.sdg.being-copied/full").GetString());
        bool wasKilled = true;
        for (int call = 1; wasKilled; ++call) {
            for (const char *name : {"D.sdg", "D.sd1", "D.sd2", "D.sdg.being-replaced"})
                std::filesystem::remove(Path(name).GetString());
            // The first save makes D.sdg, the second also D.sd1. The save in the child is the
            // third, and it is killed while both exist.
            for (int times = 0; times < 2; ++times)
                ASSERT_TRUE(m_document.OnSaveDocument(Path("D.sdg")));
            wasKilled = KillBeforeSystemCall(call, [&] {
                RefuseSecondNames();
                m_document.OnSaveDocument(Path("D.sdg"));
            });
            // A new document stands for the next start after the kill. Its save has to complete
            // the set: even after a kill at call 1, when D.sdg and D.sd1 are as before, it adds
            // D.sd2.
            CMainDoc opened;
            opened.SetSmallMemoryLimits(TRUE);
            ASSERT_TRUE(opened.OnOpenDocument(Path("D.sdg"))) << "killed before call " << call;
            ASSERT_TRUE(opened.OnSaveDocument(Path("D.sdg")));
            for (const char *name : {"D.sdg", "D.sd1", "D.sd2"})
                ASSERT_EQ(CountContactsIn(name), 1) << name << ", killed before call " << call;
        }
    }
}

TEST_F(SavingTest, ATemporaryNameLostWhileTheOldFileIsCopiedIsNotUsed) {
    if (!KillBeforeSystemCall(1, [] {}))
        GTEST_SKIP() << "processes can't be traced here";
    ASSERT_TRUE(m_document.DoSave(Path("Annas.sdg")));
    const std::string annas = ReadFile(Path("Annas.sdg"));
    SetContents(1);
    // The child is held as soon as the copy appears, in the middle of its save. The parent can
    // then change the folder at a known moment.
    const pid_t saving = StopWhen([&] { return FileExists(Path("Annas.sdg.being-copied")); },
                                  [&] {
                                      RefuseSecondNames();
                                      m_messages.Expect("Another program may be using it");
                                      m_document.DoFileSave();
                                  });
    // 0 would mean that the save ended without the copy being seen, and the rest would test
    // nothing.
    ASSERT_NE(saving, 0);
    std::ofstream(Path("new").GetString()) << "Ben's";
    // Renaming replaces the child's temporary file by a finished one with other contents. If the
    // save went by the name alone, it would put this file in the place of the database.
    std::filesystem::rename(Path("new").GetString(), Path("_$t7m6p5.123").GetString());
    // Lets the child run on untraced. Its own checks don't reach this process, so the files are
    // examined once it has ended.
    ptrace(PTRACE_DETACH, saving, nullptr, nullptr);
    waitpid(saving, nullptr, 0);
    EXPECT_TRUE(ReadFile(Path("Annas.sdg")) == annas);
    EXPECT_EQ(ReadFile(Path("_$t7m6p5.123")), "Ben's");
}

TEST_F(SavingTest, APrivateDatabaseStaysPrivate) {
    namespace fs = std::filesystem;
    const fs::perms kPrivate = fs::perms::owner_read | fs::perms::owner_write;
    for (int call = 1, wasKilled = true; wasKilled; ++call) {
        // With the old file gone, the save below makes no backup of it. Otherwise the second save
        // of a round would not be the one that decides the permissions.
        fs::remove(Path("D.sdg").GetString());
        ASSERT_TRUE(m_document.OnSaveDocument(Path("D.sdg")));
        fs::permissions(Path("D.sdg").GetString(), kPrivate);
        wasKilled = KillBeforeSystemCall(call, [&] { m_document.OnSaveDocument(Path("D.sdg")); });
        // Looks at whatever the kill left in the folder, so temporary files and backups must not
        // be readable by others for a moment either.
        for (const fs::directory_entry &file : fs::directory_iterator(m_folder.GetString()))
            ASSERT_TRUE(file.is_directory() || file.status().permissions() == kPrivate) << file.path();
    }
}

TEST_F(SavingTest, KeepsNumberedBackupsUntilItSavesByItself) {
    for (int contents = 1; contents <= 4; ++contents) {
        SetContents(contents);
        ASSERT_TRUE(m_document.OnSaveDocument(Path("D.xyz")));
    }
    // The last character of the extension becomes the number. Of the four versions 4, 3 and 2
    // remain, and 1 has dropped out.
    EXPECT_EQ(CountContactsIn("D.xyz"), 4);
    EXPECT_EQ(CountContactsIn("D.xy1"), 3);
    EXPECT_EQ(CountContactsIn("D.xy2"), 2);
    EXPECT_FALSE(FileExists(Path("D.xy3")));

    m_document.SetPathName(Path("D.xyz"), FALSE);
    g_nAutoSaveMinutes = 5;
    SetContents(5);
    m_now = MakeTime(3, 1, 10, 0, 1); // the change is seen
    m_document.TrimMemory(0);
    // Exactly five minutes after the change was seen is still too early; one millisecond more
    // brings the save.
    m_now = MakeTime(3, 1, 10, 5, 1);
    m_document.TrimMemory(0);
    EXPECT_EQ(CountContactsIn("D.xyz"), 4);
    m_now += 1;
    m_document.TrimMemory(0);
    EXPECT_EQ(CountContactsIn("D.xyz"), 5);
    // Saving by itself doesn't count as the user's decision, so closing still asks.
    EXPECT_TRUE(m_document.IsModified());

    SetContents(6);
    ASSERT_TRUE(m_document.OnSaveDocument(Path("D.xyz")));
    EXPECT_EQ(CountContactsIn("D.xyz"), 6);
    // Version 5 was saved by the program itself and takes no place among the backups. The last
    // ones saved by hand, 4 and 3, do.
    EXPECT_EQ(CountContactsIn("D.xy1"), 4);
    EXPECT_EQ(CountContactsIn("D.xy2"), 3);

    for (int contents = 7; contents <= 9; ++contents) {
        SetContents(contents);
        ASSERT_TRUE(m_document.AutoSave());
    }
    m_document.SetModifiedFlag();
    // Answering No keeps what is in D.xyz, the automatically saved 9, and closing may go on.
    m_messages.Expect("The version before them is kept as " + Path("D.xy1"), IDNO);
    EXPECT_TRUE(m_document.SaveModified());
    EXPECT_EQ(CountContactsIn("D.xyz"), 9);
    EXPECT_EQ(CountContactsIn("D.xy1"), 6) << "what was saved by hand";
}

TEST_F(SavingTest, WhatWasSavedByHandStaysHoweverOftenItIsSavedByItself) {
    for (g_nBackupCount = 1; g_nBackupCount <= 2; ++g_nBackupCount) {
        m_document.OnNewDocument();
        ASSERT_TRUE(m_document.DoSave(Path("D.sdg")));
        const std::string byHand = ReadFile(Path("D.sdg"));
        for (int session = 1; session <= 4; ++session) {
            // Each session opens the result of the last one and adds one contact, which makes 4 in
            // the end. Reopening makes the document forget what it knew of earlier saves, so the
            // version saved by hand must be recognised without that.
            ASSERT_TRUE(m_document.OnOpenDocument(Path("D.sdg")));
            m_document.SetPathName(Path("D.sdg"), FALSE);
            SetContents(session);
            ASSERT_TRUE(m_document.AutoSave());
        }
        // It is kept under number 3, beyond the one or two backups that are set.
        EXPECT_TRUE(ReadFile(Path("D.sd3")) == byHand);
        EXPECT_EQ(CountContactsIn("D.sdg"), 4);
    }
}

TEST_F(SavingTest, OneMoreClickOnSavePushesNoBackupOut) {
    for (int contents = 1; contents <= 3; ++contents) {
        SetContents(contents);
        // The first version is saved once, the other two three times each. These are seven saves,
        // but only a changed version may move the backups on: 3 is in D.sdg, 2 in D.sd1 and 1 in
        // D.sd2.
        for (int click = contents == 1 ? 2 : 0; click < 3; ++click)
            ASSERT_TRUE(m_document.DoSave(Path("D.sdg")));
    }
    EXPECT_EQ(CountContactsIn("D.sd1"), 2);
    EXPECT_EQ(CountContactsIn("D.sd2"), 1);
    m_document.OnNewDocument();
    ASSERT_TRUE(m_document.DoSave(Path("D.sdg")));
    EXPECT_EQ(CountContactsIn("D.sd1"), 3) << "another database takes its place";
}

TEST_F(SavingTest, WorkInAnOpenedBackupIsSavedUnderAnotherName) {
    ASSERT_TRUE(m_document.DoSave(Path("Herd.sdg")));
    ASSERT_TRUE(m_document.DoSave(Path("Herd.2024")));
    const std::string backup = ReadFile(Path("Herd.sdg"));
    for (const auto &[name, proposed] : {std::pair("Herd.sd1", "Herd 2.sdg"), // Herd.sdg may be newer
                                         {"HERD.SD9", "HERD.sdg"},
                                         {"Herd.2024.sd1", "Herd.2024 2.sdg"}, // or both would have the same backups
                                         {"Zwinger v.d.Aue.bak", "Zwinger v.d.Aue.sdg"}}) {
        std::ofstream(Path(name).GetString()) << backup;
        ASSERT_TRUE(m_document.OnOpenDocument(Path(name)));
        m_document.SetPathName(Path(name), FALSE);
        SetContents(1);
        EXPECT_FALSE(m_document.AutoSave()) << "asks nothing";

        std::vector<CString> proposals;
        // Stands in for the file dialog. The first answer is again a backup's name, so the program
        // must ask a second time and propose Mine.sdg, which is accepted unchanged.
        const CValueScope prompt(g_documentHost.promptFileName, [&](CString &path, auto &&...) {
            proposals.push_back(path);
            if (proposals.size() == 1)
                path = Path("Mine.bak");
            return TRUE;
        });
        EXPECT_TRUE(m_document.DoFileSave());
        EXPECT_EQ(proposals, (std::vector{Path(proposed), Path("Mine.sdg")}));
        EXPECT_EQ(m_document.GetPathName(), Path("Mine.sdg"));
        EXPECT_EQ(CountContactsIn("Mine.sdg"), 1);
        EXPECT_TRUE(ReadFile(Path(name)) == backup);
        // The next round must find the name free again, or its second proposal would differ.
        CFile::Remove(Path("Mine.sdg"));
    }
}

TEST_F(SavingTest, SavesAnOpenedBackupUnderItsOwnName) {
    for (int contents = 1; contents <= 3; ++contents) {
        SetContents(contents);
        ASSERT_TRUE(m_document.OnSaveDocument(Path("D.xyz")));
    }
    for (int backupCount : {2, 1, 0}) { // with another number, and with none left
        g_nBackupCount = backupCount;
        ASSERT_TRUE(m_document.OnOpenDocument(Path("D.xy1")));
        // Read after opening, as each round adds to the last: D.xy1 grows from 2 to 3, 4 and 5.
        const int before = m_document.m_contacts.GetRecordCount();
        SetContents(10 + backupCount);
        ASSERT_TRUE(m_document.OnSaveDocument(Path("D.xy1")));
        EXPECT_EQ(CountContactsIn("D.xy1"), before + 1);
    }
}

TEST_F(SavingTest, ANameThatEndsInADigitLeavesItsNeighboursAlone) {
    // Replacing the last digit of Herd.2024 by a 1 would give this very name, so its backup has to
    // be called Herd.2024.sd1 instead.
    std::ofstream(Path("Herd.2021").GetString()) << "another herd";
    std::filesystem::create_symlink("Herd.2024", Path("Link.sdg").GetString());
    for (const char *name : {"Herd.2024", "Link.sdg"}) {
        SetContents(m_document.m_contacts.GetRecordCount() + 1);
        ASSERT_TRUE(m_document.DoSave(Path(name)));
    }
    EXPECT_EQ(ReadFile(Path("Herd.2021")), "another herd");
    // The save through the link is the second one to reach Herd.2024, so the version with one
    // contact becomes the backup, named after the real file and not after the link.
    EXPECT_EQ(CountContactsIn("Herd.2024.sd1"), 1);
}

TEST_F(SavingTest, SavesTheFileBehindALink) {
    std::filesystem::create_directories(Path("real").GetString());
    ASSERT_TRUE(m_document.OnSaveDocument(Path("real/D.xyz")));
    std::filesystem::create_symlink("real/D.xyz", Path("Link.abc").GetString());
    SetContents(1);
    ASSERT_TRUE(m_document.OnSaveDocument(Path("Link.abc")));
    // A save that renames its new file over the link would leave a plain file here and the old
    // contents in real/D.xyz.
    EXPECT_TRUE(std::filesystem::is_symlink(Path("Link.abc").GetString()));
    EXPECT_EQ(CountContactsIn("real/D.xyz"), 1);
}

TEST_F(SavingTest, NothingIsLostWhenSavingFails) {
    m_messages.Expect("Filename must have an extension");
    // The dot in the folder's name must not pass for an extension of Kennel.
    std::filesystem::create_directories(Path("a.b").GetString());
    EXPECT_FALSE(m_document.OnSaveDocument(Path("a.b/Kennel")));
    EXPECT_TRUE(std::filesystem::is_empty(Path("a.b").GetString()));

    SetContents(1);
    ASSERT_TRUE(m_document.OnSaveDocument(Path("D.xyz")));
    const std::string saved = ReadFile(Path("D.xyz"));
    SetContents(2);
    // Occupies the temporary name that a save needs. The folder is not empty, so a plain remove
    // fails.
    std::filesystem::create_directories(Path("_$t7m6p5.123/full").GetString()); // can't be removed
    m_messages.Expect("already exists - cannot continue");
    EXPECT_FALSE(m_document.OnSaveDocument(Path("D.xyz")));
    EXPECT_EQ(ReadFile(Path("D.xyz")), saved);
    EXPECT_TRUE(m_document.IsModified());
    std::filesystem::remove_all(Path("_$t7m6p5.123").GetString());

    m_messages.Expect(Path("gone") + " was not found");
    EXPECT_FALSE(m_document.OnSaveDocument(Path("gone/D.xyz")));
}

// Runs in a second process, with a document of its own, until it ends or is killed.
class COtherProgram {
public:
    // In the child fork returns 0, so it does the work and ends inside this constructor. Only the
    // parent gets an object to use.
    explicit COtherProgram(const std::function<void()> &work) : m_id(fork()) {
        if (m_id != 0)
            return;
        g_messageHost.show = [](auto &&...) { return IDCANCEL; };
        work();
        _exit(0);
    }
    ~COtherProgram() { Kill(); }
    void Kill() {
        // A failed fork leaves -1 in m_id, and kill would send that to every process it may reach.
        // Setting m_id to 0 makes a second call harmless, such as the destructor's after Kill. A
        // child that ended by itself is collected here too.
        if (m_id > 0 && kill(m_id, SIGKILL) == 0)
            waitpid(std::exchange(m_id, 0), nullptr, 0);
    }

private:
    pid_t m_id;
};

TEST_F(SavingTest, ANameThatARunningProgramHoldsIsLeftToIt) {
    const CString temporary = Path("_$t7m6p5.123");
    COtherProgram other([&] {
        CNewFile file(temporary, {});
        file.Write("half", 4);
        pause();
    });
    // Waits until the other process has created and written the file, as nothing else tells when
    // it is ready.
    while (ReadFile(temporary) != "half")
        usleep(1000);
    m_messages.Expect("_$t7m6p5.123 already exists - cannot continue");
    EXPECT_FALSE(m_document.OnSaveDocument(Path("D.sdg")));
    EXPECT_EQ(ReadFile(temporary), "half");
    other.Kill();
    // The killed process leaves its file behind. What counts is whether somebody still holds it,
    // not whether the name exists.
    EXPECT_TRUE(m_document.OnSaveDocument(Path("D.sdg"))) << "nobody has it any more";
    EXPECT_FALSE(FileExists(temporary));
}

TEST_F(SavingTest, WhoeverReportsSuccessHasSavedHisOwnDogs) {
    const CValueScope silent(g_messageHost.show, [](auto &&...) { return IDCANCEL; });
    const auto saveOften = [&](const CString &path) {
        std::string own;
        for (int saved = 0; saved < 100;) {
            // Both processes save into the same folder and get in each other's way. A refused save
            // is allowed and not counted; a reported success must have put the right bytes there.
            if (!m_document.OnSaveDocument(path)) // the other one is at it
                continue;
            if (saved++ == 0)
                own = ReadFile(path);
            if (ReadFile(path) != own)
                std::ofstream(Path("failed").GetString()) << path;
        }
    };
    COtherProgram other([&] {
        // Makes the child's database differ from the parent's, so that a mix-up shows in the
        // bytes.
        SetContents(1);
        saveOften(Path("B.sdg"));
    });
    saveOften(Path("A.sdg"));
    EXPECT_EQ(ReadFile(Path("failed")), "");
}

TEST_F(SavingTest, NobodysWorkIsReplacedWithoutAQuestion) {
    g_nBackupCount = 0;
    g_nAutoSaveMinutes = 5;
    SetContents(1);
    ASSERT_TRUE(m_document.DoSave(Path("D.sdg")));
    SetContents(2);
    ASSERT_TRUE(m_document.AutoSave());
    const auto saveElsewhere = [&] {
        CMainDoc other;
        other.SetSmallMemoryLimits(TRUE);
        ASSERT_TRUE(other.OnOpenDocument(Path("D.sdg")));
        // A small change that alters the bytes of the file without adding a contact.
        other.m_hasOwnTerms = !other.m_hasOwnTerms;
        ASSERT_TRUE(other.OnSaveDocument(Path("D.sdg")));
    };
    saveElsewhere();
    const std::string others = ReadFile(Path("D.sdg"));

    SetContents(3);
    // Saving by itself can't ask, so it has to leave the file alone.
    EXPECT_FALSE(m_document.AutoSave());
    m_messages.Expect("Somebody else, or another program, has changed", IDNO);
    EXPECT_FALSE(m_document.DoFileSave());
    EXPECT_EQ(ReadFile(Path("D.sdg")), others);
    EXPECT_TRUE(m_document.IsModified());

    m_messages.Expect("the other version is kept as " + Path("D.sd1"), IDYES);
    EXPECT_TRUE(m_document.DoFileSave());
    EXPECT_EQ(CountContactsIn("D.sdg"), 3);
    // The other version is kept although the number of backups is set to 0.
    EXPECT_EQ(ReadFile(Path("D.sd1")), others);
    EXPECT_TRUE(m_document.DoFileSave()) << "now it is this program's again";
}

TEST_F(SavingTest, SavesByItselfOnlyWhatHasChanged) {
    g_nAutoSaveMinutes = 5;
    SetContents(1);
    ASSERT_TRUE(m_document.DoSave(Path("D.sdg")));
    // Passes twelve minutes in steps of one, enough for the interval of five to run out twice.
    const auto wait = [&] {
        for (int minute = 0; minute < 12; ++minute, m_now += 60'000)
            m_document.TrimMemory(0);
    };
    SetContents(2);
    wait();
    EXPECT_EQ(CountContactsIn("D.sdg"), 2);
    std::filesystem::remove(Path("D.sdg").GetString());
    wait();
    // Nothing has changed since the last save, so the missing file is not written again.
    EXPECT_FALSE(FileExists(Path("D.sdg")));
    EXPECT_TRUE(m_document.IsModified()) << "closing still asks";
    SetContents(3);
    wait();
    EXPECT_EQ(CountContactsIn("D.sdg"), 3);
    // The time of the last save now lies in the future. Counting from it would put off the next
    // save until the clock had caught up.
    m_now = MakeTime(2, 1); // the clock is set back
    SetContents(4);
    wait();
    EXPECT_EQ(CountContactsIn("D.sdg"), 4);
}

TEST_F(SavingTest, AnotherDatabaseThatIsReplacedBecomesABackup) {
    ASSERT_TRUE(m_document.DoSave(Path("Other.sdg")));
    ASSERT_TRUE(m_document.DoSave(Path("D.sdg")));
    SetContents(1);
    ASSERT_TRUE(m_document.AutoSave());
    // The document was last saved under another name, so the old Other.sdg isn't its own earlier
    // version and must not be overwritten like one.
    ASSERT_TRUE(m_document.DoSave(Path("Other.sdg")));
    EXPECT_EQ(CountContactsIn("Other.sdg"), 1);
    EXPECT_TRUE(FileExists(Path("Other.sd1")));
}

// The files of the folder with what they hold.
std::map<std::string, std::string> ListFiles(const CString &folder) {
    // Two such maps are equal only if names and contents agree, so a temporary file left behind
    // shows as well.
    std::map<std::string, std::string> files;
    for (const auto &entry : std::filesystem::directory_iterator(folder.GetString()))
        if (entry.is_regular_file())
            files[entry.path().filename()] = ReadFile(CString(entry.path()));
    return files;
}

// A file that can't be renamed, like one that is open on a share.
class CFileInUse {
public:
    explicit CFileInUse(const CString &path) : m_path(path) {
        // A file that is a mount point can't be renamed or removed, even by root. Mounting it on
        // itself keeps its contents readable. Without the right to mount, m_isHeld is false.
        m_isHeld = mount(m_path, m_path, nullptr, MS_BIND, nullptr) == 0;
    }
    ~CFileInUse() {
        if (m_isHeld)
            umount2(m_path, MNT_DETACH);
    }
    bool IsHeld() const { return m_isHeld; }

private:
    CString m_path;
    bool m_isHeld;
};

TEST_F(SavingTest, WhatCannotBeMovedLeavesDatabaseAndBackupsAsTheyWere) {
    for (int contents = 1; contents <= 3; ++contents) {
        SetContents(contents);
        ASSERT_TRUE(m_document.DoSave(Path("D.sdg")));
    }
    const auto before = ListFiles(m_folder);
    ASSERT_EQ(before.size(), 3u);
    SetContents(4);
    // Holds each file in turn, so the chain of renames breaks at different places. Steps done
    // before the failure must have been taken back, and repeating it must not push a backup out.
    for (const char *name : {"D.sdg", "D.sd1", "D.sd2"}) {
        const CFileInUse held(Path(name));
        if (!held.IsHeld())
            GTEST_SKIP() << "needs the right to mount";
        for (int attempt = 0; attempt < 3; ++attempt) {
            m_messages.Expect("Failed to rename file");
            EXPECT_FALSE(m_document.DoFileSave());
            EXPECT_EQ(ListFiles(m_folder), before) << name;
        }
    }
    EXPECT_TRUE(m_document.IsModified());
    EXPECT_TRUE(m_document.DoFileSave());
}

// While it lives, a program that root has started is nobody's, who may delete only his own files in the folder.
class CAsNobody {
public:
    // The first chmod lets other users into the folder above. 01777 lets them create files, but
    // the sticky bit keeps them from renaming or deleting those of others. Only the effective user
    // changes, so the destructor can switch back.
    explicit CAsNobody(const CString &folder)
        : m_wasRoot(geteuid() == 0 && chmod(testing::TempDir().c_str(), 0755) == 0 && chmod(folder, 01777) == 0 &&
                    seteuid(65534) == 0) {}
    ~CAsNobody() {
        // Going on as nobody would make later tests fail for no visible reason.
        if (m_wasRoot && seteuid(0) != 0)
            abort();
    }
    const bool m_wasRoot;
};

TEST_F(SavingTest, AProtectedDatabaseStaysAndSaveAsRemains) {
    // Root may write to protected files, so the test needs an ordinary user. Started by one, it
    // runs as it is.
    const CAsNobody user(m_folder);
    ASSERT_TRUE(m_document.DoSave(Path("D.sdg")));
    std::filesystem::permissions(Path("D.sdg").GetString(), std::filesystem::perms::owner_read);
    const auto before = ListFiles(m_folder);
    SetContents(1);
    for (int attempt = 0; attempt < 3; ++attempt) {
        m_messages.Expect(Path("D.sdg") + " is write-protected");
        EXPECT_FALSE(m_document.DoFileSave());
    }
    EXPECT_EQ(ListFiles(m_folder), before);
    EXPECT_TRUE(m_document.DoSave(Path("Mine.sdg")));
}

TEST_F(SavingTest, AFailedSaveBlocksNobodyInASharedFolder) {
    ASSERT_TRUE(m_document.DoSave(Path("Annas.sdg")));
    // Bob may write into the file itself, but the folder's sticky bit forbids him to replace it.
    chmod(Path("Annas.sdg"), 0666);
    {
        const CAsNobody bob(m_folder);
        if (!bob.m_wasRoot)
            GTEST_SKIP() << "needs another user";
        m_messages.Expect("Annas.sdg is write-protected");
        EXPECT_FALSE(m_document.DoFileSave());
    }
    // A temporary file left by Bob would take the name that the next user's save needs.
    EXPECT_EQ(ListFiles(m_folder).size(), 1u);
    EXPECT_TRUE(m_document.DoFileSave());
}

} // namespace
