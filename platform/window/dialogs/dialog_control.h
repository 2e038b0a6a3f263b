#pragma once

#include "platform/data/resources/resources.h"

// One control of a dialog source, at a place in pixels, as the last child of any window.
HWND CreateDialogControl(const CControlSource &source, const CRect &place, HWND parent);
