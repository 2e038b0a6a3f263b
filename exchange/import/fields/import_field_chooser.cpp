/*
 * Runs the two lists from which the user picks import fields and writes the choice back as texts.
 * Each field shown gets an entry in m_fields, and its list item carries the index of that entry.
 * Entries are appended and not removed, so an index stays valid while items move between the
 * lists. The first exchange attaches the controls and fills the lists; a saving one checks the
 * chosen fields and stores them in the order of the list.
 */
#include "exchange/import/fields/import_field_chooser.h"

#include "core/program/messages.h"
#include "db/register.h"
#include "fields/date/date_field_value.h"
#include "platform/window/dialogs/data_exchange.h"
#include "ui/controls/lists/item_text.h"

#include <algorithm>

enum : int { kEdit = 39766, kAvailable = 39817, kAdd = 39820, kDown = 39825, kChosen, kRemove, kUp };

void CImportFieldChooser::DoDataExchange(CDataExchange *exchange, CStringArray &texts, bool mayBeEmpty) {
    // The edit button has no window until the first exchange, so the setup runs once. A second
    // Fill would add the chosen items again.
    if (!m_editButton.m_hWnd) {
        Attach(exchange);
        Fill(texts);
    }
    if (!exchange->m_bSaveAndValidate)
        return;
    const std::vector<CImportField> chosen = GetChosenFields();
    // Names the control that gets the focus if the check fails: the list to pick from when nothing
    // is chosen, otherwise the chosen one.
    exchange->PrepareCtrl(chosen.empty() ? kAvailable : kChosen);
    // mayBeEmpty excuses an empty list but not a duplicate. The texts are replaced after this
    // check, so a refused list leaves them as they were.
    if (const CString problem = CheckImportFields(chosen, m_register);
        !problem.IsEmpty() && !(chosen.empty() && mayBeEmpty)) {
        WarningBox(nullptr, 0, "%s", problem.GetString());
        exchange->Fail();
    }
    texts.RemoveAll();
    for (const CImportField &field : chosen)
        texts.Add(field.ToText());
}

void CImportFieldChooser::Attach(CDataExchange *exchange) {
    CTwoListChooser::CChosen &chosen = m_lists.m_chosen;
    chosen.addAction = std::bind_front(&CImportFieldChooser::OnAdd, this);
    chosen.removeAction = std::bind_front(&CImportFieldChooser::OnRemove, this);
    m_lists.DoDataExchange(exchange, kAvailable, {kChosen, kAdd, kRemove, kUp, kDown});
    DDX_Control(exchange, kEdit, m_editButton);
    chosen.list.m_actions.m_doubleClickAction = std::bind_front(&CImportFieldChooser::OnEdit, this);
    chosen.list.m_actions.AddButton(m_editButton, chosen.list.m_actions.m_doubleClickAction, kNeedsOne);
}

void CImportFieldChooser::Fill(const CStringArray &texts) {
    // The chosen fields must come first, because Offer skips what m_fields already holds. Texts
    // that make no field are passed over.
    for (const CString &text : texts)
        if (const std::optional<CImportField> field = CImportField::CreateFromText(text, m_register, m_allowed))
            m_lists.m_chosen.list.Items().AddItemWithData(field->GetDescription(m_flags), -1, Keep(*field).data);
    for (int fieldId : m_allowed) {
        const CRegister *linked = m_register.LinkedRegister(fieldId);
        // A link is offered once for each target in its register, any other field once with 0 as
        // its linked field.
        for (int linkedFieldId : linked ? BuildLinkedTargetFields(*linked) : CFieldIdArray{0})
            Offer(fieldId, linkedFieldId);
    }
    for (CMyListBox *list : {&m_lists.m_chosen.list, &m_lists.m_available}) {
        list->Items().SetCurSel(0);
        list->Items().SetColumnTabs();
        list->m_actions.UpdateButtons();
    }
}

void CImportFieldChooser::Offer(int fieldId, int linkedFieldId) {
    const auto isIt = [=](const CImportField &field) {
        return field.m_fieldId == fieldId && field.m_linkedFieldId == linkedFieldId;
    };
    // An ignored column is offered even if one is already chosen, since it may be used again and
    // again.
    if (fieldId != field::Ignored && std::ranges::any_of(m_fields, isIt))
        return;
    CImportField field(m_register, fieldId, linkedFieldId);
    if (m_flags == CImportField::ByTag && field.GetType().GetClass() == FieldClass::Date)
        field.m_format = MakeDateImportFormat("dd mmm yyyy"); // as family trees have it, whatever the preferences say
    m_lists.m_available.Items().AddItemWithData(field.GetName(), -1, Keep(field).data);
}

CListItem CImportFieldChooser::Keep(const CImportField &field) {
    m_fields.push_back(field);
    // The index is taken after the push, so the first field kept gets 0.
    return {.text = field.GetDescription(m_flags), .data = std::intptr_t(m_fields.size() - 1)};
}

std::vector<CImportField> CImportFieldChooser::GetChosenFields() {
    const CListComboAdapter items = m_lists.m_chosen.list.Items();
    std::vector<CImportField> fields;
    for (int i = 0; i < items.GetCount(); ++i)
        fields.push_back(m_fields[items.GetItemData(i)]);
    return fields;
}

void CImportFieldChooser::SetFlags(CImportField::Flags flags) {
    m_flags = flags;
    const CListComboAdapter items = m_lists.m_chosen.list.Items();
    // The available items show bare names, which do not depend on the flags, so the chosen ones
    // alone are rewritten.
    for (int line = 0; line < items.GetCount(); ++line)
        ShowChosen(line);
    items.SetColumnTabs();
}

void CImportFieldChooser::ShowChosen(int line) {
    const CListComboAdapter items = m_lists.m_chosen.list.Items();
    SetItemText(items, line, m_fields[items.GetItemData(line)].GetDescription(m_flags));
}

// Any number of columns can be ignored.
UINT CImportFieldChooser::OnAdd(const CListItem &item) {
    // The dialog works on a copy, so after Cancel the offered field is unchanged. After OK the
    // copy becomes a new entry, and an ignored column also stays available for the next use.
    CImportField field = m_fields[item.data];
    if (!field.Edit(m_flags, m_editButton.GetParent()))
        return kKeepItem;
    return (field.IsIgnored() ? CopySelected : MoveSelected)(m_lists.m_chosen.list)(Keep(field));
}

UINT CImportFieldChooser::OnRemove(const CListItem &item) {
    const CImportField &field = m_fields[item.data];
    // Adding left the ignored column in the available list, so it is not put back there. Another
    // field returns with the same index and thus keeps its edited format if it is added again.
    return field.IsIgnored() ? UINT(kReplaceItem)
                             : MoveSelected(m_lists.m_available)({.text = field.GetName(), .data = item.data});
}

UINT CImportFieldChooser::OnEdit(const CListItem &item) {
    // Here the stored entry itself is edited. Edit changes it after OK only, so Cancel needs no
    // undoing.
    if (m_fields[item.data].Edit(m_flags, m_editButton.GetParent()))
        ShowChosen(item.index);
    return kKeepItem;
}
