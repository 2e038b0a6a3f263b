// Showing and printing add little to the work of the form itself. What each is measured against:
//   ShowAnotherDog   preparing, laying out and drawing the form into a bitmap of that size
//   LayOutLongNames  a certificate of five generations with names of 55 letters against names of 14
//   ChooseZoom       drawing alone; desk, scroll bars and the window's own surface come on top
//   DragSheet        painting the whole window
//   PrintManyDogs    1,000 against 100; of the file, what a certificate adds
//   RepeatWatermark  the bytes that it adds to 100 pages against one
//   ExportPicture    the peak above the idle program, against the page at 4 bytes a pixel

#include "bench/db/herd.h"
#include "bench/platform/toolkit/start.h"
#include "bench/ratio.h"
#include "core/files/files.h"
#include "core/program/messages.h"
#include "formview/printing/export_bitmap_dlg.h"
#include "formview/window/doc_form_wnd.h"
#include "pedigree/pedigree_forms.h"
#include "pictures/bitmaps/image_file_writer.h"
#include "platform/window/printing/printer_dc.h"

#include <fstream>
#include <numeric>

namespace {

// The shown records run from 29,000 to 29,999. Code that counts on from kFirstShown must stay
// below 1,000 steps.
constexpr int kDogs = 30'000, kFirstShown = kDogs - 1000; // the youngest have full pedigrees
constexpr CSize kWindow{1280, 700};

// The set-up runs once, at the first call, and starts the toolkit before it makes a document. The
// document is never deleted, and the benchmarks here share it, including the dogs that
// LayOutLongNames adds.
CRegister &Dogs() {
    static CKennelDocument *document = [] {
        StartWithoutDisplay();
        SetPrintServer(nullptr);
        // Answers a message at once with IDOK, so that a message box cannot hold up a run.
        g_messageHost.show = [](auto &&...) { return IDOK; }; // nobody is there to answer
        DefineKindsOnce();
        RegisterPedigreeForms();
        auto *made = new CKennelDocument;
        made->OnNewDocument();
        FillDocument(*made, MakeHerd(kDogs));
        return made;
    }();
    return document->m_animals;
}

CString GetFormText() { return Dogs().m_forms.GetFullText(Dogs().Schema().GetDefaultForm()); }

// The same form in a window and, by hand, in a bitmap.
struct CShownForm {
    // The window comes first: Prepare takes the page size from the window's own form, so that must
    // have its text and record by then.
    CShownForm() {
        window.CreateEx(0, GetDocFormWndClass(), "", WS_POPUP | WS_VISIBLE, CRect({}, kWindow), nullptr, 0);
        window.SetFormText(text);
        Show(kFirstShown);
        bitmap.CreateBitmap(kWindow.cx, kWindow.cy);
        dc.SelectObject(&bitmap);
        Prepare(kFirstShown);
    }

    // UpdateWindow paints at once instead of leaving it to a later message, which puts the drawing
    // inside the measured time.
    void Show(int recordNo) {
        window.SetRecord(&Dogs(), recordNo);
        window.UpdateWindow();
    }
    // Starts again from the text for each record, then prepares, then lays out. Layout needs the
    // prepared content, and uses the window's page size so that both sides do the same job.
    void Prepare(int recordNo) {
        form.SetText(text);
        form.PrepareForRecord(&Dogs(), recordNo);
        form.Layout(&Dogs(), &printer, window.GetForm().m_layout.pageSize);
    }
    void Draw() {
        // Takes the place and scale of the first page from the window, so the bitmap gets the same
        // picture, clipped to the same area.
        const CPageGeometry::CPageRects page = window.GetGeometry()->GetPageRects(0);
        dc.FillRect(CRect({}, kWindow), &kWhiteBrush);
        form.DrawPage(&dc, {.pageRect = page.printable,
                            .paper = page.paper,
                            .clip = CRect({}, kWindow),
                            .flags = kDrawContents | kDrawForScreen});
    }

    // Members are initialised in the order of their declaration. This one calls Dogs(), which
    // starts the toolkit, and so has to stay ahead of the window, the printer and the drawing
    // objects.
    const CString text = GetFormText();
    CDocFormWnd window{CDocFormWnd::kForms};
    CForm form;
    CPrinterDC printer{CPrinterName::OfPdfFile(), {kPaperA4, true}};
    CBitmap bitmap;
    CDC dc;
};

void ShowAnotherDog(benchmark::State &state) {
    CShownForm shown;
    int step = 0;
    // Both sides draw from one counter, so a record is not repeated by the next call. It goes
    // 29005, 29010 and so on to 29995, then back to 29000: 200 dogs in turn.
    const auto next = [&] { return kFirstShown + (step += 5) % 1000; }; // of another litter
    MeasureRatio(
        state, AtMost{1.3}, [&] { shown.Show(next()); }, [&] { shown.Prepare(next()), shown.Draw(); });
}
BENCHMARK(ShowAnotherDog)->Unit(benchmark::kMillisecond);

// Parents are stored before the child, since the child needs their record numbers; at 0
// generations they are kNoRecord. Five generations make 1 + 2 + 4 + 8 + 16 + 32 = 63 dogs, all
// with the same name.
int AddDogWithAncestors(int generations, const CString &name, bool isMale = true) {
    const int father = generations > 0 ? AddDogWithAncestors(generations - 1, name, true) : kNoRecord;
    const int mother = generations > 0 ? AddDogWithAncestors(generations - 1, name, false) : kNoRecord;
    CRecord &dog = *Dogs().CreateRecord();
    const int number = dog.GetRecordNo();
    dog.SetText(field::Name, name);
    dog.SetText(field::Variety, "Blue Merle");
    dog.SetFlag(field::Sex, isMale);
    dog.SetReference(field::Father, father);
    dog.SetReference(field::Mother, mother);
    Dogs().StoreNewRecord(dog);
    return number;
}

void LayOutLongNames(benchmark::State &state) {
    CPrinterDC printer{CPrinterName::OfPdfFile(), {kPaperA4, true}};
    CForm usual, longest;
    for (const auto &[form, name] : {std::pair(&usual, "Larkfield Jack"),
                                     {&longest, "Windermoor Majestic Wanderer of the Northern Highlands I"}}) {
        // One transaction takes in all 63 dogs of a pedigree, and is committed before the form is
        // prepared from them.
        Dogs().GetDocument().BeginTransaction(1);
        const int dog = AddDogWithAncestors(5, name);
        Dogs().GetDocument().Commit(TRUE, TRUE);
        form->SetText(Dogs().Schema().GetBuiltInFormText("Pedigree - 5 G Copperplate - With Signature"));
        form->PrepareForRecord(&Dogs(), dog);
    }
    // Only Layout is measured; reading the text and preparing the record are done once above. The
    // page size is fixed, so the forms differ in their names alone.
    const auto layOut = [&](CForm &form) { form.Layout(&Dogs(), &printer, {6416, 4361}); };
    MeasureRatio(
        state, AtMost{8}, [&] { layOut(longest); }, [&] { layOut(usual); });
}
BENCHMARK(LayOutLongNames)->Unit(benchmark::kMillisecond);

void ChooseZoom(benchmark::State &state) {
    CShownForm shown;
    const auto zoom = [&](int index) { shown.window.SetZoomIndex(index), shown.window.UpdateWindow(); };
    // The last callback goes back to actual size, so that choosing the page width is a real change
    // again.
    MeasureRatio(
        state, AtMost{1.35}, [&] { zoom(kZoomPageWidth); }, [&] { shown.Draw(); }, [&] { zoom(kZoomActualSize); });
}
BENCHMARK(ChooseZoom)->Unit(benchmark::kMillisecond);

void DragSheet(benchmark::State &state) {
    CShownForm shown;
    // A step of 10 should cost at most a quarter of a full repaint, which leaves no room for
    // drawing the whole sheet again. The last callback returns to a fixed position, so the steps
    // do not add up until the sheet ends.
    MeasureRatio(
        state, AtMost{0.25}, [&] { shown.window.OnScrollBy(0, 10), shown.window.UpdateWindow(); },
        [&] { shown.window.RedrawWindow(); },
        [&] { shown.window.ScrollToPosition(0, 50), shown.window.UpdateWindow(); });
}
BENCHMARK(DragSheet)->Unit(benchmark::kMillisecond);

// --- On paper

void Once(benchmark::internal::Benchmark *benchmark) { benchmark->Iterations(1)->Unit(benchmark::kSecond); }

// Reads word by word up to the given name, colon included, and takes the number after it, which
// the kernel gives in kilobytes. If the file or the name is absent, the stream has failed, the
// number stays 0 and so does the result.
double ReadMemory(const std::string &name) { // in bytes
    std::ifstream status("/proc/self/status");
    double kilobytes = 0;
    for (std::string word; status >> word && word != name;) {
    }
    return status >> kilobytes, kilobytes * 1024;
}

template <class Work> double MeasurePeak(Work work) {
    // The stream is a temporary and closes at the end of this statement, so the reset has reached
    // the kernel before the work starts. The new peak begins at the memory then resident, not at
    // zero.
    std::ofstream("/proc/self/clear_refs") << 5; // forgets the peak so far
    work();
    return ReadMemory("VmHWM:");
}

double PrintDogs(int count, const CString &text) { // the size of the file
    CTempFile file("pdf");
    CPrintFormDlg dialog(CPrintFormDlg::kChoosesRecords, nullptr, {Dogs(), "Bench", text});
    dialog.m_scope.m_kind = CRecordScope::kArray;
    // The records are consecutive from kFirstShown, so count can be at most 1000.
    dialog.m_scope.m_recordArray.resize(count);
    std::iota(dialog.m_scope.m_recordArray.begin(), dialog.m_scope.m_recordArray.end(), kFirstShown);
    dialog.m_otherPrinter = {"PDF file", "PDF", file.GetName()};
    std::int64_t size = 0;
    // The size is read only after printing has succeeded; a failure of either gives 0.
    return dialog.PrintWithoutAsking() && GetFileSizeIfRegular(file.GetName(), size) ? double(size) : 0;
}

void PrintManyDogs(benchmark::State &state) {
    const CString text = GetFormText();
    // Printing a hundred dogs here, ahead of the comparison, gives the peak that the thousand are
    // held against.
    double few = MeasurePeak([&] { PrintDogs(100, text); }), many = 0, bytesOfFew = 0, bytesOfMany = 0;
    MeasureRatio(
        state, AtMost{11}, [&] { many = MeasurePeak([&] { bytesOfMany = PrintDogs(1000, text); }); },
        [&] { bytesOfFew = PrintDogs(100, text); });
    Report(state, AtMost{1.1}, many / few, "peak of memory");
    // The difference removes what the file has regardless of the number of pages. With 7 MB for
    // 100 and 52 MB for 1,000, 45,000,000 / 900 / 1000 makes 50 kilobytes a page.
    Report(state, AtMost{60}, (bytesOfMany - bytesOfFew) / 900 / 1000, "kilobytes a page");
}
BENCHMARK(PrintManyDogs)->Apply(Once);

void RepeatWatermark(benchmark::State &state) {
    CForm form;
    form.SetText(GetFormText());
    form.m_pageDecoration.m_watermarkFile.Empty();
    // Taken while the form has no watermark. It has to come before the picture's name is set
    // below, as it is the base that gets subtracted.
    const CString plain = form.GetText();

    CBitmap noise;
    noise.CreateBitmap(800, 600);
    // Random colours hardly compress, so a second copy of the picture in the file would show
    // clearly in its size.
    std::mt19937 random;
    for (int i = 0; i < 800 * 600; ++i)
        noise.SetPixel(i % 800, i / 800, random() & 0xFFFFFF);
    CTempFile picture("bmp");
    CImageFileWriter writer;
    writer.CreateFromBitmap(noise);
    writer.SaveToFile(picture.GetName(), CImageFileWriter::kBmp);
    form.m_pageDecoration.m_watermarkFile = picture.GetName();

    // Prints the same dogs with and without the watermark; the rest of the file cancels out.
    const auto added = [&](int pages) { return PrintDogs(pages, form.GetText()) - PrintDogs(pages, plain); };
    // A picture stored once for all pages gives about 1, and one stored with each page would give
    // about 100.
    for (auto _ : state)
        Report(state, AtMost{1.2}, added(100) / added(1));
}
BENCHMARK(RepeatWatermark)->Apply(Once);

void ExportPicture(benchmark::State &state) {
    constexpr int k600Dpi = 8;
    CTempFile file("png");
    CExportBitmapDlg dialog(nullptr, {Dogs(), "Bench", GetFormText(), Dogs().FindIndex({}), kFirstShown});
    dialog.m_image = {file.GetName(), k600Dpi};
    const double idle = ReadMemory("VmRSS:");
    // The peak includes what was resident before, so the idle memory is taken off. The page has
    // 7016 x 4961 pixels, about 139 million bytes at 4 each, and the limit allows about 181
    // million.
    for (auto _ : state)
        Report(state, AtMost{1.3}, (MeasurePeak([&] { dialog.PrintWithoutAsking(); }) - idle) / (7016.0 * 4961 * 4));
}
BENCHMARK(ExportPicture)->Apply(Once);

} // namespace
