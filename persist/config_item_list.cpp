/*
 * Keeps the items of one kind in two maps, texts and ids, and moves them to and from an archive.
 * Windows are opened through the function objects in g_configItemHost, whose defaults do nothing
 * and return FALSE. Calls that create, edit or validate an item pass the host's answer through
 * NotifyIf, so that TRUE leads to OnChanged. For a CConfigItemKind this marks the context's
 * document as modified.
 */
#include "persist/config_item_list.h"

#include "core/texts/compare.h"
#include "persist/packed_text.h"
#include "platform/data/objects/document.h"

CConfigItemHost g_configItemHost;

namespace {

constexpr WORD kPackedTexts = 1;

// Names are collected first and removed afterwards, because removing from the map inside the loop
// would disturb the iteration.
template <class Map, class Other> void RemoveUnknown(Map &map, const Other &known) {
    CStringArray unknown;
    for (const auto &[name, value] : map)
        if (!known.Find(name))
            unknown.Add(name);
    for (const CString &name : unknown)
        map.RemoveKey(name);
}

} // namespace

void CConfigItemListBase::Serialize(CArchive &archive) {
    CNamedStringMap plain;
    if (archive.IsStoring()) {
        // This map is empty and writes just the count 0. Loading starts with a plain map whatever
        // the format, so the place must be filled.
        plain.SerializeStringMap(archive);
        archive << kPackedTexts;
        m_ids.Serialize(archive);
        m_texts.SerializeStringMap(archive, PackStoredText);
        return;
    }

    // Files older than the format flag have nothing but the plain map.
    plain.SerializeStringMap(archive);
    WORD format = 0;
    // Without the flag the data ends after the plain map, and reading on would consume what
    // belongs to the next object.
    if (archive.m_nFormatFlag) {
        archive >> format;
        m_ids.Serialize(archive);
    }
    if (format >= kPackedTexts) {
        m_texts.SerializeStringMap(archive);
        UnpackStoredTexts(m_texts);
    } else {
        // Texts of the unpacked format come from the plain map. When no ids were stored either,
        // each name gets -1, for no picture; without that entry the clean-up below would drop the
        // text.
        for (const auto &[name, text] : plain) {
            m_texts.SetAt(name, text);
            if (!archive.m_nFormatFlag)
                m_ids.SetAt(name, -1);
        }
    }
    // Two passes restore the rule that both maps hold the same names: first texts without an id
    // go, then ids without a text.
    RemoveUnknown(m_texts, m_ids);
    RemoveUnknown(m_ids, m_texts);
}

CStringArray CConfigItemListBase::GetNames() const {
    CStringArray names;
    for (const auto &[name, text] : m_texts)
        names.Add(name);
    SortStringArray(names, false);
    return names;
}

// Writes both maps together to keep their names equal. OnChanged isn't called here, nor by
// RemoveItem and RemoveAll, so reporting the change is left to the caller.
void CConfigItemListBase::SetItem(const CString &name, const CString &text, int itemId) {
    m_texts.SetAt(name, text);
    m_ids.SetAt(name, itemId);
}

void CConfigItemListBase::RemoveItem(const CString &name) {
    m_texts.RemoveKey(name);
    m_ids.RemoveKey(name);
}

void CConfigItemListBase::RemoveAll() {
    m_texts.RemoveAll();
    m_ids.RemoveAll();
}

// Equal maps return early, so closing an organiser without a difference doesn't mark anything as
// changed.
void CConfigItemListBase::ReplaceItems(const CNamedStringMap &texts, const CStringIntMap &ids, CObject *context) {
    if (StringMapsEqual(texts, m_texts) && StringToValueMapsEqual(ids, m_ids))
        return;
    m_texts = texts;
    m_ids = ids;
    OnChanged(context);
}

BOOL CConfigItemListBase::PromptNewName(CString &name, CWnd *parent, CObject *context) {
    return g_configItemHost.promptNewName(*this, name, parent, context);
}

BOOL CConfigItemListBase::CreateItem(const CString &name, CWnd *parent, CObject *context, LPARAM option) {
    return NotifyIf(g_configItemHost.createItem(*this, name, parent, context, option), context);
}

BOOL CConfigItemListBase::EditItem(const CString &name, CWnd *parent, CObject *context, LPARAM option) {
    return NotifyIf(g_configItemHost.editItem(*this, name, parent, context, option), context);
}

BOOL CConfigItemListBase::ValidateNameField(const CString &name, CWnd *parent, CObject *context, LPARAM option) {
    return NotifyIf(g_configItemHost.validateName(*this, name, parent, context, option), context);
}

BOOL CConfigItemListBase::ValidateNameFieldById(const CString &name, CDataExchange *exchange, int controlId,
                                                CObject *context, LPARAM option) {
    return NotifyIf(g_configItemHost.validateNameField(*this, name, exchange, controlId, context, option), context);
}

void CConfigItemListBase::SetUpChooser(CDataExchange *exchange, int controlId, int buttonId, CConfigItemCombo &chooser,
                                       CString &name, CObject *context, LPARAM option, int flags) {
    g_configItemHost.setUpChooser(*this, exchange, controlId, buttonId, chooser, name, context, option, flags);
}

// The result isn't passed through NotifyIf; items handed back through ReplaceItems are reported
// there.
BOOL CConfigItemListBase::Organise(CObject *context, CString *selected, const CString &preselected) {
    return g_configItemHost.organise(*this, context, selected, preselected);
}

BOOL CConfigItemListBase::NotifyIf(BOOL changed, CObject *context) {
    if (changed)
        OnChanged(context);
    return changed;
}

// A context that is null or leads to no document is passed over silently. Kinds whose context is
// some other object override GetDocumentOf to find the document.
void CConfigItemKind::OnChanged(CObject *context) {
    if (CDocument *document = GetDocumentOf(context))
        document->SetModifiedFlag();
}

CDocument *CConfigItemKind::GetDocumentOf(CObject *context) const { return DynamicDownCast<CDocument>(context); }
