/*
 * Does the work of CString on a std::string. Cutting, inserting and deleting clamp positions to
 * the text, a null pointer for a text or a set of characters counts as empty, and a failed search
 * comes out as -1. Formatting and replacing texts build the result apart and move it in at the
 * end, because an argument may point into this very text. Direct access goes in pairs: GetBuffer
 * lends the bytes, then ReleaseBuffer settles the length.
 */
#include "platform/data/base/string.h"

#include "platform/data/base/code_page.h"
#include "platform/data/resources/resources.h"

#include <algorithm>
#include <cstdio>
#include <cstring>

static constexpr char kWhiteSpace[] = " \t\n\v\f\r";

// A string_view must not be made from a null pointer.
static std::string_view ViewOf(const char *text) { return text ? text : ""; }
static int IndexOf(std::size_t position) { return position == std::string::npos ? -1 : int(position); }

CString CString::Mid(int first) const { return Mid(first, GetLength()); }

CString CString::Mid(int first, int count) const {
    // substr throws when it starts past the end, but it cuts a count that is too large by itself:
    // from "herd", Mid(2, 10) gives "rd" and Mid(9, 1) gives an empty text.
    first = std::clamp(first, 0, GetLength());
    return CString(View().substr(first, std::max(count, 0)));
}

CString CString::Left(int count) const { return Mid(0, count); }
// Clamping first makes a count beyond the length start at 0, and a negative one start at the end.
CString CString::Right(int count) const { return Mid(GetLength() - std::clamp(count, 0, GetLength())); }

CString CString::SpanIncluding(const char *characters) const {
    // If the whole text consists of these characters, the search gives npos, and substr then takes
    // everything.
    return CString(View().substr(0, View().find_first_not_of(ViewOf(characters))));
}

CString CString::SpanExcluding(const char *characters) const {
    return CString(View().substr(0, View().find_first_of(ViewOf(characters))));
}

int CString::Find(char character, int start) const { return IndexOf(m_text.find(character, std::max(start, 0))); }
int CString::Find(const char *text, int start) const { return IndexOf(m_text.find(ViewOf(text), std::max(start, 0))); }
int CString::ReverseFind(char character) const { return IndexOf(m_text.rfind(character)); }
int CString::FindOneOf(const char *characters) const { return IndexOf(m_text.find_first_of(ViewOf(characters))); }

int CString::Compare(const char *text) const { return m_text.compare(ViewOf(text)); }

int CString::CompareNoCase(const char *text) const {
    const std::string_view other = ViewOf(text);
    const std::size_t common = std::min(m_text.size(), other.size());
    // The casts make bytes from 0x80 on sort above ASCII even where char is signed.
    for (std::size_t i = 0; i < common; ++i)
        if (const int difference = BYTE(LowerChar(m_text[i])) - BYTE(LowerChar(other[i])))
            return difference;
    // Here the common part is equal, so the shorter text comes first; equal lengths give 0.
    return m_text.size() < other.size() ? -1 : m_text.size() > other.size();
}

void CString::MakeUpper() { std::transform(m_text.begin(), m_text.end(), m_text.begin(), UpperChar); }
void CString::MakeLower() { std::transform(m_text.begin(), m_text.end(), m_text.begin(), LowerChar); }

void CString::TrimLeft() { TrimLeft(kWhiteSpace); }
void CString::TrimRight() { TrimRight(kWhiteSpace); }
// When nothing else is in the text, npos serves as the count and erases it all.
void CString::TrimLeft(const char *characters) { m_text.erase(0, m_text.find_first_not_of(ViewOf(characters))); }
// npos + 1 wraps to 0, so a text of nothing but these characters becomes empty.
void CString::TrimRight(const char *characters) { m_text.resize(m_text.find_last_not_of(ViewOf(characters)) + 1); }

int CString::Replace(char from, char to) {
    int count = 0;
    // The search goes on behind the replaced character, so it ends even when both characters are
    // the same.
    for (std::size_t at = m_text.find(from); at != std::string::npos; at = m_text.find(from, at + 1)) {
        m_text[at] = to;
        ++count;
    }
    return count;
}

int CString::Replace(const char *from, const char *to) {
    const std::string_view old = ViewOf(from);
    // An empty text would be found at every place without moving the search on, so it counts as
    // absent.
    std::size_t found = old.empty() ? std::string::npos : m_text.find(old);
    if (found == std::string::npos)
        return 0;
    std::string result;
    std::size_t copied = 0;
    int count = 0;
    // Only the old text is searched, never what was put in: "a" to "aa" turns "aba" into "aabaa"
    // and returns 2.
    for (; found != std::string::npos; found = m_text.find(old, copied), ++count) {
        result.append(m_text, copied, found - copied).append(ViewOf(to));
        copied = found + old.size();
    }
    m_text = result.append(m_text, copied);
    return count;
}

int CString::Remove(char character) { return int(std::erase(m_text, character)); }

int CString::Insert(int index, const char *text) {
    // A copy is inserted, since the text may point into m_text, whose bytes move.
    m_text.insert(std::clamp(index, 0, GetLength()), std::string(ViewOf(text)));
    return GetLength();
}

int CString::Insert(int index, char character) {
    m_text.insert(std::clamp(index, 0, GetLength()), 1, character);
    return GetLength();
}

int CString::Delete(int index, int count) {
    m_text.erase(std::clamp(index, 0, GetLength()), std::max(count, 0));
    return GetLength();
}

void CString::Format(const char *format, ...) {
    va_list arguments;
    va_start(arguments, format);
    FormatV(format, arguments);
    va_end(arguments);
}

void CString::FormatV(const char *format, va_list arguments) {
    va_list measured;
    // vsnprintf uses up its argument list, so the measuring pass takes a copy and leaves the
    // original for the real one.
    va_copy(measured, arguments);
    const int length = std::vsnprintf(nullptr, 0, format, measured);
    va_end(measured);
    std::string result(std::max(length, 0), '\0'); // apart, for this text may be among the arguments
    // The length measured leaves out the closing 0, which falls on the string's own terminator,
    // hence the 1 more.
    std::vsnprintf(result.data(), result.size() + 1, format, arguments);
    m_text = std::move(result);
}

void CString::FormatMessage(const char *format, std::initializer_list<std::string_view> texts) {
    std::string result;
    for (const char *at = format; *at; ++at) {
        // With two texts, "%2" gives index 1 and "%3" stays as it is. A sign below '1' behind the
        // percent, the closing 0 included, wraps to a huge number and so is out of range as well.
        const std::size_t number = *at == '%' ? std::size_t(at[1] - '1') : texts.size();
        if (number < texts.size()) {
            result += texts.begin()[number];
            // Passes the digit; the loop then passes on from there.
            ++at;
        } else {
            result += *at;
        }
    }
    m_text = std::move(result);
}

void CString::FormatMessage(UINT id, std::initializer_list<std::string_view> texts) {
    CString format;
    format.LoadString(id);
    FormatMessage(format.GetString(), texts);
}

BOOL CString::LoadString(UINT id) {
    const CString *source = FindStringSource(id);
    if (!source) {
        Empty();
        return FALSE;
    }
    *this = *source;
    // This works on the copy, so the string table keeps its unexpanded text.
    g_stringHost.expandTerms(*this);
    return TRUE;
}

char *CString::GetBuffer(int minimumLength) {
    // Only grows the text, with zero bytes, so the present characters stay for the caller to edit.
    // The pointer holds until the text next changes its size.
    if (minimumLength > GetLength())
        m_text.resize(minimumLength);
    return m_text.data();
}

char *CString::GetBufferSetLength(int length) {
    m_text.resize(std::max(length, 0));
    return m_text.data();
}

void CString::ReleaseBuffer(int length) {
    m_text.resize(length < 0 ? std::strlen(m_text.c_str()) : std::size_t(length));
}

int AfxLoadString(UINT id, char *buffer, int bufferSize) {
    if (bufferSize <= 0)
        return 0;
    CString text;
    text.LoadString(id);
    // One byte is kept for the closing 0: a buffer of 8 takes 7 characters at most.
    const int length = std::min(text.GetLength(), bufferSize - 1);
    std::memcpy(buffer, text.GetString(), length);
    buffer[length] = '\0';
    return length;
}
