#include "tests/forms/sample_forms.h"

#include "core/files/files.h"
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
    CBoxAreaTexts::CAreaRects Place(CSize box, int dog = kNoRecord) {
        m_texts.Prepare(m_areas, &m_dogs, dog);
        m_size = m_texts.LayOut(GetTextStyleMap(&m_dogs), &m_device, m_areas, {box.cx, box.cy});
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

TEST_F(BoxAreaTexts, WhatIsTooLargeIsSquashed) {
    m_areas[kCentre].text = "aaa bbb ccc";
    EXPECT_EQ(Place({60, 15})[kCentre], CRect(15, 0, 45, 15));
    EXPECT_EQ(m_texts.GetLayout(kCentre)->GetSize(), CSize(30, 45));
}

TEST_F(BoxAreaTexts, RowsThatWouldMeetGetBands) {
    m_areas[kTopLeft].text = "aaa";
    m_areas[kCentre].text = "bbb ccc ddd eee fff";
    EXPECT_EQ(Place({70, 80})[kCentre], CRect(0, 17, 70, 62));
    EXPECT_EQ(Place({70, 60})[kCentre], CRect(0, 15, 70, 60));
    EXPECT_EQ(Place({70, 45})[kCentre], CRect(0, 11, 70, 45));
    EXPECT_EQ(Place({70, 45})[kTopLeft], CRect(0, 0, 30, 11));
}

TEST_F(BoxAreaTexts, TheSidesShareWhatTheMiddleLeavesAndLowerRowsWhatIsLeft) {
    m_areas[kTop].text = "aaaa";
    m_areas[kTopRight].text = "bb cc";
    m_areas[kBottom].text = "d";
    EXPECT_EQ(Place({120, 100})[kTopRight], CRect(100, 0, 120, 30));
    EXPECT_EQ(m_size, CSize(40, 45));
    EXPECT_EQ(Place({120, 30})[kBottom], CRect());
}

TEST_F(BoxAreaTexts, BracketsInValuesAreNoFunctions) {
    const int dog = AddDog({.name = "Rex [see page 2]"});
    m_areas[kCentre].text = "[cu<Name>] <Nothing>";
    EXPECT_STREQ(GetFirstRun(m_areas, dog).text, "REX [SEE PAGE 2] !Nothing");
}

TEST_F(BoxAreaTexts, PicturesWithOddNamesAreFound) {
    const CString path(testing::TempDir() + "Rex[1]_a,b.jpg");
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
