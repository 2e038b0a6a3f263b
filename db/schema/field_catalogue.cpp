/*
 * Maps field numbers to their internal names and help texts, and names back to numbers. One
 * constant table serves both directions, and its index is the field number itself, so a number is
 * looked up directly while a name takes a walk through the table. Help for the user fields is not
 * in the table but composed from the number. The other help texts are stored with their terms in
 * tildes, which are expanded at each request.
 */
#include "db/schema/field_catalogue.h"

#include "core/terms/terms.h"

#include <iterator>

namespace {

// An entry carries no number of its own: its place in the table is its number. A new field
// therefore goes in just before the end mark, with field::Last raised by one. Putting it in
// anywhere else, or removing an entry, would shift all that follow, and numbers already in files
// would then name other fields.
struct CCatalogueEntry {
    // Null for a reserved number, such as 75 between "c_strwebsite_website" and
    // "c_flag_hasemailaddress". Stored texts use these names, so changing the spelling of one
    // makes the texts that hold it unreadable for FindFieldIdByName.
    const char *name;
    // Null where there is nothing to show. The user fields leave it null too, although they do
    // have a help text.
    const char *help = nullptr; // terms unexpanded
};

// Names of fields that no kind declares any more keep their place.
constexpr CCatalogueEntry kCatalogue[] = {
    {"invalid"},
    {"ignore"},
    {"g_str_u1"},
    {"g_str_u2"},
    {"g_str_u3"},
    {"g_str_u4"},
    {"g_str_u5"},
    {"g_date_u1"},
    {"g_date_u2"},
    {"g_date_u3"},
    {"g_date_u4"},
    {"g_date_u5"},
    {"g_flag_u1"},
    {"g_flag_u2"},
    {"g_flag_u3"},
    {"g_flag_u4"},
    {"g_flag_u5"},
    {"g_currency_u1"},
    {"g_currency_u2"},
    {"g_currency_u3"},
    {"g_currency_u4"},
    {"g_currency_u5"},
    {"g_int_u1"},
    {"g_int_u2"},
    {"g_int_u3"},
    {"g_int_u4"},
    {"g_int_u5"},
    {"g_date_created", "This is the date when the record was first created."},
    {"g_tod_created", "This is the time at which the record was first created."},
    {"g_date_updated", "This is the date when the record was last updated."},
    {"g_tod_updated", "This is the time at which the record was last updated."},
    {"g_str_source",
     "This is a description for the source of the record - e.g. a stud book reference or external database name."},
    {"g_strmulti_notes", "This is a general purpose notes field. Use it to store any text you like."},
    {"g_strmulti_history",
     "This read-only field is a history of changes to the record. It is automatically maintained by ~AppName~, though "
     "you can disable this by turning off 'Maintain history field' among the Rarely Changed Options of the Misc tab of "
     "the Preferences window (select Preferences from the Configure menu)."},
    {"a_str_name", "Enter the ~animal~'s name here, but don't include any ~animaltitle~ (e.g. Champion). Any "
                   "~animaltitle~ that normally appears in front of the name should be entered separately in the title "
                   "field below. It is important to do this for a couple of reasons:\r\n"
                   "1. It means that lists of ~animals~ can be correctly sorted into alphabetical order; and\r\n"
                   "2. The name can be highlighted (i.e. shown in red)."},
    {"a_str_title", "Enter the ~animal~'s title here."},
    {"a_str_breed", "Enter the ~animal~'s ~breed~ here."},
    {"a_str_variety", "Enter the ~animal~'s ~variety~ here."},
    {"__a_str_breedno"},
    {"a_flag_male", "Select the ~animal~'s sex here. Whilst you don't have to do this, there are some features of the "
                    "program that are not available or will not work as expected unless you select the sex."},
    {"a_flag_entire",
     "Select the ~animal~'s status here - whether it is entire or neutered(spayed). This is optional."},
    {"a_str_missingancestor",
     "When printing a pedigree for this ~animal~, if any ancestors are not known, the text from the Missing Ancestor "
     "field is printed instead. E.g. you might want to set this to 'Not traced', or 'Unknown ~breed~'."},
    {"a_strpath_picture",
     "If you have a photo of this ~animal~ stored on your computer as a JPEG or bitmap (.BMP) file, enter the filename "
     "here.\r\n\r\n"
     "The picture can then be included in pedigrees, cover sheets and other documents that include a 'picture box'. "
     "You can also use the picture as a 'watermark' that appears as the background of any printed document."},
    {"a_refcontact_owner",
     "This is where you state the ~owner~(s) for this ~animal~.\r\n\r\n"
     "NOTE: when entering ~aanimal~ whose name ends with that of a known ~cattery~ (i.e. used as an affix), ~AppName~ "
     "will normally automatically set the ~owner~ to be the contact that is associated with that ~cattery~. This can "
     "often mean that you don't need to explicitly select the ~owner~. For this to work, you need to correctly enter "
     "the ~cattery~ names in the contact records."},
    {"a_refcontact_breeder",
     "This is where you state the ~breeder~(s) for this ~animal~.\r\n\r\n"
     "NOTE: when entering ~aanimal~ whose name starts with that of a known ~cattery~ (i.e. used as a prefix), "
     "~AppName~ will normally automatically set the ~breeder~ to be the contact that is associated with that "
     "~cattery~. This can often mean that you don't need to explicitly select the ~breeder~. For this to work, you "
     "need to correctly enter the ~cattery~ names in the contact records."},
    {"a_refanimal_father"},
    {"a_refanimal_mother"},
    {"a_date_birth", "Enter the ~animal~'s ~dateofbirth~ here."},
    {"a_str_tattoo", "Use this field to store the ~tattoo~ or other unique identifying mark that is physically "
                     "attached to or marked on this ~animal~."},
    {"__a_str_weight"},
    {"__a_str_height"},
    {"__a_str_length"},
    {"__a_str_brandmark"},
    {"a_str_regno", "The registration number/code for this ~animal~."},
    {"a_str_studbookno", "Enter the stud book number, if any, of the ~animal~ here."},
    {"a_str_hipscore", "This field is for recording the ~animal~'s ~hipscore~. Note, we don't specify the layout of "
                       "this field so you can enter it however you like."},
    {"a_str_OFAnumber", "Enter any Orthopedic Foundation for Animals (OFA) number here."},
    {"a_str_CERFnumber", "Enter any Canine Eye Registration Foundation (CERF) number here."},
    {"__a_str_legs"},
    {"__a_str_gcnumber"},
    {"a_str_elbowscore", "This field is for recording the ~animal~'s ~elbowscore~. Note, we don't specify the layout "
                         "of this field so you can enter it however you like."},
    {"a_str_dnaprofile", "Enter the DNA profile here."},
    {"__a_str_cage"},
    {"c_str_title",
     "Enter the person's ~contacttitle~ here. If the contact record refers to an ~organisation~, leave this empty."},
    {"c_str_forename", "Enter the person's ~forenames~ or initials here. If the contact record refers to an "
                       "~organisation~, leave this empty."},
    {"c_str_surname", "This field should be used for the person's ~surname~, or, if the contact record refers to an "
                      "~organisation~, the ~organisation~ name."},
    {"c_str_prefixes",
     "This field should be used for the name of this contact's ~cattery~ as used in ~animal~ names as a prefix or "
     "affix.\r\n\r\n"
     "If there are multiple ~cattery~ names, simply enter them separated by commas.\r\n\r\n"
     "TIP: ~AppName~ can use this field during the entry of ~aanimal~ record to make intelligent guesses as to the "
     "~owner~ and/or ~breeder~. It looks to see if the ~animal~'s name starts with a ~recognised~ ~cattery~ name, and "
     "if so uses it to set the ~breeder~. It can also look at the end of the name to see if it matches a known "
     "~cattery~, and if so sets the ~owner~ to be the contact with which that ~cattery~ name is associated. In this "
     "way, as you type in a name such as \"My~cattery~'s Fred of Her~cattery~\", the ~breeder~ and ~owner~ will be "
     "automatically filled in. You can disable this behaviour - see the Preference settings available on the Configure "
     "menu."},
    {"c_str_prefixnumber", "This should be used for any number or registration code associated with the ~cattery~."},
    {"c_strtel_phone", "Enter the phone number here. This should be the main number for this contact and would "
                       "normally be the home number."},
    {"c_strtel_fax", "Enter the fax number here."},
    {"c_strtel_mobile", "Enter the mobile (cellphone) number here."},
    {"c_stremail_email",
     "By setting up a contact's email address, you can send email to that person from within ~AppName~.\r\n\r\n"
     "E.g. when working with contact records, just right-click on the person's name in the left hand list and select "
     "'Send Mail Message' from the menu. ~AppName~ will then switch to your email program, starting a new message with "
     "the address filled in ready for you to complete and send."},
    {"c_strmulti_addr", "Enter the postal address here."},
    {"c_str_country", "Enter the country of residence of this contact."},
    {"c_strwebsite_website",
     "By setting up a contact's website address, you can easily direct your web browser to that site.\r\n\r\n"
     "E.g. when working with contact records, just right-click on the person's name in the left hand list and select "
     "'Visit Web Site' from the menu. Your browser will then go to that site."},
    {nullptr},
    {"c_flag_hasemailaddress"},
    {"c_flag_haswebsite"},
    {"t_str_name"},
    {"t_str_addr"},
    {"t_str_tel"},
    {"t_refinter"},
    {"t_refintra"},
    {"x_fullcontactname"},
    {"x_sexandstatus"},
    {"a_brc_offspring"},
    {"c_brc_owned"},
    {"c_brc_bred"},
    {"dummy_end_marker"},
};
// Numbers run from 0 to field::Last, 88, which makes 89 entries. This catches an entry added or
// lost without a change to the enumeration, but not two entries that have changed places; compare
// those with field::Id by hand, for instance "a_str_name" at 34 and "c_str_title" at 63.
static_assert(std::size(kCatalogue) == field::Last + 1);

// In the order of the blocks in field::Id: texts from 2, dates from 7, flags from 12, currencies
// from 17, counts from 22. The place in this list is the number of the block.
constexpr const char *kUserFieldNames[] = {"User Field", "User Date", "User Flag", "User Currency", "User Count"};
// Also the distance between the first numbers of two neighbouring blocks, so each block must have
// the same size for the division below to work.
constexpr int kUserFieldsOfAType = 5;

// Takes only the numbers 2 to 26; others would index outside the five names.
CString GetUserFieldHelp(int fieldId) {
    // Counts from 0 over all the blocks. The quotient by five picks the type and the remainder the
    // place within it: field 14 gives 12, so 12 / 5 = 2 is "User Flag" and 12 % 5 + 1 = 3 makes
    // "User Flag 3", the entry "g_flag_u3". The last, 26, gives 24 and "User Count 5".
    const int number = fieldId - field::UserText1;
    CString help;
    // The arguments must match %s and %d in type and order, as Format cannot check them. The name
    // shown is the predefined one, whatever the user calls the field.
    help.Format("The use of this field is not predefined - it is for your use if you wish to define an additional "
                "field.\r\n\r\nTo give the field a name other than %s %d, select Configure|Advanced|Field Names.",
                kUserFieldNames[number / kUserFieldsOfAType], number % kUserFieldsOfAType + 1);
    return help;
}

} // namespace

// The number is not checked and must lie between 0 and field::Last. The text is a constant of the
// program, so the caller may keep the pointer and must not free it.
const char *GetFieldInternalName(int fieldId) { return kCatalogue[fieldId].name; }

// Compares whole names, so "A_STR_NAME" gives 34 but "a_str" gives 0. Names of fields no longer
// declared are still found: "__a_str_weight" gives 49, a number without an identifier in
// field::Id.
int FindFieldIdByName(std::string_view name) {
    // No entry has an empty name; this merely spares the walk.
    if (name.empty())
        return field::None;
    // Starts behind entry 0, as "invalid" would give the same 0 as a name that is not found.
    // Reserved numbers have a null name, which must be tested before the comparison.
    for (int id = field::Ignored; id <= field::Last; ++id)
        if (kCatalogue[id].name && CString(name).CompareNoCase(kCatalogue[id].name) == 0)
            return id;
    return field::None;
}

// As with the names, the number must be within the table.
CString GetFieldHelpText(int fieldId) {
    // The user fields fill every number from UserText1 up to DateCreated, 2 to 26. They have to be
    // caught here, since their table entries would yield an empty text.
    if (fieldId >= field::UserText1 && fieldId < field::DateCreated)
        return GetUserFieldHelp(fieldId);
    const char *help = kCatalogue[fieldId].help;
    return help ? ExpandTerms(help) : CString();
}
