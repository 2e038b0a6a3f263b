#pragma once

#include "core/containers/vectors.h"
#include "exchange/import/import_options.h"
#include "exchange/import/import_reader.h"

#include <map>
#include <vector>

class CRecord;
class CRegistersDocument;

//   list text: "a" | the common options | the kinds of record, as a number
class CImportDatabaseOptions : public TImportOptions<CImportDatabaseOptions> {
public:
    enum Kinds { Contacts = 1, Animals = 2 }; // a bit for each register

    int m_kinds = Animals;

protected:
    CTextForm GetTextForm() override;
};

// The records of another database of this program. Its record numbers mean nothing here, so links travel as names.
class CImportDatabaseReader : public CImportReader {
public:
    // The source is an empty document, which is neither shown nor saved.
    CImportDatabaseReader(CRegistersDocument &document, std::unique_ptr<CRegistersDocument> source,
                          const CImportDatabaseOptions &options);
    ~CImportDatabaseReader() override;

    CString OpenSource() override;
    BOOL NextPass(int pass) override;
    Result ReadRecord(CImportTarget &target) override;

private:
    void SendField(CImportTarget &target, CRegister &source, int recordNo, int fieldId, int link) const;

    CRegistersDocument &m_document;
    const std::unique_ptr<CRegistersDocument> m_source;
    const CImportDatabaseOptions &m_options;
    std::vector<int> m_passes; // their registers

    int m_registerNo = -1;
    CFieldIdArray m_fields;
    std::map<int, int> m_userFields; // and where their values belong here; None: nowhere
    int m_nextRecordNo = 0;
};
