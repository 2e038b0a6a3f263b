#pragma once

#include "platform/data/files/archive.h"

// The bytes of packed records. Grows by itself, at most 64 KB a step.
//
//   WORD FD04 | WORD 0 | section { DWORD size | the bytes }
class CFlexBuffer {
public:
    BYTE *GetData() { return m_bytes.data(); }
    const BYTE *GetData() const { return m_bytes.data(); }
    DWORD GetSize() const { return DWORD(m_bytes.size()); }
    DWORD GetCapacity() const { return DWORD(m_bytes.capacity()); }

    void Reserve(DWORD more); // room for that many bytes behind those in use
    void Append(const void *bytes, DWORD count);
    void Append(BYTE byte) { Append(&byte, 1); }
    void SetSize(DWORD size); // new bytes are 0
    void Free() { std::vector<BYTE>().swap(m_bytes); }

    void CopyRangeTo(CFlexBuffer &target, DWORD offset, DWORD length) const; // replaces what the target had
    void TakeFrom(CFlexBuffer &other);
    // Of the contents as 32-bit values, the first that equals the key; FALSE when none does.
    BOOL ReplaceDWord(DWORD key, DWORD value);
    void Serialize(CArchive &archive);

private:
    std::vector<BYTE> m_bytes;
};
