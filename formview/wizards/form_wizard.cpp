/*
 * Turns a stored layout text into a finished form text plus an item id. The layout table is filled
 * when it is first read. BuildForm creates a form, lets ApplySettings fill it from the answers
 * held in the wizard's UI object, and returns its text. RunWizard goes that way after asking the
 * user, while BuildEntryText puts an entry's values into the UI object and never calls Ask.
 */
#include "formview/wizards/form_wizard.h"

#include "core/terms/terms.h"
#include "forms/details/details_box.h"
#include "forms/kinds/static_text_box.h"
#include "formview/wizards/wizard_windows.h"
#include "pedigree/built_in/form_builder.h"

// --- Layouts

void CWizardBase::AddLayout(const CString &keyText, const CString &formText, int kind, BOOL isListed, UINT flags) {
    // The maps hold the expanded key, so lookups need it too. Adding a key again replaces its text
    // and kind and moves it to the end of the listed ones, or off the list, but the default stays
    // the first key added.
    const CString key = ExpandTerms(keyText);
    m_layoutTexts.SetAt(key, formText);
    m_layoutKinds.SetAt(key, kind == -1 ? m_defaultKind : kind);
    std::erase_if(m_listed, [&](const CListedLayout &layout) { return layout.key == key; });
    if (isListed)
        m_listed.push_back({key, flags});
    if (m_defaultLayoutKey.IsEmpty())
        m_defaultLayoutKey = key;
}

void CWizardBase::EnsureLoaded() {
    // An empty table is the sign that nothing is loaded yet. A wizard that adds layouts in its
    // constructor therefore never gets its LoadLayouts called.
    if (m_layoutTexts.IsEmpty())
        LoadLayouts();
}

BOOL CWizardBase::LoadLayout(const CString &key, CForm &form) {
    const CString *text = GetLayoutTexts().Find(key);
    if (text && form.SetText(*text))
        return TRUE;
    form.SetDefaults();
    return FALSE;
}

int CWizardBase::GetLayoutItemId(const CString &key) {
    const int *kind = GetLayoutKinds().Find(key);
    return kind ? *kind : 0;
}

CString CWizardBase::GetCaption(BOOL isForm) const {
    if (m_captionStart.IsEmpty())
        return isForm ? "Form Wizard" : "Template Wizard";
    return m_captionStart + (isForm ? " Wizard" : " Template Wizard");
}

// --- Making a form

void CWizardBase::ApplyLayout(CRegister &reg, CForm &form, const CLayoutChoice &choice) {
    // If the text can't be loaded, the form has its defaults and the wizard's default kind.
    // ApplyStyle runs even then, so an override must check that the box it wants exists.
    form.m_itemId = LoadLayout(choice.text, form) ? GetLayoutItemId(choice.text) : m_defaultKind;
    ApplyStyle(reg, form, choice.number);
}

CString CWizardBase::BuildForm(CRegister &reg, CWizardUI &ui, int &kind, const CString &extra) {
    const std::unique_ptr<CForm> form = CreateForm();
    ApplySettings(reg, *form, ui, extra);
    // Read after ApplySettings, because ApplyLayout sets the item id in there.
    kind = form->m_itemId;
    return form->GetText();
}

CString CWizardBase::RunWizard(const CWizardRun &run, int &kind) {
    const std::unique_ptr<CWizardUI> ui = CreateUI(run);
    return ui->Ask() ? BuildForm(run.reg, *ui, kind) : CString();
}

CString CWizardBase::BuildEntryText(CRegister &reg, const CFormEntry &entry, BOOL isForm, int &itemId) {
    const std::unique_ptr<CWizardUI> ui = CreateUI({reg, {entry.options, entry.style}, nullptr, isForm});
    // An entry without a paper name keeps the paper that the chooser took from the layout.
    if (!entry.printerPaperName.IsEmpty())
        ui->GetChooser().m_pageDecoration.m_printerPaperName = entry.printerPaperName;
    return BuildForm(reg, *ui, itemId, entry.extra);
}

// --- With one dialog

CFormWizard::CFormWizard(const CString &name, int defaultKind) {
    m_name = m_categoryName = m_captionStart = name;
    m_defaultKind = defaultKind;
}

void CFormWizard::AddTextLayout(const CString &key, const CString &text, const CString &textStyle, int kind,
                                const CString &printerPaperName) {
    CForm form;
    form.m_pageDecoration.m_printerPaperName = printerPaperName;
    CBoxSettings &settings = form_builder::AddText(form, "Text", textStyle, ExpandTerms(text), kTopLeft).GetSettings();
    settings.SetFullPage();
    settings.m_allowPageSpanning = TRUE;
    settings.m_stretchHeight = TRUE;
    AddLayout(key, form.GetText(), kind);
}

std::unique_ptr<CWizardUI> CFormWizard::CreateUI(const CWizardRun &run) {
    return std::make_unique<CWizardLayoutDlg>(*this, run, m_layoutDialogId);
}

std::unique_ptr<CForm> CFormWizard::CreateForm() const { return std::make_unique<CForm>(); }

void CFormWizard::ApplySettings(CRegister &reg, CForm &form, CWizardUI &ui, const CString &) {
    ApplyToForm(reg, form, ui.GetChooser());
}

void CFormWizard::ApplyToForm(CRegister &reg, CForm &form, const CWizardLayoutChooser &chooser) {
    ApplyLayout(reg, form, chooser.m_choice);
    // This must follow ApplyLayout, since loading the layout's text brings its own page settings
    // and would undo the chosen paper.
    form.m_pageDecoration = chooser.m_pageDecoration;
    form.m_coverSheetMark = m_coverSheetMark;
}

void ShowInDetailsBox(CForm &form, const CDisplayStyle &style) {
    if (auto *details = DynamicDownCast<CDetailsBox>(form.FindBox("Details"))) {
        details->m_options.m_useCustomText = FALSE;
        details->m_options.m_displayStyle = style;
    }
}
