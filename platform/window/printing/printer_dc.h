#pragma once

#include "platform/data/system/printers.h"
#include "platform/window/drawing/dc.h"

// A sheet of paper. It measures without a printer, and paints into a selected bitmap or the pages of a document.
//
// Every document is a PDF file of our own first. Only a complete one moves to its place or goes to its queue, so a
// failure or a cancel leaves nothing behind.
class CPrinterDC : public CDC {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    static constexpr int kDotsPerInch = 600;

    CPrinterDC();                                                                       // 75 dots per inch, no paper
    explicit CPrinterDC(CSize paper, CSize dotsPerInch = {kDotsPerInch, kDotsPerInch}); // in dots
    // (0, 0) is the corner of what that printer can reach. The settings are ones that we understand.
    CPrinterDC(const CPrinterName &printer, const CDeviceSettings &settings);
    ~CPrinterDC() override;

    int GetDeviceCaps(int index) const override;

    // --- A document. After a FALSE, GetError tells why; it is empty when the user has cancelled.
    void SetAbortProc(std::function<BOOL()> mayGoOn) { m_mayGoOn = std::move(mayGoOn); } // asked for each page
    // "PDF file" asks for a name, unless its port is one; it proposes the file name, or else the title.
    BOOL StartDoc(const CString &title, const CString &fileName = {});
    BOOL StartPage();
    BOOL EndPage();
    BOOL EndDoc(); // without pages, nothing is printed
    void AbortDoc();
    const CString &GetError() const { return m_error; }

    // The same into a given file, which has its first page at once.
    BOOL BeginPdf(const CString &path, const CString &title = {}) { return OpenDocument(path, title) && StartPage(); }
    BOOL NewPdfPage() { return StartPage(); }
    BOOL EndPdf() { return EndDoc(); }

    bool m_isMonochrome = false; // told to the queue
    // Why that file may not be replaced; empty when it may.
    std::function<CString(const CString &path)> m_refuseFile = [](auto &&) { return CString(); };

private:
    struct CPdfFile;

    BOOL OpenDocument(const CString &path, const CString &title); // without a path: for the queue
    BOOL CheckFile();
    BOOL MayGoOn() { return m_pdf && (!m_mayGoOn || m_mayGoOn()) && CheckFile(); }

    CSize m_paper;
    CRect m_unprintable;
    CPrinterName m_printer = CPrinterName::OfPdfFile();
    CDeviceSettings m_settings;
    std::function<BOOL()> m_mayGoOn;
    std::unique_ptr<CPdfFile> m_pdf;
    CString m_error;
};
