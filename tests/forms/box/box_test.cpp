/*
 * Checks how a box's measures and positions are read, written and turned into device units, how a
 * framed box is drawn and hit, and how logo and picture boxes read their texts. The measure tests
 * need at most a form whose layout figures are set by hand. The drawing tests share a fixture that
 * lays out one framed box on a page of 400 by 400 units and draws it on paper of 200 by 200, so
 * what they find is half the size of the layout.
 */
#include "tests/forms/sample_forms.h"

#include "core/program/preferences.h"
#include "forms/kinds/logo_box.h"
#include "forms/kinds/picture_box.h"
#include "persist/list_text.h"
#include "platform/data/base/scopes.h"
#include "tests/text/fixed_device.h"
#include "ui/framework/drawing/item_face.h"

namespace {

TEST(BoxMeasure, OnlyWellFormedRulesAreRead) {
    // Each text spoils the accepted form "ab3,50%" or its like in one way: box number 0, no
    // number, a semicolon for the comma, no share, or a sign without digits.
    for (const char *text : {"", "x", "a", "aq1", "ab0,50%", "ab,50%", "ab3;50%", "ab3", "aa-"})
        EXPECT_FALSE(CBoxMeasure().FromText(text)) << text;
    for (const char *text : {"", "l0:ap10%", "q0:ap0%", "p0ap0%", "p-1:ap0%", "p0:"})
        EXPECT_FALSE(CBoxPosition().FromText(text)) << text;

    // The left text is read and the right one is what is written back. A missing number counts as
    // 0, 12.7 mm becomes 0.5 in, a trailing zero goes, and 99999 in is held to the limit of 1000
    // in.
    const std::pair<const char *, const char *> read[] = {{"p3:ap", "p3:ap0%"},
                                                          {"U4:aa12.7 mm", "U4:aa0.5 in"},
                                                          {"u2:ab3,12.50", "u2:ab3,12.5%"},
                                                          {"P0:aa99999 in", "P0:aa1000 in"}};
    for (const auto &[text, written] : read) {
        CBoxPosition position;
        EXPECT_TRUE(position.FromText(text)) << text;
        EXPECT_STREQ(position.ToText(), written);
    }
}

TEST(BoxMeasure, LengthsAreRoundedSharesCutAndNeitherVanishes) {
    CForm form;
    // The uneven figures leave fractions to deal with: 0.5 in at 99 units is 49.5 and gives 50,
    // while 25% of 1001 is 250.25 and gives 250. Only a true zero may give 0: 0.004 in at 96 units
    // is 0.384 and still gives 1, and so does a share below zero.
    form.m_layout.resolution = {99, 96};
    form.m_layout.printableSize = {1001, 500};
    EXPECT_EQ(CBoxMeasure::Fixed(0.5).ToDeviceWidth(form), 50);
    EXPECT_EQ(CBoxMeasure::OfPage(25).ToDeviceWidth(form), 250);
    EXPECT_EQ(CBoxMeasure::Fixed(0).ToDeviceHeight(form), 0);
    EXPECT_EQ(CBoxMeasure::Fixed(0.004).ToDeviceHeight(form), 1);
    EXPECT_EQ(CBoxMeasure::OfPage(-2).ToDeviceHeight(form), 1);
}

// It notes the point that it is asked about.
class CTargetBox : public CStaticTextBox {
    // Writing the point into the route lets a test read back the coordinates that the content was
    // given.
    void HitTestContent(CPoint point, UINT, CHit &hit) const override { hit.route.Format("%d,%d", point.x, point.y); }
};

class Box : public testing::Test {
protected:
    static constexpr COLORREF kYellow = RGB(255, 255, 0), kBlack = RGB(0, 0, 0);

    // Half the page, with a frame that takes 20 units; drawn at half its size.
    Box() {
        m_form.AddBox(std::make_unique<CTargetBox>());
        CBoxSettings &settings = m_form.GetBox(0).GetSettings();
        settings.SetFullPage();
        settings.SetHeight(CBoxMeasure::OfPage(50));
        settings.m_backgroundColour = kYellow;
        settings.m_frameStyle.SetPlainFrame(Inches(0.1), Inches(0.1), kBlack);
        // At 100 units to the inch the two tenths of the frame add up to 20 units, and the box is
        // 400 by 200.
        EXPECT_TRUE(m_form.Layout(nullptr, &m_device, {400, 400}));
    }
    void Draw(UINT flags) { m_form.DrawPage(&m_paper, {.pageRect = m_paper.m_rect, .flags = flags}); }

    CForm m_form;
    CFixedDevice m_device;
    CPaperBitmap m_paper{{200, 200}};
};

TEST_F(Box, BackgroundAndHitsLieInsideTheFrame) {
    Draw(kDrawPlaceholders | kDrawForPaper);
    EXPECT_EQ(m_paper.FindInk({}, kBlack), CRect(0, 0, 200, 100));
    EXPECT_EQ(m_paper.FindInk({}, kYellow), CRect(10, 10, 190, 90));
    CBox::CHit hit;
    // The point is in units of the drawn paper, where the frame takes 10, so the content is asked
    // about 15 - 10 = 5 and 30 - 10 = 20.
    m_form.GetBox(0).HitTest({15, 30}, 0, hit);
    EXPECT_STREQ(hit.route, "5,20");
}

TEST_F(Box, APlaceholderIsAllThatAPreviewShows) {
    // The placeholder flag alone does not decide: with the paper flag the test above finds frame
    // and background, with the screen flag one grey area covers both.
    Draw(kDrawPlaceholders | kDrawForScreen);
    EXPECT_EQ(m_paper.FindInk({}, RGB(0x7F, 0x7F, 0x7F)), CRect(0, 0, 200, 100));
    EXPECT_EQ(m_paper.FindInk({}, kYellow), CRect());
    EXPECT_EQ(m_paper.FindInk({}, kBlack), CRect());
}

TEST(LogoBox, TheDefaultFollowsThePreferences) {
    const CLogoBox box;
    EXPECT_STREQ(box.BuildAreas()[kCentre].text.Left(16), "*** Logo not set");
    // Both scopes last to the end of the test, so the path preference is still on when the text
    // preference joins it. With the path alone the logo stands in the centre; with both, picture
    // and text go to opposite corners. The box is const and consults the preferences at each call.
    const CValueScope withPicture(g_bDefaultLogoIsPath, TRUE);
    EXPECT_STREQ(box.BuildAreas()[kCentre].text, "<$Logo>");
    const CValueScope withText(g_bDefaultLogoIsText, TRUE);
    EXPECT_STREQ(box.BuildAreas()[kTopRight].text, "{p<$LogoPath>}");
    EXPECT_STREQ(box.BuildAreas()[kBottomLeft].text, "<$LogoText>");
}

TEST(LogoBox, KnowsFourLettersForItsThreeModes) {
    const std::pair<const char *, int> modes[] = {{"a", 0},  {"d", 0},   {"o", 1}, {"t", 2},
                                                  {"T", -1}, {"do", -1}, {"", -1}};
    for (const auto &[letter, mode] : modes) {
        CLogoSettings logo;
        const BOOL isRead = logo.FromText(EncodeStringList({"a", "unused", letter, "", CTextAreas().ToText()}));
        // A refused text counts as -1, so one table covers both outcomes. Letters are matched
        // whole and by case: "T" and "do" fail though "t" and "d" are read.
        EXPECT_EQ(isRead ? logo.m_mode : -1, mode) << letter;
    }
}

TEST(PictureBox, OlderTextsAreRead) {
    // Wraps the picture data in an outer list with default settings but no name prefix, which is
    // why reading must clear the prefix set below.
    const auto text = [](const CStringArray &data) {
        return EncodeStringList({"a", CBoxSettings().ToText(), EncodeStringList(data)});
    };
    CPictureBox box;
    box.m_namePrefix = "Father";
    ASSERT_TRUE(box.FromText(text({"b", "c", "3"})));
    EXPECT_TRUE(box.m_namePrefix.IsEmpty());
    // Version "b" with the letter "c" is written back as version "c" with the letter "i", the same
    // number and one more, empty item.
    EXPECT_EQ(box.m_data.ToText(), EncodeStringList({"c", "i", "3", ""}));
    EXPECT_TRUE(box.FromText(text({"a", "i"})));
    EXPECT_FALSE(box.FromText(text({"b", "i", "5"})));
    EXPECT_FALSE(box.FromText(text({"a", "x"})));
}

} // namespace
