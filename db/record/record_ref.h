#pragma once

#include "db/register.h"

#include <utility>

// Holds a record in memory. It follows the record when an edit puts a copy in its place, and is empty after deletion.
class CRecordRef {
public:
    CRecordRef() = default;
    CRecordRef(CRegister &reg, int recordNo) { Attach(reg, recordNo); }
    CRecordRef(const CRecordRef &other) { *this = other; }
    CRecordRef &operator=(const CRecordRef &other) {
        if (this != &other)
            other.m_register ? Attach(*other.m_register, other.m_recordNo) : Clear();
        return *this;
    }
    ~CRecordRef() { Clear(); }

    void Attach(CRegister &reg, int recordNo) { // kNoRecord: none
        Clear();
        if (recordNo == kNoRecord)
            return;
        m_register = &reg;
        m_recordNo = recordNo;
        reg.m_records.Pin(recordNo);
    }
    void Clear() {
        if (m_register)
            std::exchange(m_register, nullptr)->m_records.Unpin(m_recordNo);
    }

    CRecord *Get() const {
        return m_register && m_register->IsUsed(m_recordNo) ? &m_register->GetRecord(m_recordNo) : nullptr;
    }
    CRecord *operator->() const { return Get(); }
    CRecord &operator*() const { return *Get(); }
    explicit operator bool() const { return Get(); }

private:
    CRegister *m_register = nullptr;
    int m_recordNo = kNoRecord;
};
