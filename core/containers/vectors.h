#pragma once

#include "platform/data/files/archive.h"

// Values of a fixed size, in a stored form that many blocks contain.
//
//   WORD FD03 | WORD 0 | section { DWORD item size | DWORD count | the items }
template <class Item> class CItemVector : public CObject, public CArray<Item> {
public:
    void Serialize(CArchive &archive) override;
    void CountArchiveSize(CArchive &archive) override;

    // TRUE when no value occurs twice; otherwise the position of the first item that repeats an earlier one.
    BOOL FindFirstDuplicate(int &position) const;
};
using CSignedDWordVector = CItemVector<LONG>;
extern template class CItemVector<LONG>;

// Ids of record fields, up to 88, in an order of their owner, each at most once.
//
//   BYTE 1 | WORD count | each id as WORD | WORD 1 when it has a lookup table
class CFieldIdArray {
public:
    static constexpr int kMaxFieldId = 88;

    CFieldIdArray() = default;
    CFieldIdArray(std::initializer_list<int> ids) : m_ids(ids) {}

    int GetSize() const { return m_ids.GetSize(); }
    bool IsEmpty() const { return m_ids.IsEmpty(); }
    int operator[](int position) const { return m_ids[position]; }
    auto begin() const { return m_ids.begin(); }
    auto end() const { return m_ids.end(); }

    int IndexOf(int id) const; // -1 when absent
    BOOL Contains(int id) const { return IndexOf(id) >= 0; }

    void Add(int id) { InsertAt(GetSize(), id); }
    void InsertAt(int position, int id);
    void AddMissing(const CFieldIdArray &other);
    BOOL Remove(int id);
    void RemoveAll(const CFieldIdArray &other);
    void RemoveAll();

    // Makes IndexOf a single step until the next change.
    void BuildLookup();
    void Serialize(CArchive &archive);

    friend bool operator==(const CFieldIdArray &a, const CFieldIdArray &b) { return a.m_ids == b.m_ids; }

private:
    CArray<int> m_ids;
    std::vector<int> m_positions; // by id; empty = no table
};
