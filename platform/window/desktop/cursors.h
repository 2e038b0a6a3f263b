#pragma once

// Private to the layer.

#include "platform/window/drawing/tools.h"

class QCursor;

const QCursor &GetQCursor(HCURSOR cursor); // the arrow for an empty handle
