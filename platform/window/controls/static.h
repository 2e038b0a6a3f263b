#pragma once

#include "platform/window/core/wnd.h"

// A text, an icon or an etched line.
class CStatic : public CWnd {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    BOOL Create(const char *text, DWORD style, const RECT &rect, CWnd *parent, UINT id = 0xFFFF) {
        return CWnd::Create("Static", text, style, rect, parent, id);
    }

    HICON SetIcon(HICON icon) { return HICON(SendMessage(STM_SETICON, WPARAM(icon))); } // the old one
};
