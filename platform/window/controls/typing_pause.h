#pragma once

#include "platform/data/system/system.h"

// Letters that are typed into a list seek one item. After a pause, the next one begins anew.
class CTypingPause {
public:
    bool IsOver() const {
        constexpr int kPause = 2000; // milliseconds
        return System().now() - m_typedAt >= kPause;
    }
    void Restart() { m_typedAt = System().now(); } // at every letter, and when one is taken back

private:
    std::int64_t m_typedAt = 0;
};
