/*
 * Fills a list of available fields and one or two lists of chosen ones, and moves fields between
 * them as the user adds, removes and edits. The first exchange connects the controls; after that
 * an exchange either fills the lists from the stored texts or writes the items back as texts. An
 * item carries only a number, the index of its field in m_entries, through which the handlers
 * reach the field. The chosen lists are filled before the available one, which leaves out the
 * fields they took.
 */
#include "exchange/text/export/output_field_list_editor.h"

#include "core/program/messages.h"
#include "db/register.h"
#include "exchange/text/export/output_field_dlg.h"
#include "platform/window/dialogs/data_exchange.h"
#include "ui/controls/lists/item_text.h"

namespace {

enum : int { kEdit = 39815, kSecondEdit, kAvailable };
constexpr CTwoListChooser::CChosenIds kFirstIds{39826, 39820, 39827, 39828, 39825};
constexpr CTwoListChooser::CChosenIds kSecondIds{39822, 39818, 39823, 39824, 39821};

// Selecting an item by code sends no notification, so the buttons have to be brought up to date
// here.
void SelectFirst(CMyListBox &list) {
    list.Items().SetCurSel(0);
    list.Items().SetColumnTabs();
    list.m_actions.UpdateButtons();
}

} // namespace

// A side consists of references and an id, so the copies bound into the handlers still reach the
// members of this editor. They hold only as long as the editor stays at its place in memory.
std::vector<COutputFieldListEditor::CSide> COutputFieldListEditor::GetSides() {
    std::vector<CSide> sides{{m_first, m_lists.m_chosen, m_editButtons[0], kEdit}};
    if (m_hasSecondList)
        sides.push_back({m_second, m_lists.m_second, m_editButtons[1], kSecondEdit});
    return sides;
}

void COutputFieldListEditor::DoDataExchange(CDataExchange *exchange, bool validate) {
    if (!m_lists.m_available.m_hWnd)
        Attach(exchange);
    // One set serves both sides: a field that the first list has taken is dropped from the second.
    std::set<CString> taken;
    for (const CSide &side : GetSides())
        exchange->m_bSaveAndValidate ? Save(exchange, side, validate) : FillChosen(side, taken);
    if (!exchange->m_bSaveAndValidate)
        FillAvailable(taken);
}

void COutputFieldListEditor::Attach(CDataExchange *exchange) {
    for (const CSide &side : GetSides()) {
        side.controls.addAction = std::bind_front(&COutputFieldListEditor::OnAdd, this, side);
        side.controls.removeAction = std::bind_front(&COutputFieldListEditor::OnRemove, this);
    }
    m_lists.DoDataExchange(exchange, kAvailable, kFirstIds, m_hasSecondList ? &kSecondIds : nullptr);
    for (const CSide &side : GetSides()) {
        DDX_Control(exchange, side.editId, side.editButton);
        side.controls.list.m_actions.AddButton(side.editButton,
                                               std::bind_front(&COutputFieldListEditor::OnEdit, this, side), kNeedsOne);
    }
}

void COutputFieldListEditor::Enable(bool enable) {
    CMyListBox &available = m_lists.m_available;
    // The state of the available list stands for that of all the controls.
    if (bool(available.IsWindowEnabled()) == enable)
        return;
    available.EnableWindow(enable);
    for (const CSide &side : GetSides()) {
        CTwoListChooser::CChosen &own = side.controls;
        for (CWnd *control :
             std::initializer_list<CWnd *>{&own.list, &own.add, &own.remove, &own.up, &own.down, &side.editButton})
            control->EnableWindow(enable);
        // The loop has enabled the buttons whatever is selected, so those that depend on a
        // selection are set again.
        if (enable)
            own.list.m_actions.UpdateButtons();
    }
    if (enable)
        available.m_actions.UpdateButtons();
}

// What can't be read or resolved any more is dropped, and so is a field the second time.
void COutputFieldListEditor::FillChosen(const CSide &side, std::set<CString> &taken) {
    const CListComboAdapter items = side.controls.list.Items();
    items.ResetContent();
    for (const CString &text : side.data.texts) {
        CAdornedOutputField field;
        if (!field.SetText(text))
            continue;
        // A custom text needs the Edit button, and may occur repeatedly because it never enters
        // the set. Of the fields A, B, A the second A can't be inserted and is left out.
        if (field.IsCustom() ? !side.editButton.m_hWnd
                             : !field.CanBeResolved(m_register) || !taken.insert(field.GetReferenceText()).second)
            continue;
        const CListItem item = Keep(field);
        items.AddItemWithData(item.text, -1, item.data);
    }
    SelectFirst(side.controls.list);
}

void COutputFieldListEditor::FillAvailable(const std::set<CString> &taken) {
    const CListComboAdapter items = m_lists.m_available.Items();
    const auto offer = [&](const CAdornedOutputField &field) {
        const CListItem item = Keep(field);
        items.AddItemWithData(item.text, -1, item.data);
    };
    items.ResetContent();
    for (const auto &[code, label] : m_register.Schema().m_codes)
        if (!code.IsEmpty() && !taken.contains(code))
            offer({.m_fieldName = code});
    // The entry from which custom texts are made is offered only where there is a button to edit
    // them.
    if (m_editButtons[0].m_hWnd)
        offer({.m_customText = "ENTER CUSTOM FIELD TEXT"});
    SelectFirst(m_lists.m_available);
}

void COutputFieldListEditor::Save(CDataExchange *exchange, const CSide &side, bool validate) {
    const CListComboAdapter items = side.controls.list.Items();
    // Rebuilt from the items, so the order on the screen is the order stored, and what FillChosen
    // dropped disappears from the data too.
    side.data.texts.RemoveAll();
    for (int i = 0; i < items.GetCount(); ++i)
        side.data.texts.Add(m_entries[items.GetItemData(i)].GetText());
    if (validate && side.data.texts.IsEmpty() && !side.data.mayBeEmpty) {
        exchange->PrepareCtrl(kAvailable);
        WarningBox(nullptr, 0, "You must set up at least one field in the %s list", side.data.name);
        exchange->Fail();
    }
}

// Entries are only added, never erased, so the index in an item stays right however the items
// move. With three entries there, the next one gets index 3.
CListItem COutputFieldListEditor::Keep(const CAdornedOutputField &field) {
    m_entries.push_back(field);
    return {.text = field.GetDescription(m_register), .data = std::intptr_t(m_entries.size() - 1)};
}

// The entry for templates of the user's own stays, for the next one.
UINT COutputFieldListEditor::OnAdd(const CSide &side, const CListItem &item) {
    // A copy, so that the available item keeps its field unchanged, whether the dialog is
    // cancelled or not.
    CAdornedOutputField field = m_entries[item.data];
    if (side.editButton.m_hWnd && !CAdornedOutputFieldDlg::Edit(field, m_register, side.editButton.GetParent()))
        return kKeepItem;
    return (field.IsCustom() ? CopySelected : MoveSelected)(side.controls.list)(Keep(field));
}

UINT COutputFieldListEditor::OnRemove(const CListItem &item) {
    CAdornedOutputField field = m_entries[item.data];
    // The field goes back without the label it had as a column. A custom text isn't added to the
    // available list, where the entry for new ones still stands.
    field.m_customLabel.Empty();
    return field.IsCustom() ? UINT(kReplaceItem) : MoveSelected(m_lists.m_available)(Keep(field));
}

UINT COutputFieldListEditor::OnEdit(const CSide &side, const CListItem &item) {
    // Changed in place, so the item keeps its index and only its text has to be set again.
    CAdornedOutputField &field = m_entries[item.data];
    if (CAdornedOutputFieldDlg::Edit(field, m_register, side.editButton.GetParent()))
        SetItemText(side.controls.list.Items(), item.index, field.GetDescription(m_register));
    return kKeepItem;
}
