#include "ui/controls/creation/own_controls.h"

const CMessageMap CMyTabCtrl::messageMap{&CTabCtrl::messageMap,
                                         {
                                             on::LButtonDblClk<&CMyTabCtrl::OnLButtonDblClk>(),
                                         }};

void CMyTabCtrl::OnLButtonDblClk(UINT keys, CPoint) {
    Default();
    if (const CWnd *parent = GetParent())
        parent->SendMessage(WM_TABDOUBLECLICK, keys, LPARAM(m_hWnd));
}
