/*
 * Passes on WaitHook by reference, so that a caller can set it.
 */
#include "bench/platform/toolkit/waiting.h"

#include "platform/window/core/message_queue.h"

std::function<bool()> &WhileWaiting() { return WaitHook(); }
