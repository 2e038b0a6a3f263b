#pragma once

#include "persist/config_item.h"

class CRegister;

inline constexpr char kFormKindName[] = "Form";

// What the lists of forms and templates hold.
//
//   list text: "a"
class CFormBase : public CConfigItem {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    void Reset() override {}
    CString GetText() const override;
    BOOL SetText(const CString &text) override;
    CString GetDescription() const override { return {}; }
    virtual int GetFormCategory() const = 0; // which wizards of a record kind make such forms

    // The context is the register. A new form is made by a wizard, any other is edited; the program (CConfigItemHost)
    // is told which of the two is meant.
    enum EEditOptions : LPARAM { kIsForm = 1 }; // not a template
    BOOL Edit(CWnd *parent, const CString &caption, BOOL isNew, CObject *context, LPARAM option) override;
    virtual BOOL CreateWithWizard(CWnd *parent, const CString &caption, CObject *context, LPARAM option);
    virtual BOOL EditPart(CWnd *parent, const CString &caption, CObject *context, LPARAM option);
};
