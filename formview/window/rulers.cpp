#include "formview/window/rulers.h"

#include "core/program/preferences.h"
#include "core/texts/numbers.h"
#include "platform/window/drawing/dc.h"
#include "ui/framework/drawing/dark_desktop.h"
#include "ui/framework/drawing/shared_drawing.h"

#include <functional>
#include <numeric>
#include <span>

namespace {

constexpr int kLeastTickDistance = 3;

struct CUnit {
    double inches;
    std::vector<int> divisions;
};
const CUnit kUnits[] = {{1, {2, 2, 2, 2}}, {1 / 25.4, {10}}, {1 / 2.54, {5, 10}}, {1 / 72.0, {10}}};

class CTickList {
public:
    CTickList(int length, double pixelsPerUnit) : m_length(length), m_pixelsPerUnit(pixelsPerUnit) {}

    int GetPosition(double units) const { return int(units * m_pixelsPerUnit + 0.5); }
    void Add(double units, int level) {
        if (GetPosition(units) < m_length)
            m_ticks.push_back({GetPosition(units), level, int(units)});
    }
    void Divide(double start, double length, std::span<const int> divisions, int level) {
        if (divisions.empty())
            return;
        const double part = length / divisions[0];
        for (int i = 0; i < divisions[0]; ++i) {
            if (i > 0)
                Add(start + i * part, level);
            Divide(start + i * part, part, divisions.subspan(1), level + 1);
        }
    }

    std::vector<CRulerTick> m_ticks;

private:
    int m_length;
    double m_pixelsPerUnit;
};

// One ruler, told as if it ran from left to right with its ticks growing downwards.
struct CRuler {
    CPoint start; // at the paper's edge
    bool isVertical;
    int direction; // away from the paper
    int thickness;

    CRect GetRect(int from, int to, int near, int far) const {
        CRect rect = isVertical ? CRect(near * direction, from, far * direction, to)
                                : CRect(from, near * direction, to, far * direction);
        rect.NormalizeRect();
        return rect + start;
    }

    void Draw(CDC &dc, std::span<const CRulerTick> ticks) const {
        constexpr int kShadow = 2; // of the sheet, on its right and below it
        const CBrush ink(dc.GetTextColor());
        for (const CRulerTick &tick : ticks) {
            const int length = thickness / (tick.level + 3) + (direction > 0 ? kShadow : 0);
            dc.FillRect(GetRect(tick.position, tick.position + 1, 0, length), &ink);
            if (tick.level >= 0)
                continue;
            CRect room = GetRect(tick.position - thickness, tick.position + thickness + 1, length, thickness);
            dc.DrawText(FormatIntText(tick.number), &room, DT_CENTER | DT_VCENTER | DT_SINGLELINE | DT_NOCLIP);
        }
    }
};

} // namespace

std::vector<CRulerTick> ListRulerTicks(int length, double pixelsPerInch, int numberSize) {
    const CUnit &unit = kUnits[std::clamp(g_nMeasurementUnits, 0, int(std::size(kUnits)) - 1)];
    const double pixelsPerUnit = unit.inches * pixelsPerInch;
    std::span<const int> divisions = unit.divisions;
    const auto countParts = [&] { return std::reduce(divisions.begin(), divisions.end(), 1, std::multiplies()); };
    while (!divisions.empty() && countParts() * kLeastTickDistance > int(pixelsPerUnit))
        divisions = divisions.first(divisions.size() - 1);

    CTickList list(length, pixelsPerUnit);
    for (int whole = 0; pixelsPerUnit > 0 && list.GetPosition(whole) < length; ++whole) {
        list.Add(whole, numberSize < int(pixelsPerUnit) ? -1 : 0);
        list.Divide(whole, 1, divisions, 0);
    }
    return std::move(list.m_ticks);
}

void DrawRulers(CDC &dc, const CRect &paper, CSize gap, double pixelsPerInchX, double pixelsPerInchY) {
    const int saved = dc.SaveDC();
    dc.SelectObject(&SmallInterfaceFont());
    dc.SetBkMode(TRANSPARENT);
    dc.SetTextColor(IsDarkDesktop() ? RGB(160, 195, 255) : RGB(0, 0, 139));
    const CSize number = dc.GetTextExtent("12");
    const int numberSize = std::max(number.cx, number.cy);

    const std::vector<CRulerTick> down = ListRulerTicks(paper.Height(), pixelsPerInchY, numberSize);
    CRuler{paper.TopLeft(), true, -1, gap.cx - 1}.Draw(dc, down);
    CRuler{{paper.right, paper.top}, true, 1, gap.cx - 1}.Draw(dc, down);
    const std::vector<CRulerTick> across = ListRulerTicks(paper.Width(), pixelsPerInchX, numberSize);
    CRuler{paper.TopLeft(), false, -1, gap.cy - 1}.Draw(dc, across);
    CRuler{{paper.left, paper.bottom}, false, 1, gap.cy - 1}.Draw(dc, across);
    dc.RestoreDC(saved);
}
