#pragma once

#include "records/inbreeding.h"
#include "records/parent_tables.h"

// Answers questions of ancestry from the parent tables. Keeps what several of them need; Reset when the tables change.
class CAncestry {
public:
    explicit CAncestry(const CParentTables &parents) : m_parents(parents) {}
    void Reset();

    // Everything but the report. Full siblings share one computation.
    CInbreedingResult Analyse(int recordNo, int generations);
    // Is anybody among the ancestors within so many generations his own ancestor? The path from the dog to the place
    // where it closes; loopStart and loopEnd are places on it. Empty: no.
    std::vector<int> FindLoop(int recordNo, int generations, int &loopStart, int &loopEnd);

private:
    bool HasLoops(); // in the whole register; looked for once

    const CParentTables &m_parents;
    enum { Unknown, No, Yes } m_hasLoops = Unknown;
};
