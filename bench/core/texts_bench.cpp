/*
 * Measures how quickly placeholders in texts are expanded and how quickly names are compared
 * without regard to case. Each benchmark has a yardstick that does the least such work could need,
 * or the same work on a shorter text. Short operations are repeated kTurns times within one
 * measurement. DoNotOptimize keeps the compiler from dropping results that nobody uses.
 */
#include "bench/ratio.h"
#include "core/terms/terms.h"
#include "core/texts/compare.h"

#include <random>
#include <strings.h>
#include <unordered_map>

namespace {

constexpr int kTurns = 1000;

// A text of nothing but x has no placeholder, so the expansion may cost at most twice a plain
// copy, at each of the three lengths.
void ExpandWithoutPlaceholder(benchmark::State &state) {
    const CString text('x', int(state.range(0)));
    MeasureRatio(
        state, AtMost{2},
        [&] {
            for (int i = 0; i < kTurns; ++i)
                benchmark::DoNotOptimize(ExpandTerms(text));
        },
        [&] {
            for (int i = 0; i < kTurns; ++i)
                benchmark::DoNotOptimize(CString(text));
        });
}
BENCHMARK(ExpandWithoutPlaceholder)->Arg(100)->Arg(1024)->Arg(100000);

void ExpandTwentyPlaceholders(benchmark::State &state) {
    // The terms must be registered before the loop below, which dereferences what FindTerm gives
    // for each of the ten names.
    SetProductTerms();
    SetSpellingTerms();
    RegisterStandardTerms("/opt");
    const std::string names[] = {"Animal", "animals",  "Father",  "mother",  "dateofbirth",
                                 "Colour", "organise", "AppName", "Breeder", "Registrationno"};
    std::unordered_map<std::string, std::string> terms;
    // Fillers bring the yardstick's table to 510 entries, so its look-ups do not run in a tiny
    // map.
    for (int i = 0; i < 500; ++i)
        terms["Term" + std::to_string(i)] = "Term";
    CString text;
    // Twenty placeholders use each of the ten names twice, each followed by forty blanks of
    // ordinary text.
    for (int i = 0; i < 20; ++i) {
        const std::string &name = names[i % 10];
        terms[name] = *FindTerm(name);
        text += "~" + CString(name) + "~" + CString(' ', 40);
    }
    MeasureRatio(
        state, AtMost{8},
        [&] {
            for (int i = 0; i < kTurns; ++i)
                benchmark::DoNotOptimize(ExpandTerms(text));
        },
        [&] {
            for (int i = 0; i < kTurns; ++i)
                for (int j = 0; j < 20; ++j)
                    benchmark::DoNotOptimize(terms.find(names[j % 10]));
        });
}
BENCHMARK(ExpandTwentyPlaceholders);

// Shows that the time grows with the length: 20,000 placeholders against 2,000. Linear growth
// gives 10, and the limit is 12. A method that moved the rest of the text at each replacement
// would come closer to 100.
void ExpandTenfold(benchmark::State &state) {
    CString once, tenfold;
    for (int i = 0; i < 1000; ++i)
        once += "The ~Animal~ and its ~father~. ";
    for (int i = 0; i < 10; ++i)
        tenfold += once;
    MeasureRatio(
        state, AtMost{12}, [&] { benchmark::DoNotOptimize(ExpandTerms(tenfold)); },
        [&] { benchmark::DoNotOptimize(ExpandTerms(once)); });
}
BENCHMARK(ExpandTenfold);

// Names of dogs, each beside one that begins like it.
void CompareNames(benchmark::State &state) {
    std::mt19937 random(1);
    std::vector<std::pair<CString, CString>> names;
    for (int i = 0; i < kTurns; ++i) {
        CString name;
        // Lengths run from 8 to 32 letters.
        for (int j = 0, length = 8 + int(random() % 25); j < length; ++j)
            name += char('a' + random() % 26);
        CString other = name;
        // In capitals the other name differs in every byte, so the comparison has to fold case
        // from the first letter on.
        other.MakeUpper();
        // One letter at a random place becomes m, which is where the two names usually part. If an
        // m stood there already, they are equal but for case.
        other.SetAt(int(random() % other.GetLength()), 'm');
        names.emplace_back(name, other);
    }
    MeasureRatio(
        state, AtMost{2.5},
        [&] {
            for (const auto &[first, second] : names)
                benchmark::DoNotOptimize(CompareTexts(first, second, kIgnoreCase));
        },
        [&] {
            for (const auto &[first, second] : names)
                benchmark::DoNotOptimize(strcasecmp(first, second));
        });
}
BENCHMARK(CompareNames);

} // namespace
