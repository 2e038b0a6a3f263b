#pragma once

#include "db/record/record.h"
#include "db/storage/entry_no_set.h"

// Refuses the parents that a dog's own window would not offer.
class CParentCheck {
public:
    // Empty: the parent may stand in that field. Other links are not looked at.
    CString FindObjection(const CRecord &dog, int fieldId, int parent);
    CString FindObjection(const CRecord &dog, int fieldId); // to the one who stands there

    bool m_allowsUnknownSex = false;

private:
    const CEntryNoSet &GetFamily(CRegister &reg, int parent);

    int m_parent = kNoRecord;
    CEntryNoSet m_family; // that parent and all his ancestors
};
