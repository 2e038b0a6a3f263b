/*
 * Keeps equally sized keys in one block of bytes, with a count of how many from the front are
 * valid. Ensure extends that front, making each key from its predecessor, and OutdateFrom can only
 * shorten it. So a change at a position has to be reported through OutdateFrom, and Ensure has to
 * run before a key is read.
 */
#include "db/index/run_keys.h"

#include "core/containers/item_bytes.h"
#include "db/record/record.h"
#include "db/storage/entry_no_array.h"

#include <algorithm>

// Only kind 0 has keys. A positive kind is lowered to 0; a negative one stays and gets key size 0.
CRunKeys::CRunKeys(const CRecord &prototype)
    : m_prototype(prototype), m_kind(std::min(prototype.GetRunKeyKind(), 0)),
      m_keySize(m_kind == 0 ? prototype.GetRunKeySize() : 0) {}

std::span<const BYTE> CRunKeys::operator[](int position) const {
    return std::span(m_keys).subspan(std::size_t(position) * m_keySize, m_keySize);
}

std::span<BYTE> CRunKeys::GetPlace(int position) {
    return std::span(m_keys).subspan(std::size_t(position) * m_keySize, m_keySize);
}

void CRunKeys::OutdateFrom(int position) { m_validCount = std::min(m_validCount, position); }

void CRunKeys::Ensure(const CEntryNoArray &entries, int lastPosition) {
    lastPosition = std::min(lastPosition, entries.GetSize() - 1);
    // Entries may have gone since the last call. With none left, lastPosition is -1 and the count
    // 0, so the next test returns before entries[0] is touched.
    OutdateFrom(entries.GetSize());
    if (m_keySize == 0 || lastPosition < m_validCount)
        return;
    m_keys.resize(std::size_t(entries.GetSize()) * m_keySize);
    if (m_validCount == 0) {
        m_prototype.RunKeyFirst(m_kind, GetPlace(0), entries[0]);
        m_validCount = 1;
    }
    // The count itself is the loop variable: with 3 valid keys and lastPosition 5, keys 3, 4 and 5
    // are made and the count ends at 6.
    for (int &next = m_validCount; next <= lastPosition; ++next)
        m_prototype.RunKeyNext(m_kind, GetPlace(next), (*this)[next - 1], entries[next]);
}

void CRunKeys::Serialize(CArchive &archive) {
    if (archive.IsStoring()) {
        archive << WORD(m_kind) << WORD(m_keySize);
        if (m_keySize != 0)
            StoreItemBytes(archive, m_keySize, m_keys);
        archive << DWORD(m_validCount);
        return;
    }
    WORD kind, keySize;
    DWORD validCount;
    archive >> kind >> keySize;
    // The cast through short brings back a negative kind: -1 is stored as 65535.
    m_kind = short(kind);
    m_keys = keySize != 0 ? LoadItemBytes(archive, keySize) : std::vector<BYTE>();
    archive >> validCount;

    const std::size_t count = keySize != 0 ? m_keys.size() / keySize : 0;
    // The stored count cannot exceed the keys that were really loaded.
    m_validCount = int(std::min<std::size_t>(validCount, count));
    if (keySize != m_keySize) {
        m_keys.assign(count * m_keySize, 0);
        m_validCount = 0;
    }
}
