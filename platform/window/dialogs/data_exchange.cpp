#include "platform/window/dialogs/data_exchange.h"

#include "platform/data/base/exceptions.h"
#include "platform/data/resources/ids.h"
#include "platform/window/dialogs/dialog_keys.h"
#include "platform/window/frames/win_app.h"

CDataExchange::CDataExchange(CWnd *dialog, BOOL saveAndValidate)
    : m_bSaveAndValidate(saveAndValidate), m_pDlgWnd(dialog),
      m_pHintToolTip(dialog ? dialog->m_pHintToolTip : nullptr) {}

CWnd *CDataExchange::PrepareCtrl(int id) {
    CWnd *control = m_pDlgWnd->GetDlgItem(id);
    m_control = control ? control->m_hWnd : HWND();
    return control;
}

void CDataExchange::Fail() {
    if (const auto control = m_bSaveAndValidate ? FindNode(m_control) : nullptr)
        FocusControl(*control);
    ThrowUserException();
}

// Controls that are being filled do not report it.
static HWND exchanging;
HWND GetExchangingWindow() { return exchanging; }

BOOL CWnd::UpdateData(BOOL saveAndValidate) {
    struct CScope {
        explicit CScope(HWND window) : m_outer(std::exchange(exchanging, window)) {}
        ~CScope() { exchanging = m_outer; }
        const HWND m_outer;
    } scope(m_hWnd);
    CDataExchange exchange(this, saveAndValidate);
    try {
        DoDataExchange(&exchange);
        return TRUE;
    } catch (const CUserException &) { // the user knows already
    }
    return FALSE;
}

static void Refuse(CDataExchange &exchange, UINT textId, std::initializer_list<std::string_view> inserts = {}) {
    CString text;
    text.FormatMessage(textId, inserts);
    AfxMessageBox(text, MB_OK | MB_ICONEXCLAMATION);
    exchange.Fail();
}

void DDX_Control(CDataExchange *exchange, int id, CWnd &control) {
    if (!control.m_hWnd && exchange->PrepareCtrl(id))
        control.SubclassDlgItem(id, exchange->m_pDlgWnd);
}

void DDX_Text(CDataExchange *exchange, int id, CString &value) {
    CWnd *control = exchange->PrepareCtrl(id);
    if (!control)
        return;
    if (exchange->m_bSaveAndValidate)
        value = control->GetWindowText();
    else if (control->GetWindowText() != value)
        control->SetWindowText(value);
}

void DDX_Text(CDataExchange *exchange, int id, int &value) {
    if (!exchange->PrepareCtrl(id))
        return;
    if (!exchange->m_bSaveAndValidate)
        return exchange->m_pDlgWnd->SetDlgItemInt(id, value);
    BOOL isNumber = FALSE;
    const int number = exchange->m_pDlgWnd->GetDlgItemInt(id, &isNumber);
    if (!isNumber)
        Refuse(*exchange, kWholeNumberText);
    value = number;
}

void DDX_Check(CDataExchange *exchange, int id, int &value) {
    const CWnd *control = exchange->PrepareCtrl(id);
    if (!control)
        return;
    if (exchange->m_bSaveAndValidate)
        value = int(control->SendMessage(BM_GETCHECK));
    else
        control->SendMessage(BM_SETCHECK, value >= 0 && value <= 2 ? value : 0);
}

void DDX_Radio(CDataExchange *exchange, int firstId, int &value) {
    CWnd *control = exchange->PrepareCtrl(firstId);
    if (exchange->m_bSaveAndValidate)
        value = -1;
    int place = 0;
    for (bool isFirst = true; control && (isFirst || !(control->GetStyle() & WS_GROUP)); isFirst = false) {
        if (control->SendMessage(WM_GETDLGCODE) & DLGC_RADIOBUTTON) {
            if (!exchange->m_bSaveAndValidate)
                control->SendMessage(BM_SETCHECK, place == value);
            else if (control->SendMessage(BM_GETCHECK))
                value = place;
            ++place;
        }
        control = control->GetNextWindow();
    }
}

void DDV_MinMaxInt(CDataExchange *exchange, int value, int minimum, int maximum) {
    if (exchange->m_bSaveAndValidate && (value < minimum || value > maximum))
        Refuse(*exchange, kWholeNumberRangeText, {std::to_string(minimum), std::to_string(maximum)});
}
