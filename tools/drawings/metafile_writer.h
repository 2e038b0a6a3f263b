#pragma once

#include "tools/drawings/drawing.h"

using CBytes = std::vector<std::uint8_t>;

// A placeable metafile of filled polygons, with as many units to the inch as 16 bits allow.
CBytes ToMetafile(const CDrawing &drawing);
// In the form of protected graphics files (core/containers/byte_buffer.h).
CBytes Protect(const CBytes &plain);
