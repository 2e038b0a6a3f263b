/*
 * Measures searches by the reads that they cause in a register that counts them, and holds them to
 * limits. The dogs live in a document of their own, filled in one bulk transaction, so the usual
 * kennel stays out of the count. CountReads sets the counter to zero, runs the work and returns
 * the count.
 */
#include "core/texts/numbers.h"
#include "db/document/search_results.h"
#include "db/transaction.h"
#include "recordui/conditions/field_compare_dlg.h"
#include "recordui/conditions/field_match_page.h"
#include "recordui/database/contact_picker_dlg.h"
#include "recordui/search/quick_search.h"
#include "tests/driver/driver.h"
#include "tests/records/counted_kennel.h"
#include "tests/records/kennel.h"

namespace {

constexpr int kDogs = 256;

// Counts what searches read, of dogs called "000" to "255".
class SearchEffort : public CKennelTest {
protected:
    SearchEffort() {
        m_kennel.OnNewDocument();
        CTransaction transaction(m_kennel, CTransaction::Bulk);
        for (int i = 0; i < kDogs; ++i) {
            CRecord &dog = *m_herd.CreateRecord();
            // Leading zeros make the order of the names the same as that of the numbers.
            dog.SetText(field::Name, FormatIntText(i, 3));
            dog.SetInt(field::UserCount1, i);
            m_herd.StoreNewRecord(dog);
        }
        transaction.Commit();
    }
    CEntryCompareData SortedBy(int fieldId) {
        CEntryCompareData order;
        return order.Add(MakeSortComponent(m_herd, fieldId));
    }
    template <class Work> int CountReads(Work work) {
        m_herd.m_reads = 0;
        work();
        return m_herd.m_reads;
    }

    CCountedKennel m_kennel;
    // Refers to a member of m_kennel, which is declared first and so exists already.
    CCountedKennel::CCountingRegister &m_herd = m_kennel.m_animals;
};

// Each dog stands many times in the list, to make it as long as that of a full register.
TEST_F(SearchEffort, TypingReads21NamesOfAFullRegister) {
    constexpr int kRepeats = kRecordLimit / kDogs;
    std::vector<int> entries;
    for (int dog = 0; dog < kDogs; ++dog)
        entries.insert(entries.end(), kRepeats, dog);
    CRegisterIndex index(m_herd, {.name = "full", .sortOrder = SortedBy(field::Name)});
    index.SetEntries(entries);

    // Goes one past the last dog: "256" is nobody's name and must give -1.
    for (int dog = 0; dog <= kDogs; ++dog) {
        // Each dog fills kRepeats rows in a row, and the search must find the first: dog 2 begins
        // at 2 * kRepeats.
        const int expected = dog < kDogs ? dog * kRepeats : -1;
        // Halving the rows at each read stays within this limit; reading them one after another
        // would break it for the later dogs.
        EXPECT_LE(CountReads([&] { EXPECT_EQ(FindByBeginning(index, FormatIntText(dog, 3)), expected); }), 21);
    }
}

TEST_F(SearchEffort, TypingReadsEachNumberOnce) {
    CRegisterIndex index(m_herd, {.name = "numbers", .sortOrder = SortedBy(field::UserCount1)});
    index.Rebuild();
    // Numbers are sorted by value, which does not help to find a typed beginning, so every row is
    // read. As "x" fits none, the search cannot stop early.
    EXPECT_EQ(CountReads([&] { EXPECT_EQ(FindByBeginning(index, "x"), -1); }), kDogs);
}

TEST_F(SearchEffort, ASearchThatIsRunAgainReadsNothing) {
    CEntryMatchData filter;
    filter.Add(MakeCondition(m_herd, field::UserCount1));
    const auto search = [&] {
        EXPECT_EQ(FillSearchResults(m_herd, filter, SortedBy(field::Name), {field::Name})->m_entries.GetSize(), 1);
    };
    EXPECT_GE(CountReads(search), kDogs);
    // Filter, order and columns are the same and no record has changed, so the earlier results
    // must serve again.
    EXPECT_EQ(CountReads(search), 0);
}

TEST_F(SearchEffort, AListReadsOnlyTheRowsThatItDraws) {
    CRegisterIndex &results =
        *FillSearchResults(m_herd, CEntryMatchData::Everything(), SortedBy(field::Name), {field::Name});
    CContactPickerDlg list(608, results, "Results");
    const CSteps steps{[&] {
        EXPECT_GT(m_herd.m_reads, 0);
        // The limit is 42 reads, which leaves about three for each row in sight.
        EXPECT_LE(m_herd.m_reads, kDogs / 6); // about a dozen are in sight
        Press(VK_ESCAPE);
    }};
    // Cleared after the search has filled the index, so that what remains is read by the list
    // itself.
    m_herd.m_reads = 0;
    list.DoModal();
}

} // namespace
