#include "ui/framework/dialogs/decimal_exchange.h"

#include "core/program/messages.h"
#include "platform/window/controls/spin_button.h"
#include "ui/framework/windows/window_functions.h"

namespace {

struct CDecimalKind {
    BOOL (CDecimal::*read)(const CString &text);
    CString (CDecimal::*format)() const;
    const char *name;
};
constexpr CDecimalKind kPercentage = {&CDecimal::SetTypedText, &CDecimal::FormatPercent, "percentage"},
                       kMeasurement = {&CDecimal::ParseTypedMeasurement, &CDecimal::FormatMeasurement, "measurement"};

const char *FindFault(const CDecimal &value, UINT checks) {
    const int sign = value.Compare(CDecimal());
    if (checks & kMustBePositive && sign <= 0)
        return "A positive";
    return checks & kMustNotBeNegative && sign < 0 ? "A non-negative" : nullptr;
}

void Exchange(CDataExchange *exchange, int id, CDecimal &value, UINT checks, const CDecimalKind &kind) {
    CWnd *control = exchange->PrepareCtrl(id);
    if (!control)
        return;
    if (exchange->m_bSaveAndValidate) {
        CDecimal read = value;
        if ((read.*kind.read)(control->GetWindowText())) {
            if (const char *fault = FindFault(read, checks)) {
                WarningBox(nullptr, 0, "%s %s is expected here.", fault, kind.name);
                exchange->Fail();
            }
            value = read;
        } else if (checks & kMustBeReadable) {
            WarningBox(nullptr, 0, "Invalid %s", kind.name);
            exchange->Fail();
        }
    }
    control->SetWindowText((value.*kind.format)());
}

void CheckRange(CDataExchange *exchange, const CDecimal &value, const CDecimal &least, const CDecimal &most,
                const CDecimalKind &kind) {
    if (!exchange->m_bSaveAndValidate || (value.Compare(least) >= 0 && value.Compare(most) <= 0))
        return;
    WarningBox(nullptr, 0, "a %s between %s and %s is expected", kind.name, (least.*kind.format)().GetString(),
               (most.*kind.format)().GetString());
    exchange->Fail();
}

} // namespace

void DDX_Percentage(CDataExchange *exchange, int id, CDecimal &value, UINT checks) {
    Exchange(exchange, id, value, checks & kMustBeReadable, kPercentage);
}
void DDX_Measurement(CDataExchange *exchange, int id, CDecimal &inches, UINT checks) {
    Exchange(exchange, id, inches, checks, kMeasurement);
}
void DDV_PercentageRange(CDataExchange *exchange, const CDecimal &value, const CDecimal &least, const CDecimal &most) {
    CheckRange(exchange, value, least, most, kPercentage);
}
void DDV_MeasurementRange(CDataExchange *exchange, const CDecimal &inches, const CDecimal &least,
                          const CDecimal &most) {
    CheckRange(exchange, inches, least, most, kMeasurement);
}

BOOL SetSpinRange(const CWnd *dialog, int editId, int lower, int upper) {
    const CWnd *edit = dialog->GetDlgItem(editId), *arrows = edit ? edit->GetNextWindow() : nullptr;
    if (!arrows || GetWindowClassName(arrows) != "SpinButton")
        return FALSE;
    arrows->SendMessage(UDM_SETRANGE32, lower, upper);
    return TRUE;
}
