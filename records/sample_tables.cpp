// The sample records of a new database, as terms that the program's words fill in.

#include "records/animal_record.h"
#include "records/contact_record.h"
#include "records/sample_records.h"

namespace {

// One dog of the sample pedigree. Its texts aren't here: they come from terms that carry the
// number of its row.
struct CSampleAnimal {
    bool isMale;
    int father, mother; // rows, the first is 1; 0: not known
    // A row that names one person changes the owner alone: row 1 belongs to DomesticBreeder2 but
    // was bred by DomesticBreeder1.
    const char *owner = "DomesticBreeder1", *breeder = "DomesticBreeder1";
};
// The position of a row is its number, both in father and mother and in the terms, so a row put in
// between shifts all that follow. Fathers have to be male rows and mothers female ones, and no dog
// may come up among its own ancestors. Row 11, for instance, has the male row 6 and the female row
// 1 as parents.
constexpr CSampleAnimal kAnimals[] = {
    {false, 2, 30, "DomesticBreeder2"},
    {true, 28, 23},
    {true, 19, 16},
    {true, 0, 0},
    {true, 15, 23},
    {true, 5, 30},
    {true, 0, 0},
    {false, 11, 17},
    {true, 4, 27},
    {false, 0, 0},
    {true, 6, 1},
    {false, 14, 27, "DomesticBreeder3"},
    {false, 0, 0},
    {true, 0, 0},
    {true, 22, 13},
    {false, 0, 0},
    {false, 26, 24},
    {false, 0, 0},
    {true, 0, 0},
    {false, 15, 16},
    {false, 0, 0, "DomesticBreeder3"},
    {true, 0, 0, "DomesticBreeder1", "ForeignBreeder2"},
    {false, 25, 18},
    {false, 3, 29},
    {true, 0, 0},
    {true, 3, 20},
    {false, 0, 0},
    {true, 7, 10},
    {false, 15, 21},
    {false, 9, 12, "ForeignBreeder1"},
};
// A row number as above, counted from 1.
constexpr int kAnimalWithPicture = 11;

// The person is the stem of several terms, while prefix and country are whole names of terms.
struct CSampleContact {
    const char *person, *prefix, *country = "DomesticCountry";
};
// The owners and breeders of the dogs have to be among these persons. Both tables build the same
// term for the name, such as "~DomesticBreeder1Name~", and so arrive at the same contact.
constexpr CSampleContact kContacts[] = {
    {"DomesticBreeder1", "myprefix"},
    {"DomesticBreeder2", "blankprefix"},
    {"DomesticBreeder3", "DomesticBreeder3Prefix"},
    {"DomesticBreeder4", "blankprefix"},
    {"DomesticBreeder5", "blankprefix"},
    {"ForeignBreeder1", "blankprefix", "ForeignBreeder1Country"},
    {"ForeignBreeder2", "blankprefix", "ForeignBreeder2Country"},
    {"Vet1", "blankprefix"},
    {"Vet2", "blankprefix"},
    {"StudOwner1", "blankprefix"},
};

CString Term(const CString &name) { return "~" + name + "~"; }

CString AnimalTerm(int row, const char *part) { // "~animal1name~"
    // An unknown parent gives an empty cell, for which the search by name returns kNoRecord.
    if (row == 0)
        return {};
    CString term;
    term.Format("~animal%d%s~", row, part);
    return term;
}

void AddRow(CRegister &reg, const CTermMap &terms, std::span<const int> fieldIds, const CStringArray &texts) {
    // The pointers lead into the strings of texts, which outlives the call.
    std::vector<const char *> cells(texts.begin(), texts.end());
    AddRecordsFromTable(reg, terms, fieldIds, cells);
}

} // namespace

void CAnimalRecord::AddSampleRecords(const CTermMap &terms) {
    // The cells below have to follow this order, for they are matched with the fields by position.
    static constexpr int kFields[] = {field::Title,          field::Name,  field::Sex,     field::Tattoo,
                                      field::RegistrationNo, field::Breed, field::Variety, field::DateOfBirth,
                                      field::Breeder,        field::Owner, field::Father,  field::Mother,
                                      field::Picture};
    int row = 0;
    // Row 1 names rows 2 and 30 as its parents before their turn has come. They are then added by
    // name, and their own rows fill them in if the unique fields agree.
    for (const CSampleAnimal &animal : kAnimals) {
        ++row;
        AddRow(GetRegister(), terms, kFields,
               {AnimalTerm(row, "title"), AnimalTerm(row, "name"), animal.isMale ? "t" : "f", AnimalTerm(row, "tattoo"),
                AnimalTerm(row, "regno"), AnimalTerm(row, "breed"), AnimalTerm(row, "variety"), AnimalTerm(row, "dob"),
                Term(CString(animal.breeder) + "Name"), Term(CString(animal.owner) + "Name"),
                AnimalTerm(animal.father, "name"), AnimalTerm(animal.mother, "name"),
                AnimalTerm(row == kAnimalWithPicture ? row : 0, "picture")});
    }
}

void CContactRecord::AddSampleRecords(const CTermMap &terms) {
    // Matched by position with the cells below. The first one fills title, forenames and surname
    // together.
    static constexpr int kFields[] = {field::FullContactName, field::Prefixes, field::Address, field::Country,
                                      field::Phone,           field::Email,    field::Website};
    for (const CSampleContact &contact : kContacts) {
        const CString person = contact.person;
        AddRow(GetRegister(), terms, kFields,
               {Term(person + "Name"), Term(contact.prefix), Term(person + "Address"), Term(contact.country),
                Term(person + "Phone"), Term(person + "Email"), Term(person + "WebSite")});
    }
}
