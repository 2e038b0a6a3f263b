/*
 * Feeds a file to expat block by block and passes elements and text on to the On... methods. Open
 * comes first; Parse then runs until the end, an error or a Pause, and after a pause it is called
 * again to go on from there. Handlers stop the parser through Pause or Fail, and their exceptions
 * are carried past expat and thrown again from Parse. Line ends are recorded for each block so
 * that errors can name a line.
 */
#include "exchange/xml/xml_parser.h"

#include "core/program/messages.h"
#include "core/texts/compare.h"
#include "core/texts/numbers.h"
#include "core/texts/xml_text.h"
#include "platform/data/base/code_page.h"

#include <algorithm>
#include <cstring>
#include <expat.h>
#include <utility>

static constexpr std::size_t kUsualBlock = 64 << 10, kLargestBlock = 256 << 20;

// The name asked for must begin with a small letter, as only the file's first letter is lowered
// before the comparison. Blanks around the value are cut off, and a missing attribute gives the
// same empty result as a blank one.
std::string_view CXmlParser::CAttributes::Get(std::string_view name) const {
    for (const char **pair = pairs; *pair; pair += 2)
        if ((pair[0][0] | 0x20) == name[0] && EqualNoCase(pair[0], name)) { // most differ in the first letter
            std::string_view value = pair[1];
            value.remove_prefix(std::strspn(pair[1], " "));
            return value.substr(0, value.find_last_not_of(' ') + 1);
        }
    return {};
}

int CXmlParser::CAttributes::GetInt(std::string_view name) const {
    int number = 0;
    ParseIntText(Get(name), number);
    return number;
}

void CXmlParser::CFree::operator()(XML_ParserStruct *parser) const { XML_ParserFree(parser); }

// The parser has no table for ISO-8859-15, and asking for each letter would slow it down by half.
static std::string Latin9ToUtf8(std::string_view text) {
    std::string utf8;
    utf8.reserve(text.size());
    while (!text.empty()) {
        const auto end = std::ranges::find_if(text, [](char byte) { return BYTE(byte) >= 0x80; });
        utf8.append(text.begin(), end);
        text.remove_prefix(end - text.begin());
        if (text.empty())
            break;
        const char32_t letter = Latin9ToUnicode(text.front());
        text.remove_prefix(1);
        // Two bytes reach up to 0x7FF: 0xE9 becomes C3 A9. The euro sign, 0x20AC, needs three: E2
        // 82 AC.
        if (letter < 0x800)
            utf8 += char(0xC0 | letter >> 6);
        else
            utf8.append({char(0xE0 | letter >> 12), char(0x80 | (letter >> 6 & 0x3F))});
        utf8 += char(0x80 | (letter & 0x3F));
    }
    return utf8;
}

// An exception must not unwind through expat's C code, so it is kept for Parse. Expat can still
// call handlers after it was stopped, and the test of m_failure keeps those calls from doing any
// work.
template <class Work> void CXmlParser::Call(void *self, Work work) {
    auto &parser = *static_cast<CXmlParser *>(self);
    parser.m_hasGivenSomething = true;
    if (parser.m_failure)
        return;
    try {
        work(parser);
    } catch (...) {
        parser.m_exception = std::current_exception();
        parser.Fail("");
    }
}

CString CXmlParser::Open(const CString &path) {
    m_parser.reset(XML_ParserCreate(nullptr));
    if (!m_parser)
        return "Unable to allocate XML parser";
    XML_SetUserData(m_parser.get(), this);
    // These lambdas capture nothing, so they convert to the plain function pointers expat wants;
    // the object arrives as the user data.
    XML_SetElementHandler(
        m_parser.get(),
        [](void *self, const char *name, const char **pairs) {
            Call(self, [=](CXmlParser &parser) { parser.OnStartElement(name, {pairs}); });
        },
        [](void *self, const char *) { Call(self, [](CXmlParser &parser) { parser.OnEndElement(); }); });
    XML_SetCharacterDataHandler(m_parser.get(), [](void *self, const char *text, int length) {
        Call(self, [=](CXmlParser &parser) { parser.OnCharacterData({text, std::size_t(length)}); });
    });

    m_bytesRead = m_linesBeforeBlock = 0;
    m_lineEnds.clear();
    m_file.reset(OpenFileStream(path, "rt"));
    return m_file ? CString() : FileErrorText(kOpenForReading, path);
}

CXmlParser::Outcome CXmlParser::Parse() {
    for (;;) {
        XML_ParsingStatus state;
        XML_GetParsingStatus(m_parser.get(), &state);
        if (state.parsing == XML_FINISHED)
            return Outcome::Finished;
        const int status = state.parsing == XML_SUSPENDED ? XML_ResumeParser(m_parser.get()) : ParseNextBlock();
        // Tested before the status, because Fail also makes expat return an error, and that would
        // be reported in place of the exception.
        if (m_exception)
            std::rethrow_exception(m_exception);
        if (status == XML_STATUS_SUSPENDED)
            return Outcome::Paused;
        if (status == XML_STATUS_ERROR) {
            ReportError();
            return Outcome::Failed;
        }
    }
}

// While no handler is called the block doubles, from 64 KB to 128, 256 and so on up to 256 MB, so
// a long token isn't scanned again for each small piece. One call brings the size back to 64 KB.
int CXmlParser::ParseNextBlock() {
    // An attribute or a comment is begun anew with every block that doesn't end it.
    m_blockSize = std::exchange(m_hasGivenSomething, false) ? kUsualBlock : std::min(2 * m_blockSize, kLargestBlock);
    std::string block(m_blockSize, '\0');
    block.resize(m_file ? fread(block.data(), 1, block.size(), m_file.get()) : 0);
    if (HasReadError())
        return XML_STATUS_ERROR;
    // With read errors ruled out, a short block means the end of the file. If the size is an exact
    // multiple, an empty last block follows.
    const bool isLast = block.size() < m_blockSize;
    // A name that isn't found gives npos, the largest value, so the test holds only when the
    // encoding stands inside the declaration. The new encoding must be set before the first
    // XML_Parse.
    if (m_bytesRead == 0 && block.starts_with("<?xml") && block.find("ISO-8859-15") < block.find("?>")) {
        m_isLatin9 = true;
        XML_SetEncoding(m_parser.get(), "UTF-8");
    }
    if (m_isLatin9)
        block = Latin9ToUtf8(block);

    // Each line end becomes a blank, so expat can't count lines and GetErrorLine does it instead.
    // Offsets are taken after the conversion to UTF-8, to agree with expat's byte index.
    m_linesBeforeBlock += int(m_lineEnds.size());
    m_lineEnds.clear();
    for (std::size_t end = 0; (end = block.find('\n', end)) != block.npos;) {
        block[end] = ' ';
        m_lineEnds.push_back(m_bytesRead + std::int64_t(end));
    }
    m_bytesRead += std::int64_t(block.size());
    return XML_Parse(m_parser.get(), block.data(), int(block.size()), isLast);
}

void CXmlParser::Pause() { XML_StopParser(m_parser.get(), XML_TRUE); }

void CXmlParser::Fail(const char *reason) {
    m_failure = reason;
    XML_StopParser(m_parser.get(), XML_FALSE);
}

void CXmlParser::ReportError() const {
    const XML_Error code = XML_GetErrorCode(m_parser.get());
    // The name is looked up only for a mismatched end tag, where expat's position is at the name
    // itself.
    const char *misplaced = code == XML_ERROR_TAG_MISMATCH ? ExplainMisplacedEnd(GetNameAtError()) : nullptr;
    if (m_failure)
        WarningBox(nullptr, 0, "OPSX format error: %s", m_failure);
    else if (misplaced)
        WarningBox(nullptr, 0, "OPSX format error: %s near line %d", misplaced, GetErrorLine());
    else if (HasReadError())
        WarningBox(nullptr, 0, "Error reading file");
    else
        WarningBox(nullptr, 0, "XML parse error near line %d: %s", GetErrorLine(), XML_ErrorString(code));
}

int CXmlParser::GetErrorLine() const {
    const auto next = std::ranges::lower_bound(m_lineEnds, XML_GetCurrentByteIndex(m_parser.get()));
    return m_linesBeforeBlock + int(next - m_lineEnds.begin()) + 1;
}

std::string_view CXmlParser::GetNameAtError() const {
    int offset = 0, size = 0;
    const char *bytes = XML_GetInputContext(m_parser.get(), &offset, &size);
    // Expat may have no context to give, and then the name is empty. Line ends are already blanks
    // here, so they need no place in the search below.
    const std::string_view rest = bytes ? std::string_view(bytes, size).substr(offset) : "";
    return rest.substr(0, rest.find_first_of("> \t"));
}
