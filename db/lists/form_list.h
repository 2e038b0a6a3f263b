#pragma once

#include "persist/config_item_list.h"

struct CFormEntry;
class CRegister;

// The document forms of a record kind, or the templates from which forms are made. What the program brings itself
// stands here with an empty text, which is made when it is needed; such a template is never stored.
class CFormList : public CConfigItemKind {
public:
    explicit CFormList(BOOL isForms);
    // The engine knows no forms: the program names their class, before it makes a database.
    static void SetItemClass(const CRuntimeClass &itemClass);

    void Serialize(CArchive &archive) override;
    void AddDefaultItems(CObject *context) override;            // forms: only into an empty list
    CString GetDefaultText(const CString &name) const override; // what the program brings under that name
    CStringArray GetProtectedNames() const override;            // the templates of the wizards

    bool HasItem(const CString &name) const { return m_texts.Find(name); }
    CString GetFormText(const CString &name) const; // as stored; empty for an unknown name
    CString GetFullText(const CString &name) const; // as stored, else the default one
    void RemovePlaceholders();

    // Lets a wizard make one of its templates. FALSE, and no text, when there is none of that name.
    enum BuildFlags { ItemIdOnly = 1 };
    BOOL BuildTemplateText(int flags, const CString &name, int &itemId, CString &text) const;
    void BuildTemplateTextByIndex(int flags, int index, int &itemId, CString &text) const;

    const BOOL m_isForms;

private:
    CDocument *GetDocumentOf(CObject *context) const override;
    CRegister &GetRegister() const;
    void BuildEntry(int flags, const CFormEntry &entry, int &itemId, CString &text) const;
    void AddPlaceholders();
};
