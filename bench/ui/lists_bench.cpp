// Lists stay quick however much they hold. What each is measured against:
//   FillPictureList  the toolkit's own list; 10,000 texts, sorted
//   MoveCaret        1,048,576 rows against 1,000
//   ScrollByRow      the same

#include "bench/platform/toolkit/list_widget.h"
#include "bench/platform/toolkit/start.h"
#include "bench/ratio.h"
#include "ui/controls/choices/my_list_box.h"
#include "ui/controls/lists/column_list_wnd.h"

namespace {

// The static runs the start, the class registration and the window creation once, at the first
// call; later calls return the same window as parent.
CWnd *GetHolder() {
    static CWnd *parent = [] {
        StartWithoutDisplay();
        RegisterWindowClass("ListBench", {});
        auto *window = new CWnd;
        window->CreateEx(0, "ListBench", "", WS_POPUP | WS_VISIBLE, CRect(0, 0, 600, 400), nullptr, 0);
        return window;
    }();
    return parent;
}

void FillPictureList(benchmark::State &state) {
    CWnd *parent = GetHolder();
    constexpr int kTexts = 10000;
    std::vector<CString> texts(kTexts);
    // 7919 and 10,000 share no factor, so the numbers 0 to 9999 each come once and out of order:
    // 0, 7919, 5838 and so on.
    for (int i = 0; i < kTexts; ++i)
        texts[i].Format("Rex %d of the long meadow", i * 7919 % kTexts);
    CStringArray same;
    for (const CString &text : texts)
        same.Add(text);
    const std::vector<int> pictures(kTexts, 9);
    MeasureRatio(
        state, AtMost{1},
        [&] {
            CMyListBox list;
            list.m_pictureItems = TRUE;
            list.Create(WS_CHILD | WS_VISIBLE | WS_VSCROLL | LBS_SORT, CRect(0, 0, 200, 400), parent, 1);
            list.Items().Fill(same, pictures);
        },
        [&] { FillToolkitList(texts); });
}
BENCHMARK(FillPictureList)->Unit(benchmark::kMillisecond);

class CHerdList : public CColumnListWnd {
public:
    explicit CHerdList(int count) {
        Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 600, 400), GetHolder(), 1);
        ClearColumns();
        for (const char *title : {"Name", "Registered", "Born", "Sire", "Dam"})
            AddColumn({.title = title, .size = 10, .key = ""});
        RecalcColumns();
        SetItemCount(count);
        // From the middle, ten steps down and ten up stay inside the list: the caret starts at 500
        // of 1,000 rows.
        SetCaretIndex(count / 2);
        EnsureCaretVisible(TRUE);
        // The first painting is done now and the counter cleared after it, so only rows drawn by
        // the steps count.
        UpdateWindow();
        m_drawn = 0;
    }
    void DrawCell(CDC *dc, const CListCell &cell) override {
        // Only the cell in column 0 counts, which makes this a count of rows, not cells.
        m_drawn += cell.column == 0;
        DrawCellText(dc, cell, "Gwen of Thornfield");
    }
    int m_drawn = 0;
};

constexpr int kSteps = 20;

void MoveCaret(CHerdList &list) {
    // Ten steps down and ten up bring the list back to its start, so a repeated run does the same
    // work.
    for (int i = 0; i < kSteps; ++i) {
        list.SendMessage(WM_KEYDOWN, i < kSteps / 2 ? VK_DOWN : VK_UP);
        list.UpdateWindow();
    }
}

void ScrollByRow(CHerdList &list) {
    for (int i = 0; i < kSteps; ++i)
        list.SendMessage(WM_VSCROLL, MakeScroll(i < kSteps / 2 ? SB_LINEDOWN : SB_LINEUP));
}

void MeasureSteps(benchmark::State &state, void (*step)(CHerdList &list)) {
    // The base class of CHerdList is built before its constructor asks for the holder, so the
    // toolkit has to be started here.
    GetHolder();
    CHerdList large(1 << 20), small(1000);
    MeasureRatio(
        state, AtMost{1.5}, [&] { step(large); }, [&] { step(small); });
    // This comes after the measuring, because the steps raise the counts that the constructor left
    // at 0.
    Report(state, AtMost{1}, double(large.m_drawn) / small.m_drawn, "rows drawn");
}
BENCHMARK_CAPTURE(MeasureSteps, MoveCaret, &MoveCaret)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(MeasureSteps, ScrollByRow, &ScrollByRow)->Unit(benchmark::kMillisecond);

} // namespace
