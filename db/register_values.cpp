/*
 * Supplies field values and what depends on a field's declaration: back link counts, the linked
 * register and the token store. LoadFieldValue counts links for a count field, borrows from a
 * loaded record, or else unpacks the value from the packed record.
 */
#include "core/program/messages.h"
#include "core/texts/numbers.h"
#include "db/record/packed_record.h"
#include "db/registers_document.h"
#include "fields/base/field_value_ptr.h"
#include "fields/number/back_ref_count.h"

void CRegister::LoadFieldValue(CFieldValuePtr &out, int recordNo, int fieldId, ValueVersion version) {
    if (m_schema.GetField(fieldId).flags & kCountField) {
        const int count = CountBackRefs(recordNo, m_prototype->GetLinkRolesForField(fieldId));
        return out.Own(std::make_unique<CBackRefCountFieldValue>(fieldId, count));
    }
    const CRecord *const record = m_records.FindLoadedRecord(recordNo);
    // Borrowed, not copied: the value belongs to the record and must not be used after the record
    // has gone.
    if (const CFieldValue *value = record ? record->FindFieldValue(fieldId, version) : nullptr)
        return out.Borrow(value);

    CFieldValue *value = out.Reuse(fieldId);
    if (!value) {
        std::unique_ptr<CFieldValue> made = m_schema.CreateFieldValue(fieldId);
        value = made.get();
        out.Own(std::move(made));
    }
    // Set before unpacking; a loaded record without this field skips the unpacking and so reports
    // no value.
    value->m_noValue = TRUE;
    // What is only packed has not changed since the last commit: it is the same in every version.
    if (!record && !ExtractField(*this, m_records.GetPacked(recordNo).fields, fieldId, *value))
        FatalBox(nullptr, 0, "Data corruption error (unpacking field)");
}

CString CRegister::FormatBackRefCount(int recordNo, int fieldId) const {
    const int count = CountBackRefs(recordNo, m_prototype->GetLinkRolesForField(fieldId));
    // Zero is shown as empty text.
    return count == 0 ? CString() : FormatIntText(count);
}

CRegister *CRegister::LinkedRegister(int fieldId) const {
    const CLinkDeclaration *link = m_schema.GetField(fieldId).link;
    return link ? &m_document.GetRegister(link->targetRegister) : nullptr;
}

CTokenStore *CRegister::TokenStore(int fieldId) {
    // A field's position in the schema's list is also its store's index, so both must keep the
    // same order.
    const int number = m_schema.m_tokenStoreFields.IndexOf(fieldId);
    return number >= 0 ? m_tokenStores[number].get() : nullptr;
}
