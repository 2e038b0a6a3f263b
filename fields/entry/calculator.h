#pragma once

#include "platform/data/base/string.h"

// The arithmetic of a pocket calculator: strictly from left to right, with as many digits as its display holds.
class CCalculator {
public:
    // Digits, "." and the signs "+-*/%=" stand for themselves.
    enum : char { kDelete = '\b', kClear = 'c', kClearEntry = 'e' };

    explicit CCalculator(int capacity) : m_capacity(capacity) {}

    void SetValue(double value);
    double GetValue() const { return m_value; } // a number that is being typed is not taken in
    bool HasFailed() const { return m_hasFailed; }
    CString GetDisplay() const;

    bool Press(char key); // false when the key can do nothing now, which deserves a beep

private:
    void Reset() { *this = CCalculator(m_capacity); }
    void BeginEntry();
    bool AddDigit(char digit);
    void AddPoint();
    void Operate(char key);
    void ShowValue();
    int GetMostDecimals() const;
    int GetMostDigits(bool isBelowOne) const;

    int m_capacity; // digits
    double m_value = 0;
    char m_pending = 0; // the operation that waits for its second number
    CString m_entry;
    bool m_isEntryDone = true; // the next digit begins another
    bool m_hasFailed = false;
};
