/*
 * Takes whole forms through saving and reading, layout and drawing. Tests add boxes from lists of
 * rules, prepare the form for a record, lay it out on a page of 700 by 1000 units, and then
 * compare rectangles, page counts or the inked part of a small bitmap. The device has 100 units to
 * the inch, so "aa2 in" is 200 units, and a line of unshrunk default text is 15 high. Boxes are
 * numbered from 1 in the order in which they are added, and rules refer to other boxes by these
 * numbers. Preparing comes before layout, and layout before drawing.
 */
#include "tests/forms/sample_forms.h"

#include "core/program/preferences.h"
#include "persist/list_text.h"
#include "platform/data/base/scopes.h"
#include "tests/records/kennel.h"
#include "tests/text/fixed_device.h"
#include "text/markup/markup_text.h"
#include "ui/framework/drawing/item_face.h"

namespace {

constexpr CSize kPage{700, 1000};
constexpr COLORREF kRed = RGB(255, 0, 0);

class Form : public CKennelTest {
protected:
    // The list gives the kind letter, the name, and then the rules for left, top, width and
    // height. The box starts at the page's top left corner and is as wide as the page.
    CStaticTextBox &AddText(const CString &text, const char *height = "ap100%") {
        auto &box = AddBox<CStaticTextBox>(m_form, {'s', "Text", "p0:aa0 in", "p0:aa0 in", "ap100%", height});
        box.GetContents().m_text = text;
        return box;
    }
    BOOL LayOut(int recordNo = kNoRecord) {
        // The form is prepared first so that fields such as a watermark's file name have the
        // record's values when the layout is made.
        m_form.PrepareForRecord(&m_dogs, recordNo);
        return m_form.Layout(&m_dogs, &m_device, kPage);
    }
    CRect GetRect(const char *name) const { return m_form.FindBox(name)->GetPlacedRect(); }

    CForm m_form;
    CFixedDevice m_device;
};

// --- The text

TEST_F(Form, ANewOneHasThisText) {
    // This pins the whole written form of an empty form, so a changed default or a field added,
    // dropped or moved shows up here.
    EXPECT_STREQ(m_form.GetText(), "a5,1,6,118,2:1,ba1,1,aa28,1,16,1,2:0,4:1,0,2:1,0,3:1,4,2,2:4,1,2:0,9,2:2,7,1,"
                                   "hDefault-Portraitt0cntafatf100%1-0 in0 infa2,2:1,d0720%Defaultff0");
}

TEST_F(Form, IsTheSameInEveryUnit) {
    MakeCertificate(m_form);
    m_form.m_pageDecoration.m_pageBorder = GetStandardFrameStyle(14);
    for (int unit = 0; unit < 4; ++unit) {
        // The scope is a temporary that lasts to the end of this expression, so the unit applies
        // to writing only. The text is then read under the usual unit and must still give an equal
        // form.
        const CString text = (CValueScope(g_nMeasurementUnits, unit), m_form.GetText());
        CForm read;
        ASSERT_TRUE(read.SetText(text));
        EXPECT_TRUE(read.IsEqual(m_form)) << unit;
        // The next free number follows those that were read, so a new box cannot take the number
        // of one that others lean on.
        EXPECT_EQ(read.AddBox(CreateBox('s')), 6);
    }
}

TEST_F(Form, OlderTextsAreRead) {
    // The fourth item is the box's own number, 3, by which it is found below although it is the
    // form's first box. The two lengths, 0.01 in and 0.1 in, and the colour stand for a plain
    // frame.
    const CString settings = EncodeStringList({"a", "Title", "", "3", "p0:aa0 in", "p0:aa1 in", "ap50%", "aa2 in",
                                               "0.01 in", "0.1 in", "t", "f", "#ff0000", "Default"});
    const CString box = EncodeStringList({"a", settings, EncodeStringList({"a", "Hello", "Normal", "2", "7"})});
    // The page settings are followed by the number of boxes, then by each box as its kind letter
    // joined to its text.
    ASSERT_TRUE(m_form.SetText(
        EncodeStringList({"a", EncodeStringList({"a"}), EncodeStringList({"a", "Mine"}), "1", "s" + box})));

    const auto &read = checked_cast<CStaticTextBox &>(*m_form.FindBoxByNumber(3));
    CFrameStyle frame;
    frame.SetPlainFrame(Inches(0.01), Inches(0.1), kRed);
    EXPECT_TRUE(read.GetSettings().m_frameStyle == frame);
    EXPECT_TRUE(read.GetSettings().m_allowPageSpanning);
    EXPECT_STREQ(read.BuildAreas()[kBottomRight].text, "Hello");
    EXPECT_STREQ(m_form.m_pageDecoration.m_printerPaperName, "Mine");
}

TEST_F(Form, ABoxThatLeansOnNoBoxIsRefused) {
    // The form has no box 7. Adding and writing such a box works; it is reading the text that
    // fails.
    AddBox(m_form, {'s', "Text", "p0:ab7,50%", "p0:aa0 in", "ap50%", "ap50%"});
    EXPECT_FALSE(CForm().SetText(m_form.GetText()));
}

TEST_F(Form, ADamagedTextIsRefusedOrDrawn) {
    MakeCertificate(m_form);
    m_form.m_pageDecoration.m_pageBorder = GetStandardFrameStyle(9);
    const CString sound = m_form.GetText();
    const int dog = AddDog({.name = "Rex"});
    CPaperBitmap paper({70, 100});
    for (int at = 0; at < sound.GetLength(); ++at) {
        // Every shorter start of the text, the empty one included, has to be refused.
        EXPECT_FALSE(m_form.SetText(sound.Left(at))) << at;
        for (char other : {'9', '-', '\xFF'}) {
            CString changed = sound;
            changed.SetAt(at, other);
            // A changed character may still leave a readable form, for instance with another
            // number. Such a form need not lay out, but if it does, drawing it must go through for
            // a real record.
            if (m_form.SetText(changed) && LayOut(dog))
                m_form.DrawPage(&paper, {.pageRect = paper.m_rect});
        }
    }
}

// --- Layout

TEST_F(Form, BoxesFindTheirPlacesInAnyOrder) {
    // This box leans on number 3, the one added last. "U" starts at the far edge of that box and
    // "L" at its near edge; the upper-case letters here measure forwards.
    CBox &last = AddBox(m_form, {'s', "3", "p0:aa0 in", "U3:aa0 in", "ap100%", "ap85%"});
    AddBox(m_form, {'s', "2", "U3:aa0.1 in", "L3:ap5%", "ab3,50%", "ap10%"});
    AddBox(m_form, {'s', "1", "p0:aa0 in", "p0:aa0 in", "ap50%", "aa2 in"});
    ASSERT_TRUE(LayOut());
    EXPECT_EQ(GetRect("1"), CRect(0, 0, 350, 200));
    // Box "1" ends at 350, so 0.1 in further gives 360, and half its width gives 175. Its top is
    // 0, and 5% of the page height puts this top at 50.
    EXPECT_EQ(GetRect("2"), CRect(360, 50, 535, 150));
    // Under box "1" it would run from 200 to 1050, past the page's end at 1000, so it moves whole
    // to the second page. Once it may span pages, it stays at 200.
    EXPECT_EQ(GetRect("3"), CRect(0, 1000, 700, 1850));
    EXPECT_EQ(m_form.m_layout.pageCount, 2);

    last.GetSettings().m_allowPageSpanning = TRUE;
    ASSERT_TRUE(LayOut());
    EXPECT_EQ(GetRect("3"), CRect(0, 200, 700, 1050));
}

TEST_F(Form, AnchorsThatCountBackwards) {
    AddBox(m_form, {'s', "Corner", "P0:aa0.1 in", "P0:aa0.2 in", "aa2 in", "aa1 in"});
    AddBox(m_form, {'s', "Beside", "l1:aa0.1 in", "u1:aa0.3 in", "aa1 in", "aa0.5 in"});
    ASSERT_TRUE(LayOut());
    // "P" measures from the page's far edges back to the box's own: 700 - 10 = 690 and 1000 - 20 =
    // 980, and the size is taken off from there.
    EXPECT_EQ(GetRect("Corner"), CRect(490, 880, 690, 980));
    // Lower-case "l" and "u" place the far edge too: 10 before the corner box's left edge, 490,
    // gives 480, and 30 above its bottom, 980, gives 950.
    EXPECT_EQ(GetRect("Beside"), CRect(380, 900, 480, 950));
}

TEST_F(Form, ACircleOfBoxesIsNamed) {
    AddBox(m_form, {'s', "Free", "p0:aa0 in", "p0:aa0 in", "ap50%", "ap10%"});
    // "Hen" is box 2 and leans on box 3, "Egg", which leans back on box 2. "Free" depends on
    // neither, so the message has to pass it over and name a box in the circle.
    AddBox(m_form, {'s', "Hen", "p0:aa0 in", "U3:aa0 in", "ap50%", "ap10%"});
    AddBox(m_form, {'s', "Egg", "p0:aa0 in", "U2:aa0 in", "ap50%", "ap10%"});
    EXPECT_FALSE(LayOut());
    EXPECT_GT(m_form.SolveFormLayout().Find("position or size of 'Hen' which"), 0);
}

TEST_F(Form, NobodyGetsMillionsOfPages) {
    // The height comes to 20,000,000 units, or 20,000 pages, and the layout has to fail instead of
    // making them.
    AddText("", "ap2000000%");
    EXPECT_FALSE(LayOut());
}

TEST_F(Form, AStretchedTextKeepsClearOfThePageBorder) {
    CString lines;
    for (int line = 0; line < 70; ++line)
        lines += "line\n";
    CStaticTextBox &box = AddText(lines, "ap10%");
    box.GetSettings().m_stretchHeight = box.GetSettings().m_allowPageSpanning = CSwitch(TRUE);
    m_form.m_pageDecoration.m_pageBorder.SetPlainFrame(Inches(0.1), Inches(0.3), kRed);
    ASSERT_TRUE(LayOut());
    // The border takes 0.1 + 0.3 in, which is 40 units on each side. The height asked for, 10%, is
    // only where the stretching starts.
    EXPECT_EQ(GetRect("Text"), CRect(40, 40, 660, 1175));

    const auto &laidOut = box.GetAreaTexts().GetLayout(kTopLeft)->GetLines();
    EXPECT_EQ(40 + laidOut[60].rect.top, 940);
    EXPECT_EQ(40 + laidOut[61].rect.top, 1040);
}

TEST_F(Form, AFewLinesTooManyAreSetSmallerThanGoAlone) {
    // A page takes 66 lines of 15 units. 68 lines overrun one page and 134 overrun two by just two
    // lines, so the type shrinks and no page is added; 75 and 140 are too many for that and get
    // another page.
    for (const auto &[lineCount, pageCount] : {std::pair(65, 1), {68, 1}, {75, 2}, {134, 2}, {140, 3}}) {
        m_form.SetDefaults();
        CString lines;
        for (int line = 0; line < lineCount; ++line)
            lines += "line\n";
        CStaticTextBox &box = AddText(lines, "ap10%");
        box.GetSettings().m_stretchHeight = box.GetSettings().m_allowPageSpanning = CSwitch(TRUE);
        ASSERT_TRUE(LayOut());
        EXPECT_EQ(m_form.m_layout.pageCount, pageCount) << lineCount;
    }
}

TEST_F(Form, NothingTooWideShrinksASheetThatCanGrow) {
    // Three things reach past the right edge or may do so: a slanted letter, a picture, and, added
    // below, a word of 200 letters with no place to break.
    const CString hangingOver = "{i+}f\r\n{p" SOURCE_DIR "/resources/samples/Windermoor Bramble.jpg||6 in}\r\n";
    CPrinterDC printer(kPage, {100, 100});
    for (const bool mayGrow : {false, true}) {
        m_form.SetDefaults();
        CStaticTextBox &box = AddText(hangingOver + "Web: " + CString('w', 200));
        box.GetSettings().m_stretchHeight = CSwitch(mayGrow);
        m_form.PrepareForRecord(&m_dogs, kNoRecord);
        ASSERT_TRUE(m_form.Layout(&m_dogs, &printer, kPage));
        const CBoxAreaTexts &texts = box.GetAreaTexts();
        // Both sides are yes or no: the type keeps its full size of 100 exactly when the box may
        // grow in height. A box of fixed height has to set it smaller.
        EXPECT_EQ(texts.GetTypeSize() == 100, mayGrow);
        const CRect room({}, GetRect("Text").Size());
        const int height = texts.PlaceAreas(room, room.Size(), room.Size())[kTopLeft].Height();
        EXPECT_EQ(height == texts.GetLayout(kTopLeft)->GetSize().cy, mayGrow); // so that no line leaves its page
        EXPECT_EQ(m_form.m_layout.pageCount, 1);
    }
}

TEST_F(Form, OnlyABoxOnOnePageIsSetSmallerForALongWord) {
    // The box is 100 units wide, too narrow for the last word at full size. Kept on one page, it
    // shrinks the type to 86% and needs 27 units; when it may span pages, the type stays whole and
    // takes four lines of 15.
    for (const auto &[spansPages, typeSize, height] : {std::tuple(false, 86, 27), {true, 100, 60}}) {
        m_form.SetDefaults();
        CStaticTextBox &box = AddText("aaa bbb ccc abcdefghijkl", "ap1%");
        CBoxSettings &settings = box.GetSettings();
        settings.m_width = CBoxMeasure::Fixed(1);
        settings.m_stretchHeight = CSwitch(TRUE);
        settings.m_allowPageSpanning = CSwitch(spansPages);
        ASSERT_TRUE(LayOut());
        EXPECT_EQ(box.GetAreaTexts().GetTypeSize(), typeSize);
        EXPECT_EQ(GetRect("Text").Height(), height); // no more than the smaller letters need
    }
}

// --- Drawing

TEST_F(Form, TextHasItsColourUnlessThePrinterHasNone) {
    // 72 points are an inch, so 100 units in the layout and 50 on this paper, which is half the
    // size of the page.
    AddText("{fArial,72}{r#ff0000}HH");
    CPrinterDC printer(kPage, {100, 100});
    m_form.PrepareForRecord(&m_dogs, kNoRecord);
    ASSERT_TRUE(m_form.Layout(&m_dogs, &printer, kPage));
    for (const UINT medium : {kDrawForScreen, kDrawForPaper})
        for (const UINT deviceFlags : {0u, UINT(kColourOff)}) {
            CPaperBitmap paper({350, 500});
            m_form.DrawPage(&paper,
                            {.pageRect = paper.m_rect, .flags = kDrawContents | medium, .deviceFlags = deviceFlags});
            // The colour is lost through the device flag alone; the choice of screen or paper
            // makes no difference to it.
            EXPECT_EQ(paper.FindInk({}, kRed).IsRectEmpty(), deviceFlags == kColourOff);
            EXPECT_NEAR(paper.FindInk().right, 68, 3); // no dots follow
        }
}

TEST_F(Form, WithoutColourPrintingEverythingIsGrey) {
    AddText("", "ap50%").GetSettings().m_backgroundColour = kRed;
    m_form.m_pageDecoration.m_pageBorder.SetPlainFrame(Inches(0.1), Inches(0.1), kRed);
    m_form.m_pageDecoration.m_watermarkFile = SOURCE_DIR "/resources/samples/Windermoor Bramble.jpg";
    ASSERT_TRUE(LayOut());
    for (const UINT deviceFlags : {0u, UINT(kColourOff)}) {
        CPaperBitmap paper({200, 260});
        m_form.DrawPage(&paper, {.pageRect = paper.m_rect, .deviceFlags = deviceFlags});
        int coloured = 0;
        for (int y = 0; y < 260; ++y)
            for (int x = 0; x < 200; ++x) {
                const COLORREF dot = paper.At(x, y);
                // A dot is grey when its three parts are equal. Of the 52,000 dots the red box
                // covers about half, so more than 10,000 coloured ones are sure to be found when
                // colour is on.
                coloured += GetRValue(dot) != GetGValue(dot) || GetGValue(dot) != GetBValue(dot);
            }
        EXPECT_EQ(coloured > 10000, deviceFlags == 0);
        EXPECT_EQ(coloured == 0, deviceFlags == kColourOff);
    }
}

TEST_F(Form, EachPageShowsItsPartOfABox) {
    CBoxSettings &settings = AddText("", "ap150%").GetSettings();
    settings.m_allowPageSpanning = TRUE;
    settings.m_backgroundColour = kRed;
    ASSERT_TRUE(LayOut());
    // The box is 1500 units high and the paper shows a tenth of that: 100 on the first page and
    // the remaining 50 on the second. The third index lies past the last page and draws nothing.
    const CRect expected[] = {{10, 10, 80, 110}, {10, 10, 80, 60}, {}};
    for (int page = 0; page < 3; ++page) {
        CPaperBitmap paper({100, 130});
        m_form.DrawPage(&paper, {.page = page, .pageRect = {10, 10, 80, 110}, .paper = paper.m_rect});
        EXPECT_EQ(paper.FindInk(), expected[page]);
    }
}

TEST_F(Form, AWatermarkLiesInsideTheBorderUnlessItBleeds) {
    const int dog = AddDog({.name = "Rex"});
    EditRecord(m_dogs, dog, [](CRecord &record) {
        record.SetText(field::Picture, SOURCE_DIR "/resources/samples/Windermoor Bramble.jpg");
    });
    AddText("");
    CPageDecoration &page = m_form.m_pageDecoration;
    // With this off, the watermark's file name comes from the field code, so it depends on the dog
    // for which the form is laid out.
    page.m_watermarkFromFile = FALSE;
    page.m_watermarkFieldCode = "<PictureFileName>";
    page.m_watermarkTiling = 2;
    // A border in the paper's white does not count as ink but still takes its room, 1 in or 10
    // units on the paper.
    page.m_pageBorder.SetPlainFrame(Inches(0.5), Inches(0.5), kPaperWhite);
    // Inside the border the page rectangle of 10 to 80 leaves 20 to 70. A bleeding watermark
    // ignores both border and page rectangle and fills the whole paper.
    for (const auto &[bleeds, inked] : {std::pair(FALSE, CRect(20, 20, 70, 100)), {TRUE, CRect(0, 0, 90, 120)}}) {
        page.m_watermarkBleed = bleeds;
        ASSERT_TRUE(LayOut(dog));
        CPaperBitmap paper({90, 120});
        m_form.DrawPage(&paper, {.pageRect = {10, 10, 80, 110}, .paper = paper.m_rect});
        EXPECT_EQ(paper.FindInk(), inked);
    }
}

} // namespace
