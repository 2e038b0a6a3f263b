/*
 * Finds the command for a key press by going through the table in order; the first match wins.
 */
#include "platform/window/frames/accelerators.h"

#include "platform/data/system/system.h"

UINT FindAccelerator(const std::vector<CAccelerator> *table, const MSG &message) {
    if (!table || (message.message != WM_KEYDOWN && message.message != WM_SYSKEYDOWN))
        return 0;
    // All three modifiers must agree, so Ctrl+Shift+S does not match an entry for Ctrl+S.
    const auto isDown = System().isKeyDown;
    for (const CAccelerator &entry : *table)
        if (UINT(entry.key) == message.wParam && entry.control == isDown(VK_CONTROL) &&
            entry.shift == isDown(VK_SHIFT) && entry.alt == isDown(VK_MENU))
            return entry.id;
    return 0;
}
