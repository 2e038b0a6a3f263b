/*
 * Translates colours between COLORREF values, names and text, and gives the user's custom colours
 * a stored form. One table serves both directions: a linear search by value finds a name, and a
 * search by normalised name finds a value. Table names may hold terms, so they go through
 * ExpandTerms before being returned as text or compared. The custom colours live in the shared
 * array g_customColours, which is reset, written out and read back here.
 */
#include "persist/colours.h"

#include "core/terms/terms.h"
#include "core/texts/numbers.h"
#include "core/texts/texts.h"
#include "persist/list_text.h"

// Order matters beyond the display: a search by value stops at the first match. RGB(0x80, 0x00,
// 0x80) stands here twice, so the text "Violet" parses to that colour, but the colour is then
// named "Dark magenta".
static constexpr CNamedColour kColours[] = {
    {RGB(0xFF, 0x00, 0xFF), "Magenta"},
    {RGB(0x80, 0x00, 0x80), "Dark magenta"},
    {RGB(0x00, 0xFF, 0xFF), "Cyan"},
    {RGB(0x00, 0x80, 0x80), "Dark cyan"},
    {RGB(0x8B, 0x00, 0x00), "Dark red"},
    {RGB(0xFF, 0x68, 0x20), "Orange"},
    {RGB(0x8B, 0x8B, 0x00), "Dark yellow"},
    {RGB(0x00, 0x93, 0x00), "Green"},
    {RGB(0x38, 0x8E, 0x8E), "Teal"},
    {RGB(0x00, 0x00, 0xFF), "Blue"},
    {RGB(0x7B, 0x7B, 0xC0), "Blue-~grey~"},
    {RGB(0x66, 0x66, 0x66), "~Grey~ - 40"},
    {RGB(0x00, 0x00, 0x00), "Black"},
    {RGB(0xA5, 0x2A, 0x00), "Brown"},
    {RGB(0x00, 0x40, 0x40), "Dark olive green"},
    {RGB(0x00, 0x55, 0x00), "Dark green"},
    {RGB(0x00, 0x00, 0x5E), "Dark teal"},
    {RGB(0x00, 0x00, 0x8B), "Dark blue"},
    {RGB(0x4B, 0x00, 0x82), "Indigo"},
    {RGB(0x28, 0x28, 0x28), "Dark ~grey~"},
    {RGB(0xFF, 0xC0, 0xCB), "Pink"},
    {RGB(0xFF, 0xD7, 0x00), "Gold"},
    {RGB(0xFF, 0xFF, 0x00), "Yellow"},
    {RGB(0x00, 0xFF, 0x00), "Bright green"},
    {RGB(0x40, 0xE0, 0xD0), "Turquoise"},
    {RGB(0xC0, 0xFF, 0xFF), "Skyblue"},
    {RGB(0x48, 0x00, 0x48), "Plum"},
    {RGB(0xC0, 0xC0, 0xC0), "Light ~grey~"},
    {RGB(0xFF, 0x00, 0x00), "Red"},
    {RGB(0xFF, 0xAD, 0x5B), "Light orange"},
    {RGB(0x32, 0xCD, 0x32), "Lime"},
    {RGB(0x3C, 0xB3, 0x71), "Sea green"},
    {RGB(0x7F, 0xFF, 0xD4), "Aqua"},
    {RGB(0x7D, 0x9E, 0xC0), "Light blue"},
    {RGB(0x80, 0x00, 0x80), "Violet"},
    {RGB(0x7F, 0x7F, 0x7F), "~Grey~ - 50"},
    {RGB(0xFF, 0xE4, 0xE1), "Rose"},
    {RGB(0xD2, 0xB4, 0x8C), "Tan"},
    {RGB(0xFF, 0xFF, 0xE0), "Light yellow"},
    {RGB(0x98, 0xFB, 0x98), "Pale green "},
    {RGB(0xAF, 0xEE, 0xEE), "Pale turquoise"},
    {RGB(0x68, 0x83, 0x8B), "Pale blue"},
    {RGB(0xE6, 0xE6, 0xFA), "Lavender"},
    {RGB(0xFF, 0xFF, 0xFF), "White"},
};

std::span<const CNamedColour> GetNamedColours() { return kColours; }

static const CNamedColour *FindColour(COLORREF colour) {
    for (const CNamedColour &named : kColours)
        if (named.colour == colour)
            return &named;
    return nullptr;
}

CString GetColourName(COLORREF colour) {
    if (const CNamedColour *named = FindColour(colour))
        return ExpandTerms(named->name);
    return g_bAmericanEnglish ? "Custom Color" : "Custom Colour";
}

// Unlike GetColourName, this gives a colour without a name as its value, so the text can be read
// back by ParseColourText.
CString GetColourText(COLORREF colour) {
    const CNamedColour *named = FindColour(colour);
    return named ? ExpandTerms(named->name) : ColourToText(colour);
}

// A name that ends in a blank loses it in texts that are read word by word. It may have been stored in the other
// spelling.
static CString ComparedName(std::string_view name) {
    CString expanded = ExpandTerms(name);
    TrimRightString(expanded);
    // Replace is case-sensitive, so lowering first lets one replacement cover "Gray" and "gray"
    // alike. It follows ExpandTerms so that spellings brought in by a term are unified too.
    expanded.MakeLower();
    expanded.Replace("gray", "grey");
    return expanded;
}

BOOL ParseColourText(const CString &text, COLORREF &colour) {
    if (text.IsEmpty())
        return FALSE;
    // Both sides of the comparison are normalised the same way, so "DARK GRAY" matches a table
    // name that expands to "Dark grey". Names are tried before ParseColour reads the text as a
    // value.
    const CString name = ComparedName(text.View());
    for (const CNamedColour &named : kColours)
        if (ComparedName(named.name) == name) {
            colour = named.colour;
            return TRUE;
        }
    return ParseColour(text.View(), colour);
}

void ResetCustomColours() { g_customColours.fill(RGB(255, 255, 255)); }

CString CustomColoursToText() {
    CStringArray items{"a"};
    for (COLORREF colour : g_customColours)
        items.Add(ColourToText(colour));
    return EncodeStringList(items);
}

BOOL CustomColoursFromText(const CString &text) {
    // Resetting before any check is what leaves the colours white when the text is refused.
    ResetCustomColours();
    CStringArray items;
    if (!DecodeStringList(text.View(), items) || items.GetSize() != int(g_customColours.size()) + 1 || items[0] != "a")
        return FALSE;
    // Parsing goes into a local array, so a bad item halfway through the list can't leave a
    // mixture of read and white colours in g_customColours.
    std::array<COLORREF, 16> colours;
    for (std::size_t i = 0; i < colours.size(); ++i)
        if (!ParseColour(items[int(i) + 1].View(), colours[i]))
            return FALSE;
    g_customColours = colours;
    return TRUE;
}

// Raises each part by a percentage of itself and caps it at 255. With 50 percent, 100 becomes 150,
// 25 becomes 37 because the division cuts, and 200 would be 300 and becomes 255. A part of 0 stays
// 0, so black doesn't get lighter.
COLORREF LightenColour(COLORREF colour, int percent) {
    const auto lighten = [percent](int part) {
        const int lighter = part + part * percent / 100;
        return lighter > 254 ? 255 : lighter;
    };
    return RGB(lighten(GetRValue(colour)), lighten(GetGValue(colour)), lighten(GetBValue(colour)));
}
