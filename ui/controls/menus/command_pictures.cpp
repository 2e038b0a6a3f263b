#include "ui/controls/menus/command_pictures.h"

#include "core/terms/terms.h"
#include "platform/data/resources/resources.h"
#include "platform/window/drawing/picture_source.h"

#include <algorithm>
#include <map>

namespace {

struct CAlias {
    UINT command, imageCommand;
};

constexpr CAlias kImageAliases[] = {
    // the database
    {33136, 33251},
    {33140, 33253},
    {33141, 33254},
    {33138, 33252},
    {33156, 33260},
    {33278, 33250},
    // forms and configuration
    {33162, 33263},
    {33159, 33256},
    {33161, 33273},
    {33160, 33268},
    {33164, 33264},
    {33112, 33249},
    {33122, 33266},
    {33214, 33247},
    {35334, 35335},
    // resets of configuration data
    {33103, 33121},
    {33104, 33114},
    {33089, 33249},
    {33102, 33124},
    {33054, 33124},
    {33066, 33119},
    {33059, 33256},
    {33061, 33273},
    {33060, 33268},
    {33073, 33119},
    {33070, 33256},
    {33072, 33273},
    {33071, 33268},
    {33096, 33119},
    {33093, 33256},
    {33095, 33273},
    {33094, 33268},
    // imports of it
    {33052, 33121},
    {33053, 33114},
    {33038, 33249},
    {33051, 33124},
    {33003, 33124},
    {33015, 33119},
    {33008, 33256},
    {33010, 33273},
    {33009, 33268},
    {33022, 33119},
    {33019, 33256},
    {33021, 33273},
    {33020, 33268},
    {33045, 33119},
    {33042, 33256},
    {33044, 33273},
    {33043, 33268},
    // text files
    {33279, 33180},
    {33281, 33182},
};

// A sub-menu shows the second picture when it holds the first command.
constexpr CAlias kSubMenuImages[] = {
    {33126, 33127}, {33226, 33224}, {33239, 33237}, {33112, 33275}, {33101, 33274}, {33102, 33124},
    {33090, 33182}, {33091, 33182}, {33051, 33124}, {33039, 33182}, {33040, 33182}, {33277, 33277},
    {33067, 33180}, {33068, 33180}, {33016, 33180}, {33017, 33180}, {33279, 33272},
};

template <std::size_t count> int FindAlias(const CAlias (&aliases)[count], UINT command) {
    const auto found = std::ranges::find(aliases, command, &CAlias::command);
    return found != std::end(aliases) ? int(found->imageCommand) : kNoCommand;
}

std::vector<UINT> &ImageToolbars() {
    static std::vector<UINT> toolbars;
    return toolbars;
}

bool HasCommand(UINT toolBar, UINT command) {
    const std::vector<WORD> *commands = FindToolBarSource(toolBar);
    return commands && std::ranges::count(*commands, command) > 0;
}

std::map<UINT, CString> &CommandTexts() {
    static std::map<UINT, CString> texts;
    return texts;
}

void RegisterTexts(const std::vector<CMenuItemSource> &items) {
    for (const CMenuItemSource &item : items) {
        RegisterTexts(item.items);
        if (item.id != 0 && !item.text.IsEmpty())
            CommandTexts()[item.id] = ExpandTerms(item.text);
    }
}

} // namespace

void RegisterToolbarImages(UINT toolBar) {
    if (std::ranges::count(ImageToolbars(), toolBar) == 0)
        ImageToolbars().push_back(toolBar);
}

int FindMenuPicture(UINT command, int toolBar) {
    if (toolBar != kNoCommand)
        return HasCommand(toolBar, command) ? FindCommandPicture(command) : -1;
    for (const int shown : {int(command), FindAlias(kImageAliases, command)})
        for (UINT registered : ImageToolbars())
            if (shown != kNoCommand && HasCommand(registered, shown))
                return FindCommandPicture(shown);
    return -1;
}

int FindSubMenuImage(UINT commandInside) { return FindAlias(kSubMenuImages, commandInside); }

void RegisterMenuCommandTexts(UINT menu) {
    if (const std::vector<CMenuItemSource> *items = FindMenuSource(menu))
        RegisterTexts(*items);
}

BOOL GetCommandMenuText(UINT id, CString &text) {
    const auto found = CommandTexts().find(id);
    if (found == CommandTexts().end())
        return FALSE;
    text = found->second;
    return TRUE;
}
