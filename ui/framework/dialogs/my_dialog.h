#pragma once

#include "core/program/modal_runner.h"
#include "platform/data/resources/ids.h"
#include "ui/framework/dialogs/dialog_base.h"
#include "ui/framework/windows/window_placement.h"
#include "ui/framework/windows/windows_to_destroy.h"

// The base of the program's dialogs. A dialog is a source under resources/ and a class like this:
//
//     class CKennelDlg : public CMyDialog {
//     public:
//         explicit CKennelDlg(CWnd *parent) : CMyDialog(510, parent) {}
//         void DoDataExchange(CDataExchange *exchange) override;
//     };
class CMyDialog : public TDialogBase<CDialog>, public CModalRunner {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    explicit CMyDialog(UINT templateId, CWnd *parent = nullptr);
    CMyDialog(); // modeless, or with a source that the program makes

    CWndToDestroyLink m_destroyLink{this};
    CDialogAccelHelp m_accelHelp; // with the accelerators of the dialog's id, if there are any

    // --- Title and icon
    [[gnu::format(printf, 2, 3)]] void SetTitle(const char *format, ...); // also before there is a window
    const CString &GetTitle();
    void SetSmallIcon(UINT iconId);

    // --- Place and size
    BOOL m_centre = TRUE;   // when it has no place of its own
    CString m_placementKey; // below the program's key; empty: the place is not remembered
    CWindowPlacement::EMode m_placementMode = CWindowPlacement::kPositionOnly;
    BOOL m_savePlacement = FALSE; // when it closes
    BOOL m_resizable = FALSE;     // within the limits
    MINMAXINFO m_limits;
    BOOL m_growToParent = FALSE; // to the size of its parent
    CSize m_availableClient;     // what that gave
    BOOL ExchangeWindowPlacement(BOOL save);
    void EnforceMinimumSize();

    // --- Running
    int DoModal() override;
    BOOL RunModal() override;
    CWnd *GetWindow() override { return this; }
    // Modeless during long work: what waits is handled, until the user cancels or the program is to end.
    void PumpWaitingMessages();
    BOOL IsCancelled() const { return m_cancelled; }

    BOOL OnInitDialog() override;
    void OnCancel() override; // a modeless dialog stays, for its owner to close
    void DoDataExchange(CDataExchange *exchange) override;
    BOOL PreTranslateMessage(MSG *message) override;
    // The controls are told what is being exchanged, and why.
    BOOL UpdateDataWithContext(BOOL saveAndValidate, int context);

protected:
    int m_exchangeContext = 0; // 0 but for the time of that call

private:
    void ShowPendingMessage() { m_accelHelp.ShowPendingMessage(); }
    void GrowToParent();
    void OnDestroy();
    void OnGetMinMaxInfo(MINMAXINFO *limits);

    const bool m_hasTemplate;
    CString m_title;
    bool m_titleApplied = false;
    UINT m_smallIconId = 0;
    bool m_cancelled = false, m_stopPumping = false;
};
