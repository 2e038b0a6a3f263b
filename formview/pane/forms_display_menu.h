#pragma once

#include "core/containers/string_maps.h"
#include "core/program/commands.h"
#include "ui/controls/menus/menu_commands.h"

class CConfigItemListBase;
class CRecordSchema;

// The forms of a record kind as commands of a menu: "Chart - 9 G" stands as "9 G" in the sub-menu "Chart".
class CFormsDisplayMenu : public CMenuCommandTree {
public:
    explicit CFormsDisplayMenu(UINT firstId = command::FirstDisplayedForm) : CMenuCommandTree(firstId) {}

    void Rebuild(const CConfigItemListBase &forms);
    void AddForms(const CNamedStringMap &texts, const CStringIntMap &pictures);
    void AddForm(const CString &name, int picture);
    void Populate(const CRecordSchema *schema); // sorts and groups, once all forms are there; a schema adds help
    void ShowInTree(CMyTreeCtrl &tree, const CNamedStringMap &texts, const CStringIntMap &pictures,
                    const CString &selectedName = {});
    bool IsEmpty() const { return !CommandById(m_firstFormId); }

    void CheckForm(const CString &name); // and no other

    struct CItemInfo {
        CString name;              // of a form
        CString caption, helpText; // of an item that explains how such forms are made
    };
    BOOL GetItemInfo(UINT id, CItemInfo &info) const; // FALSE: it is none of its commands

private:
    void AddHelpItem(CMenuCommandList &subMenu, const CRecordSchema &schema);

    const UINT m_firstFormId = GetNextId();
};
