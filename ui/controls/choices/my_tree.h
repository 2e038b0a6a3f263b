#pragma once

#include "platform/window/controls/tree.h"
#include "ui/controls/menus/menu_commands.h"

class CDataExchange;

// The program's tree control. The data of its items are command sets, which insert themselves (menu_commands.h).
class CMyTreeCtrl : public CTreeCtrl {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    BOOL Create(DWORD style, const RECT &rect, CWnd *parent, UINT id);
    void PostNcDestroy() override;

    void CollapseAll(); // the children of the first item
    void ExpandToItem(HTREEITEM item);
    enum EShow : UINT { keepExpanded = 1, onlyCollapse = 2, noScroll = 4 };
    BOOL ShowItem(HTREEITEM item, UINT flags);
    BOOL ShowByName(const char *name, UINT flags); // FALSE when no set below the first item is called that
    CString GetSelectedLeafName() const;           // empty when a list is selected
    CString GetSelectedFirstLeafName() const;      // then the first command in it

    // Set before the window exists.
    BOOL m_sharedPictures = FALSE; // the program's strip, with folders that open
    BOOL m_autoDelete = FALSE;     // with its window

private:
    friend void DDX_TreeControl(CDataExchange *exchange, int id, CMyTreeCtrl &tree);
    CMenuCommandSet *GetSet(HTREEITEM item) const;
    void ShowSharedPictures();
    BOOL OnItemExpanded(NMHDR *notice, LRESULT *result);
};

void DDX_TreeControl(CDataExchange *exchange, int id, CMyTreeCtrl &tree); // attaches it once
// Shows the named item; saves the name of the selected one. A required one is asked for: "Please select %s."
enum ETreeSelection : UINT { kRequired = 1 };
void DDX_TreeSelection(CDataExchange *exchange, CMyTreeCtrl &tree, CString &name, const char *description, UINT flags);
