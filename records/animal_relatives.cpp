/*
 * Turns a question about relatives into a filter on the names of the parents and picks an index to
 * run it with. GetAssociatedSearch clears the filter, adds the conditions that the kind needs and
 * reports success through a non-null index. CreateLittermatesIndex uses the same helpers but puts
 * the filter into a new index. Both give up at the first parent or date that is missing.
 */
#include "db/index/register_index.h"
#include "db/register.h"
#include "fields/date/date_search.h"
#include "records/animal_record.h"
#include "records/index_names.h"
#include "records/text_conditions.h"

namespace {

// Relatives are found by the names of their parents, since a name is unique.
struct CRelationSearch {
    bool byFather, byMother, byBirth;
    const char *index, *title;
};
// The rows follow the order of Relation from FatherSideSiblings on: LitterSiblings is 4, less 1
// gives row 3. A search by both parents uses the mother's index, and the filter holds the father
// as well.
constexpr CRelationSearch kSiblingSearches[] = {
    {true, false, false, "s-a-all-byfather", "~Father~ sibs of "},
    {false, true, false, "s-a-all-bymother", "~Mother~ sibs of "},
    {true, true, false, "s-a-all-bymother", "Full sibs of "},
    {true, true, true, "s-a-all-bymother", "~Litter~ sibs of "},
};

BOOL AddParentMatch(CRegister &animals, CEntryMatchData &filter, int parent, int linkField) {
    return parent != kNoRecord && animals.GetRecord(parent).AddLinkMatch(filter, linkField);
}

BOOL AddBirthMatch(CEntryMatchData &filter, const CDate &born) {
    auto condition = std::make_unique<CDateFieldMatchData>(field::DateOfBirth, CFieldMatchData::SpecificValue);
    condition->m_operand = born;
    filter.Add(std::move(condition));
    return !born.IsEmpty();
}

} // namespace

BOOL CAnimalRecord::AddLinkMatch(CEntryMatchData &filter, int linkField) const {
    if (IsFieldEmpty(field::Name))
        return FALSE;
    AddLinkedTextCondition(filter, linkField, field::Name, GetText(field::Name));
    // The conditions must hold together, or a search by father and mother would also find half
    // siblings.
    filter.m_matchAny = FALSE;
    return TRUE;
}

BOOL CAnimalRecord::GetAssociatedSearch(int kind, CEntryMatchData &filter, CRegisterIndex *&index, CString *title) {
    CRegister &animals = GetRegister();
    filter.Clear();
    index = nullptr;
    CString heading;
    if (kind == Descendants) {
        const int sex = GetFlag(field::Sex);
        // The sex decides in which parent field the children name this dog, so there is no search
        // while it is unknown.
        if (sex != kUnknown && AddLinkMatch(filter, sex ? field::Father : field::Mother)) {
            index = animals.FindIndex(sex ? "s-a-all-byfather" : "s-a-all-bymother");
            heading = "Direct descendants of ";
        }
    } else if (kind >= FatherSideSiblings && kind <= LitterSiblings) {
        const CRelationSearch &search = kSiblingSearches[kind - FatherSideSiblings];
        // A condition that the row does not ask for counts as met without being added. If one
        // fails, the filter may keep those added before it, so callers must go by the result.
        if ((!search.byFather || AddParentMatch(animals, filter, GetReference(field::Father), field::Father)) &&
            (!search.byMother || AddParentMatch(animals, filter, GetReference(field::Mother), field::Mother)) &&
            (!search.byBirth || AddBirthMatch(filter, GetDate(field::DateOfBirth)))) {
            index = animals.FindIndex(search.index);
            heading = ExpandTerms(search.title);
        }
    }
    if (title)
        *title = index ? heading + GetTitle() : CString();
    return index != nullptr;
}

std::unique_ptr<CRegisterIndex> CreateLittermatesIndex(CRegister &animals, int father, int mother, const CDate &born,
                                                       CRegisterIndex *&source) {
    CEntryMatchData filter;
    // Stricter than the litter search above, which asks no more than a date that is not empty:
    // sharing a year does not make a litter. On a null result the source is left untouched.
    if (born.m_month == 0 || born.m_day == 0 || !AddParentMatch(animals, filter, father, field::Father) ||
        !AddParentMatch(animals, filter, mother, field::Mother) || !AddBirthMatch(filter, born))
        return nullptr;
    source = animals.FindIndex("s-a-all-bymother");
    // The sort order is taken from the search results index, so the register must have that one.
    return std::make_unique<CRegisterIndex>(
        animals,
        CRegisterIndex::CDefinition{.name = "s-a-littermates",
                                    .sortOrder = animals.FindIndex(kSearchResultsIndex)->m_sortOrder,
                                    .filter = filter,
                                    .columns = {field::Name, field::Sex, field::Breed, field::Variety, field::Tattoo,
                                                field::RegistrationNo, field::HipScore, field::ElbowScore,
                                                field::DnaProfile, field::OfaNumber, field::CerfNumber}});
}
