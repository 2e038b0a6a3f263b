/*
 * Supplies the default behaviour of a configuration item: editing is handed to the program through
 * g_configItemHost, and hint and title are built from the kind's name. The kind is lowered for use
 * inside the hint's sentence.
 */
#include "persist/config_item.h"

#include "persist/config_item_list.h"

const CRuntimeClass CConfigItem::kClass{"CConfigItem", &CPersistentObject::kClass};

BOOL CConfigItem::Edit(CWnd *parent, const CString &caption, BOOL isNew, CObject *context, LPARAM option) {
    return g_configItemHost.edit(*this, parent, caption, isNew, context, option);
}

CString CConfigItem::GetPropertiesHint(const CString &kindName, LPARAM) const {
    CString kind = kindName;
    kind.MakeLower();
    return "Click here to view/update the properties of the selected " + kind + ".";
}

CString CConfigItem::GetPropertiesTitle(const CString &kindName, LPARAM) const { return kindName + " Properties"; }
