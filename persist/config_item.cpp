#include "persist/config_item.h"

const CRuntimeClass CConfigItem::kClass{"CConfigItem", &CPersistentObject::kClass};

namespace {

std::span<const CConfigItemEditor> g_editors;

} // namespace

void SetConfigItemEditors(std::span<const CConfigItemEditor> editors) { g_editors = editors; }

BOOL CConfigItem::Edit(CWnd *parent, const CString &caption, BOOL isNew, CObject *context, LPARAM option) {
    for (const CConfigItemEditor &editor : g_editors)
        if (*editor.itemClass == GetRuntimeClass())
            return editor.edit(*this, parent, caption, isNew, context, option);
    return FALSE;
}

CString CConfigItem::GetPropertiesHint(const CString &kindName, LPARAM) const {
    CString kind = kindName;
    kind.MakeLower();
    return "Click here to view/update the properties of the selected " + kind + ".";
}

CString CConfigItem::GetPropertiesTitle(const CString &kindName, LPARAM) const { return kindName + " Properties"; }
