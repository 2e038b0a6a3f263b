#include "fields/base/field_value.h"

#include "core/containers/vectors.h"
#include "fields/base/field_compare_data.h"
#include "fields/base/field_match_data.h"
#include "fields/base/field_replace.h"

BOOL CFieldValue::IsEqual(const CPersistentObject &other) const {
    const auto &value = checked_cast<const CFieldValue &>(other);
    if (!HasValue() || !value.HasValue())
        return HasValue() == value.HasValue();
    return HasSameContent(value);
}

int CFieldValue::Compare(const CFieldValue &other, CFieldRegister &, const CFieldCompareData &order,
                         ValueVersion) const {
    if (!HasValue() || !other.HasValue())
        return int(other.HasValue()) - int(HasValue());
    const int result = CompareContent(other, order);
    return order.m_ascending ? result : -result;
}

int CFieldValue::CompareToKey(const CFieldValue &key, CFieldRegister &reg, const CFieldCompareData &order,
                              ValueVersion version) const {
    return Compare(key, reg, order, version);
}

std::unique_ptr<CFieldCompareData> CFieldValue::CreateCompareData(int, CFieldRegister &, BOOL) const { return nullptr; }

BOOL CFieldValue::Matches(CFieldRegister &, const CFieldMatchData &condition, ValueVersion) const {
    if (!HasValue())
        return condition.m_kind == CFieldMatchData::NoValue;
    if (condition.m_kind != CFieldMatchData::SpecificValue)
        return condition.m_kind == CFieldMatchData::AnyValue;
    return MatchesContent(condition);
}

std::unique_ptr<CFieldMatchData> CFieldValue::CreateMatchData(int, CFieldRegister &, BOOL) const { return nullptr; }

void CFieldValue::AddEqualityCondition(CFieldMatchDataArray &filter, CFieldRegister &reg) const {
    std::unique_ptr<CFieldMatchData> condition = CreateMatchData(m_fieldId, reg, TRUE);
    if (!condition)
        return;
    condition->SetFromValue(*this);
    filter.Add(std::move(condition));
}

BOOL CFieldValue::ApplyReplace(const CFieldReplace &rule) {
    if (!rule.Finds(*this))
        return FALSE;
    if (!rule.m_replaceWithNoValue)
        return rule.WriteNewValue(*this);
    const BOOL changed = !m_noValue;
    m_noValue = TRUE;
    return changed;
}

std::unique_ptr<CFieldReplace> CFieldValue::CreateReplace(int) const { return nullptr; }

void CFieldValue::FormatText(CString &out, CFieldRegister &) const { out.Empty(); }

void CFieldValue::FormatSortText(CString &out, CFieldRegister &reg, const CFieldCompareData *) const {
    FormatText(out, reg);
}

void CFieldValue::GetDefaultText(CString &out, CFieldRegister &) const { out.Empty(); }
void CFieldValue::FormatWithOptions(CString &out, CFieldRegister &, const CStringArray &, int) const { out.Empty(); }
void CFieldValue::GetCanonicalText(CString &out) const { out.Empty(); }

const CString &CFieldValue::GetText() const {
    static const CString none;
    return none;
}

void CFieldValue::GetDefaultImportFormat(CString &out, CFieldRegister &) const { out.Empty(); }
void CFieldValue::DescribeImportFormat(CString &out, const char *, CFieldRegister &) const { out.Empty(); }
void CFieldValue::GetFieldIds(CFieldIdArray &out) const { out = {m_fieldId}; }

int CFieldValue::ParseText(CFieldRegister &, const char *, const char *, CFieldValueArray &out) const {
    out.DeleteAll();
    return 0;
}

void CFieldValue::GetXmlType(CString &out, CString &) const { out.Empty(); }
void CFieldValue::GetXmlValue(CString &out, CString &) const { out.Empty(); }

BOOL CFieldValue::HasSameContent(const CFieldValue &) const { return FALSE; }
int CFieldValue::CompareContent(const CFieldValue &, const CFieldCompareData &) const { return 0; }
BOOL CFieldValue::MatchesContent(const CFieldMatchData &) const { return FALSE; }

CFieldValue *CFieldValueArray::FindById(int fieldId, int *position) {
    for (int i = position ? *position : 0; i < GetSize(); ++i) {
        if ((*this)[i]->m_fieldId != fieldId)
            continue;
        if (position)
            *position = i;
        return (*this)[i];
    }
    if (position)
        *position = -1;
    return nullptr;
}
