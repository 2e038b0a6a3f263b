#pragma once

#include <functional>

// What runs in place of sleeping when the program waits for its user.
std::function<bool()> &WhileWaiting();
