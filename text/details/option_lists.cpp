// The two lists of options, of the dog itself and of an ancestor, made from the same tables.

#include "core/terms/terms.h"
#include "core/texts/numbers.h"
#include "core/texts/texts.h"
#include "text/details/details_options.h"

namespace {

// Not 0, which is the number of the title option.
constexpr int kAbsent = -1;

// An option that changes the print but is no field itself. Build gives it an empty field label,
// which keeps ChooseDetails from picking it.
struct CSwitchRow {
    int bit, ancestorBit, flags;
    const char *label, *description;
};
constexpr CSwitchRow kSwitches[] = {
    {option::Labels, option::Labels, 0, "Include Field Labels",
     "!Select this option to include field labels. These are normally displayed to the left of the field, e.g. "
     "'~Breeder~: John Smith'.\n\nNormally ~AppName~ automatically selects the label for each field. Use the Advanced "
     "tab to ~customise~ the labels."},
    {option::PedigreeOf, kAbsent, 0, "Include '~Pedigree~ ~Of~' Before Name",
     "!Causes the text '~Pedigree~ ~Of~' to be included before the ~animal~'s name. This style is used on most "
     "pedigree layouts."},
    {kAbsent, option::PictureAboveName, kStartsGroup, "Picture Above Name",
     "!Causes the ancestor's picture to be displayed above its name. Typically used in 'pictorial' pedigrees where "
     "photos are embedded in the ancestors table."},
};

// A field that prints one value. The row order is also the print order of fields the user has not
// arranged. A number can differ in meaning between the lists: 41 is an ancestor's OFA number, but
// breeder and owner together for the dog itself, so a style can be read only with its own list.
struct CFieldRow {
    int bit, ancestorBit, flags;
    const char *label, *fieldLabel, *what, *fieldTemplate;
};
// The variety template compares the value with "Standard" and prints nothing when they are equal.
constexpr CFieldRow kFields[] = {
    {34, 34, kStartsGroup, "~Sex~", "~Sex~", "sex", "<Sex>"},
    {35, 35, 0, "~Status~", "~Status~", "status (~entire~/~neuter~)", "<Status>"},
    {0, 0, kStartsGroup, "~AnimalTitle~", "~AnimalTitle~", "title (separate to the name)", "<Title>"},
    {3, 3, 0, "~Breed~", "~Breed~", "~breed~", "<Breed>"},
    {4, 4, 0, "~Variety~", "~Variety~", "~variety~", "[s[m<Variety>],Standard,,[m<Variety>]]"},
    {5, 5, kStartsGroup, "~DateOfBirth~", "~DOB~", "~dateofbirth~", "<DateOfBirth>"},
    {6, 6, kStartsGroup, "~RegistrationNo~", "~RegistrationNo~", "~registrationno~", "<RegNo>"},
    {46, 37, kStartsGroup, "~StudBook~ ~ShortNumber~", "~StudBook~", "~studbook~ ~shortnumber~", "<StudBook>"},
    {7, 7, 0, "~Tattoo~", "~Tattoo~", "~tattoo~", "<Tattoo>"},
    {16, 16, kStartsGroup, "~InbreedingCoefficient~", "~ShortInbreedingCoefficient~",
     "~inbreedingcoefficient~ (computed to the #generations set in the Preferences window)", "<InbreedingCoefficient>"},
    {47, 38, kStartsGroup, "~HipScore~", "~HipScore~", "~hipscore~", "<HipScore>"},
    {48, 39, 0, "~ElbowScore~", "~ElbowScore~", "~elbowscore~", "<ElbowScore>"},
    {12, 12, 0, "~DNAProfile~", "~DNAProfile~", "~DNAProfile~", "<DNAProfile>"},
    {44, 40, 0, "CERF ~Number~", "CERF ~Number~", "CERF ~number~", "<CERFNumber>"},
    {45, 41, 0, "OFA ~Number~", "OFA ~Number~", "OFA ~number~", "<OFANumber>"},
};

// What is printed beside a person's name; one of these for the breeder, one for the owner, one for both.
enum EContactPart { kAddress = 1, kPhone = 2, kNet = 4 };
// Indexes CContactRow::bits, kRoles and the texts in AddContacts, so their order must agree with
// this one.
enum ERole { kBreeder, kOwner, kBoth };
// One row for each combination of the three parts. The bare name must stay first and the full
// details last, as AddContacts takes the group flags from a row's place.
constexpr struct CContactRow {
    int bits[3]; // by role
    int parts;
    const char *label, *what;
} kContacts[] = {
    {{25, 17, 41}, 0, "", ""},
    {{26, 18, 42}, kPhone, " & ~Phone~", " + ~phone~"},
    {{27, 19, 36}, kAddress, " & ~Address~", " + ~address~"},
    {{28, 20, 37}, kNet, " & Net", " + ~email~/~website~"},
    {{29, 21, 43}, kAddress | kPhone, " & ~Address~ & ~Phone~", " + ~address~ & ~phone~"},
    {{30, 22, 38}, kAddress | kNet, " & ~Address~ & Net", " + ~address~ & ~email~/~website~"},
    {{32, 23, 39}, kPhone | kNet, " & ~Phone~ & Net", " + ~phone~ & ~email~/~website~"},
    {{33, 24, 40}, kAddress | kPhone | kNet, " - Full Details", " + ~address~, ~phone~ & ~email~/~website~"},
};
constexpr struct {
    const char *label, *what, *note;
} kRoles[] = {
    {"~Breeder~", "~breeder~", ""},
    {"~Owner~", "~owner~", ""},
    {"~Breeder~/~Owner~", "~breeder~/~owner~",
     " (output as 2 lines if they are different, or one line if the ~breeder~ is also the ~owner~)"},
};

// Numbers run on through kUserFields: the two text fields take 234 and 235, then the other four
// types take five each, up to 255. A row put in between would shift the later numbers, which
// stored forms rely on.
constexpr int kFirstUserBit = 234, kUserFieldsOfType = 5;
constexpr struct {
    const char *code, *type;
    int first;
} kUserFields[] = {
    {"User", "text", 4},       {"UserDate", "date", 1}, {"UserFlag", "flag", 1}, {"UserCurrency", "currency", 1},
    {"UserCount", "count", 1},
};

// Writes the parts with plain field names, then puts the link before them in one go: "Owner" makes
// "Phone" into "OwnerPhone". Phone, email and web each sit in an e function together with their
// line break, so an empty one leaves no blank line.
CString MakeContactTemplate(const char *link, int parts) {
    CString text = "<FullName>";
    if (parts & kAddress)
        text += "\r\n<Address>";
    if (parts & kPhone)
        text += "[e,\r\n[m~Phone~]: ,[m<Phone>]]";
    if (parts & kNet)
        text += "[e,\r\n[m~Email~]: ,[u<Email>]][e,\r\n[m~Web~]: ,[u<Website>]]";
    return ReplaceAll(parts ? "[j" + text + "]" : text, "<", CString("<") + link);
}

class COptionListBuilder {
public:
    explicit COptionListBuilder(bool isAncestor) : m_isAncestor(isAncestor) {}

    // Works once, on a temporary, as it moves the list out. A page title must be set before the
    // options of its page are added, since the first of them takes it.
    CDisplayStyleOptions Build() && {
        m_pageTitle = "General";
        for (const CSwitchRow &row : kSwitches)
            Add(m_isAncestor ? row.ancestorBit : row.bit, row.flags, row.label, row.description, {"", "!"});
        for (const CFieldRow &row : kFields)
            Add(m_isAncestor ? row.ancestorBit : row.bit, row.flags, row.label, Whose(row.what),
                {row.fieldLabel, row.fieldTemplate});

        m_pageTitle = "Br/Own";
        AddContacts(kBreeder);
        AddContacts(kOwner);
        if (!m_isAncestor)
            AddContacts(kBoth);

        m_pageTitle = "User";
        AddUserFields();
        return std::move(m_options);
    }

private:
    using CTexts = decltype(CDisplayOption::texts);

    CString Whose(const CString &what) const { return (m_isAncestor ? "the ancestor's " : "the ~animal~'s ") + what; }

    void AddContacts(ERole role) {
        const auto &[label, what, note] = kRoles[role];
        for (const CContactRow &row : kContacts) {
            // The rows of a role form one exclusive run, opened by the first and closed by the
            // last. They are told apart by address, so the loop must go by reference.
            const int flags = &row == std::begin(kContacts)     ? kStartsGroup | kFirstOfExclusive
                              : &row + 1 == std::end(kContacts) ? kLastOfExclusive
                                                                : 0;
            const CString breeder = MakeContactTemplate("Breeder", row.parts);
            const CString owner = MakeContactTemplate("Owner", row.parts);
            // In the order of EOptionText. The places left empty for a single role tell CLabels
            // and WriteRecordDetail that there is just one line. The combined role compares full
            // names only, whatever else is printed.
            const CTexts texts[] = {
                {"~Breeder~", breeder},
                {"~Owner~", owner},
                {"~Breeder~", breeder, "<BreederFullName>", "~Owner~", owner, "<OwnerFullName>"},
            };
            Add(row.bits[role], flags, CString(label) + row.label, Whose(what) + row.what + note, texts[role]);
        }
    }

    void AddUserFields() {
        int bit = kFirstUserBit;
        for (const auto &[code, type, first] : kUserFields)
            for (int number = first; number <= kUserFieldsOfType; ++number) {
                const CString field = code + FormatIntText(number), label = "<" + field + ",name>";
                const CString what = CString("user defined ") + type + " field #" + FormatIntText(number);
                // The label is itself a field, which still has to be expanded into the user's own
                // name for it. The text fields begin at 4 and so get no group flag, but the first
                // of them starts the page.
                Add(bit++, number == 1 ? kStartsGroup : 0, label, what, {label, "<" + field + ">"});
            }
    }

    void Add(int bit, int flags, const CString &label, const CString &what, CTexts texts) {
        // Leaving here keeps the page title for the next option that is really added.
        if (bit == kAbsent)
            return;
        for (EOptionText text : {kFieldLabel, kLabel2})
            texts[text] = ExpandTerms(texts[text]);
        // Only the template gets a place for the prefix, which BuildAncestorDetailsTemplate fills
        // in. A label that is a field, as with user fields, stays as it is.
        if (m_isAncestor)
            texts[kTemplate].Replace("<", "<%s");
        CString defaultLabel = texts[kFieldLabel];
        AppendWithSeparator(defaultLabel, texts[kLabel2], "/");

        CDisplayStyle mask;
        mask.SetOption(bit);
        m_options.AddOption({
            .label = ExpandTerms(label),
            .pageTitle = m_pageTitle,
            .mask = mask.m_words,
            .flags = m_pageTitle.IsEmpty() ? flags : flags | kStartsPage,
            .texts = texts,
            .hint = BuildOptionDescription(what, defaultLabel, texts[kCompareB].IsEmpty() ? texts[kTemplate] : ""),
        });
        m_pageTitle.Empty();
    }

    const bool m_isAncestor;
    CString m_pageTitle; // of the page that the next option begins
    CDisplayStyleOptions m_options;
};

CDisplayStyleOptions &GetOptions(bool isAncestor) {
    // Both lists are built on the first call, and the flag is the index: false for the dog itself.
    static CDisplayStyleOptions lists[] = {COptionListBuilder(false).Build(), COptionListBuilder(true).Build()};
    return lists[isAncestor];
}

} // namespace

const CDisplayStyleOptions &GetDetailsStyleOptions() { return GetOptions(false); }

const CDisplayStyleOptions &GetAncestorDetailsOptions() { return GetOptions(true); }

void RelabelDetailsOptions() {
    // Terms are expanded into the labels while a list is built, so changed words need new lists.
    // They are assigned in place: references to the lists stay good, but pointers to their options
    // should not be kept.
    for (bool isAncestor : {false, true})
        GetOptions(isAncestor) = COptionListBuilder(isAncestor).Build();
}

// Behind "!" stands the whole description. What is in parentheses follows the verb; brackets are those that don't.
CString BuildOptionDescription(const CString &what, const CString &defaultLabel, const CString &fieldTemplate) {
    if (what.IsEmpty() || what[0] == '!')
        return what.Mid(1);
    // "the dog's title (separate to the name)" becomes "Causes the dog's title to be included
    // (separate to the name)".
    CString subject = what.SpanExcluding("("), tail = what.Mid(subject.GetLength());
    if (!tail.IsEmpty()) {
        subject.Trim();
        tail = " " + tail;
    }
    CString text = "Causes " + subject + " to be included" + tail;
    // Done after the split at the parenthesis and before the label and template are added, whose
    // brackets must stay.
    text.Replace('[', '(');
    text.Replace(']', ')');

    text += ". If the 'Include Field Labels' option (on the General tab) is turned on, this will be displayed with a "
            "label to the left";
    if (!defaultLabel.IsEmpty())
        text += "; by default this is '" + defaultLabel + "'";
    text += ".\n\nClick the Advanced tab to alter the label or the positioning of this field.";
    // Templates that use functions are not shown, nor is the combined option's, for which Add
    // passes an empty one. The prefix place is dropped, so an ancestor's field reads like the
    // dog's own.
    if (!fieldTemplate.IsEmpty() && fieldTemplate.Find('[') < 0)
        text += "\n\nAdvanced ~Customisation~ Mode: you can achieve the same effect as this option by using the "
                "following formatting instructions:\n" +
                ReplaceAll(ReplaceAll(fieldTemplate, "%s", ""), "%%", "%");
    return ExpandTerms(text);
}
