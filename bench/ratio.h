#pragma once

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <string>

using Clock = std::chrono::steady_clock;

struct AtMost {
    double limit;
};

// Has a figure printed beside its limit. A benchmark with several names them.
void Report(benchmark::State &state, AtMost limit, double figure, const std::string &name = "");

// For a benchmark whose argument is the number of dogs.
void UpToAMillion(benchmark::internal::Benchmark *benchmark);

// Runs what the command line chooses, and prints the figures. Fails when a benchmark could not measure, never for a
// figure.
int RunBenchmarks(int argc, char **argv);

inline double Ratio(Clock::duration work, Clock::duration yardstick) {
    return double(work.count()) / double(yardstick.count());
}

template <class Work> Clock::duration Time(Work &&work) {
    const Clock::time_point start = Clock::now();
    work();
    return Clock::now() - start;
}

// Times some work and a yardstick in turn and reports how many times as long the work takes. The fastest turn of each
// counts, so that a busy machine changes little. A turn should take well above a microsecond. What prepares the work is
// not timed.
template <class Work, class Yardstick, class Prepare = void (*)()>
void MeasureRatio(
    benchmark::State &state, AtMost limit, Work work, Yardstick yardstick, Prepare prepare = [] {}) {
    Clock::duration fastestWork = Clock::duration::max(), fastestYardstick = Clock::duration::max();
    for (auto _ : state) {
        prepare();
        fastestWork = std::min(fastestWork, Time(work));
        fastestYardstick = std::min(fastestYardstick, Time(yardstick));
    }
    Report(state, limit, Ratio(fastestWork, fastestYardstick));
}
