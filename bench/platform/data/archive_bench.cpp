// Checked reading against the bare loops that work out a check value.

#include "bench/ratio.h"
#include "platform/data/files/archive.h"

#include <zlib.h>

namespace {

// A linear congruential generator with a fixed seed gives the same bytes on every run. DWORD
// arithmetic wraps at 32 bits, and only the top byte is taken because the low bits of such a
// generator repeat after short periods.
std::vector<BYTE> MakeBytes(std::size_t count) {
    std::vector<BYTE> bytes(count);
    DWORD random = 1;
    for (BYTE &byte : bytes)
        byte = BYTE((random = random * 1664525 + 1013904223) >> 24);
    return bytes;
}

constexpr UINT kDwords = 10'000'000;
constexpr UINT kRawBytes = 4 << 20;

void DwordsInSection(benchmark::State &state) {
    const std::vector<BYTE> bytes = MakeBytes(kDwords * 4);
    CMemFile file(bytes.data(), UINT(bytes.size()));
    const auto read = [&] {
        // The turn before has left the file at its end.
        file.SeekToBegin();
        CArchive archive(&file, CArchive::load);
        archive.BeginCrcSection();
        DWORD sum = 0, value;
        for (UINT i = 0; i < kDwords; ++i) {
            archive >> value;
            sum += value;
        }
        benchmark::DoNotOptimize(sum);
    };

    // Entry i is what a fresh CCheckValue holds after the single byte i, so the bare loop below
    // needs no polynomial of its own.
    WORD table[256];
    for (int i = 0; i < 256; ++i) {
        CCheckValue value;
        value.FeedByte(BYTE(i));
        table[i] = value;
    }
    // The yardstick goes through the same 40,000,000 bytes one at a time, without file or archive.
    MeasureRatio(state, AtMost{1.5}, read, [&] {
        WORD value = 0;
        for (BYTE byte : bytes)
            value = WORD(value >> 8 ^ table[(value ^ byte) & 0xFF]);
        benchmark::DoNotOptimize(value);
    });
}
BENCHMARK(DwordsInSection)->Unit(benchmark::kMillisecond);

void BytesInSection(benchmark::State &state) {
    const std::vector<BYTE> bytes = MakeBytes(kRawBytes);
    std::vector<BYTE> copy(kRawBytes);
    CMemFile file(bytes.data(), kRawBytes);
    const auto read = [&] {
        file.SeekToBegin();
        CArchive archive(&file, CArchive::load);
        archive.BeginCrcSection();
        archive.ReadExactly(copy.data(), kRawBytes);
        benchmark::DoNotOptimize(copy.data());
    };
    // Here zlib's crc32 is the yardstick, run over the same 4,194,304 bytes without copying them.
    MeasureRatio(state, AtMost{4}, read, [&] { benchmark::DoNotOptimize(crc32(0, bytes.data(), kRawBytes)); });
}
BENCHMARK(BytesInSection)->Unit(benchmark::kMicrosecond);

} // namespace
