#include "ui/controls/edits/my_edit.h"

#include "platform/window/core/message_map.h"
#include "platform/window/drawing/dc.h"
#include "platform/window/drawing/system_colours.h"
#include "ui/controls/edits/edit_text_dlg.h"
#include "ui/controls/menus/menu_commands.h"
#include "ui/framework/windows/window_functions.h"

const CRuntimeClass CMyEdit::kClass{"CMyEdit", &CEdit::kClass, CRuntimeClass::kNeverStored, &CreateObjectOf<CMyEdit>};
const CMessageMap CMyEdit::messageMap{&CEdit::messageMap,
                                      {
                                          on::ReflectMessage<&CMyEdit::OnCtlColour>(WM_CTLCOLOREDIT),
                                          on::ReflectMessage<&CMyEdit::OnCtlColour>(WM_CTLCOLORSTATIC),
                                          on::ContextMenu<&CMyEdit::OnContextMenu>(),
                                          on::Create<&CMyEdit::OnCreate>(),
                                          on::LButtonDown<&CMyEdit::OnLButtonDown>(),
                                          on::MouseMove<&CMyEdit::OnMouseMove>(),
                                          on::Message<&CMyEdit::OnPressEnded>(WM_LBUTTONUP),
                                          on::Message<&CMyEdit::OnPressEnded>(WM_CANCELMODE),
                                          on::LButtonDblClk<&CMyEdit::OnLButtonDblClk>(),
                                          on::SetFocus<&CMyEdit::OnSetFocus>(),
                                          on::Message<&CMyEdit::OnSetText>(WM_SETTEXT),
                                      }};

int CMyEdit::OnCreate(CREATESTRUCT *) { return Default() != -1 && m_dropHandler.Register(this) ? 0 : -1; }

void CMyEdit::PostNcDestroy() {
    if (m_autoDelete)
        delete this;
}

// --- Look

COLORREF CMyEdit::SetColour(COLORREF &own, COLORREF colour) {
    if (m_background == kAutomaticColour) {
        m_background = GetSysColor(COLOR_WINDOW);
        m_textColour = GetSysColor(COLOR_WINDOWTEXT);
    }
    const COLORREF before = std::exchange(own, colour);
    if (m_hWnd)
        Invalidate();
    return before;
}

BOOL CMyEdit::OnCtlColour(WPARAM wParam, LPARAM, LRESULT *brush) {
    if (m_background == kAutomaticColour || !IsWindowEnabled()) // or it would not look disabled
        return FALSE;
    CDC *dc = reinterpret_cast<CDC *>(wParam);
    dc->SetTextColor(m_textColour);
    dc->SetBkColor(m_background);
    m_brush = CBrush(m_background);
    *brush = LRESULT(&m_brush);
    return TRUE;
}

void CMyEdit::SetHeightForLines(int lines) {
    const int standard = GetTextHeightOfFont(GetDefaultGuiFont());
    const int line = GetFont() ? GetTextHeightOfFont(*GetFont()) : standard;
    const int height = lines * line + std::min(line, standard) / 2 + 2 * GetSystemMetrics(SM_CYEDGE);
    const CRect rect = GetWindowRectInParent(this);
    MoveWindow(rect.left, rect.top - (height - rect.Height()) / 2, rect.Width(), height);
}

// --- Text

CMyEdit::CParts CMyEdit::GetSelectionParts() const {
    const CString text = GetWindowText();
    int start = 0, end = 0;
    GetSel(start, end);
    return {text.Left(start), text.Mid(start, end - start), text.Mid(end)};
}

BOOL CMyEdit::GetWholeText(CString *text) const {
    if (text)
        *text = GetWindowText();
    return GetWindowTextLength() > 0;
}

// With one line, the edit tells it by itself.
LRESULT CMyEdit::OnSetText(WPARAM, LPARAM) {
    const LRESULT result = Default();
    if (m_notifyOnSetText && (GetStyle() & ES_MULTILINE) && GetParent())
        GetParent()->SendMessage(WM_COMMAND, MAKELONG(GetDlgCtrlID(), EN_CHANGE), LPARAM(m_hWnd));
    return result;
}

void CMyEdit::OnSetFocus(CWnd *) {
    Default();
    if (m_deselectOnFocus)
        SetSel(-1, -1);
}

void CMyEdit::OnLButtonDblClk(UINT, CPoint) {
    if (!m_textDialogId) {
        Default();
        return;
    }
    CEditTextDlg dialog(m_textDialogId, FindOwningDialog(this));
    dialog.m_font = GetFont();
    dialog.m_readOnly = bool(GetStyle() & ES_READONLY);
    dialog.SetText(GetWindowText());
    if (dialog.DoModal() == IDOK)
        SetWindowText(dialog.GetText());
}

void CMyEdit::OnContextMenu(CWnd *, CPoint screen) {
    CIconPopupMenu menu;
    if (!BuildContextMenu(menu)) {
        Default();
        return;
    }
    CWnd *target = GetMenuTarget();
    UpdateMenuCommandStates(menu, target);
    if (screen == POINT{-1, -1}) { // asked for by a key
        screen = {0, GetClientRect().bottom};
        ClientToScreen(&screen);
    }
    menu.m_relativePosition = FALSE;
    menu.SetTrackPosition(this, screen.x, screen.y);
    if (const int command = menu.Track(TPM_RIGHTBUTTON))
        target->SendMessage(WM_COMMAND, command);
}

// --- Dragging

void CMyEdit::OnLButtonDown(UINT keys, CPoint at) {
    if (!(keys & MK_SHIFT)) {
        Default();
        return;
    }
    SetFocus();
    SetCapture(); // the pointer may have left a box of one line before the drag begins
    m_dropHandler.SetDragCandidate(at);
}

void CMyEdit::OnMouseMove(UINT, CPoint at) {
    if (!m_dropHandler.CheckDragStart(this, at))
        Default();
}

LRESULT CMyEdit::OnPressEnded(WPARAM, LPARAM) {
    m_dropHandler.ClearDragCandidate();
    const LRESULT result = Default();
    if (GetCapture() == this)
        ReleaseCapture();
    return result;
}
