/*
 * Checks how dates are typed, printed, counted, stored and turned into seconds. A CDate may lack
 * its day, or both month and day, which are then zero, and many cases turn on such partial dates.
 * The Dates fixture stops the clock at noon on 1 March 2026, so that years of two digits and the
 * question whether a date is past have fixed answers. The tests are mostly tables run by a loop,
 * whose trace or message names the failing row.
 */
#include "fields/plain/date.h"

#include "fields/plain/date_formats.h"
#include "platform/data/base/scopes.h"
#include "platform/data/system/system.h"
#include "tests/core/stored_bytes.h"

#include <gtest/gtest.h>

// GoogleTest finds this through the namespace of CDate, so it has to stay outside the unnamed
// namespace below.
void PrintTo(const CDate &date, std::ostream *stream) {
    *stream << date.m_year << "-" << date.m_month << "-" << date.m_day;
}

namespace {

class Dates : public testing::Test {
protected:
    Dates() {
        // Set in the constructor's body, when m_system has already saved the real system to put
        // back after each test.
        const std::int64_t now = FromLocalTime({2026, 3, 1, 12, 0, 0, 0});
        // The number is captured by value, since the function is called long after the constructor
        // has returned.
        System().now = [now] { return now; };
    }
    CValueScope<CSystem> m_system{System()};
};

struct CTypedDate {
    const char *format, *text;
    CDate date; // empty: refused
    const char *error = "";
    BOOL allowPartial = TRUE;
};

TEST_F(Dates, AreReadAsTyped) {
    // Replaced by "+" before the comparison, which keeps the table short: "Date is
    // incomplete+dd/mm/yyyy." stands for the message, two newlines and the expected format.
    const CString expected = "\n\nExpected date format is ";
    // Digits without separators are cut by the widths of the format: 25122003 is 25, 12 and 2003,
    // but the seven of 3112010 do not come out even and are refused. With one item missing the day
    // is the one left out, so 12/2003 is December. An abbreviated month goes to the first that
    // begins so, hence Ju is June. Today being in 2026, the year 26 is 2026, while 27 would lie
    // ahead and becomes 1927. After the date a time may follow, but 31.12 is no time and is
    // refused.
    const CTypedDate cases[] = {
        {"dd/mm/yyyy", "25122003", {2003, 12, 25}},
        {"dd/mm/yyyy", "25.12.2003", {2003, 12, 25}},
        {"dd/mm/yyyy", "12/2003", {}, "Date is incomplete+dd/mm/yyyy.", FALSE},
        {"dd/mm/yyyy", "5 6", {}, "Date is incomplete+dd/mm/yyyy."},
        {"dd/mm/yyyy", "5/x/2003", {}, "Date error, 'x' seen but a number was expected+dd/mm/yyyy."},
        {"dd/mm/yyyy", "?/12/2003", {2003, 12, 0}},
        {"dd/mm/yyyy", "0/0/2003", {2003, 0, 0}},
        {"dd/mm/yyyy", "12/2003", {2003, 12, 0}},
        {"dd/mm/yyyy", "1934-03", {1934, 3, 0}},
        {"dd mmm yyyy", "MAR 1934", {1934, 3, 0}},
        {"dd mmm yyyy", "1934", {1934, 0, 0}},
        {"dd/mm/yyyy", "?/12/2003", {}, "The day in the month must be given", FALSE},
        {"dd/mm/yyyy", "?/?/2003", {}, "The month must be given", FALSE},
        {"dd/mm/yyyy", "5/?/2003", {}, "The day in the month must not be given unless the month is also given"},
        {"dd/mm/yyyy", "29/02/2003", {}, "Invalid day of the month 29 for Feb 2003"},
        {"dd/mm/yyyy", "29/02/2004", {2004, 2, 29}},
        {"dd/mm/yyyy", "1/1/1599", {}, "Year must be given"},
        {"dd/mm/yyyy", "1/1/1600", {1600, 1, 1}},
        {"mmm/dd/yyyy", "sept/5/2003", {}, "Invalid month+mon/dd/yyyy."},
        {"mmm/dd/yyyy", "Ju/4/2003", {2003, 6, 4}},
        {"mmmm dd yyyy", "sept 5 2003", {2003, 9, 5}},
        // Years of two digits: never to come, and a typed year of four is taken whole.
        {"dd/mm/yyyy", "5/6/19", {2019, 6, 5}},
        {"dd/mm/yyyy", "5/6/26", {2026, 6, 5}},
        {"dd/mm/yyyy", "5/6/27", {1927, 6, 5}},
        {"dd/mm/yyyy", "5/6/0", {2000, 6, 5}},
        {"dd/mm/yy", "25/12/1999", {1999, 12, 25}},
        {"dd/mm/yy", "251203", {2003, 12, 25}},
        {"dd/mm/yy", "25121999", {1999, 12, 25}},
        {"yy/mm/dd", "2012/05/03", {2012, 5, 3}},
        // No digit is dropped or lent to the next item.
        {"dd/mm/yyyy", "5/6/20003", {}, "Date error, '20003' has too many digits+dd/mm/yyyy."},
        {"dd/mm/yyyy", "005/06/2003", {}, "Date error, '005' has too many digits+dd/mm/yyyy."},
        {"yy/mm/dd", "1205/03", {}, "Date is incomplete+yy/mm/dd.", FALSE},
        {"dd/mm/yyyy", "3112010", {}, "Date is incomplete+dd/mm/yyyy."},
        {"dd/mm/yy", "25/12/03rd", {}, "Date error, '03rd' seen but a number was expected+dd/mm/yy."},
        {"dd/mm/yyyy", "00/00/0000", {}, "Year must be given"},
        // A long year in front is followed by the month, unless the format has it otherwise.
        {"dd/mm/yyyy", "2010-12-31", {2010, 12, 31}},
        {"mmm dd yy", "2010-12-31 00:00:00", {2010, 12, 31}},
        {"yyyy/dd/mm", "2010/05/12", {2010, 12, 5}},
        // Only a time may follow.
        {"dd/mm/yyyy", "2003-06-05T12:00:00.000+02:00", {2003, 6, 5}},
        {"mm/dd/yyyy", "6/5/2003  12:00:00 AM", {2003, 6, 5}},
        {"dd/mm/yyyy", "05062003 0:00 GMT", {2003, 6, 5}},
        {"dd/mm/yyyy", "5.6.2003  0.00.00", {2003, 6, 5}},
        {"dd/mm/yyyy", "5/6/2003 2:30 p.\xA0m.", {2003, 6, 5}},
        {"dd/mm/yyyy", "2003-06-05 14 h 30", {2003, 6, 5}},
        {"dd/mm/yyyy", "5.6.2003 14.30 Uhr", {2003, 6, 5}},
        {"dd/mm/yyyy", "5 6.03", {2003, 6, 5}},
        {"dd/mm/yyyy", "2003 6 5 1:00", {2003, 6, 5}},
        {"mmm dd yyyy", "Oct 5 2003", {2003, 10, 5}},
        {"dd/mm/yyyy", "1 2:03:2003", {}, "Date error, '2003' seen after the date+dd/mm/yyyy."},
        {"dd/mm/yyyy", "1/2/3/2010", {}, "Date error, '2010' seen after the date+dd/mm/yyyy."},
        {"dd/mm/yyyy", "01.02.03 05.04.03", {}, "Date error, '05' seen after the date+dd/mm/yyyy."},
        {"dd/mm/yyyy", "1.2.2003 31.12", {}, "Date error, '31' seen after the date+dd/mm/yyyy."},
        {"dd/mm/yyyy", "1.2.2003 - 13.12", {}, "Date error, '13' seen after the date+dd/mm/yyyy."},
        {"dd/mm/yyyy", "1/2/2003 or 4", {}, "Date error, 'or' seen after the date+dd/mm/yyyy."},
    };
    for (const CTypedDate &typed : cases) {
        SCOPED_TRACE(testing::Message() << typed.text << " as " << typed.format);
        // A refused text must leave the date as it was, so it starts with a value that no row
        // expects.
        const CDate before(1950, 1, 2);
        CDate date = before;
        // Filled beforehand to show that a successful Parse clears the old message.
        CString error = "old";
        const BOOL read = date.Parse(typed.text, typed.format, typed.allowPartial, &error);
        EXPECT_EQ(read, !typed.date.IsEmpty());
        EXPECT_EQ(date, read ? typed.date : before);
        error.Replace(expected, "+");
        EXPECT_EQ(error, typed.error);
        // The message is optional; without the last argument the answer must be the same.
        EXPECT_EQ(date.Parse(typed.text, typed.format, typed.allowPartial), read);
    }
    CDate date(2003, 1, 1);
    EXPECT_TRUE(date.Parse("", "dd/mm/yyyy", FALSE));
    EXPECT_TRUE(date.IsEmpty());
}

TEST_F(Dates, ArePrinted) {
    // A bracket before an item lets it vanish with its separator when it is unknown: December 2003
    // prints as 12/2003 with "(dd(/mm/yyyy", but as ?/12/2003 without brackets. A format for ages
    // has no second date here and gives a question mark.
    const struct {
        CDate date;
        const char *format, *text;
    } cases[] = {
        {{2003, 12, 25}, "dd-mmm-yyyy", "25-Dec-2003"},
        {{2003, 12, 0}, "dd/mm/yyyy", "?/12/2003"},
        {{2003, 12, 0}, "(dd(/mm/yyyy", "12/2003"},
        {{2003, 0, 0}, "(dd(/mm/yyyy", "2003"},
        {{2003, 12, 0}, "mmm dd yy", "Dec ? 03"},
        {{2003, 5, 1}, "(dddd( d( mmmm yyyy", "Thursday 1 May 2003"},
        {{2003, 5, 0}, "(dddd( d( mmmm yyyy", "Thursday May 2003"},
        {{2003, 5, 1}, "DD'.'MM'.YYYY x", "01.05.2003"},
        {{2003, 5, 1}, "years, dd", "?"},
        {{}, "dd/mm/yyyy", ""},
    };
    for (const auto &[date, format, text] : cases)
        EXPECT_EQ(date.Format(format), text) << format;
}

TEST_F(Dates, TellAges) {
    // The order of the two dates does not matter, and equal dates give a question mark. Only
    // completed units count: from 20 November 2019 to 19 January 2021 it is one year and one
    // month, as the second month would be full on the 20th. Someone born on 29 February turns one
    // on 1 March, not on the 28th.
    const struct {
        CDate from, to;
        const char *format, *text;
    } cases[] = {
        {{2021, 3, 1}, {2021, 4, 1}, "days", "31"},
        {{2021, 4, 1}, {2021, 3, 1}, "days", "31"},
        {{1950, 6, 1}, {2039, 6, 1}, "days", "32507"},
        {{2021, 4, 1}, {2021, 4, 1}, "days", "?"},
        {{2020, 1, 31}, {2020, 2, 29}, "months", "0"},
        {{2003, 5, 10}, {2004, 0, 0}, "months", "7"},
        {{2003, 5, 0}, {2004, 0, 0}, "months", "7"},
        {{1950, 6, 1}, {2039, 6, 1}, "years", "89"},
        {{2000, 2, 29}, {2001, 2, 28}, "years", "0"},
        {{2000, 2, 29}, {2001, 3, 1}, "years", "1"},
        {{2019, 11, 20}, {2021, 1, 19}, "years andmonths", "1 1"},
    };
    for (const auto &[from, to, format, text] : cases)
        EXPECT_EQ(from.Format(format, to), text) << format << " " << testing::PrintToString(from);
}

TEST_F(Dates, EveryInputFormatReadsWhatItPrints) {
    const CDateFormatList &list = GetInputDateFormats();
    // The counts are fixed, so adding or removing a format has to be noted here.
    ASSERT_EQ(list.formats.GetSize(), 72);
    ASSERT_EQ(GetOutputDateFormats().formats.GetSize(), 85);
    for (const CString &format : list.formats) {
        // With four digits the run starts at 1600, the earliest year that Parse takes. Two digits
        // are clear only within the hundred years that end with the stopped clock, 1927 to 2026.
        const bool longYear = format.Find("yyyy") >= 0;
        for (CDate date(longYear ? 1600 : 1927, 1, 1); date.m_year <= (longYear ? 2200 : 2026); date.AddDays(13)) {
            const CString text = date.Format(format.View());
            CDate read;
            // Partial dates are not allowed here, so a format that loses the day fails instead of
            // reading half a date.
            ASSERT_TRUE(read.Parse(text.View(), format.View(), FALSE)) << text << " as " << format;
            ASSERT_EQ(read, date) << text << " as " << format;
        }
    }
}

TEST_F(Dates, Calendar) {
    // The Julian day number of that date, from which the days of the week below are worked out.
    EXPECT_EQ(DayNumber(2000, 1, 1), 2451545);
    // A Saturday, so the week is counted from Sunday as 1.
    EXPECT_EQ(DayOfWeek(2000, 1, 1), 7);
    CDate date(2000, 1, 1);
    date.AddDays(366);
    EXPECT_EQ(date, CDate(2001, 1, 1));
    for (int day = DayNumber(1599, 12, 31), number = day; number < day + 150000; number += 17) {
        // Moves by a difference: the first round goes back from 2001 to the end of 1599 with a
        // negative number, the others go on by 17 days.
        date.AddDays(number - date.GetDayNumber());
        ASSERT_EQ(date.GetDayNumber(), number);
        // For 1 January 2000 this gives 2451546 % 7 + 1 = 6 + 1 = 7.
        ASSERT_EQ(DayOfWeek(date.m_year, date.m_month, date.m_day), (number + 1) % 7 + 1);
    }
    date = {2003, 1, 31};
    date.AddMonths(13);
    // AddMonths keeps the day even if the month has no such day, so a result like 31 February can
    // come out.
    EXPECT_EQ(date, CDate(2004, 2, 31));

    // A partial date is past only if the whole of its span is: 2025 is, but March 2026 and the
    // year 2026 may still mean today or later.
    EXPECT_TRUE(CDate(2026, 2, 28).IsBeforeToday());
    EXPECT_TRUE(CDate(2025, 0, 0).IsBeforeToday());
    for (const CDate &perhaps : {CDate(2026, 3, 0), CDate(2026, 0, 0), CDate(2026, 3, 1), CDate(2027, 1, 1)})
        EXPECT_FALSE(perhaps.IsBeforeToday());
}

TEST_F(Dates, StoredForm) {
    const auto store = [](const CDate &date) { return Hex(Store([&](CArchive &archive) { archive << date; })); };
    EXPECT_EQ(store({}), "00 00");
    EXPECT_EQ(store({2003, 5, 0}), "00 01 D3 07 05 00");

    const struct {
        std::vector<BYTE> bytes;
        const char *error;
        CDate date;
    } cases[] = {
        {{0, 0}, "", {}},
        {{0, 1, 0xD3, 7, 5, 31}, "", {2003, 5, 31}},
        {{0, 1, 0, 0, 5, 31}, "", {}},
        {{0, 1, 0xD3, 7, 13, 1}, "", {2003, 0, 0}},
        {{0, 1, 0xD3, 7, 2, 29}, "", {2003, 2, 0}},
        {{1, 0}, "8077/0", {1950, 1, 2}},
        {{0, 2}, "8077/1", {1950, 1, 2}},
        {{0, 1, 0xD3, 7, 5}, "archive 3", {1950, 1, 2}},
    };
    for (const auto &[bytes, error, expected] : cases) {
        // Starts with a value of its own, to show that a failed load leaves the date alone.
        CDate date(1950, 1, 2);
        EXPECT_EQ(Load(bytes, [&](CArchive &archive) { archive >> date; }), error) << Hex(bytes);
        EXPECT_EQ(date, expected) << Hex(bytes);
    }
}

TEST(DateAsTime, CountsSecondsWhileTheyFit) {
    constexpr LONG kDay = 86400;
    const LONG newYear = CDate(2000, 1, 1).ToTime();
    // ToTime counts from local midnight, so the result may lie up to 14 hours from the number for
    // UTC.
    EXPECT_NEAR(newYear, 946684800, 14 * 3600) << "in any time zone";
    EXPECT_EQ(CDate(2000, 1, 3).ToTime(), newYear + 2 * kDay);
    // Missing parts count as the first, so the bare year is its 1 January.
    EXPECT_EQ(CDate(2000, 0, 0).ToTime(), newYear);
    // No date at all, a day before 1970 and one after 19 January 2038, where 32 bits end, have no
    // number of seconds. Two days of margin hold in any time zone.
    for (const CDate &date : {CDate(), CDate(1969, 12, 31), CDate(2038, 1, 21)})
        EXPECT_EQ(date.ToTime(), -1);
}

} // namespace
