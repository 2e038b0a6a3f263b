/*
 * Sets up printers for given configurations, works out the geometry of their paper, and shares the
 * finished devices through a cache. AcquirePrinterDevice looks for an equal configuration first
 * and runs Setup only when there is none; Setup opens the context and MeasurePaper derives the
 * rectangles from it. A handle counts as one use, and giving it back only lowers the count: a
 * device ends when a purge finds it without users. The functions at the end deal with printers
 * that are missing, unnamed or calibrated by the user, and MeasurePaper relies on them to choose
 * the gaps.
 */
#include "formview/printing/printer_device.h"

#include "core/files/replacing.h"
#include "core/program/messages.h"
#include "forms/box/box.h"
#include "persist/profile.h"
#include "platform/window/printing/cups_server.h"
#include "platform/window/printing/printer_dc.h"

#include <algorithm>

namespace {

// Never freed: a context must not end after the toolkit has.
std::vector<CCachedPrinter> &Cache() {
    static auto &cache = *new std::vector<CCachedPrinter>;
    return cache;
}

// The second rectangle is not an area: its four fields are the widths added at each side.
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

constexpr const char *kCalibrations = "Calibrations of Default Printer";

// The text serves as the key in the profile, so another order or format of the gaps would lose
// what is stored. Configurations with equal gaps share one entry.
CString GetCalibrationName(const CPaperEdges &gaps) {
    return gaps.top.FormatText() + " " + gaps.left.FormatText() + " " + gaps.bottom.FormatText() + " " +
           gaps.right.FormatText();
}

} // namespace

CPrinterDevice::CPrinterDevice() = default;
CPrinterDevice::~CPrinterDevice() = default;

CString CPrinterDevice::Setup(const CPrinterPaperConfig &config, UINT flags) {
    // The old context goes before anything can fail. After a failed Setup there is none, and the
    // document methods, which use it unchecked, must not be called.
    m_dc.reset();
    m_printer = config.m_printer;
    // A configuration without a name means the default printer, whose name and details are filled
    // in here; the rest of the class sees only the resolved one.
    if (m_printer.name.IsEmpty() && !GetDefaultPrinterProfile(m_printer))
        return "system default printer not set";
    CDeviceSettings settings = config.m_deviceSettings;
    // Stored settings win; the printer's own are fetched only when there are none. If these are
    // empty too, the printer counts as unknown.
    if (settings.IsEmpty())
        settings = GetPrinterDevMode(m_printer.name);
    const CString unknown = "there is no printer '" + m_printer.name + "'";
    if (settings.IsEmpty())
        return "unable to create default printer data settings: " + unknown;
    if (!settings.IsUnderstood())
        return "can't access printer data settings";
    if (!FindPrinter(m_printer.name))
        return unknown;

    // The configuration decides on the orientation, whatever the settings say, and must do so
    // before the context is made from them.
    settings.SetLandscape(config.m_landscape);
    GetPaperNames(m_printer, settings, m_paperSourceName, m_paperDescription);
    m_paperDescription += config.m_landscape ? ", landscape" : ", portrait";
    m_deviceFlags = config.m_colourPrinting ? 0 : UINT(kColourOff);
    m_dc = std::make_unique<CPrinterDC>(m_printer, settings);
    m_dc->m_isMonochrome = !config.m_colourPrinting;
    m_dc->m_refuseFile = &RefuseDatabase;
    MeasurePaper(config, flags);
    return {};
}

// Puts (0, 0) at the corner of the reachable area, so the page itself starts at negative
// coordinates. With an offset of 100 dots, a reach of 4800 and a physical width of 5000, the page
// runs from -100 to 4900, which leaves a gap of 100 on the right as well.
void CPrinterDevice::MeasurePaper(const CPrinterPaperConfig &config, UINT flags) {
    const auto ask = [this](int x, int y) { return CSize(m_dc->GetDeviceCaps(x), m_dc->GetDeviceCaps(y)); };
    m_resolution = ask(LOGPIXELSX, LOGPIXELSY);
    // Depths above 24 bits are cut to 24, so 32 bits in one plane count as 24.
    m_colourDepth = std::min(m_dc->GetDeviceCaps(BITSPIXEL) * m_dc->GetDeviceCaps(PLANES), 24);

    const CRect reach({}, ask(HORZRES, VERTRES));
    const CSize offset = ask(PHYSICALOFFSETX, PHYSICALOFFSETY);
    const CRect page(CPoint(-offset.cx, -offset.cy), ask(PHYSICALWIDTH, PHYSICALHEIGHT));
    m_physicalPageRect = page;
    m_measuredGaps = CPaperEdges::FromDots(
        CRect(offset.cx, offset.cy, page.right - reach.right, page.bottom - reach.bottom), m_resolution);
    // Calibrated gaps hold for the printer they were measured on. When the default printer has
    // changed since, the names differ and the measured gaps are used.
    m_gaps = FindCalibratedPrinter(config) == m_printer.name ? config.m_gaps : m_measuredGaps;
    // The sheet is the reach plus the gaps in effect: a calibrated left gap of 120 dots makes it
    // start at -120, even if the printer reports 100.
    SetRectangles(Inflated(reach, m_gaps.ToDots(m_resolution)),
                  flags & kNoMargins ? CRect() : config.m_margins.ToDots(m_resolution));
}

void CPrinterDevice::SetRectangles(const CRect &sheet, const CRect &margins) {
    m_sheetRect = sheet;
    m_usableRect = Deflated(sheet, margins);
    // Plain paper is a grid of one, whose cell leaves out the margins while its sheet does not.
    m_rows = m_columns = 1;
    m_cells = {{m_usableRect, m_sheetRect}};
}

// Takes off again the gaps that MeasurePaper added, which gives back the reach.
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
    // Setup would force this orientation anyway. Doing it before the search lets configurations
    // that differ only in the orientation inside their settings share a device.
    config.m_deviceSettings.SetLandscape(config.m_landscape);
    if (error)
        error->Empty();

    std::vector<CCachedPrinter> &cache = Cache();
    const auto found = std::ranges::find_if(
        cache, [&](const CCachedPrinter &entry) { return entry.flags == flags && entry.config.IsEqual(config); });
    if (found != cache.end()) {
        // Brings the device to the front by trading places with the former first one; the order of
        // the others says nothing about their last use.
        std::iter_swap(found, cache.begin());
    } else {
        auto device = std::make_unique<CPrinterDevice>();
        // A device that can't be set up never enters the cache, so the next request tries again.
        if (const CString problem = device->Setup(config, flags); !problem.IsEmpty()) {
            if (error)
                *error = problem;
            return nullptr;
        }
        // The count starts at 0 because the line that follows both branches adds the use. Entries
        // may move within the vector, but each device stays where it is on the heap, so handles
        // already given out remain valid.
        cache.insert(cache.begin(), {config, flags, std::move(device), 0});
    }
    ++cache.front().uses;
    return CSharedPrinter(cache.front().device.get());
}

// The device stays in the cache even at 0 uses, ready for the next request. A pointer that isn't
// in the cache changes nothing.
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
    // Devices in use survive the purge with the setup they have; only their holders can let them
    // go.
    if (hasChanged)
        PurgePrinterDevices();
    return hasChanged;
}

std::span<const CCachedPrinter> GetCachedPrinters() { return Cache(); }

void ReplaceMissingPrinter(CPrinterPaperConfig &config) {
    CPrinterName standIn;
    // Nothing changes when the configuration means the default printer anyway, when its printer
    // exists, or when there is no default to take its place.
    if (config.m_printer.name.IsEmpty() || FindPrinter(config.m_printer.name) || !GetDefaultPrinterProfile(standIn))
        return;
    const CSize paper = config.m_deviceSettings.GetPaperSize();
    const bool hasPaper = std::ranges::any_of(EnumPapers(standIn.name), [paper](const CPaper &known) {
        // Both sides must fit: a width that is off by 5 passes, one that is off by 59 fails even
        // if the height is equal.
        return std::max(std::abs(known.size.cx - paper.cx), std::abs(known.size.cy - paper.cy)) <= 10; // a millimetre
    });
    config.m_printer = hasPaper ? standIn : CPrinterName();
    config.m_deviceSettings = hasPaper ? CDeviceSettings(paper, config.m_landscape) : CDeviceSettings();
    config.m_calibrated = FALSE;
}

CPrinterName ResolvePrinter(const CPrinterPaperConfig &config) {
    CPrinterName printer = config.m_printer;
    if (printer.name.IsEmpty())
        GetDefaultPrinterProfile(printer);
    return printer;
}

CString FindCalibratedPrinter(const CPrinterPaperConfig &config) {
    const CPrinterName printer = ResolvePrinter(config);
    if (!config.m_calibrated || printer.IsPdfFile())
        return {};
    // A named printer answers for itself. Without a name the profile is asked, and if it has no
    // entry for these gaps, the present default printer is taken to be the calibrated one.
    return config.m_printer.name.IsEmpty()
               ? GetProfileString(kCalibrations, GetCalibrationName(config.m_gaps), printer.name)
               : printer.name;
}

// Call it once the gaps hold their new values, since they form the key. A configuration that names
// its printer needs no entry.
void RememberCalibration(const CPrinterPaperConfig &config) {
    if (config.m_printer.name.IsEmpty())
        WriteProfileString(kCalibrations, GetCalibrationName(config.m_gaps), ResolvePrinter(config).name);
}

BOOL CheckPrinterConfig(CString &configText) {
    CPrinterName defaultPrinter;
    CPrinterPaperConfig config;
    // The order counts: SetText fills the configuration that the later tests use. The acquired
    // device is given back at once but stays cached. The text also stays when there is no default
    // to switch to, when it can't be read, or when the printer is not found while ArePrintersKnown
    // says no.
    if (!GetDefaultPrinterProfile(defaultPrinter) || !config.SetText(configText) || AcquirePrinterDevice(config) ||
        (!ArePrintersKnown() && !FindPrinter(config.m_printer.name)))
        return TRUE;
    config.ResetToDefaultPrinter();
    configText = config.GetText();
    return FALSE;
}
