#pragma once

#include "core/containers/string_maps.h"
#include "persist/config_item.h"

#include <functional>

class CConfigItemCombo;
class CConfigItemListBase;
class CDataExchange;
class CDocument;

// The windows that items and their lists open.
struct CConfigItemHost {
    using List = CConfigItemListBase;
    using Editor = BOOL(CConfigItem &item, CWnd *parent, const CString &caption, BOOL isNew, CObject *context,
                        LPARAM option);
    using NamePrompt = BOOL(List &list, CString &name, CWnd *parent, CObject *context);
    using ItemAction = BOOL(List &list, const CString &name, CWnd *parent, CObject *context, LPARAM option);
    using FieldCheck = BOOL(List &list, const CString &name, CDataExchange *exchange, int controlId, CObject *context,
                            LPARAM option);
    using Chooser = void(List &list, CDataExchange *exchange, int controlId, int buttonId, CConfigItemCombo &chooser,
                         CString &name, CObject *context, LPARAM option, int flags);
    using Organiser = BOOL(List &list, CObject *context, CString *selected, const CString &preselected);

    std::function<Editor> edit = [](auto &&...) { return FALSE; };
    std::function<NamePrompt> promptNewName = [](auto &&...) { return FALSE; };
    std::function<ItemAction> createItem = [](auto &&...) { return FALSE; };
    std::function<ItemAction> editItem = [](auto &&...) { return FALSE; };
    std::function<ItemAction> validateName = [](auto &&...) { return FALSE; };
    std::function<FieldCheck> validateNameField = [](auto &&...) { return FALSE; };
    std::function<Chooser> setUpChooser = [](auto &&...) {};
    std::function<Organiser> organise = [](auto &&...) { return FALSE; };
};
extern CConfigItemHost g_configItemHost;

// All items of one kind: their text forms and item ids by name, the same names in both maps.
//
//   count 0 | WORD 1: texts are packed | ids: count, each name and DWORD | texts: count, each name and packed text
class CConfigItemListBase : public CObject {
public:
    CConfigItemListBase(int buckets, const CRuntimeClass &itemClass)
        : m_texts(buckets), m_ids(buckets), m_itemClass(itemClass) {}

    void Serialize(CArchive &archive) override;

    CStringArray GetNames() const; // sorted
    void SetItem(const CString &name, const CString &text, int itemId);
    void RemoveItem(const CString &name);
    virtual void RemoveAll();
    // Takes over what an organiser has made of the items; a difference counts as a change.
    void ReplaceItems(const CNamedStringMap &texts, const CStringIntMap &ids, CObject *context);

    // Puts the built-in items of the kind back, after new, open and import.
    virtual void AddDefaultItems(CObject * /*context*/) {}
    virtual CString GetDefaultText(const CString & /*name*/) const { return {}; } // of an item stored without one
    virtual CStringArray GetFixedNames() const { return {}; }                     // may not be edited
    virtual CStringArray GetProtectedNames() const { return GetFixedNames(); }    // may not be renamed or deleted
    virtual void OnChanged(CObject * /*context*/) {}

    virtual BOOL PromptNewName(CString &name, CWnd *parent, CObject *context);
    virtual BOOL CreateItem(const CString &name, CWnd *parent, CObject *context, LPARAM option);
    virtual BOOL EditItem(const CString &name, CWnd *parent, CObject *context, LPARAM option);
    virtual BOOL ValidateNameField(const CString &name, CWnd *parent, CObject *context, LPARAM option);
    virtual BOOL ValidateNameFieldById(const CString &name, CDataExchange *exchange, int controlId, CObject *context,
                                       LPARAM option);
    virtual void SetUpChooser(CDataExchange *exchange, int controlId, int buttonId, CConfigItemCombo &chooser,
                              CString &name, CObject *context, LPARAM option, int flags);
    virtual BOOL Organise(CObject *context, CString *selected = nullptr, const CString &preselected = {});

    CNamedStringMap m_texts;
    CStringIntMap m_ids;
    const CRuntimeClass &m_itemClass;
    CString m_kindName, m_pluralKindName, m_hint; // terms expanded

private:
    BOOL NotifyIf(BOOL changed, CObject *context);
};

// A list of something that belongs to a document, such as a register.
class CConfigItemKind : public CConfigItemListBase {
public:
    using CConfigItemListBase::CConfigItemListBase;

    void OnChanged(CObject *context) override; // marks the document modified

    CObject *m_owner = nullptr;

protected:
    virtual CDocument *GetDocumentOf(CObject *context) const; // the context itself, when it is one
};
