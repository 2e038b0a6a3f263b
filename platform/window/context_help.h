#pragma once

// Private to the layer.

#include "platform/window/window_tree.h"

void RunContextHelp(CNode &top); // until the next click or Escape
