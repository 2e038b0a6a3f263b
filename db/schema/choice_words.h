#pragma once

#include "platform/data/base/collections.h"

// What the two states of a field are called, FALSE first, and what an import takes for them. A third entry stands for
// no value.
struct CChoiceTexts {
    CStringArray texts;
    CStringArray importPatterns; // "Female,F"
};

// Start-up fills these with the user's own words, before the record kinds are defined.
struct CChoiceWords {
    CChoiceTexts sex{{"Female", "Male", "Unknown"}, {"Female,F", "Male,M", "Unknown,U"}};
    CChoiceTexts status{{"Neuter", "Entire"}, {"Neuter,N", "Entire,E"}};
    CChoiceTexts noYes{{"No", "Yes"}, {"No,N", "Yes,Y"}};

    struct CWord {
        CString text, letter;
    };
    CWord none, dontKnow, dontCare, unknown, undefined;
    // Each pair alone, and with a third entry.
    struct CLists {
        CChoiceTexts pair, withUnknown;
        CStringArray withEither, withBoth; // of animals only
    };
    CLists falseTrue, yesNo, personSex, personSexes, animalSex, animalSexes, animalStatus;
};
inline CChoiceWords g_choiceWords;
