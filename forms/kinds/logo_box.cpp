/*
 * Keeps the choice of a logo as list text and turns it into text areas. One template,
 * ExchangeItems, serves both writing and reading, so the order of the items is the same in both
 * directions. CLogoBox joins the logo's text with the settings of its base class and leaves
 * measuring to MeasureAreas.
 */
#include "forms/kinds/logo_box.h"

#include "core/program/preferences.h"
#include "db/text/global_codes.h"
#include "db/text/template_functions.h"
#include "forms/storage/stored_items.h"
#include "ui/framework/drawing/item_face.h"

const CRuntimeClass CLogoBox::kClass{"CLogoBox", &CContentBox::kClass};

namespace {

constexpr char kLogoStyle[] = "Logo";
// The position of a letter is its mode: "d" is 0, "o" 1 and "t" 2, in the order of EMode.
constexpr std::string_view kModeLetters = "dot";

CString GetModeLetter(int mode) {
    return mode >= 0 && mode < int(kModeLetters.size()) ? CString(kModeLetters[mode]) : CString();
}

// Only a single character is looked up, since find would also accept "do" at position 0. On
// failure the mode is left alone.
BOOL ParseModeLetter(std::string_view text, int &mode) {
    const std::size_t found = text.size() == 1 ? kModeLetters.find(text == "a" ? "d" : text) : text.npos;
    if (found != text.npos)
        mode = int(found);
    return found != text.npos;
}

template <class Items, class Logo> void ExchangeItems(Items &items, Logo &logo) {
    // Holds the place of the "-" in the list; without it the later items would move up.
    items.Unused();
    items.Code(logo.m_mode, {GetModeLetter, ParseModeLetter});
    items.Text(logo.m_picturePath);
    items.Object(logo.m_customText);
}

CTextAreas BuildDefaultLogo() {
    CTextAreas areas;
    // With both a picture and a text, each gets its own corner; with one of them, it stands in the
    // centre.
    if (g_bDefaultLogoIsPath && g_bDefaultLogoIsText) {
        areas.SetArea(kTopRight, kLogoStyle, "{p" + MakeFieldCode("$LogoPath") + "}");
        areas.SetArea(kBottomLeft, kLogoStyle, MakeFieldCode("$LogoText"));
    } else if (g_bDefaultLogoIsPath || g_bDefaultLogoIsText) {
        areas.SetArea(kCentre, kLogoStyle, MakeFieldCode("$Logo"));
    } else {
        areas.SetArea(kCentre, kLogoStyle,
                      "*** Logo not set - select Preferences from the Configure menu to set it ***");
    }
    return areas;
}

} // namespace

CLogoSettings::CLogoSettings() { m_customText.SetArea(kCentre, kLogoStyle, "Sample custom logo"); }

CString CLogoSettings::ToText() const {
    CItemWriter items('a');
    ExchangeItems(items, *this);
    return items.GetText();
}

BOOL CLogoSettings::FromText(const CString &text) {
    Reset();
    // Five items, counting the version letter.
    CItemReader items(text, {{'a', 5}});
    ExchangeItems(items, *this);
    return items.IsGood();
}

CTextAreas CLogoSettings::BuildAreas() const {
    if (m_mode == kDefaultLogo)
        return BuildDefaultLogo();
    if (m_mode == kCustomLogo)
        return m_customText;
    // Any mode but the other two ends here, as a picture path.
    CString path = m_picturePath;
    ProtectValue(path);
    CTextAreas areas;
    areas[kCentre].text = "{p" + path + "}";
    return areas;
}

BOOL CLogoBox::IsEqual(const CPersistentObject &other) const {
    const auto *box = AsEqualKind<CLogoBox>(other);
    return box && m_logo.IsEqual(box->m_logo);
}

void CLogoBox::SetDefaults() {
    CContentBox::SetDefaults();
    ResetContent();
}

void CLogoBox::ResetContent() {
    m_logo.Reset();
    m_settings.SetName("Logo");
}

CString CLogoBox::ToText() const { return JoinWithSettings(m_logo.ToText()); }

BOOL CLogoBox::FromText(const CString &text) {
    CString own;
    // A text that cannot be split leaves m_logo untouched.
    return SplitFromSettings(text, own) && m_logo.FromText(own);
}

CSize CLogoBox::MeasureContent(CRegister *reg, const CForm &, CDC *dc, const CContentRoom &room) {
    return MeasureAreas(reg, dc, room, 0, TRUE);
}
