#include "ui/framework/dialogs/dialog_support.h"

#include "core/program/messages.h"
#include "core/terms/terms.h"
#include "platform/data/base/checked_cast.h"
#include "platform/data/system/system.h"
#include "platform/window/core/message_loop.h"
#include "platform/window/drawing/dc.h"
#include "platform/window/drawing/picture_source.h"
#include "platform/window/frames/accelerators.h"
#include "platform/window/frames/win_app.h"
#include "ui/framework/drawing/item_face.h"
#include "ui/framework/drawing/shared_drawing.h"
#include "ui/framework/windows/field_button.h"

#include <cmath>

// The main window passes it on to whatever the user works in.
static void AskForHelp() {
    if (const CWnd *mainWindow = AfxGetMainWnd())
        mainWindow->SendMessage(WM_COMMAND, ID_HELP);
}

BOOL CDialogAccelHelp::LoadAccelerators(UINT id) {
    m_accelerators = FindAcceleratorSource(id);
    return m_accelerators != nullptr;
}

BOOL CDialogAccelHelp::TranslateKeys(HWND window, const MSG *message) const {
    if (const UINT command = FindAccelerator(m_accelerators, *message))
        return SendMessage(window, WM_COMMAND, command), TRUE;

    constexpr LPARAM kRepeated = 1 << 30;
    if (message->message != WM_KEYDOWN || message->wParam != VK_F1 || message->lParam & kRepeated)
        return FALSE;
    for (int key : {VK_SHIFT, VK_CONTROL, VK_MENU})
        if (System().isKeyDown(key))
            return FALSE;
    AskForHelp();
    return TRUE;
}

void CDialogAccelHelp::OnOwnerInit(CWnd *owner) {
    if (!m_pendingMessage.IsEmpty()) {
        m_caption = owner->GetWindowText();
        owner->PostMessage(WM_COMMAND, kPendingMessageCommand);
    }
    if (m_helpOnOpen && !owner->SendMessage(WM_COMMANDHELP)) // the focus is still in the window behind
        AskForHelp();
}

void CDialogAccelHelp::ShowPendingMessage() const {
    if (!m_pendingMessage.IsEmpty())
        InfoBoxText(m_pendingPromptKey, m_caption, "%s", ExpandTerms(m_pendingMessage).GetString());
}

void CDialogIconHelper::ShowIcon() {
    const CWnd *control = m_staticId ? m_owner->GetDlgItem(int(m_staticId)) : nullptr;
    if (!control)
        return;
    if (m_iconId)
        m_icon = LoadIcon(m_iconId);
    control->SendMessage(STM_SETICON, WPARAM(m_icon));
}

void CWndBackground::AddPicture(const CEntry &entry) {
    m_entries.push_back(entry);
    if (IsWindow(m_owner->GetSafeHwnd()))
        m_owner->RedrawWindow();
}

BOOL CWndBackground::Paint(CDC *dc) const {
    const CRect clip = dc->GetClipBox(), client = m_owner->GetClientRect();
    dc->FillRect(clip, GetSharedBrush(COLOR_BTNFACE));
    for (const CEntry &entry : m_entries) {
        const CRect box = AlignRectInRect(int(std::lround(client.Width() * entry.fraction)),
                                          int(std::lround(client.Height() * entry.fraction)), client, entry.margin.cx,
                                          entry.margin.cy, entry.tiling.place);
        entry.picture->DrawTiled(dc, box, clip, {}, entry.picture->GetSize(ScreenPixelsPerInch()), entry.tiling);
    }
    return TRUE;
}

static void OutlineDefaultButton(const CWnd &dialog, BOOL outline) {
    const int id = LOWORD(dialog.SendMessage(DM_GETDEFID));
    if (auto *button = DynamicDownCast<CFieldButton>(id ? dialog.GetDescendantWindow(id) : nullptr)) {
        button->m_outline = outline;
        button->Redraw();
    }
}

LRESULT OnSetDefaultButton(CCmdTarget *target, WPARAM, LPARAM) {
    CWnd &dialog = checked_cast<CWnd &>(*target);
    OutlineDefaultButton(dialog, FALSE);
    const LRESULT result = dialog.Default();
    OutlineDefaultButton(dialog, TRUE);
    return result;
}

BOOL ShowContextHelp(UINT contextId, BOOL disabled) {
    CWinApp *application = AfxGetApp();
    if (contextId && !disabled && application)
        application->WinHelp(contextId);
    return disabled || contextId;
}
