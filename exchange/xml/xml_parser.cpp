#include "exchange/xml/xml_parser.h"

#include "core/program/messages.h"
#include "core/texts/compare.h"
#include "core/texts/numbers.h"
#include "core/texts/xml_text.h"
#include "platform/data/base/code_page.h"

#include <algorithm>
#include <cstring>
#include <expat.h>

static constexpr int kBlockSize = 64 << 10;

std::string_view CXmlParser::CAttributes::Get(std::string_view name) const {
    for (const char **pair = pairs; *pair; pair += 2)
        if (LowerChar(pair[0][0]) == name[0] && EqualNoCase(pair[0], name)) {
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

static int OnOpsxUnknownEncoding(void *, const char *name, XML_Encoding *encoding) {
    if (std::strcmp(name, "ISO-8859-15") != 0)
        return XML_STATUS_ERROR;
    for (int byte = 0; byte < 256; ++byte)
        encoding->map[byte] = int(Latin9ToUnicode(char(byte)));
    return XML_STATUS_OK;
}

template <class Work> void CXmlParser::Call(void *self, Work work) {
    auto &parser = *static_cast<CXmlParser *>(self);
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
    XML_SetElementHandler(
        m_parser.get(),
        [](void *self, const char *name, const char **pairs) {
            Call(self, [=](CXmlParser &parser) { parser.OnStartElement(name, {pairs}); });
        },
        [](void *self, const char *) { Call(self, [](CXmlParser &parser) { parser.OnEndElement(); }); });
    XML_SetCharacterDataHandler(m_parser.get(), [](void *self, const char *text, int length) {
        Call(self, [=](CXmlParser &parser) { parser.OnCharacterData({text, std::size_t(length)}); });
    });
    XML_SetUnknownEncodingHandler(m_parser.get(), OnOpsxUnknownEncoding, nullptr);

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

int CXmlParser::ParseNextBlock() {
    char *const block = static_cast<char *>(XML_GetBuffer(m_parser.get(), kBlockSize));
    if (!block)
        return XML_STATUS_ERROR;
    const int size = int(fread(block, 1, kBlockSize, m_file.get()));
    if (ferror(m_file.get()))
        return XML_STATUS_ERROR;

    m_linesBeforeBlock += int(m_lineEnds.size());
    m_lineEnds.clear();
    for (char *end = block; (end = static_cast<char *>(std::memchr(end, '\n', block + size - end)));) {
        *end = ' ';
        m_lineEnds.push_back(m_bytesRead + (end - block));
    }
    m_bytesRead += size;
    return XML_ParseBuffer(m_parser.get(), size, size < kBlockSize);
}

void CXmlParser::Pause() { XML_StopParser(m_parser.get(), XML_TRUE); }

void CXmlParser::Fail(const char *reason) {
    m_failure = reason;
    XML_StopParser(m_parser.get(), XML_FALSE);
}

void CXmlParser::ReportError() const {
    const XML_Error code = XML_GetErrorCode(m_parser.get());
    const char *misplaced = code == XML_ERROR_TAG_MISMATCH ? ExplainMisplacedEnd(GetNameAtError()) : nullptr;
    if (m_failure)
        WarningBox(nullptr, 0, "OPSX format error: %s", m_failure);
    else if (misplaced)
        WarningBox(nullptr, 0, "OPSX format error: %s near line %d", misplaced, GetErrorLine());
    else if (ferror(m_file.get()))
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
    const std::string_view rest = bytes ? std::string_view(bytes, size).substr(offset) : "";
    return rest.substr(0, rest.find_first_of("> \t"));
}
