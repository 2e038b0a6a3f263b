#include "fields/base/sort_key_context.h"

#include <algorithm>

CSortKeyContext::CSortKeyContext(const CFieldCompareData &component, CFieldRegister &reg, int recordCount,
                                 ValueVersion version)
    : m_component(component.Clone()), m_register(reg), m_version(version), m_noValue(recordCount, true) {
    m_component->SetAscending(TRUE);
    m_keys = m_component->AllocKeyCache(recordCount);
}

BOOL CSortKeyContext::Serves(const CFieldCompareData &component) const {
    const std::unique_ptr<CFieldCompareData> ascending(component.Clone());
    ascending->SetAscending(TRUE);
    return m_component->IsEqual(*ascending);
}

void CSortKeyContext::Fill(int recordNo, const CFieldValue *value) {
    const bool hasValue = value && value->HasValue();
    m_noValue[recordNo] = !hasValue;
    if (hasValue)
        m_component->FillKeyCache(*m_keys, recordNo, *value);
}

void CSortKeyContext::Finish() { m_component->FinishKeyCache(*m_keys, m_register, m_version); }

int CSortKeyContext::Compare(int recordA, int recordB, BOOL ascending) const {
    const std::uint32_t a = GetPlace(recordA, ascending), b = GetPlace(recordB, ascending);
    return a < b ? -1 : a > b;
}

// Sorts by place, with the number in the lower half, and adds the runs that are still equal.
static void SortRun(std::span<int> run, const CSortKey &key, std::vector<std::uint64_t> &items,
                    std::vector<std::span<int>> &equalRuns) {
    items.clear();
    for (int recordNo : run)
        items.push_back(std::uint64_t(key.keys->GetPlace(recordNo, key.ascending)) << 32 | std::uint32_t(recordNo));
    std::sort(items.begin(), items.end());
    for (std::size_t i = 0, first = 0; i < run.size(); ++i) {
        run[i] = int(std::uint32_t(items[i]));
        const bool last = i + 1 == run.size() || items[i] >> 32 != items[i + 1] >> 32;
        if (!last)
            continue;
        if (i > first)
            equalRuns.push_back(run.subspan(first, i + 1 - first));
        first = i + 1;
    }
}

void SortRecords(std::span<int> records, std::span<const CSortKey> order) {
    std::vector<std::uint64_t> items;
    items.reserve(records.size());
    std::vector<std::span<int>> runs{records};
    for (const CSortKey &key : order) {
        std::vector<std::span<int>> equalRuns;
        for (std::span<int> run : runs)
            SortRun(run, key, items, equalRuns);
        runs = std::move(equalRuns);
    }
}
