/*
 * Composes the built-in pedigree certificates and lists them as catalogue rows. A row carries its
 * names and a function that, when called, fills a fresh CForm and returns its text, so listing the
 * rows builds no form. The forms in kExamples have a build function each, while those in kBordered
 * share BuildBordered, which reads the wanted features out of the name. All but two get their
 * boxes from AddCertificate, and some then change those boxes through the references it returns.
 * Boxes refer to each other by number, so a box has to be in the form before another is placed by
 * it.
 */
#include "pedigree/built_in/built_in_forms.h"

#include "core/program/preferences.h"
#include "forms/details/details_box.h"
#include "forms/frames/standard_frame_styles.h"
#include "forms/kinds/logo_box.h"
#include "forms/kinds/picture_box.h"
#include "forms/kinds/static_text_box.h"
#include "pedigree/built_in/form_builder.h"
#include "pedigree/built_in/form_notes.h"
#include "pedigree/chart/ancestors_box.h"
#include "platform/data/base/scopes.h"
#include "text/aligned_text.h"
#include "text/details/details_options.h"
#include "ui/framework/drawing/item_face.h"

using namespace form_builder;

namespace {

constexpr char kPawTile[] = "SamplePictures\\SampleWatermarkTile.mgf";
constexpr char kCertification[] = "I certify that this pedigree is correct to the best of my knowledge. "
                                  "Signed...................................... Date..................";

// What they are made of.

void SetPage(CForm &form, const char *paper, const CFormNote &note) {
    form.m_pageDecoration.m_printerPaperName = paper;
    form.m_pageDecoration.m_messageKey = note.key;
    form.m_pageDecoration.m_description = note.text;
}

void SetWatermark(CForm &form, const char *file) {
    form.m_pageDecoration.m_watermarkFile = file;
    form.m_pageDecoration.m_watermarkFade = Percent(85);
}

// Sets the tiling, stretch and magnification that SetWatermark leaves alone. The fade is 95 per
// cent here against 85 there.
void SetTiledWatermark(CForm &form, const char *file) {
    CPageDecoration &page = form.m_pageDecoration;
    page.m_watermarkFile = file;
    page.m_watermarkTiling = 2;
    page.m_watermarkStretch = FALSE;
    page.m_watermarkMagnification = Percent(20);
    page.m_watermarkFade = Percent(95);
}

// On a line each. The long label for both in one would move all values away from theirs.
void SetPeople(CDisplayStyle &details) {
    details.SetOption(option::BreederOwner, false);
    details.SetOption(option::Breeder);
    details.SetOption(option::Owner);
}

// The extra flags are joined to the breed and variety flags, so 0 adds nothing. SetPeople edits
// the style that MakeDefaultDetailsStyle has just filled, and so has to follow it.
CDetailsBox &AddDetails(CForm &form, const CString &name = {}, int extraFlags = 0) {
    CDetailsBox &box = Add<CDetailsBox>(form, name);
    box.m_options.m_kind = kPedigreeOfDetails;
    MakeDefaultDetailsStyle(kPedigreeOfDetails, DefaultBreedVarietyFlags() | extraFlags, box.m_options.m_displayStyle);
    SetPeople(box.m_options.m_displayStyle);
    SetTextFrame(box, 0.005);
    return box;
}

// In a wide box the people stand on the right, which leaves height for more air.
void SpreadDetails(CDetailsBox &box) {
    box.GetSettings().m_frameStyle.m_padY = Inches(0.05);
    for (int person : {option::Breeder, option::Owner})
        box.m_options.m_displayStyle.m_choices.Add(CStyleChoice{person, {}, kBottomRight}.ToText());
}

// Four generations get a line spacing of 0.03 inch, five or six get 0.005. A caller that wants
// another spacing sets it afterwards, as BuildTextWatermark does.
CAncestorsBox &AddChart(CForm &form, int generations, const CString &name = {}) {
    CAncestorsBox &box = Add<CAncestorsBox>(form, name);
    box.m_chart.SetGenerations(generations, kVarietyDetail);
    // With more, the last column has no room for its type size.
    box.m_chart.m_lineSpacing = Inches(generations <= 4 ? 0.03 : 0.005);
    return box;
}

// Logo, details and perhaps the picture, above the chart and perhaps a signature.
struct CCertificate {
    // Left as they are, the defaults give four generations, the user's logo in a header a quarter
    // of the page high, and neither picture nor signature.
    int generations = 4;
    const char *lettering = nullptr; // in place of the user's logo
    int headerHeight = 25;
    int extraDetails = 0;
    bool picture = false, signature = false;
};
// Both refer into boxes that the form owns, so they serve for changes after AddCertificate, but
// only as long as the form lives.
struct CCertificateBoxes {
    CDetailsBox &details;
    CAncestorsBoxSettings &chart;
};

// The header row fills the width: 33 + 1 + 32 + 1 + 33 with a picture, or else 33 and a details
// box of 66 against the right margin, which leaves 1 between them. The heights come to 100 too.
// With a header of 25 and a signature the chart gets 93 - 25 = 68, and 25 + 1 + 68 + 1 + 5 = 100.
// Without the signature it gets 99 - 25 = 74, and 25 + 1 + 74 = 100.
CCertificateBoxes AddCertificate(CForm &form, const CCertificate &wanted) {
    CLogoBox &logo = Add<CLogoBox>(form);
    Place(logo, AtStart(), AtStart(), 33, wanted.headerHeight);
    if (wanted.lettering) {
        logo.m_logo.m_mode = CLogoSettings::kOtherPicture;
        logo.m_logo.m_picturePath = CString("DecorativeText\\PedigreeCertificate\\TwoLine\\") + wanted.lettering;
    }

    CDetailsBox &details = AddDetails(form, {}, wanted.extraDetails);
    if (wanted.picture) {
        PlaceBeside(details, logo, After(logo, 1), 32);
        PlaceBeside(Add<CPictureBox>(form), logo, After(details, 1), 33);
    } else {
        PlaceBeside(details, logo, AtEnd(), 66);
        SpreadDetails(details);
    }

    CAncestorsBox &chart = AddChart(form, wanted.generations);
    PlaceBelow(chart, &logo, 1, (wanted.signature ? 93 : 99) - wanted.headerHeight);
    if (wanted.signature)
        PlaceBelow(AddText(form, "Signature", "Pedigree - Signature", kCertification, kCentre), &chart, 1, 5);
    return {details, chart.m_chart};
}

// Those that each show something of their own.

void BuildLargeTitle(CForm &form) {
    SetPage(form, kLandscape, kTiledWatermarkNote);
    SetTiledWatermark(form, kPawTile);
    CBox &title = AddText(form, "Text", "Normal", "{b+}{h+150%}Pedigree Certificate", kCentre);
    CDetailsBox &details = AddDetails(form, "Dog's Details");
    SpreadDetails(details);
    // From the top down the page is 12 + 1 + 20 + 1 + 66 = 100. The title has no box above it,
    // hence the null.
    PlaceBelow(title, nullptr, 0, 12);
    PlaceBelow(details, &title, 1, 20);
    PlaceBelow(AddChart(form, 4, "Dog's Ancestors"), &details, 1, 66);
}

void BuildPortraitWithNotes(CForm &form) {
    SetPage(form, kPortrait, kNotesNote);
    CDetailsBox &details = AddDetails(form, "Dog's Details");
    SpreadDetails(details);
    CBox &picture = Add<CPictureBox>(form, "Dog's Picture");
    CBox &notes = AddText(form, "Text", "Normal", "<Notes>", kTopLeft);
    // Notes can be of any length. The 15 per cent set below is what the layout reserves, and the
    // box may stretch and run on to further pages.
    notes.GetSettings().m_stretchHeight = notes.GetSettings().m_allowPageSpanning = TRUE;
    CBox &chart = AddChart(form, 4, "Dog's Ancestors");
    // Across, 66 + 1 + 33 make 100; down, 16 + 1 + 67 + 1 + 15 do. All four boxes were added
    // before this, so each can be referred to by its number.
    Place(details, AtStart(), AtStart(), 66, 16);
    PlaceBeside(picture, details, After(details, 1), 33);
    PlaceBelow(chart, &details, 1, 67);
    PlaceBelow(notes, &chart, 1, 15);
}

void BuildWatermark(CForm &form) {
    SetPage(form, kLandscape, kWatermarkNote);
    SetWatermark(form, kSampleWatermark);
    // The empty braces ask for the defaults of CCertificate. The returned pair is a temporary, but
    // its members refer to the form's own boxes, so the grid style lands in the form.
    AddCertificate(form, {}).chart.m_gridStyle = kVariableTableGrid;
}

void BuildTiledBorder(CForm &form) {
    SetPage(form, kLandscape, kTiledBorderNote);
    SetWatermark(form, "SamplePictures\\SampleWatermark2.mgf");
    CFrameStyle &border = form.m_pageDecoration.m_pageBorder;
    border.SetPlainFrame(Inches(0.5), Inches(0.1), kAutomaticColour);
    // The picture and tiling refine the line that SetPlainFrame has made, so they come after it.
    border.m_lines[0].pictureStyle = "Std-Bone";
    border.m_lines[0].tiling = 1; // whole bones only, and none across another
    for (CFrameCorner &corner : border.m_corners)
        corner.gapY = Inches(0.4);
    AddCertificate(form, {});
}

void BuildTextWatermark(CForm &form) {
    SetPage(form, kLandscape, kTextWatermarkNote);
    SetTiledWatermark(form, "DecorativeText\\PedigreeCertificate\\OneLine\\Italic-01.mgf");
    // The bindings are references to the form's boxes, and const on the pair does not keep those
    // from being changed.
    const auto [details, chart] = AddCertificate(form, {.generations = 5, .signature = true});
    // This puts a whole new frame in place of the one from AddDetails, and the padding that
    // SpreadDetails set goes with it.
    details.GetSettings().m_frameStyle = GetStandardFrameStyle(kSingleLineFrame);
    CDisplayStyle &style = details.m_options.m_displayStyle;
    // The style is made anew, this time without SetPeople. Emptying the choices then also drops
    // the breeder and owner entries from SpreadDetails, which leaves just the five of the loop, in
    // its order.
    MakeDefaultDetailsStyle(kPedigreeOfDetails, DefaultBreedVarietyFlags() | kRegNoDetail, style);
    style.m_choices.RemoveAll();
    for (int number : {option::Sex, option::Breed, option::Variety, option::DateOfBirth, option::RegNo})
        style.m_choices.Add(CStyleChoice{.number = number, .name = {}}.ToText());
    std::swap(chart.m_maleColour, chart.m_femaleColour);
    // Overrides the 0.005 inch that AddChart gives to five generations.
    chart.m_lineSpacing = Inches(0.01);
}

void BuildSixGenerations(CForm &form) {
    SetPage(form, kPortrait, kCopperplateNote);
    SetTiledWatermark(form, kPawTile);
    // The name must match a standard style, since the result is dereferenced at once. The style is
    // copied, so the change to one of its lines below stays within this form.
    form.m_pageDecoration.m_pageBorder = *FindStandardFrameStyle("Separator Above - Swirl");
    form.m_pageDecoration.m_pageBorder.m_lines[1].tiling = 2; // as long as the line below it
    // With a header of 15 the chart gets 99 - 15 = 84 per cent of the height, against 74 under the
    // default header.
    AddCertificate(form, {.generations = 6, .lettering = "Italic-01.mgf", .headerHeight = 15});
}

void BuildPictorial(CForm &form) {
    SetPage(form, kLandscape, kPictorialNote);
    CAncestorsBoxSettings &chart = AddCertificate(form, {.picture = true}).chart;
    chart.m_gridStyle = kVariableTableGrid;
    // The two generations nearest the animal, as kPictorialNote tells the user. The picture of the
    // animal itself comes from the .picture above.
    for (int generation : {0, 1})
        chart.m_styles[generation].SetOption(option::PictureAboveName);
}

constexpr struct {
    const char *name;
    void (*build)(CForm &form);
} kExamples[] = {
    {"4 G Large Title", BuildLargeTitle},
    {"4 G Portrait With Notes", BuildPortraitWithNotes},
    {"4 G With Watermark", BuildWatermark},
    {"4 G With Watermark, Tiled Border", BuildTiledBorder},
    {"5 G With Text Watermark", BuildTextWatermark},
    {"6 G Copperplate Portrait", BuildSixGenerations},
    {"4 G Pictorial", BuildPictorial},
};

// Those with the border of leaves, whose names say all about them.

constexpr const char *kBordered[] = {
    "4 G Copperplate - Standard",
    "4 G Copperplate - With Hip Scores",
    "4 G Copperplate - With Hip Scores, Picture",
    "4 G Copperplate - With Hip Scores, Picture, Signature",
    "4 G Copperplate - With Hip Scores, Signature",
    "4 G Copperplate - With Hip Scores, Signature, Watermark",
    "4 G Copperplate - With Hip Scores, Watermark",
    "4 G Copperplate - With Inbreeding, Picture",
    "4 G Copperplate - With Inbreeding, Picture, Signature",
    "4 G Copperplate - With Inbreeding, Signature",
    "4 G Copperplate - With Inbreeding, Signature, Watermark",
    "4 G Copperplate - With Inbreeding, Watermark",
    "4 G Copperplate - With Picture",
    "4 G Copperplate - With Picture, Signature",
    "4 G Copperplate - With Reg. No.s",
    "4 G Copperplate - With Reg. No.s, Picture",
    "4 G Copperplate - With Reg. No.s, Picture, Signature",
    "4 G Copperplate - With Reg. No.s, Signature",
    "4 G Copperplate - With Reg. No.s, Signature, Watermark",
    "4 G Copperplate - With Reg. No.s, Watermark",
    "4 G Copperplate - With Signature",
    "4 G Copperplate - With Signature, Watermark",
    "4 G Copperplate - With Watermark",
    "5 G Copperplate - Standard",
    "5 G Copperplate - With Hip Scores",
    "5 G Copperplate - With Hip Scores, Picture",
    "5 G Copperplate - With Hip Scores, Picture, Signature",
    "5 G Copperplate - With Hip Scores, Signature",
    "5 G Copperplate - With Hip Scores, Signature, Watermark",
    "5 G Copperplate - With Hip Scores, Watermark",
    "5 G Copperplate - With Inbreeding",
    "5 G Copperplate - With Inbreeding, Picture",
    "5 G Copperplate - With Inbreeding, Picture, Signature",
    "5 G Copperplate - With Inbreeding, Signature",
    "5 G Copperplate - With Inbreeding, Signature, Watermark",
    "5 G Copperplate - With Inbreeding, Watermark",
    "5 G Copperplate - With Picture",
    "5 G Copperplate - With Picture, Signature",
    "5 G Copperplate - With Reg. No.s",
    "5 G Copperplate - With Reg. No.s, Picture",
    "5 G Copperplate - With Reg. No.s, Picture, Signature",
    "5 G Copperplate - With Reg. No.s, Signature",
    "5 G Copperplate - With Reg. No.s, Signature, Watermark",
    "5 G Copperplate - With Reg. No.s, Watermark",
    "5 G Copperplate - With Signature",
    "5 G Copperplate - With Signature, Watermark",
    "5 G Copperplate - With Watermark",
    "4 G Logo With Fancy Border - Standard",
    "4 G Logo With Fancy Border - With Hip Scores",
    "4 G Logo With Fancy Border - With Hip Scores, Picture",
    "4 G Logo With Fancy Border - With Hip Scores, Picture, Signature",
    "4 G Logo With Fancy Border - With Hip Scores, Signature, Watermark",
    "4 G Logo With Fancy Border - With Hip Scores, Watermark",
    "4 G Logo With Fancy Border - With Hip Scores, Signature",
    "4 G Copperplate - With Inbreeding",
    "4 G Logo With Fancy Border - With Inbreeding",
    "4 G Logo With Fancy Border - With Inbreeding, Picture",
    "4 G Logo With Fancy Border - With Inbreeding, Picture, Signature",
    "4 G Logo With Fancy Border - With Inbreeding, Signature",
    "4 G Logo With Fancy Border - With Inbreeding, Signature, Watermark",
    "4 G Logo With Fancy Border - With Inbreeding, Watermark",
    "4 G Logo With Fancy Border - With Picture",
    "4 G Logo With Fancy Border - With Picture, Signature",
    "4 G Logo With Fancy Border - With Reg. No.s",
    "4 G Logo With Fancy Border - With Reg. No.s, Picture",
    "4 G Logo With Fancy Border - With Reg. No.s, Picture, Signature",
    "4 G Logo With Fancy Border - With Reg. No.s, Signature",
    "4 G Logo With Fancy Border - With Reg. No.s, Signature, Watermark",
    "4 G Logo With Fancy Border - With Reg. No.s, Watermark",
    "4 G Logo With Fancy Border - With Signature",
    "4 G Logo With Fancy Border - With Signature, Watermark",
    "4 G Logo With Fancy Border - With Watermark",
    "5 G Logo With Fancy Border - Standard",
    "5 G Logo With Fancy Border - With Hip Scores",
    "5 G Logo With Fancy Border - With Hip Scores, Picture",
    "5 G Logo With Fancy Border - With Hip Scores, Picture, Signature",
    "5 G Logo With Fancy Border - With Hip Scores, Signature",
    "5 G Logo With Fancy Border - With Hip Scores, Signature, Watermark",
    "5 G Logo With Fancy Border - With Hip Scores, Watermark",
    "5 G Logo With Fancy Border - With Inbreeding",
    "5 G Logo With Fancy Border - With Inbreeding, Picture",
    "5 G Logo With Fancy Border - With Inbreeding, Picture, Signature",
    "5 G Logo With Fancy Border - With Inbreeding, Signature",
    "5 G Logo With Fancy Border - With Inbreeding, Signature, Watermark",
    "5 G Logo With Fancy Border - With Inbreeding, Watermark",
    "5 G Logo With Fancy Border - With Picture",
    "5 G Logo With Fancy Border - With Picture, Signature",
    "5 G Logo With Fancy Border - With Reg. No.s",
    "5 G Logo With Fancy Border - With Reg. No.s, Picture",
    "5 G Logo With Fancy Border - With Reg. No.s, Picture, Signature",
    "5 G Logo With Fancy Border - With Reg. No.s, Signature",
    "5 G Logo With Fancy Border - With Reg. No.s, Signature, Watermark",
    "5 G Logo With Fancy Border - With Reg. No.s, Watermark",
    "5 G Logo With Fancy Border - With Signature",
    "5 G Logo With Fancy Border - With Signature, Watermark",
    "5 G Logo With Fancy Border - With Watermark",
};

// Case counts. Find gives the position, which is 0 for a word at the very start, and -1 when there
// is none.
bool Mentions(const CString &name, const char *word) { return name.Find(word) >= 0; }

// The name is the whole specification, so rewording an entry of kBordered can change its form. "5
// G Copperplate - With Hip Scores, Picture" gives five generations, the decorative lettering, a
// picture in the header and hip scores in the details, with no signature or watermark. A word that
// matches nothing is passed over silently.
void BuildBordered(CForm &form, const CString &name) {
    const bool isCopperplate = Mentions(name, "Copperplate");
    SetPage(form, kLandscape, isCopperplate ? kCopperplateNote : kFancyBorderNote);
    form.m_pageDecoration.m_pageBorder = *FindStandardFrameStyle("Frame - Double Line With Leaves");
    if (Mentions(name, "Watermark"))
        SetWatermark(form, kSampleWatermark);
    const CCertificate certificate{
        .generations = name[0] - '0',
        .lettering = isCopperplate ? "Fancy-01.mgf" : nullptr,
        .extraDetails = Mentions(name, "Reg. No.s")    ? kRegNoDetail
                        : Mentions(name, "Inbreeding") ? kInbreedingDetail
                                                       : 0,
        .picture = Mentions(name, "Picture"),
        .signature = Mentions(name, "Signature"),
    };
    CDisplayStyle &details = AddCertificate(form, certificate).details.m_options.m_displayStyle;
    // Set to false as well as to true, so the default style has no say in it.
    details.SetOption(option::HipScore, Mentions(name, "Hip Scores"));
}

// The two names differ only for a custom row: "4 G Pictorial" becomes "Pedigree - Custom - 4 G
// Pictorial" and "Pedigree - 4 G Pictorial". The build function is kept and run later, so it must
// hold whatever it uses and not refer to locals of its maker.
CBuiltInForm MakeRow(const CString &name, bool isCustom, std::function<void(CForm &)> build) {
    const auto makeText = [build = std::move(build)] {
        const CValueScope inInches(g_nMeasurementUnits, 0); // the same text for every user
        CForm form;
        build(form);
        return form.GetText();
    };
    return {(isCustom ? "Pedigree - Custom - " : "Pedigree - ") + name, "Pedigree - " + name, makeText,
            kPedigreeItemId};
}

} // namespace

std::vector<CBuiltInForm> BuiltInFormCatalogue() {
    std::vector<CBuiltInForm> rows;
    // These are custom whatever their names say, "4 G With Watermark" included.
    for (const auto &[name, build] : kExamples)
        rows.push_back(MakeRow(name, true, build));
    // A bordered form counts as custom when it has neither signature nor watermark.
    // kDefaultPedigreeForm is the name of one of these rows, so that entry and the constant must
    // change together. The lambda copies the pointer, which stays good because it points to a
    // literal.
    for (const char *name : kBordered)
        rows.push_back(MakeRow(name, !Mentions(name, "Signature") && !Mentions(name, "Watermark"),
                               [name](CForm &form) { BuildBordered(form, name); }));
    return rows;
}
