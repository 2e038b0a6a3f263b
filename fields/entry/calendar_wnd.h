#pragma once

#include "fields/plain/date.h"
#include "platform/window/accessibility/spoken_items.h"
#include "ui/framework/windows/popup_wnd.h"

#include <array>

// A month, dropped down from the button beside a date. Its owner is told the year, and month x 100 + day.
class CCalendarWnd : public CPopupWnd, public CSpokenItems {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    CCalendarWnd(CPoint origin, CPoint above, CWnd *owner, const CDate &date); // what is not given becomes 1

    const CDate &GetDate() const { return m_date; }
    CRect GetDayRect(int day) const;
    int GetSpokenCount() const override { return m_date.DaysInMonth(); }
    int GetSpokenCurrent() const override { return m_date.m_day - 1; }
    CSpokenItem GetSpokenItem(int index) const override;

    void CloseChosen() override;

private:
    enum : UINT { kPreviousYear = 100, kPreviousMonth, kNextYear, kNextMonth };

    void CreateButtons();
    CRect GetCell(int row, int column) const;
    int FindDay(CPoint at) const; // 0 for none

    void Select(const CDate &date);
    void MoveDays(int days);
    void MoveMonths(int months);

    void DrawDay(CDC &dc, int day) const;
    void OnPaint();
    void OnLButtonDown(UINT keys, CPoint at);
    void OnLButtonUp(UINT keys, CPoint at);
    void OnKeyDown(UINT key, UINT repeat, UINT flags);
    void OnButton(UINT id);

    CDate m_date;
    std::array<CPopupButton, 4> m_buttons;
};
