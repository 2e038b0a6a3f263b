/*
 * Answers the engine's requests about records by opening windows. The functions are handed over as
 * a table of callbacks: one creates the window for a record, one has a single record picked, one
 * has a set chosen and one routes commands. CreateRecordWindow only builds the window, which the
 * caller then owns and runs, while PickRecord and ChooseRecords run their dialogs themselves and
 * return the answer.
 */
#include "recordui/window/record_windows_host.h"

#include "core/program/messages.h"
#include "db/register.h"
#include "formview/scope/output_dlg.h"
#include "records/record_kinds.h"
#include "recordui/animal/animal_sheet.h"
#include "recordui/commands/record_commands.h"
#include "recordui/contact/contact_sheet.h"
#include "recordui/links/parent_check.h"
#include "recordui/pick/record_picker_dlg.h"

static std::unique_ptr<CRecordWindow> CreateRecordWindow(CRecord &record,
                                                         const CEngineHost::CRecordWindowOptions &options) {
    // Only animals have a window of their own here; a record of any other register gets that for
    // contacts.
    if (record.GetRegister().GetId() == kAnimalRegister)
        return std::make_unique<CAnimalSheet>(record, options);
    return std::make_unique<CContactSheet>(record, options);
}

// Why another dog can't become the parent of a dog's puppies; empty when it can.
static CString FindObjection(CRegister &reg, int parent, int replacement) {
    if (parent == kNoRecord)
        return {};
    CParentCheck parents;
    parents.m_allowsUnknownSex = true; // it may be that of the double
    // The back references tell which records link to the parent. Words of zero and links from
    // other registers are skipped. For each remaining link the replacement is tried in the very
    // field that now holds the parent, and the first objection ends the search.
    for (DWORD word : reg.GetRecord(parent).m_backRefs.GetWords()) {
        const CBackRef link = CBackRef::FromWord(word);
        if (word == 0 || link.registerNo != reg.GetId())
            continue;
        const CString objection =
            parents.FindObjection(reg.GetRecord(link.recordNo), reg.Schema().GetRoleField(link.role), replacement);
        if (!objection.IsEmpty())
            return reg.GetRecordTitle(link.recordNo) + ": " + objection;
    }
    return {};
}

// An import proposes the first of several that fit.
static int PickRecord(CRegisterIndex &index, const CEngineHost::CPickOptions &options) {
    // A proposed record also switches off the check for objections below. Without one, the
    // excluded record is taken as the parent that is to be replaced.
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
    // After an objection the same dialog opens again, until a choice is accepted or the user
    // cancels, which gives kNoRecord.
    while (dialog.DoModal() == IDOK) {
        const CString objection =
            isProposed ? "" : FindObjection(index.GetRegister(), options.excludedRecord, dialog.m_recordNo);
        if (objection.IsEmpty())
            return dialog.m_recordNo;
        WarningBox(nullptr, 0, "%s", objection.GetString());
    }
    return kNoRecord;
}

static BOOL ChooseRecords(CRegisterIndex &index, int currentRecord, int scope, CWnd *parent,
                          std::vector<int> &recordNos) {
    constexpr UINT kDeleteSource = 456;
    COutputDlg dialog(kDeleteSource, parent, &index, currentRecord, scope);
    if (dialog.DoModal() != IDOK)
        return FALSE;
    // The caller's list is touched only after OK.
    recordNos = dialog.m_scope.GetRecordNos();
    return TRUE;
}

CEngineHost MakeRecordWindowsHost() {
    return {
        .createRecordWindow = CreateRecordWindow,
        .pickRecord = PickRecord,
        .chooseRecords = ChooseRecords,
        .onRecordCommand = RouteRecordCommand,
    };
}
