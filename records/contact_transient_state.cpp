/*
 * Answers questions that take all contacts to answer, from caches that are filled on first use:
 * which contact has a kennel name, and which titles occur. Storing, changing or removing a contact
 * discards the map of names, while titles are added one by one to a list that is already built.
 * When contacts are committed, kennel names they did not have before are queued, and each is
 * offered to the user together with the dogs it fits, first as breeder and then as owner. A
 * separate check reports names that several contacts share.
 */
#include "records/contact_transient_state.h"

#include "core/program/messages.h"
#include "core/texts/compare.h"
#include "core/texts/texts.h"
#include "db/engine_host.h"
#include "db/index/index_builder.h"
#include "db/registers_document.h"
#include "db/transaction.h"
#include "fields/base/field_value_ptr.h"
#include "records/read_field.h"
#include "records/text_conditions.h"

namespace {

constexpr int kLongWork = 100; // contacts
constexpr int kTrimInterval = 100;

// Storing and looking up must both go through this key, or "Foo" and "FOO" would count as two
// kennels.
std::string GetPrefixKey(CString name) {
    name.MakeUpper();
    return name.GetString();
}

// How dogs are named after a kennel: "Foo Bar" and "Foo's Best" were bred there, "Lady of Foo" lives there.
struct CNaming {
    int linkField;
    const char *before[2], *after[2]; // the name of the kennel
    int matchMode;
    const char *index, *question;
};
// For the kennel "Foo" the first row looks for names that start with "Foo " and then "Foo's ", the
// second for names that end with " of Foo" and then " von Foo". The blanks matter: without them
// "Football" would match too. OfferPrefixes picks a row by its position, so breeder has to stay
// first.
constexpr CNaming kNamings[] = {
    {field::Breeder,
     {"", ""},
     {" ", "'s "},
     kMatchStart,
     "s-a-all-byname",
     "Do you want to automatically set the ~breeder~ of all ~animals~ (%d) that currently have no ~breeder~ set up, "
     "but whose name starts with the ~cattery~ name '%s', to be %s?"},
    {field::Owner,
     {" of ", " von "},
     {"", ""},
     kMatchEnd,
     "s-a-all-byrighttoleftname",
     "Do you want to automatically set the ~owner~ of all ~animals~ (%d) that currently have no ~owner~ set up, but "
     "whose name uses the ~cattery~ name '%s' as an affix, to be %s?"},
};

std::vector<int> FindAnimals(CRegister &animals, const CNaming &naming, const CString &prefix) {
    std::vector<int> found;
    CRegisterIndex *const index = animals.FindIndex(naming.index);
    CFieldValuePtr link;
    // One pass for each way of writing the name. No name can fit both patterns of a row, so the
    // passes do not overlap. A missing index gives an empty result.
    for (int i = 0; i < 2 && index; ++i) {
        CEntryMatchData filter;
        AddTextCondition(filter, field::Name, naming.before[i] + prefix + naming.after[i], naming.matchMode);
        for (int recordNo : FindMatches(*index, filter, CommittedValue))
            if (!link.Load(animals, recordNo, naming.linkField)->HasValue())
                found.push_back(recordNo);
    }
    return found;
}

void LinkAnimals(CRegister &animals, const std::vector<int> &recordNos, int linkField, int contact) {
    constexpr std::size_t kLengthyWork = 1000; // dogs
    const CHostWaitCursor waitCursor;
    // Below 1000 dogs a plain CProgress stands in, so the loop can report its progress without
    // asking which one it has.
    const auto progress =
        recordNos.size() < kLengthyWork
            ? std::make_unique<CProgress>()
            : g_engineHost.showProgress({.caption = "Setting " + animals.GetFieldLabel(linkField) + "..."});
    progress->Start(0, int(recordNos.size()));
    int count = 0;
    for (int recordNo : recordNos) {
        // A dog that cannot be edited is passed over, and the others are still linked.
        CRecord *const copy = animals.BeginEdit(recordNo);
        if (!copy)
            continue;
        copy->SetReference(linkField, contact);
        copy->StampUpdated();
        animals.CommitEdit(*copy);
        // Counts the dogs that were really changed. With 250 of them, the records are trimmed and
        // the progress moves on after 100 and 200.
        if (++count % kTrimInterval != 0)
            continue;
        animals.TrimUnpackedRecords(TRUE);
        progress->Advance(kTrimInterval);
    }
}

} // namespace

// Names of kennels.

CStringArray CContactTransientState::SplitPrefixes(const CString &text) {
    CStringArray names;
    // Commas within brackets do not split, so "Foo, Jones (Kennels, Ltd)" gives the two names
    // "Foo" and "Jones (Kennels, Ltd)".
    SplitText(text, names, ",", kTrimItems, -1, '(', ')');
    return names;
}

void CContactTransientState::BuildPrefixMap() {
    const CHostWaitCursor waitCursor(m_register.GetRecordCount() > kLongWork);
    m_prefixes.clear();
    m_longestPrefixSpaces = 0;
    CFieldValuePtr value;
    m_register.ForEachRecordNo([&](int recordNo) {
        if (!value.Load(m_register, recordNo, field::Prefixes)->HasValue())
            return;
        for (const CString &name : SplitPrefixes(value->GetText())) {
            // If several contacts have the same name, the one visited last keeps it.
            m_prefixes[GetPrefixKey(name)] = recordNo;
            const int spaces = int(std::count(name.View().begin(), name.View().end(), ' '));
            // Takes the highest number of blanks in any one name, however long the names are: "Foo
            // Bar Baz" counts 2 and outdoes a longer name of a single word.
            m_longestPrefixSpaces = std::max(m_longestPrefixSpaces, spaces);
        }
    });
    m_hasPrefixes = true;
}

int CContactTransientState::LookUpPrefix(const CString &name) {
    if (!m_hasPrefixes)
        BuildPrefixMap();
    const auto found = m_prefixes.find(GetPrefixKey(name));
    return found == m_prefixes.end() ? kNoRecord : found->second;
}

int CContactTransientState::GetLongestPrefixSpaces() {
    if (!m_hasPrefixes)
        BuildPrefixMap();
    return m_longestPrefixSpaces;
}

// New names are offered to the dogs that are called after them.

void CContactTransientState::QueueNewPrefixes(const CEntryNoSet &added, const CEntryNoSet &changed) {
    for (int recordNo : changed) {
        // The committed text is what the contact had before this change. Going from "Foo" to "Foo,
        // Bar" therefore queues "Bar" alone.
        const CStringArray before = SplitPrefixes(ReadText(m_register, recordNo, field::Prefixes, CommittedValue));
        for (const CString &name : SplitPrefixes(ReadText(m_register, recordNo, field::Prefixes)))
            if (FindInStringArray(before, name, false) < 0)
                m_newPrefixes.push_back({name, recordNo});
    }
    for (int recordNo : added)
        for (const CString &name : SplitPrefixes(ReadText(m_register, recordNo, field::Prefixes)))
            m_newPrefixes.push_back({name, recordNo});
}

void CContactTransientState::OfferPrefixes(int linkField) {
    // The comparison serves as the row number: 1 for the owner, 0 for the breeder.
    const CNaming &naming = kNamings[linkField == field::Owner];
    CRegister &animals = m_register.GetDocument().GetRegister(kAnimalRegister);
    // Lives through the whole loop, so that a "yes to all" also covers the names that follow. Each
    // call starts afresh, and an answer about breeders does not carry over to owners.
    int answer = IDYES;
    for (std::size_t i = 0; i < m_newPrefixes.size(); ++i) {
        // These are references into the queue, which must not grow or shrink while the loop runs.
        const auto &[name, contact] = m_newPrefixes[i];
        const std::vector<int> found = FindAnimals(animals, naming, name);
        if (found.empty())
            continue;
        const CString title = m_register.GetRecordTitle(contact);
        const auto ask = [&](const auto &question) {
            return question(nullptr, 0, naming.question, int(found.size()), name.GetString(), title.GetString());
        };
        const bool isLast = i + 1 == m_newPrefixes.size();
        // The last name in the queue gets a plain yes or no, as there is nothing left for "all" to
        // cover. After "yes to all" no further question is put, not even for the last.
        if (answer != IDYESTOALL)
            answer = !isLast ? ask(AskYesToAll) : int(ask(AskYesNo) ? IDYES : IDNO);
        if (answer == IDNOTOALL)
            return;
        if (answer == IDYES || answer == IDYESTOALL)
            LinkAnimals(animals, found, linkField, contact);
    }
}

void CContactTransientState::NotifyCommit(int mode, const CEntryNoSet &added, const CEntryNoSet &changed) {
    m_newPrefixes.clear();
    if (mode != CTransaction::Bulk)
        QueueNewPrefixes(added, changed);
}

void CContactTransientState::Propagate(int mode, const CEntryNoSet &added, const CEntryNoSet &changed) {
    // Bulk work would otherwise stop for questions about every kennel it brings in.
    if (mode == CTransaction::Bulk)
        return;
    QueueNewPrefixes(added, changed);
    OfferPrefixes(field::Breeder);
    OfferPrefixes(field::Owner);
    // Both offers read the same queue, so it is emptied after the second.
    m_newPrefixes.clear();
}

// Titles.

const CStringArray &CContactTransientState::GetTitlesInUse() {
    if (m_hasTitles)
        return m_titlesInUse;
    const CHostWaitCursor waitCursor(m_register.GetRecordCount() > kLongWork);
    m_titlesInUse.RemoveAll();
    m_register.ForEachRecordNo([this](int recordNo) { AddTitleInUse(recordNo); });
    m_hasTitles = true;
    return m_titlesInUse;
}

void CContactTransientState::AddTitleInUse(int recordNo) {
    CString title = ReadText(m_register, recordNo, field::ContactTitle);
    title.Trim();
    if (title.IsEmpty())
        return;
    // A negative result tells where the title belongs: -1 means place 0 and -3 means place 2.
    // Inserting there keeps the list sorted, as the next search needs, and a title already found
    // is not added again.
    if (const int place = BinarySearchFirst(m_titlesInUse, title, false); place < 0)
        m_titlesInUse.InsertAt(-place - 1, title);
}

// Changes.

void CContactTransientState::OnRecordStored(int recordNo) {
    // The map is dropped, not patched, because the old names of a changed contact are not known
    // here.
    m_hasPrefixes = false;
    if (m_hasTitles)
        AddTitleInUse(recordNo);
}
void CContactTransientState::OnRecordChanged(int recordNo) { OnRecordStored(recordNo); }
void CContactTransientState::OnRecordRemoved(int) { m_hasPrefixes = false; }
void CContactTransientState::Rebuild() { m_hasPrefixes = m_hasTitles = false; }
void CContactTransientState::RollBackTransaction() {
    CRegTransientState::RollBackTransaction();
    m_hasPrefixes = false;
}

// The check for names that two contacts have.

void CContactTransientState::ListChecks(std::vector<CCheckChoice> &choices) const {
    choices.push_back({"Detect duplicate ~cattery~ names in contact records", DuplicatePrefixes});
}

BOOL CContactTransientState::RunChecks(CProgress &progress, UINT flags, CStringArray &findings) {
    if (!(flags & DuplicatePrefixes))
        return CRegTransientState::RunChecks(progress, flags, findings);
    std::unordered_map<std::string, int> owners; // the first of each name
    const CString sameName = ExpandTerms("' both have the same ~cattery~ name '");
    for (int recordNo = 0; (recordNo = m_register.m_records.m_numbers.FindNextUsed(recordNo)) != kNoRecord;
         ++recordNo) {
        progress.Advance();
        // Findings gathered before the user cancels stay in the list.
        if (progress.IsCancelled())
            return FALSE;
        for (const CString &name : SplitPrefixes(ReadText(m_register, recordNo, field::Prefixes)))
            if (const auto [owner, isNew] = owners.try_emplace(GetPrefixKey(name), recordNo); !isNew)
                findings.Add("E'" + m_register.GetRecordTitle(recordNo) + "' and '" +
                             m_register.GetRecordTitle(owner->second) + sameName + name + "'");
    }
    return TRUE;
}
