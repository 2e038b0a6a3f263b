/*
 * Builds the terms from which a new database's sample records are made, and adds those records to
 * each register. The tables of people and animals are fixed; the user's country picks the table of
 * people and the form of telephone numbers, and today's date sets the recent years. CTermBuilder
 * gathers everything in one map by name. CreateSampleData completes that map before it opens its
 * transaction, then hands the same map to each register's prototype in turn and commits once at
 * the end.
 */
#include "app/sample_data.h"

#include "app/main_doc.h"
#include "db/transaction.h"
#include "fields/plain/regional_defaults.h"

#include <span>

namespace {

constexpr int kBuckets = 1009;

// The key begins the names of the person's terms, as in Vet1Phone. Mailbox and domain are joined
// in AddPerson, which also adds .example, so the domain stands here without an ending.
struct CSamplePerson {
    const char *key;
    const char *name; // title ^ forenames ^ surname; an organisation has only the last
    const char *address, *phone, *mailbox, *domain;
    const char *country = nullptr; // of foreigners
};

// Telephone numbers are from ranges that are given to nobody, and names below .example belong to nobody.
constexpr CSamplePerson kBritishPeople[] = {
    {"DomesticBreeder1", "Mrs^Margaret^Ashworth", "Larkrise Farm, Mill Lane, Hawksbridge, Derbyshire", "01632 960112",
     "margaret", "windermoor"},
    {"DomesticBreeder2", "Mr^Thomas^Penhale", "3 Harbour View, Trewarren, Cornwall", "01632 960147", "tom", "penhale"},
    {"DomesticBreeder3", "Mrs^Ruth^Callander", "Glen Cottage, Strathcairn, Perthshire", "0131 496 0173", "ruth",
     "callander-kennels"},
    {"DomesticBreeder4", "Mr & Mrs^Alan^Whitlock", "The Old Forge, Nether Barton, Dorset", "01632 960185", "whitlock",
     "netherbarton"},
    {"DomesticBreeder5", "Miss^Carys^Pritchard", "Ty Gwyn, Llanfedw, Gwynedd", "029 2018 0162", "carys", "tygwyn-dogs"},
    {"ForeignBreeder1", "Mr^Declan^Moriarty", "Ballycarn House, Kilbrack, Co. Kerry", "+353 20 913 0144", "declan",
     "ballycarn", "Ireland"},
    {"ForeignBreeder2", "Mrs^Claire^Delorme", "12 chemin des Tilleuls, Saint-Aubry", "+33 1 99 00 41 27", "claire",
     "delorme-elevage", "France"},
    {"Vet1", "^^Hawksbridge Veterinary Centre", "18 Market Street, Hawksbridge, Derbyshire", "0114 496 0121",
     "reception", "hawksbridge-vets"},
    {"Vet2", "Dr^Helen^Osgood", "The Surgery, 7 Church Road, Nether Barton, Dorset", "01632 960129", "helen",
     "osgood-vets"},
    {"StudOwner1", "Mr^George^Fairbrother", "Copse End, Little Marling, Kent", "01632 960138", "george", "copse-end"},
    {"Judge1", "Mrs^Patricia^Lyle", "44 Park Crescent, Wexcombe, Surrey", "020 7946 0158", "pat", "lyle-judging"},
    {"Club1", "^^Peak District !Animal! Club", "The Pavilion, Hawksbridge, Derbyshire", "0114 496 0166", "secretary",
     "peak-club"},
    {"Club2", "^^West Country !Breed! Society", "PO Box 12, Trewarren, Cornwall", "01632 960174", "office",
     "westcountry-society"},
    {"Club3", "^^Northern Working !Animals! Association", "2 Station Yard, Ellerthwaite, Cumbria", "0191 498 0151",
     "info", "northern-working"},
    {"ShowManager1", "Mr^Peter^Hallam", "29 Orchard Rise, Hawksbridge, Derbyshire", "0114 496 0183", "peter",
     "hallam-shows"},
    {"ShowManager2", "Ms^Joanna^Finch", "Flat 5, Regent House, Wexcombe, Surrey", "020 7946 0191", "joanna",
     "wexcombe-show"},
    {"Supplier1", "^^Barkham Pet Supplies", "Unit 9, Canal Trading Estate, Ellerthwaite, Cumbria", "0191 498 0119",
     "orders", "barkham-supplies"},
};

// Has the same keys as the British table, so that the terms exist whichever one is chosen. It must
// also have as many rows, since AddPeople picks between two spans whose types carry the length.
constexpr CSamplePerson kAmericanPeople[] = {
    {"DomesticBreeder1", "Mrs^Margaret^Ashworth", "2140 Mill Creek Road, Hawks Ridge, VT 05099", "(802) 555-0112",
     "margaret", "windermoor"},
    {"DomesticBreeder2", "Mr^Thomas^Pendleton", "37 Harbor Street, Port Warren, ME 04999", "(207) 555-0147", "tom",
     "pendleton"},
    {"DomesticBreeder3", "Mrs^Ruth^Callander", "880 Glen Valley Drive, Cairn Falls, OR 97099", "(503) 555-0173", "ruth",
     "callander-kennels"},
    {"DomesticBreeder4", "Mr & Mrs^Alan^Whitlock", "15 Old Forge Lane, Barton Springs, TN 37099", "(615) 555-0185",
     "whitlock", "bartonsprings"},
    {"DomesticBreeder5", "Miss^Carrie^Prichard", "604 Whitehouse Avenue, Lanford, WI 53099", "(608) 555-0162", "carrie",
     "whitehouse-dogs"},
    {"ForeignBreeder1", "Mr^Declan^Moriarty", "19 Lakeshore Road, Kilbrack, Ontario", "+1 613 555 0144", "declan",
     "lakeshore-kennels", "Canada"},
    {"ForeignBreeder2", "Mrs^Claire^Dunmore", "Copse End, Little Marling, Kent", "+44 1632 960127", "claire",
     "copse-end", "United Kingdom"},
    {"Vet1", "^^Hawks Ridge Animal Hospital", "18 Market Street, Hawks Ridge, VT 05099", "(802) 555-0121", "frontdesk",
     "hawksridge-vets"},
    {"Vet2", "Dr^Helen^Osgood", "700 Church Street, Barton Springs, TN 37099", "(615) 555-0129", "helen",
     "osgood-vets"},
    {"StudOwner1", "Mr^George^Fairbrother", "4410 Woodland Way, Marling, KY 40099", "(502) 555-0138", "george",
     "fairbrother"},
    {"Judge1", "Mrs^Patricia^Lyle", "44 Park Crescent, Wexford Heights, NJ 07099", "(201) 555-0158", "pat",
     "lyle-judging"},
    {"Club1", "^^Green Mountain !Animal! Club", "PO Box 310, Hawks Ridge, VT 05099", "(802) 555-0166", "secretary",
     "greenmountain-club"},
    {"Club2", "^^Atlantic Coast !Breed! Society", "PO Box 12, Port Warren, ME 04999", "(207) 555-0174", "office",
     "atlantic-society"},
    {"Club3", "^^Great Lakes Working !Animals! Association", "2 Depot Street, Lanford, WI 53099", "(608) 555-0151",
     "info", "greatlakes-working"},
    {"ShowManager1", "Mr^Peter^Hallam", "29 Orchard Drive, Hawks Ridge, VT 05099", "(802) 555-0183", "peter",
     "hallam-shows"},
    {"ShowManager2", "Ms^Joanna^Finch", "505 Regent Plaza, Wexford Heights, NJ 07099", "(201) 555-0191", "joanna",
     "wexford-show"},
    {"Supplier1", "^^Barkham Pet Supplies", "9000 Canal Parkway, Cairn Falls, OR 97099", "(503) 555-0119", "orders",
     "barkham-supplies"},
};

constexpr const char *kMyPrefix = "Windermoor", *kOtherPrefix = "Callander";
constexpr const char *kPicture = "Samples/Windermoor Bramble.jpg";

// Animals are numbered from 1 to 30. The array of births has an unused element 0 for that reason,
// while kSampleAnimals is read at number - 1.
constexpr int kAnimals = 30;
// One family, and so one breed. Of two liver spotted parents no pup is black.
constexpr const char *kBreed = "Dalmatian", *kBlack = "Black Spotted", *kLiver = "Liver Spotted";
struct CSampleAnimal {
    const char *name; // of at most 28 letters: so wide is the column
    const char *variety;
};
constexpr CSampleAnimal kSampleAnimals[kAnimals] = {
    {"Windermoor Honeysuckle", kLiver}, {"Windermoor Chestnut", kBlack}, {"Hartsease Lad", kLiver},
    {"Old Corporal", kLiver},           {"Windermoor Kestrel", kBlack},  {"Windermoor Barnaby", kBlack},
    {"Thornbury Drummer", kLiver},      {"Autumn Clover", kBlack},       {"Windermoor Rufus", kBlack},
    {"Primrose Hill", kBlack},          {"Windermoor Bramble", kBlack},  {"Windermoor Heather", kLiver},
    {"Lady Penelope", kLiver},          {"Sergeant Pepper Pot", kLiver}, {"Windermoor Falcon", kLiver},
    {"Misty Morning", kBlack},          {"Windermoor Bluebell", kBlack}, {"Dancing Water", kBlack},
    {"Captain Starlight", kBlack},      {"Windermoor Willow", kBlack},   {"Windermoor Rowan", kBlack},
    {"Soleil de Saint-Aubry", kBlack},  {"Windermoor Skylark", kBlack},  {"Windermoor Juniper", kBlack},
    {"Black Admiral", kBlack},          {"Windermoor Bosun", kBlack},    {"Silver Birch", kBlack},
    {"Windermoor Tinker", kLiver},      {"Windermoor Marigold", kBlack}, {"Windermoor Rosheen", kLiver},
};

// Numbers of animals, not indexes into kSampleAnimals: 11 is Windermoor Bramble.
constexpr int kChampions[] = {5, 8, 11, 13};

// A child that is born already, and the parent whose birth follows from it.
constexpr struct {
    // The order matters: a row counts only when the child has its date by then. Rows come again
    // where a later one moves an animal. 23 is first dated from its child 5, then from its child
    // 2, which puts it 45 days earlier; so the rows for its parents 25 and 18 follow a second
    // time. In the end each parent is at least 1000 days older than each of its children here.
    int child, parent;
} kBirths[] = {{11, 6}, {6, 5},   {5, 15},  {15, 22}, {15, 13}, {5, 23}, {23, 25}, {23, 18}, {6, 30},  {30, 9},
               {9, 4},  {9, 27},  {30, 12}, {12, 14}, {12, 27}, {11, 1}, {1, 2},   {2, 28},  {28, 7},  {28, 10},
               {2, 23}, {23, 25}, {23, 18}, {1, 30},  {30, 9},  {9, 4},  {9, 27},  {30, 12}, {12, 14}, {12, 27}};
constexpr int kLeastAgeOfParents = 1000; // days; each step adds one

class CTermBuilder {
public:
    // Other terms stand between exclamation marks; those between tildes are for the records.
    void Set(const CString &name, const CString &value) {
        m_terms.SetAt(name, ExpandTerms(value, {.open = '!', .close = '!'}));
    }
    // Animal 11 with the part "picture" gives the name animal11picture.
    void SetOfAnimal(int number, const char *part, const CString &value) {
        CString name;
        name.Format("animal%d%s", number, part);
        Set(name, value);
    }
    CTermMap m_terms{kBuckets};
};

[[gnu::format(printf, 1, 2)]] CString Numbered(const char *format, ...) {
    CString text;
    va_list number;
    va_start(number, format);
    text.FormatV(format, number);
    va_end(number);
    return text;
}

// Sets the person's terms under its key. Seen from abroad, a British number loses its leading 0
// and gains the country code: 01632 960112 becomes +44 1632 960112. Numbers that begin with a plus
// sign or a bracket stay as they are.
void AddPerson(CTermBuilder &terms, const CSamplePerson &person, bool phoneFromAbroad) {
    const CString key = person.key;
    CString phone = person.phone;
    if (phoneFromAbroad && phone[0] == '0')
        phone = "+44 " + phone.Mid(1);
    terms.Set(key + "Name", person.name);
    terms.Set(key + "Address", person.address);
    terms.Set(key + "Phone", phone);
    terms.Set(key + "Email", CString(person.mailbox) + "@" + person.domain + ".example");
    terms.Set(key + "WebSite", CString("http://www.") + person.domain + ".example");
    if (person.country)
        terms.Set(key + "Country", person.country);
}

// Three cases: a British user gets the British table with national numbers, another European the
// same table with +44, and everyone else the American table, where the flag changes nothing since
// no number there begins with 0.
void AddPeople(CTermBuilder &terms) {
    const bool isBritish = IsCountryUK(), isEuropean = isBritish || IsCountryEuropean();
    terms.Set("DomesticCountry", isEuropean ? "United Kingdom" : "United States");
    for (const CSamplePerson &person : isEuropean ? std::span(kBritishPeople) : std::span(kAmericanPeople))
        AddPerson(terms, person, !isBritish);
}

// Works back from animal 11, born on 19 November 1981. The first row makes its parent 6 1000 days
// older, so born on 23 February 1979; the second puts 5 another 1001 days back, on 28 May 1976.
// Element 0 and animals in no row, such as 3, keep an empty date.
std::array<CDate, kAnimals + 1> BirthDates() {
    std::array<CDate, kAnimals + 1> births;
    births[11] = CDate(1981, 11, 19);
    int age = kLeastAgeOfParents;
    for (const auto &[child, parent] : kBirths) {
        // Nothing can be reckoned from an empty date, so such a row would be passed over.
        if (!births[child].IsEmpty()) {
            births[parent] = births[child];
            births[parent].AddDays(-age);
        }
        // Growing by a day per row, from 1000 to 1029, keeps the two parents of one animal from
        // being born on the same day: 22 and 13, both reckoned from 15, lie a day apart.
        ++age;
    }
    return births;
}

// Gives each animal the same seven terms, with an empty value where there is nothing to say, so
// that every one of these names is present in the map.
void AddAnimals(CTermBuilder &terms) {
    const std::array<CDate, kAnimals + 1> births = BirthDates();
    for (int number = 1; number <= kAnimals; ++number) {
        const CSampleAnimal &animal = kSampleAnimals[number - 1];
        const CDate &birth = births[number];
        terms.SetOfAnimal(number, "name", animal.name);
        terms.SetOfAnimal(number, "breed", kBreed);
        terms.SetOfAnimal(number, "variety", animal.variety);
        terms.SetOfAnimal(number, "tattoo", {});
        terms.SetOfAnimal(number, "dob", birth.IsEmpty() ? CString() : birth.Format("dd/mm/yyyy"));
        // Only animals with a date of birth get a number: 11 has XY 000011, while 3 is left
        // without.
        terms.SetOfAnimal(number, "regno", birth.IsEmpty() ? CString() : Numbered("XY %06d", number));
        terms.SetOfAnimal(number, "title", {});
    }
    // Comes after the loop above, which gives each animal an empty title and would wipe these out.
    for (int number : kChampions)
        terms.SetOfAnimal(number, "title", "CH");
    terms.SetOfAnimal(11, "picture", kPicture);
}

} // namespace

CTermMap BuildSampleTerms() {
    CTermBuilder terms;
    const int thisYear = CDate::Today().m_year;
    // In 2020, Y1 would be 2019 and Y4 2016, so the sample years move along with the calendar.
    for (int back = 1; back <= 4; ++back)
        terms.Set(Numbered("Y%d", back), Numbered("%04d", thisYear - back));
    AddPeople(terms);
    // The first pair is spelled out because the list takes its type from it; the bare braces after
    // it could not be deduced alone.
    for (const auto &[name, value] : {std::pair("animal", "dog"),
                                      {"Animal", "Dog"},
                                      {"child", "puppy"},
                                      {"Child", "Puppy"},
                                      {"children", "puppies"},
                                      {"Children", "Puppies"},
                                      {"myprefix", kMyPrefix},
                                      {"blankprefix", ""},
                                      {"DomesticBreeder3Prefix", kOtherPrefix}})
        terms.Set(name, value);
    AddAnimals(terms);
    return terms.m_terms;
}

void CMainDoc::CreateSampleData() {
    const CTermMap terms = BuildSampleTerms();
    CTransaction transaction(*this, CTransaction::Bulk);
    for (int i = 0; i < GetRegisterCount(); ++i)
        GetRegister(i).GetPrototype().AddSampleRecords(terms);
    transaction.Commit();
}
