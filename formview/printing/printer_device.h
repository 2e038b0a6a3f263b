#pragma once

#include "db/printing/printer_paper_config.h"

#include <functional>
#include <memory>
#include <span>

class CPrinterDC;

// A printer, made ready for one configuration. Rectangles are in its dots and count from the corner of what it can
// reach, so a sheet begins at or before (0, 0).
class CPrinterDevice {
public:
    enum EFlags : UINT { kNoMargins = 1 }; // of Setup

    CPrinterDevice();
    virtual ~CPrinterDevice();
    CString Setup(const CPrinterPaperConfig &config, UINT flags = 0); // what is wrong; empty when nothing is

    CPrinterDC &GetDC() const { return *m_dc; }
    CString GetDescription() const { return FormatPrinterDescription(m_printer.name, m_printer.port); }
    CRect GetPrintableRect() const; // the sheet less its gaps

    // --- One document. After a FALSE, GetError tells why; it is empty when the user has cancelled.
    virtual void SetAbortProc(std::function<BOOL()> mayGoOn);
    virtual BOOL StartDoc(const CString &name, const CString &fileName = {});
    virtual BOOL StartPage();
    virtual BOOL EndPage();
    virtual BOOL EndDoc();
    virtual void AbortDoc();
    virtual CString GetError() const;

    virtual bool IsImagePrinter() const { return false; }
    virtual void SetImageNameSuffix(const CString & /*suffix*/) {}

    CPrinterName m_printer;
    CString m_paperSourceName;
    CString m_paperDescription; // "A4, landscape"
    CSize m_resolution;
    int m_colourDepth = 24;
    UINT m_deviceFlags = 0; // what boxes are drawn with

    CRect m_physicalPageRect, m_sheetRect; // placed by the measured gaps, and by those in effect
    CPaperEdges m_measuredGaps, m_gaps;    // as the printer tells them; the user's when he has calibrated it
    CRect m_usableRect;                    // inside the margins
    struct CCell {
        CRect cell, sheet;
    };
    int m_rows = 1, m_columns = 1; // of labels
    std::vector<CCell> m_cells;    // in reading order

protected:
    void SetRectangles(const CRect &sheet, const CRect &margins);

    std::unique_ptr<CPrinterDC> m_dc;

private:
    void MeasurePaper(const CPrinterPaperConfig &config, UINT flags);
};

// --- Devices are shared: equal configurations with equal flags get the same one, as long as the program runs.

void ReleasePrinterDevice(CPrinterDevice *device);
struct CPrinterReleaser {
    void operator()(CPrinterDevice *device) const { ReleasePrinterDevice(device); }
};
using CSharedPrinter = std::unique_ptr<CPrinterDevice, CPrinterReleaser>;

// Null, with the reason, when the printer can't be set up.
CSharedPrinter AcquirePrinterDevice(const CPrinterPaperConfig &config, UINT flags = 0, CString *error = nullptr);
void ShowPrinterError(const CString &configName, const CString &error);
void PurgePrinterDevices(); // those that nobody holds
// Nobody tells when a printer comes or goes, so whoever is about to need one asks. True: what is shown is out of date.
bool RefreshPrinterDevices();

struct CCachedPrinter {
    CPrinterPaperConfig config;
    UINT flags;
    std::unique_ptr<CPrinterDevice> device;
    int uses;
};
std::span<const CCachedPrinter> GetCachedPrinters(); // the one acquired last comes first

// The default printer stands in for one that is not there: its queue is gone, or no print server is running.
void ReplaceMissingPrinter(CPrinterPaperConfig &config);
// The printer that the gaps of a configuration were measured for; empty when it isn't calibrated. One for the default
// printer names none, so the program remembers which that was.
CString FindCalibratedPrinter(const CPrinterPaperConfig &config);
void RememberCalibration(const CPrinterPaperConfig &config);
CPrinterName ResolvePrinter(const CPrinterPaperConfig &config); // the default one where it names none

// FALSE when the printer of a stored configuration can't be set up; the text then names the default printer.
BOOL CheckPrinterConfig(CString &configText);
