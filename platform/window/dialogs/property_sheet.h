#pragma once

#include "platform/window/controls/tab.h"
#include "platform/window/dialogs/dialog.h"

class CPropertySheet;

enum : UINT { ID_WIZBACK = 12323, ID_WIZNEXT, ID_WIZFINISH, ID_SHEETTAB = 12320 };
enum : DWORD { PSWIZB_BACK = 1, PSWIZB_NEXT = 2, PSWIZB_FINISH = 4 };
enum : DWORD {
    PSH_WIZARD = 0x20,
    PSH_NOAPPLYNOW = 0x80, // no sheet has an "Apply" button: pages are applied when it closes
    PSP_USETITLE = 0x8,    // the page's own title, not that of its source
};

// One page of a sheet. Its window is made when it is first shown.
class CPropertyPage : public CDialog {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    explicit CPropertyPage(UINT templateId, UINT titleId = 0);
    ~CPropertyPage() override;           // leaves its sheet, which it may outlive or not
    void SetTitle(const CString &title); // of its tab; in a wizard, of the sheet
    CString GetTitle() const;

    virtual BOOL OnSetActive();  // exchanges towards the controls, unless it has just been made
    virtual BOOL OnKillActive(); // saves and validates; FALSE keeps the page
    virtual BOOL OnApply();
    virtual BOOL OnQueryCancel() { return TRUE; }
    virtual LRESULT OnWizardBack() { return 0; } // 0 = the page before, -1 = stay, else the template id of a page
    virtual LRESULT OnWizardNext() { return 0; }
    virtual BOOL OnWizardFinish() { return TRUE; }
    void OnOK() override {}
    void OnCancel() override {}

protected:
    friend class CPropertySheet;
    DWORD m_pageFlags = 0;
    CString m_title;
    CPropertySheet *m_sheet = nullptr;
    bool m_isNew = true;
};

// Pages behind tabs, or one after the other in a wizard. The caller owns the pages.
class CPropertySheet : public CDialog {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    explicit CPropertySheet(const CString &title = {}, CWnd *parent = nullptr, int firstPage = 0);
    ~CPropertySheet() override;

    void SetWizardMode() { m_sheetFlags |= PSH_WIZARD; }
    bool IsWizard() const { return m_sheetFlags & PSH_WIZARD; }

    virtual void AddPage(CPropertyPage *page);
    int GetPageCount() const { return int(m_pages.size()); }
    CPropertyPage *GetPage(int index) const;
    int GetPageIndex(const CPropertyPage *page) const; // -1 = none of its own
    int GetActiveIndex() const { return m_activeIndex; }
    CPropertyPage *GetActivePage() const { return GetPage(m_activeIndex); }
    BOOL SetActivePage(int index); // FALSE when the page before refuses to go
    BOOL SetActivePage(CPropertyPage *page) { return SetActivePage(GetPageIndex(page)); }
    CTabCtrl *GetTabControl() { return &m_tab; }

    void SetTitle(const CString &title);
    void SetWizardButtons(DWORD buttons) { PostMessage(PSM_SETWIZBUTTONS, 0, buttons); }
    void SetFinishText(const char *text) { SetDlgItemText(ID_WIZFINISH, text); } // until it is set again

    BOOL OnInitDialog() override;
    void OnOK() override;
    void OnCancel() override;
    BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT *result) override;

protected:
    BOOL CreateForModal(CWnd *owner) override;

    DWORD m_sheetFlags = PSH_NOAPPLYNOW;
    CString m_title;

private:
    friend class CPropertyPage;
    CRect CreateTab();
    void CreateButtons(const CRect &above);
    CRect GetPageArea() const;
    BOOL ShowPage(int index);
    BOOL CreatePage(CPropertyPage &page);
    void RemovePage(CPropertyPage &page);
    LRESULT OnShowActivePage(WPARAM wParam, LPARAM lParam);
    LRESULT OnCommandHelp(WPARAM wParam, LPARAM lParam);
    void GoFrom(LRESULT answer, int step);
    void OnWizardBack();
    void OnWizardNext();
    void OnWizardFinish();
    LRESULT OnSetWizardButtons(WPARAM wParam, LPARAM buttons);

    std::vector<CPropertyPage *> m_pages;
    int m_activeIndex;
    CTabCtrl m_tab;
};
