/*
 * Keeps what the print server has told about queues and papers, and answers from that. The first
 * question fills g_known through KnownPrinters; later ones use it until RefreshPrinters asks again
 * or SetPrintServer empties it. ListPrinters puts the PDF printer behind the queues, so a filled
 * list is never empty. The references and pointers handed out lead into g_known and must not be
 * kept across either of those two calls.
 */
#include "platform/data/system/printers.h"

#include "platform/data/system/system.h"

#include <algorithm>
#include <map>
#include <utility>

namespace {

struct CKnownPrinters {
    std::vector<CPrinterName> all; // empty: nobody has asked yet
    CString defaultName;
    bool areAll = false;
    std::map<CString, std::vector<CPaper>> papers; // of those that were asked about
    friend bool operator==(const CKnownPrinters &, const CKnownPrinters &) = default;
};

CPrintServer g_noQueues;
// Not owned: a server that is set must live until another takes its place.
CPrintServer *g_server = &g_noQueues;
CKnownPrinters g_known;

CKnownPrinters ListPrinters(CPrintServer::CQueues queues) {
    std::ranges::sort(queues.names, [](const CString &a, const CString &b) { return a.CompareNoCase(b) < 0; });
    CKnownPrinters known;
    for (const CString &name : queues.names)
        known.all.push_back(CPrinterName::OfQueue(name));
    known.all.push_back(CPrinterName::OfPdfFile());
    // A default that is not among the queues is replaced by the first printer, which is the PDF
    // one when there are no queues. So defaultName is always in the list, and GetDefaultPrinter
    // can use what FindPrinter returns without a check.
    const bool hasDefault = std::ranges::count(queues.names, queues.defaultName) > 0;
    known.defaultName = hasDefault ? queues.defaultName : known.all.front().name;
    known.areAll = queues.areAll;
    return known;
}

CKnownPrinters &KnownPrinters() {
    // A server that doesn't answer this first time counts as one without queues, with areAll
    // false.
    if (g_known.all.empty())
        g_known = ListPrinters(g_server->ListQueues().value_or(CPrintServer::CQueues{.areAll = false}));
    return g_known;
}

std::vector<CPaper> ListStandardPapers() {
    std::vector<CPaper> papers = {{kPaperA4}, {kPaperLetter}, {kPaperA3}, {kPaperA5}, {kPaperLegal}};
    // The first paper serves as the default, so Letter changes places with A4 where the region
    // prefers it.
    if (CString size; System().regionalSetting("iPaperSize", size) && size == "1")
        std::swap(papers[0], papers[1]);
    return papers;
}

} // namespace

CString CPrintServer::Submit(const CJob &) { return "there is no print server"; }

CPrintServer &PrintServer() { return *g_server; }

CPrintServer *SetPrintServer(CPrintServer *server) {
    g_known = {};
    return std::exchange(g_server, server ? server : &g_noQueues);
}

const std::vector<CPrinterName> &EnumPrinters() { return KnownPrinters().all; }

const CPrinterName *FindPrinter(const CString &name) {
    const auto found = std::ranges::find(EnumPrinters(), name, &CPrinterName::name);
    return found != EnumPrinters().end() ? &*found : nullptr;
}

bool ArePrintersKnown() { return KnownPrinters().areAll; }

CPrinterName GetDefaultPrinter() { return *FindPrinter(KnownPrinters().defaultName); }

bool RefreshPrinters() {
    if (g_known.all.empty())
        return false;
    // A server that is silent for the moment keeps its queues: nothing is to go to a file in their place.
    const std::optional<CPrintServer::CQueues> queues = g_server->ListQueues();
    if (!queues)
        return false;
    const CKnownPrinters before = std::exchange(g_known, ListPrinters(*queues));
    // The new list starts without papers. Those asked about before are fetched again, or the
    // comparison below would report a change each time.
    for (const auto &[name, papers] : before.papers)
        EnumPapers(name);
    return g_known != before;
}

BOOL GetDefaultPrinterProfile(CPrinterName &printer) {
    const CPrinterName *found = FindPrinter(System().defaultPrinter());
    if (found)
        printer = *found;
    return found != nullptr;
}

CString FormatPrinterDescription(const CString &name, const CString &port) {
    if (!name.IsEmpty() && !port.IsEmpty())
        return name + " on " + port;
    // Comes back here with the default printer's own name and port, for example "Laser on CUPS
    // (default)".
    if (CPrinterName printer; GetDefaultPrinterProfile(printer))
        return FormatPrinterDescription(printer.name, printer.port) + " (default)";
    return "'printer not set'";
}

const std::vector<CPaper> &EnumPapers(const CString &printerName) {
    // Makes an entry for an unknown name too, which then gets the standard papers. An empty entry
    // means not asked yet; it is filled before it is returned, so the server is asked once for
    // each printer. Further entries in the map leave this reference valid.
    std::vector<CPaper> &papers = KnownPrinters().papers[printerName];
    if (const CPrinterName *printer = FindPrinter(printerName); papers.empty() && printer && !printer->IsPdfFile())
        papers = g_server->ListPapers(printerName);
    if (papers.empty())
        papers = ListStandardPapers();
    return papers;
}

CPaper FindPaper(const CString &printerName, CSize size) {
    const std::vector<CPaper> &papers = EnumPapers(printerName);
    const auto found = std::ranges::find(papers, size, &CPaper::size);
    // The size asked for is kept even when the printer lacks it; only the strips are borrowed.
    return {size, (found != papers.end() ? *found : papers.front()).unprintable};
}

CDeviceSettings GetPrinterDevMode(const CString &printerName) {
    return FindPrinter(printerName) ? CDeviceSettings(EnumPapers(printerName).front().size, false) : CDeviceSettings();
}
