/*
 * Tests the sorted lists of record numbers that a register keeps, and the searches, stored forms
 * and places that rest on them. Changes go through transactions, and the lists follow when the
 * outermost one ends, so entries are read after a commit, except where an outdated list is the
 * point. FindMatch returns a position in the list, not a record number, or -1. The last part puts
 * search results into the subset index and follows the history of places, with host callbacks
 * taking the part of the list window.
 */
#include "db/index/index_builder.h"
#include "fields/boolean/boolean_search.h"
#include "fields/date/date_search.h"
#include "fields/links/reference_match_data.h"
#include "fields/text/text_compare_data.h"
#include "fields/text/text_match_data.h"
#include "tests/core/stored_bytes.h"
#include "tests/records/counted_kennel.h"
#include "tests/records/kennel.h"

#include <random>

static std::unique_ptr<CTextFieldMatchData> TextIs(int fieldId, const char *pattern, int mode) {
    auto condition = std::make_unique<CTextFieldMatchData>(fieldId, CFieldMatchData::SpecificValue);
    condition->m_pattern = pattern;
    condition->m_mode = mode;
    return condition;
}
static constexpr int kBegins = 5, kExact = 4;

class CIndexTest : public CKennelTest {
protected:
    // Takes the entries as they stand, without sorting, so that the result shows the order of the
    // index itself.
    CStringArray ListNames(const char *index) {
        CStringArray names;
        for (int recordNo : m_dogs.FindIndex(index)->m_entries)
            names.Add(m_dogs.GetRecord(recordNo).GetText(field::Name));
        return names;
    }
};

TEST_F(CIndexTest, DefaultIndexes) {
    EXPECT_EQ(m_contacts.m_indexes.GetSize(), 10);
    EXPECT_EQ(m_dogs.m_indexes.GetSize(), 21);
    // Making the default indexes does not count as a change to the document.
    EXPECT_FALSE(m_document.IsModified());
    EXPECT_STREQ(m_dogs.FindIndex("D-UNIQ")->m_displayName, "dogs");
    EXPECT_STREQ(m_dogs.FindIndex("breed")->m_displayName, "By ~breed~");
    EXPECT_TRUE(m_dogs.FindIndex("breed")->m_listFlag);
    EXPECT_FALSE(m_dogs.FindIndex("s-a-all-byname")->m_listFlag);

    // What was removed comes back, what was renamed follows the user's words.
    m_dogs.m_indexes.RemoveAll();
    m_dogs.GetPrototype().CreateDefaultIndexes();
    m_contacts.FindIndex("subset")->m_displayName = "Old";
    // Run over a full set, this renews the display name and adds no second copy of an index.
    m_contacts.GetPrototype().CreateDefaultIndexes();
    EXPECT_EQ(m_dogs.m_indexes.GetSize(), 21);
    EXPECT_EQ(m_contacts.m_indexes.GetSize(), 10);
    EXPECT_STREQ(m_contacts.FindIndex("subset")->m_displayName, "Search Results");
}

TEST_F(CIndexTest, OrdersOfDogs) {
    const int smith = AddContact("Smith"), jones = AddContact("Jones");
    const int max = AddDog({.name = "Max", .owner = smith, .breed = "Boxer"});
    const int ace = AddDog({.name = "Ace", .breed = "Beagle"});
    AddDog({.name = "Tex", .father = max, .owner = jones});
    AddDog({.name = "rex", .father = ace, .owner = smith, .breed = "beagle"});
    EXPECT_EQ(ListNames(""), (CStringArray{"Ace", "Max", "rex", "Tex"}));
    EXPECT_EQ(ListNames("breed"), (CStringArray{"Ace", "rex", "Max", "Tex"}));
    // Ace and Max have no father, so they come last, and in order of name although Max was added
    // first.
    EXPECT_EQ(ListNames("father"), (CStringArray{"rex", "Tex", "Ace", "Max"}));
    EXPECT_EQ(ListNames("owner"), (CStringArray{"Tex", "Max", "rex", "Ace"}));
    // Compared from the last letter on: "eca", "xam", "xer", "xet".
    EXPECT_EQ(ListNames("s-a-all-byrighttoleftname"), (CStringArray{"Ace", "Max", "rex", "Tex"}));

    // Who links to a record moves when it gets another name.
    EditRecord(m_contacts, jones, [](CRecord &contact) { contact.SetText(field::Surname, "Young"); });
    EXPECT_EQ(ListNames("owner"), (CStringArray{"Max", "rex", "Tex", "Ace"}));
}

// A popular sire has thousands of them, in every list.
TEST_F(CIndexTest, PuppiesMoveOnlyWithWhatTheyAreSortedOrChosenBy) {
    constexpr int kPuppies = 50, kDogs = 1000;
    CCountedKennel kennel;
    CRegister &dogs = kennel.m_animals;
    kennel.OnNewDocument();
    kennel.BeginTransaction(1);
    for (int i = 0; i < kDogs; ++i) {
        CRecord &dog = *dogs.CreateRecord();
        dog.SetText(field::Name, "Rex");
        // Records 1 to 50 have record 0 as their father; the sire himself and the other 949 dogs
        // have none.
        dog.SetReference(field::Father, i > 0 && i <= kPuppies ? 0 : kNoRecord);
        dogs.StoreNewRecord(dog);
    }
    kennel.Commit(TRUE);
    const auto countReadsForChange = [&](int fieldId) {
        // Cleared after the setup and read after the commit, so the count covers the edit and the
        // update of the indexes, and nothing else.
        kennel.m_animals.m_reads = 0;
        kennel.BeginTransaction(1);
        CRecord &sire = *dogs.BeginEdit(0);
        sire.SetText(fieldId, "Ace");
        dogs.CommitEdit(sire);
        kennel.Commit(TRUE);
        return kennel.m_animals.m_reads;
    };
    // The name of a father sorts a list, so a new one concerns all fifty puppies; notes neither
    // sort nor choose anything.
    EXPECT_GT(countReadsForChange(field::Name), 10 * countReadsForChange(field::Notes));

    auto ofAce = std::make_unique<CReferenceFieldMatchData>(field::Father, CFieldMatchData::SpecificValue);
    // The nested condition is tested on the father, so a puppy can enter or leave the results
    // without an edit of its own.
    ofAce->SetNested(TextIs(field::Breed, "Ace", kExact));
    CEntryMatchData filter;
    filter.Add(std::move(ofAce));
    CRegisterIndex &results = *dogs.FindIndex("subset");
    results.SetCriteria(dogs.FindIndex("")->m_sortOrder, filter);
    EXPECT_EQ(results.m_entries.GetSize(), 0);
    // The sire becomes an "Ace" by breed here, and his fifty puppies enter the results when the
    // transaction ends.
    countReadsForChange(field::Breed);
    EXPECT_EQ(results.m_entries.GetSize(), kPuppies);
}

TEST_F(CIndexTest, NarrowsOnlyByWhatIsSorted) {
    AddDog({.name = "Rex", .breed = "Beagle"});
    AddDog({.name = "Ace", .breed = "Boxer"});
    AddDog({.name = "Ada", .breed = "Bulldog"});
    CEntryMatchData filter;
    filter.Add(TextIs(field::Breed, "B", kBegins)).Add(TextIs(field::Name, "Rex", kExact));
    // All three breeds begin with B, and within them the names run Rex, Ace, Ada. Narrowing has to
    // stop at the breed: halving the range by name as well would go past Rex at position 0.
    EXPECT_EQ(m_dogs.FindIndex("breed")->FindMatch(filter), 0);
    // The third argument names a record to pass over, here the only match.
    EXPECT_EQ(m_dogs.FindIndex("breed")->FindMatch(filter, 0, m_dogs.FindIndex("breed")->m_entries[0]), -1);
    EXPECT_EQ(m_dogs.FindIndex("breed")->FindMatch(CEntryMatchData::Everything(), 2), 2);
    // A filter without conditions matches nothing, unlike Everything().
    EXPECT_EQ(m_dogs.FindIndex("breed")->FindMatch(CEntryMatchData()), -1);
}

// A transaction leaves this list as it was, until it ends.
TEST_F(CIndexTest, SearchesGoByTheRecordsWhereAListIsOutOfDate) {
    // Record numbers, which are also positions in the list, as the names below are added in sorted
    // order.
    constexpr int kBob = 3, kCid = 4;
    for (const char *name : {"Abe", "Ada", "Ann", "Bob", "Cid", "Cid", "Zoe"})
        AddDog({.name = name});
    CEntryMatchData filter;
    filter.Add(TextIs(field::Name, "Cid", kExact));
    InTransaction([&] {
        EditRecord(m_dogs, kBob, [](CRecord &dog) { dog.SetText(field::Name, "Cid"); });
        EditRecord(m_dogs, kCid, [](CRecord &dog) { dog.SetText(field::Name, "Abe"); });
        // The list still has its old order, but its names now read Abe, Ada, Ann, Cid, Abe, Cid,
        // Zoe, which is no longer sorted. Position 3 is passed over as asked, 4 is no Cid any
        // more, and 5 is left.
        EXPECT_EQ(m_dogs.FindIndex("")->FindMatch(filter, 0, kBob), 5);
    });
}

// Whatever the order, a search finds what a look at every record finds.
class CRandomSearch : public CIndexTest {
protected:
    // Words that begin, end or contain one another, so that each way of matching has near misses.
    // One literal is split because "\xC2b" would be read as a single, longer hexadecimal escape.
    static constexpr const char *kWords[] = {"ab",
                                             "Abc",
                                             "b",
                                             "bc",
                                             "\xC2"
                                             "b",
                                             "cab",
                                             "cab-b B"};
    // The fixed seed repeats the same picks in every run, so a round that fails can be run again.
    std::mt19937 m_random{3};

    int Pick(int count) { return int(m_random() % count); }
    const char *PickWord() { return kWords[Pick(std::size(kWords))]; }

    void AddDogs(int count) {
        const int contacts[] = {AddContact("ab"), AddContact("b"), AddContact("Bc"), kNoRecord};
        InTransaction([&] {
            for (int i = 0; i < count; ++i) {
                // Picks among the dogs so far and the dog itself, which then counts as none.
                // Fathers are thus always earlier records, and no loop can arise.
                const int father = Pick(3) == 0 ? kNoRecord : Pick(i + 1);
                AddDog({.name = PickWord(),
                        .father = father == i ? kNoRecord : father,
                        .isMale = Pick(3),
                        .owner = contacts[Pick(4)],
                        .breed = Pick(3) ? PickWord() : ""});
            }
        });
        // Each edit is a transaction of its own here, so the indexes also go through many single
        // updates after the one large one.
        for (int i = 0; i < count; ++i)
            EditRecord(m_dogs, i, [&](CRecord &dog) {
                dog.SetDate(field::DateCreated, Pick(5) ? CDate(2001 + Pick(4), 1, 1) : CDate());
            });
    }
    std::unique_ptr<CFieldMatchData> PickCondition() {
        // Three in four conditions ask for a specific value; the rest take one of the kinds 0 to
        // 2.
        const int kind = Pick(4) ? int(CFieldMatchData::SpecificValue) : Pick(3);
        std::unique_ptr<CFieldMatchData> condition;
        switch (Pick(5)) {
        case 0: {
            auto date = std::make_unique<CDateFieldMatchData>(field::DateCreated);
            date->m_operator = Pick(6);
            date->m_operand = CDate(2001 + Pick(4), 1, 1);
            condition = std::move(date);
            break;
        }
        case 1: {
            auto link = std::make_unique<CReferenceFieldMatchData>(Pick(2) ? field::Father : field::Owner);
            // The nested condition runs on the register that the link points to: dogs have a name,
            // contacts a surname.
            link->SetNested(
                TextIs(link->m_fieldId == field::Father ? field::Name : field::Surname, PickWord(), Pick(8)));
            condition = std::move(link);
            break;
        }
        default:
            condition = TextIs(Pick(2) ? field::Name : field::Breed, PickWord(), Pick(8));
        }
        condition->m_kind = kind;
        return condition;
    }
};

TEST_F(CRandomSearch, FindsTheSameInEveryOrder) {
    AddDogs(150);
    m_dogs.m_records.SetLimits(75, 75); // the others are only packed
    for (int round = 0; round < 500; ++round) {
        CEntryMatchData filter;
        for (int conditions = 1 + Pick(3); conditions > 0; --conditions)
            filter.Add(PickCondition());
        filter.m_matchAny = Pick(4) == 0;
        std::vector<int> expected;
        // The yardstick: every record is tested by itself, without any index. The numbers must
        // come in ascending order, as they are compared with a sorted list below.
        m_dogs.ForEachRecordNo([&](int recordNo) {
            if (filter.Matches(m_dogs, recordNo))
                expected.push_back(recordNo);
        });
        for (int i = 0; i < m_dogs.m_indexes.GetSize(); ++i) {
            CRegisterIndex &index = m_dogs.m_indexes[i];
            // An index with a filter of its own lacks records that the search should find.
            if (!index.TakesAllRecords())
                continue;
            std::vector<int> found;
            // Each search starts one past the last match, until -1 ends the loop.
            for (int at = 0; (at = index.FindMatch(filter, at)) >= 0; ++at)
                found.push_back(index.m_entries[at]);
            // Every index finds the records in its own order, so only the sorted numbers can be
            // compared.
            std::sort(found.begin(), found.end());
            ASSERT_EQ(found, expected) << "round " << round << ", index " << index.m_name.GetString();
        }
        CRegisterIndex &subset = *m_dogs.FindIndex("subset");
        subset.SetCriteria(m_dogs.FindIndex("owner")->m_sortOrder, filter);
        const std::vector<int> narrowed = subset.m_entries.GetNumbers();
        ASSERT_EQ(narrowed.size(), expected.size()) << "round " << round;
        CRegisterIndex *const self = &subset;
        // Building the index anew must give the same entries in the same order as setting its
        // criteria did.
        BuildRegisterIndexes(m_dogs, {&self, 1});
        ASSERT_EQ(narrowed, subset.m_entries.GetNumbers());
    }
}

TEST_F(CIndexTest, WarnsBeforeLengthySearches) {
    constexpr int kMillion = 1'000'000;
    // One record repeated a million times makes the list long without a million dogs. The only
    // Boxer stands last, at position 1000000, and an order by name cannot narrow a search by
    // breed.
    std::vector<int> entries(kMillion, AddDog({.name = "Rex"}));
    entries.push_back(AddDog({.name = "Rex", .breed = "Boxer"}));
    CEntryMatchData filter;
    filter.Add(TextIs(field::Breed, "Boxer", kExact));
    CRegisterIndex &byName = *m_dogs.FindIndex("");
    byName.SetEntries(entries); // as long as in a full register
    m_messages.Expect("anything up to 1000001 records", IDNO);
    // From position 0 there are 1000001 entries to look at, which brings the question; the answer
    // No ends the search as if nothing matched.
    EXPECT_EQ(byName.FindMatch(filter, 0, kNoRecord, CRegisterIndex::WarnWhenLengthy), -1);
    // One entry fewer is searched without a question. The script expects a single message, so a
    // second one would not be answered.
    EXPECT_EQ(byName.FindMatch(filter, 1, kNoRecord, CRegisterIndex::WarnWhenLengthy), kMillion);

    // With the prompt switched off the long search runs at once. The host script of the base class
    // puts the callback back.
    g_engineHost.isPromptSwitchedOff = [](auto &&...) { return true; };
    EXPECT_EQ(byName.FindMatch(filter, 0, kNoRecord, CRegisterIndex::WarnWhenLengthy), kMillion);
}

// Large enough to wait in a file while others are built.
TEST_F(CIndexTest, BuildsLargeIndexes) {
    constexpr int kDogs = 10000;
    InTransaction([this] {
        for (int i = 0; i < kDogs; ++i) {
            CString name;
            // 7919 shares no factor with 10000, so each number from 0 to 9999 comes up once, in
            // mixed order. The leading zeros make the order of text that of numbers.
            name.Format("Dog %05d", i * 7919 % kDogs);
            AddDog({.name = name, .isMale = i % 3 != 0});
        }
    });
    const CStringArray names = ListNames("");
    ASSERT_EQ(names.GetSize(), kDogs);
    EXPECT_STREQ(names[0], "Dog 00000");
    EXPECT_STREQ(names[kDogs - 1], "Dog 09999");
    // Of the numbers 0 to 9999, 3334 are divisible by 3; the other 6666 are males.
    EXPECT_EQ(m_dogs.FindIndex("d-a-male-byname")->m_entries.GetSize(), 6666);
}

TEST_F(CIndexTest, IdleCheckFindsDuplicates) {
    const int rex = AddDog({.name = "100% Rex"}), max = AddDog({.name = "Max"});
    const auto check = [this] {
        BOOL repairRequested = FALSE;
        m_dogs.RestartIndexCheck();
        // Steps until the check has nothing left or a repair is asked for; without the second
        // condition it would go on after the answer.
        while (m_dogs.StepIndexCheck(repairRequested) && !repairRequested) {
        }
        return repairRequested;
    };
    EXPECT_FALSE(check());
    // Puts the same record at positions 0 and 2 behind the back of the register, which would not
    // do so itself.
    m_dogs.FindIndex("breed")->m_entries.Assign(std::vector{rex, max, rex});
    m_messages.Expect("'Dogs' index 'By breed' contains duplicates", IDYES);
    EXPECT_TRUE(check());
    // The percent sign in the name must reach the message as it is, and not be taken for part of a
    // format.
    EXPECT_GE(m_messages.GetLast().text.Find("first duplicate='100% Rex', ent=0, pos=2"), 0);
}

// An index as the first version stored it, with keys beside its entries.
TEST_F(CIndexTest, LoadsTheOldestForm) {
    CMemFile file;
    CArchive out(&file, CArchive::store);
    out << BYTE(0x8D) << BYTE(0);
    // No entries are stored, so the test is about the layout around them.
    CEntryNoArray().Serialize(out);
    out.BeginCrcSection();
    out << WORD(1);
    CRegisterIndex &byName = *m_dogs.FindIndex("");
    byName.m_sortOrder.Serialize(out);
    byName.m_filter.Serialize(out);
    out << CString("old") << CString("Old index");
    // This form keeps bare field numbers, which loading has to turn into columns.
    CFieldIdArray{field::Name, field::Breed}.Serialize(out);
    out << DWORD(-1) << DWORD(-1) << WORD(0) << WORD(2);
    out << WORD(0xFD03) << WORD(0);
    // A section within the outer one; the two must be closed in reverse order, or the checksums
    // would cover other bytes.
    out.BeginCrcSection();
    out << DWORD(2) << DWORD(3);
    // Two times three bytes, as the counts before them say.
    out.Write("aabbcc", 6);
    out.EndCrcSection();
    out << DWORD(3) << WORD(1);
    out.EndCrcSection();
    // Writes out what the archive still buffers; only then can the file be read from its start.
    out.Close();

    file.SeekToBegin();
    CArchive in(&file, CArchive::load);
    CRegisterIndex index(m_dogs);
    index.Serialize(in);
    // Nothing may be left over: the old keys have to be read past, or whatever follows an index in
    // a document would be misread.
    EXPECT_EQ(in.GetBytesLeft(), 0);
    EXPECT_STREQ(index.m_displayName, "Old index");
    EXPECT_EQ(index.m_kindNumber, -1);
    ASSERT_EQ(index.m_columns.GetSize(), 2);
    EXPECT_EQ(index.m_columns[1].m_fieldId, field::Breed);
}

TEST_F(CIndexTest, RefusesWhatDoesNotFitItsRegister) {
    // Stores an index of dogs and loads it as one of contacts. The result is the error text, empty
    // when it loads.
    const auto loadForContacts = [this](const CEntryCompareData &order, const CEntryMatchData &filter,
                                        const CCustomColumnArray &columns) {
        CRegisterIndex ofDogs(m_dogs, {.name = {}, .sortOrder = order, .filter = filter, .columns = columns});
        const std::vector<BYTE> stored = Store([&](CArchive &archive) { ofDogs.Serialize(archive); });
        CRegisterIndex ofContacts(m_contacts);
        return Load(stored, [&](CArchive &archive) { ofContacts.Serialize(archive); });
    };
    CEntryCompareData byBreed, bySource;
    byBreed.Add(std::make_unique<CTextFieldCompareData>(field::Breed));
    bySource.Add(std::make_unique<CTextFieldCompareData>(field::Source));
    CEntryMatchData boxers;
    boxers.Add(TextIs(field::Breed, "Boxer", kExact));
    const CEntryMatchData all = CEntryMatchData::Everything();
    // Contacts have a source but no breed. Each call puts the breed into one part only, the order,
    // the filter or the columns, and each part is refused with a code of its own; the last call
    // shows that the rest is fine.
    EXPECT_EQ(loadForContacts(byBreed, all, {field::Source}), "8009/3");
    EXPECT_EQ(loadForContacts(bySource, boxers, {field::Source}), "8011/3");
    EXPECT_EQ(loadForContacts(bySource, all, {field::Breed}), "8017/3");
    EXPECT_EQ(loadForContacts(bySource, all, {field::Source}), "");
}

// Places and search results.

class CPlacesTest : public CKennelTest {
protected:
    CPlacesTest() {
        // The document asks for the shown place and sets a new one through these two, so m_shown
        // is all there is of a list window.
        g_engineHost.getShownPlace = [this](auto &&...) { return m_shown; };
        g_engineHost.showPlace = [this](auto &, const CRecordHistoryElement &place) { return Show(place), TRUE; };
    }

    // The place has to be set first, as the update asks the host for it and enters it in the
    // history.
    void Show(const CRecordHistoryElement &place) {
        m_shown = place;
        m_document.UpdateAllViewsAndHistory();
    }
    void Show(int recordNo, const char *index = "") { Show({kAnimalRegister, index, recordNo}); }
    // The history is told what is shown now and returns the place to show instead; showing that
    // adds no new entry.
    void GoTo(int position) { Show(m_history.GoToHistoryPosition(position, m_shown)); }

    CRecordHistoryElement m_shown; // in the list
    CRecordHistory &m_history = m_document.m_history;
};

TEST_F(CPlacesTest, GoBackAndForward) {
    const int ace = AddDog({.name = "Ace & Co"}), bob = AddDog({.name = "Bob"}), cid = AddDog({.name = "Cid"});
    for (int recordNo : {ace, bob, cid})
        Show(recordNo);
    GoTo(m_history.GetPosition() - 1);
    EXPECT_EQ(m_shown.recordNo, bob);
    GoTo(m_history.GetPosition() - 1);
    EXPECT_EQ(m_shown.recordNo, ace);
    EXPECT_FALSE(m_history.CanGoBack());
    // Menus take a single ampersand as the mark of a shortcut key, so it is doubled.
    EXPECT_STREQ(m_history.GetMenuText(0), "Ace && Co");
    Show(m_history.GoForward());
    EXPECT_EQ(m_shown.recordNo, bob);
    ASSERT_TRUE(m_history.CanGoForward());

    // The places of a deleted record go too. Bob, who is shown, moves from position 1 to 0, so
    // there is no way back any more, while Cid still lies ahead.
    m_dogs.DeleteRecordByNumber(ace);
    EXPECT_EQ(m_history.GetSize(), 2);
    EXPECT_FALSE(m_history.CanGoBack());
    EXPECT_EQ(m_history[1].recordNo, cid);
}

TEST_F(CPlacesTest, RemembersSixteen) {
    for (int i = 0; i < 20; ++i)
        Show(AddDog({.name = "Rex"}));
    ASSERT_EQ(m_history.GetSize(), CRecordHistory::kMaximum);
    const int oldest = m_history[0].recordNo;
    // Going back to the oldest place must not push out another one; the last dog, number 19, stays
    // at the end.
    GoTo(0);
    EXPECT_EQ(m_shown.recordNo, oldest);
    EXPECT_EQ(m_history.GetSize(), CRecordHistory::kMaximum);
    EXPECT_EQ(m_history[CRecordHistory::kMaximum - 1].recordNo, 19);
}

TEST_F(CPlacesTest, SearchResults) {
    const int rex = AddDog({.name = "Rex"}), max = AddDog({.name = "Max"});
    CEntryMatchData filter;
    filter.Add(TextIs(field::Name, "r", kBegins));
    // Belongs to the index by name and not to the subset, so it stays as it is while the searches
    // below change the subset.
    const CEntryCompareData &byName = m_dogs.FindIndex("")->m_sortOrder;
    CRegisterIndex &subset = *m_dogs.FindIndex("subset");
    // Adding the dogs changed the document; cleared, the flag tells about the search alone.
    m_document.SetModifiedFlag(FALSE);
    ASSERT_TRUE(m_document.ShowSearchResults(m_dogs, filter, byName, {field::Name}, nullptr, "R dogs"));
    EXPECT_EQ(m_shown.indexName, subset.m_name);
    EXPECT_EQ(subset.m_entries.GetNumbers(), std::vector{rex});
    EXPECT_STREQ(subset.m_searchName, "R dogs");
    EXPECT_TRUE(m_document.IsModified());

    // The same search leaves the places in its results; another one forgets them.
    Show(rex, "subset");
    Show(max);
    m_document.SetModifiedFlag(FALSE);
    ASSERT_TRUE(m_document.ShowSearchResults(m_dogs, filter, byName, {field::Name}, nullptr, ""));
    EXPECT_FALSE(m_document.IsModified());
    EXPECT_EQ(m_history[0].recordNo, rex);
    // This filter matches nothing, so it is another search: the place of Rex in the results goes,
    // and that of Max in the main list stays.
    ASSERT_TRUE(m_document.ShowSearchResults(m_dogs, CEntryMatchData(), byName, {field::Name}, nullptr, ""));
    ASSERT_EQ(m_history.GetSize(), 1);
    EXPECT_EQ(m_history[0].recordNo, max);

    // What is to hold everything is not made from the few that it held.
    ASSERT_TRUE(
        m_document.ShowSearchResults(m_dogs, CEntryMatchData::Everything(), byName, {field::Name}, nullptr, ""));
    // In order of name, so Max comes before Rex although he was added later.
    EXPECT_EQ(subset.m_entries.GetNumbers(), (std::vector{max, rex}));
}
