/*
 * Creates the indexes that the registers of animals and contacts come with. Two constant tables
 * describe them, one row for each index, and CreateIndexes goes through a table, adds the rows
 * whose name the register does not know yet, and renews the display names of the others as well.
 * For a new index AddIndex turns the row into a sort order, a filter and columns by way of
 * AddStep, MakeFilter and MakeColumns. Nothing is built until the whole table has been handled,
 * when all new indexes are built together. Other code finds these indexes by name.
 */
#include "records/default_indexes.h"

#include "core/terms/terms.h"
#include "core/texts/compare.h"
#include "db/index/index_builder.h"
#include "db/register.h"
#include "fields/boolean/boolean_search.h"
#include "fields/links/reference_compare_data.h"
#include "fields/text/text_compare_data.h"
#include "records/index_names.h"

namespace {

struct CSortStep {
    int fieldId; // a link stands for the name of the linked record
    enum Way { Ascending, Descending, FromEnd } way = Ascending;
};
// Has the same value as kUserFields, which does no harm as long as this one stands in sort orders
// and the other among columns.
constexpr int kContactName = -1; // as a step: surname, forenames, title
constexpr int kUserFields = -1;  // among columns: all of them

struct CTemplateColumn {
    const char *label, *string;
};

enum Kind : int { Internal = -1, Usual = 35, SearchResults = 37 };

// Rows are written with designated initialisers, which must follow the order of these members.
// What a row leaves out takes the value given here.
struct CDefaultIndex {
    const char *name;
    const char *description = "";
    // The lists do not own their items. Those last as long as the tables because the tables are
    // constants of the namespace; a row copied out of a function's local variable would be left
    // with dangling lists.
    std::initializer_list<CSortStep> order = {}; // none: this is the index of unique fields
    std::initializer_list<int> columns = {};
    std::initializer_list<CTemplateColumn> templateColumns = {};
    Kind kind = Usual;
    int flagField = 0; // takes only records with that flag
    BOOL flag = TRUE;
    BOOL immediate = FALSE;
    int images = -1;
    BOOL listFlag = TRUE;
    const char *displayName = nullptr; // set each time, for the user may have changed his words
};

using namespace field;
constexpr auto kDescending = CSortStep::Descending;

// The names are keys, not captions. Searches elsewhere ask for "s-a-all-byowner" or
// "s-a-all-byrighttoleftname" by that very text and find nothing if it is changed here alone,
// while a register that has the index under its old name would be given a second one. Captions
// come from description and displayName and can be reworded freely.
constexpr CDefaultIndex kAnimalIndexes[] = {
    {.name = "",
     .description = "By name",
     .order = {{Name}},
     .columns = {Name,           Sex,        Title,          Breed,       Variety,     DateOfBirth,
                 Father,         Mother,     RegistrationNo, Breeder,     Owner,       HipScore,
                 OffspringCount, Status,     StudBookNo,     Tattoo,      ElbowScore,  OfaNumber,
                 CerfNumber,     DnaProfile, Picture,        DateCreated, TimeCreated, DateUpdated,
                 TimeUpdated,    Source,     kUserFields,    Notes}},
    {.name = kUniqueIndex, .columns = {Title}, .displayName = "~animals~"},
    {.name = kSearchResultsIndex,
     .description = "Search Results",
     .order = {{Name}},
     .columns = {Title, Name, Breed},
     .kind = SearchResults,
     .displayName = "Search Results"},
    {.name = "breed",
     .description = "By ~breed~",
     .order = {{Breed}, {Name}},
     .columns = {Breed, Title, Name, OffspringCount}},
    {.name = "regno",
     .description = "By reg. no.",
     .order = {{RegistrationNo}, {Name}},
     .columns = {RegistrationNo, Title, Name, OffspringCount}},
    {.name = "title",
     .description = "By ~animaltitle~",
     .order = {{Title}, {Name}},
     .columns = {Title, Name, Breed, OffspringCount}},
    {.name = "father",
     .description = "By ~father~",
     .order = {{Father}, {Name}},
     .columns = {Father, Title, Name, Breed, OffspringCount}},
    {.name = "mother",
     .description = "By ~mother~",
     .order = {{Mother}, {Name}},
     .columns = {Mother, Title, Name, Breed, OffspringCount}},
    {.name = "breeder",
     .description = "By ~breeder~",
     .order = {{Breeder}, {Name}},
     .columns = {Breeder, Title, Name, Breed, OffspringCount}},
    {.name = "owner",
     .description = "By ~owner~",
     .order = {{Owner}, {Name}},
     .columns = {Owner, Title, Name, Breed, OffspringCount}},
    {.name = "d-a-male-byname",
     .order = {{Name}},
     .columns = {Title, Name},
     .kind = Internal,
     .flagField = Sex,
     .immediate = TRUE,
     .images = 2560,
     .listFlag = FALSE,
     .displayName = "~fathers~"},
    {.name = "d-a-female-byname",
     .order = {{Name}},
     .columns = {Title, Name},
     .kind = Internal,
     .flagField = Sex,
     .flag = FALSE,
     .immediate = TRUE,
     .images = 2816,
     .listFlag = FALSE,
     .displayName = "~mothers~"},
    {.name = "s-a-all-byname", .order = {{Name}}, .columns = {Title, Name}, .listFlag = FALSE},
    {.name = "s-a-all-byfather",
     .order = {{Father}, {Mother}, {Name}},
     .columns = {Title, Name, Father, Mother},
     .listFlag = FALSE},
    {.name = "s-a-all-bymother",
     .order = {{Mother}, {Father}, {Name}},
     .columns = {Name, Title, Mother, Father},
     .listFlag = FALSE},
    {.name = "s-a-all-bybreeder", .order = {{Breeder}, {Name}}, .columns = {Breeder, Title, Name}, .listFlag = FALSE},
    {.name = "s-a-all-byowner", .order = {{Owner}, {Name}}, .columns = {Owner, Title, Name}, .listFlag = FALSE},
    {.name = "bycreationdate",
     .description = "By date of creation",
     .order = {{DateCreated, kDescending}, {TimeCreated, kDescending}, {Name}},
     .columns = {DateCreated, TimeCreated, Title, Name, Breed, OffspringCount},
     .templateColumns = {{"Source", "<Source>"}}},
    {.name = "byupdatedate",
     .description = "By date of last update",
     .order = {{DateUpdated, kDescending}, {TimeUpdated, kDescending}, {Name}},
     .columns = {DateUpdated, TimeUpdated, Title, Name, Breed, OffspringCount},
     .templateColumns = {{"Source", "<Source>"}}},
    {.name = "s-a-all-byrighttoleftname",
     .order = {{Name, CSortStep::FromEnd}},
     .columns = {Title, Name},
     .listFlag = FALSE},
    {.name = "bynameplusinbreeding",
     .description = "Inbreeding table",
     .order = {{Name}},
     .columns = {Title, Name, Breed, OffspringCount},
     .templateColumns = {{"F%     ", "<InbreedingCoefficient,0>"},
                         {"#G Fnd", "<InbreedingCoefficient,1>"},
                         {"#G Full", "<InbreedingCoefficient,2>"},
                         {"#Anc Fnd", "<InbreedingCoefficient,4>"},
                         {"#Anc Uniq", "<InbreedingCoefficient,5>"},
                         {"#Anc Cmn", "<InbreedingCoefficient,6>"},
                         {"CPU", "<InbreedingCoefficient,8>"}}},
};

// Most orders end with the contact's name, so that contacts with the same country or kennel stand
// in a settled order among themselves. The rows with HasEmail and HasWebsite rely on
// CContactRecord::BeforeStore to keep those flags true to the addresses.
constexpr CDefaultIndex kContactIndexes[] = {
    {.name = "",
     .description = "By name",
     .order = {{kContactName}},
     .columns = {Surname,     Forenames,   ContactTitle, Prefixes,    Phone,      Email,       Website,
                 Country,     Address,     Fax,          Mobile,      OwnedCount, BredCount,   PrefixNo,
                 DateCreated, TimeCreated, DateUpdated,  TimeUpdated, Source,     kUserFields, Notes}},
    {.name = kUniqueIndex, .displayName = "contacts"},
    {.name = kSearchResultsIndex,
     .description = "Search Results",
     .order = {{kContactName}},
     .columns = {Surname, Forenames, ContactTitle, Prefixes},
     .kind = SearchResults,
     .listFlag = FALSE,
     .displayName = "Search Results"},
    {.name = "country",
     .description = "By country",
     .order = {{Country}, {kContactName}},
     .columns = {Country, Surname, Forenames, ContactTitle}},
    {.name = "s-c-unique", .order = {{kContactName}}, .columns = {Surname, Forenames, ContactTitle}},
    {.name = "s-c-withemailaddresses-byname",
     .order = {{kContactName}},
     .columns = {Surname, Forenames, ContactTitle, Email},
     .flagField = HasEmail},
    {.name = "s-c-withwebsites-byname",
     .order = {{kContactName}},
     .columns = {Surname, Forenames, ContactTitle, Website},
     .flagField = HasWebsite},
    {.name = "prefixes",
     .description = "By ~cattery~",
     .order = {{Prefixes}, {kContactName}},
     .columns = {Prefixes, Surname, Forenames, ContactTitle, OwnedCount, BredCount}},
    {.name = "bycreationdate",
     .description = "By date of creation",
     .order = {{DateCreated, kDescending}, {TimeCreated, kDescending}, {kContactName}},
     .columns = {DateCreated, TimeCreated, Surname, Forenames, ContactTitle, Prefixes, OwnedCount, BredCount},
     .templateColumns = {{"Source", "<Source>"}}},
    {.name = "byupdatedate",
     .description = "By date of last update",
     .order = {{DateUpdated, kDescending}, {TimeUpdated, kDescending}, {kContactName}},
     .columns = {DateUpdated, TimeUpdated, Surname, Forenames, ContactTitle, Prefixes, OwnedCount, BredCount},
     .templateColumns = {{"Source", "<Source>"}}},
};

// Turns one step into the comparisons it stands for, which may be several. They are appended, so
// steps added earlier weigh more than later ones.
void AddStep(CEntryCompareData &order, CRegister &reg, const CSortStep &step) {
    // Has to come before the schema is asked, since kContactName is not the number of a field.
    if (step.fieldId == kContactName)
        return AddSortByContactName(order);
    const CRecordSchema &schema = reg.Schema();
    const CLinkDeclaration *const link = schema.GetField(step.fieldId).link;
    // A link to a contact is sorted by the surname, forenames and title of that contact. The step
    // {Breeder} thus adds three comparisons. The way of the step is not looked at for contact
    // names, linked or not, so Descending would have no effect on them.
    if (link && link->targetRegister == kContactRegister)
        return AddSortByLinkedContactName(order, step.fieldId);
    // Compares names from their last letter backwards, which brings "Lady of Foo" and "Lord of
    // Foo" together. The search for dogs by the end of their name uses such an index.
    if (step.way == CSortStep::FromEnd) {
        order.Add(std::make_unique<CTextFieldCompareData>(step.fieldId, kFromEnd));
        return;
    }
    // The field's own kind of value supplies the comparison, so dates, numbers and texts each sort
    // in their own way.
    auto component = schema.CreateFieldValue(step.fieldId)->CreateCompareData(step.fieldId, reg, FALSE);
    component->SetAscending(step.way == CSortStep::Ascending);
    order.Add(std::move(component));
}

CCustomColumnArray MakeColumns(const CDefaultIndex &row) {
    CCustomColumnArray columns;
    for (int fieldId : row.columns) {
        if (fieldId != kUserFields) {
            columns.Add(CCustomColumn(fieldId));
            continue;
        }
        // Takes every number from UserText1 up to, but not including, DateCreated. The user fields
        // must stay together in that range, and a field of another sort placed between them would
        // turn up as a column here.
        for (int userField = UserText1; userField < DateCreated; ++userField)
            columns.Add(CCustomColumn(userField));
    }
    // These follow the ordinary columns whatever their place in the row. In "byupdatedate" for
    // animals, Source comes seventh, after the six fields.
    for (const CTemplateColumn &column : row.templateColumns)
        columns.Add(CCustomColumn(column.label, column.string));
    return columns;
}

CEntryMatchData MakeFilter(const CDefaultIndex &row) {
    // Search results start with an empty filter, which is not the same as Everything() below.
    if (row.kind == SearchResults)
        return {};
    if (row.flagField == 0)
        return CEntryMatchData::Everything();
    // Takes records whose flag equals the value in the row. For "d-a-female-byname" that is Sex
    // with FALSE, and for "d-a-male-byname" it is Sex with TRUE.
    auto condition = std::make_unique<CBooleanFieldMatchData>(row.flagField, CFieldMatchData::SpecificValue);
    condition->m_value = row.flag;
    CEntryMatchData filter;
    filter.Add(std::move(condition));
    return filter;
}

CRegisterIndex &AddIndex(CRegister &reg, const CDefaultIndex &row) {
    // An empty order marks the index of unique fields. Of such a row just the columns are passed
    // on here, so a filter, a flag or pictures written into it would be ignored.
    if (row.order.size() == 0)
        return reg.m_indexes.CreateUniqueIndex(MakeColumns(row), CIndexList::DontBuild);
    CEntryCompareData order;
    for (const CSortStep &step : row.order)
        AddStep(order, reg, step);
    auto index = std::make_unique<CRegisterIndex>(reg, CRegisterIndex::CDefinition{.name = row.name,
                                                                                   .description = row.description,
                                                                                   .sortOrder = order,
                                                                                   .filter = MakeFilter(row),
                                                                                   .immediate = row.immediate,
                                                                                   .columns = MakeColumns(row),
                                                                                   .listFlag = row.listFlag,
                                                                                   .kindNumber = row.kind});
    index->m_normalImage = index->m_disabledImage = row.images;
    // Building is put off, here as for the unique index, because CreateIndexes builds all new ones
    // in a single call.
    return reg.m_indexes.Add(std::move(index), CIndexList::DontBuild);
}

// Can be run again on a register that has its indexes. An index that is found keeps its order,
// filter and columns, so an edited row in a table reaches new indexes only; the display name is
// the one thing renewed for old ones.
void CreateIndexes(CRegister &reg, std::span<const CDefaultIndex> rows) {
    std::vector<CRegisterIndex *> missing;
    for (const CDefaultIndex &row : rows) {
        CRegisterIndex *index = reg.FindIndex(row.name);
        if (!index)
            missing.push_back(index = &AddIndex(reg, row));
        // A displayName is expanded at once and holds the words of this moment. A description with
        // terms, such as "By ~breed~", is stored with its tildes. One without terms, such as "By
        // country", leaves the display name as it is.
        if (row.displayName)
            index->m_displayName = ExpandTerms(row.displayName);
        else if (std::string_view(row.description).find('~') != std::string_view::npos)
            index->m_displayName = row.description; // wherever it is shown, it gets the user's present words
    }
    BuildRegisterIndexes(reg, missing);
}

} // namespace

void CreateAnimalIndexes(CRegister &animals) { CreateIndexes(animals, kAnimalIndexes); }
void CreateContactIndexes(CRegister &contacts) { CreateIndexes(contacts, kContactIndexes); }

// The one place that fixes the order of the parts. Both functions below go through it, so contacts
// sort the same way in their own lists and as breeders or owners of dogs.
static constexpr int kNameParts[] = {Surname, Forenames, ContactTitle};

// Adds three comparisons: forenames decide between equal surnames, and the title between people
// whose names are otherwise the same.
void AddSortByContactName(CEntryCompareData &order) {
    for (int part : kNameParts)
        order.Add(std::make_unique<CTextFieldCompareData>(part));
}

// Wraps each comparison of a text in one that follows the link, so the parts are read from the
// linked contact and not from the record that is being sorted.
void AddSortByLinkedContactName(CEntryCompareData &order, int linkField) {
    for (int part : kNameParts)
        order.Add(
            std::make_unique<CReferenceFieldCompareData>(linkField, std::make_unique<CTextFieldCompareData>(part)));
}
