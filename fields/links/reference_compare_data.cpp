/*
 * Sorts links by a field of the linked record, using a nested component that this object owns and
 * clones with itself. Two links can be compared directly by loading both linked values. For
 * sorting many records a key cache is allocated, filled with the bare links and then finished,
 * which replaces the links by ranks.
 */
#include "fields/links/reference_compare_data.h"

#include "fields/base/field_value_ptr.h"
#include "fields/base/sort_key_context.h"
#include "fields/base/stored_block.h"

#include <algorithm>

static constexpr CStoredBlock kBlock{0x85, 0, 8053, 8096};

CReferenceFieldCompareData::CReferenceFieldCompareData(int fieldId, std::unique_ptr<CFieldCompareData> nested)
    : CFieldCompareData(fieldId) {
    SetNested(std::move(nested));
}

CReferenceFieldCompareData::CReferenceFieldCompareData(const CReferenceFieldCompareData &other)
    : CFieldCompareData(other), m_nested(other.m_nested ? other.m_nested->Clone() : nullptr) {}

void CReferenceFieldCompareData::SetNested(std::unique_ptr<CFieldCompareData> nested) {
    m_nested = std::move(nested);
    // Passes this object's direction on to the new component, whatever direction that one was
    // built with.
    SetAscending(m_ascending);
}

void CReferenceFieldCompareData::SetAscending(BOOL ascending) {
    m_ascending = ascending;
    if (m_nested)
        m_nested->SetAscending(ascending);
}

BOOL CReferenceFieldCompareData::IsEqual(const CPersistentObject &other) const {
    if (!CFieldCompareData::IsEqual(other))
        return FALSE;
    const CFieldCompareData *nested = checked_cast<const CReferenceFieldCompareData &>(other).GetNested();
    // If either side has no nested component, the two are equal only when both have none.
    return !nested || !m_nested ? nested == m_nested.get() : m_nested->IsEqual(*nested);
}

void CReferenceFieldCompareData::Serialize(CArchive &archive) {
    if (archive.IsLoading())
        m_nested.reset();
    CFieldCompareData::Serialize(archive);
    ExchangeBlockHead(archive, kBlock);
    // Storing needs a nested component, which a default-constructed object lacks until one is
    // loaded or set. Loading goes through SetNested, after the base class has read its part, so
    // the directions agree.
    if (archive.IsStoring())
        StoreFieldCompareData(archive, *m_nested);
    else
        SetNested(LoadFieldCompareData(archive, TRUE));
}

BOOL CReferenceFieldCompareData::HasSameOptions(const CFieldCompareData &other) const {
    if (!CFieldCompareData::HasSameOptions(other))
        return FALSE;
    const CFieldCompareData *nested = checked_cast<const CReferenceFieldCompareData &>(other).GetNested();
    if (!nested || !m_nested)
        return nested == m_nested.get();
    // The field is compared too: sorting by another field of the linked record is a different
    // order, even with the same options.
    return nested->m_fieldId == m_nested->m_fieldId && m_nested->HasSameOptions(*nested);
}

void CReferenceFieldCompareData::Describe(CString &out, CFieldRegister &reg) const {
    // The nested field id belongs to the linked register, so both label and description must be
    // asked for there and not in reg.
    CFieldRegister &linked = *reg.LinkedRegister(m_fieldId);
    CString direction;
    linked.GetFieldLabel(out, m_nested->m_fieldId);
    m_nested->Describe(direction, linked);
    out += ", " + direction;
}

BOOL CReferenceFieldCompareData::FitsRegister(CFieldRegister &reg) const {
    // A nested component of a link class is refused, so sorting follows a link for one step and
    // not along a chain.
    return CFieldCompareData::FitsRegister(reg) && !IsLinkClass(m_nested->GetClass()) &&
           m_nested->FitsRegister(*reg.LinkedRegister(m_fieldId));
}

// Takes record numbers of the linked register. CReferenceFieldValue::Compare calls this only when
// both links are set and differ.
int CReferenceFieldCompareData::CompareLinked(int recordA, int recordB, CFieldRegister &linked,
                                              ValueVersion version) const {
    CFieldValuePtr a, b;
    a.Load(linked, recordA, m_nested->m_fieldId, version);
    b.Load(linked, recordB, m_nested->m_fieldId, version);
    return a->Compare(*b, linked, *m_nested, version);
}

// --- Sort keys: first the link, then the place of the linked record among all that are linked to. So each of them is
// read once, however many records link to it.

std::unique_ptr<CKeyCache> CReferenceFieldCompareData::AllocKeyCache(int recordCount) const {
    return std::make_unique<CKeyCache>(recordCount, CKeyCache::FourBytes, CKeyCache::kLast);
}

void CReferenceFieldCompareData::FillKeyCache(CKeyCache &cache, int recordNo, const CFieldValue &value) const {
    cache.Set(recordNo, value.GetNumber());
}

// Example: records 0 to 3 hold the links 7, 3, 7 and none, and linked record 3 sorts before 7.
// Then count is 8, links becomes 3, 7 and the keys end as 1, 0, 1 and kLast.
void CReferenceFieldCompareData::FinishKeyCache(CKeyCache &cache, CFieldRegister &reg, ValueVersion version) const {
    // The tables below are indexed by link, so their size follows the highest linked record
    // number, not the number of records sorted. Without links it stays 0 and the later loops
    // change nothing.
    int count = 0; // one more than the highest link
    for (int recordNo = 0; recordNo < cache.GetCount(); ++recordNo)
        if (cache.Get(recordNo) != CKeyCache::kLast)
            count = std::max(count, cache.Get(recordNo) + 1);
    std::vector<bool> isLinked(count);
    for (int recordNo = 0; recordNo < cache.GetCount(); ++recordNo)
        if (cache.Get(recordNo) != CKeyCache::kLast)
            isLinked[cache.Get(recordNo)] = true;

    CFieldRegister &linked = *reg.LinkedRegister(m_fieldId);
    CSortKeyContext nested(*m_nested, linked, count, version);
    std::vector<int> links;
    CFieldValuePtr value;
    for (int link = 0; link < count; ++link)
        if (isLinked[link]) {
            links.push_back(link);
            // Keys are filed under the link itself, which leaves gaps for records that nobody
            // links to. Sorting only the numbers in links keeps those gaps out.
            nested.Fill(link, value.Load(linked, link, m_nested->m_fieldId, version));
        }
    nested.Finish();

    const CSortKey order{&nested, TRUE};
    SortRecords(links, {&order, 1});
    std::vector<int> places(count);
    int place = 0;
    for (std::size_t i = 0; i < links.size(); ++i) {
        // The rank grows only where neighbours differ, so linked values Adam, Adam, Brown get 0,
        // 0, 1 and links to equal values tie.
        place += i > 0 && nested.Compare(links[i - 1], links[i], TRUE) != 0;
        // A linked record whose field is empty sorts like a missing link.
        places[links[i]] = nested.HasValue(links[i]) ? place : CKeyCache::kLast;
    }
    // Has to be the last pass: it overwrites links with ranks, and a rank can no longer be used to
    // look up places.
    for (int recordNo = 0; recordNo < cache.GetCount(); ++recordNo)
        if (cache.Get(recordNo) != CKeyCache::kLast)
            cache.Set(recordNo, places[cache.Get(recordNo)]);
}
