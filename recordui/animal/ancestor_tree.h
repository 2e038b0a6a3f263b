#pragma once

#include "db/record_numbers.h"

#include <functional>
#include <unordered_map>
#include <vector>

class CEntryNoArray;
class CRegister;

// Fathers and mothers as the Ancestors page shows them, until OK writes them into the records. A parent that it has,
// even none, is never read again.
class CAncestorTree {
public:
    enum EParent { kFather, kMother };

    void Reset(CRegister &animals, int root);
    int GetRoot() const { return m_root; }

    int GetParent(int child, EParent which) const; // kNoRecord when it has none, or does not know
    void SetParent(int child, EParent which, int parent) { m_parents[which][child] = parent; }
    bool DescendsFrom(int recordNo, int ancestor) const; // or is he himself; at any distance, in the register too
    void Fill(int recordNo, int generations);            // from the register
    // Choices for dogs that are shown no more, as far as these descend from him by them.
    void ForgetHiddenWaysTo(int ancestor, int generations);
    // Inside a transaction. A record that is open in a window is left alone, with its ancestors.
    void Apply(int recordNo, int generations) const;
    // Afterwards. What was chosen for a dog that is shown no more counts if he would be his own ancestor without it.
    void BreakLoops() const;

    // Depth first, fathers first. A dog that would repeat on its own path is neither visited nor followed.
    struct CVisit {
        int child;
        EParent which;
        int ancestor;
        int generation; // 0 for the parents of the root
    };
    void Walk(int generations, const std::function<void(const CVisit &)> &visit) const;

    // --- Downwards, as it was at the last rebuild
    void RebuildChildren(int generations);
    int CollectDescendants(int recordNo, CEntryNoArray &descendants) const; // how many

private:
    int ReadParent(int child, EParent which) const;
    void Write(int recordNo) const;
    void WalkFrom(std::vector<int> &path, int generations, const std::function<void(const CVisit &)> &visit) const;

    CRegister *m_register = nullptr;
    int m_root = kNoRecord;
    std::unordered_map<int, int> m_parents[2];
    std::unordered_multimap<int, int> m_children;
};
