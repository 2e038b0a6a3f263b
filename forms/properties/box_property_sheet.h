#pragma once

#include "forms/form/form.h"
#include "platform/data/base/exceptions.h"
#include "ui/framework/dialogs/my_property_sheet.h"

class CBoxPropertySheet;
class CRegistersDocument;

// A page of the properties of a box. It edits a copy, which the box takes back after OK:
//
//     void CLogoBox::AddPropertyPages(CBoxPropertySheet &sheet) {
//         CContentBox::AddPropertyPages(sheet);
//         sheet.AddBoxPage<CLogoPage>().m_logo = m_logo;
//     }
//
//     BOOL CLogoBox::ApplyPropertyPages(CBoxPropertySheet &sheet) {
//         const BOOL changed = CContentBox::ApplyPropertyPages(sheet);
//         return TakeIfChanged(m_logo, sheet.GetBoxPage<CLogoPage>().m_logo) || changed;
//     }
class CBoxPropertyPage : public CMyPropertyPage {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    CBoxPropertyPage(UINT templateId, CBoxPropertySheet &sheet) : CMyPropertyPage(templateId), m_boxSheet(sheet) {}

protected:
    CRegister &GetRegister() const;
    CRegistersDocument &GetDocument() const;

    CBoxPropertySheet &m_boxSheet;
};

// TRUE when the edited value was another.
template <class T> bool TakeIfChanged(T &own, const T &edited) { return own == edited ? false : (own = edited, true); }

// "Logo Box Properties". Lives for one call of CBox::EditProperties.
class CBoxPropertySheet : public CMyPropertySheet {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    CBoxPropertySheet(const CBox &box, const CForm &form, CRegister &reg, int recordNo, CWnd *parent,
                      const CString &formName);

    // A page is made from the sheet alone.
    template <class Page> Page &AddBoxPage() {
        auto page = std::make_unique<Page>(*this);
        Page &added = *page;
        AddOwnPage(std::move(page));
        return added;
    }
    template <class Page> Page &GetBoxPage() const { // one that was added
        for (int i = 0; i < GetPageCount(); ++i)
            if (auto *page = dynamic_cast<Page *>(GetPage(i)))
                return *page;
        ThrowNotSupportedException();
    }

    void SetBoxName(const CString &name); // in the caption and in the working form

    const CBox &m_box;
    CRegister &m_register;
    const int m_recordNo; // that the form is shown for, or kNoRecord
    const CString m_formName;
    CForm m_workingForm; // a copy, to try new rules on

    CBox &GetWorkingBox() const { return m_workingForm.GetBox(m_boxIndex); }

private:
    int m_boxIndex = 0;
};
