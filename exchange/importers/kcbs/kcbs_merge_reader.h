#pragma once

#include "core/files/files.h"
#include "exchange/importers/kcbs/kcbs_reader.h"
#include "platform/data/base/collections.h"

#include <functional>

class CRecord;

// A file of changes that KCBS 4 has written. New dogs are handed on like those of any source; new names and updates
// are applied as they are read. What can't be applied is reported at the end, when the user may still undo it all.
//
//   KC10  4 characters | code, 3 | code, 3 | ddmmyyyy | description            the first of these lines
//   KC23  "1" | colour, 4 | sex | ddmmyyyy | 6 characters | name $ sire $ dam
//   KC13  "1" | old name $ new name
//   KC32  "1" sire $ name,  "2" dam $ name,  "3" to "7" $ value $ name
class CImportKcbsMergeReader : public CImportKcbsReader {
public:
    // Shows the lines of the report, each behind a "W"; TRUE to go on.
    using Reporter = std::function<BOOL(const CStringArray &lines)>;

    CImportKcbsMergeReader(CRegistersDocument &document, const CImportKcbsOptions &options, Reporter showReport)
        : CImportKcbsReader(document, options), m_showReport(std::move(showReport)) {}

    CString OpenSource() override; // asks whether this file is meant
    Result ReadRecord(CImportTarget &target) override;

private:
    using Change = std::function<void(CRecord &record)>;

    bool NextKcLine();
    bool SendAddition(const CValueSender &send);
    void ApplyNameChange(CImportTarget &target);
    void ApplyUpdate(CImportTarget &target);
    void ApplyParent(CImportTarget &target, int link, const CString &parentName, const CString &name);
    Change ParseFieldUpdate(char letter, const CString &text) const; // empty for a text that does not fit
    void EditAnimalByName(CImportTarget &target, const CString &name, const Change &change);
    int FindAnimalByName(const CString &name) const;
    [[gnu::format(printf, 2, 3)]] void AddReportLine(const char *format, ...);

    Reporter m_showReport;
    CFileStream m_file;
    int m_lineNumber = 0;
    int m_kind = 0; // of the current line
    CString m_payload;
    CStringArray m_report;
};
