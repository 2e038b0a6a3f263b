/*
 * Takes the user through one pass over a source, record by record. Review reads the first record
 * before there is a window, and opens the dialog only if it got one. From then on the buttons work
 * through AddRecord, ReadNextRecord and EndReview, which keep the state, the record number and the
 * pending notes in step. Adding many records is a loop over the same steps that lets messages
 * through, so that it can be cancelled. The overrides at the end put questions to the user or
 * leave a note instead.
 */
#include "exchange/import/driver/import_review_dlg.h"

#include "core/program/messages.h"
#include "core/texts/numbers.h"
#include "core/texts/texts.h"
#include "db/registers_document.h"
#include "exchange/import/driver/import_questions.h"
#include "exchange/import/fields/import_field.h"
#include "exchange/refresh_timer.h"
#include "fields/base/field_value_ptr.h"
#include "fields/entry/field_editors.h"
#include "platform/data/base/scopes.h"
#include "ui/controls/choices/choice_dlg.h"
#include "ui/controls/lists/item_text.h"
#include "ui/framework/dialogs/text_limits.h"
#include "ui/framework/windows/window_functions.h"

using Result = CImportReader::Result;

namespace {

enum : int {
    kAddAll = 39755,
    kAddRange = 39757,
    kEditField = 39760,
    kExistingList,
    kRecordNumber,
    kSkip,
    kSkipAll,
    kStatus
};
enum : int { kImportedList = 40434 };

// With 200 megabytes the limit is 50,000, and OnAddAll then advises chunks of 25,000.
int GetLargeImportLimit() {
    const std::uint64_t megabytes = System().physicalMemory() >> 20;
    return megabytes >= 512 ? 250'000 : megabytes >= 256 ? 100'000 : megabytes >= 128 ? 50'000 : 10'000;
}

} // namespace

// The commands go through IfEnabled because AddWhilePossible handles waiting messages: a click
// that arrives in the middle of its loop must not start a second action on the same record.
const CMessageMap CImportReviewDlg::messageMap{
    &CMyDialog::messageMap,
    {
        on::Command<&CImportReviewDlg::IfEnabled<&CImportReviewDlg::OnSkip>>(kSkip),
        on::Command<&CImportReviewDlg::IfEnabled<&CImportReviewDlg::OnSkipAll>>(kSkipAll),
        on::Command<&CImportReviewDlg::IfEnabled<&CImportReviewDlg::OnAddAll>>(kAddAll),
        on::Command<&CImportReviewDlg::IfEnabled<&CImportReviewDlg::OnAddRange>>(kAddRange),
        on::Command<&CImportReviewDlg::IfEnabled<&CImportReviewDlg::OnEditField>>(kEditField),
        on::Control<&CImportReviewDlg::IfEnabled<&CImportReviewDlg::OnEditField>>(LBN_DBLCLK, kImportedList),
        on::Control<&CImportReviewDlg::UpdateControlStates>(LBN_SELCHANGE, kImportedList),
    }};

// Reader, manner and notes are kept as references, so they must outlive the dialog.
CImportReviewDlg::CImportReviewDlg(CWnd *importer, CRegistersDocument &document, CImportReader &reader,
                                   const CImportOptions &options, CImportManner &manner, CImportNotes &notes,
                                   CPeopleFinder &people)
    : CMyDialog(537, importer), CImportPass(document, options, manner.isAutomatic, people), m_reader(reader),
      m_manner(manner), m_notes(notes) {}

BOOL CImportReviewDlg::Review() {
    ReadNextRecord();
    // An empty source counts as completed without a dialog; a first read that was cancelled
    // doesn't.
    const BOOL isCompleted = m_state == Result::Record ? DoModal() == IDOK && !IsCancelled() : m_state == Result::End;
    // The pass has worked with its own flag since the constructor, so its final value is handed
    // back to the importer here.
    m_manner.isAutomatic = m_isAutomatic;
    return isCompleted;
}

void CImportReviewDlg::DoDataExchange(CDataExchange *exchange) {
    CMyDialog::DoDataExchange(exchange);
    DDX_Control(exchange, kImportedList, m_importedList);
    DDX_Control(exchange, kExistingList, m_existingList);
}

BOOL CImportReviewDlg::OnInitDialog() {
    CMyDialog::OnInitDialog();
    ShowRecord();
    GetDlgItem(IDOK)->SetFocus();
    // Posted, not called, so that the dialog is up before the loop starts, which may also end it.
    if (m_isAutomatic)
        PostMessage(WM_COMMAND, kAddAll);
    return FALSE;
}

void CImportReviewDlg::UpdateControlStates() {
    // Compared before the buttons are switched below, as afterwards there would be no difference
    // left to see. The focus moves only on a real change: to Cancel when the other buttons go
    // grey, and back to OK later.
    const bool isEnabled = IsCommandEnabled(), changes = isEnabled != bool(GetDlgItem(IDOK)->IsWindowEnabled());
    for (int id : {int(IDOK), int(kAddAll), int(kAddRange), int(kSkip), int(kSkipAll)})
        EnableDlgItemOf(this, id, isEnabled);
    EnableDlgItemOf(this, kEditField, isEnabled && m_importedList.Items().GetCurSel() >= 0);
    if (changes)
        GotoDlgCtrl(GetDlgItem(isEnabled ? IDOK : IDCANCEL));
}

// --- The buttons

void CImportReviewDlg::OnAdd() {
    // A record that could not be added stays the current one, to be amended or skipped.
    if (AddRecord())
        ReadNextRecord();
    ShowRecord();
}

void CImportReviewDlg::OnSkip() {
    ReadNextRecord();
    ShowRecord();
}

void CImportReviewDlg::OnAddAll() {
    const int limit = GetLargeImportLimit();
    if (m_isAutomatic || !m_manner.advisesOnLargeImports ||
        AskYesNo(nullptr, 0,
                 "If you are about to import a large number of records - say %d or more - you are recommended to not "
                 "attempt to import them all at once. Instead, you should import the data in chunks of, say, %d "
                 "records at a time. You can do this by clicking the NO button below and then using 'Add Range' "
                 "instead of 'Add All'.\n\nClick Yes to proceed to import all records, No to cancel.",
                 limit, limit / 2))
        AddRecords(1, INT_MAX);
}

void CImportReviewDlg::OnAddRange() {
    CImportRangeDlg dialog(this);
    if (dialog.DoModal() == IDOK)
        AddRecords(dialog.m_start, dialog.m_end > 0 ? dialog.m_end : INT_MAX);
}

void CImportReviewDlg::OnEditField() {
    const CListComboAdapter items = m_importedList.Items();
    const int line = items.GetCurSel();
    if (line < 0)
        return;
    // The item data of the line, not its position in the list, is the index into the values.
    const auto &[value, link] = m_record.m_values[items.GetItemData(line)];
    if (!EditFieldValue(*value, m_record.GetRegisterOf(link), this))
        return;
    SetItemText(items, line, FormatFieldLine(*value, link));
    items.SetColumnTabs();
}

// --- Going through the source

void CImportReviewDlg::AddRecords(int first, int last) {
    const int count = AddWhilePossible(first, last);
    m_document.TrimAllRegisters(TRUE);
    // A cancelled run ends without a summary. One that reached the end still gets here with its
    // window, because EndDialog only marks the dialog for closing.
    if (IsCancelled() || m_state == Result::Cancelled)
        return;
    ShowRecord();
    if (m_manner.showsSummary && count == 1)
        InfoBox("ImportSummaryMsg", 0, "1 import record processed");
    else if (m_manner.showsSummary)
        InfoBox("ImportSummaryMsg", 0, "%d import records processed", count);
}

// The record behind the last one is not even read: reading a merge file changes the database.
int CImportReviewDlg::AddWhilePossible(int first, int last) {
    // While this is set, IsCommandEnabled is false and the buttons go grey. OnDecodeError clears
    // it to stop the loop at a record that the user wants to examine.
    const CValueScope adding(m_isAddingAll, true);
    UpdateControlStates();
    CRefreshTimer refresh;
    int count = 0;
    while (m_isAddingAll && m_state == Result::Record) {
        if (refresh.IsDue()) {
            ShowRecord();
            PumpWaitingMessages();
        }
        // Asked after the messages were handled, since Cancel may have been among them, and before
        // anything more is added.
        if (IsCancelled())
            break;
        // For a range from 3 to 5, the records 1 and 2 are read and passed over, 3 to 5 are added,
        // and at 5 the review ends without reading the sixth.
        if (m_recordNumber >= first && m_recordNumber <= last) {
            if (!AddRecord())
                break;
            // Records without a given value are imported but not counted. This has to come before
            // the next read, which clears the record.
            count += m_record.HasGivenValue();
        }
        if (m_recordNumber >= last)
            EndReview(Result::End);
        else
            ReadNextRecord();
        if (m_recordNumber % kTrimInterval == 0)
            m_document.TrimAllRegisters(TRUE);
    }
    return count;
}

BOOL CImportReviewDlg::AddRecord() {
    // Notes are kept only for a record that was imported; those of a skipped one are dropped by
    // the next read.
    if (!ImportRecord())
        return FALSE;
    // A line of 0 means that the reader has none to tell, and the number of the record takes its
    // place.
    if (const int line = m_reader.GetLine(); m_notes.HasNew())
        m_notes.Keep(line ? "Line " + FormatIntText(line) : "Record " + FormatIntText(m_recordNumber),
                     m_record.GetName(0));
    return TRUE;
}

void CImportReviewDlg::ReadNextRecord() {
    ClearRecord();
    m_notes.Forget();
    // Raised before reading, so that a question asked meanwhile shows the right number, and taken
    // back if there was no record: after seven records, the eighth attempt leaves 7.
    ++m_recordNumber;
    if (const Result result = m_reader.ReadRecord(*this); result != Result::Record) {
        --m_recordNumber;
        EndReview(result);
    }
    // Records that are skipped later count as well, since this tells what the source held and not
    // what was added.
    m_hasSeenValues |= m_record.HasGivenValue();
}

void CImportReviewDlg::EndReview(Result how) {
    // Set first, so that commands still waiting find themselves disabled.
    m_state = how;
    ClearRecord();
    m_notes.Forget();
    // The first read happens without a window; Review then goes by the state alone.
    if (m_hWnd)
        EndDialog(how == Result::End ? IDOK : IDCANCEL);
}

// --- What is shown and asked

void CImportReviewDlg::ShowRecord() {
    if (!m_hWnd)
        return;
    CStringArray imported, existing;
    for (const CImportValue &item : m_record.m_values) {
        imported.Add(FormatFieldLine(*item.value, item.link));
        // Either there is no existing line at all or one for each imported line, so that the two
        // lists match row by row.
        if (m_matchedRecord != kNoRecord)
            existing.Add(FormatExistingLine(item));
    }
    for (const auto &[list, lines] : {std::pair(&m_importedList, &imported), {&m_existingList, &existing}}) {
        list->Items().Fill(*lines);
        list->Items().SetColumnTabs();
    }
    // This reaches the control that stands before the list in the dialog's order; another one put
    // between them would be switched instead.
    m_existingList.GetPreviousWindow()->EnableWindow(m_matchedRecord != kNoRecord);
    SetDlgItemText(kRecordNumber, "Record Number " + FormatIntText(m_recordNumber));
    SetDlgItemText(kStatus, DescribeCounts());
}

// Cut, because a quote that is never closed makes one field of the rest of the file.
CString CImportReviewDlg::FormatFieldLine(const CFieldValue &value, int link) const {
    CRegister &reg = m_record.GetRegisterOf(link);
    CString text;
    if (value.HasValue())
        value.GetDefaultText(text, reg);
    // Link 0 is the record itself. The field Surname of a link labelled Owner becomes "Owner,
    // Surname:".
    const CString prefix = link ? m_record.m_register->GetFieldLabel(link) + ", " : CString();
    return prefix + reg.GetFieldLabel(value.m_fieldId) + ":\t" + text.Left(kMostTextLength);
}

CString CImportReviewDlg::FormatExistingLine(const CImportValue &item) const {
    CRegister &reg = m_record.GetRegisterOf(item.link);
    CFieldValuePtr value;
    if (item.link)
        value.Load(*m_record.m_register, m_matchedRecord, item.link);
    // For a linked field the value first holds the link, whose number must be taken out before the
    // same variable is loaded with the field itself.
    const int recordNo = item.link ? value.GetInt(kNoRecord) : m_matchedRecord;
    // Without a linked record or a value, an empty one of the same field stands in, so that the
    // row isn't missing.
    if (recordNo == kNoRecord || !value.Load(reg, recordNo, item.value->m_fieldId))
        value.Own(reg.Schema().CreateFieldValue(item.value->m_fieldId));
    return FormatFieldLine(*value, item.link);
}

BOOL CImportReviewDlg::AskMergeChoice(const CString &question, CMergeAnswer &answer) {
    CImportMergeDlg dialog(this, question, answer.mode, answer.sameForAll);
    const BOOL isAnswered = dialog.DoModal() == IDOK;
    // Filled in even if the dialog was cancelled, so the caller has to look at the result first.
    answer = {dialog.m_mode, dialog.m_sameForAll};
    return isAnswered;
}

// Returns FALSE only if the whole import is to be cancelled. Without questions, the value is noted
// as left out and the import goes on.
BOOL CImportReviewDlg::OnDecodeError(const CImportField &field, const CString &text) {
    enum : int { kCancelImport, kExamineRecord, kIgnoreOnce, kIgnoreAlways };
    constexpr int kMostShown = 80;
    if (m_isAutomatic || m_manner.ignoresDecodeErrors) {
        m_notes.AddLeftOut(field, text);
        return TRUE;
    }
    ShowRecord();
    CChoiceDlg dialog(669);
    dialog.m_prompt.Format("Unable to decode %s field from '%s'.\n\nNOTE: if this is a failure to decode a date field, "
                           "you probably need to adjust the date import format. Select 'Cancel the import entirely', "
                           "then adjust the import date format.",
                           field.GetName().GetString(), text.Left(kMostShown).GetString());
    dialog.m_selectedChoice = kExamineRecord;
    // The choices serve as bit numbers: outside a run through all records, bits 2 and 3 (4 + 8 =
    // 12) disable the two ways to ignore.
    dialog.m_disabledChoices = m_isAddingAll ? 0 : 1 << kIgnoreOnce | 1 << kIgnoreAlways;
    // Closing the dialog without OK counts as examining the record, which loses nothing.
    const int choice = dialog.DoModal() == IDOK ? dialog.m_selectedChoice : int(kExamineRecord);
    m_manner.ignoresDecodeErrors = choice == kIgnoreAlways;
    if (choice == kExamineRecord)
        m_isAddingAll = false;
    return choice != kCancelImport;
}

void CImportReviewDlg::OnLeftOut(CRegister &reg, int fieldId, const CString &text) {
    m_notes.AddLeftOut(reg.GetFieldLabel(fieldId), text);
}

void CImportReviewDlg::OnUnnamed(int link, const CFieldValue &value) {
    CRegister &reg = m_record.GetRegisterOf(link);
    CString text;
    value.GetDefaultText(text, reg);
    m_notes.AddLeftOut(m_record.m_register->GetFieldLabel(link) + ", " + reg.GetFieldLabel(value.m_fieldId), text,
                       "a name beside it");
}

void CImportReviewDlg::OnTakenFor(int link, int recordNo) {
    CRegister &reg = m_record.GetRegisterOf(link);
    const auto load = [&](int fieldId) {
        CFieldValuePtr value;
        return value.Load(reg, recordNo, fieldId) && value.HasValue() ? value->GetText() : CString();
    };
    const CString forenames = m_record.GetText(field::Forenames, link), hisForenames = load(field::Forenames);
    CString name = m_record.GetName(link), existing = reg.GetRecordTitle(recordNo);
    // If both read "Anna van Dijk", the note would say nothing. Split up, they become "van Dijk,
    // Anna" and "Dijk, Anna van".
    if (name == existing) { // but for where the surname begins
        name = m_record.GetText(field::Surname, link) + ", " + forenames;
        existing = load(field::Surname) + ", " + hisForenames;
    }
    // The last argument is false only if the source gives no forenames while the existing record
    // has some. Such a match is the less certain one and is listed first.
    m_notes.AddTakenFor(name, existing, link != 0, !forenames.IsEmpty() || hisForenames.IsEmpty());
}
