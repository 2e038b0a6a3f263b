#include "records/kennel_document.h"

#include "records/contact_title_list.h"
#include "records/record_kinds.h"

CKennelDocument::CKennelDocument() : m_contacts(*this, ContactSchema()), m_animals(*this, AnimalSchema()) {
    AddConfigList(std::make_unique<CContactTitleList>());
}

void CKennelDocument::Serialize(CArchive &archive) {
    archive.m_nFormatFlag = TRUE; // lists are stored with their item ids
    CRegistersDocument::Serialize(archive);
}
