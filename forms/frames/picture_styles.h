#pragma once

#include "platform/data/base/collections.h"

#include <span>

// What the lines and corners of frames are made of: one of four shapes, or the pictures of one name in a folder beside
// the program. "Paws_n.bmp" is Paws for the top edge, "Paws.bmp" for every place without a file of its own. The folders
// are read at every call, so a new picture is there at once.

enum EBuiltInShape : int { kSolidShape, kRectangleShape, kEllipseShape, kHollowEllipseShape };
const CStringArray &GetBuiltInPictureStyles();
BOOL FindBuiltInPictureStyle(const CString &name, int *shape = nullptr); // whatever its case

// Sorted, with the shapes. Places are EPlace; a style without a file for the place has an empty path.
CStringArray GetBorderStyleNames();
CStringArray GetCornerStyleNames();
CString FindBorderStyleFile(const CString &name, int place);
CString FindCornerStyleFile(const CString &name, int place);

CStringArray ListPictureStyles(const CString &folder, std::span<const int> places);
CString FindPictureStyleFile(const CString &folder, const CString &name, int place);
