/*
 * Lets the user choose among the checks that the registers offer, runs them and shows the
 * findings. Each check has a flag, and the chosen flags travel as one mask, which is handed to the
 * registers one after the other. All of them add to the same list of findings, and the first one
 * to report a cancel ends the run.
 */
#include "recordui/database/inconsistency_checks.h"

#include "core/program/messages.h"
#include "db/engine_host.h"
#include "db/registers_document.h"
#include "ui/controls/choices/choice_dlg.h"

constexpr char kTitle[] = "Database Inconsistencies";

// Their flags; 0 for none.
static UINT ChooseChecks(const CRegistersDocument &document) {
    std::vector<CCheckChoice> checks;
    for (int i = 0; i < document.GetRegisterCount(); ++i)
        document.GetRegister(i).GetTransientState().ListChecks(checks);
    CCheckChoiceDlg dialog(425); // the wide one, for the words of the user
    dialog.SetTitle("%s", kTitle);
    dialog.m_prompt = "Which checks do you want to carry out?";
    dialog.m_noneMessage = "You must select at least one check";
    // The choice of the last run is ticked at the start.
    dialog.m_checked = document.GetSettings().m_inconsistencyChecks;
    for (const CCheckChoice &check : checks)
        dialog.m_options.push_back({check.text, check.flag});
    // The test for an empty list comes first, so the dialog does not open when no register offers
    // a check. That case and a cancelled dialog both give 0.
    return !checks.empty() && dialog.RunModal() ? dialog.m_checked : 0;
}

// FALSE when the user has cancelled.
static BOOL RunChecks(CRegistersDocument &document, UINT checks, CStringArray &findings) {
    const auto progress = g_engineHost.showProgress({.message = "Detecting inconsistencies...", .canCancel = true});
    // One range for the whole run, as long as the records of all registers together.
    progress->Start(0, document.GetRecordCount());
    for (int i = 0; i < document.GetRegisterCount(); ++i)
        if (!document.GetRegister(i).GetTransientState().RunChecks(*progress, checks, findings))
            return FALSE;
    return TRUE;
}

void CheckInconsistencies(CRegistersDocument &document) {
    constexpr int kMostWithoutQuestion = 1'000'000; // more take some seconds on an old computer
    const UINT checks = ChooseChecks(document);
    if (!checks)
        return;
    const int recordCount = document.GetRecordCount();
    // Exactly 1,000,000 records still run without the question.
    if (recordCount > kMostWithoutQuestion &&
        !AskYesNoDefaultNo(nullptr, 0,
                           "This operation may take many minutes, as your database is quite large (%d records "
                           "total).\n\nAre you sure you want to continue?",
                           recordCount))
        return;
    // Remembered only now, so that answering No leaves the earlier choice in the settings.
    document.GetSettings().m_inconsistencyChecks = checks;

    CStringArray findings;
    const BOOL isComplete = RunChecks(document, checks, findings);
    // Findings made before a cancel are still shown. Without any, the good news needs a complete
    // run, so a cancelled one ends silently.
    if (!findings.IsEmpty())
        g_engineHost.showReport(kTitle, findings);
    else if (isComplete)
        InfoBox(nullptr, 0, "No database inconsistencies were found.");
}
