/*
 * Shows one month in a popup window, lets the user move the selected date about and reports it to
 * the owner. The selected date is the whole state: the month on show, the title and the
 * highlighted day all follow from it. Keys, buttons and clicks change it through Select, which
 * repaints the window. Everything is placed on one grid of cells derived from the client area, so
 * the window must exist before its buttons are created.
 */
#include "fields/entry/calendar_wnd.h"

#include "core/texts/numbers.h"
#include "fields/plain/calendar_names.h"
#include "platform/window/core/message_map.h"
#include "platform/window/drawing/dc.h"
#include "platform/window/drawing/system_colours.h"
#include "ui/framework/drawing/shared_drawing.h"

#include <algorithm>

namespace {

constexpr CSize kSize{250, 250};
constexpr int kRows = 9, kColumns = 7, kMargin = 4;
// Rows 0 and 1 hold the title and the buttons, which leaves six rows for the weeks. All six can be
// needed: 31 days from the last column on take 6 + 31 = 37 places, more than five rows have.
constexpr int kWeekdayRow = 2, kFirstWeekRow = 3;
constexpr UINT kCentred = DT_CENTER | DT_VCENTER | DT_SINGLELINE | DT_NOPREFIX;

// In the order of their ids.
constexpr struct {
    const char *text;
    int row, column, months;
} kButtons[] = {{"<<", 1, 0, -12}, {"<", 0, 0, -1}, {">>", 1, kColumns - 1, 12}, {">", 0, kColumns - 1, 1}};

} // namespace

const CMessageMap CCalendarWnd::messageMap{&CPopupWnd::messageMap,
                                           {
                                               on::Paint<&CCalendarWnd::OnPaint>(),
                                               on::LButtonDown<&CCalendarWnd::OnLButtonDown>(),
                                               on::LButtonUp<&CCalendarWnd::OnLButtonUp>(),
                                               on::KeyDown<&CCalendarWnd::OnKeyDown>(),
                                               on::CommandRange<&CCalendarWnd::OnButton>(kPreviousYear, kNextMonth),
                                           }};

CCalendarWnd::CCalendarWnd(CPoint origin, CPoint above, CWnd *owner, const CDate &date)
    : m_date(date.m_year, std::max(date.m_month, 1), std::max(date.m_day, 1)) {
    if (!CreatePopup(owner, FitPopupRect(origin, above, kSize)))
        return;
    CreateButtons();
    UpdateWindow();
}

void CCalendarWnd::CreateButtons() {
    for (UINT i = 0; i < m_buttons.size(); ++i) {
        m_buttons[i].Create(kButtons[i].text, WS_CHILD | WS_VISIBLE | BS_OWNERDRAW,
                            GetCell(kButtons[i].row, kButtons[i].column), this, kPreviousYear + i);
        AddOwnedWindow(m_buttons[i].m_hWnd);
    }
}

// Month and day share one parameter: 25 December is sent as 12 * 100 + 25 = 1225.
void CCalendarWnd::CloseChosen() {
    NotifySelect(GetPopupOwner(), m_date.m_year, m_date.m_month * 100 + m_date.m_day);
    CPopupWnd::CloseChosen();
}

// --- The grid

CRect CCalendarWnd::GetCell(int row, int column) const {
    // Whole-pixel cells leave a remainder, which is split between both sides. A client area of 248
    // x 248 gives cells of 240 / 7 = 34 by 240 / 9 = 26, and the grid begins at (5, 7).
    const CSize client = GetClientRect().Size();
    const CSize cell((client.cx - 2 * kMargin) / kColumns, (client.cy - 2 * kMargin) / kRows);
    const CPoint first((client.cx - kColumns * cell.cx) / 2, (client.cy - kRows * cell.cy) / 2);
    return {first + CPoint(column * cell.cx, row * cell.cy), cell};
}

// Weekdays count from 1 and places from 0. If the month begins on weekday 4, day 15 has place 4 -
// 1 + 15 - 1 = 17, which is row 3 + 2 and column 3.
CRect CCalendarWnd::GetDayRect(int day) const {
    const int place = DayOfWeek(m_date.m_year, m_date.m_month, 1) - 1 + day - 1;
    return GetCell(kFirstWeekRow + place / kColumns, place % kColumns);
}

// Counts down so that a point outside all days ends at 0, which callers test as false.
int CCalendarWnd::FindDay(CPoint at) const {
    int day = m_date.DaysInMonth();
    while (day > 0 && !GetDayRect(day).PtInRect(at))
        --day;
    return day;
}

// --- Moving about

void CCalendarWnd::Select(const CDate &date) {
    // The whole window is repainted, since another month changes the title and the place of every
    // day.
    if (m_date.Set(date.m_year, date.m_month, date.m_day, FALSE))
        Invalidate();
}

void CCalendarWnd::MoveDays(int days) {
    CDate date = m_date;
    date.AddDays(days);
    Select(date);
}

void CCalendarWnd::MoveMonths(int months) {
    CDate date = m_date;
    date.AddMonths(months);
    // A month on from 31 January there is no day 31, so the day is cut to the last of February.
    date.m_day = std::min(date.m_day, date.DaysInMonth());
    Select(date);
}

// The ids run in the order of the table: 102 is entry 2, ">>", and moves 12 months.
void CCalendarWnd::OnButton(UINT id) { MoveMonths(kButtons[id - kPreviousYear].months); }

// Pressing only selects, so the day is seen highlighted before the release closes the window.
void CCalendarWnd::OnLButtonDown(UINT, CPoint at) {
    Default();
    if (const int day = FindDay(at))
        Select({m_date.m_year, m_date.m_month, day});
}

void CCalendarWnd::OnLButtonUp(UINT, CPoint at) {
    if (FindDay(at))
        CloseChosen();
}

void CCalendarWnd::OnKeyDown(UINT key, UINT, UINT) {
    switch (key) {
    case VK_LEFT:
    case VK_RIGHT:
        return MoveDays(key == VK_LEFT ? -1 : 1);
    case VK_UP:
    case VK_DOWN:
        // One row of the grid is a week, so up and down move by the number of columns.
        return MoveDays(key == VK_UP ? -kColumns : kColumns);
    case VK_PRIOR:
    case VK_NEXT:
        return MoveMonths(key == VK_PRIOR ? -1 : 1);
    case VK_SPACE:
        return CloseChosen();
    }
    HandlePopupKey(key);
}

// --- Painting

void CCalendarWnd::DrawDay(CDC &dc, int day) const {
    const bool isSelected = day == m_date.m_day;
    // Today is told by bold type and the selection by colour, so one day can show both.
    const bool isToday = CDate(m_date.m_year, m_date.m_month, day) == CDate::Today();
    CRect rect = GetDayRect(day);
    // The pixel taken off each side keeps the filled days apart.
    rect.DeflateRect(1, 1);
    dc.FillRect(rect, GetSharedBrush(isSelected ? COLOR_HIGHLIGHT : COLOR_INFOBK));
    dc.SetTextColor(GetSysColor(isSelected ? COLOR_HIGHLIGHTTEXT : COLOR_INFOTEXT));
    dc.SelectObject(isToday ? &BoldGuiFont() : &GetDefaultGuiFont());
    dc.DrawText(FormatIntText(day), &rect, kCentred);
}

// The names count from 0, so the month must be at least 1; the constructor sees to that for
// partial dates.
static CString GetTitle(const CDate &date) {
    return g_calendarNames.months[date.m_month - 1] + " " + FormatIntText(date.m_year);
}

// Spoken items count from 0 and days from 1: item 0 is the first of the month.
CSpokenItem CCalendarWnd::GetSpokenItem(int index) const {
    return {.text = FormatIntText(index + 1) + " " + GetTitle(m_date),
            .rect = GetDayRect(index + 1),
            .selected = index == GetSpokenCurrent()};
}

void CCalendarWnd::OnPaint() {
    CPaintDC dc(this);
    dc.SetBkMode(TRANSPARENT);
    dc.SetTextColor(GetSysColor(COLOR_INFOTEXT));

    // The title takes both upper rows, between the buttons on the left and those on the right.
    const CRect first = GetCell(0, 0), last = GetCell(1, kColumns - 1);
    CRect title(first.right + 5, first.top, last.left - 5, last.bottom);
    dc.SelectObject(&BoldGuiFont());
    dc.DrawText(GetTitle(m_date), &title, kCentred);

    dc.SelectObject(&GetDefaultGuiFont());
    for (int column = 0; column < kColumns; ++column) {
        CRect cell = GetCell(kWeekdayRow, column);
        // Column 0 takes name 0, which has to be the same weekday that GetDayRect counts as 1.
        dc.DrawText(g_calendarNames.shortWeekdays[column].Left(2), &cell, kCentred);
    }
    const int line = GetCell(kWeekdayRow, 0).bottom;
    dc.FillRect(CRect(first.left, line, last.right, line + 1), GetSharedBrush(COLOR_3DSHADOW));

    for (int day = 1; day <= m_date.DaysInMonth(); ++day)
        DrawDay(dc, day);
}
