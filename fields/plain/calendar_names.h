#pragma once

#include "platform/data/base/collections.h"

// The names that dates are written and read with. Start-up replaces them by the user's own words.
struct CCalendarNames {
    CStringArray weekdays{"Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"};
    CStringArray shortWeekdays{"Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"};
    CStringArray months{"January", "February", "March",     "April",   "May",      "June",
                        "July",    "August",   "September", "October", "November", "December"};
    CStringArray shortMonths{"Jan", "Feb", "Mar", "Apr", "May", "Jun", "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
};
inline CCalendarNames g_calendarNames;
