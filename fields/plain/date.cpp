/*
 * Does the calendar arithmetic for dates that may lack a month or day, and checks, stores and
 * loads them. Arithmetic in days goes through a continuous day number and back, while months and
 * years change the parts directly. Set refuses bad input with a reason, whereas dates from an
 * archive lose the parts that can't be right.
 */
#include "fields/plain/date.h"

#include "core/program/errors.h"
#include "fields/plain/calendar_names.h"
#include "platform/data/system/system.h"

#include <algorithm>
#include <limits>

bool IsLeapYear(int year) { return year % 400 == 0 || (year % 4 == 0 && year % 100 != 0); }

int DaysInMonth(int year, int month) {
    static constexpr signed char days[] = {31, 28, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31};
    if (month < 1 || month > 12)
        return -1;
    return month == 2 && IsLeapYear(year) ? 29 : days[month - 1];
}

// Day number 2451545, 1 January 2000, gives 2451546 % 7 + 1 = 7, a Saturday.
int DayOfWeek(int year, int month, int day) { return (DayNumber(year, month, day) + 1) % 7 + 1; }

// Rounds down where plain division rounds towards zero: -1 by 12 gives -1, not 0. The divisor must
// be positive.
static int FloorDiv(int value, int divisor) { return value / divisor - (value % divisor < 0); }

static int FirstDayOfYear(int year) {
    // The divisions count the leap day of the year itself, which falls after 1 January, so it is
    // taken off again.
    return 365 * year + FloorDiv(year, 4) - FloorDiv(year, 100) + FloorDiv(year, 400) - IsLeapYear(year) + 1721061;
}

int DayNumber(int year, int month, int day) {
    int number = FirstDayOfYear(year) + day - 1;
    for (int before = 1; before < month; ++before)
        number += DaysInMonth(year, before);
    return number;
}

static CDate FromDayNumber(int number) {
    // A first guess by years of 365 days, which the loops correct: 2451545 gives 2001 and is
    // stepped back to 2000.
    int year = (number - 1721060) / 365;
    while (number < FirstDayOfYear(year))
        --year;
    while (number >= FirstDayOfYear(year + 1))
        ++year;
    // Here day counts from 0, hence the 1 added at the end.
    int day = number - FirstDayOfYear(year), month = 1;
    for (; day >= DaysInMonth(year, month); ++month)
        day -= DaysInMonth(year, month);
    return {year, month, day + 1};
}

CDate CDate::Today() {
    const CLocalTime now = GetLocalTime();
    return {now.year, now.month, now.day};
}

// Empty text means no fault. A month of 0 is dealt with before the range test, for it is allowed
// in a partial date if the day is 0 too.
static CString FindFault(int year, int month, int day, BOOL allowPartial) {
    if (year < 1600)
        return "Year must be given";
    if (month == 0 && !allowPartial)
        return "The month must be given";
    if (month == 0)
        return day == 0 ? "" : "The day in the month must not be given unless the month is also given";
    if (month < 1 || month > 12)
        return "Invalid month";
    if (day == 0)
        return allowPartial ? "" : "The day in the month must be given";
    if (day >= 1 && day <= DaysInMonth(year, month))
        return "";
    CString fault;
    fault.Format("Invalid day of the month %d for %s %d", day, g_calendarNames.shortMonths[month - 1].GetString(),
                 year);
    return fault;
}

BOOL CDate::Set(int year, int month, int day, BOOL allowPartial, CString *error) {
    CString fault = FindFault(year, month, day, allowPartial);
    if (error)
        *error = fault;
    if (!fault.IsEmpty())
        return FALSE;
    *this = {year, month, day};
    return TRUE;
}

int CDate::Compare(const CDate &other) const {
    const auto order = *this <=> other;
    return order < 0 ? -1 : order > 0;
}

BOOL CDate::IsBeforeToday() const {
    const CDate today = Today();
    if (m_year != today.m_year)
        return m_year < today.m_year;
    // In the same year an unknown month proves nothing, so the answer is FALSE; the same goes for
    // an unknown day in the current month.
    if (m_month == 0 || m_month != today.m_month)
        return m_month != 0 && m_month < today.m_month;
    return m_day != 0 && m_day < today.m_day;
}

int CDate::GetDayNumber() const { return DayNumber(m_year, std::max(m_month, 1), std::max(m_day, 1)); }

LONG CDate::ToTime() const {
    if (m_year < 1970)
        return -1;
    // Local midnight on 1 January 1970 lies before the epoch east of Greenwich, so the result can
    // still be negative and is tested below.
    const std::int64_t seconds = FromLocalTime({m_year, std::max(m_month, 1), std::max(m_day, 1)}) / 1000;
    return seconds >= 0 && seconds <= std::numeric_limits<LONG>::max() ? LONG(seconds) : -1;
}

// The result is a full date even if this one lacked a month or day, since those count as 1.
void CDate::AddDays(int days) { *this = FromDayNumber(GetDayNumber() + days); }

void CDate::AddMonths(int months) {
    // Counts months from 0, so January less one month is -1, giving -1 years and month 12. The day
    // is left alone.
    const int month = std::max(m_month, 1) - 1 + months, years = FloorDiv(month, 12);
    m_year += years;
    m_month = month - 12 * years + 1;
}

CArchive &operator<<(CArchive &archive, const CDate &date) {
    archive << BYTE(0) << BYTE(!date.IsEmpty());
    if (!date.IsEmpty())
        archive << WORD(date.m_year) << BYTE(date.m_month) << BYTE(date.m_day);
    return archive;
}

CDate MakeStoredDate(int year, int month, int day) {
    // The month is settled first because the day is checked against it: 31 February keeps its year
    // and month and loses the day.
    if (year == 0 || month > 12)
        month = 0;
    if (month == 0 || day > DaysInMonth(year, month))
        day = 0;
    return {year, month, day};
}

CDate LoadBareDate(CArchive &archive) {
    WORD year;
    BYTE month, day;
    archive >> year >> month >> day;
    return MakeStoredDate(year, month, day);
}

CArchive &operator>>(CArchive &archive, CDate &date) {
    constexpr UINT kDateExpected = 8077;
    BYTE version, present;
    archive >> version >> present;
    if (version != 0)
        ThrowFileFormatError(kDateExpected, 0);
    if (present > 1)
        ThrowFileFormatError(kDateExpected, 1);
    // Reached after both checks, so a refused head leaves the date as it was.
    date = present ? LoadBareDate(archive) : CDate();
    return archive;
}
