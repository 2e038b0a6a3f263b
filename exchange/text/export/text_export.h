#pragma once

#include "db/record/field_path.h"
#include "platform/data/base/string.h"

#include <array>
#include <span>
#include <vector>

class CExportLayout;
class CProgress;
class CRegister;

// What the user chose for the last export of a kind of record.
//
//   list text: "a" | name of the layout | path | to the clipboard
struct CTextExportSettings {
    CString ToText() const;
    void FromText(const CString &text); // what can't be read gives the defaults

    CString m_layoutName, m_path;
    BOOL m_toClipboard = FALSE;
};

// Records as lines of text, by an export layout. A value that would not come back from between its delimiters is
// quoted, whatever the layout says. A file with letters beyond ASCII is UTF-8 and begins with a byte-order mark.
class CTextExport {
public:
    enum class Result { Done, Cancelled, Failed };

    CTextExport(CRegister &reg, const CExportLayout &layout);

    // A failure is told to the user. A cancelled export leaves no file.
    Result WriteFile(const CString &path, std::span<const int> recordNos, CProgress &progress);
    Result WriteText(CString &text, std::span<const int> recordNos, CProgress &progress); // lines end with CR LF

private:
    struct CColumn {
        CString heading, text;
        std::optional<CFieldPath> path = {}; // when the text is one field and nothing else
        CString value = {};
    };

    void AddColumns();
    void SplitExportString();
    template <class Put> Result WriteLines(std::span<const int> recordNos, CProgress &progress, Put put);
    template <class GetText> const CString &MakeLine(GetText getText);
    void AppendValue(const CString &value);
    const CString &Expand(int recordNo, CColumn &column) const;

    CRegister &m_register;
    const CExportLayout &m_layout;
    char m_delimiter, m_quote;
    std::vector<CColumn> m_columns;
    enum : BYTE { kNeedsQuotes = 1, kBeyondAscii = 2 };
    std::array<BYTE, 256> m_traits{}; // by character
    BYTE m_lineTraits = 0;            // of all that it was made from
    CString m_line;
};
