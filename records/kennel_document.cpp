/*
 * Builds the two registers from their schemas, which start-up has to define first, and hands the
 * list of contact titles to the base class.
 */
#include "records/kennel_document.h"

#include "records/record_kinds.h"

CKennelDocument::CKennelDocument() : m_contacts(*this, ContactSchema()), m_animals(*this, AnimalSchema()) {
    auto contactTitles = std::make_unique<CContactTitleList>();
    // Taken before the move, which leaves the unique pointer empty.
    m_contactTitles = contactTitles.get();
    AddConfigList(std::move(contactTitles));
}

void CKennelDocument::Serialize(CArchive &archive) {
    archive.m_nFormatFlag = TRUE; // lists are stored with their item ids
    CRegistersDocument::Serialize(archive);
}
