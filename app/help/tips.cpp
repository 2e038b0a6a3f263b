/*
 * Turns the text of the tips into a packed resource and reads single tips back from it. Pack
 * parses the source, writes a table of fixed-size entries followed by the texts, and registers
 * both resources. A CTips then opens that stream, takes the count from its start, and finds a tip
 * by its index in the table. Terms are expanded on reading, so the packed texts still hold them.
 */
#include "app/help/tips.h"

#include "core/terms/addresses.h"
#include "core/terms/terms.h"
#include "core/texts/texts.h"
#include "platform/data/resources/resources.h"

#include <cstdlib>

namespace {

struct CTipEntry {
    DWORD offset, helpId;
    WORD titleLength, bodyLength, footerLength, reserved;
};
// Entries are copied to and from the stream as raw bytes, so padding or another size would break
// the table.
static_assert(sizeof(CTipEntry) == 16);

template <class T> std::string BytesOf(const T &value) {
    return {reinterpret_cast<const char *>(&value), sizeof value};
}

// "= help id, title" begins a tip; the lines up to the next one are its body.
std::vector<CTip> ParseTips(std::string_view source) {
    CStringArray lines;
    SplitText(source, lines, "\n", kKeepEmptyItems);
    std::vector<CTip> tips;
    for (const CString &line : lines)
        if (char *title; line.Left(2) == "= ") {
            // Base 0 accepts decimal and 0x numbers. The pointer ends up behind the number, and
            // Mid(1) drops the character that follows it.
            const UINT helpId = UINT(std::strtoul(line.GetString() + 2, &title, 0));
            tips.push_back({.title = CString(title).Mid(1), .body = {}, .footer = {}, .helpId = helpId});
        } else if (!tips.empty()) {
            // Lines before the first heading belong to no tip and are dropped.
            tips.back().body += line + "\n";
        }
    // Done before packing, so that the count and the offsets include only the tips that remain.
    std::erase_if(tips, [](const CTip &tip) { return NamesMissingAddress(tip.body); });
    for (CTip &tip : tips)
        tip.body.Trim();
    return tips;
}

CString JoinLines(CString text) {
    // A single line break becomes a space and a pair stays as a paragraph: "a\nb\n\nc" turns into
    // "a b\n\nc". The extra step skips the second of the pair, which would otherwise be taken for
    // a single one.
    for (int at = text.Find('\n'); at >= 0; at = text.Find('\n', at + 1))
        if (text.Mid(at, 2) == "\n\n")
            ++at;
        else
            text.SetAt(at, ' ');
    return text;
}

} // namespace

void CTips::Pack(std::string_view source) {
    const std::vector<CTip> tips = ParseTips(source);
    std::string table = BytesOf(DWORD(tips.size())), texts;
    // Texts begin after the count and the table: with 3 tips at 4 + 3 * 16 = 52. Offsets count
    // from the start of the stream.
    const std::size_t start = table.size() + tips.size() * sizeof(CTipEntry);
    for (const CTip &tip : tips) {
        table += BytesOf(CTipEntry{DWORD(start + texts.size()), tip.helpId, WORD(tip.title.GetLength()),
                                   WORD(tip.body.GetLength()), WORD(tip.footer.GetLength()), 0});
        // Nothing separates the texts, so their order must match the lengths in the entry and the
        // order in Read.
        texts += (tip.title + tip.body + tip.footer).View();
    }
    const WORD index[] = {1, WORD(table.size() + texts.size()), kPieceResource};
    SetDataResource(kIndexResource, BytesOf(index));
    SetDataResource(kPieceResource, table + texts);
}

CTips &CTips::Get() {
    static CTips tips = [] {
        // Packing must come before the constructor, which opens the resource. The static runs this
        // once.
        Pack(FindEmbeddedFile("tips.txt").value_or(""));
        return CTips();
    }();
    return tips;
}

CTips::CTips() {
    // If the stream can't be opened or read, the count stays 0.
    if (DWORD count; m_stream.Open(kIndexResource) && m_stream.Read(&count, sizeof count))
        m_count = int(count);
}

BOOL CTips::Read(int index, CTip &tip) {
    const auto readText = [this](WORD length, CString &text) {
        std::string bytes(length, ' ');
        const BOOL isRead = m_stream.Read(bytes.data(), length);
        text = ExpandTerms(bytes);
        return isRead;
    };
    CTipEntry entry;
    // Index 2 is found at 4 + 2 * 16 = 36. After the second Seek the three texts are read one
    // behind the other, so their order matters. On failure the tip may be partly filled.
    if (!m_stream.Seek(sizeof(DWORD) + std::size_t(index) * sizeof entry) || !m_stream.Read(&entry, sizeof entry) ||
        !m_stream.Seek(entry.offset) || !readText(entry.titleLength, tip.title) ||
        !readText(entry.bodyLength, tip.body) || !readText(entry.footerLength, tip.footer))
        return FALSE;
    tip.body = JoinLines(tip.body);
    tip.helpId = entry.helpId;
    return TRUE;
}
