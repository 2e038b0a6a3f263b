#pragma once

#include "platform/window/core/wnd.h"
#include "ui/framework/windows/windows_to_destroy.h"

// The base of the program's own windows that are neither dialogs nor views.
class CMyWnd : public CWnd {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    CMyWnd() { DestroyWndsToDestroy(); }

    CWndToDestroyLink m_destroyLink{this};
    BOOL m_noErase = FALSE; // painting covers all of it
    UINT m_helpContextId = 0;
    BOOL m_helpDisabled = FALSE;
    BOOL m_autoDelete = FALSE; // with its window

    void PostNcDestroy() override;

private:
    BOOL OnEraseBkgnd(CDC *dc);
    LRESULT OnCommandHelp(WPARAM wParam, LPARAM lParam);
};
