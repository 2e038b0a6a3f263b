#pragma once

#include "fields/plain/date.h"
#include "ui/framework/dialogs/my_dialog.h"
#include "ui/framework/windows/field_button.h"

// A date is typed into an edit box, in the format of the preference "DataEntryDateFormat", or chosen from the calendar
// of the button behind it:
//
//     DDX_DateButton(exchange, kBorn, m_bornButton);
//     DDX_Date(exchange, kBorn, m_born, kDateRequired);

class CDateButton : public CFieldButton {
public:
    BOOL Attach(CHintToolTipCtrl *hints, const CString &hint, HWND button); // the hint is said of the edit box first

    void OnPopupSelect(WPARAM year, LPARAM monthAndDay) override;
    void OnPopupClose() override { Enable(TRUE); }

    CDate m_date; // shown or chosen last; while the edit box shows its text, that is it, whatever century that tells

protected:
    BOOL OnClicked() override;

private:
    CString m_format;
};

void DDX_DateButton(CDataExchange *exchange, int editId, CDateButton &button, const CString &hint = {});

enum EDateChecks : UINT {
    kDateMayBePartial = 1,
    kDateRequired = 2,
    kDateUnchecked = 4, // no message: what cannot be read leaves the date as it was
};
void DDX_Date(CDataExchange *exchange, int editId, CDate &date, UINT checks = 0);

class CDateDlg : public CMyDialog {
public:
    CDateDlg(CWnd *parent, BOOL mayBePartial);

    CDate m_date;
    CString m_prompt; // in place of that of the source

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;

private:
    const UINT m_checks;
    CDateButton m_button;
};
