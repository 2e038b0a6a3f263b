#include "app/config_item_tables.h"

#include "formview/form_properties/form_editors.h"
#include "formview/organise/organise_forms_dlg.h"
#include "formview/paper/printer_paper_config_dlg.h"
#include "text/styles/style_dialogs.h"
#include "ui/controls/config_items/config_item_windows.h"

namespace {

constexpr CConfigItemEditor kEditors[] = {
    {&CTextStyle::kClass, EditTextStyle},
    {&CChampionStyle::kClass, EditChampionStyle},
    {&CPrinterPaperConfig::kClass, EditPrinterPaperConfig},
    {&CForm::kClass, EditForm},
};

constexpr CConfigItemOrganiser kOrganisers[] = {
    {&CTextStyle::kClass, CreateTextStyleOrganiser},
    {&CPrinterPaperConfig::kClass, CreatePrinterPaperOrganiser},
    {&CForm::kClass, CreateFormOrganiser},
};

} // namespace

void SetConfigItemTables() {
    SetConfigItemEditors(kEditors);
    SetConfigItemWindows(kOrganisers);
}
