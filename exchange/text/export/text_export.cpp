/*
 * Turns records into delimited lines and sends them to a file or into a text. The constructor
 * makes the columns once, either from the fields of the layout or from its export string, and
 * marks in a table which characters need quotes or lie beyond ASCII. WriteLines then has MakeLine
 * build the headings and each record in the one buffer m_line and hands it to the caller's
 * function, which must use it before the next line is made. A file starts as plain ASCII and is
 * written again from the top if a line turns out to need UTF-8.
 */
#include "exchange/text/export/text_export.h"

#include "core/program/messages.h"
#include "core/texts/compare.h"
#include "core/texts/texts.h"
#include "core/texts/utf8.h"
#include "db/engine_host.h"
#include "db/layouts/export_layout.h"
#include "db/layouts/output_field.h"
#include "db/register.h"
#include "db/text/template_functions.h"
#include "exchange/export/export_file.h"
#include "persist/text_form.h"
#include "platform/data/base/code_page.h"

#include <algorithm>
#include <utility>

// The form works on the members themselves, for writing as for reading; that is why ToText, being
// const, gives it a copy.
static CTextForm GetTextForm(CTextExportSettings &settings) {
    return {{{"a", 3}},
            {CTextItem::Text(settings.m_layoutName), CTextItem::Text(settings.m_path),
             CTextItem::Flag(settings.m_toClipboard)}};
}

CString CTextExportSettings::ToText() const {
    CTextExportSettings copy = *this;
    return GetTextForm(copy).ToText();
}

void CTextExportSettings::FromText(const CString &text) {
    if (!GetTextForm(*this).FromText(text))
        *this = {};
}

static bool IsAscii(std::string_view text) {
    // Where char is signed, 0xE9 would be -23 without the cast and pass as less than 0x80.
    return std::ranges::all_of(text, [](char byte) { return BYTE(byte) < 0x80; });
}

CTextExport::CTextExport(CRegister &reg, const CExportLayout &layout)
    : m_register(reg), m_layout(layout), m_delimiter(layout.GetDelimiter() ? layout.GetDelimiter() : ','),
      m_quote(layout.m_useExportString ? 0 : layout.GetQuote()) {
    std::fill(m_traits.begin() + 0x80, m_traits.end(), kBeyondAscii);
    // The columns come first, for splitting the export string can change the delimiter that is
    // marked below.
    if (layout.m_useExportString)
        SplitExportString();
    else
        AddColumns();
    if (layout.m_useExportString && m_columns.size() == 1)
        return; // a text of any form, written as it stands
    // Added to the marks already there, so a delimiter beyond ASCII keeps both.
    for (char character : {m_delimiter, '"', '\n'})
        m_traits[BYTE(character)] |= kNeedsQuotes;
}

void CTextExport::AddColumns() {
    for (const CString &text : m_layout.m_fields) {
        CAdornedOutputField column;
        // A text that can't be read still makes a column, so that the ones after it keep their
        // places.
        if (!column.SetText(text))
            column = {};
        CString heading = column.GetLabel(m_register);
        if (!m_quote && column.m_customLabel.IsEmpty())
            heading.Remove(m_delimiter); // "Owner, Full Name" reads as well without
        m_columns.push_back({heading, column.GetOutputString()});
        // Looked up once, so that Expand can load a plain field for each record without expanding
        // a template.
        if (!column.IsCustom() && column.m_options.IsEmpty())
            m_columns.back().path = CFieldPath::Find(m_register, column.m_fieldName);
    }
}

// "<Name>,<Title>,<Breed>" is a row of columns as well.
void CTextExport::SplitExportString() {
    const CString &text = m_layout.m_exportString;
    // The first '>' must be the last character. So "<Name>,,<Breed>" gives three columns with an
    // empty one in the middle, but "<Name><Title>,<Breed>" remains a single text.
    const auto isField = [](const CString &item) {
        return item.IsEmpty() || (item[0] == '<' && item.Find('>') == item.GetLength() - 1);
    };
    for (char delimiter : {',', ';', '\t'}) {
        CStringArray items;
        SplitText(text.View(), items, {&delimiter, 1}, kKeepEmptyItems, -1, '<', '>');
        if (items.GetSize() < 2 || !std::ranges::all_of(items, isField))
            continue;
        m_delimiter = delimiter;
        for (const CString &item : items)
            m_columns.push_back({{}, item});
        return;
    }
    m_columns.push_back({{}, text});
}

const CString &CTextExport::Expand(int recordNo, CColumn &column) const {
    const int flags = m_layout.m_useExportString ? 0 : CRegister::ForExport;
    CString &text = column.value;
    if (column.path) {
        // The value still holds the previous record's text; cut to length 0, it leaves the column
        // empty if nothing is loaded.
        text.ReleaseBuffer(0);
        if (const CFieldValue *value = column.path->Load(recordNo))
            value->FormatWithOptions(text, column.path->GetLastRegister(), {}, flags);
    } else if (column.text.Find('[') >= 0) {
        text = EvaluateTemplateFunctions(
            m_register.ExpandRecordTemplate(recordNo, column.text, {}, {}, flags | CRegister::ForFunctions));
    } else {
        text = m_register.ExpandRecordTemplate(recordNo, column.text, {}, {}, flags);
    }
    if (text.Find('\r') >= 0)
        text = ToLf(text);
    return text;
}

template <class GetText> const CString &CTextExport::MakeLine(GetText getText) {
    m_line.ReleaseBuffer(0);
    // The delimiter and the quote don't pass through AppendValue, so their marks are put in here.
    m_lineTraits = m_traits[BYTE(m_delimiter)] | m_traits[BYTE(m_quote)];
    for (CColumn &column : m_columns) {
        if (&column != &m_columns.front())
            m_line += m_delimiter;
        AppendValue(getText(column));
    }
    if (m_layout.m_removeDiacritics)
        FoldString(m_line, true);
    return m_line;
}

// With a comma as delimiter and no quote in the layout, Rex stays as it is, while Rex, "Max"
// becomes "Rex, ""Max""": the quotes inside are doubled, then the whole is enclosed. A quote set
// in the layout encloses every value, even an empty one.
void CTextExport::AppendValue(const CString &value) {
    BYTE traits = 0;
    for (char character : value.View())
        traits |= m_traits[BYTE(character)];
    m_lineTraits |= traits;
    if (!m_quote && !(traits & kNeedsQuotes)) {
        m_line += value;
        return;
    }
    const char quote = m_quote ? m_quote : '"';
    m_line += quote;
    m_line += value.Find(quote) < 0 ? value : ReplaceChar(value, quote, CString(quote, 2));
    m_line += quote;
}

template <class Put>
CTextExport::Result CTextExport::WriteLines(std::span<const int> recordNos, CProgress &progress, Put put) {
    constexpr int kTrimInterval = 100;
    progress.Start(0, int(recordNos.size()));
    const bool hasHeadings = m_layout.m_includeHeadings && !m_layout.m_useExportString;
    if (hasHeadings && !put(MakeLine([](const CColumn &column) { return column.heading; })))
        return Result::Failed;
    int count = 0;
    for (int recordNo : recordNos) {
        if (!put(MakeLine([&](CColumn &column) -> const CString & { return Expand(recordNo, column); })))
            return Result::Failed;
        if (++count % kTrimInterval == 0)
            m_register.TrimUnpackedRecords(FALSE);
        progress.Advance();
        // Asked after the record is written, so cancelling during the last one still counts as
        // cancelled.
        if (progress.IsCancelled())
            return Result::Cancelled;
    }
    return Result::Done;
}

CTextExport::Result CTextExport::WriteFile(const CString &path, std::span<const int> recordNos, CProgress &progress) {
    CExportFile file;
    bool isUtf8 = false;
    const auto write = [&] {
        if (!file.Open(path, isUtf8 ? kByteOrderMark : ""))
            return Result::Failed;
        return WriteLines(recordNos, progress, [&](const CString &line) -> BOOL {
            if (!(m_lineTraits & kBeyondAscii) || IsAscii(line)) // accents may have been taken off
                return file.WriteLine(line);
            // The first time, this gives false and so stops the pass. In the second pass the flag
            // is already set and the line is written as UTF-8.
            return std::exchange(isUtf8, true) && file.WriteLine(TextToUtf8(line));
        });
    };
    Result result = write();
    if (isUtf8) // its first letter beyond ASCII has ended this, for the mark is missing
        result = write();
    // Only a finished export is closed here, and it counts as done only if closing succeeds.
    return result == Result::Done && !file.Close() ? Result::Failed : result;
}

// Adding to the text never reports failure, so the result is Done or Cancelled; after Cancelled
// the text holds the lines made so far. Line breaks inside values become CR LF too.
CTextExport::Result CTextExport::WriteText(CString &text, std::span<const int> recordNos, CProgress &progress) {
    text.Empty();
    return WriteLines(recordNos, progress, [&](const CString &line) { return text += ToCrLf(line) + "\r\n", TRUE; });
}
