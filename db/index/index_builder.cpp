/*
 * Builds indexes of a register in bulk, finds records by a filter and estimates the progress steps
 * of such work. BuildRegisterIndexes goes through all records once to choose them, reads the sort
 * keys that the indexes need, then sorts one index after another. Between these steps a filtered
 * index holds places in the list of chosen records, not record numbers; Sort turns places into
 * numbers. Entries of large indexes wait in temporary files from one step to the next.
 */
#include "db/index/index_builder.h"

#include "core/files/files.h"
#include "core/program/messages.h"
#include "db/engine_host.h"
#include "db/progress_loan.h"
#include "db/record/packed_record.h"
#include "db/registers_document.h"
#include "fields/base/sort_key_context.h"
#include "fields/text/text_match_data.h"

#include <numeric>

namespace {

// Sorts records by several orders. A record stands here by its place among them, ascending by number, so that the keys
// need no more room than there are records.
class CRecordSorter {
public:
    CRecordSorter(CRegister &reg, std::vector<int> recordNos, ValueVersion version)
        : m_register(reg), m_recordNos(std::move(recordNos)), m_version(version) {}

    // What several orders have in common is read once. Each key is finished before the next is read, for texts take
    // much room until then.
    void ReadKeys(const CEntryCompareData &order) {
        for (int i = 0; i < order.m_components.GetSize(); ++i)
            if (const CFieldCompareData &component = *order.m_components[i]; !FindKeys(component))
                ReadKeys(component);
    }

    // Needs ReadKeys for the same order first, as FindKeys gives null for a component that was not
    // read. With the numbers 4, 7, 9, places 0 and 2 that sort as 2, 0 come back as 9, 4.
    std::vector<int> Sort(std::vector<int> places, const CEntryCompareData &order) const {
        std::vector<CSortKey> keys;
        for (int i = 0; i < order.m_components.GetSize(); ++i)
            keys.push_back({FindKeys(*order.m_components[i]), order.m_components[i]->m_ascending});
        SortRecords(places, keys);
        for (int &place : places)
            place = m_recordNos[place];
        return places;
    }

    std::vector<int> GetAllPlaces() const {
        std::vector<int> places(m_recordNos.size());
        std::iota(places.begin(), places.end(), 0);
        return places;
    }

private:
    const CSortKeyContext *FindKeys(const CFieldCompareData &component) const {
        for (const auto &keys : m_keys)
            if (keys->Serves(component))
                return keys.get();
        return nullptr;
    }
    void ReadKeys(const CFieldCompareData &component) {
        auto keys = std::make_unique<CSortKeyContext>(component, m_register, int(m_recordNos.size()), m_version);
        CFieldValuePtr value;
        for (std::size_t place = 0; place < m_recordNos.size(); ++place)
            keys->Fill(int(place), value.Load(m_register, m_recordNos[place], component.m_fieldId, m_version));
        keys->Finish();
        m_keys.push_back(std::move(keys));
    }

    CRegister &m_register;
    const std::vector<int> m_recordNos;
    const ValueVersion m_version;
    std::vector<std::unique_ptr<CSortKeyContext>> m_keys;
};

// The entries of a large index, while others are sorted. What cannot be written stays in memory.
class CWaitingEntries {
public:
    void SpillEntries(CEntryNoArray &entries) {
        constexpr int kSmall = 9999;
        // 10000 entries go to the file, 9999 stay. Without a name there is no file to write.
        if (entries.GetSize() <= kSmall || m_file.GetName().IsEmpty())
            return;
        try {
            Exchange(entries, CFile::modeCreate | CFile::modeReadWrite | CFile::shareExclusive, CArchive::store);
            // Emptied only after the write has succeeded; a failure skips this and the flag, so
            // ReloadEntries leaves the entries alone.
            entries.RemoveAll();
            m_isStored = true;
        } catch (const CException &) {
        }
    }
    void ReloadEntries(CEntryNoArray &entries, bool areSorted) {
        // The flag is cleared as it is read, so the object can serve a second round.
        if (!std::exchange(m_isStored, false))
            return;
        try {
            Exchange(entries, CFile::modeRead | CFile::shareDenyWrite, CArchive::load);
        } catch (const CException &) {
            // The file has the only copy, so there is nothing to go on with.
            FatalBox(nullptr, 0,
                     areSorted ? "Failed to reload index temp file %s. Unable to recover from this error."
                               : "Failed to reload temp file %s during rebuilding. Unable to recover from this error.",
                     m_file.GetName().GetString());
        }
    }

private:
    void Exchange(CEntryNoArray &entries, UINT flags, CArchive::Mode mode) {
        constexpr int kBufferSize = 16384;
        CFile file(m_file.GetName(), flags);
        CArchive archive(&file, mode, kBufferSize);
        entries.Serialize(archive);
        // Closed by hand, the archive before its file, so that a failed last write throws here,
        // where the callers catch it.
        archive.Close();
        file.Close();
    }

    CTempFile m_file;
    bool m_isStored = false;
};

// Where a filter looks for one text, rules out most records by the words that theirs is packed in.
class CTextSearch {
public:
    // Leaves m_words empty, and so rules nothing out, unless the filter is one condition for a
    // specific text in a field with a token store.
    CTextSearch(CRegister &reg, const CEntryMatchData &filter) : m_register(reg) {
        const CFieldMatchDataArray &conditions = filter.m_conditions;
        if (conditions.GetSize() != 1 || conditions[0]->GetClass() != FieldClass::Text ||
            conditions[0]->m_kind != CFieldMatchData::SpecificValue)
            return;
        const auto &wanted = checked_cast<const CTextFieldMatchData &>(*conditions[0]);
        m_fieldId = wanted.m_fieldId;
        if (const CTokenStore *store = reg.TokenStore(m_fieldId); store && !wanted.m_pattern.IsEmpty())
            m_words = store->MarkWords(wanted.m_pattern.View(), wanted.m_mode & kMatchIgnoreCase);
    }
    // True promises nothing: Matches still decides. False must be certain, since the filter is
    // then not asked about the record.
    bool MayPass(int recordNo) const {
        if (m_words.empty() || m_register.m_records.FindLoadedRecord(recordNo))
            return true;
        const auto text = FindPackedText(m_register, m_register.m_records.GetPacked(recordNo).fields, m_fieldId);
        return CTokenCodedText::MayHoldWord(text.data(), int(text.size()), m_words);
    }

private:
    CRegister &m_register;
    int m_fieldId = 0;
    std::vector<bool> m_words; // none: nothing is ruled out
};

// Those that any of the indexes takes. A filtered index gets their places among them as its entries.
std::vector<int> SelectRecords(CRegister &reg, std::span<CRegisterIndex *const> indexes, ValueVersion version) {
    struct CFiltered {
        CRegisterIndex *index;
        CTextSearch search;
        CEntryMatchData::CHolders holders = {};
        std::vector<int> places = {};
    };
    std::vector<CFiltered> filtered;
    for (CRegisterIndex *index : indexes)
        if (!index->TakesAllRecords())
            filtered.push_back({index, {reg, index->m_filter}});

    // One index without a filter is enough to take all records: with 3 indexes, 2 of them
    // filtered, 2 < 3.
    const bool takesAll = filtered.size() < indexes.size();
    std::vector<int> taken;
    reg.ForEachRecordNo([&](int recordNo) {
        bool isTaken = takesAll;
        for (CFiltered &each : filtered)
            if (each.search.MayPass(recordNo) && each.index->m_filter.Matches(reg, recordNo, version, each.holders)) {
                // The size is read before the record is added, so it is the place that the record
                // will get: with 4 and 7 taken, 9 becomes place 2.
                each.places.push_back(int(taken.size()));
                isTaken = true;
            }
        if (isTaken)
            taken.push_back(recordNo);
    });
    // These stay places, not record numbers, until BuildRegisterIndexes has sorted them.
    for (const CFiltered &each : filtered)
        each.index->m_entries.Assign(each.places);
    return taken;
}

} // namespace

int GetBuildSteps(const CRegister &reg, CIndexList::Group group) {
    int count = 0;
    for (int i = 0; i < reg.m_indexes.GetSize(); ++i)
        count += group == CIndexList::AllIndexes || !reg.m_indexes[i].m_immediate;
    // Has to match what BuildRegisterIndexes advances by: for each index the key and sort steps,
    // times the records divided without remainder. Below kEntriesInAStep records that is 0.
    return count * (CProgressLoan::kKeySteps + CProgressLoan::kSortSteps) *
           (reg.GetRecordCount() / CProgressLoan::kEntriesInAStep);
}

bool IsRebuildCheaper(const CRegister &reg, int changes, int count) {
    constexpr int kFewChanges = 20;
    // A count below the limit of m_records needs a tenth of the records changed, any other a
    // fortieth: of 1000 records 100 or 25. Among 100 records a tenth would be 10, but kFewChanges
    // still asks for 21.
    return changes > kFewChanges && changes >= count / (count < reg.m_records.GetLimit() ? 10 : 40);
}

int GetCommitSteps(const CRegister &reg, int changed, int added) {
    const bool rebuilds = IsRebuildCheaper(reg, changed + added, reg.GetRecordCount());
    return changed * CProgressLoan::kCommitSteps + added * CProgressLoan::kCommitSteps / 2 + // these had no links
           (rebuilds ? GetBuildSteps(reg, CIndexList::DeferredIndexes) : 0);
}

int GetCommitSteps(const CRegistersDocument &document) {
    int steps = 0;
    for (int i = 0; i < document.GetRegisterCount(); ++i) {
        const CRegisterTransaction &pending = document.GetRegister(i).m_transaction;
        steps += GetCommitSteps(document.GetRegister(i), pending.m_changed.GetSize(), pending.m_added.GetSize());
    }
    return steps;
}

void BuildRegisterIndexes(CRegister &reg, std::span<CRegisterIndex *const> indexes, CProgress *progress,
                          ValueVersion version, BOOL forceTrim) {
    constexpr int kNoticeable = 199;
    if (indexes.empty())
        return;
    const CHostWaitCursor wait(reg.GetRecordCount() > kNoticeable);
    const auto advance = [&](int steps) {
        if (progress)
            progress->Advance(steps * (reg.GetRecordCount() / CProgressLoan::kEntriesInAStep));
    };
    reg.TrimUnpackedRecords(forceTrim);
    // Indexes that take all records stay empty until they are sorted, so the first spill below
    // passes over them.
    for (CRegisterIndex *index : indexes)
        index->m_entries.RemoveAll();

    CRecordSorter sorter(reg, SelectRecords(reg, indexes, version), version);
    std::vector<CWaitingEntries> waiting(indexes.size());
    for (std::size_t i = 0; i < indexes.size(); ++i) {
        waiting[i].SpillEntries(indexes[i]->m_entries);
        sorter.ReadKeys(indexes[i]->m_sortOrder);
        advance(CProgressLoan::kKeySteps);
    }
    for (std::size_t i = 0; i < indexes.size(); ++i) {
        CRegisterIndex &index = *indexes[i];
        waiting[i].ReloadEntries(index.m_entries, false);
        // A filtered index has its places back in memory here; any other starts from all places.
        std::vector<int> places = index.TakesAllRecords() ? sorter.GetAllPlaces() : index.m_entries.GetNumbers();
        index.SetEntries(sorter.Sort(std::move(places), index.m_sortOrder));
        // Sorted entries go out again to make room for the next index.
        waiting[i].SpillEntries(index.m_entries);
        advance(CProgressLoan::kSortSteps);
    }
    // Every index must leave here with its entries in memory.
    for (std::size_t i = 0; i < indexes.size(); ++i)
        waiting[i].ReloadEntries(indexes[i]->m_entries, true);
}

std::vector<int> FindMatches(const CRegisterIndex &index, const CEntryMatchData &filter, ValueVersion version) {
    constexpr int kNoticeable = 2000; // an import asks thousands of times
    std::vector<int> found;
    int low = 0, high = index.m_entries.GetSize() - 1;
    // False means that nothing is to be found. Otherwise low and high bound the positions, both
    // included, and the filter is still asked about each record.
    if (!index.NarrowRange(filter, low, high, version))
        return found;
    const CHostWaitCursor wait(high - low > kNoticeable);
    CEntryMatchData::CHolders holders;
    for (int position = low; position <= high; ++position)
        if (const int recordNo = index.m_entries[position];
            filter.Matches(index.GetRegister(), recordNo, version, holders))
            found.push_back(recordNo);
    return found;
}

void SortRecordNumbers(CRegister &reg, std::vector<int> &recordNos, const CEntryCompareData &order,
                       ValueVersion version) {
    // The sorter counts on ascending numbers. It has its own copy of them, so the result can
    // replace recordNos at the end.
    std::sort(recordNos.begin(), recordNos.end());
    CRecordSorter sorter(reg, recordNos, version);
    sorter.ReadKeys(order);
    recordNos = sorter.Sort(sorter.GetAllPlaces(), order);
}
