// The program stays quick however large the herd is. The ratios that count:
//   StartProgram  at most 6    (of a program that paints one empty window)
//   SwitchView    at most 1.5  (200,000 dogs against 2,000)
//   StepRow       at most 1.5  (the same)
//   RepaintList   at most 2    (of as many constant texts); scrolling loads no record
//   Save          at most 1.1  (of writing the file alone; 100,000 dogs, in memory)
//   CheckIndex    at most 3    (1,000,000 entries against 500,000)

#include "bench/app/program.h"
#include "bench/ratio.h"
#include "db/document/progress_archive.h"

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

void Few(benchmark::internal::Benchmark *benchmark) { benchmark->Iterations(10)->Unit(benchmark::kMillisecond); }
void Once(benchmark::internal::Benchmark *benchmark) { benchmark->Iterations(1)->Unit(benchmark::kSecond); }

template <class Work> double FastestOf(int turns, Work work) {
    using Clock = std::chrono::steady_clock;
    Clock::duration fastest = Clock::duration::max();
    while (turns-- > 0) {
        const auto start = Clock::now();
        work();
        fastest = std::min(fastest, Clock::now() - start);
    }
    return double(fastest.count());
}

void Run(std::vector<const char *> arguments) {
    arguments.insert(arguments.begin(), "/proc/self/exe");
    arguments.push_back(nullptr);
    pid_t process;
    int result = -1;
    if (posix_spawn(&process, arguments[0], nullptr, nullptr, const_cast<char **>(arguments.data()), environ) == 0)
        waitpid(process, &result, 0);
    if (result != 0)
        std::exit(1);
}

void StartProgram(benchmark::State &state) {
    static constexpr char kPath[] = "/tmp/stirpex_start.sdg";
    Document().OnNewDocument();
    Document().CreateSampleData();
    Document().OnSaveDocument(kPath);
    MeasureRatio(
        state,
        [] {
            Run({"--herd", kPath});
        },
        [] { Run({"--empty"}); });
}
BENCHMARK(StartProgram)->Apply(Few);

// How many times as long each takes with a hundred times as many dogs.
void Grow(benchmark::State &state) {
    constexpr int kCounts[] = {2000, 200000};
    constexpr int kTurns = 40;
    double switching[2], stepping[2];
    for (auto _ : state)
        for (int i : {0, 1}) {
            ShowHerd(kCounts[i]);
            CWnd &combo = *View().GetDlgItem(39115);
            int turn = 0;
            switching[i] = FastestOf(kTurns, [&] {
                combo.SendMessage(CB_SELECTSTRING, WPARAM(-1), LPARAM(turn++ % 2 ? "By name" : "By breed"));
                View().SendMessage(WM_COMMAND, MAKELONG(39115, CBN_SELCHANGE), LPARAM(combo.m_hWnd));
                HandleMessages();
            });
            stepping[i] = FastestOf(kTurns, [&] {
                List().SendMessage(WM_KEYDOWN, VK_DOWN);
                HandleMessages();
            });
        }
    state.counters["SwitchView"] = switching[1] / switching[0];
    state.counters["StepRow"] = stepping[1] / stepping[0];
}
BENCHMARK(Grow)->Apply(Once);

class CConstantList : public CColumnListWnd {
protected:
    void DrawCell(CDC *dc, const CListCell &cell) override { DrawCellText(dc, cell, "Gwen of Thornfield"); }
};

void RepaintList(benchmark::State &state) {
    ShowHerd(2000);
    CRecordListCtrl &list = List();
    auto *frame = static_cast<CMainFrame *>(Program().m_pMainWnd);
    CConstantList constant;
    constant.Create(WS_CHILD | WS_VISIBLE, CRect({0, 300}, list.GetWindowRect().Size()), frame, 77);
    for (const CListColumn &column : list.GetColumns())
        constant.AddColumn(column);
    constant.RecalcColumns();
    constant.SetItemCount(list.GetItemCount());
    constant.BringWindowToTop();
    View().GetDlgItem(39115)->SetFocus(); // neither list has it
    HandleMessages();
    const auto repaint = [](CWnd &window) {
        window.Invalidate();
        window.UpdateWindow();
    };
    MeasureRatio(
        state, [&] { repaint(list); }, [&] { repaint(constant); });

    const int loaded = Document().m_animals.m_records.GetLoadedCount();
    for (int i = 0; i < list.GetItemCount(); ++i) {
        list.SendMessage(WM_VSCROLL, SB_PAGEDOWN);
        list.UpdateWindow();
    }
    state.counters["loaded"] = Document().m_animals.m_records.GetLoadedCount() - loaded;
}
BENCHMARK(RepaintList)->Iterations(100)->Unit(benchmark::kMillisecond);

void Save(benchmark::State &state) {
    static constexpr char kPath[] = "/dev/shm/stirpex_save.sdg", kOther[] = "/dev/shm/stirpex_save.new";
    ShowHerd(100000);
    MeasureRatio(
        state, [] { Document().OnSaveDocument(kPath); }, [] { SaveWithProgress(kPath, kOther, Document()); });
    for (const char *path : {kPath, kOther, "/dev/shm/stirpex_save.sd1", "/dev/shm/stirpex_save.sd2"})
        unlink(path);
}
BENCHMARK(Save)->Apply(Few);

void CheckIndex(benchmark::State &state) {
    const auto check = [](CMainDoc &document) {
        BOOL repairRequested = FALSE;
        document.m_contacts.RestartIndexCheck();
        while (document.m_contacts.StepIndexCheck(repairRequested)) {
        }
    };
    const auto fill = [](CMainDoc &document, int count) {
        document.CRegistersDocument::OnNewDocument();
        std::vector<int> numbers;
        for (int i = 0; i < count; ++i)
            numbers.push_back(document.m_contacts.m_records.m_numbers.AllocateEntryNo());
        document.m_contacts.FindIndex("")->m_entries.Assign(numbers);
    };
    Program(); // defines the kinds
    CMainDoc large, half;
    fill(large, 1'000'000);
    fill(half, 500'000);
    MeasureRatio(
        state, [&] { check(large); }, [&] { check(half); });
}
BENCHMARK(CheckIndex)->Apply(Few);

} // namespace
