/*
 * Ties an edit box for a date to the calendar button behind it and exchanges both with a dialog's
 * data. The button remembers the date behind the text, so text that nobody changed is taken back
 * without being parsed. A click reads the edit box, opens the calendar there, and the choice is
 * written back as text. The button is found as the next window after the edit box, so the order of
 * controls in the dialog matters.
 */
#include "fields/entry/date_entry.h"

#include "core/program/messages.h"
#include "core/program/preferences.h"
#include "core/texts/texts.h"
#include "fields/entry/calendar_wnd.h"
#include "platform/window/dialogs/data_exchange.h"
#include "ui/framework/windows/window_functions.h"

// --- The button

BOOL CDateButton::Attach(CHintToolTipCtrl *hints, const CString &hint, HWND button) {
    constexpr int kCalendarPicture = 7;
    if (!SubclassWindow(button))
        return FALSE;
    // Kept so that a click compares, parses and writes with one and the same format.
    m_format = g_strDataEntryDateFormat;
    m_face.SetImage(kCalendarPicture);

    CString usage, editHint = hint;
    usage.Format("You can either type the date directly into this box, or you can click the button at the right which "
                 "will display a calendar from which to choose a date.\r\n\r\nIf you type in the date directly, the "
                 "input format is %s - e.g. %s. You can change this by selecting Preferences... from the Configure "
                 "menu, and clicking the Date tab.",
                 m_format.GetString(), CDate::Today().Format(m_format).GetString());
    AppendWithSeparator(editHint, usage, "\r\n\r\n");
    SetHintTexts(hints, TRUE, editHint, "Click this button to select a date from an on-screen calendar.");
    return TRUE;
}

BOOL CDateButton::OnClicked() {
    const CString text = GetWindowTextTrimmed(GetPreviousWindow());
    CDate date = m_date;
    // Unchanged text is not parsed, since a format with a two-digit year would lose the century.
    // For unreadable text the user is asked, and anything but consent leaves box and date alone.
    if (text != m_date.Format(m_format) && !date.Parse(text, m_format, TRUE) &&
        !AskYesNoDefaultNoText(
            nullptr, nullptr,
            "The date '%s' is not in the ~recognised~ date format.\n\nDo you want to change the date anyway?",
            text.GetString()))
        return TRUE;
    // Disabled while the calendar is open, so that no second one can be opened; OnPopupSelect and
    // OnPopupClose enable it again.
    Enable(FALSE);
    new CCalendarWnd(GetPopupOrigin(), GetPopupOriginAbove(), this, date.IsEmpty() ? CDate::Today() : date);
    return TRUE;
}

void CDateButton::OnPopupSelect(WPARAM year, LPARAM monthAndDay) {
    // Undoes the packing of the calendar: 1225 becomes month 12 and day 25.
    m_date.Set(int(year), int(monthAndDay / 100), int(monthAndDay % 100), FALSE);
    GetPreviousWindow()->SetWindowText(m_date.Format(m_format));
    Enable(TRUE);
}

void DDX_DateButton(CDataExchange *exchange, int editId, CDateButton &button, const CString &hint) {
    // The exchange runs again on saving, so a button that already has its window is not attached
    // twice.
    if (const CWnd *edit = button.m_hWnd ? nullptr : exchange->m_pDlgWnd->GetDlgItem(editId))
        button.Attach(GetHints(exchange), hint, edit->GetNextWindow()->m_hWnd);
}

// --- The edit box

void DDX_Date(CDataExchange *exchange, int editId, CDate &date, UINT checks) {
    const CWnd *edit = exchange->m_pDlgWnd->GetDlgItem(editId);
    auto *button = edit ? dynamic_cast<CDateButton *>(edit->GetNextWindow()) : nullptr;
    // A reference: with a button, loading also stores the date there for later comparison; without
    // one, the caller's own date serves.
    CDate &shown = button ? button->m_date : date;
    if (!exchange->m_bSaveAndValidate)
        shown = date;
    const CString ownText = shown.Format(g_strDataEntryDateFormat);
    CString text = ownText, error;
    DDX_Text(exchange, editId, text);
    if (!exchange->m_bSaveAndValidate)
        return;

    text.Trim();
    // Text that still equals what the remembered date looks like stands for that date, including
    // parts the format does not show.
    const bool isOwn = text == ownText;
    if (isOwn)
        date = shown;
    const bool isRead = isOwn || date.Parse(text, g_strDataEntryDateFormat, checks & kDateMayBePartial, &error);
    if (isRead && date.IsEmpty() && (checks & kDateRequired))
        error = "A date is required here";
    // With kDateUnchecked neither a parse error nor a missing date is reported, and the exchange
    // goes on.
    if (!error.IsEmpty() && !(checks & kDateUnchecked)) {
        WarningBox(nullptr, 0, "%s", error.GetString());
        exchange->Fail();
    }
    if (date.IsEmpty())
        exchange->m_pDlgWnd->SetDlgItemText(editId, "");
}

// --- The dialog

static constexpr UINT kDialog = 452, kEdit = 39167, kPrompt = 39168;

CDateDlg::CDateDlg(CWnd *parent, BOOL mayBePartial)
    : CMyDialog(kDialog, parent), m_checks(mayBePartial ? UINT(kDateMayBePartial) : 0) {}

BOOL CDateDlg::OnInitDialog() {
    const BOOL result = CMyDialog::OnInitDialog();
    if (!m_prompt.IsEmpty())
        SetDlgItemText(kPrompt, m_prompt);
    return result;
}

void CDateDlg::DoDataExchange(CDataExchange *exchange) {
    CMyDialog::DoDataExchange(exchange);
    // The button must be attached first, because DDX_Date looks for a CDateButton object behind
    // the edit box.
    DDX_DateButton(exchange, kEdit, m_button);
    DDX_Date(exchange, kEdit, m_date, m_checks);
}
