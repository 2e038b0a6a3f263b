/*
 * Holds the built-in text styles and puts those that are missing into the list of a database. The
 * styles come from two fixed tables and from the chart styles, which are put together from a table
 * of sizes; GetBuiltInStyles joins them once and keeps them. AddDefaultItems and GetProtectedNames
 * both go through that one list, so a style added to a table is both created and protected. A name
 * changed in a table counts as a new style, and the old one loses its protection.
 */
#include "db/text/text_style_list.h"

#include "core/terms/terms.h"
#include "core/texts/numbers.h"

namespace {

constexpr int kBuckets = 1009;

struct CBuiltInStyle {
    CString name, text;
};

const CBuiltInStyle kGeneralStyles[] = {
    {"Default", "Times New Roman,10"},
    {"Print Header", "Times New Roman,12,Bold"},
    {"Print Footer", "Times New Roman,8"},
};
const CBuiltInStyle kDocumentStyles[] = {
    {"Pedigree - Name", "Times New Roman,14,Bold SmallCaps"},
    {"Pedigree - Details", "Times New Roman,10"},
    {"Pedigree - Signature", "Times New Roman,12"},
    {"Pedigree - Name & Address", "Times New Roman,12"},
    {"Logo", "Times New Roman,18,Italic"},
    {"Record Details", "Times New Roman,10"},
    {"Text Form", "Courier New,10,FixedWidth"},
    {"Pedigree Cover Sheet", "Times New Roman,14"},
    {"Pedigree Cover Sheet - Details", "Times New Roman,11"},
    {"Document Table", "Courier New,9,FixedWidth"},
    {"Normal", "Times New Roman,11"},
    {"Picture Label", "Times New Roman,7"},
    {"Ancestor Entry - Parents", "Arial,11"},
    {"Ancestor Entry - G-Parents", "Arial,10"},
    {"Ancestor Entry - GG-P", "Arial,9"},
    {"Ancestor Entry - GGG-P", "Arial,9"},
};

// Charts of 3 to 8 generations: the sizes of label, name and details for each, from the parents on.
constexpr int kFirstChart = 3, kLastChart = 8;
constexpr const char *kGenerations[] = {"Parents", "G-Parents", "GG-P",     "GGG-P",
                                        "GGGG-P",  "GGGGG-P",   "GGGGGG-P", "GGGGGGG-P"};
// One row for each chart, from 3 generations on, with as many filled entries as the chart has
// generations. The rest of a row is zero and is not read. The 3 in the last row becomes 4 points
// when CTextStyle reads it, as it keeps sizes to its least one.
constexpr int kChartSizes[][kLastChart][3] = {
    {{7, 18, 8}, {7, 15, 8}, {7, 13, 7}},
    {{7, 18, 8}, {7, 14, 8}, {7, 12, 7}, {6, 10, 6}},
    {{7, 16, 8}, {7, 13, 8}, {7, 12, 7}, {6, 9, 6}, {5, 7, 5}},
    {{7, 12, 8}, {7, 11, 8}, {7, 9, 6}, {6, 8, 6}, {5, 7, 5}, {5, 6, 5}},
    {{7, 12, 8}, {7, 11, 8}, {7, 10, 7}, {6, 8, 6}, {5, 7, 5}, {5, 6, 5}, {5, 5, 5}},
    {{7, 12, 8}, {7, 11, 8}, {7, 10, 7}, {6, 8, 6}, {5, 7, 5}, {5, 6, 5}, {5, 5, 5}, {3, 4, 4}},
};

// Adds one style for the titles and three for each generation. The number must lie between
// kFirstChart and kLastChart, or the table of sizes is read outside its rows.
void AddChartStyles(int generations, std::vector<CBuiltInStyle> &styles) {
    const CString prefix = FormatIntText(generations) + "G - ";
    styles.push_back({prefix + "Gen. Titles", "Arial,8,Italic"});
    for (int i = 0; i < generations; ++i) {
        // For 4 generations and i = 0 this is row 1, entry 0, {7, 18, 8}: "4G - Parents Label" is
        // "Arial,7,Italic", "4G - Parents Name" is "Times New Roman,18" and "4G - Parents Details"
        // is "Times New Roman,8".
        const auto &[label, name, details] = kChartSizes[generations - kFirstChart][i];
        const CString generation = prefix + kGenerations[i];
        styles.push_back({generation + " Label", "Arial," + FormatIntText(label) + ",Italic"});
        styles.push_back({generation + " Name", "Times New Roman," + FormatIntText(name)});
        styles.push_back({generation + " Details", "Times New Roman," + FormatIntText(details)});
    }
}

const std::vector<CBuiltInStyle> &GetBuiltInStyles() {
    static const std::vector<CBuiltInStyle> styles = [] {
        std::vector<CBuiltInStyle> all(std::begin(kGeneralStyles), std::end(kGeneralStyles));
        for (int generations = kFirstChart; generations <= kLastChart; ++generations)
            AddChartStyles(generations, all);
        all.insert(all.end(), std::begin(kDocumentStyles), std::end(kDocumentStyles));
        return all;
    }();
    return styles;
}

} // namespace

CTextStyleList::CTextStyleList() : CConfigItemKind(kBuckets, CTextStyle::kClass) {
    m_kindName = "Text Style";
    m_pluralKindName = "Text Styles";
    m_hint = ExpandTerms("A text style is simply a description of a typeface (font), and formatting characteristics "
                         "such as ~colour~, bold, italic etc.\r\n\r\n~AppName~ uses many predefined text styles in "
                         "various places, but you can ~customise~ these by selecting Text Styles... from the "
                         "Configure menu.");
}

void CTextStyleList::AddDefaultItems(CObject *) {
    for (const CBuiltInStyle &style : GetBuiltInStyles())
        if (!m_texts.Find(style.name))
            SetItem(style.name, style.text, CTextStyle::kItemId);
}

CStringArray CTextStyleList::GetProtectedNames() const {
    CStringArray names;
    for (const CBuiltInStyle &style : GetBuiltInStyles())
        names.Add(style.name);
    return names;
}
