#pragma once

#include "db/record_numbers.h"
#include "platform/data/files/archive.h"

class CRegistersDocument;

// A place in a record list.
//
//   WORD FD15 | WORD 0 | DWORD register | DWORD record | text index
struct CRecordHistoryElement {
    int registerNo = -1;
    CString indexName = {};
    int recordNo = kNoRecord; // none is selected

    friend bool operator==(const CRecordHistoryElement &, const CRecordHistoryElement &) = default;
    void Serialize(CArchive &archive);
};

// The places that Go Back and Go Forward lead to, oldest first. The one that is shown joins them when it is left.
class CRecordHistory {
public:
    static constexpr int kMaximum = 16;

    explicit CRecordHistory(const CRegistersDocument &document) : m_document(document) {}
    void Reset();

    // Notes what the program shows now; called after every update of the views.
    void RecordHistoryPosition(const CRecordHistoryElement &shown);
    // The place to show. Going back from the newest place first keeps that one.
    CRecordHistoryElement GoToHistoryPosition(int position, const CRecordHistoryElement &shown);
    CRecordHistoryElement GoForward() { return Leave(++m_position); }
    bool CanGoBack() const { return m_position > 0; }
    bool CanGoForward() const { return m_position < GetSize() - 1; }

    void RemoveSubset(int registerNo); // the index "subset" has other contents now
    void RemoveRecord(int registerNo, int recordNo);

    int GetSize() const { return int(m_places.size()); }
    int GetPosition() const { return m_position; } // Go Back leads to the one before
    const CRecordHistoryElement &operator[](int position) const { return m_places[position]; }
    CString GetMenuText(int position) const; // "&" doubled

    bool m_isUpdating = false; // while views are updated nothing is noted

private:
    CRecordHistoryElement Leave(int position);
    void PushHistory(const CRecordHistoryElement &place);
    void TrimHistory();
    template <class Condition> void RemoveIf(Condition condition);

    const CRegistersDocument &m_document;
    std::vector<CRecordHistoryElement> m_places;
    int m_position = 0;
    CRecordHistoryElement m_current;
};
