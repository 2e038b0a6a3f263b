/*
 * Checks the standard frame styles, the drawing of border lines and pieces, the reading of older
 * style texts, and the search for picture files. Drawing tests give a style an outer rectangle, a
 * clip and a resolution, then look for ink in a bitmap; a low resolution or a narrow strip of
 * paper keeps the expected figures small. The last test also saves a sheet with the standard
 * frames to the program's folder.
 */
#include "tests/forms/sample_forms.h"

#include "core/files/paths.h"
#include "forms/frames/picture_styles.h"
#include "persist/list_text.h"
#include "pictures/bitmaps/image_file_writer.h"
#include "ui/framework/drawing/item_face.h"

#include <filesystem>
#include <fstream>
#include <set>
#include <unistd.h>

namespace {

TEST(FrameStyle, EveryStandardOneIsItsOwnAndHasItsPictures) {
    ASSERT_EQ(GetStandardFrameStyleCount(), 55);
    std::set<CString> texts;
    for (int index = 0; index < GetStandardFrameStyleCount(); ++index) {
        const CFrameStyle &style = GetStandardFrameStyle(index);
        const char *name = GetStandardFrameStyleName(index);
        CFrameStyle read;
        EXPECT_TRUE(read.FromText(style.ToText()) && read == style) << name;
        // Two styles with the same text would be the same frame under two names; the insertion
        // reports a text that is already there.
        EXPECT_TRUE(texts.insert(style.ToText()).second) << name;
        // Every line and corner is checked, including those that the style may not switch on, so a
        // picture name has to lead somewhere even there. One edge or corner is enough to show that
        // the file exists.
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
    // At 600 units to the inch, 240 is 0.4 in. The insets are worked out even though no corner
    // picture can be found.
    EXPECT_EQ(style.GetInsets({600, 600}), CRect(240, 240, 240, 240));

    // The paper holds only the top 50 rows of a frame 4500 high, enough to see the top border.
    CPaperBitmap paper({6000, 50});
    style.Draw(&paper, CRect(0, 0, 6000, 4500), paper.m_rect, {600, 600});
    // The two lines, each two units thick, start and end 600 units from the sides. This inch stays
    // free for the corners, whose pictures are missing.
    EXPECT_EQ(paper.FindInk({0, 0, 6000, 30}), CRect(600, 21, 5400, 23));
    EXPECT_EQ(paper.FindInk({0, 30, 6000, 50}), CRect(600, 35, 5400, 37));
}

TEST(FrameStyle, AThinLineIsOneUnitThickAndClosed) {
    const CFrameStyle &style = GetStandardFrameStyle(kSingleLineFrame);
    CPaperBitmap paper({40, 30});
    // At 20 units to the inch the line would be thinner than one unit, yet it has to be drawn.
    // Right and bottom edges are exclusive, so the last dots are at 34 and 24.
    style.Draw(&paper, CRect(5, 5, 35, 25), paper.m_rect, {20, 20});
    for (const CPoint corner : {CPoint(5, 5), {34, 5}, {5, 24}, {34, 24}})
        EXPECT_EQ(paper.At(corner.x, corner.y), RGB(0, 0, 0));
    EXPECT_EQ(paper.FindInk(), CRect(5, 5, 35, 25));
    EXPECT_EQ(paper.FindInk({6, 6, 34, 24}), CRect());
}

TEST(FrameStyle, PiecesAreWholeOrCut) {
    // A piece is 0.6 in at 50 units, so 30 wide. Tiling 1 fits three whole pieces into 100 and
    // splits the 10 left over, starting at 5; tiling 2 starts at 0 and cuts the fourth piece at
    // the edge.
    const std::pair<int, std::vector<int>> cases[] = {{1, {5, 35, 65}}, {2, {0, 30, 60, 90}}};
    for (const auto &[tiling, expected] : cases) {
        CFrameStyle style;
        style.m_top = TRUE;
        style.m_lines[0] = {Inches(0.6), tiling, RGB(0, 0, 0), "Rectangle"};
        CPaperBitmap paper({100, 100});
        style.Draw(&paper, paper.m_rect, paper.m_rect, {50, 50});
        std::vector<int> starts; // a piece is hollow, its sides one unit thick
        // Row 15 runs through the hollow middle. A left side has ink there, white to its right,
        // and the piece's top edge above that white; past a last right side the top row is white
        // too, so it is not counted. Stopping at 99 keeps x + 1 on the paper.
        for (int x = 0; x < 99; ++x)
            if (paper.At(x, 15) != kPaperWhite && paper.At(x + 1, 15) == kPaperWhite &&
                paper.At(x + 1, 0) != kPaperWhite)
                starts.push_back(x);
        EXPECT_EQ(starts, expected);
    }
}

TEST(FrameStyle, OlderTextsLackTheLaterFields) {
    for (const char version : {'a', 'b', 'c'}) {
        CStringArray items{CString(version), "t", "f", "Y", "0", "1 in", "2 in"};
        // Adds fields only from the version that introduced them. The later fields follow within
        // each line or corner, not at the end of the list, so version "a" has 80 items, "b" 115
        // and "c" 128.
        const auto add = [&](char since, const CStringArray &more) {
            items.Append(version >= since ? more : CStringArray());
        };
        for (int line = 0; line < 9; ++line)
            add('a', {"0.1 in", "w", "#ff0000", "Paws", "f"}), add('b', {"50%", "300", "10%"}), add('c', {"f"});
        for (int corner = 0; corner < 4; ++corner)
            add('a', {"Bone", "1 in", "Default", "0", "0", "0", "3 in"}), add('b', {"70%", "20%"}), add('c', {"f"});

        CFrameStyle style;
        ASSERT_TRUE(style.FromText(EncodeStringList(items))) << version;
        // Missing fields take their defaults: 72 dots to the inch, no fade, and transparent
        // corners until version "c" says otherwise.
        EXPECT_EQ(style.m_lines[8].dpi, version == 'a' ? 72 : 300);
        EXPECT_EQ(style.m_corners[3].padY, Inches(3));
        EXPECT_EQ(style.m_corners[3].fade, Percent(version == 'a' ? 0 : 20));
        EXPECT_EQ(int(style.m_corners[3].transparent), version != 'c');
        // One item too many has to be refused, so the count must fit the version exactly.
        items.Add("f");
        EXPECT_FALSE(style.FromText(EncodeStringList(items))) << version;
    }
}

TEST(FrameStyle, PicturesOfOneNameAreOneStyle) {
    // The process number in the name keeps test runs at the same time out of each other's folder.
    const std::filesystem::path path = testing::TempDir() + "border_styles_" + std::to_string(getpid());
    std::filesystem::create_directories(path);
    // The files are empty, since the search goes by their names alone.
    for (const char *file : {"Paws_n.bmp", "paws_S.bmp", "Paws.jpg", "solid.bmp", "Frame_n_s.bmp", "Notes.txt"})
        std::ofstream(path / file);
    const CString folder = path.c_str();

    const int edges[] = {kTop, kBottom, kRight, kLeft};
    // Only the last edge suffix is cut off, so Frame_n_s becomes "Frame_n". Names that differ in
    // case are listed apart, but solid.bmp adds nothing beside the built-in "Solid", and the text
    // file is left out.
    EXPECT_EQ(ListPictureStyles(folder, edges),
              (CStringArray{"Ellipse", "Frame_n", "Hollow Ellipse", "Paws", "Rectangle", "Solid", "paws"}));
    // Finding a file ignores case, so "Paws" gets paws_S.bmp for the bottom. The right edge has no
    // file of its own and falls back to the one without a suffix.
    EXPECT_STREQ(FindPictureStyleFile(folder, "Paws", kBottom), folder + "/paws_S.bmp");
    EXPECT_STREQ(FindPictureStyleFile(folder, "Paws", kRight), folder + "/Paws.jpg");
    EXPECT_STREQ(FindPictureStyleFile(folder, "Vine", kTop), "");
    std::filesystem::remove_all(path);
}

TEST(FrameStyle, NoStandardOneDrawsOutsideItsRectangle) {
    constexpr CSize kCell{380, 300};
    constexpr int kColumns = 8, kMargin = 10;
    CPaperBitmap sheet({kColumns * kCell.cx, 7 * kCell.cy});
    for (int index = 1; index < GetStandardFrameStyleCount(); ++index) {
        // Each style gets a cell in a grid of eight columns: style 10 is in column 2, row 1, at
        // 760, 300. The clip is the whole cell, so ink can run up to 10 units past the frame and
        // be seen without reaching a neighbour.
        const CRect cell(CPoint(index % kColumns * kCell.cx, index / kColumns * kCell.cy), kCell);
        const CRect outer = InsideInsets(cell, {kMargin, kMargin, kMargin, kMargin});
        GetStandardFrameStyle(index).Draw(&sheet, outer, cell, {120, 120});
        CRect all, ink = sheet.FindInk(cell);
        // The union equals the outer rectangle only if no ink lies outside it. Ink that stays
        // further inside is allowed.
        all.UnionRect(ink, outer);
        EXPECT_FALSE(ink.IsRectEmpty()) << index;
        EXPECT_EQ(all, outer) << index;
    }
    CImageFileWriter writer;
    writer.CreateFromBitmap(sheet.m_bitmap);
    std::filesystem::create_directories(CombinePath(GetProgramFolder(), "pictures").GetString());
    EXPECT_TRUE(writer.SaveToFile(CombinePath(GetProgramFolder(), "pictures/standard_frames.png"), writer.kPng));
}

} // namespace
