#pragma once

#include "core/program/modal_runner.h"
#include "platform/window/dialogs/property_sheet.h"
#include "ui/framework/dialogs/dialog_base.h"
#include "ui/framework/windows/windows_to_destroy.h"

class CMyPropertySheet;

// The base of the program's pages, whose source has the style "child" and the text of the tab as its caption.
class CMyPropertyPage : public TDialogBase<CPropertyPage> {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    using TDialogBase::TDialogBase;

    [[gnu::format(printf, 2, 3)]] void SetPageTitle(const char *format, ...); // of its tab; in a wizard, of the sheet
    CMyPropertySheet *GetSheet() const;                                       // null before it was added to one

    // In a wizard: without a next page, the button reads "Finish".
    BOOL m_hasPreviousPage = TRUE, m_hasNextPage = TRUE;
    virtual BOOL HasPreviousPage() const { return m_hasPreviousPage; }
    virtual BOOL HasNextPage() const { return m_hasNextPage; }

    // A page of another sheet that comes and goes with this one.
    CMyPropertyPage *m_linkedPage = nullptr;

    BOOL OnSetActive() override;
    BOOL OnKillActive() override;
    LRESULT OnWizardBack() override;
    LRESULT OnWizardNext() override;
    BOOL OnWizardFinish() override;

private:
    void OnClose();

    bool m_activatingLinkedPage = false, m_leavingLinkedPage = false;
};

// The base of the program's sheets and wizards (SetWizardMode).
class CMyPropertySheet : public CPropertySheet, public CModalRunner {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    explicit CMyPropertySheet(const CString &title = {}, CWnd *parent = nullptr, int firstPage = 0)
        : CPropertySheet(title, FilterParentWnd(parent), firstPage) {}

    CWndToDestroyLink m_destroyLink{this};
    CDialogAccelHelp m_accelHelp;

    // --- Pages; the sheet deletes those that it owns
    void AddOwnPage(std::unique_ptr<CPropertyPage> page);
    void SetSingleLineTabs();

    // --- Title and icon
    [[gnu::format(printf, 2, 3)]] void SetTitle(const char *format, ...); // also before there is a window
    const CString &GetTitle();
    void SetSmallIcon(UINT iconId);
    BOOL m_noTitleBar = FALSE;

    // --- Place and size
    BOOL m_centreOnParent = TRUE;
    BOOL m_growToParent = FALSE; // to the size of its parent
    CSize m_minimumPageSize;     // 0: what its pages need
    void CentreOnParent(CWnd *parent = nullptr) { CenterWindow(parent); }

    // --- Running
    int DoModal() override;
    BOOL RunModal() override;
    CWnd *GetWindow() override { return this; }
    BOOL m_finishIsOk = TRUE; // a finished wizard answers IDOK

    // --- Wizards
    void PressFinish();
    virtual void SetWizardButtonsFor(const CMyPropertyPage &page);
    // As OnWizardNext and OnWizardBack of a page answer: 0 = in their order.
    virtual LRESULT WizardNextFrom(CMyPropertyPage * /*page*/) { return 0; }
    virtual LRESULT WizardBackFrom(CMyPropertyPage * /*page*/) { return 0; }

    BOOL OnInitDialog() override;
    BOOL PreTranslateMessage(MSG *message) override;

private:
    void ShowPendingMessage() { m_accelHelp.ShowPendingMessage(); }
    LRESULT OnKickIdle(WPARAM wParam, LPARAM lParam);
    bool HasHints() const;
    CSize FindPageGrowth(CSize page) const;
    void GrowPages();
    bool SwitchTabByKey(const MSG &message);

    std::vector<std::unique_ptr<CPropertyPage>> m_ownPages;
    UINT m_smallIconId = 0;
};
