/*
 * Reads rows from a text file or the clipboard and hands their values to the import target, field
 * by field as the layout says. OpenSource must run first, for it loads the layout and opens the
 * source; ReadRecord is then called until it gives something other than a record. For delimited
 * text the first rows are read ahead to compare their columns with the layout, and wait in
 * m_firstRows until their turn comes. m_line counts the lines along the way, so that a fault can
 * be reported with its place.
 */
#include "exchange/text/import/import_text_reader.h"

#include "core/program/messages.h"
#include "core/texts/texts.h"
#include "db/register.h"
#include "persist/text_form.h"
#include "platform/data/base/foreign_letters.h"
#include "platform/window/desktop/desktop.h"

#include <algorithm>
#include <utility>

CTextForm CImportTextOptions::GetTextForm() { return {{{"b", 2}}, {GetCommonItem(), CTextItem::Text(m_layoutName)}}; }

// Gives the text of an error, or an empty one when the source is ready.
CString CImportTextReader::OpenSource() {
    if (!LoadLayout())
        return "Invalid import format '" + m_options.m_layoutName + "'";
    m_isHeaderNext = m_layout.m_ignoreHeader;
    if (!m_options.m_fromClipboard) {
        if (!m_source.Open(m_options.m_path))
            return FileErrorText(kOpenForReading, m_options.m_path);
        return m_source.IsUtf16()
                   ? "This file is saved as \"Unicode Text\", which can't be imported.\n\nOpen it in your "
                     "spreadsheet, save it as \"CSV UTF-8\" or \"Text CSV\", and import that file."
                   : "";
    }

    CString text, foreignWord;
    if (!GetClipboardText(text, foreignWord))
        return "Could not find any text on the clipboard to import";
    text = ToLf(text);
    // In fixed-width text a row is a line, so a CR that is still there has to end one too.
    if (!m_layout.m_isDelimited)
        text.Replace('\r', '\n');
    m_source.SetText(text, foreignWord);
    return {};
}

BOOL CImportTextReader::LoadLayout() {
    if (!m_layout.LoadFromList(m_register.m_importLayouts.m_texts, m_options.m_layoutName))
        return FALSE;
    const CFieldIdArray allowed = BuildImportTargetFields(m_register);
    for (const CString &text : m_layout.m_fields) {
        const std::optional<CImportField> field = CImportField::CreateFromText(text, m_register, allowed);
        // One unknown field rejects the whole layout; leaving it out would shift the later columns
        // of delimited text into the wrong fields.
        if (!field)
            return FALSE;
        m_fields.push_back(*field);
    }
    return TRUE;
}

CImportReader::Result CImportTextReader::ReadRecord(CImportTarget &target) {
    if (m_row.line == 0 && m_layout.m_isDelimited && !ConfirmColumns())
        return Result::Cancelled;
    if (!m_firstRows.empty()) {
        m_row = std::move(m_firstRows.front());
        m_firstRows.pop_front();
    } else if (!ReadRow(m_row)) {
        return ReportFault() ? Result::Cancelled : Result::End;
    }
    // Both ways of reading give a row exactly one text per field, so the index fits even for a
    // short row.
    for (std::size_t i = 0; i < m_fields.size(); ++i) {
        m_row.texts[i].Trim();
        if (!target.DecodeImportField(m_register, m_fields[i], m_row.texts[i]))
            return Result::Cancelled;
    }
    return Result::Record;
}

// With the layout of another file, a colour would become a dog, and a number its mother.
BOOL CImportTextReader::ConfirmColumns() {
    constexpr std::size_t kRows = 10;
    int columnCount = 0;
    // The size is tested first: with ten rows stored, reading another would take it from the
    // source and lose it.
    for (CRow row; m_firstRows.size() < kRows && ReadRow(row);) {
        columnCount = std::max(columnCount, row.columnCount);
        m_firstRows.push_back(row);
    }
    const int fieldCount = int(m_fields.size());
    // The widest row decides. With rows of 4, 5 and 4 columns and a layout for 6 the user is
    // asked; with one row of 6 not. A text without rows passes without a question.
    return columnCount == 0 || columnCount >= fieldCount ||
           AskYesNoDefaultNo(
               nullptr, 0,
               "The rows of this text have %d column%s, but the import layout '%s' is for %d columns. "
               "Most values would go into the wrong fields. Perhaps the layout belongs to another file, or "
               "this text has another field delimiter.\n\nDo you want to import it all the same?",
               columnCount, columnCount == 1 ? "" : "s", m_options.m_layoutName.GetString(), fieldCount);
}

BOOL CImportTextReader::ReportFault() const {
    // A read error goes first, since a text cut short can also leave a quotation mark open.
    if (m_source.ReportReadError())
        return TRUE;
    if (m_openQuoteLine == 0)
        return FALSE;
    WarningBox(
        nullptr, 0,
        "There is a quotation mark in line %d that is never closed. Nothing has been imported.\n\nPlease correct "
        "that line and import the text again.",
        m_openQuoteLine);
    return TRUE;
}

BOOL CImportTextReader::ReadRow(CRow &row) {
    // The end is remembered: if ConfirmColumns has already met it, ReadRecord doesn't read the
    // source again after the stored rows.
    m_hasEnded = m_hasEnded || !(m_layout.m_isDelimited ? ReadDelimitedRow(row) : ReadFixedRow(row));
    return !m_hasEnded;
}

// The first line is the header, even an empty one.
BOOL CImportTextReader::ReadFixedRow(CRow &row) {
    std::string bytes;
    do {
        if (!m_source.ReadLine(bytes))
            return FALSE;
        // The header flag is asked first and cleared by that, so one line is dropped whatever it
        // holds; after it only empty lines are passed over.
        row.line = m_line++;
    } while (std::exchange(m_isHeaderNext, false) || bytes.empty());

    const CString line = MidLetters(CString(bytes), 0, CImportColumn::kMostLineLength - 1);
    row.texts.clear();
    for (const CImportField &field : m_fields)
        row.texts.push_back(
            field.m_column < 1 || field.m_width < 1 ? CString() : MidLetters(line, field.m_column - 1, field.m_width));
    return TRUE;
}

// The first character that shows. Tabs that divide columns in front of it are counted.
int CImportTextReader::SkipToRow(int &column) {
    const int delimiter = BYTE(m_layout.GetDelimiter());
    for (;;) {
        const int character = m_source.GetChar();
        if (character <= 0 || (character > ' ' && character != 0x7F))
            return character;
        m_line += character == '\n';
        // With tab as the delimiter, two tabs before the first word put it in column 2, counted
        // from 0. A line break starts again at 0, so blank lines leave nothing behind.
        column = character == '\n' ? 0 : column + (character == '\t' && delimiter == '\t');
    }
}

// Quotes may stand anywhere in a column. Only one that is doubled between two others is part of it.
BOOL CImportTextReader::ReadDelimitedRow(CRow &row) {
    const int delimiter = BYTE(m_layout.GetDelimiter()), quote = BYTE(m_layout.GetQuote());
    do {
        row.texts.assign(m_fields.size(), {});
        int column = 0, character = SkipToRow(column);
        if (character <= 0)
            return FALSE;
        row.line = m_line;
        m_openQuoteLine = 0;
        // m_openQuoteLine is both the sign of being inside quotes and the line where they began.
        // From "a ""b"", c",d come two columns, a "b", c and d: a doubled quote adds one
        // character, and the comma inside is text. Line breaks inside quotes belong to the value
        // but are still counted.
        while (character > 0 && (m_openQuoteLine || character != '\n')) {
            int next = m_source.GetChar();
            const bool isQuote = character == quote, isDoubled = isQuote && m_openQuoteLine && next == quote;
            if (isQuote && !isDoubled)
                m_openQuoteLine = m_openQuoteLine ? 0 : m_line;
            else if (!m_openQuoteLine && character == delimiter)
                ++column;
            else if (column < int(m_fields.size()))
                row.texts[column] += char(character);
            m_line += character == '\n';
            character = isDoubled ? m_source.GetChar() : next;
        }
        m_line += character == '\n';
        // Columns beyond the fields are counted though their text isn't kept, because
        // ConfirmColumns compares the numbers.
        row.columnCount = column + 1;
        // The text ended inside quotes; the line stays set for ReportFault.
        if (m_openQuoteLine)
            return FALSE;
    } while (std::exchange(m_isHeaderNext, false));
    return TRUE;
}
