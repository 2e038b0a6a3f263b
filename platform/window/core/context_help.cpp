#include "platform/window/core/context_help.h"

#include "platform/data/system/system.h"

static HWND asking; // the top-level window that the user asks about

void BeginContextHelp(const CNode &top) {
    asking = top.handle;
    SetCaptureTo(asking);
    SetCursor(LoadStandardCursor(EStandardCursor::help));
}

// Disabled controls can be asked about as well. The edit box of a combo stands for the combo.
static CNode *FindWindowAt(CNode &window, CPoint screen) {
    if (GetClassName(window.handle) == "ComboBox")
        return &window;
    const CRect client = window.GetClientInWindow() + window.GetOriginOnScreen();
    for (const auto &child : window.children)
        if (child->visible && client.PtInRect(screen) && child->rect.PtInRect(screen - client.TopLeft()) &&
            SendMessage(child->handle, WM_NCHITTEST, 0, MAKELONG(screen.x, screen.y)) != HTTRANSPARENT)
            return FindWindowAt(*child, screen);
    return &window;
}

// The window, or whoever is around it, may know.
static void AskForHelp(CNode &top, CPoint screen) {
    const CNode *window = FindWindowAt(top, screen);
    const HELPINFO help{window->id, window->handle, screen};
    for (auto asked = FindNode(window->handle); asked;
         asked = asked->parent ? FindNode(asked->parent->handle) : nullptr)
        if (SendMessage(asked->handle, WM_HELP, 0, LPARAM(&help)) || asked->dead)
            return;
}

bool HandleContextHelp(const MSG &message) {
    if (GetCaptureWindow() != asking) // something else has come up
        asking = {};
    const bool isMouse = message.message >= WM_MOUSEMOVE && message.message <= WM_MOUSEWHEEL;
    const bool isKey = message.message >= WM_KEYDOWN && message.message <= WM_SYSCHAR;
    if (!asking || !(isMouse || isKey))
        return false;
    if (message.message == WM_MOUSEMOVE || (isKey && message.wParam != VK_ESCAPE))
        return true;
    const auto top = FindNode(std::exchange(asking, {}));
    SetCaptureTo({});
    SetCursor(LoadStandardCursor(EStandardCursor::arrow));
    if (top && message.message == WM_LBUTTONDOWN)
        AskForHelp(*top, message.pt);
    return true;
}
