/*
 * Answers questions about classes by walking their records: up the base pointers for kinship,
 * along a table that ends with null for names.
 */
#include "platform/data/objects/object.h"

#include <cstring>

// Lets FromName find nothing, instead of following null, while no table is set.
static const CRuntimeClass *const kNoClasses[] = {nullptr};
static const CRuntimeClass *const *storedClasses = kNoClasses;

const CRuntimeClass CObject::kClass{"CObject", nullptr};

bool CRuntimeClass::IsDerivedFrom(const CRuntimeClass &other) const {
    // Starts with the class itself, which therefore counts as derived from itself.
    for (const CRuntimeClass *type = this; type; type = type->base)
        if (type == &other)
            return true;
    return false;
}

void CRuntimeClass::SetStoredClasses(const CRuntimeClass *const *classes) {
    // Only the pointer is kept, so the table must live as long as names are looked up.
    storedClasses = classes ? classes : kNoClasses;
}

const CRuntimeClass *CRuntimeClass::FromName(const char *name) {
    for (const CRuntimeClass *const *type = storedClasses; *type; ++type)
        if (std::strcmp((*type)->name, name) == 0)
            return *type;
    return nullptr;
}

void CObject::Serialize(CArchive &) {}
void CObject::CountArchiveSize(CArchive &) {}
