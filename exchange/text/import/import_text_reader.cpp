#include "exchange/text/import/import_text_reader.h"

#include "core/texts/texts.h"
#include "db/register.h"
#include "persist/text_form.h"
#include "platform/window/desktop/desktop.h"

#include <utility>

CTextForm CImportTextOptions::GetTextForm() { return {{{"b", 2}}, {GetCommonItem(), CTextItem::Text(m_layoutName)}}; }

CString CImportTextReader::OpenSource() {
    if (!LoadLayout())
        return "Invalid import format '" + m_options.m_layoutName + "'";
    m_isHeaderNext = m_layout.m_ignoreHeader;
    if (!m_options.m_fromClipboard)
        return m_source.Open(m_options.m_path) ? CString() : FileErrorText(kOpenForReading, m_options.m_path);

    CString text;
    if (!GetClipboardText(text) || text.IsEmpty())
        return "Could not find any text on the clipboard to import";
    text = ToLf(text);
    if (!m_layout.m_isDelimited)
        text.Replace('\r', '\n');
    m_source.SetText(text);
    return {};
}

BOOL CImportTextReader::LoadLayout() {
    if (!m_layout.LoadFromList(m_register.m_importLayouts.m_texts, m_options.m_layoutName))
        return FALSE;
    const CFieldIdArray allowed = BuildImportTargetFields(m_register);
    for (const CString &text : m_layout.m_fields) {
        const std::optional<CImportField> field = CImportField::CreateFromText(text, m_register, allowed);
        if (!field)
            return FALSE;
        m_fields.push_back(*field);
    }
    return TRUE;
}

CImportReader::Result CImportTextReader::ReadRecord(CImportTarget &target) {
    if (!(m_layout.m_isDelimited ? ReadDelimitedColumns() : ReadFixedColumns()))
        return m_source.ReportReadError() ? Result::Cancelled : Result::End;
    for (std::size_t i = 0; i < m_fields.size(); ++i) {
        m_texts[i].Trim();
        if (!target.DecodeImportField(m_register, m_fields[i], m_texts[i]))
            return Result::Cancelled;
    }
    return Result::Record;
}

// The first line is the header, even an empty one.
BOOL CImportTextReader::ReadFixedColumns() {
    std::string bytes;
    do {
        if (!m_source.ReadLine(bytes))
            return FALSE;
    } while (std::exchange(m_isHeaderNext, false) || bytes.empty());

    const CString line = CString(bytes).Left(CImportColumn::kMostLineLength - 1);
    m_texts.clear();
    for (const CImportField &field : m_fields)
        m_texts.push_back(field.m_column < 1 || field.m_width < 1 ? CString()
                                                                  : line.Mid(field.m_column - 1, field.m_width));
    return TRUE;
}

// The first character that shows. Tabs that divide columns in front of it are counted.
int CImportTextReader::SkipToRecord(std::size_t &column) {
    const int delimiter = BYTE(m_layout.GetDelimiter());
    for (;;) {
        const int character = m_source.GetChar();
        if (character <= 0 || (character > ' ' && character != 0x7F))
            return character;
        column = character == '\n' ? 0 : column + (character == '\t' && delimiter == '\t');
    }
}

// Quotes may stand anywhere in a column and are never part of it.
BOOL CImportTextReader::ReadDelimitedColumns() {
    const int delimiter = BYTE(m_layout.GetDelimiter()), quote = BYTE(m_layout.GetQuote());
    do {
        m_texts.assign(m_fields.size(), {});
        std::size_t column = 0;
        int character = SkipToRecord(column);
        if (character <= 0)
            return FALSE;
        for (bool isQuoted = false; character > 0 && (isQuoted || character != '\n'); character = m_source.GetChar()) {
            if (!isQuoted && character == delimiter)
                ++column;
            else if (character == quote)
                isQuoted = !isQuoted;
            else if (column < m_texts.size())
                m_texts[column] += char(character);
        }
    } while (std::exchange(m_isHeaderNext, false));
    return TRUE;
}
