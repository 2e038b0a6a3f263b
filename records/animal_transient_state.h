#pragma once

#include "db/storage/transient_state.h"
#include "platform/data/base/collections.h"
#include "records/ancestry.h"

// What needs all dogs at once: their parents, what follows from them, and the words that are in use.
//
//   the base's block | BYTE A5 | BYTE 0 | section { parent tables }
class CAnimalTransientState : public CRegTransientState {
public:
    explicit CAnimalTransientState(CRegister &reg) : CRegTransientState(reg) {}

    int GetFather(int recordNo) const { return m_parents.GetFather(recordNo); } // or kNoRecord
    int GetMother(int recordNo) const { return m_parents.GetMother(recordNo); }
    // Nothing is computed while a transaction is open: all zero.
    CInbreedingResult GetInbreeding(int recordNo, int generations);
    CString CheckLoopText(int recordNo, int generations); // empty: no loop

    // Sorted, each once.
    const CStringArray &GetTitles() { return GetWords().titles; }
    const CStringArray &GetBreeds() { return GetWords().breeds; }
    const CStringArray &GetVarieties() { return GetWords().varieties; }

    void Serialize(CArchive &archive) override;
    void LoadOldFormat(CArchive &archive) override;
    void RollBackTransaction() override;
    void CommitTransaction(int mode) override;
    void OnRecordStored(int recordNo) override;
    void OnRecordChanged(int recordNo) override;
    void OnRecordRemoved(int recordNo) override;
    BOOL AgreesWith(int recordNo, const CPackedLinks &links) const override;
    void Rebuild() override;

    // --- Checks for inconsistencies (animal_checks.cpp)
    enum Checks { ParentSex = 1, Loops8 = 4, Loops16 = 8, Loops32 = 16 };
    void ListChecks(std::vector<CCheckChoice> &choices) const override;
    BOOL RunChecks(CProgress &progress, UINT flags, CStringArray &findings) override;

private:
    struct CWordsInUse {
        CStringArray titles, breeds, varieties;
    };
    CWordsInUse &GetWords(); // collected when they are first asked for, then only added to
    void AddWords(int recordNo);

    void SetParents(int recordNo, int father, int mother);
    CString DescribeLoop(const CAncestorLoop &loop) const;

    std::vector<BYTE> GetSexes() const; // by record number
    std::vector<bool> FindParentsOfWrongSex(const std::vector<BYTE> &sexes) const;
    void CheckParentSex(int recordNo, int sex, int role, CStringArray &findings) const;

    struct CParents {
        int recordNo, father, mother;
    };
    CParentTables m_parents;            // changed at once, also inside a transaction
    std::vector<CParents> m_oldParents; // to be put back by a roll-back, the newest first
    CAncestry m_ancestry{m_parents};
    std::unique_ptr<CWordsInUse> m_words;
};
