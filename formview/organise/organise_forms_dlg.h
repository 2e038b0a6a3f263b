#pragma once

#include "formview/pane/forms_display_menu.h"
#include "formview/paper/renamed_configs.h"
#include "ui/controls/choices/my_list_box.h"
#include "ui/controls/config_items/organise_dlg.h"
#include "ui/framework/windows/field_button.h"

class CRegister;

// Copies, renames and deletes the forms of a record kind. It works on copies of the list's maps, in which a built-in
// form has no text as long as it is unchanged and keeps its name.
class COrganiseFormsDlg : public CMyDialog {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    COrganiseFormsDlg(CRegister &reg, CWnd *parent);

    CNamedStringMap m_texts;
    CStringIntMap m_icons;
    CString m_selectedName; // at first, and after OK

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;
    BOOL OnCmdMsg(UINT id, int code, void *extra, CCmdHandlerInfo *info) override;

private:
    // --- The buttons
    void OnNew();
    void OnDuplicate();
    void OnProperties();
    void OnRename();
    void OnDelete();
    void OnPreviewMenu();
    bool HasSelection() const { return m_list.GetCurSel() >= 0; }
    bool CanDelete() const { return HasSelection() && m_list.GetCount() > 1; }

    // --- Forms
    CString GetSelectedName() const;
    CString GetFullText(const CString &name) const;
    int GetIcon(const CString &name) const;
    void SetText(const CString &name, const CString &text);
    void AddEntry(const CString &name, const CString &text, int icon); // and selects it
    void RemoveSelected();

    CRegister &m_register;
    const CRenamedConfigListener m_renamedConfigs{m_texts};
    CMyListBox m_list;
    CFieldButton m_previewButton;
    CFormsDisplayMenu m_previewMenu{1};
};

// Runs that dialog and stores what it has changed. TRUE for OK; the name is then that of the selected form.
BOOL OrganiseForms(CRegister &reg, CString &selectedName, CWnd *parent = nullptr);

// The plain organiser of a list of forms or templates, for the program's table. The context is the register.
std::unique_ptr<COrganiseDlg> CreateFormOrganiser(const CConfigItemListBase &list, CObject *context);
