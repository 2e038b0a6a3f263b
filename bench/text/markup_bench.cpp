// The texts of a certificate with five generations. What each is measured against:
//   LayOutCertificate  the toolkit's layout, same texts and widths
//   DrawCertificate    the toolkit drawing the same strings, at the size of a screen
//   LongParagraph      100 KB against 10 KB

#include "bench/platform/toolkit/start.h"
#include "bench/platform/toolkit/text_yardstick.h"
#include "bench/ratio.h"
#include "core/texts/numbers.h"
#include "db/text/plain_text.h"
#include "db/text/text_style_list.h"
#include "platform/window/printing/printer_dc.h"
#include "text/markup/markup_text.h"

namespace {

// In dots of the printer. At 6 dots to a pixel the page is 1000 by 750 on the screen.
constexpr CSize kPage{6000, 4500};
constexpr int kDotsToPixel = 6;

struct CCertificate {
    // The text comes last with a default, so that an area can be written as its first four
    // members; LayOut fills it.
    struct CArea {
        CString markup, style;
        int width;
        CPoint at;
        CMarkupText text = {};
    };

    CCertificate() {
        StartWithoutDisplay();
        // Before LayOut, which passes these styles along with the name each area gives.
        styles.AddDefaultItems(nullptr);
        areas.push_back(
            {"Pedigree Of\r\n{h+10%}{k+}{r#ff0000}CH Windermoor Bramble{k-}{h-}", "Pedigree - Name", 3900, {2000, 0}});
        areas.push_back({"{T19}{L19}Sex:_{t}Male{L0}\r\n{L19}Breed:_{t}Border Collie{L0}\r\n{L19}Date_of_Birth:_{t}"
                         "12/05/2019{L0}\r\n{L19}Breeder/Owner:_{t}Mrs J Hartley{L0}",
                         "Pedigree - Details",
                         3900,
                         {2000, 500}});
        int column = 0;
        for (const CString generation : {"Parents", "G-Parents", "GG-P", "GGG-P", "GGGG-P"}) {
            // 2, 4, 8, 16 and 32 dogs make 62, with two areas each; the two above bring the page
            // to 126.
            const int count = 2 << column;
            for (int dog = 0; dog < count; ++dog) {
                // Multiplied before dividing, so that rounding doesn't add up. The last of 32 dogs
                // starts at 1170 + 31 * 3300 / 32 = 4366, and its details at 4426 are still on the
                // page.
                const CPoint at(column * 1200, 1170 + dog * 3300 / count);
                const CString name = "Windermoor Morning Star " + FormatIntText(dog) + "{k-}";
                // Every fourth dog is a champion in red. Both beginnings open {k+}, which the name
                // closes.
                areas.push_back(
                    {(dog % 4 ? "{k+}" : "{k+}{r#ff0000}CH ") + name, "5G - " + generation + " Name", 1150, at});
                areas.push_back(
                    {"Border Collie, Black and White", "5G - " + generation + " Details", 1150, at + CPoint(0, 60)});
            }
            ++column;
        }
        LayOut();
    }
    // Can be called again at will: each call lays out the same texts anew.
    void LayOut() {
        for (CArea &area : areas)
            area.text.Layout(styles.m_texts, &printer, area.markup, area.style, {area.width});
    }

    CTextStyleList styles;
    CPrinterDC printer{kPage};
    std::vector<CArea> areas;
};

void LayOutCertificate(benchmark::State &state) {
    CCertificate certificate;
    CToolkitTexts toolkit;
    // The toolkit gets the bare text in the first font of the area, so it has neither markup to
    // read nor fonts to change. GetFont needs the layout that the constructor has done.
    for (const auto &area : certificate.areas)
        toolkit.Add(StripMarkup(area.markup), area.text.GetFont(0).font, area.width);
    MeasureRatio(
        state, AtMost{0.5}, [&] { certificate.LayOut(); }, [&] { toolkit.LayOut(); });
}
BENCHMARK(LayOutCertificate);

// Each edge is divided by itself and loses its fraction: 1150 dots become 191 pixels.
CRect ToScreen(const CRect &dots) {
    return {dots.left / kDotsToPixel, dots.top / kDotsToPixel, dots.right / kDotsToPixel, dots.bottom / kDotsToPixel};
}

void DrawCertificate(benchmark::State &state) {
    const CCertificate certificate;
    CToolkitTexts toolkit;
    for (const auto &area : certificate.areas)
        for (const CMarkupLine &line : area.text.GetLines())
            for (const CMarkupTextRun &run : line.runs) {
                // The run's font at a sixth of its height. MulDiv keeps the sign, on which the
                // meaning of lfHeight depends, and rounds: -100 becomes -17.
                LOGFONT font = area.text.GetFont(run.fontIndex).font;
                font.lfHeight = MulDiv(font.lfHeight, 1, kDotsToPixel);
                // The width is 0 because only LayOut uses it. Lines are placed relative to their
                // area, so its corner is added.
                toolkit.Add(run.text, font, 0, ToScreen(line.rect + area.at).TopLeft());
            }
    const CRect page = ToScreen(CRect({}, kPage));
    // Declared before the DC, so that it outlives the DC it is selected into.
    CBitmap bitmap;
    bitmap.CreateBitmap(page.Width(), page.Height());
    CDC screen;
    screen.SelectObject(&bitmap);
    const auto draw = [&] {
        for (const auto &area : certificate.areas) {
            const CRect place = ToScreen(CRect(area.at, area.text.GetSize()));
            area.text.Draw(&screen, place, place);
        }
    };
    MeasureRatio(state, AtMost{1}, draw, [&] { toolkit.Draw(screen); });
}
BENCHMARK(DrawCertificate);

void LongParagraph(benchmark::State &state) {
    CCertificate certificate;
    const auto makeParagraph = [](int length) {
        // Ends up at most one sentence longer than asked. The space at the end of the sentence
        // keeps the words apart.
        CString text;
        while (text.GetLength() < length)
            text += "Bramble won the open class at {i+}Windermoor{i-} for the third time in a row. ";
        return text;
    };
    const CString longer = makeParagraph(100000), shorter = makeParagraph(10000);
    const auto layOut = [&](const CString &markup) {
        // A fresh text each time, so no turn can profit from the layout before it.
        CMarkupText().Layout(certificate.styles.m_texts, &certificate.printer, markup, "Normal", {kPage.cx});
    };
    // Ten times the text should take about ten times as long; time that grows with the square
    // would give about 100.
    MeasureRatio(
        state, AtMost{12}, [&] { layOut(longer); }, [&] { layOut(shorter); });
}
BENCHMARK(LongParagraph);

} // namespace
