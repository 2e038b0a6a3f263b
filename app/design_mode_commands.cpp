/*
 * Gives the guard of design mode the message maps from which it takes the commands that are not
 * for design mode.
 */
#include "app/design_mode_commands.h"

#include "app/keldo_app.h"
#include "app/main_doc.h"
#include "app/main_frame.h"
#include "formview/pane/doc_form_view.h"
#include "formview/pane/document_form_pane.h"
#include "formview/window/design_mode.h"
#include "recordui/commands/record_commands.h"
#include "recordui/list/record_list_view.h"

void SetDesignModeCommands() {
    // A map that is missing from this list is not reported to the guard here.
    for (const CMessageMap *map :
         {&CKeldoApp::messageMap, &CMainFrame::messageMap, &CMainDoc::messageMap, &CRecordListView::messageMap,
          &kAnimalCommands, &kContactCommands, &CDocumentFormPane::messageMap, &CDocFormView::messageMap})
        DesignModeCommandGuard().AddCommandsNotInDesignMode(*map);
}
