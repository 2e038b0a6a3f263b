/*
 * Fills the program's shared calendar names and choice words from the user's terms, with English
 * words wherever a term is of no use. Each choice word has a letter; two words make a pair, and a
 * pair with a third word makes the lists of texts and of patterns for import. Female stands before
 * Male as No stands before Yes, so a position means the same in each list.
 */
#include "app/shared_words.h"

#include "core/terms/terms.h"
#include "core/texts/texts.h"
#include "db/schema/choice_words.h"
#include "fields/plain/calendar_names.h"

#include <algorithm>

namespace {

// A list of another length leaves the English names.
void SetNames(const char *term, CStringArray &names) {
    const CStringArray english = names;
    CStringArray own;
    SplitText(ExpandTerms(CString("~") + term + "~"), own, ",", kTrimItems);
    names = own.GetSize() == english.GetSize() ? own : english;
}

using CWord = CChoiceWords::CWord;

CString GetPattern(const CWord &word) { return word.text + "," + word.letter; }

// The letter comes from a second term, such as FemaleLetter. It must be exactly one character;
// otherwise the first of the initial word is used, so that Don't Know gives D.
CWord GetWord(const char *term, const char *initial) {
    CWord word{ExpandTerms(CString("~") + term + "~"), ExpandTerms(CString("~") + term + "Letter~")};
    if (word.text.IsEmpty())
        word.text = initial;
    if (word.letter.GetLength() != 1)
        word.letter = CString(initial).Left(1);
    return word;
}

struct CWordPair {
    CWord no, yes;
};

// Equal letters could not be told apart, so both go back to the initial words: if the terms for
// Neuter and Entire both have the letter C, the pair takes N and E, whatever its texts are.
CWordPair GetPair(const char *noTerm, const char *noInitial, const char *yesTerm, const char *yesInitial) {
    CWordPair pair{GetWord(noTerm, noInitial), GetWord(yesTerm, yesInitial)};
    if (pair.no.letter == pair.yes.letter) {
        pair.no.letter = CString(noInitial).Left(1);
        pair.yes.letter = CString(yesInitial).Left(1);
    }
    return pair;
}

CStringArray WithThird(CStringArray pair, const CString &third) {
    pair.Add(third);
    return pair;
}

// The third word is always among the texts, but among the patterns only when thirdIsImported. Both
// keep the order no, yes, third, so that an index into one fits the other.
CChoiceWords::CLists MakeLists(const CWordPair &words, const CWord &third, bool thirdIsImported) {
    const CChoiceTexts pair{{words.no.text, words.yes.text}, {GetPattern(words.no), GetPattern(words.yes)}};
    const CStringArray patterns =
        thirdIsImported ? WithThird(pair.importPatterns, GetPattern(third)) : pair.importPatterns;
    return {pair, {WithThird(pair.texts, third.text), patterns}, {}, {}};
}

// Who calls them "Bitch" and "Dog" still reads files that say "Female" and "Male", unless that could be misunderstood.
CChoiceWords::CLists MakeAnimalLists(const CWordPair &animal, const CWordPair &general, const CWordPair &alsoImported,
                                     const CWord &unknown) {
    CChoiceWords::CLists lists = MakeLists(animal, unknown, true);
    lists.withEither = WithThird(lists.pair.texts, ExpandTerms("~Either~"));
    lists.withBoth = WithThird(lists.pair.texts, ExpandTerms("~Both~"));
    // With Bitch, B, Dog and D against Female, F, Male and M nothing is shared, and the first
    // pattern grows from "Bitch,B" to "Bitch,B,Female,F". Where the animal words are themselves
    // Female and Male they match at once, so that nothing is added twice.
    const CString taken[] = {animal.no.text, animal.no.letter, animal.yes.text, animal.yes.letter};
    const CString others[] = {general.no.text, general.no.letter, general.yes.text, general.yes.letter};
    if (std::ranges::find_first_of(others, taken) != std::end(others))
        return lists;
    for (CChoiceTexts *choice : {&lists.pair, &lists.withUnknown}) {
        choice->importPatterns[0] += "," + GetPattern(alsoImported.no);
        choice->importPatterns[1] += "," + GetPattern(alsoImported.yes);
    }
    return lists;
}

void SetChoiceWords(CChoiceWords &words) {
    // These go first, since the lists below take copies of unknown and dontKnow.
    words.none = GetWord("None", "None");
    words.dontKnow = GetWord("DontKnow", "Don't Know");
    words.dontCare = GetWord("DontCare", "Don't Care");
    words.unknown = GetWord("Unknown", "Unknown");
    words.undefined = GetWord("Undefined", "Undefined");

    const CWordPair one = GetPair("Female", "Female", "Male", "Male");
    const CWordPair several = GetPair("Females", "Females", "Males", "Males");
    words.falseTrue = MakeLists(GetPair("False", "False", "True", "True"), words.unknown, false);
    words.yesNo = MakeLists(GetPair("No", "No", "Yes", "Yes"), words.dontKnow, false);
    words.personSex = MakeLists(one, words.unknown, true);
    words.personSexes = MakeLists(several, words.unknown, true);
    words.animalSex = MakeAnimalLists(GetPair("FemaleAnimal", "Female", "MaleAnimal", "Male"), one, one, words.unknown);
    words.animalSexes =
        MakeAnimalLists(GetPair("FemaleAnimals", "Females", "MaleAnimals", "Males"), several, one, words.unknown);
    words.animalStatus = MakeLists(GetPair("Neuter", "Neuter", "Entire", "Entire"), words.unknown, true);

    words.sex = words.animalSex.withUnknown;
    words.status = words.animalStatus.pair;
    words.noYes = words.yesNo.pair;
}

} // namespace

void SetSharedWords() {
    SetNames("Weekdays", g_calendarNames.weekdays);
    SetNames("WeekdaysAbbrev", g_calendarNames.shortWeekdays);
    SetNames("Months", g_calendarNames.months);
    SetNames("MonthsAbbrev", g_calendarNames.shortMonths);
    SetChoiceWords(g_choiceWords);
}
