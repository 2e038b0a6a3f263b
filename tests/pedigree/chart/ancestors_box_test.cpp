/*
 * Checks the chart of ancestors as a box of a form: how it is written to text and read back, what
 * its cells say, and how it looks when drawn. The fixture puts one chart on a form, and tests
 * change its settings before LayOutFor and look at the cells after it. Colours, blocks and hits
 * need Draw as well, since the chart places its cells while being drawn. Cells are numbered by
 * generation, father's side first, so 0 and 1 are the parents and 2 to 5 the grandparents.
 */
#include "pedigree/chart/ancestors_box.h"

#include "db/text/plain_text.h"
#include "db/text/template_functions.h"
#include "persist/list_text.h"
#include "tests/pedigree/show_dogs.h"
#include "text/markup/markup_text.h"
#include "ui/framework/drawing/item_face.h"

#include <gmock/gmock.h>

using testing::HasSubstr;

namespace {

CTextAreas InCentre(const char *text) {
    CTextAreas areas;
    areas[kCentre].text = text;
    return areas;
}

CStringArray ItemsOf(const CString &text) {
    CStringArray items;
    DecodeStringList(text, items);
    return items;
}

class Chart : public CShowDogsTest {
protected:
    Chart() { m_form.m_pageDecoration.m_printerPaperName = "Default-Landscape"; }
    // Gives the text of a cell as a reader would see it: functions are evaluated first, then the
    // markup is removed.
    CString Shown(int cell) const {
        return StripMarkup(EvaluateMarkupFunctions(m_box.GetCellTexts(cell).GetText(kCentre)));
    }
    void Draw() { m_form.DrawPage(&m_paper, {.pageRect = m_paper.m_rect}); }

    // A reference to the box inside m_form, so tests change the very chart that the form lays out
    // and draws.
    CAncestorsBox &m_box =
        AddBox<CAncestorsBox>(m_form, {'r', "Ancestors", "p0:aa0 in", "p0:aa0 in", "ap100%", "ap100%"});
    CPaperBitmap m_paper{{1000, 750}};
};

TEST_F(Chart, KeepsTheCustomTextsOfItsGenerations) {
    m_box.m_customTexts[1] = InCentre("one");
    m_box.m_customTexts[3] = InCentre("three");
    m_box.m_customTexts[5] = InCentre("beyond its four");
    m_box.m_motherSide = {"Mother", "Father"};
    // Eight items and the two texts within the four generations. The one at index 5 is not
    // written.
    EXPECT_EQ(ItemsOf(m_box.ToText()).GetSize(), 10);
    // The mask of the generations with a text of their own: bit 1 and bit 3 make 2 + 8 = 10.
    EXPECT_EQ(ItemsOf(m_box.ToText())[7], "10");

    CAncestorsBox read;
    ASSERT_TRUE(read.FromText(m_box.ToText()));
    // Equal although only m_box still holds the text at index 5, as that lies beyond its
    // generations.
    EXPECT_TRUE(read.IsEqual(m_box));
    EXPECT_EQ(read.GetGenerationText(3), InCentre("three"));
    read.m_customTexts[1].reset();
    EXPECT_FALSE(read.IsEqual(m_box));
}

TEST_F(Chart, ReadsOnlyAsManyTextsAsItsMaskAndCountAllow) {
    // Puts another mask in place of item 7 and that many texts behind it, then tells whether a new
    // box accepts the result.
    const auto reads = [this](int count, const char *mask, int texts) {
        m_box.m_chart.SetGenerations(count, 0);
        CStringArray items = ItemsOf(m_box.ToText());
        items[7] = mask;
        items.InsertAt(8, InCentre("x").ToText(), texts);
        return CAncestorsBox().FromText(EncodeStringList(items));
    };
    // 33 has the bits 0 and 5. With four generations only bit 0 counts, so exactly one text may
    // follow.
    EXPECT_TRUE(reads(4, "33", 1));
    EXPECT_FALSE(reads(4, "33", 2));
    // 3 has the bits 0 and 1, so a second text is wanted and missing.
    EXPECT_FALSE(reads(4, "3", 1));
    // The mask is 2^31 + 1, the bits 0 and 31, both within 32 generations, so two texts are read.
    EXPECT_TRUE(reads(32, "2147483649", 2)); // the last is dropped
}

TEST_F(Chart, TakesItsLinesFromTheFrameOfAnOldText) {
    CBoxSettings old;
    old.m_frameStyle.SetPlainFrame(Inches(0.03), Inches(0.04), RGB(9, 8, 7));
    // An old text has just these four items. The chart's lines take thickness, spacing and colour
    // from the box's frame, and the frame itself goes back to its default.
    ASSERT_TRUE(m_box.FromText(EncodeStringList({"a", old.ToText(), m_box.m_chart.ToText(), "0"})));
    EXPECT_EQ(m_box.m_chart.m_lineThickness, Inches(0.03));
    EXPECT_EQ(m_box.m_chart.m_lineSpacing, Inches(0.04));
    EXPECT_EQ(m_box.m_chart.m_lineColour, RGB(9, 8, 7));
    EXPECT_EQ(m_box.GetSettings().m_frameStyle, CFrameStyle());
}

TEST_F(Chart, EachCellShowsItsAncestorOrTheTextForAMissingOne) {
    const int granny = AddDog({.name = "Granny", .isMale = FALSE});
    // Rex has a father but no mother, so cell 1 has no dog to show, while cell 3, the father's
    // mother, has one.
    const int rex = AddDog({.name = "Rex", .father = AddDog({.name = "Sam", .mother = granny, .isMale = TRUE})});
    EditRecord(m_dogs, rex, [](CRecord &dog) { dog.SetText(field::MissingAncestor, "Unknown"); });
    ASSERT_TRUE(LayOutFor(rex));
    EXPECT_EQ(Shown(0), "Sam");
    EXPECT_EQ(Shown(1), "Unknown");
    EXPECT_EQ(Shown(3), "Granny");
    EXPECT_EQ(m_box.GetCellTexts(3).GetText(kTopLeft), "Mother");

    // The mother's half now starts from Rex's father instead of Rex, so cell 1 shows the father's
    // mother. The text set for the first generation applies to it too.
    m_box.m_motherSide.path = "Father";
    m_box.m_customTexts[0] = InCentre("Here: <Name>");
    ASSERT_TRUE(LayOutFor(rex));
    EXPECT_EQ(Shown(1), "Here: Granny");
}

TEST_F(Chart, DetailsBehindANameStayOnOneLine) {
    int wrapped = 0;
    for (int nameLength = 30; nameLength < 60; nameLength += 3) {
        ASSERT_TRUE(LayOutFor(AddShowDog(4, nameLength)));
        // The fourth generation, cells 14 to 29.
        for (int cell = FirstCellOf(3); cell < FirstCellOf(4); ++cell) {
            const CMarkupLine &last = m_box.GetCellTexts(cell).GetLayout(kCentre)->GetLines().back();
            // A break within the details would leave only part of them in the last run.
            EXPECT_THAT(std::string(last.runs.back().text), testing::AnyOf("Black, Tan", "Blue Merle"));
            // A last line with a single run holds the details alone, which means that they moved
            // below the name.
            wrapped += last.runs.size() == 1;
        }
    }
    // At least one length must have forced that move, or the check above would have proved nothing
    // about it.
    EXPECT_GT(wrapped, 0);
}

TEST_F(Chart, OnlyTheFirstThreeGenerationsOfAGridUseTheCorners) {
    const CDisplayStyle &style = m_box.m_chart.m_styles[0];
    const CTextAreas third = MakeGenerationText(style, 2, 5, kTableGrid);
    EXPECT_EQ(third[kTopLeft].styleName, "5G - GG-P Label");
    EXPECT_EQ(third[kBottomLeft].styleName, "5G - GG-P Details");

    // From the fourth generation on the details follow the name in the centre. In a bracketed grid
    // this holds for the first generation already, where they begin a new line.
    const CTextAreas fourth = MakeGenerationText(style, 3, 5, kTableGrid);
    const CTextAreas bracketed = MakeGenerationText(style, 0, 2, kBracketedGrid);
    EXPECT_THAT(fourth[kCentre].text.GetString(), HasSubstr("[:e:, {f5G - GGG-P Details}:"));
    EXPECT_THAT(bracketed[kCentre].text.GetString(), HasSubstr("[e,{f3G - Parents Details}\r\n,"));
    for (const CTextAreas &areas : {fourth, bracketed})
        EXPECT_TRUE(areas[kTopLeft].text.IsEmpty() && areas[kBottomLeft].text.IsEmpty());
}

TEST_F(Chart, IsColouredBySexAndKnowsWhoIsUnderTheMouse) {
    m_box.m_chart.m_genderCoded = TRUE;
    m_box.m_chart.m_titleBackground = RGB(255, 255, 0);
    m_box.m_chart.m_lineColour = RGB(0, 99, 0);
    m_box.m_chart.m_sidewaysColumns = 1;
    ASSERT_TRUE(LayOutFor(AddShowDog(2)));
    Draw();
    // The father's cell fills the upper half of the first column and the mother's the lower, with
    // the title above and the chart's line along the left edge.
    EXPECT_EQ(m_paper.At(5, 100), m_box.m_chart.m_maleColour);
    EXPECT_EQ(m_paper.At(5, 600), m_box.m_chart.m_femaleColour);
    EXPECT_EQ(m_paper.At(5, 15), RGB(255, 255, 0));
    EXPECT_EQ(m_paper.At(0, 100), RGB(0, 99, 0));
    EXPECT_TRUE(m_box.GetCellTexts(1).GetLayout(kCentre)->IsVertical());
    EXPECT_FALSE(m_box.GetCellTexts(2).GetLayout(kCentre)->IsVertical());

    CBox::CHit hit;
    // A title belongs to no ancestor and has an empty route. The second point is in the second
    // column, in the third quarter from the top.
    m_box.HitTest({5, 15}, 0, hit);
    EXPECT_EQ(hit.route, "");
    m_box.HitTest({300, 500}, 0, hit);
    EXPECT_EQ(hit.route, "MotherFather");
    EXPECT_EQ(hit.cursorId, CBox::CHit::kRouteCursor);
}

TEST_F(Chart, APictureLeavesRoomForNameAndDetails) {
    m_box.m_chart.m_styles[2].SetOption(option::PictureAboveName);
    ASSERT_TRUE(LayOutFor(AddShowDog(3)));
    Draw();
    // The four titles come before the cells in this list, so the first cell of the third
    // generation is at 4 + 6 = 10.
    const CAncestorsBox::CDrawnBlock cell = m_box.GetDrawnBlocks({})[4 + FirstCellOf(2)];
    // The layout was made for 6000 dots and the paper has 1000, hence one to six. Rounding may
    // shift an edge by one pixel, which the checks below allow.
    const auto rects = cell.texts->PlaceAreas(cell.textRect, {1, 1}, {6, 6});
    EXPECT_EQ(cell.texts->GetLayout(kCentre)->GetLines().size(), 2u);
    for (int place : {kTopLeft, kCentre, kBottomLeft}) {
        ASSERT_TRUE(cell.texts->GetLayout(place));
        EXPECT_NEAR(rects[place].Height(), cell.texts->GetLayout(place)->GetSize().cy / 6, 1);
    }
    EXPECT_LE(rects[kCentre].bottom, rects[kBottomLeft].top + 1);
}

TEST_F(Chart, WithNoneOrTooManyGenerationsHasNoCells) {
    const int dog = AddShowDog(1);
    for (int count : {0, 9, 32}) {
        m_box.m_chart.SetGenerations(count, 0);
        ASSERT_TRUE(LayOutFor(dog));
        // The paper keeps what was drawn on it, so without this the notice of the round before
        // could pass for the new one.
        m_paper.FillSolidRect(m_paper.m_rect, kPaperWhite);
        Draw();
        EXPECT_TRUE(m_box.GetDrawnBlocks({}).empty());
        EXPECT_FALSE(m_paper.FindInk({400, 300, 600, 450}).IsRectEmpty()); // the notice
    }
}

TEST_F(Chart, ALongNameDoesNotPushOutTheDetails) {
    // Half the page's height leaves the cells little room for a name of 60 characters that wraps.
    m_box.GetSettings().SetHeight(CBoxMeasure::OfPage(50));
    ASSERT_TRUE(LayOutFor(AddShowDog(3, 60)));
    EXPECT_NE(m_box.GetCellTexts(FirstCellOf(2)).GetLayout(kBottomLeft), nullptr);
}

TEST_F(Chart, TheTallestIsTheMainBoxOfItsForm) {
    m_box.GetSettings().SetHeight(CBoxMeasure::OfPage(20));
    AddBox(m_form, {'l', "Logo", "p0:aa0 in", "p0:aa0 in", "ap33%", "ap90%"});
    const CBox &taller = AddBox(m_form, {'r', "Mate", "p0:aa0 in", "U1:aa0 in", "ap100%", "ap40%"});
    ASSERT_TRUE(LayOutFor(kNoRecord));
    // The logo is higher still with 90 percent but is not chosen; of the two others, 40 percent
    // beats 20.
    EXPECT_EQ(m_form.FindMainBox(), &taller);
    EXPECT_TRUE(taller.AcceptsOption(2) && !taller.AcceptsOption(FALSE) && !m_form.GetBox(1).AcceptsOption(TRUE));
}

TEST_F(Chart, ADamagedTextIsRefusedOrDrawn) {
    const int dog = AddShowDog(2);
    m_box.m_chart.SetGenerations(3, 0);
    m_box.m_customTexts[2] = InCentre("<Name>");
    const CString text = m_form.GetText();
    CPaperBitmap paper({200, 150});
    int drawn = 0;
    for (int at = text.Find("Ancestors"); at < text.GetLength(); ++at) {
        // Cut off anywhere from the box's name on, the text is incomplete and must be refused.
        EXPECT_FALSE(m_form.SetText(text.Left(at))) << at;
        for (char other : {'9', '-', 'a'}) {
            CString damaged = text;
            damaged.SetAt(at, other);
            // A changed character may still give a valid text. Then the form has to survive layout
            // and drawing, whatever numbers it now holds.
            if (m_form.SetText(damaged) && LayOutFor(dog)) {
                m_form.DrawPage(&paper, {.pageRect = paper.m_rect});
                ++drawn;
            }
        }
    }
    // Makes sure that many damaged texts really reached the drawing and were not all refused.
    EXPECT_GT(drawn, 100);
}

} // namespace
