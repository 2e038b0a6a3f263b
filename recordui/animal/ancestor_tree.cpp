/*
 * Lays the choices made on a page over the parents in the register. Two maps lead from child to
 * parent; Fill adds what they lack, and walks from the root follow them alone, while DescendsFrom
 * turns to the register for dogs they don't have. For writing, Apply goes upwards from a dog, and
 * BreakLoops then adds hidden choices that the result can't do without. The map of children is a
 * snapshot, so RebuildChildren has to come before CollectDescendants.
 */
#include "recordui/animal/ancestor_tree.h"

#include "db/register.h"
#include "db/storage/entry_no_set.h"
#include "records/read_field.h"

#include <algorithm>
#include <utility>

namespace {

constexpr CAncestorTree::EParent kBoth[] = {CAncestorTree::kFather, CAncestorTree::kMother};
// In the order of EParent, whose values serve as the index.
constexpr int kFields[] = {field::Father, field::Mother};

} // namespace

void CAncestorTree::Reset(CRegister &animals, int root) {
    *this = {};
    m_register = &animals;
    m_root = root;
}

int CAncestorTree::GetParent(int child, EParent which) const {
    const auto entry = m_parents[which].find(child);
    return entry == m_parents[which].end() ? kNoRecord : entry->second;
}

// --- Reading and writing

int CAncestorTree::ReadParent(int child, EParent which) const {
    const int parent = ReadLink(*m_register, child, kFields[which]);
    // A link to a record that is no longer in use counts as none.
    return parent != kNoRecord && m_register->IsUsed(parent) ? parent : kNoRecord;
}

void CAncestorTree::Fill(int recordNo, int generations) {
    if (generations < 1 || recordNo == kNoRecord)
        return;
    // Entries that exist are kept, so choices survive, but the way still leads on through them, as
    // a newly chosen parent has no entries yet. The count of generations ends this even where the
    // records form a loop.
    for (EParent which : kBoth) {
        if (!m_parents[which].contains(recordNo))
            SetParent(recordNo, which, ReadParent(recordNo, which));
        Fill(GetParent(recordNo, which), generations - 1);
    }
}

void CAncestorTree::ForgetHiddenWaysTo(int ancestor, int generations) {
    CEntryNoSet shown;
    shown.Add(m_root);
    Walk(generations, [&](const CVisit &visit) { shown.Add(visit.ancestor); });
    // Shown dogs keep their choices. A hidden one whose choice leads to the ancestor gets back the
    // parent in its record, or none if that one descends from the dog itself. Each change counts
    // at once for the entries after it; just values change, so the iteration stays valid.
    for (EParent which : kBoth)
        for (auto &[dog, parent] : m_parents[which])
            if (const int held = ReadParent(dog, which);
                !shown.Contains(dog) && parent != held && DescendsFrom(parent, ancestor))
                parent = DescendsFrom(held, dog) ? kNoRecord : held;
}

void CAncestorTree::Apply(int recordNo, int generations) const {
    if (generations < 1 || recordNo == kNoRecord || m_register->m_transaction.IsRecordOpen(recordNo))
        return;
    Write(recordNo);
    for (EParent which : kBoth)
        Apply(GetParent(recordNo, which), generations - 1);
}

void CAncestorTree::Write(int recordNo) const {
    CRecord *copy = nullptr;
    // The test for an entry matters: GetParent gives kNoRecord for an unknown dog too, which would
    // wipe out the parent in its record. The copy is opened at the first difference, so a record
    // that already agrees is neither edited nor stamped.
    for (EParent which : kBoth)
        if (m_parents[which].contains(recordNo) && GetParent(recordNo, which) != ReadParent(recordNo, which)) {
            if (!copy)
                copy = m_register->BeginEdit(recordNo);
            copy->SetReference(kFields[which], GetParent(recordNo, which));
        }
    if (copy) {
        copy->StampUpdated();
        m_register->CommitEdit(*copy);
    }
}

void CAncestorTree::BreakLoops() const {
    // With the root's choices alone left in the copy, its DescendsFrom sees all other dogs as the
    // register holds them now.
    CAncestorTree stored = *this; // the root's own record is still open
    for (auto &parents : stored.m_parents)
        std::erase_if(parents, [this](const auto &choice) { return choice.first != m_root; });
    // The condition takes the flag and clears it, so the first pass that writes nothing is the
    // last.
    for (bool hasWritten = true; std::exchange(hasWritten, false);) // one may lead to the next
        for (EParent which : kBoth)
            for (const auto &[dog, parent] : m_parents[which])
                if (const int held = ReadParent(dog, which);
                    parent != held && stored.DescendsFrom(held, dog) && !m_register->m_transaction.IsRecordOpen(dog)) {
                    Write(dog);
                    hasWritten = true;
                }
}

bool CAncestorTree::DescendsFrom(int recordNo, int ancestor) const {
    CEntryNoSet known;
    // A stack of dogs still to follow. The loop stops with the ancestor on top, or with nothing
    // left if he wasn't found; a dog asked about himself is found at once.
    std::vector<int> toFollow{recordNo};
    while (!toFollow.empty() && toFollow.back() != ancestor) {
        const int dog = toFollow.back();
        toFollow.pop_back();
        // Following each dog once keeps a loop in the records from running for ever.
        if (dog != kNoRecord && known.Add(dog))
            for (EParent which : kBoth)
                toFollow.push_back(m_parents[which].contains(dog) ? GetParent(dog, which) : ReadParent(dog, which));
    }
    return !toFollow.empty();
}

// --- Walking

void CAncestorTree::Walk(int generations, const std::function<void(const CVisit &)> &visit) const {
    std::vector<int> path{m_root};
    WalkFrom(path, generations, visit);
}

void CAncestorTree::WalkFrom(std::vector<int> &path, int generations,
                             const std::function<void(const CVisit &)> &visit) const {
    // The path holds the root and the dogs down to the child, so a path of the root alone is
    // generation 0. With 4 generations the last visits have generation 3.
    const int child = path.back(), generation = int(path.size()) - 1;
    if (generation >= generations)
        return;
    for (EParent which : kBoth) {
        const int ancestor = GetParent(child, which);
        // Only the present path counts: a dog that stands on two separate paths is visited on
        // both.
        if (ancestor == kNoRecord || std::ranges::count(path, ancestor))
            continue;
        visit({child, which, ancestor, generation});
        path.push_back(ancestor);
        WalkFrom(path, generations, visit);
        path.pop_back();
    }
}

void CAncestorTree::RebuildChildren(int generations) {
    m_children.clear();
    // A pair that is visited on several paths goes in several times; CollectDescendants sorts that
    // out.
    Walk(generations, [this](const CVisit &visit) { m_children.emplace(visit.ancestor, visit.child); });
}

int CAncestorTree::CollectDescendants(int recordNo, CEntryNoArray &descendants) const {
    descendants.RemoveAll();
    const auto addChildrenOf = [&](int parent) {
        for (auto [child, end] = m_children.equal_range(parent); child != end; ++child)
            if (descendants.Find(child->second) < 0)
                descendants.Add(child->second);
    };
    addChildrenOf(recordNo);
    // The list is its own queue: each dog found has its children added behind it, and those
    // already there are skipped, which ends loops as well. It goes by index because the list may
    // move as it grows.
    for (int i = 0; i < descendants.GetSize(); ++i) // it grows meanwhile
        addChildrenOf(descendants[i]);
    return descendants.GetSize();
}
