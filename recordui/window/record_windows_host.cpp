#include "recordui/window/record_windows_host.h"

#include "db/register.h"
#include "formview/scope/output_dlg.h"
#include "records/record_kinds.h"
#include "recordui/animal/animal_sheet.h"
#include "recordui/commands/record_commands.h"
#include "recordui/contact/contact_sheet.h"
#include "recordui/pick/record_picker_dlg.h"

std::unique_ptr<CRecordWindow> CRecordWindowsHost::CreateRecordWindow(CRecord &record,
                                                                      const CRecordWindowOptions &options) {
    if (record.GetRegister().GetId() == kAnimalRegister)
        return std::make_unique<CAnimalSheet>(record, options);
    return std::make_unique<CContactSheet>(record, options);
}

// An import proposes the first of several that fit.
int CRecordWindowsHost::PickRecord(CRegisterIndex &index, const CPickOptions &options) {
    const bool isProposed = options.selectedRecord != kNoRecord;
    CRecordPickerDlg dialog(isProposed ? CRecordPickerDlg::kAmbiguitySource : CRecordPickerDlg::kReplaceLinkSource,
                            options.parent);
    CEntryNoArray excluded;
    if (options.excludedRecord != kNoRecord)
        excluded.Add(options.excludedRecord);
    dialog.m_index = &index;
    dialog.m_excluded = &excluded;
    dialog.m_recordNo = options.selectedRecord;
    dialog.SetTitle("%s", options.title.GetString());
    dialog.SetPrompt("%s", options.prompt.GetString());
    return dialog.DoModal() == IDOK ? dialog.m_recordNo : kNoRecord;
}

BOOL CRecordWindowsHost::ChooseRecords(CRegisterIndex &index, int currentRecord, int scope, CWnd *parent,
                                       std::vector<int> &recordNos) {
    constexpr UINT kDeleteSource = 456;
    COutputDlg dialog(kDeleteSource, parent, &index, currentRecord, scope);
    if (dialog.DoModal() != IDOK)
        return FALSE;
    recordNos = dialog.m_scope.GetRecordNos();
    return TRUE;
}

BOOL CRecordWindowsHost::OnRecordCommand(CRecord &record, UINT id, int code, void *extra, CCmdHandlerInfo *info) {
    return RouteRecordCommand(record, id, code, extra, info);
}
