#pragma once

// Private to the layer.

#include "platform/window/tools.h"

class QCursor;

const QCursor &GetQCursor(HCURSOR cursor); // the arrow for an empty handle
