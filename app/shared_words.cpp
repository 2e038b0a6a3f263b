#include "app/shared_words.h"

#include "core/terms.h"
#include "core/texts.h"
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

struct CWord {
    CString text, letter;
    CString GetPattern() const { return text + "," + letter; }
};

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

CWordPair GetPair(const char *noTerm, const char *noInitial, const char *yesTerm, const char *yesInitial) {
    CWordPair pair{GetWord(noTerm, noInitial), GetWord(yesTerm, yesInitial)};
    if (pair.no.letter == pair.yes.letter) {
        pair.no.letter = CString(noInitial).Left(1);
        pair.yes.letter = CString(yesInitial).Left(1);
    }
    return pair;
}

CChoiceTexts MakeChoice(const CWordPair &pair) {
    return {{pair.no.text, pair.yes.text}, {pair.no.GetPattern(), pair.yes.GetPattern()}};
}

// Who calls them "Bitch" and "Dog" still reads files that say "Female" and "Male", unless that could be misunderstood.
CChoiceTexts MakeSexChoice() {
    const CWordPair animal = GetPair("FemaleAnimal", "Female", "MaleAnimal", "Male");
    const CWordPair general = GetPair("Female", "Female", "Male", "Male");
    const CWord unknown = GetWord("Unknown", "Unknown");
    CChoiceTexts choice = MakeChoice(animal);
    const CString taken[] = {animal.no.text, animal.no.letter, animal.yes.text, animal.yes.letter};
    const CString added[] = {general.no.text, general.no.letter, general.yes.text, general.yes.letter};
    if (std::find_first_of(std::begin(added), std::end(added), std::begin(taken), std::end(taken)) == std::end(added)) {
        choice.importPatterns[0] += "," + general.no.GetPattern();
        choice.importPatterns[1] += "," + general.yes.GetPattern();
    }
    choice.texts.Add(unknown.text);
    choice.importPatterns.Add(unknown.GetPattern());
    return choice;
}

} // namespace

void SetSharedWords() {
    SetNames("Weekdays", g_calendarNames.weekdays);
    SetNames("WeekdaysAbbrev", g_calendarNames.shortWeekdays);
    SetNames("Months", g_calendarNames.months);
    SetNames("MonthsAbbrev", g_calendarNames.shortMonths);
    g_choiceWords.sex = MakeSexChoice();
    g_choiceWords.status = MakeChoice(GetPair("Neuter", "Neuter", "Entire", "Entire"));
    g_choiceWords.noYes = MakeChoice(GetPair("No", "No", "Yes", "Yes"));
}
