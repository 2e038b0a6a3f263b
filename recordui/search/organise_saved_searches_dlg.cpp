/*
 * Edits the favourites in an organiser that knows its items only by name and text. A search has no
 * text form, so it travels through one slot in the dialog: PrepareItem fills the slot from
 * m_searches, SetText reads it into the item, GetText writes the item's search back, and
 * TakeFromSlot copies that into the list under the item's name. The slot holds one search at a
 * time, so one hand-over must be finished before the next begins.
 */
#include "recordui/search/organise_saved_searches_dlg.h"

#include "db/register.h"
#include "platform/data/base/checked_cast.h"
#include "records/index_names.h"
#include "recordui/search/search_parameters_sheet.h"

constexpr char kPlaceholderText[] = "fred";

const CRuntimeClass CSavedSearchItem::kClass{"CSavedSearchItem", &CConfigItem::kClass, CRuntimeClass::kNeverStored,
                                             &CreateObjectOf<CSavedSearchItem>};

BOOL CSavedSearchItem::IsEqual(const CPersistentObject &other) const {
    const auto &item = checked_cast<const CSavedSearchItem &>(other);
    return item.m_itemId == m_itemId && item.m_transferSlot == m_transferSlot && item.m_search.IsEqual(m_search);
}

// Const for the item, yet it overwrites what the slot held. The slot must have been set before.
CString CSavedSearchItem::GetText() const {
    *m_transferSlot = m_search;
    return kPlaceholderText;
}

BOOL CSavedSearchItem::SetText(const CString &) {
    m_search = *m_transferSlot;
    return TRUE;
}

BOOL CSavedSearchItem::Edit(CWnd *parent, const CString &, BOOL isNew, CObject *context, LPARAM) {
    auto &reg = checked_cast<CRegister &>(*context);
    // A new favourite starts with the sort order of the search results, if that index exists; an
    // existing one keeps its own.
    if (const CRegisterIndex *results = reg.FindIndex(kSearchResultsIndex); results && isNew)
        m_search.m_sortOrder = results->m_sortOrder;
    return CSearchParametersSheet(reg, m_search, parent).RunModal();
}

// --- The organiser

static constexpr UINT kHelpTopic = 0x2B10B;

COrganiseSavedSearchesDlg::COrganiseSavedSearchesDlg(CRegister &reg, CWnd *parent)
    : COrganiseDlg(429, &reg, 0, parent), m_searches(reg.m_savedSearches) {
    m_itemClass = &CSavedSearchItem::kClass;
    m_kindName = SavedSearchKindName(FALSE);
    m_pluralKindName = SavedSearchKindPlural(FALSE);
    m_buttonNoun = SavedSearchShortName(FALSE);
    m_titlePattern = "~Organise~ %s";
    m_maximumCount = kMostFavourites;
    m_helpContextId = kHelpTopic;
    for (int i = 0; i < m_searches.GetSize(); ++i) {
        m_texts.SetAt(m_searches[i]->m_name, kPlaceholderText);
        m_ids.SetAt(m_searches[i]->m_name, kFavouriteCell);
    }
}

// Clone copies the pointer, so items cloned from the prototype share this dialog's slot.
void COrganiseSavedSearchesDlg::OnPrototypeCreated() {
    checked_cast<CSavedSearchItem &>(*m_prototype).m_transferSlot = &m_transferSlot;
    m_prototype->m_itemId = kFavouriteCell;
}

// The organiser names none but those that it has been given.
int COrganiseSavedSearchesDlg::Find(const CString &name) const {
    int position = 0;
    while (m_searches[position]->m_name != name)
        ++position;
    return position;
}

std::unique_ptr<CSavedSearch> COrganiseSavedSearchesDlg::TakeFromSlot(const CString &name) const {
    // The slot may still carry another name, as after duplicating, so the copy is named afresh.
    auto search = std::make_unique<CSavedSearch>(m_transferSlot);
    search->m_name = name;
    return search;
}
