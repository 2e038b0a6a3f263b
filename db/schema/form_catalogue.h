#pragma once

#include "platform/data/base/collections.h"
#include "platform/data/objects/object.h"

#include <functional>
#include <memory>
#include <span>

class CFormList;
class CRegister;

// A form that a wizard can make without asking: one of its layouts in one of its styles.
struct CFormEntry {
    CString key;        // "Pedigree - Breed - Table, Details - 4 G": its name as a template
    CString wizardName; // "Pedigree"
    CString options;    // the key of the layout
    int style = 0;
    CString printerPaperName; // empty: the layout's own
    UINT availability = 0;
    CString extra;       // for the wizard
    CString displayName; // its name among the forms of a new database; empty: it is a template only
};

// What the engine knows of a wizard.
class CFormDefinition : public CObject {
public:
    virtual CString GetDefaultLayoutKey() = 0;
    virtual int GetLayoutItemId(const CString &key) = 0; // 0 for an unknown layout
    virtual CString BuildEntryText(CRegister &reg, const CFormEntry &entry, BOOL isForm, int &itemId) = 0;

    CString m_name;
    CString m_categoryName; // the sub-menu in which its forms stand
    CString m_itemName = "Form", m_itemsName = "Forms";
    CString m_menuNote;      // begins the help of that sub-menu
    int m_defaultKind = -1;  // item id of its forms
    int m_defaultStyle = -1; // the first that was registered
};

// A form that comes with the program. A database stores only its name.
struct CBuiltInForm {
    CString key, displayName;
    std::function<CString()> makeText; // called once, when the text is first needed
    int itemId = -1;
    UINT availability = 0;
};

// Another name under which a sub-menu of forms finds its help.
struct CDisplayAlias {
    CString name, displayName, description;
};

// All forms that a kind of record offers ready-made. Filled once at start, then only read. Names are compared exactly.
class CFormCatalogue {
public:
    // --- Wizards and what they offer
    CFormDefinition &AddFormCategory(std::unique_ptr<CFormDefinition> wizard);
    // One more style of the wizard. Each item of the presets becomes an entry; an empty list counts as one item.
    void AddWizard(CFormDefinition &wizard, int style, const CString &name, const char *presets = nullptr);
    void SetFormDisplayName(const CFormDefinition &wizard, const CString &key, const CString &suffix,
                            BOOL makeDefault = FALSE);

    std::span<const std::unique_ptr<CFormDefinition>> GetFormDefinitions() const { return m_definitions; }
    CFormDefinition *FindFormDefinition(const CString &name) const;
    void ListWizardsOfClass(const CFormDefinition &wizard, std::vector<int> &styles, CStringArray &names) const;
    int GetFormEntryCount() const { return int(m_entries.size()); }
    const CFormEntry &GetFormEntry(int index) const { return m_entries[index]; }
    const CFormEntry *FindFormEntry(const CString &key) const;

    // --- Built-in forms, known by their display names
    void SetBuiltInFormTables(std::vector<CBuiltInForm> forms);
    int CountBuiltInForms() const { return int(m_builtInForms.size()); }
    const CBuiltInForm &GetBuiltInForm(int index) const { return m_builtInForms[index]; }
    int FindBuiltInForm(const CString &displayName) const;        // -1: none
    CString GetBuiltInFormText(const CString &displayName) const; // empty: none

    // --- Both
    void SetDefaultForm(const CString &name) { m_defaultForm = name; }
    const CString &GetDefaultForm() const { return m_defaultForm; }
    static BOOL IsFormAvailable(UINT availability);
    // The forms of a new database, in place of what the list holds. The templates make the texts of the wizards'.
    void ListBuiltInForms(CFormList &forms, const CFormList &templates) const;

    void AddDisplayAlias(CDisplayAlias alias) { m_aliases.push_back(std::move(alias)); }
    int GetDisplayAliasCount() const { return int(m_aliases.size()); }
    CDisplayAlias GetDisplayAlias(int index) const; // terms expanded

private:
    void AddFormEntry(CFormDefinition &wizard, int style, const CString &name, const CString &preset);

    struct CStyle {
        const CFormDefinition *wizard;
        int number;
        CString name;
    };
    std::vector<std::unique_ptr<CFormDefinition>> m_definitions;
    std::vector<CStyle> m_styles;
    std::vector<CFormEntry> m_entries;
    std::vector<CBuiltInForm> m_builtInForms;
    mutable std::vector<CString> m_builtInTexts; // as far as they have been made
    std::vector<CDisplayAlias> m_aliases;
    CString m_defaultForm;
};

// One item of a list of presets, and that list.
//
//   layout : label : printer/paper : availability : extra : display name ; ...
//
// The label follows the name of the style without a separator, so it keeps its blanks. A layout alone is its own label.
CString ComposeFormEntryText(const CString &options, const CString &label, const CString &printerPaperName,
                             UINT availability = 0, const CString &extra = {}, const CString &displayName = {});
CString JoinWithSemicolons(const CStringArray &items);
