/*
 * Draws a progress bar and answers the messages that set or read its range and position. A new
 * position is clamped to the range, and asks for a repaint only if the filled length in pixels
 * differs. Painting starts from that same pixel length and covers it with blocks, or with one
 * solid piece in the smooth style.
 */
#include "platform/window/controls/progress.h"

#include "platform/window/controls/control.h"
#include "platform/window/core/behaviours.h"

#include <QStyleOption>

const CRuntimeClass CProgressCtrl::kClass{"CProgressCtrl", &CWnd::kClass};

namespace {

class CProgressBehaviour : public CControl {
public:
    using CControl::CControl;

    LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam) override {
        switch (message) {
        case PBM_SETRANGE32:
            m_lower = int(wParam);
            // An upper end below the lower one is raised to it, because std::clamp needs ordered
            // bounds: 10 and 5 become 10 and 10.
            m_upper = std::max(int(lParam), m_lower);
            SetPosition(m_position);
            // SetPosition measures before and after with the new range, so it misses a change of
            // scale: position 50 fills half of 0 to 100 but a quarter of 0 to 200.
            Redraw();
            return 0;
        case PBM_SETPOS:
            return SetPosition(int(wParam));
        case PBM_GETPOS:
            return m_position;
        }
        return CControl::OnMessage(message, wParam, lParam);
    }

private:
    int SetPosition(int position) {
        const int before = GetFilled();
        const int old = std::exchange(m_position, std::clamp(position, m_lower, m_upper));
        if (GetFilled() != before) // long work sets it much more often than a pixel changes
            Redraw();
        return old;
    }

    CRect GetBar() const {
        CRect bar = GetClient();
        bar.DeflateRect(2, 2);
        return bar;
    }

    int GetFilled() const { // pixels
        const int length = HasStyle(PBS_VERTICAL) ? GetBar().Height() : GetBar().Width();
        if (m_upper == m_lower)
            return 0;
        // The product is formed in 64 bits, as it can outgrow an int. Position 30 of 0 to 100 on
        // 196 pixels gives 58, rounded down.
        return int((std::int64_t(m_position) - m_lower) * length / (std::int64_t(m_upper) - m_lower));
    }

    void Paint() override {
        CPaintDC dc(m_node.handle);
        if (!dc.GetPainter())
            return;
        EraseControl(m_node, WM_CTLCOLORSTATIC, dc);
        QStyleOptionProgressBar option;
        PrepareOption(option, GetClient().Size(), m_node.enabled, QStyle::State_Horizontal);
        DrawStyled(dc, {}, QStyle::CE_ProgressBarGroove, option);

        const CRect bar = GetBar();
        const bool vertical = HasStyle(PBS_VERTICAL);
        const int thickness = vertical ? bar.Width() : bar.Height();
        const int gap = HasStyle(PBS_SMOOTH) ? 0 : 2;
        // In the smooth style one block is the whole filled length. Otherwise a bar 18 pixels
        // thick gets blocks of 12 with gaps of 2.
        const int block = HasStyle(PBS_SMOOTH) ? std::max(1, GetFilled()) : std::max(4, thickness * 2 / 3);
        const CBrush brush(GetSysColor(COLOR_HIGHLIGHT));
        for (int at = 0; at < GetFilled(); at += block + gap) { // the last block is whole
            const CRect piece = vertical ? CRect(bar.left, bar.bottom - at - block, bar.right, bar.bottom - at)
                                         : CRect(bar.left + at, bar.top, bar.left + at + block, bar.bottom);
            CRect visible;
            visible.IntersectRect(piece, bar);
            dc.FillRect(visible, &brush);
        }
    }

    int m_lower = 0, m_upper = 100, m_position = 0;
};

} // namespace

std::unique_ptr<CBehaviour> MakeProgress(CNode &node) { return std::make_unique<CProgressBehaviour>(node); }
