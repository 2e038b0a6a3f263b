/*
 * Builds the text areas that show a record's name and details, and stores the options behind them.
 * BuildAreas asks the options, which take either the custom text or templates made from the
 * display style and the row of kLooks for the kind; the field prefix goes in last. Older lists can
 * still be read, though they hold the display style in other forms, while writing uses 'd' for the
 * options and 'b' for the box.
 */
#include "forms/details/details_box.h"

#include "forms/storage/stored_items.h"
#include "text/details/details_templates.h"
#include "ui/framework/drawing/item_face.h"

namespace {

// By kind, from the first that shows something.
constexpr struct CKindLook {
    // MakeDetailsTextAreas finds the row by kind minus kPedigreeDetails, so the rows must follow
    // the order of the kinds.
    int namePlace;
    const char *nameStyle, *detailsStyle;
    const char *before, *beforeWithPedigreeOf, *after; // around the name
    const char *beforeDetails;                         // of the same area
    bool hasColumns;                                   // in areas at the left and right
} kLooks[] = {
    {kTop, "Pedigree - Name", "Pedigree - Details", "{h+10%}", "{h+10%}", "{h-}", "{fPedigree - Details}\r\n", true},
    {kTop, "Pedigree - Name", "Pedigree - Details", "{h+40%}", "~Pedigree~ ~Of~\r\n{h+10%}", "{h-}",
     "{fPedigree - Details}\r\n", true},
    {kTopLeft, "Normal", "Normal", "{s+}{h+20%}", "{s+}{h+20%}", "{h-}{s-}:\r\n", "", false},
    {kCentre, "Pedigree Cover Sheet", "Pedigree Cover Sheet - Details", "{s+}{h+20%}", "~Pedigree~ ~Of~\r\n{s+}{h+20%}",
     "{h-}{s-}\r\n\r\n\r\n", "{fPedigree Cover Sheet - Details}\r\n", true},
};

CString BuildNameArea(const CKindLook &look, const CDisplayStyle &style, const CString &details) {
    const CString name = (IncludesPedigreeOf(style) ? look.beforeWithPedigreeOf : look.before) +
                         BuildNameTemplate(kHighlightTitle, {}, "^") + look.after;
    // Without details the text that leads over to them is left out too, so no empty line or unused
    // style switch follows the name.
    return details.IsEmpty() ? name : name + look.beforeDetails + details;
}

void ReadDisplayStyle(CItemReader &items, CDisplayStyle &style) {
    // Newest first, because a list with 'd' would also pass the test for 'c'. Four words stand for
    // the style in 'c', one pair in 'b' and one number in 'a'.
    if (items.Since('d')) {
        items.Object(style);
    } else if (items.Since('c')) {
        CString words[4];
        for (CString &word : words)
            items.Text(word);
        items.Require(style.SetFromPairs(words[0], words[1], words[2], words[3]));
    } else {
        items.Read(
            [&](const CString &item) { return items.Since('b') ? style.SetFromPair(item) : style.SetFromInt(item); });
    }
}

} // namespace

void MakeDetailsTextAreas(CTextAreas &out, int kind, const CDisplayStyle &style) {
    out.SetDefaults();
    // Any other kind, such as kNoDetails, keeps the default areas set just before.
    if (kind < kPedigreeDetails || kind > kCoverSheetDetails)
        return;
    const CKindLook &look = kLooks[kind - kPedigreeDetails];
    for (int place = 0; place < kAreaCount; ++place) {
        const int layout = look.hasColumns && place > kBottom ? kDetailsInColumns : kDetailPerLine;
        const CString details = BuildRecordDetailsTemplate(style, layout, place);
        // One area holds the name and its own details together; the rest get details only, in the
        // details style.
        if (place == look.namePlace)
            out.SetArea(place, look.nameStyle, BuildNameArea(look, style, details));
        else
            out.SetArea(place, look.detailsStyle, details);
    }
}

// --- Options

void CDetailsOptions::Reset() {
    m_useCustomText = FALSE;
    m_customText.SetDefaults();
    m_displayStyle.Reset();
    m_kind = kNoDetails;
}

CString CDetailsOptions::ToText() const {
    CItemWriter items('d');
    items.Text(DetailsKindToLetter(m_kind));
    items.Object(m_displayStyle);
    items.TriState(m_useCustomText);
    items.Object(m_customText);
    return items.GetText();
}

// Starts from fresh options that keep only the present kind, so nothing else of the earlier state
// survives a text that breaks off.
BOOL CDetailsOptions::FromText(const CString &text) {
    *this = CDetailsOptions(m_kind);
    CItemReader items(text, {{'a', 5}, {'b', 5}, {'c', 8}, {'d', 5}});
    items.Read([this](const CString &item) { return DetailsKindFromLetter(item, m_kind); });
    ReadDisplayStyle(items, m_displayStyle);
    items.TriState(m_useCustomText);
    items.Object(m_customText);
    return items.IsGood();
}

void CDetailsOptions::MakeTextAreas(CTextAreas &out, const CString &fieldPrefix) const {
    if (m_useCustomText)
        out = m_customText;
    else
        MakeDetailsTextAreas(out, m_kind, m_displayStyle);
    // Done on the result, after either choice, so the stored custom text stays without the prefix.
    out.InsertFieldPrefix(fieldPrefix);
}

// --- Box

const CRuntimeClass CDetailsBox::kClass{"CDetailsBox", &CContentBox::kClass};

BOOL CDetailsBox::IsEqual(const CPersistentObject &other) const {
    // Null already when the other box is of another kind or its settings differ, so only what this
    // kind adds is left to compare.
    const CDetailsBox *box = AsEqualKind<CDetailsBox>(other);
    return box && box->m_options == m_options && box->m_fieldPrefix == m_fieldPrefix;
}

void CDetailsBox::SetDefaults() {
    CContentBox::SetDefaults();
    // Reset would turn the kind into kNoDetails, so it is put aside and restored: defaults change
    // how a box looks, not which details it is for.
    const int kind = m_options.m_kind;
    m_options.Reset();
    m_options.m_kind = kind;
    m_settings.SetName(kName);
    m_fieldPrefix.Empty();
}

CString CDetailsBox::ToText() const {
    CItemWriter items('b');
    items.Object(m_settings);
    items.Object(m_options);
    items.Text(m_fieldPrefix);
    return items.GetText();
}

BOOL CDetailsBox::FromText(const CString &text) {
    CItemReader items(text, {{'a', 3}, {'b', 4}});
    items.Object(m_settings);
    items.Object(m_options);
    // A list with 'a' has no prefix; without this, one from before would stay in the box.
    m_fieldPrefix.Empty();
    if (items.Since('b'))
        items.Text(m_fieldPrefix);
    return items.IsGood();
}

// Made anew on each call, so a change of options or prefix shows in the next result.
CTextAreas CDetailsBox::BuildAreas() const {
    CTextAreas areas;
    m_options.MakeTextAreas(areas, m_fieldPrefix);
    return areas;
}
