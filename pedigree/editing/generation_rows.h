#pragma once

#include "pedigree/chart/generation_settings.h"
#include "ui/controls/choices/my_combo_box.h"
#include "ui/controls/looks/colour_button.h"
#include "ui/controls/looks/style_button.h"
#include "ui/controls/looks/text_sample_button.h"

#include <map>

class CRegister;

// The "Change" button of a generation. A page that has a text of the user's own for it takes the click.
class CAncestorsCustomTextEdit : public CStyleButton {
public:
    std::function<bool()> m_editCustomText; // false: there is none

protected:
    BOOL OnClicked() override { return (m_editCustomText && m_editCustomText()) || CStyleButton::OnClicked(); }
};

// Edits the settings of a chart, for a page that includes the blocks "chart-size", "generation-rows" and "chart-look".
// The page calls this DoDataExchange from its own; from then on the controller hears its controls by itself.
class CGenerationRowsController : private CWindowHook {
public:
    enum EOptions : UINT {
        kBeyondWidth = 1, // has an edit
        kNoWidths = 256,
        kAncestorColours = 4096,
        kTitles = 8192,
        kNoTransparency = 16384, // of backgrounds
    };
    struct COptions {
        UINT flags = kAncestorColours | kTitles;
        int minimum = kLeastGenerations, maximum = kMostGenerations;
    };
    CGenerationRowsController(CRegister &reg, const COptions &options);

    void DoDataExchange(CDataExchange *exchange, CAncestorsBoxSettings &settings);

    // --- What stands in the controls now
    BOOL ReadCount(int &count) const; // FALSE unless it is in range
    bool HasCount() const;
    int ReadGridStyle() const { return std::max(m_gridCombo.GetCurSel(), 0); }
    void ResetStyles(CAncestorsBoxSettings &settings, int detailFlags); // both only while it has a count
    void ResetWidths(CAncestorsBoxSettings &settings);

    struct CRow {
        CTextSampleButton description;
        CAncestorsCustomTextEdit button;
        int extraId = 0; // of a control of the page's own that is enabled with the row
        bool hasStyle = false;
    };
    std::array<CRow, kMostGenerations> m_rows;

protected:
    CRegister &m_register;

private:
    using CWidths = std::vector<CDecimal>;

    int CountRows() const { return std::min(m_options.maximum, kMostGenerations); }
    bool Has(UINT flag) const { return m_options.flags & flag; }
    void AttachRow(CDataExchange *exchange, int row);
    void ExchangeRows(CDataExchange *exchange, CGenerationSettingsTable &table);
    void ValidateWidths(CDataExchange *exchange, const CGenerationSettingsTable &table) const;
    void ExchangeAncestorColours(CDataExchange *exchange, CGenerationDisplaySettings &settings);
    void ExchangeTitles(CDataExchange *exchange, CGenerationDisplaySettings &settings);
    void ExchangeGrid(CDataExchange *exchange, CAncestorsBoxSettings &settings);

    LRESULT OnHookedMessage(UINT message, WPARAM wParam, LPARAM lParam) override;
    void EnableRows();
    void ChangeWidths(int count);
    void ShowWidths(const CWidths &widths);
    CWidths GetStandardWidths(int count) const;
    CWidths FindWidths(int count) const;
    void UpdateColourControls();

    const COptions m_options;
    CWnd *m_host = nullptr;
    int m_shownCount = 0;               // of rows that are enabled
    std::map<int, CWidths> m_ownWidths; // by the number of generations
    int m_lastOwnCount = 0;
    CColourButton m_uniformColour, m_maleColour, m_femaleColour, m_titleBackground, m_titleText, m_lineColour;
    CMyComboBox m_gridCombo;
};

// The same with the details of the dog itself, for a page that also includes the block "heading-details".
class CHeadingRowsController : public CGenerationRowsController {
public:
    CHeadingRowsController(CRegister &reg, int detailsKind);

    void DoDataExchange(CDataExchange *exchange, CAncestorsBoxSettings &settings, CDisplayStyle &heading);
    void ResetStyles(CAncestorsBoxSettings &settings, CDisplayStyle &heading, int detailFlags);

private:
    const int m_detailsKind;
    CTextSampleButton m_headingDescription;
    CStyleButton m_headingButton;
};
