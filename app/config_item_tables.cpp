/*
 * Tells the host of configuration items, class by class, which function edits an item and which
 * one creates the window that organises its list. Forms go through a function of their own,
 * because a new one is made by a wizard and an existing one is changed in the editor.
 */
#include "app/config_item_tables.h"

#include "db/layouts/export_layout.h"
#include "db/layouts/import_layout.h"
#include "db/register.h"
#include "exchange/text/layout_windows.h"
#include "formview/form_properties/form_editors.h"
#include "formview/organise/organise_forms_dlg.h"
#include "formview/paper/printer_paper_config_dlg.h"
#include "formview/wizards/new_form.h"
#include "platform/data/base/checked_cast.h"
#include "records/contact_title_list.h"
#include "recordui/contact/contact_sheet.h"
#include "text/styles/style_dialogs.h"
#include "ui/controls/config_items/config_item_windows.h"

namespace {

BOOL CreateOrEditForm(CConfigItem &item, CWnd *parent, const CString &caption, BOOL isNew, CObject *context,
                      LPARAM option) {
    // Only a new form needs context to be a CRegister, which the wizard gets; for an existing one
    // it is passed on as it came.
    if (!isNew)
        return EditForm(item, parent, caption, isNew, context, option);
    return CreateFormWithWizard(checked_cast<CForm &>(item), checked_cast<CRegister &>(*context),
                                (option & CForm::kIsForm) != 0, parent);
}

// Null where the program names no such window: champion styles have no organiser, contact titles
// no editor.
constexpr CConfigItemWindows kWindows[] = {
    {&CTextStyle::kClass, EditTextStyle, CreateTextStyleOrganiser},
    {&CChampionStyle::kClass, EditChampionStyle, nullptr},
    {&CPrinterPaperConfig::kClass, EditPrinterPaperConfig, CreatePrinterPaperOrganiser},
    {&CForm::kClass, CreateOrEditForm, CreateFormOrganiser},
    {&CImportLayout::kClass, EditImportLayout, CreateLayoutOrganiser},
    {&CExportLayout::kClass, EditExportLayout, CreateLayoutOrganiser},
    {&CContactTitle::kClass, nullptr, CreateContactTitleOrganiser},
};

} // namespace

CConfigItemHost MakeConfigItemHost() { return MakeConfigItemHost(kWindows); }
