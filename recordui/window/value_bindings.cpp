/*
 * Moves numbers, flags, dates, times, amounts and links between controls and the record. The
 * Exchange methods share one pattern: the field is read into a local variable, a DDX call or the
 * link passes it to or from the control, and the record is written only when m_bSaveAndValidate is
 * set. Texts for labels and buttons are set later, in Label.
 */
#include "recordui/window/value_bindings.h"

#include "core/program/messages.h"
#include "core/texts/texts.h"
#include "db/register.h"
#include "fields/entry/edit_field_dlg.h"
#include "fields/entry/int_entry.h"
#include "fields/entry/time_entry.h"
#include "platform/window/controls/spin_button.h"
#include "platform/window/dialogs/data_exchange.h"
#include "recordui/window/record_page.h"
#include "ui/framework/dialogs/dialog_exchange.h"
#include "ui/framework/dialogs/text_limits.h"

// --- Numbers

void CIntBinding::Exchange(CDataExchange *exchange) {
    CRecord &record = GetRecord();
    CString text;
    // A field without a value gives an empty box, not 0. A value beyond the limits is shown as the
    // nearest one: with -99 to 99, a stored 150 appears as 99.
    if (!record.IsFieldEmpty(m_fieldId))
        text.Format("%d", std::clamp(record.GetInt(m_fieldId, 0), m_least, m_most));
    DDX_TextLength(exchange, m_controlId, text, 0, kMostTextLength);
    if (!exchange->m_bSaveAndValidate)
        return;
    // Comes before the parsing, because an emptied box means that the field has no value and not
    // that the number is wrong.
    if (text.IsEmpty())
        return record.ClearField(m_fieldId);

    const CString label = GetFieldLabel();
    // The parsing has to stand first, as the other branches read the number that it sets. Both
    // limits themselves are accepted.
    if (int number; !ParseTypedInt(text, number))
        WarningBoxText(nullptr, label, "A number is expected here");
    else if (number > m_most)
        WarningBoxText(nullptr, label, "The maximum value you may enter for the %s field is %d", label.GetString(),
                       m_most);
    else if (number < m_least)
        WarningBoxText(nullptr, label, "The minimum value you may enter for the %s field is %d", label.GetString(),
                       m_least);
    else
        return record.SetInt(m_fieldId, number);
    // Reached only after one of the warnings; a good number has returned by now, and the record
    // still has its old value.
    exchange->Fail();
}

// The arrows span less than 15 bits.
void CIntBinding::Label() {
    constexpr int kLimit = 32767;
    CFieldBinding::Label();
    // Limits of -99 and 99 pass unchanged. Limits of 0 and 100000 become 0 and 32766, while
    // -100000 and 100000 become -16383 and 16383, so that zero stays in the middle. This narrows
    // the arrows only; Exchange still accepts typed numbers up to the full limits.
    int lower = std::max(m_least, -kLimit), upper = std::min(m_most, kLimit);
    if (upper - lower >= kLimit)
        lower = std::max(lower, -kLimit / 2);
    upper = std::min(upper, lower + kLimit - 1);
    // The arrows are found by their place, so in the dialog they must come directly after the edit
    // box.
    GetControl().GetNextWindow()->SendMessage(UDM_SETRANGE32, lower, upper);
}

// --- Flags. Buttons count their states as records do: FALSE, TRUE, unknown.

void CCheckBinding::Exchange(CDataExchange *exchange) {
    // The unknown state is offered only where the field may be cleared. Elsewhere a flag without a
    // value is shown as FALSE.
    int state = GetRecord().GetFlag(m_fieldId, HasFieldFlag(kClearableField) ? CRecord::kUnknown : FALSE);
    DDX_Check(exchange, m_controlId, state);
    if (exchange->m_bSaveAndValidate)
        GetRecord().SetFlag(m_fieldId, state);
}

void CFlagRadiosBinding::Declare(CHintToolTipCtrl &hints) {
    CFieldBinding::Declare(hints);
    // The control id is that of the first button, and the base class gives a hint to that one
    // alone.
    hints.SetRadioGroupHint(&m_page, m_controlId);
}

void CFlagRadiosBinding::Exchange(CDataExchange *exchange) {
    int place = GetRecord().GetFlag(m_fieldId);
    DDX_Radio(exchange, m_controlId, place);
    // DDX_Radio yields -1 when no button is pressed, which is stored as unknown.
    if (exchange->m_bSaveAndValidate)
        GetRecord().SetFlag(m_fieldId, place < 0 ? CRecord::kUnknown : place);
}

const CStringArray &CFlagRadiosBinding::GetNames() const { return GetRecord().GetSchema().ChoiceTexts(m_fieldId); }

void CFlagRadiosBinding::Label() {
    CFieldBinding::Label();
    CStringArray texts;
    // Ampersands in the name are doubled before one is put in front to make the first letter the
    // shortcut: "Yes" becomes "&Yes" and "R&D" becomes "&R&&D".
    for (const CString &name : GetNames())
        texts.Add("&" + ReplaceChar(name, '&', "&&"));
    SetRadioTexts(&GetControl(), texts);
}

void CFlagPairRadiosBinding::Exchange(CDataExchange *exchange) {
    constexpr int kNoValue = 4;
    CRecord &record = GetRecord();
    const int first = record.GetFlag(m_fieldId), second = record.GetFlag(m_secondFieldId);
    // The two flags form a binary number: TRUE and FALSE give 2, the third button, and saving
    // splits it again into 2 / 2 = 1 and 2 % 2 = 0. If either flag is unknown, the fifth button is
    // chosen.
    int place = first == CRecord::kUnknown || second == CRecord::kUnknown ? kNoValue : 2 * first + second;
    DDX_Radio(exchange, m_controlId, place);
    if (!exchange->m_bSaveAndValidate)
        return;
    // The fifth button and no button at all both clear the two flags together, so one is never
    // stored without the other.
    const bool hasValue = place >= 0 && place < kNoValue;
    record.SetFlag(m_fieldId, hasValue ? place / 2 : CRecord::kUnknown);
    record.SetFlag(m_secondFieldId, hasValue ? place % 2 : CRecord::kUnknown);
}

// --- Dates, times, amounts

void CDateBinding::Exchange(CDataExchange *exchange) {
    CDate date = GetRecord().GetDate(m_fieldId);
    DDX_DateButton(exchange, m_controlId, m_button);
    // A date with parts left out is allowed only if the schema marks the field for it.
    DDX_Date(exchange, m_controlId, date, HasFieldFlag(kPartialDateField) ? UINT(kDateMayBePartial) : 0);
    if (exchange->m_bSaveAndValidate)
        GetRecord().SetDate(m_fieldId, date);
}

void CTimeBinding::Declare(CHintToolTipCtrl &hints) {
    CFieldBinding::Declare(hints);
    // Added to the help text of the field, which the base class has already set.
    hints.AddHint(
        &GetControl(),
        "Times are either entered using the 24 hour clock, or using am/pm style. This is a user preference setting - "
        "to change it, select Preferences from the Configure menu, click onto the User Interface tab and tick or "
        "clear the 'Use 24 hour clock' option as required.\r\n\r\nIf you have not opted to use the 24 hour clock, "
        "then if you enter a time without specifying am or pm, ~AppName~ will assume that if the hour is less than "
        "8, then the time is in the afternoon; this means that you can enter times between 8:00am and 7:59pm without "
        "having to give the am/pm part.");
}

void CTimeBinding::Exchange(CDataExchange *exchange) {
    CTimeOfDay time = GetRecord().GetTimeOfDay(m_fieldId);
    DDX_TimeOfDay(exchange, m_controlId, time);
    if (exchange->m_bSaveAndValidate)
        GetRecord().SetTimeOfDay(m_fieldId, time);
}

void CCurrencyBinding::Exchange(CDataExchange *exchange) {
    CCurrency amount = GetRecord().GetCurrency(m_fieldId);
    AttachAmountButton(exchange, m_controlId, m_button);
    DDX_Currency(exchange, m_controlId, amount);
    if (exchange->m_bSaveAndValidate)
        GetRecord().SetCurrency(m_fieldId, amount);
}

// --- Links

CLinkBinding::CLinkBinding(const CRow &row, CRecordLink &link, const CRecordLink::COptions &options)
    : CFieldBinding(row), m_link(link) {
    // The register to choose from is given by the field, so this must be a field that links to a
    // register. The link is initialised before the page gets to know it.
    link.Init(*GetRecord().GetRegister().LinkedRegister(m_fieldId), options);
    m_page.AddLink(link);
}

void CLinkBinding::Exchange(CDataExchange *exchange) {
    int recordNo = GetRecord().GetReference(m_fieldId);
    // The record number goes in as stored and, on saving, comes back as the one chosen.
    m_link.Exchange(exchange, m_controlId, recordNo, GetRecord().GetSchema().GetLinkFieldTerm(m_fieldId));
    if (exchange->m_bSaveAndValidate)
        GetRecord().SetReference(m_fieldId, recordNo);
}

void CLinkBinding::Label() {
    CFieldBinding::Label();
    m_link.Layout();
}
