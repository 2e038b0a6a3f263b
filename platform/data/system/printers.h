#pragma once

#include "platform/data/system/device_settings.h"

#include <optional>

// The printers of this machine: the queues of its print server, and one of our own that always exists and leaves a PDF
// file. What the server has told is kept until RefreshPrinters.

struct CPrinterName {
    CString name, driver, port;

    static CPrinterName OfQueue(const CString &name) { return {name, "CUPS", "CUPS"}; }
    static CPrinterName OfPdfFile() { return {"PDF file", "PDF", "disk"}; }
    bool IsPdfFile() const { return name == OfPdfFile().name; }
    friend bool operator==(const CPrinterName &, const CPrinterName &) = default;
};

struct CPaper {
    CSize size;             // upright, in tenths of a millimetre
    CRect unprintable = {}; // the strip at each edge, in hundredths
    friend bool operator==(const CPaper &, const CPaper &) = default;
};
inline constexpr CSize kPaperA3{2970, 4200}, kPaperA4{2100, 2970}, kPaperA5{1480, 2100}, kPaperLegal{2159, 3556},
    kPaperLetter{2159, 2794};

const std::vector<CPrinterName> &EnumPrinters(); // never empty
const CPrinterName *FindPrinter(const CString &name);
bool ArePrintersKnown(); // or one that is missing may only be out of reach
CPrinterName GetDefaultPrinter();
bool RefreshPrinters(); // true when a printer, the default or a paper has changed

// The one that System() names; FALSE without one.
BOOL GetDefaultPrinterProfile(CPrinterName &printer);
// "Laser on CUPS". Without a name or a port, the default printer is meant.
CString FormatPrinterDescription(const CString &name, const CString &port);

const std::vector<CPaper> &EnumPapers(const CString &printerName); // never empty; its default comes first
CPaper FindPaper(const CString &printerName, CSize size);          // a size that it lacks has the strips of its default
CDeviceSettings GetPrinterDevMode(const CString &printerName);     // none for an unknown printer

// Who has the queues. This base has none; the window layer sets the machine's, a test its own.
class CPrintServer {
public:
    virtual ~CPrintServer() = default;

    struct CQueues {
        std::vector<CString> names = {};
        CString defaultName = {};
        bool areAll = true; // false: no server is running
    };
    virtual std::optional<CQueues> ListQueues() { return CQueues(); } // nothing: it is there, but does not answer
    virtual std::vector<CPaper> ListPapers(const CString & /*queue*/) { return {}; } // the default first

    struct CJob {
        CString queue, path, title;
        CDeviceSettings settings;
        bool isMonochrome;
    };
    virtual CString Submit(const CJob &job); // why it was not accepted; empty when it was
};
CPrintServer &PrintServer();
CPrintServer *SetPrintServer(CPrintServer *server); // null: the base; returns the one before
