#include "db/record/record.h"

#include "db/index/register_index.h"
#include "db/registers_document.h"
#include "fields/links/reference_field_value.h"

const CRuntimeClass CRecord::kClass{"CRecord", &CPersistentObject::kClass};

CRecord::CRecord(CRegister &reg) : m_register(&reg) { m_values.SetSize(reg.Schema().m_storedFields.GetSize()); }
CRecord::~CRecord() = default;

const CRecordSchema &CRecord::GetSchema() const { return m_register->Schema(); }
CString CRecord::GetTitle() const { return m_register->GetRecordTitle(m_recordNo); }

void CRecord::SetValuesFrom(const CFieldValueArray &values, int /*flags*/) {
    for (int i = 0; i < values.GetSize(); ++i)
        if (const CFieldValue *value = values[i];
            value && value->HasValue() && GetSchema().m_storedFields.Contains(value->m_fieldId))
            GetFieldValueForEdit(value->m_fieldId).Assign(*value);
}

void CRecord::InitNewRecord() { GetSchema().ApplyNewRecordDefaults(*this); }

CFieldIdArray CRecord::ListDefaultedFields(int /*flags*/) const { return GetSchema().ListDefaultedFields(); }

// Checks.

CString CRecord::CheckRequiredFields(CFieldIdArray *missing) const {
    CFieldIdArray fields;
    for (int fieldId : GetSchema().m_requiredFields)
        if (IsFieldEmpty(fieldId))
            fields.Add(fieldId);
    if (missing)
        *missing = fields;
    return fields.IsEmpty() ? CString() : "The " + m_register->DescribeFieldList(fields) + " must be specified.";
}

CString CRecord::CheckUniqueFields(int *otherRecord) {
    if (otherRecord)
        *otherRecord = kNoRecord;
    CRegisterIndex *const index = m_register->FindIndex("d-uniq");
    if (!index)
        return {};
    const CRecordSchema &schema = GetSchema();
    CEntryMatchData filter;
    for (int fieldId : schema.m_uniqueFields)
        GetFieldValue(fieldId).AddEqualityCondition(filter.m_conditions, *m_register);
    const int position = index->FindMatch(filter, 0, m_recordNo, 0, ValueBeforeEdit);
    if (position < 0)
        return {};
    const int other = index->m_entries[position];
    if (otherRecord)
        *otherRecord = other;

    CString text = "The " + m_register->DescribeFieldList(schema.m_uniqueFields) +
                   " must be unique. There is another " + schema.m_singular + " ('" +
                   m_register->GetRecordTitle(other) + "') that matches " +
                   (schema.m_uniqueFields.GetSize() == 1 ? "this field." : "these fields.");
    return schema.m_duplicateHelp.IsEmpty() ? text : text + "\n\n" + schema.m_duplicateHelp;
}

// Relatives and the like.

BOOL CRecord::HasAssociatedRecords(int kind) {
    CEntryMatchData filter;
    CRegisterIndex *index = nullptr;
    if (!GetAssociatedSearch(kind, filter, index, nullptr))
        return FALSE;
    const int itself = &index->GetRegister() == m_register ? m_recordNo : kNoRecord;
    return index->FindMatch(filter, 0, itself, 0, CommittedValue) >= 0;
}

void CRecord::ShowAssociatedRecords(int kind) {
    CEntryMatchData filter;
    CRegisterIndex *index = nullptr;
    CString title;
    if (!GetAssociatedSearch(kind, filter, index, &title))
        return;
    CRegister &target = index->GetRegister();
    const CRegisterIndex *const results = target.FindIndex("subset");
    if (results)
        target.GetDocument().ShowSearchResults(target, filter, results->m_sortOrder, results->m_columns, index, title);
}

BOOL CRecord::GetAssociatedSearch(int /*kind*/, CEntryMatchData & /*filter*/, CRegisterIndex *& /*index*/,
                                  CString *title) {
    if (title)
        title->Empty();
    return FALSE;
}

// Exchange and derived states.

std::vector<CExchangeField> CRecord::DefaultFieldLists(BOOL withUserFields) const {
    std::vector<CExchangeField> fields;
    for (int i = 0; withUserFields && i < 25; ++i)
        fields.push_back({i / 5 * 10 + i % 5 + 1, field::UserText1 + i});
    fields.insert(fields.end(), {{101, field::Source}, {102, field::DateCreated}, {104, field::DateUpdated}});
    return fields;
}

void CRecord::GetFieldXmlType(CString &out, int fieldId, CString &attributes) {
    GetFieldValue(fieldId).GetXmlType(out, attributes);
}

void CRecord::GetFieldXmlValue(CString &out, int fieldId, CString &attributes) {
    GetFieldValue(fieldId).GetXmlValue(out, attributes);
}

std::unique_ptr<CRegTransientState> CRecord::CreateTransientState() {
    return std::make_unique<CRegTransientState>(*m_register);
}
