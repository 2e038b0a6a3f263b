#pragma once

#include "db/record/record.h"
#include "db/record/xml_exchange.h"
#include "exchange/import/import_options.h"
#include "exchange/import/import_reader.h"
#include "exchange/import/import_record.h"
#include "exchange/xml/xml_format.h"
#include "exchange/xml/xml_parser.h"
#include "fields/plain/regional_defaults.h"

#include <unordered_map>

//   list text: "a" | the common options | with contacts | country in the address | default country
class CImportOPSXOptions : public TImportOptions<CImportOPSXOptions> {
public:
    BOOL m_importContacts = TRUE;
    BOOL m_includeCountry = FALSE;
    CString m_defaultCountry = GetDefaultCountryName();

protected:
    CTextForm GetTextForm() override;
};

// The contacts and dogs of a file in the exchange format (xml_format.h). Elements that it does not know may stand
// anywhere.
class CImportOPSXReader : public CImportReader, private CXmlParser, private CXmlRecord {
public:
    CImportOPSXReader(CRegistersDocument &document, const CImportOPSXOptions &options);

    CString OpenSource() override;
    CString GetForeignWord() const override { return m_foreignWord; }
    BOOL NextPass(int pass) override;
    Result ReadRecord(CImportTarget &target) override;

private:
    // What the open elements are: each of the first ones counts only inside the one before it.
    enum Element { Root, Data, Table, Record, Field, Group, Other };

    struct CKind {
        CRegister *reg;
        std::unordered_map<int, CExchangeField> fields = {}; // by fid
    };

    // --- The document
    void OnStartElement(std::string_view name, const CAttributes &attributes) override;
    void OnEndElement() override;
    void OnCharacterData(std::string_view text) override;
    const char *ExplainMisplacedEnd(std::string_view name) const override;
    Element Classify(std::string_view name) const;
    void StartDocument(const CAttributes &attributes);
    void StartRecord();
    void StartField(const CAttributes &attributes);
    void EndField();
    void EndRecord();

    // --- The record, for its kind
    std::span<const CXmlElement> GetElements() const override { return m_elements; }
    bool HasValue(int fieldId, int link) const override { return m_record.FindValue(fieldId, link); }
    void AddText(int fieldId, const CString &text, int link) override;
    void OnWholeName(int link) override { m_record.m_wholeNames.insert(link); }
    void LeaveOut(int fieldId, const CString &text) override { m_leftOut.push_back({m_kind->reg, fieldId, text}); }
    CPostalAddress FormatAddress(const CAddressParts &parts) const override;

    const CImportOPSXOptions &m_options;
    CString m_foreignWord;
    std::unordered_map<int, CKind> m_kinds; // by the id of their table
    int m_table = kAnimalTable;             // that is read in this pass

    std::vector<Element> m_open;
    Element m_expected = Root; // next on the way to a field; Group inside one
    bool m_isOwnSource = false;
    const CKind *m_kind = nullptr; // of the open table; null: it is not read
    std::vector<int> m_groups;     // that are open
    int m_groupCount = 0;

    std::vector<CXmlElement> m_elements;
    OpsxType m_type = OpsxType::Unknown; // of the open field
    CString m_format;
    std::string m_text;
    CImportRecord m_record;

    struct CLeftOut {
        CRegister *reg;
        int fieldId;
        CString text;
    };
    std::vector<CLeftOut> m_leftOut;                         // of the record
    std::vector<std::pair<CString, CString>> m_foreignTexts; // of the record, and what is kept of them
};
