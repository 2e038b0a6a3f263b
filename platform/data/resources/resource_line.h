#pragma once

#include "platform/data/resources/resources.h"

// One line of a resource source, taken word by word. What does not fit throws CResourceError.
class CResourceLine {
public:
    CResourceLine(int number, const CString &line);

    int GetNumber() const { return m_number; }
    int GetIndent() const { return m_indent; }
    std::string_view GetRest() const { return m_line.View().substr(m_next); }

    bool HasWord() const { return !GetRest().empty() && !HasText(); }
    bool HasText() const { return GetRest().starts_with('"'); }
    bool Skip(std::string_view word); // takes the next word if it is this one
    CString TakeWord();
    CString TakeText(); // in quotes, with \n, \t, \" and \\; empty when there is none
    int TakeNumber() { return ParseNumber(TakeWord()); }
    UINT TakeId() { return ParseId(TakeWord()); }
    void ExpectEnd() const;

    static int ParseNumber(const CString &word); // decimal or 0x...
    static UINT ParseId(const CString &word);    // 1 to 0xFFFE
    static CString Unescape(std::string_view text);

private:
    void Advance(std::size_t count); // and over the blanks behind

    CString m_line;
    int m_number;
    int m_indent = 0;
    std::size_t m_next = 0;
};

[[noreturn]] void ThrowResourceError(const char *format, std::initializer_list<std::string_view> texts = {});

// The lines of a source that say something. "#" begins a line of comment.
class CResourceLines {
public:
    CResourceLines(std::string_view fileName, std::string_view utf8, std::vector<CString> &errors);

    auto begin() const { return m_lines.begin(); }
    auto end() const { return m_lines.end(); }

    // Runs what reads a line; an error there is noted with its place, and reading goes on with the next line.
    template <class Read> void Guard(const CResourceLine &line, Read read) const {
        try {
            read();
        } catch (const CResourceError &error) {
            AddError(line.GetNumber(), error);
        }
    }

private:
    void AddError(int line, const CResourceError &error) const;

    std::vector<CResourceLine> m_lines;
    std::string_view m_fileName;
    std::vector<CString> &m_errors;
};
