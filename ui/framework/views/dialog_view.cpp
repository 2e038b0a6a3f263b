/*
 * Builds a view's window from a dialog source, fills its controls on the first update and keeps
 * track of which control had the focus. Create hands its parameters to PreCreateWindow through
 * m_createParams, which holds them only while the window is being made. The focus is noted when
 * the view or its frame is deactivated or the view is hidden, and OnSetFocus gives it back.
 */
#include "ui/framework/views/dialog_view.h"

#include "platform/window/core/message_map.h"
#include "platform/window/dialogs/dialog.h"

const CRuntimeClass CDialogView::kClass{"CDialogView", &CView::kClass};
const CMessageMap CDialogView::messageMap{&CView::messageMap,
                                          {
                                              on::Message<&CDialogView::OnInitDialog>(WM_INITDIALOG),
                                              on::ShowWindow<&CDialogView::OnShowWindow>(),
                                              on::SetFocus<&CDialogView::OnSetFocus>(),
                                          }};

BOOL CDialogView::Create(const char *, const char *, DWORD style, const RECT &rect, CWnd *parent, UINT id,
                         void *createParams) {
    const CDialogSource *source = FindDialogSource(m_templateId);
    if (!source) {
        // Called by hand, since without a window no WM_NCDESTROY will come to bring it about.
        PostNcDestroy();
        return FALSE;
    }
    if (style == 0)
        style = WS_CHILD | WS_VISIBLE | WS_BORDER;
    m_createParams = createParams;
    // WS_CAPTION is WS_BORDER and WS_DLGFRAME together, so the caller decides border and caption,
    // and the source the rest. The default style above thus yields a border without a title.
    // WS_VISIBLE is not passed on: the window is shown below, once it has been moved.
    if (!CreateDialogWindow(*this, *source, (source->style & ~WS_CAPTION) | (style & WS_CAPTION) | WS_CHILD,
                            source->exStyle, parent))
        return FALSE;
    m_createParams = nullptr;
    SetDlgCtrlID(int(id));
    InitDialogWindow(*this);
    MoveWindow(rect);
    if (style & WS_VISIBLE)
        ShowWindow(SW_SHOWNA);
    return TRUE;
}

BOOL CDialogView::PreCreateWindow(CREATESTRUCT &create) {
    create.lpCreateParams = m_createParams;
    return CView::PreCreateWindow(create);
}

LRESULT CDialogView::OnInitDialog(WPARAM, LPARAM) {
    ExpandDialogTexts(*this);
    return FALSE; // the focus stays where it is
}

BOOL CDialogView::PreTranslateMessage(MSG *message) {
    m_hints.RelayEvent(*message);
    if (CView::PreTranslateMessage(message))
        return TRUE;
    for (CWnd *around = GetParent(); around && !around->IsKindOf(CDialog::kClass); around = around->GetParent())
        if (around->PreTranslateMessage(message))
            return TRUE;
    // Without a child window there is no control for dialog keys to act on.
    return GetTopWindow() && PreTranslateInput(message);
}

void CDialogView::OnUpdate(CDocumentView *sender, LPARAM hint, CObject *object) {
    if (std::exchange(m_needsDataLoad, FALSE))
        UpdateData(FALSE);
    CView::OnUpdate(sender, hint, object);
}

// --- The control that had the focus gets it back

bool CDialogView::RememberFocus() {
    const CWnd *focus = GetFocus();
    if (!focus || focus == this || !IsChild(focus))
        return false;
    // Kept as a handle, because the control may be gone by the time the focus returns.
    m_lastFocus = focus->m_hWnd;
    return true;
}

void CDialogView::OnActivateView(BOOL activate, CView *activated, CView *deactivated) {
    if (!RememberFocus())
        CView::OnActivateView(activate, activated, deactivated);
}

void CDialogView::OnActivateFrame(UINT state, CFrameWnd *) {
    if (state == WA_INACTIVE)
        RememberFocus();
}

void CDialogView::OnShowWindow(BOOL show, UINT) {
    if (!show)
        RememberFocus(); // it is about to go
    Default();
}

void CDialogView::OnSetFocus(CWnd *from) {
    CView::OnSetFocus(from);
    CWnd *last = FromHandle(m_lastFocus);
    // Only a window still inside this view qualifies, and only if the base class left the focus
    // here.
    if (last && IsChild(last) && GetFocus() == this)
        last->SetFocus();
}
