// Lists must stay usable with as many items as a kennel has names. What each is measured against:
//   FillSortedList  putting 10,000 texts in order without any window

#include "bench/platform/toolkit/start.h"
#include "bench/ratio.h"
#include "platform/window/controls/list_box.h"

namespace {

constexpr int kTexts = 10000;

std::vector<CString> MakeTexts() {
    std::vector<CString> texts(kTexts);
    // 7919 shares no factor with 10,000, so every number from 0 to 9,999 comes up once, out of
    // order: 0, 7919, 5838, 3757.
    for (int i = 0; i < kTexts; ++i)
        texts[i].Format("Rex %d of the long meadow", i * 7919 % kTexts);
    return texts;
}

// The window layer has to be started before a class is registered or a window made.
CWnd *MakeParent() {
    StartWithoutDisplay();
    RegisterWindowClass("ListBench", {});
    auto *window = new CWnd;
    window->CreateEx(0, "ListBench", "", WS_POPUP | WS_VISIBLE, CRect(0, 0, 200, 400), nullptr, 0);
    return window;
}

void FillSortedList(benchmark::State &state) {
    // Kept for the whole program, since the benchmark function may be called several times and the
    // class should be registered once.
    static CWnd *parent = MakeParent();
    const std::vector<CString> texts = MakeTexts();
    MeasureRatio(
        state, AtMost{1.5},
        [&] {
            // A new list each turn, so that every turn starts empty; its creation and end are
            // timed too.
            CListBox list;
            list.Create(WS_VISIBLE | WS_VSCROLL | LBS_SORT, CRect(0, 0, 200, 400), parent, 1);
            for (const CString &text : texts)
                list.AddString(text);
        },
        [&] {
            // A binary search takes about 14 comparisons for a full list. Holding pointers means
            // that an insertion moves only these and not the strings.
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
