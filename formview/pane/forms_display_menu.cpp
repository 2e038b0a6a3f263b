/*
 * Turns the forms of a record kind into commands with consecutive ids and lets the menu tree group
 * them. Forms go in first, through Rebuild or AddForms; Populate then groups them and, given a
 * schema, adds a how-to item to each sub-menu whose name it can match. After that an id leads back
 * to its command, and the class of that command decides whether CheckForm may mark it and what
 * GetItemInfo reports.
 */
#include "formview/pane/forms_display_menu.h"

#include "core/program/commands.h"
#include "core/terms/terms.h"
#include "db/schema/record_schema.h"
#include "persist/config_item_list.h"
#include "ui/controls/choices/my_tree.h"

namespace {

// Grouping shortens the caption; the form keeps its whole name.
class CNamedMenuCommandSet : public CMenuCommandGroup {
public:
    CNamedMenuCommandSet(const CString &name, int picture, UINT id)
        : CMenuCommandGroup(name, picture, id), m_formName(name) {}

    CString GetName() const override { return m_formName; }

    // CheckForm compares with this and not with the caption, so the entry "9 G" still answers to
    // "Chart - 9 G".
    const CString m_formName;
};

// The last item of a sub-menu.
class CHowToAddMenuCommandSet : public CMenuCommandGroup {
public:
    CHowToAddMenuCommandSet(const CString &itemsName, const CString &helpText, UINT id)
        : CMenuCommandGroup("How To Add New " + itemsName + "...", -1, id), m_caption("New " + itemsName),
          m_helpText(helpText) {}

    // The separator counts as one entry, added to what InsertCommand reports for the command
    // itself.
    int InsertIntoMenu(CIconMenu &menu, int item, UINT flags) override {
        menu.InsertSeparator(item, flags);
        return 1 + menu.InsertCommand(item, flags, m_id, 0, GetMenuText(), command::FormHelpPicture);
    }

    const CString m_caption, m_helpText;
};

CString DescribeHowToAdd(const CFormDefinition &wizard) {
    CString items = wizard.m_itemsName, text;
    // Both places that take the name stand inside a sentence, so "Charts" has to read "charts"
    // there.
    items.MakeLower();
    text.Format("The %s that are listed initially when you click the 'Display' button are merely examples designed to "
                "show some of the capabilities of ~AppName~.\n\nTo add new %s, select New Form from the Form menu (at "
                "the top of the screen). Depending on the type of form, there are various styles and/or layouts to "
                "choose from.\n\nWith the forms that are designed to be printed - those we call 'Document' forms - "
                "instead of creating new forms you can simply ~customise~ the sample forms if you prefer. To do this, "
                "first display the form you want to change, then select Design Mode from the Form menu. Then "
                "double-click over the parts of the form you want to change. When you're finished, select Design Mode "
                "again from the Form menu. You can also make changes to the form as a whole by selecting Form "
                "Properties (also on the Form menu). Use this if you want to include a background image, or if you "
                "want to change the printer setup for the form.\n\nText forms do not support Design Mode but you can "
                "~customise~ their contents, again by using the Form Properties option on the Form menu.\n\n",
                items.GetString(), items.GetString());
    // The note is joined on after Format, so a percent sign in it stays plain text. ExpandTerms
    // comes last and therefore also reaches the terms between tildes in the note.
    return ExpandTerms(wizard.m_menuNote.IsEmpty() ? text : wizard.m_menuNote + "\n\n" + text);
}

} // namespace

void CFormsDisplayMenu::Rebuild(const CConfigItemListBase &forms) {
    Clear();
    AddForms(forms.m_texts, forms.m_ids);
}

void CFormsDisplayMenu::AddForms(const CNamedStringMap &texts, const CStringIntMap &pictures) {
    for (const auto &[name, text] : texts) {
        // A form without an entry in pictures is still added, with -1 as its picture.
        const int *picture = pictures.Find(name);
        AddForm(name, picture ? *picture : -1);
    }
}

void CFormsDisplayMenu::AddForm(const CString &name, int picture) {
    Add(std::make_unique<CNamedMenuCommandSet>(name, picture, GetNextId()));
}

void CFormsDisplayMenu::Populate(const CRecordSchema *schema) {
    // Grouping makes the sub-menus that the loop below walks through, and a how-to item added
    // before it would be sorted in among the forms. Children that are commands themselves are
    // forms outside a sub-menu and get no help.
    Group();
    if (schema && GetRoot())
        for (const auto &child : GetRoot()->m_children)
            if (!child->IsCommand())
                AddHelpItem(*child, *schema);
}

// The first match wins and ends the search, so a sub-menu gets one how-to item at most, and none
// when neither a form definition nor an alias fits its name.
void CFormsDisplayMenu::AddHelpItem(CMenuCommandList &subMenu, const CRecordSchema &schema) {
    const auto add = [&](const CString &itemsName, const CString &helpText) {
        Add(std::make_unique<CHowToAddMenuCommandSet>(itemsName, helpText, GetNextId()), &subMenu);
    };
    const CString caption = subMenu.GetName();
    for (const auto &wizard : schema.GetFormDefinitions())
        if (wizard->m_categoryName == caption)
            return add(wizard->m_itemsName, DescribeHowToAdd(*wizard));
    // An alias is found by either of its names, but the new item shows the display name in both
    // cases.
    for (int i = 0; i < schema.GetDisplayAliasCount(); ++i)
        if (const CDisplayAlias alias = schema.GetDisplayAlias(i);
            caption == alias.displayName || caption == alias.name)
            return add(alias.displayName, alias.description);
}

void CFormsDisplayMenu::ShowInTree(CMyTreeCtrl &tree, const CNamedStringMap &texts, const CStringIntMap &pictures,
                                   const CString &selectedName) {
    tree.DeleteAllItems(); // they point at the commands
    Clear();
    AddForms(texts, pictures);
    // Without a schema this only sorts and groups, so the tree holds no how-to items.
    Populate(nullptr);
    FillTree(tree);
    // An empty name, or one that isn't found, leaves the tree without a selection made here.
    const CMenuCommandSet *selected =
        GetRoot() && !selectedName.IsEmpty() ? GetRoot()->FindByName(selectedName) : nullptr;
    if (selected && tree.ShowItem(selected->m_treeItem, 0))
        tree.SelectItem(selected->m_treeItem);
}

void CFormsDisplayMenu::CheckForm(const CString &name) {
    // Walks the whole range of ids given out so far. The cast passes over how-to items and ids
    // without a command; a name that no form has clears every mark.
    for (UINT id = m_firstFormId; id < GetNextId(); ++id)
        if (auto *form = dynamic_cast<CNamedMenuCommandSet *>(CommandById(id)))
            form->m_checked = form->m_formName == name;
}

// A how-to item fills caption and helpText and leaves the name empty; any other command fills the
// name alone. When the result is FALSE, info is left as it was.
BOOL CFormsDisplayMenu::GetItemInfo(UINT id, CItemInfo &info) const {
    const CMenuCommandSet *set = CommandById(id);
    if (const auto *help = dynamic_cast<const CHowToAddMenuCommandSet *>(set))
        info = {{}, help->m_caption, help->m_helpText};
    else if (set)
        info = {set->GetName(), {}, {}};
    return set != nullptr;
}
