/*
 * Finds the reason why one dog may not be entered as a parent of another: it is the same dog, has
 * the wrong sex or descends from it. The last test needs all ancestors of the proposed parent.
 * These are kept until another parent is asked about, so checking many dogs against one parent
 * walks the pedigree once.
 */
#include "recordui/links/parent_check.h"

#include "db/register.h"
#include "platform/data/base/checked_cast.h"
#include "records/animal_transient_state.h"

#include <utility>

// A field counts as a parent field when it links back to its own register.
static bool IsParentField(const CRegister &reg, int fieldId) { return reg.LinkedRegister(fieldId) == &reg; }

CString CParentCheck::FindObjection(const CRecord &dog, int fieldId) {
    return IsParentField(dog.GetRegister(), fieldId) ? FindObjection(dog, fieldId, dog.GetReference(fieldId)) : "";
}

CString CParentCheck::FindObjection(const CRecord &dog, int fieldId, int parent) {
    constexpr int kMale = 1;
    CRegister &reg = dog.GetRegister();
    // Having no parent is always allowed.
    if (parent == kNoRecord || !IsParentField(reg, fieldId))
        return "";
    const CString refers = "The " + reg.GetFieldLabel(fieldId) + " field cannot refer to ";
    if (parent == dog.GetRecordNo())
        return refers + "the " + reg.Schema().m_singular + " itself";
    // 1 if the field wants a male, otherwise 0, to be compared with the flag of the parent.
    const BOOL isMale = reg.Schema().GetField(fieldId).link->requiredSex == kMale;
    // The second argument stands in for a sex that is not recorded: the wanted one, which passes,
    // or kUnknown, which is refused.
    const int sex = reg.GetRecord(parent).GetFlag(field::Sex, m_allowsUnknownSex ? isMale : CRecord::kUnknown);
    if (sex != isMale)
        return refers + reg.GetRecordTitle(parent) + " because of its sex";
    // If the dog is among the parent's ancestors, the link would close a circle in the pedigree.
    return GetFamily(reg, parent).Contains(dog.GetRecordNo()) ? refers + "a descendant" : CString();
}

// It stays the same while others are given that parent, for nobody in it is.
const CEntryNoSet &CParentCheck::GetFamily(CRegister &reg, int parent) {
    // Stores the new parent and compares the previous one in a single step.
    if (std::exchange(m_parent, parent) == parent)
        return m_family;
    const auto &dogs = checked_cast<CAnimalTransientState &>(reg.GetTransientState());
    m_family = {};
    std::vector<int> toFollow{parent};
    while (!toFollow.empty()) {
        const int dog = toFollow.back();
        toFollow.pop_back();
        // Add tells whether the dog is new to the set. An ancestor reached by two lines is thus
        // followed once, and even a circle in the data comes to an end.
        if (dog != kNoRecord && m_family.Add(dog))
            toFollow.insert(toFollow.end(), {dogs.GetFather(dog), dogs.GetMother(dog)});
    }
    return m_family;
}
