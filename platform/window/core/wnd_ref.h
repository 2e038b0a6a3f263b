#pragma once

#include "platform/window/core/wnd.h"

#include <type_traits>
#include <utility>

// A weak reference to a window. Whatever sends a message, shows a box or runs a loop may destroy any window, and its
// object with it:
//
//     const CWndRef self(this);
//     NotifyParent();
//     if (!self)
//         return;
template <class Wnd = CWnd> class CWndRef {
public:
    CWndRef() = default;
    CWndRef(Wnd *window) : m_handle(window ? window->m_hWnd : HWND()) {}

    // Null once the window is gone. A window without an object of its own gives a temporary one.
    Wnd *Get() const { return IsWindow(m_handle) ? dynamic_cast<Wnd *>(CWnd::FromHandle(m_handle)) : nullptr; }
    Wnd *operator->() const { return Get(); }
    explicit operator bool() const { return IsWindow(m_handle); }

private:
    HWND m_handle;
};

// A member of a window has this value until the scope ends. If the window has died by then, its object may have too:
// the member is left alone.
template <class T> class CWindowValueScope {
public:
    CWindowValueScope(CWnd &window, T &member, std::type_identity_t<T> value)
        : m_window(&window), m_member(member), m_saved(std::exchange(member, std::move(value))) {}
    ~CWindowValueScope() {
        if (m_window)
            m_member = std::move(m_saved);
    }
    CWindowValueScope(const CWindowValueScope &) = delete;
    CWindowValueScope &operator=(const CWindowValueScope &) = delete;

private:
    CWndRef<> m_window;
    T &m_member;
    T m_saved;
};

// The owner of a modal window takes no input until the scope ends. One that was disabled before stays so.
class CDisabledOwner {
public:
    explicit CDisabledOwner(CWnd *owner) : m_owner(owner && owner->IsWindowEnabled() ? owner : nullptr) {
        if (m_owner)
            m_owner->EnableWindow(FALSE);
    }
    ~CDisabledOwner() { Enable(); }
    CDisabledOwner(const CDisabledOwner &) = delete;
    CDisabledOwner &operator=(const CDisabledOwner &) = delete;

    // Early: before the modal window hides, so that the activation goes back to its owner.
    void Enable() {
        if (const CWndRef owner = std::exchange(m_owner, {}))
            owner->EnableWindow(TRUE);
    }

private:
    CWndRef<> m_owner;
};
