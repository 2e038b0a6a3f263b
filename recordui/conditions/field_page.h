#pragma once

#include "platform/window/dialogs/data_exchange.h"
#include "ui/framework/dialogs/my_dialog.h"

#include <initializer_list>

class CRegister;

// The controls with which one type of field edits a condition or a rule. Its source is a whole dialog; the page is
// shown as that, or inside another one (CHostedPage). It keeps what it edits, also while it is not shown.
class CFieldPage {
public:
    explicit CFieldPage(CRegister &reg) : m_register(reg) {}
    virtual ~CFieldPage() = default;
    CFieldPage(const CFieldPage &) = delete;
    CFieldPage &operator=(const CFieldPage &) = delete;

    // The value to find and the new value, which only rules have.
    struct CSides {
        bool find = false, replace = false;
    };

    virtual UINT GetTemplateId() const = 0;
    virtual void PreInitDialog(CMyDialog & /*dialog*/) {} // before any of its controls exists
    virtual void DoDataExchange(CDataExchange *exchange, CSides validate) = 0;
    virtual void InitDialog(CMyDialog & /*dialog*/) {} // after the first exchange
    virtual void EnableControls(CMyDialog & /*dialog*/, CSides /*enable*/) {}
    // Sees every message of the dialog first; TRUE keeps it from there.
    virtual BOOL OnDialogMessage(CMyDialog & /*dialog*/, UINT /*message*/, WPARAM, LPARAM, LRESULT * /*result*/) {
        return FALSE;
    }
    virtual void OnDestroy(CMyDialog & /*dialog*/) {}

    CRegister &GetRegister() const { return m_register; }

protected:
    CRegister &m_register;
};

// What a dialog with pages exchanges. Only with the first is anything validated.
enum EPageContext : int { kWholeDialog, kPageOnly, kInnerPageOnly };

// A dialog that shows a page, and lets it see its messages.
template <class Base> class TFieldPageDlg : public Base {
public:
    using Base::Base;

    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override {
        if (LRESULT result = 0; GetPage() && GetPage()->OnDialogMessage(*this, message, wParam, lParam, &result))
            return result;
        if (message == WM_DESTROY)
            LeavePage();
        return Base::WindowProc(message, wParam, lParam);
    }

protected:
    virtual CFieldPage *GetPage() const = 0; // null while none is shown
    virtual void LeavePage() { GetPage()->OnDestroy(*this); }

    bool IsWholeExchange() const { return this->m_exchangeContext == kWholeDialog; }
    bool IsValidating(const CDataExchange *exchange) const { return exchange->m_bSaveAndValidate && IsWholeExchange(); }
};

// Puts names in place of each "%s" of a control's text. An "&" in a name shows as it is.
void FillInNames(CWnd *control, std::initializer_list<CString> names);
