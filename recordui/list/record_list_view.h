#pragma once

#include "db/registers_document.h"
#include "recordui/list/record_list.h"
#include "ui/controls/choices/my_combo_box.h"
#include "ui/controls/creation/own_controls.h"
#include "ui/controls/edits/my_edit.h"
#include "ui/framework/views/bar_dialog_view.h"

constexpr UINT kFindBoxId = 40042;

// The records of a register in the order of one of its indexes, which the View combo chooses; below them, how many
// there are. The current one is what the rest of the program shows and acts on.
class CRecordListView : public CBarDialogView {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }
    CRecordListView();
    static CRecordListView *Find(const CRegistersDocument &document); // null without a window

    void SetRegister(CRegister &reg) { m_register = &reg; }
    CRegister &GetRegister() const { return *m_register; }
    int GetCurrentRecordNo() const { return m_list.GetCurrentRecordNo(); }
    CRegisterIndex *GetCurrentIndex() const { return m_register ? m_register->FindIndex(m_indexName) : nullptr; }
    CRecordHistoryElement GetShownPlace() const;
    // Goes to a record, or to none in an index. Where the index does not have it, the one by name does; when the user
    // did not ask for that index, he is asked first.
    BOOL GoToRecord(const CString *indexName, int recordNo);
    void FocusList() { m_list.SetFocus(); }
    void RedrawList() { m_list.Invalidate(); }

    void DoDataExchange(CDataExchange *exchange) override;
    void OnUpdate(CDocumentView *sender, LPARAM hint, CObject *object) override;
    BOOL LayoutContent(const CRect &area) override;

private:
    CRegistersDocument &GetRegisters() const { return m_register->GetDocument(); }
    void EnsureControlsCreated();
    bool FillViewCombo();
    void SelectInViewCombo(const CRegisterIndex *index);
    void SyncSelection();
    void NotePlace(); // for Go Back
    void UpdateStatusText();
    void OnViewChosen();
    void OnCaretChange(NMHDR *notice, LRESULT *result);

    CRegister *m_register = nullptr;
    CString m_indexName;
    CMyStatic m_viewLabel;
    CMyComboBox m_viewCombo;
    CMyEdit m_findBox;
    CRecordListCtrl m_list;
    bool m_isFillingCombo = false;
};
