/*
 * Opens the windows that edit and organise the import and export layouts of a register. Templates
 * hold the steps common to both kinds: editing works on a copy that replaces the item only after
 * OK, and organising starts from the layout name kept in the document's settings.
 */
#include "exchange/text/layout_windows.h"

#include "db/registers_document.h"
#include "exchange/text/export/export_layout_dlg.h"
#include "exchange/text/export/text_export.h"
#include "exchange/text/import/import_layout_dlg.h"
#include "exchange/text/import/import_text_reader.h"
#include "platform/data/base/checked_cast.h"
#include "ui/controls/config_items/organise_dlg.h"

// The casts expect an item of type Layout and a register as the context, so a caller must pair
// Layout with the dialog made for it.
template <class Layout, class Dialog>
static BOOL EditCopy(CConfigItem &item, CWnd *parent, const CString &caption, CObject *context) {
    // Only layout is a reference; copy is an object of its own, so Cancel leaves the item as it
    // was.
    Layout &layout = checked_cast<Layout &>(item), copy = layout;
    if (Dialog(copy, checked_cast<CRegister &>(*context), caption, parent).DoModal() != IDOK)
        return FALSE;
    layout = copy;
    return TRUE;
}

BOOL EditImportLayout(CConfigItem &item, CWnd *parent, const CString &caption, BOOL, CObject *context, LPARAM) {
    return EditCopy<CImportLayout, CImportLayoutDlg>(item, parent, caption, context);
}

BOOL EditExportLayout(CConfigItem &item, CWnd *parent, const CString &caption, BOOL, CObject *context, LPARAM) {
    return EditCopy<CExportLayout, CExportLayoutDlg>(item, parent, caption, context);
}

std::unique_ptr<COrganiseDlg> CreateLayoutOrganiser(const CConfigItemListBase &, CObject *context) {
    auto dialog = std::make_unique<COrganiseDlg>(427, context);
    dialog->m_titlePattern = "~Organise~ %s";
    dialog->m_buttonNoun = "Layout";
    return dialog;
}

template <class Choices> static void Organise(CRegister &reg, CLayoutList &layouts, CDocSettings::List place) {
    Choices last;
    // The whole stored text is parsed just to get the layout's name, so place must be the setting
    // that holds text in the form of Choices.
    last.FromText(reg.GetDocument().GetSettings().GetListText(reg.GetId(), place));
    layouts.Organise(&reg, nullptr, last.m_layoutName);
}

void OrganiseImportLayouts(CRegister &reg) {
    Organise<CImportTextOptions>(reg, reg.m_importLayouts, CDocSettings::ImportTextData);
}

void OrganiseExportLayouts(CRegister &reg) {
    Organise<CTextExportSettings>(reg, reg.m_exportLayouts, CDocSettings::ExportData);
}
