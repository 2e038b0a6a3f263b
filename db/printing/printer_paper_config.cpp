/*
 * Turns the settings for printing a form into a single text and back, and converts edge lengths
 * between inches and dots. GetText fills a list of fixed places and encodes it; SetText resets the
 * object, decodes the list, checks its size and then parses the items. Both rely on the same place
 * numbers and the same order of edges, so a change to either alters what stored texts mean.
 * LoadByName reaches SetText through a map of named texts.
 */
#include "db/printing/printer_paper_config.h"

#include "core/texts/numbers.h"
#include "persist/list_text.h"

#include <memory>

namespace {

// Places in the stored list. Margins and gaps take four places each, hence the + 4: margins stand
// at 5 to 8, landscape at 9, gaps at 12 to 15, and kItems is 18.
enum EItem {
    kVersion,
    kDriver,
    kPrinter,
    kPort,
    kDeviceSettings,
    kMargins,
    kLandscape = kMargins + 4,
    kLabelPaper,
    kCalibrated,
    kGaps,
    kColourPrinting = kGaps + 4,
    kOrientationChangeable,
    kItems
};

// This order is part of the stored text: with kMargins at 5, top is item 5, left 6, bottom 7 and
// right 8.
constexpr CDecimal CPaperEdges::*kEdges[] = {&CPaperEdges::top, &CPaperEdges::left, &CPaperEdges::bottom,
                                             &CPaperEdges::right};

void PutEdges(CStringArray &items, int at, const CPaperEdges &edges) {
    for (const auto edge : kEdges)
        items[at++] = (edges.*edge).FormatMeasurement();
}

// Edges in front of the one that fails have already been changed when this returns false.
bool ParseEdges(const CStringArray &items, int at, CPaperEdges &edges) {
    for (const auto edge : kEdges)
        if (!(edges.*edge).ParseMeasurement(items[at++]))
            return false;
    return true;
}

CString FlagText(BOOL flag) { return TriStateName(flag != FALSE); }

bool ParseFlag(const CString &text, BOOL &flag) {
    int state = 0;
    if (!ParseTriState(text, state))
        return false;
    // Whatever state other than 0 the parser accepts counts as set.
    flag = state != 0;
    return true;
}

} // namespace

CPaperEdges CPaperEdges::All(double inches) {
    const CDecimal length(inches, CDecimal::kMaxPlaces);
    return {length, length, length, length};
}

CPaperEdges CPaperEdges::FromDots(const RECT &dots, CSize dotsPerInch) {
    // Top and bottom are divided by the vertical resolution, left and right by the horizontal one:
    // 300 dots at 600 per inch are 0.5 inches.
    const auto inches = [](int count, int perInch) { return CDecimal(double(count) / perInch, CDecimal::kMaxPlaces); };
    return {inches(dots.top, dotsPerInch.cy), inches(dots.left, dotsPerInch.cx), inches(dots.bottom, dotsPerInch.cy),
            inches(dots.right, dotsPerInch.cx)};
}

CRect CPaperEdges::ToDots(CSize dotsPerInch) const {
    static constexpr double kBeyondAnyPaper = 1000; // inches; a stored text may state any length
    const auto dots = [](const CDecimal &inches, int perInch) {
        // The clamp comes before the conversion, because a double beyond the range of int has no
        // defined result there. Adding 0.5 rounds a positive length: 0.129 inches at 300 dots per
        // inch are 38.7, which becomes 39.
        return int(std::clamp(inches.GetDouble(), -kBeyondAnyPaper, kBeyondAnyPaper) * perInch + 0.5);
    };
    return {dots(left, dotsPerInch.cx), dots(top, dotsPerInch.cy), dots(right, dotsPerInch.cx),
            dots(bottom, dotsPerInch.cy)};
}

const CRuntimeClass CPrinterPaperConfig::kClass{"CPrinterPaperConfig", &CConfigItem::kClass,
                                                CRuntimeClass::kNeverStored, &CreateObjectOf<CPrinterPaperConfig>};

CPrinterPaperConfig *CPrinterPaperConfig::Clone() const {
    auto copy = std::make_unique<CPrinterPaperConfig>();
    copy->CopyFrom(*this);
    return copy.release();
}

void CPrinterPaperConfig::CopyFrom(const CPrinterPaperConfig &source) {
    // The assignment below copies the item id too, so the own one is kept aside and put back.
    const int itemId = m_itemId;
    *this = source;
    m_itemId = itemId;
}

void CPrinterPaperConfig::ResetToDefaultPrinter() {
    // Starts from the defaults and carries three members over; margins, gaps, calibration, colour
    // printing and the item id all return to their defaults.
    CPrinterPaperConfig standard;
    standard.m_landscape = m_landscape;
    standard.m_labelPaperName = m_labelPaperName;
    standard.m_orientationChangeable = m_orientationChangeable;
    *this = standard;
}

BOOL CPrinterPaperConfig::IsEqual(const CPersistentObject &object) const {
    const auto *other = DynamicDownCast<CPrinterPaperConfig>(&object);
    // Gaps matter only on a calibrated printer; testing one side is enough, since the next line
    // demands that both agree. The flags are compared through !, so that two different non-zero
    // BOOLs are equal.
    return other && m_itemId == other->m_itemId && m_printer == other->m_printer &&
           m_deviceSettings == other->m_deviceSettings && m_labelPaperName == other->m_labelPaperName &&
           m_margins == other->m_margins && (!m_calibrated || m_gaps == other->m_gaps) &&
           !m_calibrated == !other->m_calibrated && !m_landscape == !other->m_landscape &&
           !m_colourPrinting == !other->m_colourPrinting && !m_orientationChangeable == !other->m_orientationChangeable;
}

CString CPrinterPaperConfig::GetText() const {
    CStringArray items;
    items.SetSize(kItems);
    items[kVersion] = "b";
    items[kDriver] = m_printer.driver;
    items[kPrinter] = m_printer.name;
    items[kPort] = m_printer.port;
    items[kDeviceSettings] = m_deviceSettings.ToText();
    PutEdges(items, kMargins, m_margins);
    items[kLandscape] = FlagText(m_landscape);
    items[kLabelPaper] = m_labelPaperName;
    items[kCalibrated] = FlagText(m_calibrated);
    PutEdges(items, kGaps, m_gaps);
    items[kColourPrinting] = FlagText(m_colourPrinting);
    items[kOrientationChangeable] = FlagText(m_orientationChangeable);
    return EncodeStringList(items);
}

BOOL CPrinterPaperConfig::SetText(const CString &text) {
    // The object is reset before anything is checked, and filled while it is parsed. After FALSE
    // it holds defaults or a part of the text, not its former content.
    Reset();
    CStringArray items;
    if (!DecodeStringList(text, items) || items.IsEmpty())
        return FALSE;
    // A text of version "a" has 17 items. The one added here lands on the last place,
    // kOrientationChangeable, and makes 18.
    if (items[kVersion] == "a")
        items.Add(FlagText(TRUE));
    else if (items[kVersion] != "b")
        return FALSE;
    // From here on all places of EItem can be read without a further check of the size.
    if (items.GetSize() != kItems)
        return FALSE;

    m_printer = {items[kPrinter], items[kDriver], items[kPort]};
    if (m_printer.IsPdfFile()) // a port could name any file; whoever prints does that
        m_printer = CPrinterName::OfPdfFile();
    m_deviceSettings = CDeviceSettings::FromText(items[kDeviceSettings]);
    // Driver, printer and port must all be there with device settings and all be missing without
    // them; a mixture is refused.
    for (int name : {kDriver, kPrinter, kPort})
        if (items[name].IsEmpty() != m_deviceSettings.IsEmpty())
            return FALSE;
    m_labelPaperName = items[kLabelPaper];
    return ParseEdges(items, kMargins, m_margins) && ParseFlag(items[kLandscape], m_landscape) &&
           ParseFlag(items[kCalibrated], m_calibrated) && ParseEdges(items, kGaps, m_gaps) &&
           ParseFlag(items[kColourPrinting], m_colourPrinting) &&
           ParseFlag(items[kOrientationChangeable], m_orientationChangeable);
}

BOOL CPrinterPaperConfig::LoadByName(const CNamedStringMap &configs, const CString &name) {
    // An unknown name leaves the object as it was, whereas a text that can't be read leaves it
    // changed.
    const CString *text = configs.Find(name);
    return text && SetText(*text);
}

CString CPrinterPaperConfig::GetDescription() const {
    return FormatPrinterDescription(m_printer.name, m_printer.port) + (m_landscape ? ", landscape, " : ", portrait, ") +
           (m_labelPaperName.IsEmpty() ? CString("plain paper") : "label paper - " + m_labelPaperName);
}

CString CPrinterPaperConfig::GetPropertiesHint(const CString &kindName, LPARAM option) const {
    return option == kMarginsOnly ? CString("Click here to alter the print margins.")
                                  : CConfigItem::GetPropertiesHint(kindName, option);
}

CString CPrinterPaperConfig::GetPropertiesTitle(const CString &kindName, LPARAM option) const {
    return option == kMarginsOnly ? CString("Print Margins") : CConfigItem::GetPropertiesTitle(kindName, option);
}
