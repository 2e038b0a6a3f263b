/*
 * Edits a register's forms in a dialog that holds its own maps of texts and icons. The text of the
 * selected list line is the key into both maps, so AddEntry and RemoveSelected change list and
 * maps together. An empty text stands for the built-in form of that name: GetFullText resolves it
 * on the way out and SetText restores it on the way in. OrganiseForms hands the maps to the
 * register after OK; on Cancel they vanish with the dialog.
 */
#include "formview/organise/organise_forms_dlg.h"

#include "core/program/messages.h"
#include "db/register.h"
#include "forms/form/form.h"
#include "formview/wizards/new_form.h"
#include "platform/data/base/checked_cast.h"
#include "platform/window/core/message_map.h"
#include "platform/window/dialogs/data_exchange.h"
#include "ui/controls/config_items/item_name_prompt.h"
#include "ui/framework/commands/member_command.h"
#include "ui/framework/windows/window_functions.h"

namespace {

constexpr UINT kSource = 651, kPlainOrganiser = 441;
enum : int { kDuplicate = 40229, kDelete, kProperties, kList, kPreviewMenu, kNew, kRename };
constexpr int kDownArrow = 31, kNoIcon = -1;

// As it would be written now, in the newest version and the user's unit.
CString Rewritten(const CString &text) {
    CForm form;
    // Text that can't be read as a form comes back as it is, so a comparison then falls back on
    // the raw text.
    return form.SetText(text) ? form.GetText() : text;
}

// Serves forms as well as templates, in spite of its name. It adds a listener on the organiser's
// texts for as long as the dialog exists; the base class is constructed first, so the map is there
// when the listener takes it.
class CTemplateOrganiser : public COrganiseDlg {
public:
    using COrganiseDlg::COrganiseDlg;

private:
    const CRenamedConfigListener m_renamedConfigs{m_texts};
};

} // namespace

using CDlg = COrganiseFormsDlg;

// Properties and Delete carry a condition of their own. New has none, and Duplicate and Rename
// test for a selection themselves. OnProperties tests as well, since a double-click reaches it
// without the condition.
const CMessageMap CDlg::messageMap =
    CCommandMap{&CMyDialog::messageMap,
                {
                    on::Command<&CDlg::OnNew>(kNew),
                    on::Command<&CDlg::OnDuplicate>(kDuplicate),
                    on::Command<&CDlg::OnRename>(kRename),
                    on::Run<TMemberCommand<&CDlg::OnProperties, &CDlg::HasSelection>>(kProperties),
                    on::Control<&CDlg::OnProperties>(LBN_DBLCLK, kList),
                    on::Run<TMemberCommand<&CDlg::OnDelete, &CDlg::CanDelete>>(kDelete),
                    on::Command<&CDlg::OnPreviewMenu>(kPreviewMenu),
                }};

COrganiseFormsDlg::COrganiseFormsDlg(CRegister &reg, CWnd *parent)
    : CMyDialog(kSource, parent), m_texts(reg.m_forms.m_texts), m_icons(reg.m_forms.m_ids), m_register(reg) {
    m_list.m_pictureItems = true;
    CItemFace &face = m_previewButton.m_face;
    face.SetImage(kDownArrow);
    face.m_imageSide = face.m_imageAlignment = kRight;
}

BOOL COrganiseFormsDlg::OnInitDialog() {
    CMyDialog::OnInitDialog();
    const CListComboAdapter items = m_list.Items();
    for (const auto &[name, text] : m_texts)
        items.AddItemWithData(name, GetIcon(name), 0);
    items.SetColumnTabs();
    int line = items.GetCount() - 1;
    while (line > 0 && items.GetText(line) != m_selectedName)
        --line;
    items.SetCurSel(line);
    m_list.SetFocus();
    // FALSE tells the dialog manager to leave the focus on the list, where it has just been put.
    return FALSE;
}

void COrganiseFormsDlg::DoDataExchange(CDataExchange *exchange) {
    CMyDialog::DoDataExchange(exchange);
    DDX_Control(exchange, kList, m_list);
    DDX_Control(exchange, kPreviewMenu, m_previewButton);
    // Without a selection the earlier name stays. This is how the name gets from the list to
    // OrganiseForms after OK.
    if (exchange->m_bSaveAndValidate && HasSelection())
        m_selectedName = GetSelectedName();
}

// --- Forms

CString COrganiseFormsDlg::GetSelectedName() const { return m_list.Items().GetText(m_list.GetCurSel()); }

// The name must be a key of m_texts, as the result of Find is used without a test. An empty text
// is looked up by name, so it means something only under the name it is stored with.
CString COrganiseFormsDlg::GetFullText(const CString &name) const {
    const CString &text = *m_texts.Find(name);
    return text.IsEmpty() ? m_register.m_forms.GetDefaultText(name) : text;
}

int COrganiseFormsDlg::GetIcon(const CString &name) const {
    const int *icon = m_icons.Find(name);
    return icon ? *icon : kNoIcon;
}

// A form that has become the built-in one again follows the program from now on.
void COrganiseFormsDlg::SetText(const CString &name, const CString &text) {
    const CString builtIn = m_register.m_forms.GetDefaultText(name);
    // Both sides are rewritten before they are compared, so a difference in version or unit alone
    // doesn't count as a change. What is stored is the text as given. A name without a built-in
    // form keeps its text.
    m_texts.SetAt(name, !builtIn.IsEmpty() && Rewritten(builtIn) == Rewritten(text) ? CString() : text);
}

// The name must not be in the maps yet: SetAt would replace the old entry there, while the list
// would gain a second line for it.
void COrganiseFormsDlg::AddEntry(const CString &name, const CString &text, int icon) {
    SetText(name, text);
    m_icons.SetAt(name, icon);
    m_list.SetCurSel(m_list.Items().AddItemWithData(name, icon, 0));
    m_list.Items().SetColumnTabs();
}

// Needs a selection. The name is copied first because it can't be read once the line is gone.
// Afterwards no line is selected, and the callers choose the next one.
void COrganiseFormsDlg::RemoveSelected() {
    const CString name = GetSelectedName();
    m_texts.RemoveKey(name);
    m_icons.RemoveKey(name);
    m_list.DeleteString(m_list.GetCurSel());
}

// --- The buttons

void COrganiseFormsDlg::OnNew() {
    const std::optional<CNewForm> form = RunNewFormWizard(m_register, m_texts, this);
    if (!form)
        return;
    AddEntry(form->name, form->text, form->picture);
    InfoBox("DesignModePrompt", 0,
            "It is possible to make many other ~customisations~ to your new form by use of the Design Mode "
            "feature:\r\n\r\n1. First, close the ~Organise~ Forms window that you're currently using.\r\n2. Make sure "
            "that your new form is displayed in the main window. If it isn't, click the 'Display' button, locate your "
            "new form and select it.\r\n3. Now select Design Mode from the Form menu.\r\n4. Point the mouse at the "
            "part of the form you want to ~customise~.\r\n5. Double-click the mouse. A window opens from which you can "
            "make changes to this part of the form.\r\n6. Repeat steps 4 and 5 as necessary.\r\n7. When finished, "
            "select Design Mode again from the Form menu.");
}

void COrganiseFormsDlg::OnDuplicate() {
    if (!HasSelection())
        return;
    const CString source = GetSelectedName();
    const CItemNamePrompt question{
        .title = "Duplicate Form",
        .prompt = "Enter a name for the new form:",
        .kindName = kFormKindName,
        .allowedCharacters = ConfigItemNameCharacters,
        .isTaken = [this](const CString &entered) { return m_texts.Find(entered) != nullptr; },
        .proposesAgain = true,
    };
    // The copy gets the full text, not the stored one: a built-in form's empty text would lose its
    // meaning under the new name.
    if (CString name = "Copy of " + source; question.Ask(name, this))
        AddEntry(name, GetFullText(source), GetIcon(source));
}

void COrganiseFormsDlg::OnRename() {
    if (!HasSelection())
        return;
    const CString before = GetSelectedName();
    // The form's present name passes as not taken, so confirming it unchanged gives no error and
    // simply ends below without a change.
    const CItemNamePrompt question{
        .title = "Rename Form",
        .prompt = "Enter the new name for the form currently named '" + before + "':",
        .kindName = kFormKindName,
        .allowedCharacters = ConfigItemNameCharacters,
        .isTaken = [&](const CString &entered) { return entered != before && m_texts.Find(entered); },
    };
    CString name = before;
    if (!question.Ask(name, this) || name == before)
        return;
    // Text and icon are fetched while the old entry exists. A built-in form is thereby stored in
    // full under its new name; if it is renamed back unchanged, SetText recognises it and empties
    // the text again.
    const CString text = GetFullText(before);
    const int icon = GetIcon(before);
    RemoveSelected();
    AddEntry(name, text, icon);
}

void COrganiseFormsDlg::OnProperties() {
    CForm form;
    if (!HasSelection() || !form.SetText(GetFullText(GetSelectedName())))
        return;
    // Taken from the form after reading, not from the stored text, so that mere rewriting in the
    // current version doesn't pass for an edit.
    const CString before = form.GetText();
    if (form.EditPart(this, "Form Properties", &m_register, CForm::kIsForm) && form.GetText() != before)
        SetText(GetSelectedName(), form.GetText());
}

void COrganiseFormsDlg::OnDelete() {
    const int line = m_list.GetCurSel();
    RemoveSelected();
    m_list.SetCurSel(std::min(line, m_list.GetCount() - 1));
}

void COrganiseFormsDlg::OnPreviewMenu() {
    // Filled from the dialog's own maps, so new, renamed and deleted forms show up here before OK.
    m_previewMenu.AddForms(m_texts, m_icons);
    m_previewMenu.Populate(&m_register.Schema());
    CIconPopupMenu menu;
    const CRect button = m_previewButton.GetWindowRect();
    menu.m_relativePosition = FALSE;
    menu.SetTrackPosition(this, button.left, button.bottom);
    if (m_previewMenu.InsertIntoMenu(menu, 0) > 0)
        menu.Track(TPM_RIGHTBUTTON | TPM_RETURNCMD);
    else
        Beep();
    // Emptied after use, so the next opening starts afresh from the maps as they are then, and
    // OnCmdMsg no longer recognises these items.
    m_previewMenu.Clear();
}

// The items of the preview do nothing, but are not to look greyed.
BOOL COrganiseFormsDlg::OnCmdMsg(UINT id, int code, void *extra, CCmdHandlerInfo *info) {
    // Answers just the question whether an item of the preview is enabled. Other codes and other
    // numbers take the usual route.
    if (code != CN_UPDATE_COMMAND_UI || !m_previewMenu.CommandById(id))
        return CMyDialog::OnCmdMsg(id, code, extra, info);
    static_cast<CCmdUI *>(extra)->Enable();
    return TRUE;
}

BOOL OrganiseForms(CRegister &reg, CString &selectedName, CWnd *parent) {
    COrganiseFormsDlg dialog(reg, parent);
    dialog.m_selectedName = selectedName;
    if (dialog.DoModal() != IDOK)
        return FALSE;
    // Reached on OK alone; after Cancel both the register and the caller's name are as they were.
    reg.m_forms.ReplaceItems(dialog.m_texts, dialog.m_icons, &reg);
    selectedName = dialog.m_selectedName;
    return TRUE;
}

std::unique_ptr<COrganiseDlg> CreateFormOrganiser(const CConfigItemListBase &list, CObject *context) {
    // The list must be a CFormList. Its flag decides the title and the option: kIsForm for forms,
    // 0 for templates.
    const bool isForms = checked_cast<const CFormList &>(list).m_isForms;
    auto dialog = std::make_unique<CTemplateOrganiser>(kPlainOrganiser, context, isForms ? LPARAM(CForm::kIsForm) : 0);
    dialog->m_titlePattern = isForms ? "~Organise~ %s" : "Document Form %s";
    dialog->m_buttonNoun = list.m_kindName;
    dialog->m_extendedNames = TRUE;
    return dialog;
}
