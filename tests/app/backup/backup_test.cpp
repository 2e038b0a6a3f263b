/*
 * Drives the backup, restore and test commands of the started program against a real folder for
 * the database and a second folder that stands for the stick. A test queues the messages it
 * expects, sends the command while a scripted step answers the dialog, and then compares file
 * contents and folder listings. The fixture's document, the global version count and the changes
 * counted so far are the state that its helpers share. Many of the tests ask one question in
 * different ways: whether the file that a restore replaced can still be found afterwards, whatever
 * saving, auto-saving and reopening follow.
 */
#include "tests/app/started_program.h"

#include "app/backup/backup_job.h"
#include "core/files/files.h"
#include "core/files/paths.h"
#include "core/program/commands.h"
#include "core/program/preferences.h"
#include "core/texts/numbers.h"
#include "platform/window/controls/list_box.h"
#include "platform/window/dialogs/dialog.h"
#include "records/contact_record.h"
#include "tests/core/program/message_script.h"
#include "tests/support/verify_database.h"

#include <csignal>
#include <fstream>
#include <set>
#include <sys/resource.h>

namespace {

namespace fs = std::filesystem;
using Names = std::set<std::string>;

class Backups : public CStartedProgramTest {
protected:
    // The sample herd, saved under that name; the stick is an empty folder.
    void RunSavedAs(const char *name, std::function<void(CMessageScript &)> use) {
        // Both folders must exist before the program runs, because List iterates over them and
        // directory_iterator throws when a folder is missing.
        fs::create_directories(Home(""));
        fs::create_directories(Stick(""));
        Run(
            [&](CMainFrame &frame, CRecordListView &) {
                m_document = static_cast<CMainDoc *>(frame.GetActiveDocument());
                // This has to be checked ahead of DoSave, which gives the document its path; from
                // then on the command is available.
                EXPECT_FALSE(IsEnabled(frame, command::Backup)) << "without a file";
                g_strBackupFolder = NormalisePath(CString(Stick("")));
                g_nBackupCount = 2;
                // A failed ASSERT leaves only this lambda, so the test body in use is skipped when
                // the file could not be saved.
                ASSERT_TRUE(m_document->DoSave(CString(Home(name))));
                CMessageScript messages;
                use(messages);
            },
            {}, {[] { Press(VK_RETURN); }});
    }
    // Sends the command and answers its own dialog with OK. Message boxes that follow are not
    // answered here, so the caller queues them before the call.
    static void Confirm(UINT command) {
        Choose(command, {[] { Click(*GetModalOwner(), IDOK); }});
    }
    // Suits only a stick without a backup of that name. Otherwise the program also asks whether to
    // overwrite it, and that question is not in this script.
    void BackUp(CMessageScript &messages) {
        messages.Expect("Click OK when you are ready", IDOK);
        messages.Expect("Backup completed");
        Confirm(command::Backup);
    }
    // Is tied to the name Herd.sdg and to a restore that puts the replaced file aside. Tests in
    // which a repeated restore makes no new safety copy queue their messages themselves.
    void Restore(CMessageScript &messages) {
        messages.Expect("There is already a database file Herd.sdg", IDYES);
        messages.Expect("has been saved as");
        Confirm(command::Restore);
    }
    // The counter gives each new contact another surname, Smith1, then Smith2, so the saved bytes
    // differ from those of each earlier state. The change is committed in memory only; the caller
    // decides how it reaches the file.
    void Change() { // into a herd that never was before
        m_document->BeginTransaction(1);
        CRecord &contact = *m_document->m_contacts.CreateRecord();
        contact.SetText(field::Surname, "Smith" + FormatIntText(++m_changes));
        m_document->m_contacts.StoreNewRecord(contact);
        m_document->Commit(TRUE);
    }

    std::string Home(const char *name) const { return std::string(m_folder) + "/home/" + name; }
    std::string Stick(const char *name) const { return std::string(m_folder) + "/stick/" + name; }
    // A file that cannot be opened gives an empty string and no error, so a comparison with a
    // missing file fails only if the other side has content.
    static std::string Bytes(const std::string &path) {
        std::ifstream file(path);
        return {std::istreambuf_iterator<char>(file), {}};
    }
    // The set sorts the names, which makes the result independent of the order in which the file
    // system lists them.
    static Names List(const std::string &folder) {
        Names names;
        for (const auto &entry : fs::directory_iterator(folder))
            names.insert(entry.path().filename());
        return names;
    }

    // Under whichever name.
    bool IsKept(const std::string &herd) const {
        // Compares contents and not names, since a kept version may move from one number to the
        // next with later saves.
        return std::ranges::any_of(List(Home("")),
                                   [&](const std::string &name) { return Bytes(Home(name.c_str())) == herd; });
    }

    CMainDoc *m_document = nullptr;
    int m_changes = 0;
};

// No file grows beyond a few bytes while it lives.
class CFullDisk {
public:
    // Only the soft limit is lowered, to 1000 bytes. The hard limit stays as it was, because a
    // process without special rights could not raise it again in the destructor.
    CFullDisk() {
        getrlimit(RLIMIT_FSIZE, &m_before);
        const rlimit limit{1000, m_before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &limit);
    }
    // The limit holds for the whole process, so an object of this class should live just as long
    // as the command under test.
    ~CFullDisk() { setrlimit(RLIMIT_FSIZE, &m_before), std::signal(SIGXFSZ, m_handler); }

private:
    rlimit m_before;
    // This initialiser runs before the constructor's body, so the signal is already ignored when
    // the limit takes effect. Without it, a write past the limit would end the process instead of
    // returning an error.
    void (*m_handler)(int) = std::signal(SIGXFSZ, SIG_IGN);
};

TEST_F(Backups, ACopyHasTheBytesTimeAndRightsOfTheDatabase) {
    RunSavedAs("Kennel.old.sdg", [&](CMessageScript &messages) {
        // The old backup has its ending in capitals. The listing below expects this one name, so
        // the new backup must go into the existing file and not beside it as a second one.
        std::ofstream(Stick("Kennel.old.BAK")) << "old";
        fs::permissions(Home("Kennel.old.sdg"), fs::perms::owner_read | fs::perms::owner_write);
        // Sets the time by hand, so that equal times below come from copying the time and not from
        // writing both files at nearly the same moment.
        SetFileTimes(CString(Home("Kennel.old.sdg")), 1'000'000'000'000);
        // Emptied first, so that a value at the end can only come from this backup.
        m_document->GetRecentLists().m_lastBackup = {};
        messages.Expect("Click OK when you are ready", IDOK);
        messages.Expect("Kennel.old.BAK already exists", IDYES);
        messages.Expect("Backup completed");
        Choose(command::Backup, {[] { SavePicture(*GetModalOwner(), "backup"), Click(*GetModalOwner(), IDOK); }});

        EXPECT_EQ(List(Stick("")), Names{"Kennel.old.BAK"});
        // The comparison is made inside EXPECT_TRUE because EXPECT_EQ would print both whole files
        // on failure.
        EXPECT_TRUE(Bytes(Stick("Kennel.old.BAK")) == Bytes(Home("Kennel.old.sdg")));
        EXPECT_EQ(fs::last_write_time(Stick("Kennel.old.BAK")), fs::last_write_time(Home("Kennel.old.sdg")));
        EXPECT_EQ(fs::status(Stick("Kennel.old.BAK")).permissions(), fs::status(Home("Kennel.old.sdg")).permissions());
        EXPECT_FALSE(m_document->GetRecentLists().m_lastBackup.IsEmpty());
    });
}

TEST_F(Backups, AFailureLeavesDatabaseAndOldBackupAsTheyWere) {
    RunSavedAs("Herd.sdg", [&](CMessageScript &messages) {
        const std::string database = Bytes(Home("Herd.sdg"));
        m_document->GetRecentLists().m_lastBackup = {};
        // The link makes the backup's name lead to the database itself. The program must notice
        // this before it asks for the stick, so the only message expected is the refusal.
        fs::create_symlink(Home("Herd.sdg"), Stick("Herd.bak"));
        messages.Expect("can't be copied onto itself");
        Confirm(command::Backup);
        // Removes the link and leaves the database it points to.
        fs::remove(Stick("Herd.bak"));

        // Now a folder occupies the name of the backup, which can be neither overwritten nor taken
        // for an old backup.
        fs::create_directory(Stick("Herd.bak"));
        messages.Expect("Click OK", IDOK);
        messages.Expect("exists but is not a normal file");
        Confirm(command::Backup);
        fs::remove(Stick("Herd.bak"));

        std::ofstream(Stick("Herd.bak")) << "good";
        messages.Expect("Click OK", IDOK);
        messages.Expect("already exists", IDYES);
        messages.Expect("Herd.bak - is this disk full?");
        {
            // The inner block lifts the limit before the checks below. The copy fails partway,
            // after the user has already agreed to overwrite the old backup.
            const CFullDisk full;
            Confirm(command::Backup);
        }
        EXPECT_EQ(Bytes(Stick("Herd.bak")), "good");
        // The listing also shows that no half-written file stays behind under another name.
        EXPECT_EQ(List(Stick("")), Names{"Herd.bak"});
        EXPECT_TRUE(Bytes(Home("Herd.sdg")) == database);
        // The date was emptied before the first of the three failures, so none of them may have
        // been recorded as a backup.
        EXPECT_TRUE(m_document->GetRecentLists().m_lastBackup.IsEmpty());
    });
}

TEST_F(Backups, RestoringOverTheOpenDatabaseKeepsASafetyCopy) {
    RunSavedAs("H.sdg", [&](CMessageScript &messages) {
        BackUp(messages);
        const std::string whole = Bytes(Home("H.sdg"));
        const int dogs = m_document->m_animals.GetRecordCount();
        // The flag makes the saved file differ from the backup: from here on, whole is what the
        // stick holds and changed is what lies in the home folder.
        m_document->m_hasOwnTerms = TRUE;
        ASSERT_TRUE(m_document->DoFileSave());
        const std::string changed = Bytes(Home("H.sdg"));
        ASSERT_TRUE(changed != whole);
        // Nothing else is altered, but the mark brings up the question about unsaved changes. It
        // is answered with No, so the file keeps the bytes in changed.
        m_document->SetModifiedFlag();

        const auto expectQuestions = [&] {
            messages.Expect("Changes have been made", IDNO);
            messages.Expect("There is already a database file H.sdg", IDYES);
        };
        // Taken before the failed attempt, so that a safety copy or a partial file left by it
        // would show up as a difference.
        const auto before = List(Home(""));
        expectQuestions();
        messages.Expect("is this disk full?");
        {
            const CFullDisk full;
            Confirm(command::Restore);
        }
        EXPECT_TRUE(Bytes(Home("H.sdg")) == changed);
        // After the failure the open document must still count as modified, or the user could
        // close it without being asked.
        EXPECT_TRUE(m_document->IsModified());
        EXPECT_EQ(List(Home("")), before);

        // Even with no versions to be kept, the replaced file has to be saved as H.sd1.
        g_nBackupCount = 0;
        expectQuestions();
        messages.Expect(CString("has been saved as " + Home("H.sd1")));
        Confirm(command::Restore);
        EXPECT_TRUE(Bytes(Home("H.sdg")) == whole);
        EXPECT_TRUE(Bytes(Home("H.sd1")) == changed);
        EXPECT_EQ(List(Home("")), (Names{"H.sd1", "H.sd2", "H.sdg"}));
        // The flag was set in memory before, so its old value shows that the document was loaded
        // again from the restored file.
        EXPECT_FALSE(m_document->m_hasOwnTerms);
        EXPECT_EQ(m_document->m_animals.GetRecordCount(), dogs);
        EXPECT_FALSE(m_document->IsModified());
    });
}

TEST_F(Backups, TryingOneAfterTheOtherKeepsTheHerd) {
    RunSavedAs("Herd.sdg", [&](CMessageScript &messages) {
        BackUp(messages);
        for (int herds = 1; herds <= 2; ++herds) {
            // A restore brings back the value from the backup, so toggling makes the second herd
            // differ from the backup just as the first did.
            m_document->m_hasOwnTerms = !m_document->m_hasOwnTerms;
            m_document->SetModifiedFlag();
            ASSERT_TRUE(m_document->DoFileSave());
            const std::string herd = Bytes(Home("Herd.sdg"));
            for (int attempt = 1; attempt <= 4; ++attempt) {
                messages.Expect("There is already a database file Herd.sdg", IDYES);
                // Only the first attempt replaces work that is not on the stick. Later ones
                // replace the restored file itself, so no new safety copy is announced, as it
                // would push the herd towards the end of the versions.
                if (attempt == 1)
                    messages.Expect("has been saved as");
                Confirm(command::Restore);
                // Odd attempts stop at the left side and do not save; attempts 2 and 4 do.
                // Restoring again is thus tried both directly and after a save without changes.
                ASSERT_TRUE(attempt % 2 || m_document->DoFileSave()); // unchanged
                EXPECT_TRUE(Bytes(Home("Herd.sd1")) == herd);
            }
        }
    });
}

TEST_F(Backups, TryingOneThatWasAutoSavedKeepsTheHerd) {
    RunSavedAs("Herd.sdg", [&](CMessageScript &messages) {
        const auto autoSave = [&] { // then the power fails
            Change();
            // The change reaches the file by auto-save alone, and the document is then opened from
            // disk again without a normal save.
            ASSERT_TRUE(m_document->AutoSave());
            ASSERT_TRUE(m_document->OnOpenDocument(CString(Home("Herd.sdg"))));
        };
        // Runs before the backup too, so the file on the stick is itself one that was auto-saved.
        autoSave();
        BackUp(messages);
        autoSave();
        const std::string herd = Bytes(Home("Herd.sdg"));
        for (int attempt = 1; attempt <= 3; ++attempt) {
            messages.Expect("There is already a database file Herd.sdg", IDYES);
            if (attempt == 1)
                messages.Expect("has been saved as");
            Confirm(command::Restore);
            ASSERT_TRUE(m_document->DoFileSave()); // unchanged, but no longer marked
        }
        // Three restores with a save after each must not use up the version that holds the herd.
        EXPECT_TRUE(IsKept(herd));
    });
}

TEST_F(Backups, TheHerdStaysWhateverAutoSaveMakesOfARestoredOne) {
    RunSavedAs("Herd.sdg", [&](CMessageScript &messages) {
        // With a single version kept, one careless rotation would be enough to lose the herd.
        g_nBackupCount = 1;
        BackUp(messages);
        Change();
        ASSERT_TRUE(m_document->DoFileSave());
        const std::string herd = Bytes(Home("Herd.sdg"));
        for (int attempt = 1; attempt <= 4; ++attempt) {
            Restore(messages);
            // Marks the restored document without altering its records, so that auto-save has a
            // reason to write it. Four rounds make four chances to push the herd out.
            m_document->SetModifiedFlag();
            ASSERT_TRUE(m_document->AutoSave());
        }
        EXPECT_TRUE(IsKept(herd));
    });
}

TEST_F(Backups, TheHerdStaysWhenSomethingIsEnteredInARestoredOne) {
    RunSavedAs("Herd.sdg", [&](CMessageScript &messages) {
        BackUp(messages);
        Change();
        ASSERT_TRUE(m_document->DoFileSave());
        const std::string herd = Bytes(Home("Herd.sdg"));
        for (int attempt = 1; attempt <= 2; ++attempt) {
            // The contact entered at the end of the first round is still unsaved. Yes writes it to
            // the file first, so the second restore replaces a file that again differs from the
            // backup.
            if (attempt == 2)
                messages.Expect("Changes have been made", IDYES);
            Restore(messages);
            ASSERT_TRUE(m_document->DoFileSave()); // out of habit
            Change();
        }
        EXPECT_TRUE(IsKept(herd));
    });
}

TEST_F(Backups, WhoReliesOnAutoSaveHasSeveralVersionsToo) {
    RunSavedAs("Herd.sdg", [&](CMessageScript &) {
        g_nBackupCount = 5;
        std::vector<std::string> days;
        for (int day = 1; day <= 5; ++day) {
            // Read before the day's change, so days holds the states that auto-save is about to
            // replace, the oldest first.
            days.push_back(Bytes(Home("Herd.sdg")));
            ASSERT_TRUE(m_document->OnOpenDocument(CString(Home("Herd.sdg")))); // the next start
            Change();
            EXPECT_TRUE(m_document->AutoSave());
        }
        // The newest version has number 1: Herd.sd1 must equal days[4], the state before the fifth
        // change, and Herd.sd5 must equal days[0], the file as first saved.
        for (int back = 1; back <= 5; ++back)
            EXPECT_TRUE(Bytes(Home(("Herd.sd" + std::to_string(back)).c_str())) == days[5 - back]) << back;
    });
}

TEST_F(Backups, WhatRestoringReplacesOutlivesAutoSave) {
    // Each row is a version count and a course of events: B backs up, H changes and saves by hand,
    // A changes and auto-saves, R restores, and a space reopens the file. "BHR A A" with 2
    // restores on the first day and auto-saves once on each of the next two. Each row has one R,
    // whose replaced file is looked for at the end.
    const std::pair<int, const char *> rows[] = {
        {2, "BH A RA"}, {3, "BH A RA"}, {2, "HB A RA"}, {2, "BHR A A"}, {3, "BH A RH A"}, {1, "BH A RA"},
    };
    RunSavedAs("Herd.sdg", [&](CMessageScript &messages) {
        for (const auto &[count, steps] : rows) {
            // List returns a finished set, so removing files does not disturb the loop. Versions
            // left from the row before could otherwise pass for kept ones.
            for (const std::string &name : List(Home("")))
                fs::remove(Home(name.c_str()));
            ASSERT_TRUE(m_document->DoSave(CString(Home("Herd.sdg"))));
            g_nBackupCount = count;
            std::string replaced;
            for (const char step : std::string_view(steps))
                switch (step) {
                case ' ': // the next day
                    ASSERT_TRUE(m_document->OnOpenDocument(CString(Home("Herd.sdg"))));
                    break;
                case 'B':
                    BackUp(messages);
                    break;
                case 'R':
                    // Must be read right before the restore, since afterwards this content is
                    // found only under another name, if at all.
                    replaced = Bytes(Home("Herd.sdg"));
                    Restore(messages);
                    break;
                default: // by hand or by itself
                    Change();
                    ASSERT_TRUE(step == 'H' ? m_document->DoFileSave() : m_document->AutoSave());
                }
            EXPECT_TRUE(IsKept(replaced)) << count << " versions, " << steps;
            // BackUp in the next row does not expect the question about an existing backup.
            fs::remove(Stick("Herd.bak"));
        }
    });
}

TEST_F(Backups, OneThatCannotBeReadReplacesNothing) {
    RunSavedAs("Herd.sdg", [&](CMessageScript &messages) {
        BackUp(messages);
        // Half a file still has a proper beginning, so the damage shows only while it is being
        // read.
        fs::resize_file(Stick("Herd.bak"), fs::file_size(Stick("Herd.bak")) / 2);
        const std::string herd = DescribeRecords(*m_document);
        const Names files = List(Home(""));
        // Repeated, because a failed restore that moved the numbered versions along might do harm
        // only after several attempts.
        for (int i = 0; i < 3; ++i) {
            messages.Expect("Herd.bak"); // what is wrong with it
            messages.Expect("so it was not restored");
            Confirm(command::Restore);
        }
        EXPECT_EQ(List(Home("")), files);
        // Opens the file from disk again, so that the comparison covers the database itself and
        // not just what was still in memory.
        ASSERT_TRUE(m_document->OnOpenDocument(CString(Home("Herd.sdg"))));
        EXPECT_EQ(DescribeRecords(*m_document), herd);
        ExpectSoundDatabase(*m_document);
    });
}

TEST_F(Backups, NamesWithDotsStayApart) {
    RunSavedAs("Zwinger v.d.Heide.sdg", [&](CMessageScript &messages) {
        BackUp(messages);
        // Saving under a second name makes it the document's name. Both names are alike up to the
        // first dot and would share one backup if everything after that were cut off.
        ASSERT_TRUE(m_document->DoSave(CString(Home("Zwinger v.d.Aue.sdg"))));
        BackUp(messages);
        EXPECT_EQ(List(Stick("")), (Names{"Zwinger v.d.Aue.bak", "Zwinger v.d.Heide.bak"}));

        // As earlier versions have named it.
        fs::rename(Stick("Zwinger v.d.Heide.bak"), Stick("Zwinger v.bak"));
        // With the database gone, the restore has to create it under its full name, which the
        // shortened backup name no longer tells.
        fs::remove(Home("Zwinger v.d.Heide.sdg"));
        const auto select = [](int place) {
            // The place is captured by value because the step runs long after select has returned.
            return [place] {
                GetModalOwner()->GetDlgItem(40063)->SendMessage(LB_SETCURSEL, place);
                SavePicture(*GetModalOwner(), "whole_name");
                Click(*GetModalOwner(), IDOK);
            };
        };
        // After the dialog for the folder come two lists: entry 0 of the first is the backup, and
        // entry 2 of the second is the name to restore it under.
        Choose(command::Restore, {[] { Click(*GetModalOwner(), IDOK); }, select(0), select(2)});
        EXPECT_EQ(m_document->GetPathName(), CString(Home("Zwinger v.d.Heide.sdg")));
        EXPECT_EQ(List(Home("")), (Names{"Zwinger v.d.Aue.sdg", "Zwinger v.d.Heide.sdg"}));
    });
}

TEST_F(Backups, OneOfSeveralIsChosen) {
    RunSavedAs("Herd.sdg", [&](CMessageScript &messages) {
        messages.Expect("Could not find any files in");
        Confirm(command::Restore);
        // Neither name ends in .bak, although one contains it, so the folder is no longer empty
        // but still has no backup.
        for (const char *name : {"c.txt", "d.bak.txt"})
            fs::copy(Home("Herd.sdg"), Stick(name));
        messages.Expect("No backups were found in");
        Confirm(command::Restore);

        for (const char *name : {"b.bak", "A.BAK"})
            fs::copy(Home("Herd.sdg"), Stick(name));
        Choose(command::Restore, {[] { SavePicture(*GetModalOwner(), "restore"), Click(*GetModalOwner(), IDOK); },
                                  [] {
                                      // Both spellings of the ending count as backups, while the
                                      // two text files are left out.
                                      EXPECT_EQ(GetModalOwner()->GetDlgItem(40063)->SendMessage(LB_GETCOUNT), 2);
                                      SavePicture(*GetModalOwner(), "select_backup");
                                      Click(*GetModalOwner(), IDOK);
                                  }});
        // OK was clicked without selecting anything, so the first entry, A.BAK, is taken and gives
        // the database its name.
        EXPECT_EQ(m_document->GetPathName(), CString(Home("A.sdg")));
    });
}

TEST_F(Backups, ATestReadsTheBackupAndTouchesNothing) {
    RunSavedAs("Herd.sdg", [&](CMessageScript &messages) {
        BackUp(messages);
        const int dogs = m_document->m_animals.GetRecordCount();
        // A test that tried to write to the restore folder would fail here, as the folder does not
        // exist.
        g_strRestoreFolder = "/no/such/folder";
        messages.Expect("The backup appears to be OK");
        Confirm(command::TestBackup);

        fs::resize_file(Stick("Herd.bak"), fs::file_size(Stick("Herd.bak")) / 2);
        messages.Expect("Herd.bak");
        messages.Expect("One or more errors occurred");
        Confirm(command::TestBackup);
        EXPECT_EQ(m_document->m_animals.GetRecordCount(), dogs);
        EXPECT_EQ(m_document->GetPathName(), CString(Home("Herd.sdg")));
    });
}

TEST_F(Backups, OneThatHasToBeRepairedDoesNotPassItsTest) {
    RunSavedAs("Herd.sdg", [&](CMessageScript &messages) {
        CEntryNoArray &entries = m_document->m_animals.m_indexes[0].m_entries;
        // The doubled entry is saved to the file and then removed from memory. The backup copies
        // the file, so it carries the fault while the open document is in order.
        entries.InsertAt(0, entries[0]); // twice in one list
        ASSERT_TRUE(m_document->DoFileSave());
        entries.RemoveAt(0);
        BackUp(messages);
        const std::string backup = Bytes(Stick("Herd.bak"));

        messages.Expect("One or more errors occurred");
        Confirm(command::TestBackup);
        messages.Expect("restore it all the same?", IDNO);
        Confirm(command::Restore);
        // Reading repairs the records in memory at most; the file on the stick must keep its
        // bytes.
        EXPECT_EQ(Bytes(Stick("Herd.bak")), backup);
    });
}

// Uses the job directly, without a started program. The stick folder is never created, so the
// second copy has no folder to go to and fails after the first has succeeded.
TEST_F(Backups, AJobTakesBackItsCopiesWhenALaterOneFails) {
    fs::create_directories(Home(""));
    std::ofstream(Home("a")) << "a";
    CBackupJob job;
    EXPECT_FALSE(job.CopyFileWithPrompt(nullptr, {}, 0)) << "nothing to copy";
    job.m_deleteCopiesOnFailure = TRUE;
    job.AddFile(CString(Home("a")), CString(Home("first")));
    job.AddFile(CString(Home("a")), CString(Stick("missing folder")));
    CMessageScript messages;
    messages.Expect("for write access");
    EXPECT_FALSE(job.CopyFileWithPrompt(nullptr, {}, 0));
    // The first copy must be gone again, while the source stays.
    EXPECT_EQ(List(Home("")), Names{"a"});
}

} // namespace
