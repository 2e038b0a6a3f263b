/*
 * Draws laid-out markup into a bitmap of 400 by 400 and measures where the ink falls. Text is laid
 * out once in printer units and then scaled into a destination, so one layout can be drawn at
 * several sizes. The page is cleared before a drawing, and the bounds of one colour or of all ink
 * are then read from the pixels. The last test prints to a PDF file instead and reads it back with
 * pdftotext, pdfinfo and pdffonts, which must be installed.
 */
#include "core/containers/string_maps.h"
#include "platform/window/printing/printer_dc.h"
#include "text/markup/markup_text.h"
#include "text/styles/style_sample.h"

#include <gtest/gtest.h>

#include <cstdio>

namespace {

constexpr COLORREF kWhite = RGB(255, 255, 255), kRed = RGB(255, 0, 0), kBlue = RGB(0, 0, 255);
constexpr CRect kPage(0, 0, 400, 400);

class MarkupDrawing : public testing::Test {
protected:
    MarkupDrawing() {
        m_bitmap.CreateBitmap(kPage.Width(), kPage.Height());
        m_screen.SelectObject(&m_bitmap);
    }

    CMarkupText Lay(const CString &markup, UINT flags = 0) {
        CMarkupText text;
        // The map is empty, so the style is given as a description and not by name. The room of
        // 3000 is five inches at 600 dots per inch.
        text.Layout(CNamedStringMap(), &m_printer, markup, "Arial,12", {.width = 3000, .height = 3000, .flags = flags});
        return text;
    }
    void Draw(const CMarkupText &text, const CRect &destination, const CRect &clip = kPage, UINT flags = 0) {
        m_screen.FillSolidRect(kPage, kWhite);
        text.Draw(&m_screen, destination, clip, flags);
    }
    // Around all that has this colour; around all ink without one.
    CRect FindInk(COLORREF colour = kAutomaticColour) const {
        // Starts empty, and a union with an empty rectangle gives the other one, so a page without
        // ink stays empty. Right and bottom lie one past the ink: a single pixel at 5,7 gives
        // 5,7,6,8.
        CRect ink;
        for (int y = 0; y < kPage.bottom; ++y)
            for (int x = 0; x < kPage.right; ++x)
                if (colour == kAutomaticColour ? m_bitmap.GetPixel(x, y) != kWhite : m_bitmap.GetPixel(x, y) == colour)
                    ink.UnionRect(ink, CRect(x, y, x + 1, y + 1));
        return ink;
    }

    // An A4 page at 600 dots per inch, which is why "1 in" measures 600 below.
    CPrinterDC m_printer{{4961, 7016}};
    // Declared before m_screen, which has it selected, so that it is destroyed after that device.
    CBitmap m_bitmap;
    CDC m_screen;
};

TEST_F(MarkupDrawing, FillsItsDestinationAtEveryScale) {
    const CMarkupText text = Lay("HHHHHHHHHHHHHHHH\nHgHgHg");
    for (const CSize size : {CSize(60, 11), CSize(187, 36), CSize(380, 72), CSize(380, 30), CSize(100, 72)}) {
        const CRect destination({10, 10}, size);
        Draw(text, destination);
        const CRect ink = FindInk();
        EXPECT_NEAR(ink.left, destination.left, 3) << size.cx;
        EXPECT_NEAR(ink.right, destination.right, 3) << size.cx;
        // The "g" of the last line reaches down to the bottom edge. The top is only a limit, as
        // letters need not fill the height above them.
        EXPECT_NEAR(ink.bottom, destination.bottom, 1) << size.cx;
        EXPECT_GE(ink.top, destination.top) << size.cx;
    }
}

TEST_F(MarkupDrawing, VerticalTextReadsUpwardsFromTheLeft) {
    // The two lines become columns of 40 in a width of 80: red in 100 to 140, blue in 140 to 180.
    // Reading starts at the bottom, 300, and the longer line ends at the top, 100.
    Draw(Lay("{r#ff0000}HH{rDefault}HHHH\n{r#0000ff}HH", CMarkupText::kVertical), CRect(100, 100, 180, 300));
    const CRect first = FindInk(kRed), second = FindInk(kBlue);
    EXPECT_NEAR(first.bottom, 300, 5);
    EXPECT_NEAR(FindInk().top, 100, 5);
    EXPECT_TRUE(first.left >= 100 && first.right <= 140 && second.left >= 140 && second.right <= 180);
}

TEST_F(MarkupDrawing, ColoursCanBeSwitchedOff) {
    const CMarkupText text = Lay("{r#ff0000}HH");
    Draw(text, CRect(0, 0, 100, 80));
    const CRect red = FindInk(kRed);
    Draw(text, CRect(0, 0, 100, 80), kPage, CMarkupText::kBlack);
    // Shows that there was red to lose, so that its absence below means something.
    EXPECT_FALSE(red.IsRectEmpty());
    EXPECT_TRUE(FindInk(kRed).IsRectEmpty());
    EXPECT_FALSE(FindInk(RGB(0, 0, 0)).IsRectEmpty());
}

TEST_F(MarkupDrawing, StaysInsideTheClipAndLeavesTheDeviceAsItWas) {
    const CFont *font = m_screen.GetCurrentFont();
    Draw(Lay("MMMMMM\nMMMMMM\nMMMMMM"), CRect(0, 0, 300, 200), CRect(40, 30, 190, 100));
    // The text is larger than the clip on each side, so the ink must fill the clip exactly. Font
    // and clip box must be back as they were before.
    EXPECT_EQ(FindInk(), CRect(40, 30, 190, 100));
    EXPECT_EQ(m_screen.GetCurrentFont(), font);
    EXPECT_EQ(m_screen.GetClipBox(), kPage);
}

// Dots stand on the baseline, so no ink is above them.
TEST_F(MarkupDrawing, EndsWithDots) {
    const CMarkupText text = Lay("HHHHHHHH");
    const CRect destination(0, 0, 230, 46);
    // Only the clip and the flags change; the text stays 230 wide and 46 high. In that height
    // letters begin above 12 and dots lie below 28, so the top of the ink tells which of them was
    // drawn.
    const auto findTop = [&](int left, int right, UINT flags) {
        Draw(text, destination, CRect(left, 0, right, 46), flags);
        return FindInk().IsRectEmpty() ? -1 : FindInk().top;
    };
    EXPECT_EQ(findTop(232, 400, CMarkupText::kEllipsisWhenClipped), -1);
    EXPECT_GT(findTop(232, 400, CMarkupText::kEllipsis), 28);
    EXPECT_LT(findTop(100, 140, 0), 12);
    // The clip ends at 140, inside the text, so dots replace the letters that showed without the
    // flag.
    EXPECT_GT(findTop(100, 140, CMarkupText::kEllipsisWhenClipped), 28);
    EXPECT_GT(findTop(0, 20, CMarkupText::kEllipsisWhenClipped), 28);
}

TEST_F(MarkupDrawing, AMissingPictureSaysSoOnRed) {
    Draw(Lay("{pnowhere.jpg}"), CRect(100, 100, 300, 300));
    EXPECT_NEAR(FindInk(kRed).CenterPoint().x, 200, 2);
    EXPECT_NEAR(FindInk(kRed).CenterPoint().y, 200, 2);
}

TEST_F(MarkupDrawing, APictureKeepsItsProportionsAndItsPlace) {
    const CString tag = "{p" SOURCE_DIR "/resources/samples/Windermoor Bramble.jpg";
    const CSize size = Lay(tag + "}").GetSize();
    // Without a size the picture grows until its longer side fills the room of 3000. With one side
    // given, the other follows from its proportions.
    EXPECT_EQ(std::max(size.cx, size.cy), 3000);
    EXPECT_NEAR(Lay(tag + "||1 in}").GetSize().cx, 600 * size.cx / size.cy, 1);
    EXPECT_NEAR(Lay(tag + "|1 in}").GetSize().cy, 600 * size.cy / size.cx, 1);

    CMarkupText copy;
    // The object laid out is gone before the drawing, so the assigned one must still have the
    // picture. Both sides are given, so the text measures 600 by 2400, but the picture in it keeps
    // its proportions: 100 wide, standing on the bottom edge at 400.
    copy = Lay(tag + "|1 in|4 in|s}");
    EXPECT_EQ(copy.GetSize(), CSize(600, 2400));
    Draw(copy, CRect(0, 0, 100, 400));
    EXPECT_EQ(FindInk().bottom, 400);
    EXPECT_NEAR(FindInk().Height(), 100 * size.cy / size.cx, 1);
}

TEST_F(MarkupDrawing, ASampleIsCentredInItsButton) {
    // The sample is drawn without Draw, so the page has to be cleared here.
    m_screen.FillSolidRect(kPage, kWhite);
    DrawStyleSample(&m_screen, CRect(100, 100, 300, 160), "Arial,24,Bold", "HH", kBlue);
    EXPECT_NEAR(FindInk(kBlue).CenterPoint().x, 200, 1);
    EXPECT_NEAR(FindInk(kBlue).CenterPoint().y, 130, 2);
}

// Returns what the command prints to standard output. The character is kept as an int, so that a
// byte of 0xFF is not taken for EOF.
std::string Capture(const std::string &command) {
    std::string output;
    const std::unique_ptr<FILE, int (*)(FILE *)> pipe(popen(command.c_str(), "r"), pclose);
    for (int character; (character = fgetc(pipe.get())) != EOF;)
        output += char(character);
    return output;
}

TEST_F(MarkupDrawing, StaysTextInAPdfFile) {
    const std::string path = testing::TempDir() + "markup_drawing.pdf";
    ASSERT_TRUE(m_printer.BeginPdf(CString(path)));
    EXPECT_TRUE(m_printer.IsPrinting());
    const CRect page(0, 0, 4961, 7016);
    const CMarkupText upright = Lay("Pedigree of {b+}B\xE4rbel"),
                      turned = Lay("Great Grandsire", CMarkupText::kVertical);
    upright.Draw(&m_printer, CRect({600, 600}, upright.GetSize()), page);
    ASSERT_TRUE(m_printer.NewPdfPage());
    turned.Draw(&m_printer, CRect({600, 600}, turned.GetSize()), page);
    // The file has to be finished before the tools read it.
    ASSERT_TRUE(m_printer.EndPdf());

    // The text is laid out with a one-byte "\xE4" and comes back as UTF-8. Each page ends with a
    // form feed, and the turned text reads like any other.
    EXPECT_EQ(Capture("pdftotext " + path + " -"), "Pedigree of Bärbel\n\n\fGreat Grandsire\n\n\f");
    EXPECT_NE(Capture("pdfinfo " + path).find("(A4)"), std::string::npos);
    // Counts two fonts, the regular one and the bold one that {b+} asks for, each with at least
    // two columns of pdffonts saying yes.
    EXPECT_EQ(Capture("pdffonts " + path + " | grep -c 'LiberationSans.* yes .* yes '"), "2\n");
    std::remove(path.c_str());
}

} // namespace
