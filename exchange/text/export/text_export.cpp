#include "exchange/text/export/text_export.h"

#include "core/program/messages.h"
#include "core/texts/compare.h"
#include "core/texts/texts.h"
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
        if (!column.IsCustom() && column.m_options.IsEmpty())
            m_columns.back().path = CFieldPath::Find(reg, column.m_fieldName);
    }
}

const CString &CTextExport::Expand(int recordNo, CColumn &column) const {
    const int flags = m_layout.m_useExportString ? 0 : CRegister::ForExport;
    CString &text = column.value;
    if (column.path) {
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
    for (CColumn &column : m_columns) {
        if (&column != &m_columns.front())
            m_line += m_delimiter;
        if (m_quote)
            m_line += m_quote;
        m_line += getText(column);
        if (m_quote)
            m_line += m_quote;
    }
    if (m_layout.m_removeDiacritics)
        FoldString(m_line, true);
    return m_line;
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
        if (progress.IsCancelled())
            return Result::Cancelled;
    }
    return Result::Done;
}

CTextExport::Result CTextExport::WriteFile(const CString &path, std::span<const int> recordNos, CProgress &progress) {
    CExportFile file;
    if (!file.Open(path))
        return Result::Failed;
    const Result result = WriteLines(recordNos, progress, [&](const CString &line) { return file.WriteLine(line); });
    if (result == Result::Cancelled)
        file.Discard();
    return result == Result::Done && !file.Close() ? Result::Failed : result;
}

CTextExport::Result CTextExport::WriteText(CString &text, std::span<const int> recordNos, CProgress &progress) {
    text.Empty();
    return WriteLines(recordNos, progress, [&](const CString &line) { return text += ToCrLf(line) + "\r\n", TRUE; });
}
