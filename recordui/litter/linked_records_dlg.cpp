#include "recordui/litter/linked_records_dlg.h"

#include "db/record/record_ref.h"
#include "db/view_redraw_lock.h"
#include "platform/window/core/message_map.h"
#include "records/index_names.h"
#include "ui/framework/commands/member_command.h"

namespace {

enum : UINT { kAdd = 40044, kDuplicate, kDelete, kList, kUpdate };

} // namespace

const CMessageMap CLinkedRecordsDlg::messageMap = [] {
    using Dlg = CLinkedRecordsDlg;
    using CAdd = TMemberCommand<&Dlg::Add, &Dlg::CanAdd>;
    using CDuplicate = TMemberCommand<&Dlg::Duplicate, &Dlg::HasCurrentRecord>;
    using CUpdate = TMemberCommand<&Dlg::Update, &Dlg::HasCurrentRecord>;
    using CDelete = TMemberCommand<&Dlg::Delete, &Dlg::HasCurrentRecord>;
    return CCommandMap{&CMyDialog::messageMap,
                       {
                           on::Run<CAdd>(kAdd),
                           on::Run<CDuplicate>(kDuplicate),
                           on::Run<CUpdate>(kUpdate),
                           on::Run<CDelete>(kDelete),
                           on::Notify<&Dlg::OnRowActivated>(LWN_ACTIVATE, kList),
                       }};
}();

CLinkedRecordsDlg::CLinkedRecordsDlg(UINT templateId, CWnd *parent, CRegister &reg)
    : CMyDialog(templateId, parent), m_register(reg) {
    m_list.RegisterInstance(kList);
    m_list.m_useSavedPositions = TRUE;
}

BOOL CLinkedRecordsDlg::OnInitDialog() {
    CMyDialog::OnInitDialog();
    m_list.SetIndex(m_index, m_settingsKey);
    m_list.ResolveCurrent();
    m_list.ShowCurrent(FALSE);
    GotoDlgCtrl(GetDlgItem(HasCurrentRecord() ? kList : kAdd));
    return FALSE;
}

// Enter on a row opens it; elsewhere it is for the buttons.
BOOL CLinkedRecordsDlg::PreTranslateMessage(MSG *message) {
    if (message->message == WM_KEYDOWN && message->wParam == VK_RETURN && message->hwnd == m_list.m_hWnd &&
        HasCurrentRecord()) {
        PostMessage(WM_COMMAND, kUpdate);
        return TRUE;
    }
    return CMyDialog::PreTranslateMessage(message);
}

void CLinkedRecordsDlg::OnRowActivated(NMHDR *, LRESULT *) { PostMessage(WM_COMMAND, kUpdate); }

void CLinkedRecordsDlg::ShowList(int selected) {
    m_index->SavePosition(selected);
    m_list.ResolveCurrent();
    m_list.ShowCurrent(FALSE);
}

void CLinkedRecordsDlg::AddBasedOn(int recordNo) {
    const CRecordRef original(m_register, recordNo);
    CRegister::CLock lock;
    if (int added; m_register.AddRecord(
            {.basedOn = original.Get(), .values = &m_presets, .windowFlags = m_windowFlags, .parent = this}, lock,
            &added))
        ShowList(added);
    m_list.Invalidate();
}

void CLinkedRecordsDlg::Update() {
    const int recordNo = GetCurrentRecord();
    CRegister::CLock lock;
    if (m_register.ShowRecordDetails(recordNo, m_windowFlags, this, lock))
        ShowList(recordNo);
    m_list.Invalidate();
}

void CLinkedRecordsDlg::Delete() {
    if (CRegister::CLock lock; m_register.DeleteRecord(this, lock, GetCurrentRecord()))
        ShowList(kNoRecord);
    if (!HasCurrentRecord())
        GotoDlgCtrl(GetDlgItem(kAdd));
}

CRegisterListDlg::CRegisterListDlg(CWnd *parent, CRegister &reg) : CLinkedRecordsDlg(895, parent, reg) {
    m_index = reg.FindIndex(kUniqueIndex);
}
