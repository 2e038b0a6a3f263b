/*
 * Makes the header layouts from the table kHeaders, each as the text of a whole form with a name
 * and two flags. MakeLayout puts the header boxes in a row at the top, the chart below them and
 * perhaps a footer under that. The first box added matters most: it sets the height of the row,
 * and the chart is placed below it.
 */
#include "pedigree/built_in/header_layouts.h"

#include "core/terms/terms.h"
#include "core/texts/numbers.h"
#include "core/texts/texts.h"
#include "forms/details/details_box.h"
#include "forms/kinds/logo_box.h"
#include "forms/kinds/picture_box.h"
#include "forms/kinds/static_text_box.h"
#include "forms/kinds/text_areas_box.h"
#include "pedigree/built_in/form_builder.h"
#include "pedigree/chart/ancestors_box.h"
#include "text/aligned_text.h"
#include "text/details/details_options.h"
#include "ui/framework/drawing/item_face.h"

using namespace form_builder;

namespace {

// Per cent of the page. With header and footer the chart gets 100 - 26 - 7 = 67, without the
// footer 74, and with neither 100.
constexpr int kHeaderHeight = 25, kHeaderGap = 1, kFooterHeight = 4, kFooterGap = 3;

constexpr char kNameAndAddress[] =
    "{i+}~Breeder~:{i-}\r\n<BreederFullName>\r\n<BreederAddress>"
    "[e,\r\n[m~Phone~]: %,[m<BreederPhone>]][e,\r\n[m~Fax~]: %,[m<BreederFax>]]"
    "[e,\r\n[m~Email~]: %,[m[u<BreederEmail>]]][e,\r\n[m~Web~]: %,[m[u<BreederWebsite>]]]";

// None must stay the default of CHeaderBox, as it ends a row of fewer than four boxes.
enum Part { None, Logo, Details, BasicDetails, Picture, Address, Blank };
// NoFooter has to be 0, because MakeLayout tests the footer as a truth value.
enum Footer { NoFooter, Signature, ByLine };
enum Use { WizardOnly, ListedWithoutFooter, EveryStyle, EveryStyleUnlisted };

// Negative, so that it cannot be mistaken for a real gap.
constexpr int kAtRightMargin = -1;
struct CHeaderBox {
    Part part = None;
    int width = 0;
    int gap = 1; // behind the box before it
};

constexpr struct CHeader {
    Use use;
    CHeaderBox boxes[4];
    const char *name = nullptr; // else those of its boxes
    Footer footer = Signature;  // with a signature, there is a layout without it too
} kHeaders[] = {
    {EveryStyle, {{Logo, 33}, {Details, 66, kAtRightMargin}}},
    {EveryStyleUnlisted, {{Logo, 33}, {Details, 32}, {Address, 33}}},
    {EveryStyle, {{Logo, 33}, {Details, 32}, {Picture, 33}}},
    {WizardOnly, {{Logo, 24}, {Details, 24}, {Picture, 24}, {Address, 25}}},
    {EveryStyle, {{Details, 100}}},
    {WizardOnly, {{Details, 49}, {Address, 49, kAtRightMargin}}},
    {EveryStyle, {{Details, 49}, {Picture, 49, kAtRightMargin}}},
    {WizardOnly, {{Details, 33}, {Picture, 32}, {Address, 33}}},
    {ListedWithoutFooter, {}, "No header boxes"},
    {ListedWithoutFooter, {{BasicDetails, 100}}, "Basic header"},
    {EveryStyle, {{Logo, 33}, {Details, 66, kAtRightMargin}}, nullptr, ByLine},
    {WizardOnly, {{Blank, 33}, {Blank, 32}, {Blank, 33}}, "Blank header style A"},
    {WizardOnly, {{Blank, 49}, {Blank, 49, 2}}, "Blank header style B"},
    {WizardOnly, {{Blank, 33}, {Blank, 66}}, "Blank header style C"},
    {WizardOnly, {{Blank, 66}, {Blank, 33}}, "Blank header style D"},
    {WizardOnly, {{Blank, 100}}, "Blank header style E"},
};

CBox &Framed(CBox &box) {
    SetTextFrame(box, 0.02);
    return box;
}

CBox &AddPart(CForm &form, Part part) {
    switch (part) {
    case Logo:
        return Add<CLogoBox>(form);
    case Picture:
        return Add<CPictureBox>(form);
    case Address:
        return Framed(
            AddText(form, "Name & Address", "Pedigree - Name & Address", ExpandTerms(kNameAndAddress), kCentre));
    case Blank:
        // Counted before the box is added, so the first is "Header 1".
        return Framed(Add<CTextAreasBox>(form, "Header " + FormatIntText(form.GetBoxCount() + 1)));
    // Takes Details and BasicDetails. None does not get here, since AddHeaderBoxes stops at it.
    default:
        CDetailsBox &details = Add<CDetailsBox>(form);
        details.m_options.m_kind = part == Details ? kPedigreeOfDetails : kPedigreeDetails;
        return Framed(details);
    }
}

// Returns their names.
CString AddHeaderBoxes(CForm &form, const CHeader &header) {
    CString names;
    const CBox *previous = nullptr;
    for (const auto &[part, width, gap] : header.boxes) {
        if (part == None)
            break;
        CBox &box = AddPart(form, part);
        // Each box after the first takes its top and height from another, a blank one from its
        // neighbour and the rest from the first, so the row has one height. Across, widths of 33,
        // 32 and 33 with the usual gap come to 33 + 1 + 32 + 1 + 33 = 100. The gap of the first
        // box is not used.
        if (previous)
            PlaceBeside(box, part == Blank ? *previous : form.GetBox(0),
                        gap == kAtRightMargin ? AtEnd() : After(*previous, gap), width);
        else
            Place(box, AtStart(), AtStart(), width, kHeaderHeight);
        AppendWithSeparator(names, box.GetName(), "+");
        previous = &box;
    }
    return names;
}

CBox &AddFooter(CForm &form, Footer footer) {
    constexpr char kStyle[] = "Pedigree - Signature";
    if (footer == ByLine)
        return AddText(form, "ByLine", kStyle, "Printed by <$UserName>", kLeft);
    return AddText(
        form, "Signature", kStyle,
        ExpandTerms("~PedigreeCertification~. ~Signed~...................................... ~Date~.................."),
        kCentre);
}

CHeaderLayout MakeLayout(const CHeader &header, Footer footer) {
    CForm form;
    form.m_pageDecoration.m_printerPaperName = kLandscape;
    const CString boxNames = AddHeaderBoxes(form, header);
    CString name = header.name ? CString(header.name) : boxNames;

    // Looked up before the chart is added, or the chart of a form without header boxes would be
    // placed below itself.
    const CBox *above = form.GetBoxCount() > 0 ? &form.GetBox(0) : nullptr;
    CBox &chart = Add<CAncestorsBox>(form);
    PlaceBelow(chart, above, kHeaderGap,
               100 - (above ? kHeaderHeight + kHeaderGap : 0) - (footer ? kFooterHeight + kFooterGap : 0));
    if (footer) {
        CBox &box = AddFooter(form, footer);
        PlaceBelow(box, &chart, kFooterGap, kFooterHeight);
        // So "Basic header" becomes "Basic header+Signature", which tells it from the layout
        // without a footer.
        name += "+" + box.GetName();
    }
    return {.name = name,
            .formText = form.GetText(),
            .isListed = header.use == EveryStyle || (header.use == ListedWithoutFooter && !footer),
            .isInEveryStyle = header.use == EveryStyle || header.use == EveryStyleUnlisted};
}

} // namespace

std::vector<CHeaderLayout> MakeHeaderLayouts() {
    std::vector<CHeaderLayout> layouts;
    for (const CHeader &header : kHeaders) {
        layouts.push_back(MakeLayout(header, header.footer));
        // A header with a signature gives two layouts, the signed one first; the one with ByLine
        // gives just that.
        if (header.footer == Signature)
            layouts.push_back(MakeLayout(header, NoFooter));
    }
    return layouts;
}
