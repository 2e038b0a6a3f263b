#pragma once

#include "platform/window/drawing/system_colours.h"
#include "ui/framework/windows/field_button.h"

// What a popup reports to the button that opened it: posted, once, when the popup has gone.
enum : UINT {
    WM_POPUPSELECT = WM_USER + 14, // with two values of its own
    WM_POPUPCLOSE = WM_USER + 15,
};

// A small window below a field button, in which the user chooses: a calendar, colours, a list. Made with new, it
// deletes itself. Enter chooses; Escape and a click elsewhere cancel. A popup class overrides the two closing
// operations, to notify its owner before it calls theirs. This half serves windows of any class (see CPopupWnd).
class CPopupPart {
public:
    explicit CPopupPart(CWnd *popup, int backgroundColour = COLOR_INFOBK)
        : m_popup(popup), m_backgroundColour(backgroundColour) {}
    virtual ~CPopupPart() { NotifyClose(GetPopupOwner()); } // unless it has reported already

    // Below the owner's button, or above where there is no room; with the focus.
    BOOL CreatePopup(CWnd *owner, const CRect &rect, DWORD exStyle = 0);
    CWnd *GetPopupOwner() const { return CWnd::FromHandle(m_popupOwner); } // null once it has gone
    void AddOwnedWindow(HWND window) { m_ownedWindows.push_back(window); } // may have the focus as well
    void NotifySelect(CWnd *owner, WPARAM wParam, LPARAM lParam) { Notify(owner, WM_POPUPSELECT, wParam, lParam); }
    void NotifyClose(CWnd *owner) { Notify(owner, WM_POPUPCLOSE, 0, 0); }

    virtual void CloseChosen();
    virtual void CloseCancelled();

    BOOL m_closeOnFocusLoss = TRUE;
    BOOL m_chooseOnFocusLoss = FALSE;

protected:
    // For the window's own handlers, after the default ones.
    void HandlePopupKey(UINT key);
    void HandleFocusLoss(const CWnd *receiver);

private:
    void Notify(CWnd *owner, UINT message, WPARAM wParam, LPARAM lParam);

    CWnd *m_popup;
    const int m_backgroundColour; // a COLOR_ index
    HWND m_popupOwner;
    std::vector<HWND> m_ownedWindows;
    bool m_notified = false;
};

class CPopupWnd : public CWnd, public CPopupPart {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    CPopupWnd() : CPopupPart(this) {}
    void PostNcDestroy() override { delete this; }

private:
    void OnKeyDown(UINT key, UINT repeat, UINT flags);
    void OnKillFocus(CWnd *receiver);
};

// A push button inside a popup, which leaves the focus to it.
class CPopupButton : public CFieldButton {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    BOOL DrawItem(DRAWITEMSTRUCT *item) override;

private:
    void OnKillFocus(CWnd *receiver);
    void OnLButtonUp(UINT keys, CPoint at);
};

// The screen rectangle of a popup of that size: it hangs from the first point or, without room below, ends at the
// second.
CRect FitPopupRect(POINT origin, POINT above, SIZE size);
