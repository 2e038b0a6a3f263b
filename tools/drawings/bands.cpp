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
    constexpr double kHalf = .45, kMiddle = .15, kSwing = .112;
    CLine wave;
    for (int i = 0; i <= 36; i++)
        wave.push_back({kHalf * i / 36, kMiddle - kSwing * std::sin(kPi * i / 36)});
    const CLine curl = Spiral({kHalf / 2, kMiddle}, -90, 400, kSwing, .022);

    CDrawing crest{kHalf, .3, {}};
    crest.Fill(kInk, {Brush(wave, Taper(.022, .011)), Brush(curl, Thin(.020, .007)), Ellipse(curl.back(), .016, .016)});
    crest.Fill(kInk, Leaf({.395, .108}, {.448, .012}, .24));
    CDrawing both = crest.Placed(2 * kHalf, .3, {});
    both.Add(crest, Scale(1, -1).Then(Move(kHalf, .3)));
    return both;
}

CDrawing Band(const CDrawing &what, double w, double h, double size,
              std::vector<std::array<double, 3>> at) { // x, y, turn
    CDrawing p{w, h, {}};
    for (auto &a : at)
        p.Add(what, Move(-.5, -.5).Then(Scale(size, size)).Then(Turn(a[2])).Then(Move(a[0], a[1])));
    return p;
}

// A rule that runs that far from (0, 0) to both sides and curls up there.
static CDrawing Flourish(double reach) {
    constexpr double kCurl = .42;
    CLine rule;
    for (int i = 2; i < 48; i++)
        rule.push_back({reach * i / 48, .20 - .17 * (1 - std::cos(2 * kPi * (i + 8) / 56))});
    for (CSpot spot : Spiral({reach, .20 - kCurl}, 90, -380, kCurl, .09))
        rule.push_back(spot);

    CDrawing half{reach, 1, {}};
    half.Fill(kInk, {Brush(rule, Taper(.12, .025)), Ellipse(rule.back(), .075, .075)});
    half.Fill(kInk, Leaf({.22, .08}, {1.45, .30}, .16));
    CDrawing both = half.Placed(2 * reach, 1, Scale(-1, 1));
    both.Add(half, {});
    both.Fill(kInk, {Ellipse({0, .05}, .13, .13)});
    return both;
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
    if (flourish)
        p.Add(Flourish(.48 * w / x), Scale(x, x).Then(Move(p.width / 2, p.height - .55 * x)));
    return p;
}
