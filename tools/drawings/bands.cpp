#include "tools/drawings/motifs.h"

#include <algorithm>

CDrawing Ribbon() { // .8 x .3: two ribbons twisted round each other
    CDrawing p{.8, .3, {}};
    constexpr std::uint32_t kBlue = 0x2F5597, kGold = 0xD9A441;
    auto strand = [&](std::uint32_t rgb, double side, double from, double to) {
        for (double w : {.098, .080, .020}) {
            CLine l;
            for (int i = 0; i <= 24; i++) {
                double x = from + (to - from) * i / 24;
                l.push_back({x, .15 + side * .082 * std::cos(x / .8 * 2 * kPi)});
            }
            CLine up, low;
            for (auto q : l) {
                up.push_back({q.x, q.y - w / 2});
                low.push_back({q.x, q.y + w / 2});
            }
            up.insert(up.end(), low.rbegin(), low.rend());
            p.Fill(w == .098 ? kWhite : w == .080 ? rgb : kWhite, {up});
        }
    };
    strand(kGold, 1, 0, .4);
    strand(kBlue, -1, 0, .4);
    strand(kBlue, -1, .4, .8);
    strand(kGold, 1, .4, .8);
    return p;
}

CDrawing Swirl() { // .9 x .3: a running scroll, all of it inside its piece
    CDrawing p{.9, .3, {}};
    CLine wave;
    for (int i = 0; i <= 60; i++) {
        double x = i * .9 / 60;
        wave.push_back({x, .15 + .105 * std::cos(x / .9 * 2 * kPi)});
    }
    p.Fill(kInk, {Brush(wave, Thin(.016, .016))});
    for (int s : {1, -1}) {
        double x = s > 0 ? .45 : .0;
        auto y = [&](double v) { return .15 + s * v; };
        auto scroll = [&](double c, double dir) {
            p.Fill(kInk, {Brush(Curve({{c + dir * .215, y(-.005)},
                                       {c + dir * .15, y(.088)},
                                       {c + dir * .045, y(.110)},
                                       {c - dir * .03, y(.055)},
                                       {c - dir * .005, y(-.012)},
                                       {c + dir * .06, y(-.010)},
                                       {c + dir * .075, y(.035)}}),
                                Taper(.026, .007)),
                          Ellipse({c + dir * .074, y(.034)}, .014, .014)});
        };
        if (s > 0)
            scroll(x - .01, 1);
        else {
            scroll(x + .04, 1);
            scroll(.86, -1);
        }
    }
    return p;
}

CDrawing Band(const CDrawing &what, double w, double h, double size,
              std::vector<std::array<double, 3>> at) { // x, y, turn
    CDrawing p{w, h, {}};
    for (auto &a : at)
        p.Add(what, Move(-.5, -.5).Then(Scale(size, size)).Then(Turn(a[2])).Then(Move(a[0], a[1])));
    return p;
}

CDrawing Words(const std::vector<std::string> &lines, double x, double nib, bool flourish) { // x: height of a small x
    double w = 0;
    for (auto &l : lines)
        w = std::max(w, LetterWidth(l) * x);
    double side = flourish ? 1.5 * x : .55 * x, lead = 3.1 * x;
    CDrawing p{w + 2 * side, lead * (lines.size() - 1) + (flourish ? 4.6 : 3.1) * x, {}};
    for (std::size_t i = 0; i < lines.size(); i++) {
        double left = (p.width - LetterWidth(lines[i]) * x) / 2, base = (flourish ? 2.7 : 2.15) * x + i * lead;
        p.Fill(kInk, Lettering(lines[i], nib, .16) * Scale(x, x) * Move(left, base));
    }
    if (flourish) {
        double y = p.height - .75 * x, m = p.width / 2;
        for (int s : {-1, 1}) {
            p.Fill(kInk, {Brush(Curve({{m, y},
                                       {m + s * .22 * w, y - .32 * x},
                                       {m + s * .42 * w, y + .16 * x},
                                       {m + s * .55 * w, y - .10 * x},
                                       {m + s * .53 * w, y - .55 * x},
                                       {m + s * .47 * w, y - .42 * x}}),
                                Taper(.13 * x, .02 * x)),
                          Ellipse({m + s * .47 * w, y - .42 * x}, .075 * x, .075 * x)});
            p.Fill(kInk, Leaf({m + s * .25 * x, y}, {m + s * 1.5 * x, y + .12 * x}, .16));
        }
        p.Fill(kInk, {Ellipse({m, y}, .13 * x, .13 * x)});
    }
    return p;
}
