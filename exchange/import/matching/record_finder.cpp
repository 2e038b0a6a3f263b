/*
 * Searches a register for the record that a set of imported values names. The constructor turns
 * the given name fields of one link into index conditions and a text key, CompleteFrom may add
 * missing ones, and Find then judges each match with Compare. A hit is exact if the record holds
 * no name field that was not asked for, and otherwise only similar.
 */
#include "exchange/import/matching/record_finder.h"

#include "core/texts/compare.h"
#include "db/index/index_builder.h"
#include "db/register.h"
#include "exchange/import/import_record.h"
#include "fields/base/field_value_ptr.h"

#include <algorithm>

CRecordFinder::CRecordFinder(CRegister &reg, CRegisterIndex *index, std::span<const CImportValue> values, int link)
    : m_register(reg), m_index(index), m_values(values), m_link(link), m_key(reg.Schema().m_kindName) {
    for (int fieldId : reg.Schema().m_uniqueFields) // whatever the order of the values, the key is the same
        for (const CImportValue &item : values)
            if (item.link == link && item.value->m_fieldId == fieldId && item.value->HasValue())
                AddCondition(*item.value);
}

// Condition and key grow together, so the key stands for the same name that is searched for: "Lee"
// and "Ann" add ":lee:ann".
void CRecordFinder::AddCondition(const CFieldValue &value) {
    value.AddEqualityCondition(m_match.m_conditions, m_register);
    CString text;
    value.GetCanonicalText(text);
    FoldString(text, true); // as the index compares
    text.MakeLower();
    m_key += ':';
    m_key += text;
}

bool CRecordFinder::IsNamed(int fieldId) const {
    for (int i = 0; i < m_match.m_conditions.GetSize(); ++i)
        if (m_match.m_conditions[i]->m_fieldId == fieldId)
            return true;
    return false;
}

// A title or a forename alone is nobody's name.
bool CRecordFinder::HasRequiredName() const {
    const CRecordSchema &schema = m_register.Schema();
    return std::ranges::all_of(schema.m_uniqueFields, [&](int fieldId) {
        return IsNamed(fieldId) || !schema.m_requiredFields.Contains(fieldId);
    });
}

// Fields that were given stay as they are. It has to run before Find or the key is used, as both
// depend on the conditions.
void CRecordFinder::CompleteFrom(int recordNo) {
    CFieldValuePtr value;
    for (int fieldId : m_register.Schema().m_uniqueFields)
        if (!IsNamed(fieldId) && value.Load(m_register, recordNo, fieldId) && value.HasValue())
            AddCondition(*value);
}

CRecordFinder::CLikeness CRecordFinder::Compare(int recordNo, CFieldValuePtr &value) const {
    const auto holds = [&](int fieldId) {
        return value.Load(m_register, recordNo, fieldId, ValueBeforeEdit) && value.HasValue();
    };
    CLikeness likeness;
    // If only the surname "Lee" is given, "Ann Lee" without a title is not exact, but gets 1 for
    // the title that both lack. A telephone number that agrees makes it 2.
    for (int fieldId : m_register.Schema().m_uniqueFields)
        if (!IsNamed(fieldId))
            holds(fieldId) ? likeness.isExact = false : ++likeness.count;
    if (!likeness.isExact)
        likeness.count += int(std::ranges::count_if(m_values, [&](const CImportValue &item) {
            return item.link == m_link && !IsNamed(item.value->m_fieldId) && holds(item.value->m_fieldId) &&
                   value->IsEqual(*item.value);
        }));
    return likeness;
}

CRecordFinder::CHits CRecordFinder::Find() const {
    if (!m_index || !HasRequiredName())
        return {};
    CHits hits;
    // Starting at -1 lets a match with a count of 0 become the similar one. Only a higher count
    // replaces it: with 0, 2, 2 the second record stays.
    int mostAlike = -1;
    CFieldValuePtr value;
    // The index is asked for the same ValueBeforeEdit that Compare loads, so a match is judged by
    // the values it was found by.
    const std::vector<int> found = FindMatches(*m_index, m_match, ValueBeforeEdit);
    for (int recordNo : found) {
        const auto [isExact, count] = Compare(recordNo, value);
        if (isExact)
            return {.exact = recordNo};
        if (count > mostAlike)
            hits.similar = recordNo;
        mostAlike = std::max(mostAlike, count);
    }
    hits.areSeveral = found.size() > 1;
    return hits;
}
