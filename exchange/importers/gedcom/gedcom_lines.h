#pragma once

#include "exchange/import/text_source.h"

#include <optional>

// "1 NAME Rex /Brown/". Where a record begins, "0 @I1@ INDI", its identifier counts as the tag.
struct CGedcomLine {
    bool Begins(std::string_view kind) const { return level == 0 && value == kind; }

    int level = 0;
    std::string tag, value;
};

// The lines of a family tree up to its trailer, each with those that continue it. What is no such line is passed over.
class CGedcomLines {
public:
    BOOL Open(const CString &path); // from its beginning, also a second time
    std::optional<CGedcomLine> ReadLogicalLine();
    BOOL ReportReadError() const { return m_source.ReportReadError(); }

private:
    std::optional<CGedcomLine> ReadLine();

    CTextSource m_source;
    std::optional<CGedcomLine> m_next;
};
