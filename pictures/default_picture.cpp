/*
 * Loads the built-in picture and lays it in the bottom right corner of a background.
 */
#include "pictures/default_picture.h"

#include "pictures/picture.h"
#include "ui/framework/dialogs/dialog_support.h"
#include "ui/framework/drawing/dark_desktop.h"
#include "ui/framework/drawing/item_face.h"

BOOL CPicture::LoadDefaultPicture() { return LoadFromMemory(GetDefaultPictureBytes()); }

void AddDefaultPicture(CWndBackground &background) {
    // Static, since the background is given its address. A load that failed is tried again at the
    // next call.
    static CPicture picture;
    if (!IsDarkDesktop() && (picture.IsLoaded() || picture.LoadDefaultPicture()))
        background.AddPicture({.picture = &picture, .tiling = {.place = kBottomRight, .fit = true}});
}
