/*
 * Makes up names of dogs for the benchmarks. Kennels and words are first built from syllables,
 * then each name is put together by picking from these two lists. The generator has a fixed seed,
 * so repeated runs measure the same names. Nothing removes duplicates.
 */
#pragma once

#include "platform/data/base/collections.h"

#include <random>

// Names as breeders give them: a kennel's prefix, one to three words, at times " of " and another kennel.
inline CStringArray MakeDogNames(int count) {
    std::mt19937 random(7);
    const auto makeWords = [&](int howMany) {
        static const char *const syllables[] = {"an",   "bel", "cor",  "dar",  "el",   "fin", "glen", "hal",
                                                "is",   "jo",  "kel",  "lor",  "mar",  "nor", "oak",  "pen",
                                                "quin", "ros", "star", "tor",  "ul",   "ver", "win",  "xan",
                                                "yar",  "zel", "moor", "hill", "wood", "dale"};
        CStringArray words;
        while (words.GetSize() < howMany) {
            std::string word;
            for (int i = 0, parts = 2 + int(random() % 2); i < parts; ++i)
                word += syllables[random() % std::size(syllables)];
            // The syllables are all lower case, so this shift makes a capital: 'g' becomes 'G'.
            word[0] = char(word[0] - 'a' + 'A');
            words.Add(CString(word));
        }
        return words;
    };
    const CStringArray kennels = makeWords(3000), words = makeWords(6000);
    // Some words are far more common than others.
    const auto pick = [&](const CStringArray &from) {
        // A number from 0 to 1, whose cube moves the picks towards the front of the list. For 0.5
        // the cube is 0.125, which is place 374 of 3,000 kennels, so half of the picks fall into
        // the first eighth. Even 1 gives the last place and not one beyond it.
        const double place = double(random()) / double(std::mt19937::max());
        return from[int(place * place * place * (from.GetSize() - 1))];
    };
    CStringArray names;
    while (names.GetSize() < count) {
        CString name = pick(kennels) + (random() % 4 == 0 ? "'s" : "");
        for (int i = 0, more = 1 + int(random() % 3); i < more; ++i)
            name += " " + pick(words);
        if (random() % 5 == 0)
            name += " of " + pick(kennels);
        names.Add(std::move(name));
    }
    return names;
}
