#pragma once

#include "platform/data/files/archive.h"

#include <compare>

// The Gregorian calendar, extended backwards. Day numbers are Julian.
bool IsLeapYear(int year);
int DaysInMonth(int year, int month);        // -1 for no month
int DayOfWeek(int year, int month, int day); // 1 = Sunday
int DayNumber(int year, int month, int day);

// A calendar date, perhaps known only to the month or the year.
//
//   BYTE 0 | BYTE 0, or BYTE 1, WORD year, BYTE month, BYTE day
class CDate {
public:
    CDate() : CDate(0, 0, 0) {}
    CDate(int year, int month, int day) : m_year(year), m_month(month), m_day(day) {}
    static CDate Today();

    bool IsEmpty() const { return m_year == 0; }
    void Clear() { *this = CDate(); }
    void SetToday() { *this = Today(); }
    // A refused date leaves the old one alone, and a reason when asked. Partial: a month or a day may be 0.
    BOOL Set(int year, int month, int day, BOOL allowPartial, CString *error = nullptr);

    int Compare(const CDate &other) const; // what is not given comes first
    friend auto operator<=>(const CDate &, const CDate &) = default;
    BOOL IsBeforeToday() const; // for certain
    int DaysInMonth() const { return ::DaysInMonth(m_year, m_month); }
    int GetDayNumber() const; // what is not given counts as 1
    // Seconds from 1970 to the local midnight that begins it; -1 when a signed 32-bit number can't hold them.
    LONG ToTime() const;

    void AddDays(int days);
    void AddMonths(int months); // 31 January and a month are 31 February
    void AddYears(int years) { m_year += years; }

    // A format is a row of items, each behind any separators: d, m and y in the usual numbers, ddd and dddd a weekday,
    // mmm and mmmm a month by name, and the age at a reference date in "days", "months", "years" or "andmonths", the
    // months beyond whole years. "(" before an item leaves it out when it is not given. It ends at anything else.
    CString Format(std::string_view format, const CDate &reference = {}) const;
    // Any separators will do, and none where the digits tell. "?" stands for what is not known.
    BOOL Parse(std::string_view text, std::string_view format, BOOL allowPartial, CString *error = nullptr);

    int m_year, m_month, m_day;
};

CArchive &operator<<(CArchive &archive, const CDate &date);
CArchive &operator>>(CArchive &archive, CDate &date);
// Of numbers that a file has; what cannot be is not given.
CDate MakeStoredDate(int year, int month, int day);
// Only year, month and day, as older conditions have them.
CDate LoadBareDate(CArchive &archive);
