#pragma once

#include "platform/data/base/string.h"

#include <functional>

struct CTextForm;
struct CTextItem;

// The choices that all importers have. Each adds its own (TImportOptions), and remembers them for each database.
//
//   list text: "e" | path | from the clipboard (from "b") | four items of other versions (from "c")
//     | prompting (from "d") | without accents (from "e")
class CImportOptions {
public:
    CImportOptions() = default;
    CImportOptions(const CImportOptions &) = default;
    CImportOptions &operator=(const CImportOptions &) = default;
    virtual ~CImportOptions() = default;

    virtual void Reset() { *this = CImportOptions(); }
    CString ToText() const;
    void FromText(const CString &text); // what can't be read gives the defaults

    CString m_path;
    BOOL m_fromClipboard = FALSE;
    BOOL m_promptToResolve = FALSE; // ask where a record is only similar to one that is held
    BOOL m_removeDiacritics = FALSE;
    bool m_isTable = false; // its names were typed: blanks in a row, or two dogs of one name, are mistakes

protected:
    virtual CTextForm GetTextForm();
    CTextItem GetCommonItem(); // all of the above as the first item of an importer's own form

private:
    int m_keptFlags[2] = {TRUE, FALSE}; // of other versions: kept, never used
    CString m_keptTexts[2];
};

template <class Own> class TImportOptions : public CImportOptions {
public:
    void Reset() override { static_cast<Own &>(*this) = Own(); }
};

// Where the program remembers the options of an importer or exporter.
struct CStoredOptions {
    static CStoredOptions In(CString &variable) {
        return {variable, [&variable](const CString &text) { variable = text; }};
    }

    CString text;
    std::function<void(const CString &text)> save;
};
