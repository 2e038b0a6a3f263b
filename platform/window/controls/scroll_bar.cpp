/*
 * Runs a scroll bar that is a window of its own and turns mouse, timer and key input into scroll
 * messages to the parent. A press takes the capture, starts the repeat timer and begins the
 * tracker; moves and ticks feed the tracker, and a release, lost capture or cancel ends it. Each
 * paint and mouse step builds a fresh part from the node, so a range changed by the parent counts
 * at once.
 */
#include "platform/window/controls/scroll_bar.h"

#include "platform/window/controls/control.h"
#include "platform/window/controls/scroll_bar_part.h"
#include "platform/window/core/behaviours.h"

const CRuntimeClass CScrollBar::kClass{"CScrollBar", &CWnd::kClass};

namespace {

class CScrollBarBehaviour : public CControl {
public:
    using CControl::CControl;
    LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    void Paint() override {
        CPaintDC dc(m_node.handle);
        if (dc.GetPainter())
            MakePart().Draw(*dc.GetPainter(), {});
    }
    CScrollBarPart MakePart() const;
    void Press(CPoint client);
    void Release();
    void Report(UINT code, int position);
    void OnKey(UINT key);

    static constexpr UINT kRepeatTimer = 1, kFirstRepeat = 400, kNextRepeat = 50;

    CScrollTracker m_tracker;
};

LRESULT CScrollBarBehaviour::OnMessage(UINT message, WPARAM wParam, LPARAM lParam) {
    const CPoint client(SignedLow(lParam), SignedHigh(lParam));
    switch (message) {
    case WM_GETDLGCODE:
        return DLGC_WANTARROWS;
    case WM_LBUTTONDOWN:
        Press(client);
        return 0;
    case WM_MOUSEMOVE:
        if (m_tracker.IsActive()) {
            m_tracker.Move(MakePart(), client);
            Redraw();
        }
        return 0;
    case WM_TIMER:
        if (wParam != kRepeatTimer || !m_tracker.IsActive())
            break;
        // Replaces the long first wait by the short one. This comes before Repeat, because the
        // parent may end the tracking during the report, and a timer set afterwards would outlive
        // it.
        CWnd::FromHandle(m_node.handle)->SetTimer(kRepeatTimer, kNextRepeat);
        m_tracker.Repeat(MakePart());
        return 0;
    case WM_LBUTTONUP:
    case WM_CAPTURECHANGED:
    case WM_CANCELMODE:
        Release();
        return 0;
    case WM_KEYDOWN:
        OnKey(UINT(wParam));
        return 0;
    }
    return CControl::OnMessage(message, wParam, lParam);
}

CScrollBarPart CScrollBarBehaviour::MakePart() const {
    CScrollBarPart part;
    part.vertical = HasStyle(SBS_VERT);
    part.size = GetClient().Size();
    // The control has one set of scroll values and keeps it in the SB_VERT slot, even when it lies
    // horizontally.
    part.info = m_node.scroll[SB_VERT];
    // With nothing to scroll the bar is disabled: a range of 0 to 9 with a page of 10 has the
    // limit 0.
    part.enabled = m_node.enabled && part.GetLimit() > part.info.nMin;
    part.pressed = m_tracker.GetPressed();
    // During a drag the thumb is shown where the mouse has put it, while the node's own nPos stays
    // as the parent left it.
    if (part.pressed == QStyle::SC_ScrollBarSlider)
        part.info.nPos = m_tracker.GetTrackPosition();
    return part;
}

void CScrollBarBehaviour::Press(CPoint client) {
    const CScrollBarPart part = MakePart();
    if (!part.enabled || (HasStyle(WS_TABSTOP) && !TakeFocus()))
        return;
    // Capture and timer are in place before Begin, which reports the first step at once. If the
    // parent's reaction ends the tracking, Release then finds both to undo.
    SetCaptureTo(m_node.handle);
    CWnd::FromHandle(m_node.handle)->SetTimer(kRepeatTimer, kFirstRepeat);
    m_tracker.Begin(part, client, [this](UINT code, int position) { Report(code, position); });
    Redraw();
}

void CScrollBarBehaviour::Release() {
    if (!m_tracker.IsActive())
        return;
    CWnd::FromHandle(m_node.handle)->KillTimer(kRepeatTimer);
    // Ended before the capture is given up, so that a WM_CAPTURECHANGED caused by that finds the
    // tracker inactive and returns early.
    m_tracker.End();
    if (GetCaptureWindow() == m_node.handle)
        SetCaptureTo(HWND());
    Redraw();
}

void CScrollBarBehaviour::Report(UINT code, int position) {
    // Stored before the message goes out, so the parent can read it from the scroll values while
    // handling the message.
    if (code == SB_THUMBTRACK)
        m_node.scroll[SB_VERT].nTrackPos = position;
    SendToParent(HasStyle(SBS_VERT) ? WM_VSCROLL : WM_HSCROLL, MakeScroll(code, position), LPARAM(m_node.handle));
}

void CScrollBarBehaviour::OnKey(UINT key) {
    static constexpr struct {
        UINT key, code;
    } kCodes[] = {
        {VK_UP, SB_LINEUP},    {VK_LEFT, SB_LINEUP},   {VK_DOWN, SB_LINEDOWN}, {VK_RIGHT, SB_LINEDOWN},
        {VK_PRIOR, SB_PAGEUP}, {VK_NEXT, SB_PAGEDOWN}, {VK_HOME, SB_TOP},      {VK_END, SB_BOTTOM},
    };
    // Keys bypass the tracker, so no SB_ENDSCROLL follows them. Left and Up share a code in both
    // orientations, as do Right and Down.
    for (const auto &row : kCodes)
        if (row.key == key)
            Report(row.code, 0);
}

} // namespace

std::unique_ptr<CBehaviour> MakeScrollBar(CNode &node) { return std::make_unique<CScrollBarBehaviour>(node); }
