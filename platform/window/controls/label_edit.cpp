/*
 * Lets the user change a label in place, and hands the new text, or none after Escape, to a
 * callback once the edit box is gone.
 */
#include "platform/window/controls/label_edit.h"

#include <memory>

HWND CLabelEdit::Open(CWnd &parent, const CRect &rect, const CString &text, Done done) {
    auto edit = std::make_unique<CLabelEdit>();
    if (!edit->CWnd::Create("Edit", text, WS_CHILD | WS_VISIBLE | WS_BORDER | ES_AUTOHSCROLL, rect, &parent, 0))
        return {};
    edit->m_done = std::move(done);
    edit->SetFont(parent.GetFont());
    edit->SetFocus();
    edit->SetSel(0, -1);
    // From here on the window owns the object: PostNcDestroy deletes it.
    return edit.release()->m_hWnd;
}

LRESULT CLabelEdit::WindowProc(UINT message, WPARAM wParam, LPARAM lParam) {
    if (message == WM_GETDLGCODE)
        return DLGC_WANTALLKEYS;
    if (message == WM_CHAR && (wParam == VK_RETURN || wParam == VK_ESCAPE)) {
        End(wParam == VK_RETURN);
        return 0;
    }
    if (message == WM_KILLFOCUS) // not while the focus is on its way: the answer may be a message box
        PostMessage(WM_CHAR, VK_RETURN);
    return CEdit::WindowProc(message, wParam, lParam);
}

void CLabelEdit::End(bool keepsText) {
    // DestroyWindow deletes this object, so the callback and the text move to locals first, and no
    // member may be used after it.
    const Done done = std::move(m_done);
    const std::optional<CString> text = keepsText ? std::optional(GetWindowText()) : std::nullopt;
    if (GetFocus() == this)
        GetParent()->SetFocus();
    DestroyWindow();
    done(text);
}
