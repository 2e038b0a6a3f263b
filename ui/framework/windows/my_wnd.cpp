#include "ui/framework/windows/my_wnd.h"

#include "platform/window/core/message_map.h"
#include "ui/framework/dialogs/dialog_support.h"

const CRuntimeClass CMyWnd::kClass{"CMyWnd", &CWnd::kClass};
const CMessageMap CMyWnd::messageMap{&CWnd::messageMap,
                                     {
                                         on::EraseBkgnd<&CMyWnd::OnEraseBkgnd>(),
                                         on::Message<&CMyWnd::OnCommandHelp>(WM_COMMANDHELP),
                                     }};

void CMyWnd::PostNcDestroy() {
    if (m_autoDelete)
        delete this;
}

BOOL CMyWnd::OnEraseBkgnd(CDC *) { return m_noErase || Default(); }

LRESULT CMyWnd::OnCommandHelp(WPARAM, LPARAM) { return ShowContextHelp(m_helpContextId, m_helpDisabled) || Default(); }
