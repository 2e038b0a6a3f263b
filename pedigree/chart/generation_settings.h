#pragma once

#include "forms/storage/form_values.h"
#include "persist/display_style.h"

#include <array>

// The settings of a pedigree chart, in three layers. Each is a list text that holds the one below as an item; a reader
// that answers FALSE leaves what it could read. Generation 0 are the parents.
//
//   table    "d" | count | width and details style of each generation | beyond width
//   display  "b" | table | titles? | their background | by sex? | male, female, uniform colour | colour of titles
//   box      "c" | display | grid letter | sideways columns | line thickness | spacing | line colour

// What can be drawn. A stored text may have any count up to kMostStoredGenerations.
inline constexpr int kLeastGenerations = 3, kMostGenerations = 8, kMostStoredGenerations = 32;

class CGenerationSettingsTable {
public:
    static constexpr int kDefaultCount = 4;
    static constexpr int kDefaultDetailFlags = 2; // the variety

    CGenerationSettingsTable();
    void SetDefaultStyles(int detailFlags); // of the generations that are shown
    void SetDefaultWidths();

    CString ToText() const;
    BOOL FromText(const CString &text);
    friend bool operator==(const CGenerationSettingsTable &, const CGenerationSettingsTable &) = default;

    int m_count = kDefaultCount;
    std::array<CDisplayStyle, kMostStoredGenerations> m_styles;
    std::array<CDecimal, kMostStoredGenerations> m_widths; // per cent; the last column takes what is left
    CDecimal m_beyondWidth = Percent(0);                   // only kept
};

class CGenerationDisplaySettings : public CGenerationSettingsTable {
public:
    CString ToText() const;
    BOOL FromText(const CString &text);
    friend bool operator==(const CGenerationDisplaySettings &, const CGenerationDisplaySettings &) = default;

    COLORREF GetCellColour(bool isMale) const {
        return !m_genderCoded ? m_uniformColour : isMale ? m_maleColour : m_femaleColour;
    }

    CSwitch m_genderCoded;
    COLORREF m_maleColour = RGB(0x7D, 0x9E, 0xC0), m_femaleColour = RGB(0xFF, 0xC0, 0xCB);
    COLORREF m_uniformColour = kAutomaticColour;
    CSwitch m_displayTitles{TRUE};
    COLORREF m_titleBackground = kAutomaticColour, m_titleTextColour = kAutomaticColour;
};

enum EGridStyle : int { kBoxesGrid, kTableGrid, kVariableTableGrid, kBracketedGrid };

class CAncestorsBoxSettings : public CGenerationDisplaySettings {
public:
    CAncestorsBoxSettings() { SetDefaultWidths(); }
    // That many generations with their default widths and details.
    void SetGenerations(int count, int detailFlags);

    CString ToText() const;
    BOOL FromText(const CString &text);
    friend bool operator==(const CAncestorsBoxSettings &, const CAncestorsBoxSettings &) = default;

    int m_gridStyle = kTableGrid;
    int m_sidewaysColumns = 0;
    CDecimal m_lineThickness = Inches(0.005);
    COLORREF m_lineColour = kAutomaticColour;
    CDecimal m_lineSpacing = Inches(0.0025); // between the edge of a cell and its text
};
