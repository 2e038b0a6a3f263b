#include "tests/forms/sample_forms.h"

#include "core/paths.h"
#include "forms/frames/picture_styles.h"
#include "ui/framework/drawing/item_face.h"

#include <set>

namespace {

TEST(FrameStyle, EveryStandardOneIsItsOwnAndHasItsPictures) {
    ASSERT_EQ(GetStandardFrameStyleCount(), 55);
    std::set<CString> texts;
    for (int index = 0; index < GetStandardFrameStyleCount(); ++index) {
        const CFrameStyle &style = GetStandardFrameStyle(index);
        const char *name = GetStandardFrameStyleName(index);
        CFrameStyle read;
        EXPECT_TRUE(read.FromText(style.ToText()) && read == style) << name;
        EXPECT_TRUE(texts.insert(style.ToText()).second) << name;
        for (const CFrameLine &line : style.m_lines)
            EXPECT_TRUE(FindBuiltInPictureStyle(line.pictureStyle) ||
                        !FindBorderStyleFile(line.pictureStyle, kTop).IsEmpty())
                << name;
        for (const CFrameCorner &corner : style.m_corners)
            EXPECT_TRUE(FindBuiltInPictureStyle(corner.pictureStyle) ||
                        !FindCornerStyleFile(corner.pictureStyle, kTopLeft).IsEmpty())
                << name;
    }
}

TEST(FrameStyle, LinesKeepClearOfCornersWhosePicturesAreMissing) {
    CFrameStyle style = GetStandardFrameStyle(14);
    for (CFrameCorner &corner : style.m_corners)
        corner.pictureStyle = "Gone";
    EXPECT_EQ(style.GetInsets({600, 600}), CRect(240, 240, 240, 240));

    CPaperBitmap paper({6000, 50});
    style.Draw(&paper, CRect(0, 0, 6000, 4500), paper.m_rect, {600, 600});
    EXPECT_EQ(paper.FindInk({0, 0, 6000, 30}), CRect(600, 21, 5400, 23));
    EXPECT_EQ(paper.FindInk({0, 30, 6000, 50}), CRect(600, 35, 5400, 37));
}

TEST(FrameStyle, AThinLineIsOneUnitThickAndClosed) {
    const CFrameStyle &style = GetStandardFrameStyle(kSingleLineFrame);
    CPaperBitmap paper({40, 30});
    style.Draw(&paper, CRect(5, 5, 35, 25), paper.m_rect, {20, 20});
    for (const CPoint corner : {CPoint(5, 5), {34, 5}, {5, 24}, {34, 24}})
        EXPECT_EQ(paper.At(corner.x, corner.y), RGB(0, 0, 0));
    EXPECT_EQ(paper.FindInk(), CRect(5, 5, 35, 25));
    EXPECT_EQ(paper.FindInk({6, 6, 34, 24}), CRect());
}

TEST(FrameStyle, PiecesAreWholeOrCut) {
    const std::pair<int, std::vector<int>> cases[] = {{1, {5, 35, 65}}, {2, {0, 30, 60, 90}}};
    for (const auto &[tiling, expected] : cases) {
        CFrameStyle style;
        style.m_top = TRUE;
        style.m_lines[0] = {Inches(0.6), tiling, RGB(0, 0, 0), "Rectangle"};
        CPaperBitmap paper({100, 100});
        style.Draw(&paper, paper.m_rect, paper.m_rect, {50, 50});
        std::vector<int> starts; // a piece is hollow, its sides one unit thick
        for (int x = 0; x < 99; ++x)
            if (paper.At(x, 15) != kPaperWhite && paper.At(x + 1, 15) == kPaperWhite &&
                paper.At(x + 1, 0) != kPaperWhite)
                starts.push_back(x);
        EXPECT_EQ(starts, expected);
    }
}

} // namespace
