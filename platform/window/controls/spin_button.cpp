/*
 * Runs a pair of arrows that count the number in an edit box up or down. On creation it hooks the
 * edit directly before it, and the arrows as well as the Up and Down keys of that edit lead to the
 * same Step. The number exists only as the edit's text, which Step reads, changes, clamps and
 * writes back. A held arrow repeats by timer until a release, lost capture or cancel.
 */
#include "platform/window/controls/spin_button.h"

#include "platform/window/controls/control.h"
#include "platform/window/core/behaviours.h"

#include <QStyleOption>

#include <charconv>
#include <optional>

const CRuntimeClass CSpinButtonCtrl::kClass{"CSpinButtonCtrl", &CWnd::kClass};

namespace {

class CSpinBehaviour : public CControl {
public:
    explicit CSpinBehaviour(CNode &node) : CControl(node), m_hook(*this) {}
    LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    // Up and Down in the edit step it as well.
    class CEditHook : public CWindowHook {
    public:
        explicit CEditHook(CSpinBehaviour &spin) : m_spin(spin) {}
        LRESULT OnHookedMessage(UINT message, WPARAM wParam, LPARAM lParam) override {
            if (message != WM_KEYDOWN || (wParam != VK_UP && wParam != VK_DOWN))
                return CallNext(message, wParam, lParam);
            // The key is used up here and does not reach the edit's own handling.
            m_spin.Step(wParam == VK_UP ? 1 : -1);
            return 0;
        }

    private:
        CSpinBehaviour &m_spin;
    };

    // The hook is the only record of the edit, so there is no second handle to keep in step.
    HWND GetBuddy() const { return m_hook.GetHookedWindow(); }
    std::optional<int> ReadNumber() const;
    void Step(int direction);
    void Release();
    void Paint() override;

    static constexpr UINT kRepeatTimer = 1, kFirstRepeat = 400, kNextRepeat = 50;

    CEditHook m_hook;
    int m_lower = 0, m_upper = 100;
    int m_pressed = 0; // 1 = the upper arrow, -1 = the lower one
};

LRESULT CSpinBehaviour::OnMessage(UINT message, WPARAM wParam, LPARAM lParam) {
    switch (message) {
    case WM_CREATE:
        if (const CNode *before = m_node.GetPrevious(); before && before->className.CompareNoCase("Edit") == 0)
            m_hook.Hook(before->handle);
        return 0;
    case UDM_SETRANGE32:
        // The ends are stored as given, even if reversed, because Step takes its direction from
        // their order.
        m_lower = int(wParam);
        m_upper = int(lParam);
        return 0;
    case UDM_GETRANGE32:
        *reinterpret_cast<int *>(wParam) = m_lower;
        *reinterpret_cast<int *>(lParam) = m_upper;
        return 0;

    case WM_LBUTTONDOWN:
        SetFocusTo(GetBuddy());
        // The change of focus can run program code that destroys this control, so that is checked
        // before anything else is touched.
        if (m_node.IsGone())
            return 0;
        SetCaptureTo(m_node.handle);
        // At a height of 21 the rows 0 to 9 are the upper arrow and the rest the lower.
        m_pressed = SignedHigh(lParam) < GetClient().Height() / 2 ? 1 : -1;
        CWnd::FromHandle(m_node.handle)->SetTimer(kRepeatTimer, kFirstRepeat);
        Redraw();
        // Comes last, because the new text may make the program react. If that ends the press,
        // Release finds the capture and timer to undo.
        Step(m_pressed);
        return 0;
    case WM_TIMER:
        if (wParam != kRepeatTimer || !m_pressed)
            break;
        CWnd::FromHandle(m_node.handle)->SetTimer(kRepeatTimer, kNextRepeat);
        Step(m_pressed);
        return 0;
    case WM_LBUTTONUP:
    case WM_CAPTURECHANGED:
    case WM_CANCELMODE:
        Release();
        return 0;
    }
    return CControl::OnMessage(message, wParam, lParam);
}

std::optional<int> CSpinBehaviour::ReadNumber() const {
    CString text = CWnd::FromHandle(GetBuddy())->GetWindowText();
    text.Trim();
    int number = 0;
    const char *end = text.GetString() + text.GetLength();
    const auto [stop, error] = std::from_chars(text.GetString(), end, number);
    // The whole text must be a number that fits an int. An empty text, "12a" or "+5" gives no
    // value, while "-5" is read.
    return error == std::errc() && stop == end ? std::optional(number) : std::nullopt;
}

void CSpinBehaviour::Step(int direction) {
    if (!FindNode(GetBuddy()))
        return;
    const auto [least, most] = std::minmax(m_lower, m_upper);
    // In a reversed range Up still leads towards m_upper: with 10 to 0 it takes 4 to 3.
    const std::int64_t step = m_lower <= m_upper ? direction : -direction;
    const std::optional<int> number = ReadNumber();
    CString text;
    // Without a readable number the step is dropped and 0 is clamped, so a range of 5 to 20 gives
    // 5. A number outside is pulled in: 500 in 0 to 100 becomes 100. The sum is 64 bits wide, so a
    // step from the largest int does not overflow.
    text.Format("%d", int(std::clamp<std::int64_t>(number ? *number + step : 0, least, most)));
    CWnd *edit = CWnd::FromHandle(GetBuddy());
    // At the end of the range the text stays the same and is not set again, which spares the edit
    // a needless change.
    if (edit->GetWindowText() != text)
        edit->SetWindowText(text);
}

void CSpinBehaviour::Release() {
    // Cleared first, so a WM_CAPTURECHANGED caused by giving up the capture below returns here.
    if (!std::exchange(m_pressed, 0))
        return;
    CWnd::FromHandle(m_node.handle)->KillTimer(kRepeatTimer);
    if (GetCaptureWindow() == m_node.handle)
        SetCaptureTo(HWND());
    Redraw();
}

void CSpinBehaviour::Paint() {
    CPaintDC dc(m_node.handle);
    if (!dc.GetPainter())
        return;
    EraseControl(m_node, WM_CTLCOLORBTN, dc);
    const CRect client = GetClient();
    const int middle = client.Height() / 2;
    const UINT state = m_node.enabled ? 0 : UINT(DFCS_INACTIVE);
    // One button that ends the frame of its edit box, divided by a line.
    const CRect whole(-3, 0, client.right, client.bottom);
    const CRect halves[] = {{0, 0, client.right, middle}, {0, middle, client.right, client.bottom}};
    for (const int step : {1, -1}) {
        const CRect &half = halves[step < 0];
        const int saved = dc.SaveDC();
        dc.IntersectClipRect(half);
        // The whole button is drawn once for each half under that half's clip, so only the pressed
        // half looks pushed. The product is positive when m_pressed names this half.
        dc.DrawFrameControl(whole, DFC_BUTTON,
                            DFCS_BUTTONPUSH | state | (m_pressed * step > 0 ? UINT(DFCS_PUSHED) : 0));
        QStyleOption arrow;
        PrepareOption(arrow, {half.Width() - 6, half.Height()}, m_node.enabled);
        DrawStyled(dc, {3, half.top + (step > 0)},
                   step > 0 ? QStyle::PE_IndicatorArrowUp : QStyle::PE_IndicatorArrowDown, arrow);
        // Drops the clip of this half; otherwise the next one would intersect with it and leave
        // nothing to draw on.
        dc.RestoreDC(saved);
    }
    CRect edge = client;
    dc.DrawEdge(edge, BDR_SUNKENOUTER, BF_LEFT);
}

} // namespace

std::unique_ptr<CBehaviour> MakeSpinButton(CNode &node) { return std::make_unique<CSpinBehaviour>(node); }
