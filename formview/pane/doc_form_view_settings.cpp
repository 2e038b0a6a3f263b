// The commands of the form view that change paper, watermark and border.

#include "core/program/messages.h"
#include "db/printing/printer_paper_config_list.h"
#include "db/registers_document.h"
#include "formview/pane/doc_form_view.h"
#include "formview/paper/renamed_configs.h"
#include "formview/window/design_mode.h"

void CDocFormView::EditDisplayedForm(LPARAM part) {
    const LPARAM option = CForm::kIsForm | part;
    if (DesignModeOn) {
        // A configuration can be renamed while the form is being edited. The new name must also
        // reach the start and undo texts, or undoing would bring back a name that is gone. The
        // listener has to outlive both calls below.
        const CRenamedConfigListener renamedConfigs([this](const CString &before, const CString &name) {
            if (CString &config = m_designCopy.m_pageDecoration.m_printerPaperName; config == before)
                config = name;
            for (CString *text : {&m_designStartText, &m_undoText})
                FollowRenamedConfig(*text, before, name);
        });
        // Must come before the edit: the comparison below and the undoing in ConfirmDesignChange
        // both use this text.
        SaveUndoText();
        // EditPart runs first, and the texts are compared only if it succeeds. A dialog closed
        // with OK but without a difference thus counts as no change and skips the layout check.
        ConfirmDesignChange(m_designCopy.EditPart(nullptr, {}, m_register, option) &&
                            m_designCopy.GetText() != m_undoText);
    } else {
        m_register->m_forms.EditItem(GetDisplayedFormName(), nullptr, m_register, option);
    }
    OnUpdate(nullptr, 0, nullptr); // margins that were changed on the way stay after Cancel
}

// The properties are looked up through the stored form, which in Design Mode can differ from the
// copy on screen.
bool CDocFormView::CanEditPrinterPaper() const { return !DesignModeOn && !GetDisplayedFormName().IsEmpty(); }

void CDocFormView::OnPrinterPaperProperties() {
    const CString &name = GetDisplayedFormName();
    const CString text = m_register->m_forms.GetFullText(name);
    CRegistersDocument &document = m_register->GetDocument();
    CConfigItemKind &configs = document.GetPrinterPaperConfigs();
    CForm form;
    // A reference into form: it names the configuration only after SetText has succeeded, so the
    // tests below must keep their order. The temporary CPrinterPaperConfig only checks that the
    // configuration can be read.
    const CString &configName = form.m_pageDecoration.m_printerPaperName;
    if (text.IsEmpty())
        WarningBox(nullptr, 0, "Unknown form '%s'", name.GetString());
    else if (!form.SetText(text))
        WarningBox(nullptr, 0, "Invalid form '%s'", name.GetString());
    else if (!configs.m_texts.Find(configName))
        WarningBox(nullptr, 0, "Unknown printer/paper configuration '%s'", configName.GetString());
    else if (!CPrinterPaperConfig().LoadByName(configs.m_texts, configName))
        WarningBox(nullptr, 0, "Invalid printer/paper configuration '%s'", configName.GetString());
    else if (configs.EditItem(configName, nullptr, &document, 0))
        document.UpdateAllViewsAndHistory();
}
