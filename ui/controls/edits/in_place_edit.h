#pragma once

#include "ui/controls/edits/my_edit.h"

// An edit box over a cell of its parent, in which one text is edited. Made with new; it deletes itself. Enter, Tab, the
// arrows and a click elsewhere end it; Escape brings the old text back first.
class CInPlaceEditBase : public CMyEdit {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    // The key that began it: one that was typed replaces the text, or deletes its last letter.
    static constexpr UINT kArrowsMoveCaret = 1;
    CInPlaceEditBase(CWnd *parent, const CRect &cell, DWORD style, UINT id, const CString &text, UINT firstKey);

    BOOL PreTranslateMessage(MSG *message) override;
    void PostNcDestroy() override { delete this; }

protected:
    // The focus has gone. Takes the text, unless m_endKey is VK_ESCAPE, and closes the window with a posted WM_CLOSE.
    virtual void EndEdit() = 0;

    UINT m_endKey = 0; // 0 for a click
    BOOL m_arrowsEnd;  // without Ctrl too

private:
    void End(UINT key);
    void Grow();
    void OnKeyDown(UINT key, UINT repeat, UINT flags);
    void OnChar(UINT character, UINT repeat, UINT flags);
    void OnKillFocus(CWnd *receiver);
    UINT OnGetDlgCode() { return DLGC_WANTALLKEYS; }

    const CString m_startingText;
    bool m_ended = false;
};
