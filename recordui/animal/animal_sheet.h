/*
 * Declares the window in which a dog is edited.
 */
#pragma once

#include "recordui/animal/ancestors_page.h"
#include "recordui/animal/animal_general_page.h"
#include "recordui/window/record_sheet.h"

class CAnimalSheet : public CRecordSheet {
public:
    CAnimalSheet(CRecord &animal, const COptions &options);

    int DoModal() override;

private:
    // Stays null with kWithoutAncestors, so DoModal tests it.
    CAnimalAncestorsPage *m_ancestors = nullptr; // owned as a page
};
