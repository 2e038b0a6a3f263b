#include "platform/window/frames/view.h"

#include "platform/window/core/message_map.h"
#include "platform/window/drawing/dc.h"
#include "platform/window/drawing/system_colours.h"
#include "platform/window/frames/frame_wnd.h"

const CRuntimeClass CView::kClass{"CView", &CWnd::kClass};
const CMessageMap CView::messageMap{&CWnd::messageMap,
                                    {
                                        on::Create<&CView::OnCreate>(),
                                        on::Destroy<&CView::OnDestroy>(),
                                        on::Paint<&CView::OnPaint>(),
                                        on::SetFocus<&CView::OnSetFocus>(),
                                        on::Message<&CView::OnInitialUpdateMessage>(WM_INITIALUPDATE),
                                    }};

CView::~CView() {
    if (m_pDocument)
        m_pDocument->RemoveView(this);
}

BOOL CView::PreCreateWindow(CREATESTRUCT &create) {
    static const BOOL registered =
        RegisterWindowClass("View", {.backgroundColour = COLOR_WINDOW, .redrawOnResize = true, .doubleClicks = true});
    if (!create.lpszClass)
        create.lpszClass = "View";
    return registered;
}

int CView::OnCreate(CREATESTRUCT *create) {
    if (Default() == -1)
        return -1;
    const auto *context = static_cast<const CCreateContext *>(create->lpCreateParams);
    if (context && context->document && !m_pDocument)
        context->document->AddView(this);
    return 0;
}

void CView::OnDestroy() {
    auto *frame = static_cast<CFrameWnd *>(GetParentFrame());
    if (frame && frame->GetActiveView() == this)
        frame->SetActiveView(nullptr);
    Default();
}

void CView::OnUpdate(CDocumentView *, LPARAM, CObject *) { Invalidate(); }

LRESULT CView::OnInitialUpdateMessage(WPARAM, LPARAM) {
    if (std::exchange(m_hasInitialUpdate, true))
        OnUpdate(nullptr, 0, nullptr);
    else
        OnInitialUpdate();
    return 0;
}

void CView::OnActivateView(BOOL activate, CView *activated, CView *) {
    if (activate && activated == this && GetParentFrame() && GetParentFrame()->GetTopLevelParent() == GetActiveWindow())
        SetFocus();
}

void CView::Activate() {
    auto *frame = static_cast<CFrameWnd *>(GetParentFrame());
    if (frame && frame->GetActiveView() != this)
        frame->SetActiveView(this);
}

void CView::OnSetFocus(CWnd *) {
    Default();
    Activate();
}

// A press in a view, or in a control of it, makes it the active one.
BOOL CView::PreTranslateMessage(MSG *message) {
    if (message->message == WM_LBUTTONDOWN || message->message == WM_RBUTTONDOWN)
        Activate();
    return CWnd::PreTranslateMessage(message);
}

BOOL CView::OnCmdMsg(UINT id, int code, void *extra, CCmdHandlerInfo *info) {
    return CWnd::OnCmdMsg(id, code, extra, info) || (m_pDocument && m_pDocument->OnCmdMsg(id, code, extra, info));
}

void CView::OnPaint() {
    CPaintDC dc(this);
    OnPrepareDC(&dc);
    OnDraw(&dc);
}

CWnd *CreateViewWindow(const CRuntimeClass &type, CWnd *parent, UINT id, const RECT &rect, CCreateContext *context) {
    CObject *object = type.CreateObject();
    auto *window = DynamicDownCast<CWnd>(object);
    if (!window)
        return delete object, nullptr;
    return window->Create(nullptr, nullptr, WS_CHILD | WS_VISIBLE, rect, parent, id, context) ? window : nullptr;
}
