/*
 * Loads the picture of a frame line or corner with its own magnification, colour, fade and mask,
 * and resolves the automatic colour. Lines and corners share one template and differ in the
 * function that finds the file and in the DPI. A built-in style skips loading, and the empty
 * result tells the caller to draw a shape.
 */
#include "forms/frames/frame_pictures.h"

#include "forms/frames/picture_styles.h"
#include "ui/controls/looks/default_text_colour.h"

template <class Piece>
static CCachedPicture Load(const Piece &piece, CString (*find)(const CString &, int), int place, int dpi,
                           const CDC *dc) {
    CCachedPicture picture;
    if (!FindBuiltInPictureStyle(piece.pictureStyle))
        picture.Load(find(piece.pictureStyle, place), {.resolution = {dpi, dpi},
                                                       .scale = piece.magnification.GetDouble() / 100,
                                                       .colour = GetFrameColour(piece.colour, dc),
                                                       .lightenFactor = piece.fade.GetDouble() / 100,
                                                       .maskFlag = piece.transparent != 0});
    return picture;
}

CCachedPicture LoadLinePicture(const CFrameLine &line, int place, const CDC *dc) {
    return Load(line, FindBorderStyleFile, place, std::max(line.dpi, 0), dc);
}

// A corner has no DPI field, so 0 is passed, which is also what a negative DPI of a line becomes.
CCachedPicture LoadCornerPicture(const CFrameCorner &corner, int place, const CDC *dc) {
    return Load(corner, FindCornerStyleFile, place, 0, dc);
}

COLORREF GetFrameColour(COLORREF colour, const CDC *dc) {
    return colour == kAutomaticColour ? GetDefaultTextColour(dc) : colour;
}
