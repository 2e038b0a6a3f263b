#pragma once

#include "platform/window/drawing/dc.h"

// A sheet of paper. It measures without a printer, and paints into a selected bitmap or the pages of a PDF file.
class CPrinterDC : public CDC {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    static constexpr int kDotsPerInch = 600;

    CPrinterDC();                                                                       // 75 dots per inch, no paper
    explicit CPrinterDC(CSize paper, CSize dotsPerInch = {kDotsPerInch, kDotsPerInch}); // in dots
    ~CPrinterDC() override;

    int GetDeviceCaps(int index) const override;

    // The file has its first page at once. Each is FALSE when the file can't be written.
    BOOL BeginPdf(const CString &path, const CString &title = {});
    BOOL NewPdfPage();
    BOOL EndPdf();

private:
    struct CPdfFile;

    CSize m_paper;
    std::unique_ptr<CPdfFile> m_pdf;
};
