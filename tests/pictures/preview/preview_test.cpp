/*
 * Shows a preview window following the file name typed into its edit, and a dialog field accepting
 * or refusing such a name. The first test needs the edit linked to the preview before it types; it
 * then measures by pixels where the picture lies. The second calls the data exchange directly and
 * looks at the path it stores or the exception it throws.
 */
#include "pictures/preview/picture_file_edit.h"
#include "pictures/preview/picture_wnd.h"
#include "platform/data/base/exceptions.h"
#include "platform/window/controls/static.h"
#include "platform/window/dialogs/data_exchange.h"
#include "tests/core/program/message_script.h"
#include "tests/driver/driver.h"
#include "tests/pictures/picture_files.h"
#include "ui/framework/dialogs/my_dialog.h"
#include "ui/framework/windows/window_functions.h"

#include <cmath>

namespace {

TEST(PicturePreview, FollowsTheNameInItsEdit) {
    // Two red pixels side by side, blue byte first, and two bytes to fill up the row.
    const CString red = WriteTestFile("red.bmp", MakeBmp(2, 1, 24, {}, {0, 0, 0xFF, 0, 0, 0xFF, 0, 0}));
    CWnd window;
    ASSERT_TRUE(window.CreateEx(0, "Static", "", WS_POPUP | WS_VISIBLE, CRect(0, 0, 300, 200), nullptr, 0));
    CStatic frame;
    CPictureWnd preview;
    CPictureFileEdit edit;
    frame.Create("", WS_CHILD, CRect(0, 30, 150, 180), &window, 1);
    ASSERT_TRUE(preview.CreateOverControl(&window, 1, "", {100, 100}));
    const CRect place = GetWindowRectInParent(&preview);
    EXPECT_TRUE(place.left > 0 && place.top > 30) << "its frame stays in sight";
    edit.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 300, 20), &window, 2);
    edit.m_pictureWnd = &preview;
    edit.SetFocus();

    Type(red);
    ASSERT_TRUE(preview.IsWindowVisible());
    // With a fractional ratio an edge may be mixed with its neighbour, so the places move one
    // pixel away from it.
    const int slack = std::fmod(CDC().GetPixelRatio(), 1) != 0; // edges then lie between the pixels of the screen
    // Twice as wide as high, the picture fills the width of 100 and is 50 high. Centred, it covers
    // the rows 25 to 74.
    for (const auto &[y, isRed] :
         {std::pair{24 - slack, false}, {25 + slack, true}, {74 - slack, true}, {75 + slack, false}})
        EXPECT_EQ(GetPixel(preview, {50, y}) == kRed, isRed) << y;
    // A width of 0 sets no limit. The height of 30 puts the upper edge at (100 - 30) / 2 = 35, and
    // the picture still reaches the left edge.
    preview.m_largestPicture = {0, 30};
    // Setting the member does not redraw anything by itself.
    preview.Invalidate();
    Settle();
    EXPECT_EQ(GetPixel(preview, {1, 35 + slack}), kRed);
    EXPECT_NE(GetPixel(preview, {1, 34 - slack}), kRed);

    EXPECT_FALSE(preview.LoadPicture("missing.bmp", {}));
    // A failed load keeps the former picture.
    EXPECT_TRUE(preview.GetPicture().IsLoaded());
    // Added to the end of the name, this names a file that does not exist, and the red picture
    // must go.
    Type("x");
    EXPECT_NE(GetPixel(preview, {50, 50}), kRed);

    ASSERT_TRUE(preview.LoadPicture(red, {}));
    ASSERT_TRUE(preview.IsWindowVisible());
    preview.ClearPicture();
    EXPECT_FALSE(preview.GetPicture().IsLoaded());
    EXPECT_FALSE(preview.IsWindowVisible());
}

TEST(PicturePreview, TheFieldRefusesWhatCannotBeSeen) {
    CMessageScript messages;
    CWnd window, edit;
    ASSERT_TRUE(window.CreateEx(0, "Static", "", WS_POPUP | WS_VISIBLE, CRect(0, 0, 300, 200), nullptr, 0));
    edit.Create("Edit", "", WS_CHILD | WS_VISIBLE, CRect(0, 0, 300, 20), &window, 2);
    CString path;
    const auto save = [&](const CString &typed) {
        edit.SetWindowText(typed);
        // TRUE is the direction from the control to the variable.
        CDataExchange exchange(&window, TRUE);
        DDX_PicturePath(&exchange, 2, path, 0);
    };
    // Has to be set up before the call that brings up the message.
    messages.Expect("Pictures can be JPEG photographs");
    EXPECT_THROW(save(WriteTestFile("red.png", {0x89, 'P', 'N', 'G'})), CUserException);
    // A missing file is accepted even as .png; the field refuses only a file that is there and
    // cannot be shown.
    for (const CString &name : {WriteTestFile("red.bmp", MakeBmp(1, 1, 24, {}, {0, 0, 255, 0})), CString("gone.png")}) {
        save(name);
        EXPECT_EQ(path, name);
    }
}

} // namespace
