#pragma once

#include "db/registers_document.h"
#include "formview/record_menu/dynamic_command_map.h"
#include "platform/window/core/wnd_ref.h"
#include "recordui/list/record_list.h"
#include "recordui/search/list_searches.h"
#include "ui/controls/choices/my_combo_box.h"
#include "ui/controls/creation/own_controls.h"
#include "ui/controls/edits/my_edit.h"
#include "ui/framework/views/bar_dialog_view.h"

class CFormViewPane;
class CIconMenu;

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
    void SelectRecord(int recordNo, BOOL centre); // of the current index; the focus stays where it is
    void SetFormPane(CFormViewPane *pane);        // which shows the current record from now on
    CFormViewPane *GetFormPaneWindow() const;
    void FocusList() { m_list.SetFocus(); }
    void RedrawList() { m_list.Invalidate(); }

    // --- What the user does with records (recordui/commands/list_commands.cpp); flags are those of their windows
    void AddRecord(int basedOn, int flags); // a copy of that record, or a new one for kNoRecord
    void UpdateRecord(int flags);
    void DeleteRecord();
    void DeleteRecords();

    // --- Finding records (recordui/search/search_commands.cpp)
    CListSearches m_searches{*this};
    void ClearFindBox();
    void FocusFindBox();

    BOOL OnCmdMsg(UINT id, int code, void *extra, CCmdHandlerInfo *info) override; // records come first
    BOOL PreTranslateMessage(MSG *message) override;
    void DoDataExchange(CDataExchange *exchange) override;
    void OnUpdate(CDocumentView *sender, LPARAM hint, CObject *object) override;
    BOOL LayoutContent(const CRect &area) override;

private:
    enum : UINT { kViewCombo = 39115, kViewLabel = 39116, kList = 40043 };

    CRegistersDocument &GetRegisters() const { return m_register->GetDocument(); }
    void EnsureControlsCreated();
    bool FillViewCombo();
    void SelectInViewCombo(const CRegisterIndex *index);
    void SyncSelection(BOOL centre = FALSE);
    void NotePlace(); // for Go Back, and for the form
    void TellFormPane();
    void UpdateStatusText();
    void OnViewChosen();
    void OnCaretChange(NMHDR *notice, LRESULT *result);

    void ShowChangedRecord(int recordNo, const char *whyMissing);
    void ShowChanges();
    void OnRowActivated(NMHDR *notice, LRESULT *result);
    void OnRowContextMenu(NMHDR *notice, LRESULT *result);
    void RebuildMenuTail(CIconMenu &menu);

    static const CMessageMap searchMessageMap; // the base of the other
    void OnFindBoxChange();
    LRESULT OnQuickSearch(WPARAM, LPARAM);
    void ShowWhetherFound(bool found);

    CRegister *m_register = nullptr;
    CString m_indexName;
    CWndRef<CFormViewPane> m_formPane;
    CMyStatic m_viewLabel;
    CMyComboBox m_viewCombo;
    CMyEdit m_findBox;
    CRecordListCtrl m_list;
    CDynamicCommandMap m_recordMenuCommands;
    bool m_isFillingCombo = false;
    bool m_findsNobody = false; // by what stands in the Find box
};
