#pragma once

#include "platform/data/files/byte_reader.h"

// A placeable metafile in light greys. Written by tools/drawings.
CBytes GetDefaultPictureBytes();
