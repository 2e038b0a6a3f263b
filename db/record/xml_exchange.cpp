/*
 * Writes indented lines of XML through PutLine, which the derived writer supplies, and looks up
 * trimmed texts in a record that is being read.
 */
#include "db/record/xml_exchange.h"

#include "core/texts/texts.h"
#include "core/texts/xml_text.h"

#include <cstdarg>

static constexpr int kIndent = 2;

BOOL CXmlWriter::WriteLine(const char *format, ...) {
    va_list arguments;
    va_start(arguments, format);
    const CString text = FormatTextV(format, arguments);
    va_end(arguments);
    return PutLine(m_indent, text);
}

BOOL CXmlWriter::WriteValue(int fid, const CString &text) {
    return WriteLine("<f fid='%d'>%s</f>", fid, EscapeXmlText(text).GetString());
}

// The tag goes out at the old indent and only what follows is deeper. WriteEnd steps back before
// it writes, so both tags line up.
BOOL CXmlWriter::WriteStart(const CString &tag) {
    m_indent += kIndent;
    return PutLine(m_indent - kIndent, tag);
}

BOOL CXmlWriter::WriteEnd(const char *tag) {
    m_indent -= kIndent;
    return PutLine(m_indent, tag);
}

CString CXmlElement::GetTrimmedText() const {
    CString trimmed = text;
    trimmed.Trim();
    return trimmed;
}

CString CXmlRecord::GetTrimmedText(int fid, int group) const {
    // The first match ends the search even if its text is blank.
    for (const CXmlElement &element : GetElements())
        if (element.fid == fid && (group < 0 || element.group == group))
            return element.GetTrimmedText();
    return {};
}
