#pragma once

#include "platform/data/files/archive.h"

// Minutes since midnight, or not set. Written and read in the style of the preference "Use24HourClock".
class CTimeOfDay {
public:
    static constexpr int kNotSet = -1;

    CTimeOfDay() = default;
    explicit CTimeOfDay(int minutes) : m_minutes(minutes) {}
    bool IsSet() const { return m_minutes >= 0 && m_minutes < 24 * 60; }
    void SetNow();
    friend bool operator==(const CTimeOfDay &, const CTimeOfDay &) = default;

    static BOOL Validate(int hour, int minute, CString *error = nullptr);
    BOOL Set(int hour, int minute, CString *error = nullptr);

    CString Format() const;
    // Without "am" or "pm" a 12-hour clock takes 8 to 11 for the morning. An empty text is not set; a refused one
    // leaves the time alone.
    BOOL Parse(std::string_view text, CString *error = nullptr);

    int m_minutes = kNotSet;
};

// WORD minutes + 1, 0 when not set
void StoreTimeOfDay(CArchive &archive, const CTimeOfDay &time);
void LoadTimeOfDay(CArchive &archive, CTimeOfDay &time);
