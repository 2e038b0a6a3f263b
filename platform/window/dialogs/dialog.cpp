#include "platform/window/dialogs/dialog.h"

#include "platform/data/base/scopes.h"
#include "platform/data/resources/ids.h"
#include "platform/window/core/message_loop.h"
#include "platform/window/core/message_map.h"
#include "platform/window/core/wnd_ref.h"
#include "platform/window/desktop/screens.h"
#include "platform/window/dialogs/dialog_control.h"
#include "platform/window/dialogs/dialog_keys.h"
#include "platform/window/drawing/dc.h"
#include "platform/window/drawing/marked_text.h"

const CRuntimeClass CDialog::kClass{"CDialog", &CWnd::kClass, CRuntimeClass::kNeverStored, &CreateObjectOf<CDialog>};
const CMessageMap CDialog::messageMap{&CWnd::messageMap,
                                      {
                                          on::Message<&CDialog::HandleInitDialog>(WM_INITDIALOG),
                                          on::Command<&CDialog::OnOK>(IDOK),
                                          on::Command<&CDialog::OnCancel>(IDCANCEL),
                                      }};

// Edges are mapped, not sizes, so that neighbours neither gap nor overlap.
CRect MapDialogUnits(const RECT &rect) {
    constexpr CSize kBaseUnits(6, 13); // of the dialog font
    const auto x = [=](int units) { return MulDiv(units, kBaseUnits.cx, 4); };
    const auto y = [=](int units) { return MulDiv(units, kBaseUnits.cy, 8); };
    return {x(rect.left), y(rect.top), x(rect.right), y(rect.bottom)};
}

HWND CreateDialogControl(const CControlSource &source, const CRect &place, HWND parent) {
    CREATESTRUCT create;
    create.hwndParent = parent;
    create.x = place.left;
    create.y = place.top;
    create.cx = place.Width();
    create.cy = place.Height();
    create.style = source.style | WS_CHILD;
    create.dwExStyle = source.exStyle;
    create.lpszName = source.text;
    create.lpszClass = source.className;
    return CreateNode(create, source.id, nullptr);
}

BOOL CreateDialogWindow(CWnd &window, const CDialogSource &source, DWORD style, DWORD exStyle, CWnd *parent) {
    CRect rect = MapDialogUnits({0, 0, source.size.cx, source.size.cy});
    AdjustWindowRectEx(&rect, style, FALSE, exStyle);
    rect.OffsetRect(-rect.left, -rect.top);
    if (!window.CreateEx(exStyle, kDialogClass, source.caption, style & ~WS_VISIBLE, rect, parent, 0))
        return FALSE;
    const HWND dialog = window.m_hWnd;
    UINT defaultId = 0;
    for (const CControlSource &control : source.controls) {
        const HWND created = CreateDialogControl(control, MapDialogUnits(control.rect), dialog);
        if (!IsWindow(dialog))
            return FALSE;
        if (!defaultId && created && (SendMessage(created, WM_GETDLGCODE) & DLGC_DEFPUSHBUTTON))
            defaultId = control.id;
    }
    if (defaultId)
        window.SendMessage(DM_SETDEFID, defaultId);
    return TRUE;
}

void InitDialogWindow(CWnd &window) {
    const auto node = FindNode(window.m_hWnd);
    const CRect before = node->rect;
    const BOOL wantsFocus = BOOL(window.SendMessage(WM_INITDIALOG));
    if (node->dead)
        return;
    if (!node->parent && node->rect.TopLeft() == before.TopLeft() && node->rect.Size() != before.Size())
        window.CenterWindow();
    if (!node->parent)
        FitDialog(*node);
    if (CNode *first = wantsFocus && !IsPage(*node) ? FindTabStop(*node, nullptr, false) : nullptr)
        FocusControl(*first);
}

BOOL CDialog::Create(UINT templateId, CWnd *parent) {
    const CDialogSource *source = FindDialogSource(templateId);
    m_templateId = templateId;
    return source && CreateIndirect(*source, parent);
}

BOOL CDialog::CreateIndirect(const CDialogSource &source, CWnd *parent) {
    if (!CreateDialogWindow(*this, source, source.style, source.exStyle, parent ? parent : AfxGetMainWnd()))
        return FALSE;
    const HWND window = m_hWnd;
    if (!(source.style & WS_CHILD))
        CenterWindow();
    InitDialogWindow(*this);
    if (IsWindow(window) && (source.style & WS_VISIBLE))
        ShowWindow(SW_SHOW);
    return IsWindow(window);
}

void CDialog::InitModalIndirect(const CDialogSource *source, CWnd *parent) {
    m_source = source;
    m_pParentWnd = parent;
}

BOOL CDialog::CreateForModal(CWnd *owner) {
    const CDialogSource *source = m_source ? m_source : FindDialogSource(m_templateId);
    return source && CreateDialogWindow(*this, *source, source->style, source->exStyle, owner);
}

static std::vector<HWND> modalWindows; // the last is on top

CWnd *GetModalOwner() {
    for (auto window = modalWindows.rbegin(); window != modalWindows.rend(); ++window)
        if (CWnd *dialog = CWnd::FromHandle(*window))
            return dialog;
    return AfxGetMainWnd();
}

int CDialog::DoModal() {
    CWnd *owner = m_pParentWnd ? m_pParentWnd->GetTopOwner() : GetModalOwner();
    m_nModalResult = -1;
    m_bContinueModal = true;
    const CAtScopeEnd end([this] {
        if (m_hWnd)
            DestroyWindow();
        m_bContinueModal = false;
    });
    const CDisabledOwner disabled(owner); // enabled before the dialog goes, or another program would come to the front
    if (CreateForModal(owner))
        RunModal(owner);
    return m_nModalResult;
}

void CDialog::RunModal(CWnd *owner) {
    m_nModalResult = IDCANCEL;
    const HWND window = m_hWnd;
    modalWindows.push_back(window);
    const CAtScopeEnd end([window] { std::erase(modalWindows, window); });
    CenterWindow(owner);
    InitDialogWindow(*this);
    if (!IsWindow(window) || !m_bContinueModal) // ended before anything was seen
        return;
    ShowWindow(SW_SHOW);
    RunModalLoop();
}

void CDialog::EndDialog(int result) {
    if (m_bContinueModal || m_bInModalLoop)
        EndModalLoop(result);
    else
        ShowWindow(SW_HIDE);
}

LRESULT CDialog::HandleInitDialog(WPARAM, LPARAM) { return OnInitDialog(); }

// The user's word may be longer than the program's. Two labels one above the other still touch at most.
static void GiveSecondLine(CNode &label) {
    CRect text({}, label.rect.Size());
    CClientDC dc(CWnd::FromHandle(label.handle));
    dc.SelectObject(CWnd::FromHandle(label.handle)->GetFont());
    const int line = dc.GetTextExtent(label.text).cy, missing = 2 * line - label.rect.Height();
    if (missing <= 0 || dc.DrawText(label.text, &text, DT_CALCRECT | DT_WORDBREAK | DT_EDITCONTROL) <= line)
        return;
    CRect rect = label.rect;
    rect.top -= missing / 2;
    rect.bottom = rect.top + 2 * line;
    SetNodeRect(label, rect, 0);
}

static void ExpandTextOf(CNode &node) {
    if (node.text.Find('~') < 0)
        return;
    const bool isLabel = node.className == "Static", isPlain = !node.parent || (isLabel && node.style & SS_NOPREFIX);
    CString text = node.text;
    if (isPlain)
        g_stringHost.expandTerms(text);
    else
        text = ExpandMarkedText(text);
    SendMessage(node.handle, WM_SETTEXT, 0, LPARAM(text.GetString()));
    if (isLabel && !(node.style & SS_CENTERIMAGE))
        GiveSecondLine(node);
}

void ExpandDialogTexts(CWnd &window) {
    const auto node = FindNode(window.m_hWnd);
    ExpandTextOf(*node);
    const auto children = node->children;
    for (const auto &child : children)
        ExpandTextOf(*child);
}

BOOL CDialog::OnInitDialog() {
    ExpandDialogTexts(*this);
    UpdateData(FALSE);
    return TRUE;
}

void CDialog::OnOK() {
    if (UpdateData(TRUE))
        EndDialog(IDOK);
}

void CDialog::OnCancel() { EndDialog(IDCANCEL); }

// The id of a control means something else to the owner, unless it is one of the layer's commands, such as Help.
BOOL CDialog::OnCmdMsg(UINT id, int code, void *extra, CCmdHandlerInfo *info) {
    constexpr UINT kFirstCommand = 0x8000, kFirstOfLayer = 0xE100, kFirstOfSystem = 0xF000;
    const CWndRef self(this);
    if (CWnd::OnCmdMsg(id, code, extra, info))
        return TRUE;
    if (!self || (code != CN_COMMAND && code != CN_UPDATE_COMMAND_UI) || id < kFirstCommand || id >= kFirstOfSystem ||
        (id < kFirstOfLayer && GetDescendantWindow(int(id))))
        return FALSE;
    CWnd *const owner = GetParent();
    return (owner && owner->OnCmdMsg(id, code, extra, info)) ||
           (AfxGetThread() && AfxGetThread()->OnCmdMsg(id, code, extra, info));
}

BOOL CDialog::PreTranslateMessage(MSG *message) {
    const auto node = FindNode(m_hWnd);
    if (node && FindDialog(*node) != node.get())
        return FALSE; // the dialog around it moves through the controls of both
    return PreTranslateInput(message);
}
