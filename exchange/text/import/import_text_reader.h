#pragma once

#include "exchange/import/fields/import_field.h"
#include "exchange/import/import_options.h"
#include "exchange/import/import_reader.h"
#include "exchange/import/text_source.h"

//   list text: "b" | the common options | name of the layout
class CImportTextOptions : public TImportOptions<CImportTextOptions> {
public:
    CString m_layoutName;

protected:
    CTextForm GetTextForm() override;
};

// Records of one kind from a text file or the clipboard, by one of the register's import layouts.
class CImportTextReader : public CImportReader {
public:
    CImportTextReader(CRegister &reg, const CImportTextOptions &options) : m_register(reg), m_options(options) {}

    CString OpenSource() override;
    Result ReadRecord(CImportTarget &target) override;

private:
    BOOL LoadLayout();
    // Each leaves one text for every field; FALSE at the end.
    BOOL ReadFixedColumns();
    BOOL ReadDelimitedColumns();
    int SkipToRecord(std::size_t &column);

    CRegister &m_register;
    const CImportTextOptions &m_options;
    CImportLayout m_layout;
    std::vector<CImportField> m_fields;
    CTextSource m_source;
    std::vector<CString> m_texts;
    bool m_isHeaderNext = false;
};
