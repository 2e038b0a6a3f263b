#pragma once

#include "db/document/doc_settings.h"
#include "fields/plain/date.h"

#include <array>

// What the program remembers of one database besides its lists:
//
//   MRU_Reg, DateLastBackup: numbers; MRUEmailAddressesNew, MRUWebSitesNew: a recent list each
//   MRUImportDatabaseOptions, MRUExportOPSXData ...: the options last used with each importer and exporter
class CRecentLists : public CDocSettings {
public:
    void Reset() override;

    // Of importers that are asked again before the database is closed; never stored.
    CString GetImporterText(int slot) const {
        return slot < m_importerTexts.GetSize() ? m_importerTexts[slot] : CString();
    }
    void SetImporterText(int slot, const CString &text) { m_importerTexts.SetAtGrow(slot, text); }

    enum Options {
        ImportDatabase,
        ExportXml,
        ImportXml,
        ImportCompuped,
        ImportGedcom,
        ImportKcbs,
        ImportKcbsMerge,
        kOptions
    };

    int m_activeRegister = 1; // 0 contacts, 1 dogs
    CRecentList m_emailAddresses, m_webSites;
    CDate m_lastBackup;
    std::array<CString, kOptions> m_options;

protected:
    void Exchange(CRegistryKey &key, BOOL load) override;

private:
    CStringArray m_importerTexts;
};
