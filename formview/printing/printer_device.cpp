#include "formview/printing/printer_device.h"

#include "core/files/replacing.h"
#include "core/program/messages.h"
#include "forms/box/box.h"
#include "platform/window/printing/cups_server.h"
#include "platform/window/printing/printer_dc.h"

#include <algorithm>

namespace {

// Never freed: a context must not end after the toolkit has.
std::vector<CCachedPrinter> &Cache() {
    static auto &cache = *new std::vector<CCachedPrinter>;
    return cache;
}

CRect Inflated(CRect rect, const CRect &by) {
    rect.InflateRect(by.left, by.top, by.right, by.bottom);
    return rect;
}

CRect Deflated(CRect rect, const CRect &by) {
    rect.DeflateRect(by.left, by.top, by.right, by.bottom);
    return rect;
}

void GetPaperNames(const CPrinterName &printer, const CDeviceSettings &settings, CString &source, CString &size) {
    source = printer.IsPdfFile() ? "" : "Default";
    size = GetPaperSizeName(settings.GetPaperSize());
}

} // namespace

CPrinterDevice::CPrinterDevice() = default;
CPrinterDevice::~CPrinterDevice() = default;

CString CPrinterDevice::Setup(const CPrinterPaperConfig &config, UINT flags) {
    m_dc.reset();
    m_printer = config.m_printer;
    if (m_printer.name.IsEmpty() && !GetDefaultPrinterProfile(m_printer))
        return "system default printer not set";
    CDeviceSettings settings = config.m_deviceSettings;
    if (settings.IsEmpty())
        settings = GetPrinterDevMode(m_printer.name);
    const CString unknown = "there is no printer '" + m_printer.name + "'";
    if (settings.IsEmpty())
        return "unable to create default printer data settings: " + unknown;
    if (!settings.IsUnderstood())
        return "can't access printer data settings";
    if (!FindPrinter(m_printer.name))
        return unknown;

    settings.SetLandscape(config.m_landscape);
    GetPaperNames(m_printer, settings, m_paperSourceName, m_paperDescription);
    m_paperDescription += config.m_landscape ? ", landscape" : ", portrait";
    m_deviceFlags = config.m_colourPrinting ? 0 : UINT(kColourOff);
    m_dc = std::make_unique<CPrinterDC>(m_printer, settings);
    m_dc->m_isMonochrome = !config.m_colourPrinting;
    MeasurePaper(config, flags);
    return {};
}

void CPrinterDevice::MeasurePaper(const CPrinterPaperConfig &config, UINT flags) {
    const auto ask = [this](int x, int y) { return CSize(m_dc->GetDeviceCaps(x), m_dc->GetDeviceCaps(y)); };
    m_resolution = ask(LOGPIXELSX, LOGPIXELSY);
    m_colourDepth = std::min(m_dc->GetDeviceCaps(BITSPIXEL) * m_dc->GetDeviceCaps(PLANES), 24);
    m_dc->m_refuseFile = &RefuseDatabase;

    const CRect reach({}, ask(HORZRES, VERTRES));
    const CSize offset = ask(PHYSICALOFFSETX, PHYSICALOFFSETY);
    const CRect page(CPoint(-offset.cx, -offset.cy), ask(PHYSICALWIDTH, PHYSICALHEIGHT));
    m_physicalPageRect = page;
    m_measuredGaps = CPaperEdges::FromDots(
        CRect(offset.cx, offset.cy, page.right - reach.right, page.bottom - reach.bottom), m_resolution);
    m_gaps = config.m_calibrated ? config.m_gaps : m_measuredGaps;
    SetRectangles(Inflated(reach, m_gaps.ToDots(m_resolution)),
                  flags & kNoMargins ? CRect() : config.m_margins.ToDots(m_resolution));
}

void CPrinterDevice::SetRectangles(const CRect &sheet, const CRect &margins) {
    m_sheetRect = sheet;
    m_usableRect = Deflated(sheet, margins);
    m_rows = m_columns = 1;
    m_cells = {{m_usableRect, m_sheetRect}};
}

CRect CPrinterDevice::GetPrintableRect() const { return Deflated(m_sheetRect, m_gaps.ToDots(m_resolution)); }

void CPrinterDevice::SetAbortProc(std::function<BOOL()> mayGoOn) { m_dc->SetAbortProc(std::move(mayGoOn)); }
BOOL CPrinterDevice::StartDoc(const CString &name, const CString &fileName) { return m_dc->StartDoc(name, fileName); }
BOOL CPrinterDevice::StartPage() { return m_dc->StartPage(); }
BOOL CPrinterDevice::EndPage() { return m_dc->EndPage(); }
BOOL CPrinterDevice::EndDoc() { return m_dc->EndDoc(); }
void CPrinterDevice::AbortDoc() { m_dc->AbortDoc(); }
CString CPrinterDevice::GetError() const { return m_dc->GetError(); }

// --- The cache

CSharedPrinter AcquirePrinterDevice(const CPrinterPaperConfig &wanted, UINT flags, CString *error) {
    CPrinterPaperConfig config = wanted;
    config.m_deviceSettings.SetLandscape(config.m_landscape);
    if (error)
        error->Empty();

    std::vector<CCachedPrinter> &cache = Cache();
    const auto found = std::ranges::find_if(
        cache, [&](const CCachedPrinter &entry) { return entry.flags == flags && entry.config.IsEqual(config); });
    if (found != cache.end()) {
        std::iter_swap(found, cache.begin());
    } else {
        auto device = std::make_unique<CPrinterDevice>();
        if (const CString problem = device->Setup(config, flags); !problem.IsEmpty()) {
            if (error)
                *error = problem;
            return nullptr;
        }
        cache.insert(cache.begin(), {config, flags, std::move(device), 0});
    }
    ++cache.front().uses;
    return CSharedPrinter(cache.front().device.get());
}

void ReleasePrinterDevice(CPrinterDevice *device) {
    for (CCachedPrinter &entry : Cache())
        if (entry.device.get() == device)
            --entry.uses;
}

void ShowPrinterError(const CString &configName, const CString &error) {
    WarningBox(nullptr, 0, "Error ~initialising~ printer '%s' - %s", configName.GetString(), error.GetString());
}

void PurgePrinterDevices() {
    std::erase_if(Cache(), [](const CCachedPrinter &entry) { return entry.uses == 0; });
}

bool RefreshPrinterDevices() {
    const bool hasChanged = RefreshPrinters();
    if (hasChanged)
        PurgePrinterDevices();
    return hasChanged;
}

std::span<const CCachedPrinter> GetCachedPrinters() { return Cache(); }

BOOL CheckPrinterConfig(CString &configText) {
    CPrinterName defaultPrinter;
    CPrinterPaperConfig config;
    if (!GetDefaultPrinterProfile(defaultPrinter) || !config.SetText(configText) || AcquirePrinterDevice(config))
        return TRUE;
    config.ResetToDefaultPrinter();
    configText = config.GetText();
    return FALSE;
}
