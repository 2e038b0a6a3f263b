#include "tests/driver/menu_lines.h"

#include "platform/window/frames/menu.h"

std::vector<CMenuLine> ListMenuLines(const CWnd &owner, const CMenu &menu, int position) {
    owner.SendMessage(WM_INITMENUPOPUP, WPARAM(menu.m_hMenu.value), position);
    std::vector<CMenuLine> lines;
    for (int i = 0; i < menu.GetMenuItemCount(); ++i) {
        const std::string text(menu.GetMenuString(i, MF_BYPOSITION).View());
        const bool isEnabled = !(menu.GetMenuState(i, MF_BYPOSITION) & (MF_GRAYED | MF_DISABLED));
        if (const CMenu *inner = menu.GetSubMenu(i))
            for (const CMenuLine &line : ListMenuLines(owner, *inner, i))
                lines.push_back({line.command, text + " > " + line.path, line.depth + 1, isEnabled && line.isEnabled});
        else if (const UINT command = menu.GetMenuItemID(i))
            lines.push_back({command, text, 0, isEnabled});
    }
    return lines;
}
