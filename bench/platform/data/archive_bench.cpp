// Checked reading against its yardsticks. The figures that count are ratios within one run:
//   DwordsInSection / BareTableLoop  at most 1.5
//   BytesInSection / ZlibCrc32       at most 4

#include "platform/data/archive.h"

#include <benchmark/benchmark.h>
#include <zlib.h>

namespace {

std::vector<BYTE> MakeBytes(std::size_t count) {
    std::vector<BYTE> bytes(count);
    DWORD random = 1;
    for (BYTE &byte : bytes)
        byte = BYTE((random = random * 1664525 + 1013904223) >> 24);
    return bytes;
}

constexpr UINT kDwords = 10'000'000;
constexpr UINT kRawBytes = 4 << 20;

void BareTableLoop(benchmark::State &state) {
    const std::vector<BYTE> bytes = MakeBytes(kDwords * 4);
    WORD table[256];
    for (int i = 0; i < 256; ++i) {
        CCheckValue value;
        value.FeedByte(BYTE(i));
        table[i] = value;
    }
    for (auto _ : state) {
        WORD value = 0;
        for (BYTE byte : bytes)
            value = WORD(value >> 8 ^ table[(value ^ byte) & 0xFF]);
        benchmark::DoNotOptimize(value);
    }
}
BENCHMARK(BareTableLoop)->Unit(benchmark::kMillisecond);

void DwordsInSection(benchmark::State &state) {
    const std::vector<BYTE> bytes = MakeBytes(kDwords * 4);
    CMemFile file(bytes.data(), UINT(bytes.size()));
    for (auto _ : state) {
        file.SeekToBegin();
        CArchive archive(&file, CArchive::load);
        archive.BeginCrcSection();
        DWORD sum = 0, value;
        for (UINT i = 0; i < kDwords; ++i) {
            archive >> value;
            sum += value;
        }
        benchmark::DoNotOptimize(sum);
    }
}
BENCHMARK(DwordsInSection)->Unit(benchmark::kMillisecond);

void ZlibCrc32(benchmark::State &state) {
    const std::vector<BYTE> bytes = MakeBytes(kRawBytes);
    for (auto _ : state)
        benchmark::DoNotOptimize(crc32(0, bytes.data(), kRawBytes));
}
BENCHMARK(ZlibCrc32)->Unit(benchmark::kMicrosecond);

void BytesInSection(benchmark::State &state) {
    const std::vector<BYTE> bytes = MakeBytes(kRawBytes);
    std::vector<BYTE> read(kRawBytes);
    CMemFile file(bytes.data(), kRawBytes);
    for (auto _ : state) {
        file.SeekToBegin();
        CArchive archive(&file, CArchive::load);
        archive.BeginCrcSection();
        archive.ReadExactly(read.data(), kRawBytes);
        benchmark::DoNotOptimize(read.data());
    }
}
BENCHMARK(BytesInSection)->Unit(benchmark::kMicrosecond);

} // namespace
