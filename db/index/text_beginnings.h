#pragma once

#include "core/texts/compare.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cstring>
#include <string_view>
#include <vector>

// How some texts begin, by record number. A search through a large index reads records that lie far apart in memory,
// which takes most of its time; these letters decide nearly every step without the record.
class CTextBeginnings {
public:
    static constexpr int kLetters = 44;         // most names are shorter
    using Letters = std::array<BYTE, kLetters>; // as places in the order of letters, above 0; zeros follow the end

    static Letters GetLetters(std::string_view text) {
        Letters letters{};
        std::transform(text.begin(), text.begin() + std::min<std::size_t>(text.size(), kLetters), letters.begin(),
                       [](char character) { return BYTE(GetSortPlace(character) + 1); });
        return letters;
    }

    // Null when it is not known.
    const Letters *Find(int recordNo) const {
        const std::size_t slot = recordNo % kSlots;
        return slot < m_slots.size() && m_slots[slot].recordNo == recordNo ? &m_slots[slot].letters : nullptr;
    }
    const Letters &Add(int recordNo, std::string_view text) {
        const std::size_t slot = recordNo % kSlots;
        if (slot >= m_slots.size())
            m_slots.resize(std::bit_ceil(slot + 1));
        m_slots[slot] = {recordNo, GetLetters(text)};
        return m_slots[slot].letters;
    }
    void Remove(int recordNo) {
        if (Find(recordNo))
            m_slots[recordNo % kSlots].recordNo = -1;
    }
    void RemoveAll() { m_slots = {}; }

private:
    static constexpr int kSlots = 1 << 18;
    struct CSlot {
        int recordNo = -1;
        Letters letters{};
    };
    std::vector<CSlot> m_slots; // none before the first search, and few for few records
};
