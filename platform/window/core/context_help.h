#pragma once

// Private to the layer. Shift+F1: the next click asks what something is for, instead of using it.

#include "platform/window/core/window_tree.h"

void BeginContextHelp(const CNode &top);
bool HandleContextHelp(const MSG &message); // TRUE: the message belongs to it
