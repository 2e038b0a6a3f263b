#pragma once

#include "db/record_numbers.h"
#include "ui/controls/lists/column_list_wnd.h"

class CRegisterIndex;

struct NMRECORDITEM : NMLISTITEM { // LWN_CONTEXTMENU
    int column = -1;
    int recordNo = kNoRecord;
};

// The records of one index, a row each, in its columns. Keeps the current record, which the caret stands on.
class CRecordListCtrl : public CColumnListWnd {
public:
    // A key has the widths of columns remembered, for each index apart.
    void SetIndex(CRegisterIndex *index, const CString &settingsKey = {});
    CRegisterIndex *GetIndex() const { return m_index; }
    int GetCurrentRecordNo() const; // at the caret; kNoRecord for none
    // After a change of the records: the current one, or what stands in its place now; then the caret goes there.
    void ResolveCurrent();
    void ShowCurrent(BOOL centre);
    CString GetCellText(int row, int column) const override;

    BOOL m_useSavedPositions = FALSE; // each index remembers its record
    BOOL (*m_isLocked)() = nullptr;   // while a form is being designed, the caret stays

protected:
    void OnCaretChange() override;
    BOOL CanInteract(CString &reason) const override;
    void OnCellContextMenu(UINT keys, int row, int column, CPoint at) override;
    void DrawCell(CDC *dc, const CListCell &cell) override;

private:
    bool CanDraw() const;
    int GetRecordAt(int row) const; // kNoRecord outside, and for a number that is not in use
    void MakeCurrent(int position);

    CRegisterIndex *m_index = nullptr;
    int m_currentPosition = -1;
    int m_currentRecord = kNoRecord;
};
