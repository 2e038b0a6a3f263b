/*
 * Holds the records of one block of kSlots numbers, packed in a single buffer and, where needed,
 * unpacked as objects. UnpackRecord makes an object from the buffer, SetRecord puts one in place
 * and marks it dirty, and Repack writes dirty ones back into the buffer. FreeCleanRecords can then
 * drop objects that the buffer can restore. The bit masks m_loaded and m_dirty, one bit per slot,
 * tie these steps together. Serialize writes just the buffer and its offsets, so changes must be
 * repacked before storing.
 */
#include "db/storage/cluster.h"

#include "core/program/errors.h"
#include "db/record/packed_record.h"
#include "db/register.h"

#include <algorithm>
#include <bit>

namespace {

constexpr WORD kMark = 0xFD07;
constexpr WORD kVersion = 1;
constexpr UINT kInvalid = 8007;

// The offsets as they stand in the file, one after the other in the narrowest width that holds the last one.
template <class Offset, class Offsets> void StoreOffsets(CArchive &archive, const Offsets &offsets) {
    std::array<Offset, std::tuple_size_v<Offsets>> stored;
    std::copy(offsets.begin(), offsets.end(), stored.begin());
    archive.Write(stored.data(), sizeof stored);
}

template <class Offset, class Offsets> void LoadOffsets(CArchive &archive, Offsets &offsets, int errorCode) {
    std::array<Offset, std::tuple_size_v<Offsets>> stored;
    // A short read would leave offsets undefined, so it is an error.
    if (archive.Read(stored.data(), sizeof stored) < sizeof stored)
        ThrowFileFormatError(kInvalid, errorCode);
    std::copy(stored.begin(), stored.end(), offsets.begin());
}

} // namespace

// Each slot has two parts, back references and then fields, and each part ends where the next
// begins. Slot 3 uses offsets 6, 7 and 8. The result points into m_buffer and must not be used
// once that has been replaced.
CCluster::CPackedEntry CCluster::GetPacked(int slot) const {
    const BYTE *const data = m_buffer.GetData();
    const DWORD *const offsets = &m_offsets[2 * slot];
    return {{data + offsets[0], data + offsets[1]}, {data + offsets[1], data + offsets[2]}};
}

BOOL CCluster::UnpackRecord(CRegister &reg, int slot, BOOL withBackRefs) {
    const auto makeRecord = [&] {
        std::unique_ptr<CRecord> record = reg.Schema().m_makeRecord(reg);
        record->m_recordNo = m_number * kSlots + slot;
        return record;
    };
    const CPackedEntry packed = GetPacked(slot);
    std::unique_ptr<CRecord> record = makeRecord();
    // Back references are unpacked only on request; if they fail, the fields are not tried.
    const BOOL isSound =
        (!withBackRefs || record->m_backRefs.Unpack(packed.backRefs)) && ::UnpackRecord(*record, packed.fields);
    // A fresh blank record takes the place of one that failed halfway, so the slot is filled
    // either way and the result alone tells of the damage.
    SetRecord(slot, isSound ? std::move(record) : makeRecord());
    // SetRecord has marked the slot dirty, yet it holds nothing new. With the bit cleared, Repack
    // copies the old bytes, even those of a record that could not be read.
    m_dirty &= ~(1u << slot);
    return isSound;
}

// Hands the former record to the caller. A null record is allowed: it marks the slot as loaded and
// dirty, and Repack then stores nothing for it.
std::unique_ptr<CRecord> CCluster::SetRecord(int slot, std::unique_ptr<CRecord> record) {
    if (!m_records)
        m_records = std::make_unique<CRecords>();
    m_loaded |= 1u << slot;
    m_dirty |= 1u << slot;
    std::unique_ptr<CRecord> before = std::exchange((*m_records)[slot], std::move(record));
    // Adds 1 when an empty slot is filled, subtracts 1 when a slot is emptied and changes nothing
    // on replacement. At 0 the whole array is released.
    m_recordCount += int(GetRecord(slot) != nullptr) - int(before != nullptr);
    if (m_recordCount == 0)
        m_records.reset();
    return before;
}

void CCluster::Repack(DWORD usedNumbers) {
    // An unused number loses its bytes only when some slot is dirty, as otherwise nothing is
    // rebuilt.
    if (m_dirty == 0)
        return;
    // Built apart, because clean slots are copied from m_buffer by way of the old offsets; both
    // are replaced after the loop.
    CFlexBuffer packed;
    packed.Reserve(m_buffer.GetSize() + 1024);
    std::array<DWORD, 2 * kSlots + 1> offsets{};
    for (int slot = 0; slot < kSlots; ++slot) {
        const bool isUsed = usedNumbers >> slot & 1, isDirty = m_dirty >> slot & 1;
        const CRecord *const record = GetRecord(slot);
        // Changed records are packed anew, clean used ones keep their old bytes, and unused or
        // emptied slots get two parts of length 0.
        if (isUsed && isDirty && record) {
            record->m_backRefs.Pack(packed);
            offsets[2 * slot + 1] = packed.GetSize();
            PackRecord(*record, packed);
        } else {
            const CPackedEntry old = isUsed && !isDirty ? GetPacked(slot) : CPackedEntry();
            packed.Append(old.backRefs.data(), DWORD(old.backRefs.size()));
            offsets[2 * slot + 1] = packed.GetSize();
            packed.Append(old.fields.data(), DWORD(old.fields.size()));
        }
        offsets[2 * slot + 2] = packed.GetSize();
    }
    packed.CopyRangeTo(m_buffer, 0, packed.GetSize()); // without the room left for more
    m_offsets = offsets;

    // A held record stays dirty, so the next Repack packs it again and FreeCleanRecords leaves it
    // in place.
    for (int slot = 0; slot < kSlots; ++slot)
        if (const CRecord *record = GetRecord(slot); !record || !record->IsHeld())
            m_dirty &= ~(1u << slot);
}

int CCluster::FreeCleanRecords(DWORD pinned) {
    const int before = m_recordCount;
    // Each round clears the lowest bit, for example 1100 to 1000 in binary. A loaded slot without
    // a record just loses its mark and does not count in the result.
    for (DWORD left = m_loaded & ~m_dirty & ~pinned; left != 0; left &= left - 1) {
        const int slot = std::countr_zero(left);
        m_loaded &= ~(1u << slot);
        if (GetRecord(slot)) {
            (*m_records)[slot].reset();
            --m_recordCount;
        }
    }
    if (m_recordCount == 0)
        m_records.reset();
    return before - m_recordCount;
}

void CCluster::Serialize(CArchive &archive) {
    const DWORD size = m_buffer.GetSize();
    if (archive.IsStoring()) {
        // The last offset equals the size of the buffer and none is larger, so the size decides
        // the width: 300 bytes need WORD offsets.
        const BYTE width = size <= 0xFF ? 0 : size <= 0xFFFF ? 1 : 2;
        archive << kMark << kVersion;
        archive.BeginCrcSection();
        archive << width;
        width == 0   ? StoreOffsets<BYTE>(archive, m_offsets)
        : width == 1 ? StoreOffsets<WORD>(archive, m_offsets)
                     : StoreOffsets<DWORD>(archive, m_offsets);
        archive.EndCrcSection();
        m_buffer.Serialize(archive);
        return;
    }
    WORD mark, version;
    archive >> mark;
    if (mark != kMark)
        ThrowFileFormatError(8032, 1);
    archive >> version;
    if (version > kVersion)
        ThrowFileFormatError(8073, 2);
    archive.BeginCrcSection();
    BYTE width;
    archive >> width;
    if (width > 2)
        ThrowFileFormatError(kInvalid, 6);
    width == 0   ? LoadOffsets<BYTE>(archive, m_offsets, 3)
    : width == 1 ? LoadOffsets<WORD>(archive, m_offsets, 4)
                 : LoadOffsets<DWORD>(archive, m_offsets, 5);
    if (!archive.EndCrcSection())
        ThrowFileFormatError(kInvalid, 7);
    m_buffer.Serialize(archive);
    // Has to wait for the buffer, whose size the last offset must match.
    if (!CheckOffsets())
        ThrowFileFormatError(kInvalid, 8);
}

// Starting at 0, never falling and ending at the buffer's size, the offsets keep every range that
// GetPacked forms within the buffer.
BOOL CCluster::CheckOffsets() const {
    return m_offsets.front() == 0 && m_offsets.back() == m_buffer.GetSize() &&
           std::is_sorted(m_offsets.begin(), m_offsets.end());
}
