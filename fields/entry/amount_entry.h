#pragma once

#include "fields/plain/money.h"
#include "ui/framework/dialogs/my_dialog.h"
#include "ui/framework/windows/field_button.h"

// An amount of money is typed into an edit box, by the patterns for data entry, or worked out on the calculator of the
// button behind it:
//
//     AttachAmountButton(exchange, kFee, m_feeButton);
//     DDX_Currency(exchange, kFee, m_fee, kNoNegativeAmount);

class CAmountButton : public CFieldButton {
public:
    BOOL Attach(CHintToolTipCtrl *hints, const CString &hint, HWND button); // the hint is said of the edit box first

    void OnPopupSelect(WPARAM high, LPARAM low) override;
    void OnPopupClose() override { Enable(TRUE); }

protected:
    BOOL OnClicked() override;
};

void AttachAmountButton(CDataExchange *exchange, int editId, CAmountButton &button, const CString &hint = {});

enum EAmountChecks : UINT {
    kAmountRequired = 1,
    kAmountUnchecked = 2,  // no message: what cannot be read leaves the amount as it was
    kNoPositiveAmount = 4, // nor zero
    kNoNegativeAmount = 8,
};
// While the edit box shows the text of the amount, that stays as it is: the patterns may not tell its hundredths.
void DDX_Currency(CDataExchange *exchange, int editId, CCurrency &amount, UINT checks = 0);

class CAmountDlg : public CMyDialog {
public:
    explicit CAmountDlg(CWnd *parent);

    CCurrency m_amount;
    UINT m_checks = 0;

    void DoDataExchange(CDataExchange *exchange) override;

private:
    CAmountButton m_button;
};
