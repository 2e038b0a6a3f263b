/*
 * Deletes records and settles the links that lead to them. DeleteRecord asks about one record and
 * lets AskForReplacement find out what becomes of its links. DeleteRecords has the user choose
 * records, passes a single one to DeleteRecord and gives several to DeleteUntilCancelled. Both
 * ways end in DeleteRecordByNumber, which asks nothing: it suspends the index entries, detaches
 * the record, frees its number and ends the suspension. Progress is not passed as an argument but
 * lent through CProgressLoan.
 */
#include "core/program/messages.h"
#include "db/engine_host.h"
#include "db/index/index_suspension.h"
#include "db/progress_loan.h"
#include "db/record/record_ref.h"
#include "db/registers_document.h"
#include "db/view_redraw_lock.h"
#include "platform/data/base/require.h"

namespace {

// Above kManyLinks the wait cursor is asked for; from kLengthyLinks on, DeleteRecord shows a
// progress window.
constexpr int kManyLinks = 100, kLengthyLinks = 1000;
constexpr int kTrimInterval = 100;

CString JoinNames(const CStringArray &names) { // "a, b and c"
    CString text;
    // Of three names, the second gets a comma (2 < 3) and the third "and". Two names are joined by
    // "and" alone.
    for (int i = 0; i < names.GetSize(); ++i)
        text += (i == 0 ? "" : i + 1 < names.GetSize() ? ", " : " and ") + names[i];
    return text;
}

// What is linked to a record that is to be deleted.
struct CReferrers {
    CStringArray counts;     // "2 dogs as 'father'"
    CStringArray associated; // kinds whose records are deleted with it
    int linkCount = 0;       // of the others

    CReferrers(CRegistersDocument &document, const CRecord &record) {
        for (const auto &[key, count] : record.CountReferrersByKind()) {
            // The key packs register and role: 67 is role 3 in register 1. Roles must therefore
            // stay below 64.
            const CRecordSchema &schema = document.GetRegister(key / 64).Schema();
            const int role = key % 64;
            const CString &kind = count == 1 ? schema.m_singular : schema.m_plural;
            CString text;
            // A record can't exist without a required link, so it goes together with its target
            // and is not counted in linkCount. Other links are named by their role, as they can be
            // removed or replaced.
            if (schema.GetField(schema.GetRoleField(role)).flags & kRequiredField) {
                text.Format("%d %s", count, kind.GetString());
                associated.Add(kind);
            } else {
                text.Format("%d %s as '%s'", count, kind.GetString(), schema.GetRoleTerm(role).GetString());
                linkCount += count;
            }
            counts.Add(text);
        }
    }
};

BOOL ConfirmDeletion(const CString &question) {
    return AskYesNoWarningDefaultNoText(nullptr, nullptr, "%s", question.GetString());
}

// Names the registers whose records would go too, and asks.
CString BuildAssociatedDeleteWarning(const CRegister &reg) {
    CRegistersDocument &document = reg.GetDocument();
    CStringArray names;
    for (int i = 0; i < document.GetRegisterCount(); ++i) {
        const CRecordSchema &schema = document.GetRegister(i).Schema();
        // One required link to this register is enough to name the kind, and the break keeps it
        // from being named twice.
        for (int fieldId : schema.m_linkFields)
            if (const auto &field = schema.GetField(fieldId);
                i != reg.GetId() && field.flags & kRequiredField && field.link->targetRegister == reg.GetId()) {
                names.Add(schema.m_plural);
                break;
            }
    }
    return (names.IsEmpty() ? "" : "\nAssociated " + JoinNames(names) + " will also be automatically deleted.") +
           "\nAre you *absolutely* sure you want to do this?";
}

} // namespace

// Nobody else can take the links over, or the user chooses who does. FALSE: he thought better of it.
BOOL CRegister::AskForReplacement(CWnd *parent, int recordNo, int &replacement) {
    const CReferrers referrers(m_document, GetRecord(recordNo));
    // With nothing linked there is no more to ask, and the replacement stays as the caller has set
    // it.
    if (referrers.counts.IsEmpty())
        return TRUE;
    const CString &kind = m_schema.m_singular;
    const CString title = GetRecordTitle(recordNo), associated = JoinNames(referrers.associated);
    const CString theseLinks = referrers.linkCount == 1 ? "this link" : "these links";
    CString question = title + " is linked to " + JoinNames(referrers.counts) + ".\n";
    // The last record of its register has no other that could take its links, so the user can only
    // agree or refuse.
    if (GetRecordCount() == 1) {
        question += "By deleting this " + kind + " ";
        if (referrers.linkCount > 0)
            question += theseLinks + " will be removed" + (associated.IsEmpty() ? "" : ", and ");
        if (!associated.IsEmpty())
            question += "the " + associated + " will be deleted";
        return ConfirmDeletion(question + ".\n\nAre you sure you want to do this?");
    }

    question += "Do you wish to replace " + theseLinks + " with " + (referrers.linkCount == 1 ? "a link" : "links") +
                " to another " + kind + "?\n\n(e.g. you might want to do this if you have created duplicate " + kind +
                " entries by mistake, and you're in the process of deleting one)";
    const int answer = AskYesNoCancelWarningText(nullptr, nullptr, "%s", question.GetString());
    if (answer == IDYES) {
        CString prompt;
        prompt.Format("Please select the %s that is to replace existing links to %s '%s'.", kind.GetString(),
                      kind.GetString(), title.GetString());
        replacement = g_engineHost.pickRecord(
            *FindIndex("d-uniq"),
            {.excludedRecord = recordNo, .title = "Replace Link", .prompt = prompt, .parent = parent});
        // A choice that ends without a record calls off the whole deletion, not just the
        // replacement.
        return replacement != kNoRecord;
    }
    // Only a plain "no" goes on to delete the links; cancelling leaves everything as it is.
    if (answer != IDNO)
        return FALSE;
    question = "You are about to:\n- delete the " + kind + " '" + title + "'";
    if (!associated.IsEmpty())
        question += "\n- delete the associated " + associated;
    // The CString is needed because two plain literals can't be joined with "+".
    question += CString("\n- delete all ") + (associated.IsEmpty() ? "" : "other ") + "links to this " + kind +
                ".\n\nAre you absolutely sure you want to do this?";
    return ConfirmDeletion(question);
}

BOOL CRegister::DeleteRecord(CWnd *parent, CLock &lock, int recordNo) {
    // A lock from before would keep the lists from drawing while the questions are open. A new one
    // is taken only after the user has agreed, and it stays with the caller.
    lock.reset();
    int replacement = kNoRecord;
    // The order matters: the question about links comes only after the first "yes", and nothing
    // has been changed until both are answered.
    if (!AskYesNoWarningDefaultNoText(nullptr, nullptr, "Are you sure you want to remove the %s '%s' permanently?",
                                      m_schema.m_singular.GetString(), GetRecordTitle(recordNo).GetString()) ||
        !AskForReplacement(parent, recordNo, replacement))
        return FALSE;
    lock = std::make_unique<CViewRedrawLock>(&m_document);
    // The title for the caption has to be read now, while the record still exists.
    const auto progress = GetRecord(recordNo).m_backRefs.GetCount() < kLengthyLinks
                              ? std::make_unique<CProgress>()
                              : g_engineHost.showProgress({.caption = "Deleting " + GetRecordTitle(recordNo)});
    // DeleteRecordByNumber picks the progress up from this loan.
    const CProgressLoan loan(*progress);
    DeleteRecordByNumber(recordNo, replacement);
    return TRUE;
}

// All leave the indexes before the first is deleted; those that the user keeps return.
static int DeleteUntilCancelled(CRegister &reg, std::span<const int> recordNos) {
    constexpr char kCaption[] = "Deleting Records...";
    CRegistersDocument &document = reg.GetDocument();
    const int count = int(recordNos.size());
    auto progress = g_engineHost.showProgress({.caption = kCaption, .canCancel = true});
    progress->Start(0, count * CProgressLoan::kDeleteSteps);
    // Every chosen record is marked before the entries are suspended, so that one suspension
    // serves the whole run.
    for (int recordNo : recordNos)
        reg.m_indexes.Touch(recordNo);
    CIndexSuspension suspension(document);
    document.SuspendIndexEntries();
    int done = 0;
    while (done < count && !progress->IsCancelled()) {
        // Works from the end of the list: of 5 records, done = 1 takes recordNos[3].
        if (const int recordNo = recordNos[count - 1 - done]; reg.IsUsed(recordNo)) // some go with another one
            reg.DeleteRecordByNumber(recordNo);
        // A record that went with another one counts as done too, so the result is the number of
        // list entries dealt with. Trimming and progress wait for every hundredth.
        if (++done % kTrimInterval != 0)
            continue;
        // Deleting loads records into memory, and without this a long run would pile them up.
        document.TrimAllRegisters(FALSE);
        progress->Advance(kTrimInterval * CProgressLoan::kDeleteSteps);
    }
    // Closes the first window before the next one opens; assignment alone would make the new one
    // first.
    progress.reset();
    progress = g_engineHost.showProgress({.caption = kCaption, .message = "Rebuilding indexes..."});
    progress->Start(0, GetSuspensionSteps(reg));
    const CProgressLoan loan(*progress);
    // Ended by hand while the loan is in force: the loan is declared later and so would be gone
    // before the destructor of the suspension runs.
    suspension.End();
    return done;
}

BOOL CRegister::DeleteRecords(CWnd *parent, CLock &lock, CRegisterIndex &source, int currentRecord, int scope) {
    lock.reset();
    std::vector<int> recordNos;
    if (!g_engineHost.chooseRecords(source, currentRecord, scope, parent, recordNos) || recordNos.empty())
        return FALSE;
    // A single record takes the longer way, where its links can be given to another record. With
    // several, no replacement is offered and links that aren't required are removed.
    if (recordNos.size() == 1)
        return DeleteRecord(parent, lock, recordNos[0]);
    const int count = int(recordNos.size());
    if (!AskYesNoWarningDefaultNoText(nullptr, nullptr,
                                      "You are about to delete the details of %d %s in the current database.%s", count,
                                      m_schema.m_plural.GetString(), BuildAssociatedDeleteWarning(*this).GetString()))
        return FALSE;

    lock = std::make_unique<CViewRedrawLock>(&m_document);
    const int deleted = DeleteUntilCancelled(*this, recordNos);
    // After a cancelled run the lists are brought up to date here and the lock is given up, so
    // that they can draw behind the message. After a full run both are left to the caller.
    if (deleted < count) {
        m_document.UpdateAllViewsAndHistory();
        lock.reset();
        InfoBox(nullptr, 0, "%d of %d %s have been deleted.", deleted, count, m_schema.m_plural.GetString());
    }
    // TRUE also for a run that was cancelled part of the way; the lock is empty then.
    return deleted > 0;
}

void CRegister::DeleteRecordByNumber(int recordNo, int replacement) {
    // The deletion must not be mixed into the changes of an open transaction.
    Require(!m_document.IsTransactionOpen());
    const CViewRedrawLock lock(&m_document);
    // Called while the record can still be read; OnRecordRemoved below gets a number whose record
    // is gone.
    m_transientState->OnRecordRemoving(recordNo);
    // Pins the record, so that it stays in memory while its links are worked on.
    CRecordRef record(*this, recordNo);
    const CHostWaitCursor waitCursor(record->m_backRefs.GetCount() > kManyLinks);
    CIndexSuspension suspension(m_document);
    // Unlinking changes the records that refer to this one, so they are marked along with it, and
    // before the entries are suspended.
    m_indexes.Touch(recordNo);
    record->MarkReferrersTouched();
    m_document.SuspendIndexEntries();
    // Only when a caller has lent a progress. The total is made of the links to undo and the index
    // work in each register, so it must be known before either begins.
    if (CProgress *const progress = CProgressLoan::Get()) {
        int steps = record->m_backRefs.GetCount() * CProgressLoan::kLinkSteps;
        for (int i = 0; i < m_document.GetRegisterCount(); ++i)
            steps += GetSuspensionSteps(m_document.GetRegister(i));
        progress->Start(0, steps);
    }
    // Links from other records are settled first, then the links of this record to others. Both
    // need the record and its number to be still in place.
    record->UnlinkReferrers(replacement);

    record->UpdateLinkBackRefs(CRecord::RemoveLinks);
    m_indexes.RemoveRecord(recordNo, CIndexList::ImmediateIndexes);
    // The pin has to go before the record is removed from the store, and the reference must not be
    // used from here on.
    record.Clear();
    m_records.Remove(recordNo);
    // Freed only after the links and the stored record are gone, since a free number can be given
    // to a new record, which would inherit what still pointed to it.
    m_records.m_numbers.Free(recordNo);
    m_document.SetModifiedFlag();
    suspension.End();
    m_transientState->OnRecordRemoved(recordNo);
    m_document.RemoveRecordHistory(m_id, recordNo);
}
