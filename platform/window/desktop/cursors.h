#pragma once

// Private to the layer.

#include "platform/window/drawing/tools.h"

class QCursor;

HCURSOR CreateCursor(const QImage &image, CPoint hotSpot); // for the whole run
const QCursor &GetQCursor(HCURSOR cursor);                 // the arrow for an empty handle
