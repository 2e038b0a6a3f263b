#pragma once

#include "exchange/import/fields/import_field.h"
#include "exchange/import/import_options.h"
#include "exchange/import/import_reader.h"
#include "exchange/import/text_source.h"

#include <deque>

//   list text: "b" | the common options | name of the layout
class CImportTextOptions : public TImportOptions<CImportTextOptions> {
public:
    CImportTextOptions() { m_isTable = true; }
    CString m_layoutName;

protected:
    CTextForm GetTextForm() override;
};

// Records of one kind from a text file or the clipboard, by one of the register's import layouts.
class CImportTextReader : public CImportReader {
public:
    CImportTextReader(CRegister &reg, const CImportTextOptions &options) : m_register(reg), m_options(options) {}

    CString OpenSource() override;
    CString GetForeignWord() const override { return m_source.GetForeignWord(); }
    Result ReadRecord(CImportTarget &target) override;
    int GetLine() const override { return m_row.line; }

private:
    struct CRow {
        int line = 0; // where it begins, from 1
        int columnCount = 0;
        std::vector<CString> texts = {}; // one for every field
    };

    BOOL LoadLayout();
    BOOL ConfirmColumns();
    // FALSE at the end, and at a quote that is never closed.
    BOOL ReadRow(CRow &row);
    BOOL ReadFixedRow(CRow &row);
    BOOL ReadDelimitedRow(CRow &row);
    int SkipToRow(int &column);
    BOOL ReportFault() const;

    CRegister &m_register;
    const CImportTextOptions &m_options;
    CImportLayout m_layout;
    std::vector<CImportField> m_fields;
    CTextSource m_source;
    bool m_isHeaderNext = false;
    int m_line = 1;          // of the next character
    int m_openQuoteLine = 0; // of a quote that is never closed
    bool m_hasEnded = false;
    std::deque<CRow> m_firstRows;
    CRow m_row;
};
