#pragma once

#include "db/registers_document.h"

// A database of contacts and dogs. The program's document puts a header in front of the stored form.
class CKennelDocument : public CRegistersDocument {
public:
    CKennelDocument();
    void Serialize(CArchive &archive) override;

    CRegister m_contacts, m_animals;
};
