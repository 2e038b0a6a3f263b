/*
 * Measures the project's own QuickSort against std::sort, and the space a token store needs for
 * names against their plain bytes. Both take their names from MakeDogNames, which repeats the same
 * list on each run. The first result is a ratio of times, the second a ratio of sizes that does
 * not depend on the clock.
 */
#include "bench/core/dog_names.h"
#include "bench/ratio.h"
#include "core/containers/sorting.h"
#include "core/containers/token_store.h"
#include "core/texts/compare.h"

#include <algorithm>

namespace {

constexpr int kNames = 200000;

// The values are also the benchmark's arguments. DenseRange runs from kRandom to kAllEqual, so
// these two must stay first and last.
enum Order { kRandom, kSorted, kReversed, kAllEqual };

CStringArray MakeOrder(int order) {
    CStringArray names = MakeDogNames(kNames);
    if (order == kSorted || order == kReversed)
        SortStringArray(names, false);
    if (order == kReversed)
        std::reverse(names.begin(), names.end());
    if (order == kAllEqual)
        std::fill(names.begin(), names.end(), CString("Glenmoor Rex"));
    return names;
}

// Against std::sort of the random ones.
void QuickSortNames(benchmark::State &state) {
    const CStringArray names = MakeOrder(int(state.range(0))), shuffled = MakeOrder(kRandom);
    MeasureRatio(
        state, AtMost{2},
        [&] {
            CStringArray sorted = names;
            // QuickSort is given only positions; the callbacks reach the names. The array is
            // copied inside both lambdas, so each turn starts unsorted and both sides pay for the
            // copy.
            QuickSort(
                sorted.GetSize(), [&](int a, int b) { return FoldCompareNoCase(sorted[a].View(), sorted[b].View()); },
                [&](int a, int b) { std::swap(sorted[a], sorted[b]); });
        },
        [&] {
            CStringArray sorted = shuffled;
            std::sort(sorted.begin(), sorted.end(),
                      [](const CString &a, const CString &b) { return FoldCompareNoCase(a.View(), b.View()) < 0; });
        });
}
BENCHMARK(QuickSortNames)->DenseRange(kRandom, kAllEqual)->Unit(benchmark::kMillisecond);

// Codes and dictionary against the plain bytes.
void TokenStoreOfNames(benchmark::State &state) {
    const CStringArray names = MakeDogNames(100000);
    double plain = 0, coded = 0;
    for (auto _ : state) {
        CTokenStore store;
        CTokenCodedText text;
        // Starts again in each turn, so the report holds the sizes of a single turn.
        plain = coded = 0;
        for (const CString &name : names) {
            text.Encode(name, store);
            plain += name.GetLength();
            coded += double(text.GetCode().size());
        }
        // The dictionary counts as well, each word with one byte on top; the codes alone would
        // make the saving look too large.
        for (int i = 0; i < store.GetCount(); ++i)
            coded += double(store.GetWord(i).size()) + 1;
    }
    Report(state, AtMost{0.5}, coded / plain);
}
BENCHMARK(TokenStoreOfNames)->Unit(benchmark::kMillisecond);

} // namespace
