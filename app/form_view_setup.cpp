/*
 * Connects the form view with the application at start-up: it hands over functions for messages,
 * menus and saving a form, and gives the Design Mode guard the command maps to block.
 */
#include "app/form_view_setup.h"

#include "app/config_data/config_data.h"
#include "app/keldo_app.h"
#include "app/main_doc.h"
#include "app/main_frame.h"
#include "formview/pane/doc_form_view.h"
#include "formview/pane/document_form_pane.h"
#include "formview/window/design_mode.h"
#include "formview/window/form_view_host.h"
#include "recordui/commands/record_commands.h"
#include "recordui/list/record_list_view.h"

namespace {

CMainFrame *FindMainFrame() { return DynamicDownCast<CMainFrame>(AfxGetMainWnd()); }

void QueueMessage(const CString &promptKey, const CString &text) {
    if (CMainFrame *frame = FindMainFrame())
        frame->QueueFrameMessage(promptKey, text);
}

// Without a main frame the result is -1, which callers read as no choice.
int TrackDropDownMenu(CIconPopupMenu &menu) { return FindMainFrame() ? FindMainFrame()->TrackDropDownMenu(menu) : -1; }

void SaveAsDatabase(const CFormViewHost::CExportedForm &form, const CString &path) {
    constexpr DWORD kHoldsOneForm = 2;
    // A document of its own, gone on return, so the open database is not touched.
    CMainDoc document;
    document.SetSmallMemoryLimits(TRUE);
    document.m_flags |= kHoldsOneForm | kMergeSource;
    document.GetRegister(form.registerNo).m_forms.SetItem(form.name, form.text, form.picture);
    document.OnSaveDocument(path);
}

} // namespace

void SetUpFormView() {
    g_formViewHost = {&QueueMessage, &TrackDropDownMenu, &SaveAsDatabase};
    // A map that is missing from this list is not given to the guard here.
    for (const CMessageMap *map :
         {&CKeldoApp::messageMap, &CMainFrame::messageMap, &CMainDoc::messageMap, &CRecordListView::messageMap,
          &kAnimalCommands, &kContactCommands, &CDocumentFormPane::messageMap, &CDocFormView::messageMap})
        DesignModeCommandGuard().AddCommandsNotInDesignMode(*map);
}
