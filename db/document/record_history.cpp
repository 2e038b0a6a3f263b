/*
 * Keeps the places that Go Back and Go Forward lead to, and stores single places in an archive.
 * m_current is the place on show, which PushHistory adds to m_places when it is left. m_position
 * is the size after a place was added, and after a step back or forward the index of the place
 * returned. Whatever removes places has to shift m_position with them.
 */
#include "db/document/record_history.h"

#include "core/terms/terms.h"
#include "core/texts/texts.h"
#include "db/registers_document.h"
#include "fields/base/stored_block.h"

#include <utility>

static constexpr WORD kMark = 0xFD15;
static constexpr WORD kVersion = 0;
static constexpr char kSubset[] = "subset";

void CRecordHistoryElement::Serialize(CArchive &archive) {
    if (archive.IsStoring()) {
        // A registerNo of -1 goes out as FFFFFFFF and turns into -1 again through int when read.
        archive << kMark << kVersion << DWORD(registerNo) << DWORD(recordNo) << indexName;
        return;
    }
    *this = CRecordHistoryElement();
    WORD mark, version;
    DWORD storedRegister, storedRecord;
    CString storedIndex;
    archive >> mark;
    if (mark != kMark)
        ThrowFileFormatError(8057, 1);
    archive >> version;
    if (version != kVersion)
        ThrowFileFormatError(8100, 2);
    archive >> storedRegister >> storedRecord >> storedIndex;
    *this = {int(storedRegister), storedIndex, int(storedRecord)};
}

void CRecordHistory::Reset() {
    m_isUpdating = false;
    m_places.clear();
    m_position = 0;
    m_current = CRecordHistoryElement();
}

void CRecordHistory::RecordHistoryPosition(const CRecordHistoryElement &shown) {
    if (m_isUpdating)
        return;
    // With nothing shown (-1) m_current stays, so it is still added when another place appears.
    if (shown.registerNo >= 0) {
        if (m_current.registerNo >= 0 && m_current != shown)
            PushHistory(m_current);
        m_current = shown;
        TrimHistory();
    }
    RemoveIf([this](const CRecordHistoryElement &place) {
        return !m_document.GetRegister(place.registerNo).IsUsed(place.recordNo);
    });
}

CRecordHistoryElement CRecordHistory::GoToHistoryPosition(int position, const CRecordHistoryElement &shown) {
    if (!CanGoForward() && shown.registerNo >= 0)
        PushHistory(shown);
    // Set before trimming, which may shift it: with 16 places and a step back to 15, the push
    // makes 17, trimming drops the oldest, and m_places[14] is the place asked for.
    m_position = position;
    TrimHistory();
    return Leave(m_position);
}

// What is shown now is not noted again when the new place appears.
CRecordHistoryElement CRecordHistory::Leave(int position) {
    m_current = CRecordHistoryElement();
    return m_places[position];
}

void CRecordHistory::PushHistory(const CRecordHistoryElement &place) {
    if (!m_places.empty() && m_places.back() == place)
        return;
    // Places from m_position on are cut off: with A, B, C and position 1, leaving B gives A, B and
    // position 2.
    m_places.resize(m_position);
    m_places.push_back(place);
    ++m_position;
}

// The oldest places go, but not the one that is about to be shown.
void CRecordHistory::TrimHistory() {
    while (GetSize() > kMaximum) {
        // Index 0 goes and m_position drops by one with it, but at m_position 0 index 1 goes
        // instead.
        const bool isOldestShown = m_position == 0;
        m_places.erase(m_places.begin() + isOldestShown);
        m_position -= !isOldestShown;
    }
}

template <class Condition> void CRecordHistory::RemoveIf(Condition condition) {
    for (int i = GetSize(); i-- > 0;)
        if (condition(m_places[i])) {
            m_places.erase(m_places.begin() + i);
            // Only a place before m_position moves it: from 3, removing index 1 gives 2, removing
            // index 3 leaves 3.
            m_position -= i < m_position;
        }
    m_position = std::min(m_position, GetSize());
}

void CRecordHistory::RemoveSubset(int registerNo) {
    RemoveIf([&](const CRecordHistoryElement &place) {
        return place.registerNo == registerNo && place.indexName == kSubset;
    });
}

void CRecordHistory::RemoveRecord(int registerNo, int recordNo) {
    RemoveIf([&](const CRecordHistoryElement &place) {
        return place.registerNo == registerNo && place.recordNo == recordNo;
    });
}

CString CRecordHistory::GetMenuText(int position) const {
    const CRecordHistoryElement &place = m_places[position];
    CRegister &reg = m_document.GetRegister(place.registerNo);
    if (place.recordNo != kNoRecord)
        return ReplaceChar(reg.GetRecordTitle(place.recordNo).View(), '&', "&&");
    const CRegisterIndex *const index = reg.FindIndex(place.indexName);
    return index ? ReplaceChar(("'" + ExpandTerms(index->m_displayName) + "' index - empty").View(), '&', "&&")
                 : CString();
}
