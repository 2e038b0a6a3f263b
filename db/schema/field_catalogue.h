#pragma once

#include "platform/data/base/string.h"

// Every field that a record of any kind can have. The numbers stand in files: sort orders, conditions, columns and
// packed records name fields by them.
//     record.GetText(field::Name)
namespace field {

enum Id : int {
    None = 0,
    Ignored = 1, // an import column that is skipped

    UserText1 = 2, // each to the fifth
    UserDate1 = 7,
    UserFlag1 = 12,
    UserCurrency1 = 17,
    UserCount1 = 22,

    DateCreated = 27,
    TimeCreated,
    DateUpdated,
    TimeUpdated,
    Source,
    Notes,
    History,

    Name = 34,
    Title,
    Breed,
    Variety,
    Sex = 39, // TRUE: male
    Status,   // TRUE: entire
    MissingAncestor,
    Picture,
    Owner,
    Breeder,
    Father,
    Mother,
    DateOfBirth,
    Tattoo,
    RegistrationNo = 53,
    StudBookNo,
    HipScore,
    OfaNumber,
    CerfNumber,
    ElbowScore = 60,
    DnaProfile,

    ContactTitle = 63,
    Forenames,
    Surname,
    Prefixes, // names of the kennel
    PrefixNo,
    Phone,
    Fax,
    Mobile,
    Email,
    Address,
    Country,
    Website,
    HasEmail = 76, // kept in step with the texts
    HasWebsite,

    FullContactName = 83, // computed
    SexAndStatus,
    OffspringCount, // back-references
    OwnedCount,
    BredCount,

    Last = 88 // an end mark, no field
};

} // namespace field

// The name by which stored texts know a field: "a_str_name"; null for a reserved number.
const char *GetFieldInternalName(int fieldId);
int FindFieldIdByName(std::string_view name); // whatever its case; 0 when there is none
CString GetFieldHelpText(int fieldId);        // terms expanded
