#pragma once

#include "platform/data/system/system.h"

// Long work looks after its window about twenty times a second, not after each of its steps.
class CRefreshTimer {
public:
    bool IsDue() { // at once the first time
        constexpr int kMilliseconds = 50;
        const std::int64_t now = System().now();
        if (now >= m_last && now < m_last + kMilliseconds)
            return false;
        m_last = now;
        return true;
    }

private:
    std::int64_t m_last = -1000;
};
