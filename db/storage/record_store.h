#pragma once

#include "db/storage/allocation_map.h"
#include "db/storage/cluster.h"

#include <unordered_map>

// All records of a register: packed in clusters, and as objects where they are in use. Objects are made on demand and
// freed by trimming, those of the clusters used least recently first. A held record (CRecord::IsHeld, Pin) stays.
class CRecordStore {
public:
    explicit CRecordStore(CRegister &reg);
    ~CRecordStore();

    CRegisterAllocationMap m_numbers;

    // --- Reading. The number is a used one, or that of a new record. Damage ends the program.
    CRecord &GetRecord(int recordNo);
    CRecord *FindLoadedRecord(int recordNo) const; // null: only packed
    // Of a record that is not loaded; valid until the store changes.
    CCluster::CPackedEntry GetPacked(int recordNo) const;
    int CountBackRefs(int recordNo, LinkRoles roles) const;

    // --- Placing objects. They say their number themselves.
    void Insert(std::unique_ptr<CRecord> record);
    std::unique_ptr<CRecord> Replace(std::unique_ptr<CRecord> record); // returns the old object
    void Remove(int recordNo);                                         // its number stays used
    void MarkDirty(int recordNo);

    void Pin(int recordNo) { ++m_pins[recordNo]; }
    void Unpin(int recordNo);

    // --- Memory
    void SetLimits(int limit, int target) { m_limit = limit, m_target = target; }
    static int GetUnpackedRecordLimit(); // by the preference "MaxCacheSize" or by the machine
    int GetLimit() const { return m_limit; }
    int GetLoadedCount() const { return m_loadedCount; }
    // When more than the limit are loaded, down to the target. Inside a transaction, where many may be held, it looks
    // again only after many more have been loaded.
    void Trim(BOOL insideTransaction);

    // --- For repair and checks: without the stop box
    BOOL Salvage(int recordNo); // drops its back-references; a record that is damaged is gone: FALSE
    int GetClusterCount() const { return int(m_clusters.size()); }
    CCluster *GetCluster(int number) const { // null: holds no record
        return number < GetClusterCount() ? m_clusters[number].get() : nullptr;
    }
    void RepackCluster(int number);

    void Reset(); // pins stay
    // The allocation map, then each cluster that has records behind its number as DWORD.
    void Serialize(CArchive &archive);

private:
    CCluster &TouchCluster(int recordNo); // puts it in front
    void Unlink(CCluster &cluster);
    DWORD GetPinned(int cluster) const;

    CRegister &m_register;
    std::vector<std::unique_ptr<CCluster>> m_clusters;
    CCluster *m_newest = nullptr, *m_oldest = nullptr; // of those with objects
    std::unordered_map<int, int> m_pins;               // how often, by record number
    int m_loadedCount = 0;
    int m_limit, m_target;
    int m_nextTrim = 0; // inside a transaction, nothing is done before more than that are loaded
};
