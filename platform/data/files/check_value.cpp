/*
 * Takes bytes into the check value sixteen at a time, with the old value folded into the first
 * two, and the rest singly.
 */
#include "platform/data/files/check_value.h"

void CCheckValue::FeedBytes(const BYTE *bytes, std::size_t count) {
    for (; count >= kStep; count -= kStep, bytes += kStep) {
        WORD next = kTables[kStep - 1][(m_value & 0xFF) ^ bytes[0]] ^ kTables[kStep - 2][m_value >> 8 ^ bytes[1]];
        for (int i = 2; i < kStep; ++i)
            next ^= kTables[kStep - 1 - i][bytes[i]];
        m_value = next;
    }
    for (; count > 0; --count)
        FeedByte(*bytes++);
}
