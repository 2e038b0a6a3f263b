// Each kind of record, in a scene of its own on 100 x 100 units, with the places that tell whether it was played.

#include "core/files/files.h"
#include "core/program/preferences.h"
#include "tests/pictures/picture_files.h"

#include <bit>
#include <chrono>

namespace {

using CRecords = std::vector<std::vector<int>>;

// The places are in the units of the scene, 0 to 99 each way; ExpectScene turns them into pixels.
// kPaper as the colour means that nothing may have been drawn there.
struct CScene {
    const char *name;
    CFileBytes file;
    std::vector<std::pair<CPoint, COLORREF>> expected;
};

std::vector<int> operator+(std::vector<int> a, const std::vector<int> &b) {
    a.insert(a.end(), b.begin(), b.end());
    return a;
}

// They begin with a red brush and no pen.
CFileBytes Plain(CRecords records) {
    // Objects are numbered by the lowest free place, so the brush is 0 and the pen 1. The first
    // object that a scene creates itself is therefore 2.
    records.insert(records.begin(), {Brush(kRed), Select(0), {0x02FA, PS_NULL, 0, 0, 0, 0}, Select(1)});
    return MakeMetafile(records);
}

CFileBytes Enhanced(CRecords records) {
    // The brush is given the number 1 here, and the pen is a stock object that takes no number, so
    // scenes create their own as 2.
    records.insert(records.begin(), {{39, 1, 0, int(kRed), 0}, {37, 1}, {37, int(0x80000008)}});
    records.push_back({14, 0, 16, 20});
    CFileBytes body, file;
    for (const std::vector<int> &record : records) {
        // Scenes leave out the size of a record, which is put in behind the function here. It is
        // in bytes and counts itself: {37, 1} becomes 37, 12, 1.
        PutLongs(body, {record[0], 4 * int(record.size() + 1)});
        PutLongs(body, {record.begin() + 1, record.end()});
    }
    // The header is 22 numbers, or 88 bytes, and needs the length of the whole file, so the body
    // has to be complete first.
    PutLongs(file, {1, 88, 0, 0, 99, 99, 0, 0, 2540, 2540, 0x464D4520, 0x10000, 88 + int(body.size()), 0, 4});
    PutLongs(file, {0, 0, 0, 1000, 1000, 254, 254});
    file.insert(file.end(), body.begin(), body.end());
    return file;
}

// One pixel above another: its header, and its rows from the bottom.
std::vector<int> Bitmap32(int top, int bottom) { return {40, 1, 2, 1 | 24 << 16, 0, 0, 0, 0, 0, 0, bottom, top}; }
// The same bitmap for plain records, which count in words, the low one first. Its colours have
// blue in the lowest byte, the reverse of a COLORREF: 0xFF0000 is red here and 0xFF is blue.
std::vector<int> Bitmap16(int top, int bottom) {
    std::vector<int> words;
    for (int number : Bitmap32(top, bottom))
        words.insert(words.end(), {number & 0xFFFF, number >> 16});
    return words;
}
// Both sizes are given as height before width: 2, 1 is the whole bitmap and 100, 100 the whole
// picture.
std::vector<int> Stretch(int operation, int top, int bottom) {
    return std::vector{0x0B41, operation & 0xFFFF, operation >> 16, 2, 1, 0, 0, 100, 100, 0, 0} + Bitmap16(top, bottom);
}
// Keeps the bits of the number instead of converting it, as records hold floats in the same four
// bytes as integers.
int Float(float value) { return std::bit_cast<int>(value); }
// Two 16-bit values in one number, x in the low half. It also packs two letters of a text.
int Xy(int x, int y) { return x | y << 16; }

const std::vector<int> kAll = Square(0, 0, 100);

// Most plain records hold their arguments last first, so y comes before x and bottom, right before
// top, left; polygons are the exception. In "viewport" the scale is halved, the window's origin
// goes to x = -100 and the viewport's to y = 50. The square from 0 to 100 thus lands on 50 to 100
// both ways.
std::vector<CScene> MakePlainScenes() {
    // The angle is in tenths of a degree: 900 makes the text run straight up.
    const std::vector<int> font{0x02FB, -80, 0, 0, 0, 700, 0, 0, 0, 0, 0},
        turned{0x02FB, -80, 0, 900, 0, 700, 0, 0, 0, 0, 0};
    // The places are chosen to tell near misses apart. In "chord" 60,40 is paper though "pie"
    // fills it, since it lies on the inner side of the straight cut. In "reused object" the blue
    // brush takes the place 0 that was just freed, and selecting 9, which was not created, must
    // change nothing. In "cut out" the first bitmap blackens the upper half and spares the lower
    // one, and the second adds blue to the black. In "too many points" a polygon claims 900 points
    // but holds three: it is skipped, and the next record still drawn.
    return {
        {"window", Plain({{0x020C, -200, 200}, {0x020B, 200, 0}, kAll}), {{{25, 75}, kRed}, {{25, 25}, kPaper}}},
        {"viewport",
         Plain({{0x0412, 2, 1, 2, 1}, {0x0211, 50, 0}, {0x020F, 0, -100}, kAll}),
         {{{75, 75}, kRed}, {{25, 75}, kPaper}, {{75, 25}, kPaper}}},
        {"inches", Plain({{0x0103, 5}, Square(0, -500, 500)}), {{{45, 45}, kRed}, {{55, 45}, kPaper}}},
        {"clip",
         Plain({{0x001E}, {0x0416, 50, 100, 0, 0}, {0x0415, 30, 60, 10, 40}, kAll, {0x0127, -1}, Square(0, 80, 20)}),
         {{{10, 20}, kRed}, {{50, 20}, kPaper}, {{50, 70}, kPaper}, {{10, 90}, kRed}}},
        {"region",
         Plain({{0x06FF, 0, 6, 0, 0, 0, 1, 2, 0, 0, 50, 50, 2, 0, 50, 0, 50, 2}, {0x012C, 2}, kAll}),
         {{{25, 25}, kRed}, {{75, 25}, kPaper}}},
        {"hole",
         Plain({{0x0538, 2, 4, 4, 0, 0, 99, 0, 99, 99, 0, 99, 30, 30, 70, 30, 70, 70, 30, 70}}),
         {{{10, 50}, kRed}, {{50, 50}, kPaper}}},
        {"round rectangle", Plain({{0x061C, 60, 60, 100, 100, 0, 0}}), {{{50, 3}, kRed}, {{3, 3}, kPaper}}},
        {"pie", Plain({{0x081A, 0, 50, 50, 100, 100, 100, 0, 0}}), {{{60, 40}, kRed}, {{40, 40}, kPaper}}},
        {"chord", Plain({{0x0830, 0, 50, 50, 100, 100, 100, 0, 0}}), {{{80, 20}, kRed}, {{60, 40}, kPaper}}},
        {"lines",
         Plain(
             {Pen(kBlue, 10), Select(2), {0x0214, 90, 10}, {0x0213, 90, 90}, {0x0817, 50, 10, 50, 90, 90, 90, 10, 10}}),
         {{{50, 93}, kBlue}, {{50, 10}, kBlue}, {{50, 50}, kPaper}}},
        {"dashes",
         Plain({{0x02FA, PS_DASH, 10, 0, 0, 0}, Select(2), {0x0325, 2, 0, 50, 100, 50}}),
         {{{20, 50}, kBlack}, {{50, 50}, kPaper}}},
        {"hatch", Plain({{0x02FC, 2, 0, 0xFF, 0}, Select(2), kAll}), {{{50, 0}, kBlue}, {{50, 4}, kWhite}}},
        {"pattern", Plain({std::vector{0x0142, 5, 0} + Bitmap16(0xFF, 0xFF), Select(2), kAll}), {{{50, 50}, kBlue}}},
        {"reused object", Plain({{0x01F0, 0}, Brush(kBlue), Select(0), Select(9), kAll}), {{{50, 50}, kBlue}}},
        {"text",
         Plain({font, Select(2), {0x0102, 1}, {0x012E, 6 | 24}, {0x0521, 1, 'I', 80, 50}}),
         {{{50, 30}, kBlack}, {{50, 85}, kPaper}, {{62, 50}, kPaper}}},
        {"turned text",
         Plain({turned, Select(2), {0x012E, 24}, {0x0A32, 100, 80, 2, 0, 'I' | 'I' << 8, 50, 50}}),
         {{{40, 89}, kBlack}, {{40, 39}, kBlack}, {{40, 65}, kWhite}}},
        {"bitmap", Plain({Stretch(0xCC0020, 0xFF0000, 0xFF)}), {{{50, 10}, kRed}, {{50, 90}, kBlue}}},
        {"rows from the bottom",
         Plain({std::vector{0x0F43, 0x20, 0xCC, 0, 1, 1, 0, 0, 100, 100, 0, 0} + Bitmap16(0xFF0000, 0xFF)}),
         {{{50, 10}, kBlue}}},
        {"cut out",
         Plain({Stretch(0x8800C6, 0, 0xFFFFFF), Stretch(0xEE0086, 0xFF, 0)}),
         {{{50, 10}, kBlue}, {{50, 90}, kPaper}}},
        {"too many points",
         Plain({{0x0324, 900, 0, 0, 100, 0, 0, 100}, Square(80, 80, 20)}),
         {{{9, 9}, kPaper}, {{90, 90}, kRed}}},
    };
}

std::vector<CScene> MakeEnhancedScenes() {
    const std::vector<int> all{43, 0, 0, 100, 100}, bounds{0, 0, 0, 0};
    // The bounds that follow the function in many drawing records are left at zero, so the player
    // must not clip or scale by them.
    const auto record = [&](int function, const std::vector<int> &rest) {
        return std::vector{function} + bounds + rest;
    };
    const std::vector<int> triangle = record(86, {3, Xy(0, 0), Xy(100, 0), Xy(0, 100)});
    // In "world" the halving has to come before the quarter turn: 0 to 100 shrinks to 0 to 50 and
    // then turns into the upper right; the other order would fill the upper left. In "path" the
    // curve rises from 0,100 and its middle is at y = 100 / 8 + 100 / 8 = 25, between the two
    // places at 20 and 30. Offsets within a record count from its start, with function, size and
    // bounds: the bitmap of record 81 follows 24 bytes and 14 numbers, 24 + 56 = 80. Adding a
    // number means moving them.
    return {
        {"world",
         Enhanced({{35, 0, Float(1), Float(-1), 0, Float(100), 0}, {36, Float(.5), 0, 0, Float(.5), 0, 0, 2}, all}),
         {{{75, 25}, kRed}, {{25, 25}, kPaper}, {{75, 75}, kPaper}}},
        {"isotropic", Enhanced({{17, 7}, {9, 200, 100}, {11, 100, 100}, all}), {{{45, 45}, kRed}, {{45, 55}, kPaper}}},
        {"path",
         Enhanced({{59}, {27, 0, 100}, record(5, {3, 0, 0, 100, 0, 100, 100}), {61}, {60}, record(62, {})}),
         {{{50, 30}, kRed}, {{50, 20}, kPaper}, {{5, 30}, kPaper}}},
        {"clip path", Enhanced({{59}, triangle, {60}, {67, 5}, all}), {{{30, 30}, kRed}, {{70, 70}, kPaper}}},
        {"clip region",
         Enhanced({{75, 48, 5, 32, 1, 1, 16, 0, 0, 50, 50, 0, 0, 50, 50}, all, {75, 0, 5}, {43, 80, 80, 100, 100}}),
         {{{30, 30}, kRed}, {{70, 30}, kPaper}, {{90, 90}, kRed}}},
        {"clockwise",
         Enhanced({{57, 2}, {47, 0, 0, 100, 100, 100, 50, 50, 0}}),
         {{{40, 40}, kRed}, {{60, 40}, kPaper}}},
        {"flat pen",
         Enhanced(
             {{95, 2, 0, 0, 0, 0, 0x10200, 20, 0, int(kBlue), 0, 0}, {37, 2}, record(7, {1, 2, 2, 20, 50, 80, 50})}),
         {{{22, 42}, kBlue}, {{17, 50}, kPaper}}},
        {"text",
         Enhanced({{82, 2, -80, 0, 0, 0, 700, 0, 0, 0},
                   {37, 2},
                   {22, 24},
                   record(84, {1, 0, 0, 0, 80, 2, 76, 2, 0, 0, 100, 90, 80, Xy('I', 'I'), 50, 50})}),
         {{{11, 50}, kBlack}, {{61, 50}, kBlack}, {{90, 50}, kWhite}, {{90, 95}, kPaper}}},
        {"bitmap",
         Enhanced({record(81, {0, 0, 0, 0, 1, 2, 80, 40, 120, 8, 0, 0xCC0020, 100, 100}) + Bitmap32(0xFF0000, 0xFF)}),
         {{{50, 10}, kRed}, {{50, 90}, kBlue}}},
        {"mirrored bitmap",
         Enhanced({record(77, {0, 100, 100, -100, 0xCC0020, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 108, 40, 148, 8, 1, 2}) +
                   Bitmap32(0xFF0000, 0xFF)}),
         {{{50, 10}, kBlue}, {{50, 90}, kRed}}},
    };
}

std::vector<CScene> MakeScenes() {
    std::vector<CScene> scenes = MakePlainScenes();
    std::ranges::move(MakeEnhancedScenes(), std::back_inserter(scenes));
    return scenes;
}

void ExpectScene(const CScene &scene, const CBitmap &drawn, int scale) {
    for (const auto &[at, colour] : scene.expected) {
        // The middle of the enlarged unit: at a scale of 3, 50 becomes 151. At 1 the place is used
        // as it stands.
        const COLORREF found = drawn.GetPixel(at.x * scale + scale / 2, at.y * scale + scale / 2);
        // Leaves room for smoothed edges and for the way through a PDF.
        EXPECT_TRUE(IsNear(found, colour, 24))
            << scene.name << " at " << at.x << "," << at.y << ": " << std::hex << found;
    }
}

TEST(MetafileRecords, ArePlayed) {
    for (const CScene &scene : MakeScenes()) {
        CPicture picture;
        ASSERT_TRUE(picture.LoadFromMemory(scene.file)) << scene.name;
        ExpectScene(scene, Render(picture), 1);
    }
}

TEST(MetafileRecords, LookTheSameOnAPage) {
    g_bPdfCaching = FALSE;
    g_strPdfUtilityPath = "tolvex";
    const std::vector<CScene> scenes = MakeScenes();
    const CRect all(0, 0, 600, 600);
    CTempFile file("pdf");
    CPrinterDC dc(all.Size());
    dc.BeginPdf(file.GetName());
    // One page for each scene in the order of the list, as the loop below finds a scene's page by
    // its index.
    for (const CScene &scene : scenes) {
        CPicture picture;
        picture.LoadFromMemory(scene.file);
        // A new page does not have the green ground that the expected colours count on.
        dc.FillSolidRect(all, kPaper);
        picture.Draw(&dc, all, all);
        dc.NewPdfPage();
    }
    ASSERT_TRUE(dc.EndPdf());
    for (int index = 0; index < std::ssize(scenes); ++index) {
        CDib page;
        ASSERT_TRUE(page.LoadFile(file.GetName(), {.colourFlag = TRUE, .page = index}));
        // An inch of 100 units comes back at three pixels to the unit.
        ExpectScene(scenes[index], page.GetBitmap(), 3);
    }
}

// The many squares are drawn once, and copied from then on.
TEST(MetafileRecords, WhatTakesLongLooksTheSameAndWhatTakesSecondsIsRefused) {
    const auto load = [](CPicture &picture, const std::vector<int> &record, int count) {
        return picture.LoadFromMemory(Plain(CRecords(count, record)));
    };
    CPicture one, many;
    ASSERT_TRUE(load(one, Square(11, 23, 61), 1));
    ASSERT_TRUE(load(many, Square(11, 23, 61), 1500));
    // The first size comes again at the end, so a copy kept for another size would show.
    for (CSize size : {CSize(100, 100), CSize(300, 200), CSize(100, 100)}) {
        const CBitmap expected = Render(one, size), drawn = Render(many, size);
        for (int y = 0; y < size.cy; ++y)
            for (int x = 0; x < size.cx; ++x)
                ASSERT_TRUE(IsNear(drawn.GetPixel(x, y), expected.GetPixel(x, y), 1)) << x << "," << y;
    }
    // Each of these records is valid on its own; it is their number that makes the picture too
    // slow. Loading must refuse it, before anything is drawn.
    EXPECT_FALSE(load(many, {0x0418, 100, 100, 0, 0}, 20000));
    // Two letters share a word, so 400 words make up the 800 letters announced.
    EXPECT_FALSE(load(many, std::vector{0x0521, 800} + std::vector(400, 'R' | 'R' << 8) + std::vector{50, 0}, 100));
}

TEST(MetafileRecords, ASmallBitmapThatIsCombinedRefusesNoDrawing) {
    CRecords records(1500, Square(11, 23, 61));
    // This operation combines the bitmap with what is already there, and black turns its 10 x 10
    // corner at x = 80 black. The squares before it are enough to make the picture a slow one, yet
    // it has to load, and the paper beside them must stay visible.
    records.push_back(std::vector{0x0B41, 0xC6, 0x88, 2, 1, 0, 0, 10, 10, 0, 80} + Bitmap16(0, 0));
    CPicture picture;
    ASSERT_TRUE(picture.LoadFromMemory(Plain(records)));
    const CBitmap drawn = Render(picture);
    EXPECT_EQ(drawn.GetPixel(40, 50), kRed);
    EXPECT_EQ(drawn.GetPixel(85, 5), kBlack);
    EXPECT_EQ(drawn.GetPixel(5, 95), kPaper);
}

TEST(MetafileRecords, NoChangedByteCrashesOrHangs) {
    for (const CScene &scene : MakeScenes())
        for (std::size_t at = 0; at < scene.file.size(); ++at)
            for (BYTE changed : {0x7F, 0x80, 0xFF}) {
                CFileBytes damaged = scene.file;
                damaged[at] = changed;
                const auto start = std::chrono::steady_clock::now();
                CPicture picture;
                // Refusing the file and drawing something odd are both fine. Only a crash or more
                // than five seconds for the two steps together fails.
                if (picture.LoadFromMemory(damaged))
                    Render(picture, {40, 40});
                ASSERT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(5))
                    << scene.name << ", " << at;
            }
}

} // namespace
