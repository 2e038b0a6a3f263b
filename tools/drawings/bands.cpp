/*
 * Draws bands, scrolls and lettering as filled outlines, with y growing downwards. Each drawing is
 * built up in order, and a later shape covers an earlier one. Figures that repeat are drawn once
 * and added again through a matrix.
 */
#include "tools/drawings/motifs.h"

#include <algorithm>

// A piece of a wave that begins at the upper (-1) or lower (1) side of its band.
static CLine Strand(double side, double from, double to, double width) {
    constexpr int kSteps = 24;
    CLine upper, lower;
    for (int i = 0; i <= kSteps; i++) {
        // One full wave is .8 long, so a strand leaves the band at the height at which it enters.
        // With side -1 its middle goes from y .068 at x 0 through .15 at .2 to .232 at .4.
        const double x = from + (to - from) * i / kSteps, y = .15 + side * .082 * std::cos(x / .8 * 2 * kPi);
        upper.push_back({x, y - width / 2});
        lower.push_back({x, y + width / 2});
    }
    // The lower edge is appended backwards, so that the outline goes round the strand instead of
    // crossing itself.
    upper.insert(upper.end(), lower.rbegin(), lower.rend());
    return upper;
}

CDrawing Ribbon() { // .8 x .3: two ribbons twisted round each other
    constexpr std::uint32_t kBlue = 0x2F5597, kGold = 0xD9A441;
    CDrawing band{.8, .3, {}};
    const auto lay = [&](std::uint32_t rgb, double side, double from, double to) {
        band.Fill(kWhite, {Strand(side, from, to, .098)}); // sets it off from the one below
        band.Fill(rgb, {Strand(side, from, to, .080)});
        band.Fill(kWhite, {Strand(side, from, to, .020)});
    };
    // The ribbon laid later is on top: blue where they cross at x .2, gold at .6. The order
    // changes at .4, where they are farthest apart and do not touch.
    lay(kGold, 1, 0, .4);
    lay(kBlue, -1, 0, .4);
    lay(kBlue, -1, .4, .8);
    lay(kGold, 1, .4, .8);
    return band;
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
    // The second half is upside down: y becomes .3 - y, so the wave's end at .15 meets the next
    // start, and the crest at .038 turns into a trough at .262.
    both.Add(crest, Scale(1, -1).Then(Move(kHalf, .3)));
    return both;
}

CDrawing Band(const CDrawing &figure, double width, double height, double size,
              std::vector<std::array<double, 3>> places) {
    CDrawing band{width, height, {}};
    // Scaling and turning work about (0, 0), so the middle of the 1 x 1 figure goes there first
    // and to its place last.
    for (const auto &[x, y, turn] : places)
        band.Add(figure, Move(-.5, -.5).Then(Scale(size, size)).Then(Turn(turn)).Then(Move(x, y)));
    return band;
}

// A rule that runs that far from (0, 0) to both sides and curls up there.
static CDrawing Flourish(double reach) {
    constexpr double kCurl = .42;
    CLine rule;
    // Stops short of 48, where the height is .20 again: the spiral begins on that very spot and
    // supplies it.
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

CDrawing Words(const std::vector<std::string> &lines, double size, double nib, bool flourish) {
    double longest = 0;
    for (const std::string &line : lines)
        longest = std::max(longest, LetterWidth(line) * size);
    const double margin = (flourish ? 1.5 : .55) * size, lead = 3.1 * size;
    // Two plain lines of size .1 make a height of .31 + .31 = .62, with their bases at .215 and
    // .525.
    CDrawing words{longest + 2 * margin, lead * (lines.size() - 1) + (flourish ? 4.6 : 3.1) * size, {}};
    for (std::size_t i = 0; i < lines.size(); i++) {
        const double left = (words.width - LetterWidth(lines[i]) * size) / 2;
        const double base = (flourish ? 2.7 : 2.15) * size + i * lead;
        words.Fill(kInk, Lettering(lines[i], nib, .16) * Scale(size, size) * Move(left, base));
    }
    // Dividing by size cancels the scaling below, so the rule reaches .48 of the longest line to
    // each side, whatever the size.
    if (flourish)
        words.Add(Flourish(.48 * longest / size),
                  Scale(size, size).Then(Move(words.width / 2, words.height - .55 * size)));
    return words;
}
