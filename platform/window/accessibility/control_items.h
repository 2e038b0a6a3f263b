#pragma once

// Private to the layer.

#include "platform/window/accessibility/spoken_items.h"
#include "platform/window/core/window_tree.h"

// Those of a list box, a combo box, a tree, tabs, a menu or its bar, or what a window of the program says of itself.
// Never null; made for one use.
std::shared_ptr<const CSpokenItems> FindSpokenItems(const CNode &node);
