// Whatever happens to a database, all that is derived from its records stays what they say.

#include "core/program/preferences.h"
#include "fields/text/text_match_data.h"
#include "tests/records/kennel.h"
#include "tests/support/verify_database.h"

#include <random>

namespace {

class RandomChanges : public CKennelTest {
protected:
    RandomChanges() { m_document.SetSmallMemoryLimits(TRUE); }

    // All random choices are drawn from here, so the fixed seed of m_random yields the same
    // sequence of numbers on every run. The limit itself is never returned.
    int Draw(int limit) { return int(m_random() % limit); }
    // A record that is not being edited; one in eight times none.
    int PickRecord(CRegister &reg) {
        // Starts at a random number and goes on to the next one in use, so that gaps left by
        // deletions do not matter.
        const int recordNo = Draw(8) == 0 ? kNoRecord : reg.m_records.m_numbers.FindNextUsed(Draw(m_highest));
        return reg.m_transaction.IsRecordOpen(recordNo) ? kNoRecord : recordNo;
    }
    CString MakeName() {
        // Words that differ only in case, one that starts with an umlaut, and affixes that look
        // like kennel names. With 500 numbers to draw from, names can also occur twice.
        static constexpr const char *kWords[] = {"Ace", "Bob", "ace", "Zoe", "of Hill", "\xC4lva", "von Foo", "'s"};
        return CString(kWords[Draw(8)]) + " " + kWords[Draw(8)] + " " + CString(std::to_string(Draw(500)));
    }
    void FillDog(CRecord &dog) {
        const auto change = [this] { return Draw(3) == 0; };
        // Each field is changed one time in three. An empty name is always filled, so that no dog
        // is left without one.
        if (change() || dog.IsFieldEmpty(field::Name))
            dog.SetText(field::Name, MakeName());
        if (change())
            dog.SetText(field::Breed, Draw(4) == 0 ? CString() : MakeName().Left(3));
        if (change())
            dog.SetFlag(field::Sex, Draw(3));
        // PickRecord passes over open records, so a dog under edit does not become his own father.
        // Circles of two or more dogs are not ruled out here, nor is the sex of a parent looked
        // at.
        if (change())
            dog.SetReference(field::Father, PickRecord(m_dogs));
        if (change())
            dog.SetReference(field::Mother, PickRecord(m_dogs));
        if (change())
            dog.SetReference(field::Breeder, PickRecord(m_contacts));
        if (change())
            dog.SetReference(field::Owner, PickRecord(m_contacts));
        // The month runs from 0 to 12, where 0 leaves just the year; the day is left out
        // throughout.
        if (change())
            dog.SetDate(field::DateCreated, {2000 + Draw(5), Draw(13), 0});
    }
    void FillContact(CRecord &contact) {
        contact.SetText(field::Surname, MakeName());
        contact.SetText(field::Forenames, Draw(2) ? MakeName() : CString());
        contact.SetText(field::Website, Draw(2) ? "foo.uk" : "");
    }
    void Fill(CRegister &reg, CRecord &record) { &reg == &m_dogs ? FillDog(record) : FillContact(record); }

    // Creates a record one time in three and otherwise edits one. One in five of either is given
    // up at the end rather than kept.
    void ChangeSomething(CRegister &reg) {
        if (Draw(3) == 0) {
            CRecord &record = *reg.CreateRecord(PickBase(reg));
            Fill(reg, record);
            return reg.EndNewRecord(record, Draw(5) != 0);
        }
        const int recordNo = PickRecord(reg);
        if (recordNo == kNoRecord)
            return;
        CRecord &copy = *reg.BeginEdit(recordNo);
        Fill(reg, copy);
        // The inner change begins and ends while the outer copy is still open, and may itself hold
        // another. The copy must stay valid all the while, as EndEdit needs it afterwards. Each
        // further level has at most one chance in four, so the nesting comes to an end.
        if (Draw(4) == 0)
            ChangeSomething(Draw(2) ? m_dogs : m_contacts); // from within its window
        reg.EndEdit(copy, Draw(5) != 0);
    }
    const CRecord *PickBase(CRegister &reg) {
        const int recordNo = Draw(4) == 0 ? PickRecord(reg) : kNoRecord;
        return recordNo == kNoRecord ? nullptr : &reg.GetRecord(recordNo);
    }

    // Looks up every dog by its own name, so that an entry filed in the wrong place shows up as a
    // failed search.
    void CheckIndexes() {
        ExpectSoundIndexes(m_document);
        m_dogs.ForEachRecordNo([this](int dog) {
            auto condition = std::make_unique<CTextFieldMatchData>(field::Name, CFieldMatchData::SpecificValue);
            condition->m_pattern = m_dogs.GetRecord(dog).GetText(field::Name);
            CEntryMatchData filter;
            filter.Add(std::move(condition));
            // Names can occur twice, so that any match will do and the position is not compared
            // with the dog.
            EXPECT_GE(m_dogs.FindIndex("d-uniq")->FindMatch(filter), 0) << dog;
        });
    }

    std::mt19937 m_random{20040229};
    int m_highest = 400;
};

TEST_F(RandomChanges, LeaveNothingBehind) {
    // Stops at the first failure, as later rounds would only build on a database that is already
    // wrong.
    for (int round = 0; round < 600 && !HasFailure(); ++round) {
        CRegister &reg = Draw(3) ? m_dogs : m_contacts;
        if (Draw(4) == 0) {
            // Both draws may hit the same record. It cannot take over its own links, so it is then
            // deleted without a replacement.
            const int recordNo = PickRecord(reg), replacement = PickRecord(reg);
            if (recordNo != kNoRecord)
                reg.DeleteRecordByNumber(recordNo, replacement == recordNo ? kNoRecord : replacement);
        } else {
            const std::string before = DescribeRecords(m_document);
            // The modified flag is drawn as well, because a transaction that is given up must
            // restore either value and not merely clear it.
            const BOOL wasModified = Draw(2), commits = Draw(4) != 0, forceTrim = Draw(2);
            m_document.SetModifiedFlag(wasModified);
            m_document.BeginTransaction(1);
            // Makes 1 to 12 changes, as the count starts at 0 to 11 and the loop still runs at 0.
            for (int changes = Draw(12); changes >= 0; --changes) {
                ChangeSomething(Draw(3) ? m_dogs : m_contacts);
                // Trims in the middle of the transaction, when changed records exist that have not
                // been committed. They must survive it, and so must the means to take them back.
                if (forceTrim)
                    m_document.TrimAllRegisters(TRUE);
            }
            m_document.Commit(commits, forceTrim);
            if (!commits) {
                EXPECT_EQ(DescribeRecords(m_document), before);
                EXPECT_EQ(m_document.IsModified(), wasModified);
            }
        }
        m_document.TrimAllRegisters(FALSE);
        if (round % 10 == 0) {
            ExpectSoundDatabase(m_document);
            CheckIndexes();
        }
    }
    // Makes sure that the rounds did not spend their time on a nearly empty database.
    EXPECT_GT(m_dogs.GetRecordCount(), 100);
}

// With a cache for ten records, and too few changes for building the indexes anew.
TEST_F(RandomChanges, TrimmingLosesNone) {
    constexpr int kDogs = 380, kEdited = 20;
    // The 20 edits below exceed this limit while their transaction is still open, so trimming
    // cannot simply wait for its end.
    m_dogs.m_records.SetLimits(10, 5);
    InTransaction([this] {
        for (int i = 0; i < kDogs; ++i)
            AddDog({.name = MakeName()});
    });
    g_bMaintainHistoryField = TRUE;
    m_document.BeginTransaction(1);
    for (int i = 0; i < kEdited; ++i) {
        // Takes every 19th dog: 380 / 20 is 19, which gives the numbers 0, 19, 38 and so on up to
        // 361. The multiplication comes first in the expression.
        CRecord &copy = *m_dogs.BeginEdit(i * kDogs / kEdited);
        copy.SetText(field::Name, "New " + MakeName());
        m_dogs.CommitEdit(copy);
        m_document.TrimAllRegisters(TRUE);
    }
    m_document.Commit(TRUE, TRUE);
    // The setting is global, so it is on only for the edits and their commit.
    g_bMaintainHistoryField = FALSE;
    int lines = 0;
    m_dogs.ForEachRecordNo(
        [&](int dog) { lines += m_dogs.GetRecord(dog).GetText(field::History).Find(": Name updated") > 0; });
    EXPECT_EQ(lines, kEdited);
    CheckIndexes();
}

} // namespace
