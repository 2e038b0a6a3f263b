#include "app/config_item_tables.h"

#include "formview/paper/printer_paper_config_dlg.h"
#include "text/styles/style_dialogs.h"
#include "ui/controls/config_items/config_item_windows.h"

namespace {

constexpr CConfigItemEditor kEditors[] = {
    {&CTextStyle::kClass, EditTextStyle},
    {&CChampionStyle::kClass, EditChampionStyle},
    {&CPrinterPaperConfig::kClass, EditPrinterPaperConfig},
};

constexpr CConfigItemOrganiser kOrganisers[] = {
    {&CTextStyle::kClass, CreateTextStyleOrganiser},
    {&CPrinterPaperConfig::kClass, CreatePrinterPaperOrganiser},
};

} // namespace

void SetConfigItemTables() {
    SetConfigItemEditors(kEditors);
    SetConfigItemWindows(kOrganisers);
}
