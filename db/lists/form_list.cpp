/*
 * Holds the forms or the templates of a register, two lists that differ in how defaults are
 * treated. Templates that come with the program are listed as placeholders, items with an empty
 * text, and the real text is built when GetFullText is asked for it. Placeholders are left out
 * when the list is stored and are made anew by AddDefaultItems. Forms instead receive the built-in
 * ones once, while their list is empty.
 */
#include "db/lists/form_list.h"

#include "db/register.h"
#include "db/registers_document.h"
#include "platform/data/base/checked_cast.h"

static constexpr int kFormBuckets = 103, kTemplateBuckets = 10007;
// Read when a list is constructed, so SetItemClass has to run first; existing lists keep the class
// they were made with.
static const CRuntimeClass *g_itemClass = &CConfigItem::kClass;

void CFormList::SetItemClass(const CRuntimeClass &itemClass) { g_itemClass = &itemClass; }

CFormList::CFormList(BOOL isForms)
    : CConfigItemKind(isForms ? kFormBuckets : kTemplateBuckets, *g_itemClass), m_isForms(isForms) {
    m_kindName = isForms ? "Form" : "Template";
    m_pluralKindName = m_kindName + "s";
    m_hint = isForms ? "A document form is a print layout intended for use for high quality printing such as pedigree "
                       "certificates, cover sheets, etc."
                     : "A document form template is a standard 'pattern' or style from which document forms may be "
                       "created.";
}

CRegister &CFormList::GetRegister() const { return checked_cast<CRegister &>(*m_owner); }

CDocument *CFormList::GetDocumentOf(CObject *) const { return &GetRegister().GetDocument(); }

void CFormList::Serialize(CArchive &archive) {
    if (m_isForms || archive.IsLoading())
        return CConfigItemKind::Serialize(archive);
    // The placeholders are removed from a copy, so that saving does not take them out of the list
    // in use. The qualified call below writes that copy with the base class and does not come back
    // into this method.
    CFormList stored(*this);
    stored.RemovePlaceholders();
    stored.CConfigItemKind::Serialize(archive);
}

// Texts.

CString CFormList::GetFormText(const CString &name) const {
    // An unknown name and a placeholder both give an empty text, and callers here treat the two
    // alike.
    const CString *text = m_texts.Find(name);
    return text ? *text : CString();
}

CString CFormList::GetFullText(const CString &name) const {
    const CString stored = GetFormText(name);
    return stored.IsEmpty() ? GetDefaultText(name) : stored;
}

CString CFormList::GetDefaultText(const CString &name) const {
    int itemId;
    CString text;
    // For a template, the form entries are tried first and the built-in forms second; a form goes
    // straight to the built-in ones.
    if (!m_isForms && BuildTemplateText(0, name, itemId, text))
        return text;
    return GetRegister().Schema().GetBuiltInFormText(name);
}

// When the name has no entry the result is FALSE, the text is empty and itemId is left unset, so
// it must not be read then.
BOOL CFormList::BuildTemplateText(int flags, const CString &name, int &itemId, CString &text) const {
    text.Empty();
    const CFormEntry *entry = GetRegister().Schema().FindFormEntry(name);
    if (entry)
        BuildEntry(flags, *entry, itemId, text);
    return entry != nullptr;
}

void CFormList::BuildTemplateTextByIndex(int flags, int index, int &itemId, CString &text) const {
    BuildEntry(flags, GetRegister().Schema().GetFormEntry(index), itemId, text);
}

void CFormList::BuildEntry(int flags, const CFormEntry &entry, int &itemId, CString &text) const {
    // The pointer is dereferenced at once: the catalogue must have a definition for each entry's
    // wizardName.
    CFormDefinition &wizard = *GetRegister().Schema().FindFormDefinition(entry.wizardName);
    // The id alone is enough for a placeholder and spares building the whole text.
    if (flags & ItemIdOnly) {
        text.Empty();
        itemId = wizard.GetLayoutItemId(entry.options);
    } else {
        text = wizard.BuildEntryText(GetRegister(), entry, m_isForms, itemId);
    }
}

// What the program brings.

void CFormList::AddDefaultItems(CObject *) {
    if (!m_isForms) {
        // Removing first drops placeholders of entries that are no longer available; templates
        // with a text of their own survive both steps.
        RemovePlaceholders();
        // Only a completely empty list is filled in the branch below, so a built-in form the user
        // has deleted does not return while another form remains.
        AddPlaceholders();
    } else if (m_texts.IsEmpty()) {
        GetRegister().Schema().ListBuiltInForms(*this, GetRegister().m_templates);
    }
}

void CFormList::AddPlaceholders() {
    const CFormCatalogue &catalogue = GetRegister().Schema();
    for (int i = 0; i < catalogue.GetFormEntryCount(); ++i) {
        const CFormEntry &entry = catalogue.GetFormEntry(i);
        // An existing item is left alone, since setting an empty text would wipe out a template
        // the user has changed. The same test in the second loop lets an entry win over a built-in
        // form of the same name.
        if (!catalogue.IsFormAvailable(entry.availability) || HasItem(entry.key))
            continue;
        int itemId;
        CString noText;
        BuildEntry(ItemIdOnly, entry, itemId, noText);
        SetItem(entry.key, {}, itemId);
    }
    for (int i = 0; i < catalogue.CountBuiltInForms(); ++i) {
        const CBuiltInForm &form = catalogue.GetBuiltInForm(i);
        if (catalogue.IsFormAvailable(form.availability) && !HasItem(form.displayName))
            SetItem(form.displayName, {}, form.itemId);
    }
}

void CFormList::RemovePlaceholders() {
    // Emptiness is the only mark of a placeholder, so an item saved with an empty text would be
    // removed as well.
    for (const CString &name : GetNames())
        if (GetFormText(name).IsEmpty())
            RemoveItem(name);
}

CStringArray CFormList::GetProtectedNames() const {
    CStringArray names = GetFixedNames();
    const CFormCatalogue &catalogue = GetRegister().Schema();
    // The list type is tested in the loop condition, so forms add nothing to the fixed names. For
    // templates the keys of all entries are added, available or not.
    for (int i = 0; !m_isForms && i < catalogue.GetFormEntryCount(); ++i)
        names.Add(catalogue.GetFormEntry(i).key);
    return names;
}
