/*
 * Answers for one animal: a loop if there is one, otherwise the figures for its parents, which are
 * calculated once and kept until Reset.
 */
#include "records/ancestry.h"

#include <algorithm>
#include <chrono>

void CAncestry::Reset() {
    m_loops.Reset();
    if (!m_results.empty())
        m_results = {};
}

CInbreedingResult CAncestry::Analyse(int recordNo, int generations) {
    using namespace std::chrono;
    // Limited before the key is made, so that requests beyond the range share one result.
    generations = std::clamp(generations, kLeastGenerations, kMostGenerations);
    // Has to come first, because the ancestor list must not be given anybody who is his own
    // ancestor.
    if (const CAncestorLoop loop = FindLoop(recordNo, generations); loop.end > 0)
        return {.generations = generations, .loopStart = loop.start, .loopEnd = loop.end};

    const int father = m_parents.GetFather(recordNo), mother = m_parents.GetMother(recordNo);
    const std::uint64_t key = std::uint64_t(father) << 32 | std::uint64_t(mother) << 8 | std::uint64_t(generations);
    const auto [known, isNew] = m_results.try_emplace(key);
    if (isNew) {
        // The time is stored with the result; later answers repeat that of the first calculation.
        const auto start = steady_clock::now();
        known->second = m_ancestors.Analyse(father, mother, generations);
        known->second.milliseconds = int(round<milliseconds>(steady_clock::now() - start).count());
    }
    return known->second;
}
