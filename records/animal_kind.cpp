/*
 * Describes the animal kind of record: its fields, its links to other records, its texts and how a
 * record is made. The constant tables hold what is fixed, and AnimalDefinition puts them, together
 * with tables shared with other kinds, into the one schema of this file. AnimalSchema and
 * AnimalForms hand out that same object, so AnimalDefinition has to run before either shows
 * anything useful.
 */
#include "core/program/commands.h"
#include "core/program/preferences.h"
#include "core/terms/terms.h"
#include "records/animal_record.h"
#include "records/common_fields.h"
#include "records/exchange/standard_layouts.h"
#include "records/record_kinds.h"

namespace {

constexpr DWORD kTextField = kListedTextField | kExposedField;

// Each link names the register it points to and the role it is kept under. Parents are animals
// themselves, while breeder and owner are contacts. The reference fields below hold the addresses
// of these constants, which therefore need to live as long as the program.
constexpr CLinkDeclaration kFather{kAnimalRegister, kFatherRole, "~father~", 1, command::FatherPicture};
constexpr CLinkDeclaration kMother{kAnimalRegister, kMotherRole, "~mother~", 2, command::MotherPicture};
constexpr CLinkDeclaration kBreeder{kContactRegister, kBreederRole, "~breeder~", 0, command::GoToContacts};
constexpr CLinkDeclaration kOwner{kContactRegister, kOwnerRole, "~owner~", 0, command::GoToContacts};

// A table of its own, so that the shared user texts can be added between the name and the other
// fields. The name is required and unique; kDuplicateHelp explains to the user what a second one
// means.
constexpr CFieldDeclaration kName[] = {
    {FieldGroup::Text, field::Name, kTextField | kRequiredField | kUniqueField, "Name\nName\nName\nName\n28"},
};

// The text of a field has five parts divided by line breaks, and a new entry needs all of them in
// this order. Words between tildes are terms, as in the texts given to ExpandTerms below; the
// fourth part is a plain name without terms. Entries that set members further back name them, so
// that those in between can be left out. The default text and the choices are addresses: the table
// is constant, but what they point to can still be filled or changed while the program runs.
constexpr CFieldDeclaration kOwnFields[] = {
    {FieldGroup::Text, field::RegistrationNo, kTextField,
     "~RegistrationNo~\n~ShortRegistrationNo~\n~ShortRegistrationNo~\nRegNo\n0"},
    {FieldGroup::Text, field::Breed, kTextField, "~Breed~\n~Breed~\n~Breed~\nBreed\n0"},
    {FieldGroup::Text, field::Title, kTextField, "~AnimalTitle~\n~AnimalTitle~\n~AnimalTitle~\nTitle\n0"},
    {FieldGroup::Text, field::Variety, kTextField, "~Variety~\n~Variety~\n~Variety~\nVariety\n0"},
    {.group = FieldGroup::Text,
     .fieldId = field::MissingAncestor,
     .flags = kListedTextField,
     .text = "~ShowMissingAncestorsAs~\n~ShowMissingAncestorsAs~\n~ShowMissingAncestorsAs~\nShowMissingAncestorsAs\n0",
     .defaultText = &g_strDefaultMissingAs},
    {FieldGroup::Text, field::Tattoo, kTextField, "~Tattoo~\n~Tattoo~\n~Tattoo~\nTattoo\n0"},
    {FieldGroup::Text, field::OfaNumber, kTextField, "OFA ~Number~\nOFA ~Number~\nOFA ~ShortNumber~\nOFANumber\n0"},
    {FieldGroup::Text, field::CerfNumber, kTextField,
     "CERF ~Number~\nCERF ~Number~\nCERF ~ShortNumber~\nCERFNumber\n0"},
    {FieldGroup::Text, field::HipScore, kTextField, "~HipScore~\n~HipScore~\n~HipScore~\nHipScore\n0"},
    {FieldGroup::Text, field::ElbowScore, kTextField, "~ElbowScore~\n~ElbowScore~\n~ElbowScore~\nElbowScore\n0"},
    {FieldGroup::Text, field::DnaProfile, kTextField, "~DNAProfile~\n~DNAProfile~\n~DNAProfile~\nDNAProfile\n0"},
    {FieldGroup::Text, field::StudBookNo, kTextField,
     "~StudBook~ ~Number~\n~StudBook~ ~ShortNumber~\n~StudBook~ ~ShortNumber~\nStudBook\n0"},
    {.group = FieldGroup::Text,
     .fieldId = field::Picture,
     .flags = kMatchField | kColumnField | kExposedField,
     .text = "~Picture~ ~Filename~\n~Picture~ ~Filename~\n~Picture~\nPictureFileName\n0",
     .pictureCaption = "Picture File Name"},
    {.group = FieldGroup::Boolean,
     .fieldId = field::Sex,
     .flags = kTextField,
     .text = "~Sex~\n~Sex~\n~Sex~\nSex\n4",
     .choices = &g_choiceWords.sex,
     .images = {3584, 3840, 4096}},
    {.group = FieldGroup::Boolean,
     .fieldId = field::Status,
     .flags = kTextField,
     .text = "~Status~\n~Status~\n~Status~\nStatus\n4",
     .choices = &g_choiceWords.status},
    {FieldGroup::Date, field::DateOfBirth, kTextField | kPartialDateField,
     "~DateOfBirth~\n~DateOfBirth~\n~DOB~\nDateOfBirth\n10"},
    {FieldGroup::Reference, field::Father, kListedField, "~Father~\n~Father~\n~Father~\nFather\n28", &kFather},
    {FieldGroup::Reference, field::Mother, kListedField, "~Mother~\n~Mother~\n~Mother~\nMother\n28", &kMother},
    {FieldGroup::Reference, field::Breeder, kListedField, "~Breeder~\n~Breeder~\n~Breeder~\nBreeder\n20", &kBreeder},
    {FieldGroup::Reference, field::Owner, kListedField, "~Owner~\n~Owner~\n~Owner~\nOwner\n20", &kOwner},
    {FieldGroup::None, field::SexAndStatus, kPseudoField,
     "~Sex~+~Status~\n~Sex~+~Status~\n~Sex~+~Status~\nSexAndStatus\n0"},
    {FieldGroup::Text, field::Notes, kMatchField | kColumnField | kMultilineField,
     "~Notes~\n~Notes~\n~Notes~\nNotes\n0"},
};

// Kept apart from the other fields because it is added after the remaining user fields. It is a
// count and hidden, and unlike the reference fields it has no link.
constexpr CFieldDeclaration kOffspring[] = {
    {FieldGroup::None, field::OffspringCount, kCountField | kHiddenField,
     "#~Offspring~\n#~Offspring~\n#~Offspring~\nOffspringCount\n4"},
};

// The pieces are joined into one string without anything between them, so each needs its own space
// or line break at the end. The terms are filled in only when AnimalDefinition runs.
constexpr char kDuplicateHelp[] =
    "If you see this error message when trying to add a new ~animal~, most likely the problem is that there is already "
    "~aanimal~ record with the same name. ~AppName~ ensures that there is only ever one ~animal~ record with a given "
    "name - to avoid adding duplicates by mistake.\n\n"
    "If you are trying to add this ~animal~ as an ancestor, what you should do is click OK to cancel this message, "
    "then click Cancel, and then click where over the box for the ancestor name - you will see a list of existing "
    "ancestors to choose from.\n\n"
    "NOTE: If, when adding an ancestor, you see this message yet when you try to select the ~animal~ by name (by "
    "clicking on the ancestor 'box' as above) the ~animal~ is not in the list, the likeliest reason is that there IS "
    "an existing record for this ~animal~, but its sex is not set correctly. The lists of ancestors are displayed "
    "according to sex: i.e. when selecting a sire only males are listed, and vice versa.";

CRecordSchema g_schema;

} // namespace

// Both return the same object, one for reading and one as a catalogue of forms that can be
// changed. AnimalDefinition assigns to the object and does not replace it, so references taken
// earlier stay valid and see the new contents.
const CRecordSchema &AnimalSchema() { return g_schema; }
CFormCatalogue &AnimalForms() { return g_schema; }

void AnimalDefinition() {
    // Starts from an empty schema, so that a second run does not add the fields and codes twice.
    // The assignment yields g_schema itself, and the reference is bound to that and not to the
    // temporary.
    CRecordSchema &schema = g_schema = CRecordSchema();
    // Captures nothing, so it does not depend on this call. The caller owns the new record, which
    // is made for the register passed in.
    schema.m_makeRecord = [](CRegister &reg) -> std::unique_ptr<CRecord> {
        return std::make_unique<CAnimalRecord>(reg);
    };
    schema.m_packedType = 0x81;
    schema.m_titleField = field::Name;
    schema.m_kindName = "Animal";
    // Terms are expanded here and the result is stored: a term that changes later shows up in
    // these texts only after another run.
    schema.m_singular = ExpandTerms("~animal~");
    schema.m_plural = ExpandTerms("~animals~");
    schema.m_titleCaption = ExpandTerms("~TitledName~");
    schema.m_duplicateHelp = ExpandTerms(kDuplicateHelp);
    schema.m_iconId = 1512;
    schema.m_command = command::GoToAnimals;
    schema.m_normalImage = schema.m_disabledImage = 0x900;
    schema.m_paneNumber = 20;
    // The user texts are reached by counting on from UserText1, so their five numbers have to stay
    // consecutive.
    schema.m_tokenStoreFields = {field::Name,          field::MissingAncestor, field::UserText1,
                                 field::UserText1 + 1, field::UserText1 + 2,   field::UserText1 + 3,
                                 field::UserText1 + 4};

    // The name goes in first, then the first user texts, the animal's own fields, the other user
    // fields, the offspring count and the common fields.
    schema.AddFields(kName);
    schema.AddFields(kUserTexts1To3);
    schema.AddFields(kOwnFields);
    schema.AddFields(kOtherUserFields);
    schema.AddFields(kOffspring);
    schema.AddFields(kCommonFields);
    // The longer title adds the date of birth and the breeder to the name.
    schema.SetTitleTemplates("<TitledName>",
                             "<TitledName>[:e:, ~born~ :<DateOfBirth>][:e:, ~bredby~ :<BreederFullName>]");

    schema.AddFieldCode("~GenderAsAnAncestor~", "GenderAsAncestor", FALSE);
    schema.AddFieldCode("~InbreedingCoefficient~", "InbreedingCoefficient", TRUE);
    schema.AddFieldCode("#~Offspring~", "OffspringCount", TRUE);
    schema.AddFieldCode("#~Sex~ and ~Status~", "SexAndStatus", TRUE);
    // The call goes to the schema of the linked record, and the argument is the one that has the
    // link. A parent is an animal, so both are the same here; an owner is a contact, so
    // ContactSchema is called.
    schema.AddLinkedFieldCodes(schema, "~Father~", "Father");
    schema.AddLinkedFieldCodes(schema, "~Mother~", "Mother");
    ContactSchema().AddLinkedFieldCodes(schema, "~Owner~", "Owner");
    AddAnimalLayouts(schema);
    // Comes last, when the fields, codes and layouts are all in.
    schema.Finish();
}
