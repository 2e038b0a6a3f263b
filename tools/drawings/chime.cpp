/*
 * Builds a short WAV sound in memory: samples of two fading sine notes, wrapped in nested chunks.
 */
#include "tools/drawings/chime.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

constexpr int kRate = 22050, kSampleBytes = 2;

std::string LittleEndian(int value, int size) {
    std::string bytes;
    for (int i = 0; i < size; ++i)
        bytes += char(value >> 8 * i);
    return bytes;
}

// The format asks for a padding byte after an odd body. None is needed here: "fmt " has 16 bytes
// and "data" 30870.
std::string Chunk(const char *name, const std::string &body) { return name + LittleEndian(int(body.size()), 4) + body; }

double Note(double hertz, double seconds) {
    // Rises to full within .005 seconds, so that the note does not start with a click. Before its
    // start, seconds is negative and the clamp yields 0, which keeps the second note silent for
    // .12 seconds.
    const double loudness = std::clamp(seconds * 200, 0.0, 1.0) * std::exp(-9 * seconds);
    return loudness * std::sin(2 * std::numbers::pi * hertz * seconds);
}

} // namespace

std::string MakeChime() {
    std::string samples;
    for (int i = 0; i < kRate * 7 / 10; ++i) {
        const double seconds = double(i) / kRate;
        // Two notes at their loudest stay below 14000, well within 16 bits.
        samples += LittleEndian(int(7000 * (Note(784, seconds) + Note(1046.5, seconds - .12))), kSampleBytes);
    }
    const std::string plainMono = LittleEndian(1, 2) + LittleEndian(1, 2) + LittleEndian(kRate, 4) +
                                  LittleEndian(kRate * kSampleBytes, 4) + LittleEndian(kSampleBytes, 2) +
                                  LittleEndian(8 * kSampleBytes, 2);
    return Chunk("RIFF", "WAVE" + Chunk("fmt ", plainMono) + Chunk("data", samples));
}
