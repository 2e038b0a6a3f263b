#pragma once

#include "records/parent_tables.h"

// Somebody is his own ancestor. The path leads from a dog through its ancestors; the one who would come at its end
// stands at its start already.
struct CAncestorLoop {
    std::vector<int> path = {};
    int start = 0, end = 0; // places on the path; an end of 0: there is no loop
};

// Finds loops in the parent tables. Most registers have none, which one look at the tables proves; only dogs that lead
// to a loop are looked at one by one.
class CAncestorLoops {
public:
    explicit CAncestorLoops(const CParentTables &parents) : m_parents(parents) {}
    void Reset() { m_state = Unknown; } // the tables have changed

    // The first one on the way through the ancestors within so many generations, the father's side first. Failing that,
    // one that closes among these ancestors.
    CAncestorLoop Find(int recordNo, int generations);

private:
    class CSearch;
    enum : int { kNoLoop, kLeadsToLoop }; // beyond: dogs with the same number are ancestors of each other

    bool HasLoops() const;
    void FindGroups();

    const CParentTables &m_parents;
    enum { Unknown, None, Some } m_state = Unknown;
    std::vector<int> m_groups; // by record number, when there are loops
};
