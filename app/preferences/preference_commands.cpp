/*
 * Runs the dialogs for preferences and for the user's own words, and redraws all views after OK;
 * Cancel changes nothing.
 */
#include "app/preferences/preference_commands.h"

#include "app/preferences/preferences_sheet.h"
#include "app/preferences/terminology_dlg.h"
#include "core/program/messages.h"
#include "platform/window/core/message_loop.h"
#include "recordui/list/update_hint.h"

int CPreferencesCommand::DoExecute() {
    CPreferencesSheet sheet(AfxGetMainWnd());
    if (sheet.DoModal() != IDOK)
        return FALSE;
    GetTarget().UpdateAllViewsAndHistory(nullptr, kEverythingChanged);
    return TRUE;
}

int CTerminologyCommand::DoExecute() {
    CMainDoc &document = GetTarget();
    CTerminologyDlg dialog;
    dialog.m_keepWithDatabase = document.m_hasOwnTerms;
    if (dialog.DoModal() != IDOK)
        return FALSE;
    // Compared before the new words are applied, or there would be no difference left to find.
    const bool hasChanged = dialog.m_terms != ListUserTerms();
    CTermMap words;
    for (const CUserTerm &term : dialog.m_terms)
        words.SetAt(term.name, term.word);
    ApplyDatabaseTerms(words);
    // Giving up the database's own words is a change to the file too, so the old flag is tested
    // before it is overwritten.
    if (dialog.m_keepWithDatabase || document.m_hasOwnTerms)
        document.SetModifiedFlag();
    document.m_hasOwnTerms = dialog.m_keepWithDatabase;
    g_mainDocHost.followWords();
    document.UpdateAllViewsAndHistory(nullptr, kEverythingChanged);
    // Words kept with the database stay out of the program's settings.
    if (document.m_hasOwnTerms)
        return TRUE;
    if (!StoreUserTerms())
        WarningBox(nullptr, 0, "Your words could not be saved with the settings of ~AppName~.");
    else if (hasChanged)
        InfoBox(nullptr, 0, "Please restart ~AppName~ for changes to the field labels to take place.");
    return TRUE;
}
