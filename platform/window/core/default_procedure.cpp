/*
 * Gives the standard answer to messages that reach CBehaviour::OnMessage. Keys and frame commands
 * become further messages, so a window can step in at each stage: Alt+F4 posts SC_CLOSE, which
 * sends WM_CLOSE, which destroys the window. Cursor, wheel and context menu messages go up through
 * the parents. What is not listed gets 0.
 */
#include "platform/data/base/code_page.h"
#include "platform/data/system/system.h"
#include "platform/window/core/context_help.h"
#include "platform/window/core/host_widget.h"
#include "platform/window/drawing/system_colours.h"
#include "platform/window/frames/menu_view.h"

#include <cstring>

static void SetNodeText(CNode &node, const char *text) {
    node.text = text;
    if (node.host)
        node.host->setWindowTitle(TextToUnicode(node.text));
}

static LRESULT GetNodeText(const CNode &node, std::size_t room, char *buffer) {
    // Room for nothing has to be caught here, as room - 1 below would wrap round to a huge number.
    if (!buffer || room == 0)
        return 0;
    // One place is kept for the final zero: with room 4, "Hello" gives "Hel" and the result 3.
    const std::size_t length = std::min<std::size_t>(room - 1, node.text.GetLength());
    std::memcpy(buffer, node.text.GetString(), length);
    buffer[length] = 0;
    return length;
}

static void CloseNode(CNode &node) {
    if (node.object)
        node.object->DestroyWindow();
    else
        DestroyNode(node.handle);
}

static LRESULT EraseWindow(const CNode &node, CDC &dc) {
    // A negative colour means that the class has no background; FALSE tells the sender that
    // nothing was erased.
    if (node.type->backgroundColour < 0)
        return FALSE;
    const CBrush brush(GetSysColor(node.type->backgroundColour));
    dc.FillRect(CRect(POINT{}, node.GetClientSize()), &brush);
    return TRUE;
}

static void SetNodeRedraw(CNode &node, bool redraw) {
    // Only the change from off to on repaints, children included, to catch up with what was held
    // back. Turning it on twice does nothing more.
    if (std::exchange(node.redraw, redraw) != redraw && redraw)
        InvalidateNode(node, nullptr, true, EChildren::all);
}

// Parents may decide first; then the class of the window under the pointer.
static LRESULT ChooseCursor(const CNode &node, WPARAM wParam, LPARAM lParam) {
    // Each parent that ends up here asks its own parent first, so the outermost window has the
    // first say.
    if (node.parent && SendMessage(node.parent->handle, WM_SETCURSOR, wParam, lParam))
        return TRUE;
    // A parent asked on behalf of a child stops here, and its FALSE hands the choice back down to
    // the window that wParam names.
    if (HWND(wParam) != node.handle)
        return FALSE;
    const bool ownsPointer = SignedLow(lParam) == HTCLIENT && node.type->cursor;
    SetCursor(ownsPointer ? node.type->cursor : LoadStandardCursor(EStandardCursor::arrow));
    return TRUE;
}

static void DoSystemCommand(CNode &node, WPARAM command) {
    // The low four bits are not part of the command: 0xF012 is compared as 0xF010.
    switch (command & 0xFFF0) {
    case SC_CLOSE:
        // Sent as a message so that the window can ask the user or refuse before anything is
        // destroyed.
        SendMessage(node.handle, WM_CLOSE);
        break;
    case SC_MINIMIZE:
        ShowNode(node, SW_SHOWMINIMIZED);
        break;
    case SC_MAXIMIZE:
        ShowNode(node, SW_SHOWMAXIMIZED);
        break;
    case SC_RESTORE:
        ShowNode(node, SW_RESTORE);
        break;
    case SC_CONTEXTHELP:
        BeginContextHelp(node);
        break;
    }
}

static void AskForContextMenu(CNode &node, LPARAM place) {
    SendMessage(node.handle, WM_CONTEXTMENU, WPARAM(node.handle), place);
}

// The place -1 says that the menu was asked for by key, without a pointer position. The commands
// are posted, not sent, so this key is finished with before the top window closes or changes its
// mode.
static void HandleKey(CNode &node, WPARAM key) {
    if (key == VK_APPS || (key == VK_F10 && System().isKeyDown(VK_SHIFT)))
        AskForContextMenu(node, -1);
    else if (key == VK_F1 && System().isKeyDown(VK_SHIFT))
        PostMessage(node.GetTop().handle, WM_SYSCOMMAND, SC_CONTEXTHELP);
    else if (key == VK_F4 && System().isKeyDown(VK_MENU))
        PostMessage(node.GetTop().handle, WM_SYSCOMMAND, SC_CLOSE);
}

LRESULT CBehaviour::OnMessage(UINT message, WPARAM wParam, LPARAM lParam) {
    CNode &node = m_node;
    switch (message) {
    case WM_PAINT: {
        CPaintDC dc(node.handle);
        return 0;
    }
    case WM_ERASEBKGND:
        return EraseWindow(node, *reinterpret_cast<CDC *>(wParam));
    case WM_NCPAINT:
        PaintFrame(node);
        return DrawMenuBar(node), 0;
    case WM_NCHITTEST:
        // The point comes in screen coordinates, and the frame wants it from the window's corner.
        // The halves are read as signed, since a screen to the left or above has negative ones.
        return HitTestFrame(node, CPoint(SignedLow(lParam), SignedHigh(lParam)) - node.GetOriginOnScreen());
    case WM_NCLBUTTONDOWN:
    case WM_NCLBUTTONDBLCLK:
        // The menu bar lies in the frame, so it gets the press before the frame does.
        if (HandleMenuBarInput(node, message, wParam, lParam))
            return 0;
        return OnFramePressed(node, int(wParam), {SignedLow(lParam), SignedHigh(lParam)}), 0;
    case WM_SETTEXT:
        return SetNodeText(node, reinterpret_cast<const char *>(lParam)), TRUE;
    case WM_GETTEXT:
        return GetNodeText(node, wParam, reinterpret_cast<char *>(lParam));
    case WM_GETTEXTLENGTH:
        return node.text.GetLength();
    case WM_SETFONT:
        node.font = reinterpret_cast<CFont *>(wParam);
        // For this message lParam is a flag that asks for a repaint at once.
        if (lParam)
            InvalidateNode(node, nullptr, true);
        return 0;
    case WM_GETFONT:
        return reinterpret_cast<LRESULT>(node.font);
    case WM_SETICON: {
        // The former icon goes back to the sender, who may want to restore or release it.
        const HICON before = std::exchange(node.icon, HICON(lParam));
        if (node.host)
            node.host->SetIcon(node.icon);
        return LRESULT(before.value);
    }
    case WM_GETICON:
        return LRESULT(node.icon.value);
    case WM_SETREDRAW:
        return SetNodeRedraw(node, wParam), 0;
    case WM_CLOSE:
        // The node may be gone after this, so nothing that uses it can follow.
        return CloseNode(node), 0;
    case WM_SYSCOMMAND:
        return DoSystemCommand(node, wParam), 0;
    case WM_SETCURSOR:
        return ChooseCursor(node, wParam, lParam);
    case WM_MOUSEWHEEL:
        return node.parent ? SendMessage(node.parent->handle, message, wParam, lParam) : 0;
    case WM_RBUTTONUP: {
        // From client to screen: with the window at (100, 200), its client area at (4, 24) and a
        // click at (10, 10), the menu is asked for at (114, 234).
        const CPoint screen = node.GetOriginOnScreen() + node.GetClientInWindow().TopLeft() +
                              CPoint(SignedLow(lParam), SignedHigh(lParam));
        return AskForContextMenu(node, MAKELONG(screen.x, screen.y)), 0;
    }
    case WM_CONTEXTMENU:
        // wParam goes up unchanged, so a parent still learns which window was clicked.
        return node.parent ? SendMessage(node.parent->handle, message, wParam, lParam) : 0;
    case WM_KEYDOWN:
        return HandleKey(node, wParam), 0;
    case WM_SYSKEYDOWN:
        // The menu bar comes first; only keys that it leaves, such as Alt+F4, are handled as
        // commands.
        if (!HandleMenuBarInput(node, message, wParam, lParam))
            HandleKey(node, wParam);
        return 0;
    case WM_SYSKEYUP:
    case WM_SYSCHAR:
        return HandleMenuBarInput(node, message, wParam, lParam), 0;
    case WM_MEASUREITEM:
    case WM_DRAWITEM:
        return HandleMenuItem(message, lParam);
    case WM_MENUCHAR: {
        const CMenu *menu = CMenu::FromHandle(HMENU(lParam));
        return menu ? menu->MenuChar(char(wParam)) : 0;
    }
    case WM_CANCELMODE:
        // Another window may hold the capture by now, and it must not lose it.
        if (GetCaptureWindow() == node.handle)
            SetCaptureTo({});
        return 0;
    case WM_QUERYENDSESSION:
        // Agrees to the end of the session; a window with unsaved work has to answer for itself.
        return TRUE;
    case WM_VKEYTOITEM:
    case WM_CHARTOITEM:
        return -1; // the list does what it does by itself
    }
    return 0;
}
