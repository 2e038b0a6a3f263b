// Parts of a file have no check value, such as saved searches: only what they name can tell that they are damaged.
// Every bit of the searches is changed, and one of each other byte; with DAMAGE_ALL_BITS set, every bit of the file.

#include "app/main_doc.h"
#include "db/document/search_results.h"
#include "db/transaction.h"
#include "fields/text/text_compare_data.h"
#include "fields/text/text_match_data.h"
#include "platform/data/base/scopes.h"
#include "recordui/list/record_list.h"
#include "tests/core/stored_bytes.h"
#include "tests/driver/driver.h"
#include "tests/records/kennel.h"

#include <algorithm>
#include <cstdlib>

namespace {

// Counts a cell only after the base class has drawn it, so one whose drawing ends in an exception
// is not counted.
class CCountingList : public CRecordListCtrl {
public:
    int m_cellsDrawn = 0;

private:
    void DrawCell(CDC *dc, const CListCell &cell) override {
        CRecordListCtrl::DrawCell(dc, cell);
        ++m_cellsDrawn;
    }
};

constexpr char kSearchName[] = "My own search";
constexpr int kShares = 8; // of the bytes, a test for each

class CDamagedFileTest : public CKennelTest, public testing::WithParamInterface<int> {
protected:
    // Gives the searches something to show: a breeder with a prefix and two dogs that refer to
    // him, so that reference columns lead to real records.
    static void AddFamily(CMainDoc &document) {
        CTransaction transaction(document, CTransaction::Bulk);
        CRecord &breeder = *document.m_contacts.CreateRecord();
        const int breederNo = breeder.GetRecordNo();
        breeder.SetText(field::Surname, "Smith");
        breeder.SetText(field::Prefixes, "Foo");
        document.m_contacts.StoreNewRecord(breeder);
        int father = kNoRecord;
        for (const char *name : {"Max", "Rex"}) {
            CRecord &dog = *document.m_animals.CreateRecord();
            dog.SetText(field::Name, name);
            dog.SetFlag(field::Sex, TRUE);
            dog.SetReference(field::Breeder, breederNo);
            // The exchange hands over the previous dog's number and stores the current one: Max
            // gets kNoRecord as father, and Rex gets Max.
            dog.SetReference(field::Father, std::exchange(father, dog.GetRecordNo()));
            document.m_animals.StoreNewRecord(dog);
        }
        transaction.Commit(true);
    }

    // The filter accepts any value, so an undamaged search depends on the text field only for
    // which records have one. The register takes ownership of the search.
    static void SaveSearch(CRegister &reg, int textField, const CCustomColumnArray &columns) {
        auto search = std::make_unique<CSavedSearch>();
        search->m_name = kSearchName;
        search->m_filter.Add(std::make_unique<CTextFieldMatchData>(textField, CFieldMatchData::AnyValue));
        search->m_sortOrder.Add(std::make_unique<CTextFieldCompareData>(textField));
        search->m_columns = columns;
        reg.m_savedSearches.Add(std::move(search));
    }

    // Returns a mark for each byte of the file: true where all eight bits are to be tried, false
    // where one will do.
    static std::vector<bool> ChooseBytesForAllBits(const std::vector<BYTE> &file) {
        constexpr std::size_t kReach = 200; // from its name, more than a search has bytes
        std::vector<bool> chosen(file.size(), std::getenv("DAMAGE_ALL_BITS") != nullptr);
        const std::string text(file.begin(), file.end());
        // The name must be found at least twice, once for each saved search. If it were missing,
        // both sides would be npos and the check would fail as well.
        EXPECT_NE(text.find(kSearchName), text.rfind(kSearchName));
        // Marks 200 bytes before and after each place where the name occurs, ending at the end of
        // the file at the latest. The name has to lie at least 200 bytes into the file.
        for (std::size_t at = text.find(kSearchName); at != text.npos; at = text.find(kSearchName, at + 1))
            std::fill(chosen.begin() + (at - kReach), chosen.begin() + std::min(at + kReach, file.size()), true);
        return chosen;
    }

    // Runs each saved search as the program would and draws its results, because a damaged field
    // number may do harm only when it is used for filtering, sorting or drawing.
    void ShowSearches(CRegister &reg) {
        for (int i = 0; i < reg.m_savedSearches.GetSize(); ++i) {
            const CSavedSearch &search = *reg.m_savedSearches[i];
            CRegisterIndex *results = FillSearchResults(reg, search.m_filter, search.m_sortOrder, search.m_columns);
            m_list.SetIndex(results);
            m_list.ShowCurrent(FALSE);
            m_list.m_cellsDrawn = 0;
            // Paints at once, so the count is complete in the next line.
            m_list.UpdateWindow();
            // Two rows with three columns must give six cells. All rows have to fit into the
            // window, since those outside it would not be drawn.
            EXPECT_EQ(m_list.m_cellsDrawn, m_list.GetItemCount() * search.m_columns.GetSize());
            m_cellsDrawn += m_list.m_cellsDrawn;
            // Detaches the list from these results before the next search replaces them.
            m_list.SetIndex(nullptr);
        }
    }

    CCountingList m_list;
    int m_cellsDrawn = 0;
};

TEST_P(CDamagedFileTest, IsRefusedOrShowsEveryColumnOfItsSearches) {
    CMainDoc opened;
    opened.OnNewDocument();
    AddFamily(opened);
    // OffspringCount is one bit away from SexAndStatus; PrefixNo and BredCount are one from FullContactName.
    SaveSearch(opened.m_animals, field::Name, {field::Name, field::Father, field::OffspringCount});
    SaveSearch(opened.m_contacts, field::PrefixNo, {field::PrefixNo, field::BredCount});
    std::vector<BYTE> file = Store([&](CArchive &archive) { opened.Serialize(archive); });

    const std::vector<bool> allBits = ChooseBytesForAllBits(file);

    CWnd window;
    window.CreateEx(0, "Static", "", WS_POPUP | WS_VISIBLE, CRect(0, 0, 1200, 90), nullptr, 0);
    m_list.Create(WS_CHILD | WS_VISIBLE, window.GetClientRect(), &window, 1);
    // Answers each message with OK for as long as the test runs, since a damaged file may bring up
    // questions that nobody is there to answer.
    const CValueScope agreeing(g_messageHost.show, // it may pass for a file of an old version
                               [](auto &&...) { return IDOK; });
    // Loads the bytes as they are at the time of the call, always into the same document. An empty
    // result means that the file was accepted.
    const auto open = [&] { return Load(file, [&](CArchive &archive) { opened.Serialize(archive); }); };
    ASSERT_EQ(open(), "");
    int refused = 0;
    // Each share takes every eighth byte, starting at its own number, so together the shares cover
    // the file without overlap.
    for (std::size_t at = GetParam(); at < file.size(); at += kShares)
        for (std::size_t bit = 0; bit < 8; ++bit) {
            // The bit to try moves on with each byte of a share: in share 1, byte 17 has bit 2
            // changed and byte 25 has bit 3. Eight bytes in a row thus cover all eight positions.
            if (!allBits[at] && bit != at / kShares % 8)
                continue;
            SCOPED_TRACE(testing::Message() << "byte " << at << ", bit " << bit);
            // The same operation after the check turns the bit back, so there is never more than
            // one wrong bit in the file.
            file[at] ^= 1 << bit;
            if (open().empty()) {
                ShowSearches(opened.m_animals);
                ShowSearches(opened.m_contacts);
            } else {
                ++refused;
            }
            file[at] ^= 1 << bit;
        }
    // Guards against a test that proves nothing: each share must have both drawn some cells and
    // met some refusals.
    EXPECT_GT(m_cellsDrawn, 0);
    EXPECT_GT(refused, 0);
}

INSTANTIATE_TEST_SUITE_P(EachShare, CDamagedFileTest, testing::Range(0, kShares));

} // namespace
