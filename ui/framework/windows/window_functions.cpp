#include "ui/framework/windows/window_functions.h"

#include "core/program/messages.h"
#include "platform/window/desktop/desktop.h"
#include "platform/window/dialogs/dialog.h"
#include "ui/framework/dialogs/control_metrics.h"

#include <cerrno>
#include <cstring>

CSize GetWindowSize(const CWnd *window) { return window->GetWindowRect().Size(); }
CSize GetWindowClientSize(const CWnd *window) { return window->GetClientRect().Size(); }

CRect GetWindowRectInParent(const CWnd *window) {
    CRect rect = window->GetWindowRect();
    if (const CWnd *parent = window->GetParent())
        parent->ScreenToClient(&rect);
    return rect;
}

CSize GetScrollBarSizes(const CWnd *window) {
    const int border = window->GetStyle() & WS_BORDER ? 1 : 0;
    return {window->GetScrollBarCtrl(SB_VERT) ? 0 : GetSystemMetrics(SM_CXVSCROLL) - border,
            window->GetScrollBarCtrl(SB_HORZ) ? 0 : GetSystemMetrics(SM_CYHSCROLL) - border};
}

CSize GetTrueClientSize(const CWnd *window) {
    CSize size = GetWindowClientSize(window);
    const CSize bars = GetScrollBarSizes(window);
    if (window->GetStyle() & WS_VSCROLL)
        size.cx += bars.cx;
    if (window->GetStyle() & WS_HSCROLL)
        size.cy += bars.cy;
    return size;
}

CRect DeflateByDialogFrame(const RECT &rect) {
    return {rect.left + GetGroupBoxLeftMargin(), rect.top + GetGroupBoxTopMargin(),
            rect.right - GetGroupBoxRightMargin(), rect.bottom - GetGroupBoxBottomMargin()};
}

CRect FitRectInside(CRect rect, const RECT &bounds) {
    rect.OffsetRect(-std::max(0, rect.right - bounds.right), -std::max(0, rect.bottom - bounds.bottom));
    rect.OffsetRect(std::max(0, bounds.left - rect.left), std::max(0, bounds.top - rect.top));
    return rect;
}

CString GetWindowClassName(const CWnd *window) { return GetClassName(window->GetSafeHwnd()); }

CString GetWindowTextTrimmed(const CWnd *window) {
    CString text = window->GetWindowText();
    text.Trim();
    return text;
}

CWnd *FindOwningDialog(CWnd *window) {
    while (CWnd *parent = window->GetParent()) {
        if (window->IsFrameWnd() || (!(window->GetStyle() & WS_CHILD) && window->IsKindOf(CDialog::kClass)))
            return window;
        window = parent;
    }
    return window;
}

void EnableDlgItemOf(const CWnd *dialog, int id, BOOL enable) {
    if (CWnd *control = dialog->GetDlgItem(id))
        control->EnableWindow(enable);
}

std::vector<CWnd *> ListRadioGroup(CWnd *first) {
    std::vector<CWnd *> buttons;
    for (CWnd *control = first; control; control = control->GetNextWindow()) {
        if (control != first && control->GetStyle() & WS_GROUP)
            break;
        if (control->SendMessage(WM_GETDLGCODE) & DLGC_RADIOBUTTON)
            buttons.push_back(control);
    }
    return buttons;
}

// That of dialogs is a constant; only other fonts are measured.
CSize GetDialogBaseUnits(const CWnd *window) {
    const CFont *font = window->GetFont();
    if (!font || font->GetLogFont() == GetDefaultGuiFont().GetLogFont())
        return MapDialogUnits({0, 0, 4, 8}).Size();
    static constexpr char kLetters[] = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ";
    const int width = font->GetMetrics().GetPixelWidth(kLetters);
    return {std::max(1, MulDiv(width, 1, sizeof kLetters - 1)), std::max(1, GetTextHeightOfFont(*font))};
}

CPoint DialogUnitsToPixels(int x, int y, const CWnd *window) {
    const CSize units = GetDialogBaseUnits(window);
    return {MulDiv(x, units.cx, 4), MulDiv(y, units.cy, 8)};
}

int GetTextHeightOfFont(const CFont &font) { return font.GetMetrics().GetTextMetric().tmHeight; }

UINT GetModifierKeyFlags() {
    UINT flags = 0;
    if (System().isKeyDown(VK_SHIFT))
        flags |= MK_SHIFT;
    if (System().isKeyDown(VK_CONTROL))
        flags |= MK_CONTROL;
    return flags;
}

void CopyTextToClipboard(const CString &text) {
    if (!SetClipboardText(text))
        WarningBox(nullptr, 0, "Unable to copy to clipboard");
}

CString FormatLastError() {
    CString text = std::strerror(errno);
    text.Trim();
    return "'" + text + "'";
}
