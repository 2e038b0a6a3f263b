/*
 * Lets a record be edited in place and settles afterwards what remains of the edits. DoModal
 * copies the stored fields, runs the window while its pages write straight into the record, and
 * then either puts the copies back or compares them with the present values to find out whether
 * anything changed. Saving passes only when no required field is missing and the unique fields are
 * in order.
 */
#include "recordui/window/record_sheet.h"

#include "core/program/messages.h"
#include "core/texts/texts.h"
#include "db/register.h"
#include "db/registers_document.h"
#include "platform/window/dialogs/data_exchange.h"
#include "records/record_window_flags.h"
#include "recordui/window/common_pages.h"

CRecordSheet::CRecordSheet(CRecord &record, const COptions &options)
    : CMyPropertySheet(options.caption, options.parent), m_iconId(record.GetSchema().m_iconId), m_record(record),
      m_isNew(options.isNew), m_flags(options.flags),
      m_changesBefore(record.GetRegister().GetDocument().m_changeCounter) {}

void CRecordSheet::AddCommonPages(UINT notesSource, UINT userFieldsSource, UINT adminSource) {
    // Taken before the pages are added, this count is the index of the notes page: after two other
    // pages notes is 2 and the user fields are 3. If both start flags are set, notes wins.
    const int notes = GetPageCount();
    AddOwnPage(std::make_unique<CRecordNotesPage>(*this, notesSource));
    AddOwnPage(std::make_unique<CRecordUserFieldsPage>(*this, userFieldsSource));
    AddOwnPage(std::make_unique<CRecordAdminPage>(*this, adminSource));
    if (HasFlag(kStartOnNotes | kStartOnUserFields))
        SetActivePage(HasFlag(kStartOnNotes) ? notes : notes + 1);
}

CRecordPage *CRecordSheet::FindPageByField(int fieldId) const {
    for (int i = 0; i < GetPageCount(); ++i)
        if (auto *page = dynamic_cast<CRecordPage *>(GetPage(i)); page && page->FindBinding(fieldId))
            return page;
    return nullptr;
}

// The copies stand in schema order, so the position of a field in m_storedFields is also that of
// its copy. The field must be a stored one, and PrepareForModal must have run.
const CFieldValue &CRecordSheet::GetStartingValue(int fieldId) const {
    return *m_startingValues[m_record.GetSchema().m_storedFields.IndexOf(fieldId)];
}

// --- Life

int CRecordSheet::DoModal() {
    PrepareForModal();
    const int result = CMyPropertySheet::DoModal();
    FinishModal(result);
    return result;
}

void CRecordSheet::PrepareForModal() {
    m_hasChanged = false;
    m_startingValues.clear();
    for (int fieldId : m_record.GetSchema().m_storedFields)
        m_startingValues.emplace_back(m_record.GetFieldValue(fieldId).Clone());
}

void CRecordSheet::FinishModal(int result) {
    // Any result but IDOK restores every stored field. After OK, gaining or losing a value is a
    // change in itself; IsEqual is asked only when there are values on both sides.
    for (int fieldId : m_record.GetSchema().m_storedFields) {
        const CFieldValue &before = GetStartingValue(fieldId);
        CFieldValue &now = m_record.GetFieldValue(fieldId);
        if (result != IDOK)
            now.Assign(before);
        else if (now.HasValue() != before.HasValue() || (now.HasValue() && !now.IsEqual(before)))
            m_hasChanged = true;
    }
    // Stamping waits until the comparison is done, so a stamp never counts as a change. A new
    // record is stamped even if nothing was altered, an existing one only if something was.
    if (result == IDOK && m_isNew && m_autoCreated)
        m_record.StampCreated();
    if (m_hasChanged && !m_isNew && m_autoUpdated)
        m_record.StampUpdated();
}

BOOL CRecordSheet::OnInitDialog() {
    SetSmallIcon(m_iconId);
    return CMyPropertySheet::OnInitDialog();
}

// --- OK and Cancel

void CRecordSheet::DoDataExchange(CDataExchange *exchange) {
    CMyPropertySheet::DoDataExchange(exchange);
    if (exchange->m_bSaveAndValidate && !CheckRequiredFields())
        exchange->Fail();
}

BOOL CRecordSheet::CheckRequiredFields() {
    CFieldIdArray missing;
    CString message = m_record.CheckRequiredFields(&missing);
    if (message.IsEmpty())
        message = m_record.CheckUniqueFields();
    else if (const CString note = TellWhereFieldsAre(missing); !note.IsEmpty())
        message += "\n\nNOTE: " + note;
    if (message.IsEmpty())
        return TRUE;
    WarningBoxText(nullptr, GetTitle(), "%s", message.GetString());
    // The focus can move only to a field on the page in sight. For the others the note in the
    // message names the tab.
    if (const auto *page = dynamic_cast<CRecordPage *>(GetActivePage()); page && !missing.IsEmpty())
        if (const CFieldBinding *binding = page->FindBinding(missing[0]))
            binding->GetControl().SetFocus();
    return FALSE;
}

// Of those that are not in sight.
CString CRecordSheet::TellWhereFieldsAre(const CFieldIdArray &fields) const {
    CString note;
    for (int i = 0; i < GetPageCount(); ++i) {
        CFieldIdArray here;
        // A field that is bound on several pages is reported for the first of them only, and one
        // that no page binds is left out of the note.
        for (int fieldId : fields)
            if (FindPageByField(fieldId) == GetPage(i))
                here.Add(fieldId);
        if (here.IsEmpty() || i == GetActiveIndex())
            continue;
        CString tab = GetPage(i)->GetTitle();
        RemoveChar(tab, '&');
        AppendWithSpace(note, "The " + m_record.GetRegister().DescribeFieldList(here) +
                                  (here.GetSize() == 1 ? " is" : " are") + " located on the " + tab + " tab.");
    }
    return note;
}

BOOL CRecordSheet::ConfirmCancel() const {
    const CRegistersDocument &document = m_record.GetRegister().GetDocument();
    // There is no question if the counter stands where it did when this window was constructed, or
    // if nothing is pending.
    return document.m_changeCounter == m_changesBefore || document.GetPendingChangeCount() == 0 || ConfirmLoss();
}

BOOL ConfirmLoss() {
    return AskYesNoDefaultNo(nullptr, 0,
                             "You are about to lose possibly extensive changes.\n\nAre you sure you want to cancel?");
}
