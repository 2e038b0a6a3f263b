// Databases as files: what is saved is there again, and no damage does harm.

#include "core/files/files.h"
#include "core/texts/numbers.h"
#include "db/document/database_repair.h"
#include "db/document/progress_archive.h"
#include "db/index/index_suspension.h"
#include "fields/text/text_compare_data.h"
#include "tests/core/stored_bytes.h"
#include "tests/records/kennel.h"

#include <algorithm>

namespace {

// Works with two databases: m_document, which the tests fill and save, and m_opened, which reads
// the result. Several tests load one set of bytes after another into m_opened, so each load has to
// replace whatever the last one left. Comparing what ListAll gives shows whether saving, opening
// or a repair has kept the records and their order.
class CDatabaseFileTest : public CKennelTest {
protected:
    // Two people and a small family, in which every kind of link occurs.
    void AddFamily() {
        // In a new database the dogs get the numbers 0 for Max, 1 for Zoe and 2 for Rex, which
        // other tests rely on. With the two contacts that makes five records.
        const int smith = AddContact("Smith", "Foo"), jones = AddContact("Jones");
        const int max = AddDog({.name = "Max", .isMale = TRUE, .breeder = smith, .owner = jones, .breed = "Retriever"});
        const int zoe = AddDog({.name = "Zoe 100%", .isMale = FALSE, .title = "Ch", .born = CDate(2003, 7, 4)});
        AddDog({.name = "Rex", .father = max, .mother = zoe, .owner = smith});
    }

    // Stays in memory, so a test can cut or change the bytes before it opens them.
    std::vector<BYTE> Save() {
        return Store([this](CArchive &archive) { m_document.Serialize(archive); });
    }
    // Gives the text of the error that stopped the load, or an empty text if the database was
    // opened.
    std::string Open(const std::vector<BYTE> &bytes) {
        return Load(bytes, [this](CArchive &archive) { m_opened.Serialize(archive); });
    }

    // All that anybody can see of the records, in every order. Reads packed records first, then unpacks them.
    static CString ListAll(CKennelDocument &document) {
        CString text;
        CFieldValuePtr value;
        for (CRegister *reg : {&document.m_contacts, &document.m_animals}) {
            // The entries are listed as they stand, so a wrong order, a missing record or a number
            // too many in an index changes the text.
            for (int i = 0; i < reg->m_indexes.GetSize(); ++i) {
                text += "\n" + reg->m_indexes[i].m_name;
                for (int recordNo : reg->m_indexes[i].m_entries)
                    text += " " + FormatIntText(recordNo);
            }
            reg->ForEachRecordNo([&](int recordNo) {
                text += "\n" + reg->GetRecordLongTitle(recordNo);
                for (int fieldId : reg->Schema().m_columnFields) {
                    CString cell;
                    // One holder serves for all the cells, so HasValue has to be asked anew after
                    // each Load.
                    if (value.Load(*reg, recordNo, fieldId); value.HasValue())
                        value->FormatText(cell, *reg);
                    text += "|" + cell;
                }
                // Has to stay behind the fields: once GetRecord has unpacked the record, they
                // would no longer be read from its packed form.
                text += "|" + reg->GetRecord(recordNo).GetTitle();
            });
        }
        return text;
    }

    CKennelDocument m_opened;
};

TEST_F(CDatabaseFileTest, ANewDatabaseIsTheSameAfterSavingAndOpening) {
    // Runs before saving and after opening: the standard indexes and texts must neither get lost
    // nor be added twice, and opening must not count as a change.
    const auto expectStandardItems = [](CKennelDocument &document) {
        EXPECT_EQ(document.m_contacts.m_indexes.GetSize(), 10);
        EXPECT_EQ(document.m_animals.m_indexes.GetSize(), 21);
        EXPECT_EQ(document.GetTextStyles().m_texts.GetCount(), 124);
        EXPECT_EQ(document.GetContactTitles().m_texts.GetCount(), 21);
        EXPECT_FALSE(document.IsModified());
    };
    expectStandardItems(m_document);

    CTempFile file("db");
    const CString path = file.GetName();
    ASSERT_TRUE(m_document.OnSaveDocument(path));
    ASSERT_TRUE(m_opened.OnOpenDocument(path));
    expectStandardItems(m_opened);
    EXPECT_EQ(ListAll(m_document), ListAll(m_opened));

    AddFamily();
    CSavedSearch search;
    search.m_name = "Mine";
    search.m_sortOrder.Add(std::make_unique<CTextFieldCompareData>(field::Name, FALSE));
    search.m_columns = {field::Name, field::OffspringCount};
    m_dogs.m_savedSearches.Add(std::unique_ptr<CSavedSearch>(search.Clone()));
    m_dogs.m_labelMap.SetAt("a_str_name", "Call name");
    m_dogs.m_templates.SetItem("Pattern", "", 1); // a placeholder
    m_dogs.m_forms.SetItem("Mine", "text", 2);
    // Writes over the file of the first save, and m_opened then replaces its own contents with the
    // new ones.
    ASSERT_TRUE(SaveWithProgress("x", path, m_document));
    ASSERT_TRUE(m_opened.OnOpenDocument(path));
    EXPECT_FALSE(m_opened.IsModified());
    EXPECT_EQ(ListAll(m_document), ListAll(m_opened));
    EXPECT_TRUE(m_opened.m_animals.m_savedSearches.IsEqual(m_dogs.m_savedSearches));
    EXPECT_EQ(*m_opened.m_animals.m_labelMap.Find("a_str_name"), "Call name");
    // An item without a text is not there after opening, while the form, which has one, is.
    EXPECT_FALSE(m_opened.m_animals.m_templates.m_texts.Find("Pattern"));
    EXPECT_EQ(m_opened.m_animals.m_forms.GetFormText("Mine"), "text");
    EXPECT_EQ(m_opened.m_storedRecordCount, 5);
}

TEST_F(CDatabaseFileTest, ADatabaseThatGetsMissingIndexesIsModified) {
    CTempFile file("db");
    // The file is written without this index, so opening has to build it. The database then holds
    // more than its file, which is why it counts as modified.
    m_dogs.m_indexes.Remove("breed", FALSE);
    ASSERT_TRUE(SaveWithProgress("x", file.GetName(), m_document));
    ASSERT_TRUE(m_opened.OnOpenDocument(file.GetName()));
    EXPECT_TRUE(m_opened.m_animals.FindIndex("breed"));
    EXPECT_TRUE(m_opened.IsModified());
}

TEST_F(CDatabaseFileTest, AFullDiskIsToldWithTheNameThatTheUserKnows) {
    // Linux opens this device like a file but fails every write to it with the error for a full
    // disk. The message must carry the name given to SaveWithProgress, not the path of the device.
    CFile file("/dev/full", CFile::modeReadWrite);
    m_messages.Expect("Error saving Kennel.sdg. The file could not be written because the disk is full.");
    EXPECT_FALSE(SaveWithProgress("Kennel.sdg", file, m_document));
}

TEST_F(CDatabaseFileTest, ListsCanBeLeftOut) {
    AddFamily();
    // This concerns text lists such as the styles. The indexes are not among them: ListAll prints
    // their entries and must still agree.
    m_document.m_flags = CRegistersDocument::WithoutLists;
    ASSERT_EQ(Open(Save()), "");
    EXPECT_TRUE(m_opened.GetTextStyles().m_texts.IsEmpty());
    EXPECT_EQ(ListAll(m_opened), ListAll(m_document));
}

TEST_F(CDatabaseFileTest, PrintersThatAreGoneAreReplaced) {
    // Plays the part of the printer check: any text but "lost" is known, and in either case
    // "known" is put in its place.
    g_engineHost.checkPrinterConfig = [](CString &text) {
        const bool isKnown = text != "lost";
        text = "known";
        return isKnown;
    };
    CTempFile file("db");
    m_document.GetPrinterPaperConfigs().SetItem("A4", "lost", 1);
    m_document.GetPrinterPaperConfigs().SetItem("A5 100%", "lost", 1);
    m_document.GetPrinterPaperConfigs().SetItem("Labels", "known", 1);
    ASSERT_TRUE(SaveWithProgress("x", file.GetName(), m_document));
    // The names end with A5, so Labels, whose printer is known, must not follow. The percent sign
    // has to come through the message unchanged.
    m_messages.Expect("invalid:\n- A4\n- A5 100%.\n\nIf you");
    ASSERT_TRUE(m_opened.OnOpenDocument(file.GetName()));
    EXPECT_EQ(*m_opened.GetPrinterPaperConfigs().m_texts.Find("A4"), "known");
}

TEST_F(CDatabaseFileTest, HistoriesAreClearedAfterAQuestion) {
    AddFamily();
    EditRecord(m_dogs, 1, [](CRecord &dog) { dog.SetText(field::History, "born"); });
    // Takes back the flag that the edit may have set, so that afterwards it tells whether
    // ClearHistoryFields itself has changed anything.
    m_document.SetModifiedFlag(FALSE);
    m_messages.Expect("clear the history field", IDNO);
    m_document.ClearHistoryFields();
    EXPECT_FALSE(m_document.IsModified());
    m_messages.Expect("clear the history field", IDYES);
    m_document.ClearHistoryFields();
    EXPECT_TRUE(m_document.IsModified());
    EXPECT_EQ(m_dogs.GetRecord(1).GetText(field::History), "");
}

TEST_F(CDatabaseFileTest, WhatIsCutOffIsRefused) {
    AddFamily();
    const std::vector<BYTE> bytes = Save();
    // Tries every length from nothing at all to one byte short of the whole.
    for (std::size_t size = 0; size < bytes.size(); ++size) {
        ASSERT_NE(Open({bytes.begin(), bytes.begin() + size}), "") << size;
        // ListAll names an index even if it has no entries, so an empty text means that the
        // indexes are gone as well as the records. A refused load must leave nothing half read.
        ASSERT_EQ(ListAll(m_opened), "");
        ASSERT_TRUE(m_opened.GetTextStyles().m_texts.IsEmpty());
    }
}

TEST_F(CDatabaseFileTest, AnyChangedByteIsBorne) {
    AddFamily();
    std::vector<BYTE> bytes = Save();
    int opened = 0;
    for (std::size_t i = 0; i < bytes.size(); ++i) {
        // Flips the lowest bit, the highest bit or all eight, by turns. The same exclusive-or
        // after the load restores the byte, so only one byte is wrong at a time.
        const BYTE change = i % 3 == 0 ? 0x01 : i % 3 == 1 ? 0x80 : 0xFF;
        bytes[i] ^= change;
        if (Open(bytes) == "") {
            ++opened;
            // A database that opens in spite of the change must also bear having all its records
            // read.
            ListAll(m_opened);
        }
        bytes[i] ^= change;
    }
    // Without this the test would also pass if every change were refused and no changed database
    // were ever read.
    EXPECT_GT(opened, 0);
}

// What the check values cannot tell: records that were written damaged.
TEST_F(CDatabaseFileTest, DamagedRecordsAreRepaired) {
    AddFamily();
    std::vector<BYTE> bytes = Save();
    for (CRegister *reg : {&m_contacts, &m_dogs}) {
        const CCluster &cluster = *reg->m_records.GetCluster(0);
        // The packed records of the first cluster are taken as one piece, from the back references
        // of slot 0 to the end of the fields of slot 31, and looked up in the saved bytes. The
        // span belongs to m_document, so changes to the saved copy do not touch it.
        const std::span<const BYTE> packed(cluster.GetPacked(0).backRefs.data(),
                                           cluster.GetPacked(31).fields.data() + cluster.GetPacked(31).fields.size());
        const auto start = std::search(bytes.begin(), bytes.end(), packed.begin(), packed.end());
        const auto end = start + packed.size();
        // Works out the check value anew, over the length and then the bytes, and puts it right
        // behind them, low byte first. Otherwise the check value would give the damage away before
        // the repair of the records was put to the test.
        const auto setCheckValue = [&] {
            CCheckValue value;
            value.FeedDword(DWORD(packed.size()));
            value.FeedBytes(&*start, packed.size());
            end[0] = BYTE(value);
            end[1] = BYTE(value >> 8);
        };
        int repaired = 0;
        for (auto byte = start; byte != end; ++byte)
            for (BYTE change : {0x01, 0x80, 0xFF}) {
                *byte ^= change;
                setCheckValue();
                m_host.m_report.RemoveAll();
                ASSERT_EQ(Open(bytes), "") << byte - start;
                ListAll(m_opened);
                repaired += m_opened.m_isRebuilt;
                // Two contacts and three dogs make five. The damage may cost some of them, but
                // then the report has to say something.
                const int left = m_opened.m_contacts.GetRecordCount() + m_opened.m_animals.GetRecordCount();
                ASSERT_TRUE(left == 5 || !m_host.m_report.IsEmpty()); // nobody goes without a word
                *byte ^= change;
            }
        // The last change is undone, but the check value still belongs to the damaged bytes. It
        // has to fit again before the other register is tried, and before the final load, which
        // must find nothing to repair.
        setCheckValue();
        EXPECT_GT(repaired, 0);
    }
    ASSERT_EQ(Open(bytes), "");
    EXPECT_FALSE(m_opened.m_isRebuilt);
}

// Each record by itself is in order. Deleting one would unlink the wrong ones and leave links to nobody.
TEST_F(CDatabaseFileTest, BackReferencesThatNameAnotherRecordAreRepaired) {
    AddFamily();
    const CString before = ListAll(m_document);
    constexpr int kMax = 0, kZoe = 1, kRex = 2;
    // The reference that belongs there: Rex has Max as his father. The wrong ones differ from it
    // in one point each, the first in the record and the second in the role.
    const CBackRef right{kRex, m_dogs.GetId(), kFatherRole};
    for (const CBackRef &wrong :
         {CBackRef{kZoe, m_dogs.GetId(), kFatherRole}, CBackRef{kRex, m_dogs.GetId(), kMotherRole}}) {
        // Changes only Max's side, while Rex's own link to his father stays as it is, so the two
        // sides disagree. As the record is changed directly, MarkDirty has to announce it, or the
        // save could miss the change.
        const auto exchange = [&](const CBackRef &from, const CBackRef &to) {
            CRecord &max = m_dogs.GetRecord(kMax);
            max.m_backRefs.Remove(from);
            max.m_backRefs.Add(to);
            m_dogs.m_records.MarkDirty(kMax);
        };
        exchange(right, wrong);
        ASSERT_EQ(Open(Save()), "");
        EXPECT_TRUE(m_opened.m_isRebuilt);
        EXPECT_EQ(ListAll(m_opened), before);
        // Puts the right reference back, so that the second case starts from an intact record and
        // tests one fault alone.
        exchange(wrong, right);
    }
    // A reference that is missing must be noticed like a wrong one. After the repair Max has one
    // again, the one from Rex.
    m_dogs.GetRecord(kMax).m_backRefs.Clear();
    m_dogs.m_records.MarkDirty(kMax);
    ASSERT_EQ(Open(Save()), "");
    EXPECT_TRUE(m_opened.m_isRebuilt);
    EXPECT_EQ(m_opened.m_animals.CountBackRefs(kMax, ~LinkRoles()), 1);
}

TEST_F(CDatabaseFileTest, RepairTellsWhatItHasLost) {
    AddDog({.name = "Ann"});
    // Gets the number 1. Its deletion leaves Rex, number 2, with a father who is gone, so one
    // fault leads to two lines in the report, in this order.
    const int nameless = AddDog({.name = ""});
    AddDog({.name = "Rex 100%", .father = nameless});
    m_messages.Expect("STRONGLY", IDYES);
    EXPECT_TRUE(RepairDatabase(m_document, RepairReason::AskedFor));
    EXPECT_EQ(m_host.m_report,
              (CStringArray{"EDogs: record 1() had missing/empty 'Name' field which may not be missing/empty - record "
                            "deleted",
                            "EDogs: record 2(Rex 100%) had invalid Father link - cleared"}));
    EXPECT_EQ(m_dogs.GetRecordCount(), 2);

    // A second repair of the same database must find nothing and change nothing, which shows that
    // the first one left no fault behind.
    m_messages.Expect("STRONGLY", IDYES);
    m_messages.Expect("No errors found.");
    const CString before = ListAll(m_document);
    EXPECT_TRUE(RepairDatabase(m_document, RepairReason::AskedFor));
    EXPECT_EQ(ListAll(m_document), before);

    ASSERT_EQ(Open(Save()), "");
    m_opened.m_animals.m_records.m_numbers.Free(0); // Ann, whom Rex does not need
    m_messages.Expect("STRONGLY", IDYES);
    EXPECT_TRUE(RepairDatabase(m_opened, RepairReason::AskedFor));
    EXPECT_EQ(m_host.m_report, CStringArray{"EDogs register: unallocated record 0 removed"});

    // The opposite fault: a number is marked as used, but no cluster is there to hold its record.
    m_opened.m_animals.m_records.m_numbers.SetUsed(1000);
    m_messages.Expect("STRONGLY", IDYES);
    EXPECT_TRUE(RepairDatabase(m_opened, RepairReason::AskedFor));
    EXPECT_EQ(m_host.m_report, CStringArray{"EDogs register: missing cluster for record 1000 - removed"});

    m_messages.Expect("STRONGLY", IDNO);
    EXPECT_FALSE(RepairDatabase(m_document, RepairReason::AskedFor));
}

TEST_F(CDatabaseFileTest, AnIndexThatNamesNobodyIsRepairedUnlessTheUserDeclines) {
    AddFamily();
    const CString before = ListAll(m_document);
    // The dogs have the numbers 0 to 2, so 7 names nobody. The entry stays in m_document, since
    // only m_opened is repaired, and so the second save below writes it again.
    m_dogs.FindIndex("breed")->m_entries.Add(7);
    CTempFile file("db");
    ASSERT_TRUE(SaveWithProgress("x", file.GetName(), m_document));
    ASSERT_TRUE(m_opened.OnOpenDocument(file.GetName()));
    EXPECT_TRUE(m_opened.IsModified());
    EXPECT_EQ(ListAll(m_opened), before);

    m_document.BeginTransaction(1);
    for (int i = 0; i < 100'000; ++i) // fewer are mended without a question
        AddContact("Smith");
    m_document.Commit(TRUE);
    ASSERT_TRUE(SaveWithProgress("x", file.GetName(), m_document));
    m_messages.Expect("needs to run internal checks", IDNO);
    // Declining gives up the whole load: none of the contacts may remain, and the database left
    // behind must not ask to be saved.
    EXPECT_FALSE(m_opened.OnOpenDocument(file.GetName()));
    EXPECT_EQ(m_opened.m_contacts.GetRecordCount(), 0);
    EXPECT_FALSE(m_opened.IsModified());

    m_messages.Expect("needs to run internal checks", IDNO);
    // This database is already open, so there is no load to give up. Declining the repair brings a
    // second message, that it will now close.
    m_messages.Expect("will now close.");
    EXPECT_FALSE(RepairDatabase(m_document, RepairReason::AtIdle));
}

// As a program that ended in the middle of a deletion could leave them: without some records, or without all.
TEST_F(CDatabaseFileTest, ListsThatWereSavedWithoutTheirRecordsAreWholeAgain) {
    AddFamily();
    // Father 0 is Max. The family's three dogs and these thirty make the 33 in the report.
    for (int i = 0; i < 30; ++i)
        AddDog({.name = "Pup", .father = 0});
    const CString before = ListAll(m_document);
    // Touching 2 dogs costs only those two their places in the lists, while touching 30 costs all
    // 33. Both ways must lead back to the same full lists, with the right count in the report.
    const std::pair<int, const char *> rows[] = {{2, "EDogs register: 2 of 33 records were missing from lists - "
                                                     "lists rebuilt"},
                                                 {30, "EDogs register: 33 of 33 records were missing from lists - "
                                                      "lists rebuilt"}};
    for (const auto &[touched, line] : rows) {
        std::vector<BYTE> bytes;
        {
            // The bytes have to be saved while the suspension lasts, with the entries still out.
            // The block ends it before the next row touches the lists again.
            const CIndexSuspension suspension(m_document);
            for (int i = 0; i < touched; ++i)
                m_dogs.m_indexes.Touch(i);
            m_document.SuspendIndexEntries();
            bytes = Save();
        }
        ASSERT_EQ(Open(bytes), "");
        EXPECT_TRUE(m_opened.m_isRebuilt);
        EXPECT_EQ(ListAll(m_opened), before);
        EXPECT_EQ(m_host.m_report, CStringArray{line});
    }
}

TEST_F(CDatabaseFileTest, OldBlocksAreRead) {
    AddFamily();
    // Writes one register by hand, piece by piece, as the old layouts have it. Each condition on
    // the version adds a part that the versions before it lack. In version 0 even the number of
    // form lists is absent, although five of them follow.
    const auto storeRegister = [](CArchive &archive, CRegister &reg, WORD version) {
        archive << WORD(0xFD05) << version << DWORD(0);
        reg.m_records.Serialize(archive);
        reg.m_indexes.Serialize(archive);
        reg.m_labelMap.SerializeStringMap(archive);
        reg.m_lastFilter.Serialize(archive);
        StoreOptionalFieldMatchData(archive, nullptr);
        if (version >= 3)
            archive << DWORD(0);
        CFieldIdArray(reg.Schema().m_tokenStoreFields).Serialize(archive);
        for (int fieldId : reg.Schema().m_tokenStoreFields)
            reg.TokenStore(fieldId)->Serialize(archive);
        if (version >= 1)
            archive << WORD(5);
        for (int i = 0; i < 5; ++i) // one more than this program has
            reg.m_forms.Serialize(archive);
        if (version >= 2)
            archive << WORD(0);
        if (version >= 4)
            reg.GetTransientState().Serialize(archive);
    };
    for (WORD version = 0; version <= 5; ++version) {
        const std::vector<BYTE> bytes = Store([&](CArchive &archive) {
            archive << WORD(0xFD0C) << version;
            if (version >= 1)
                archive << WORD(0);
            // The register's layouts end with version 4, so the bytes for 5 differ from those for
            // 4 only in the document's own version number.
            for (CRegister *reg : {&m_contacts, &m_dogs})
                storeRegister(archive, *reg, std::min<WORD>(version, 4));
            if (version >= 3)
                archive << DWORD(0);
            if (version >= 4)
                archive << WORD(0);
        });
        // Versions 0 and 1 are read only after the user has agreed, and they are also the ones
        // that must end up rebuilt, as the last check of the round says.
        if (version < 2)
            m_messages.Expect("old version of the program", IDYES);
        ASSERT_EQ(Open(bytes), "") << version;
        // ListAll names the indexes too, so any standard index that the load did not bring has to
        // be made before the comparison.
        m_opened.CreateDefaultIndexes();
        EXPECT_EQ(ListAll(m_opened), ListAll(m_document)) << version;
        EXPECT_EQ(m_opened.m_isRebuilt != FALSE, version < 2);
    }
}

} // namespace
