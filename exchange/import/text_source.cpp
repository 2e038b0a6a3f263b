#include "exchange/import/text_source.h"

#include "core/program/messages.h"
#include "core/texts/utf8.h"
#include "platform/data/base/foreign_letters.h"

#include <algorithm>

namespace {

constexpr std::size_t kBlockSize = 64 << 10;

bool IsAscii(char byte) { return BYTE(byte) < 0x80; }

// It ends before a plain character, so that neither a letter nor its accents are torn apart.
bool ReadWholeLetters(FILE *file, std::string &block) {
    block.resize(kBlockSize);
    block.resize(fread(block.data(), 1, kBlockSize, file));
    for (int next; (next = getc(file)) != EOF; block += char(next)) {
        const bool beginsLetter = (next & 0xC0) != 0x80;
        if (IsAscii(char(next)) || block.size() >= (beginsLetter ? 2 : 3) * kBlockSize) {
            ungetc(next, file);
            break;
        }
    }
    return !block.empty();
}

} // namespace

BOOL ReportReadError(FILE *file, const CString &path) {
    if (!file || !ferror(file))
        return FALSE;
    WarningBox(nullptr, 0, "%s", FileErrorText(kReadFile, path).GetString());
    return TRUE;
}

BOOL CTextSource::Open(const CString &path) {
    SetText({});
    m_path = path;
    m_file.reset(OpenFileStream(path, "rt"));
    if (!m_file)
        return FALSE;
    ReadWholeLetters(m_file.get(), m_block);
    m_isUtf16 = m_block.starts_with("\xFF\xFE") || m_block.starts_with("\xFE\xFF");
    if (m_block.starts_with(kByteOrderMark))
        m_block.erase(0, kByteOrderMark.size());
    m_isUtf8 = FindLetters();
    if (m_isUtf8)
        m_block = TextWithForeignLetters(m_block).View();
    return TRUE;
}

bool CTextSource::FindLetters() {
    const CFileStream file(OpenFileStream(m_path, "rb"));
    bool hasLetters = false;
    CString foreignWord;
    for (std::string block; file && ReadWholeLetters(file.get(), block);) {
        if (std::ranges::all_of(block, IsAscii))
            continue;
        if (!IsValidUtf8(block))
            return false;
        hasLetters = true;
        if (foreignWord.IsEmpty())
            foreignWord = FindForeignWord(block);
    }
    m_foreignWord = foreignWord;
    return hasLetters;
}

void CTextSource::SetText(const CString &text, const CString &foreignWord) {
    m_foreignWord = foreignWord;
    m_file.reset();
    m_block = text.View();
    m_position = 0;
}

bool CTextSource::ReadBlock() {
    m_position = 0;
    m_block.clear();
    while (m_block.empty() && m_file && ReadWholeLetters(m_file.get(), m_block))
        if (m_isUtf8)
            m_block = TextWithForeignLetters(m_block).View();
    return !m_block.empty();
}

bool CTextSource::ReadLine(std::string &line) {
    line.clear();
    while (m_position < m_block.size() || ReadBlock()) {
        const std::size_t end = std::min(m_block.find('\n', m_position), m_block.size());
        line.append(m_block, m_position, end - m_position);
        m_position = end + 1;
        if (end < m_block.size())
            return true;
    }
    return !line.empty();
}
