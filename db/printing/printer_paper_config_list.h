#pragma once

#include "db/printing/printer_paper_config.h"
#include "persist/config_item_list.h"

// The printer/paper configurations of a database. The two built-in ones may be changed, but neither renamed nor
// deleted.
class CPrinterPaperConfigList : public CConfigItemKind {
public:
    static constexpr const char *kDefaultPortrait = "Default-Portrait", *kDefaultLandscape = "Default-Landscape";
    static constexpr const char *kKindName = "Printer/Paper Configuration", *kShortNoun = "Configuration";

    CPrinterPaperConfigList();
    void AddDefaultItems(CObject *context) override; // the built-in ones that are missing or can't be read
    CStringArray GetProtectedNames() const override;
    // After opening: those whose printer can't be used here get the default printer, and the user is told.
    void VerifyPrinterPaperConfigs();

    // What a form is shown and printed with: the configuration that it names, or a standard one when that is gone or
    // can't be read.
    static CString FindForForm(const CConfigItemListBase &configs, const CString &name);
};
