#pragma once

#include "records/ancestor_list.h"
#include "records/ancestor_loops.h"

#include <unordered_map>

// Answers questions of ancestry from the parent tables. Keeps what several of them need; Reset when the tables change.
class CAncestry {
public:
    explicit CAncestry(const CParentTables &parents) : m_parents(parents) {}
    void Reset();

    // Everything but the report.
    CInbreedingResult Analyse(int recordNo, int generations);
    CAncestorLoop FindLoop(int recordNo, int generations) { return m_loops.Find(recordNo, generations); }

private:
    const CParentTables &m_parents;
    CAncestorList m_ancestors{m_parents};
    CAncestorLoops m_loops{m_parents};
    std::unordered_map<std::uint64_t, CInbreedingResult> m_results; // by parents and generations: full siblings share
};
