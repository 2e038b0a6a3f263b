#pragma once

#include "platform/data/base/geometry.h"
#include "platform/data/base/string.h"

// What a screen reader says of a row, a tab, a title: of one item in a window that draws it itself.
struct CSpokenItem {
    CString text{};
    CRect rect{}; // in the client area; empty when it is out of sight
    bool selected = false, disabled = false;
    bool checked = false;
    bool canOpen = false, open = false; // to show more items
};

// A window of the program that has such items derives from it, besides CWnd. The layer's own controls need not.
class CSpokenItems {
public:
    virtual ~CSpokenItems() = default;
    virtual int GetSpokenCount() const = 0;
    virtual int GetSpokenCurrent() const = 0; // is in use while the window has the focus; -1 = none
    virtual CSpokenItem GetSpokenItem(int index) const = 0;
};
