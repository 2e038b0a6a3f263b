/*
 * Fills the upper row with the list of dogs and links it to the form pane in the lower row.
 * CreatePanes must have added the list before AttachFormPane can find it. Activation then sets the
 * height of the row, brings up the forms and gives the list the focus.
 */
#include "app/main_pane.h"

#include "app/main_doc.h"
#include "app/main_frame.h"
#include "formview/pane/document_form_pane.h"
#include "platform/data/base/checked_cast.h"
#include "platform/window/core/message_map.h"

const CRuntimeClass CMainPane::kClass{"CMainPane", &CPaneWnd::kClass, CRuntimeClass::kNeverStored,
                                      &CreateObjectOf<CMainPane>};
const CMessageMap CMainPane::messageMap{&CPaneWnd::messageMap, {on::Destroy<&CMainPane::OnDestroy>()}};

void CMainPane::CreatePanes(CCreateContext *context) {
    auto &document = *static_cast<CRegistersDocument *>(context->document);
    CRegister &animals = document.GetRegister(kAnimalRegister);
    const CPaneRecord *pane = AddPane(kAnimalRegister, animals.GetDisplayName(), CRecordListView::kClass, context);
    if (pane)
        static_cast<CRecordListView *>(pane->window)->SetRegister(animals);
}

void CMainPane::AttachFormPane(CPaneWnd &lowerRow, CCreateContext *context) {
    auto *view = DynamicDownCast<CRecordListView>(GetPaneWindow(0));
    // Without a list no form pane is added, as it would have nothing to follow.
    if (const CPaneRecord *pane = view ? lowerRow.AddPane(-1, "", CDocumentFormPane::kClass, context) : nullptr)
        view->SetFormPane(&checked_cast<CFormViewPane &>(*pane->window));
}

void CMainPane::OnPaneActivated(int, int now) {
    auto *view = DynamicDownCast<CRecordListView>(GetPaneWindow(now));
    auto *frame = DynamicDownCast<CMainFrame>(GetParentFrame());
    if (!view || !frame)
        return;
    static_cast<CMainDoc &>(view->GetRegister().GetDocument()).GetRecentLists().m_activeRegister = kAnimalRegister;
    // Saving comes before restoring, which reads the stored height and would otherwise undo a bar
    // the user has just moved.
    if (std::exchange(m_wasShown, true)) // the first time there is nothing to save yet
        frame->SaveSplitterPosition(kAnimalRegister);
    frame->RestoreSplitterPosition(kAnimalRegister);
    if (CFormViewPane *forms = view->GetFormPaneWindow()) {
        auto &lowerRow = checked_cast<CPaneWnd &>(*forms->GetParent());
        lowerRow.ActivatePane(lowerRow.FindPane(forms));
    }
    frame->SetActiveView(view);
    view->FocusList();
}

void CMainPane::OnDestroy() {
    // A pane that was never activated has had no height restored, so saving would overwrite the
    // user's with a meaningless one.
    if (auto *frame = DynamicDownCast<CMainFrame>(GetParentFrame()); frame && m_wasShown)
        frame->SaveSplitterPosition(kAnimalRegister);
    Default();
}
