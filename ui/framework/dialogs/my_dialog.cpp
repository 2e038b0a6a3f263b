/*
 * Runs a dialog from its setup to its destruction: title, icon, accelerators, hints and place on
 * the screen. Values set before there is a window are kept in members; OnInitDialog and the first
 * data exchange carry them over to it. The place is read from the registry during OnInitDialog
 * and, if wanted, written back in OnDestroy, while the window still exists. A modeless dialog
 * reports a cancel through a flag that its owner reads between calls of PumpWaitingMessages.
 */
#include "ui/framework/dialogs/my_dialog.h"

#include "core/program/registry_key.h"
#include "core/texts/texts.h"
#include "platform/window/core/message_loop.h"
#include "platform/window/core/message_map.h"
#include "platform/window/core/wnd_ref.h"
#include "platform/window/drawing/picture_source.h"
#include "ui/framework/windows/window_functions.h"

#include <cstdarg>

const CRuntimeClass CMyDialog::kClass{"CMyDialog", &CDialog::kClass};
const CMessageMap CMyDialog::messageMap{
    &TDialogBase<CDialog>::messageMap,
    {
        on::Destroy<&CMyDialog::OnDestroy>(),
        on::GetMinMaxInfo<&CMyDialog::OnGetMinMaxInfo>(),
        on::Command<&CMyDialog::ShowPendingMessage>(CDialogAccelHelp::kPendingMessageCommand),
    }};

static MINMAXINFO LimitsOfScreen() {
    const CRect area = GetWorkArea();
    const CPoint size(area.Width(), area.Height());
    return {.ptMaxSize = size, .ptMaxPosition = area.TopLeft(), .ptMinTrackSize = {}, .ptMaxTrackSize = size};
}

CMyDialog::CMyDialog(UINT templateId, CWnd *parent)
    : TDialogBase(templateId, FilterParentWnd(parent)), m_limits(LimitsOfScreen()), m_hasTemplate(true) {
    m_accelHelp.LoadAccelerators(templateId);
}

CMyDialog::CMyDialog() : m_limits(LimitsOfScreen()), m_hasTemplate(false) {}

// --- Title and icon

void CMyDialog::SetTitle(const char *format, ...) {
    va_list arguments;
    va_start(arguments, format);
    m_title = FormatTextV(format, arguments);
    va_end(arguments);
    if (m_hWnd)
        SetWindowText(m_title);
}

// While the window is there its caption counts, so a text set past SetTitle is found too;
// afterwards the last known one is returned.
const CString &CMyDialog::GetTitle() {
    if (m_hWnd)
        m_title = GetWindowText();
    return m_title;
}

// The id is remembered only if its icon loads, so a bad id leaves the earlier one in force for
// OnInitDialog.
void CMyDialog::SetSmallIcon(UINT iconId) {
    if (const HICON icon = LoadIcon(iconId)) {
        SetIcon(icon, FALSE);
        m_smallIconId = iconId;
    }
}

// --- Life

int CMyDialog::DoModal() {
    DestroyWndsToDestroy();
    return TDialogBase::DoModal();
}

BOOL CMyDialog::RunModal() { return DoModal() == IDOK; }

BOOL CMyDialog::OnInitDialog() {
    const BOOL result = TDialogBase::OnInitDialog();
    m_accelHelp.OnOwnerInit(this);
    if (!(GetStyle() & WS_CHILD) && m_hints.HasHints())
        ModifyStyleEx(0, WS_EX_CONTEXTHELP);
    SetSmallIcon(m_smallIconId ? m_smallIconId : kDefaultIcon);
    if (m_growToParent)
        GrowToParent();
    // Growing comes first, so that centring works with the final size. A place that was loaded
    // wins over centring.
    if (!ExchangeWindowPlacement(FALSE) && m_centre)
        CenterWindow();
    return result;
}

// The title goes to the window in the first exchange only; later ones leave alone a caption that
// has changed since.
void CMyDialog::DoDataExchange(CDataExchange *exchange) {
    TDialogBase::DoDataExchange(exchange);
    if (!m_titleApplied && !m_title.IsEmpty())
        SetWindowText(m_title);
    m_titleApplied = true;
}

BOOL CMyDialog::UpdateDataWithContext(BOOL saveAndValidate, int context) {
    const CWindowValueScope scope(*this, m_exchangeContext, context);
    return UpdateData(saveAndValidate);
}

BOOL CMyDialog::PreTranslateMessage(MSG *message) {
    // The hints see the message first, since a key taken by the accelerators goes no further.
    m_hints.RelayEvent(*message);
    return m_accelHelp.TranslateKeys(m_hWnd, message) || CDialog::PreTranslateMessage(message);
}

// Without a template id the window stays open, and IsCancelled is how its owner learns of this.
void CMyDialog::OnCancel() {
    m_cancelled = true;
    if (m_hasTemplate)
        EndDialog(IDCANCEL);
}

// The end of the program stays in the queue, for the main loop to see.
void CMyDialog::PumpWaitingMessages() {
    // A handled message may destroy the window, so the handle is tested before each one. When
    // PumpMessage reports the end, both flags are set: the work sees a cancel, and later calls
    // pump nothing.
    while (m_hWnd && !m_stopPumping && PeekMessage())
        if (!PumpMessage())
            m_cancelled = m_stopPumping = true;
}

// --- Place and size

BOOL CMyDialog::ExchangeWindowPlacement(BOOL save) {
    // FALSE means that nothing was saved or applied: there is no key, it did not open, or what was
    // loaded is still the default rectangle. OnInitDialog then centres the dialog instead.
    CRegistryKey key;
    if (m_placementKey.IsEmpty() || !OpenRegistryKey(key, m_placementKey))
        return FALSE;
    CWindowPlacement placement;
    if (save) {
        placement.FromWindow(this, m_placementMode);
        placement.Save(key, m_placementMode);
    } else {
        placement.Load(key, m_placementMode);
        if (placement.m_rect == CWindowPlacement::kDefaultRect)
            return FALSE;
        placement.ToWindow(this, m_placementMode);
    }
    return TRUE;
}

void CMyDialog::OnDestroy() {
    if (m_savePlacement)
        ExchangeWindowPlacement(TRUE);
    m_titleApplied = false; // it may run again
    Default();
}

void CMyDialog::OnGetMinMaxInfo(MINMAXINFO *limits) {
    if (m_resizable)
        *limits = m_limits;
    else
        Default();
}

void CMyDialog::GrowToParent() {
    const CWnd *parent = GetParent();
    if (!parent)
        return;
    const CRect rect = GetWindowRect();
    const CSize client = GetWindowClientSize(this), room = GetWindowSize(parent);
    MoveWindow(rect.left, rect.top, std::max(rect.Width(), room.cx), std::max(rect.Height(), room.cy), FALSE);
    // What the frame takes is the window less its client area. With a window 300 wide, a client
    // area of 284 and a parent of 800, the frame takes 16 and 784 remain.
    m_availableClient = CSize(room.cx - (rect.Width() - client.cx), room.cy - (rect.Height() - client.cy));
}

void CMyDialog::EnforceMinimumSize() {
    const CRect rect = GetWindowRect();
    const CSize size(std::max(rect.Width(), m_limits.ptMinTrackSize.x),
                     std::max(rect.Height(), m_limits.ptMinTrackSize.y));
    if (size == rect.Size())
        return;
    // The window grows around its middle: 200 wide at left 300 with a minimum of 400, its middle
    // is 400 and its new left edge 200. The result is then fitted into the work area.
    const CPoint middle = rect.CenterPoint();
    MoveWindow(FitRectInside({{middle.x - size.cx / 2, middle.y - size.cy / 2}, size}, GetWorkArea()));
}
