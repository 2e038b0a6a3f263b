/*
 * Builds the animal, wreath and bone pictures from hand-set coordinates in inches. Each function
 * starts an empty CDrawing, smooths a few points with Curve, adds ellipses, strokes or leaves, and
 * hands them to Fill in the colours the caller chose. Shapes are painted in the order of the Fill
 * calls, so what lies behind has to be filled first. Parts within one Fill share a colour and
 * merge where they overlap.
 */
#include "tools/drawings/motifs.h"

CDrawing Paw(std::uint32_t rgb) {
    CDrawing figure{1, 1, {}};
    // The points pair up about x = .5, such as .36 with .64 and .235 with .765. Move both of a
    // pair to keep the pad even.
    CLine pad = Curve({{.50, .47},
                       {.64, .545},
                       {.755, .69},
                       {.765, .81},
                       {.68, .875},
                       {.58, .85},
                       {.50, .835},
                       {.42, .85},
                       {.32, .875},
                       {.235, .81},
                       {.245, .69},
                       {.36, .545}},
                      true);
    // The toes mirror each other too: a negative turn leans the top of a left toe outwards to the
    // left, and the same positive turn leans its partner to the right.
    figure.Fill(rgb, {pad, Ellipse({.375, .265}, .088, .145, -8), Ellipse({.625, .265}, .088, .145, 8),
                      Ellipse({.175, .455}, .078, .13, -24), Ellipse({.825, .455}, .078, .13, 24)});
    return figure;
}

CDrawing Head(std::uint32_t coat, std::uint32_t ear, std::uint32_t dark) {
    CDrawing figure{1, 1, {}};
    // The head looks left: the outline starts at the muzzle, runs over the crown and down the
    // neck, and returns along the jaw.
    figure.Fill(coat, {Curve({{.055, .475}, {.075, .43}, {.20, .385}, {.33, .345}, {.385, .27},  {.47, .185},
                              {.60, .145},  {.72, .175}, {.80, .27},  {.86, .45},  {.915, .63},  {.965, .80},
                              {.86, .90},   {.70, .955}, {.52, .95},  {.475, .89}, {.505, .82},  {.49, .75},
                              {.41, .70},   {.28, .675}, {.16, .645}, {.105, .60}, {.115, .565}, {.075, .54}},
                             true)});
    // The ear lies within the coat's outline, so it shows only because it is filled later.
    figure.Fill(ear, {Curve({{.575, .245},
                             {.66, .215},
                             {.76, .29},
                             {.83, .43},
                             {.845, .575},
                             {.80, .685},
                             {.72, .70},
                             {.65, .62},
                             {.60, .50},
                             {.565, .37}},
                            true)});
    // Eye, nose and mouth come last, on top of the coat. The mouth is an open curve, which has no
    // area until Brush widens it; it thins from .014 by the nose to .003 at its far end.
    figure.Fill(dark, {Ellipse({.425, .335}, .022, .017, -10),
                       Curve({{.05, .475}, {.07, .43}, {.125, .42}, {.135, .46}, {.10, .50}, {.06, .515}}, true),
                       Brush(Curve({{.095, .565}, {.19, .575}, {.29, .585}, {.36, .56}}), Thin(.014, .003))});
    return figure;
}

CDrawing Dog(std::uint32_t coat, std::uint32_t shade, std::uint32_t dark) {
    CDrawing figure{1.3, 1, {}};
    // The two far legs go first. Their tops, at y = .50, reach above the belly line at about .56,
    // so the coat covers the joints.
    figure.Fill(shade, {Curve({{.52, .50},
                               {.555, .66},
                               {.56, .80},
                               {.575, .925},
                               {.56, .965},
                               {.48, .965},
                               {.485, .94},
                               {.51, .92},
                               {.50, .78},
                               {.46, .6}},
                              true),
                        Curve({{.86, .50},
                               {.93, .62},
                               {.895, .72},
                               {.90, .83},
                               {.915, .93},
                               {.885, .965},
                               {.81, .965},
                               {.815, .94},
                               {.845, .92},
                               {.83, .80},
                               {.835, .70},
                               {.80, .56}},
                              true)});
    // One outline for the whole near side: from the nose over head, back and tail, down the hind
    // leg, along the belly, round the front leg and up the chest to the jaw.
    figure.Fill(
        coat, {Curve({{.045, .235}, {.06, .20},   {.135, .175}, {.175, .125}, {.235, .085}, {.31, .095},  {.355, .15},
                      {.40, .235},  {.47, .285},  {.60, .305},  {.76, .295},  {.90, .29},   {.98, .31},   {1.06, .27},
                      {1.13, .18},  {1.20, .07},  {1.235, .06}, {1.225, .13}, {1.16, .27},  {1.08, .365}, {1.055, .45},
                      {1.045, .53}, {1.075, .62}, {1.045, .72}, {1.055, .84}, {1.065, .93}, {1.03, .965}, {.955, .965},
                      {.96, .94},   {.995, .92},  {.975, .80},  {.97, .70},   {.92, .60},   {.86, .545},  {.74, .56},
                      {.60, .575},  {.50, .575},  {.475, .66},  {.47, .80},   {.475, .925}, {.455, .965}, {.375, .965},
                      {.38, .94},   {.41, .92},   {.40, .78},   {.385, .62},  {.345, .54},  {.30, .45},   {.285, .36},
                      {.25, .305},  {.17, .30},   {.09, .29},   {.06, .27}},
                     true)});
    // The ear has the colour of the far legs but needs a Fill of its own, because the coat must
    // come between them.
    figure.Fill(
        shade,
        {Curve({{.255, .115}, {.31, .12}, {.35, .19}, {.355, .27}, {.32, .315}, {.28, .285}, {.255, .21}}, true)});
    figure.Fill(dark, {Ellipse({.195, .165}, .011, .010), Ellipse({.055, .232}, .017, .014)});
    return figure;
}

CDrawing Wreath(std::uint32_t rgb) { // 2 x 2, open at the top, leaves in pairs along two arcs
    CDrawing figure{2, 2, {}};
    for (int side : {-1, 1})
        for (int i = 0; i <= 13; i++) {
            // 90 degrees is the bottom, as y grows downwards. On side 1 the angle runs from 84 to
            // -52.5, which is 37.5 short of the top; side -1 mirrors it, so the gap at the top
            // spans 75 degrees.
            double a = 90 - side * (6 + i * 10.5), r = .80;
            CSpot c{1 + r * cos(a * kDegree), 1 + r * sin(a * kDegree)};
            // The direction in which the arc climbs, in radians. Leaves shrink on the way up, from
            // .24 to .162.
            double along = (a - side * 90) * kDegree, s = .24 - i * .006;
            for (int out : {-1, 1}) {
                // The .50 is in radians, some 29 degrees to either side of the arc.
                double g = along + side * out * .50;
                figure.Fill(rgb, Leaf(c, c + CSpot{cos(g) * s, sin(g) * s}, .17));
            }
        }
    return figure;
}

CDrawing Bone(std::uint32_t rgb, std::uint32_t rim) {
    const auto outline = [](double grown) {
        // The shaft is .13 wide in the middle and .22 at its ends. The fourth power keeps it slim
        // for long: a quarter of the way along it is still only about .136. The growth counts
        // twice because a width covers both sides.
        std::vector<CLine> parts{Brush(Curve({{.25, .5}, {.5, .5}, {.75, .5}}),
                                       [=](double u) { return 2 * grown + .13 + .09 * std::pow(2 * u - 1, 4); })};
        for (double x : {.17, .83})
            for (double y : {.405, .595})
                parts.push_back(Ellipse({x, y}, .105 + grown, .105 + grown));
        return parts;
    };
    CDrawing figure{1, 1, {}};
    // The larger outline goes underneath, so a rim of .014 stays visible round the second one.
    figure.Fill(rim, outline(.014));
    figure.Fill(rgb, outline(0));
    return figure;
}
