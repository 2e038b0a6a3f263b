// Pictures against the libraries that do the work. What each is measured against:
//   LoadJpeg        libjpeg decoding 12 megapixels into fresh memory
//   SavePng         libpng alone, with the same rows
//   RenderPdfPage   pdftoppm, at 300 dots per inch
//   RepaintPreview  a window that draws a ready image of that size
// Metafiles and tiles: bench/platform/window/artwork_bench.cpp.

#include "bench/platform/toolkit/start.h"
#include "bench/ratio.h"
#include "core/files/files.h"
#include "core/files/paths.h"
#include "core/program/preferences.h"
#include "pictures/bitmaps/image_file_writer.h"
#include "pictures/preview/picture_wnd.h"
#include "platform/data/system/child_process.h"
#include "platform/window/core/message_map.h"
#include "platform/window/drawing/system_colours.h"
#include "platform/window/printing/printer_dc.h"

#include <jpeglib.h>
#include <png.h>

namespace {

constexpr CSize kPage{2480, 3508}; // A4 at 300 dots per inch

// A photograph of 12 megapixels: the sample dog, enlarged.
const CString &GetPhotograph() {
    // The first call writes the photograph and later ones find the file, so benchmarks share one
    // picture. The toolkit must have been started before, as the picture is drawn through a device
    // context.
    static CTempFile file("jpg");
    if (!FileExists(file.GetName())) {
        CPicture dog;
        // The sample is found from the folder of this source file, so the working directory does
        // not matter.
        dog.LoadFile(CombinePath(GetFolderOfPath(__FILE__), "../../resources/samples/Windermoor Bramble.jpg"));
        const CRect all(0, 0, 4000, 3000);
        CBitmap bitmap;
        bitmap.CreateBitmap(all.right, all.bottom);
        CDC dc;
        dc.SelectObject(&bitmap);
        dog.Draw(&dc, all, all);
        CImageFileWriter writer;
        writer.CreateFromBitmap(bitmap);
        // Without the photograph the benchmarks that use it would measure nothing, so the program
        // stops here.
        if (!dog.IsLoaded() || !writer.SaveToFile(file.GetName(), CImageFileWriter::kJpeg))
            std::abort();
    }
    return file.GetName();
}

void DrawCertificate(CDC &dc) {
    const CRect all({}, kPage);
    dc.FillSolidRect(all, RGB(255, 255, 255));
    CPicture picture;
    picture.LoadFile("SamplePictures/SampleWatermark.mgf", {.lightenFactor = 0.85});
    picture.Draw(&dc, all, all);
    CFont font;
    font.CreatePointFont(100, "Liberation Serif", &dc);
    dc.SelectObject(&font);
    dc.SetBkMode(TRANSPARENT);
    // Two columns of 31 lines: cell 5 goes to x = 150 + 1100 and y = 200 + 250. The last line
    // starts at 3250, still above the lower edge at 3508.
    for (int cell = 0; cell < 62; ++cell)
        dc.TextOut(150 + cell % 2 * 1100, 200 + cell * 50, "Ch Windermoor Bramble of the Long Acre");
    // Takes the local font out of the context before it is destroyed at the end of the function;
    // the context lives on with the caller.
    dc.SelectObject(&GetDefaultGuiFont());
}

void DecodeJpeg(const CString &path) {
    const CFileStream file(OpenFileStream(path, "rb"));
    // The decoder keeps a pointer to this, so it must live as long. The standard handler ends the
    // program on a fatal error, and no error has to be checked below.
    jpeg_error_mgr errors;
    jpeg_decompress_struct decoder;
    decoder.err = jpeg_std_error(&errors);
    jpeg_create_decompress(&decoder);
    jpeg_stdio_src(&decoder, file.get());
    jpeg_read_header(&decoder, TRUE);
    jpeg_start_decompress(&decoder);
    // The output width is known only after the decoder has started. With 3 bytes a pixel, 4000
    // pixels make 12,000 bytes, and 3000 rows 36 million.
    const std::size_t rowSize = 3 * decoder.output_width;
    // The memory is left uninitialised, as the decoder writes all of it; clearing it first would
    // slow the yardstick.
    const auto pixels = std::make_unique_for_overwrite<BYTE[]>(rowSize * decoder.output_height);
    for (JSAMPROW row = pixels.get(); decoder.output_scanline < decoder.output_height; row += rowSize)
        jpeg_read_scanlines(&decoder, &row, 1);
    jpeg_destroy_decompress(&decoder);
}

// Expects kPage.cy rows of 3 * kPage.cx bytes each. libpng is told the size of the page and does
// not check the vectors.
void EncodePng(const std::vector<std::vector<BYTE>> &rows, const CString &path) {
    const CFileStream file(OpenFileStream(path, "wb"));
    png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    png_infop info = png_create_info_struct(png);
    png_init_io(png, file.get());
    png_set_IHDR(png, info, kPage.cx, kPage.cy, 8, PNG_COLOR_TYPE_RGB, PNG_INTERLACE_NONE, PNG_COMPRESSION_TYPE_BASE,
                 PNG_FILTER_TYPE_BASE);
    png_write_info(png, info);
    for (const std::vector<BYTE> &row : rows)
        png_write_row(png, row.data());
    png_write_end(png, info);
    png_destroy_write_struct(&png, &info);
}

void LoadJpeg(benchmark::State &state) {
    StartWithoutDisplay();
    const CString path = GetPhotograph();
    // A new CPicture for each turn, so the file is loaded into an empty object.
    MeasureRatio(
        state, AtMost{1.2}, [&] { CPicture().LoadFile(path); }, [&] { DecodeJpeg(path); });
}
BENCHMARK(LoadJpeg)->Unit(benchmark::kMillisecond)->Iterations(8);

void SavePng(benchmark::State &state) {
    StartWithoutDisplay();
    CBitmap page;
    page.CreateBitmap(kPage.cx, kPage.cy);
    CPrinterDC dc(kPage, {300, 300});
    dc.SelectObject(&page);
    DrawCertificate(dc);
    std::vector rows(kPage.cy, std::vector<BYTE>(3 * kPage.cx));
    // The rows are fetched once, outside the measurement, so the yardstick pays only for encoding
    // and writing.
    for (int y = 0; y < kPage.cy; ++y)
        GetRow(page, y, rows[y].data());

    CTempFile file("png");
    // Copying from the bitmap into the writer is part of the measured time, and has to fit within
    // the 10 percent allowed above libpng.
    const auto save = [&] {
        CImageFileWriter writer;
        writer.CreateFromBitmap(page);
        writer.SaveToFile(file.GetName(), CImageFileWriter::kPng);
    };
    MeasureRatio(state, AtMost{1.1}, save, [&] { EncodePng(rows, file.GetName()); });
}
BENCHMARK(SavePng)->Unit(benchmark::kMillisecond)->Iterations(5);

void RenderPdfPage(benchmark::State &state) {
    StartWithoutDisplay();
    CTempFile document("pdf"), output("ppm");
    CPrinterDC dc(kPage, {300, 300});
    dc.BeginPdf(document.GetName());
    DrawCertificate(dc);
    // The document must be finished before either side reads it.
    dc.EndPdf();
    // With caching on, later turns could take an earlier result instead of rendering the page.
    g_bPdfCaching = FALSE;
    g_strPdfUtilityPath = "tolvex";

    // Gathers the success of both sides with &=, so one failure in any turn sticks and is reported
    // after the loop.
    bool rendered = true;
    const auto render = [&] { rendered &= CPicture().LoadFile(document.GetName(), {.colourFlag = TRUE}); };
    MeasureRatio(state, AtMost{1.5}, render, [&] {
        // pdftoppm appends .ppm to the name it is given, so the extension is cut off here.
        const CString stem = output.GetName().Left(output.GetName().ReverseFind('.'));
        CChildProcess process;
        process.Start("/usr/bin/pdftoppm", {"-r", "300", "-singlefile", document.GetName(), stem});
        // Waits up to 60 seconds; only an exit code of 0 counts as rendered.
        rendered &= process.Wait(60'000) == 0;
    });
    if (!rendered)
        state.SkipWithError("the page was not rendered");
}
BENCHMARK(RenderPdfPage)->Unit(benchmark::kMillisecond)->Iterations(8);

// The yardstick window: it does nothing on a paint message but draw a finished image over its
// client area. Other messages go on to the map of CWnd.
class CReadyImageWnd : public CWnd {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    CBitmap m_image;

private:
    void OnPaint() { CPaintDC(this).DrawImage(GetClientRect(), *m_image.GetImage()); }
};
const CMessageMap CReadyImageWnd::messageMap{&CWnd::messageMap, {on::Paint<&CReadyImageWnd::OnPaint>()}};

void RepaintPreview(benchmark::State &state) {
    StartWithoutDisplay();
    RegisterWindowClass("Plain", {.backgroundColour = COLOR_BTNFACE});
    CWnd dialog, frame;
    dialog.CreateEx(0, "Plain", "", WS_POPUP | WS_VISIBLE, CRect(0, 0, 840, 320), nullptr, 0);
    // Has the number 100, which CreateOverControl gets below to find the control whose place the
    // preview takes.
    frame.Create("Plain", "", WS_CHILD, CRect(0, 0, 406, 306), &dialog, 100);
    CPictureWnd preview;
    preview.CreateOverControl(&dialog, 100, "");
    preview.LoadPicture(GetPhotograph(), {.resolution = {96, 96}});

    // The ready image gets the preview's client size, so both windows paint equally many pixels.
    // The second window stands at x = 420, beside the frame that ends at 406, so neither covers
    // the other.
    const CSize size = preview.GetClientRect().Size();
    CReadyImageWnd ready;
    ready.m_image.CreateBitmap(size.cx, size.cy);
    ready.Create("Plain", "", WS_CHILD | WS_VISIBLE, CRect({420, 0}, size), &dialog, 101);
    // A hidden window would not be painted, and the ratio would compare nothing with nothing.
    if (!preview.IsWindowVisible() || !ready.IsWindowVisible())
        return state.SkipWithError("nothing is shown");
    MeasureRatio(
        state, AtMost{2}, [&] { preview.RedrawWindow(); }, [&] { ready.RedrawWindow(); });
}
BENCHMARK(RepaintPreview)->Unit(benchmark::kMicrosecond)->Iterations(500);

} // namespace
