/*
 * Runs a transaction on one register. BeginEdit puts a clone into the store and sets the original
 * aside; CommitEdit keeps that original as the old version when it is the record's first change,
 * and CancelEdit puts it back. Until Commit, only the immediate indexes follow the changes, while
 * back-references and deferred indexes wait. Commit works in phases: what Unlink touches is
 * counted by Withdraw, and its choice between a rebuild and single changes guides Settle, Rebuild
 * and Return. RollBack puts the old versions back and removes the added records.
 */
#include "db/storage/register_transaction.h"

#include "core/program/preferences.h"
#include "db/engine_host.h"
#include "db/index/index_builder.h"
#include "db/progress_loan.h"
#include "db/registers_document.h"
#include "db/view_redraw_lock.h"
#include "fields/links/reference_compare_data.h"
#include "fields/links/reference_match_data.h"
#include "platform/data/base/require.h"

#include <algorithm>

namespace {

constexpr int kTrimInterval = 100;

constexpr int kCommitError = 4, kRollBackError = 7; // numbers in messages

// After so many records of a phase.
void Pause(CRegistersDocument &document, BOOL forceTrim) {
    document.TrimAllRegisters(forceTrim);
    if (CProgress *const progress = CProgressLoan::Get())
        progress->Advance(kTrimInterval * CProgressLoan::kCommitSteps / 2); // Unlink and Settle
}

// Whoever opened them has failed.
void CancelOpenRecords(CRegister &reg) {
    CRegisterTransaction &transaction = reg.m_transaction;
    // Each call takes its number out of the set, which ends the loop at last and makes iterators
    // into the set invalid; so begin is asked anew.
    while (!transaction.m_openForEdit.IsEmpty())
        transaction.CancelEdit(reg.GetRecord(*transaction.m_openForEdit.begin()));
    while (!transaction.m_newNumbers.IsEmpty())
        transaction.Cancel(reg.GetRecord(*transaction.m_newNumbers.begin()));
}

std::unique_ptr<CRecord> Take(std::vector<std::unique_ptr<CRecord>> &records, int recordNo) {
    const auto found = std::find_if(records.begin(), records.end(),
                                    [recordNo](const auto &record) { return record->GetRecordNo() == recordNo; });
    Require(found != records.end());
    std::unique_ptr<CRecord> record = std::move(*found);
    records.erase(found);
    return record;
}

// The history does not report on itself. The excluded range goes by the order of the field numbers
// and includes both ends.
BOOL IsInHistory(const CRecordSchema &schema, int fieldId) {
    return (fieldId < field::DateCreated || fieldId > field::TimeUpdated) && fieldId != field::History &&
           !(schema.GetField(fieldId).flags & kHiddenField);
}

// Null means no change. An empty value counts like a missing one, so two empties are no change,
// and going from empty to filled is "added".
const char *DescribeChange(const CFieldValue *before, const CFieldValue *now) {
    const bool had = before && before->HasValue(), has = now && now->HasValue();
    if (had && has)
        return before->IsEqual(*now) ? nullptr : "updated";
    return had ? "deleted" : has ? "added" : nullptr;
}

CString GetHistoryTime() {
    CTimeOfDay now;
    now.SetNow();
    return CDate::Today().Format(g_strOutputDateFormat) + " " + now.Format() + ": ";
}

// Serves sort components and filter conditions alike. A field can get into the list more than
// once, which costs only a repeated comparison.
template <class Link, class Parts>
void AddLinkedFields(const CRegister &reg, const Parts &parts, const CRegister &target, std::vector<int> &fields) {
    for (int i = 0; i < parts.GetSize(); ++i)
        if (const auto *link = dynamic_cast<const Link *>(parts[i]);
            link && reg.LinkedRegister(link->m_fieldId) == &target)
            fields.push_back(link->GetNested()->m_fieldId);
}

// Those by which records that link to this register are sorted and chosen.
std::vector<int> ListFieldsSeenThroughLinks(const CRegister &target) {
    std::vector<int> fields;
    for (int i = 0; i < target.GetDocument().GetRegisterCount(); ++i) {
        const CRegister &reg = target.GetDocument().GetRegister(i);
        for (int k = 0; k < reg.m_indexes.GetSize(); ++k) {
            const CRegisterIndex &index = reg.m_indexes[k];
            AddLinkedFields<CReferenceFieldCompareData>(reg, index.m_sortOrder.m_components, target, fields);
            AddLinkedFields<CReferenceFieldMatchData>(reg, index.m_filter.m_conditions, target, fields);
        }
    }
    return fields;
}

// The history gets its line later, and what is computed may have changed with anything.
bool HasChangedOneOf(const std::vector<int> &fields, const CRecord &record) {
    return std::ranges::any_of(fields, [&record](int fieldId) {
        return fieldId == field::History || !record.GetSchema().m_storedFields.Contains(fieldId) ||
               DescribeChange(record.FindFieldValue(fieldId, CommittedValue), record.FindFieldValue(fieldId));
    });
}

} // namespace

void CRegisterTransaction::Begin(int mode) {
    m_isOpen = true;
    m_mode = mode;
    // RollBack puts this copy back, which undoes at once all numbers given out since.
    m_oldNumbers = m_register.m_records.m_numbers;
}

// What was confirmed stays in the records.
void CRegisterTransaction::Reset() {
    CancelOpenRecords(m_register);
    for (const CEntryNoSet *changes : {&m_added, &m_changed})
        for (int recordNo : *changes) {
            // Loaded first, as MarkDirty passes over a slot without an object.
            CRecord &record = m_register.GetRecord(recordNo);
            record.m_committedValues.DeleteAll();
            record.m_hasCommittedValues = false;
            m_register.m_records.MarkDirty(recordNo);
        }
    m_isOpen = false;
    for (CEntryNoSet *set : {&m_added, &m_changed, &m_pendingAdded, &m_pendingChanged})
        set->Clear();
    m_oldVersions.clear();
    m_pagedVersions.clear();
}

// Records being made.

void CRegisterTransaction::OnCreated(CRecord &record) {
    record.m_isNew = true;
    // A copy has neither the links nor the past of its original.
    record.m_isEditing = record.m_hasCommittedValues = false;
    record.m_backRefs.Clear();
    record.m_changes.DeleteAll();
    record.m_committedValues.DeleteAll();
    m_newNumbers.Add(record.GetRecordNo());
}

void CRegisterTransaction::Store(CRecord &record) {
    Require(m_newNumbers.Contains(record.GetRecordNo()));
    CRegistersDocument &document = m_register.GetDocument();
    const CViewRedrawLock lock(&document);
    const int recordNo = record.GetRecordNo();
    ++document.m_changeCounter;
    record.BeforeStore(m_mode);
    record.m_isNew = false;
    m_newNumbers.Remove(recordNo);
    m_added.Add(recordNo);
    m_pendingAdded.Add(recordNo);
    // The deferred indexes get the record only when the transaction is committed, in CommitRecords
    // or by a rebuild.
    m_register.m_indexes.InsertRecord(recordNo, CIndexList::ImmediateIndexes, ValueBeforeEdit);
    document.SetModifiedFlag();
    m_register.GetTransientState().OnRecordStored(recordNo);
}

void CRegisterTransaction::Cancel(CRecord &record) {
    Require(m_newNumbers.Contains(record.GetRecordNo()));
    const CViewRedrawLock lock(&m_register.GetDocument());
    // The number is copied out, since removing the record destroys the object that the parameter
    // refers to. Callers must not use it afterwards.
    const int recordNo = record.GetRecordNo();
    m_newNumbers.Remove(recordNo);
    m_register.m_records.Remove(recordNo);
    m_register.m_records.m_numbers.Free(recordNo);
}

// Records being edited.

CRecord *CRegisterTransaction::BeginEdit(int recordNo) {
    Require(m_isOpen);
    if (IsRecordOpen(recordNo))
        return nullptr;
    m_openForEdit.Add(recordNo);
    const CViewRedrawLock lock(&m_register.GetDocument());
    std::unique_ptr<CRecord> copy(m_register.GetRecord(recordNo).Clone());
    // Taken before the move; only the ownership changes hands, so the reference stays good while
    // the store has the object.
    CRecord &edited = *copy;
    edited.m_isEditing = true;
    // A record added in this transaction has no committed values to go back to, so SettleChanges
    // collects none for it.
    edited.m_hasCommittedValues = !m_added.Contains(recordNo);
    m_beforeEdit.push_back(m_register.m_records.Replace(std::move(copy)));
    return &edited;
}

void CRegisterTransaction::CommitEdit(CRecord &copy) {
    Require(m_openForEdit.Contains(copy.GetRecordNo()));
    CRegistersDocument &document = m_register.GetDocument();
    const CViewRedrawLock lock(&document);
    const int recordNo = copy.GetRecordNo();
    ++document.m_changeCounter;
    copy.BeforeCommitEdit(m_mode);
    m_openForEdit.Remove(recordNo);
    std::unique_ptr<CRecord> before = Take(m_beforeEdit, recordNo);
    // Only the state before the transaction is worth keeping. When record 17 is edited twice, the
    // first edit adds it to m_changed and keeps its original; the second finds it there, and the
    // version in between is dropped on return. For an added record, m_changed is not even asked.
    if (!m_added.Contains(recordNo) && m_changed.Add(recordNo))
        KeepOldVersion(std::move(before));
    if (!m_pendingAdded.Contains(recordNo))
        m_pendingChanged.Add(recordNo);

    // The entry still stands by the values before the edit. Others may be open too, so that everything goes by those;
    // for this record they are the new ones as soon as its changes are settled.
    m_register.m_indexes.RemoveRecord(recordNo, CIndexList::ImmediateIndexes, ValueBeforeEdit);
    SettleChanges(copy);
    m_register.m_indexes.InsertRecord(recordNo, CIndexList::ImmediateIndexes, ValueBeforeEdit);
    document.SetModifiedFlag();
    m_register.GetTransientState().OnRecordChanged(recordNo);
}

// The first value that a field had in this transaction is its committed one.
void CRegisterTransaction::SettleChanges(CRecord &record) {
    CFieldValueArray changes = std::exchange(record.m_changes, {});
    record.m_isEditing = false;
    // If a field goes from 5 to 6 and in a later edit to 7, the first change brings 5 and is kept;
    // the second brings 6, finds the field there and is passed over.
    for (int i = 0; i < changes.GetSize() && record.m_hasCommittedValues; ++i)
        if (!record.m_committedValues.FindById(changes[i]->m_fieldId))
            record.m_committedValues.Add(std::unique_ptr<CFieldValue>(changes[i]->Clone()));
}

void CRegisterTransaction::CancelEdit(CRecord &copy) {
    Require(m_openForEdit.Contains(copy.GetRecordNo()));
    const CViewRedrawLock lock(&m_register.GetDocument());
    const int recordNo = copy.GetRecordNo();
    m_openForEdit.Remove(recordNo);
    // Replace returns the edited copy, which is destroyed at once, so the parameter is dead after
    // this.
    m_register.m_records.Replace(Take(m_beforeEdit, recordNo));
}

// Old versions.

void CRegisterTransaction::KeepOldVersion(std::unique_ptr<CRecord> record) {
    // With a limit of 1000, the first 1000 versions stay in memory and later ones go to the file.
    // If writing fails, the version joins those in memory.
    std::int64_t place = -1;
    if (int(m_oldVersions.size()) >= m_register.m_records.GetLimit())
        place = m_register.GetDocument().GetPagingFile().Write(*record);
    if (place >= 0)
        m_pagedVersions.push_back(place);
    else
        m_oldVersions.push_back(std::move(record));
}

template <class Use> void CRegisterTransaction::ForEachOldVersion(int firstError, BOOL forceTrim, Use use) {
    CRegistersDocument &document = m_register.GetDocument();
    int count = 0;
    // The use owns the version and frees it or passes it on. Pause may trim the stores, so a use
    // must not keep references to loaded records beyond its call.
    const auto useOne = [&](std::unique_ptr<CRecord> record) {
        use(std::move(record));
        if (++count % kTrimInterval == 0)
            Pause(document, forceTrim);
    };
    std::vector<std::unique_ptr<CRecord>> versions = std::exchange(m_oldVersions, {}); // gone also after an error
    for (std::unique_ptr<CRecord> &record : versions)
        useOne(std::move(record));
    for (std::int64_t place : std::exchange(m_pagedVersions, {}))
        useOne(document.GetPagingFile().Read(m_register, place, firstError));
}

// The phases.

void CRegisterTransaction::Commit(Phase phase, BOOL forceTrim) {
    constexpr int kNoticeable = 199;
    CIndexList &indexes = m_register.m_indexes;
    const CHostWaitCursor wait(indexes.GetTouchedCount() > kNoticeable);
    switch (phase) {
    case Unlink:
        ForgetOldLinks(forceTrim);
        break;
    case Withdraw:
        // Counted after Unlink, which touches the records with old versions and, where needed,
        // those that link to them. The result is kept, because Settle, Rebuild and Return must all
        // go the same way.
        m_rebuildsIndexes =
            IsRebuildCheaper(m_register, m_added.GetSize() + indexes.GetTouchedCount(), m_register.GetRecordCount());
        // This has to come before Settle, which deletes the committed values.
        if (!m_rebuildsIndexes)
            indexes.TakeTouchedOutOfIndexes(forceTrim);
        break;
    case Settle:
        CommitRecords(forceTrim);
        break;
    case Rebuild:
        if (m_rebuildsIndexes)
            indexes.Rebuild(CIndexList::DeferredIndexes, CProgressLoan::Get(), forceTrim);
        End();
        break;
    case Return:
        // Without a rebuild, what Withdraw took out goes back in, now that the records are
        // settled.
        if (!m_rebuildsIndexes)
            indexes.PutTouchedIntoIndexes(forceTrim);
        indexes.ClearTouched();
        m_register.GetDocument().TrimAllRegisters(forceTrim);
    }
}

void CRegisterTransaction::ForgetOldLinks(BOOL forceTrim) {
    const std::vector<int> seenFields = ListFieldsSeenThroughLinks(m_register);
    ForEachOldVersion(kCommitError, forceTrim, [&](std::unique_ptr<CRecord> record) {
        const int recordNo = record->GetRecordNo();
        if (HasChangedOneOf(seenFields, m_register.GetRecord(recordNo))) // a popular sire has thousands of puppies
            record->MarkReferrersTouched();
        // Takes away the links of the old version; CommitRecords adds those of the present one. A
        // link that did not change is thus removed and set again.
        record->UpdateLinkBackRefs(CRecord::RemoveLinks);
        m_register.m_indexes.Touch(recordNo);
    });
}

void CRegisterTransaction::CommitRecords(BOOL forceTrim) {
    const auto commitEach = [&](CEntryNoSet &records, auto commitOne) {
        int count = 0;
        for (int recordNo : records.GetSorted()) { // then each cluster is packed once
            CRecord &record = m_register.GetRecord(recordNo);
            // Marked before the next Pause, which may trim: an unmarked object could be freed and
            // its changes with it.
            m_register.m_records.MarkDirty(recordNo);
            record.UpdateLinkBackRefs(CRecord::AddLinks);
            commitOne(record);
            if (++count % kTrimInterval == 0)
                Pause(m_register.GetDocument(), forceTrim);
        }
        records.Clear();
    };
    const BOOL keepsHistory = g_bMaintainHistoryField;
    commitEach(m_changed, [&](CRecord &record) {
        // The history compares with the committed values, so its lines are written before those
        // are deleted.
        if (keepsHistory)
            AppendHistory(record);
        record.m_committedValues.DeleteAll();
        record.m_hasCommittedValues = false;
    });
    m_pendingChanged.Clear();
    commitEach(m_added, [&](CRecord &record) {
        if (keepsHistory)
            record.SetText(field::History, GetHistoryTime() + "record created");
        // Changed records are left to Return; added ones were not in the deferred indexes before
        // and need only this insertion.
        if (!m_rebuildsIndexes)
            m_register.m_indexes.InsertRecord(record.GetRecordNo(), CIndexList::DeferredIndexes);
    });
    m_pendingAdded.Clear();
}

void CRegisterTransaction::AppendHistory(CRecord &record) {
    const CRecordSchema &schema = m_register.Schema();
    CString history = record.GetText(field::History);
    for (int fieldId : schema.m_storedFields) {
        if (!IsInHistory(schema, fieldId))
            continue;
        const char *change =
            DescribeChange(record.FindFieldValue(fieldId, CommittedValue), record.FindFieldValue(fieldId));
        // One line for each changed field, with a line break in front except when the history is
        // still empty.
        if (change)
            history +=
                (history.IsEmpty() ? "" : "\r\n") + GetHistoryTime() + m_register.GetFieldLabel(fieldId) + " " + change;
    }
    record.SetText(field::History, history);
}

void CRegisterTransaction::RollBack(BOOL forceTrim) {
    CRecordStore &records = m_register.m_records;
    CIndexList &indexes = m_register.m_indexes;
    // Open edits go first: cancelled later, they would put a state from within the transaction
    // over the old version.
    CancelOpenRecords(m_register);
    const bool rebuildsIndexes = IsRebuildCheaper(m_register, GetChangeCount(), m_oldNumbers.GetCount());
    ForEachOldVersion(kRollBackError, forceTrim, [&](std::unique_ptr<CRecord> record) {
        const int recordNo = record->GetRecordNo();
        // The entry is taken out while the store still has the present values, and put in again
        // once the old ones are back.
        if (!rebuildsIndexes)
            indexes.RemoveRecord(recordNo, CIndexList::ImmediateIndexes);
        records.Replace(std::move(record));
        if (!rebuildsIndexes)
            indexes.InsertRecord(recordNo, CIndexList::ImmediateIndexes);
    });
    m_changed.Clear();
    m_pendingChanged.Clear();
    for (int recordNo : m_added) {
        if (!rebuildsIndexes)
            indexes.RemoveRecord(recordNo, CIndexList::ImmediateIndexes);
        // The numbers need no freeing one by one, as the old map replaces them all below.
        records.Remove(recordNo);
    }
    m_added.Clear();
    m_pendingAdded.Clear();
    records.m_numbers = m_oldNumbers;
    // Last, so that the rebuild finds the old records and numbers in place.
    if (rebuildsIndexes)
        indexes.Rebuild(CIndexList::ImmediateIndexes, nullptr, forceTrim);
}
