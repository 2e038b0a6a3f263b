/*
 * Tests how markup becomes runs of text, and how these are broken into lines, placed and measured.
 * Read uses room so wide that lines do not wrap and describes the look of each run; Lay uses a
 * device with letters of fixed size, so that positions can be worked out by hand. Both leave their
 * result in m_text, which a test may examine or align again until the next layout replaces it.
 * Most tests are tables of markup and expected text; the last one draws random markup as well.
 */
#include "core/containers/string_maps.h"
#include "core/program/machine.h"
#include "core/texts/numbers.h"
#include "core/texts/texts.h"
#include "db/text/template_functions.h"
#include "platform/data/base/code_page.h"
#include "platform/data/base/scopes.h"
#include "tests/text/fixed_device.h"
#include "text/markup/markup_picture.h"
#include "text/markup/markup_text.h"

#include <gtest/gtest.h>

#include <random>

namespace {

class MarkupLayout : public testing::Test {
protected:
    MarkupLayout() {
        m_styles.SetAt("Default", "Times New Roman,10");
        m_styles.SetAt("Title", "Arial,20,Bold Red");
    }

    // Each run with what sets it apart: "a|12b:B|10#ff0000:c". At 720 dots per inch a point is 10 units.
    std::string Read(const CString &markup, const CString &style = "Default") {
        CPrinterDC dc({}, {720, 720});
        m_text.Layout(m_styles, &dc, markup, style, {.width = 100000});
        CString runs;
        for (const CMarkupLine &line : m_text.GetLines())
            for (const CMarkupTextRun &run : line.runs) {
                const auto &[font, colour] = m_text.GetFont(run.fontIndex);
                // A negative lfHeight is the height of the letters without the space above them,
                // here in tenths of a point: -120 reads as 12.
                const CString look = FormatIntText(-font.lfHeight / 10) + (font.lfWeight == FW_BOLD ? "b" : "") +
                                     (font.lfItalic ? "i" : "") + (font.lfUnderline ? "u" : "") +
                                     (colour == kAutomaticColour ? CString() : ColourToText(colour));
                // A run in plain 10 point gets no prefix, so the expected texts show only what
                // differs from that.
                AppendWithSeparator(runs, look == "10" ? run.text : look + ":" + run.text, "|");
            }
        return runs.GetString();
    }

    // Each line as "left,top text"; what is no text shows its width.
    std::string Lay(const CString &markup, const CMarkupRoom &room, int alignment = CMarkupText::kLeftAligned) {
        m_text.Layout(m_styles, &m_device, markup, "Default", room);
        m_text.AlignLines(alignment);
        CString lines;
        for (const CMarkupLine &line : m_text.GetLines()) {
            CString text = FormatIntText(line.rect.left + line.firstX) + "," + FormatIntText(line.rect.top) + " ";
            // Tabs and pictures are runs without text, so their width in brackets is what can be
            // checked.
            for (const CMarkupTextRun &run : line.runs)
                text += run.text.IsEmpty() ? "(" + FormatIntText(run.width) + ")" : run.text;
            AppendWithSeparator(lines, text, "/");
        }
        return lines.GetString();
    }

    CNamedStringMap m_styles;
    CFixedDevice m_device;
    CMarkupText m_text;
};

TEST_F(MarkupLayout, TagsChangeTheStyle) {
    // Bold is counted: after {b}{b+} it takes two {b-} to end it, and {b-} at zero gives bold too.
    // Sizes change step by step, with percentages rounded down: 19 with 10% and then 2 more is 20,
    // then 22, but 2 more and then 10% is 21, then 23. Results stay within 4 and 100 points. Tags
    // that are not understood, such as {Q} or {h5}, vanish without effect.
    const std::pair<const char *, const char *> cases[] = {
        {"{b+}bold{b-} plain", "10b:bold| plain"},
        {"{b-}x", "10b:x"},
        {"{b}{b+}x{b-}y{b-}z", "10b:xy|z"},
        {"{i+}{u+}x{b++}{bx}{Q}{}y", "10iu:xy"},
        {"{h+2}{h+10%}a{h-}b{h5}{h+255}c{h}d", "13:a|12:bc|13:d"},
        {"{fArial,9}{h+10%}a", "9:a"},
        {"{fArial,19}{h+10%}{h+2}a{fArial,19}{h+2}{h+10%}b", "22:a|23:b"},
        {"{fArial,99}{h+1}a{h+50}b{fArial,10}{h-20}c", "100:ab|4:c"},
        {"{s+}Ab c", "A|9:B| |9:C"},
        {"{c+}B\xE4r", "B\xC4R"},
        {"a{H+}b{b+}\nc{H-}d", "ad"},
        {"\\{b+}", "{b+}"},
        {"x{b+", "x"},
        {"{k+}{fTitle}{i+}Rex{k-} of{k-} Avalon", "20bi#ff0000:Rex| of Avalon"},
        {"{b+}{fNone}a{r#0000ff}b{rRed}c", "10b:a|10b#0000ff:b|10b:c"},
        {"a_b[ua_b][m,][cu x]", "a ba_b, X"},
        {"{p}{p1|2|3|4|5}a", "a"},
    };
    // Hidden text takes its line break and its {b+} with it, so "d" is neither on a new line nor
    // bold. A {k-} without a {k+} does nothing. An unknown style name leaves the font as it is,
    // while an unknown colour name goes back to no colour.
    for (const auto &[markup, runs] : cases)
        EXPECT_EQ(Read(markup), runs) << markup;
}

TEST_F(MarkupLayout, BracesInAValueArePrintedUnlessTheyAreTags) {
    // In plain markup an unknown tag vanishes, but in a protected value it is printed, as is a
    // brace that is never closed. Real tags in the value still work, as {fTitle} does here.
    const std::pair<const char *, const char *> cases[] = {
        {"O'Neill {Smith}", "O'Neill {Smith}"},
        {"{b+}bold{b-} {b+", "10b:bold| {b+"},
        {"{fTitle}Rex {r#0000ff}{h+2}a", "20b#ff0000:Rex |22b#0000ff:a"},
        {"{} {2} {female} {puppy} {Tom} {rex} {left} {hips A} {bitch} {v}", // no tag
         "{} {2} {female} {puppy} {Tom} {rex} {left} {hips A} {bitch} {v}"},
        {"{old {i+}dog}", "{old |10i:dog}"},
        {"{pRex.jpg}Rex {puppy.old}", "Rex {puppy.old}"},
        {"\\{b+}", "{b+}"},
    };
    for (const auto &[typed, runs] : cases) {
        CString value = typed;
        ProtectValue(value);
        EXPECT_EQ(Read(value), runs) << typed;
    }
    CString file; // pasted into a note: at once, not in minutes
    // Searching from each of the 200,000 opening braces for the one closing brace at the end would
    // take tens of billions of steps.
    for (int i = 0; i < 200'000; ++i)
        file += "{f";
    file += "}";
    const std::string typed = file.GetString();
    ProtectValue(file);
    // Compared inside EXPECT_TRUE, so that a failure does not print 400,000 characters.
    EXPECT_TRUE(Read(file) == typed);
}

TEST_F(MarkupLayout, AnUnknownStyleIsTheDefault) {
    m_styles.SetAt("Default", "Arial,12");
    EXPECT_EQ(Read("a", "Gone"), "12:a");
    // Without even a "Default" in the map, a built-in plain style of 10 points is used.
    m_styles.RemoveAll();
    EXPECT_EQ(Read("a", "Gone"), "a");
}

TEST_F(MarkupLayout, BreaksLines) {
    // With kKeep the last line that fits the height takes the rest unbroken: a height of 30 holds
    // two lines of 15, so the second is "bbb ccc ddd". kDrop removes blank lines at both ends and
    // reduces several to one, but leaves the gaps of {v0}. kBreak cuts a word that is too wide,
    // behind a hyphen if there is one.
    constexpr UINT kKeep = CMarkupText::kKeepLastLine, kDrop = CMarkupText::kDropBlankLines,
                   kBreak = CMarkupText::kBreakWords;
    const struct {
        const char *markup;
        // Given in order: width, height, gap in points, page grid, flags. At 100 dots per inch a
        // gap of 18 is 25 dots, so behind "\n" the "b" stands at 15 + 25 = 40, while "\r" adds no
        // gap. {v36} adds 50 dots: 55 + 15 + 50 = 120.
        CMarkupRoom room;
        // Tabs stop at multiples of 80 unless {T} sets them in letters: {T3,6,5} stops at 30 and
        // 60, and beyond the last stop a tab is 1 wide. {L2} moves the lines after the first to
        // 20.
        const char *lines;
        // An empty last line is listed but adds no height. A picture stands on the baseline, so
        // the 3 dots below the line are added: 50 + 3 = 53.
        CSize size;
    } cases[] = {
        {"{b+}{b-}", {60}, "", {0, 0}},
        {"aaa_bbb ccc", {60}, "0,0 aaa bbb/0,15 ccc", {70, 30}},
        {"  a {b+} {b-}  bbbb", {60}, "0,0   a/0,15 bbbb", {40, 30}},
        {"aa{b+}aa bb{b-}bb", {60}, "0,0 aaaa/0,15 bbbb", {40, 30}},
        {"a\r\n\r\nb\n", {60}, "0,0 a/0,30 b/0,45 ", {10, 45}},
        {"a\nb\rc{v36}d", {60, -1, 18}, "0,0 a/0,40 b/0,55 c/0,120 d", {10, 135}},
        {"aaa bbb ccc ddd", {30, 30, 0, {}, kKeep}, "0,0 aaa/0,15 bbb ccc ddd", {110, 30}},
        {"aaa bbb ccc ddd", {30, 45, 0, {}, kKeep}, "0,0 aaa/0,15 bbb/0,30 ccc ddd", {70, 45}},
        {"aaa bbb ccc ddd", {30, -1, 0, {}, kKeep}, "0,0 aaa bbb ccc ddd", {150, 15}},
        {"a abcdefgh", {60, -1, 0, {}, kBreak}, "0,0 a/0,15 abcdef/0,30 gh", {60, 45}},
        {"abc-de-fghijk", {60, -1, 0, {}, kBreak}, "0,0 abc-/0,15 de-/0,30 fghijk", {60, 45}},
        {"{b+}\nA\r\n\r\n{b-}\r\n\r\nB\r\n", {60, -1, 0, {}, kDrop}, "0,0 A/0,30 B", {10, 45}},
        {"A{v0}{v0}{v0}B", {60, -1, 0, {}, kDrop}, "0,0 A/0,45 B", {10, 60}},
        {"{t}a{t}b", {999}, "0,0 (80)a(70)b", {170, 15}},
        {"{T3,6,5}a{t}b{t}c{t}d", {999}, "0,0 a(20)b(20)c(1)d", {81, 15}},
        {"{T4}{k+}{T0,5}{k-}a{t}b", {999}, "0,0 a(30)b", {50, 15}},
        {"{L2}aaa bbb ccc {L0}\nd", {60}, "0,0 aaa/20,15 bbb/20,30 ccc/0,45 d", {50, 60}},
        {"aaa bbb ccc", {15, 70, 0, {}, CMarkupText::kVertical}, "0,0 aaa bbb/0,15 ccc", {30, 70}},
        {"a{pnone}", {60}, "0,0 a(50)", {60, 53}},
        {"a{pnone|0.2 in}", {60, 40}, "0,0 a(20)", {30, 43}},
    };
    for (const auto &row : cases) {
        EXPECT_EQ(Lay(row.markup, row.room), row.lines) << row.markup;
        EXPECT_EQ(m_text.GetSize(), row.size) << row.markup;
    }
}

TEST_F(MarkupLayout, APictureOfOpenWidthFitsItsLine) {
    const CString picture = "{p" SOURCE_DIR "/resources/samples/Windermoor Bramble.jpg||1 in}"; // 4 x 3
    // At a height of 100 the picture would be 133 wide. Behind a tab of 80 it fits into 230,
    // shrinks to the remaining 70 in 150, and is 1 wide on a line of its own in 60.
    for (const auto &[width, lines] :
         {std::pair(230, "0,0 (80)(133)"), {150, "0,0 (80)(70)"}, {60, "0,0 (80)/0,0 (1)"}})
        EXPECT_EQ(Lay("{t}" + picture, {width}), lines);
    // Behind a word it moves to the next line rather than shrinking beside it, and shrinks only if
    // that line is too narrow as well.
    EXPECT_EQ(Lay("aaa " + picture, {150}), "0,0 aaa/0,15 (133)");
    EXPECT_EQ(Lay("aaa " + picture, {100}), "0,0 aaa/0,15 (100)");
}

TEST_F(MarkupLayout, DetailsBehindANameAreBrokenBehindAComma) {
    m_styles.SetAt("Details", "Arial,6");
    CPrinterDC dc({}, {720, 720});
    // Details break behind the last comma that fits, so "Border Collie" moves down whole. A detail
    // too wide for one line breaks at its spaces, and commas before {fDetails} do not attract the
    // break.
    const std::pair<const char *, const char *> cases[] = {
        {"Rex, {fDetails}Border Collie", "Rex,/Border Collie"},
        {"Rex, {fDetails}Border Collie, Black, Tan", "Rex,/Border Collie,/Black, Tan"},
        {"Rex, {fDetails}Tan, Border Collie, Black", "Rex, Tan,/Border Collie,/Black"},
        {"Rex, {fDetails}Border Collie Blue Merle", "Rex, Border/Collie Blue/Merle"},
        {"A, B C Rex, {fDetails}Tan", "A, B C/Rex, Tan"},
    };
    for (const auto &[markup, expected] : cases) {
        m_text.Layout(m_styles, &dc, markup, "Default", {.width = 400, .flags = CMarkupText::kKeepNotes});
        CString lines;
        for (const CMarkupLine &line : m_text.GetLines()) {
            CString text;
            for (const CMarkupTextRun &run : line.runs)
                text += run.text;
            AppendWithSeparator(lines, text, "/");
        }
        EXPECT_EQ(lines, expected) << markup;
    }
}

TEST_F(MarkupLayout, AWordOfAMillionLettersIsBrokenAtOnce) {
    m_text.Layout(m_styles, &m_device, CString('a', 1'000'000), "Default",
                  {.width = 60, .flags = CMarkupText::kBreakWords});
    // Six letters of 10 fill the width of 60: 1,000,000 / 6, rounded up.
    EXPECT_EQ(m_text.GetLines().size(), 166'667u);
}

TEST_F(MarkupLayout, NoLetterBeyondTheCodePageIsBroken) {
    const std::string letter = PathFromDisk("\xC5\x81").GetString(); // six characters
    // The width of 70 has room for seven characters, but a break there would split the six that
    // stand for the second letter.
    EXPECT_EQ(Lay(CString(letter + letter), {70, -1, 0, {}, CMarkupText::kBreakWords}),
              "0,0 " + letter + "/0,15 " + letter);
}

TEST_F(MarkupLayout, AlignsAgainstTheWidestLine) {
    // The widest line counts, not the room of 500: (100 - 60) / 2 = 20.
    EXPECT_EQ(Lay("aaaaaaaaaa\nbbbbbb", {500}, CMarkupText::kCentred), "0,0 aaaaaaaaaa/20,15 bbbbbb");
    // Aligns the same lines again without a new layout; the offset from centring must not be added
    // to the new one.
    m_text.AlignLines(CMarkupText::kRightAligned);
    EXPECT_EQ(m_text.GetLines()[1].rect, CRect(40, 15, 100, 30));
}

TEST_F(MarkupLayout, OldSystemsTurnNoText) {
    const CValueScope old(OsClass, 4);
    Lay("aaa", {.width = 60, .flags = CMarkupText::kVertical});
    // The flag is ignored: turned text would measure 15 by 30.
    EXPECT_EQ(m_text.GetSize(), CSize(30, 15));
}

TEST_F(MarkupLayout, NoLineIsCutByTheEndOfAPage) {
    // The grid gives the end of the first page, the height of later ones and the gap between them.
    // Here "b" would cover 15 to 30 across the page end at 20, so it moves to 20.
    EXPECT_EQ(Lay("a b c", {.width = 10, .grid = {20, 20}}), "0,0 a/0,20 b/0,40 c");
    EXPECT_EQ(Lay("a b c", {.width = 10, .grid = {30, 30, 8}}), "0,0 a/0,15 b/0,38 c");
    EXPECT_EQ(Lay("a b", {.width = 10, .grid = {0, 30, 8}}), "0,8 a/0,23 b");
    // A negative first number means that the text starts within the gap, 5 past the end of a page:
    // 8 - 5 = 3 remain.
    EXPECT_EQ(Lay("a b c", {.width = 10, .grid = {-5, 30, 8}}), "0,3 a/0,18 b/0,41 c");
    // The picture, 130 high, fits no page of 100 and so stays where it is.
    EXPECT_EQ(Lay("{pnone|0.2|1.3} aaa bbb", {.width = 60, .grid = {100, 100}}), "0,0 (20) aaa/0,133 bbb");

    const CLineGrid bordered{920, 920, 80};
    // 870 + 30 = 900 still fits above 920; a line at 900 would not, and goes to 920 + 80 = 1000.
    // That page ends at 1920, which is 820 below 1100.
    EXPECT_EQ(bordered.PlaceLine(870, 30), 870);
    EXPECT_EQ(bordered.PlaceLine(900, 30), 1000);
    EXPECT_EQ(bordered.Below(1100).start, 820);
}

TEST_F(MarkupLayout, InkThatHangsOverCountsAsWidth) {
    CPrinterDC dc(CSize(0, 0));
    m_text.Layout(m_styles, &dc, "{i+}f", "Default", {1000});
    // The rectangle of the line holds the width by which the text advances; the size also counts
    // the slanted top of the "f" beyond it.
    EXPECT_GT(m_text.GetSize().cx, m_text.GetLines()[0].rect.Width() + 5);
}

TEST_F(MarkupLayout, HugeNumbersStayInRange) {
    CString markup = "{T2000000000}{L2000000000}{pnone|4000000|4000000}";
    for (int i = 0; i < 30000; ++i)
        markup += "{h+254%}{t}{v2000000000}";
    // Sums that overflowed could wrap round to a negative or far too small size.
    Lay(markup, {.width = 60, .grid = {100, 100}});
    EXPECT_GT(m_text.GetSize().cx, 0);
    EXPECT_GT(m_text.GetSize().cy, 10000 * 1000);
}

TEST_F(MarkupLayout, RandomNotesAreLaidOutAndDrawn) {
    constexpr std::string_view kCharacters = "{{{}}}[]<>||\\%+-,_ \r\n0123456789biuscHkfhrpTLtvejm";
    // A fixed seed gives the same markup on each run, and a failure prints it.
    std::mt19937 random(14);
    CBitmap bitmap;
    bitmap.CreateBitmap(100, 100);
    CPrinterDC dc({100, 100}, {100, 100});
    dc.SelectObject(&bitmap);
    for (int round = 0; round < 3000; ++round) {
        CString markup;
        for (int i = random() % 200; i > 0; --i)
            markup += kCharacters[random() % kCharacters.size()];
        // The height runs from -1 to 88. The round number goes through the eight combinations of
        // the three lowest layout flags, and the drawing flags change every eight rounds, so 64
        // rounds meet each pair.
        m_text.Layout(m_styles, &dc, markup, "Default", {80, int(random() % 90) - 1, 2, {30, 50, 5}, UINT(round % 8)});
        ASSERT_GE(std::min(m_text.GetSize().cx, m_text.GetSize().cy), 0) << markup.GetString();
        m_text.Draw(&dc, CRect(0, 0, 100, 100), CRect(5, 5, 90, 90), round / 8 % 8);
    }
}

} // namespace
