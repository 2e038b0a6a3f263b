/*
 * Keeps the menu text of commands in one map for the whole program, and decides which picture a
 * sub-menu borrows. RegisterMenuCommandTexts has to run for a menu before the look-ups can find
 * its texts; until then GetCommandText falls back on the string resource.
 */
#include "ui/controls/menus/command_pictures.h"

#include "core/program/commands.h"
#include "core/texts/texts.h"
#include "platform/data/resources/resources.h"
#include "platform/window/drawing/marked_text.h"

#include <map>

namespace {

constexpr UINT kSettingsPicture = 33127; // of no command

// A sub-menu shows the second picture when it holds the first command.
constexpr struct {
    UINT inside, picture;
} kSubMenuPictures[] = {
    {command::ImportAnimalExportLayouts, command::GoToAnimals},
    {command::ResetAnimalExportLayouts, command::GoToAnimals},
    {command::ImportContactExportLayouts, command::GoToContacts},
    {command::ResetContactExportLayouts, command::GoToContacts},
    {command::ExportText, command::ExportText},
    {command::OrganiseFavourites, command::Search},
    {command::ConfigureToolbar, kSettingsPicture},
};

// Made at the first call, so it can be used at any time during start-up.
std::map<UINT, CString> &CommandTexts() {
    static std::map<UINT, CString> texts;
    return texts;
}

// Goes through sub-menus as well. Separators and items without an id or text leave no entry; if a
// command occurs twice, the text registered last stays.
void RegisterTexts(const std::vector<CMenuItemSource> &items) {
    for (const CMenuItemSource &item : items) {
        RegisterTexts(item.items);
        if (item.id != 0 && !item.text.IsEmpty())
            CommandTexts()[item.id] = item.text;
    }
}

} // namespace

// A sub-menu holding OrganiseFavourites, for example, gets the picture of Search.
int FindSubMenuImage(UINT commandInside) {
    for (const auto &[inside, picture] : kSubMenuPictures)
        if (inside == commandInside)
            return int(picture);
    return kNoCommand;
}

void RegisterMenuCommandTexts(UINT menu) {
    if (const std::vector<CMenuItemSource> *items = FindMenuSource(menu))
        RegisterTexts(*items);
}

BOOL GetCommandMenuText(UINT id, CString &text) {
    const auto found = CommandTexts().find(id);
    if (found == CommandTexts().end())
        return FALSE;
    // The map keeps the texts unexpanded; marks are worked out at each request.
    text = ExpandMarkedText(found->second);
    return TRUE;
}

CString GetCommandText(UINT id) {
    CString text;
    // The tooltip follows the line break: "Save the file\nSave" gives "Save". Without a break Find
    // returns -1, and Mid(0) takes the whole text.
    if (!GetCommandMenuText(id, text) && text.LoadString(id))
        return ReplaceChar(text.Mid(text.Find('\n') + 1), '&', "&&");
    return text;
}
