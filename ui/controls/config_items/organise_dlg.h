#pragma once

#include "persist/config_item_list.h"
#include "ui/controls/choices/my_list_box.h"
#include "ui/framework/dialogs/my_dialog.h"

#include <deque>

// Manages all items of one kind: "Configure Text Styles". It works on copies, which its caller takes over after OK.
// What is special about a kind is set by whoever makes the dialog; a kind that keeps more than texts derives from it.
class COrganiseDlg : public CMyDialog {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    // The context and the option are for the editors of the items.
    explicit COrganiseDlg(UINT templateId, CObject *context = nullptr, LPARAM option = 0, CWnd *parent = nullptr)
        : CMyDialog(templateId, parent), m_context(context), m_option(option) {}
    void TakeItems(const CConfigItemListBase &list); // with the names of the kind, and what is allowed

    // --- The kind
    const CRuntimeClass *m_itemClass = nullptr; // null: items can be neither made nor edited
    CString m_kindName, m_pluralKindName;       // terms are expanded, in the title too
    CString m_titlePattern;                     // "%s" stands for the plural; empty: that of the source
    CString m_buttonNoun;                       // "Style" makes "New Style..."
    BOOL m_readOnly = FALSE;                    // items are neither copied nor edited
    BOOL m_allInternal = FALSE;                 // nor renamed or deleted
    BOOL m_extendedNames = FALSE;               // with the larger set of characters
    BOOL m_plainList = FALSE;                   // without pictures
    int m_maximumCount = -1;

    // --- Its items
    CNamedStringMap m_texts;
    CStringIntMap m_ids;
    CStringArray m_protectedNames; // can't be renamed or deleted, and have a "*"
    CStringArray m_fixedNames;     // can't be edited
    CString m_preselectedName;
    CString m_selectedName; // after OK

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;

protected:
    virtual void OnPrototypeCreated() {}
    virtual void PrepareItem(const CString & /*name*/) {} // before the prototype gets the text of that item
    virtual void OnItemAdded(const CString & /*name*/) {}
    virtual void OnItemDuplicated(const CString & /*source*/, const CString & /*name*/) {}
    virtual void OnItemUpdated(const CString & /*name*/) {}
    virtual void OnItemRenamed(const CString & /*before*/, const CString & /*name*/) {}
    virtual void OnItemDeleted(const CString & /*name*/) {}

    CString GetItemText(const CString &name) const; // the default one for an item without
    CString GetSelectedName() const { return GetItemName(m_list.GetCurSel()); }

    CObject *const m_context;
    const LPARAM m_option;
    std::unique_ptr<CConfigItem> m_prototype; // becomes each item in turn

private:
    // --- The buttons, and when they are enabled
    void New();
    void Duplicate();
    void Update();
    void Rename();
    void Delete();
    bool CanAdd() const;
    bool CanDuplicate() const { return !m_readOnly && CanAdd() && HasSelection(); }
    bool CanUpdate() const;
    bool CanRemove() const;

    bool HasSelection() const { return m_list.GetCurSel() >= 0; }
    bool NameExists(const CString &name) const;
    bool AskName(CString &name, const char *action, const CString &prompt, const CString &itsOwn = {});
    bool LoadPrototype(const CString &name); // false: its text is damaged
    bool EditPrototype(const CString &title, BOOL isNew);
    void StorePrototype(const CString &name);

    // --- What is shown
    CString GetItemName(int line) const;
    int AddLine(const CString &name);
    void ShowLine(const CString &name);
    void ShowCount();
    void ShowPreview();
    void FillInNames();
    void HideRows(CWnd *first, CWnd *last);
    void OnDoubleClick();

    const CConfigItemListBase *m_source = nullptr; // knows default texts
    CMyListBox m_list;
    std::deque<CString> m_lineNames; // the data of a line is the place of its name: a "*" may be part of one
};
