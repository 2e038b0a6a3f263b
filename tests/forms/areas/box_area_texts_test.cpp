#include "tests/forms/sample_forms.h"

#include "core/files/files.h"
#include "core/program/preferences.h"
#include "forms/kinds/logo_box.h"
#include "forms/kinds/picture_box.h"
#include "platform/data/base/scopes.h"
#include "tests/records/kennel.h"
#include "tests/text/fixed_device.h"
#include "text/markup/markup_picture.h"
#include "text/markup/markup_text.h"
#include "ui/framework/drawing/item_face.h"

#include <filesystem>

namespace {

class BoxAreaTexts : public CKennelTest {
protected:
    CBoxAreaTexts::CAreaRects Place(CSize box, int dog = kNoRecord, UINT flags = 0) {
        m_texts.Prepare(m_areas, &m_dogs, dog);
        m_size = m_texts.LayOut(GetTextStyleMap(&m_dogs), &m_device, m_areas, {box.cx, box.cy}, flags);
        return m_texts.PlaceAreas(CRect({}, box), box, box);
    }
    const CMarkupTextRun &GetFirstRun(const CTextAreas &areas, int dog = kNoRecord) {
        m_areas = areas;
        Place({1000, 100}, dog);
        return m_texts.GetLayout(kCentre)->GetLines().at(0).runs.at(0);
    }

    CTextAreas m_areas;
    CBoxAreaTexts m_texts;
    CFixedDevice m_device;
    CSize m_size;
};

// As a whole, in its proportions and with new line breaks.
TEST_F(BoxAreaTexts, WhatIsTooLargeIsSetSmaller) {
    CString endless;
    for (int i = 0; i < 3000; ++i)
        endless += "aaa ";
    const struct {
        CString text;
        CSize room;
        int typeSize;
        std::size_t lineCount;
        UINT flags = 0;
    } cases[] = {
        {"aaa bbb ccc", {60, 45}, 100, 3},
        {"aaa bbb ccc", {60, 30}, 76, 2},
        {"aaa bbb ccc", {60, 15}, 49, 1},
        {"abcdefghijkl", {120, 60}, 100, 1},
        {"abcdefghijkl", {100, 60}, 79, 1},
        {"abcdefghijkl", {40, 60}, 49, 2}, // a word is broken rather than set tiny
        {endless, {1000, 50}, 100, 120},
        {"abcdefghijkl", {100, 60}, 86, 1, CBoxAreaTexts::kBreakWords},
        {"abcdef-ghijkl", {100, 60}, 100, 2, CBoxAreaTexts::kBreakWords},
        {CString('w', 30), {100, 60}, 100, 3, CBoxAreaTexts::kBreakWords}, // an address
    };
    for (const auto &[text, room, typeSize, lineCount, flags] : cases) {
        SCOPED_TRACE(testing::Message() << text.Left(30) << " in " << room.cx << " x " << room.cy);
        m_areas[kCentre].text = text;
        const CRect rect = Place(room, kNoRecord, flags)[kCentre];
        const CMarkupText &layout = *m_texts.GetLayout(kCentre);
        EXPECT_EQ(m_texts.GetTypeSize(), typeSize);
        EXPECT_EQ(layout.GetLines().size(), lineCount);
        EXPECT_NEAR(double(rect.Width()) / layout.GetSize().cx, double(rect.Height()) / layout.GetSize().cy, 0.05);
    }
}

TEST_F(BoxAreaTexts, NoneMeetsAnother) {
    m_areas[kTopLeft].text = "Father";
    m_areas[kCentre].text = "Ch Windermoor Majestic Wanderer of the Northern Highlands";
    m_areas[kRight].text = "aaa";
    m_areas[kBottomLeft].text = "Blue Merle";
    m_areas[kBottomRight].text = "AK0 41200";
    for (const CSize room : {CSize(800, 100), CSize(400, 100), CSize(200, 100), CSize(150, 300), CSize(150, 50)}) {
        const auto rects = Place(room);
        for (int one = 0; one < kAreaCount; ++one)
            for (int other = 0; other < one; ++other)
                EXPECT_FALSE(CRect().IntersectRect(rects[one], rects[other]))
                    << room.cx << ": " << one << ", " << other;
        EXPECT_EQ(std::ranges::count_if(rects, [](const CRect &rect) { return !rect.IsRectEmpty(); }), 5);
    }
}

TEST_F(BoxAreaTexts, APictureGivesWayToTheTexts) {
    m_areas[kCentre].text = "{pnone}\r\nRex";
    m_areas[kBottomLeft].text = "Blue Merle";
    const auto layOut = [this](int height) {
        Place({300, height});
        return std::pair(m_texts.GetLayout(kCentre)->GetLines().front().rect.Height(), m_texts.GetTypeSize());
    };
    EXPECT_EQ(layOut(100), std::pair(65, 100));
    EXPECT_EQ(layOut(40), std::pair(10, 100)); // but keeps a quarter
    EXPECT_LT(layOut(36).second, 100);
}

TEST_F(BoxAreaTexts, RowsThatWouldMeetGetBands) {
    m_areas[kTopLeft].text = "aaa";
    m_areas[kCentre].text = "bbb ccc ddd eee fff";
    EXPECT_EQ(Place({70, 80})[kCentre], CRect(0, 17, 70, 62));
    EXPECT_EQ(Place({70, 60})[kCentre], CRect(0, 15, 70, 60));
}

TEST_F(BoxAreaTexts, TheSidesShareWhatTheMiddleLeaves) {
    m_areas[kTop].text = "aaaa";
    m_areas[kTopRight].text = "bb cc";
    m_areas[kBottom].text = "d";
    EXPECT_EQ(Place({120, 100})[kTopRight], CRect(100, 0, 120, 30));
    EXPECT_EQ(m_size, CSize(40, 45));
}

TEST_F(BoxAreaTexts, SidewaysTextsOnlyShareTheLengthOfTheirColumn) {
    m_areas[kTopLeft].text = "aaaa";
    m_areas[kCentre].text = "bbbbbb bbbbbb";
    m_areas[kBottomLeft].text = "cccc cccc";
    const auto rects = Place({100, 140}, kNoRecord, CBoxAreaTexts::kVertical);
    EXPECT_EQ(rects[kCentre], CRect(42, 5, 57, 135));
    EXPECT_EQ(rects[kBottomLeft], CRect(0, 50, 15, 140));
    m_areas[kBottomLeft].text = "cccc cccccc";
    EXPECT_EQ(Place({100, 140}, kNoRecord, CBoxAreaTexts::kVertical)[kBottomLeft].Width(), 30);
}

TEST_F(BoxAreaTexts, BracketsInValuesAreNoFunctions) {
    const int dog = AddDog({.name = "Rex [see page 2]"});
    m_areas[kCentre].text = "[cu<Name>] <Nothing>";
    EXPECT_STREQ(GetFirstRun(m_areas, dog).text, "REX [SEE PAGE 2] !Nothing");
}

TEST_F(BoxAreaTexts, PicturesWithOddNamesAreFound) {
    const CString path(testing::TempDir() + "Rex[1]_a,b.jfif");
    std::filesystem::copy_file(SOURCE_DIR "/resources/samples/Windermoor Bramble.jpg", path.GetString());
    const CAtScopeEnd tidy([&] { std::filesystem::remove(path.GetString()); });
    const int dog = AddDog({.name = "Rex"});
    EXPECT_STREQ(GetFirstRun(CPictureBox().BuildAreas(), dog).text, "*** Picture Not Given For This Dog ***");
    EditRecord(m_dogs, dog, [&](CRecord &record) { record.SetText(field::Picture, path); });
    EXPECT_TRUE(GetFirstRun(CPictureBox().BuildAreas(), dog).picture->IsLoaded());

    CLogoSettings logo;
    const CValueScope isPicture(g_bDefaultLogoIsPath, TRUE);
    const CValueScope standard(g_strDefaultLogoPath, path);
    EXPECT_TRUE(GetFirstRun(logo.BuildAreas()).picture->IsLoaded());
    g_strDefaultLogoPath = "crest";
    m_areas[kCentre].text = "<$Logo>";
    EXPECT_EQ(GetFirstRun(m_areas).picture->GetPath(), "crest");
    logo.m_mode = CLogoSettings::kOtherPicture;
    logo.m_picturePath = path;
    EXPECT_TRUE(GetFirstRun(logo.BuildAreas()).picture->IsLoaded());
}

TEST_F(BoxAreaTexts, APrefixLeadsEveryReferenceToARelative) {
    m_areas[kCentre].text = "<Name> \\<3";
    m_areas.InsertFieldPrefix("Father");
    EXPECT_STREQ(m_areas[kCentre].text, "<FatherName> \\<3");
}

} // namespace
