#pragma once

#include "platform/window/controls/edit.h"
#include "platform/window/drawing/tools.h"

class CIconMenu;

// The program's edit box.
class CMyEdit : public CEdit {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    // In place of the desktop's colours. Each returns the one before.
    COLORREF SetBackgroundColour(COLORREF colour) { return SetColour(m_background, colour); }
    COLORREF SetTextColour(COLORREF colour) { return SetColour(m_textColour, colour); }
    void SetHeightForLines(int lines); // around its middle

    struct CParts {
        CString before, selected, after;
    };
    CParts GetSelectionParts() const;

    UINT m_textDialogId = 0; // a double click opens the text in this larger dialog (CEditTextDlg)
    BOOL m_deselectOnFocus = FALSE;
    BOOL m_notifyOnSetText = FALSE; // also with several lines
    BOOL m_autoDelete = FALSE;      // with its window

    void PostNcDestroy() override;

protected:
    // Fills a menu of its own; FALSE for the usual one. Its commands go to the target.
    virtual BOOL BuildContextMenu(CIconMenu & /*menu*/) { return FALSE; }
    virtual CWnd *GetMenuTarget() { return GetParent(); }

private:
    COLORREF SetColour(COLORREF &own, COLORREF colour);
    BOOL OnCtlColour(WPARAM wParam, LPARAM lParam, LRESULT *brush);
    void OnContextMenu(CWnd *window, CPoint screen);
    void OnLButtonDblClk(UINT keys, CPoint at);
    void OnSetFocus(CWnd *from);
    LRESULT OnSetText(WPARAM wParam, LPARAM lParam);

    COLORREF m_background = kAutomaticColour, m_textColour = kAutomaticColour;
    CBrush m_brush;
};
