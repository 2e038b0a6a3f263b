// The program stays quick however large the herd is. What each is measured against:
//   StartProgram     a program that paints one empty window
//   StartWithSplash  the start without
//   Grow             200,000 dogs against 2,000, with five generations and their inbreeding below the list
//   RepaintList      as many constant texts; scrolling loads no record
//   Save             writing the file alone; 100,000 dogs, in memory
//   CheckIndex       1,000,000 entries against 500,000

#include "bench/app/program.h"
#include "bench/ratio.h"
#include "db/document/progress_archive.h"
#include "formview/pane/document_form_pane.h"
#include "platform/data/base/checked_cast.h"

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

constexpr char kFormWithInbreeding[] = "Pedigree - 5 G Bracketed, Logo, Inbreeding";

void Few(benchmark::internal::Benchmark *benchmark) { benchmark->Iterations(10)->Unit(benchmark::kMillisecond); }
void Once(benchmark::internal::Benchmark *benchmark) { benchmark->Iterations(1)->Unit(benchmark::kSecond); }

// The fastest turn is the one least disturbed by other work on the machine. With no turns the
// result is the largest duration there is.
template <class Work> Clock::duration FastestOf(int turns, Work work) {
    Clock::duration fastest = Clock::duration::max();
    while (turns-- > 0)
        fastest = std::min(fastest, Time(work));
    return fastest;
}

// Starts this same executable again with the arguments and waits for it to end. The list needs the
// path first and a null last. result stays -1 when nothing could be started, so that case as well
// as a bad exit ends the benchmark instead of passing for a quick run.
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

void StartWithHerd(const char *how) {
    static constexpr char kPath[] = "/tmp/stirpex_start.sdg";
    // A static is initialised only once, so the sample database is saved on the first call and
    // later calls reuse the file.
    [[maybe_unused]] static const bool isSaved = [] {
        Document().OnNewDocument();
        Document().CreateSampleData();
        return Document().OnSaveDocument(kPath);
    }();
    Run({how, kPath});
}

void StartProgram(benchmark::State &state) {
    MeasureRatio(
        state, AtMost{4}, [] { StartWithHerd("--herd"); }, [] { Run({"--empty"}); });
}
BENCHMARK(StartProgram)->Apply(Few);

void StartWithSplash(benchmark::State &state) {
    MeasureRatio(
        state, AtMost{1.3}, [] { StartWithHerd("--splash"); }, [] { StartWithHerd("--herd"); });
}
BENCHMARK(StartWithSplash)->Apply(Few);

void SwitchView(const char *name) {
    CWnd &combo = *View().GetDlgItem(39115);
    combo.SendMessage(CB_SELECTSTRING, WPARAM(-1), LPARAM(name));
    // CB_SELECTSTRING changes the selection without telling the parent, so the notice that a
    // user's choice would cause is sent by hand.
    View().SendMessage(WM_COMMAND, MAKELONG(39115, CBN_SELCHANGE), LPARAM(combo.m_hWnd));
    HandleMessages();
}

// Every dog gets its ancestors from the same herd, so that the pedigrees are as full in a small one.
void ShowHerdWithFullPedigrees(int count) {
    constexpr int kFounders = 100;
    std::vector<CHerdDog> dogs = MakeHerd(count);
    // Has the default seed, so that each run gets the same pedigrees.
    std::mt19937 random;
    for (int i = 0; i < count; ++i) {
        const auto pickParent = [&](int sex) {
            // Parents come from the hundred or so dogs before: dog 1000 picks from 900 to 999, dog
            // 100 from 0 to 99. The result is below i in each case, so no dog becomes its own
            // ancestor. Adding sex to an even number gives odd fathers and even mothers, which
            // agrees with isMale below.
            return int(i / 2 - kFounders / 2 + random() % (kFounders / 2)) * 2 + sex;
        };
        dogs[i].isMale = i % 2;
        dogs[i].father = i < kFounders ? kNoRecord : pickParent(1);
        dogs[i].mother = i < kFounders ? kNoRecord : pickParent(0);
    }
    ShowHerd(dogs);
    checked_cast<CDocumentFormPane &>(*View().GetFormPaneWindow()).ShowForm(kFormWithInbreeding);
}

void Grow(benchmark::State &state) {
    constexpr int kCounts[] = {2000, 200000};
    constexpr int kRows = 40;
    Clock::duration switching[2], holding[2];
    for (auto _ : state)
        for (int i : {0, 1}) {
            ShowHerdWithFullPedigrees(kCounts[i]);
            int turn = 0;
            // The names alternate so that each turn is a real change of view.
            switching[i] = FastestOf(40, [&] { SwitchView(turn++ % 2 ? "By name" : "By breed"); });
            // Five turns make 200 presses, a tenth of the smaller herd, and each turn goes on down
            // from where the last one stopped.
            holding[i] = FastestOf(5, [] {
                for (int row = 0; row < kRows; ++row) {
                    List().SendMessage(WM_KEYDOWN, VK_DOWN);
                    HandleMessages();
                }
            });
        }
    // The rows of a large herd lie further apart in memory.
    Report(state, AtMost{2}, Ratio(switching[1], switching[0]), "switching the view");
    Report(state, AtMost{1.5}, Ratio(holding[1], holding[0]), "holding the Down key");
}
BENCHMARK(Grow)->Apply(Once);

// Draws its cells as any column list does, but with no record to look up, which leaves the bare
// cost of painting.
class CConstantList : public CColumnListWnd {
protected:
    void DrawCell(CDC *dc, const CListCell &cell) override { DrawCellText(dc, cell, "Gwen of Thornfield"); }
};

void RepaintList(benchmark::State &state) {
    ShowHerd(2000);
    CRecordListCtrl &list = List();
    auto *frame = static_cast<CMainFrame *>(Program().m_pMainWnd);
    CConstantList constant;
    // Takes over the size, columns and number of items of the real list, so that both have the
    // same cells to paint.
    constant.Create(WS_CHILD | WS_VISIBLE, CRect({0, 300}, list.GetWindowRect().Size()), frame, 77);
    for (const CListColumn &column : list.GetColumns())
        constant.AddColumn(column);
    constant.RecalcColumns();
    constant.SetItemCount(list.GetItemCount());
    constant.BringWindowToTop();
    View().GetDlgItem(39115)->SetFocus(); // neither list has it
    HandleMessages();
    const auto repaint = [](CWnd &window) {
        // Invalidate alone would leave the painting to a later message; UpdateWindow does it at
        // once, within the measured time.
        window.Invalidate();
        window.UpdateWindow();
    };
    MeasureRatio(
        state, AtMost{2}, [&] { repaint(list); }, [&] { repaint(constant); });

    const int loaded = Document().m_animals.m_records.GetLoadedCount();
    // A page down for every item is more than enough to reach the end, so the count covers the
    // whole list.
    for (int i = 0; i < list.GetItemCount(); ++i) {
        list.SendMessage(WM_VSCROLL, SB_PAGEDOWN);
        list.UpdateWindow();
    }
    Report(state, AtMost{0}, Document().m_animals.m_records.GetLoadedCount() - loaded, "records loaded");
}
BENCHMARK(RepaintList)->Iterations(100)->Unit(benchmark::kMillisecond);

void Save(benchmark::State &state) {
    // /dev/shm is held in memory, so the speed of a disk does not blur the ratio.
    static constexpr char kPath[] = "/dev/shm/stirpex_save.sdg", kOther[] = "/dev/shm/stirpex_save.new";
    ShowHerd(100000);
    MeasureRatio(
        state, AtMost{1.25}, [] { Document().OnSaveDocument(kPath); },
        [] { SaveWithProgress(kPath, kOther, Document()); });
    for (const char *path : {kPath, kOther, "/dev/shm/stirpex_save.sd1", "/dev/shm/stirpex_save.sd2"})
        unlink(path);
}
BENCHMARK(Save)->Apply(Few);

void CheckIndex(benchmark::State &state) {
    const auto check = [](CMainDoc &document) {
        BOOL repairRequested = FALSE;
        document.m_contacts.RestartIndexCheck();
        // The check runs in steps; the loop has nothing to do but ask for the next one until there
        // is none.
        while (document.m_contacts.StepIndexCheck(repairRequested)) {
        }
    };
    const auto fill = [](CMainDoc &document, int count) {
        // Named with its class, the call goes to that version and not to an override.
        document.CRegistersDocument::OnNewDocument();
        std::vector<int> numbers;
        for (int i = 0; i < count; ++i)
            numbers.push_back(document.m_contacts.m_records.m_numbers.AllocateEntryNo());
        document.m_contacts.FindIndex("")->m_entries.Assign(numbers);
    };
    Program(); // defines the kinds
    CMainDoc large, half;
    fill(large, int(state.range(0)));
    fill(half, int(state.range(0) / 2));
    // Twice the entries should take about twice the time. Growth like that of sorting would give
    // about 2.1 here, which 2.5 still allows, while quadratic growth would give 4.
    MeasureRatio(
        state, AtMost{2.5}, [&] { check(large); }, [&] { check(half); });
}
BENCHMARK(CheckIndex)->Arg(1'000'000)->Apply(Few);

} // namespace
