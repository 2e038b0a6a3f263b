#pragma once

#include "platform/window/core/wnd.h"

class CRegistryKey;

// Where a window was, to open it there again. In its key of the settings store:
//
//   Rect       "left top right bottom", not maximised      full
//   Iconized   0 or 1                                      full
//   Maximized  0 or 1                                      full
//   TopLeft    "left top"                                  position only
class CWindowPlacement {
public:
    enum EMode : int {
        kFull,
        kPositionOnly,
        kAlsoFull,
        kPositionAndSize, // and every other number: stored as a position, applied with the size that it holds
    };

    void FromWindow(const CWnd *window, EMode mode);
    void Save(CRegistryKey &key, EMode mode) const;
    void Load(const CRegistryKey &key, EMode mode); // never fails: it has a default
    // A place outside the screen is moved into it; without a stored position, the window is centred. Returns how it is
    // to be shown, or -1 when only its position is known.
    int ToWindow(CWnd *window, EMode mode) const;

    static constexpr CRect kDefaultRect{10, 10, 500, 400};
    static constexpr CPoint kCentred{-1, -1};

    CRect m_rect;
    BOOL m_iconized = FALSE, m_maximized = FALSE;
};
