/*
 * Checks how placeholders such as ~Animal~ are replaced by words, and which source supplies the
 * word: the standard terms, the user's own or those of a database. The terms, the spelling flag
 * and the added resources are shared by the process, so the fixture sets the standard terms before
 * each test and takes the rest back afterwards. The last test reads the resource files themselves
 * and looks up the placeholders they use.
 */
#include "core/terms/terms.h"

#include "core/program/registry_key.h"
#include "core/texts/texts.h"
#include "platform/data/resources/resources.h"
#include "platform/data/system/settings_store.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>

namespace {

class Terms : public testing::Test {
protected:
    Terms() {
        CSettingsStore::Get().SetFolder(CString(testing::TempDir() + "terms_test")); // never written
        SetProductTerms();
        SetSpellingTerms();
        RegisterStandardTerms("/opt/stirpex");
    }
    ~Terms() override {
        // Has to be reset before the next fixture is built, whose SetSpellingTerms would otherwise
        // choose American words.
        g_bAmericanEnglish = FALSE;
        RemoveAddedResources();
    }
};

TEST_F(Terms, Placeholders) {
    // The case of the name sets the case of the word: ~DateOfBirth~ gives Date of Birth,
    // ~Dateofbirth~ gives Date of birth. An unknown name stays without its tildes, and a tilde
    // that encloses no name stays as it is. A number after the comma picks a line of the term,
    // counted from 0; one past the end gives nothing, and a comma without a number leaves the text
    // alone.
    const char *kCases[][2] = {
        {"~Animal~'s ~dateofbirth~", "Dog's date of birth"},
        {"~DateOfBirth~, ~Dateofbirth~, ~dateOfBirth~", "Date of Birth, Date of birth, date of birth"},
        {"~dnaprofile~, ~dob~, ~shortnumber~, ~aanimal~", "DNA profile, DOB, no., a dog"},
        {"~Nonsense~ ~Father~~Mother~", "Nonsense FatherMother"},
        {"50~60 ~ ~Animal~ ~", "50~60 ~ Dog ~"},
        {"~Gen1Names,0~/~Gen1Names,12~/~Animal,~/~Animal", "the grandparent//~Animal,~/~Animal"},
        {"~InstDir~ ~ext~ ~CONFIG~ ~fixedanimals~", "/opt/stirpex sdg KELDO dogs"},
        {"~Country_NewZealand~, ~MaleAnimalLetter~, ~CountryList~", "New Zealand, M, CountryList"},
    };
    for (const auto &[text, expected] : kCases)
        EXPECT_EQ(ExpandTerms(text), expected);
}

TEST_F(Terms, SourcesOfATemplate) {
    CTermMap first, second;
    first["x"] = "Name\nNames";
    second["x"] = "hidden";
    second["Animal"] = "~Father~";
    EXPECT_EQ(ExpandTerms("(@,1) (@,1)", {.first = &first, .open = '(', .close = ')', .arguments = {"x", "zz"}}),
              "Names zz");
    EXPECT_EQ(ExpandTerms("(Animal) (x)", {.first = &first, .second = &second, .open = '(', .close = ')'}),
              "~Father~ Name\nNames"); // values are not expanded again
}

TEST_F(Terms, FormatsTakeNoArgumentsFromTerms) {
    SetTerm("Father", "100%s", true);
    // The percent sign that comes from the term is doubled, so that later formatting prints it;
    // those of the template itself are kept.
    EXPECT_EQ(ExpandFormatTerms("%d% ~father~"), "%d% 100%%s");

    AddResourceSource("strings_test.txt", "9999=~Father~ of %s");
    // FormatResourceV needs a va_list, which only a function with variable arguments can make.
    const auto format = [](UINT id, ...) {
        va_list arguments;
        va_start(arguments, id);
        const CString formatted = FormatResourceV(id, arguments);
        va_end(arguments);
        return formatted;
    };
    EXPECT_EQ(format(9999, "Rex"), "100%s of Rex");
    CString text;
    // Loading without formatting must not double the percent sign, as nothing would turn it back
    // into one.
    text.LoadString(9999);
    EXPECT_EQ(text, "100%s of %s");
    char buffer[8];
    // Seven characters and the terminating null fill the buffer; the rest is cut off.
    EXPECT_EQ(AfxLoadString(9999, buffer, sizeof buffer), 7);
    EXPECT_STREQ(buffer, "100%s o");
    // A missing id also empties the buffer, so no text of the previous call remains.
    EXPECT_EQ(AfxLoadString(9998, buffer, sizeof buffer), 0);
    EXPECT_STREQ(buffer, "");
}

TEST_F(Terms, AmericanWords) {
    g_bAmericanEnglish = TRUE;
    // The flag alone changes no words; the terms have to be set again after it.
    SetSpellingTerms();
    EXPECT_EQ(ExpandTerms("~Surname~, ~surname~, ~customised~"), "Last Name, last name, customized");
}

TEST_F(Terms, WordsOfUserAndDatabase) {
    SetRegistryRoot("Terms test");
    CRegistryKey key;
    ASSERT_TRUE(OpenRegistryKey(key, "Terminology"));
    key.SetString("Father", "Sire");
    RestoreUserTerms();
    CTermMap changed;
    // Only words that differ from the standard ones are collected, hence the count of 1.
    CollectChangedTerms(changed);
    EXPECT_EQ(changed.GetCount(), 1);
    EXPECT_EQ(changed["Father"], "Sire");

    CTermMap database;
    database["Mother"] = "Dam";
    database["AppDir"] = "/etc";
    database["ext"] = "exe";
    database["Colour"] = "Hue";
    // The database's words take the place of the user's: ~father~ is father again, not sire. Of
    // the four entries only Mother takes effect; those for AppDir, ext and Colour are passed over.
    // Restoring the user's terms removes Dam as well.
    ApplyDatabaseTerms(database);
    EXPECT_EQ(ExpandTerms("~fathers~ ~father~ ~mother~ ~AppDir~ ~ext~ ~Colour~"),
              "fathers father dam Stirpex for Dogs sdg Colour");
    EXPECT_EQ(RelationshipName(0, 2), "the dam");

    RestoreUserTerms();
    EXPECT_EQ(ExpandTerms("~father~ ~mother~"), "sire mother");
}

TEST_F(Terms, Relationships) {
    // Generation 0 is a parent, 1 a grandparent, and each further one adds a great, so 7 has six
    // of them; the heading for 3 shortens two to GG. Generations outside 0 to 7 give an empty
    // text.
    const struct {
        int generation, flags;
        const char *expected;
    } kCases[] = {
        {0, 1, "the father"},
        {0, 2 | kRelationHeading, "Mother"},
        {1, kRelationSeveral | kRelationHeading, "Grandparents"},
        {3, kRelationSeveral | kRelationHeading, "GG-Grandparents"},
        {2, kRelationSeveral | kRelationLowerCase, "great-grandparents"},
        {7, 1, "the great-great-great-great-great-great-grandfather"},
        {1, kRelationHeading | kRelationUpperCase, "GRANDPARENT"},
        {1, 5, ""},
        {8, 0, ""},
        {-1, 0, ""},
    };
    for (const auto &row : kCases)
        EXPECT_EQ(RelationshipName(row.generation, row.flags), row.expected);
}

TEST_F(Terms, EveryPlaceholderOfTheResourcesIsATerm) {
    // The first group is the name without its index. A name cannot begin with a digit, so a text
    // like 50~60 is not mistaken for one.
    const std::regex placeholder("~([A-Za-z_][A-Za-z0-9_]*)(,[0-9]+)?~");
    for (const auto &entry : std::filesystem::recursive_directory_iterator(SOURCE_DIR "/resources")) {
        if (entry.path().extension() != ".txt")
            continue;
        std::ifstream file(entry.path());
        int number = 0;
        for (std::string line; std::getline(file, line);) {
            ++number;
            // EXPECT rather than ASSERT, so that one run lists the unknown names with their file
            // and line.
            for (std::sregex_iterator it(line.begin(), line.end(), placeholder), end; it != end; ++it)
                EXPECT_TRUE(FindTerm((*it)[1].str())) << entry.path() << ":" << number << ": " << it->str();
        }
    }
}

} // namespace
