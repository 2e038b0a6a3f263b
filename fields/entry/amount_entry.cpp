/*
 * Lets an amount of money be typed into an edit box or worked out on a pop-up calculator. The
 * button stands directly after its edit box in window order, and each finds the other that way.
 * Text passes in both directions through the data entry patterns of the preferences, so what
 * FormatAmount writes is what ParseAmount expects. DDX_Currency moves the amount between dialog
 * and variable and applies the checks.
 */
#include "fields/entry/amount_entry.h"

#include "core/program/messages.h"
#include "core/program/preferences.h"
#include "core/texts/texts.h"
#include "fields/entry/calculator_wnd.h"
#include "fields/plain/currency_text.h"
#include "platform/window/dialogs/data_exchange.h"

#include <cmath>

namespace {

CString FormatAmount(const CCurrency &amount) {
    return amount.Format(g_dataEntryCurrency.positive, g_dataEntryCurrency.negative);
}

BOOL ParseAmount(const CString &text, CCurrency &amount) {
    return amount.Parse(text, g_dataEntryCurrency.positive, g_dataEntryCurrency.negative);
}

CString GetExample() { return FormatAmount(CCurrency(CMoney(10.25))); }

CString DescribeInvalidAmount() {
    CString text;
    // The largest amount has 99 hundredths on top of the maximum units, which is why the
    // calculator's limit is one unit higher.
    const CCurrency most(CMoney(CMoney::kMaximumUnits, 99, false));
    text.Format("Invalid amount. The format for currency entry is currently %s (or %s for negative amounts). E.g. %s. "
                "The largest amount is %s",
                GetCurrencyPatternDisplay(g_dataEntryCurrency.positive).GetString(),
                GetCurrencyPatternDisplay(g_dataEntryCurrency.negative).GetString(), GetExample().GetString(),
                FormatAmount(most).GetString());
    return text;
}

const char *CheckAmount(const CCurrency &amount, UINT checks) { // what is wrong with it
    // A missing amount is judged only by kAmountRequired; the checks on the sign do not apply to
    // it.
    if (!amount.m_hasValue)
        return checks & kAmountRequired ? "A currency value is required here" : "";
    if (amount.m_amount.IsNegative())
        return checks & kNoNegativeAmount ? "A negative amount is not allowed here" : "";
    // Zero arrives here too, so kNoPositiveAmount refuses it.
    return checks & kNoPositiveAmount ? "A positive amount is not allowed here" : "";
}

} // namespace

// --- The button

BOOL CAmountButton::Attach(CHintToolTipCtrl *hints, const CString &hint, HWND button) {
    constexpr int kCalculatorPicture = 25;
    if (!SubclassWindow(button))
        return FALSE;
    m_face.SetImage(kCalculatorPicture);

    CString usage, editHint = hint;
    usage.Format("You can either type an amount directly into this box, or you can click the button at the right which "
                 "will display a calculator.\r\n\r\nIf you type in the amount directly, the format for currency entry "
                 "is %s - e.g. %s. You can change this by selecting Preferences... from the Configure menu, and "
                 "clicking the Currency tab.",
                 GetCurrencyPatternDisplay(g_dataEntryCurrency.positive).GetString(), GetExample().GetString());
    // The caller's own hint comes first, then the general usage after a blank line.
    AppendWithSeparator(editHint, usage, "\r\n\r\n");
    SetHintTexts(hints, TRUE, editHint, "Click this button to display a calculator.");
    return TRUE;
}

BOOL CAmountButton::OnClicked() {
    CCurrency amount;
    ParseAmount(GetPreviousWindow()->GetWindowText(), amount);
    // The button stays disabled while the calculator is open, so a second one cannot be started.
    // OnPopupSelect and OnPopupClose enable it again.
    Enable(FALSE);
    new CAmountCalculatorWnd(GetPopupOrigin(), GetPopupOriginAbove(), this, amount);
    return TRUE;
}

void CAmountButton::OnPopupSelect(WPARAM high, LPARAM low) {
    const double value = CCalculatorWnd::JoinValue(high, low);
    Enable(TRUE);
    // Comparing with the maximum plus one lets the maximum with 99 hundredths through. A larger
    // result brings a warning and leaves the edit box as it was.
    if (std::abs(value) >= CMoney::kMaximumUnits + 1)
        WarningBox(nullptr, 0, "%s", DescribeInvalidAmount().GetString());
    else
        GetPreviousWindow()->SetWindowText(FormatAmount(CCurrency(CMoney(value))));
}

// May be called on every exchange: once the button has a window, nothing more happens.
void AttachAmountButton(CDataExchange *exchange, int editId, CAmountButton &button, const CString &hint) {
    if (const CWnd *edit = button.m_hWnd ? nullptr : exchange->m_pDlgWnd->GetDlgItem(editId))
        button.Attach(GetHints(exchange), hint, edit->GetNextWindow()->m_hWnd);
}

// --- The edit box

void DDX_Currency(CDataExchange *exchange, int editId, CCurrency &amount, UINT checks) {
    const CString ownText = FormatAmount(amount);
    CString text = ownText;
    DDX_Text(exchange, editId, text);
    if (!exchange->m_bSaveAndValidate)
        return;

    // Unchanged text is not parsed again. If a pattern showed 10.25 as 10, parsing would lose the
    // 25 hundredths. The checks still run, so a required amount left empty is reported.
    const bool isRead = text == ownText || ParseAmount(text, amount);
    const CString error = isRead ? CString(CheckAmount(amount, checks)) : DescribeInvalidAmount();
    if (!error.IsEmpty() && !(checks & kAmountUnchecked)) {
        WarningBox(nullptr, 0, "%s", error.GetString());
        exchange->Fail();
    }
    // Rewrites what was typed in the standard form. With kAmountUnchecked, unreadable text gives
    // way to the amount held before.
    exchange->m_pDlgWnd->SetDlgItemText(editId, FormatAmount(amount));
}

// --- The dialog

static constexpr UINT kDialog = 448, kEdit = 39157;

CAmountDlg::CAmountDlg(CWnd *parent) : CMyDialog(kDialog, parent) {}

// Runs in both directions, so m_amount and m_checks must be set before the dialog opens.
void CAmountDlg::DoDataExchange(CDataExchange *exchange) {
    CMyDialog::DoDataExchange(exchange);
    AttachAmountButton(exchange, kEdit, m_button);
    DDX_Currency(exchange, kEdit, m_amount, m_checks);
}
