/*
 * Carries a message straight to a window: through its hooks, newest first, then to the attached
 * object's WindowProc or, without an object, to the node's behaviour. The message being handled
 * and the running passage through hooks are globals, so nested sends save and restore them like a
 * stack. Unhooking during a passage only empties the slot, which keeps the positions of passages
 * in progress valid.
 */
#include "platform/data/base/exceptions.h"
#include "platform/window/core/message_queue.h"
#include "platform/window/core/window_tree.h"

namespace {

MSG current;

// One message on its way through the hooks of a window.
struct CPassage {
    CNode &node;
    // Hooks below this position are still to be called. With three hooks it drops from 3 to 2 as
    // the hook at 2 is called, and CallNext goes on with the one at 1. Hooks added meanwhile lie
    // beyond it and are not reached.
    std::size_t hooksLeft;
    CPassage *outer;
};
CPassage *passage = nullptr;

class CCurrentMessage {
public:
    // Fields not set here, such as pt, stay those of the dispatched message, so GetMessagePos also
    // answers inside sent messages.
    CCurrentMessage(HWND window, UINT message, WPARAM wParam, LPARAM lParam) : m_outer(current) {
        current.hwnd = window;
        current.message = message;
        current.wParam = wParam;
        current.lParam = lParam;
    }
    ~CCurrentMessage() { current = m_outer; }

private:
    const MSG m_outer;
};

} // namespace

const MSG &CWnd::GetCurrentMessage() { return current; }

static LRESULT CallWindow(CNode &node, UINT message, WPARAM wParam, LPARAM lParam) {
    return node.object ? node.object->WindowProc(message, wParam, lParam)
                       : node.behaviour->OnMessage(message, wParam, lParam);
}

static LRESULT PassOn(CPassage &on, UINT message, WPARAM wParam, LPARAM lParam) {
    while (on.hooksLeft > 0)
        if (CWindowHook *hook = on.node.hooks[--on.hooksLeft])
            return hook->OnHookedMessage(message, wParam, lParam);
    return CallWindow(on.node, message, wParam, lParam);
}

static LRESULT PassThroughHooks(CNode &node, UINT message, WPARAM wParam, LPARAM lParam) {
    struct CScope {
        explicit CScope(CNode &of) : now{of, of.hooks.size(), passage} { passage = &now, ++of.hooksRunning; }
        ~CScope() {
            passage = now.outer;
            // Only the last passage to end may close the gaps, or the positions of those around it
            // would shift.
            if (--now.node.hooksRunning == 0)
                std::erase(now.node.hooks, nullptr);
        }
        CPassage now;
    } scope(node);
    return PassOn(scope.now, message, wParam, lParam);
}

LRESULT SendMessage(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
    const std::shared_ptr<CNode> node = FindNode(window);
    if (!node)
        return 0;
    // Hooks leave before the window's last message. The loop runs over a copy because Unhook
    // changes the list.
    if (message == WM_NCDESTROY)
        for (CWindowHook *hook : std::vector(node->hooks))
            if (hook)
                hook->Unhook();
    const CCurrentMessage scope(window, message, wParam, lParam);
    try {
        if (node->hooks.empty())
            return CallWindow(*node, message, wParam, lParam);
        return PassThroughHooks(*node, message, wParam, lParam);
    } catch (const CException &exception) { // ends the handler, not the program
        ReportLostException(exception);
        // CreateNode takes -1 as a refusal and destroys the window.
        return message == WM_CREATE ? -1 : 0;
    }
}

LRESULT DispatchMessage(const MSG &message) {
    const MSG outer = std::exchange(current, message);
    const LRESULT result = SendMessage(message.hwnd, message.message, message.wParam, message.lParam);
    current = outer;
    return result;
}

CPoint GetMessagePos() { return current.pt; }

BOOL CWindowHook::Hook(HWND window) {
    Unhook();
    const auto node = FindNode(window);
    if (!node)
        return FALSE;
    node->hooks.push_back(this);
    m_hooked = window;
    return TRUE;
}

void CWindowHook::Unhook() {
    // Clearing m_hooked first makes a second call harmless, as the empty handle finds no node.
    const auto node = FindNode(std::exchange(m_hooked, {}));
    if (!node)
        return;
    const auto place = std::ranges::find(node->hooks, this);
    if (node->hooksRunning > 0)
        *place = nullptr;
    else
        node->hooks.erase(place);
}

LRESULT CWindowHook::CallNext(UINT message, WPARAM wParam, LPARAM lParam) {
    return passage ? PassOn(*passage, message, wParam, lParam) : 0;
}
