#include "ui/controls/creation/created_controls.h"

#include <algorithm>
#include <utility>

CCreatedControls::~CCreatedControls() {
    if (m_owned)
        DestroyAll();
}

int CCreatedControls::IndexOf(HWND window) const {
    const auto found = std::ranges::find(m_windows, window);
    return found == m_windows.end() ? -1 : int(found - m_windows.begin());
}

void CCreatedControls::EnableAll(BOOL enable) {
    for (HWND window : m_windows)
        if (IsWindow(window))
            CWnd::FromHandle(window)->EnableWindow(enable);
}

void CCreatedControls::DestroyAll() {
    for (HWND window : std::exchange(m_windows, {}))
        if (IsWindow(window))
            CWnd::FromHandle(window)->DestroyWindow();
}
