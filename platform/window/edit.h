/*
 * Gives an edit control typed calls. Those on text, lines and undo that are written out here each
 * send one window message and convert its result. The class adds no fields, so text, selection and
 * undo state are the control's.
 */
#pragma once

#include "platform/window/wnd.h"

// An edit box of one line or several. Positions count bytes, a line break (CR LF) two.
class CEdit : public CWnd {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    BOOL Create(DWORD style, const RECT &rect, CWnd *parent, UINT id) {
        // Qualified, as this Create hides that of the base.
        return CWnd::Create("Edit", "", style, rect, parent, id);
    }

    // selection
    void GetSel(int &start, int &end) const;
    void SetSel(int start, int end, BOOL noScroll = FALSE); // 0, -1 = all; -1, -1 = none
    CString GetSelText() const;
    // The pointer travels as a number, so text has to stay valid until the message returns.
    void ReplaceSel(const char *text, BOOL canUndo = FALSE) { SendMessage(EM_REPLACESEL, canUndo, LPARAM(text)); }
    void ScrollCaret() { SendMessage(EM_SCROLLCARET); }

    // state
    BOOL SetReadOnly(BOOL readOnly = TRUE) { return BOOL(SendMessage(EM_SETREADONLY, readOnly)); }
    void SetLimitText(int count) { SendMessage(EM_LIMITTEXT, count); } // 0 = none
    int GetLimitText() const { return int(SendMessage(EM_GETLIMITTEXT)); }
    BOOL GetModify() const { return BOOL(SendMessage(EM_GETMODIFY)); }
    void SetModify(BOOL modified = TRUE) { SendMessage(EM_SETMODIFY, modified); }
    // Where char is signed, the cast to BYTE prevents sign extension: 0xE9 arrives as 233 and not
    // as a huge number.
    void SetPasswordChar(char character) { SendMessage(EM_SETPASSWORDCHAR, BYTE(character)); } // 0 = plain text
    // Left goes into the low 16 bits, right into the high ones: 3 and 5 travel as 0x00050003.
    void SetMargins(int left, int right) { SendMessage(EM_SETMARGINS, 0, MAKELONG(left, right)); }

    // lines, from 0; -1 = that of the caret
    int GetLineCount() const { return int(SendMessage(EM_GETLINECOUNT)); }
    CString GetLine(int line) const;
    int LineFromChar(int position = -1) const { return int(SendMessage(EM_LINEFROMCHAR, position)); }
    int LineIndex(int line = -1) const { return int(SendMessage(EM_LINEINDEX, line)); }
    int LineLength(int position = -1) const { return int(SendMessage(EM_LINELENGTH, position)); } // of its line
    void LineScroll(int lines) { SendMessage(EM_LINESCROLL, 0, lines); }

    BOOL CanUndo() const { return BOOL(SendMessage(EM_CANUNDO)); }
    BOOL Undo() { return BOOL(SendMessage(EM_UNDO)); }
    void Cut() { SendMessage(WM_CUT); }
    void Copy() { SendMessage(WM_COPY); }
    void Paste() { SendMessage(WM_PASTE); }
    void Clear() { SendMessage(WM_CLEAR); }
};
