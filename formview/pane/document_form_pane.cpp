/*
 * Hosts the form view below a button and a title, and carries out the commands that choose, add
 * and organise forms. A list passes its current record to SetRecord, which hands it down to the
 * views. Each way of choosing a form ends in ShowForm, which stores the name in the settings and
 * lets the view's update read it from there. The menu of forms is kept between uses, both for the
 * button and for the Form menu, and its entries come back as commands through OnCmdMsg.
 */
#include "formview/pane/document_form_pane.h"

#include "core/program/commands.h"
#include "core/program/messages.h"
#include "core/terms/terms.h"
#include "db/registers_document.h"
#include "formview/organise/organise_forms_dlg.h"
#include "formview/pane/doc_form_view.h"
#include "formview/window/design_mode.h"
#include "formview/wizards/new_form.h"
#include "platform/window/core/message_map.h"
#include "platform/window/drawing/picture_source.h"
#include "ui/framework/commands/member_command.h"
#include "ui/framework/windows/window_functions.h"

static constexpr UINT kTitleLabel = 39378, kDisplayButton = 39379;
static constexpr int kDownArrow = 31, kGap = 4;

const CRuntimeClass CFormViewPane::kClass{"CFormViewPane", &CPaneWnd::kClass};

// Nested panes pass the record on to their own views. CRecordContext is a second base class
// outside the CRuntimeClass chain, hence the dynamic_cast, and windows that are neither kind are
// left alone.
void CFormViewPane::SetRecord(CRegister *reg, CRegisterIndex *index, int recordNo) {
    for (const CPaneRecord &pane : m_panes)
        if (auto *nested = DynamicDownCast<CFormViewPane>(pane.window))
            nested->SetRecord(reg, index, recordNo);
        else if (auto *context = dynamic_cast<CRecordContext *>(pane.window))
            context->SetContext(reg, index, recordNo);
}

const CRuntimeClass CDocumentFormPane::kClass{"CDocumentFormPane", &CFormViewPane::kClass, CRuntimeClass::kNeverStored,
                                              &CreateObjectOf<CDocumentFormPane>};
// The second member of each pair decides whether the command is enabled. The handlers rely on it
// and dereference GetRegister() without a test.
const CMessageMap CDocumentFormPane::messageMap = CCommandMap{
    &CFormViewPane::messageMap,
    {
        on::Command<&CDocumentFormPane::OnDisplayButton>(kDisplayButton),
        on::Run<TMemberCommand<&CDocumentFormPane::OnOrganiseForms, &CDocumentFormPane::CanChangeForms>>(
            command::OrganiseForms),
        on::Run<TMemberCommand<&CDocumentFormPane::OnNewForm, &CDocumentFormPane::CanChangeForms>>(command::NewForm),
        on::Run<TMemberCommand<&CDocumentFormPane::OnFormTemplates, &CDocumentFormPane::HasTemplates>>(
            command::FormTemplates),
    }};

// --- Controls

BOOL CDocumentFormPane::CreateControls() {
    // Used for the button and for measuring it below, so the width follows the caption.
    constexpr char kCaption[] = " Display ";
    if (!m_displayButton.Create(kCaption, WS_CHILD | WS_VISIBLE | BS_OWNERDRAW, {}, this, kDisplayButton) ||
        !m_titleLabel.Create("", WS_CHILD | WS_VISIBLE | SS_NOPREFIX, {}, this, kTitleLabel))
        return FALSE;
    m_displayButton.SetFont(&GetMenuFont());
    m_titleLabel.SetFont(&GetMenuFont());
    CItemFace &face = m_displayButton.m_face;
    face.SetImage(kDownArrow);
    face.m_imageSide = face.m_imageAlignment = face.m_captionAlignment = kRight;
    face.m_captionMargin = {};

    const CFontMetrics &font = GetMenuFont().GetMetrics();
    // Three gaps across and two down: a caption 50 wide with a picture of 16 by 16 and text 15
    // high gives 50 + 16 + 12 = 78 by 16 + 8 = 24.
    m_buttonSize = {font.GetPixelWidth(kCaption) + kPictureSize.cx + 3 * kGap,
                    std::max(font.GetTextMetric().tmHeight, kPictureSize.cy) + 2 * kGap};
    m_hints.SetHint(&m_displayButton,
                    "Click this button to display a different form. To ~customise~ the displayed form, use the Form "
                    "Properties and/or Design Mode options on the Form menu. Or to add a completely new form, select "
                    "New Form... from the Form menu.");
    return TRUE;
}

void CDocumentFormPane::CreatePanes(CCreateContext *context) {
    if (CPaneRecord *pane = AddPane(-1, "Document", CDocFormView::kClass, context))
        pane->tip = "Click here to display 'Document' forms, suitable for high quality printout.";
}

CRect CDocumentFormPane::GetPaneArea() const {
    CRect area = GetClientRect();
    // In a window lower than the button the area becomes empty instead of getting a top below its
    // bottom.
    area.top = std::min(m_buttonSize.cy, area.bottom);
    return area;
}

void CDocumentFormPane::LayoutPanes() {
    // A layout can be asked for before CreateControls has made both windows.
    if (!m_displayButton.m_hWnd || !m_titleLabel.m_hWnd)
        return;
    const int left = m_buttonSize.cx + kGap, height = GetTextHeightOfFont(GetMenuFont());
    m_displayButton.MoveWindow(CRect({}, m_buttonSize));
    // The title is centred on the button's height: for a button of 24 and a text of 14 it starts
    // at 5. The max keeps a tall font from starting above the window.
    m_titleLabel.MoveWindow(left, std::max(0, (m_buttonSize.cy - height) / 2), GetClientRect().right - left, height);
    CFormViewPane::LayoutPanes();
}

CRect CDocumentFormPane::GetTitleRect() const {
    return m_titleLabel.m_hWnd ? GetWindowRectInParent(&m_titleLabel) : CRect();
}

// --- The displayed form

CDocFormViewBase *CDocumentFormPane::GetFormView() const {
    // Null when no pane is active or the active one shows something else, and GetRegister is then
    // null too.
    return DynamicDownCast<CDocFormViewBase>(GetActivePaneWindow());
}

CRegister *CDocumentFormPane::GetRegister() const { return GetFormView() ? GetFormView()->GetRegister() : nullptr; }

void CDocumentFormPane::UpdateFormTitle() {
    const CDocFormViewBase *view = GetFormView();
    if (!view || !m_titleLabel.m_hWnd)
        return;
    const CString title = view->GetDisplayedFormName() + (view->IsRecordValid() ? "" : " (no record to display)");
    // This runs at each change of record, mostly with the same title, so an unchanged text is not
    // set again.
    if (title != m_titleLabel.GetWindowText())
        m_titleLabel.SetWindowText(title);
}

// The name must be stored before the update, because ChooseDisplayedForm takes it from the
// settings. A name that is not in the list ends up as the default form or the first one.
void CDocumentFormPane::ShowForm(const CString &name) {
    CRegister *reg = GetRegister();
    if (!reg)
        return;
    CDocSettings &settings = reg->GetDocument().GetSettings();
    settings.SetListText(reg->GetId(), CDocSettings::DisplayedForm, name);
    ActivatePane(0);
    settings.SetDataView(reg->GetId(), 0);
    GetFormView()->OnUpdate(nullptr, 1, nullptr);
}

// Leaving Design Mode can write the copy back under the displayed form's name, so a form renamed
// or deleted meanwhile would reappear.
bool CDocumentFormPane::CanChangeForms() const { return GetRegister() && !DesignModeOn; }

void CDocumentFormPane::OnOrganiseForms() {
    // The name goes in as the displayed form, and whatever OrganiseForms leaves in it is shown
    // afterwards.
    if (CString name = GetFormView()->GetDisplayedFormName(); OrganiseForms(*GetRegister(), name))
        ShowForm(name);
}

void CDocumentFormPane::OnNewForm() {
    CRegister &reg = *GetRegister();
    const std::optional<CNewForm> form = RunNewFormWizard(reg, reg.m_forms.m_texts, GetTopOwner());
    if (!form)
        return;
    // The form has to be in the list before ShowForm, or the choice would fall back to another
    // one.
    reg.m_forms.SetItem(form->name, form->text, form->picture);
    reg.GetDocument().SetModifiedFlag();
    ShowForm(form->name);
    ShowDesignModePrompt();
}

bool CDocumentFormPane::HasTemplates() const {
    return CanChangeForms() && GetRegister()->m_templates.m_texts.GetCount() > 0;
}

void CDocumentFormPane::OnFormTemplates() { GetRegister()->m_templates.Organise(GetRegister()); }

// --- Menus of forms

CFormsDisplayMenu &CDocumentFormPane::GetDisplayMenu() {
    const CRegister &reg = *GetRegister();
    // Names and picture numbers decide whether the menu is rebuilt; a changed form text alone does
    // not matter. The tick is set on each call, since the displayed form can change while the list
    // stays the same.
    if (!StringToValueMapsEqual(m_formsInMenu, reg.m_forms.m_ids)) {
        m_formsInMenu = reg.m_forms.m_ids;
        m_displayMenu.Rebuild(reg.m_forms);
        m_displayMenu.Populate(&reg.Schema());
    }
    m_displayMenu.CheckForm(GetFormView()->GetDisplayedFormName());
    return m_displayMenu;
}

void CDocumentFormPane::OnDisplayButton() {
    if (DesignModeOn) {
        InfoBox(nullptr, 0, "Forms button not available in Design Mode.");
        return;
    }
    // GetDisplayMenu also brings m_displayMenu up to date for the insertion below.
    if (!GetRegister() || GetDisplayMenu().IsEmpty())
        return;
    CIconPopupMenu menu;
    m_displayMenu.InsertIntoMenu(menu, 0);
    menu.AppendSeparator();
    menu.AppendCommand(0, command::NewForm);
    menu.AppendCommand(0, command::OrganiseForms);

    CWnd *const owner = GetTopOwner();
    const CRect button = m_displayButton.GetWindowRect();
    menu.m_relativePosition = FALSE;
    menu.SetTrackPosition(owner, button.left, button.bottom);
    // With TPM_RETURNCMD the menu returns the chosen id, or 0 when dismissed. Posting it sends it
    // through the normal command routing once this handler has returned, and a form's id then
    // arrives in OnFormCommand.
    if (const int chosen = menu.Track(TPM_RIGHTBUTTON | TPM_RETURNCMD))
        owner->PostMessage(WM_COMMAND, chosen);
}

// In the Form menu they stand between the separator below Save Form As and New Form.
void CDocumentFormPane::ListFormsInMenu(CCmdUI &ui) {
    auto *menu = DynamicDownCast<CIconMenu>(ui.m_pMenu);
    // Only the menu that contains Organise Forms itself is filled.
    if (!menu || ui.m_pSubMenu || menu->FindCommand(command::OrganiseForms) < 0)
        return;
    // Skips Save Form As and its separator. With that command at 5 and New Form at 10, first is 7,
    // and the items at 7, 8 and 9 are deleted until New Form stands at 7. This also removes the
    // separator added the last time.
    const int first = menu->FindCommand(command::SaveFormAs) + 2;
    while (menu->FindCommand(command::NewForm) > first)
        menu->DeleteItem(first, MF_BYPOSITION);
    if (GetDisplayMenu().InsertIntoMenuAt(*menu, command::NewForm, MF_BYCOMMAND) > 0)
        menu->InsertSeparator(command::NewForm, MF_BYCOMMAND);
    // The menu has changed length in the middle of its update, so the count in ui has to follow.
    ui.m_nIndexMax = menu->GetMenuItemCount();
}

// Takes each id that belongs to the menu of forms, even when there is nothing to do, so that no
// other handler gets it. A call with info only asks for the handler and must not run anything.
BOOL CDocumentFormPane::OnFormCommand(UINT id, int code, void *extra, CCmdHandlerInfo *info) {
    CFormsDisplayMenu::CItemInfo item;
    if (!m_displayMenu.GetItemInfo(id, item))
        return FALSE;
    // An entry with a name is a form to show; one without a name shows its help text, if it has
    // one.
    if (code == CN_UPDATE_COMMAND_UI)
        static_cast<CCmdUI *>(extra)->Enable(!DesignModeOn);
    else if (code != CN_COMMAND || info || DesignModeOn)
        return TRUE;
    else if (!item.name.IsEmpty())
        ShowForm(item.name);
    else if (!item.caption.IsEmpty() && !item.helpText.IsEmpty())
        InfoBoxPrintableText(nullptr, item.caption, "%s", item.helpText.GetString());
    return TRUE;
}

BOOL CDocumentFormPane::OnCmdMsg(UINT id, int code, void *extra, CCmdHandlerInfo *info) {
    if (GetRegister() && OnFormCommand(id, code, extra, info))
        return TRUE;
    // The update of Save Form As serves as the moment to refresh the list. The message still goes
    // on to the base class, which updates the command itself.
    if (GetRegister() && id == command::SaveFormAs && code == CN_UPDATE_COMMAND_UI && !info)
        ListFormsInMenu(*static_cast<CCmdUI *>(extra));
    return CFormViewPane::OnCmdMsg(id, code, extra, info);
}
