#pragma once

#include "platform/window/core/wnd.h"

#include <vector>

class CDataExchange;
class CDynamicLayout;

// One question of a box: a few controls that move together, the first of them perhaps a label. The answer lives in the
// item, which outlasts its controls.
class CPromptItem {
public:
    enum EFlags : DWORD {
        kNewColumn = 1 << 1,
        kNewLine = 1 << 3,
        kBeginsGroup = 1 << 4, // a box around it and those that follow, titled with its text
        kEndsGroup = 1 << 5,
        kSeparator = 1 << 6,    // before its new line or column
        kNoAlignment = 1 << 15, // of labels; counts on the first item
        kDisabled = 1 << 19,
        kStretched = 1 << 22,          // to the right edge of the widest item
        kNoAlignmentInGroup = 1 << 23, // counts on the first item of a group
    };

    virtual ~CPromptItem() = default;
    bool Has(DWORD flags) const { return m_flags & flags; }

    virtual BOOL CreateControls(CDynamicLayout &layout) = 0; // with CDynamicLayout::CreateControl
    virtual void DestroyControls();
    virtual void DoDataExchange(CDataExchange *exchange) = 0;
    virtual void Enable(BOOL enable);
    virtual void SetFocus();

    virtual CRect GetRect() const; // around its controls
    virtual void MoveTo(CPoint topLeft);
    virtual void AlignTo(int labelWidth, int restWidth);
    virtual void OnLaidOut(CDynamicLayout &) {}

    virtual BOOL TakesCommand(int /*code*/, UINT /*id*/) const { return FALSE; } // of one of its controls
    virtual void OnCommand(int /*code*/, UINT /*id*/) {}

    // For an item that draws something on the window itself.
    virtual void Paint(CDC *) {}
    virtual void Update() {} // when the user pauses

    DWORD m_flags = 0;
    int m_labelWidth = 0; // up to its second control; 0: it has no label
    CString m_text;
    std::vector<HWND> m_controls;
    bool m_isChanged = false; // it has had a command that the window has not heard of yet
};
