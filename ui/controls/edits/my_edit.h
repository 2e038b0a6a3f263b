#pragma once

#include "platform/window/controls/edit.h"
#include "platform/window/drawing/tools.h"
#include "ui/controls/dragging/edit_drop_handler.h"

class CIconMenu;

// The program's edit box. Its text is dragged out with Shift held, and text can be dropped into it.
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
    BOOL GetWholeText(CString *text = nullptr) const; // FALSE when it is empty

    CEditDropHandler m_dropHandler{*this};
    virtual void OnBeforeInsertText(BOOL /*hadSelection*/) {} // by that handler

    UINT m_textDialogId = 0; // a double click opens the text in this larger dialog (CEditTextDlg)
    BOOL m_deselectOnFocus = FALSE;
    BOOL m_notifyOnSetText = FALSE; // also with several lines
    BOOL m_autoDelete = FALSE;      // with its window

    void PreSubclassWindow() override { m_dropHandler.Register(this); }
    void PostNcDestroy() override;

protected:
    // Fills a menu of its own; FALSE for the usual one. Its commands go to the target.
    virtual BOOL BuildContextMenu(CIconMenu & /*menu*/) { return FALSE; }
    virtual CWnd *GetMenuTarget() { return GetParent(); }

private:
    COLORREF SetColour(COLORREF &own, COLORREF colour);
    BOOL OnCtlColour(WPARAM wParam, LPARAM lParam, LRESULT *brush);
    void OnContextMenu(CWnd *window, CPoint screen);
    int OnCreate(CREATESTRUCT *create);
    void OnLButtonDown(UINT keys, CPoint at);
    void OnMouseMove(UINT keys, CPoint at);
    LRESULT OnPressEnded(WPARAM wParam, LPARAM lParam);
    void OnLButtonDblClk(UINT keys, CPoint at);
    void OnSetFocus(CWnd *from);
    LRESULT OnSetText(WPARAM wParam, LPARAM lParam);

    COLORREF m_background = kAutomaticColour, m_textColour = kAutomaticColour;
    CBrush m_brush;
};
