#pragma once

#include "platform/data/files/archive.h"

#include <span>
#include <vector>

class CEntryNoArray;
class CRecord;

// What a kind of record may carry along the entries of an index, such as a running total: each key is made from the one
// before it, so a change at one position outdates all keys from there on. Dogs and contacts have none.
//
//   WORD kind | WORD key size | unless that is 0, the keys (item_bytes.h) | DWORD number of valid keys
class CRunKeys {
public:
    explicit CRunKeys(const CRecord &prototype);
    void Serialize(CArchive &archive); // keys of another size than the kind's are not valid

    void Ensure(const CEntryNoArray &entries, int lastPosition);
    void OutdateFrom(int position);
    int GetValidCount() const { return m_validCount; }
    std::span<const BYTE> operator[](int position) const; // a valid one

private:
    std::span<BYTE> GetPlace(int position);

    const CRecord &m_prototype;
    int m_kind;
    const int m_keySize;
    std::vector<BYTE> m_keys;
    int m_validCount = 0;
};
