/*
 * Passes measured figures and their limits through the benchmark library and prints them one to a
 * line. Report stores both as counters of the running benchmark, under names that differ only in
 * their prefix. After the run the reporter picks out the figures and finds each limit by that
 * name. A missed limit is marked in the output, while an error also makes RunBenchmarks return 1.
 */
#include "bench/ratio.h"

#include <cstdio>

namespace {

const std::string kFigure = "figure ", kLimit = "limit ";

std::string Join(const std::string &first, const std::string &second) {
    return second.empty() ? first : first + ", " + second;
}

class CFigureReporter : public benchmark::BenchmarkReporter {
public:
    // Returning true lets the benchmarks go ahead.
    bool ReportContext(const Context &) override { return true; }

    void ReportRuns(const std::vector<Run> &runs) override {
        for (const Run &run : runs) {
            const std::string title = Join(run.run_name.function_name, run.run_name.args);
            if (run.error_occurred) {
                std::printf("%-48s %s\n", title.c_str(), run.error_message.c_str());
                m_hasFailed = true;
            }
            for (const auto &[key, figure] : run.counters)
                if (key.starts_with(kFigure)) {
                    const std::string name = key.substr(kFigure.size());
                    // "figure peak of memory" leads to "limit peak of memory". A figure stored
                    // without its limit makes at() throw, so both belong in Report.
                    Print(Join(title, name), figure, run.counters.at(kLimit + name));
                }
        }
    }

    bool m_hasFailed = false;

private:
    static void Print(const std::string &title, double figure, double limit) {
        std::printf("%-48s %8.2f   at most %g%s\n", title.c_str(), figure, limit, figure > limit ? "   MISSED" : "");
        std::fflush(stdout);
    }
};

} // namespace

void Report(benchmark::State &state, AtMost limit, double figure, const std::string &name) {
    state.counters[kFigure + name] = figure;
    state.counters[kLimit + name] = limit.limit;
}

void UpToAMillion(benchmark::internal::Benchmark *benchmark) { benchmark->Arg(20'000)->Arg(1'000'000); }

int RunBenchmarks(int argc, char **argv) {
    benchmark::Initialize(&argc, argv);
    CFigureReporter reporter;
    benchmark::RunSpecifiedBenchmarks(&reporter);
    return reporter.m_hasFailed;
}
