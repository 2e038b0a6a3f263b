/*
 * Runs the dialog that lists all items of a kind and lets the user add, duplicate, edit, rename
 * and delete them. TakeItems must come before the dialog opens; the buttons then change only the
 * copied maps m_texts and m_ids. One prototype object is loaded with an item's text for editing or
 * preview and written back by StorePrototype. After a change the line in the list is renewed,
 * count and preview follow, and a virtual OnItem method tells the derived class.
 */
#include "ui/controls/config_items/organise_dlg.h"

#include "core/terms/terms.h"
#include "core/texts/compare.h"
#include "platform/window/core/message_map.h"
#include "platform/window/dialogs/data_exchange.h"
#include "ui/controls/config_items/item_name_prompt.h"
#include "ui/framework/commands/member_command.h"
#include "ui/framework/windows/window_functions.h"

namespace {

// The template given to the constructor must use these ids for its controls.
enum : int {
    kDuplicate = 39117,
    kDelete = 39118,
    kPreview = 39119,
    kUpdate = 39120,
    kList = 39121,
    kNew = 39122,
    kRename = 39123,
    kCount = 39124,
    kNote = 39933,
};

void FillIn(CWnd *window, const CString &name) {
    CString text = window->GetWindowText();
    text.Replace("%s", name);
    window->SetWindowText(text);
}

} // namespace

// Each button command is paired with the condition that enables it; Rename and Delete share one.
const CMessageMap COrganiseDlg::messageMap =
    CCommandMap{&CMyDialog::messageMap,
                {
                    on::Run<TMemberCommand<&COrganiseDlg::New, &COrganiseDlg::CanAdd>>(kNew),
                    on::Run<TMemberCommand<&COrganiseDlg::Duplicate, &COrganiseDlg::CanDuplicate>>(kDuplicate),
                    on::Run<TMemberCommand<&COrganiseDlg::Update, &COrganiseDlg::CanUpdate>>(kUpdate),
                    on::Run<TMemberCommand<&COrganiseDlg::Rename, &COrganiseDlg::CanRemove>>(kRename),
                    on::Run<TMemberCommand<&COrganiseDlg::Delete, &COrganiseDlg::CanRemove>>(kDelete),
                    on::Control<&COrganiseDlg::OnDoubleClick>(LBN_DBLCLK, kList),
                    on::Control<&COrganiseDlg::ShowPreview>(LBN_SELCHANGE, kList),
                }};

void COrganiseDlg::TakeItems(const CConfigItemListBase &list) {
    // The pointer is kept for default texts, so the list must outlive the dialog. Everything else
    // is copied.
    m_source = &list;
    m_itemClass = &list.m_itemClass;
    m_kindName = list.m_kindName;
    m_pluralKindName = list.m_pluralKindName;
    m_texts = list.m_texts;
    m_ids = list.m_ids;
    m_protectedNames = list.GetProtectedNames();
    m_fixedNames = list.GetFixedNames();
}

BOOL COrganiseDlg::OnInitDialog() {
    // This and the prototype have to be ready before the base class runs, whose initialisation
    // attaches the list box through DoDataExchange.
    m_list.m_pictureItems = !m_plainList;
    if (m_itemClass)
        m_prototype.reset(static_cast<CConfigItem *>(m_itemClass->CreateObject()));
    if (m_prototype)
        OnPrototypeCreated();
    CMyDialog::OnInitDialog();
    FillInNames();
    for (const auto &[name, text] : m_texts)
        AddLine(name);
    m_list.Items().SetColumnTabs();
    // The first line stays selected when no item has the preselected name.
    m_list.SetCurSel(0);
    for (int line = 0; line < m_list.GetCount(); ++line)
        if (GetItemName(line) == m_preselectedName)
            m_list.SetCurSel(line);
    m_list.SetFocus();
    ShowCount();
    ShowPreview();
    // FALSE keeps the focus that was just set on the list; after TRUE Windows would move it to the
    // first control.
    return FALSE;
}

void COrganiseDlg::DoDataExchange(CDataExchange *exchange) {
    CMyDialog::DoDataExchange(exchange);
    DDX_Control(exchange, kList, m_list);
    // The name is fetched while the list box still exists, for the caller to read after the dialog
    // has closed.
    if (exchange->m_bSaveAndValidate)
        m_selectedName = GetSelectedName();
}

// --- Items

CString COrganiseDlg::GetItemText(const CString &name) const {
    const CString *text = m_texts.Find(name);
    // An empty text is a valid entry that means the default; a name that isn't there at all gives
    // an empty string.
    if (text && text->IsEmpty() && m_source)
        return m_source->GetDefaultText(name);
    return text ? *text : CString();
}

bool COrganiseDlg::NameExists(const CString &name) const {
    // Case is ignored: "title" is taken when there is a "Title".
    for (const auto &[existing, text] : m_texts)
        if (existing.CompareNoCase(name) == 0)
            return true;
    return false;
}

// An item may keep its own name.
bool COrganiseDlg::AskName(CString &name, const char *action, const CString &prompt, const CString &itsOwn) {
    // With itsOwn left empty, each existing name counts as taken, since the prompt accepts no
    // empty entry.
    const CItemNamePrompt question{
        .title = action + m_kindName,
        .prompt = prompt,
        .kindName = m_kindName,
        .allowedCharacters = m_extendedNames ? ConfigItemNameCharacters : kBasicItemNameCharacters,
        .isTaken = [&](const CString &entered) { return entered.CompareNoCase(itsOwn) != 0 && NameExists(entered); },
    };
    return question.Ask(name, this);
}

bool COrganiseDlg::LoadPrototype(const CString &name) {
    // A derived class gets its turn first, so that it can prepare what the prototype needs for
    // reading the text.
    PrepareItem(name);
    const bool isRead = m_prototype->SetText(GetItemText(name));
    m_prototype->m_itemId = m_ids[name];
    return isRead;
}

bool COrganiseDlg::EditPrototype(const CString &title, BOOL isNew) {
    return m_prototype->Edit(this, title, isNew, m_context, m_option);
}

void COrganiseDlg::StorePrototype(const CString &name) {
    m_texts.SetAt(name, m_prototype->GetText());
    m_ids.SetAt(name, m_prototype->m_itemId);
}

// --- The buttons

bool COrganiseDlg::CanAdd() const { return m_prototype && (m_maximumCount < 0 || m_list.GetCount() < m_maximumCount); }

bool COrganiseDlg::CanUpdate() const {
    // Protected names aren't looked at: such an item may be edited, though not renamed or deleted.
    // HasSelection comes first, as the name is empty without one.
    return !m_readOnly && m_prototype && HasSelection() &&
           FindInStringArray(m_fixedNames, GetSelectedName().View(), false) < 0;
}

bool COrganiseDlg::CanRemove() const {
    return !m_allInternal && HasSelection() && FindInStringArray(m_protectedNames, GetSelectedName().View(), false) < 0;
}

void COrganiseDlg::New() {
    const CString kind = InSmallLetters(m_kindName);
    CString name = "New " + kind;
    if (!AskName(name, "New ", "Enter a name for the new " + kind + ":"))
        return;
    // The prototype still holds the item last shown or edited, so it is reset. The maps change
    // only after the editor was confirmed.
    m_prototype->Reset();
    if (!EditPrototype("New " + m_kindName, TRUE))
        return;
    StorePrototype(name);
    ShowLine(name);
    OnItemAdded(name);
}

void COrganiseDlg::Duplicate() {
    const CString source = GetSelectedName();
    CString name = "Duplicate of " + source;
    if (!AskName(name, "Duplicate ", "Enter a name for the new " + InSmallLetters(m_kindName) + ":"))
        return;
    // The copy starts from the source's text and id, and is stored under the new name even if
    // nothing was altered in the editor.
    LoadPrototype(source);
    if (!EditPrototype("Duplicate " + m_kindName, FALSE))
        return;
    StorePrototype(name);
    ShowLine(name);
    OnItemDuplicated(source, name);
}

void COrganiseDlg::Update() {
    const int line = m_list.GetCurSel();
    const CString name = GetSelectedName();
    const bool wasRead = LoadPrototype(name);
    const CString before = m_prototype->GetText(); // as it is written now
    if (!EditPrototype(" '" + name + "' " + m_kindName + " Properties", FALSE))
        return;
    // An item with an empty stored text was loaded with its default. If the user confirms it
    // unchanged, it isn't stored, so it goes on following the default. A text that couldn't be
    // read is replaced in any case.
    if (!wasRead || m_prototype->GetText() != before || m_prototype->m_itemId != m_ids[name])
        StorePrototype(name);
    // The line is made anew because its picture may have changed. Deleting comes first, while the
    // index still fits.
    m_list.DeleteString(line);
    ShowLine(name);
    OnItemUpdated(name);
}

void COrganiseDlg::Rename() {
    const CString before = GetSelectedName();
    CString name = before;
    const CString prompt =
        "Enter the new name for the " + InSmallLetters(m_kindName) + " currently named '" + before + "':";
    // A name that differs only in case counts as the same one and changes nothing.
    if (!AskName(name, "Rename ", prompt, before) || name.CompareNoCase(before) == 0)
        return;
    // The new entries are written before the old ones go, since they are made from them.
    m_texts.SetAt(name, GetItemText(before)); // a default text goes by the name
    m_ids.SetAt(name, m_ids[before]);
    m_texts.RemoveKey(before);
    m_ids.RemoveKey(before);
    m_list.DeleteString(m_list.GetCurSel());
    ShowLine(name);
    OnItemRenamed(before, name);
}

void COrganiseDlg::Delete() {
    const int line = m_list.GetCurSel();
    const CString name = GetSelectedName();
    m_texts.RemoveKey(name);
    m_ids.RemoveKey(name);
    m_list.SetCurSel(std::min(line, m_list.DeleteString(line) - 1));
    m_list.Items().SetColumnTabs();
    ShowCount();
    ShowPreview();
    OnItemDeleted(name);
}

// This takes the route of the Update button's command instead of calling Update directly.
void COrganiseDlg::OnDoubleClick() { OnCmdMsg(kUpdate, CN_COMMAND, nullptr, nullptr); }

// --- What is shown

CString COrganiseDlg::GetItemName(int line) const {
    return line < 0 ? CString() : m_lineNames[std::size_t(m_list.GetItemData(line))];
}

int COrganiseDlg::AddLine(const CString &name) {
    const bool isInternal = m_allInternal || FindInStringArray(m_protectedNames, name.View(), false) >= 0;
    // The name is added before its index is used as the data of the line: the third name gets 2.
    // Names are never removed, so the indexes of other lines stay valid after a deletion.
    m_lineNames.push_back(name);
    return m_list.Items().AddItemWithData(isInternal ? name + "*" : name, m_ids[name],
                                          std::intptr_t(m_lineNames.size()) - 1);
}

void COrganiseDlg::ShowLine(const CString &name) {
    AddLine(name);
    // The line is found by its data, as its position need not be that of the latest name.
    m_list.Items().SelectItemData(-1, std::intptr_t(m_lineNames.size()) - 1);
    m_list.Items().SetColumnTabs();
    ShowCount();
    ShowPreview();
}

void COrganiseDlg::ShowCount() {
    const int count = m_list.GetCount();
    CString text;
    text.Format("%d %s", count, InSmallLetters(count == 1 ? m_kindName : m_pluralKindName).GetString());
    SetDlgItemText(kCount, text);
}

void COrganiseDlg::ShowPreview() {
    const CWnd *preview = GetDlgItem(kPreview);
    // The control's own style is tested, which is set even while the dialog is still hidden during
    // initialisation. FillInNames hides the preview if there is no prototype, so one exists below.
    if (!preview || !(preview->GetStyle() & WS_VISIBLE))
        return;
    if (HasSelection())
        LoadPrototype(GetSelectedName());
    SetDlgItemText(kPreview, HasSelection() ? m_prototype->GetDescription() : CString());
}

void COrganiseDlg::FillInNames() {
    const CString kind = InSmallLetters(m_kindName), kinds = InSmallLetters(m_pluralKindName);
    // The pattern has to be in place before the "%s" in the title is filled in.
    if (!m_titlePattern.IsEmpty())
        SetWindowText(ExpandTerms(m_titlePattern));
    FillIn(this, m_pluralKindName);
    // Labels are found as the window before their control, so the order of controls in the
    // template matters.
    FillIn(m_list.GetPreviousWindow(), kinds);

    if (CWnd *preview = GetDlgItem(kPreview)) {
        FillIn(preview->GetPreviousWindow(), kind);
        // A fresh prototype without a description means that the kind has nothing to preview.
        if (!m_prototype || m_prototype->GetDescription().IsEmpty())
            HideRows(preview->GetPreviousWindow(), preview);
    }
    CWnd *note = GetDlgItem(kNote);
    FillIn(note, kinds);
    if (m_protectedNames.IsEmpty())
        HideRows(note, note);

    for (int id : {kNew, kDuplicate, kUpdate, kRename, kDelete}) {
        CString text = GetDlgItemText(id);
        const int dots = text.Find("...");
        // The noun goes before the dots or, without dots, at the end: "Delete" becomes "Delete
        // Style".
        text.Insert(dots < 0 ? text.GetLength() : dots, m_buttonNoun.IsEmpty() ? CString() : " " + m_buttonNoun);
        SetDlgItemText(id, text);
    }
}

// What stands below them moves up.
void COrganiseDlg::HideRows(CWnd *first, CWnd *last) {
    // The height includes the gap down to the next control, so a control must follow last. With
    // first at 150 and the next one at 200, all that follow in window order move up by 50, and the
    // dialog gets 50 shorter.
    const int height = GetWindowRectInParent(last->GetNextWindow()).top - GetWindowRectInParent(first).top;
    first->ShowWindow(SW_HIDE);
    last->ShowWindow(SW_HIDE);
    for (CWnd *control = last->GetNextWindow(); control; control = control->GetNextWindow())
        control->MoveWindow(GetWindowRectInParent(control) - CPoint(0, height));
    const CRect window = GetWindowRect();
    MoveWindow(CRect(window.TopLeft(), CSize(window.Width(), window.Height() - height)));
}
