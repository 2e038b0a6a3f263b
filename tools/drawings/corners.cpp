/*
 * Draws corner ornaments on a 1 x 1 square, a line end and a pair of scissors, with y growing
 * downwards. A corner starts as the half along its upper edge; Mirrored adds the same half along
 * the left edge, and what lies on or around the diagonal is filled once afterwards. Later shapes
 * cover earlier ones, so white fills come after the ink they cut into.
 */
#include "tools/drawings/motifs.h"

namespace {

struct CLeaf {
    double x, y, turn, size;

    // The leaf ends at the distance size in the direction turn, and a negative turn points
    // upwards: {.30, .078, -24, .13} ends near (.419, .025).
    std::vector<CLine> Draw(double bulge) const { return Leaf({x, y}, CSpot{x, y} + Turn(turn)({size, 0}), bulge); }
};

// A level line that comes from the right and runs into a curve.
CLine LeadInto(double fromX, const CLine &curve) {
    // The steps end just before the curve's own first point, so that it is not doubled. The curve
    // must not be empty.
    constexpr int kSteps = 16;
    CLine line;
    for (int i = 0; i < kSteps; i++)
        line.push_back({fromX + (curve[0].x - fromX) * i / kSteps, curve[0].y});
    line.insert(line.end(), curve.begin(), curve.end());
    return line;
}

// It hangs from that spot and winds inwards, against the clock.
CLine Curl(CSpot top, double radius) { return Spiral(top + CSpot{0, radius}, -90, -540, radius, radius / 4); }

} // namespace

// A corner is symmetrical about its diagonal.
static CDrawing Mirrored(const CDrawing &half) {
    CDrawing whole = half;
    // The matrix swaps x and y: (.30, .08) goes to (.08, .30).
    whole.Add(half, CMatrix{0, 1, 1, 0, 0, 0});
    return whole;
}

CDrawing CornerLeaves() {
    CDrawing half{1, 1, {}};
    CLine stem = Curve({{.13, .13}, {.30, .075}, {.52, .10}, {.74, .058}, {.985, .054}});
    half.Fill(kInk, {Brush(stem, Thin(.020, .006))});
    for (CLeaf leaf : {CLeaf{.30, .078, -24, .13},
                       {.37, .080, 42, .20},
                       {.46, .096, -28, .12},
                       {.53, .100, 40, .18},
                       {.62, .088, -26, .11},
                       {.69, .074, 38, .15},
                       {.78, .063, -20, .09},
                       {.84, .062, 34, .12},
                       {.93, .062, 26, .08}})
        half.Fill(kInk, leaf.Draw(.21));
    CDrawing whole = Mirrored(half);
    whole.Fill(kInk, Leaf({.13, .13}, {.36, .36}, .20));
    whole.Fill(kInk, Leaf({.13, .13}, {.015, .015}, .22));
    return whole;
}

CDrawing CornerCurly() {
    constexpr double kLine = .093;
    // Both curls hang from the height of the line, which comes from .99, passes over the small one
    // at .78 and ends in the large one at .50.
    const CLine large = Curl({.50, kLine}, .15), small = Curl({.78, kLine}, .085);
    CDrawing half{1, 1, {}};
    half.Fill(kInk, {Brush(LeadInto(.99, large), Taper(.046, .012)), Ellipse(large.back(), .030, .030),
                     Brush(small, Taper(.026, .010)), Ellipse(small.back(), .019, .019),
                     Brush(Curve({{.41, .135}, {.31, .090}, {.21, .095}, {.135, .135}}), Thin(.030, .012))});
    CDrawing whole = Mirrored(half);
    whole.Fill(kInk, Leaf({.135, .135}, {.335, .335}, .20));
    whole.Fill(kInk, {Ellipse({.09, .09}, .036, .036)});
    return whole;
}

CDrawing CornerFancy() { // two lines of its frame go round a flower; the third curls up before it
    constexpr double kMiddle = .36, kWidth = .05, kEnd = 1 - kWidth / 2;
    CDrawing half{1, 1, {}};
    // Each arc begins above the flower and turns 135 degrees, 90 of them past the diagonal. With
    // its mirror image it goes half way round, from the upper right to the lower left.
    for (double y : {.025, .125})
        half.Fill(kInk, {Brush(LeadInto(kEnd, Spiral({kMiddle, kMiddle}, -90, -135, kMiddle - y, kMiddle - y)),
                               Thin(kWidth, kWidth))});
    const CLine curl = Curl({.70, .225}, .135);
    // As wide as the other two lines at u 0, then thinner with the square of u: .042 at .5 and
    // .018 at 1.
    half.Fill(kInk, {Brush(LeadInto(kEnd, curl), [](double u) { return kWidth - .032 * u * u; }),
                     Ellipse(curl.back(), .032, .032)});

    CDrawing whole = Mirrored(half);
    for (double turn : {45, 135, 225, 315})
        whole.Fill(kInk, CLeaf{kMiddle, kMiddle, turn, .17}.Draw(.26));
    whole.Fill(kInk, {Ellipse({kMiddle, kMiddle}, .03, .03)});
    return whole;
}

CDrawing CornerFloral() {
    CDrawing half{1, 1, {}};
    half.Fill(kInk, {Brush(Curve({{.24, .20}, {.42, .08}, {.62, .13}, {.80, .09}, {.985, .093}}), Thin(.018, .008)),
                     Brush(Curve({{.62, .13}, {.70, .20}, {.79, .20}, {.82, .15}}), Thin(.012, .006)),
                     Ellipse({.825, .148}, .022, .022)});
    for (CLeaf leaf : {CLeaf{.40, .09, -10, .17},
                       {.46, .085, 55, .17},
                       {.60, .128, -40, .13},
                       {.72, .098, -18, .11},
                       {.85, .090, 32, .11}})
        half.Fill(kInk, leaf.Draw(.20));
    for (int turn = -90; turn < 270; turn += 72) // the petals of a small flower
        half.Fill(kInk, {Ellipse(CSpot{.56, .235} + Turn(turn)({.042, 0}), .034, .024, turn)});
    CDrawing whole = Mirrored(half);
    CSpot c{.20, .20};
    for (int i = 0; i < 6; i++) {
        // d points out along the petal and n across it. The start at 15 degrees makes the six
        // petals symmetrical about the diagonal, 15 with 75 and 135 with 315, like the halves
        // around them.
        double g = i * 60 + 15, a = g * kDegree;
        CSpot d{cos(a), sin(a)}, n{-d.y, d.x};
        // Goes out along one side and back along the other; the point at .158 between two at .172
        // puts a notch into the tip.
        whole.Fill(kInk,
                   {Curve({c + d * .035, c + d * .085 + n * .050, c + d * .150 + n * .052, c + d * .172 + n * .012,
                           c + d * .158, c + d * .172 - n * .012, c + d * .150 - n * .052, c + d * .085 - n * .050},
                          true)});
    }
    // Covers the inner ends of the petals, which begin .035 from the centre; the smaller dot of
    // ink then leaves a white ring .014 wide.
    whole.Fill(kWhite, {Ellipse(c, .040, .040)});
    whole.Fill(kInk, {Ellipse(c, .026, .026)});
    return whole;
}

CDrawing LineStop() { // 1 x .123: a leaf between beads, held by two curls
    constexpr double kMiddle = .0615, kHalfLine = .009;
    // Flipped, the curl stands on the middle line instead of hanging from it, and rises by no more
    // than .058, which keeps it inside the drawing.
    const CLine curl = Curl({0, 0}, .029) * Scale(1, -1) * Move(.56, kMiddle);
    CDrawing upper{1, 2 * kMiddle, {}};
    upper.Fill(kInk, {Brush(LeadInto(.70, curl), Thin(.016, .005)), Ellipse(curl.back(), .008, .008)});

    CDrawing whole = upper;
    // y becomes .123 - y, which leaves the middle line where it is, so both curls spring from it.
    whole.Add(upper, Scale(1, -1).Then(Move(0, 2 * kMiddle)));
    whole.Fill(
        kInk,
        {{{.44, kMiddle - kHalfLine}, {1, kMiddle - kHalfLine}, {1, kMiddle + kHalfLine}, {.44, kMiddle + kHalfLine}},
         Ellipse({.03, kMiddle}, .016, .016),
         Ellipse({.45, kMiddle}, .024, .024)});
    whole.Fill(kInk, Leaf({.44, kMiddle}, {.07, kMiddle}, .14));
    return whole;
}

CDrawing Scissors() { // .4 x .27, cutting to the right
    CDrawing whole{.4, .27, {}};
    double m = .135;
    // Each pass draws one half, above the middle m for -1 and below it for 1, as mirror images.
    for (int s : {-1, 1}) {
        whole.Fill(kInk, {Curve({{.165, m - s * .012},
                                 {.27, m + s * .008},
                                 {.397, m + s * .038},
                                 {.30, m + s * .040},
                                 {.19, m + s * .020},
                                 {.150, m + s * .006}},
                                true)});
        CLine ring = Ellipse({.072, m + s * .070}, .060, .042, s * -24),
              hole = Ellipse({.072, m + s * .070}, .036, .021, s * -24);
        whole.Fill(kInk, {ring, Brush(Curve({{.115, m + s * .048}, {.150, m + s * .018}, {.185, m - s * .004}}),
                                      Thin(.026, .020))});
        whole.Fill(kWhite, {hole});
    }
    // Comes after both halves, or the ink of the second would cover it.
    whole.Fill(kWhite, {Ellipse({.178, m}, .008, .008)});
    return whole;
}
