// How a dialog treats what its program leaves to it.

#include "platform/data/resources/ids.h"
#include "platform/window/core/behaviours.h"
#include "platform/window/dialogs/dialog_keys.h"

namespace {

class CDialogBehaviour : public CBehaviour {
public:
    using CBehaviour::CBehaviour;

    LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam) override {
        switch (message) {
        case DM_GETDEFID:
            return m_defaultId ? MAKELONG(int(m_defaultId), DC_HASDEFID) : 0;
        case DM_SETDEFID:
            m_defaultId = UINT(wParam);
            ShowDefaultButton(GetFocusWindow(), GetFocusWindow());
            return TRUE;
        case WM_NEXTDLGCTL:
            return GoToControl(wParam, lParam), 0;
        case WM_CLOSE:
            return CancelDialog(m_node), 0;
        case WM_ERASEBKGND:
            return EraseControl(m_node, WM_CTLCOLORDLG, *reinterpret_cast<CDC *>(wParam)), TRUE;
        }
        return CBehaviour::OnMessage(message, wParam, lParam);
    }

private:
    void GoToControl(WPARAM wParam, LPARAM isWindow) {
        const auto focused = FindNode(isWindow ? HWND(wParam) : GetFocusWindow());
        CNode *next = isWindow ? focused.get() : FindTabStop(m_node, focused.get(), wParam);
        if (next)
            FocusControl(*next);
    }

    UINT m_defaultId = 0;
};

} // namespace

std::unique_ptr<CBehaviour> MakeDialog(CNode &node) { return std::make_unique<CDialogBehaviour>(node); }
