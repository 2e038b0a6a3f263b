/*
 * Checks CAncestry against a plain second calculation of the same figures. MakeDogs draws random
 * parents, CEveryPath walks the paths from one dog within its constructor and keeps the results in
 * public fields, and ExpectSameAsEveryPath compares them with what FindLoop and Analyse give. A
 * loop, in which a dog is its own ancestor, ends the walk at once, so the other figures are
 * compared only where none was found. Two further tests set the parents by rule, to pin down how
 * far back a loop is seen and when there are too many ancestors.
 */
#include "records/ancestry.h"

#include <gtest/gtest.h>

#include <map>
#include <random>
#include <set>

namespace {

// The walk as it is defined: every path to every ancestor, one after the other. Slow, but there is nothing to get
// wrong.
class CEveryPath {
public:
    CEveryPath(const CParentTables &parents, int recordNo, int generations)
        : m_parents(parents), m_generations(generations), m_path{recordNo} {
        const int father = parents.GetFather(recordNo), mother = parents.GetMother(recordNo);
        // A dog that lacks a parent has no complete generation. Otherwise all are taken as
        // complete until Walk meets a gap and lowers the number.
        complete = father == kNoRecord || mother == kNoRecord ? 0 : generations;
        m_isFathersSide = father != kNoRecord;
        if (Walk(father, 1))
            return;
        // Without a father the mother's side is the first one, and nothing can be common to both.
        m_isFathersSide = father == kNoRecord;
        m_countsCommon = father != kNoRecord;
        if (Walk(mother, 1))
            return;
        std::vector<int> entered{recordNo};
        std::set<int> finished;
        // Walk goes only as deep as it is asked, so a loop between ancestors that it met on
        // different paths can still be undetected. It has to be found before the kinship is worked
        // out, because IsAncestor could go round it for ever.
        if (CloseLoop(recordNo, entered, finished))
            return;
        coefficient = father == kNoRecord || mother == kNoRecord ? 0 : GetKinship(father, mother);
    }

    int reached = 0, complete = 0, found = 0, common = 0, repeated = 0;
    double coefficient = 0;
    CAncestorLoop loop;
    int GetDistinct() const { return int(m_nearest.size()); }

private:
    bool EndsPath(int recordNo, const std::vector<int> &path) {
        const auto place = std::find(path.begin(), path.end(), recordNo);
        if (place == path.end())
            return false;
        // The path does not repeat the dog that closes it. For the path 3, 5, 8 and the parent 5,
        // start is 1 and end is 3. A path holds at least the first dog, so an end of 0 means that
        // there is no loop.
        loop = {path, int(place - path.begin()), int(path.size())};
        return true;
    }
    std::array<int, 2> GetParents(int recordNo) const {
        return {m_parents.GetFather(recordNo), m_parents.GetMother(recordNo)};
    }

    bool Walk(int recordNo, int generation) {
        if (recordNo == kNoRecord)
            return false;
        if (EndsPath(recordNo, m_path))
            return true;
        m_path.push_back(recordNo);
        const auto [nearest, isNew] = m_nearest.try_emplace(recordNo, generation);
        if (isNew) {
            // The parents are looked at even in the last generation, where the walk goes no
            // further, so a loop that closes one step beyond it is still found.
            for (int parent : GetParents(recordNo))
                if (EndsPath(parent, m_path))
                    return true;
            if (m_isFathersSide)
                m_firstSide.insert(recordNo);
        } else {
            ++repeated;
            // Erasing makes an ancestor of both sides count once, however many paths on the
            // mother's side lead to it.
            common += m_countsCommon && m_firstSide.erase(recordNo);
            nearest->second = std::min(nearest->second, generation);
        }
        // Counts arrivals, not dogs: without a loop this is the number of distinct ancestors plus
        // the repeated ones.
        ++found;
        reached = std::max(reached, generation);
        if (generation < m_generations) {
            const auto [father, mother] = GetParents(recordNo);
            // If a dog in generation 2 lacks a parent, generation 3 cannot be full, so no more
            // than 2 are complete.
            if (father == kNoRecord || mother == kNoRecord)
                complete = std::min(complete, generation);
            if (Walk(father, generation + 1) || Walk(mother, generation + 1))
                return true;
        }
        m_path.pop_back();
        return false;
    }

    bool CloseLoop(int recordNo, std::vector<int> &entered, std::set<int> &finished) {
        for (int parent : GetParents(recordNo)) {
            // Parents outside m_nearest, unknown ones included, are not ancestors within the
            // generations asked for. Finished ones have been followed to their ends without a
            // loop.
            if (!m_nearest.contains(parent) || finished.contains(parent))
                continue;
            if (EndsPath(parent, entered))
                return true;
            entered.push_back(parent);
            if (CloseLoop(parent, entered, finished))
                return true;
            entered.pop_back();
        }
        finished.insert(recordNo);
        return false;
    }

    // Of the ancestors, those that stand no nearer than the last generation have no parents.
    std::array<int, 2> GetKnownParents(int recordNo) const {
        return m_nearest.at(recordNo) == m_generations ? std::array{kNoRecord, kNoRecord} : GetParents(recordNo);
    }
    bool IsAncestor(int ancestor, int recordNo) const {
        for (int parent : GetKnownParents(recordNo))
            if (parent == ancestor || (parent != kNoRecord && IsAncestor(ancestor, parent)))
                return true;
        return false;
    }
    double GetKinship(int a, int b) {
        if (a == kNoRecord || b == kNoRecord)
            return 0;
        // Kinship is the same both ways round, so a pair is kept with the lower number first.
        const auto [known, isNew] = m_kinship.try_emplace(std::minmax(a, b));
        if (!isNew)
            return known->second;
        double kinship;
        if (a == b) {
            const auto [father, mother] = GetKnownParents(a);
            kinship = 0.5 + 0.5 * GetKinship(father, mother);
        } else {
            // Only the younger of the two may be replaced by its parents, or the descent of one
            // from the other would be lost. For full siblings of unrelated parents, each parent
            // has 0.5 with itself and 0.25 with either sibling, which gives the siblings 0.5 *
            // (0.25 + 0.25) = 0.25.
            const auto [younger, older] = IsAncestor(a, b) ? std::pair(b, a) : std::pair(a, b);
            const auto [father, mother] = GetKnownParents(younger);
            kinship = 0.5 * (GetKinship(father, older) + GetKinship(mother, older));
        }
        return m_kinship[std::minmax(a, b)] = kinship;
    }

    const CParentTables &m_parents;
    const int m_generations;
    std::vector<int> m_path;
    std::map<int, int> m_nearest; // the first generation of each ancestor
    // Ancestors on the side walked first that the other side has not met yet.
    std::set<int> m_firstSide;
    bool m_isFathersSide = false, m_countsCommon = false;
    std::map<std::pair<int, int>, double> m_kinship;
};

// Dogs whose parents are any others, or only those with lower numbers.
CParentTables MakeDogs(std::mt19937 &random, bool withLoops) {
    const int count = 4 + int(random() % (withLoops ? 12 : 30));
    CParentTables parents;
    const auto pick = [&](int recordNo) {
        // Parents with lower numbers cannot lead back to the dog, so no loop arises, and dog 0 has
        // no parents at all.
        const int range = withLoops ? count : recordNo;
        return range == 0 || random() % 5 == 0 ? kNoRecord : int(random() % range);
    };
    for (int i = 0; i < count; ++i) {
        const int father = pick(i), mother = pick(i);
        parents.Set(i, father, mother);
    }
    return parents;
}

void ExpectSameAsEveryPath(CAncestry &ancestry, const CParentTables &parents, int recordNo, int generations) {
    SCOPED_TRACE(testing::Message() << "dog " << recordNo << ", " << generations << " generations");
    const CEveryPath expected(parents, recordNo, generations);
    const CAncestorLoop loop = ancestry.FindLoop(recordNo, generations);
    ASSERT_EQ(loop.start, expected.loop.start);
    ASSERT_EQ(loop.end, expected.loop.end);
    ASSERT_EQ(loop.path, expected.loop.path);
    const CInbreedingResult result = ancestry.Analyse(recordNo, generations);
    ASSERT_EQ(result.loopEnd, expected.loop.end);
    if (loop.end > 0)
        return;
    // Two parents, four grandparents and so on: for 3 generations, (2 << 3) - 2 = 14 = 2 + 4 + 8.
    EXPECT_EQ(result.possibleAncestors, (2 << generations) - 2);
    EXPECT_EQ(result.generationsReached, expected.reached);
    EXPECT_EQ(result.completeGenerations, expected.complete);
    EXPECT_EQ(result.ancestorsFound, expected.found);
    EXPECT_EQ(result.distinctAncestors, expected.GetDistinct());
    EXPECT_EQ(result.commonAncestors, expected.common);
    EXPECT_EQ(result.repeatedAncestors, expected.repeated);
    ASSERT_DOUBLE_EQ(result.coefficient, expected.coefficient);
}

TEST(Ancestry, GivesWhatEveryPathGives) {
    std::mt19937 random(1);
    // A failed ASSERT leaves only the helper, so HasFailure is needed to stop after the first dog
    // that differs.
    for (int i = 0; i < 1000 && !HasFailure(); ++i) {
        const bool withLoops = i % 2 == 0;
        const CParentTables parents = MakeDogs(random, withLoops);
        // One object serves all the dogs in turn, so anything left over from an earlier dog would
        // show as a difference.
        CAncestry ancestry(parents);
        const int generations = 2 + int(random() % 7);
        for (int recordNo = 0; recordNo < parents.GetSize() && !HasFailure(); ++recordNo)
            ExpectSameAsEveryPath(ancestry, parents, recordNo, generations);
    }
}

TEST(Ancestry, LooksAsFarBackAsItIsAsked) {
    constexpr int kMales = 25;
    CParentTables parents;
    for (int i = 0; i < kMales; ++i)
        parents.Set(i, (i + 1) % kMales, kNoRecord);
    CAncestry ancestry(parents);
    // From dog 3, 16 generations reach dog 19, and the ring of 25 stays open. With 32 the path
    // runs through all 25 dogs and back to dog 3, its first entry.
    EXPECT_EQ(ancestry.FindLoop(3, 16).end, 0);
    EXPECT_EQ(ancestry.FindLoop(3, 32).start, 0);
    EXPECT_EQ(ancestry.FindLoop(3, 32).end, kMales);
}

// Everybody has parents of his own, for more generations than a coefficient can bear.
TEST(Ancestry, TooManyAncestors) {
    constexpr int kGenerations = 15; // which hold 65,534
    CParentTables parents;
    // Numbers the dogs generation by generation: dog 0 has the parents 1 and 2, and theirs are 3
    // to 6. Fourteen generations hold (2 << 14) - 2 = 32,766 ancestors, which must still be
    // accepted.
    for (int i = 0; i < (1 << kGenerations); ++i)
        parents.Set(i, 2 * i + 1, 2 * i + 2);
    CAncestry ancestry(parents);
    EXPECT_FALSE(ancestry.Analyse(0, kGenerations - 1).isTooLarge);
    EXPECT_TRUE(ancestry.Analyse(0, kGenerations).isTooLarge);
}

} // namespace
