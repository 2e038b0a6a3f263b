#pragma once

#include "core/containers/byte_buffer.h"
#include "persist/persistent_object.h"

// A tree of named values: groups, and items with bytes and two numbers.
//
//   item   BYTE 1 | DWORD | DWORD | name | byte buffer
//   group  BYTE 1 | name | WORD count | each entry: WORD 0 item, 1 group; itself
class CNamedDataItem : public CPersistentObject {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    void Reset() { *this = CNamedDataItem(); }
    void Serialize(CArchive &archive) override;

    CByteBuffer m_bytes;
    DWORD m_first = 0, m_second = 0;
    CString m_name;
    BOOL m_flag = FALSE; // not stored
};

class CNamedItemGroup : public CPersistentObject {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    void Reset();
    void Serialize(CArchive &archive) override; // loading adds to the entries

    CPersistentObjectArray<> m_entries;
    CString m_name;

private:
    void SerializeAt(CArchive &archive, int depth);
};
