#pragma once

#include "core/containers/string_maps.h"
#include "persist/config_item.h"
#include "persist/decimal.h"
#include "platform/data/system/printers.h"

// A length at each edge of a sheet, in inches.
struct CPaperEdges {
    CDecimal top, left, bottom, right;

    static CPaperEdges All(double inches);
    static CPaperEdges FromDots(const RECT &dots, CSize dotsPerInch);
    CRect ToDots(CSize dotsPerInch) const;
    friend bool operator==(const CPaperEdges &, const CPaperEdges &) = default;
};

// Where and how a form is printed. Without device settings it means the default printer, and then names none.
//
//   "b" | driver | printer | port | device settings | margins: top, left, bottom, right | landscape | label paper
//     | calibrated | gaps, as the margins | colour printing | orientation changeable, which "a" lacks
class CPrinterPaperConfig : public CConfigItem {
public:
    static constexpr int kItemId = 53;
    static constexpr LPARAM kMarginsOnly = 1; // the option of an editor
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    CPrinterPaperConfig() { m_itemId = kItemId; }
    CPrinterPaperConfig *Clone() const override;
    BOOL IsEqual(const CPersistentObject &other) const override;
    void SetDefaults() { *this = CPrinterPaperConfig(); }
    void Reset() override { SetDefaults(); }
    void CopyFrom(const CPrinterPaperConfig &source); // all but the item id
    void ResetToDefaultPrinter();                     // orientation and label paper stay

    CString GetText() const override;
    BOOL SetText(const CString &text) override;
    BOOL LoadByName(const CNamedStringMap &configs, const CString &name);
    CString GetDescription() const override;
    CString GetPropertiesHint(const CString &kindName, LPARAM option) const override;
    CString GetPropertiesTitle(const CString &kindName, LPARAM option) const override;

    CPrinterName m_printer;
    CDeviceSettings m_deviceSettings;
    BOOL m_landscape = FALSE;
    CString m_labelPaperName; // empty: plain paper
    BOOL m_colourPrinting = TRUE;
    CPaperEdges m_margins = CPaperEdges::All(0.5); // from the edge of the sheet
    BOOL m_calibrated = FALSE;
    CPaperEdges m_gaps; // what the printer can't reach, as the user has measured it
    BOOL m_orientationChangeable = TRUE;
};
