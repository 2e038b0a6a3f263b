#pragma once

// A small vocabulary for line art: curves become polygons.
// Lengths are inches, y grows downwards, angles are degrees.

#include <cmath>
#include <cstdint>
#include <functional>
#include <numbers>
#include <string>
#include <vector>

constexpr double kPi = std::numbers::pi, kDegree = kPi / 180;

// A drawing in nothing but these two takes the colour of its frame or text; white cuts out.
constexpr std::uint32_t kInk = 0x000000, kWhite = 0xFFFFFF;

struct CSpot {
    double x = 0, y = 0;
};
inline CSpot operator+(CSpot a, CSpot b) { return {a.x + b.x, a.y + b.y}; }
inline CSpot operator-(CSpot a, CSpot b) { return {a.x - b.x, a.y - b.y}; }
inline CSpot operator*(CSpot a, double f) { return {a.x * f, a.y * f}; }

using CLine = std::vector<CSpot>; // open or closed polyline
struct CShape {
    std::uint32_t rgb;        // 0xrrggbb
    std::vector<CLine> parts; // filled as one
};

struct CMatrix { // x' = a x + c y + e, y' = b x + d y + f
    double a = 1, b = 0, c = 0, d = 1, e = 0, f = 0;
    CSpot operator()(CSpot p) const { return {a * p.x + c * p.y + e, b * p.x + d * p.y + f}; }
    CMatrix Then(const CMatrix &n) const;
};
CMatrix Move(double x, double y);
CMatrix Scale(double x, double y);
CMatrix Turn(double degrees);

struct CDrawing {
    double width, height; // inches
    std::vector<CShape> shapes;

    void Fill(std::uint32_t rgb, std::vector<CLine> parts) { shapes.push_back({rgb, std::move(parts)}); }
    void Add(const CDrawing &other, const CMatrix &m);
    CDrawing Placed(double w, double h, const CMatrix &m) const {
        CDrawing p{w, h, {}};
        p.Add(*this, m);
        return p;
    }
};

CLine Curve(const CLine &through, bool closed = false); // smooth line through the points
CLine Ellipse(CSpot centre, double rx, double ry, double turn = 0);
CLine Spiral(CSpot centre, double from, double to, double r0, double r1);   // angles, radii
CLine Brush(const CLine &path, const std::function<double(double)> &width); // width by position 0 to 1
std::vector<CLine> Nib(const CLine &path, double width, double angle);      // a broad pen held at an angle
std::vector<CLine> Leaf(CSpot base, CSpot tip, double bulge);               // two halves, a vein left open
double LetterWidth(const std::string &text);                                // unit: the height of a small x
std::vector<CLine> Lettering(const std::string &text, double nib, double slant);
CLine operator*(const CLine &l, const CMatrix &m);
std::vector<CLine> operator*(const std::vector<CLine> &l, const CMatrix &m);

// Widths for Brush.
inline auto Taper(double most, double least = .006) {
    return [=](double u) { return least + (most - least) * std::sin(u * kPi); };
}
inline auto Thin(double from, double to) {
    return [=](double u) { return from + (to - from) * u; };
}
