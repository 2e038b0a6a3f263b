#include "recordui/litter/linked_records_dlg.h"

#include "db/record/record_ref.h"
#include "db/view_redraw_lock.h"
#include "platform/window/core/message_map.h"
#include "records/index_names.h"
#include "ui/framework/commands/member_command.h"
#include "ui/framework/windows/window_functions.h"

#include <algorithm>

namespace {

enum : UINT { kAdd = 40044, kDuplicate, kDelete, kList, kUpdate };

// As in the herd list.
constexpr struct CKeyCommand {
    WPARAM key;
    UINT command;
} kKeys[] = {{VK_ADD, kAdd}, {VK_MULTIPLY, kDuplicate}, {VK_RETURN, kUpdate}, {VK_DELETE, kDelete}};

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

BOOL CLinkedRecordsDlg::PreTranslateMessage(MSG *message) {
    const bool isForList = message->message == WM_KEYDOWN && message->hwnd == m_list.m_hWnd;
    const auto found = std::ranges::find(kKeys, message->wParam, &CKeyCommand::key);
    if (!isForList || found == std::end(kKeys))
        return CMyDialog::PreTranslateMessage(message);
    if (found->command == kAdd || HasCurrentRecord())
        PostMessage(WM_COMMAND, found->command);
    else
        Beep();
    return TRUE;
}

void CLinkedRecordsDlg::OnRowActivated(NMHDR *, LRESULT *) { PostMessage(WM_COMMAND, kUpdate); }

void CLinkedRecordsDlg::ShowList(int selected) {
    m_list.ForgetTyped();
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
