/*
 * Turns the settings of a pedigree chart into text and back, and supplies their defaults. Each
 * layer writes a lettered item list, and the two upper layers hold the layer beneath as their
 * first item, so ToText and FromText nest from the box down to the table. The exchange templates
 * serve reader and writer alike, which keeps both in one order. Each FromText first resets the
 * object, so items that an older text lacks keep their defaults, and the reader's state is asked
 * at the end.
 */
#include "pedigree/chart/generation_settings.h"

#include "forms/storage/stored_items.h"
#include "text/details/details_options.h"

namespace {

constexpr std::string_view kGridLetters = "bfvk";

// Row m_count - kLeastGenerations holds the widths for that count, from the parents on, and adds
// up to 100: four generations take 21, 22, 25 and 32. Shorter rows are padded with zeros.
constexpr int kDefaultWidths[][kMostGenerations] = {
    {20, 30, 50},
    {21, 22, 25, 32},
    {15, 15, 20, 25, 25},
    {13, 15, 17, 17, 18, 20},
    {12, 13, 14, 15, 15, 15, 16},
    {10, 11, 12, 13, 13, 13, 14, 14},
};

// Older versions have only the options: as a number, as one word, or as four.
void ReadStyle(CItemReader &items, CDisplayStyle &style) {
    if (items.Since('d'))
        return items.Object(style);
    CString words[4];
    // Before 'c' the style is a single word, so only the first is read and the others stay unused.
    for (CString &word : std::span(words, items.Since('c') ? 4 : 1))
        items.Text(word);
    items.Require(items.Since('c')   ? style.SetFromPairs(words[0], words[1], words[2], words[3])
                  : items.Since('b') ? style.SetFromPair(words[0])
                                     : style.SetFromInt(words[0]));
}

CString GridLetter(int style) { return CString(kGridLetters[style]); }

BOOL ParseGridLetter(std::string_view text, int &style) {
    // The length is tested first because find would place an empty text at 0 and "fv" at 1.
    const std::size_t place = text.size() == 1 ? kGridLetters.find(text) : kGridLetters.npos;
    if (place != kGridLetters.npos)
        style = int(place);
    return place != kGridLetters.npos;
}

template <class Items, class Settings> void ExchangeDisplayItems(Items &items, Settings &settings) {
    items.TriState(settings.m_displayTitles);
    items.Colour(settings.m_titleBackground);
    items.TriState(settings.m_genderCoded);
    items.Colour(settings.m_maleColour);
    items.Colour(settings.m_femaleColour);
    items.Colour(settings.m_uniformColour);
    if (items.Since('b'))
        items.Colour(settings.m_titleTextColour);
}

template <class Items, class Settings> void ExchangeGridItems(Items &items, Settings &settings) {
    items.Code(settings.m_gridStyle, {GridLetter, ParseGridLetter});
    if (items.Since('b'))
        items.Number(settings.m_sidewaysColumns);
    if (items.Since('c')) {
        items.Length(settings.m_lineThickness);
        items.Length(settings.m_lineSpacing);
        items.Colour(settings.m_lineColour);
    }
}

} // namespace

// The table.

CGenerationSettingsTable::CGenerationSettingsTable() {
    m_widths.fill(Percent(0));
    SetDefaultStyles(kDefaultDetailFlags);
}

void CGenerationSettingsTable::SetDefaultStyles(int detailFlags) {
    for (int i = 0; i < m_count; ++i)
        MakeGenerationDisplayStyle(detailFlags, i, m_styles[i]);
}

void CGenerationSettingsTable::SetDefaultWidths() {
    // Other stored counts share evenly, so ten generations get 10 each. With a count of 0 the loop
    // does not run and nothing is divided by it.
    const bool isUsual = m_count >= kLeastGenerations && m_count <= kMostGenerations;
    for (int i = 0; i < m_count; ++i)
        m_widths[i].SetDouble(isUsual ? kDefaultWidths[m_count - kLeastGenerations][i] : 100.0 / m_count);
}

CString CGenerationSettingsTable::ToText() const {
    CItemWriter items('d');
    items.Number(m_count);
    for (int i = 0; i < m_count; ++i) {
        items.Percentage(m_widths[i]);
        items.Object(m_styles[i]);
    }
    items.Percentage(m_beyondWidth);
    return items.GetText();
}

BOOL CGenerationSettingsTable::FromText(const CString &text) {
    *this = CGenerationSettingsTable();
    CItemReader items(text, {{'a', 3, true}, {'b', 3, true}, {'c', 3, true}, {'d', 3, true}});
    // The upper bound is the size of both arrays, and the loop stops at the first failure.
    items.Number(m_count, 0, kMostStoredGenerations);
    for (int i = 0; i < m_count && items.IsGood(); ++i) {
        items.Percentage(m_widths[i]);
        ReadStyle(items, m_styles[i]);
    }
    // Just the beyond width may remain here, so a count that does not match the number of items
    // makes the text fail.
    items.Require(items.CountLeft() == 1);
    items.Percentage(m_beyondWidth);
    return items.IsGood();
}

// Colours and titles.

CString CGenerationDisplaySettings::ToText() const {
    CItemWriter items('b');
    // The base is named because deduction would pick this class instead of the layer beneath.
    items.Object<CGenerationSettingsTable>(*this);
    ExchangeDisplayItems(items, *this);
    return items.GetText();
}

BOOL CGenerationDisplaySettings::FromText(const CString &text) {
    *this = CGenerationDisplaySettings();
    CItemReader items(text, {{'a', 8}, {'b', 9}});
    items.Object<CGenerationSettingsTable>(*this);
    ExchangeDisplayItems(items, *this);
    return items.IsGood();
}

// The grid.

void CAncestorsBoxSettings::SetGenerations(int count, int detailFlags) {
    // The count goes first, since both defaults fill just that many generations.
    m_count = count;
    SetDefaultWidths();
    SetDefaultStyles(detailFlags);
}

CString CAncestorsBoxSettings::ToText() const {
    CItemWriter items('c');
    items.Object<CGenerationDisplaySettings>(*this);
    ExchangeGridItems(items, *this);
    return items.GetText();
}

BOOL CAncestorsBoxSettings::FromText(const CString &text) {
    *this = CAncestorsBoxSettings();
    CItemReader items(text, {{'a', 3}, {'b', 4}, {'c', 7}});
    items.Object<CGenerationDisplaySettings>(*this);
    ExchangeGridItems(items, *this);
    return items.IsGood();
}
