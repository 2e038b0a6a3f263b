/*
 * Sets up the record pages for notes, user fields and administration. Their constructors tie
 * controls to record fields through bindings. The administration page also has two stamps, for
 * creation and update, whose date and time are either set automatically or open to the user, as a
 * check box says; the boxes' state is kept in the record window. Its last rows show counts of
 * records that refer to this one.
 */
#include "recordui/window/common_pages.h"

#include "core/program/preferences.h"
#include "core/texts/texts.h"
#include "db/register.h"
#include "platform/window/dialogs/data_exchange.h"
#include "recordui/window/record_sheet.h"
#include "recordui/window/text_bindings.h"
#include "recordui/window/value_bindings.h"

CRecordNotesPage::CRecordNotesPage(CRecordSheet &window, UINT templateId) : CRecordPage(window, templateId) {
    Bind<CMultiLineTextBinding>(39398, field::Notes, CMultiLineTextBinding::kNeverSelected);
}

CRecordUserFieldsPage::CRecordUserFieldsPage(CRecordSheet &window, UINT templateId) : CRecordPage(window, templateId) {
    // The control ids of the five types lie end to end, from 39399 for currencies to 39423 for the
    // last text. A sixth currency would get 39404, which is the first date. The field ids must run
    // on in the same way.
    constexpr int kOfEachType = 5, kLargest = 999'999'999;
    for (int i = 0; i < kOfEachType; ++i) {
        Bind<CTextBinding>(39419 + i, field::UserText1 + i);
        Bind<CDateBinding>(39404 + i, field::UserDate1 + i);
        Bind<CCheckBinding>(39409 + i, field::UserFlag1 + i);
        Bind<CCurrencyBinding>(39399 + i, field::UserCurrency1 + i);
        Bind<CIntBinding>(39414 + i, field::UserCount1 + i, -kLargest, kLargest);
    }
}

// --- Admin

namespace {

enum : int { kAutoCreated = 39380, kAutoUpdated = 39381, kSource = 39385, kFirstCount = 39386 };

} // namespace

const CMessageMap CRecordAdminPage::messageMap{
    &GetLinkMessageMap(),
    {
        on::Control<&CRecordAdminPage::OnAutoCreated>(BN_CLICKED, kAutoCreated),
        on::Control<&CRecordAdminPage::OnAutoUpdated>(BN_CLICKED, kAutoUpdated),
    }};

CRecordAdminPage::CRecordAdminPage(CRecordSheet &window, UINT templateId)
    : CRecordPage(window, templateId), m_created{kAutoCreated, 39382, 39396, field::DateCreated, field::TimeCreated},
      m_updated{kAutoUpdated, 39383, 39397, field::DateUpdated, field::TimeUpdated} {
    // Goes by pointer so that the date binding is kept in the members themselves; FollowAutoBox
    // needs it to reach the date's button.
    for (CStamp *stamp : {&m_created, &m_updated}) {
        stamp->date = &Bind<CDateBinding>(stamp->dateId, stamp->dateField);
        Bind<CTimeBinding>(stamp->timeId, stamp->timeField);
    }
    Bind<CTextBinding>(kSource, field::Source);
    Bind<CMultiLineTextBinding>(39384, field::History, CMultiLineTextBinding::kOnlyShown);
}

BOOL CRecordAdminPage::OnInitDialog() {
    // The base class comes first, since the steps below need the controls. The two handlers are
    // called by hand because setting a check box from code sends no BN_CLICKED.
    const BOOL result = CRecordPage::OnInitDialog();
    OnAutoCreated();
    OnAutoUpdated();
    ShowCounts();
    return result;
}

void CRecordAdminPage::DoDataExchange(CDataExchange *exchange) {
    DDX_Check(exchange, kAutoCreated, m_window.m_autoCreated);
    DDX_Check(exchange, kAutoUpdated, m_window.m_autoUpdated);
    DDX_Control(exchange, kSource, m_source);
    for (int row = 0; row < kCountRows; ++row)
        DDX_Control(exchange, kFirstCount + row, m_counts[row]);
    CRecordPage::DoDataExchange(exchange);
}

// Brings the date and time controls into line with their check box. Ticking it replaces what the
// user had entered by the window's starting values; clearing it leaves the values as they stand,
// to be edited.
void CRecordAdminPage::FollowAutoBox(const CStamp &stamp) {
    const bool isAutomatic = IsDlgButtonChecked(stamp.checkId);
    CWnd &time = *GetDlgItem(stamp.timeId);
    stamp.date->m_button.Enable(!isAutomatic);
    time.EnableWindow(!isAutomatic);
    // The control just before the time in the dialog's order goes with it, so that order matters
    // in the template.
    time.GetPreviousWindow()->EnableWindow(!isAutomatic);
    if (!isAutomatic)
        return;
    // Into the record too: the texts may not tell all of the values.
    CRecord &record = GetRecord();
    for (int fieldId : {stamp.dateField, stamp.timeField})
        record.GetFieldValue(fieldId).Assign(m_window.GetStartingValue(fieldId));
    // Shown from the record, after the assignment, so that screen and record agree.
    SetDlgItemText(stamp.dateId, record.GetDate(stamp.dateField).Format(g_strDataEntryDateFormat));
    time.SetWindowText(record.GetTimeOfDay(stamp.timeField).Format());
}

void CRecordAdminPage::ShowCounts() {
    const CRegister &reg = GetRecord().GetRegister();
    const CFieldIdArray &fields = reg.Schema().m_countFields;
    // The number of rows is fixed. With two count fields, rows 0 and 1 are filled and the others
    // hidden; fields beyond the last row are not shown.
    for (int row = 0; row < kCountRows; ++row) {
        CWnd &edit = m_counts[row], &label = *edit.GetPreviousWindow();
        if (row < fields.GetSize()) {
            // A label takes a single "&" as the mark of a shortcut key, so "A & B" is passed as "A
            // && B".
            label.SetWindowText(ReplaceChar(reg.GetFieldLabel(fields[row]), '&', "&&") + ":");
            edit.SetWindowText(reg.FormatBackRefCount(GetRecord().GetRecordNo(), fields[row]));
            continue;
        }
        for (CWnd *control : {&label, &edit}) {
            control->EnableWindow(FALSE);
            control->ShowWindow(SW_HIDE);
        }
    }
}
