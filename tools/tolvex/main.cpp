// Renders one page of a PDF file as a BMP file, in a process of its own, which may fail without harm.
//
//   tolvex -pPDF -oBMP -xDPI -yDPI -bBITS -aSMOOTH -nPAGE      bits: 1, 8 or 24; the first page is 1
//
// It ends with 0 after a complete file. Otherwise one line on standard error tells why, and the result is 2 when fewer
// dots to an inch would do, 3 when the BMP file can't be written, else 1.

#include <poppler-document.h>
#include <poppler-page-renderer.h>
#include <poppler-page.h>

#include <algorithm>
#include <cstdint>
#include <cstdio>
#include <cstring>
#include <fstream>
#include <iostream>
#include <map>
#include <memory>
#include <stdexcept>
#include <string>
#include <sys/resource.h>
#include <vector>

// Has poppler draw one page as 24-bit pixels, then packs these into the rows of a bitmap. main
// limits the process first, passes the request from ReadArguments to Render, and gives the image
// to WriteBitmap, which brings it down to the depth asked for, one row at a time. These three
// report failure by throwing, and main turns the exception into the message and the result.
extern "C" [[gnu::weak]] void __asan_init(); // only the address sanitizer has it, whatever the compiler

namespace {

// Render checks both before it draws. At 3 bytes a pixel, 1 << 26 pixels are 192 MiB, so the
// 32-bit sizes in the BMP header can't overflow either.
constexpr double kLongestSide = 65535, kMostPixels = 1 << 26;

struct CFailure : std::runtime_error {
    CFailure(int result, const std::string &reason) : runtime_error(reason), result(result) {}
    int result;
};

struct CRequest {
    std::string source, target;
    int dpiX, dpiY, bits, page;
    bool isSmooth;
};

CRequest ReadArguments(int count, char **arguments) {
    std::map<char, std::string> given{{'x', "96"}, {'y', "96"}, {'b', "24"}, {'a', "1"}, {'n', "1"}};
    for (int i = 1; i < count; ++i) {
        if (arguments[i][0] != '-' || !arguments[i][1])
            throw std::invalid_argument(std::string("unknown argument ") + arguments[i]);
        // The value is joined to its letter: -x150 stores 150 under x. When a letter comes twice,
        // the later value wins.
        given[arguments[i][1]] = arguments[i] + 2;
    }
    // atoi gives 0 for text that is no number. The check below refuses that for the dots to an
    // inch, and Render refuses it for the page.
    const auto number = [&](char name) { return std::atoi(given[name].c_str()); };
    CRequest request{given['p'], given['o'], number('x'), number('y'), number('b'), number('n'), number('a') > 0};
    if (request.source.empty() || request.target.empty() || request.dpiX < 1 || request.dpiY < 1)
        throw std::invalid_argument("usage: tolvex -pPDF -oBMP -xDPI -yDPI -bBITS -aSMOOTH -nPAGE");
    if (request.bits != 1 && request.bits != 8)
        request.bits = 24;
    return request;
}

void LimitItself() {
    const rlimit seconds{30, 30}; // whoever waits gives up sooner
    setrlimit(RLIMIT_CPU, &seconds);
    // A weak function that nothing defines has a null address, so an ordinary build goes on to the
    // limit of 4 GiB.
    if (__asan_init) // it reserves far more addresses than it uses
        return;
    const rlimit bytes{4ull << 30, 4ull << 30};
    setrlimit(RLIMIT_AS, &bytes);
}

poppler::image Render(const CRequest &request) {
    const std::unique_ptr<poppler::document> document(poppler::document::load_from_file(request.source));
    if (!document || document->is_locked())
        throw std::runtime_error(document ? "the file is locked" : "the file can't be read as PDF");
    const bool exists = request.page >= 1 && request.page <= document->pages();
    const std::unique_ptr<poppler::page> page(exists ? document->create_page(request.page - 1) : nullptr);
    if (!page)
        throw std::runtime_error("there is no such page");
    const poppler::rectf points = page->page_rect(); // it may be shown turned
    // A point is 1/72 inch. The longer side is paired with the higher resolution, so the limit
    // holds whichever way the page is turned. A page of 595 x 842 points makes about 61.9 million
    // pixels at 800 dots to an inch and passes; at 900 it makes 78.3 million and fails.
    const double longest = std::max(points.width(), points.height()) / 72 * std::max(request.dpiX, request.dpiY);
    if (longest > kLongestSide ||
        points.width() / 72 * request.dpiX * points.height() / 72 * request.dpiY > kMostPixels)
        throw CFailure(2, "the page is too large");

    poppler::page_renderer renderer;
    renderer.set_image_format(poppler::image::format_bgr24);
    renderer.set_render_hint(poppler::page_renderer::antialiasing, request.isSmooth);
    renderer.set_render_hint(poppler::page_renderer::text_antialiasing, request.isSmooth);
    poppler::image image = renderer.render_page(page.get(), request.dpiX, request.dpiY);
    if (!image.is_valid())
        throw std::runtime_error("the page can't be drawn");
    return image;
}

// Laid over the bytes of the image, so it must stay three bytes long, in the order of
// format_bgr24.
struct CPixel {
    std::uint8_t blue, green, red;
};

const CPixel *GetRow(const poppler::image &image, int y) {
    return reinterpret_cast<const CPixel *>(image.const_data() + std::size_t(y) * image.bytes_per_row());
}

bool IsGrey(const poppler::image &image) {
    for (int y = 0; y < image.height(); ++y)
        if (!std::all_of(GetRow(image, y), GetRow(image, y) + image.width(),
                         [](CPixel pixel) { return pixel.red == pixel.green && pixel.red == pixel.blue; }))
            return false;
    return true;
}

// Black and white, a grey ramp, a cube of 6 x 6 x 6 colours, or none.
std::vector<std::uint32_t> MakeColourTable(int bits, bool isGrey) {
    std::vector<std::uint32_t> table;
    if (bits == 1)
        table = {0x000000, 0xFFFFFF};
    // Entry 50 of the cube has the levels 1, 2 and 2, which times 51 give 0x336666. The highest
    // level gives 5 * 51 = 255 and still fits its byte. PackRow has to count its indices the same
    // way.
    for (int i = 0; bits == 8 && i < (isGrey ? 256 : 216); ++i)
        table.push_back(isGrey ? i * 0x010101 : (i / 36 << 16 | i / 6 % 6 << 8 | i % 6) * 51);
    return table;
}

void PackRow(const CPixel *pixels, int width, int bits, bool isGrey, std::vector<char> &row) {
    // Finds the nearest of six levels: 25 gives 0, 26 gives 1 and 255 gives 5.
    const auto level = [](int channel) { return (channel + 25) / 51; };
    if (bits == 24) {
        std::memcpy(row.data(), pixels, width * sizeof *pixels);
        return;
    }
    // The buffer still holds the row before, and the 1-bit branch only adds bits to it.
    std::ranges::fill(row, 0);
    for (int x = 0; x < width; ++x) {
        const CPixel pixel = pixels[x];
        // With 8 bits, a grey value is its own index in the ramp. With 1 bit, the weights add up
        // to 100, so a pixel turns white from a brightness of 128; pixel 10 is bit 0x20 of byte 1.
        if (bits == 8)
            row[x] = char(isGrey ? pixel.red : 36 * level(pixel.red) + 6 * level(pixel.green) + level(pixel.blue));
        else if (30 * pixel.red + 59 * pixel.green + 11 * pixel.blue >= 100 * 128)
            row[x / 8] |= char(0x80 >> x % 8);
    }
}

void WriteBitmap(const poppler::image &image, const CRequest &request) {
    constexpr std::uint32_t kFileHeader = 14, kInfoHeader = 40;
    const bool isGrey = request.bits == 8 && IsGrey(image);
    const std::vector<std::uint32_t> table = MakeColourTable(request.bits, isGrey);
    const auto width = std::uint32_t(image.width()), height = std::uint32_t(image.height());
    const auto colours = std::uint32_t(table.size()), bits = std::uint32_t(request.bits);
    // Rows are filled up to a multiple of 4 bytes: 10 pixels of 24 bits need 30 bytes and get 32.
    std::vector<char> row((width * bits + 31) / 32 * 4);
    const std::uint32_t start = kFileHeader + kInfoHeader + 4 * colours, size = std::uint32_t(row.size()) * height;
    const auto perMetre = [](int dpi) { return std::uint32_t(dpi / 0.0254 + 0.5); };
    // These 52 bytes follow the two of "BM", which are written apart because a struct would be
    // padded after them. The numbers go out as they lie in memory, so the machine has to be
    // little-endian.
    const std::uint32_t header[] = {start + size,
                                    0,
                                    start,
                                    kInfoHeader,
                                    width,
                                    height,
                                    1 | bits << 16,
                                    0,
                                    size,
                                    perMetre(request.dpiX),
                                    perMetre(request.dpiY),
                                    colours,
                                    0};

    std::ofstream file(request.target, std::ios::binary);
    file.write("BM", 2).write(reinterpret_cast<const char *>(header), sizeof header);
    file.write(reinterpret_cast<const char *>(table.data()), 4 * colours);
    // A positive height in the header means that the lowest row comes first.
    for (int y = image.height(); y-- > 0;) {
        PackRow(GetRow(image, y), image.width(), request.bits, isGrey, row);
        file.write(row.data(), std::streamsize(row.size()));
    }
    // Closing writes out what is still buffered, so the one test after it also finds a failure to
    // open or to write.
    file.close();
    if (!file)
        throw CFailure(3, "can't write " + request.target);
}

} // namespace

int main(int argc, char **argv) try {
    poppler::set_debug_error_function([](const std::string &, void *) {}, nullptr);
    LimitItself();
    const CRequest request = ReadArguments(argc, argv);
    WriteBitmap(Render(request), request);
} catch (const std::exception &error) {
    std::cerr << "tolvex: " << error.what() << "\n";
    // A CFailure brings its own result; other exceptions, such as running out of memory, give 1.
    const auto *failure = dynamic_cast<const CFailure *>(&error);
    return failure ? failure->result : 1;
}
