#pragma once

#include "ui/framework/dialogs/my_dialog.h"
#include "ui/framework/dialogs/my_property_sheet.h"

// The bases of the windows that edit a configuration item: a dialog, or a sheet with pages. The item outlives them.
// Whoever wants to leave it alone until OK works on a copy.
template <class Item> class CConfigItemDlg : public CMyDialog {
public:
    CConfigItemDlg(Item &item, UINT templateId, const CString &title, CWnd *parent)
        : CMyDialog(templateId, parent), m_item(item) {
        SetTitle("%s", title.GetString());
    }

    Item &m_item;
};

// Runs such a dialog on a copy, which the item takes over after OK.
template <class Dialog, class Item, class... Arguments> BOOL EditCopy(Item &item, Arguments &&...arguments) {
    Item copy = item;
    if (Dialog(copy, std::forward<Arguments>(arguments)...).DoModal() != IDOK)
        return FALSE;
    item = copy;
    return TRUE;
}

template <class Item> class CConfigItemPropertiesSheet : public CMyPropertySheet {
public:
    CConfigItemPropertiesSheet(Item &item, const CString &title, CWnd *parent, int firstPage = 0)
        : CMyPropertySheet(title, parent, firstPage), m_item(item) {}

    Item &m_item;
};

template <class Item> class CConfigItemPropertiesPage : public CMyPropertyPage {
public:
    CConfigItemPropertiesPage(Item &item, UINT templateId) : CMyPropertyPage(templateId), m_item(item) {}
    CConfigItemPropertiesSheet<Item> *GetSheet() const { // null before it was added to one
        return static_cast<CConfigItemPropertiesSheet<Item> *>(CMyPropertyPage::GetSheet());
    }

    Item &m_item;
};
