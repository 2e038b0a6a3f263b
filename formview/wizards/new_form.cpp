/*
 * Takes the user from the wish for a new form to the text of one. RunNewFormWizard shows a sheet
 * of two pages, a name and then a source, and starts the chosen form wizard or copies a template
 * once the sheet has closed. CreateFormWithWizard is for callers that have a name already: it asks
 * for the type alone and fills the caller's form. Both run the wizard through RunWizardOfName, and
 * both take an empty text to mean that no form was made.
 */
#include "formview/wizards/new_form.h"

#include "core/program/messages.h"
#include "core/texts/texts.h"
#include "db/register.h"
#include "forms/form/form.h"
#include "formview/pane/forms_display_menu.h"
#include "formview/wizards/form_wizard.h"
#include "platform/data/base/checked_cast.h"
#include "platform/window/core/message_map.h"
#include "ui/controls/choices/my_list_box.h"
#include "ui/controls/choices/my_tree.h"
#include "ui/controls/edits/my_edit.h"
#include "ui/framework/dialogs/dialog_exchange.h"
#include "ui/framework/dialogs/my_dialog.h"
#include "ui/framework/dialogs/my_property_sheet.h"

namespace {

// A list of the wizards of a record kind; the first is proposed.
void DDX_WizardName(CDataExchange *exchange, int id, CMyListBox &list, const CRegister &reg, CString &name) {
    list.m_pictureItems = TRUE;
    DDX_Control(exchange, id, list);
    // Filled once, although the exchange runs in both directions. During the filling an empty name
    // becomes that of the first wizard, which DDX_ListText then selects; a name set beforehand is
    // kept.
    if (list.Items().GetCount() == 0)
        for (const auto &wizard : reg.Schema().GetFormDefinitions()) {
            list.Items().AddItemWithData(wizard->m_name, wizard->m_defaultKind, 0);
            if (name.IsEmpty())
                name = wizard->m_name;
        }
    DDX_ListText(exchange, id, name, -1);
}

CString RunWizardOfName(const CString &name, const CWizardRun &run, int &picture) {
    CFormDefinition *wizard = run.reg.Schema().FindFormDefinition(name);
    // The cast relies on the definitions in a register's schema being CWizardBase objects. When
    // the name is unknown or the user cancels, the result is empty and picture keeps the caller's
    // value.
    return wizard ? checked_cast<CWizardBase &>(*wizard).RunWizard(run, picture) : CString();
}

// --- New Form

class CNewUserFormNamePage : public CMyPropertyPage {
public:
    // The map is held by reference, so the caller's must outlive the page.
    explicit CNewUserFormNamePage(const CNamedStringMap &existingForms)
        : CMyPropertyPage(667), m_existing(existingForms) {
        m_hasPreviousPage = FALSE;
        m_helpContextId = 666;
    }

    CString m_name;

    void DoDataExchange(CDataExchange *exchange) override {
        constexpr int kName = 40444;
        CMyPropertyPage::DoDataExchange(exchange);
        DDX_Control(exchange, kName, m_nameEdit);
        DDX_TextLength(exchange, kName, m_name, 1, 255);
        if (!exchange->m_bSaveAndValidate)
            return;
        // The result is a position, and 0 is a hit as well, hence the test for >= 0. If the fourth
        // character is refused, at is 3 and the message shows m_name[3].
        if (const int at = FindFirstNotOf(m_name, ConfigItemNameCharacters); at >= 0)
            WarningBox(nullptr, 0, "You may not use the %c character here", m_name[at]);
        else if (m_existing.Find(m_name))
            WarningBox(nullptr, 0, "There is already a form with this name. Please choose a different name.");
        else
            return;
        // Reached only after one of the two warnings. It ends the exchange as failed, so the sheet
        // does not go on with this name.
        exchange->Fail();
    }

private:
    const CNamedStringMap &m_existing;
    CMyEdit m_nameEdit;
};

class CNewUserFormSourcePage : public CMyPropertyPage {
public:
    // The ids run from 39922 to 39925. The message map handles kCopy to kCreate as a range, so
    // these two must stay neighbours with nothing else between them.
    enum : int { kTemplates = 39922, kKinds, kCopy, kCreate };
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    explicit CNewUserFormSourcePage(CRegister &reg) : CMyPropertyPage(668), m_register(reg) {
        m_hasNextPage = FALSE;
        m_helpContextId = 572;
        m_templateTree.m_sharedPictures = TRUE;
    }

    BOOL m_createsNew = TRUE;
    CString m_kindName, m_templateName;

    void DoDataExchange(CDataExchange *exchange) override {
        CMyPropertyPage::DoDataExchange(exchange);
        DDX_RadioBool(exchange, kCreate, m_createsNew);
        DDX_WizardName(exchange, kKinds, m_kindList, m_register, m_kindName);
        DDX_TreeControl(exchange, kTemplates, m_templateTree);
        // A template is required only if one is to be copied and the user is moving forward.
        // Someone who creates a new form, or goes back to correct the name, may leave the tree
        // without a selection.
        if (exchange->m_bSaveAndValidate)
            return DDX_TreeSelection(exchange, m_templateTree, m_templateName, "a form template",
                                     m_createsNew || m_isGoingBack ? 0 : UINT(kRequired));
        if (m_templateTree.GetCount() == 0)
            m_templateMenu.ShowInTree(m_templateTree, m_register.m_templates.m_texts, m_register.m_templates.m_ids);
        // Copying is offered only if the register has templates. The menu must have been shown in
        // the tree before it is asked whether it is empty.
        GetDlgItem(kCopy)->EnableWindow(!m_templateMenu.IsEmpty());
        UpdateControls();
    }

    BOOL OnSetActive() override { return m_isGoingBack = false, CMyPropertyPage::OnSetActive(); }
    // The flag is set before the base class acts, so that an exchange started from there already
    // finds it. OnSetActive clears it when the page is shown again.
    LRESULT OnWizardBack() override { return m_isGoingBack = true, CMyPropertyPage::OnWizardBack(); }

private:
    void UpdateControls() {
        // Asks the button itself, since m_createsNew lags behind the user's click until the next
        // exchange.
        const bool createsNew = IsDlgButtonChecked(kCreate);
        m_kindList.EnableWindow(createsNew);
        m_templateTree.EnableWindow(!createsNew);
        // A new form goes on to the windows of its own wizard after this sheet, while a copy is
        // complete at this point.
        GetSheet()->SetFinishText(createsNew ? "Continue" : "Finish");
    }
    // This can't happen while copying, because the list is disabled then and gets no mouse input.
    void OnKindDoubleClicked() { GetSheet()->PressFinish(); }

    CRegister &m_register;
    CMyListBox m_kindList;
    CFormsDisplayMenu m_templateMenu;
    CMyTreeCtrl m_templateTree;
    bool m_isGoingBack = false; // needs no template
};

const CMessageMap CNewUserFormSourcePage::messageMap{
    &CMyPropertyPage::messageMap,
    {
        on::CommandRange<&CNewUserFormSourcePage::UpdateControls>(kCopy, kCreate),
        on::Control<&CNewUserFormSourcePage::OnKindDoubleClicked>(LBN_DBLCLK, kKinds),
    }};

class CNewUserFormSheet : public CMyPropertySheet {
public:
    CNewUserFormSheet(CRegister &reg, const CNamedStringMap &existingForms, CWnd *parent)
        : CMyPropertySheet("New Form", parent), m_namePage(existingForms), m_sourcePage(reg) {
        SetWizardMode();
        // The order of the calls is the order of the pages. The sheet gets pointers to its own
        // members, which live as long as it does.
        AddPage(&m_namePage);
        AddPage(&m_sourcePage);
    }

    CNewUserFormNamePage m_namePage;
    CNewUserFormSourcePage m_sourcePage;
};

// --- From an organiser

class CSelectTypeDlg : public CMyDialog {
public:
    CSelectTypeDlg(const CRegister &reg, CWnd *parent, BOOL isForm)
        : CMyDialog(426, parent), m_register(reg), m_noun(isForm ? "form" : "template") {}

    CString m_selectedName;

    int DoModal() override { // one type is no choice
        const auto wizards = m_register.Schema().GetFormDefinitions();
        // Exactly one type is taken without a window, and the caller sees IDOK as if it had been
        // picked. With none, or with several, the dialog is shown.
        if (wizards.size() != 1)
            return CMyDialog::DoModal();
        m_selectedName = wizards[0]->m_name;
        return IDOK;
    }

    BOOL OnInitDialog() override {
        constexpr int kPrompt = 39113;
        const BOOL wantsFocus = CMyDialog::OnInitDialog();
        // The title and the prompt contain %s in the resource, which becomes "form" or "template",
        // so that one dialog serves both.
        SetWindowText(CapitaliseName(ReplaceAll(GetWindowText(), "%s", m_noun)));
        SetDlgItemText(kPrompt, ReplaceAll(GetDlgItemText(kPrompt), "%s", m_noun));
        return wantsFocus;
    }

    void DoDataExchange(CDataExchange *exchange) override {
        constexpr int kTypes = 39114;
        CMyDialog::DoDataExchange(exchange);
        DDX_WizardName(exchange, kTypes, m_typeList, m_register, m_selectedName);
    }

private:
    const CRegister &m_register;
    const CString m_noun;
    CMyListBox m_typeList;
};

} // namespace

std::optional<CNewForm> RunNewFormWizard(CRegister &reg, const CNamedStringMap &existingForms, CWnd *parent) {
    CNewUserFormSheet sheet(reg, existingForms, parent);
    if (sheet.DoModal() != IDOK)
        return std::nullopt;
    // The windows are gone by now, but the pages are members of the sheet and still hold the
    // answers that their exchange stored.
    const CNewUserFormSourcePage &source = sheet.m_sourcePage;
    CNewForm form{sheet.m_namePage.m_name, {}};
    if (source.m_createsNew) {
        form.text = RunWizardOfName(source.m_kindName, {.reg = reg, .parent = parent}, form.picture);
    } else {
        form.text = reg.GetTemplateText(source.m_templateName);
        // A template without an id leaves the picture at -1.
        if (const int *picture = reg.m_templates.m_ids.Find(source.m_templateName))
            form.picture = *picture;
        // Only a missing or empty template gets a message. A cancelled wizard also gives an empty
        // text, but the user knows about that, so it ends quietly below.
        if (form.text.IsEmpty())
            WarningBox(nullptr, 0, "Unknown form '%s'", source.m_templateName.GetString());
    }
    return form.text.IsEmpty() ? std::nullopt : std::optional(form);
}

void ShowDesignModePrompt() {
    InfoBox(
        "DesignModePrompt", 0,
        "To make further ~customisations~ to this form, use the Design Mode feature:\r\n\r\n1. Select Design Mode from "
        "the Form menu.\r\n2. Point the mouse at the part of the form you want to ~customise~.\r\n3. Double-click the "
        "mouse. A window opens from which you can make changes to this part of the form.\r\n4. Repeat steps 2 and 3 as "
        "necessary.\r\n5. When finished, select Design Mode again from the Form menu.\r\n\r\nNOTES:\r\n1. If this is a "
        "'merge' form, you should first open the Form Properties window (available through the Form menu) and then "
        "select the name of the PDF file that contains the form layout. When doing this you should also:\r\n- (a) "
        "switch to the 'Default-Landscape' printer layout if the PDF file is landscape oriented;\r\n- (b) set the "
        "alignment to North-West;\r\n- (c) turn OFF the 'Stretch' option;\r\n- (d) turn ON the 'Bleed' option\r\n2. If "
        "this is not a 'merge' form, but you would like to use a 'watermark' image as a background to the form, you do "
        "this by selecting Form Properties (also on the Form menu) and entering the image filename.");
}

BOOL CreateFormWithWizard(CForm &form, CRegister &reg, BOOL isForm, CWnd *parent) {
    CSelectTypeDlg dialog(reg, parent, isForm);
    if (dialog.DoModal() != IDOK)
        return FALSE;
    int picture = -1;
    const CString text = RunWizardOfName(dialog.m_selectedName, {reg, {}, parent, isForm}, picture);
    // Cancelling leaves the caller's form untouched, since SetText is not reached with an empty
    // text.
    if (text.IsEmpty() || !form.SetText(text))
        return FALSE;
    // The wizard hands the item id over beside the text. It is set after SetText so that it
    // prevails over whatever loading the text left there.
    form.m_itemId = picture;
    return TRUE;
}
