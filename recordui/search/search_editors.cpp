/*
 * Fills the three editors of a search and reads them back. Fill puts the present parts into the
 * chosen list and the fields that the schema allows into the offered one. Store checks what was
 * chosen, warns about what cannot stand, and replaces the old value with copies in the order of
 * the list. The column chooser also moves fields between the two lists, so that none is shown
 * twice.
 */
#include "recordui/search/search_editors.h"

#include "core/program/messages.h"
#include "db/register.h"
#include "platform/data/base/checked_cast.h"
#include "recordui/conditions/field_compare_dlg.h"
#include "recordui/conditions/field_match_dlg.h"
#include "recordui/conditions/field_match_page.h"
#include "recordui/search/custom_column_dlg.h"
#include "ui/framework/dialogs/dialog_exchange.h"

// The second and third follow from the first: 39376 and 39377. A new name put between them would
// shift those behind it.
enum : int { kChangeDirection = 39375, kChangeCondition, kRestrictive, kChangeColumn = 40036 };

// "Name, ascending"
template <class Data> static CString DescribeWithField(const CPersistentObject &item, CRegister &reg) {
    const auto &data = checked_cast<const Data &>(item);
    CString description;
    data.Describe(description, reg);
    return reg.GetFieldLabel(data.m_fieldId) + ", " + description;
}

// The result belongs to the caller, apart from the item in the list. The item must really be a
// Data.
template <class Data> static std::unique_ptr<Data> CopyOf(const CPersistentObject &item) {
    return std::unique_ptr<Data>(checked_cast<const Data &>(item).Clone());
}

// --- Conditions

CMatchConditionsEditor::CMatchConditionsEditor(CRegister &reg) : CChosenFieldsEditor(reg, kChangeCondition) {
    m_matchAny = TRUE;
}

void CMatchConditionsEditor::Fill(CDataExchange *exchange) {
    for (int i = 0; i < m_conditions.GetSize(); ++i)
        Choose(*m_conditions[i]);
    for (int fieldId : m_register.Schema().m_visibleMatchFields)
        Offer(*MakeCondition(m_register, fieldId), m_register.GetFieldLabel(fieldId));
    // The radio group works with the number of a button, so any other true value is brought to 1.
    // Button 0 is restrictive matching, button 1 matches any.
    int matchAny = m_matchAny != 0;
    DDX_Radio(exchange, kRestrictive, matchAny);
}

// Collects into a filter of its own, so the old one stays whole until the assignment at the end.
void CMatchConditionsEditor::Store(CDataExchange *exchange) {
    CEntryMatchData filter;
    DDX_Radio(exchange, kRestrictive, filter.m_matchAny);
    for (const Item *item : GetChosen())
        filter.Add(CopyOf<CFieldMatchData>(*item));
    // The question is put only when there are no conditions at all.
    if (filter.m_conditions.IsEmpty() && !AcceptsNoConditions(filter.m_matchAny))
        Refuse(exchange);
    Filter() = std::move(filter);
}

// True in one case only: empty filters are allowed, matching is by any condition, and the user
// confirms that all records are meant. Each other case gets a warning that fits it and is turned
// down.
bool CMatchConditionsEditor::AcceptsNoConditions(BOOL matchAny) const {
    if (m_allowEmpty && matchAny)
        return AskYesNo(nullptr, 0,
                        "You have not set any match conditions. This will have the effect of matching all %s.\n\nIs "
                        "this what you intended?",
                        m_register.Schema().m_plural.GetString());
    if (m_allowEmpty)
        WarningBox(nullptr, 0, "You must set up at least one condition when using restrictive matching");
    else
        WarningBox(nullptr, 0, "You must set up at least one match condition");
    return false;
}

CString CMatchConditionsEditor::GetText(const Item &item) const {
    return DescribeWithField<CFieldMatchData>(item, m_register);
}

BOOL CMatchConditionsEditor::Edit(Item &item) {
    return EditCondition(checked_cast<CFieldMatchData &>(item), m_register, m_dialog);
}

// With a single condition, "any" and "all" give the same records, so the choice opens from two
// conditions up.
void CMatchConditionsEditor::OnCountChanged(int chosenCount) {
    EnableRadioGroup(m_dialog, kRestrictive, chosenCount > 1);
}

// --- The sort order

CSortFieldsEditor::CSortFieldsEditor(CRegister &reg) : CChosenFieldsEditor(reg, kChangeDirection) {}

void CSortFieldsEditor::Fill(CDataExchange *) {
    for (int i = 0; i < m_components.GetSize(); ++i)
        Choose(*m_components[i]);
    for (int fieldId : m_register.Schema().m_visibleSortFields)
        Offer(*MakeSortComponent(m_register, fieldId), m_register.GetFieldLabel(fieldId));
}

// Whatever their directions.
static bool IsSameKey(const CFieldCompareData &first, const CFieldCompareData &second) {
    if (first.m_fieldId != second.m_fieldId || first.GetClass() != second.GetClass())
        return false;
    // A copy is turned to the first one's direction before the options are compared, so a field
    // ascending and the same field descending count as one key. The same field with other options
    // is a different key.
    const auto turned = CopyOf<CFieldCompareData>(second);
    turned->SetAscending(first.m_ascending);
    return first.HasSameOptions(*turned);
}

// A repeated key could never decide anything, because records that get as far as it are already
// equal in it. Each component is therefore compared with those taken before it.
void CSortFieldsEditor::Store(CDataExchange *exchange) {
    CEntryCompareData order;
    for (const Item *item : GetChosen()) {
        auto component = CopyOf<CFieldCompareData>(*item);
        for (int i = 0; i < order.m_components.GetSize(); ++i)
            if (IsSameKey(*order.m_components[i], *component)) {
                WarningBox(nullptr, 0,
                           "You have set up the same sort field (%s) twice or more.\n\nEach different sort field may "
                           "only be given once.",
                           m_register.GetFieldLabel(component->m_fieldId).GetString());
                Refuse(exchange);
            }
        order.Add(std::move(component));
    }
    if (order.m_components.IsEmpty()) {
        WarningBox(nullptr, 0, "You must set up at least one sort field");
        Refuse(exchange);
    }
    SortOrder() = std::move(order);
}

CString CSortFieldsEditor::GetText(const Item &item) const {
    return DescribeWithField<CFieldCompareData>(item, m_register);
}

BOOL CSortFieldsEditor::Edit(Item &item) {
    return EditSortComponent(checked_cast<CFieldCompareData &>(item), m_register, m_dialog);
}

// --- Columns

CColumnChooser::CColumnChooser(CRegister &reg) : CChosenFieldsEditor(reg, kChangeColumn) {}

void CColumnChooser::OfferColumn(const CCustomColumn &column) { Offer(column, column.GetCaption(m_register, TRUE)); }

void CColumnChooser::Fill(CDataExchange *) {
    // A copy of the schema's list, since fields are taken out of it below. Count fields that are
    // already among the column fields are not added again.
    CFieldIdArray offered = m_register.Schema().m_columnFields;
    offered.AddMissing(m_register.Schema().m_countFields);
    for (const CCustomColumn &column : m_columns) {
        Choose(column);
        // What is shown already is not offered as well.
        offered.Remove(column.m_fieldId);
    }
    for (int fieldId : offered)
        OfferColumn(CCustomColumn(fieldId));
    // Offered whatever is chosen, because the user may want several of these.
    OfferColumn({"Custom", ""});
}

void CColumnChooser::Store(CDataExchange *exchange) {
    if (GetChosen().empty()) {
        WarningBox(nullptr, 0, "You must select at least one column");
        Refuse(exchange);
    }
    // Cleared only after the check for an empty choice; then rebuilt in the order of the chosen
    // list.
    m_columns.RemoveAll();
    for (const Item *item : GetChosen())
        m_columns.Add(checked_cast<const CCustomColumn &>(*item));
}

CString CColumnChooser::GetText(const Item &item) const {
    return checked_cast<const CCustomColumn &>(item).GetCaption(m_register, FALSE);
}

BOOL CColumnChooser::Edit(Item &item) { return EditColumn(checked_cast<CCustomColumn &>(item), m_register, m_dialog); }

// A column without a field id is the user's own and goes the base class's way. One with a field is
// chosen here, and kReplaceItem is returned for its offer, which Remove makes again later.
UINT CColumnChooser::Add(Item &offered) {
    if (!checked_cast<CCustomColumn &>(offered).m_fieldId)
        return CChosenFieldsEditor::Add(offered);
    Choose(offered);
    return kReplaceItem;
}

// The offer is built anew from the field id, so what Edit changed in the column does not come back
// with it. A column of the user's own needs no new offer.
void CColumnChooser::Remove(Item &chosen) {
    if (const int fieldId = checked_cast<CCustomColumn &>(chosen).m_fieldId)
        OfferColumn(CCustomColumn(fieldId));
}
