#pragma once

#include "core/containers/string_maps.h"
#include "persist/config_item.h"

struct CTextForm;

// What import and export layouts share: the columns of a text file, and the characters between and around them.
class CTextLayout : public CConfigItem {
public:
    enum Delimiter { Tab, Comma, OtherDelimiter };
    enum Quotation { NoQuotes, SingleQuotes, DoubleQuotes, OtherQuotes };

    CString GetText() const override;
    BOOL SetText(const CString &text) override; // FALSE keeps what could be read; the rest has its defaults
    CString GetDescription() const override { return {}; }
    BOOL LoadFromList(const CNamedStringMap &texts, const CString &name); // FALSE: not there, or unreadable

    // 0 for none. An unknown kind counts as the comma, and as double quotes.
    char GetDelimiter() const;
    char GetQuote() const;

    CStringArray m_fields; // the text form of each column
    int m_delimiterKind = Comma, m_quotationKind = NoQuotes;
    CString m_otherDelimiter, m_otherQuotation; // the first character counts

protected:
    virtual CTextForm GetTextForm() = 0;
    bool HasSameColumns(const CTextLayout &other) const;
};
