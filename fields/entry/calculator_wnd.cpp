/*
 * Paints a pocket calculator in a single popup window and passes its result to the owner. The keys
 * are no child windows but rectangles worked out once from a table, and the same index serves the
 * table, the rectangles and the mouse tracking. Mouse and keyboard both end in PressKey, which
 * feeds the arithmetic object and has the display repainted. Accepting leads on to CloseChosen,
 * which sends the bits of the double in two halves, because a message carries only two parameters.
 */
#include "fields/entry/calculator_wnd.h"

#include "core/program/preferences.h"
#include "persist/colours.h"
#include "platform/data/base/code_page.h"
#include "platform/window/core/message_map.h"
#include "platform/window/drawing/dc.h"
#include "ui/framework/drawing/dark_desktop.h"
#include "ui/framework/drawing/shared_drawing.h"
#include "ui/framework/windows/window_functions.h"

#include <algorithm>
#include <bit>

namespace {

// Widths are counted in units of one plain key, and the widths in kKeys fill each row of five
// exactly.
constexpr int kMargin = 4, kGap = 1, kUnitsInRow = 5;
constexpr COLORREF kDigit = RGB(0, 0, 139), kSign = RGB(139, 0, 0), kCorrection = RGB(128, 0, 128);
constexpr char kAccept = 'o';

// Layout places the keys in table order and never wraps one, so a key that is added or widened
// must still leave full rows, such as 2 + 1 + 1 + 1 for the row of "0".
struct CCalculatorKey {
    const char *caption;
    char action; // also the character that presses it
    COLORREF colour;
    int width = 1;
};
// clang-format off
constexpr CCalculatorKey kKeys[] = {
    {"7", '7', kDigit}, {"8", '8', kDigit}, {"9", '9', kDigit}, {"*", '*', kSign}, {"+", '+', kSign},
    {"4", '4', kDigit}, {"5", '5', kDigit}, {"6", '6', kDigit}, {"/", '/', kSign}, {"-", '-', kSign},
    {"1", '1', kDigit}, {"2", '2', kDigit}, {"3", '3', kDigit}, {"%", '%', kSign},
    {"Del", CCalculator::kDelete, kCorrection},
    {"0", '0', kDigit, 2}, {".", '.', kDigit},
    {"C", CCalculator::kClear, kCorrection}, {"CE", CCalculator::kClearEntry, kCorrection},
    {"=", '=', kSign, 4}, {"OK", kAccept, kAutomaticColour},
};
// clang-format on
constexpr int kKeyCount = int(std::size(kKeys));

// The automatic colour is a marker, not something to draw with, so it is replaced before any
// lightening. The other colours are dark and would hardly show on a dark desktop.
COLORREF GetCaptionColour(const CCalculatorKey &key) {
    if (key.colour == kAutomaticColour)
        return GetSysColor(COLOR_BTNTEXT);
    return IsDarkDesktop() ? LightenColour(key.colour, 65) : key.colour;
}

// As the user writes it in amounts.
CString WithDecimalSymbol(CString text) {
    // The arithmetic knows only ".", so the user's symbol is put in for showing alone.
    text.Replace(".", g_strCurrencyFractionalSymbol);
    return text;
}

} // namespace

// A double click goes to the same handler as a single one, or the second of two quick clicks on a
// key would be lost.
const CMessageMap CCalculatorWnd::messageMap{&CPopupWnd::messageMap,
                                             {
                                                 on::Paint<&CCalculatorWnd::OnPaint>(),
                                                 on::LButtonDown<&CCalculatorWnd::OnLButtonDown>(),
                                                 on::LButtonDblClk<&CCalculatorWnd::OnLButtonDown>(),
                                                 on::MouseMove<&CCalculatorWnd::OnMouseMove>(),
                                                 on::LButtonUp<&CCalculatorWnd::OnLButtonUp>(),
                                                 on::CancelMode<&CCalculatorWnd::EndTracking>(),
                                                 on::Char<&CCalculatorWnd::OnChar>(),
                                                 on::KeyDown<&CCalculatorWnd::OnKeyDown>(),
                                                 on::GetDlgCode<&CCalculatorWnd::OnGetDlgCode>(),
                                             }};

CCalculatorWnd::CCalculatorWnd(CPoint origin, CPoint above, CWnd *owner, double value)
    : m_font(owner->GetFont() ? *owner->GetFont() : GetDefaultGuiFont()) {
    const CPoint unit = DialogUnitsToPixels(16, 14, owner);
    // Layout comes first: it sets m_displayRect, from which the capacity of the display is
    // computed below.
    CRect rect({}, Layout({unit.x, unit.y}));
    // Layout measures the client area, so the border has to be added to get the size of the
    // window.
    AdjustWindowRectEx(&rect, WS_POPUP | WS_BORDER, FALSE, 0);
    m_calculator = CCalculator(ComputeDisplayCapacity());
    m_calculator.SetValue(value);
    if (CreatePopup(owner, FitPopupRect(origin, above, rect.Size())))
        UpdateWindow();
}

// The cast to DWORD matters where LPARAM is a signed 32-bit number: 0.1 has the low half
// 0x9999999A, which would be extended with ones and spoil the high half.
double CCalculatorWnd::JoinValue(WPARAM high, LPARAM low) {
    return std::bit_cast<double>(std::uint64_t(high) << 32 | DWORD(low));
}

// After a failed calculation the owner is told nothing, but the window closes all the same.
void CCalculatorWnd::CloseChosen() {
    const auto bits = std::bit_cast<std::uint64_t>(m_calculator.GetValue());
    if (!m_calculator.HasFailed())
        NotifySelect(GetPopupOwner(), bits >> 32, DWORD(bits));
    CPopupWnd::CloseChosen();
}

// --- Layout

CSize CCalculatorWnd::Layout(CSize keyUnit) {
    // A wide key also covers the gaps between its units: 4 units of 32 pixels take 4 * 33 - 1 =
    // 131.
    const auto getWidth = [=](int units) { return units * (keyUnit.cx + kGap) - kGap; };
    m_displayRect = CRect({kMargin, kMargin}, CSize(getWidth(kUnitsInRow), GetTextHeightOfFont(m_font) + 4));
    int unit = 0;
    for (const CCalculatorKey &key : kKeys) {
        // The running unit gives column and row: "." starts at unit 17, hence column 2 of row 3,
        // counted from 0.
        const CPoint at(kMargin + unit % kUnitsInRow * (keyUnit.cx + kGap),
                        m_displayRect.bottom + kGap + unit / kUnitsInRow * (keyUnit.cy + kGap));
        m_keyRects.emplace_back(at, CSize(getWidth(key.width), keyUnit.cy));
        unit += key.width;
    }
    return {m_displayRect.right + kMargin, m_keyRects.back().bottom + kMargin};
}

// Takes off the sunken edge, the point and the width of one more digit. With 164 pixels, a point
// of 4 and digits of 8 that is (164 - 4 - 4) / 8 - 1 = 18.
int CCalculatorWnd::ComputeDisplayCapacity() const {
    const CFontMetrics &font = m_font.GetMetrics();
    return (m_displayRect.Width() - 4 - font.GetPixelWidth(".")) / font.GetPixelWidth("0") - 1;
}

CString CCalculatorWnd::GetDisplay() const { return WithDecimalSymbol(m_calculator.GetDisplay()); }

// The caption is compared as it stands in the table, so the point is found as "." whatever symbol
// is painted. An unknown caption gives an empty rectangle.
CRect CCalculatorWnd::GetKeyRect(const CString &caption) const {
    const auto key = std::ranges::find_if(kKeys, [&](const CCalculatorKey &each) { return caption == each.caption; });
    return key != std::end(kKeys) ? m_keyRects[key - kKeys] : CRect();
}

// Counting down lets a miss end at -1 by itself; the gaps between keys are such misses.
int CCalculatorWnd::FindKey(CPoint at) const {
    int key = kKeyCount - 1;
    while (key >= 0 && !m_keyRects[key].PtInRect(at))
        --key;
    return key;
}

// --- Keys. What accepts the value ends the window, so nothing follows it.

void CCalculatorWnd::PressKey(char action) {
    // Accepting first works as "=", so that a pending operation is finished before CloseChosen
    // reads the value.
    if (!m_calculator.Press(action == kAccept ? '=' : action))
        Beep();
    InvalidateRect(&m_displayRect);
    if (action == kAccept)
        CloseChosen();
}

void CCalculatorWnd::OnChar(UINT character, UINT, UINT) {
    // Both the user's decimal symbol and "." arrive as the point. Lower case makes "C" clear, and
    // "k" accepts just as "o" does.
    const char letter = char(character) == g_strCurrencyFractionalSymbol[0] ? '.' : LowerChar(char(character));
    const char action = letter == 'k' ? kAccept : letter;
    // Characters that belong to no key are dropped here without a beep.
    if (std::ranges::count(kKeys, action, &CCalculatorKey::action))
        PressKey(action);
}

// Space closes directly, without the "=" that Return works out first.
void CCalculatorWnd::OnKeyDown(UINT key, UINT, UINT) {
    if (key == VK_RETURN)
        PressKey(kAccept);
    else if (key == VK_DELETE)
        PressKey(CCalculator::kDelete);
    else if (key == VK_DECIMAL) // on the number pad, whatever is printed on it
        PressKey('.');
    else if (key == VK_SPACE)
        CloseChosen();
    else
        HandlePopupKey(key);
}

// --- The mouse

void CCalculatorWnd::ShowPressed(bool isPressed) {
    // Repaints only when the state changes, so moving about within a key causes no flicker.
    // Without a tracked key nothing is touched.
    if (m_trackedKey >= 0 && std::exchange(m_isTrackedKeyPressed, isPressed) != isPressed)
        InvalidateRect(&m_keyRects[m_trackedKey]);
}

void CCalculatorWnd::OnLButtonDown(UINT, CPoint at) {
    m_trackedKey = FindKey(at);
    if (m_trackedKey < 0)
        return void(Default());
    SetFocus();
    // With the capture, moves and the release still arrive when the pointer has left the window.
    SetCapture();
    ShowPressed(true);
}

// Off every key and with none tracked this compares -1 with -1, which ShowPressed ignores.
void CCalculatorWnd::OnMouseMove(UINT, CPoint at) { ShowPressed(FindKey(at) == m_trackedKey); }

void CCalculatorWnd::OnLButtonUp(UINT, CPoint at) {
    // The key is remembered because EndTracking resets it, and tracking ends first because
    // PressKey may close the window. A release away from the key presses nothing.
    const int key = m_trackedKey;
    EndTracking();
    if (key >= 0 && FindKey(at) == key)
        PressKey(kKeys[key].action);
}

void CCalculatorWnd::EndTracking() {
    // This must precede the reset to -1, as it needs the index to repaint the key as released.
    ShowPressed(false);
    if (std::exchange(m_trackedKey, -1) >= 0)
        ReleaseCapture();
}

// --- Painting

void CCalculatorWnd::DrawDisplay(CDC &dc) const {
    // A copy, because BF_ADJUST shrinks the rectangle to the inside of the edge.
    CRect rect = m_displayRect;
    dc.FillRect(rect, GetSharedBrush(COLOR_WINDOW));
    dc.DrawEdge(rect, EDGE_SUNKEN, BF_RECT | BF_ADJUST);
    dc.SetTextColor(GetSysColor(COLOR_WINDOWTEXT));
    dc.DrawText(GetDisplay(), &rect, DT_RIGHT | DT_VCENTER | DT_SINGLELINE | DT_NOPREFIX);
}

void CCalculatorWnd::DrawKey(CDC &dc, int key) const {
    const bool isPressed = key == m_trackedKey && m_isTrackedKeyPressed;
    CRect rect = m_keyRects[key];
    dc.DrawFrameControl(rect, DFC_BUTTON, DFCS_BUTTONPUSH | (isPressed ? UINT(DFCS_PUSHED) : 0));
    // The flag counts as 0 or 1, so the caption of a pressed key moves one pixel right and down.
    rect.OffsetRect(isPressed, isPressed);
    dc.SetTextColor(GetCaptionColour(kKeys[key]));
    dc.DrawText(WithDecimalSymbol(kKeys[key].caption), &rect, DT_CENTER | DT_VCENTER | DT_SINGLELINE | DT_NOPREFIX);
}

void CCalculatorWnd::OnPaint() {
    CPaintDC dc(this);
    dc.FillRect(GetClientRect(), GetSharedBrush(COLOR_BTNFACE));
    dc.SelectObject(&m_font);
    dc.SetBkMode(TRANSPARENT);
    DrawDisplay(dc);
    for (int key = 0; key < kKeyCount; ++key)
        if (dc.RectVisible(m_keyRects[key]))
            DrawKey(dc, key);
}
