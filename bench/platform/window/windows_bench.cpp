// Windows against what they cost at least. What each is measured against:
//   CreateButtons        as many bare widgets
//   CreateTwiceAsMany    4,000 of 2,000
//   PaintButtons         the bare calls of the style
//   SendMessage          one look-up in a hash map of 200
//   PaintOneRow          the whole window

#include "bench/platform/toolkit/start.h"
#include "bench/ratio.h"
#include "platform/window/controls/button.h"
#include "platform/window/core/message_loop.h"
#include "platform/window/core/message_map.h"
#include "platform/window/drawing/dc.h"
#include "platform/window/drawing/system_colours.h"

#include <QApplication>
#include <QPainter>
#include <QStyle>
#include <QStyleOption>
#include <QWidget>

#include <unordered_map>

namespace {

constexpr int kButtons = 2000;
constexpr CSize kButtonSize(24, 16);

// Every benchmark here calls this first; the static makes the registration of the class happen
// once, whichever runs first.
void Start() {
    static const bool started = [] {
        StartWithoutDisplay();
        RegisterWindowClass("Bench", {.backgroundColour = COLOR_BTNFACE});
        return true;
    }();
    benchmark::DoNotOptimize(started);
}

// 50 columns of 24 and 40 rows of 16 fill the window of 1200 by 640 exactly with 2,000 buttons.
// Button 123 stands in column 23 of row 2, at (552, 32). With 4,000 buttons, the second half lies
// below the window's lower edge.
CRect PlaceOf(int index) {
    constexpr int kColumns = 50;
    return {CPoint(index % kColumns * kButtonSize.cx, index / kColumns * kButtonSize.cy), kButtonSize};
}

class CBenchWnd : public CWnd {
public:
    CBenchWnd() { CreateEx(0, "Bench", "", WS_POPUP | WS_VISIBLE, CRect(0, 0, 1200, 640), nullptr, 0); }
    // The body of a destructor runs before the members go, so the window is destroyed while its
    // buttons still exist.
    ~CBenchWnd() override { DestroyWindow(); }
    // Counts from 0 each time, so a second call would replace the buttons that are there. The
    // index also serves as the number of the control.
    void AddButtons(int count) {
        m_buttons.resize(count);
        for (int i = 0; i < count; ++i) {
            m_buttons[i] = std::make_unique<CButton>();
            m_buttons[i]->Create("x", WS_VISIBLE | WS_TABSTOP, PlaceOf(i), this, i);
        }
    }
    std::vector<std::unique_ptr<CButton>> m_buttons;
};

void CreateButtons(benchmark::State &state) {
    Start();
    // The window is a temporary, so each turn covers the end of the window and its buttons as
    // well. The yardstick likewise deletes its widgets with their parent.
    MeasureRatio(
        state, AtMost{1.5}, [] { CBenchWnd().AddButtons(kButtons); },
        [] {
            QWidget parent;
            parent.resize(1200, 640);
            parent.show();
            for (int i = 0; i < kButtons; ++i) {
                auto *widget = new QWidget(&parent);
                widget->setGeometry(PlaceOf(i).left, PlaceOf(i).top, kButtonSize.cx, kButtonSize.cy);
                // A child added to a parent that is already visible stays hidden until it is shown
                // itself.
                widget->show();
            }
        });
}
BENCHMARK(CreateButtons)->Unit(benchmark::kMillisecond);

void CreateTwiceAsMany(benchmark::State &state) {
    Start();
    // Time that grows with the number of buttons gives about 2, time that grows with its square
    // about 4. The limit lets through only the first.
    MeasureRatio(
        state, AtMost{2.2}, [] { CBenchWnd().AddButtons(2 * kButtons); }, [] { CBenchWnd().AddButtons(kButtons); });
}
BENCHMARK(CreateTwiceAsMany)->Unit(benchmark::kMillisecond);

void PaintButtons(benchmark::State &state) {
    Start();
    CBenchWnd window;
    // Made before the measurement, so only painting is timed.
    window.AddButtons(kButtons);
    QImage image(1200, 640, QImage::Format_RGB32);
    MeasureRatio(
        state, AtMost{1.5},
        [&] {
            // Marks the whole window and then paints it at once, so that the work falls inside the
            // turn.
            window.Invalidate();
            window.UpdateWindow();
        },
        [&] {
            QPainter painter(&image);
            painter.fillRect(image.rect(), QApplication::palette().window());
            // One option serves all buttons, since they differ only in their place; the painter is
            // moved instead.
            QStyleOptionButton option;
            option.rect = QRect(0, 0, kButtonSize.cx, kButtonSize.cy);
            option.palette = QApplication::palette();
            option.state = QStyle::State_Enabled | QStyle::State_Active | QStyle::State_Raised;
            option.text = "x";
            for (int i = 0; i < kButtons; ++i) {
                // Translations add up, so each one must be undone before the next.
                painter.save();
                painter.translate(PlaceOf(i).left, PlaceOf(i).top);
                QApplication::style()->drawControl(QStyle::CE_PushButton, &option, &painter);
                painter.restore();
            }
        });
}
BENCHMARK(PaintButtons)->Unit(benchmark::kMillisecond);

// A handler that stands at the end of the map of its fifth base.
template <int level> class CLevelWnd : public CLevelWnd<level - 1> {
public:
    // Two entries for messages that nobody sends, which a search has to pass. Level 5 has WM_USER
    // + 20 and 21, level 1 has WM_USER + 4 and 5, so none hides WM_USER + 99 and the null handlers
    // are not reached.
    static inline const CMessageMap messageMap{
        &CLevelWnd<level - 1>::messageMap,
        {{WM_USER + level * 4, 0, 0, 0, nullptr}, {WM_USER + level * 4 + 1, 0, 0, 0, nullptr}}};
    const CMessageMap &GetMessageMap() const override { return messageMap; }
};
// Ends the recursion of the template and holds the one handler that is asked for.
template <> class CLevelWnd<0> : public CWnd {
public:
    LRESULT OnAsked(WPARAM wParam, LPARAM) { return LRESULT(wParam) + 1; }
    static inline const CMessageMap messageMap{&CWnd::messageMap, {on::Message<&CLevelWnd::OnAsked>(WM_USER + 99)}};
    const CMessageMap &GetMessageMap() const override { return messageMap; }
};

void SendMessage(benchmark::State &state) {
    Start();
    CLevelWnd<5> window;
    window.CreateEx(0, "Bench", "", WS_POPUP, CRect(0, 0, 10, 10), nullptr, 0);
    std::unordered_map<int, int> map;
    // The yardstick looks up only these keys, through i % 200, so find never gives the end and may
    // be dereferenced.
    for (int i = 0; i < 200; ++i)
        map[i * 7919] = i;
    constexpr int kTimes = 1000;
    MeasureRatio(
        state, AtMost{30},
        [&] {
            for (int i = 0; i < kTimes; ++i)
                benchmark::DoNotOptimize(window.SendMessage(WM_USER + 99, i));
        },
        [&] {
            for (int i = 0; i < kTimes; ++i)
                benchmark::DoNotOptimize(map.find(i % 200 * 7919)->second);
        });
}
BENCHMARK(SendMessage)->Unit(benchmark::kMicrosecond);

class CRowsWnd : public CWnd {
public:
    static constexpr int kRowHeight = 16;
    void OnPaint() {
        CPaintDC dc(this);
        for (int row = 0; row < 40; ++row) {
            // 40 rows of 16 cover the window's height of 640.
            const CRect rect(0, row * kRowHeight, 1200, (row + 1) * kRowHeight);
            // Skips the fill and the eight texts of rows outside the area to be painted; painting
            // a single row is cheap because of this.
            if (!dc.RectVisible(rect))
                continue;
            dc.FillSolidRect(rect, row % 2 ? RGB(255, 255, 255) : RGB(240, 240, 255));
            for (int column = 0; column < 8; ++column)
                dc.TextOut(column * 150, rect.top + 1, "Rex of the long meadow");
        }
    }
    static inline const CMessageMap messageMap{&CWnd::messageMap, {on::Paint<&CRowsWnd::OnPaint>()}};
    const CMessageMap &GetMessageMap() const override { return messageMap; }
};

void PaintOneRow(benchmark::State &state) {
    Start();
    CRowsWnd window;
    window.CreateEx(0, "Bench", "", WS_POPUP | WS_VISIBLE, CRect(0, 0, 1200, 640), nullptr, 0);
    // Exactly row 10, from 10 * 16 to 11 * 16. One row of 40 is 0.025 of the window, so the limit
    // of 0.1 leaves room for costs that don't depend on the area.
    const CRect row(0, 160, 1200, 176);
    MeasureRatio(
        state, AtMost{0.1},
        [&] {
            window.InvalidateRect(&row);
            window.UpdateWindow();
        },
        [&] {
            window.Invalidate();
            window.UpdateWindow();
        });
}
BENCHMARK(PaintOneRow)->Unit(benchmark::kMicrosecond);

} // namespace
