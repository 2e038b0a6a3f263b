#pragma once

#include "exchange/import/text_source.h"

#include <optional>

// "1 NAME Rex /Brown/". Where a record begins, "0 @I1@ INDI", its identifier counts as the tag.
struct CGedcomLine {
    bool Begins(std::string_view kind) const { return level == 0 && value == kind; }

    int level = 0;
    std::string tag, value;
    int number = 0; // of the first of its lines in the file
};

// The lines of a family tree up to its trailer, each with those that continue it. What is no such line is passed over.
class CGedcomLines {
public:
    BOOL Open(const CString &path); // from its beginning, also a second time
    std::optional<CGedcomLine> ReadLogicalLine();
    const CString &GetForeignWord() const { return m_source.GetForeignWord(); }
    BOOL ReportReadError() const { return m_source.ReportReadError(); }

private:
    std::optional<CGedcomLine> ReadLine();

    CTextSource m_source;
    int m_linesRead = 0;
    std::optional<CGedcomLine> m_next;
};
