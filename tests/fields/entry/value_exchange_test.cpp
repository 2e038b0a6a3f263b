/*
 * Tests the functions that exchange values between controls and variables, in a small modeless
 * dialog whose layout is added as a resource. Show puts in the exchange to be tested and builds
 * the dialog anew, which writes the variable to the control; Enter then types a text and reads it
 * back through UpdateData. A refused text must bring up the message announced to m_messages just
 * before. The exchanges capture their variables by reference, so a test can change the checks
 * between two entries without another Show.
 */
#include "core/program/preferences.h"
#include "fields/base/field_value.h"
#include "fields/entry/amount_entry.h"
#include "fields/entry/calendar_wnd.h"
#include "fields/entry/date_entry.h"
#include "fields/entry/format_combos.h"
#include "fields/entry/int_entry.h"
#include "fields/entry/time_entry.h"
#include "fields/plain/currency_text.h"
#include "fields/plain/date_formats.h"
#include "platform/data/base/scopes.h"
#include "platform/data/resources/resources.h"
#include "tests/core/program/message_script.h"
#include "tests/driver/driver.h"

namespace {

constexpr int kEdit = 10, kCombo = 11;

class ValueExchange : public testing::Test {
protected:
    // Leaves the exchange to a function, so that one dialog class serves for the various kinds of
    // field.
    struct CTestDlg : CMyDialog {
        void DoDataExchange(CDataExchange *exchange) override { m_exchange(exchange); }
        std::function<void(CDataExchange *)> m_exchange;
    };

    ValueExchange() {
        AddResourceSource("dialogs.txt", "dialog 580 200 60\n edit 10 5 5 60 12\n button - 65 5 12 12 ownerdraw\n"
                                         " droplist 11 5 25 190 100\n");
    }
    ~ValueExchange() override { RemoveAddedResources(); }

    // The old window must go before the same object can be created again. The exchange has to be
    // in place before Create, as that already calls DoDataExchange.
    void Show(std::function<void(CDataExchange *)> exchange) {
        m_dialog.DestroyWindow();
        m_dialog.m_exchange = std::move(exchange);
        m_dialog.Create(580);
        m_dialog.ShowWindow(SW_SHOW);
    }
    // Without a message the text is to be taken.
    void Enter(const char *text, const char *message = nullptr) {
        m_dialog.SetDlgItemText(kEdit, text);
        if (message)
            m_messages.Expect(message);
        // UpdateData returns FALSE when the exchange fails, so success is expected exactly when no
        // message was given.
        EXPECT_EQ(m_dialog.UpdateData(TRUE), !message) << text;
    }
    CString Shown(int id = kEdit) const { return m_dialog.GetDlgItemText(id); }

    // Null if the focus is not in a calendar after the click, as when the text is no date.
    CCalendarWnd *OpenCalendar(const char *text) {
        m_dialog.SetDlgItemText(kEdit, text);
        Click(m_button, m_button.GetClientRect().CenterPoint());
        return dynamic_cast<CCalendarWnd *>(CWnd::GetFocus());
    }

    const CValueScope<CString> m_format{g_strDataEntryDateFormat, "dd/mm/yyyy"};
    CMessageScript m_messages;
    // Declared before the dialog and so destroyed after it, since exchanges of the dialog refer to
    // this button.
    CDateButton m_button;
    CTestDlg m_dialog;
};

TEST_F(ValueExchange, NumbersStayWithinTheirRange) {
    int number = 500;
    UINT checks = 0;
    Show([&](CDataExchange *exchange) { DDX_IntRange(exchange, kEdit, number, -5, 99, checks); });
    // A value outside the range is brought to the nearest bound when shown: 500 becomes 99.
    EXPECT_EQ(Shown(), "99");
    Enter("12a", "A number is expected here");
    Enter("1 000", "A number is expected here");
    Enter("100", "The maximum value you may enter here is 99");
    // This is 2^32 - 1. Cut to 32 bits it would be -1, which lies within -5 to 99, so the overflow
    // must be noticed.
    Enter("4294967295", "The maximum value you may enter here is 99");
    Enter("-6", "The minimum value you may enter here is -5");
    // A blank text is no error unless a number is required; it stores kNoNumber.
    Enter(" ");
    EXPECT_EQ(number, CFieldValue::kNoNumber);
    checks = kIntRequired;
    Enter("", "A number is expected here");
    Enter("7");
    // Unchecked, a text that is no number passes without a message and leaves the 7 alone.
    checks = kIntUnchecked;
    Enter("many");
    EXPECT_EQ(number, 7);
}

TEST_F(ValueExchange, AmountsAreCheckedAndWrittenAnew) {
    CCurrency amount;
    UINT checks = 0;
    Show([&](CDataExchange *exchange) { DDX_Currency(exchange, kEdit, amount, checks); });
    Enter("12 pounds", "currently \xA3X.Y (or (\xA3X.Y) for negative amounts). E.g. \xA3"
                       "10.25.");
    Enter("12,500,000", "largest amount is \xA3"
                        "9,999,999.99");
    checks = kAmountRequired | kNoNegativeAmount;
    Enter("", "A currency value is required here");
    Enter("(0.01)", "A negative amount is not allowed here");
    // Zero counts as positive here, so it is refused along with the amounts above it.
    checks = kNoPositiveAmount;
    Enter("0", "A positive amount is not allowed here");
    checks = kAmountUnchecked;
    Enter("1234.5");
    // The unreadable text is dropped and the box written anew from the amount kept, 1234.50.
    Enter("lots");
    EXPECT_EQ(Shown(), "\xA3"
                       "1,234.50");

    // In a format without decimals, 1234.50 is shown without its 50 hundredths. Taking back that
    // very text must not lose them.
    const CValueScope whole(g_dataEntryCurrency.positive, "SX");
    m_dialog.UpdateData(FALSE);
    Enter("\xA3"
          "1,234");
    EXPECT_EQ(amount.m_amount.GetHundredths(), 50);
}

TEST_F(ValueExchange, TimesAndDatesMayBeRequired) {
    CTimeOfDay time;
    Show([&](CDataExchange *exchange) { DDX_TimeOfDay(exchange, kEdit, time, kTimeRequired); });
    Enter("7:60", "Invalid Minute");
    Enter("", "A time is required here");
    Enter("7:30");
    // A bare 7:30 is taken as the evening, 19:30 or 1170 minutes.
    EXPECT_EQ(time.m_minutes, 19 * 60 + 30);

    CDate date;
    UINT checks = kDateRequired;
    Show([&](CDataExchange *exchange) { DDX_Date(exchange, kEdit, date, checks); });
    Enter(" ", "A date is required here");
    // Unchecked wins over required: "soon" passes without a message, and the box ends up empty.
    checks |= kDateUnchecked;
    Enter("soon");
    EXPECT_EQ(Shown(), "");
}

TEST_F(ValueExchange, AChosenDateKeepsItsCentury) {
    g_strDataEntryDateFormat = "dd/mm/yy";
    CDate date(2127, 12, 25);
    Show([&](CDataExchange *exchange) {
        DDX_DateButton(exchange, kEdit, m_button);
        DDX_Date(exchange, kEdit, date);
    });
    // The text says only 27. The calendar has to open in 2127 for the chosen day to be 26 December
    // 2127.
    ASSERT_TRUE(OpenCalendar("25/12/27"));
    Press(VK_RIGHT);
    Press(VK_RETURN);
    EXPECT_EQ(Shown(), "26/12/27");
    m_dialog.UpdateData(TRUE);
    EXPECT_EQ(date, CDate(2127, 12, 26));
    // A typed date with another year does not inherit the century: 20 is 2020, not 2120.
    Enter("27/12/20");
    EXPECT_EQ(date, CDate(2020, 12, 27));
}

TEST_F(ValueExchange, FormatsAreOfferedWithExamples) {
    CString format = "years";
    Show([&](CDataExchange *exchange) { DDX_DateFormatCombo(exchange, kCombo, format, GetOutputDateFormats()); });
    EXPECT_EQ(Shown(kCombo), "age in years, e.g. ?");

    format = "(SX.Y)#red";
    // S stands for the currency symbol in the stored format and is shown as the symbol in the
    // list. The colour is named with the format but left out of the example.
    Show([&](CDataExchange *exchange) {
        DDX_CurrencyFormatCombo(exchange, kCombo, format, GetCurrencyFormatChoices().negative);
    });
    EXPECT_EQ(Shown(kCombo), "(\xA3X.Y)#red, e.g. (\xA3"
                             "1,234,567.89)");
    // CB_SETCURSEL sends the dialog no notification, so the choice is fetched with UpdateData.
    m_dialog.GetDlgItem(kCombo)->SendMessage(CB_SETCURSEL, 1);
    m_dialog.UpdateData(TRUE);
    EXPECT_EQ(format, "-SX.y");
}

TEST_F(ValueExchange, TheCalendarMovesAcrossMonthsAndYears) {
    Show([&](CDataExchange *exchange) { DDX_DateButton(exchange, kEdit, m_button); });
    // A week on from 29 January is 5 February; a month back from 31 March is cut to 29 February,
    // as 2004 is a leap year. An unknown day and month open the calendar on 1 January.
    const struct {
        const char *typed;
        int key;
        const char *chosen;
    } cases[] = {{"1/1/2004", VK_LEFT, "31/12/2003"},
                 {"29/1/2004", VK_DOWN, "05/02/2004"},
                 {"31/3/2004", VK_PRIOR, "29/02/2004"},
                 {"?/?/2003", VK_RIGHT, "02/01/2003"}};
    for (const auto &[typed, key, chosen] : cases) {
        ASSERT_TRUE(OpenCalendar(typed)) << typed;
        Press(key);
        Press(VK_RETURN);
        EXPECT_EQ(Shown(), chosen);
    }

    constexpr int kNextYear = 102;
    Click(*OpenCalendar("29/2/2004"), kNextYear);
    Press(VK_SPACE);
    EXPECT_EQ(Shown(), "28/02/2005");

    const CCalendarWnd &may = *OpenCalendar("1/5/2003");
    EXPECT_EQ(may.GetDayRect(10), CRect(209, 111, 243, 137));
    // 1 May 2003 is a Thursday, and a cell is 34 wide, so 40 to the left lies in the empty
    // Wednesday. The click must choose nothing and leave the calendar open for the next step.
    Click(may, may.GetDayRect(1).CenterPoint() - CPoint(40, 0)); // a blank cell
    // The day that was pressed counts, not the one where the button is let go.
    Drag(may, may.GetDayRect(5).CenterPoint(), may.GetDayRect(9).CenterPoint());
    EXPECT_EQ(Shown(), "05/05/2003");

    // With IDNO as the answer no calendar opens.
    m_messages.Expect("The date 'soon' is not in the", IDNO);
    EXPECT_FALSE(OpenCalendar("soon"));
}

} // namespace
