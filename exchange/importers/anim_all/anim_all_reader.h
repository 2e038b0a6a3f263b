#pragma once

#include "core/files/files.h"
#include "core/texts/texts.h"
#include "exchange/import/import_options.h"
#include "exchange/import/import_reader.h"

//   list text: "a" | the common options | the case of names, as a number
class CImportAnimAllOptions : public TImportOptions<CImportAnimAllOptions> {
public:
    int m_caseConversion = kCaseTitle;

protected:
    CTextForm GetTextForm() override;
};

// A file of ANIM-ALL: "dba" for people, "mas" for dogs. Both are blocks of 10, 20 or 40 KB, the first one a header.
//
//   block    records | 05, after which the rest is unused
//   record   06 (or 00) | texts with 04 between them
class CImportAnimAllReader : public CImportReader {
public:
    CString OpenSource() override;
    Result ReadRecord(CImportTarget &target) override;

protected:
    CImportAnimAllReader(CRegister &reg, const CImportAnimAllOptions &options, int fieldCount)
        : m_register(reg), m_options(options), m_fieldCount(fieldCount) {}

    virtual bool ConvertsCase(int index) const = 0;
    virtual bool Send(const CValueSender &send) const = 0; // false: the record has no name

    CString GetTrimmed(int index) const;

    CStringArray m_texts; // of the record read last

private:
    void FindBlockSize();
    void GoToBlock(int number);
    bool ReadRawRecord();

    CRegister &m_register;
    const CImportAnimAllOptions &m_options;
    const int m_fieldCount;
    CFileStream m_file;
    int m_blockSize = 0, m_blockNumber = 0;
};

class CImportAnimAllHumansReader : public CImportAnimAllReader {
public:
    CImportAnimAllHumansReader(CRegister &contacts, const CImportAnimAllOptions &options)
        : CImportAnimAllReader(contacts, options, kFieldCount) {}

private:
    enum : int { kFullName = 1, kFirstAddressLine, kPhone = 6, kPrefix, kFieldCount = 9 };

    bool ConvertsCase(int index) const override { return index == kFullName || index == kPrefix; }
    bool Send(const CValueSender &send) const override;
};

class CImportAnimAllAnimalsReader : public CImportAnimAllReader {
public:
    CImportAnimAllAnimalsReader(CRegister &animals, const CImportAnimAllOptions &options)
        : CImportAnimAllReader(animals, options, kFieldCount) {}

private:
    enum : int { kName, kRegistration, kVariety = 4, kBorn, kSexAndStatus, kBreeder, kOwner, kFather, kMother };
    enum : int { kTitle = 16, kBreed, kUserText, kStudBook, kHipScore, kFieldCount = 23 };

    bool ConvertsCase(int index) const override;
    bool Send(const CValueSender &send) const override;
};
