/*
 * Windows that ask the user for a form layout, either as a single dialog or as a sheet with two
 * tabs. Both hold the chooser through TWizardLayoutHost, which passes it the window's set-up, data
 * exchange and messages after the base class has had them. Through CWizardUI, Ask shows the window
 * and tells whether it was closed with OK, and GetChooser gives access to the choice.
 */
#pragma once

#include "formview/wizards/layout_chooser.h"
#include "platform/window/core/wnd_ref.h"
#include "ui/framework/dialogs/my_dialog.h"
#include "ui/framework/dialogs/my_property_sheet.h"

// A dialog or a page that holds the chooser.
template <class Base> class TWizardLayoutHost : public Base {
public:
    template <class... Arguments>
    TWizardLayoutHost(CWizardBase &wizard, const CWizardRun &run, Arguments... ofBase)
        : Base(ofBase...), m_chooser(*this, wizard, run) {}

    CWizardLayoutChooser m_chooser;

    BOOL OnInitDialog() override {
        const BOOL wantsFocus = Base::OnInitDialog();
        m_chooser.AfterInitDialog();
        return wantsFocus;
    }
    void DoDataExchange(CDataExchange *exchange) override {
        Base::DoDataExchange(exchange);
        m_chooser.DoDataExchange(exchange);
    }
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override {
        // Handling a message may destroy the window and this object with it, so m_chooser is
        // touched only while the reference still holds.
        const CWndRef<> self(this);
        const LRESULT result = Base::WindowProc(message, wParam, lParam);
        if (self)
            m_chooser.OnMessage(message, wParam, lParam);
        return result;
    }
};
using CWizardLayoutPage = TWizardLayoutHost<CMyPropertyPage>;

class CWizardLayoutDlg : public TWizardLayoutHost<CMyDialog>, public CWizardUI {
public:
    CWizardLayoutDlg(CWizardBase &wizard, const CWizardRun &run, UINT templateId)
        : TWizardLayoutHost(wizard, run, templateId, run.parent) {
        // The caption goes in as an argument, so a per cent sign in it is not taken for a format.
        SetTitle("%s", wizard.GetCaption(run.isForm).GetString());
    }

    BOOL Ask() override { return DoModal() == IDOK; }
    CWizardLayoutChooser &GetChooser() override { return m_chooser; }
};

// Two tabs: the layout, and details that begin anew with each style. That page is made from the register and a style,
// and has SetStyle.
template <class DetailsPage> class TWizardSheet : public CMyPropertySheet, public CWizardUI {
public:
    TWizardSheet(CWizardBase &wizard, const CWizardRun &run, UINT layoutTemplateId)
        : CMyPropertySheet(wizard.GetCaption(run.isForm), run.parent), m_layoutPage(wizard, run, layoutTemplateId),
          m_detailsPage(run.reg, GetChooser().m_choice.number) {
        GetChooser().m_onStyleChosen = [this](int style) { m_detailsPage.SetStyle(style); };
        AddPage(&m_layoutPage);
        AddPage(&m_detailsPage);
    }

    BOOL Ask() override { return DoModal() == IDOK; }
    CWizardLayoutChooser &GetChooser() final { return m_layoutPage.m_chooser; }

    // Must stay declared before m_detailsPage, whose constructor is given the number of the style
    // that this page's chooser holds.
    CWizardLayoutPage m_layoutPage;
    DetailsPage m_detailsPage;
};
