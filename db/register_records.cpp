/*
 * Makes a record, either as a clone or from the schema with given values, and enters it under a
 * new number in the transaction and the record store.
 */
#include "db/registers_document.h"
#include "db/view_redraw_lock.h"

CRecord *CRegister::CreateRecord(const CRecord *basedOn, const CFieldValueArray *values, int flags, CString *error) {
    const CViewRedrawLock lock(&m_document);
    std::unique_ptr<CRecord> record;
    if (basedOn) {
        record.reset(basedOn->Clone());
        record->OnCopied();
    } else {
        record = m_schema.m_makeRecord(*this);
        record->InitNewRecord();
        record->SetValuesFrom(values ? *values : CFieldValueArray(), flags);
    }
    // The number comes before the record is entered anywhere, so on failure the unique_ptr simply
    // discards it.
    const int recordNo = m_records.m_numbers.AllocateEntryNo();
    if (error)
        error->Empty();
    if (recordNo < 0) {
        if (error)
            error->Format("No more %s can be added: a database holds at most 1,048,576.",
                          m_schema.m_plural.GetString());
        return nullptr;
    }
    record->m_recordNo = recordNo;
    // Taken before the move, which leaves the pointer null.
    CRecord &made = *record;
    m_transaction.OnCreated(made);
    m_records.Insert(std::move(record));
    return &made;
}
