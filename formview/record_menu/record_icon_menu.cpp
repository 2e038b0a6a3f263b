/*
 * Appends the items of records to a menu, going down into sub-menus with a writer of the same kind
 * for each. Plain commands keep their own number; those for a certain record get one from the
 * command map, which must live as long as the menu is in use.
 */
#include "formview/record_menu/record_icon_menu.h"

#include "db/register.h"
#include "formview/record_menu/dynamic_command_map.h"
#include "platform/data/base/scopes.h"
#include "ui/controls/menus/command_pictures.h"
#include "ui/controls/menus/icon_menu.h"

CRecordIconMenu::~CRecordIconMenu() {
    // Sub-menus that have received items are enabled only here, by the positions noted when they
    // were added, so nothing may be inserted before them in the meantime.
    for (const auto &[position, items] : m_subMenus)
        if (!items->IsEmpty())
            m_menu.EnableMenuItem(position, MF_BYPOSITION);
}

bool CRecordIconMenu::IsEmpty() const { return m_menu.GetMenuItemCount() <= 0; }

void CRecordIconMenu::AddSeparator() {
    // In an empty menu this asks for position -1; by the Win32 convention the answer has all bits
    // set, so no menu begins with a separator.
    if (!(m_menu.GetMenuState(m_menu.GetMenuItemCount() - 1, MF_BYPOSITION) & MF_SEPARATOR))
        m_menu.AppendSeparator();
}

void CRecordIconMenu::AddCommand(UINT command) { AddItem(command, command, {}); }

void CRecordIconMenu::AddRecordCommand(UINT command, const CRecord &record, const CString &text) {
    AddItem(m_commands.Add(command, record.GetRegister().GetId(), record.GetRecordNo()), command, text);
}

void CRecordIconMenu::AddItem(UINT id, UINT command, const CString &text) {
    const CValueScope asItIs(m_menu.m_expandsTerms, FALSE);
    m_menu.AppendItem(0, id, text.IsEmpty() ? GetCommandText(command) : text, int(command));
}

CRecordMenu &CRecordIconMenu::AddSubMenu(const CString &text, UINT pictureCommand) {
    const CValueScope asItIs(m_menu.m_expandsTerms, FALSE);
    const int position = m_menu.GetMenuItemCount();
    m_menu.AppendSubMenu(0, m_menu.CreateSubMenu(), text, pictureCommand ? int(pictureCommand) : kNoCommand);
    // Each writer lives on the heap, so the reference returned stays valid when more sub-menus are
    // added.
    m_subMenus.push_back({position, std::make_unique<CRecordIconMenu>(*m_menu.GetSubMenu(position), m_commands)});
    return *m_subMenus.back().items;
}
