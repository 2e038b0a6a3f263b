// Design Mode: the form view works on a copy of the displayed form, which the list gets when the user keeps it.

#include "core/program/messages.h"
#include "db/registers_document.h"
#include "formview/pane/doc_form_view.h"
#include "formview/window/design_mode.h"
#include "ui/framework/windows/window_functions.h"

void CDocFormView::OnDesignMode() {
    if (DesignModeOn)
        LeaveDesignMode();
    else
        EnterDesignMode();
    UpdateStatusText();
}

void CDocFormView::EnterDesignMode() {
    m_designStartText = m_register->m_forms.GetFullText(m_formWnd.GetFormName());
    if (!m_designCopy.SetText(m_designStartText))
        return Beep();
    DesignModeOn = true;
    m_formWnd.SetFormText(m_designStartText, FALSE);
    m_formWnd.SetMode(CDocFormWnd::kDesign);
    if (m_designCopy.GetBoxCount() > 0)
        m_formWnd.SelectBox(m_designCopy.GetBox(0).GetName());
    m_formWnd.SetFocus(); // for Tab and Enter
}

// A text is written in the newest version and the user's unit, so the stored one is not compared as it stands.
bool CDocFormView::HasDesignChanged() const {
    CForm start;
    return !start.SetText(m_designStartText) || start.GetText() != m_designCopy.GetText();
}

void CDocFormView::LeaveDesignMode() {
    const int answer =
        HasDesignChanged()
            ? AskYesNoCancel(nullptr, 0, "Do you want to keep the changes that have been made to the active form?")
            : int(IDNO);
    if (answer == IDCANCEL)
        return;
    const CString name = m_formWnd.GetFormName();
    if (answer == IDYES) {
        const int *picture = m_register->m_forms.m_ids.Find(name);
        m_register->m_forms.SetItem(name, m_designCopy.GetText(), picture ? *picture : m_designCopy.m_itemId);
        m_register->GetDocument().SetModifiedFlag();
    }
    DesignModeOn = false;
    m_formWnd.SetMode(CDocFormWnd::kNormal, FALSE);
    m_formWnd.ClearSelection();
    m_formWnd.SetFormName(name);
}

void CDocFormView::OnBoxProperties() {
    CBox &box = *FindDesignedBox();
    SaveUndoText();
    const BOOL hasChanged = box.EditProperties(m_designCopy, *m_register, m_recordNo, nullptr, GetDisplayedFormName());
    if (ConfirmDesignChange(hasChanged))
        m_formWnd.SelectBox(box.GetName());
}

CBox *CDocFormView::FindDesignedBox() const {
    const CString &name = m_formWnd.GetSelectedBoxName();
    return DesignModeOn && !name.IsEmpty() ? m_designCopy.FindBox(name) : nullptr;
}

// The selected box is asked first: it may have put commands of its own into the context menu.
BOOL CDocFormView::OnCmdMsg(UINT id, int code, void *extra, CCmdHandlerInfo *info) {
    CBox *designed = FindDesignedBox();
    return (designed && designed->OnCmdMsg(id, code, extra, info)) || CDocFormViewBase::OnCmdMsg(id, code, extra, info);
}

const CString &CDocFormView::SaveUndoText() { return m_undoText = m_designCopy.GetText(); }

BOOL CDocFormView::ConfirmDesignChange(BOOL hasChanged) {
    if (!hasChanged)
        return FALSE;
    m_formWnd.SetFormText(m_designCopy.GetText());
    const CString problems = m_formWnd.ValidateLayout();
    if (problems.IsEmpty() ||
        AskYesNoDefaultNo(nullptr, 0,
                          "The following errors have been detected in the form layout:\n\n%s\n\nDo "
                          "you wish to keep the changes you just made?",
                          problems.GetString()))
        return TRUE;
    m_formWnd.SetFormText(m_undoText);
    m_designCopy.SetText(m_undoText);
    return FALSE;
}
