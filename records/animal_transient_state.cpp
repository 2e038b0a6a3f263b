/*
 * Keeps the father and mother of the dogs in tables on which CAncestry works, and lists of the
 * titles, breeds and varieties in use. A changed record leads to SetParents, which updates the
 * tables, drops the ancestry results drawn from them and, inside a transaction, notes the old
 * parents for a roll-back. The tables are filled by Serialize or, for an old stored form, by
 * Rebuild. The word lists wait for the first request.
 */
#include "records/animal_transient_state.h"

#include "core/program/errors.h"
#include "core/texts/compare.h"
#include "core/texts/texts.h"
#include "db/engine_host.h"
#include "db/register.h"
#include "fields/base/stored_block.h"
#include "records/read_field.h"

#include <unordered_set>

static constexpr CStoredBlock kBlock{0xA5, 0, 8028, 8069};
static constexpr int kNoticeable = 100; // so many dogs take a moment to read

// Ancestry.

CInbreedingResult CAnimalTransientState::GetInbreeding(int recordNo, int generations) {
    if (m_isActive || recordNo == kNoRecord)
        return {};
    CInbreedingResult result = m_ancestry.Analyse(recordNo, generations);
    if (result.loopEnd > 0)
        result.report = DescribeLoop(m_ancestry.FindLoop(recordNo, result.generations));
    return result;
}

CString CAnimalTransientState::CheckLoopText(int recordNo, int generations) {
    const CAncestorLoop loop = m_ancestry.FindLoop(recordNo, generations);
    return loop.end == 0 ? CString() : ReplaceChar(DescribeLoop(loop).View(), '\n', " ");
}

CString CAnimalTransientState::DescribeLoop(const CAncestorLoop &loop) const {
    CString text;
    text.Format("Circularity detected, G%d-%d:", loop.start, loop.end);
    // The loop is closed by naming its first dog again; path[end] is not read. With start 1 and
    // end 3, and A and B at 1 and 2, the lines after the heading are "A-> " and "B-> A".
    for (int i = loop.start; i < loop.end; ++i)
        text += "\n" + m_register.GetRecordTitle(loop.path[i]) + "-> ";
    return text + m_register.GetRecordTitle(loop.path[loop.start]) + "\n";
}

// The parent tables follow every change.

void CAnimalTransientState::SetParents(int recordNo, int father, int mother) {
    const CParents old{recordNo, GetFather(recordNo), GetMother(recordNo)};
    // Unchanged parents stop here, which saves the ancestry results and keeps the roll-back list
    // short.
    if (old.father == father && old.mother == mother)
        return;
    if (m_isActive)
        m_oldParents.push_back(old);
    m_parents.Set(recordNo, father, mother);
    m_ancestry.Reset();
}

void CAnimalTransientState::RollBackTransaction() {
    CRegTransientState::RollBackTransaction();
    // SetParents appends to this same list while m_isActive is set, so the transaction must have
    // ended before the loop. Going backwards matters when a dog changed twice: fathers 3, 5 and 8
    // leave the notes 3 and 5, and the loop sets 5 and then 3.
    for (auto old = m_oldParents.rbegin(); old != m_oldParents.rend(); ++old)
        SetParents(old->recordNo, old->father, old->mother);
    m_oldParents.clear();
}

void CAnimalTransientState::CommitTransaction(int mode) {
    CRegTransientState::CommitTransaction(mode);
    m_oldParents.clear();
}

void CAnimalTransientState::OnRecordStored(int recordNo) { OnRecordChanged(recordNo); }

void CAnimalTransientState::OnRecordChanged(int recordNo) {
    // The links are read back from the register, so it must hold the new values by now.
    SetParents(recordNo, ReadLink(m_register, recordNo, field::Father), ReadLink(m_register, recordNo, field::Mother));
    if (m_words)
        AddWords(recordNo);
}

// Goes through SetParents, so a roll-back brings the parents back. The dog's words stay in the
// lists.
void CAnimalTransientState::OnRecordRemoved(int recordNo) { SetParents(recordNo, kNoRecord, kNoRecord); }

BOOL CAnimalTransientState::AgreesWith(int recordNo, const CPackedLinks &links) const {
    return GetFather(recordNo) == links[kFatherRole] && GetMother(recordNo) == links[kMotherRole];
}

void CAnimalTransientState::Rebuild() {
    m_parents.Reset();
    m_ancestry.Reset();
    CFieldValuePtr father, mother;
    m_register.ForEachRecordNo([&](int recordNo) {
        father.Load(m_register, recordNo, field::Father);
        mother.Load(m_register, recordNo, field::Mother);
        // Set directly, past the roll-back list. An empty link becomes kNoRecord.
        m_parents.Set(recordNo, father.GetInt(kNoRecord), mother.GetInt(kNoRecord));
    });
}

// The stored form.

void CAnimalTransientState::Serialize(CArchive &archive) {
    CRegTransientState::Serialize(archive);
    ExchangeBlockHead(archive, kBlock);
    archive.BeginCrcSection();
    m_parents.Serialize(archive);
    if (!archive.EndCrcSection())
        ThrowArchiveException(CArchiveException::generic, archive.GetFileName());
    // Results drawn from the earlier tables would be wrong after a load.
    m_ancestry.Reset();
}

void CAnimalTransientState::LoadOldFormat(CArchive &) {
    constexpr int kLengthy = 1000;
    std::unique_ptr<CProgress> progress;
    if (m_register.GetRecordCount() > kLengthy)
        progress = g_engineHost.showProgress(
            {.caption = {},
             .message = "Building sire/dam linkage table. This is a one-time only operation that is required after "
                        "opening an old database.\n... please wait"});
    // Nothing is read from the archive: the parents come from the records.
    Rebuild();
}

// Words in use.

namespace {

CString GetWord(CRegister &reg, CFieldValuePtr &value, int recordNo, int fieldId) {
    CString word;
    value.Load(reg, recordNo, fieldId);
    value.GetText(word);
    TrimString(word);
    return word;
}

CStringArray CollectWords(CRegister &reg, int fieldId, bool capitalise) {
    std::unordered_set<std::string> known;
    CStringArray words;
    CFieldValuePtr value;
    reg.ForEachRecordNo([&](int recordNo) {
        const CString word = GetWord(reg, value, recordNo, fieldId);
        if (!word.IsEmpty() && known.emplace(word.View()).second)
            words.Add(capitalise ? CapitaliseName(word.View()) : word);
    });
    SortStringArray(words, false);
    // Different spellings can become the same through CapitaliseName, which the set above does not
    // see. Sorting has put them side by side, as the removal needs.
    RemoveAdjacentDuplicates(words, false);
    return words;
}

} // namespace

CAnimalTransientState::CWordsInUse &CAnimalTransientState::GetWords() {
    if (!m_words) {
        const CHostWaitCursor wait(m_register.GetRecordCount() > kNoticeable);
        m_words = std::make_unique<CWordsInUse>(CWordsInUse{CollectWords(m_register, field::Title, false),
                                                            CollectWords(m_register, field::Breed, true),
                                                            CollectWords(m_register, field::Variety, true)});
    }
    return *m_words;
}

// A new breed is listed with capitals, a new variety as it was typed.
void CAnimalTransientState::AddWords(int recordNo) {
    const auto add = [](CStringArray &words, const CString &word) {
        // A negative place means the word is absent and encodes where it belongs: -1 stands for
        // position 0 and -3 for position 2. Inserting there keeps the order that the next search
        // depends on.
        if (const int place = BinarySearchFirst(words, word.View(), false); place < 0 && !word.IsEmpty())
            words.InsertAt(-place - 1, word);
    };
    CFieldValuePtr value;
    add(m_words->titles, GetWord(m_register, value, recordNo, field::Title));
    add(m_words->breeds, CapitaliseName(GetWord(m_register, value, recordNo, field::Breed).View()));
    add(m_words->varieties, GetWord(m_register, value, recordNo, field::Variety));
}
