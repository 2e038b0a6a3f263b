/*
 * Keeps a time of day as minutes since midnight, reads and writes it as text by the 12 or 24 hour
 * clock of the preferences, and stores it in archives. Parse trims the text and lets ReadTime find
 * hour and minute, always by 24 hours, before Set combines them. A blank text means no time and is
 * no fault.
 */
#include "fields/plain/time_of_day.h"

#include "core/program/preferences.h"
#include "core/texts/numbers.h"
#include "core/texts/texts.h"
#include "platform/data/base/code_page.h"
#include "platform/data/system/system.h"

void CTimeOfDay::SetNow() {
    const CLocalTime now = GetLocalTime();
    m_minutes = now.hour * 60 + now.minute;
}

BOOL CTimeOfDay::Validate(int hour, int minute, CString *error) {
    const char *fault = hour < 0 || hour > 23 ? "Invalid hour" : minute < 0 || minute > 59 ? "Invalid minute" : "";
    // A good time empties the text, so an old fault does not stay in it.
    if (error)
        *error = fault;
    return !*fault;
}

BOOL CTimeOfDay::Set(int hour, int minute, CString *error) {
    if (!Validate(hour, minute, error))
        return FALSE;
    m_minutes = hour * 60 + minute;
    return TRUE;
}

CString CTimeOfDay::Format() const {
    CString text;
    if (!IsSet())
        return text;
    const int hour = m_minutes / 60, minute = m_minutes % 60;
    if (g_bUse24HourClock)
        text.Format("%02d:%02d", hour, minute);
    else
        text.Format("%d:%02d%s", hour % 12 ? hour % 12 : 12, minute, hour < 12 ? "am" : "pm");
    return text;
}

// The fault, or null.
static const char *ReadTime(CString text, int &hour, int &minute) {
    const int colon = text.Find(':');
    const int digits = colon + 1;
    // Without a colon the digits start at 0 and are the hour: "7pm" gives "7" and "pm". In "7:30
    // pm" they are the minutes behind the colon.
    int end = digits;
    while (end < text.GetLength() && IsDigitChar(text[end]))
        ++end;
    CString hourText = colon < 0 ? text.Left(end) : text.Left(colon);
    CString minuteText = colon < 0 ? CString() : text.Mid(digits, end - digits);
    CString suffix = text.Mid(end);
    TrimString(hourText);
    TrimString(suffix);

    if (hourText.IsEmpty())
        return "Hour is missing";
    if (!ParseIntText(hourText.View(), hour))
        return "Invalid hour";
    bool afternoon = suffix.CompareNoCase("pm") == 0;
    const bool morning = suffix.CompareNoCase("am") == 0;
    if (!suffix.IsEmpty() && !afternoon && !morning)
        return "Invalid time";
    // 13 to 23 can only be meant by 24 hours, so they are taken with either clock: 19 becomes 7 in
    // the afternoon and 19 again below.
    if (suffix.IsEmpty() && hour >= 13 && hour <= 23) {
        afternoon = true;
        hour -= 12;
    }
    const bool twelveHours = afternoon || morning || !g_bUse24HourClock;
    if (twelveHours ? hour < 1 || hour > 12 : hour < 0 || hour > 23)
        return "Invalid hour";
    // With the 12 hour clock and no suffix, 1 to 7 and 12 are in the afternoon, 8 to 11 in the
    // morning: 7:30 is 19:30, 8:30 stays.
    if (twelveHours && !morning && !afternoon)
        afternoon = hour < 8 || hour == 12;
    if (twelveHours)
        hour = hour % 12 + (afternoon ? 12 : 0);

    // Minutes may be missing: "7" and "7:" are full hours.
    minute = 0;
    if (!minuteText.IsEmpty() && (!ParseIntText(minuteText.View(), minute) || minute > 59))
        return "Invalid Minute";
    return nullptr;
}

BOOL CTimeOfDay::Parse(std::string_view text, CString *error) {
    if (error)
        error->Empty();
    CString typed(text);
    if (TrimString(typed) == 0) {
        m_minutes = kNotSet;
        return TRUE;
    }
    int hour, minute;
    const char *fault = ReadTime(typed, hour, minute);
    if (!fault)
        return Set(hour, minute);
    if (error)
        *error = CString(fault) + (g_bUse24HourClock ? "\n\nExpected format is 'HH:MM', e.g. '7:30'."
                                                     : "\n\nExpected format is 'HH:MMam/pm', e.g. '7:30pm'.");
    return FALSE;
}

void StoreTimeOfDay(CArchive &archive, const CTimeOfDay &time) {
    // One is added so that 0 can stand for no time; midnight is 1.
    archive << WORD(time.IsSet() ? time.m_minutes + 1 : 0);
}

void LoadTimeOfDay(CArchive &archive, CTimeOfDay &time) {
    WORD stored;
    archive >> stored;
    // The last minute of the day, 23:59, is stored as 1439 + 1 = 1440, the highest value allowed.
    if (stored > 24 * 60)
        ThrowArchiveException(CArchiveException::generic);
    time.m_minutes = stored - 1;
}
