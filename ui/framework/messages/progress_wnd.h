#pragma once

#include "platform/window/controls/progress.h"
#include "platform/window/controls/static.h"
#include "platform/window/desktop/desktop.h"
#include "ui/framework/dialogs/dialog_support.h"
#include "ui/framework/windows/field_button.h"
#include "ui/framework/windows/my_wnd.h"

#include <optional>

// Shown while long work runs, which calls SetPos now and then and stops when the user has cancelled:
//
//     CProgressWnd progress;
//     progress.Show(this, 103, "", "Checking the index...", CProgressWnd::kBar | CProgressWnd::kButton);
//     for (int i = 0; i < count && !progress.IsCancelled(); ++i)
//         Check(i), progress.SetPos(MulDiv(i, 100, count));
//
// Register its m_destroyLink before Show where the work may open a dialog or a message.
class CProgressWnd : public CMyWnd {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    ~CProgressWnd() override { DestroyWindow(); }

    enum EFlags : UINT {
        kCaption = 0x001, // also by a caption that is not empty
        kButton = 0x002,  // "Cancel"
        kBar = 0x004,
        kIcon = 0x008, // also by the id of an icon
        kSmooth = 0x010,
        kStatusLine = 0x040,
        kOk = 0x080, // the button reads "OK": a message that waits for the user
        kTopmost = 0x100,
    };

    // The owner, else the main window, takes no input until DestroyWindow. Changes nothing when it is shown already.
    BOOL Show(CWnd *parent, UINT iconId, const CString &caption, const CString &message, UINT flags);
    // The same without touching the owner; always begins anew.
    BOOL Create(CWnd *parent, UINT iconId, const CString &caption, const CString &message, UINT flags);
    BOOL DestroyWindow() override;
    BOOL PreTranslateMessage(MSG *message) override;

    // Both handle what waits in the queue.
    int SetPos(int position); // the position within the range
    void SetRangeAndPos(int position, int maximum);
    void PumpMessages();
    void WaitUntilClosed(); // by its button; sleeps between messages
    BOOL IsCancelled() const { return m_cancelled; }
    void Cancel();
    void RemoveButton(); // the rest can't be stopped

    [[gnu::format(printf, 2, 3)]] void SetMessage(const char *format, ...);
    [[gnu::format(printf, 2, 3)]] void SetStatusText(const char *format, ...);
    void SetStatusText(UINT formatId, ...);

    CWndBackground m_background{this};
    int m_messageWidth = -1; // its own width

private:
    struct CLayout {
        CRect icon, message, bar, button, status;
        CSize client;
    };

    BOOL CreateControls();
    CSize GetButtonSize() const;
    CLayout MakeLayout() const;
    void Layout();
    void Redraw(const CRect &rect);
    void SetStatus(const CString &text);
    bool IsCancelledBy(const MSG &message) const;
    bool IsInBackground() const;
    void TakeFocus();
    bool Has(UINT flag) const { return m_flags & flag; }

    void OnPaint();
    BOOL OnEraseBkgnd(CDC *dc) { return m_background.Paint(dc); }

    UINT m_flags = 0;
    CString m_message, m_status;
    CRect m_messageRect, m_statusRect;
    int m_position = 0, m_maximum = 100;
    BOOL m_cancelled = FALSE;

    HWND m_owner;
    bool m_active = false; // the owner was disabled
    bool m_ownerWasEnabled = false;
    std::optional<CWaitCursor> m_waitCursor;

    CDialogIconHelper m_icon{this};
    CStatic m_iconStatic;
    CProgressCtrl m_bar;
    CFieldButton m_button;
};
