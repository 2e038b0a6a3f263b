/*
 * Chooses the words of each generation's cells and titles, and turns the box into list text and
 * back. Texts belong to a generation, not to a cell: a custom text wins, otherwise one is built
 * from the display style of that generation. Writing and reading share ExchangeItems for the
 * leading items, so the order of its calls is the stored format. FromText empties the box first,
 * then reads, and moves the line settings of older texts as its last step.
 */
#include "pedigree/chart/ancestors_box.h"

#include "core/terms/terms.h"
#include "core/texts/numbers.h"
#include "forms/storage/stored_items.h"
#include "text/aligned_text.h"
#include "text/details/details_templates.h"
#include "ui/framework/drawing/item_face.h"

const CRuntimeClass CAncestorsBox::kClass{"CAncestorsBox", &CBox::kClass};

// The texts of the cells.

namespace {

// "4G - G-Parents Name". Fewer generations than have styles borrow those of the least.
CString MakeStyleName(int count, const CString &what) {
    return FormatIntText(std::clamp(count, kLeastGenerations, kMostGenerations)) + "G - " + what;
}

// An area holds a single style name, so the first line sets it and each later line carries its own
// inside the markup. Empty lines leave no trace, not even a separator.
void AddLine(CTextArea &area, const CString &styleName, const CString &line, bool afterComma) {
    if (line.IsEmpty())
        return;
    if (area.text.IsEmpty()) {
        area.styleName = styleName;
        area.text = line;
        return;
    }
    CString addition;
    addition.Format(afterComma ? "[:e:, {f%s}:[m%s]]" : "[e,{f%s}\r\n,[m%s]]", styleName.GetString(), line.GetString());
    area.text += addition;
}

} // namespace

// The generation indexes kWords unchecked, so it must lie from 0 to kMostGenerations - 1. With
// count 4, generation 1 gets styles such as "4G - G-Parents Name".
CTextAreas MakeGenerationText(const CDisplayStyle &style, int generation, int count, int gridStyle) {
    constexpr const char *kWords[kMostGenerations] = {"Parents", "G-Parents", "GG-P",     "GGG-P",
                                                      "GGGG-P",  "GGGGG-P",   "GGGGGG-P", "GGGGGGG-P"};
    const CString styles = MakeStyleName(count, kWords[generation]);
    const bool usesCorners = generation < 3 && gridStyle != kBracketedGrid;
    const bool isCompact = generation > 1;

    CTextAreas areas;
    if (usesCorners)
        AddLine(areas[kTopLeft], styles + " Label", "<GenderAsAncestor>", false);
    AddLine(areas[kCentre], styles + " Name",
            BuildAncestorNameTemplate(style, kShowMissingName | kHighlightTitle, {}, "^"), false);
    // Without corners the details of every place are gathered in the centre, so the name has to be
    // added before this loop to stand in front of them.
    for (int place = 0; place < kAreaCount; ++place) {
        const CString line = BuildAncestorDetailsTemplate(style, isCompact ? kDetailsInOneLine : kDetailPerLine, place);
        AddLine(areas[usesCorners ? place : kCentre], styles + " Details", ExpandTerms(line), isCompact);
    }
    return areas;
}

CTextAreas CAncestorsBox::GetGenerationText(int generation) const {
    if (m_customTexts[generation])
        return *m_customTexts[generation];
    return MakeGenerationText(m_chart.m_styles[generation], generation, m_chart.m_count, m_chart.m_gridStyle);
}

// No generation is named, so the titles of all columns share one style, "4G - Gen. Titles" for
// four generations.
CString CAncestorsBox::GetTitleStyleName() const { return MakeStyleName(m_chart.m_count, "Gen. Titles"); }

CTextAreas CAncestorsBox::GetTitleText(int generation) const {
    CString tags;
    if (m_chart.m_titleTextColour != kAutomaticColour)
        tags = "{r" + ColourToText(m_chart.m_titleTextColour) + "}";
    if (m_chart.m_gridStyle == kBracketedGrid)
        tags += "{u+}";
    CTextAreas areas;
    areas.SetArea(kCentre, GetTitleStyleName(),
                  tags + RelationshipName(generation, kRelationSeveral | kRelationHeading));
    return areas;
}

// The box as a value.

void CAncestorsBox::SetDefaults() {
    CBox::SetDefaults();
    ResetContent();
}

// FromText relies on this too: what an older text lacks, such as the sides, stays empty instead of
// keeping earlier values.
void CAncestorsBox::ResetContent() {
    m_settings.SetName(kDefaultName);
    m_chart = {};
    m_customTexts = {};
    m_fatherSide = m_motherSide = {};
    m_cellTexts.clear();
    ClearLayout();
}

// Bit i stands for generation i. Custom texts at 0 and 2 in a chart of three give 5; one kept for
// a generation beyond the count is left out, and so isn't stored.
UINT CAncestorsBox::GetCustomTextMask() const {
    UINT mask = 0;
    for (int i = 0; i < std::min(m_chart.m_count, kMostGenerations); ++i)
        mask |= UINT(m_customTexts[i].has_value()) << i;
    return mask;
}

BOOL CAncestorsBox::IsEqual(const CPersistentObject &other) const {
    const CAncestorsBox *box = AsEqualKind<CAncestorsBox>(other);
    // This box's count serves for both, since the charts have been found equal before the texts
    // are compared.
    const int count = std::min(m_chart.m_count, kMostGenerations);
    return box && m_chart == box->m_chart && m_fatherSide == box->m_fatherSide && m_motherSide == box->m_motherSide &&
           std::equal(m_customTexts.begin(), m_customTexts.begin() + count, box->m_customTexts.begin());
}

template <class Items, class Box> static void ExchangeItems(Items &items, Box &box) {
    items.Object(box.GetSettings());
    items.Object(box.m_chart);
    if (items.Since('b'))
        for (auto *side : {&box.m_fatherSide, &box.m_motherSide}) {
            items.Text(side->path);
            items.Text(side->caretText);
        }
}

CString CAncestorsBox::ToText() const {
    CItemWriter items('c');
    ExchangeItems(items, *this);
    const UINT mask = GetCustomTextMask();
    items.Unsigned(mask);
    for (int i = 0; i < kMostGenerations; ++i)
        if (mask >> i & 1)
            items.Object(*m_customTexts[i]);
    return items.GetText();
}

BOOL CAncestorsBox::FromText(const CString &text) {
    ResetContent();
    CItemReader items(text, {{'a', 4, true}, {'b', 8, true}, {'c', 8, true}});
    ExchangeItems(items, *this);
    UINT mask = 0;
    items.Unsigned(mask);
    // A text for a generation beyond the array is still read, into a spare, because the reader
    // must get past it for nothing to be left at the end.
    for (int i = 0; i < m_chart.m_count; ++i)
        if (CTextAreas dropped; mask >> i & 1)
            items.Object(i < kMostGenerations ? m_customTexts[i].emplace() : dropped);
    if (!items.Require(items.CountLeft() == 0))
        return FALSE;
    // Only after the whole text has been read, as this overwrites chart settings and needs the
    // frame from the box settings.
    if (!items.Since('c'))
        TakeLinesFromFrame();
    return TRUE;
}

// The frame is a reference into the box settings, so its values must be copied before it is set to
// defaults.
void CAncestorsBox::TakeLinesFromFrame() {
    CFrameStyle &frame = m_settings.m_frameStyle;
    m_chart.m_lineThickness = frame.m_lines[0].size;
    m_chart.m_lineColour = frame.m_lines[0].colour;
    m_chart.m_lineSpacing = frame.m_padX;
    frame.SetDefaults();
}
