#pragma once

#include "platform/window/core/wnd.h"

constexpr DWORD ES_PATH = 0x4000; // a file name, which keeps every letter that is pasted

// An edit box of one line or several. Positions count bytes, a line break (CR LF) two.
class CEdit : public CWnd {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    BOOL Create(DWORD style, const RECT &rect, CWnd *parent, UINT id) {
        return CWnd::Create("Edit", "", style, rect, parent, id);
    }

    // selection
    void GetSel(int &start, int &end) const;
    void SetSel(int start, int end, BOOL noScroll = FALSE); // 0, -1 = all; -1, -1 = none
    CString GetSelText() const;
    void ReplaceSel(const char *text, BOOL canUndo = FALSE) { SendMessage(EM_REPLACESEL, canUndo, LPARAM(text)); }
    void ScrollCaret() { SendMessage(EM_SCROLLCARET); }

    BOOL SetReadOnly(BOOL readOnly = TRUE) { return BOOL(SendMessage(EM_SETREADONLY, readOnly)); }
    void SetLimitText(int count) { SendMessage(EM_LIMITTEXT, count); } // 0 = none

    void Cut() { SendMessage(WM_CUT); }
    void Copy() { SendMessage(WM_COPY); }
    void Paste() { SendMessage(WM_PASTE); }
    void Clear() { SendMessage(WM_CLEAR); }
};
