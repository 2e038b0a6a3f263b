// The words of the program.

#include "core/program/registry_key.h"
#include "core/terms/addresses.h"
#include "core/terms/terms.h"
#include "core/texts/texts.h"

#include <algorithm>

namespace {

// A term's name, as written between tildes in texts, and its value. In the tables of user words
// the value is the standard one, against which changes are measured.
struct CWord {
    const char *name, *value;
};

// These are registered without variants, and each casing of Config has a row of its own. The two
// addresses come from the build and may be empty, which NamesMissingAddress looks for.
constexpr CWord kProductWords[] = {
    {"AppName", "Stirpex"},
    {"FullAppName", "Stirpex for Dogs"},
    {"AppDir", "Stirpex for Dogs"},
    {"Config", "Keldo"},
    {"config", "keldo"},
    {"CONFIG", "KELDO"},
    {"ext", "sdg"},
    {"AppWebSite", PROGRAM_WEB_SITE},
    {"AppEmail", PROGRAM_EMAIL},
};

// The name doubles as the British spelling, so it must itself be readable text: SetSpellingTerms
// shows it unchanged when American English is off.
constexpr CWord kAmericanWords[] = {
    {"Colour", "Color"},
    {"Colours", "Colors"},
    {"Colouring", "Coloring"},
    {"Coloured", "Colored"},
    {"Favourite", "Favorite"},
    {"Favour", "Favor"},
    {"Optimise", "Optimize"},
    {"Optimised", "Optimized"},
    {"Optimisation", "Optimization"},
    {"Organise", "Organize"},
    {"Organised", "Organized"},
    {"Organising", "Organizing"},
    {"Organisations", "Organizations"},
    {"Organisation", "Organization"},
    {"Initialise", "Initialize"},
    {"Initialises", "Initializes"},
    {"Initialised", "Initialized"},
    {"Initialising", "Initializing"},
    {"Customise", "Customize"},
    {"Customisable", "Customizable"},
    {"Customised", "Customized"},
    {"Customising", "Customizing"},
    {"Advertise", "Advertize"},
    {"Advertised", "Advertized"},
    {"Customisations", "Customizations"},
    {"Customisation", "Customization"},
    {"Recognise", "Recognize"},
    {"Recognises", "Recognizes"},
    {"Recognised", "Recognized"},
    {"Recognising", "Recognizing"},
    {"Grey", "Gray"},
    {"Greyed", "Grayed"},
    {"Greying", "Graying"},
    {"Surname", "Last Name"},
    {"Surnames", "Last Names"},
    {"Forename", "First Name"},
    {"Forenames", "First Names"},
    {"Categorise", "Categorize"},
    {"Categorises", "Categorizes"},
    {"Categorised", "Categorized"},
    {"Categorising", "Categorizing"},
    {"Cheque", "Check"},
    {"Cheques", "Checks"},
    {"Catalogue", "Catalog"},
    {"Catalogues", "Catalogs"},
    {"Realise", "Realize"},
    {"Realised", "Realized"},
};

// --- What the user may change

constexpr char kTerminologyKey[] = "Terminology";

// The name is also the value name below the "Terminology" key and the key in a CTermMap, so
// renaming a row cuts it off from words already stored. It need not resemble the word shown:
// "Cattery" stands for "Kennel". Rows with equal values, such as AnimalTitle and ContactTitle, can
// still be changed separately.
constexpr CWord kWordsWithVariants[] = {
    // Species and relations
    {"Animal", "Dog"},
    {"Animals", "Dogs"},
    {"Aanimal", "A Dog"},
    {"Child", "Puppy"},
    {"Children", "Puppies"},
    {"Litter", "Litter"},
    {"Offspring", "Offspring"},
    {"Father", "Father"},
    {"Fathers", "Fathers"},
    {"Mother", "Mother"},
    {"Mothers", "Mothers"},
    {"Breed", "Breed"},
    {"Variety", "Variety"},
    {"Breeder", "Breeder"},
    {"Owner", "Owner"},
    {"Cattery", "Kennel"},

    // Labels and headings
    {"Address", "Address"},
    {"AnimalTitle", "Title"},
    {"Attributes", "Attributes"},
    {"Born", "Born"},
    {"Bred", "Bred"},
    {"BredBy", "Bred By"},
    {"ContactTitle", "Title"},
    {"ContactTitles", "Titles"},
    {"Country", "Country"},
    {"Created", "Created"},
    {"Date", "Date"},
    {"DateOfBirth", "Date of Birth"},
    {"DNAProfile", "DNA Profile"},
    {"DOB", "DOB"},
    {"ElbowScore", "Elbow Score"},
    {"Email", "Email"},
    {"Fax", "Fax"},
    {"Filename", "File Name"},
    {"Found", "Found"},
    {"FullName", "Full Name"},
    {"GenderAsAnAncestor", "Role as an Ancestor"},
    {"HipScore", "Hip Score"},
    {"History", "History"},
    {"InbreedingCoefficient", "Inbreeding Coefficient"},
    {"Initials", "Initials"},
    {"LastUpdated", "Last Updated"},
    {"Mobile", "Mobile"},
    {"Name", "Name"},
    {"Notes", "Notes"},
    {"Number", "Number"},
    {"Owned", "Owned"},
    {"OwnedBy", "Owned By"},
    {"Pedigree", "Pedigree"},
    {"Phone", "Phone"},
    {"Picture", "Picture"},
    {"Record", "Record"},
    {"RegistrationNo", "Registration No."},
    {"Sex", "Sex"},
    {"ShortInbreedingCoefficient", "Inbreeding"},
    {"ShortNumber", "No."},
    {"ShortRegistrationNo", "Reg. No."},
    {"ShowMissingAncestorsAs", "Show Missing Ancestors As"},
    {"Signed", "Signed"},
    {"SortedBy", "Sorted By"},
    {"Source", "Source"},
    {"Status", "Status"},
    {"StudBook", "Stud Book"},
    {"Tattoo", "Tattoo"},
    {"Time", "Time"},
    {"TitledName", "Titled Name"},
    {"Updated", "Updated"},
    {"UserDefined", "User Defined"},
    {"Web", "Web"},
    {"WebSite", "Web Site"},

    // Choices; further down stand their letters
    {"MaleAnimal", "Male"},
    {"FemaleAnimal", "Female"},
    {"MaleAnimals", "Males"},
    {"FemaleAnimals", "Females"},
    {"Entire", "Entire"},
    {"Neuter", "Neuter"},
    {"Male", "Male"},
    {"Female", "Female"},
    {"Males", "Males"},
    {"Females", "Females"},
    {"Yes", "Yes"},
    {"No", "No"},
    {"True", "True"},
    {"False", "False"},
    {"None", "None"},
    {"DontKnow", "Don't Know"},
    {"DontCare", "Don't Care"},
    {"Unknown", "Unknown"},
    {"Undefined", "Undefined"},
    {"Either", "Either"},
    {"Both", "Both"},
};

// The user may change these too, but they are registered without variants. The letters are not
// unique: Neuter, No and None share "N". Weekdays and months are single terms holding a
// comma-separated list, so a replacement has to keep the number and order of the items.
constexpr CWord kPlainWords[] = {
    {"Of", "of"},
    {"PedigreeCertification", "I certify that this pedigree is correct to the best of my knowledge and belief"},

    {"MaleAnimalLetter", "M"},
    {"FemaleAnimalLetter", "F"},
    {"MaleAnimalsLetter", "M"},
    {"FemaleAnimalsLetter", "F"},
    {"EntireLetter", "E"},
    {"NeuterLetter", "N"},
    {"MaleLetter", "M"},
    {"FemaleLetter", "F"},
    {"MalesLetter", "M"},
    {"FemalesLetter", "F"},
    {"YesLetter", "Y"},
    {"NoLetter", "N"},
    {"TrueLetter", "T"},
    {"FalseLetter", "F"},
    {"NoneLetter", "N"},
    {"DontKnowLetter", "D"},
    {"DontCareLetter", "D"},
    {"UnknownLetter", "U"},
    {"UndefinedLetter", "U"},

    {"Weekdays", "Sunday,Monday,Tuesday,Wednesday,Thursday,Friday,Saturday"},
    {"WeekdaysAbbrev", "Sun,Mon,Tue,Wed,Thu,Fri,Sat"},
    {"Months", "January,February,March,April,May,June,July,August,September,October,November,December"},
    {"MonthsAbbrev", "Jan,Feb,Mar,Apr,May,Jun,Jul,Aug,Sep,Oct,Nov,Dec"},

    {"Country_Australia", "Australia"},
    {"Country_Austria", "Austria"},
    {"Country_Belgium", "Belgium"},
    {"Country_Canada", "Canada"},
    {"Country_CzechRepublic", "Czech Republic"},
    {"Country_Denmark", "Denmark"},
    {"Country_Finland", "Finland"},
    {"Country_France", "France"},
    {"Country_Germany", "Germany"},
    {"Country_Greece", "Greece"},
    {"Country_Hungary", "Hungary"},
    {"Country_Ireland", "Ireland"},
    {"Country_Israel", "Israel"},
    {"Country_Italy", "Italy"},
    {"Country_Japan", "Japan"},
    {"Country_Luxembourg", "Luxembourg"},
    {"Country_Malta", "Malta"},
    {"Country_Mexico", "Mexico"},
    {"Country_Netherlands", "Netherlands"},
    {"Country_NewZealand", "New Zealand"},
    {"Country_Norway", "Norway"},
    {"Country_Poland", "Poland"},
    {"Country_Portugal", "Portugal"},
    {"Country_Romania", "Romania"},
    {"Country_Russia", "Russia"},
    {"Country_SouthAfrica", "South Africa"},
    {"Country_Spain", "Spain"},
    {"Country_Sweden", "Sweden"},
    {"Country_Switzerland", "Switzerland"},
    {"Country_Turkey", "Turkey"},
    {"Country_UnitedKingdom", "United Kingdom"},
    {"Country_UnitedStates", "United States"},
};

// Collecting, applying, listing and restoring all walk the words through here, so they agree on
// the rows and their order. The flag passed to visit tells whether SetTerm is to register variants
// as well.
template <class Visitor> void ForEachUserWord(Visitor visit) {
    for (const CWord &word : kWordsWithVariants)
        visit(word, true);
    for (const CWord &word : kPlainWords)
        visit(word, false);
}

// --- Relations

constexpr int kGenerations = 8;
// RelationshipName multiplies the kind by this to find its block of lines, so it must match the
// number of lines that AppendForms writes.
constexpr int kFormsOfKind = 4; // in a sentence, as a heading; one, several

// A count of zero gives an empty text, which RelationshipForms relies on for plain grandparents.
std::string Repeat(std::string_view text, int count) {
    std::string repeated;
    for (int i = 0; i < count; ++i)
        repeated += text;
    return repeated;
}

// From "grandfather" and "Grandfather" come the lines "the grandfather", "Grandfather",
// "grandfathers" and "Grandfathers". RelationshipName counts on this order: a heading is one line
// further on, the plural two. Only the singular in a sentence has an article.
void AppendForms(std::string &lines, const std::string &sentence, const std::string &heading) {
    lines += "the " + sentence + '\n' + heading + '\n' + sentence + "s\n" + heading + "s\n";
}

// Gives twelve lines, four each for parent, father and mother in that order. Generation 0 is the
// parents themselves, whose lines hold terms between tildes and so follow the user's words for
// father and mother; the later generations are spelled out and do not.
std::string RelationshipForms(int generation) {
    if (generation == 0)
        return "the parent\nParent\nparents\nParents\n"
               "the ~father~\n~Father~\n~fathers~\n~Fathers~\n"
               "the ~mother~\n~Mother~\n~mothers~\n~Mothers~";
    // Great-Grandparent, GG-Grandparent, GGG-Grandparent
    const std::string greats = Repeat("great-", generation - 1);
    // Headings are shortened from generation 3 on. Generation 4 has three greats, so the sentence
    // form is "great-great-great-grandfather" but the heading is "GGG-Grandfather".
    const std::string heading = generation == 2 ? "Great-" : generation > 2 ? Repeat("G", generation - 1) + '-' : "";
    std::string lines;
    for (const char *parent : {"parent", "father", "mother"})
        AppendForms(lines, greats + "grand" + parent, heading + "Grand" + parent);
    return lines;
}

// Registering and looking up both build the name here, from "Gen0Names" to "Gen7Names", so they
// can't drift apart.
CString RelationshipTermName(int generation) {
    CString name;
    name.Format("Gen%dNames", generation);
    return name;
}

} // namespace

// --- Start-up

void SetProductTerms() {
    for (const CWord &word : kProductWords)
        SetTerm(word.name, word.value, false);
    // These are in neither table of user words, so they keep saying "Dog" when the user changes
    // "Animal".
    SetTerm("FixedAnimal", "Dog", true);
    SetTerm("FixedAnimals", "Dogs", true);
    // Gives the string code a way to expand terms in place through a callback.
    g_stringHost.expandTerms = [](CString &text) { text = ExpandTerms(text); };
}

void SetSpellingTerms() {
    // Every word is set in either case, so a second call after the preference has changed switches
    // the spelling back as well. The stored choice counts only if the preferences were loaded
    // before.
    for (const CWord &word : kAmericanWords)
        SetTerm(word.name, g_bAmericanEnglish ? word.value : word.name, true);
}

void RegisterStandardTerms(const CString &applicationFolder) {
    SetTerm("InstDir", applicationFolder, false);
    // The lines are registered with their tildes. RelationshipName expands them at each call, so a
    // later change of "Father" shows without registering again.
    for (int generation = 0; generation < kGenerations; ++generation)
        SetTerm(RelationshipTermName(generation), RelationshipForms(generation), false);
    // This also gives the user words their standard values when nothing is stored. It reads below
    // the registry root, which must be set by then.
    RestoreUserTerms();
}

bool NamesMissingAddress(std::string_view text) {
    // Both must hold: the text contains the marked name, tildes included, and that term expands to
    // nothing. A text that names no address is fine even in a build without one.
    const auto isMissing = [text](const std::string &name) {
        return text.find('~' + name + '~') != text.npos && ExpandTerms('~' + name + '~').IsEmpty();
    };
    return isMissing("AppWebSite") || isMissing("AppEmail");
}

// --- The user's words

void CollectChangedTerms(CTermMap &terms) {
    terms.RemoveAll();
    ForEachUserWord([&terms](const CWord &word, bool) {
        // A word that was never set counts as unchanged. Leaving out the standard words is enough,
        // because ApplyDatabaseTerms fills them in again.
        const std::string *value = FindTerm(word.name);
        if (value && *value != word.value)
            terms.SetAt(word.name, CString(*value));
    });
}

void ApplyDatabaseTerms(const CTermMap &terms) {
    // Words absent from the map are set to the standard instead of being skipped; otherwise those
    // of the database applied before would linger. An empty map thus resets all of them. The
    // settings store is not touched.
    ForEachUserWord([&terms](const CWord &word, bool withVariants) {
        const CString *value = terms.Find(word.name);
        SetTerm(word.name, value ? value->View() : word.value, withVariants);
    });
}

std::vector<CUserTerm> ListUserTerms() {
    std::vector<CUserTerm> terms;
    ForEachUserWord([&terms](const CWord &word, bool) {
        // Each row gets an entry, with the standard word standing in where no term is set.
        const std::string *value = FindTerm(word.name);
        terms.push_back({word.name, word.value, value ? CString(*value) : CString(word.value)});
    });
    return terms;
}

BOOL StoreUserTerms() {
    CRegistryKey key;
    // If the key can't be opened the loop still runs, but its calls answer FALSE and the result
    // stays FALSE.
    BOOL isStored = OpenRegistryKey(key, kTerminologyKey);
    // A word that is back at its standard is deleted, or RestoreUserTerms would bring the old one
    // back. The result of deleting is not counted, as there may have been no value to delete.
    for (const CUserTerm &term : ListUserTerms())
        if (term.word == term.standard)
            key.DeleteValue(term.name);
        else
            isStored = key.SetString(term.name, term.word) && isStored;
    return isStored;
}

void RestoreUserTerms() {
    CRegistryKey changed;
    // Only opened, so that merely starting the program does not create an empty key.
    OpenRegistryKey(changed, kTerminologyKey, TRUE);
    ForEachUserWord([&changed](const CWord &word, bool withVariants) {
        // The standard word goes in first because QueryString leaves it alone when no value is
        // stored or the key is closed.
        CString value = word.value;
        changed.QueryString(word.name, value);
        SetTerm(word.name, value, withVariants);
    });
}

CString RelationshipName(int generation, int flags) {
    constexpr int kHighestKind = 5;
    // Generations from 8 on have no lines registered here; without lines the name comes out empty.
    const std::string *lines = FindTerm(RelationshipTermName(generation));
    CStringArray forms;
    // Empty items are kept because the lines are found by position, and dropping one would shift
    // those after it.
    if (lines)
        SplitText(*lines, forms, "\n", kKeepEmptyItems);
    // Kind 1 as a plural heading gives 1 * 4 + 2 + 1 = 7, which in generation 0 is the line
    // "~Fathers~". The size check below turns a form past the last line into an empty name.
    const int form = std::min(flags & kRelationKindMask, kHighestKind) * kFormsOfKind +
                     (flags & kRelationSeveral ? 2 : 0) + (flags & kRelationHeading ? 1 : 0);
    CString name = form < forms.GetSize() ? ExpandTerms(forms[form]) : CString();
    // The case changes only after expansion, since doing it earlier would alter the term names
    // between the tildes. With both flags set, lower case wins because it comes last.
    if (flags & kRelationUpperCase)
        name.MakeUpper();
    if (flags & kRelationLowerCase)
        name.MakeLower();
    return name;
}
