#pragma once

#include "core/containers/string_maps.h"
#include "db/schema/form_catalogue.h"

class CDisplayStyle;
class CForm;
class CWizardLayoutChooser;
class CWnd;

// A layout, by its key, and a style.
struct CLayoutChoice {
    CString text = {}; // empty: the wizard's default
    int number = -1;   // -1: the same
};

// One run of a wizard, for a form or a template of that register.
struct CWizardRun {
    CRegister &reg;
    CLayoutChoice choice = {};
    CWnd *parent = nullptr;
    BOOL isForm = TRUE;
};

// The window of a wizard. All answers live in its members, so it serves as well when it is never shown.
class CWizardUI {
public:
    virtual ~CWizardUI() = default;
    virtual BOOL Ask() = 0;
    virtual CWizardLayoutChooser &GetChooser() = 0;
};

// Makes forms out of a table of layouts, each the text of a form. No run changes it.
class CWizardBase : public CFormDefinition {
public:
    // Templates are made only of listed layouts, and in every style only of those with flags. The first is the default.
    void AddLayout(const CString &key, const CString &formText, int kind = -1, BOOL isListed = TRUE, UINT flags = 1);
    struct CListedLayout {
        CString key;
        UINT flags;
    };
    std::span<const CListedLayout> ListLayouts() { return EnsureLoaded(), m_listed; }
    const CNamedStringMap &GetLayoutTexts() { return EnsureLoaded(), m_layoutTexts; }
    const CStringIntMap &GetLayoutKinds() { return EnsureLoaded(), m_layoutKinds; }
    BOOL LoadLayout(const CString &key, CForm &form); // FALSE leaves a form with its defaults
    CString GetCaption(BOOL isForm) const;            // "Pedigree Template Wizard"

    virtual std::unique_ptr<CWizardUI> CreateUI(const CWizardRun &run) = 0;
    CString BuildForm(CRegister &reg, CWizardUI &ui, int &kind, const CString &extra = {});
    CString RunWizard(const CWizardRun &run, int &kind); // both, with the user; empty when he cancels

    CString GetDefaultLayoutKey() override { return EnsureLoaded(), m_defaultLayoutKey; }
    int GetLayoutItemId(const CString &key) override;
    CString BuildEntryText(CRegister &reg, const CFormEntry &entry, BOOL isForm, int &itemId) override;

protected:
    virtual void LoadLayouts() {} // when an empty table is read
    virtual std::unique_ptr<CForm> CreateForm() const = 0;
    virtual void ApplySettings(CRegister &reg, CForm &form, CWizardUI &ui, const CString &extra) = 0;
    virtual void ApplyStyle(CRegister & /*reg*/, CForm & /*form*/, int /*style*/) {}
    void ApplyLayout(CRegister &reg, CForm &form, const CLayoutChoice &choice); // and its style

    CString m_captionStart; // "Pedigree"; empty: "Form Wizard"

private:
    void EnsureLoaded();

    CNamedStringMap m_layoutTexts;
    CStringIntMap m_layoutKinds;
    std::vector<CListedLayout> m_listed;
    CString m_defaultLayoutKey;
};

// A wizard that asks for layout, style and paper in one dialog, unless it has windows of its own.
class CFormWizard : public CWizardBase {
public:
    CFormWizard(const CString &name, int defaultKind);

    // One text that fills the page and runs on over more.
    void AddTextLayout(const CString &key, const CString &text, const CString &textStyle, int kind,
                       const CString &printerPaperName);
    std::unique_ptr<CWizardUI> CreateUI(const CWizardRun &run) override;

    UINT m_layoutDialogId = 462;

protected:
    std::unique_ptr<CForm> CreateForm() const override;
    void ApplySettings(CRegister &reg, CForm &form, CWizardUI &ui, const CString &extra) override;
    void ApplyToForm(CRegister &reg, CForm &form, const CWizardLayoutChooser &chooser); // layout, style and page

    int m_coverSheetMark = 0;
};

// The box "Details" of a layout, if it has one, shows these.
void ShowInDetailsBox(CForm &form, const CDisplayStyle &style);
