#pragma once

#include "exchange/import/fixed_record_file.h"
#include "exchange/import/import_reader.h"
#include "exchange/importers/compuped/compuped_options.h"

class CRegistersDocument;

// The files of Compuped 4 that share a name: "crc" has the dogs, "cow" their owners, "cnt" the lines of their notes.
// Records have a fixed size, stand behind a header and name each other by their numbers, from 1.
class CImportCompupedReader : public CImportReader {
public:
    CImportCompupedReader(CRegistersDocument &document, const CImportCompupedOptions &options)
        : m_document(document), m_options(options) {}

    CString OpenSource() override;
    BOOL NextPass(int pass) override;
    Result ReadRecord(CImportTarget &target) override;

private:
    struct CCompupedNoteEntry {
        int animal = 0; // 0: deleted
        int next = 0;
        CString text;
    };

    void LoadNotes();
    // FALSE when the disk fails.
    BOOL LoadOwners();
    BOOL LoadNames();

    void SendContact(int number, const CFixedRecord &record, const CValueSender &send) const;
    void SendAnimal(int number, const CFixedRecord &record, const CValueSender &send) const;
    void SendUserFields(const CFixedRecord &record, const CValueSender &send) const;
    CString GetTitle(char letter) const;
    CString GetNotes(int animal, int first, int last) const;

    CRegistersDocument &m_document;
    const CImportCompupedOptions &m_options;
    CFixedRecordFile m_animalFile, m_ownerFile;
    CFixedRecord m_header; // of the dogs' file, with their titles

    // By record number; the name of a deleted one is empty
    std::vector<CCompupedNoteEntry> m_notes;
    std::vector<CPersonName> m_owners;
    std::vector<CString> m_names;

    bool m_readsOwners = false;
    int m_nextRecord = 0;
};
