#pragma once

#include "platform/window/core/wnd.h"

// The child windows that a dialog has made while it runs.
class CCreatedControls {
public:
    CCreatedControls() = default;
    ~CCreatedControls();
    CCreatedControls(const CCreatedControls &) = delete;
    CCreatedControls &operator=(const CCreatedControls &) = delete;

    void Add(HWND window) { m_windows.push_back(window); }
    int GetCount() const { return int(m_windows.size()); }
    int IndexOf(HWND window) const; // -1 when it is none of them
    void EnableAll(BOOL enable);
    void DestroyAll();
    void Forget() { m_windows.clear(); }

    BOOL m_owned = FALSE; // destroyed with this object

private:
    std::vector<HWND> m_windows; // some may be gone
};
