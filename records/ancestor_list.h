#pragma once

#include "records/inbreeding.h"
#include "records/parent_tables.h"

// The ancestors of one couple, each once, and what follows from them for its offspring. Keeps its room from one couple
// to the next.
class CAncestorList {
public:
    static constexpr int kLimit = 65534; // so many are too many for a coefficient

    explicit CAncestorList(const CParentTables &parents) : m_parents(parents) {}
    // Either parent may be unknown. Nobody on the way may be his own ancestor.
    CInbreedingResult Analyse(int father, int mother, int generations);

private:
    static constexpr int kUnknown = -1;
    enum Side : BYTE { FathersSide = 1, MothersSide = 2, BothSides = 3 };

    struct CAncestor {
        int recordNo;
        BYTE sides = 0;
        bool hasParents = false;                  // they are in the list, if known
        int father = kUnknown, mother = kUnknown; // places in the list
        int offspring = 0;                        // in the list
        int generation = 0, member = 0;           // where it was met last
    };
    struct CMember { // of one generation
        int ancestor;
        int paths; // that lead to it
        BYTE sides;
    };
    int Add(int recordNo); // its place, old or new
    void AddParents(int ancestor);
    void Meet(int ancestor, int generation, int paths, BYTE sides);
    void Walk(int father, int mother, CInbreedingResult &result);

    // The same ancestors in an order in which everybody comes after his offspring.
    struct CEntry {
        int father, mother; // behind the last entry when unknown
        BYTE sides = 0;
        bool isParentOfCommon = false;
        double coefficient = 0, variance = 0; // of what chance adds to the parents' mean
        double fatherShare = 0, motherShare = 0;
    };
    void Sort(int father, int mother);
    void Share(int entry, double fatherShare, double motherShare);
    double GetCoefficient(int father, int mother);
    double ComputeCoefficient(int father, int mother);

    const CParentTables &m_parents;
    std::vector<int> m_places; // by record number, one more than the place in the list; 0 for those that are not in it
    std::vector<CAncestor> m_ancestors;
    std::vector<CMember> m_generation, m_nextGeneration;
    std::vector<int> m_order, m_ranks;
    std::vector<CEntry> m_entries;
    std::vector<std::uint64_t> m_pending; // a bit for each entry that has a share
};
