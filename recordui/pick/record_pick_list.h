#pragma once

#include "db/record_numbers.h"
#include "db/storage/entry_no_array.h"
#include "platform/window/controls/typing_pause.h"
#include "ui/controls/lists/list_wnd.h"

class CEntryMatchData;
class CRegisterIndex;

// The records of an index, a line each, of which the user chooses one; also by typing how its name begins. In a dialog:
// RegisterInstance in the constructor, then SetSource, and ShowRecords once the window exists.
class CRecordPickList : public CListWnd {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    // Excluded records are listed, but can't be chosen. Without the initial record, the first that can is selected;
    // FALSE when there is none.
    BOOL SetSource(CRegisterIndex &index, int initialRecord, const CEntryNoArray *excluded = nullptr);
    void ShowRecords();

    CRegisterIndex *GetIndex() const { return m_index; }
    int GetSelectedRecord() const { return m_selectedRecord; } // or kNoRecord
    const CString &GetTypedPrefix() const { return m_prefix; }
    CString GetRowText(int row) const override { return DescribeRow(row).text; }
    void TypeAhead(char character);

    BOOL IsItemSelectable(int row) const override;

    BOOL m_firstColumnOnly = FALSE;

protected:
    void DrawItem(CDC *dc, const CRect &rect, int row, bool isCaret) override;
    void OnCaretChange() override;
    void OnKeyDown(UINT key, UINT repeat, UINT flags);

private:
    struct CRow {
        CString text;
        int keyStart = -1; // where the text begins that typing finds
    };
    CRow DescribeRow(int row) const;
    int GetTextField(int place) const; // of the fields that the index is sorted by; 0 when typing can't find by it
    int GetKeyField() const { return GetTextField(0); }
    int FindSelectedRow() const;
    int FindSelectableMatch(const CEntryMatchData &filter) const;
    int FindTyped(const CString &typed) const;
    void OnChar(UINT character, UINT repeat, UINT flags);
    void TakeLetterBack();

    CRegisterIndex *m_index = nullptr;
    CEntryNoArray m_excluded;
    int m_selectedRecord = kNoRecord;
    CString m_prefix;
    int m_vainLetters = 0; // typed behind it
    CTypingPause m_typingPause;
};

// Is any record of the index not among the excluded ones? Reads none.
bool HasSelectableRecords(const CRegisterIndex &index, const CEntryNoArray &excluded);
