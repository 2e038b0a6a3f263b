/*
 * Checks transactions on a document: edits made on copies, commit and roll back, unique names, the
 * history field, trimming under load, and repair after a failed commit. The usual path is to begin
 * a transaction, get a copy from BeginEdit or CreateRecord, change it, hand it back by CommitEdit
 * or StoreNewRecord, and end with Commit, where FALSE undoes everything. Several tests finish by
 * comparing each index with a rebuilt one. The last test goes through the same steps as a user
 * does in windows.
 */
#include "core/program/preferences.h"
#include "db/document/database_repair.h"
#include "db/progress_loan.h"
#include "db/record/record_ref.h"
#include "fields/text/text_field_value.h"
#include "tests/records/kennel.h"
#include "tests/support/verify_database.h"

#include <algorithm>
#include <csignal>
#include <sys/resource.h>

namespace {

class Transaction : public CKennelTest {
protected:
    CString GetText(int dog, int fieldId, ValueVersion version = CurrentValue) {
        return m_dogs.GetRecord(dog).GetText(fieldId, {}, version);
    }
    // Every index holds what a new one would.
    void CheckIndexes() {
        for (CRegister *reg : {&m_contacts, &m_dogs})
            for (int i = 0; i < reg->m_indexes.GetSize(); ++i) {
                CRegisterIndex &index = reg->m_indexes[i];
                // Taken before Rebuild, which replaces the entries in place. The order is compared
                // too, so a record at the wrong position is found as well as a missing one.
                const std::vector<int> entries = index.m_entries.GetNumbers();
                index.Rebuild();
                EXPECT_EQ(index.m_entries.GetNumbers(), entries) << index.m_name.GetString();
            }
    }
};

TEST_F(Transaction, VersionsOfAValue) {
    const int dog = AddDog({.name = "Rex", .breed = "Beagle"});
    m_document.BeginTransaction(0);
    CRecord *copy = m_dogs.BeginEdit(dog);
    copy->SetText(field::Name, "Max");
    // A second change within one edit must not move the value before the edit, which stays "Rex"
    // and does not become "Max".
    copy->SetText(field::Name, "Moritz");
    copy->SetText(field::Breed, "");
    const auto versions = [&](int fieldId) {
        return GetText(dog, fieldId) + "," + GetText(dog, fieldId, ValueBeforeEdit) + "," +
               GetText(dog, fieldId, CommittedValue);
    };
    EXPECT_STREQ(versions(field::Name), "Moritz,Rex,Rex");
    EXPECT_STREQ(versions(field::Breed), ",Beagle,Beagle");
    // Ends the edit but not the transaction: the value before the edit catches up, while the
    // committed one is still the old.
    m_dogs.CommitEdit(*copy);
    EXPECT_STREQ(versions(field::Name), "Moritz,Moritz,Rex");
    copy = m_dogs.BeginEdit(dog);
    copy->SetText(field::Name, "Ben");
    copy->SetText(field::Title, "Ch");
    EXPECT_STREQ(versions(field::Name), "Ben,Moritz,Rex");
    EXPECT_STREQ(versions(field::Title), "Ch,,");
    // Goes back to the last finished edit, "Moritz", and not to the start of the transaction.
    m_dogs.CancelEdit(*copy);
    EXPECT_STREQ(versions(field::Name), "Moritz,Moritz,Rex");
    m_document.Commit(TRUE);
    EXPECT_STREQ(versions(field::Name), "Moritz,Moritz,Moritz");
    CheckIndexes();
}

TEST_F(Transaction, ARollBackRestoresEverything) {
    const int smith = AddContact("Smith"), father = AddDog({.name = "Max", .isMale = TRUE});
    const int dog = AddDog({.name = "Rex", .father = father, .owner = smith});
    // Cleared first, so that the roll back can be seen to restore this flag as well.
    m_document.SetModifiedFlag(FALSE);
    m_document.BeginTransaction(0);
    AddDog({.name = "Ace", .father = father});
    AddContact("Jones");
    EditRecord(m_dogs, dog, [](CRecord &copy) {
        copy.SetText(field::Name, "Zoe");
        copy.SetReference(field::Father, kNoRecord);
    });
    // This edit is left open, and the record created below is never stored. The roll back has to
    // clear away both.
    CRecord *const forgotten = m_dogs.BeginEdit(father);
    forgotten->SetText(field::Name, "Ben");
    m_dogs.CreateRecord();
    EXPECT_TRUE(m_document.IsModified());
    m_document.Commit(FALSE);

    EXPECT_FALSE(m_document.IsModified());
    EXPECT_EQ(m_dogs.GetRecordCount(), 2);
    EXPECT_EQ(m_contacts.GetRecordCount(), 1);
    EXPECT_STREQ(GetText(dog, field::Name) + GetText(father, field::Name), "RexMax");
    EXPECT_EQ(m_dogs.GetRecord(dog).GetReference(field::Father), father);
    // Undoing the edit must also restore the other end of the link, the list kept by the father.
    EXPECT_EQ(m_dogs.CountBackRefs(father, ~LinkRoles()), 1);
    // The number that "Ace" had is free again, so the next dog gets 2.
    EXPECT_EQ(AddDog({.name = "Bob"}), 2);
    CheckIndexes();
}

TEST_F(Transaction, ACopyHasTheValuesButNotTheLinks) {
    const int father = AddDog({.name = "Max", .isMale = TRUE, .breed = "Beagle"});
    AddDog({.name = "Rex", .father = father});
    int copy = kNoRecord;
    InTransaction([&] {
        CRecord &record = *m_dogs.CreateRecord(&m_dogs.GetRecord(father));
        // The original is the father of Rex, but back references belong to it alone. If the copy
        // took them over, Rex would be claimed by two fathers.
        EXPECT_EQ(record.m_backRefs.GetCount(), 0);
        // The copy still has the name of its original, so it cannot be stored before it is
        // renamed. The comparison stops after 72 characters, at "matches".
        EXPECT_STREQ(record.CheckUniqueFields().Left(72),
                     "The Name field must be unique. There is another dog ('Max') that matches");
        record.SetText(field::Name, "Moritz");
        m_dogs.StoreNewRecord(record);
        copy = record.GetRecordNo();
    });
    EXPECT_STREQ(GetText(copy, field::Breed), "Beagle");
    EXPECT_EQ(m_dogs.CountBackRefs(father, ~LinkRoles()), 1);
}

TEST_F(Transaction, NamesAreUniqueWhileARecordIsOpen) {
    AddDog({.name = "Ace"});
    const int bob = AddDog({.name = "Bob"});
    AddDog({.name = "Cid"});
    m_document.BeginTransaction(0);
    CRecord &open = *m_dogs.BeginEdit(bob);
    // The open copy now sorts after "Cid", while its record was listed under "Bob". Searches and
    // insertions in the name index must cope with that until CommitEdit.
    open.SetText(field::Name, "Zoe");
    // A record can be open for editing once at a time; a second attempt gets a null pointer.
    EXPECT_EQ(m_dogs.BeginEdit(bob), nullptr);
    CRecord &dog = *m_dogs.CreateRecord();
    dog.SetText(field::Name, "cid");
    int other;
    EXPECT_GE(dog.CheckUniqueFields(&other).Find("('Cid')"), 0);
    // Names are compared without regard to case, and the number of the record in the way is
    // returned: Ace is 0, Bob 1, Cid 2.
    EXPECT_EQ(other, 2);
    dog.SetText(field::Name, "Dan");
    EXPECT_STREQ(dog.CheckUniqueFields(), "");
    m_dogs.StoreNewRecord(dog);
    m_dogs.CommitEdit(open);
    m_document.Commit(TRUE);
    CheckIndexes();
}

TEST_F(Transaction, RequiredFields) {
    // A new contact that belongs to no transaction is enough here, as the check reads its fields
    // alone.
    const std::unique_ptr<CRecord> contact = ContactSchema().m_makeRecord(m_contacts);
    CFieldIdArray missing;
    EXPECT_STREQ(contact->CheckRequiredFields(&missing), "The Surname/Organisation field must be specified.");
    EXPECT_EQ(missing, CFieldIdArray{field::Surname});
}

TEST_F(Transaction, HistoryTellsWhatHasChanged) {
    // The formats fix the length of the time stamp, on which getHistory depends.
    g_bMaintainHistoryField = g_bUse24HourClock = TRUE;
    g_strOutputDateFormat = "dd/mm/yyyy";
    const int dog = AddRecord(m_dogs, [](CRecord &record) {
        record.SetText(field::Name, "Rex");
        record.SetText(field::UserText1, "a");
        record.SetText(field::UserText1 + 1, "b");
    });
    const auto getHistory = [&] { // every digit as 9
        std::string history = GetText(dog, field::History).GetString();
        for (std::size_t start = 0; start < history.size(); start = history.find('\n', start) + 1) {
            // A line starts with a stamp of 16 characters, such as "99/99/9999 99:99". Digits
            // after it, like the 1 in "User Field 1", are kept.
            std::transform(&history[start], &history[start + 16], &history[start],
                           [](char c) { return c >= '0' && c <= '9' ? '9' : c; });
            // Needed to end the loop: npos + 1 is 0 and would start again at the first line.
            if (history.find('\n', start) == history.npos)
                break;
        }
        return history;
    };
    EXPECT_EQ(getHistory(), "99/99/9999 99:99: record created");
    EditRecord(m_dogs, dog, [](CRecord &copy) {
        // Empties the old history, so that the lines expected below are those of this edit.
        copy.SetText(field::History, "");
        copy.SetText(field::UserText1 + 3, "c");
        copy.SetText(field::UserText1 + 1, "");
        copy.SetText(field::UserText1, "A");
        // Setting the value it already has leaves no line, whereas "a" to "A" counts as an update.
        // The lines follow the order of the fields, not of these calls.
        copy.SetText(field::Name, "Rex");
        copy.StampUpdated();
    });
    const char *const expected = "99/99/9999 99:99: User Field 1 updated\r\n99/99/9999 99:99: User Field 2 deleted\r\n"
                                 "99/99/9999 99:99: User Field 4 added";
    EXPECT_EQ(getHistory(), expected);
    g_bMaintainHistoryField = FALSE;
    EditRecord(m_dogs, dog, [](CRecord &copy) { copy.SetText(field::UserText1, "z"); });
    EXPECT_EQ(getHistory(), expected);
}

// Records that still hold committed values are not trimmed, and old versions beyond the cache lie in the paging file,
// or in memory when that cannot be written.
TEST_F(Transaction, LargeOnesKeepTheirPast) {
    // Off while the dogs are added, so that they start without the line "record created".
    g_bMaintainHistoryField = FALSE;
    constexpr int kCount = 3000, kChanged = 600;
    InTransaction([&] {
        for (int i = 0; i < kCount; ++i)
            AddDog({.name = CString("Dog ") + CString(std::to_string(i))});
    });
    // Far fewer than the 3000 dogs may stay unpacked, so the edits below keep pushing records out
    // of memory.
    m_dogs.m_records.SetLimits(100, 50);
    g_bMaintainHistoryField = TRUE;
    for (bool isDiskFull : {false, true})
        for (BOOL commit : {FALSE, TRUE}) {
            rlimit before;
            getrlimit(RLIMIT_FSIZE, &before);
            if (isDiskFull) {
                // Writing beyond the file size limit raises this signal, which would end the
                // process. When it is ignored, the write fails with an error that the program can
                // handle.
                std::signal(SIGXFSZ, SIG_IGN);
                // Lowers the soft limit to 10000 bytes and keeps the hard one, so that the old
                // limit can be set again afterwards.
                const rlimit full{10000, before.rlim_max};
                setrlimit(RLIMIT_FSIZE, &full);
            }
            m_document.BeginTransaction(1);
            for (int i = 0; i < kChanged; ++i) {
                // Takes every fifth dog, so changed and unchanged records lie side by side.
                EditRecord(m_dogs, i * 5, [&](CRecord &copy) {
                    copy.SetText(field::Name, "New " + GetText(i * 5, field::Name));
                    copy.SetText(field::History, "");
                });
                // Trims in the middle of the transaction, when the records edited so far still
                // need their committed values for a roll back.
                m_document.TrimAllRegisters(TRUE);
            }
            m_document.Commit(commit, TRUE);
            // Restored before anything is checked, so that later writes of the process are not cut
            // short.
            setrlimit(RLIMIT_FSIZE, &before);
            int historyLines = 0, newNames = 0;
            for (int i = 0; i < kCount; ++i) {
                historyLines += GetText(i, field::History).Right(12) == "Name updated";
                newNames += GetText(i, field::Name).Left(3) == "New";
                m_document.TrimAllRegisters(FALSE);
            }
            // The four rounds run on the same data. The first rolls back and leaves 0 changes, the
            // second commits 600, the third rolls back to those 600, and the fourth changes the
            // same 600 dogs again.
            const bool hasChanged = commit || isDiskFull; // the second round finds the first one's changes
            EXPECT_EQ(historyLines, hasChanged ? kChanged : 0);
            EXPECT_EQ(newNames, hasChanged ? kChanged : 0);
            CheckIndexes();
        }
    g_bMaintainHistoryField = FALSE;
}

// Whatever has reached links and lists by then.
TEST_F(Transaction, AfterAnErrorInACommitARepairHasAllChanges) {
    struct CFailing : CProgress {
        explicit CFailing(int step) : left(step) {}
        void SetPosition(int) override {
            // Throws once, at the call with the given number: 1 fails at the first call. After
            // that the counter is negative and never reaches zero again.
            if (--left == 0)
                ThrowMemoryException();
        }
        int left;
    };
    constexpr int kCount = 120; // a commit looks after its progress every hundred records
    const int first = AddDog({.name = "Max"}), second = AddDog({.name = "Moritz"});
    InTransaction([&] {
        for (int i = 0; i < kCount; ++i)
            AddDog({.name = "Rex", .father = first});
    });
    int errors = 0;
    // Each round lets the commit get one progress step further before it fails, until one round
    // passes without an error.
    for (bool hasFailed = true; hasFailed;) {
        SCOPED_TRACE(errors);
        // The father alternates, beginning with the second because all dogs start with the first.
        // So each round really moves all 120 links.
        const int father = errors % 2 ? first : second;
        const CString name = "Dog " + CString(std::to_string(errors));
        m_document.BeginTransaction(1);
        for (int dog = second + 1; dog <= second + kCount; ++dog)
            EditRecord(m_dogs, dog, [&](CRecord &copy) {
                copy.SetText(field::Name, name);
                copy.SetReference(field::Father, father);
            });
        CFailing progress(errors + 1);
        hasFailed = false;
        try {
            // Lends the progress to the commit until the try block is left, so the repair below
            // runs without it.
            const CProgressLoan loan(progress);
            m_document.Commit(TRUE);
        } catch (const CException &exception) {
            hasFailed = true;
            EXPECT_NE(exception.GetErrorMessage().Find("choose Repair Database"), -1);
        }
        errors += hasFailed;
        EXPECT_FALSE(m_document.IsBusy());
        // An ordinary edit must work even between the failed commit and the repair.
        EditRecord(m_dogs, second, [](CRecord &copy) { copy.SetText(field::Breed, "Beagle"); });
        if (hasFailed)
            RepairDatabase(m_document, RepairReason::AtIdle); // asks nothing; tells what the lists lacked
        ExpectSoundDatabase(m_document);
        EXPECT_STREQ(GetText(second + kCount, field::Name), name);
        // All 120 dogs must point to the new father, with none lost or counted twice, although the
        // commit broke off halfway.
        EXPECT_EQ(m_dogs.GetRecord(father).m_backRefs.GetCount(), kCount);
    }
    // Guards the test itself: if the progress were hardly called, the loop would end early and
    // prove little.
    EXPECT_GT(errors, 3);
}

TEST_F(Transaction, AFullRegisterSaysSo) {
    // Marks the numbers as used without making records, which would take far too long.
    for (int i = 0; i < kRecordLimit; ++i)
        m_dogs.m_records.m_numbers.SetUsed(i);
    CRegister::CLock lock;
    // The message has to be announced before the call that shows it.
    m_messages.Expect("No more dogs can be added: a database holds at most 1,048,576.");
    EXPECT_FALSE(m_dogs.AddRecord({}, lock));
}

TEST_F(Transaction, AHandleFollowsItsRecord) {
    const int dog = AddDog({.name = "Rex"});
    CRecordRef rex(m_dogs, dog);
    const CRecord *const before = rex.Get();
    m_dogs.m_records.SetLimits(0, 0);
    m_dogs.TrimUnpackedRecords(TRUE);
    // With limits of zero the trim would drop the record, but the handle holds on to it, so even
    // the address stays the same.
    EXPECT_EQ(rex.Get(), before);
    // While an edit is open the handle leads to the copy, and after the deletion below it tests as
    // false.
    EditRecord(m_dogs, dog, [&](CRecord &copy) { EXPECT_EQ(rex.Get(), &copy); });
    m_dogs.DeleteRecordByNumber(dog);
    EXPECT_FALSE(rex);
}

// What users do in windows.

TEST_F(Transaction, AddingAndUpdatingInWindows) {
    CRegister::CLock lock;
    // Stands in for the window: it changes the record and returns TRUE for OK or FALSE for Cancel.
    m_host.m_editRecord = [](CRecord &record) {
        record.SetText(field::Name, "100% ~Rex~");
        return TRUE;
    };
    int dog;
    ASSERT_TRUE(m_dogs.AddRecord({}, lock, &dog));
    EXPECT_STREQ(m_host.m_caption, "New Dog");
    const int father = AddDog({.name = "Max"});

    // Cancel undoes what the window has changed in linked records, too.
    BOOL isOk = FALSE;
    // Captures isOk by reference, so the same window is cancelled the first time and accepted the
    // second.
    m_host.m_editRecord = [&](CRecord &record) {
        EditRecord(m_dogs, father, [](CRecord &copy) { copy.SetText(field::Name, "Moritz"); });
        // The window already has the record open, so it can neither be edited nor shown a second
        // time.
        EXPECT_EQ(m_dogs.BeginEdit(record.GetRecordNo()), nullptr);
        CRegister::CLock inner;
        m_messages.Expect("The details of 100% ~Rex~ are already open.");
        EXPECT_FALSE(m_dogs.ShowRecordDetails(dog, 0, nullptr, inner));
        return isOk;
    };
    EXPECT_FALSE(m_dogs.ShowRecordDetails(dog, 0, nullptr, lock, "Notes"));
    EXPECT_STREQ(m_host.m_caption, "Dog Details - Notes");
    // The edit of the father was finished inside the window, yet Cancel undoes it, because it
    // belongs to the same transaction.
    EXPECT_STREQ(GetText(father, field::Name), "Max");
    isOk = TRUE;
    EXPECT_TRUE(m_dogs.ShowRecordDetails(dog, 0, nullptr, lock));
    EXPECT_STREQ(GetText(father, field::Name), "Moritz");

    // Without a function the window counts as cancelled. The caption is set all the same, and the
    // new record is gone afterwards, so the count stays at two.
    m_host.m_editRecord = nullptr;
    EXPECT_FALSE(m_dogs.AddRecord({.basedOn = &m_dogs.GetRecord(father)}, lock, &dog));
    EXPECT_STREQ(m_host.m_caption, "New Dog (based on Moritz)");
    EXPECT_EQ(m_dogs.GetRecordCount(), 2);
}

} // namespace
