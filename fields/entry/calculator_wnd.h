#pragma once

#include "fields/entry/calculator.h"
#include "fields/plain/money.h"
#include "platform/window/drawing/tools.h"
#include "ui/framework/windows/popup_wnd.h"

#include <vector>

// A pocket calculator, dropped down from a field button. Its owner is told the value in two halves (JoinValue).
class CCalculatorWnd : public CPopupWnd {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    CCalculatorWnd(CPoint origin, CPoint above, CWnd *owner, double value);

    static double JoinValue(WPARAM high, LPARAM low);

    CString GetDisplay() const;
    CRect GetKeyRect(const CString &caption) const;

    void CloseChosen() override; // after an error it is cancelled

private:
    CSize Layout(CSize keyUnit); // the client area that it needs
    int ComputeDisplayCapacity() const;

    int FindKey(CPoint at) const; // -1 for none
    void PressKey(char action);
    void ShowPressed(bool isPressed);

    void DrawDisplay(CDC &dc) const;
    void DrawKey(CDC &dc, int key) const;

    void OnPaint();
    void OnLButtonDown(UINT keys, CPoint at);
    void OnMouseMove(UINT keys, CPoint at);
    void OnLButtonUp(UINT keys, CPoint at);
    void EndTracking();
    void OnChar(UINT character, UINT repeat, UINT flags);
    void OnKeyDown(UINT key, UINT repeat, UINT flags);
    UINT OnGetDlgCode() { return DLGC_WANTALLKEYS | DLGC_WANTCHARS; }

    const CFont m_font;
    CRect m_displayRect;
    std::vector<CRect> m_keyRects;
    CCalculator m_calculator{0};
    int m_trackedKey = -1; // on which the mouse went down
    bool m_isTrackedKeyPressed = false;
};

class CAmountCalculatorWnd : public CCalculatorWnd {
public:
    CAmountCalculatorWnd(CPoint origin, CPoint above, CWnd *owner, const CCurrency &amount)
        : CCalculatorWnd(origin, above, owner, amount.m_hasValue ? amount.m_amount.GetDouble() : 0) {}
};
