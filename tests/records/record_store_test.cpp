/*
 * Checks how records are stored in clusters and which of them stay loaded when the store is
 * trimmed. The cluster tests put a record in a place, repack, serialize to bytes and load those
 * again, whole or with one byte changed. The last test works on the store of the dogs' register,
 * with records that are pinned, being edited or changed but not yet committed.
 */
#include "db/record/record_ref.h"
#include "tests/core/stored_bytes.h"
#include "tests/records/kennel.h"

namespace {

class CRecordStoreTest : public CKennelTest {
protected:
    CRecordStore &m_records = m_dogs.m_records;
};

TEST_F(CRecordStoreTest, AClusterHasTheStoredForm) {
    std::unique_ptr<CRecord> smith = ContactSchema().m_makeRecord(m_contacts);
    smith->SetText(field::ContactTitle, "Mr");
    smith->SetText(field::Surname, "Smith");
    smith->SetText(field::Email, "j@s.uk");
    smith->SetDate(field::DateCreated, {2004, 2, 29});
    smith->SetTimeOfDay(field::TimeCreated, CTimeOfDay(0));
    for (int i = 0; i < 5; ++i)
        smith->SetFlag(field::UserFlag1 + i, FALSE);
    smith->SetFlag(field::HasEmail, TRUE);
    smith->SetFlag(field::HasWebsite, FALSE);
    smith->m_backRefs.Add({.recordNo = 3, .registerNo = kAnimalRegister, .role = kBreederRole});

    CCluster cluster(0);
    cluster.SetRecord(0, std::move(smith));
    cluster.Repack(1);
    const std::vector<BYTE> bytes = Store([&](CArchive &archive) { cluster.Serialize(archive); });
    std::string offsets;
    for (int i = 0; i < 63; ++i)
        offsets += " 29";
    EXPECT_EQ(Hex(bytes), "07 FD 01 00 00 00 08" + offsets +
                              " 72 35 04 FD 00 00 29 00 00 00 01 00 00 00 03 00 10 04 82 01 01 95 54 A0 40 00 06 A8 D2 "
                              "54 20 82 4D 72 86 6A 40 73 2E 75 6B 04 D4 07 1D 02 80 01 00 00 00 ED 62");

    // Changes one byte in a copy and loads that into a fresh cluster; an empty result means that
    // it was accepted. The first byte is 7 already, so the first call below loads unchanged bytes
    // and shows that the others fail for their one change.
    const auto loadChanged = [&](std::size_t position, BYTE value) {
        std::vector<BYTE> changed = bytes;
        changed[position] = value;
        return Load(changed, [](CArchive &archive) { CCluster(0).Serialize(archive); });
    };
    EXPECT_EQ(loadChanged(0, 7), "");
    EXPECT_EQ(loadChanged(0, 8), "8032/1");
    EXPECT_EQ(loadChanged(2, 0), "");
    EXPECT_EQ(loadChanged(2, 2), "8073/2");
    // Byte 4 holds the width of the offsets. The next test meets 0, 1 and 2 there; 3 is refused.
    EXPECT_EQ(loadChanged(4, 3), "8007/6");
    EXPECT_EQ(loadChanged(9, 8), "8007/7");
}

TEST_F(CRecordStoreTest, OffsetsTakeTheNarrowestWidth) {
    // Pairs of text length and expected width: the longer the notes, the further the offsets have
    // to reach.
    for (const auto &[length, width] : {std::pair(100, 0), std::pair(1000, 1), std::pair(70000, 2)}) {
        std::unique_ptr<CRecord> dog = AnimalSchema().m_makeRecord(m_dogs);
        dog->SetText(field::Notes, CString('x', length));
        CCluster cluster(0), loaded(0);
        cluster.SetRecord(31, std::move(dog));
        // Each bit stands for a place that is in use. The highest of the 32 is place 31, as 1 was
        // place 0 in the test before, and 0 below leaves no place in use.
        cluster.Repack(0x80000000);
        const std::vector<BYTE> bytes = Store([&](CArchive &archive) { cluster.Serialize(archive); });
        EXPECT_EQ(bytes[4], width);
        EXPECT_EQ(Load(bytes, [&](CArchive &archive) { loaded.Serialize(archive); }), "");
        ASSERT_TRUE(loaded.UnpackRecord(m_dogs, 31));
        EXPECT_EQ(loaded.GetRecord(31)->GetText(field::Notes).GetLength(), length);
        loaded.MarkDirty(31);
        loaded.Repack(0); // nobody uses the number any more
        EXPECT_TRUE(loaded.GetPacked(31).fields.empty());
    }
}

TEST_F(CRecordStoreTest, TrimmingKeepsWhatIsInUse) {
    m_records.SetLimits(100, 50);
    InTransaction([&] {
        for (int i = 0; i < 500; ++i)
            AddDog({.name = "Rex"});
    });
    // Records 0, 1 and 2 each have a different reason to stay: the first is held by a reference,
    // the second is being edited, and the third has been edited in a transaction that is still
    // running.
    const CRecordRef pinned(m_dogs, 0);
    CRecord *const object = pinned.Get();
    m_document.BeginTransaction(1);
    CRecord &open = *m_dogs.BeginEdit(1);
    open.SetText(field::Name, "Max");
    CRecord &changed = *m_dogs.BeginEdit(2);
    changed.SetText(field::Name, "Zoe");
    m_dogs.CommitEdit(changed);

    // Uses the records in order, so that 499 is the latest and low numbers are the first
    // candidates for dropping.
    for (int i = 0; i < 500; ++i)
        m_dogs.GetRecord(i);
    m_document.TrimAllRegisters(FALSE);
    // Without force, trimming drops nothing while the transaction runs, although 500 is far above
    // the limit of 100.
    EXPECT_EQ(m_records.GetLoadedCount(), 500);
    m_document.TrimAllRegisters(TRUE);
    // Trimming goes down to 50, and the three records that must stay may come on top.
    EXPECT_LE(m_records.GetLoadedCount(), 53);
    EXPECT_EQ(m_records.FindLoadedRecord(0), object);
    EXPECT_EQ(m_records.FindLoadedRecord(1), &open);
    EXPECT_EQ(m_records.FindLoadedRecord(2), &changed);
    EXPECT_TRUE(m_records.FindLoadedRecord(499)); // used last
    EXPECT_FALSE(m_records.FindLoadedRecord(300));

    m_dogs.CommitEdit(open);
    m_document.Commit(TRUE, TRUE);
    // Leaves out 0 to 2, so that they have gone unused the longest. After the commit only the
    // pinned record still has to keep its object.
    for (int i = 3; i < 500; ++i)
        m_dogs.GetRecord(i);
    m_document.TrimMemory(0);
    EXPECT_LE(m_records.GetLoadedCount(), 50);
    EXPECT_EQ(m_records.FindLoadedRecord(0), object);
    // Whether these two were dropped or not, reading them must give the committed names.
    EXPECT_EQ(m_dogs.GetRecord(1).GetText(field::Name), "Max");
    EXPECT_EQ(m_dogs.GetRecord(2).GetText(field::Name), "Zoe");
}

} // namespace
