/*
 * Turns the text of a family tree into logical lines. ReadLine counts the lines of the file and
 * passes over those that ParseLine rejects, while ReadLogicalLine joins a line with its
 * continuations. One line is kept ahead in m_next, because only the following line shows whether
 * the current one is complete; Open fills it and so must come first.
 */
#include "exchange/importers/gedcom/gedcom_lines.h"

#include "platform/data/base/code_page.h"

#include <algorithm>
#include <utility>

static std::optional<CGedcomLine> ParseLine(std::string_view text) {
    const auto take = [&text](std::size_t most, auto isPart) {
        const std::string_view front = text.substr(0, most);
        const std::string_view taken(front.begin(), std::ranges::find_if_not(front, isPart));
        text.remove_prefix(taken.size());
        return taken;
    };
    take(text.npos, IsSpaceChar);
    // With at most two digits std::stoi can't overflow. A longer number is split: "100 X" gives
    // level 10 and the tag "0".
    const std::string_view digits = take(2, IsDigitChar);
    take(text.npos, IsSpaceChar);
    const std::string_view tag = take(text.npos, [](char character) { return !IsSpaceChar(character); });
    // Only one space separates tag and value; further ones belong to the value, where a continued
    // text may need them.
    take(1, IsSpaceChar);
    if (digits.empty() || tag.empty())
        return {};
    return CGedcomLine{std::stoi(std::string(digits)), std::string(tag), std::string(text)};
}

BOOL CGedcomLines::Open(const CString &path) {
    if (!m_source.Open(path))
        return FALSE;
    m_linesRead = 0;
    m_next = ReadLine();
    return TRUE;
}

std::optional<CGedcomLine> CGedcomLines::ReadLine() {
    for (std::string text; m_source.ReadLine(text);) {
        ++m_linesRead;
        if (std::optional<CGedcomLine> line = ParseLine(text)) {
            line->number = m_linesRead;
            return line;
        }
    }
    return {};
}

std::optional<CGedcomLine> CGedcomLines::ReadLogicalLine() {
    // The trailer stays in m_next, so later calls end here too.
    if (!m_next || m_next->tag == "TRLR")
        return {};
    std::optional<CGedcomLine> line = std::exchange(m_next, ReadLine());
    for (; m_next && (m_next->tag == "CONT" || m_next->tag == "CONC"); m_next = ReadLine())
        line->value += (m_next->tag == "CONT" ? "\n" : "") + m_next->value;
    // Trimmed only after joining, so that a blank before a CONC part survives. For a value of
    // nothing but blanks, npos + 1 is 0 and all of it goes.
    line->value.erase(line->value.find_last_not_of(" \t") + 1); // or "HUSB @I1@ " would be nobody
    return line;
}
