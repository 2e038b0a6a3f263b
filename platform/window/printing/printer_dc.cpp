/*
 * Measures sheets in dots and writes documents as PDF, either to a file that the user names or to
 * a temporary one for a print queue. OpenDocument creates the CPdfFile, the first StartPage
 * attaches drawing to its writer, and EndDoc finishes the PDF before it commits or submits it.
 * Each step goes through CheckFile, which turns a failed write into m_error. AbortDoc is the
 * common way out, after success as well: it ends the drawing first and then destroys the file
 * object.
 */
#include "platform/window/printing/printer_dc.h"

#include "platform/data/base/code_page.h"
#include "platform/data/base/scopes.h"
#include "platform/data/resources/ids.h"
#include "platform/data/system/system.h"
#include "platform/window/core/convert.h"
#include "platform/window/dialogs/system_dialogs.h"
#include "platform/window/drawing/dc_target.h"

#include <QFileInfo>
#include <QPainter>
#include <QPdfWriter>
#include <QSaveFile>
#include <QTemporaryFile>

namespace {

constexpr int kTenthsPerInch = 254; // of a millimetre

QString PathToQt(const CString &path) { return QFile::decodeName(PathToDisk(path).c_str()); }

bool AskForPdfName(CString title, CString &path) {
    // A slash in the title would be read as a folder in the proposed name.
    title.Replace('/', '-');
    CFileDialog dialog(FALSE, "pdf", title + ".pdf", OFN_OVERWRITEPROMPT);
    dialog.m_title = "Save as PDF";
    dialog.m_filters = {{"PDF file (*.pdf)", "*.pdf"}};
    if (dialog.DoModal() != IDOK)
        return false;
    path = dialog.GetPathName();
    return true;
}

// A disk that fills up takes part of a block. Qt's files see no error in that, and its PDF writer just falls silent.
class CWholeWrites : public QIODevice {
public:
    explicit CWholeWrites(QIODevice &file) : m_file(file) { open(WriteOnly); }
    bool HasFailed() const { return m_hasFailed; }

private:
    qint64 readData(char *, qint64) override { return -1; }
    // Claims every block as written in full, so that the writer carries on; the flag remembers a
    // shortfall from any block until CheckFile asks.
    qint64 writeData(const char *bytes, qint64 count) override {
        m_hasFailed |= m_file.write(bytes, count) != count;
        return count;
    }

    QIODevice &m_file;
    bool m_hasFailed = false;
};

} // namespace

const CRuntimeClass CPrinterDC::kClass{"CPrinterDC", &CDC::kClass};

// Either kind of file is deleted with its object, unless it was committed.
struct CPrinterDC::CPdfFile {
    CPdfFile(const CString &target, const CString &name)
        : isForQueue(target.IsEmpty()), path(target), title(name), saved(PathToQt(target)),
          spooled(PathToQt(System().temporaryFolder() + "/stirpex-XXXXXX.pdf")) {}

    QFileDevice &GetFile() { return isForQueue ? static_cast<QFileDevice &>(spooled) : saved; }
    bool Open() {
        if (!isForQueue)
            return saved.open(QIODevice::WriteOnly);
        const bool isOpen = spooled.open();
        // The real name exists only once the file is open. If opening fails, the template serves
        // for the error message.
        path = PathFromDisk(QFile::encodeName(isOpen ? spooled.fileName() : spooled.fileTemplate()).toStdString());
        return isOpen;
    }

    // The order of these members matters: GetFile needs this flag and both files when output is
    // initialized, and destruction runs backwards, so the writer goes before the device and the
    // files that it writes to.
    const bool isForQueue;
    CString path, title;
    QSaveFile saved;
    QTemporaryFile spooled;
    CWholeWrites output{GetFile()};
    QPdfWriter writer{&output};
    bool hasPages = false;
};

CPrinterDC::CPrinterDC() : CPrinterDC({}, {75, 75}) {}

CPrinterDC::CPrinterDC(CSize paper, CSize dotsPerInch) : m_paper(paper) { m_dotsPerInch = dotsPerInch; }

CPrinterDC::CPrinterDC(const CPrinterName &printer, const CDeviceSettings &settings)
    : m_printer(printer), m_settings(settings) {
    m_dotsPerInch = {kDotsPerInch, kDotsPerInch};
    m_printing = true;

    const auto [size, strips] = FindPaper(printer.name, settings.GetPaperSize());
    // Hundredths of a millimetre to dots, rounded: an A4 width of 2100 tenths is 21000 hundredths,
    // and 21000 * 600 / 2540 gives 4961.
    const auto dots = [](int hundredths) { return MulDiv(hundredths, kDotsPerInch, 10 * kTenthsPerInch); };
    m_paper = {dots(10 * size.cx), dots(10 * size.cy)};
    m_unprintable = {dots(strips.left), dots(strips.top), dots(strips.right), dots(strips.bottom)};
    if (settings.IsLandscape()) { // the top of the picture lies at the left edge of the upright sheet
        std::swap(m_paper.cx, m_paper.cy);
        // Strips of 1, 2, 3 and 4 dots at left, top, right and bottom become 4, 1, 2 and 3.
        m_unprintable = {m_unprintable.bottom, m_unprintable.left, m_unprintable.top, m_unprintable.right};
    }
}

CPrinterDC::~CPrinterDC() { AbortDoc(); }

int CPrinterDC::GetDeviceCaps(int index) const {
    switch (index) {
    case PHYSICALWIDTH:
        return m_paper.cx;
    case PHYSICALHEIGHT:
        return m_paper.cy;
    case PHYSICALOFFSETX:
        return m_unprintable.left;
    case PHYSICALOFFSETY:
        return m_unprintable.top;
    // The physical sizes cover the whole sheet, these two only what lies between the strips: 4961
    // dots with 100 lost on each side leave 4761.
    case HORZRES:
        return m_paper.cx - m_unprintable.left - m_unprintable.right;
    case VERTRES:
        return m_paper.cy - m_unprintable.top - m_unprintable.bottom;
    case TECHNOLOGY:
        return DT_RASPRINTER;
    }
    return CDC::GetDeviceCaps(index);
}

// --- A document

BOOL CPrinterDC::StartDoc(const CString &title, const CString &fileName) {
    m_error.Empty();
    if (!m_printer.IsPdfFile())
        return OpenDocument({}, title);
    CString path = m_printer.port;
    // A port that ends in .pdf is the target itself, so no dialog appears. Cancelling the dialog
    // leaves m_error empty, which tells it from a failure.
    return (path.Right(4).CompareNoCase(".pdf") == 0 || AskForPdfName(fileName.IsEmpty() ? title : fileName, path)) &&
           OpenDocument(path, title);
}

BOOL CPrinterDC::OpenDocument(const CString &path, const CString &title) {
    AbortDoc();
    m_error.Empty();
    if (const QFileInfo target(PathToQt(path)); target.exists() && !target.isFile()) { // it would be replaced
        m_error = path + " is not a file.";
        return FALSE;
    }
    // Asked for a queue's document too, then with an empty path.
    m_error = m_refuseFile(path);
    if (!m_error.IsEmpty())
        return FALSE;
    m_pdf = std::make_unique<CPdfFile>(path, title);
    if (!m_pdf->Open()) {
        // CheckFile reads m_pdf, so it comes before AbortDoc, which leaves the message in place.
        CheckFile();
        AbortDoc();
        return FALSE;
    }
    const QSizeF inches(double(m_paper.cx) / m_dotsPerInch.cx, double(m_paper.cy) / m_dotsPerInch.cy);
    // Exact size and no margins make one dot of the context one dot of the page, counted from the
    // corner of the sheet.
    m_pdf->writer.setPageSize(QPageSize(inches, QPageSize::Inch, {}, QPageSize::ExactMatch));
    m_pdf->writer.setPageMargins({});
    m_pdf->writer.setResolution(m_dotsPerInch.cy);
    m_pdf->writer.setTitle(TextToUnicode(title));
    m_printing = true;
    return TRUE;
}

// Needs an open document. The first error stays, so once something has failed every later check
// fails as well.
BOOL CPrinterDC::CheckFile() {
    const QFileDevice &file = m_pdf->GetFile();
    const bool hasFailed = file.error() != QFileDevice::NoError || m_pdf->output.HasFailed();
    if (m_error.IsEmpty() && hasFailed) // Qt keeps no reason for a write that fails
        m_error = m_pdf->path + " can't be written. " +
                  (file.isOpen() ? CString("The disk may be full") : TextFromUtf8(file.errorString().toStdString()));
    return m_error.IsEmpty();
}

BOOL CPrinterDC::StartPage() {
    if (!MayGoOn())
        return FALSE;
    // Only later pages need newPage; the first one comes with the start of drawing on the writer.
    if (std::exchange(m_pdf->hasPages, true))
        return m_pdf->writer.newPage() && CheckFile();

    auto target = std::make_unique<CTarget>();
    target->size = m_paper;
    target->origin = m_unprintable.TopLeft();
    // The whole sheet as seen from the origin: with strips of 100 dots it starts at (-100, -100).
    target->visible = ToQt(CRect({}, m_paper) - target->origin);
    BeginDrawing(std::move(target), &m_pdf->writer);
    return CheckFile();
}

// Breaks no page; the next StartPage does, so no blank page follows the last one.
BOOL CPrinterDC::EndPage() { return MayGoOn(); }

BOOL CPrinterDC::EndDoc() {
    // Runs at each return below, after the queue has been given the file or the target has been
    // committed.
    const CAtScopeEnd dropTheRest([this] { AbortDoc(); });
    if (!m_pdf || !m_pdf->hasPages)
        return m_pdf != nullptr;
    // The PDF is complete only after this, and flushing brings out late write errors before the
    // file is passed on.
    EndDrawing();
    m_pdf->GetFile().flush();
    if (!CheckFile())
        return FALSE;
    if (m_pdf->isForQueue)
        m_error = PrintServer().Submit({m_printer.name, m_pdf->path, m_pdf->title, m_settings, m_isMonochrome});
    else if (!m_pdf->saved.commit())
        CheckFile();
    return m_error.IsEmpty();
}

// Does nothing without a document, so it can be called at any time. The painter must end before
// its writer is destroyed.
void CPrinterDC::AbortDoc() {
    if (!m_pdf)
        return;
    EndDrawing();
    m_pdf.reset();
    // Without a document, only a context made with a printer's settings still counts as printing.
    m_printing = !m_settings.IsEmpty();
}
