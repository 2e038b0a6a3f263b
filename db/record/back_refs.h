#pragma once

#include "db/record_numbers.h"
#include "platform/data/base/types.h"

#include <cstdint>
#include <initializer_list>
#include <span>
#include <vector>

class CFlexBuffer;

// A link, as the record that it leads to remembers it.
//
//   bits 0-19 referring record | bits 20-23 its register | bits 24-29 role of the link | word 0: a free place
struct CBackRef {
    int recordNo, registerNo, role;

    static CBackRef FromWord(DWORD word) {
        return {int(word & 0xFFFFF), int(word >> 20 & 0xF), int(word >> 24 & 0x3F)};
    }
    DWORD GetWord() const { return DWORD(recordNo) | DWORD(registerNo) << 20 | DWORD(role) << 24; }
};

// A set of roles, one bit each.
using LinkRoles = std::uint64_t;
constexpr LinkRoles RoleSet(std::initializer_list<int> roles) {
    LinkRoles set = 0;
    for (int role : roles)
        set |= LinkRoles(1) << role;
    return set;
}
constexpr bool HasRole(LinkRoles roles, int role) { return roles >> role & 1; }

// The links that lead to one record, in no order and with free places among them.
//
//   DWORD number of links | the words, free places included
class CBackRefs {
public:
    int GetCount() const { return m_count; }
    std::span<const DWORD> GetWords() const { return m_words; }
    void Add(const CBackRef &link); // into a free place
    void Remove(const CBackRef &link);
    void Clear() { *this = CBackRefs(); }

    int CountRoles(LinkRoles roles) const;
    std::vector<int> CollectReferrers(LinkRoles roles) const; // record numbers, in the order of the words

    void Pack(CFlexBuffer &packed) const;
    BOOL Unpack(std::span<const BYTE> packed);                            // FALSE when damaged
    static int CountRoles(std::span<const BYTE> packed, LinkRoles roles); // -1 when damaged

private:
    int FindWord(DWORD word); // -1: none; 0 finds a free place

    std::vector<DWORD> m_words;
    int m_count = 0;
    int m_lastPlace = 0; // where the last search ended
};
