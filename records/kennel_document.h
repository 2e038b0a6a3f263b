#pragma once

#include "db/registers_document.h"
#include "records/contact_title_list.h"

// A database of contacts and dogs. The program's document puts a header in front of the stored form.
class CKennelDocument : public CRegistersDocument {
public:
    CKennelDocument();
    void Serialize(CArchive &archive) override;
    CContactTitleList &GetContactTitles() const { return *m_contactTitles; }

    CRegister m_contacts, m_animals;

private:
    CContactTitleList *m_contactTitles; // owned with the other lists
};
