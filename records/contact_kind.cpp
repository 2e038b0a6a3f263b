/*
 * Builds the description of the contact kind that the rest of the program works from: its names,
 * pictures, fields, field codes and exchange layouts. Constant tables declare the fields, and
 * ContactDefinition pours them into the one schema of this kind, which then adds its codes and
 * layouts and is finished. ContactSchema and ContactForms hand out that same object under two
 * types, so what they show is what the latest call of ContactDefinition left there.
 */
#include "core/program/commands.h"
#include "core/terms/terms.h"
#include "records/common_fields.h"
#include "records/contact_record.h"
#include "records/exchange/standard_layouts.h"
#include "records/record_kinds.h"

namespace {

constexpr DWORD kTextField = kListedTextField | kExposedField;
constexpr DWORD kNamePart = kTextField | kUniqueField;
constexpr DWORD kLongText = kMatchField | kColumnField | kExposedField | kMultilineField;
// The two flags of this sort are not typed in by the user. CContactRecord::BeforeStore derives
// them from the email and website fields, and two of the default indexes filter by them.
constexpr DWORD kHiddenFlag = kHiddenField | kSortField | kMatchField | kInitiallyFalse;

// The fourth part of each text is the plain name of the field, without terms in tildes. It stays
// the same when the user changes his words, while the first three parts follow them.
constexpr CFieldDeclaration kNameAndPhone[] = {
    {FieldGroup::Text, field::Surname, kNamePart | kRequiredField,
     "~Surname~/~Organisation~\n~Surname~/~Organisation~\n~Surname~\nSurname\n0"},
    {FieldGroup::Text, field::Forenames, kNamePart,
     "~Forenames~/~Initials~\n~Forenames~/~Initials~\n~Forenames~\nForenames\n0"},
    {FieldGroup::Text, field::ContactTitle, kNamePart, "~ContactTitle~\n~ContactTitle~\n~ContactTitle~\nTitle\n0"},
    {FieldGroup::Text, field::Prefixes, kTextField, "~Cattery~\n~Cattery~\n~Cattery~\nPrefixes\n15"},
    {FieldGroup::Text, field::PrefixNo, kTextField,
     "~Cattery~ ~ShortNumber~\n~Cattery~ ~ShortNumber~\n~Cattery~ ~ShortNumber~\nPrefixNo\n0"},
    {FieldGroup::Text, field::Phone, kTextField, "~Phone~\n~Phone~\n~Phone~\nPhone\n15"},
};

constexpr CFieldDeclaration kOtherFields[] = {
    {FieldGroup::Text, field::Email, kTextField, "~Email~\n~Email~\n~Email~\nEmail\n25"},
    {FieldGroup::Text, field::Address, kLongText, "~Address~\n~Address~\n~Address~\nAddress\n0"},
    {FieldGroup::Text, field::Website, kTextField, "~WebSite~\n~WebSite~\n~WebSite~\nWebsite\n25"},
    {FieldGroup::Text, field::Notes, kLongText, "~Notes~\n~Notes~\n~Notes~\nNotes\n0"},
    {FieldGroup::Text, field::Fax, kTextField, "~Fax~\n~Fax~\n~Fax~\nFax\n15"},
    {FieldGroup::Text, field::Mobile, kTextField, "~Mobile~\n~Mobile~\n~Mobile~\nMobile\n15"},
    {FieldGroup::Text, field::Country, kTextField, "~Country~\n~Country~\n~Country~\nCountry\n0"},
    {FieldGroup::None, field::FullContactName, kPseudoField, "~FullName~\n~FullName~\n~FullName~\nFullName\n0"},
    {FieldGroup::Boolean, field::HasEmail, kHiddenFlag, "Has ~Email~\nHas ~Email~\nHas ~Email~\nHasEmail\n4", nullptr,
     &g_choiceWords.noYes},
    {FieldGroup::Boolean, field::HasWebsite, kHiddenFlag, "Has ~WebSite~\nHas ~WebSite~\nHas ~WebSite~\nHasWebsite\n4",
     nullptr, &g_choiceWords.noYes},
};

constexpr CFieldDeclaration kCounts[] = {
    {FieldGroup::None, field::OwnedCount, kCountField | kHiddenField, "#~Owned~\n#~Owned~\n#~Owned~\nOwnedCount\n4"},
    {FieldGroup::None, field::BredCount, kCountField | kHiddenField, "#~Bred~\n#~Bred~\n#~Bred~\nBredCount\n4"},
};

CRecordSchema g_schema;

} // namespace

const CRecordSchema &ContactSchema() { return g_schema; }
CFormCatalogue &ContactForms() { return g_schema; }

void ContactDefinition() {
    // Assigning a fresh schema empties the old one in place. A second call therefore does not add
    // the fields twice, and references that were handed out earlier still point to the live
    // schema.
    CRecordSchema &schema = g_schema = CRecordSchema();
    schema.m_makeRecord = [](CRegister &reg) -> std::unique_ptr<CRecord> {
        return std::make_unique<CContactRecord>(reg);
    };
    schema.m_packedType = 0x82;
    schema.m_titleField = field::Surname;
    schema.m_kindName = "Contact";
    schema.m_singular = "contact";
    schema.m_plural = "contacts";
    // The terms are expanded here and now, so the caption keeps these words until the definition
    // is run again.
    schema.m_titleCaption = ExpandTerms("~FullName~");
    schema.m_iconId = 1503;
    schema.m_command = command::GoToContacts;
    schema.m_normalImage = schema.m_disabledImage = 0x1100;
    schema.m_paneNumber = 60;
    // Counts on the user texts having consecutive numbers: UserText1 + 4 is the fifth of them.
    schema.m_tokenStoreFields = {field::Country,       field::UserText1,     field::UserText1 + 1,
                                 field::UserText1 + 2, field::UserText1 + 3, field::UserText1 + 4};

    schema.AddFields(kNameAndPhone);
    schema.AddFields(kUserTexts1To3);
    schema.AddFields(kOtherFields);
    schema.AddFields(kOtherUserFields);
    schema.AddFields(kCounts);
    schema.AddFields(kCommonFields);
    schema.SetTitleTemplates("<FullName>");

    schema.AddFieldCode("~FullName~", "FullName", TRUE);
    schema.AddFieldCode("~Attributes~", "Attributes", TRUE);
    schema.AddFieldCode("#~Owned~", "OwnedCount", TRUE);
    AddContactLayouts(schema);
    // Comes last, once the fields, codes and layouts have all been added.
    schema.Finish();
}
