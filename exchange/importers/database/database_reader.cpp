/*
 * Copies records from a second document into this one, one register in each pass. OpenSource loads
 * the source, NextPass picks the register and works out where the values of its user fields go,
 * and ReadRecord then hands over one record per call. SendField moves a single value; for a link
 * it calls itself on the linked record, so that names travel instead of record numbers. NextPass
 * must come before ReadRecord, since it sets the register, the field list and the position that
 * ReadRecord goes by.
 */
#include "exchange/importers/database/database_reader.h"

#include "core/files/files.h"
#include "db/registers_document.h"
#include "exchange/import/fields/import_field.h"
#include "fields/base/field_value_ptr.h"
#include "fields/boolean/boolean_field_value.h"
#include "persist/text_form.h"

CTextForm CImportDatabaseOptions::GetTextForm() {
    return {{{"a", 2}}, {GetCommonItem(), CTextItem::Number(m_kinds, 0)}};
}

// A flag counts only when it is true, so a field whose flags are all off still passes as free.
static bool IsUsed(const CFieldValuePtr &value) {
    const auto *flag = dynamic_cast<const CBooleanFieldValue *>(value.Get());
    return value.HasValue() && (!flag || flag->IsTrue());
}

static bool IsUsed(CRegister &reg, int fieldId) {
    CFieldValuePtr value;
    bool isUsed = false;
    reg.ForEachRecordNo([&](int recordNo) {
        // After the first value in use the remaining calls skip the loading, as they can't change
        // the result.
        if (!isUsed)
            isUsed = (value.Load(reg, recordNo, fieldId), IsUsed(value));
    });
    return isUsed;
}

// Where its values belong here: in the field of the same kind and name, else in the same one as long as it is free.
static int FindUserField(CRegister &here, const CRegister &there, int fieldId) {
    const CRecordSchema &schema = here.Schema();
    const CString name = there.GetFieldLabel(fieldId);
    if (here.GetFieldLabel(fieldId).CompareNoCase(name) == 0) // also when another has that name too
        return fieldId;
    for (int own : schema.m_userFields)
        if (schema.GetField(own).group == schema.GetField(fieldId).group &&
            here.GetFieldLabel(own).CompareNoCase(name) == 0)
            return own;
    // Both tests must hold before foreign values may move in. Otherwise None is stored in
    // m_userFields, and SendField reports the value instead of sending it.
    const bool isFree = here.GetFieldLabel(fieldId) == here.GetFieldFullLabel(fieldId) && !IsUsed(here, fieldId);
    return isFree ? fieldId : int(field::None);
}

CImportDatabaseReader::CImportDatabaseReader(CRegistersDocument &document, std::unique_ptr<CRegistersDocument> source,
                                             const CImportDatabaseOptions &options)
    : m_document(document), m_source(std::move(source)), m_options(options) {
    // The shift binds before the &, so this tests the bit with the register's number: m_kinds 2
    // lets through register 1 but not 0. With both bits set, contacts come before animals.
    for (int registerNo : {kContactRegister, kAnimalRegister})
        if (options.m_kinds >> registerNo & 1)
            m_passes.push_back(registerNo);
}

CImportDatabaseReader::~CImportDatabaseReader() = default;

CString CImportDatabaseReader::OpenSource() {
    m_source->SetSmallMemoryLimits(TRUE);
    return m_source->OnOpenDocument(m_options.m_path) ? CString() : FileErrorText(kOpenForReading, m_options.m_path);
}

BOOL CImportDatabaseReader::NextPass(int pass) {
    // With no kind chosen m_passes is empty, and the very first call returns FALSE.
    if (pass >= int(m_passes.size()))
        return FALSE;
    m_registerNo = m_passes[pass];
    const CRegister &source = m_source->GetRegister(m_registerNo);
    m_fields = BuildImportTargetFields(source);
    m_fields.RemoveAll(source.Schema().m_pseudoFields);
    for (int fieldId : source.Schema().m_userFields)
        m_userFields[fieldId] = FindUserField(m_document.GetRegister(m_registerNo), source, fieldId);
    m_nextRecordNo = 0;
    return TRUE;
}

// Fields are read from the packed records, so that the source needs no trimming.
CImportReader::Result CImportDatabaseReader::ReadRecord(CImportTarget &target) {
    CRegister &source = m_source->GetRegister(m_registerNo);
    const int recordNo = source.m_records.m_numbers.FindNextUsed(m_nextRecordNo);
    if (recordNo == kNoRecord)
        return Result::End;
    // Goes on after the record found, not after the old position: from 3, with 7 as the next
    // number in use, the next call starts at 8.
    m_nextRecordNo = recordNo + 1;
    for (int fieldId : m_fields)
        SendField(target, source, recordNo, fieldId, 0);
    return Result::Record;
}

void CImportDatabaseReader::SendField(CImportTarget &target, CRegister &source, int recordNo, int fieldId,
                                      int link) const {
    CFieldValuePtr value;
    value.Load(source, recordNo, fieldId);
    if (!value.HasValue())
        return;
    CRegister *linked = source.LinkedRegister(fieldId);
    if (!linked) {
        CRegister &here = m_document.GetRegister(m_registerNo);
        // The copy may get another field number and then passes into the target's ownership, while
        // the value itself stays whole for the test below.
        std::unique_ptr<CFieldValue> copy(value->Clone());
        if (const auto userField = m_userFields.find(fieldId); userField != m_userFields.end())
            copy->m_fieldId = userField->second;
        if (copy->m_fieldId != field::None)
            target.AddImportValue(here, std::move(copy), link);
        else if (IsUsed(value))
            target.OnOtherField(source.GetFieldLabel(fieldId), here.GetFieldLabel(fieldId));
        return;
    }
    // A linked record is named by its unique and its required fields; AddMissing keeps a field
    // that is in both from being sent twice. Each part carries the number of the link field, which
    // direct values replace by 0.
    CFieldIdArray name = linked->Schema().m_uniqueFields;
    name.AddMissing(linked->Schema().m_requiredFields);
    for (int part : name)
        SendField(target, *linked, value->GetNumber(), part, fieldId);
}
