/*
 * Checks UTF-8 in one pass by counting the continuation bytes that are still due.
 */
#include "core/texts/utf8.h"

#include "platform/data/base/types.h"

bool IsValidUtf8(std::string_view bytes) {
    int pending = 0;
    for (const BYTE byte : bytes) {
        // A continuation byte must come exactly when one is due.
        if (((byte & 0xC0) == 0x80) != (pending > 0) || byte == 0xC0 || byte == 0xC1 || byte > 0xF4)
            return false;
        // A lead byte of 0xE2 calls for two more.
        pending = pending > 0 ? pending - 1 : byte >= 0xF0 ? 3 : byte >= 0xE0 ? 2 : byte >= 0xC0;
    }
    return pending == 0;
}
