/*
 * Moves whole numbers between edit boxes and variables. On the way into the dialog a number is
 * pulled into its range and written as text. On the way back the text is parsed and tested, and an
 * error brings a message and fails the exchange unless checks are off. A small dialog for a single
 * number closes the file.
 */
#include "fields/entry/int_entry.h"

#include "core/program/messages.h"
#include "core/texts/numbers.h"
#include "fields/base/field_value.h"
#include "ui/framework/dialogs/decimal_exchange.h"
#include "ui/framework/dialogs/dialog_exchange.h"

#include <algorithm>
#include <charconv>
#include <climits>

BOOL ParseTypedInt(CString text, int &value) {
    text.Trim();
    const char *const first = text.GetString(), *const last = first + text.GetLength();
    int number = *first == '-' ? INT_MIN : INT_MAX; // stays so when the typed one is beyond
    // On overflow from_chars leaves number untouched but still moves end past the digits, so
    // "99999999999" is accepted as INT_MAX and "-99999999999" as INT_MIN. Empty text is an invalid
    // argument and is refused.
    const auto [end, error] = std::from_chars(first, last, number);
    if (end != last || error == std::errc::invalid_argument)
        return FALSE;
    value = number;
    return TRUE;
}

static CString ReadInt(const CString &text, int &value, int least, int most, bool isRequired) { // what is wrong
    constexpr const char *kNoNumber = "A number is expected here";
    if (text.IsEmpty()) {
        value = CFieldValue::kNoNumber;
        return isRequired ? kNoNumber : "";
    }
    if (!ParseTypedInt(text, value))
        return kNoNumber;
    CString error;
    // The value has been stored by now, so under kIntUnchecked a number beyond the range still
    // reaches the caller as typed.
    if (value > most)
        error.Format("The maximum value you may enter here is %d", most);
    else if (value < least)
        error.Format("The minimum value you may enter here is %d", least);
    return error;
}

void DDX_IntRange(CDataExchange *exchange, int editId, int &value, int least, int most, UINT checks) {
    CString text;
    if (!exchange->m_bSaveAndValidate && value != CFieldValue::kNoNumber) {
        value = std::max(std::min(value, most), least);
        text = FormatIntText(value);
    }
    DDX_TextLength(exchange, editId, text, 0, SHRT_MAX);
    if (!exchange->m_bSaveAndValidate)
        return;
    const CString error = ReadInt(text, value, least, most, checks & kIntRequired);
    if (!error.IsEmpty() && !(checks & kIntUnchecked)) {
        WarningBox(nullptr, 0, "%s", error.GetString());
        exchange->Fail();
    }
}

static constexpr UINT kDialog = 550, kEdit = 39803;

CEditIntFieldDlg::CEditIntFieldDlg(CWnd *parent, int least, int most)
    : CMyDialog(kDialog, parent), m_least(least), m_most(most) {}

void CEditIntFieldDlg::DoDataExchange(CDataExchange *exchange) {
    CMyDialog::DoDataExchange(exchange);
    DDX_Text(exchange, kEdit, m_number);
    DDX_SpinRange(exchange, kEdit, m_least, m_most);
    DDV_MinMaxInt(exchange, m_number, m_least, m_most);
}
