// Texts and menus. The ratios that count:
//   WidthOfText   at most 0.05 (of QFontMetrics; a text of 60 letters)
//   DrawText      at most 1    (of QPainter::drawText with the same)

#include "bench/ratio.h"
#include "platform/data/code_page.h"
#include "platform/window/drawing/dc.h"

#include <QApplication>
#include <QFontMetrics>
#include <QImage>
#include <QPainter>

namespace {

constexpr char kText[] = "Champion Wilhelm of Avalon, born 12 May 1998, kennel Rosebay";
static_assert(sizeof kText == 61);

void Start() {
    static QApplication *application = [] {
        qputenv("QT_QPA_PLATFORM", "offscreen");
        static char name[] = "bench";
        static char *arguments[] = {name, nullptr};
        static int count = 1;
        return qApp ? nullptr : new QApplication(count, arguments);
    }();
    benchmark::DoNotOptimize(application);
}

void WidthOfText(benchmark::State &state) {
    Start();
    const CDC screen;
    const CString text = kText;
    const QFontMetrics metrics(GetDefaultGuiFont().GetMetrics().GetQFont());
    const QString same = TextToUnicode(kText);
    constexpr int kTimes = 100;
    MeasureRatio(
        state,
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
    Start();
    QImage ours(500, 20, QImage::Format_RGB32), theirs = ours.copy();
    CDC dc(&ours);
    dc.SetBkMode(TRANSPARENT);
    QPainter painter(&theirs);
    painter.setFont(GetDefaultGuiFont().GetMetrics().GetQFont());
    const QString same = TextToUnicode(kText);
    const CString text = kText;
    MeasureRatio(
        state, [&] { dc.TextOut(5, 2, text); }, [&] { painter.drawText(5, 12, same); });
}
BENCHMARK(DrawText);

} // namespace
