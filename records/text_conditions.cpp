/*
 * Builds conditions on the text of a field and adds them to a filter. Both functions share
 * MakeCondition, so they treat case and empty texts alike.
 */
#include "records/text_conditions.h"

#include "fields/links/reference_match_data.h"
#include "fields/text/text_match_data.h"

static std::unique_ptr<CFieldMatchData> MakeCondition(int fieldId, const CString &text, int mode) {
    // The kind of condition depends on the text: an empty one asks for no value instead of for an
    // empty pattern.
    auto condition = std::make_unique<CTextFieldMatchData>(fieldId, text.IsEmpty() ? CFieldMatchData::NoValue
                                                                                   : CFieldMatchData::SpecificValue);
    condition->m_pattern = text;
    condition->m_mode = mode | kMatchIgnoreCase;
    return condition;
}

void AddTextCondition(CEntryMatchData &filter, int fieldId, const CString &text, int mode) {
    filter.Add(MakeCondition(fieldId, text, mode));
}

void AddLinkedTextCondition(CEntryMatchData &filter, int linkField, int fieldId, const CString &text) {
    auto condition = std::make_unique<CReferenceFieldMatchData>(linkField, CFieldMatchData::SpecificValue);
    // The outer condition is on the link, the nested one on a field of the record it leads to.
    condition->SetNested(MakeCondition(fieldId, text, kMatchWhole));
    filter.Add(std::move(condition));
}
