/*
 * Holds what the dialogs for printing a form share, and keeps the global CurrentPrintingDate in
 * step with the date that the user picks. The constructor sets that date and the destructor clears
 * it, so the object must outlive the printing and not just the window. A control that the dialog
 * template lacks is skipped, and its member keeps its starting value.
 */
#include "formview/printing/print_form_dlg_base.h"

#include "core/terms/terms.h"
#include "db/text/global_codes.h"
#include "ui/framework/dialogs/decimal_exchange.h"

static constexpr int kFormName = 39471, kCopies = 40015, kPrintingDate = 40448;
static constexpr int kMostCopies = 99;

CPrintFormDlgBase::CPrintFormDlgBase(UINT templateId, CWnd *parent, const CFormToPrint &form)
    : COutputDlg(templateId, parent, form.index, form.recordNo, CRecordScope::kCurrent), m_register(form.reg),
      m_formName(form.name), m_formText(form.text) {
    // A date that is already set is taken over; otherwise it is today. This also serves printing
    // without a window, where no exchange takes place.
    if (CurrentPrintingDate.IsEmpty())
        CurrentPrintingDate.SetToday();
    m_printingDate = CurrentPrintingDate;
}

CPrintFormDlgBase::~CPrintFormDlgBase() { CurrentPrintingDate = {}; }

BOOL CPrintFormDlgBase::OnInitDialog() {
    const BOOL wantsFocus = COutputDlg::OnInitDialog();
    if (CWnd *name = GetDlgItem(kFormName))
        name->SetWindowText(ExpandTerms(m_formName));
    return wantsFocus;
}

void CPrintFormDlgBase::DoDataExchange(CDataExchange *exchange) {
    COutputDlg::DoDataExchange(exchange);
    if (GetDlgItem(kCopies)) {
        DDX_Text(exchange, kCopies, m_copies);
        DDX_SpinRange(exchange, kCopies, 1, kMostCopies);
        DDV_MinMaxInt(exchange, m_copies, 1, kMostCopies);
    }
    if (GetDlgItem(kPrintingDate)) {
        DDX_DateButton(exchange, kPrintingDate, m_dateButton,
                       "Date of printing - defaults to current date. To include this date on a custom form, use the "
                       "<$PrintDate> field.");
        DDX_Date(exchange, kPrintingDate, m_printingDate, kDateRequired);
    }
    // Only on the way out of the controls, so filling the window does not touch the global date.
    if (exchange->m_bSaveAndValidate && !m_printingDate.IsEmpty())
        CurrentPrintingDate = m_printingDate;
}
