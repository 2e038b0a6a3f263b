#include "tests/exchange/exchange_test.h"

#include "db/transaction.h"
#include "exchange/import/matching/import_pass.h"
#include "exchange/text/import/import_text_reader.h"

#include <random>
#include <span>

// Made clubs, whose lists are kept as people keep them: a title is missing, somebody has a new telephone, father and
// mother are swapped. Whichever list comes first, the database then holds what is true.

namespace {

struct CPerson {
    std::string title, forenames, surname, phone;
};

const CPerson kPeople[] = {
    {"Herr", "Hans", "de Vries", ""}, // the first two have bought a dog, and are no members
    {"Frau", "Eva", "Wei\xDF", ""},
    {"", "Hans", "M\xFCller", "0341 1"},
    {"Frau Dr.", "Eva", "de Vries", "0341 2"},
    {"Dr.", "Karl-Heinz", "von der Heide", "0341 3"},
    {"", "Anne Marie", "Wei\xDF", "0341 4"},
    {"Herr", "J\xFCrgen", "Lehmann", "0341 5"},
    {"Frau", "Ute", "von der Heide", "0341 6"},
    {"Dr.", "Hans", "Wei\xDF", "0341 7"},
    {"Frau", "Anne Marie", "M\xFCller", "0341 8"},
    {"", "Karl-Heinz", "Lehmann", "0341 9"},
    {"Frau Dr.", "Ute", "de Vries", "0341 10"},
};
const std::span kMembers = std::span(kPeople).subspan(2);

struct CPup {
    std::string name, sex, born;
    int father, mother, owner, breeder; // their places in the club and in kPeople
    bool hasParents = false;            // in a list that doesn't swap them
};

// The first four dogs have no row of their own, and only the first eight have pups.
constexpr int kFounders = 4, kParents = 8;

class CClub {
public:
    explicit CClub(unsigned seed)
        : m_random(seed), m_nameOfMember(Pick(kNameForms)), m_nameInDogs(Pick(kNameForms)), m_knowsSexes(Pick(3)) {}

    void BeginYear() {
        ++m_year;
        for (int i = int(m_dogs.size()); i < 8 + 8 * m_year; ++i) {
            const bool isFounder = i < kFounders;
            const int pairs = std::min(i, kParents) / 2; // of a bitch and a male
            // The first two rows name all founders and buyers.
            const auto pick = [&](std::size_t count) { return i < kFounders + 2 ? i % 2 : Pick(count); };
            m_dogs.push_back(
                {.name = "Dog " + std::to_string(i) + " vom Moor",
                 .sex = !isFounder && !m_knowsSexes ? "" : kSexes[i % 2], // of a founder his pups tell it
                 .born = isFounder ? "" : "0" + std::to_string(i % 9 + 1) + "/05/" + std::to_string(2000 + i),
                 .father = 2 * pick(pairs) + 1,
                 .mother = 2 * pick(pairs),
                 .owner = pick(std::size(kPeople)),
                 .breeder = Pick(std::size(kPeople))});
        }
    }

    // --- Its lists
    std::vector<CImportColumn> GetColumns(CRegister &reg) const {
        if (reg.GetId() == kContactRegister)
            return AddName({{field::Phone}}, 0, m_nameOfMember);
        const std::vector<CImportColumn> ofDog{{field::Name},
                                               CImportField(reg, field::Sex),
                                               {field::DateOfBirth},
                                               {field::Father, field::Name},
                                               {field::Mother, field::Name}};
        return AddName(AddName(ofDog, field::Owner, m_nameInDogs), field::Breeder, m_nameInDogs);
    }

    // Some stand there twice, with their number typed in two ways. In the second year some have another telephone; the
    // database keeps the one that it has.
    std::string WriteMembers() {
        std::string text;
        for (const CPerson &member : kMembers) {
            std::string phone = m_year > 1 && !Pick(4) ? "0171 5" : member.phone;
            for (int rows = Pick(5) ? 1 : 2; rows > 0; --rows, phone = "+49 " + phone.substr(1))
                text += phone + WriteName(member, m_nameOfMember) + "\n";
        }
        return text;
    }

    // In one row father and mother are swapped, if others tell who is who. In the second year a parent has another
    // birthday.
    std::string WriteDogs() {
        const std::span rows = std::span(m_dogs).subspan(kFounders);
        const CPup &swapped = rows[Pick(rows.size())], &changed = rows[Pick(kParents - kFounders)];
        const bool isClear = std::ranges::count(rows, swapped.father, &CPup::father) > 2 &&
                             std::ranges::count(rows, swapped.mother, &CPup::mother) > 2;
        std::string text;
        for (CPup &dog : rows) {
            const std::string father = m_dogs[dog.father].name, mother = m_dogs[dog.mother].name;
            const bool isSwapped = isClear && &dog == &swapped, isChanged = dog.hasParents && &dog == &changed;
            text += dog.name + "," + dog.sex + "," + (isChanged ? "1" : "0") + dog.born.substr(1) + "," +
                    (isSwapped ? mother + "," + father : father + "," + mother) +
                    WriteName(kPeople[dog.owner], m_nameInDogs) + WriteName(kPeople[dog.breeder], m_nameInDogs) + "\n";
            dog.hasParents |= !isSwapped;
        }
        return text;
    }

    // --- What is true, in the form of kPersonForm and kDogForm
    static Lines ListPeople() {
        Lines lines;
        for (const CPerson &person : kPeople)
            lines.push_back(Describe(person));
        return lines;
    }
    Lines ListDogs() const {
        Lines lines;
        for (const CPup &dog : m_dogs) {
            const std::string parents = m_dogs[dog.father].name + "," + m_dogs[dog.mother].name,
                              people = Describe(kPeople[dog.owner]) + "," + Describe(kPeople[dog.breeder]);
            const bool hasRow = !dog.born.empty();
            lines.push_back(dog.name + "," + dog.sex + "," + dog.born + "," + (dog.hasParents ? parents : ",") + "," +
                            (hasRow ? people : "  ,  "));
        }
        return lines;
    }
    static constexpr char kPersonForm[] = "<Forenames> <Surname> <Phone>",
                          kDogForm[] = "<Name>,<Sex>,<DateOfBirth>,<FatherName>,<MotherName>,"
                                       "<OwnerForenames> <OwnerSurname> <OwnerPhone>,"
                                       "<BreederForenames> <BreederSurname> <BreederPhone>";

private:
    enum { kInOnePiece, kSurnameFirst, kInTwoColumns, kInThreeColumns, kNameForms };

    static std::vector<CImportColumn> AddName(std::vector<CImportColumn> columns, int link, int form) {
        std::vector<int> parts{field::FullContactName};
        if (form == kInTwoColumns)
            parts = {field::Forenames, field::Surname};
        else if (form == kInThreeColumns)
            parts = {field::ContactTitle, field::Forenames, field::Surname};
        for (int part : parts)
            columns.push_back(link ? CImportColumn{link, part} : CImportColumn{part});
        return columns;
    }

    std::string WriteName(const CPerson &person, int form) {
        std::string title = Pick(5) ? person.title : "";
        if (!Pick(5))
            title.erase(0, title.find(' ') + 1); // "Frau Dr."
        const std::string blank = title.empty() ? "" : " ";
        switch (form) {
        case kInOnePiece:
            return "," + title + blank + person.forenames + " " + person.surname;
        case kSurnameFirst:
            return ",\"" + person.surname + ", " + title + blank + person.forenames + "\"";
        case kInTwoColumns:
            return "," + person.forenames + "," + person.surname;
        default:
            return "," + title + "," + person.forenames + "," + person.surname;
        }
    }

    static std::string Describe(const CPerson &person) {
        return person.forenames + " " + person.surname + " " + person.phone;
    }

    int Pick(std::size_t count) { return int(m_random() % count); }

    static constexpr const char *kSexes[] = {"Female", "Male"};
    std::mt19937 m_random;
    const int m_nameOfMember, m_nameInDogs; // how each list has it
    const bool m_knowsSexes;
    int m_year = 0;
    std::vector<CPup> m_dogs;
};

class ClubsTest : public CExchangeTest {
protected:
    struct CPass : CImportPass {
        using CImportPass::CImportPass;
        BOOL AskMergeChoice(const CString &, CMergeAnswer &) override { return FALSE; }
    };

    void Import(CRegister &reg, const std::vector<CImportColumn> &columns, const std::string &text) {
        SetImportLayout(reg, columns);
        CImportTextOptions options;
        options.m_path = WriteFile("in.csv", text);
        options.m_layoutName = kLayout;
        CImportTextReader reader(reg, options);
        ASSERT_EQ(reader.OpenSource(), "");
        CTransaction transaction(m_document, CTransaction::Bulk);
        CPeopleFinder people(m_contacts, options);
        CPass pass(m_document, options, TRUE, people);
        for (; reader.ReadRecord(pass) == CImportReader::Result::Record; pass.ClearRecord())
            ASSERT_TRUE(pass.ImportRecord());
        ASSERT_TRUE(pass.RunDeferredJobs());
        transaction.Commit();
    }

    // As one text, of which a failure shows the lines that differ.
    static std::string Sort(Lines lines) {
        std::ranges::sort(lines);
        std::string text;
        for (const std::string &line : lines)
            text += line + "\n";
        return text;
    }
};

TEST_F(ClubsTest, EverybodyIsFoundAgain) {
    for (unsigned seed = 0; seed < 200; ++seed) {
        const bool areMembersFirst = seed % 2;
        CClub club(seed);
        m_document.OnNewDocument();
        for (int year = 1; year <= 2; ++year) {
            club.BeginYear();
            const std::string members = club.WriteMembers(), dogs = club.WriteDogs();
            for (const char *time : {"first", "second"}) { // which changes nothing
                SCOPED_TRACE("Club " + std::to_string(seed) + ", for the " + time + " time, " +
                             (areMembersFirst ? "members first:\n" : "dogs first:\n") + members + dogs);
                if (areMembersFirst)
                    Import(m_contacts, club.GetColumns(m_contacts), members);
                Import(m_dogs, club.GetColumns(m_dogs), dogs);
                if (!areMembersFirst)
                    Import(m_contacts, club.GetColumns(m_contacts), members);
                ASSERT_EQ(Sort(List(m_contacts, CClub::kPersonForm)), Sort(CClub::ListPeople()));
                ASSERT_EQ(Sort(List(m_dogs, CClub::kDogForm)), Sort(club.ListDogs()));
            }
        }
    }
}

} // namespace
