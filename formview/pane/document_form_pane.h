#pragma once

#include "formview/pane/forms_display_menu.h"
#include "ui/controls/creation/own_controls.h"
#include "ui/framework/views/pane_wnd.h"
#include "ui/framework/windows/field_button.h"

class CDocFormViewBase;
class CRegister;
class CRegisterIndex;

// Panes whose views follow the current record of a list.
class CFormViewPane : public CPaneWnd {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    void SetRecord(CRegister *reg, CRegisterIndex *index, int recordNo);
};

// The form view of one kind of record, below the button that chooses its form and that form's name.
class CDocumentFormPane : public CFormViewPane {
public:
    static const CRuntimeClass kClass;
    static const CMessageMap messageMap;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    CDocFormViewBase *GetFormView() const;
    CRegister *GetRegister() const; // null until a list has told it one
    void ShowForm(const CString &name);
    void UpdateFormTitle();
    CRect GetTitleRect() const;

    BOOL CreateControls() override;
    void CreatePanes(CCreateContext *context) override;
    CRect GetPaneArea() const override;
    void LayoutPanes() override;
    void OnPaneActivated(int, int) override { UpdateFormTitle(); }
    BOOL OnCmdMsg(UINT id, int code, void *extra, CCmdHandlerInfo *info) override;

private:
    CFormsDisplayMenu &GetDisplayMenu(); // up to date, with the displayed form ticked
    void OnDisplayButton();
    void OnNewForm();
    void OnOrganiseForms();
    bool HasTemplates() const;
    void OnFormTemplates();
    bool CanChangeForms() const;
    BOOL OnFormCommand(UINT id, int code, void *extra, CCmdHandlerInfo *info);
    void ListFormsInMenu(CCmdUI &ui);

    CFieldButton m_displayButton;
    CMyStatic m_titleLabel;
    CSize m_buttonSize;
    CFormsDisplayMenu m_displayMenu;
    CStringIntMap m_formsInMenu; // what it was built from
};
