#pragma once

#include "tools/drawings/drawing.h"

#include <array>

// --- Figures, 1 inch high; the wreath 2
CDrawing Paw(std::uint32_t rgb);
CDrawing Bone(std::uint32_t rgb, std::uint32_t rim);
CDrawing Wreath(std::uint32_t rgb);
CDrawing Head(std::uint32_t coat, std::uint32_t ear, std::uint32_t dark);
CDrawing Dog(std::uint32_t coat, std::uint32_t shade, std::uint32_t dark);

// --- Corners of 1 x 1, for the top left; each ends where the lines of its frame go on
CDrawing CornerLeaves();
CDrawing CornerCurly();
CDrawing CornerFancy();
CDrawing CornerFloral();

// --- Ends, centred on the line of their frame
CDrawing LineStop();
CDrawing Scissors();

// --- Bands, for the top edge; each repeats without a seam
CDrawing Ribbon();
CDrawing Swirl();
CDrawing Band(const CDrawing &figure, double width, double height, double size,
              std::vector<std::array<double, 3>> places); // x, y, turn

// Lines of our own letters, centred; their size is the height of a small x.
CDrawing Words(const std::vector<std::string> &lines, double size, double nib, bool flourish);
