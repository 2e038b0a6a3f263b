/*
 * Settles which form is displayed for a kind of record, hands it to the derived view and exports
 * it as a database of its own. An update runs through ChooseDisplayedForm, which keeps its answer
 * in the document's settings, then through SetForm, and then to the title in the surrounding pane.
 * A change of record alone refreshes the status text and the title here and chooses no form anew.
 */
#include "formview/pane/doc_form_view_base.h"

#include "core/files/files.h"
#include "core/files/replacing.h"
#include "core/program/commands.h"
#include "core/program/messages.h"
#include "db/registers_document.h"
#include "formview/pane/document_form_pane.h"
#include "formview/window/design_mode.h"
#include "formview/window/form_view_host.h"
#include "platform/window/core/message_map.h"
#include "ui/framework/dialogs/file_dialog.h"

namespace {

class CExportFormCommand : public TCommandObject<CDocFormViewBase> {
public:
    using TCommandObject::TCommandObject;

    // No valid record is needed, unlike for TFormCommand. A form count above 0 also proves that
    // there is a register, which the export dereferences untested. In Design Mode the list still
    // has the text from before the changes, and that text is what would be exported.
    BOOL IsEnabled() override { return CCommandObject::IsEnabled() && !DesignModeOn && GetTarget().GetFormCount() > 0; }

protected:
    int DoExecute() override { return GetTarget().ExportDisplayedForm(), TRUE; }
};

} // namespace

const CRuntimeClass CDocFormViewBase::kClass{"CDocFormViewBase", &CBarDialogView::kClass};
const CMessageMap CDocFormViewBase::messageMap =
    CCommandMap{&CBarDialogView::messageMap,
                {
                    on::Run<CExportFormCommand>(command::ExportDisplayedForm),
                }};

CDocFormViewBase::CDocFormViewBase(UINT templateId) : CBarDialogView(templateId) { m_hasStatusBar = TRUE; }

CDocumentFormPane *CDocFormViewBase::GetFormsPane() const { return DynamicDownCast<CDocumentFormPane>(GetParent()); }

// Counts as 0 before a register is set, so commands that test the count stay disabled until then.
int CDocFormViewBase::GetFormCount() const { return m_register ? m_register->m_forms.m_texts.GetCount() : 0; }

CString ChooseDisplayedForm(CRegister &reg) {
    const CNamedStringMap &forms = reg.m_forms.m_texts;
    CDocSettings &settings = reg.GetDocument().GetSettings();
    CString name = settings.GetListText(reg.GetId(), CDocSettings::DisplayedForm);
    // A kind that has lost all its forms gets its default ones back, and the name remembered for
    // the old ones is dropped.
    if (forms.IsEmpty()) {
        reg.m_forms.AddDefaultItems(&reg);
        name.Empty();
    }
    // The kind may have no default forms either. Leaving here keeps the settings as they are and
    // protects forms.begin() below.
    if (forms.IsEmpty())
        return {};
    // The schema's default may be missing from the list as well, hence two tests. With forms A and
    // B, a remembered C and a default D, the answer is A, the first key.
    if (!forms.Find(name))
        name = reg.Schema().GetDefaultForm();
    if (!forms.Find(name))
        name = forms.begin()->key;
    settings.SetListText(reg.GetId(), CDocSettings::DisplayedForm, name);
    return name;
}

void CDocFormViewBase::OnUpdate(CDocumentView *sender, LPARAM hint, CObject *object) {
    // The flag is cleared before the load, so an update that arrives during UpdateData does not
    // load again.
    if (std::exchange(m_needsDataLoad, FALSE))
        UpdateData(FALSE);
    if (m_register)
        m_formName = ChooseDisplayedForm(*m_register);
    SetForm(m_formName);
    // The pane reads the name back from this view, so m_formName must be set by now.
    if (CDocumentFormPane *pane = GetFormsPane())
        pane->UpdateFormTitle();
    CBarDialogView::OnUpdate(sender, hint, object);
}

void CDocFormViewBase::OnRecordChanged() {
    UpdateStatusText();
    if (CDocumentFormPane *pane = GetFormsPane())
        pane->UpdateFormTitle();
}

BOOL CDocFormViewBase::OnCmdMsg(UINT id, int code, void *extra, CCmdHandlerInfo *info) {
    return RouteCommand(id, code, extra, info) || CBarDialogView::OnCmdMsg(id, code, extra, info);
}

// True means that the path may be written. A new file needs no question, and the open database is
// refused without one.
static bool MayHoldOnlyForm(const CString &path, const CString &openDatabase) {
    if (!FileExists(path))
        return true;
    if (IsSameFile(path, openDatabase)) {
        WarningBox(nullptr, 0, "%s is the database that is open. Please choose another name for the exported form.",
                   path.GetString());
        return false;
    }
    return AskYesNoDefaultNo(nullptr, 0,
                             "%s already exists. The form would be all that it holds: any ~animals~ and people in it "
                             "would be gone.\n\nAre you sure you want to overwrite it?",
                             path.GetString());
}

void CDocFormViewBase::ExportDisplayedForm() {
    if (!AskYesNo(nullptr, 0,
                  "The 'Export Form' feature is used to export the layout of a form by creating a small database file "
                  "containing the displayed form, with no other data. This can then be imported into another "
                  "database.\n\nThe purpose of this feature is to make it easy for you to export and transfer (or "
                  "email) a form layout to somebody else who has ~AppName~, so they may then import the form into "
                  "their database.\n\nDo you want to continue?"))
        return;
    CMyFileDialog dialog(FALSE);
    dialog.m_title = "Export Form";
    dialog.m_okText = "Export";
    dialog.AddFilter(kDatabaseFile);
    // A refused name brings the dialog back for another choice, and only Cancel leaves without an
    // export.
    do {
        if (dialog.DoModal() != IDOK)
            return;
    } while (!MayHoldOnlyForm(dialog.GetPathName(), m_register->GetDocument().GetPathName()));
    // A form without an entry in m_ids is passed on with picture -1.
    const int *picture = m_register->m_forms.m_ids.Find(m_formName);
    g_formViewHost.saveAsDatabase(
        {m_register->GetId(), m_formName, m_register->m_forms.GetFullText(m_formName), picture ? *picture : -1},
        dialog.GetPathName());
}
