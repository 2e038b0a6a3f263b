#pragma once

#include "platform/data/files/byte_reader.h"

// How the camera was held: 1 to 8, as the Exif block of a JPEG numbers it; 1, upright, when that does not say.
int ReadExifOrientation(CBytes block);
