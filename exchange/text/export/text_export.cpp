#include "exchange/text/export/text_export.h"

#include "core/compare.h"
#include "core/messages.h"
#include "core/texts.h"
#include "db/engine_host.h"
#include "db/layouts/export_layout.h"
#include "db/layouts/output_field.h"
#include "db/register.h"
#include "db/text/template_functions.h"
#include "exchange/export/export_file.h"
#include "persist/text_form.h"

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

CTextExport::CTextExport(CRegister &reg, const CExportLayout &layout)
    : m_register(reg), m_layout(layout), m_delimiter(layout.GetDelimiter() ? layout.GetDelimiter() : ','),
      m_quote(layout.m_useExportString ? 0 : layout.GetQuote()) {
    if (layout.m_useExportString) {
        m_columns.push_back({{}, layout.m_exportString});
        return;
    }
    for (const CString &text : layout.m_fields) {
        CAdornedOutputField column;
        if (!column.SetText(text))
            column = {};
        CString heading = column.GetLabel(reg);
        if (!m_quote && column.m_customLabel.IsEmpty())
            heading.Remove(m_delimiter); // "Owner, Full Name" would head two columns
        m_columns.push_back({heading, column.GetOutputString()});
    }
}

CString CTextExport::Expand(int recordNo, const CString &text) const {
    const bool hasFunctions = text.Find('[') >= 0;
    const int flags =
        (hasFunctions ? CRegister::ForFunctions : 0) | (m_layout.m_useExportString ? 0 : CRegister::ForExport);
    CString expanded = m_register.ExpandRecordTemplate(recordNo, text, {}, {}, flags);
    if (hasFunctions)
        expanded = EvaluateTemplateFunctions(expanded);
    if (expanded.Find('\r') >= 0)
        expanded = ToLf(expanded);
    return expanded;
}

template <class GetText> CString CTextExport::MakeLine(GetText getText) const {
    const std::string_view quote(&m_quote, m_quote ? 1 : 0);
    CString line;
    for (const CColumn &column : m_columns) {
        if (&column != &m_columns.front())
            line += m_delimiter;
        line += quote;
        line += getText(column);
        line += quote;
    }
    if (m_layout.m_removeDiacritics)
        FoldString(line, true);
    return line;
}

template <class Put>
CTextExport::Result CTextExport::WriteLines(std::span<const int> recordNos, CProgress &progress, Put put) const {
    constexpr int kTrimInterval = 100;
    progress.Start(0, int(recordNos.size()));
    const bool hasHeadings = m_layout.m_includeHeadings && !m_layout.m_useExportString;
    if (hasHeadings && !put(MakeLine([](const CColumn &column) { return column.heading; })))
        return Result::Failed;
    int count = 0;
    for (int recordNo : recordNos) {
        if (!put(MakeLine([&](const CColumn &column) { return Expand(recordNo, column.text); })))
            return Result::Failed;
        if (++count % kTrimInterval == 0)
            m_register.TrimUnpackedRecords(FALSE);
        progress.Advance();
        if (progress.IsCancelled())
            return Result::Cancelled;
    }
    return Result::Done;
}

CTextExport::Result CTextExport::WriteFile(const CString &path, std::span<const int> recordNos,
                                           CProgress &progress) const {
    CExportFile file;
    if (!file.Open(path))
        return Result::Failed;
    const Result result = WriteLines(recordNos, progress, [&](const CString &line) { return file.WriteLine(line); });
    if (result == Result::Cancelled)
        file.Discard();
    return result == Result::Done && !file.Close() ? Result::Failed : result;
}

CTextExport::Result CTextExport::WriteText(CString &text, std::span<const int> recordNos, CProgress &progress) const {
    text.Empty();
    return WriteLines(recordNos, progress, [&](const CString &line) { return text += ToCrLf(line) + "\r\n", TRUE; });
}
