/*
 * Flattens a menu and its sub-menus into a list of commands, and chooses one of them in the open
 * popup by keys. The list records the position at each level, and ChooseInOpenMenu walks down by
 * those positions. IsMenuOpen must hold before the other two popup functions are called.
 */
#include "tests/driver/menu_lines.h"

#include "platform/window/frames/menu_view.h"
#include "tests/driver/driver.h"

std::vector<CMenuLine> ListMenuLines(const CWnd &owner, const CMenu &menu, int position) {
    // Lets the owner bring the items up to date before their states are read.
    owner.SendMessage(WM_INITMENUPOPUP, WPARAM(menu.m_hMenu.value), position);
    std::vector<CMenuLine> lines;
    for (int i = 0; i < menu.GetMenuItemCount(); ++i) {
        const std::string text(menu.GetMenuString(i, MF_BYPOSITION).View());
        const bool isEnabled = !(menu.GetMenuState(i, MF_BYPOSITION) & (MF_GRAYED | MF_DISABLED));
        if (const CMenu *inner = menu.GetSubMenu(i)) {
            for (CMenuLine &line : ListMenuLines(owner, *inner, i)) {
                // Positions run from the outside in: item 2 of sub-menu 4 becomes {4, 2}.
                line.positions.insert(line.positions.begin(), i);
                lines.push_back({line.command, text + " > " + line.path, line.positions, isEnabled && line.isEnabled});
            }
        } else if (const UINT command = menu.GetMenuItemID(i)) {
            lines.push_back({command, text, {i}, isEnabled});
        }
    }
    return lines;
}

bool IsMenuOpen() { return GetInnermostOpenMenu() != nullptr; }

std::vector<CMenuLine> ListOpenMenuLines() {
    const CMenuView &view = *GetInnermostOpenMenu();
    return ListMenuLines(*CWnd::FromHandle(view.GetOwner()), *CMenu::FromHandle(view.GetMenu()));
}

void ChooseInOpenMenu(const CMenuLine &line) {
    for (const int position : line.positions) {
        // Fetched anew at each level, since Return on a sub-menu makes another popup the
        // innermost.
        const CMenuView &view = *GetInnermostOpenMenu();
        for (int tries = view.GetCount(); tries > 0 && view.GetSelected() != position; --tries)
            Press(VK_DOWN);
        Press(VK_RETURN);
    }
}
