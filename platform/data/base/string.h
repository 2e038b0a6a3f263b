#pragma once

#include "platform/data/base/types.h"

#include <compare>
#include <concepts>
#include <cstdarg>
#include <initializer_list>
#include <string>
#include <string_view>

// A text of Windows-1252 bytes, of any length and with any byte in it. An empty text holds no memory of its own.
// Case and comparison follow fixed tables (code_page.h), never the locale.
class CString {
public:
    CString() noexcept = default;
    CString(const char *text) : m_text(text ? text : "") {}
    CString(const char *text, int length) : m_text(text ? text : "", text && length > 0 ? length : 0) {}
    explicit CString(char character, int count = 1) : m_text(count > 0 ? count : 0, character) {}
    explicit CString(std::string text) noexcept : m_text(std::move(text)) {}
    explicit CString(std::string_view text) : m_text(text) {}

    int GetLength() const { return int(m_text.size()); }
    bool IsEmpty() const { return m_text.empty(); }
    void Empty() { std::string().swap(m_text); }

    const char *GetString() const { return m_text.c_str(); }
    operator const char *() const { return m_text.c_str(); }
    std::string_view View() const { return m_text; }
    operator std::string_view() const { return m_text; }

    template <std::integral Index> char operator[](Index index) const { return m_text[index]; }
    void SetAt(int index, char character) { m_text[index] = character; }

    CString &operator+=(const CString &text) { return m_text += text.m_text, *this; }
    CString &operator+=(const char *text) { return m_text += text ? text : "", *this; }
    CString &operator+=(std::string_view text) { return m_text += text, *this; }
    CString &operator+=(char character) { return m_text += character, *this; }

    // Out of range, a cut gives what there is.
    CString Mid(int first) const;
    CString Mid(int first, int count) const;
    CString Left(int count) const;
    CString Right(int count) const;
    CString SpanIncluding(const char *characters) const;
    CString SpanExcluding(const char *characters) const;

    // -1 when absent.
    int Find(char character, int start = 0) const;
    int Find(const char *text, int start = 0) const;
    int ReverseFind(char character) const;
    int FindOneOf(const char *characters) const;

    // Below, at or above 0, by byte value; without case, by the small letter of each byte.
    int Compare(const char *text) const;
    int CompareNoCase(const char *text) const;

    void MakeUpper();
    void MakeLower();
    // White space is blank, tab, line feed, vertical tab, form feed and carriage return.
    void TrimLeft();
    void TrimRight();
    void Trim() { TrimRight(), TrimLeft(); }
    void TrimLeft(const char *characters);
    void TrimRight(const char *characters);

    // Each returns how many were replaced or removed; Insert and Delete return the new length.
    int Replace(char from, char to);
    int Replace(const char *from, const char *to);
    int Remove(char character);
    int Insert(int index, const char *text);
    int Insert(int index, char character);
    int Delete(int index, int count = 1);

    void Format(const char *format, ...) __attribute__((format(printf, 2, 3)));
    void FormatV(const char *format, va_list arguments) __attribute__((format(printf, 2, 0)));
    // "%1" to "%9" in a text are replaced by the texts given; what they bring in is not read again.
    void FormatMessage(const char *format, std::initializer_list<std::string_view> texts);
    void FormatMessage(UINT id, std::initializer_list<std::string_view> texts);
    // A text of the string table, its terms expanded; FALSE and empty when there is none.
    BOOL LoadString(UINT id);

    // Lends at least that many bytes, plus a closing 0; -1 takes over the text up to the first 0.
    char *GetBuffer(int minimumLength);
    char *GetBufferSetLength(int length);
    void ReleaseBuffer(int length = -1);

    friend bool operator==(const CString &a, const CString &b) { return a.m_text == b.m_text; }
    friend bool operator==(const CString &a, const char *b) { return a.m_text == (b ? b : ""); }
    friend std::strong_ordering operator<=>(const CString &a, const CString &b) { return a.Order(b.m_text); }
    friend std::strong_ordering operator<=>(const CString &a, const char *b) { return a.Order(b ? b : ""); }

private:
    std::strong_ordering Order(std::string_view other) const { return m_text.compare(other) <=> 0; }

    std::string m_text;
};

inline CString operator+(CString a, const CString &b) { return a += b, a; }
inline CString operator+(CString a, const char *b) { return a += b, a; }
inline CString operator+(CString a, char b) { return a += b, a; }
inline CString operator+(const char *a, const CString &b) { return CString(a) += b; }
inline CString operator+(char a, const CString &b) { return CString(a) += b; }

// The text of an id with its terms expanded, cut to the buffer; returns its length. 0 and an empty text when missing.
int AfxLoadString(UINT id, char *buffer, int bufferSize);
// Puts the program's words into texts that are loaded by id.
struct CStringHost {
    void (*expandTerms)(CString &text) = [](CString &) {};
};
inline CStringHost g_stringHost;
