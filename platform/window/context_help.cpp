// Shift+F1: the next click asks what something is for, instead of using it.

#include "platform/window/context_help.h"

#include "platform/data/system.h"
#include "platform/window/message_loop.h"

// Disabled controls can be asked about as well.
static CNode *FindWindowAt(CNode &window, CPoint screen) {
    // The client area in screen coordinates; a child's rectangle counts from its top left corner,
    // hence the subtraction below. Children that answer HTTRANSPARENT, as group boxes do, are
    // passed over in favour of what lies behind them.
    const CRect client = window.GetClientInWindow() + window.GetOriginOnScreen();
    for (const auto &child : window.children)
        if (child->visible && client.PtInRect(screen) && child->rect.PtInRect(screen - client.TopLeft()) &&
            SendMessage(child->handle, WM_NCHITTEST, 0, MAKELONG(screen.x, screen.y)) != HTTRANSPARENT)
            return FindWindowAt(*child, screen);
    return &window;
}

// The window, or whoever is around it, may know.
static void AskForHelp(CNode &top, CPoint screen) {
    if (!top.rect.PtInRect(screen))
        return System().beep();
    const CNode *window = FindWindowAt(top, screen);
    // Filled once, so a parent that is asked later still learns which inner window was clicked.
    const HELPINFO help{window->id, window->handle, screen};
    for (; window; window = window->parent)
        if (SendMessage(window->handle, WM_HELP, 0, LPARAM(&help)))
            return;
}

void RunContextHelp(CNode &top) {
    // Held during the loop, as a dispatched message may destroy the window; its dead flag is read
    // before asking for help.
    const auto node = FindNode(top.handle);
    SetCaptureTo(top.handle);
    SetCursor(LoadStandardCursor(EStandardCursor::help));
    MSG message;
    while (GetCaptureWindow() == top.handle && GetMessage(message)) {
        const bool isMouse = message.message >= WM_MOUSEMOVE && message.message <= WM_MBUTTONDBLCLK;
        const bool isKey = message.message >= WM_KEYDOWN && message.message <= WM_SYSCHAR;
        if (message.message == WM_MOUSEMOVE || (isKey && message.wParam != VK_ESCAPE))
            continue;
        if (!isMouse && !isKey) {
            DispatchMessage(message);
            continue;
        }
        // Releasing the capture also ends the loop. Escape and other buttons get this far too, but
        // just a left press asks for help.
        SetCaptureTo({});
        SetCursor(LoadStandardCursor(EStandardCursor::arrow));
        if (message.message == WM_LBUTTONDOWN && !node->dead)
            AskForHelp(*node, message.pt);
    }
}
