/*
 * Builds the message map entries that connect a window message to a member function of the class
 * that handles it. Each template takes the member as a template argument and makes a lambda
 * without captures, which unpacks WPARAM and LPARAM into the handler's parameters and turns its
 * result into an LRESULT. Handlers of the same shape share a helper in the detail namespace.
 * Entries for notifications and reflected messages also carry a code, and Notify adds a range of
 * control ids.
 */
#pragma once

#include "platform/window/core/wnd.h"

#include <utility>

// Window messages in message maps: on::Size<&CKennelWnd::OnSize>(). The handler's signature stands beside each; a
// mismatch does not compile.
namespace on {

// LRESULT (WPARAM, LPARAM), for the messages without an entry of their own
template <auto F> constexpr CMessageEntry Message(UINT message) {
    // The lambda can capture nothing, yet it knows the handler, because F is a template argument
    // and thus part of its type. The three zeros are the code and the id range, which plain window
    // messages do not use.
    return {message, 0, 0, 0, [](CCmdTarget *t, WPARAM w, LPARAM l) -> LRESULT { return (Owner<F>(t)->*F)(w, l); }};
}

namespace detail {
template <auto F> constexpr CMessageEntry Plain(UINT message) { // void ()
    // The comma operator runs the void handler and then yields 0 as the message's result. The
    // other void handlers below follow the same pattern.
    return {message, 0, 0, 0, [](CCmdTarget *t, WPARAM, LPARAM) -> LRESULT { return (Owner<F>(t)->*F)(), 0; }};
}
template <auto F> constexpr CMessageEntry Mouse(UINT message) { // void (UINT keys, CPoint client)
    return {message, 0, 0, 0, [](CCmdTarget *t, WPARAM w, LPARAM l) -> LRESULT {
                // The halves are read as signed numbers, since a window that has captured the
                // mouse also gets positions left of or above its client area: a low word of 0xFFFB
                // means -5.
                return (Owner<F>(t)->*F)(UINT(w), CPoint(SignedLow(l), SignedHigh(l))), 0;
            }};
}
template <auto F> constexpr CMessageEntry Key(UINT message) { // void (UINT key, UINT repeat, UINT flags)
    return {message, 0, 0, 0, [](CCmdTarget *t, WPARAM w, LPARAM l) -> LRESULT {
                // The low word of LPARAM is the repeat count, and the high word holds the flags,
                // such as the one for a key that was already down.
                return (Owner<F>(t)->*F)(UINT(w), LOWORD(l), HIWORD(l)), 0;
            }};
}
template <auto F> constexpr CMessageEntry Other(UINT message) { // void (CWnd *other)
    // The other window travels as a handle in WPARAM. SetFocusTo sends a null handle when there is
    // no other window.
    return {message, 0, 0, 0,
            [](CCmdTarget *t, WPARAM w, LPARAM) -> LRESULT { return (Owner<F>(t)->*F)(CWnd::FromHandle(HWND(w))), 0; }};
}
template <auto F> constexpr CMessageEntry Scroll(UINT message) { // void (UINT code, int position, CWnd *scrollBar)
    return {message, 0, 0, 0, [](CCmdTarget *t, WPARAM w, LPARAM l) -> LRESULT {
                // Code and position are both packed into WPARAM, while LPARAM holds the handle of
                // the scroll bar.
                return (Owner<F>(t)->*F)(GetScrollCode(w), GetScrollPosition(w), CWnd::FromHandle(HWND(l))), 0;
            }};
}
} // namespace detail

// int (CREATESTRUCT *): -1 refuses
template <auto F> constexpr CMessageEntry Create() {
    return {WM_CREATE, 0, 0, 0, [](CCmdTarget *t, WPARAM, LPARAM l) -> LRESULT {
                // The handler's own number becomes the result, so that its -1 gets back to whoever
                // creates the window.
                return (Owner<F>(t)->*F)(reinterpret_cast<CREATESTRUCT *>(l));
            }};
}
template <auto F> constexpr CMessageEntry Destroy() { return detail::Plain<F>(WM_DESTROY); }
template <auto F> constexpr CMessageEntry Close() { return detail::Plain<F>(WM_CLOSE); }
template <auto F> constexpr CMessageEntry Paint() { return detail::Plain<F>(WM_PAINT); }
template <auto F> constexpr CMessageEntry CancelMode() { return detail::Plain<F>(WM_CANCELMODE); }
template <auto F> constexpr CMessageEntry SysColorChange() { return detail::Plain<F>(WM_SYSCOLORCHANGE); }

// void (UINT how, int cx, int cy)
template <auto F> constexpr CMessageEntry Size() {
    return {WM_SIZE, 0, 0, 0, [](CCmdTarget *t, WPARAM w, LPARAM l) -> LRESULT {
                // Sizes are read unsigned, unlike the positions in Move, so each can go up to
                // 65535.
                return (Owner<F>(t)->*F)(UINT(w), LOWORD(l), HIWORD(l)), 0;
            }};
}
// void (int x, int y)
template <auto F> constexpr CMessageEntry Move() {
    return {WM_MOVE, 0, 0, 0, [](CCmdTarget *t, WPARAM, LPARAM l) -> LRESULT {
                // A position may be negative, for example on a screen to the left of the main one:
                // the word 0xFFF8 is -8.
                return (Owner<F>(t)->*F)(SignedLow(l), SignedHigh(l)), 0;
            }};
}
// void (MINMAXINFO *)
template <auto F> constexpr CMessageEntry GetMinMaxInfo() {
    return {WM_GETMINMAXINFO, 0, 0, 0, [](CCmdTarget *t, WPARAM, LPARAM l) -> LRESULT {
                // The handler answers by changing the structure in place; the message result stays
                // 0.
                return (Owner<F>(t)->*F)(reinterpret_cast<MINMAXINFO *>(l)), 0;
            }};
}
// void (BOOL show, UINT status)
template <auto F> constexpr CMessageEntry ShowWindow() {
    return {WM_SHOWWINDOW, 0, 0, 0,
            [](CCmdTarget *t, WPARAM w, LPARAM l) -> LRESULT { return (Owner<F>(t)->*F)(BOOL(w), UINT(l)), 0; }};
}
// void (BOOL enabled)
template <auto F> constexpr CMessageEntry Enable() {
    return {WM_ENABLE, 0, 0, 0,
            [](CCmdTarget *t, WPARAM w, LPARAM) -> LRESULT { return (Owner<F>(t)->*F)(BOOL(w)), 0; }};
}
// void (UINT state, CWnd *other, BOOL minimised)
template <auto F> constexpr CMessageEntry Activate() {
    return {WM_ACTIVATE, 0, 0, 0, [](CCmdTarget *t, WPARAM w, LPARAM l) -> LRESULT {
                // WPARAM holds the state in its low word and the minimised flag in its high word.
                // The other window is the one that loses activation when this one gains it, and
                // the one that gains it when the state is WA_INACTIVE.
                return (Owner<F>(t)->*F)(LOWORD(w), CWnd::FromHandle(HWND(l)), HIWORD(w)), 0;
            }};
}
template <auto F> constexpr CMessageEntry SetFocus() { return detail::Other<F>(WM_SETFOCUS); }
template <auto F> constexpr CMessageEntry KillFocus() { return detail::Other<F>(WM_KILLFOCUS); }

// BOOL (CDC *): TRUE = erased
template <auto F> constexpr CMessageEntry EraseBkgnd() {
    // WPARAM carries a pointer to a CDC object here, not a device context handle, so whoever sends
    // the message must pass one.
    return {WM_ERASEBKGND, 0, 0, 0,
            [](CCmdTarget *t, WPARAM w, LPARAM) -> LRESULT { return (Owner<F>(t)->*F)(reinterpret_cast<CDC *>(w)); }};
}
// BOOL (CWnd *, UINT hitTest, UINT message): TRUE = set
template <auto F> constexpr CMessageEntry SetCursor() {
    return {WM_SETCURSOR, 0, 0, 0, [](CCmdTarget *t, WPARAM w, LPARAM l) -> LRESULT {
                // LPARAM packs the hit test into its low word and the mouse message that led here
                // into its high word.
                return (Owner<F>(t)->*F)(CWnd::FromHandle(HWND(w)), UINT(LOWORD(l)), UINT(HIWORD(l)));
            }};
}

template <auto F> constexpr CMessageEntry MouseMove() { return detail::Mouse<F>(WM_MOUSEMOVE); }
template <auto F> constexpr CMessageEntry LButtonDown() { return detail::Mouse<F>(WM_LBUTTONDOWN); }
template <auto F> constexpr CMessageEntry LButtonUp() { return detail::Mouse<F>(WM_LBUTTONUP); }
template <auto F> constexpr CMessageEntry LButtonDblClk() { return detail::Mouse<F>(WM_LBUTTONDBLCLK); }
template <auto F> constexpr CMessageEntry RButtonDown() { return detail::Mouse<F>(WM_RBUTTONDOWN); }
template <auto F> constexpr CMessageEntry RButtonUp() { return detail::Mouse<F>(WM_RBUTTONUP); }
// BOOL (UINT keys, short turn, CPoint screen): TRUE = handled
template <auto F> constexpr CMessageEntry MouseWheel() {
    return {WM_MOUSEWHEEL, 0, 0, 0, [](CCmdTarget *t, WPARAM w, LPARAM l) -> LRESULT {
                // The turn must pass through short to keep its sign: one notch towards the user
                // arrives as 0xFF88, which is -120. The point is in screen coordinates, unlike
                // that of the other mouse messages.
                return (Owner<F>(t)->*F)(UINT(LOWORD(w)), short(HIWORD(w)), CPoint(SignedLow(l), SignedHigh(l)));
            }};
}

template <auto F> constexpr CMessageEntry KeyDown() { return detail::Key<F>(WM_KEYDOWN); }
template <auto F> constexpr CMessageEntry KeyUp() { return detail::Key<F>(WM_KEYUP); }
// TranslateMessage makes one message from each byte of the text, so a character of several bytes
// reaches the handler in several calls.
template <auto F> constexpr CMessageEntry Char() { return detail::Key<F>(WM_CHAR); }
template <auto F> constexpr CMessageEntry SysKeyDown() { return detail::Key<F>(WM_SYSKEYDOWN); }
template <auto F> constexpr CMessageEntry SysKeyUp() { return detail::Key<F>(WM_SYSKEYUP); }
// UINT (): DLGC_...
template <auto F> constexpr CMessageEntry GetDlgCode() {
    return {WM_GETDLGCODE, 0, 0, 0, [](CCmdTarget *t, WPARAM, LPARAM) -> LRESULT { return (Owner<F>(t)->*F)(); }};
}

template <auto F> constexpr CMessageEntry HScroll() { return detail::Scroll<F>(WM_HSCROLL); }
template <auto F> constexpr CMessageEntry VScroll() { return detail::Scroll<F>(WM_VSCROLL); }
// void (UINT id)
template <auto F> constexpr CMessageEntry Timer() {
    return {WM_TIMER, 0, 0, 0,
            [](CCmdTarget *t, WPARAM w, LPARAM) -> LRESULT { return (Owner<F>(t)->*F)(UINT(w)), 0; }};
}
// void (CWnd *, CPoint screen)
template <auto F> constexpr CMessageEntry ContextMenu() {
    return {WM_CONTEXTMENU, 0, 0, 0, [](CCmdTarget *t, WPARAM w, LPARAM l) -> LRESULT {
                return (Owner<F>(t)->*F)(CWnd::FromHandle(HWND(w)), CPoint(SignedLow(l), SignedHigh(l))), 0;
            }};
}

// void (int id, DRAWITEMSTRUCT *)
template <auto F> constexpr CMessageEntry DrawItem() {
    return {WM_DRAWITEM, 0, 0, 0, [](CCmdTarget *t, WPARAM w, LPARAM l) -> LRESULT {
                // The void handler cannot report whether it drew the item, so the entry answers
                // TRUE for it. MeasureItem does the same.
                return (Owner<F>(t)->*F)(int(w), reinterpret_cast<DRAWITEMSTRUCT *>(l)), TRUE;
            }};
}
// void (int id, MEASUREITEMSTRUCT *)
template <auto F> constexpr CMessageEntry MeasureItem() {
    return {WM_MEASUREITEM, 0, 0, 0, [](CCmdTarget *t, WPARAM w, LPARAM l) -> LRESULT {
                return (Owner<F>(t)->*F)(int(w), reinterpret_cast<MEASUREITEMSTRUCT *>(l)), TRUE;
            }};
}
// int (int id, COMPAREITEMSTRUCT *)
template <auto F> constexpr CMessageEntry CompareItem() {
    return {WM_COMPAREITEM, 0, 0, 0, [](CCmdTarget *t, WPARAM w, LPARAM l) -> LRESULT {
                // The order found by the handler is passed back as it is, since its sign is the
                // answer.
                return (Owner<F>(t)->*F)(int(w), reinterpret_cast<COMPAREITEMSTRUCT *>(l));
            }};
}
// CBrush * (CDC *, CWnd *control, UINT message): one entry for each WM_CTLCOLOR... that is wanted
template <auto F, UINT message> constexpr CMessageEntry CtlColor() {
    return {message, 0, 0, 0, [](CCmdTarget *t, WPARAM w, LPARAM l) -> LRESULT {
                // The brush goes back as a pointer to the CBrush object, not as a brush handle.
                return reinterpret_cast<LRESULT>(
                    (Owner<F>(t)->*F)(reinterpret_cast<CDC *>(w), CWnd::FromHandle(HWND(l)), message));
            }};
}

// void (NMHDR *, LRESULT *)
template <auto F> constexpr CMessageEntry Notify(int code, UINT first, UINT last) {
    return {WM_NOTIFY, code, first, last, [](CCmdTarget *t, WPARAM w, LPARAM l) -> LRESULT {
                // WPARAM carries the address where the handler leaves its result, in place of a
                // control id. The TRUE returned here only tells that the notification was handled.
                return (Owner<F>(t)->*F)(reinterpret_cast<NMHDR *>(l), reinterpret_cast<LRESULT *>(w)), TRUE;
            }};
}
// A single control is a range whose first and last id are the same.
template <auto F> constexpr CMessageEntry Notify(int code, UINT id) { return Notify<F>(code, id, id); }

// What a control sends its parent reaches the control first.
template <auto F> constexpr CMessageEntry ReflectCommand(int code) { // BOOL (): TRUE keeps it from the parent
    // The offset keeps a reflected command apart from an ordinary WM_COMMAND, which the same
    // control may get from its own children. No id is needed, because the control itself is the
    // target.
    return {WM_REFLECT_BASE + WM_COMMAND, code, 0, 0,
            [](CCmdTarget *t, WPARAM, LPARAM) -> LRESULT { return (Owner<F>(t)->*F)(); }};
}
template <auto F> constexpr CMessageEntry ReflectNotify(int code) { // BOOL (NMHDR *, LRESULT *)
    return {WM_REFLECT_BASE + WM_NOTIFY, code, 0, 0, [](CCmdTarget *t, WPARAM w, LPARAM l) -> LRESULT {
                // Unlike in Notify, the handler's own BOOL is returned, so it can let the
                // notification go on to the parent.
                return (Owner<F>(t)->*F)(reinterpret_cast<NMHDR *>(l), reinterpret_cast<LRESULT *>(w));
            }};
}
template <auto F> constexpr CMessageEntry ReflectMessage(UINT message) { // BOOL (WPARAM, LPARAM, LRESULT *)
    return {WM_REFLECT_BASE + message, 0, 0, 0, [](CCmdTarget *t, WPARAM w, LPARAM l) -> LRESULT {
                // LPARAM is needed for two things, so it points to a pair of the message's real
                // LPARAM and the place for the result. The pair must live until the handler
                // returns.
                const auto &inner = *reinterpret_cast<const std::pair<LPARAM, LRESULT *> *>(l);
                return (Owner<F>(t)->*F)(w, inner.first, inner.second);
            }};
}

} // namespace on
