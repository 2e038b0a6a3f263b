#pragma once

#include "db/engine_host.h"

#include <memory>
#include <vector>

class CDynamicCommandMap;
class CIconMenu;

// Lets records write their commands at the end of a menu of the program. Needed only while they do:
//
//     commands.Reset(&document);
//     CRecordIconMenu items(menu, commands);
//     record.BuildMenu(items);
class CRecordIconMenu : public CRecordMenu {
public:
    CRecordIconMenu(CIconMenu &menu, CDynamicCommandMap &commands) : m_menu(menu), m_commands(commands) {}
    ~CRecordIconMenu() override;

    bool IsEmpty() const override;
    void AddSeparator() override; // never two in a row
    void AddCommand(UINT command) override;
    void AddRecordCommand(UINT command, const CRecord &record, const CString &text) override;
    CRecordMenu &AddSubMenu(const CString &text, UINT pictureCommand) override; // greyed while it is empty

private:
    void AddItem(UINT id, UINT command, const CString &text);

    struct CSubMenu {
        int position;
        std::unique_ptr<CRecordIconMenu> items;
    };

    CIconMenu &m_menu;
    CDynamicCommandMap &m_commands;
    std::vector<CSubMenu> m_subMenus;
};
