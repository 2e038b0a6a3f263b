#include "app/config_item_tables.h"

#include "text/styles/style_dialogs.h"
#include "ui/controls/config_items/config_item_windows.h"

namespace {

constexpr CConfigItemEditor kEditors[] = {
    {&CTextStyle::kClass, EditTextStyle},
    {&CChampionStyle::kClass, EditChampionStyle},
};

constexpr CConfigItemOrganiser kOrganisers[] = {
    {&CTextStyle::kClass, CreateTextStyleOrganiser},
};

} // namespace

void SetConfigItemTables() {
    SetConfigItemEditors(kEditors);
    SetConfigItemWindows(kOrganisers);
}
