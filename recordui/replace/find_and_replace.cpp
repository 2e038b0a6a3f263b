#include "recordui/replace/find_and_replace.h"

#include "core/program/messages.h"
#include "core/texts/texts.h"
#include "db/engine_host.h"
#include "db/registers_document.h"
#include "db/transaction.h"
#include "db/view_redraw_lock.h"
#include "formview/reports/message_report_dlg.h"
#include "recordui/list/update_hint.h"
#include "recordui/replace/field_replace_dlg.h"

// Empty when the record may be stored so.
static CString FindObjection(CRecord &record, int fieldId) {
    CRegister &reg = record.GetRegister();
    if (reg.LinkedRegister(fieldId) == &reg && record.GetReference(fieldId) == record.GetRecordNo())
        return "The " + reg.GetFieldLabel(fieldId) + " field cannot refer to the " + reg.Schema().m_singular +
               " itself";
    const CString missing = record.CheckRequiredFields();
    return missing.IsEmpty() ? record.CheckUniqueFields() : missing;
}

static void ChangeRecord(CRegister &reg, int recordNo, const CFieldValue &value, CReplaceOutcome &outcome) {
    CRecord &record = *reg.BeginEdit(recordNo);
    record.GetFieldValueForEdit(value.m_fieldId).Assign(value);
    const CString objection = FindObjection(record, value.m_fieldId);
    if (objection.IsEmpty()) {
        record.StampUpdated();
        reg.CommitEdit(record);
        ++outcome.changedCount;
    } else {
        reg.CancelEdit(record);
        outcome.refusals.Add("E" + reg.GetRecordTitle(recordNo) + ": " + objection.SpanExcluding("\r\n"));
    }
}

std::optional<CReplaceOutcome> ReplaceInRecords(CRegister &reg, std::span<const int> recordNos,
                                                const CFieldReplace &rule, CProgress &progress) {
    constexpr int kRecordsInAStep = 256;
    const CViewRedrawLock lock(&reg.GetDocument());
    CTransaction transaction(reg.GetDocument(), CTransaction::Bulk);
    CReplaceOutcome outcome;
    CFieldValuePtr stored;
    const std::unique_ptr<CFieldValue> value = reg.Schema().CreateFieldValue(rule.m_fieldId);

    progress.Start(0, int(recordNos.size()));
    for (int i = 0; i < std::ssize(recordNos); ++i) {
        if (i % kRecordsInAStep == 0) {
            progress.SetPosition(i);
            if (progress.IsCancelled())
                return std::nullopt;
            reg.TrimUnpackedRecords(TRUE);
        }
        if (stored.Load(reg, recordNos[i], rule.m_fieldId))
            value->Assign(*stored);
        else
            value->m_noValue = TRUE;
        if (value->ApplyReplace(rule))
            ChangeRecord(reg, recordNos[i], *value, outcome);
    }
    transaction.End(outcome.changedCount > 0);
    return outcome;
}

void FindAndReplace(CRegisterIndex &listed, int currentRecord) {
    constexpr char kTitle[] = "Find + Replace";
    CFieldFindReplaceDlg dialog(listed, currentRecord, nullptr);
    if (!dialog.RunModal())
        return;
    CRegister &reg = listed.GetRegister();
    const std::vector<int> recordNos = dialog.m_scope.GetRecordNos();
    const std::optional<CReplaceOutcome> outcome = ReplaceInRecords(
        reg, recordNos, dialog.GetRule(), *EngineHost().ShowProgress({kTitle, "Replacing...", /*canCancel=*/true}));
    reg.GetDocument().UpdateAllViewsAndHistory(nullptr, kEverythingChanged);
    if (!outcome)
        return;

    CString summary;
    summary.Format("%d of %d record(s) changed", outcome->changedCount, int(recordNos.size()));
    if (outcome->refusals.IsEmpty())
        InfoBox(nullptr, 0, "%s", summary.GetString());
    else
        ShowErrorWarningReport(&reg.GetDocument(), kTitle, outcome->refusals, kReportNeverAsks, summary);
}
