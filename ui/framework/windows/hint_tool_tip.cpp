#include "ui/framework/windows/hint_tool_tip.h"

#include "core/program/preferences.h"
#include "platform/window/drawing/dc.h"
#include "ui/framework/windows/note_popup.h"
#include "ui/framework/windows/window_functions.h"

const CRuntimeClass CHintToolTipCtrl::kClass{"CHintToolTipCtrl", &CToolTipCtrl::kClass};

BOOL CHintToolTipCtrl::EnsureCreated() {
    if (m_hWnd)
        return TRUE;
    m_hints.clear(); // of windows that went with the last one
    if (!Create(m_owner, TTS_NOPREFIX))
        return FALSE;
    SetFont(&GetDefaultGuiFont());
    SetMaxTipWidth(GetWorkArea().Width() / 3);
    SetDelayTime(TTDT_AUTOPOP, 30000);
    return TRUE;
}

void CHintToolTipCtrl::SetHint(CWnd *control, const CString &text) {
    if (!control || text.IsEmpty() || !EnsureCreated())
        return;
    CString &hint = m_hints[control->m_hWnd];
    hint = ExpandTerms(text);
    AddTool(control, FormatHintText(hint));
}

void CHintToolTipCtrl::AddHint(CWnd *control, const CString &text) {
    const CString before = GetHint(control);
    if (!text.IsEmpty())
        SetHint(control, before.IsEmpty() ? text : before + "\r\n\r\n" + text);
}

void CHintToolTipCtrl::SetRadioGroupHint(const CWnd *dialog, int firstId) {
    const CString hint = GetHint(dialog, firstId);
    for (CWnd *button : ListRadioGroup(dialog->GetDlgItem(firstId)))
        SetHint(button, hint);
}

void CHintToolTipCtrl::RemoveHint(CWnd *control) {
    if (control && m_hints.erase(control->m_hWnd))
        DelTool(control);
}

CString CHintToolTipCtrl::GetHint(const CWnd *control) const {
    const auto hint = control && IsWindow(control->m_hWnd) ? m_hints.find(control->m_hWnd) : m_hints.end();
    return hint != m_hints.end() ? hint->second : CString();
}

void CHintToolTipCtrl::RelayEvent(const MSG &message) {
    if (!m_hWnd || message.message < WM_MOUSEMOVE || message.message > WM_MBUTTONDBLCLK)
        return;
    Activate(g_bToolTipsEnabled);
    MSG relayed = message;
    relayed.hwnd = WindowFromPoint(message.pt);
    CToolTipCtrl::RelayEvent(relayed);
}

void CHintToolTipCtrl::ShowHelpPopup(const HELPINFO &help) {
    const CString hint = GetHint(CWnd::FromHandle(help.hItemHandle));
    if (hint.IsEmpty())
        return Beep();
    Pop();
    CNotePopupWnd::Show(m_owner, help.MousePos, hint);
}

CString FormatHintText(const CString &hint) {
    static constexpr char kTurnOff[] = "to turn off hints like this, select Preferences from the Configure menu, click "
                                       "onto the User Interface tab and "
                                       "clear the 'Enable popup help' option.";
    const int lineEnd = hint.FindOneOf("\r\n");
    if (lineEnd < 0)
        return hint + "\r\n\r\nTIP: " + kTurnOff;
    return hint.Left(lineEnd) +
           "\r\n\r\nTIPS:\r\n"
           "(1) for further information, press Shift+F1 and then click over the field for which you want help;\r\n"
           "(2) " +
           kTurnOff;
}
