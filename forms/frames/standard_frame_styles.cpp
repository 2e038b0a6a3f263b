/*
 * Turns a compact table of constants into the frame styles that are chosen by name. Each row of
 * kRows names a style and gives its edges, pads, lines and corners in inches; MakeStyle converts
 * one row, and what a row leaves out keeps its default. All styles are built together when
 * GetStyles is first called and are not changed afterwards, so the references and pointers handed
 * out stay good while the program runs. The index of a style is the number of its row.
 */
#include "forms/frames/standard_frame_styles.h"

#include <algorithm>
#include <span>
#include <vector>

namespace {

constexpr COLORREF kBlack = RGB(0, 0, 0), kWhite = RGB(255, 255, 255);
constexpr COLORREF kLightGrey = RGB(0xC0, 0xC0, 0xC0), kDarkGrey = RGB(0x7F, 0x7F, 0x7F);

// --- Lines, the outermost first; all lengths in inches. A white one is a gap.
struct CLine {
    double size;
    // An entry such as {0.02} stops after the size and takes these defaults: automatic colour,
    // default picture, tiling 2, stretched.
    COLORREF colour = kAutomaticColour;
    const char *picture = kDefaultPictureStyle;
    int tiling = 2;
    BOOL stretch = TRUE;
};
constexpr CLine kSingle[] = {{0.005, kBlack}};
// The sizes add up to the depth of the whole border: 0.02 + 0.05 + 0.02 = 0.09, which is also the
// corner size in the double frame with hollow corners. A change here calls for the same change
// there.
constexpr CLine kDouble[] = {{0.02}, {0.05, kWhite}, {0.02}};
// Five times 0.02 makes 0.1, the size of kHollow, which goes with these lines.
constexpr CLine kTriple[] = {{0.02}, {0.02, kWhite}, {0.02}, {0.02, kWhite}, {0.02}};
// A white line that comes first moves the visible one inwards, here by 0.06.
constexpr CLine kInsetSingle[] = {{0.06, kWhite}, {0.01}};
constexpr CLine kInsetDouble[] = {{0.06, kWhite}, {0.01}, {0.02, kWhite}, {0.01}};
constexpr CLine kFineDouble[] = {{0.035, kWhite}, {0.0035}, {0.02, kWhite}, {0.0035}};
constexpr CLine kRibbon[] = {{0.01}, {0.3, kAutomaticColour, "Std-Ribbon", 1}, {0.01}};
constexpr CLine kSwirl[] = {
    {0.03, kWhite, kDefaultPictureStyle, 1, FALSE}, {0.3, kAutomaticColour, "Std-Swirl", 1}, {0.01}};
constexpr CLine kTinyPaws[] = {{0.15, kAutomaticColour, "Std-TinyPawsWalking", 1}};
constexpr CLine kRedPaws[] = {{0.02, kWhite}, {0.02}, {0.4, kAutomaticColour, "Std-RedPaw"}, {0.02}, {0.02, kWhite}};
constexpr CLine kMitred1[] = {{0.02, kLightGrey}, {0.03, kDarkGrey}, {0.01, kLightGrey}};
constexpr CLine kMitred2[] = {{0.04, kLightGrey}, {0.06, kDarkGrey}, {0.02, kLightGrey}};
// The visible line runs from 0.13 to 0.14, so its middle is 0.135 from the outer edge.
constexpr CLine kCutLine[] = {{0.13, kWhite}, {0.01}};
constexpr CLine kStopLine[] = {{0.0525, kWhite}, {0.018}};

// --- Corners: top left, top right, bottom left, bottom right
struct CCorner {
    const char *picture = kDefaultPictureStyle;
    double size = 0, gapX = 0, gapY = 0, padX = 0, padY = 0;
};
using CCorners = std::array<CCorner, 4>;
// The same corner four times, for frames that look alike all round.
constexpr CCorners All(CCorner corner) { return {corner, corner, corner, corner}; }
// Large corner pictures have a gap of 0.1 in both directions and one pad for x and y.
constexpr CCorners Ornaments(const char *picture, double size, double pad) {
    return All({picture, size, 0.1, 0.1, pad, pad});
}
// kNone is all defaults, with size 0. It fills the places in a separator's row that have no
// ornament.
constexpr CCorner kNone, kSquare{"Rectangle"}, kHollow{"Rectangle", 0.1, 0.05, 0.05};
// The scissors point along the line, away from the corner they stand in: those pointing right
// belong to a left corner. On a horizontal line their pad is in y, on a vertical line in x.
constexpr CCorner kCutRight{"Std-ScissorsPointingRight", 0.4, 0, 0, 0, 0.3};
constexpr CCorner kCutLeft{"Std-ScissorsPointingLeft", 0.4, 0, 0, 0, 0.3};
constexpr CCorner kCutDown{"Std-ScissorsPointingDown", 0.4, 0, 0, 0.3, 0};
constexpr CCorner kCutUp{"Std-ScissorsPointingUp", 0.4, 0, 0, 0.3, 0};
// Stops for the two ends of a line. The gap of 0.05 lies along the line and the pad of 0.18 across
// it, so x and y change places between the horizontal and the vertical pairs.
constexpr CCorner kStopLeft{"Std-LineStop1Left", 1, 0.05, 0, 0, 0.18};
constexpr CCorner kStopRight{"Std-LineStop1Right", 1, 0.05, 0, 0, 0.18};
constexpr CCorner kStopTop{"Std-LineStop1Top", 1, 0, 0.05, 0.18, 0};
constexpr CCorner kStopBottom{"Std-LineStop1Bottom", 1, 0, 0.05, 0.18, 0};

// One bit for each edge, so that they can be combined: kAbove | kBelow is 1 + 4 = 5, and kAround
// is 1 + 2 + 4 + 8 = 15.
enum : int { kAbove = 1, kToRight = 2, kBelow = 4, kToLeft = 8, kAround = 15 };

// One style as it stands in the table. A row may end early: with a name alone it has no edges,
// pads or lines, and its corners are defaults.
struct CRow {
    const char *name;
    int edges = 0;
    double padX = 0, padY = 0;
    // Only refers to the lines, so they must be arrays that live as long as the table, like the
    // constants above.
    std::span<const CLine> lines = {};
    CCorners corners = {};
};
// clang-format off
constexpr CRow kRows[] = {
    {"No Frame Or Separator"},
    {"Frame - Single Line", kAround, 0.02, 0.02, kSingle},
    {"Separator Above - Single Line", kAbove, 0.02, 0.02, kSingle},
    {"Separator Below - Single Line", kBelow, 0.02, 0.02, kSingle},
    {"Separator To The Left - Single Line", kToLeft, 0.02, 0.02, kSingle},
    {"Separator To The Right - Single Line", kToRight, 0.02, 0.02, kSingle},

    {"Frame - Double Line", kAround, 0.04, 0.04, kDouble, All(kSquare)},
    {"Frame - Double Line With Hollow Corners", kAround, 0.04, 0.04, kDouble, All({"Rectangle", 0.09, 0.05, 0.05})},
    {"Frame - Triple Line", kAround, 0.03, 0.03, kTriple, All(kSquare)},
    {"Frame - Triple Line With Hollow Corners", kAround, 0.03, 0.03, kTriple, All(kHollow)},
    {"Frame - Triple Line With Fancy Corners", kAround, 0, 0, kTriple, Ornaments("Std-Corner-Fancy", 0.4, 0.3)},
    {"Frame - Single Line With Curly Corners", kAround, 0, 0, kInsetSingle, Ornaments("Std-Corner-Curly", 0.7, 0.5)},
    {"Frame - Double Line With Curly Corners", kAround, 0, 0, kInsetDouble, Ornaments("Std-Corner-Curly", 0.7, 0.5)},
    {"Frame - Single Line With Floral Corners", kAround, 0, 0, kInsetSingle, Ornaments("Std-Corner-Floral", 0.7, 0.45)},
    {"Frame - Double Line With Leaves", kAround, 0, 0, kFineDouble, Ornaments("Std-Corner-Leaves", 0.9, 0.4)},
    {"Frame - Ribbons Top And Bottom", kAbove | kBelow, 0, 0.1, kRibbon},
    {"Frame - Ribbons Left And Right", kToLeft | kToRight, 0.1, 0, kRibbon},
    {"Frame - Swirl Top And Bottom", kAbove | kBelow, 0, 0.1, kSwirl},
    {"Frame - Swirl Left And Right", kToLeft | kToRight, 0.1, 0, kSwirl},
    {"Frame - Tiny Paws Walking", kAround, 0.08, 0.08, kTinyPaws},
    {"Frame - Red Paws Walking Top + Bottom", kAbove | kBelow, 0.1, 0.1, kRedPaws},
    {"Frame - Mitred Style 1", kAround, 0.03, 0.03, kMitred1},
    {"Frame - Mitred Style 2", kAround, 0.04, 0.04, kMitred2},

    {"Separator Above - Ribbons", kAbove, 0, 0.1, kRibbon},
    {"Separator Below - Ribbons", kBelow, 0, 0.1, kRibbon},
    {"Separator To The Left - Ribbons", kToLeft, 0.1, 0, kRibbon},
    {"Separator To The Right - Ribbons", kToRight, 0.1, 0, kRibbon},
    {"Separator Above - Swirl", kAbove, 0, 0.1, kSwirl},
    {"Separator Below - Swirl", kBelow, 0, 0.1, kSwirl},
    {"Separator To The Left - Swirl", kToLeft, 0.1, 0, kSwirl},
    {"Separator To The Right - Swirl", kToRight, 0.1, 0, kSwirl},
    {"Separator Above - Mitred Style 1", kAbove, 0, 0.03, kMitred1},
    {"Separator Below - Mitred Style 1", kBelow, 0, 0.03, kMitred1},
    {"Separator To The Left - Mitred Style 1", kToLeft, 0.03, 0, kMitred1},
    {"Separator To The Right - Mitred Style 1", kToRight, 0.03, 0, kMitred1},
    {"Separator Above - Mitred Style 2", kAbove, 0, 0.04, kMitred2},
    {"Separator Below - Mitred Style 2", kBelow, 0, 0.04, kMitred2},
    {"Separator To The Left - Mitred Style 2", kToLeft, 0.04, 0, kMitred2},
    {"Separator To The Right - Mitred Style 2", kToRight, 0.04, 0, kMitred2},

    {"Separator Above - Cut Line, Scissors Left", kAbove, 0, 0, kCutLine, {kCutRight, kNone, kNone, kNone}},
    {"Separator Above - Cut Line, Scissors Right", kAbove, 0, 0, kCutLine, {kNone, kCutLeft, kNone, kNone}},
    {"Separator Below - Cut Line, Scissors Left", kBelow, 0, 0, kCutLine, {kNone, kNone, kCutRight, kNone}},
    {"Separator Below - Cut Line, Scissors Right", kBelow, 0, 0, kCutLine, {kNone, kNone, kNone, kCutLeft}},
    {"Separator To The Left - Cut Line, Scissors Top", kToLeft, 0, 0, kCutLine, {kCutDown, kNone, kNone, kNone}},
    {"Separator To The Left - Cut Line, Scissors Bottom", kToLeft, 0, 0, kCutLine, {kNone, kNone, kCutUp, kNone}},
    {"Separator To The Right - Cut Line, Scissors Top", kToRight, 0, 0, kCutLine, {kNone, kCutDown, kNone, kNone}},
    {"Separator To The Right - Cut Line, Scissors Bottom", kToRight, 0, 0, kCutLine, {kNone, kNone, kNone, kCutUp}},

    {"Separator Above - Triple Line With Hollow Corners", kAbove, 0, 0.05, kTriple,
     {kHollow, kHollow, kSquare, kSquare}},
    {"Separator Below - Triple Line With Hollow Corners", kBelow, 0, 0.05, kTriple,
     {kSquare, kSquare, kHollow, kHollow}},
    {"Separator To The Left - Triple Line With Hollow Corners", kToLeft, 0.05, 0, kTriple,
     {kHollow, kSquare, kHollow, kSquare}},
    {"Separator To The Right - Triple Line With Hollow Corners", kToRight, 0.05, 0, kTriple,
     {kSquare, kHollow, kSquare, kHollow}},

    {"Separator Above - Single Line With Decorative Stops", kAbove, 0, 0, kStopLine,
     {kStopLeft, kStopRight, kNone, kNone}},
    {"Separator Below - Single Line With Decorative Stops", kBelow, 0, 0, kStopLine,
     {kNone, kNone, kStopLeft, kStopRight}},
    {"Separator To The Left - Single Line With Decorative Stops", kToLeft, 0, 0, kStopLine,
     {kStopTop, kNone, kStopBottom, kNone}},
    {"Separator To The Right - Single Line With Decorative Stops", kToRight, 0, 0, kStopLine,
     {kNone, kStopTop, kNone, kStopBottom}},
};
// clang-format on

CFrameStyle MakeStyle(const CRow &row) {
    CFrameStyle style;
    // Each edge tests its own bit: a row with kAbove | kBelow, 5, switches on top and bottom and
    // leaves right and left off.
    style.m_top = (row.edges & kAbove) != 0;
    style.m_right = (row.edges & kToRight) != 0;
    style.m_bottom = (row.edges & kBelow) != 0;
    style.m_left = (row.edges & kToLeft) != 0;
    style.m_padX = Inches(row.padX);
    style.m_padY = Inches(row.padY);
    // Copies as many lines as the row has, without a check against the room in m_lines. The
    // longest rows, triple lines and red paws, need five places. Lines after the last one copied
    // keep the defaults of CFrameStyle.
    std::ranges::transform(row.lines, style.m_lines.begin(), [](const CLine &line) {
        return CFrameLine{Inches(line.size), line.tiling, line.colour, line.picture, CSwitch(line.stretch)};
    });
    // Corners are copied by position, so the table and m_corners must have the same order: top
    // left, top right, bottom left, bottom right.
    std::ranges::transform(row.corners, style.m_corners.begin(), [](const CCorner &corner) {
        return CFrameCorner{.pictureStyle = corner.picture,
                            .size = Inches(corner.size),
                            .gapX = Inches(corner.gapX),
                            .gapY = Inches(corner.gapY),
                            .padX = Inches(corner.padX),
                            .padY = Inches(corner.padY)};
    });
    return style;
}

struct CNamedStyle {
    CString name;
    CFrameStyle style;
};

// Keeps the order of the table. kNoFrame and kSingleLineFrame are the indices 0 and 1, so the
// first two rows must stay where they are.
std::vector<CNamedStyle> BuildStandardFrameStyles() {
    std::vector<CNamedStyle> styles;
    for (const CRow &row : kRows)
        styles.push_back({row.name, MakeStyle(row)});
    return styles;
}

// The list is made at the first call and shared by all later ones.
const std::vector<CNamedStyle> &GetStyles() {
    static const std::vector<CNamedStyle> styles = BuildStandardFrameStyles();
    return styles;
}

} // namespace

// Counts the rows of the table itself, so it does not need the styles to be built.
int GetStandardFrameStyleCount() { return int(std::size(kRows)); }
// The index is not checked here or in the next function: it must be from 0 to one less than the
// count.
const CFrameStyle &GetStandardFrameStyle(int index) { return GetStyles()[index].style; }
const CString &GetStandardFrameStyleName(int index) { return GetStyles()[index].name; }

// Goes through the names in table order and returns the first match. The result points into the
// shared list, so whoever wants to vary a style copies it first.
const CFrameStyle *FindStandardFrameStyle(const CString &name) {
    for (const CNamedStyle &standard : GetStyles())
        if (standard.name.CompareNoCase(name) == 0)
            return &standard.style;
    return nullptr;
}
