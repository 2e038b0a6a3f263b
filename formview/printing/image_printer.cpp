/*
 * Stands in for a printer by drawing each page into one bitmap, which is saved as a JPEG, PNG or
 * BMP file when the page ends. CreateImagePrinterDC comes first: it works out resolution and size
 * from a reference device and makes the bitmap and the device context. After that the print job
 * alternates StartPage and EndPage, and gives a new suffix before the first page of each record
 * when there are several. The file name is fixed when a page starts, because the suffix may have
 * changed by the time it ends.
 */
#include "formview/printing/image_printer.h"

#include "core/files/files.h"
#include "core/files/paths.h"
#include "core/files/replacing.h"
#include "core/program/messages.h"
#include "core/texts/numbers.h"
#include "pictures/bitmaps/image_file_writer.h"
#include "platform/data/base/code_page.h"
#include "platform/data/files/file.h"
#include "platform/window/desktop/desktop.h"
#include "platform/window/printing/printer_dc.h"

namespace {

constexpr struct CKind {
    int fileKind;
    const char *printerName;
} kKinds[] = {{kJpegFile, "JPEG printer"}, {kPngFile, "PNG printer"}, {kBitmapFile, "BMP printer"}};

// The index is the size choice itself, so the order must stay that of kSizeNames; kResolutions
// goes on where this ends, with choice 5 as its first.
constexpr CSize kFits[] = {{640, 480}, {800, 600}, {1024, 768}, {1280, 1024}, {1600, 1200}};
constexpr int kResolutions[] = {75, 150, 300, 600, 1200}; // the choices behind those

const CKind *FindKind(int fileKind) {
    const auto found = std::ranges::find(kKinds, fileKind, &CKind::fileKind);
    return found != std::end(kKinds) ? found : nullptr;
}

bool MoveFile(const CString &from, const CString &to) {
    try {
        CFile::Replace(from, to);
        return true;
    } catch (const CFileException &) {
        return false;
    }
}

} // namespace

CImagePrinter::~CImagePrinter() { m_dc.reset(); } // before the bitmap that it draws on

// The old device context goes first, since it may still hold the bitmap that is replaced below.
// After any answer but an empty one there is no device context, and no page may be started.
CString CImagePrinter::CreateImagePrinterDC(const CPrinterDevice &reference, const CImageOptions &options) {
    m_dc.reset();
    m_options = options;
    m_kind = FileKindFromName(options.fileName);
    if (!FindKind(m_kind))
        return "unsupported bitmap file extension";
    m_printer = {FindKind(m_kind)->printerName, {}, options.fileName};
    m_paperDescription = reference.m_paperDescription;
    m_deviceFlags = reference.m_deviceFlags;
    SetImageNameSuffix({});

    CSize image;
    if (const CString problem = ChooseSize(reference, image); !problem.IsEmpty())
        return problem;
    const int frame = GetFrameWidth(), margin = options.margin;
    // The sheet includes the margins, so they get the background colour too. It starts one frame
    // width in from the corner, which leaves room for the edge at the left and top.
    SetRectangles(CRect(CPoint(frame, frame), CSize(image.cx + 2 * margin, image.cy + 2 * margin)),
                  CRect(margin, margin, margin, margin));
    m_physicalPageRect = m_sheetRect;

    const CSize whole(m_sheetRect.right + 2 * frame, m_sheetRect.bottom + 2 * frame);
    const CWaitCursor waiting; // half a gigabyte at the finest resolution
    if (!m_page.CreateBitmap(whole.cx, whole.cy))
        return "cant create bitmap";
    m_dc = std::make_unique<CPrinterDC>(whole, m_resolution);
    return {};
}

// Sets m_resolution and the size of the paper in pixels, without margins and frame. A resolution
// scales the paper: 8.5 by 11 inches at 300 dpi become 2550 by 3300.
CString CImagePrinter::ChooseSize(const CPrinterDevice &reference, CSize &image) {
    if (reference.m_resolution.cx < 1 || reference.m_resolution.cy < 1)
        return "cannot determine printer DPI";
    const double width = double(reference.m_physicalPageRect.Width()) / reference.m_resolution.cx;
    const double height = double(reference.m_physicalPageRect.Height()) / reference.m_resolution.cy;
    if (width < 0.01 || height < 0.01)
        return "cannot determine paper size";

    // A negative choice becomes a huge number here, and like any other beyond the list it ends at
    // 75 dpi.
    const std::size_t choice = std::size_t(m_options.sizeChoice);
    if (choice >= std::size(kFits)) {
        const std::size_t place = choice - std::size(kFits);
        const int perInch = kResolutions[place < std::size(kResolutions) ? place : 0];
        m_resolution = {perInch, perInch};
        image = {int(perInch * width + 0.5), int(perInch * height + 0.5)};
        return {};
    }

    // One frame width at the left and top, two at the right and bottom for edge and shadow. With a
    // frame and a margin of 4 that is 3 + 8 = 11, so 800x600 leaves 789x589 for the paper.
    const int reserved = 3 * GetFrameWidth() + 2 * m_options.margin;
    const CSize room(kFits[choice].cx - reserved, kFits[choice].cy - reserved);
    if (room.cx < 1 || room.cy < 1)
        return "margins too large";
    // In whole numbers, so that the side that decides is not a pixel short.
    constexpr int kFine = 600;
    const CSize paper(reference.m_physicalPageRect.Width() * kFine / reference.m_resolution.cx,
                      reference.m_physicalPageRect.Height() * kFine / reference.m_resolution.cy);
    // Compares the proportions by cross-multiplying. Paper of 8.5 by 11 inches is 5100 by 6600
    // here; in a room of 789x589 the height decides, and the image becomes 455 by 589 at 54 dpi.
    const bool widthDecides = room.cx * paper.cy < room.cy * paper.cx;
    const int pixels = widthDecides ? room.cx : room.cy, dots = widthDecides ? paper.cx : paper.cy;
    image = {paper.cx * pixels / dots, paper.cy * pixels / dots};
    const int perInch = std::max(MulDiv(pixels, kFine, dots), 1);
    m_resolution = {perInch, perInch};
    return {};
}

// --- Pages

BOOL CImagePrinter::StartPage() {
    m_error.Empty();
    // m_pageNumber is that of the page about to start. At 2 the record's first page is already on
    // disk under its plain name, as the job ends a page before it starts another.
    if (m_pageNumber == 2 && !NumberFirstPage())
        return FALSE;
    // Named now: a page is ended only when the next one is needed, which may be that of another record.
    m_pagePath = GetImagePageFileName(m_pageNumber == 1 ? 0 : m_pageNumber);
    ++m_pageNumber;
    m_dc->SelectObject(&m_page);
    DrawPaper();
    return TRUE;
}

void CImagePrinter::DrawPaper() {
    const auto fill = [this](const CRect &rect, COLORREF colour) {
        const CBrush brush(colour);
        m_dc->FillRect(rect, &brush);
    };
    // Painted from back to front: white all over, the grey shadow one pixel to the right and down,
    // then the black edge. The sheet covers the rest, so a thin line of each remains.
    if (const int frame = GetFrameWidth()) {
        CRect framed = m_sheetRect;
        framed.InflateRect(frame, frame);
        fill(CRect({}, m_page.GetSize()), RGB(255, 255, 255));
        fill(framed + CPoint(frame, frame), RGB(127, 127, 127));
        fill(framed, RGB(0, 0, 0));
    }
    // A value above white is not a plain RGB colour; the paper is then white.
    const bool isAutomatic = m_options.background > RGB(255, 255, 255);
    fill(m_sheetRect, isAutomatic ? RGB(255, 255, 255) : m_options.background);
}

BOOL CImagePrinter::EndPage() {
    // The bitmap is released before WritePage reads it; StartPage selects it again for the next
    // page.
    m_dc->SelectObject(static_cast<CBitmap *>(nullptr));
    if (!MayWrite(m_pagePath))
        return FALSE;
    if (!WritePage(m_pagePath))
        m_error = FileErrorText(kWriteFile, m_pagePath, m_kind);
    return m_error.IsEmpty();
}

// Beside its place first: a failure leaves an old file as it was.
bool CImagePrinter::WritePage(const CString &path) {
    const CWaitCursor waiting;
    const CString unfinished = path + ".unfinished";
    CImageFileWriter writer;
    writer.CreateFromBitmap(m_page);
    // The move happens only after a complete save. If either fails, the partial file is removed
    // below.
    if (writer.SaveToFile(unfinished, CImageFileWriter::GetFormatOfKind(m_kind)) && MoveFile(unfinished, path))
        return true;
    std::remove(PathToDisk(unfinished).c_str());
    return false;
}

// --- Files

void CImagePrinter::SetImageNameSuffix(const CString &suffix) {
    m_suffix = suffix;
    m_pageNumber = 1;
}

// Builds on the present suffix, so it cannot name a page of an earlier record; m_pagePath keeps
// that name for EndPage.
CString CImagePrinter::GetImagePageFileName(int page) const {
    CString folder, name, stem, extension;
    SplitFolderAndName(m_options.fileName, &folder, &name);
    SplitNameAndExtension(name, &stem, &extension);
    return CombinePath(folder, stem + m_suffix + (page > 0 ? "_" + FormatIntText(page) : CString()) + "." + extension);
}

bool CImagePrinter::MayWrite(const CString &path) {
    // A refusal leaves its text in m_error and is reported by the job. A No to the question leaves
    // m_error empty, so the job stops without a warning.
    m_error = RefuseDatabase(path);
    if (!m_error.IsEmpty())
        return false;
    // One Yes holds for all later files of this object. The name that the user gave is compared in
    // its normalised form, and no question is asked about it.
    if (!m_mayReplace && path != NormalisePath(m_options.fileName) && FileExists(path)) {
        m_mayReplace = AskYesNoDefaultNo(
            nullptr, 0, "file '%s' already exists.\n\nAre you sure you want to overwrite it?", path.GetString());
        return m_mayReplace;
    }
    return true;
}

// That a record has a second page shows only when the first is written.
bool CImagePrinter::NumberFirstPage() {
    const CString numbered = GetImagePageFileName(1);
    if (!MayWrite(numbered))
        return false;
    MoveFile(GetImagePageFileName(0), numbered); // or it stays under its plain name
    return true;
}
