#include "tools/drawings/motifs.h"

namespace {

struct CLeaf {
    double x, y, turn, size;

    std::vector<CLine> Draw(double bulge) const { return Leaf({x, y}, CSpot{x, y} + Turn(turn)({size, 0}), bulge); }
};

} // namespace

static CDrawing Half(const CDrawing &h, double s = 1) { // a corner is symmetrical about its diagonal
    CDrawing p{s, s, {}};
    p.Add(h, {});
    p.Add(h, CMatrix{0, 1, 1, 0, 0, 0});
    return p;
}

CDrawing CornerLeaves() {
    CDrawing h{1, 1, {}};
    CLine stem = Curve({{.13, .13}, {.30, .075}, {.52, .10}, {.74, .058}, {.985, .054}});
    h.Fill(kInk, {Brush(stem, Thin(.020, .006))});
    for (CLeaf l : {CLeaf{.30, .078, -24, .13},
                    {.37, .080, 42, .20},
                    {.46, .096, -28, .12},
                    {.53, .100, 40, .18},
                    {.62, .088, -26, .11},
                    {.69, .074, 38, .15},
                    {.78, .063, -20, .09},
                    {.84, .062, 34, .12},
                    {.93, .062, 26, .08}})
        h.Fill(kInk, l.Draw(.21));
    CDrawing p = Half(h);
    p.Fill(kInk, Leaf({.13, .13}, {.36, .36}, .20));
    p.Fill(kInk, Leaf({.13, .13}, {.015, .015}, .22));
    return p;
}

CDrawing CornerCurly() {
    CDrawing h{1, 1, {}};
    h.Fill(kInk,
           {Brush(Curve({{.985, .093},
                         {.78, .088},
                         {.56, .098},
                         {.39, .155},
                         {.345, .255},
                         {.42, .325},
                         {.52, .295},
                         {.535, .215},
                         {.47, .185},
                         {.435, .225}}),
                  Taper(.052)),
            Brush(Curve({{.66, .092}, {.74, .130}, {.76, .185}, {.71, .235}, {.645, .215}, {.645, .155}, {.69, .145}}),
                  Taper(.034)),
            Brush(Curve({{.42, .135}, {.30, .09}, {.20, .10}, {.135, .135}}), Thin(.034, .014)),
            Ellipse({.437, .224}, .026, .026), Ellipse({.688, .150}, .020, .020)});
    CDrawing p = Half(h);
    p.Fill(kInk, Leaf({.135, .135}, {.335, .335}, .20));
    p.Fill(kInk, {Ellipse({.09, .09}, .036, .036)});
    return p;
}

CDrawing CornerFancy() { // the three lines of its frame run into a knot
    CDrawing h{1, 1, {}};
    for (int i = 0; i < 3; i++) {
        double o = .025 + i * .10;
        h.Fill(kInk, {{{.62, o - .025}, {1, o - .025}, {1, o + .025}, {.62, o + .025}}});
    }
    h.Fill(kInk,
           {Brush(Curve({{.64, .025}, {.40, .025}, {.16, .06}, {.06, .16}}), Thin(.05, .05)),
            Brush(Curve({{.64, .225}, {.50, .24}, {.44, .33}, {.50, .42}, {.60, .40}, {.60, .33}}), Thin(.05, .022)),
            Brush(Curve({{.64, .125}, {.44, .13}, {.30, .20}}), Thin(.05, .03))});
    CDrawing p = Half(h);
    for (int i = 0; i < 4; i++) {
        double a = 45 + i * 90;
        p.Fill(kInk, Leaf({.30, .30}, {.30 + .17 * cos(a * kDegree), .30 + .17 * sin(a * kDegree)}, .30));
    }
    p.Fill(kInk, {Ellipse({.30, .30}, .035, .035)});
    return p;
}

CDrawing CornerFloral() {
    CDrawing h{1, 1, {}};
    h.Fill(kInk, {Brush(Curve({{.24, .20}, {.42, .08}, {.62, .13}, {.80, .09}, {.985, .093}}), Thin(.018, .008)),
                  Brush(Curve({{.62, .13}, {.70, .20}, {.79, .20}, {.82, .15}}), Thin(.012, .006)),
                  Ellipse({.825, .148}, .022, .022)});
    for (CLeaf l : {CLeaf{.40, .09, -10, .17},
                    {.46, .085, 55, .17},
                    {.60, .128, -40, .13},
                    {.72, .098, -18, .11},
                    {.85, .090, 32, .11}})
        h.Fill(kInk, l.Draw(.20));
    for (CSpot c : {CSpot{.56, .235}})
        for (int i = 0; i < 5; i++) {
            double a = (i * 72 - 90) * kDegree;
            h.Fill(kInk, {Ellipse(c + CSpot{cos(a) * .042, sin(a) * .042}, .034, .024, i * 72 - 90)});
        }
    CDrawing p = Half(h);
    CSpot c{.20, .20};
    for (int i = 0; i < 6; i++) {
        double g = i * 60 + 15, a = g * kDegree;
        CSpot d{cos(a), sin(a)}, n{-d.y, d.x};
        p.Fill(kInk, {Curve({c + d * .035, c + d * .085 + n * .050, c + d * .150 + n * .052, c + d * .172 + n * .012,
                             c + d * .158, c + d * .172 - n * .012, c + d * .150 - n * .052, c + d * .085 - n * .050},
                            true)});
    }
    p.Fill(kWhite, {Ellipse(c, .040, .040)});
    p.Fill(kInk, {Ellipse(c, .026, .026)});
    return p;
}

CDrawing LineStop() { // 1 x .123
    CDrawing p{1, .123, {}};
    double m = .0615;
    p.Fill(kInk, {{{.62, m - .009}, {1, m - .009}, {1, m + .009}, {.62, m + .009}},
                  Ellipse({.05, m}, .028, .028),
                  Ellipse({.60, m}, .030, .030)});
    for (int s : {-1, 1})
        p.Fill(kInk, {Brush(Curve({{.60, m}, {.50, m + s * .046}, {.36, m + s * .040}, {.22, m + s * .012}, {.10, m}}),
                            Taper(.026, .004)),
                      Brush(Curve({{.36, m + s * .030}, {.30, m + s * .052}, {.24, m + s * .046}}), Thin(.012, .004))});
    p.Fill(kInk, Leaf({.52, m}, {.24, m}, .09));
    return p;
}

CDrawing Scissors() { // .4 x .27, cutting to the right
    CDrawing p{.4, .27, {}};
    double m = .135;
    for (int s : {-1, 1}) {
        p.Fill(kInk, {Curve({{.165, m - s * .012},
                             {.27, m + s * .008},
                             {.397, m + s * .038},
                             {.30, m + s * .040},
                             {.19, m + s * .020},
                             {.150, m + s * .006}},
                            true)});
        CLine ring = Ellipse({.072, m + s * .070}, .060, .042, s * -24),
              hole = Ellipse({.072, m + s * .070}, .036, .021, s * -24);
        p.Fill(kInk, {ring, Brush(Curve({{.115, m + s * .048}, {.150, m + s * .018}, {.185, m - s * .004}}),
                                  Thin(.026, .020))});
        p.Fill(kWhite, {hole});
    }
    p.Fill(kWhite, {Ellipse({.178, m}, .008, .008)});
    return p;
}
