/*
 * Splits one text into values for several fields, with the field list and the split function taken
 * from m_parts, and offers neither a search condition nor a replace rule.
 */
#include "fields/text/composite_field_value.h"

#include "core/containers/vectors.h"
#include "fields/base/field_match_data.h"
#include "fields/base/field_replace.h"

std::unique_ptr<CFieldMatchData> CCompositeFieldValue::CreateMatchData(int, CFieldRegister &, BOOL) const {
    return nullptr;
}

std::unique_ptr<CFieldReplace> CCompositeFieldValue::CreateReplace(int) const { return nullptr; }

void CCompositeFieldValue::GetFieldIds(CFieldIdArray &out) const {
    out.RemoveAll();
    for (int fieldId : m_parts->fieldIds)
        out.Add(fieldId);
}

int CCompositeFieldValue::ParseText(CFieldRegister &reg, const char *text, const char *format,
                                    CFieldValueArray &out) const {
    CTextFieldValue::ParseText(reg, text, format, out);
    // Copied before DeleteAll, which destroys the value that owns the text. The base class adds
    // one value even for an empty text, so out[0] exists.
    const CString whole = out[0]->GetText();
    out.DeleteAll();
    return m_parts->split(whole, out) ? out.GetSize() : 0;
}
