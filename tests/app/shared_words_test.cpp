/*
 * Checks how the terms a user can edit become the shared lists of weekday names, choice words and
 * countries, and what replaces terms that can't be used. The tests set terms and then call
 * SetSharedWords, which fills g_calendarNames and g_choiceWords from them; country names are asked
 * for directly. Terms and lists are global, so the fixture puts them back after each test.
 */
#include "app/shared_words.h"

#include "core/terms/terms.h"
#include "core/texts/postal_address.h"
#include "db/schema/choice_words.h"
#include "fields/plain/calendar_names.h"

#include <gtest/gtest.h>

namespace {

class SharedWordsTest : public testing::Test {
protected:
    // Later tests in the same process read these globals too, so the terms are reset as well as
    // the lists made from them.
    ~SharedWordsTest() override {
        SetTerm("Weekdays", "", false); // the English ones
        SetTerm("YesLetter", "Y", false);
        RegisterStandardTerms({});
        g_calendarNames = {};
        g_choiceWords = {};
    }
};

TEST_F(SharedWordsTest, AreTheUsersOwnUnlessTheyMakeNoSense) {
    // Only six days are given where seven are needed, so the whole list is refused and day 6 is
    // the English Saturday. The letter N for yes would clash with the one for no, so Y stays in
    // use.
    SetTerm("Weekdays", "Su,Mo,Tu,We,Th,Fr", false);
    SetTerm("YesLetter", "N", false);
    SetSharedWords();
    EXPECT_EQ(g_calendarNames.weekdays[6], "Saturday");
    EXPECT_EQ(g_choiceWords.noYes.importPatterns, (CStringArray{"No,N", "Yes,Y"}));

    SetTerm("Weekdays", "So,Mo,Di,Mi,Do,Fr,Sa", false);
    SetTerm("FemaleAnimal", "Bitch", false);
    SetTerm("FemaleAnimalLetter", "B", false);
    SetTerm("MaleAnimal", "Dog", false);
    SetTerm("MaleAnimalLetter", "D", false);
    SetSharedWords();
    // The list begins with Sunday, so index 3 is Wednesday, here "Mi".
    EXPECT_EQ(g_calendarNames.weekdays[3], "Mi");
    EXPECT_EQ(g_choiceWords.sex.texts, (CStringArray{"Bitch", "Dog", "Unknown"}));
    // Import patterns hold the user's word and letter first and the standard ones after them, so
    // data written with either can be read.
    EXPECT_EQ(g_choiceWords.sex.importPatterns, (CStringArray{"Bitch,B,Female,F", "Dog,D,Male,M", "Unknown,U"}));
}

TEST_F(SharedWordsTest, ListsBeginWithTheNoSideAndImportOnlyAnUnknownSex) {
    RegisterStandardTerms({});
    SetTerm("Unknown", "", false);
    SetTerm("FemaleAnimals", "Bitches", false);
    SetTerm("FemaleAnimalsLetter", "B", false);
    SetTerm("MaleAnimals", "Dogs", false);
    SetTerm("MaleAnimalsLetter", "D", false);
    SetSharedWords();
    const CChoiceWords &words = g_choiceWords;
    // The term for "Unknown" was emptied above, and the standard word takes its place.
    EXPECT_EQ(words.falseTrue.withUnknown.texts, (CStringArray{"False", "True", "Unknown"}));
    EXPECT_EQ(words.yesNo.withUnknown.texts, (CStringArray{"No", "Yes", "Don't Know"}));
    // "Don't Know" is offered as a choice but has no import pattern, whereas the lists of sexes
    // accept "Unknown,U" as a third one.
    EXPECT_EQ(words.yesNo.withUnknown.importPatterns, (CStringArray{"No,N", "Yes,Y"}));
    EXPECT_EQ(words.personSexes.withUnknown.importPatterns, (CStringArray{"Females,F", "Males,M", "Unknown,U"}));
    EXPECT_EQ(words.animalSexes.withBoth, (CStringArray{"Bitches", "Dogs", "Both"}));
    EXPECT_EQ(words.animalSexes.pair.importPatterns, (CStringArray{"Bitches,B,Female,F", "Dogs,D,Male,M"}));
    // The singular terms were not changed here, so the user's word equals the standard one and may
    // appear only once, unlike "Bitches,B,Female,F" above.
    EXPECT_EQ(words.animalSex.pair.importPatterns, (CStringArray{"Female,F", "Male,M"})) << "not twice";
}

TEST_F(SharedWordsTest, CountriesCanBeTheUsersOwn) {
    RegisterStandardTerms({});
    EXPECT_EQ(GetCountryNames().GetSize(), 30);
    EXPECT_EQ(GetCountryNames()[1], "New Zealand");
    // The space after the comma is not part of the second name. Emptying the term brings back the
    // 30 standard countries.
    SetTerm("CountryList", "Iceland, Norway", false);
    EXPECT_EQ(GetCountryNames(), (CStringArray{"Iceland", "Norway"}));
    SetTerm("CountryList", "", false);
    EXPECT_EQ(GetCountryNames().GetSize(), 30);
}

} // namespace
