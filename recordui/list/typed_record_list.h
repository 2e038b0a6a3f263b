#pragma once

#include "platform/window/controls/typing_pause.h"
#include "recordui/list/record_list.h"

// Letters typed into it lead to the first record that begins with them, where they are marked. When nobody does,
// nobody is selected until they are taken back.
class CTypedRecordList : public CRecordListCtrl {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    void ForgetTyped() { m_typed.Empty(); }

protected:
    void OnCaretChange() override;
    void DrawCell(CDC *dc, const CListCell &cell) override;

private:
    void OnChar(UINT character, UINT repeat, UINT flags);
    void OnKeyDown(UINT key, UINT repeat, UINT flags);
    void Seek(const CString &typed);

    CString m_typed;
    CTypingPause m_typingPause;
    int m_lastRow = -1; // where the caret was before letters that nobody begins with
};
