/*
 * Turns points into polylines and fillable outlines. Curve, Ellipse and Spiral make lines, Brush
 * and Nib give a line thickness, and Leaf joins curves into two half blades. A CMatrix places the
 * results, point by point, and CDrawing::Add copies whole drawings through one. Add changes its
 * own drawing; the other functions keep no state and return new values.
 */
#include "tools/drawings/drawing.h"

#include <algorithm>

// The receiver acts first and n second: Scale(-1, 1).Then(Move(1, 0)) takes x = .2 to -.2 and then
// to .8. The other way round gives -1.2.
CMatrix CMatrix::Then(const CMatrix &n) const {
    return {n.a * a + n.c * b, n.b * a + n.d * b,       n.a * c + n.c * d,
            n.b * c + n.d * d, n.a * e + n.c * f + n.e, n.b * e + n.d * f + n.f};
}

CMatrix Move(double x, double y) { return {1, 0, 0, 1, x, y}; }
CMatrix Scale(double x, double y) { return {x, 0, 0, y, 0, 0}; }
// As y grows downwards, a positive angle turns clockwise on the page: Turn(90) takes (1, 0) to (0,
// 1).
CMatrix Turn(double g) {
    double s = sin(g * kDegree), c = cos(g * kDegree);
    return {c, s, -s, c, 0, 0};
}

CLine operator*(const CLine &l, const CMatrix &m) {
    CLine r;
    for (auto p : l)
        r.push_back(m(p));
    return r;
}

std::vector<CLine> operator*(const std::vector<CLine> &l, const CMatrix &m) {
    std::vector<CLine> r;
    for (auto &p : l)
        r.push_back(p * m);
    return r;
}

// o must be another drawing, since appending to the list being walked would invalidate the loop.
void CDrawing::Add(const CDrawing &o, const CMatrix &m) {
    for (auto &s : o.shapes)
        Fill(s.rgb, s.parts * m);
}

CLine Curve(const CLine &t, bool closed) { // centripetal Catmull-Rom
    CLine r;
    int n = t.size(), segs = closed ? n : n - 1;
    // A closed line wraps round, so with 5 points at(-1) is point 4; an open one repeats its end
    // points.
    auto at = [&](int i) { return closed ? t[(i % n + n) % n] : t[std::clamp(i, 0, n - 1)]; };
    for (int i = 0; i < segs; i++) {
        CSpot a = at(i - 1), b = at(i), c = at(i + 1), d = at(i + 2);
        // The root of the distance makes the spacing centripetal. The floor keeps the divisions
        // finite where points coincide, as at the ends of an open line.
        auto dist = [](CSpot p, CSpot q) { return std::max(1e-6, std::sqrt(std::hypot(p.x - q.x, p.y - q.y))); };
        double d1 = dist(a, b), d2 = dist(b, c), d3 = dist(c, d);
        CSpot m1 = (b - a) * (1 / d1) - (c - a) * (1 / (d1 + d2)) + (c - b) * (1 / d2),
              m2 = (c - b) * (1 / d2) - (d - b) * (1 / (d2 + d3)) + (d - c) * (1 / d3);
        m1 = m1 * d2;
        m2 = m2 * d2;
        // Here a equals b and the computed slope is close to zero, so an open end takes the chord
        // instead.
        if (!closed && i == 0)
            m1 = (c - b) * 1.0;
        if (!closed && i == segs - 1)
            m2 = (c - b) * 1.0;
        int steps = std::clamp(int(std::hypot(c.x - b.x, c.y - b.y) / 0.03) + 4, 6, 24);
        // u stops short of 1 because the next segment starts there. A closed line thus doesn't
        // repeat its first point, and an open one needs its last point added below.
        for (int k = 0; k < steps; k++) {
            double u = double(k) / steps, u2 = u * u, u3 = u2 * u;
            r.push_back(b * (2 * u3 - 3 * u2 + 1) + m1 * (u3 - 2 * u2 + u) + c * (-2 * u3 + 3 * u2) + m2 * (u3 - u2));
        }
    }
    if (!closed)
        r.push_back(t.back());
    return r;
}

CLine Ellipse(CSpot c, double rx, double ry, double turn) {
    CLine r;
    double s = sin(turn * kDegree), k = cos(turn * kDegree);
    for (int i = 0; i < 40; i++) {
        double a = i * kPi / 20, x = rx * cos(a), y = ry * sin(a);
        r.push_back({c.x + x * k - y * s, c.y + x * s + y * k});
    }
    return r;
}

CLine Spiral(CSpot c, double from, double to, double r0, double r1) {
    CLine r;
    // About 6 degrees a step: a quarter turn gives 15 steps and 16 points.
    int n = std::max(8, int(std::fabs(to - from) / 6));
    for (int i = 0; i <= n; i++) {
        double u = double(i) / n, a = (from + (to - from) * u) * kDegree, q = r0 + (r1 - r0) * u;
        r.push_back({c.x + q * cos(a), c.y + q * sin(a)});
    }
    return r;
}

// Goes along one side of the path, round its end, back along the other side and round its start.
// The path must have some length, or both sides stay empty and the caps have no point to start
// from.
CLine Brush(const CLine &p, const std::function<double(double)> &width) {
    int n = p.size();
    std::vector<double> at(n);
    for (int i = 1; i < n; i++)
        at[i] = at[i - 1] + std::hypot(p[i].x - p[i - 1].x, p[i].y - p[i - 1].y);
    CLine left, right;
    for (int i = 0; i < n; i++) {
        CSpot d = p[std::min(i + 1, n - 1)] - p[std::max(i - 1, 0)];
        double l = std::hypot(d.x, d.y);
        if (l < 1e-9)
            continue;
        double w = width(at[i] / at[n - 1]) / 2;
        CSpot v{-d.y / l * w, d.x / l * w};
        left.push_back(p[i] + v);
        right.push_back(p[i] - v);
    }
    auto cap = [&](CSpot c, CSpot from, double sweep) {
        CLine r;
        CSpot v = from - c;
        // Only the seven points between the sides, which supply the ends themselves. A negative
        // sweep bulges out beyond the path; a positive one would fold into the stroke.
        for (int i = 1; i < 8; i++)
            r.push_back(c + Turn(sweep * i / 8)(v));
        return r;
    };
    CLine r = left, e = cap(p.back(), left.back(), -180);
    r.insert(r.end(), e.begin(), e.end());
    r.insert(r.end(), right.rbegin(), right.rend());
    e = cap(p.front(), right.front(), -180);
    r.insert(r.end(), e.begin(), e.end());
    return r;
}

std::vector<CLine> Nib(const CLine &p, double width, double angle) {
    CSpot h{cos(-angle * kDegree) * width / 2, sin(-angle * kDegree) * width / 2};
    auto side = [&](std::size_t i) {
        CSpot d = p[i + 1] - p[i];
        return d.x * h.y - d.y * h.x > 0;
    };
    // Without this thin stroke the line would vanish where the pen runs along its own edge. It
    // swells over the first twelfth of the path and shrinks over the last.
    std::vector<CLine> r{Brush(p, [=](double u) {
        return width * .16 * std::min({1., u * 12, (1 - u) * 12});
    })}; // the nib has a thickness, too
    // The test for the last point comes first because side(i) reads p[i + 1]. Neighbouring pieces
    // share point i, so no gap opens between them.
    for (std::size_t from = 0, i = 1; i < p.size(); i++)
        if (i + 1 == p.size() || side(i) != side(from)) { // a piece ends where the pen runs along its own edge
            CLine piece;
            for (std::size_t k = from; k <= i; k++)
                piece.push_back(p[k] + h);
            for (std::size_t k = i + 1; k-- > from;)
                piece.push_back(p[k] - h);
            r.push_back(piece);
            from = i;
        }
    return r;
}

std::vector<CLine> Leaf(CSpot base, CSpot tip, double bulge) {
    CSpot d = tip - base;
    // Takes (0, 0) to the base and (1, 0) to the tip, which makes the bulge a share of the leaf's
    // length.
    CMatrix m{d.x, d.y, -d.y, d.x, base.x, base.y};
    std::vector<CLine> r;
    for (int s : {-1, 1}) {
        CLine edge = Curve({{0, 0}, {.18, s * bulge * .72}, {.42, s * bulge}, {.72, s * bulge * .62}, {1, 0}});
        CLine vein = Curve({{1, 0}, {.7, s * .012}, {.35, s * .022}, {.06, s * .03}});
        // The vein starts at the tip, where the edge has just ended, so its first point is
        // dropped.
        edge.insert(edge.end(), vein.begin() + 1, vein.end());
        r.push_back(edge * m);
    }
    return r;
}
