#pragma once

#include "db/storage/transient_state.h"
#include "platform/data/base/collections.h"

#include <string>
#include <unordered_map>

// What needs all contacts at once: whose a kennel name is, and the titles in use. A contact with a new kennel name is
// offered as breeder and owner of the dogs that are named after the kennel.
class CContactTransientState : public CRegTransientState {
public:
    using CRegTransientState::CRegTransientState;

    static CStringArray SplitPrefixes(const CString &text); // "Foo, Jones (Kennels, Ltd)"
    int LookUpPrefix(const CString &name); // a contact, whatever the case; kNoRecord for an unknown name
    int GetLongestPrefixSpaces();          // blanks in the longest kennel name
    const CStringArray &GetTitlesInUse();  // sorted

    void RollBackTransaction() override;
    void NotifyCommit(int mode, const CEntryNoSet &added, const CEntryNoSet &changed) override;
    void Propagate(int mode, const CEntryNoSet &added, const CEntryNoSet &changed) override;
    void OnRecordStored(int recordNo) override;
    void OnRecordChanged(int recordNo) override;
    void OnRecordRemoved(int recordNo) override;
    void Rebuild() override;

    enum Checks { DuplicatePrefixes = 2 };
    void ListChecks(std::vector<CCheckChoice> &choices) const override;
    BOOL RunChecks(CProgress &progress, UINT flags, CStringArray &findings) override;

private:
    struct CNewPrefix {
        CString name;
        int contact;
    };
    void BuildPrefixMap();
    void QueueNewPrefixes(const CEntryNoSet &added, const CEntryNoSet &changed);
    void OfferPrefixes(int linkField); // breeder or owner
    void AddTitleInUse(int recordNo);

    std::vector<CNewPrefix> m_newPrefixes;
    std::unordered_map<std::string, int> m_prefixes; // in capitals
    bool m_hasPrefixes = false;
    int m_longestPrefixSpaces = 0;
    CStringArray m_titlesInUse;
    bool m_hasTitles = false;
};
