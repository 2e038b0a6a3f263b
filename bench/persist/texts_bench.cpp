/*
 * Times the coding of string lists and the packing of texts. Two benchmarks set a routine against
 * a plain way to do the same work, and two set it against itself with a tenth of the input. Inputs
 * are made before MeasureRatio is called, so the time for making names does not count.
 */
#include "bench/core/dog_names.h"
#include "bench/ratio.h"
#include "persist/list_text.h"
#include "persist/packed_text.h"

#include <malloc.h>
#include <zlib.h>

namespace {

// Otherwise the larger input would pay for pages that the allocator gives back after every turn.
const bool g_keepsMemory = mallopt(M_TRIM_THRESHOLD, 1 << 30) && mallopt(M_MMAP_THRESHOLD, 1 << 30);

// Against building the same array from known lengths.
void DecodeList(benchmark::State &state) {
    const CStringArray names = MakeDogNames(100000);
    const CString text = EncodeStringList(names);
    std::string joined;
    // All names end to end without separators; the yardstick cuts them apart by the known lengths
    // and has nothing to decode.
    for (const CString &name : names)
        joined += name.View();
    MeasureRatio(
        state, AtMost{3},
        [&] {
            CStringArray decoded;
            DecodeStringList(text.View(), decoded);
        },
        [&] {
            CStringArray built;
            built.Reserve(names.GetSize());
            std::string_view rest = joined;
            for (const CString &name : names) {
                built.Add(CString(rest.substr(0, name.GetLength())));
                rest.remove_prefix(name.GetLength());
            }
        });
}
BENCHMARK(DecodeList)->Unit(benchmark::kMillisecond);

CString FormText(int items) { return EncodeStringList(MakeDogNames(items)); }

// Against zlib's compress alone.
void PackText(benchmark::State &state) {
    const CString text = FormText(int(state.range(0)));
    // Large enough for the worst case, in which the text does not shrink.
    std::vector<Bytef> packed(compressBound(text.GetLength()));
    MeasureRatio(
        state, AtMost{1.3}, [&] { benchmark::DoNotOptimize(PackStoredText(text)); },
        [&] {
            // compress reads the capacity from size and overwrites it with the packed length, so
            // it has to be set anew in each turn.
            uLongf size = packed.size();
            compress(packed.data(), &size, reinterpret_cast<const Bytef *>(text.GetString()), text.GetLength());
        });
}
BENCHMARK(PackText)->Arg(10)->Arg(100)->Arg(10000);

void ListTextTenfold(benchmark::State &state) {
    // Ten times the names may take 12 times as long, which linear work meets and quadratic work,
    // at about 100, does not.
    const CStringArray once = MakeDogNames(20000), tenfold = MakeDogNames(200000);
    const auto encodeAndDecode = [](const CStringArray &names) {
        CStringArray decoded;
        DecodeStringList(EncodeStringList(names).View(), decoded);
    };
    MeasureRatio(
        state, AtMost{12}, [&] { encodeAndDecode(tenfold); }, [&] { encodeAndDecode(once); });
}
BENCHMARK(ListTextTenfold)->Unit(benchmark::kMillisecond);

void PackTextTenfold(benchmark::State &state) {
    // The texts hold 10,000 and 100,000 names. Each turn packs and unpacks, so growth in either
    // direction shows.
    const CString once = FormText(10000), tenfold = FormText(100000);
    MeasureRatio(
        state, AtMost{12}, [&] { benchmark::DoNotOptimize(UnpackStoredText(PackStoredText(tenfold))); },
        [&] { benchmark::DoNotOptimize(UnpackStoredText(PackStoredText(once))); });
}
BENCHMARK(PackTextTenfold)->Unit(benchmark::kMillisecond);

} // namespace
