// Pixels, texts and clips of a device context on a plain image.

#include "platform/window/drawing/character_sets.h"
#include "platform/window/drawing/dc.h"
#include "platform/window/drawing/system_colours.h"

#include <gtest/gtest.h>

#include <QGuiApplication>
#include <QImage>
#include <QPalette>

#include <set>
#include <string>

namespace {

constexpr COLORREF kWhite = RGB(255, 255, 255), kBlack = RGB(0, 0, 0), kRed = RGB(255, 0, 0), kBlue = RGB(0, 0, 255);

// Holds an image and a device context that paints on it. A test that draws calls Start first,
// since m_dc is empty until then; measuring and system colours need no image.
class DrawingTest : public testing::Test {
protected:
    void Start(int width, int height, double ratio = 1) {
        // The old context paints on m_image, so it has to go before the image is replaced.
        m_dc.reset();
        // Width and height are logical, the image is counted in device pixels: 40 at a ratio of
        // 1.25 gives 50. The ratio is set before the context is made, so that it starts with the
        // right scale.
        m_image = QImage(int(width * ratio), int(height * ratio), QImage::Format_RGB32);
        m_image.setDevicePixelRatio(ratio);
        m_image.fill(Qt::white);
        m_dc = std::make_unique<CDC>(&m_image);
    }
    // One letter a device pixel: '.' white, '#' black, 'r' and 'b' red and blue, '?' anything else.
    std::string Row(int y) const {
        std::string row;
        for (int x = 0; x < m_image.width(); ++x) {
            // With the alpha byte filled in, the comparison depends on the colour alone.
            const QRgb pixel = m_image.pixel(x, y) | 0xFF000000;
            row += pixel == 0xFFFFFFFF   ? '.'
                   : pixel == 0xFF000000 ? '#'
                   : pixel == 0xFFFF0000 ? 'r'
                   : pixel == 0xFF0000FF ? 'b'
                                         : '?';
        }
        return row;
    }
    std::string Picture() const {
        std::string all;
        for (int y = 0; y < m_image.height(); ++y)
            all += Row(y) + "\n";
        return all;
    }

    QImage m_image;
    // Declared after the image, so it is destroyed before the image it paints on.
    std::unique_ptr<CDC> m_dc;
};

TEST(FontsTest, FontsOfSymbolsAreToldFromThoseOfLetters) {
    int letters = 0;
    EnumFonts([&](const LOGFONT &font, bool, bool) {
        // Which fonts are installed differs between machines, so only families with a known
        // character set are checked by name.
        const bool isSymbols = font.lfFaceName == "D050000L" || font.lfFaceName == "Standard Symbols PS";
        if (isSymbols || font.lfFaceName.Left(10) == "Liberation") {
            EXPECT_EQ(font.lfCharSet, isSymbols ? SYMBOL_CHARSET : ANSI_CHARSET) << font.lfFaceName;
        }
        letters += font.lfCharSet == ANSI_CHARSET;
        return TRUE;
    });
    // Without this the test would pass when no font is listed at all, as the checks in the
    // callback would never run.
    EXPECT_GT(letters, 0);
}

TEST_F(DrawingTest, EdgesOfShapesLieOutside) {
    Start(8, 5);
    const CBrush red(kRed);
    m_dc->SelectObject(&red);
    // Right and bottom are left out: the shape covers columns 1 to 4 and rows 1 to 3. The black
    // outline lies within that, which leaves two red pixels in the middle row.
    m_dc->Rectangle(CRect(1, 1, 5, 4));
    m_dc->MoveTo(6, 0);
    m_dc->LineTo(6, 2);
    m_dc->MoveTo(7, 4);
    m_dc->LineTo(5, 4); // the end point is left out, whatever the direction
    EXPECT_EQ(Picture(), "......#.\n"
                         ".####.#.\n"
                         ".#rr#...\n"
                         ".####...\n"
                         "......##\n");
}

TEST_F(DrawingTest, HairlinesAreEvenAndCoverTheirPixelAtEveryRatio) {
    // A line is as thick as the whole part of the ratio, so it stays one pixel at 1.5 and becomes
    // two at 2.
    for (const auto &[ratio, thickness] : {std::pair(1.0, 1), {1.25, 1}, {1.5, 1}, {2.0, 2}, {3.0, 3}}) {
        Start(40, 8, ratio);
        m_dc->FillSolidRect(CRect(0, 0, 40, 8), kRed);
        for (int x = 0; x < 40; x += 4) {
            m_dc->MoveTo(x, 0);
            m_dc->LineTo(x, 8);
        }
        // What is filled beside a line leaves it whole.
        for (int x = 1; x < 40; x += 4)
            m_dc->FillSolidRect(CRect(x, 0, x + 3, 8), kWhite);
        std::string row = Row(2);
        int lines = 0;
        // Looks at one pixel more than the line should have. For a thickness of 2, "##." gives 2,
        // a thin line "#.." gives 1, and a thick one has no other pixel to find, so both fail.
        for (std::size_t at = row.find('#'); at != row.npos; at = row.find('#', at + thickness), ++lines)
            EXPECT_EQ(row.substr(at, thickness + 1).find_first_not_of('#'), thickness) << ratio << " " << row;
        EXPECT_EQ(lines, 10) << ratio;
    }
}

TEST_F(DrawingTest, FocusRectanglesAndInversionsUndoThemselves) {
    for (double ratio : {1.0, 1.25, 2.0}) {
        Start(30, 20, ratio);
        m_dc->FillSolidRect(CRect(3, 3, 20, 12), kRed);
        const std::string before = Picture();
        for (int time = 0; time < 2; ++time) {
            m_dc->DrawFocusRect(CRect(1, 2, 17, 15));
            m_dc->InvertRect(CRect(5, 5, 25, 19));
            // The first round must change the picture and the second must bring it back. The two
            // shapes overlap, so this also shows that undoing them does not depend on the order.
            EXPECT_EQ(Picture() == before, time == 1) << ratio;
        }
    }
}

TEST_F(DrawingTest, ControlsHaveTheSameEdgesWhereverTheyStand) {
    for (double ratio : {1.25, 1.5, 1.75})
        for (UINT kind : {DFCS_BUTTONCHECK, DFCS_BUTTONPUSH}) {
            std::set<std::vector<QRgb>> looks;
            // At a ratio of 1.25 these places fall on 5, 6.25, 7.5 and 8.75 device pixels, so the
            // control starts at a different fraction of a pixel each time.
            for (int at = 4; at < 8; ++at) {
                Start(40, 40, ratio);
                // Magenta does not occur in the control, so the background can be told from its
                // shades and left out below.
                m_image.fill(Qt::magenta);
                m_dc->DrawFrameControl(CRect(CPoint(at, at), CSize(19, 19)), DFC_BUTTON, kind);
                std::vector<QRgb> across; // what is dark in one row
                // Eight device pixels below the upper edge, which is well away from the corners.
                const int y = qRound(at * ratio) + 8;
                for (int x = 0; x < m_image.width(); ++x)
                    across.push_back(m_image.pixel(x, y));
                const QRgb inside = m_image.pixel(y, y); // whose shade depends on the height
                // Keeps only pixels at least 8 levels darker than the inside of the control. What
                // remains are the two side edges.
                std::erase_if(
                    across, [&](QRgb pixel) { return pixel == qRgb(255, 0, 255) || qGray(pixel) > qGray(inside) - 8; });
                EXPECT_EQ(across.size(), 2u) << "one pixel at each side, at ratio " << ratio;
                looks.insert(across);
            }
            // The set holds each different pair of edges once, so a size of one means that the
            // edges look alike at all four places.
            EXPECT_EQ(looks.size(), 1u) << ratio;
        }
}

TEST_F(DrawingTest, ClipsNestAndFollowTheirCoordinates) {
    Start(10, 1);
    const int saved = m_dc->SaveDC();
    m_dc->IntersectClipRect(CRect(2, 0, 8, 1));
    m_dc->SetMapMode(MM_ANISOTROPIC);
    m_dc->SetViewportExt(2, 1); // stretches what is drawn, not the clip
    // One unit is two device pixels now, so 0 to 3 means 0 to 6. Cut with the earlier clip of 2 to
    // 8 this leaves device pixels 2 to 6, which GetClipBox tells in the new units as 1 to 3.
    m_dc->IntersectClipRect(CRect(0, 0, 3, 1));
    EXPECT_EQ(m_dc->GetClipBox(), CRect(1, 0, 3, 1));
    EXPECT_FALSE(m_dc->RectVisible(CRect(3, 0, 5, 1)));
    m_dc->FillSolidRect(CRect(-5, 0, 20, 1), kRed);
    EXPECT_EQ(Row(0), "..rrrr....");
    ASSERT_TRUE(m_dc->RestoreDC(saved));
    // The clip and the scale are both gone again, so 9 means device pixel 9, the last one of the
    // image.
    m_dc->FillSolidRect(CRect(9, 0, 20, 1), kBlue);
    EXPECT_EQ(Row(0), "..rrrr...b");
    // Restoring has already used up the saved state, so the same number is not valid twice.
    EXPECT_FALSE(m_dc->RestoreDC(saved));
}

TEST_F(DrawingTest, MapModesScaleWhatIsDrawn) {
    Start(12, 2);
    m_dc->SetMapMode(MM_ANISOTROPIC);
    m_dc->SetWindowExt(100, 100);
    // Ten device pixels stand for 100 units across, so 20 to 50 fills pixels 2 to 4. Going back,
    // device pixel 5 is unit 50.
    m_dc->SetViewportExt(10, 100);
    m_dc->FillSolidRect(CRect(20, 0, 50, 1), kRed);
    EXPECT_EQ(Row(0), "..rrr.......");
    POINT point{5, 1};
    m_dc->DPtoLP(&point);
    EXPECT_EQ(point, (POINT{50, 1}));
}

TEST_F(DrawingTest, PicturesOfAStripAreDrawnExactly) {
    for (double ratio : {1.0, 2.0}) {
        Start(4, 2, ratio);
        QImage strip = m_image;
        strip.fill(Qt::red);
        // Only the last column of device pixels is blue. At a ratio of 2 it is half a unit wide
        // and would blur or vanish if the picture were scaled on its way.
        for (int y = 0; y < strip.height(); ++y)
            strip.setPixelColor(strip.width() - 1, y, Qt::blue);
        CImageList pictures;
        pictures.Create(2, 2);
        // Add gives the index of the first new picture; the strip is four units wide and so holds
        // two.
        EXPECT_EQ(pictures.Add(strip), 0);
        EXPECT_EQ(pictures.GetImageCount(), 2);
        EXPECT_TRUE(pictures.Draw(m_dc.get(), 1, {1, 0}));
        EXPECT_FALSE(pictures.Draw(m_dc.get(), 2, {0, 0}));
        EXPECT_EQ(Row(1), ratio == 1 ? ".rb." : "..rrrb..");
    }
}

TEST_F(DrawingTest, FontsHaveTheMeasuresThatLayoutsRelyOn) {
    CDC screen;
    TEXTMETRIC metric;
    screen.GetTextMetrics(&metric);
    EXPECT_EQ(metric.tmAscent, 10);
    EXPECT_EQ(metric.tmDescent, 3);
    EXPECT_EQ(metric.tmInternalLeading, 2);
    EXPECT_EQ(metric.tmAveCharWidth, 5);
    const char letters[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";
    // There are 52 letters, so dividing by 26 gives twice their average width. Adding one before
    // halving rounds to the nearest whole number.
    EXPECT_EQ((screen.GetTextExtent(letters).cx / 26 + 1) / 2, 6); // the horizontal base unit of dialogs

    struct Case {
        const char *face;
        int height, em;
    };
    // A negative height names the em, a positive one the whole cell, so 2288 must leave 2048 once
    // the internal leading is taken off. The name in small letters has to find its font as well.
    for (const Case &c : {Case{"Tahoma", -2048, 2048}, {"ms sans serif", 2288, 2048}, {"Arial", -2048, 2048}}) {
        LOGFONT logFont;
        logFont.lfFaceName = c.face;
        logFont.lfHeight = c.height;
        const TEXTMETRIC &big = CFontMetrics::Get(logFont)->GetTextMetric();
        EXPECT_EQ(big.tmHeight - big.tmInternalLeading, c.em) << c.face;
        EXPECT_EQ(big.tmAveCharWidth, 904) << c.face;
    }
    CFont font;
    font.CreatePointFont(120, "Arial");
    // The size is in tenths of a point: 12 points at 96 pixels an inch are 16 pixels, negative
    // because they measure the em.
    EXPECT_EQ(font.GetLogFont().lfHeight, -16);
}

TEST_F(DrawingTest, TextsBreakAlikeWhetherMeasuredOrDrawn) {
    Start(200, 100);
    struct Case {
        const char *text;
        int width;
        UINT format;
        int lines;
    };
    const CDC &dc = *m_dc;
    // The exact width of one word is the limit: at this width the word fits, and at one pixel less
    // it does not.
    const int word = dc.GetTextExtent("words").cx;
    // An empty text still takes one line, and a break at the very end adds none. With
    // DT_EDITCONTROL a long word is split, so "wordswords words" takes three lines. A single &
    // takes no room, while && stands for one that is drawn.
    const Case cases[] = {
        {"", 50, 0, 1},
        {"one\r\ntwo\nthree", 50, 0, 3},
        {"one\r\n", 50, 0, 1},
        {"one\n\ntwo", 50, 0, 3},
        {"one\ntwo", 50, DT_SINGLELINE, 1},
        {"words words words", word, DT_WORDBREAK, 3},
        {"words words words", word - 1, DT_WORDBREAK, 3}, // a word is never cut
        {"wordswords words", word, DT_WORDBREAK | DT_EDITCONTROL, 3},
        {"\x81"
         "CE\x81"
         "91\x81"
         "CE\x81"
         "91",
         1, DT_WORDBREAK | DT_EDITCONTROL, 2}, // two letters of a file name
        {"words words  ", word, DT_WORDBREAK, 2},
        {"&words &&", word, DT_WORDBREAK, 2},
        {"words", 10, DT_SINGLELINE | DT_END_ELLIPSIS, 1},
    };
    for (const Case &c : cases) {
        // Starts without any height, so the height found afterwards comes from measuring alone.
        // Each line is 13 pixels, the ascent of 10 and the descent of 3.
        CRect measured(10, 5, 10 + c.width, 5);
        EXPECT_EQ(m_dc->DrawText(c.text, &measured, c.format | DT_CALCRECT), c.lines * 13) << c.text;
        EXPECT_EQ(measured.Height(), c.lines * 13) << c.text;
        if (!(c.format & DT_END_ELLIPSIS)) {
            CRect rect = measured;
            EXPECT_EQ(m_dc->DrawText(c.text, &rect, c.format), c.lines * 13) << c.text;
        }
    }
    CRect prefixed, plain;
    m_dc->DrawText("&Save", &prefixed, DT_CALCRECT);
    m_dc->DrawText("Save", &plain, DT_CALCRECT | DT_NOPREFIX);
    EXPECT_EQ(prefixed, plain);
}

TEST_F(DrawingTest, TextStaysInsideItsClipAndOnItsBackground) {
    Start(60, 13);
    m_dc->SetBkColor(kRed);
    m_dc->SetTextColor(kRed);
    const CRect clip(5, 0, 20, 13);
    // Text and background are both red here, so the row shows only how far the painting goes:
    // pixels 5 to 19, although the text is longer.
    m_dc->ExtTextOut(0, 0, ETO_OPAQUE | ETO_CLIPPED, &clip, "A long text");
    EXPECT_EQ(Row(6), std::string(5, '.') + std::string(15, 'r') + std::string(40, '.'));
    m_dc->SetBkMode(TRANSPARENT);
    m_dc->SetTextColor(kBlack);
    CRect narrow(30, 0, 35, 13);
    // Four wide letters do not fit into five pixels. Something must show inside the rectangle, and
    // the 25 pixels to its right must stay white.
    m_dc->DrawText("MMMM", &narrow, DT_SINGLELINE);
    EXPECT_NE(Row(9).substr(30, 5), ".....");
    EXPECT_EQ(Row(9).substr(35), std::string(25, '.'));
    // A letter beyond the code page, as the name of a file may hold it, shows and is measured as one letter.
    EXPECT_LT(m_dc->GetTextExtent("\x81"
                                  "C4\x81"
                                  "8D")
                  .cx,
              m_dc->GetTextExtent("mm").cx);
}

TEST_F(DrawingTest, MissingToolsAndDevicesDoNothing) {
    CDC nowhere;
    CRect rect(0, 0, 50, 20);
    EXPECT_FALSE(nowhere.Rectangle(rect));
    EXPECT_FALSE(nowhere.TextOut(0, 0, "text"));
    EXPECT_FALSE(nowhere.DrawEdge(rect, EDGE_RAISED, BF_RECT));
    // Measuring works without a device: drawing calls fail, but the height of a line and the
    // resolution are still known.
    EXPECT_EQ(nowhere.DrawText("text", &rect, 0), 13);
    EXPECT_EQ(nowhere.GetDeviceCaps(LOGPIXELSY), 96);
    EXPECT_EQ(nowhere.GetDeviceCaps(BITSPIXEL), 24);
    CBitmap bitmap;
    EXPECT_FALSE(bitmap.CreateBitmap(0, 5));
    // No bitmap was made, as its width was zero, so there is no pixel to read and the automatic
    // colour stands for that.
    EXPECT_EQ(bitmap.GetPixel(0, 0), kAutomaticColour);
    EXPECT_EQ(nowhere.SelectObject(&bitmap), nullptr);
}

TEST_F(DrawingTest, SystemColoursFollowThePalette) {
    const QPalette old = QGuiApplication::palette();
    QPalette dark = old;
    dark.setColor(QPalette::Window, QColor(40, 42, 44));
    // The palette belongs to the whole program, so the old one is put back below. The last check
    // then shows that colours are looked up at each call and not kept from the first one.
    QGuiApplication::setPalette(dark);
    EXPECT_EQ(GetSysColor(15), RGB(40, 42, 44));
    EXPECT_EQ(GetSysColor(COLOR_MENUBAR), RGB(40, 42, 44));
    EXPECT_EQ(GetSysColor(99), 0u);
    QGuiApplication::setPalette(old);
    EXPECT_NE(GetSysColor(15), RGB(40, 42, 44));
}

} // namespace
