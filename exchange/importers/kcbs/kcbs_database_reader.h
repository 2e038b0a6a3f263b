#pragma once

#include "exchange/import/fixed_record_file.h"
#include "exchange/importers/kcbs/kcbs_reader.h"

// The files of KCBS 4 that share a name: "dtl" has the dogs, "nam" the people, "xtr" further texts of the dogs. Records
// have a fixed size, begin with their own number and name each other by it; the first ones of a file are its header.
class CImportKcbsDatabaseReader : public CImportKcbsReader {
public:
    CImportKcbsDatabaseReader(CRegistersDocument &document, const CImportKcbsOptions &options)
        : CImportKcbsReader(document, options) {}

    CString OpenSource() override;
    BOOL NextPass(int pass) override;
    Result ReadRecord(CImportTarget &target) override;

    struct CPersonLayout;

private:
    struct CExtra {
        int kind = 0, next = 0;
        CString text;
    };

    // Each is FALSE for a file that is not what it should be.
    BOOL LoadExtras(CFixedRecordFile &file);
    BOOL LoadPeople(const CPersonLayout &layout);
    BOOL LoadNames();

    // Both are false for a record that is passed over.
    bool ConvertContact(const CFixedRecord &record, const CValueSender &send) const;
    bool ConvertAnimal(const CFixedRecord &record, const CValueSender &send) const;
    void SendFlags(const CFixedRecord &record, const CValueSender &send) const;
    void SendExtras(int first, const CValueSender &send) const;

    CFixedRecordFile m_animalFile, m_peopleFile;
    const CPersonLayout *m_personLayout = nullptr;
    // By record number
    std::vector<CExtra> m_extras;
    std::vector<CPersonName> m_people;
    std::vector<CString> m_names;

    bool m_readsPeople = false;
    int m_nextRecord = 0;
};
