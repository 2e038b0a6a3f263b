#pragma once

// Caps Lock and Num Lock as the X server has them; off where there is none.
struct CLockKeys {
    bool caps = false, num = false;
};
CLockKeys GetLockKeys();
