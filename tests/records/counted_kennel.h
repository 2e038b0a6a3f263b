#pragma once

#include "db/registers_document.h"
#include "records/record_kinds.h"

// A database that counts the fields that are read of its dogs.
class CCountedKennel : public CRegistersDocument {
public:
    struct CCountingRegister : CRegister {
        using CRegister::CRegister;
        void LoadFieldValue(CFieldValuePtr &out, int recordNo, int fieldId, ValueVersion version) override {
            ++m_reads;
            CRegister::LoadFieldValue(out, recordNo, fieldId, version);
        }
        int m_reads = 0;
    };

    CRegister m_contacts{*this, ContactSchema()};
    CCountingRegister m_animals{*this, AnimalSchema()};
};
