#include "ui/framework/windows/windows_to_destroy.h"

#include "platform/window/core/wnd.h"

#include <algorithm>

static std::vector<CWnd *> g_windows; // in the order in which they came

static bool IsListed(const CWnd *window) { return std::ranges::find(g_windows, window) != g_windows.end(); }

void CWndToDestroyLink::Register() {
    if (!IsListed(m_window))
        g_windows.push_back(m_window);
}

bool CWndToDestroyLink::Unregister() { return std::erase(g_windows, m_window) > 0; }

void DestroyWndsToDestroy() {
    const std::vector<CWnd *> windows = g_windows; // some delete themselves, and others with them
    for (CWnd *window : windows)
        if (IsListed(window) && IsWindow(window->m_hWnd))
            window->DestroyWindow();
}

CWnd *FilterParentWnd(CWnd *parent) { return IsListed(parent) ? nullptr : parent; }
