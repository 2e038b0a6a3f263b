// Menu bars, and how keys and presses reach them.

#include "platform/data/system/system.h"
#include "platform/window/desktop/system_metrics.h"
#include "platform/window/drawing/marked_text.h"
#include "platform/window/frames/menu_view.h"

CMenu *CWnd::GetMenu() const {
    const auto node = FindNode(m_hWnd);
    return node ? CMenu::FromHandle(node->menu) : nullptr;
}

// Only a top-level window can have a bar, so a child gets FALSE. A null menu removes the bar: the
// handle becomes empty and UpdateMenuBar brings its height to 0.
BOOL CWnd::SetMenu(CMenu *menu) {
    const auto node = FindNode(m_hWnd);
    if (!node || node->parent)
        return FALSE;
    node->menu = menu ? menu->m_hMenu : HMENU();
    UpdateMenuBar(*node);
    return TRUE;
}

void CWnd::DrawMenuBar() {
    if (const auto node = FindNode(m_hWnd))
        UpdateMenuBar(*node);
}

void UpdateMenuBar(CNode &top) {
    // The client size has to be read before menuHeight changes, because UpdateClientSize is given
    // the old one. When the height stays the same, as when one menu replaces another, painting the
    // bar is enough.
    const CSize before = top.GetClientSize();
    const int height = top.menu ? GetSystemMetrics(SM_CYMENU) : 0;
    if (std::exchange(top.menuHeight, height) != height)
        UpdateClientSize(top, before);
    else
        DrawMenuBar(top);
}

void DrawMenuBar(CNode &top) {
    if (top.menuHeight == 0 || !top.IsShown())
        return;
    CWindowDC dc(top.handle);
    // While the bar is tracked its own view is drawn, since that one knows the selected title; in
    // the fresh view below none has been selected.
    if (const CMenuView *tracked = FindOpenMenu(top.handle))
        return tracked->Draw(dc);
    CMenuView view(top.menu, top.handle, top.handle, true);
    view.Layout();
    view.Draw(dc);
}

static int FindTitle(const CNode &top, char letter) {
    const auto menu = FindMenu(top.menu);
    for (std::size_t i = 0; menu && i < menu->items.size(); ++i)
        if (GetMnemonic(menu->items[i].text) == letter)
            return int(i);
    // Titles that the program draws.
    const LRESULT answer = SendMessage(top.handle, WM_MENUCHAR, BYTE(letter), LPARAM(top.menu.value));
    // The upper bits of the answer say what to do and the low 16 bits hold the position, so
    // MNC_EXECUTE | 2 gives the third title.
    return (answer & ~0xFFFF) == MNC_EXECUTE ? int(answer & 0xFFFF) : -1;
}

static bool TrackTitle(CNode &top, char letter) {
    const int position = FindTitle(top, letter);
    if (position >= 0)
        TrackMenuBar(top, position, true);
    return position >= 0;
}

bool HandleMenuBarInput(CNode &node, UINT message, WPARAM wParam, LPARAM lParam) {
    CNode &top = node.GetTop();
    if (!top.menu || !top.enabled)
        return false;
    switch (message) {
    case WM_SYSKEYDOWN:
        if (wParam != VK_F10 || System().isKeyDown(VK_SHIFT))
            return false;
        return TrackMenuBar(top, -1, true), true;
    case WM_SYSKEYUP:
        // Alt opens the bar on its release, and only if nothing else was pressed meanwhile: the F
        // of Alt+F has cleared the mark by then.
        if (wParam != VK_MENU || !IsAltAlone())
            return false;
        return TrackMenuBar(top, -1, true), true;
    case WM_SYSCHAR:
        return wParam > VK_SPACE && TrackTitle(top, char(wParam));
    case WM_NCLBUTTONDOWN:
    case WM_NCLBUTTONDBLCLK: {
        if (wParam != HTMENU)
            return false;
        CMenuView view(top.menu, top.handle, top.handle, true);
        view.Layout();
        // A press on the bar beside the titles gives -1; it is used up but opens nothing.
        const int position = view.HitTest(CPoint(SignedLow(lParam), SignedHigh(lParam)));
        if (position >= 0)
            TrackMenuBar(top, position, false);
        return true;
    }
    }
    return false;
}
