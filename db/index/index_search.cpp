#include "core/program/messages.h"
#include "db/engine_host.h"
#include "db/index/register_index.h"
#include "db/registers_document.h"
#include "fields/text/text_compare_data.h"

#include <optional>

namespace {

// How the texts of records stand to one text, as far as their beginnings tell.
class CBeginningComparison {
public:
    CBeginningComparison(CRegister &reg, ValueVersion version) : m_register(reg), m_version(version) {}

    // Without this, or in an order that is not by the letters from the left, nothing is told.
    void Start(CTextBeginnings &beginnings, const CFieldCompareData &order, const CFieldValue *wanted) {
        if (order.GetClass() != FieldClass::Text || !order.m_ascending || !wanted || !wanted->HasValue())
            return;
        const int options = checked_cast<const CTextFieldCompareData &>(order).m_options;
        const std::string_view text = wanted->GetText().View();
        if ((options & kFromEnd) || text.empty())
            return;
        m_beginnings = &beginnings;
        m_fieldId = order.m_fieldId;
        m_letters = CTextBeginnings::GetLetters(text);
        m_compared = options & kSecondLengthOnly ? std::min(text.size(), m_letters.size()) : m_letters.size();
        m_isComplete = text.size() < m_letters.size();
    }

    // Below 0: the record's text comes first.
    std::optional<int> Compare(int recordNo) {
        if (!m_beginnings)
            return {};
        const CTextBeginnings::Letters *letters = m_beginnings->Find(recordNo);
        if (!letters && !(letters = ReadLetters(recordNo)))
            return 1;
        const int order = std::memcmp(letters->data(), m_letters.data(), m_compared);
        return order != 0 || m_isComplete ? std::optional(order) : std::nullopt;
    }

private:
    const CTextBeginnings::Letters *ReadLetters(int recordNo) { // null: no text
        m_value.Load(m_register, recordNo, m_fieldId, m_version);
        if (!m_value.HasValue() || m_value->GetText().IsEmpty())
            return nullptr;
        return &m_beginnings->Add(recordNo, m_value->GetText().View());
    }

    CRegister &m_register;
    const ValueVersion m_version;
    CFieldValuePtr m_value;
    CTextBeginnings *m_beginnings = nullptr;
    int m_fieldId = 0;
    CTextBeginnings::Letters m_letters{};
    std::size_t m_compared = 0;
    bool m_isComplete = false; // equal letters mean equal texts
};

} // namespace

// Immediate indexes are the ones that imports and checks search for every record.
bool CRegisterIndex::IsImmediateBy(ValueVersion version) const {
    return m_immediate && (!m_register.GetDocument().IsTransactionOpen() || version == ValueBeforeEdit);
}

CTextBeginnings *CRegisterIndex::GetBeginnings(ValueVersion version) const {
    return IsImmediateBy(version) && !m_sortOrder.m_components.IsEmpty() ? &m_beginnings : nullptr;
}

int CRegisterIndex::FindPlace(int recordNo, ValueVersion version) const {
    CBeginningComparison others(m_register, version);
    if (CTextBeginnings *beginnings = GetBeginnings(version)) {
        const CFieldCompareData &first = *m_sortOrder.m_components[0];
        others.Start(*beginnings, first, CFieldValuePtr().Load(m_register, recordNo, first.m_fieldId, version));
    }
    CRecordComparison record(m_sortOrder, m_register, recordNo, version);
    return m_entries.FindPlace(0, m_entries.GetSize(), [&](int other) {
        if (const int order = others.Compare(other).value_or(0); order != 0)
            return order < 0;
        const int order = record.CompareTo(other);
        return order > 0 || (order == 0 && other < recordNo);
    });
}

int CRegisterIndex::FindRecordPosition(int recordNo, ValueVersion version) const {
    if (!m_register.IsUsed(recordNo))
        return -1;
    const int size = m_entries.GetSize(), place = FindPlace(recordNo, version);
    if (place < size && m_entries[place] == recordNo)
        return place;
    if (!m_filter.Matches(m_register, recordNo, version))
        return -1;

    // A file may hold equal records in another order than that of their numbers.
    CRecordComparison record(m_sortOrder, m_register, recordNo, version);
    int position = m_entries.FindPlace(0, size, [&](int other) { return record.CompareTo(other) > 0; });
    for (; position < size && record.CompareTo(m_entries[position]) == 0; ++position)
        if (m_entries[position] == recordNo)
            return position;
    return -1;
}

// The values between which records can pass the filter, as the component sorts them; FALSE when that cannot be told.
static BOOL GetRange(const CFieldCompareData &component, const CFieldMatchDataArray &conditions, CIndexRange &range) {
    int first = 0;
    while (first < conditions.GetSize() && !conditions[first]->CanNarrowIndex(component))
        ++first;
    if (first == conditions.GetSize() || !conditions[first]->GetIndexRange(range))
        return FALSE;
    if (!component.m_ascending) {
        std::swap(range.low, range.high);
        range.order->SetAscending(FALSE);
    }
    return range.order->HasSameOptions(component);
}

namespace {

// How the records of an index stand to the bounds of a range.
class CBoundComparison {
public:
    CBoundComparison(CRegister &reg, int fieldId, const CIndexRange &range, ValueVersion version)
        : m_register(reg), m_fieldId(fieldId), m_range(range), m_version(version), m_texts(reg, version) {}

    // A text is looked up as a whole or by its beginning: both bounds are that text.
    void UseBeginnings(CTextBeginnings &beginnings) { m_texts.Start(beginnings, *m_range.order, m_range.low.get()); }

    int Compare(int recordNo, const CFieldValue &bound) {
        if (const std::optional<int> order = m_texts.Compare(recordNo))
            return *order;
        m_value.Load(m_register, recordNo, m_fieldId, m_version);
        return m_value.HasValue() ? m_value->CompareToKey(bound, m_register, *m_range.order, m_version) : 1;
    }

private:
    CRegister &m_register;
    const int m_fieldId;
    const CIndexRange &m_range;
    const ValueVersion m_version;
    CFieldValuePtr m_value;
    CBeginningComparison m_texts;
};

// To the entries between the bounds.
void CutRange(const CEntryNoArray &entries, const CIndexRange &range, CBoundComparison &records, int &low, int &high) {
    if (range.low)
        low = entries.FindPlace(low, high + 1, [&](int recordNo) { return records.Compare(recordNo, *range.low) < 0; });
    if (!range.high)
        return;
    // Few records match as a rule: the end is looked for from the beginning outwards.
    const auto isInside = [&](int recordNo) { return records.Compare(recordNo, *range.high) <= 0; };
    int inside = low, outside = low;
    for (int step = 1; outside <= high && isInside(entries[outside]); step *= 2) {
        inside = outside + 1;
        outside += step;
    }
    high = entries.FindPlace(inside, std::min(outside, high + 1), isInside) - 1;
}

} // namespace

BOOL CRegisterIndex::NarrowRange(const CEntryMatchData &filter, int &low, int &high, ValueVersion version,
                                 BOOL *allPass) const {
    if (high < low)
        return FALSE;
    if (filter.m_matchAny && filter.m_conditions.GetSize() != 1)
        return TRUE;
    for (int i = 0; i < m_sortOrder.m_components.GetSize(); ++i) {
        const CFieldCompareData &component = *m_sortOrder.m_components[i];
        CIndexRange range;
        if (!GetRange(component, filter.m_conditions, range))
            return TRUE;
        CBoundComparison records(m_register, component.m_fieldId, range, version);
        if (CTextBeginnings *beginnings = i == 0 ? GetBeginnings(version) : nullptr)
            records.UseBeginnings(*beginnings);
        CutRange(m_entries, range, records, low, high);
        if (allPass)
            *allPass = range.isExact && filter.m_conditions.GetSize() == 1 && IsImmediateBy(version);
        if (high <= low || i + 1 == m_sortOrder.m_components.GetSize())
            return low <= high;

        // What is left is sorted by the next component only where it is equal in this one.
        CEntryCompareData alone;
        alone.Add(std::unique_ptr<CFieldCompareData>(component.Clone()));
        if (alone.Compare(m_register, m_entries[low], m_entries[high], version) != 0)
            return TRUE;
    }
    return TRUE;
}

// A prompt that is switched off would answer No, and nothing could be found any more.
static bool ConfirmLengthySearch(int count) {
    constexpr char kPromptKey[] = "WarnOnLengthySearch";
    return g_engineHost.isPromptSwitchedOff(kPromptKey) ||
           AskYesNoDefaultNo(
               kPromptKey, 0,
               "This operation will involve searching through anything up to %d records, and may therefore take a "
               "long time. Exactly how long depends on the speed of your computer.\n\nMost likely this is because the "
               "index you are searching is not sorted using the same fields(s) as you are searching by.\n\nClick Yes "
               "if you wish to proceed.",
               count);
}

int CRegisterIndex::FindMatch(const CEntryMatchData &filter, int start, int excludedRecord, int flags,
                              ValueVersion version) {
    constexpr int kLengthy = 1'000'000, kNoticeable = 100; // some seconds on an old computer
    int low = start, high = m_entries.GetSize() - 1;
    if (low > high)
        return -1;
    if (filter.m_conditions.IsEmpty())
        return filter.m_matchAny ? start : -1;
    BOOL allPass = FALSE;
    if (!NarrowRange(filter, low, high, version, &allPass))
        return -1;
    if ((flags & WarnWhenLengthy) && high - low >= kLengthy) {
        if (!ConfirmLengthySearch(high - low + 1))
            return -1;
        m_register.GetDocument().UpdateAllViewsAndHistory();
    }
    const CHostWaitCursor wait(high - low > kNoticeable);
    CEntryMatchData::CHolders holders;
    for (int position = low; position <= high; ++position) {
        const int recordNo = m_entries[position];
        if (recordNo != excludedRecord && (allPass || filter.Matches(m_register, recordNo, version, holders)))
            return position;
    }
    return -1;
}
