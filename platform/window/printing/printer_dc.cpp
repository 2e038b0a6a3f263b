#include "platform/window/printing/printer_dc.h"

#include "platform/data/code_page.h"
#include "platform/window/core/convert.h"
#include "platform/window/drawing/dc_target.h"

#include <QFile>
#include <QPainter>
#include <QPdfWriter>

#include <fcntl.h>

const CRuntimeClass CPrinterDC::kClass{"CPrinterDC", &CDC::kClass};

struct CPrinterDC::CPdfFile {
    QFile file;
    QPdfWriter writer{&file};
};

CPrinterDC::CPrinterDC() : CPrinterDC({}, {75, 75}) {}

CPrinterDC::CPrinterDC(CSize paper, CSize dotsPerInch) : m_paper(paper) { m_dotsPerInch = dotsPerInch; }

CPrinterDC::~CPrinterDC() { EndDrawing(); }

int CPrinterDC::GetDeviceCaps(int index) const {
    switch (index) {
    case HORZRES:
    case PHYSICALWIDTH:
        return m_paper.cx;
    case VERTRES:
    case PHYSICALHEIGHT:
        return m_paper.cy;
    case HORZSIZE:
        return MulDiv(m_paper.cx, 254, m_dotsPerInch.cx * 10);
    case VERTSIZE:
        return MulDiv(m_paper.cy, 254, m_dotsPerInch.cy * 10);
    case TECHNOLOGY:
        return DT_RASPRINTER;
    }
    return CDC::GetDeviceCaps(index);
}

BOOL CPrinterDC::BeginPdf(const CString &path, const CString &title) {
    EndPdf();
    auto pdf = std::make_unique<CPdfFile>();
    const int descriptor = open(PathToDisk(path).c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0666);
    if (descriptor < 0 || !pdf->file.open(descriptor, QIODevice::WriteOnly, QFile::AutoCloseHandle))
        return FALSE;
    const QSizeF inches(double(m_paper.cx) / m_dotsPerInch.cx, double(m_paper.cy) / m_dotsPerInch.cy);
    pdf->writer.setPageSize(QPageSize(inches, QPageSize::Inch, {}, QPageSize::ExactMatch));
    pdf->writer.setPageMargins({});
    pdf->writer.setResolution(m_dotsPerInch.cy);
    pdf->writer.setTitle(TextToUnicode(title));

    auto target = std::make_unique<CTarget>();
    target->size = m_paper;
    target->visible = QRect(QPoint(), ToQt(m_paper));
    m_pdf = std::move(pdf);
    m_printing = true;
    BeginDrawing(std::move(target), &m_pdf->writer);
    return GetPainter()->isActive();
}

BOOL CPrinterDC::NewPdfPage() { return m_pdf && m_pdf->writer.newPage() && m_pdf->file.error() == QFile::NoError; }

BOOL CPrinterDC::EndPdf() {
    if (!m_pdf)
        return FALSE;
    EndDrawing();
    m_printing = false;
    const auto pdf = std::move(m_pdf);
    return pdf->file.error() == QFile::NoError && pdf->file.flush();
}
