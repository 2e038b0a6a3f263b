#pragma once

#include "platform/data/base/collections.h"
#include "platform/window/drawing/tools.h"

// The program's own pictures, drawn from resources/pictures.txt (docs/resources.md has the notation).

constexpr CSize kPictureSize{16, 15};
constexpr int kPictureCells = 122; // that the program knows by number; many stay empty

// All pictures anew, at the pixel ratio of the screen and in colours that suit the desktop's palette: first the cells,
// then what only commands show.
void DrawPictures(CImageList &images);
int FindCommandPicture(UINT command); // its place among them, -1 for none
UINT FindPictureCommand(int cell);    // one that shows the picture of that cell, 0 for none

HICON LoadIcon(UINT id);     // null when there is none
HCURSOR LoadCursor(UINT id); // of resources/cursors.txt; the arrow when there is none

CStringArray CheckPictureSource(); // what is wrong in it, one line each
