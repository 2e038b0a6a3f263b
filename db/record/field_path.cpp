/*
 * Resolves a field code into steps, one for each link and one for the field, then follows them
 * from any record.
 */
#include "db/record/field_path.h"

#include "db/register.h"

std::optional<CFieldPath> CFieldPath::Find(CRegister &reg, CString code) {
    CFieldPath path;
    for (CRegister *next = &reg; !code.IsEmpty();) {
        CRegister *const owner = next;
        int noRecord = kNoRecord;
        CString rest = code;
        // The owner is kept because this call may move next on. In "FatherName" the rest is
        // "Name", so 10 - 4 characters, "Father", name the link field.
        const bool isLink = owner->Schema().SplitLinkPrefix(next, noRecord, rest);
        const int fieldId = owner->FindFieldByCode(isLink ? code.Left(code.GetLength() - rest.GetLength()) : code);
        if (fieldId == field::None)
            break;
        path.m_steps.push_back({owner, fieldId});
        if (!isLink)
            return path;
        code = rest;
    }
    return std::nullopt;
}

const CFieldValue *CFieldPath::Load(int recordNo) {
    const CFieldValue *value = nullptr;
    for (CStep &step : m_steps) {
        // The link loaded in the previous step supplies the record number for this one.
        if (value)
            recordNo = value->GetNumber();
        if (!step.reg->IsUsed(recordNo))
            return nullptr;
        value = step.value.Load(*step.reg, recordNo, step.fieldId);
        if (!step.value.HasValue())
            return nullptr;
    }
    return value;
}
