#pragma once

#include "ui/framework/windows/popup_wnd.h"

// A text to be read and put away.
class CNotePopupWnd : public CPopupWnd {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    static void Show(CWnd *owner, CPoint at, const CString &text); // with its button at that place of the screen

private:
    CNotePopupWnd(CWnd *owner, CPoint at, const CString &text);
    void OnPaint();
    void OnOK() { PostMessage(WM_CLOSE); } // the button is still at work

    CString m_text;
    CRect m_textRect;
    CPopupButton m_okButton;
};
