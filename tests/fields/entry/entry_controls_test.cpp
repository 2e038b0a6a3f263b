/*
 * Drives the calculator and the calendar as they drop down from the edit box of a one-value
 * dialog, and checks what comes back to the box and to the dialog's member after IDOK. DropDown
 * opens either window through the button behind the focused edit box, and leaves the focus in the
 * opened window. For a second opening the steps therefore put the focus back on the edit box
 * first.
 */
#include "core/program/preferences.h"
#include "fields/entry/amount_entry.h"
#include "fields/entry/calculator.h"
#include "fields/entry/calculator_wnd.h"
#include "fields/entry/calendar_wnd.h"
#include "fields/entry/date_entry.h"
#include "platform/data/resources/ids.h"
#include "tests/driver/driver.h"

#include <gtest/gtest.h>

namespace {

// The edit box of a dialog for one value has the focus; its button stands behind it.
CWnd &DropDown() {
    CWnd &edit = *CWnd::GetFocus(), &button = *edit.GetNextWindow();
    Click(button, button.GetClientRect().CenterPoint());
    return edit;
}

TEST(Calculator, WorksFromLeftToRight) {
    // There is no precedence: 2+3*4 is (2+3)*4 = 20. In 12\b3+e4 the backspace turns 12 into 13
    // and e drops only the entry, so 13+4 = 17 is left, while c also ends an error. Both sides go
    // through atof, so "20." equals "20".
    for (const auto &[keys, display] :
         {std::pair{"2+3*4=", "20"}, {"200+10%", "0"}, {"1.5*1.5=", "2.25"}, {"12\b3+e4=", "17"}, {"8/0=c7", "7"}}) {
        CCalculator calculator(10);
        for (char key : std::string_view(keys))
            calculator.Press(key);
        EXPECT_EQ(atof(calculator.GetDisplay()), atof(display)) << keys;
    }
}

TEST(Calculator, HandsBackItsResultButNoError) {
    CAmountDlg dialog(nullptr);
    const CSteps steps{[&] {
        Type("5");
        CWnd &edit = DropDown();
        SavePicture(*CWnd::GetFocus(), "calculator");
        // The 2 replaces the 5 that was taken over. The * straight after the + first adds the
        // shown number to itself, so the result is (2+2)*3 = 12.
        Type("2+*3\n");
        const CString result = edit.GetWindowText();
        EXPECT_GE(result.Find("12"), 0) << result.GetString();
        edit.SetFocus();
        DropDown();
        // Enter on an error closes the calculator without touching the text.
        Type("8/0=\n");
        EXPECT_EQ(edit.GetWindowText(), result);
        EXPECT_TRUE(edit.IsWindowEnabled());
        Click(dialog, IDOK);
    }};
    EXPECT_EQ(dialog.DoModal(), IDOK);
    EXPECT_EQ(dialog.m_amount.m_amount.GetDouble(), 12);
}

TEST(Calendar, ChoosesByKeysAndByMouse) {
    // The format is a global that another test may have left different, so the date tests here set
    // it themselves.
    g_strDataEntryDateFormat = "dd/mm/yyyy";
    CDateDlg dialog(nullptr, FALSE);
    dialog.m_date = CDate(2003, 5, 31);
    const CSteps steps{[&] {
        CWnd &edit = DropDown();
        SavePicture(*CWnd::GetFocus(), "calendar");
        Press(VK_RIGHT);
        Press(VK_RETURN);
        EXPECT_EQ(edit.GetWindowText(), "01/06/2003");

        edit.SetFocus();
        DropDown();
        const auto &calendar = dynamic_cast<CCalendarWnd &>(*CWnd::GetFocus());
        // The calendar opens on the month in the box, by now June, so day 10 is 10 June.
        Click(calendar, calendar.GetDayRect(10).CenterPoint());
        EXPECT_EQ(edit.GetWindowText(), "10/06/2003");

        edit.SetFocus();
        DropDown();
        CWnd::GetFocus()->DestroyWindow(); // it has had no word to say
        Settle();
        EXPECT_TRUE(edit.IsWindowEnabled());
        Click(dialog, IDOK);
    }};
    EXPECT_EQ(dialog.DoModal(), IDOK);
    EXPECT_EQ(dialog.m_date.m_day, 10);
}

TEST(Calendar, TurnsMonthsAndYearsBothWays) {
    constexpr int kYearBack = 100, kMonthBack = 101, kYearOn = 102, kMonthOn = 103;
    g_strDataEntryDateFormat = "dd/mm/yyyy";
    CDateDlg dialog(nullptr, FALSE);
    dialog.m_date = CDate(2004, 5, 31);
    const CSteps steps{[&] {
        DropDown();
        const auto &calendar = dynamic_cast<CCalendarWnd &>(*CWnd::GetFocus());
        Click(calendar, kYearBack);
        EXPECT_EQ(calendar.GetDate(), CDate(2003, 5, 31));
        EXPECT_EQ(calendar.GetDayRect(10), CRect(209, 111, 243, 137));
        // The day is cut to the length of the month and does not grow again: 31 May, 30 April, 30
        // March, 28 February, 28 January, 28 December 2002.
        for (int month = 0; month < 5; ++month)
            Click(calendar, kMonthBack);
        EXPECT_EQ(calendar.GetDate(), CDate(2002, 12, 28));
        Click(calendar, kMonthOn);
        Click(calendar, kYearOn);
        EXPECT_EQ(calendar.GetDate(), CDate(2004, 1, 28));
        // Page Up goes back a month, from 28 January 2004 to 28 December 2003, and Space chooses
        // it.
        Press(VK_PRIOR);
        Press(VK_SPACE);
        Click(dialog, IDOK);
    }};
    EXPECT_EQ(dialog.DoModal(), IDOK);
    EXPECT_EQ(dialog.m_date, CDate(2003, 12, 28));
}

TEST(DateEntry, KeepsACenturyThatItsTextDoesNotTell) {
    g_strDataEntryDateFormat = "dd/mm/yy";
    CDateDlg dialog(nullptr, FALSE);
    dialog.m_date = CDate(1925, 6, 5);
    // Nothing is typed. The box shows only the year's last two digits, so 1925 must come from the
    // date that was there before.
    const CSteps steps{[&] { Click(dialog, IDOK); }};
    EXPECT_EQ(dialog.DoModal(), IDOK);
    EXPECT_EQ(dialog.m_date.m_year, 1925);
}

} // namespace
