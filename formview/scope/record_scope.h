#pragma once

#include "db/record_numbers.h"
#include "db/storage/allocation_map.h"

#include <vector>

class CRegister;
class CRegisterIndex;

// Which records something is done with: printed, exported, deleted. Whoever walks them takes a copy.
//
//     for (int recordNo = scope.First(); recordNo != kNoRecord; recordNo = scope.Next())
class CRecordScope {
public:
    enum EKind : int {
        kDefault,     // only asked for: the current record
        kListedOrAll, // only asked for: all when none is listed
        kCurrent,
        kListed, // in the order of the index
        kAll,    // by number
        kSet,    // by number
        kArray,
    };

    CRecordScope() = default;
    CRecordScope(CRegisterIndex *index, int currentRecord, int kind);

    int GetCount() const;
    int First(BOOL backwards = FALSE); // only what is listed can be walked backwards
    int Next();
    std::vector<int> GetRecordNos() const; // the whole walk

    CRegister *m_register = nullptr;
    CRegisterIndex *m_index = nullptr;
    int m_currentRecord = kNoRecord;
    int m_kind = kCurrent;
    CRegisterAllocationMap m_recordSet;
    std::vector<int> m_recordArray;

private:
    const CRegisterAllocationMap &GetNumbers() const;

    int m_position = 0; // of the next one
    int m_step = 1;
};
