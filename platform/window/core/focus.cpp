/*
 * Keeps track of the window with the focus, the active top-level window and the one holding the
 * mouse capture, and sends the messages that announce a change. Focus and activation call each
 * other: SetFocusTo activates the top-level window first, and ActivateWindow ends by putting the
 * focus back inside it. The state changes before its messages go out, and because a handler may
 * change it again or destroy a window, it is checked anew after them. OnNodeUnusable moves this
 * state on when a window is hidden, disabled or destroyed.
 */
#include "platform/window/core/host_widget.h"
#include "platform/window/dialogs/dialog_keys.h"

#include <QApplication>

static HWND focus, active, capture;

HWND GetFocusWindow() { return focus; }
HWND GetActiveTop() { return active; }
HWND GetCaptureWindow() { return capture; }

// Under a popup host Qt's focus stays where it is and the behaviour is not even asked. Elsewhere
// the behaviour may take it for itself, and the host widget gets it when the behaviour declines.
static void GiveQtFocus(CNode &node) {
    CNode &top = node.GetTop();
    if (top.host && !top.host->IsPopup() && !node.behaviour->TakeQtFocus())
        top.host->setFocus();
}

void SetFocusTo(HWND window) {
    const auto node = FindNode(window);
    if (window == focus || (window && (!node || !node->IsUsable())))
        return;
    if (node) {
        CNode &top = node->GetTop();
        // Noted before the visibility test, so that RestoreFocus finds it once the hidden window
        // is activated.
        top.lastFocus = window;
        if (!top.visible)
            return; // it gets the focus when it is shown
        if (active != top.handle && !(top.host && top.host->IsPopup()))
            ActivateWindow(top.handle);
        // Activation runs handlers and RestoreFocus, which may already have focused this very
        // window by way of lastFocus.
        if (node->dead || window == focus)
            return;
    }
    const HWND before = std::exchange(focus, window);
    RedrawFieldFrame(before);
    RedrawFieldFrame(window);
    if (before)
        SendMessage(before, WM_KILLFOCUS, WPARAM(window));
    // The WM_KILLFOCUS handler may have moved the focus on; WM_SETFOCUS would then announce
    // something no longer true.
    if (focus != window || !node || node->dead)
        return;
    GiveQtFocus(*node);
    SendMessage(window, WM_SETFOCUS, WPARAM(before));
    if (focus == window)
        ShowDefaultButton(before, window);
}

static void RestoreFocus(CNode &top) {
    const auto last = FindNode(top.lastFocus);
    const auto current = FindNode(focus);
    if (current && current->IsBelow(top))
        return;
    SetFocusTo(last && last->IsBelow(top) && last->IsUsable() && last->IsShown() ? last->handle : top.handle);
}

void ActivateWindow(HWND topLevel, WPARAM how) {
    const auto node = FindNode(topLevel);
    if (topLevel && (!node || !node->enabled))
        return;
    // Stands before the early return, since Qt's window can be inactive while this layer still
    // counts it as active.
    if (node && node->visible && !node->host->isActiveWindow())
        node->host->activateWindow();
    if (topLevel == active)
        return;
    const HWND before = std::exchange(active, topLevel);
    if (before)
        SendMessage(before, WM_ACTIVATE, WA_INACTIVE, LPARAM(topLevel));
    if (active != topLevel)
        return;
    if (!node) // another program's
        return SetFocusTo({});
    PutOnTop(topLevel);
    SendMessage(topLevel, WM_ACTIVATE, how, LPARAM(before));
    if (active == topLevel && !node->dead)
        RestoreFocus(*node);
}

static bool IsOwnedBy(const CNode &node, HWND owner) {
    for (auto above = FindNode(node.owner); above; above = FindNode(above->owner))
        if (above->handle == owner)
            return true;
    return false;
}

HWND GetLastActivePopup(HWND owner) {
    for (HWND window : GetTopLevelWindows())
        if (const auto node = FindNode(window); node->visible && node->enabled && IsOwnedBy(*node, owner))
            return window;
    const auto node = FindNode(owner);
    // A disabled owner passes the question up. If frame F owns dialog A and message box B, and A
    // is disabled, A owns no window, so F is asked and B is found.
    return node && !node->enabled && node->owner ? GetLastActivePopup(node->owner) : owner;
}

void SetCaptureTo(HWND window) {
    if (window && !FindNode(window))
        return;
    const HWND before = std::exchange(capture, window);
    if (before && before != window)
        SendMessage(before, WM_CAPTURECHANGED, 0, LPARAM(window));
}

static HWND FindSuccessor(const CNode &gone) {
    if (const auto owner = FindNode(gone.owner); owner && owner->enabled && owner->visible)
        return owner->handle;
    for (HWND window : GetTopLevelWindows())
        if (const auto node = FindNode(window); node.get() != &gone && node->visible && node->enabled &&
                                                !node->host->IsPopup() && !(node->exStyle & WS_EX_TOOLWINDOW))
            return window;
    return {};
}

// An open menu or list, which would keep the mouse from whatever has come up instead.
static bool IsPopupOf(const CNode &node, HWND owner) {
    return node.host && node.host->IsPopup() && IsOwnedBy(node, owner);
}

void OnNodeUnusable(CNode &node) {
    const auto holder = FindNode(capture);
    if (!node.destroying)
        SendMessage(node.handle, WM_CANCELMODE);
    if (holder && capture == holder->handle && (holder->IsBelow(node) || IsPopupOf(*holder, node.handle))) {
        // The holder may be a child or an open menu of the node. It gets the chance to let go by
        // itself before the capture is taken from it.
        if (holder.get() != &node && !holder->destroying)
            SendMessage(capture, WM_CANCELMODE);
        if (capture == holder->handle)
            SetCaptureTo({});
    }
    if (node.dead)
        return;
    // A window that is merely disabled stays active.
    if (active == node.handle && (!node.visible || node.destroying)) {
        const HWND next = FindSuccessor(node);
        if (next)
            return ActivateWindow(next);
        active = {};
    }
    const auto focused = FindNode(focus);
    if (!focused || !focused->IsBelow(node) || (!node.parent && node.visible && !node.destroying))
        return;
    // A hidden child offers the focus to its parent; a disabled one that still shows leaves no
    // window focused.
    const bool parentTakesIt = node.parent && !node.visible && !node.parent->destroying;
    SetFocusTo(parentTakesIt ? node.parent->handle : HWND());
}
