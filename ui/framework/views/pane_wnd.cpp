/*
 * Keeps a stack of child windows in one area, with the active one shown and enabled and the others
 * hidden and disabled. Create makes the surrounding controls, then lets CreatePanes fill the stack
 * through AddPane. ActivatePane switches between panes and tells the frame which view is now
 * active; FindView finds that view through nested splitters and pane windows. Focus and commands
 * that reach this window go to the active pane first.
 */
#include "ui/framework/views/pane_wnd.h"

#include "platform/window/core/message_map.h"
#include "platform/window/drawing/system_colours.h"
#include "platform/window/frames/frame_wnd.h"
#include "ui/framework/views/blank_view.h"

const CRuntimeClass CPaneWnd::kClass{"CPaneWnd", &CWnd::kClass, CRuntimeClass::kNeverStored, &CreateObjectOf<CPaneWnd>};
const CMessageMap CPaneWnd::messageMap{&CWnd::messageMap,
                                       {
                                           on::Destroy<&CPaneWnd::OnDestroy>(),
                                           on::Size<&CPaneWnd::OnSize>(),
                                           on::SetFocus<&CPaneWnd::OnSetFocus>(),
                                       }};

const CRuntimeClass CBlankPaneWnd::kClass{"CBlankPaneWnd", &CPaneWnd::kClass, CRuntimeClass::kNeverStored,
                                          &CreateObjectOf<CBlankPaneWnd>};

void CBlankPaneWnd::CreatePanes(CCreateContext *context) { AddPane(-1, nullptr, CBlankView::kClass, context); }

// --- Life

BOOL CPaneWnd::Create(const char *, const char *text, DWORD style, const RECT &rect, CWnd *parent, UINT id,
                      void *createContext) {
    static const BOOL registered = RegisterWindowClass("Panes", {.backgroundColour = COLOR_BTNFACE});
    // The border is left to the panes, see AddPane. Clipping the children keeps the background
    // from being painted over them.
    style = (style & ~WS_BORDER) | WS_CLIPCHILDREN;
    if (!registered || !CWnd::Create("Panes", text, style, rect, parent, id, createContext))
        return FALSE;
    if (!CreateControls()) {
        // With m_autoDelete set this also deletes the object, so no member may be touched
        // afterwards.
        DestroyWindow();
        return FALSE;
    }
    LayoutPanes();
    CreatePanes(static_cast<CCreateContext *>(createContext));
    return TRUE;
}

void CPaneWnd::OnDestroy() {
    // From here on GetActivePaneWindow returns null, so focus and commands no longer look for a
    // pane. Clearing the records then deletes the splitter windows they own.
    m_activePane = -1;
    m_panes.clear();
    Default();
}

void CPaneWnd::PostNcDestroy() {
    if (m_autoDelete)
        delete this;
}

// --- Panes

static CView *FindView(CWnd *window) {
    if (auto *splitter = DynamicDownCast<CSplitterWnd>(window)) {
        CWnd *active = splitter->GetActivePane();
        return FindView(active ? active : splitter->GetPane(0, 0));
    }
    if (auto *panes = DynamicDownCast<CPaneWnd>(window)) {
        if (panes->GetActivePane() < 0)
            panes->ActivatePane(0);
        return FindView(panes->GetActivePaneWindow());
    }
    return DynamicDownCast<CView>(window);
}

CPaneRecord *CPaneWnd::AddPane(int userValue, const char *title, const CRuntimeClass &type, CCreateContext *context) {
    constexpr UINT kFirstPaneId = 13576;
    CObject *object = type.CreateObject();
    auto *window = DynamicDownCast<CWnd>(object);
    if (!window) {
        delete object;
        return nullptr;
    }
    // Taken over before Create, so that a splitter window is also freed when that fails.
    std::unique_ptr<CWnd> owned(window->IsKindOf(CSplitterWnd::kClass) ? window : nullptr);
    const DWORD style = WS_CHILD | WS_VISIBLE | (GetParentSplitter() ? 0 : WS_BORDER);
    auto *frame = static_cast<CFrameWnd *>(GetParentFrame());
    // Read before the new window exists, because views created inside it may make themselves
    // active.
    CView *const activeView = frame ? frame->GetActiveView() : nullptr;
    if (!window->Create(nullptr, nullptr, style, GetPaneArea(), this, kFirstPaneId + GetPaneCount(), context))
        return nullptr;

    // A deque does not move its records when one is added at the end, so pointers returned by
    // earlier calls stay valid.
    m_panes.push_back({window, title, userValue, {}, std::move(owned)});
    // Called before the first pane becomes active: the handler then still sees GetActivePane() as
    // -1.
    OnPaneAdded(m_panes.back());
    if (GetPaneCount() > 1) {
        window->EnableWindow(FALSE);
        window->ShowWindow(SW_HIDE);
        if (frame)
            frame->SetActiveView(activeView); // panes inside the new one may have taken it
        return &m_panes.back();
    }
    m_activePane = 0;
    // The first pane sets the active view only when this window sits directly in the frame or in a
    // splitter. Nested deeper, it leaves the choice to the outer window.
    if (frame && (GetParent() == frame || GetParentSplitter()))
        frame->SetActiveView(FindView(window));
    return &m_panes.back();
}

BOOL CPaneWnd::ActivatePane(int index) {
    CWnd *next = GetPaneWindow(index);
    const int before = m_activePane;
    // Choosing the active pane again needs no permission. It skips the switch but still sets the
    // focus and the active view, and calls OnPaneActivated with both indexes equal.
    if (!next || (index != before && !CanActivatePane(before, index)))
        return FALSE;
    if (index != before) {
        // Set before any window changes, so that whatever asks for the active pane during the
        // switch gets the new one.
        m_activePane = index;
        if (CWnd *old = GetPaneWindow(before)) {
            old->ShowWindow(SW_HIDE); // first: it still knows which control has the focus
            old->EnableWindow(FALSE);
        }
        // Has to precede SetFocus, as a disabled window cannot take the focus.
        next->EnableWindow();
        next->ShowWindow(SW_SHOW);
    }
    next->SetFocus();
    if (auto *frame = static_cast<CFrameWnd *>(GetParentFrame()))
        frame->SetActiveView(FindView(next));
    OnPaneActivated(before, index);
    return TRUE;
}

CWnd *CPaneWnd::GetPaneWindow(int index) const {
    return index >= 0 && index < GetPaneCount() ? m_panes[index].window : nullptr;
}

int CPaneWnd::FindPane(const CWnd *window) const {
    return int(std::ranges::find(m_panes, window, &CPaneRecord::window) - m_panes.begin());
}

void CPaneWnd::LayoutPanes() {
    const CRect area = GetPaneArea();
    // Hidden panes are moved too, so they already fit when they are shown.
    for (const CPaneRecord &pane : m_panes)
        pane.window->MoveWindow(area);
}

// --- Messages

void CPaneWnd::OnSize(UINT, int cx, int cy) {
    Default();
    // A minimised window reports a size of 0 by 0; the panes then keep their last size.
    if (cx > 0 && cy > 0)
        LayoutPanes();
}

void CPaneWnd::OnSetFocus(CWnd *) {
    if (CWnd *pane = GetActivePaneWindow())
        pane->SetFocus();
}

BOOL CPaneWnd::OnCmdMsg(UINT id, int code, void *extra, CCmdHandlerInfo *info) {
    CWnd *pane = GetActivePaneWindow();
    return (pane && pane->OnCmdMsg(id, code, extra, info)) || CWnd::OnCmdMsg(id, code, extra, info);
}

BOOL CPaneWnd::PreTranslateMessage(MSG *message) {
    m_hints.RelayEvent(*message);
    return CWnd::PreTranslateMessage(message);
}
