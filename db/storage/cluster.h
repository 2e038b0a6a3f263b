#pragma once

#include "db/record/record.h"
#include "persist/flex_buffer.h"

#include <array>

// The records of 32 numbers in a row, packed one behind the other, and those of them that are in use as objects. An
// object replaces its packed form until the cluster is packed again; "dirty" is one that differs from it.
//
//   WORD FD07 | WORD 1 | section { BYTE width 0, 1 or 2 | 65 offsets as BYTEs, WORDs or DWORDs } | buffer
//   (flex_buffer.h)
//
//   slot s of the buffer:  offset 2s      links to the record (back_refs.h)
//                          offset 2s + 1  its fields (packed_record.h)
//                          offset 2s + 2  the next slot; all three are equal where there is no record
class CCluster {
public:
    static constexpr int kSlots = 32;

    explicit CCluster(int number) : m_number(number) {}
    int GetNumber() const { return m_number; } // its records begin at 32 times that

    struct CPackedEntry {
        std::span<const BYTE> backRefs, fields; // both empty: no record
    };
    CPackedEntry GetPacked(int slot) const; // as it was packed last

    bool IsLoaded(int slot) const { return m_loaded >> slot & 1; }
    CRecord *GetRecord(int slot) const { return m_records ? (*m_records)[slot].get() : nullptr; }
    int GetRecordCount() const { return m_recordCount; }
    // FALSE when it is damaged; the object then has no values.
    BOOL UnpackRecord(CRegister &reg, int slot, BOOL withBackRefs = TRUE);

    // An empty pointer leaves the slot empty. Returns what was there.
    std::unique_ptr<CRecord> SetRecord(int slot, std::unique_ptr<CRecord> record);
    void MarkDirty(int slot) { m_dirty |= 1u << slot & m_loaded; }

    // Dirty records are packed anew, the others copied; what has no used number is dropped. The objects stay, and those
    // that are held stay dirty: they may change at any time.
    void Repack(DWORD usedNumbers);
    int FreeCleanRecords(DWORD pinned); // held ones are never clean; returns how many

    void Serialize(CArchive &archive); // stores what was packed last

    CCluster *m_newer = nullptr, *m_older = nullptr; // in the store's order of use

private:
    using CRecords = std::array<std::unique_ptr<CRecord>, kSlots>;
    BOOL CheckOffsets() const;

    int m_number;
    DWORD m_loaded = 0, m_dirty = 0;
    int m_recordCount = 0;
    std::unique_ptr<CRecords> m_records; // only while there are any
    std::array<DWORD, 2 * kSlots + 1> m_offsets{};
    CFlexBuffer m_buffer;
};
