#pragma once

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

// Times some work and a yardstick in turn and reports "ratio", how many times as long the work takes. The fastest turn
// of each counts, so that a busy machine changes little. A turn should take well above a microsecond. What prepares the
// work is not timed.
template <class Work, class Yardstick, class Prepare = void (*)()>
void MeasureRatio(
    benchmark::State &state, Work work, Yardstick yardstick, Prepare prepare = [] {}) {
    using Clock = std::chrono::steady_clock;
    Clock::duration fastestWork = Clock::duration::max(), fastestYardstick = Clock::duration::max();
    for (auto _ : state) {
        prepare();
        const auto start = Clock::now();
        work();
        const auto middle = Clock::now();
        yardstick();
        const auto end = Clock::now();
        fastestWork = std::min(fastestWork, middle - start);
        fastestYardstick = std::min(fastestYardstick, end - middle);
    }
    state.counters["ratio"] = double(fastestWork.count()) / double(fastestYardstick.count());
}
