/*
 * Applies one replace rule to a set of records within a single transaction and reports the result.
 * FindAndReplace gets the records and the rule from the dialog, ReplaceInRecords tries the rule on
 * each value, and ChangeRecord stores those that it alters. A refused record does not stop the run
 * but adds a line to the outcome. Cancelling leaves before transaction.End is reached, so nothing
 * is kept.
 */
#include "recordui/replace/find_and_replace.h"

#include "core/program/messages.h"
#include "core/texts/numbers.h"
#include "core/texts/texts.h"
#include "db/engine_host.h"
#include "db/index/index_builder.h"
#include "db/progress_loan.h"
#include "db/registers_document.h"
#include "db/transaction.h"
#include "db/view_redraw_lock.h"
#include "formview/reports/message_report_dlg.h"
#include "recordui/links/parent_check.h"
#include "recordui/list/update_hint.h"
#include "recordui/replace/field_replace_dlg.h"

namespace {

// Empty when the record may be stored so.
CString FindObjection(CRecord &record, int fieldId, CParentCheck &parents) {
    // The checks run in turn and the first objection wins; uniqueness is looked at only when the
    // parents and the required fields are in order.
    CString objection = parents.FindObjection(record, fieldId);
    if (objection.IsEmpty())
        objection = record.CheckRequiredFields();
    return objection.IsEmpty() ? record.CheckUniqueFields() : objection;
}

void ChangeRecord(CRegister &reg, int recordNo, const CFieldValue &value, CParentCheck &parents,
                  CReplaceOutcome &outcome) {
    // Each BeginEdit is matched by either CommitEdit or CancelEdit below. The value is assigned
    // before the checks, as they judge the record in its new state.
    CRecord &record = *reg.BeginEdit(recordNo);
    record.GetFieldValueForEdit(value.m_fieldId).Assign(value);
    const CString objection = FindObjection(record, value.m_fieldId, parents);
    if (objection.IsEmpty()) {
        record.StampUpdated();
        reg.CommitEdit(record);
        ++outcome.changedCount;
    } else {
        reg.CancelEdit(record);
        // Only the first line of the objection is kept, so that one record makes one line of the
        // report.
        outcome.refusals.Add("E" + reg.GetRecordTitle(recordNo) + ": " + objection.SpanExcluding("\r\n"));
    }
}

} // namespace

std::optional<CReplaceOutcome> ReplaceInRecords(CRegister &reg, std::span<const int> recordNos,
                                                const CFieldReplace &rule, CProgress &progress) {
    constexpr int kRecordsInATurn = 256;
    const CViewRedrawLock lock(&reg.GetDocument());
    CTransaction transaction(reg.GetDocument(), CTransaction::Bulk);
    CReplaceOutcome outcome;
    CParentCheck parents;
    CFieldValuePtr stored;
    const std::unique_ptr<CFieldValue> value = reg.Schema().CreateFieldValue(rule.m_fieldId);

    const int count = int(recordNos.size());
    // The total includes the steps of the commit, which come after the loop and are reported
    // through the CProgressLoan.
    progress.Start(0, count * CProgressLoan::kReplaceSteps + GetCommitSteps(reg, count));
    for (int i = 0; i < count; ++i) {
        // One value object serves all records. Where nothing is stored it must be marked as having
        // no value, or the record would be judged by the one before it.
        if (stored.Load(reg, recordNos[i], rule.m_fieldId))
            value->Assign(*stored);
        else
            value->m_noValue = TRUE;
        if (value->ApplyReplace(rule))
            ChangeRecord(reg, recordNos[i], *value, parents, outcome);
        // The rest of the loop runs once per 256 records: with 600 of them, after the 256th and
        // the 512th. Cancelling takes effect only at these points.
        if ((i + 1) % kRecordsInATurn != 0)
            continue;
        progress.Advance(kRecordsInATurn * CProgressLoan::kReplaceSteps);
        if (progress.IsCancelled())
            return std::nullopt;
        reg.TrimUnpackedRecords(TRUE);
    }
    // The user's wish to cancel is not looked at again after the loop, so the button must not
    // offer it during the commit.
    progress.ForbidCancel();
    const CProgressLoan loan(progress);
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
        reg, recordNos, dialog.GetRule(), *g_engineHost.showProgress({kTitle, "Replacing...", /*canCancel=*/true}));
    // Comes before the test of the outcome, so that the views are also refreshed after a cancelled
    // run.
    reg.GetDocument().UpdateAllViewsAndHistory(nullptr, kEverythingChanged);
    if (!outcome)
        return;

    CString summary;
    // With 10 records, 3 changed and 2 refused, the text becomes "3 of 10 record(s) changed, 2
    // refused". The other 5 were not altered by the rule.
    summary.Format("%d of %d record(s) changed", outcome->changedCount, int(recordNos.size()));
    if (outcome->refusals.IsEmpty()) {
        InfoBox(nullptr, 0, "%s", summary.GetString());
        return;
    }
    summary += ", " + FormatIntText(outcome->refusals.GetSize()) + " refused";
    ShowErrorWarningReport(&reg.GetDocument(), kTitle, outcome->refusals, kReportNeverAsks, summary);
}
