#pragma once

#include "platform/data/system/system.h"

#include <utility>

// Letters that are typed into a list seek one item. After a pause, the next one begins anew.
class CTypingPause {
public:
    bool IsOverAtLetter() {          // to be asked at every letter
        constexpr int kPause = 2000; // milliseconds
        const std::int64_t now = System().now();
        return now - std::exchange(m_typedAt, now) >= kPause;
    }

private:
    std::int64_t m_typedAt = 0;
};
