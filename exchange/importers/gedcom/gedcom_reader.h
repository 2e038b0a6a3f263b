#pragma once

#include "exchange/import/fields/import_field.h"
#include "exchange/import/import_options.h"
#include "exchange/import/import_reader.h"
#include "exchange/importers/gedcom/gedcom_lines.h"

#include <unordered_map>

//   list text: "a" | the common options | list text of the import fields
class CImportGedcomOptions : public TImportOptions<CImportGedcomOptions> {
public:
    CStringArray m_fields;

protected:
    CTextForm GetTextForm() override;
};

// What the user may fill from tags: all but the name, the sex and the parents, which come by themselves.
CFieldIdArray BuildGedcomTargetFields(const CRegister &animals);

// Each individual of a family tree as a dog. The file is read twice: parents are known from its families.
class CImportGedcomReader : public CImportReader {
public:
    CImportGedcomReader(CRegister &animals, const CImportGedcomOptions &options)
        : m_register(animals), m_options(options) {}

    CString OpenSource() override;
    CString GetForeignWord() const override { return m_lines.GetForeignWord(); }
    Result ReadRecord(CImportTarget &target) override;
    int GetLine() const override { return m_recordLine; }

private:
    struct CPerson {
        CString name;
        std::string father, mother;
    };

    struct CIndividual {
        std::string id;
        CString name = {};
        std::optional<bool> isMale = {};
        std::vector<std::pair<const CImportField *, CString>> texts = {};
    };

    void ScanPersons();
    void ScanFamily();
    bool ReadSubLine(); // false: the current line begins the next record, or there is none
    BOOL ReadIndividual(CIndividual &individual);
    BOOL Send(const CIndividual &individual, CImportTarget &target);

    CRegister &m_register;
    const CImportGedcomOptions &m_options;
    std::vector<CImportField> m_fields;
    CGedcomLines m_lines;
    std::optional<CGedcomLine> m_line;
    int m_recordLine = 0;
    std::unordered_map<std::string, CPerson> m_persons; // by identifier
    bool m_hasToldOfNameless = false;
};
