#include "formview/pane/forms_display_menu.h"

#include "persist/config_item_list.h"

namespace {

// Grouping shortens the caption; the form keeps its whole name.
class CNamedMenuCommandSet : public CMenuCommandGroup {
public:
    CNamedMenuCommandSet(const CString &name, int picture, UINT id)
        : CMenuCommandGroup(name, picture, id), m_formName(name) {}

    const CString m_formName;
};

} // namespace

void CFormsDisplayMenu::Rebuild(const CConfigItemListBase &forms) {
    Clear();
    AddForms(forms.m_texts, forms.m_ids);
}

void CFormsDisplayMenu::AddForms(const CNamedStringMap &texts, const CStringIntMap &pictures) {
    for (const auto &[name, text] : texts) {
        const int *picture = pictures.Find(name);
        AddForm(name, picture ? *picture : -1);
    }
}

void CFormsDisplayMenu::AddForm(const CString &name, int picture) {
    Add(std::make_unique<CNamedMenuCommandSet>(name, picture, GetNextId()));
}

void CFormsDisplayMenu::Populate(const CRecordSchema *) { Group(); }

void CFormsDisplayMenu::CheckForm(const CString &name) {
    for (UINT id = m_firstFormId; id < GetNextId(); ++id)
        if (auto *form = dynamic_cast<CNamedMenuCommandSet *>(CommandById(id)))
            form->m_checked = form->m_formName == name;
}

BOOL CFormsDisplayMenu::GetItemInfo(UINT id, CItemInfo &info) const {
    const auto *form = dynamic_cast<const CNamedMenuCommandSet *>(CommandById(id));
    if (form)
        info = {form->m_formName, {}, {}};
    return form != nullptr;
}
