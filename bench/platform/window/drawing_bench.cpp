// Texts and menus. What each is measured against:
//   WidthOfText   QFontMetrics; a text of 60 letters
//   DrawText      QPainter::drawText with the same

#include "bench/platform/toolkit/start.h"
#include "bench/ratio.h"
#include "platform/data/base/code_page.h"
#include "platform/window/drawing/dc.h"

#include <QFontMetrics>
#include <QImage>
#include <QPainter>

namespace {

constexpr char kText[] = "Champion Wilhelm of Avalon, born 12 May 1998, kennel Rosebay";
// 60 characters and the closing null.
static_assert(sizeof kText == 61);

void WidthOfText(benchmark::State &state) {
    StartWithoutDisplay();
    const CDC screen;
    const CString text = kText;
    // The font behind the default GUI font, so that the toolkit measures with the same one.
    const QFontMetrics metrics(GetDefaultGuiFont().GetMetrics().GetQFont());
    const QString same = TextToUnicode(kText);
    // A single call may be too short for the clock; a hundred make a turn that can be timed.
    constexpr int kTimes = 100;
    // The limit is a twentieth: if the toolkit needs 200 microseconds for its hundred calls, ours
    // may take 10.
    MeasureRatio(
        state, AtMost{0.05},
        [&] {
            for (int i = 0; i < kTimes; ++i)
                benchmark::DoNotOptimize(screen.GetTextExtent(text));
        },
        [&] {
            for (int i = 0; i < kTimes; ++i)
                benchmark::DoNotOptimize(metrics.horizontalAdvance(same));
        });
}
BENCHMARK(WidthOfText);

void DrawText(benchmark::State &state) {
    StartWithoutDisplay();
    QImage ours(500, 20, QImage::Format_RGB32), theirs = ours.copy();
    // Both the DC and the painter live through all turns, so setting them up is not timed.
    CDC dc(&ours);
    dc.SetBkMode(TRANSPARENT);
    QPainter painter(&theirs);
    painter.setFont(GetDefaultGuiFont().GetMetrics().GetQFont());
    const QString same = TextToUnicode(kText);
    const CString text = kText;
    // TextOut takes the top of the text and QPainter::drawText its baseline, hence 2 against 12.
    MeasureRatio(
        state, AtMost{1}, [&] { dc.TextOut(5, 2, text); }, [&] { painter.drawText(5, 12, same); });
}
BENCHMARK(DrawText);

} // namespace
