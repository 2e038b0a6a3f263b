// Lists must stay usable with as many items as a kennel has names. The ratio that counts:
//   FillSortedList  at most 1.5 (of putting 10,000 texts in order without any window)

#include "bench/ratio.h"
#include "platform/window/controls/list_box.h"
#include "platform/window/core/message_loop.h"

#include <QCoreApplication>

namespace {

constexpr int kTexts = 10000;

std::vector<CString> MakeTexts() {
    std::vector<CString> texts(kTexts);
    for (int i = 0; i < kTexts; ++i)
        texts[i].Format("Rex %d of the long meadow", i * 7919 % kTexts);
    return texts;
}

CWnd *MakeParent() {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    static char name[] = "bench";
    static char *arguments[] = {name, nullptr};
    static int count = 1;
    if (!qApp)
        StartWindowLayer(count, arguments);
    RegisterWindowClass("ListBench", {});
    auto *window = new CWnd;
    window->CreateEx(0, "ListBench", "", WS_POPUP | WS_VISIBLE, CRect(0, 0, 200, 400), nullptr, 0);
    return window;
}

void FillSortedList(benchmark::State &state) {
    static CWnd *parent = MakeParent();
    const std::vector<CString> texts = MakeTexts();
    MeasureRatio(
        state,
        [&] {
            CListBox list;
            list.Create(WS_VISIBLE | WS_VSCROLL | LBS_SORT, CRect(0, 0, 200, 400), parent, 1);
            for (const CString &text : texts)
                list.AddString(text);
        },
        [&] {
            std::vector<std::unique_ptr<CString>> sorted;
            for (const CString &text : texts) {
                const auto place =
                    std::upper_bound(sorted.begin(), sorted.end(), text,
                                     [](const CString &a, const auto &b) { return a.CompareNoCase(*b) < 0; });
                sorted.insert(place, std::make_unique<CString>(text));
            }
        });
}
BENCHMARK(FillSortedList)->Unit(benchmark::kMillisecond);

} // namespace
