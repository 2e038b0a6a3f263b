#pragma once

#include "db/record/xml_exchange.h"
#include "db/storage/allocation_map.h"
#include "exchange/export/export_file.h"

#include <vector>

class CProgress;
class CRecord;
class CRegister;
class CRegistersDocument;
struct CExchangeField;

//   list text: "a" | path | description | with contacts | with user fields
struct CExportOPSXSettings {
    CString ToText() const;
    void FromText(const CString &text); // what can't be read gives the defaults

    CString m_path, m_description;
    BOOL m_includeContacts = TRUE; // who bred or own the dogs
    BOOL m_includeUserFields = FALSE;
};

// Writes dogs into a file of the exchange format (xml_format.h), in the order of their numbers.
class CXmlExport : private CXmlWriter {
public:
    CXmlExport(CRegistersDocument &document, const CExportOPSXSettings &settings, CProgress &progress);
    virtual ~CXmlExport() = default;

    // FALSE leaves no file: the user has cancelled, or was told what failed.
    BOOL Write(std::span<const int> animals);

private:
    struct CTable {
        CRegister &reg;
        const char *name;
        int id;
        CRegisterAllocationMap records = {};
    };

    BOOL CollectRecords(std::span<const int> animals);
    BOOL WriteDocument();
    BOOL WriteTableDefinition(const CTable &table);
    BOOL WriteTableData(const CTable &table);
    BOOL WriteRecord(CRecord &record, const std::vector<CExchangeField> &fields);
    BOOL PutLine(int indent, const CString &text) override { return m_file.WriteLine(text, indent); }

    CRegistersDocument &m_document;
    const CExportOPSXSettings &m_settings;
    CProgress &m_progress;
    std::vector<CTable> m_tables; // dogs, perhaps contacts
    CExportFile m_file;
};
