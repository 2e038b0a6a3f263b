/*
 * Draws into small bitmaps in memory and checks the pixels, along with the calculations for
 * placing and scaling. Background and text have colours that can be told apart even where they
 * blend, so the tests find the text, or whatever else was drawn, by searching for its bounding
 * rectangle. The picture source is checked for consistency without drawing.
 */
#include "ui/framework/drawing/frame_drawing.h"
#include "ui/framework/drawing/item_face.h"
#include "ui/framework/drawing/scaling.h"
#include "ui/framework/drawing/shared_drawing.h"

#include "platform/window/drawing/picture_source.h"
#include "tests/driver/driver.h"

#include <gtest/gtest.h>

namespace {

TEST(Drawing, ItemsAreAlignedInRectangles) {
    const CRect room(0, 0, 100, 50);
    // The margins are 10 and 5. Centring takes them from the left and top only: (10 + 100 - 40) /
    // 2 is 35, and (5 + 50 - 20) / 2 is 17, rounded down. At the right and bottom they count from
    // the far edge, giving 90 and 45. A size larger than the room is cut to what lies right of and
    // below the margins.
    const struct {
        CSize size;
        int place;
        CRect expected;
    } cases[] = {
        {{40, 20}, kCentre, {35, 17, 75, 37}},      {{40, 20}, kTopLeft, {10, 5, 50, 25}},
        {{40, 20}, kBottomRight, {50, 25, 90, 45}}, {{40, 20}, kRight, {50, 17, 90, 37}},
        {{40, 20}, kBottom, {35, 25, 75, 45}},      {{200, 90}, kCentre, {10, 5, 100, 50}},
    };
    for (const auto &c : cases)
        EXPECT_EQ(AlignRectInRect(c.size.cx, c.size.cy, room, 10, 5, c.place), c.expected) << c.place;
}

// The face is grey and the text has no green, so each mixture of the two still has less green than
// red and blue. FindDrawn relies on that for smoothed letters.
constexpr COLORREF kFace = RGB(250, 250, 250), kText = RGB(255, 0, 255);
constexpr int kFolder = 12;

// Around the pixels of the picture, or around those of the text.
CRect FindDrawn(const CBitmap &bitmap, bool text) {
    // UnionRect ignores an empty rectangle, so the first pixel found starts the result. It stays
    // empty if nothing was drawn.
    CRect found;
    for (int y = 0; y < bitmap.GetSize().cy; ++y)
        for (int x = 0; x < bitmap.GetSize().cx; ++x) {
            const COLORREF colour = bitmap.GetPixel(x, y);
            const bool isText = GetRValue(colour) > GetGValue(colour) && GetBValue(colour) > GetGValue(colour);
            if (colour != kFace && isText == text)
                found.UnionRect(found, CRect(x, y, x + 1, y + 1));
        }
    return found;
}

TEST(Drawing, PictureAndCaptionShareAFace) {
    CBitmap bitmap;
    bitmap.CreateBitmap(120, 60);
    CDC dc;
    dc.SelectObject(&bitmap);
    // Relies on the sides being numbered without gaps from kCentre to kBottomLeft. A picture with
    // kCentre is placed to the left of the text.
    for (int side = kCentre; side <= kBottomLeft; ++side) {
        CItemFace face;
        face.m_imageSide = side;
        face.SetImage(kFolder);
        // The bitmap is used again in each round, so drawing must also cover the picture and text
        // of the round before with kFace.
        face.Draw(&dc, CRect(0, 0, 120, 60), {}, 0, "&Date", kText, kFace);
        const CRect picture = FindDrawn(bitmap, false), text = FindDrawn(bitmap, true);
        const bool isLeft = side == kCentre || side == kLeft || side == kTopLeft || side == kBottomLeft;
        const bool isRight = side == kRight || side == kTopRight || side == kBottomRight;
        const bool isAbove = side == kTop || side == kTopLeft || side == kTopRight;
        const bool isBelow = side == kBottom || side == kBottomLeft || side == kBottomRight;
        EXPECT_EQ(picture.right <= text.left, isLeft) << side;
        EXPECT_EQ(picture.left >= text.right, isRight) << side;
        EXPECT_EQ(picture.bottom <= text.top, isAbove) << side;
        EXPECT_EQ(picture.top >= text.bottom, isBelow) << side;
        // Together they stand in the middle.
        CRect both;
        both.UnionRect(picture, text);
        EXPECT_NEAR(both.CenterPoint().x, 60, 5) << side;
        EXPECT_NEAR(both.CenterPoint().y, 30, 5) << side;
    }
}

TEST(Drawing, PicturesFitBoxesInTheirProportions) {
    CDC screen;
    // The smaller of the two scales wins: 100 / 40 is 2.5, which makes 40 by 20 into 100 by 50. A
    // size with a zero has no proportions and gets the full box.
    EXPECT_EQ(FitSizeToDC(&screen, CSize(100, 100), CSize(40, 20)), CSize(100, 50));
    EXPECT_EQ(FitSizeToDC(&screen, CSize(100, 100), CSize(0, 10)), CSize(100, 100));
    EXPECT_EQ(FitSizeToDCFloat(&screen, CSize(30, 90), 0.5, 0.25), CSize(30, 15));
    // 10 points at 96 pixels to the inch are 10 * 96 / 72 = 13.3, rounded to 13. Without a device
    // context the number comes back unchanged.
    EXPECT_EQ(PointsToDeviceUnits(10, &screen), 13);
    EXPECT_EQ(PointsToDeviceUnits(10, nullptr), 10);
}

TEST(Drawing, PictureSourceIsSound) {
    const CStringArray errors = CheckPictureSource();
    for (int i = 0; i < errors.GetSize(); ++i)
        ADD_FAILURE() << errors[i].GetString();
    EXPECT_EQ(FindCommandPicture(33135), 8);
    EXPECT_EQ(FindCommandPicture(FindPictureCommand(46)), 8); // the same picture in another cell
    EXPECT_EQ(FindPictureCommand(12), 0u);                    // a folder, of no command
    EXPECT_GE(FindCommandPicture(33212), kPictureCells);
    // A command without a picture gives -1, while a picture without a command gives 0.
    EXPECT_EQ(FindCommandPicture(33272), -1);
    EXPECT_EQ(GetIconSize(LoadIcon(103)), CSize(32, 32));
}

class CSheetTest : public testing::Test {
protected:
    CSheetTest() {
        m_bitmap.CreateBitmap(120, 60);
        m_dc.SelectObject(&m_bitmap);
        FillRectSolid(&m_dc, kAll, kFace);
    }
    static constexpr CRect kAll{0, 0, 120, 60};
    // Declared before m_dc, so that the device context goes first, while the bitmap selected into
    // it still exists.
    CBitmap m_bitmap;
    CDC m_dc;
};

TEST_F(CSheetTest, AClipLastsAsLongAsItsSaver) {
    {
        CClipRegionSaver outer;
        outer.SetClip(&m_dc, CRect(10, 10, 30, 30));
        {
            CClipRegionSaver inner;
            inner.SetClip(&m_dc, CRect(0, 0, 5, 5));
            // Setting a second clip in the same saver must not lose the clip from before it: when
            // inner ends, the rectangle of outer applies again.
            inner.SetClip(&m_dc, CRect(50, 50, 55, 55));
        }
        FillRectSolid(&m_dc, kAll, kText);
        EXPECT_EQ(FindDrawn(m_bitmap, true), CRect(10, 10, 30, 30));
    }
    // With outer gone as well, the fill reaches the whole bitmap.
    FillRectSolid(&m_dc, kAll, kText);
    EXPECT_EQ(FindDrawn(m_bitmap, true), kAll);
}

TEST_F(CSheetTest, ATextShrinksIntoItsEllipse) {
    DrawTextInEllipse(&m_dc, CRect(10, 10, 110, 50), "No picture yet", 72, true, RGB(0, 0, 0), kFace, kText);
    const CRect text = FindDrawn(m_bitmap, true);
    // The text must lie within the ellipse but still be wider than 50, so shrinking it too far
    // fails as well.
    EXPECT_TRUE(text.left > 10 && text.right < 110 && text.Width() > 50);
    EXPECT_NEAR(text.CenterPoint().x, 60, 3);
    EXPECT_EQ(m_bitmap.GetPixel(12, 12), kFace) << "a corner outside the ellipse";
}

TEST(Drawing, AFrameOfOneBrushHasTwoWidths) {
    CBitmap bitmap;
    bitmap.CreateBitmap(10, 10);
    CDC dc;
    dc.SelectObject(&bitmap);
    const CRect rect(0, 0, 10, 10);
    dc.FillSolidRect(rect, kFace);
    const CBrush brush(kText);
    // The sides are 3 wide and the top and bottom 1, as the row and the column through the middle
    // show.
    DrawFrameInsideOneBrush(&dc, rect, &brush, 3, 1);
    std::string across, down;
    for (int i = 0; i < 10; ++i) {
        across += bitmap.GetPixel(i, 5) == kText ? '#' : '.';
        down += bitmap.GetPixel(5, i) == kText ? '#' : '.';
    }
    EXPECT_EQ(across, "###....###");
    EXPECT_EQ(down, "#........#");
}

TEST(Drawing, PointsScaleByAxisRoundedAndWithoutOverflow) {
    // 10 * 2 / 3 is 6.67 and rounds to 7. On the other axis 100000 * 300000 does not fit into 32
    // bits, so the product needs a wider type before it is divided by 600000.
    EXPECT_EQ(ScalePoint(CPoint(10, 100000), CSize(2, 300000), CSize(3, 600000)), CPoint(7, 50000));
}

} // namespace
