/*
 * Finds out whether an animal descends from itself and shows the way round. Find first settles for
 * the whole register whether there are loops at all; if so, FindGroups numbers the animals that
 * are ancestors of each other and marks those that merely lead to them. Both results are kept
 * until Reset. A CSearch then walks back from one animal, skipping parents that lead to no loop,
 * and its path becomes the answer as soon as somebody on it would come again.
 */
#include "records/ancestor_loops.h"

#include <algorithm>
#include <unordered_map>
#include <unordered_set>

// The whole register.

// Takes away dogs without offspring until none is left. Whoever remains is on a loop or an ancestor of one who is.
bool CAncestorLoops::HasLoops() const {
    const int size = m_parents.GetSize();
    std::vector<int> offspring(size), childless;
    // A parent who is both father and mother is visited twice, here and in the removal below, so
    // the counts still come out even.
    const auto forEachParent = [&](int recordNo, auto visit) {
        for (int parent : {m_parents.GetFather(recordNo), m_parents.GetMother(recordNo)})
            if (parent < size) // who has no parents cannot be on a loop
                visit(parent);
    };
    for (int i = 0; i < size; ++i)
        forEachParent(i, [&](int parent) { ++offspring[parent]; });
    for (int i = 0; i < size; ++i)
        if (offspring[i] == 0)
            childless.push_back(i);
    int left = size;
    // Two animals that are each other's father keep a count of 1 each, never become childless and
    // leave 2 over.
    for (; !childless.empty(); --left) {
        const int recordNo = childless.back();
        childless.pop_back();
        forEachParent(recordNo, [&](int parent) {
            if (--offspring[parent] == 0)
                childless.push_back(parent);
        });
    }
    return left > 0;
}

// Tarjan's strongly connected components, without recursion.
void CAncestorLoops::FindGroups() {
    const int size = m_parents.GetSize();
    m_groups.assign(size, kNoLoop);
    std::vector<int> numbers(size), lowest(size); // in the order of visits, from 1
    std::vector<bool> isOpen(size);
    std::vector<int> open; // visited, but their group is not known yet
    struct CVisit {
        int recordNo, parentsDone = 0;
    };
    std::vector<CVisit> visits;
    int visitCount = 0, groupCount = kLeadsToLoop;

    const auto visit = [&](int recordNo) {
        numbers[recordNo] = lowest[recordNo] = ++visitCount;
        open.push_back(recordNo);
        isOpen[recordNo] = true;
        visits.push_back({recordNo});
    };
    const auto closeGroup = [&](int recordNo) {
        // The search runs from the back, where the group was opened last; base() - 1 turns the
        // reverse iterator into a forward one to the same element.
        const auto first = std::find(open.rbegin(), open.rend(), recordNo).base() - 1;
        const int father = m_parents.GetFather(recordNo), mother = m_parents.GetMother(recordNo);
        const auto leadsToLoop = [&](int parent) { return parent < size && m_groups[parent] != kNoLoop; };
        // Parents outside the group were closed before it, so their marks are final. This matters
        // for an animal that is alone in its group; a real loop gets its own number below, the
        // first one 2.
        int group = leadsToLoop(father) || leadsToLoop(mother) ? kLeadsToLoop : kNoLoop;
        if (open.end() - first > 1 || father == recordNo || mother == recordNo)
            group = ++groupCount;
        for (auto member = first; member != open.end(); ++member) {
            m_groups[*member] = group;
            isOpen[*member] = false;
        }
        open.erase(first, open.end());
    };

    for (int i = 0; i < size; ++i) {
        if (numbers[i] == 0)
            visit(i);
        while (!visits.empty()) {
            // Good only until visit is called, which may move the visits in memory. That is why
            // recordNo is copied and parentsDone is raised beforehand.
            CVisit &current = visits.back();
            const int recordNo = current.recordNo;
            if (current.parentsDone < 2) {
                const int parent =
                    current.parentsDone++ == 0 ? m_parents.GetFather(recordNo) : m_parents.GetMother(recordNo);
                if (parent >= size)
                    continue;
                // An unvisited parent goes on top and hands its lowest number down when it is
                // done. One that is visited but no longer open belongs to a finished group: its
                // number may be smaller, and taking it over would keep this animal's group from
                // ever closing.
                if (numbers[parent] == 0)
                    visit(parent);
                else if (isOpen[parent])
                    lowest[recordNo] = std::min(lowest[recordNo], numbers[parent]);
                continue;
            }
            visits.pop_back();
            if (!visits.empty())
                lowest[visits.back().recordNo] = std::min(lowest[visits.back().recordNo], lowest[recordNo]);
            // Nothing earlier can be reached from here, so this is the first visited of its group,
            // and whoever was opened after it and is still open belongs to it.
            if (lowest[recordNo] == numbers[recordNo])
                closeGroup(recordNo);
        }
    }
}

// One dog.

class CAncestorLoops::CSearch {
public:
    CSearch(const CAncestorLoops &loops, int generations) : m_loops(loops), m_generations(generations) {}

    CAncestorLoop Run(int recordNo) {
        m_loop.path = {recordNo};
        if (WalkParents(recordNo, 1))
            return m_loop;
        m_loop.path.clear();
        if (CloseLoop(recordNo))
            return m_loop;
        return {};
    }

private:
    int GetGroup(int recordNo) const {
        return recordNo < int(m_loops.m_groups.size()) ? m_loops.m_groups[recordNo] : int(kNoLoop);
    }
    std::array<int, 2> GetParents(int recordNo) const {
        return {m_loops.m_parents.GetFather(recordNo), m_loops.m_parents.GetMother(recordNo)};
    }
    bool IsOnPath(int recordNo) const {
        return std::find(m_loop.path.begin(), m_loop.path.end(), recordNo) != m_loop.path.end();
    }
    // The path ends where somebody on it would come again.
    bool EndsPath(int recordNo) {
        // With the path 5, 8, 3 and 8 as a parent of 3, start is 1 and end is 3: the loop is made
        // of places 1 and 2.
        const auto found = std::find(m_loop.path.begin(), m_loop.path.end(), recordNo);
        if (found == m_loop.path.end())
            return false;
        m_loop.start = int(found - m_loop.path.begin());
        m_loop.end = int(m_loop.path.size());
        return true;
    }

    bool WalkParents(int recordNo, int generation) {
        for (int parent : GetParents(recordNo))
            if (GetGroup(parent) != kNoLoop && Walk(parent, generation))
                return true;
        return false;
    }

    // Every path to an ancestor would have to be walked. But nothing is new behind one that was met as early before,
    // unless it leads back to the path.
    bool Walk(int recordNo, int generation) {
        if (EndsPath(recordNo))
            return true;
        const auto [known, isNew] = m_earliest.try_emplace(recordNo, generation);
        // Met earlier or as early before, an ancestor was already followed at least as far. Only
        // the path is different now, so it is worth another walk just when it leads back to that
        // path in the generations left.
        if (!isNew && generation >= known->second && !LeadsToPath(recordNo, m_generations - generation))
            return false;
        known->second = std::min(known->second, generation);

        m_loop.path.push_back(recordNo);
        // Both parents are held against the path before either is followed, so a loop that closes
        // right here wins over a longer way through the father. In the last generation, too, this
        // test is made.
        if (isNew)
            for (int parent : GetParents(recordNo))
                if (EndsPath(parent))
                    return true;
        if (generation < m_generations && WalkParents(recordNo, generation + 1))
            return true;
        // Taken off only on failure: after a find the path is the result and has to stay whole.
        m_loop.path.pop_back();
        return false;
    }

    // Only through dogs that are ancestors of each other.
    bool LeadsToPath(int recordNo, int generations) const {
        const int group = GetGroup(recordNo);
        // The path consists of descendants of this animal. Reaching one of them would put both on
        // a loop and so in the same group, which an animal that only leads to a loop cannot be in.
        if (group == kLeadsToLoop)
            return false;
        std::unordered_set<int> seen{recordNo};
        std::vector<int> current{recordNo};
        for (; generations > 0 && !current.empty(); --generations) {
            std::vector<int> next;
            for (int descendant : current)
                for (int parent : GetParents(descendant)) {
                    if (GetGroup(parent) != group || !seen.insert(parent).second)
                        continue;
                    if (IsOnPath(parent))
                        return true;
                    next.push_back(parent);
                }
            current = std::move(next);
        }
        return false;
    }

    // A loop that is longer than the generations may still close among the ancestors that were met.
    bool CloseLoop(int recordNo) {
        struct CVisit {
            int recordNo, parentsDone = 0;
        };
        std::unordered_set<int> entered{recordNo};
        std::vector<CVisit> visits{{recordNo}};
        m_loop.path = {recordNo};
        // The path grows and shrinks together with the visits. An ancestor already entered closes
        // a loop only if it is still on the path; otherwise everything behind it was tried without
        // success.
        while (!visits.empty()) {
            CVisit &current = visits.back();
            if (current.parentsDone == 2) {
                visits.pop_back();
                m_loop.path.pop_back();
                continue;
            }
            const int parent = GetParents(current.recordNo)[current.parentsDone++];
            if (!m_earliest.contains(parent))
                continue;
            if (entered.insert(parent).second) {
                visits.push_back({parent});
                m_loop.path.push_back(parent);
            } else if (EndsPath(parent)) {
                return true;
            }
        }
        return false;
    }

    const CAncestorLoops &m_loops;
    const int m_generations;
    CAncestorLoop m_loop;
    std::unordered_map<int, int> m_earliest; // the first generation in which an ancestor was met
};

CAncestorLoop CAncestorLoops::Find(int recordNo, int generations) {
    if (m_state == Unknown) {
        m_state = HasLoops() ? Some : None;
        // Groups from earlier tables must go even if there are no loops now.
        m_groups.clear();
        if (m_state == Some)
            FindGroups();
    }
    if (m_state == None || recordNo >= int(m_groups.size()) || m_groups[recordNo] == kNoLoop)
        return {};
    return CSearch(*this, generations).Run(recordNo);
}
