/*
 * Compares, matches and formats links in one of two ways, chosen by the class of the order or
 * condition. For the Reference class the work goes to a field of the linked record, loaded from
 * the register that LinkedRegister gives. For a dynamic one the record number itself decides. A
 * link without a value is never looked up. The Create methods build the orders, conditions and
 * replace rules that go with such values.
 */
#include "fields/links/reference_field_value.h"

#include "fields/base/field_value_ptr.h"
#include "fields/links/dynamic_reference.h"
#include "fields/links/reference_compare_data.h"
#include "fields/links/reference_match_data.h"
#include "fields/links/reference_replace.h"

// Null stands for an order that does not go through a linked field; each caller has its own
// fallback for it.
static const CReferenceFieldCompareData *AsThroughField(const CFieldCompareData &order) {
    return order.GetClass() == FieldClass::Reference ? checked_cast<const CReferenceFieldCompareData *>(&order)
                                                     : nullptr;
}

BOOL CReferenceFieldValue::HasSameContent(const CFieldValue &other) const { return other.GetNumber() == m_recordNo; }

int CReferenceFieldValue::CompareContent(const CFieldValue &other, const CFieldCompareData &) const {
    return m_recordNo < other.GetNumber() ? -1 : m_recordNo > other.GetNumber();
}

int CReferenceFieldValue::Compare(const CFieldValue &other, CFieldRegister &reg, const CFieldCompareData &order,
                                  ValueVersion version) const {
    const CReferenceFieldCompareData *throughField = AsThroughField(order);
    // Equal links lead to the same record, so loading its field twice would tell nothing; the base
    // class handles them along with empty links and dynamic orders.
    if (!throughField || !HasValue() || !other.HasValue() || other.GetNumber() == m_recordNo)
        return CFieldValue::Compare(other, reg, order, version);
    return throughField->CompareLinked(m_recordNo, other.GetNumber(), *reg.LinkedRegister(m_fieldId), version);
}

// Here the key is not a link but a value of the nested field, like the bounds from
// CReferenceFieldMatchData::GetIndexRange. So only this side is loaded, and the comparison runs in
// the linked register with the nested order.
int CReferenceFieldValue::CompareToKey(const CFieldValue &key, CFieldRegister &reg, const CFieldCompareData &order,
                                       ValueVersion version) const {
    const CReferenceFieldCompareData *throughField = AsThroughField(order);
    if (!throughField || !HasValue() || !key.HasValue())
        return CFieldValue::Compare(key, reg, order, version);
    CFieldRegister &linked = *reg.LinkedRegister(m_fieldId);
    const CFieldCompareData &nested = *throughField->GetNested();
    CFieldValuePtr value;
    return value.Load(linked, m_recordNo, nested.m_fieldId, version)->Compare(key, linked, nested, version);
}

BOOL CReferenceFieldValue::Matches(CFieldRegister &reg, const CFieldMatchData &condition, ValueVersion version) const {
    // Only a specific value of the Reference class needs the linked record. Whether there is a
    // link at all, and which one, can be told without reading it.
    if (!HasValue() || condition.m_kind != CFieldMatchData::SpecificValue ||
        condition.GetClass() != FieldClass::Reference)
        return CFieldValue::Matches(reg, condition, version);
    return checked_cast<const CReferenceFieldMatchData &>(condition).MatchLinked(
        m_recordNo, *reg.LinkedRegister(m_fieldId), version);
}

BOOL CReferenceFieldValue::MatchesContent(const CFieldMatchData &condition) const {
    // The cast needs a dynamic condition. For a link that is set, Matches keeps specific Reference
    // conditions away from the base class, so they do not arrive here.
    return checked_cast<const CDynamicReferenceFieldMatchData &>(condition).m_recordNo == m_recordNo;
}

std::unique_ptr<CFieldCompareData> CReferenceFieldValue::CreateCompareData(int fieldId, CFieldRegister &reg,
                                                                           BOOL dynamic) const {
    // Sorting by the link itself needs no linked register, so this comes before the lookup that
    // can end in null.
    if (dynamic)
        return std::make_unique<CDynamicReferenceFieldCompareData>(fieldId);
    CFieldRegister *linked = reg.LinkedRegister(fieldId);
    if (!linked)
        return nullptr;
    const int mainField = linked->Schema().MainField();
    // The temporary value of the main field serves only to pick the compare class that suits its
    // type.
    return std::make_unique<CReferenceFieldCompareData>(
        fieldId, linked->Schema().CreateFieldValue(mainField)->CreateCompareData(mainField, *linked, FALSE));
}

std::unique_ptr<CFieldMatchData> CReferenceFieldValue::CreateMatchData(int fieldId, CFieldRegister &reg,
                                                                       BOOL dynamic) const {
    if (dynamic)
        return std::make_unique<CDynamicReferenceFieldMatchData>(fieldId, CFieldMatchData::SpecificValue);
    CFieldRegister *linked = reg.LinkedRegister(fieldId);
    if (!linked)
        return nullptr;
    const int mainField = linked->Schema().MainField();
    // The kind must be SpecificValue, because MatchLinked ignores the nested condition for other
    // kinds.
    auto condition = std::make_unique<CReferenceFieldMatchData>(fieldId, CFieldMatchData::SpecificValue);
    condition->SetNested(linked->Schema().CreateFieldValue(mainField)->CreateMatchData(mainField, *linked, FALSE));
    return condition;
}

std::unique_ptr<CFieldReplace> CReferenceFieldValue::CreateReplace(int fieldId) const {
    auto rule = std::make_unique<CReferenceFieldReplace>(fieldId);
    // Sets only what is to be found. The new record stays kNoRecord, so the rule removes links
    // until the caller chooses a target.
    rule->SetFromValue(*this);
    return rule;
}

void CReferenceFieldValue::FormatText(CString &out, CFieldRegister &reg) const {
    out.Empty();
    if (HasValue())
        reg.LinkedRegister(m_fieldId)->GetRecordTitle(out, m_recordNo);
}

void CReferenceFieldValue::FormatWithOptions(CString &out, CFieldRegister &reg, const CStringArray &, int) const {
    FormatText(out, reg);
}

void CReferenceFieldValue::FormatSortText(CString &out, CFieldRegister &reg, const CFieldCompareData *order) const {
    out.Empty();
    const CReferenceFieldCompareData *throughField = order ? AsThroughField(*order) : nullptr;
    // Without an order through a field the text stays empty; the record title is not used instead.
    if (!throughField || !HasValue())
        return;
    CFieldRegister &linked = *reg.LinkedRegister(m_fieldId);
    CFieldValuePtr value;
    // The null order means that a nested field which is itself a link gives an empty text, and no
    // second link is followed.
    value.Load(linked, m_recordNo, throughField->GetNested()->m_fieldId)->FormatSortText(out, linked, nullptr);
}
