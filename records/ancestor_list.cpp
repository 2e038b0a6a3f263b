/*
 * Lists the ancestors of a couple, each once, and works out how inbred its offspring would be.
 * Analyse enters the parents with Add, then Walk goes back generation by generation while Meet
 * gathers the paths and sides by which somebody is reached. If the sides share ancestors, Sort
 * puts offspring before parents and GetCoefficient passes shares along that order. Sort uses up
 * the offspring counts from AddParents, so a list serves one calculation and is emptied
 * afterwards.
 */
#include "records/ancestor_list.h"

#include <bit>

CInbreedingResult CAncestorList::Analyse(int father, int mother, int generations) {
    // Two parents, four grandparents and so on: 3 generations give 16 - 2 = 14 = 2 + 4 + 8.
    CInbreedingResult result{.generations = generations, .possibleAncestors = (std::int64_t(2) << generations) - 2};
    const int fatherPlace = Add(father), motherPlace = Add(mother);
    Walk(fatherPlace, motherPlace, result);

    result.distinctAncestors = int(m_ancestors.size());
    result.repeatedAncestors = result.ancestorsFound - result.distinctAncestors;
    for (const CAncestor &ancestor : m_ancestors)
        result.commonAncestors += ancestor.sides == BothSides;
    if (!result.isTooLarge && result.commonAncestors > 0)
        result.coefficient = ComputeCoefficient(fatherPlace, motherPlace);

    // Only the numbers in use are set back, so the cost follows the list and not the highest
    // record number. This has to come before the list is cleared.
    for (const CAncestor &ancestor : m_ancestors)
        m_places[ancestor.recordNo] = 0;
    m_ancestors.clear();
    return result;
}

// Generation by generation.

void CAncestorList::Walk(int father, int mother, CInbreedingResult &result) {
    m_nextGeneration.clear();
    Meet(father, 1, 1, FathersSide);
    Meet(mother, 1, 1, MothersSide);
    for (int generation = 1; !m_nextGeneration.empty(); ++generation) {
        std::swap(m_generation, m_nextGeneration);
        m_nextGeneration.clear();
        int paths = 0;
        for (const CMember &member : m_generation)
            paths += member.paths;
        result.ancestorsFound += paths;
        result.generationsReached = generation;
        // A full generation has 2, 4, 8 paths and so on. With one grandparent missing, generation
        // 3 has at most 6 of 8.
        if (result.completeGenerations == generation - 1 && paths == 1 << generation)
            result.completeGenerations = generation;
        if (generation == result.generations)
            return;

        for (const CMember &member : m_generation) {
            AddParents(member.ancestor);
            if (m_ancestors.size() >= kLimit) {
                result.isTooLarge = true;
                return;
            }
            // Taken only after AddParents, which may lengthen the list and so move it in memory.
            const CAncestor &ancestor = m_ancestors[member.ancestor];
            Meet(ancestor.father, generation + 1, member.paths, member.sides);
            Meet(ancestor.mother, generation + 1, member.paths, member.sides);
        }
    }
}

int CAncestorList::Add(int recordNo) {
    if (recordNo == kNoRecord)
        return kUnknown;
    if (recordNo >= int(m_places.size()))
        m_places.resize(recordNo + 1);
    // Stored one higher than the place, so that the zeros from resize mean not listed: place 0 is
    // kept as 1.
    int &place = m_places[recordNo];
    if (place == 0) {
        m_ancestors.push_back({recordNo});
        place = int(m_ancestors.size());
    }
    return place - 1;
}

// Who is met in the last generation only never comes here, and so counts as a founder.
void CAncestorList::AddParents(int ancestor) {
    // Somebody met in several generations must count for his parents just once, or Sort would wait
    // for offspring that never come.
    if (m_ancestors[ancestor].hasParents)
        return;
    const int recordNo = m_ancestors[ancestor].recordNo;
    const int father = Add(m_parents.GetFather(recordNo)), mother = Add(m_parents.GetMother(recordNo));
    m_ancestors[ancestor].hasParents = true;
    m_ancestors[ancestor].father = father;
    m_ancestors[ancestor].mother = mother;
    for (int parent : {father, mother})
        if (parent != kUnknown)
            ++m_ancestors[parent].offspring;
}

void CAncestorList::Meet(int place, int generation, int paths, BYTE sides) {
    if (place == kUnknown)
        return;
    CAncestor &ancestor = m_ancestors[place];
    // Met again in the same generation, he keeps his one member and the paths add up: once from
    // each side gives 2 paths and BothSides.
    if (ancestor.generation != generation) {
        ancestor.generation = generation;
        ancestor.member = int(m_nextGeneration.size());
        m_nextGeneration.push_back({place, 0, 0});
    }
    m_nextGeneration[ancestor.member].paths += paths;
    m_nextGeneration[ancestor.member].sides |= sides;
    ancestor.sides |= sides;
}

// The coefficient: the parents' common ancestors, each weighted by its share in both of them and by what is new in it.
// That needs the coefficients of those ancestors' parents, who are common ancestors too: they are computed first.

double CAncestorList::ComputeCoefficient(int father, int mother) {
    Sort(father, mother);
    const int count = int(m_ancestors.size());
    m_entries[m_ranks[father]].sides |= FathersSide;
    m_entries[m_ranks[mother]].sides |= MothersSide;
    // Offspring come first, so an entry has its sides complete before it hands them on.
    for (int i = 0; i < count; ++i)
        for (int parent : {m_entries[i].father, m_entries[i].mother}) {
            m_entries[parent].sides |= m_entries[i].sides;
            m_entries[parent].isParentOfCommon |= m_entries[i].sides == BothSides;
        }
    // An unknown parent counts as -1. The variance below is then 1 for a founder, 0.75 with one
    // known parent that is not inbred, and 0.5 with two.
    m_entries[count].coefficient = -1;
    for (int i = count; i-- > 0;) {
        CEntry &entry = m_entries[i];
        if (entry.sides != BothSides)
            continue;
        entry.variance = 0.5 - 0.25 * (m_entries[entry.father].coefficient + m_entries[entry.mother].coefficient);
        if (entry.isParentOfCommon && entry.father != count && entry.mother != count)
            entry.coefficient = GetCoefficient(entry.father, entry.mother);
    }
    return GetCoefficient(m_ranks[father], m_ranks[mother]);
}

void CAncestorList::Sort(int father, int mother) {
    const int count = int(m_ancestors.size());
    m_order.clear();
    m_ranks.resize(count);
    const auto add = [this](int ancestor) {
        m_ranks[ancestor] = int(m_order.size());
        m_order.push_back(ancestor);
    };
    if (m_ancestors[father].offspring == 0)
        add(father);
    if (m_ancestors[mother].offspring == 0 && mother != father)
        add(mother);
    // The order grows while it is read. A parent joins when the last of his listed offspring is
    // placed; one who is both father and mother of somebody was counted twice and is taken off
    // twice.
    for (std::size_t i = 0; i < m_order.size(); ++i)
        for (int parent : {m_ancestors[m_order[i]].father, m_ancestors[m_order[i]].mother})
            if (parent != kUnknown && --m_ancestors[parent].offspring == 0)
                add(parent);

    const auto getRank = [&](int ancestor) { return ancestor == kUnknown ? count : m_ranks[ancestor]; };
    m_entries.clear();
    for (int ancestor : m_order)
        m_entries.push_back({getRank(m_ancestors[ancestor].father), getRank(m_ancestors[ancestor].mother)});
    m_entries.push_back({count, count});
    m_pending.assign(count / 64 + 1, 0);
}

void CAncestorList::Share(int entry, double fatherShare, double motherShare) {
    m_entries[entry].fatherShare += fatherShare;
    m_entries[entry].motherShare += motherShare;
    m_pending[entry / 64] |= std::uint64_t(1) << entry % 64;
}

double CAncestorList::GetCoefficient(int father, int mother) {
    const int unknown = int(m_entries.size()) - 1;
    double sum = 0;
    Share(father, 1, 0);
    Share(mother, 0, 1);
    // Parents rank behind their offspring, so new bits appear only further on, and an entry is
    // taken once, with its shares complete. If the couple are full siblings, each of their two
    // founder parents has shares 0.5 and 0.5 and adds 0.25 * 1; the sum 0.5 gives a coefficient of
    // 0.25.
    for (std::size_t word = std::min(father, mother) / 64; word < m_pending.size(); ++word)
        while (m_pending[word] != 0) {
            const int i = int(word) * 64 + std::countr_zero(m_pending[word]);
            m_pending[word] &= m_pending[word] - 1;
            CEntry &entry = m_entries[i];
            const double fatherShare = std::exchange(entry.fatherShare, 0);
            const double motherShare = std::exchange(entry.motherShare, 0);
            // The last entry is its own parent, so sharing on from it would never end.
            if (i == unknown)
                break;
            sum += fatherShare * motherShare * entry.variance;
            Share(entry.father, fatherShare / 2, motherShare / 2);
            Share(entry.mother, fatherShare / 2, motherShare / 2);
        }
    return sum / 2;
}
