#pragma once

#include "platform/window/controls/scroll_bar.h"
#include "platform/window/controls/spin_button.h"
#include "platform/window/controls/static.h"
#include "platform/window/controls/tab.h"
#include "platform/window/core/message_map.h"

// Simple controls that can be made with new and forgotten.
template <class Base> class TOwnControl : public Base {
public:
    BOOL m_autoDelete = FALSE; // with its window

    void PostNcDestroy() override {
        if (m_autoDelete)
            delete this;
    }
};
using CMyStatic = TOwnControl<CStatic>;
using CMyScrollBar = TOwnControl<CScrollBar>;
using CMySliderCtrl = TOwnControl<CSpinButtonCtrl>;

// Reports a double click to its parent.
class CMyTabCtrl : public TOwnControl<CTabCtrl> {
public:
    static constexpr UINT WM_TABDOUBLECLICK = WM_USER + 12; // wParam: MK_... , lParam: the control
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

private:
    void OnLButtonDblClk(UINT keys, CPoint at);
};
