/*
 * Runs the property sheet of a box on copies and takes the edits over after OK. EditProperties
 * lets the box add its pages, shows the sheet, then lets the box collect the values from the same
 * pages. The sheet also holds a copy of the whole form, in which the box is found by its index.
 */
#include "forms/properties/box_property_sheet.h"

#include "db/registers_document.h"
#include "forms/properties/box_border_page.h"
#include "forms/properties/box_general_page.h"
#include "platform/data/resources/ids.h"

const CRuntimeClass CBoxPropertyPage::kClass{"CBoxPropertyPage", &CMyPropertyPage::kClass};
const CRuntimeClass CBoxPropertySheet::kClass{"CBoxPropertySheet", &CMyPropertySheet::kClass};

CRegister &CBoxPropertyPage::GetRegister() const { return m_boxSheet.m_register; }
CRegistersDocument &CBoxPropertyPage::GetDocument() const { return GetRegister().GetDocument(); }

CBoxPropertySheet::CBoxPropertySheet(const CBox &box, const CForm &form, CRegister &reg, int recordNo, CWnd *parent,
                                     const CString &formName)
    : CMyPropertySheet({}, parent), m_box(box), m_register(reg), m_recordNo(recordNo), m_formName(formName),
      m_workingForm(form) {
    // Compares addresses, so the box must be one of this form's own; otherwise the loop has no end
    // to stop at. The index then finds its counterpart in m_workingForm, and SetBoxName depends on
    // it.
    while (&form.GetBox(m_boxIndex) != &box)
        ++m_boxIndex;
    SetBoxName(box.GetName());
}

void CBoxPropertySheet::SetBoxName(const CString &name) {
    GetWorkingBox().GetSettings().SetName(name);
    CString caption = m_box.GetPropertiesCaption();
    caption.Replace("%s", name);
    // The finished caption goes in as an argument, so a percent sign in a box name isn't read as a
    // format.
    SetTitle("%s", caption.GetString());
}

// --- What every box does

BOOL CBox::EditProperties(const CForm &form, CRegister &reg, int recordNo, CWnd *parent, const CString &formName) {
    CBoxPropertySheet sheet(*this, form, reg, recordNo, parent, formName);
    AddPropertyPages(sheet);
    // Page 0 is the general one and page 1 the border, if there is one, so the box's own pages
    // begin at 2 or 1.
    sheet.SetActivePage(HasBorder() ? 2 : 1); // the first of its kind's own

    // Text styles that are edited from inside stay so, even after Cancel.
    const CTextStyleList &styles = reg.GetDocument().GetTextStyles();
    const CNamedStringMap textsBefore = styles.m_texts;
    const CStringIntMap idsBefore = styles.m_ids;
    if (sheet.DoModal() == IDOK && ApplyPropertyPages(sheet))
        return TRUE;
    // Reached after Cancel, or after OK without a change to the box: the caller still hears of
    // changed text styles.
    return !StringMapsEqual(textsBefore, styles.m_texts) || !StringToValueMapsEqual(idsBefore, styles.m_ids);
}

void CBox::AddPropertyPages(CBoxPropertySheet &sheet) {
    sheet.AddBoxPage<CBoxGeneralPage>().m_settings = m_settings;
    if (HasBorder())
        sheet.AddBoxPage<CBoxBorderPage>().m_frameStyle = m_settings.m_frameStyle;
}

BOOL CBox::ApplyPropertyPages(CBoxPropertySheet &sheet) {
    CBoxSettings edited = sheet.GetBoxPage<CBoxGeneralPage>().m_settings;
    // The general page's copy still has the frame style from the opening of the sheet, so the
    // border page's must replace it before the comparison.
    if (HasBorder())
        edited.m_frameStyle = sheet.GetBoxPage<CBoxBorderPage>().m_frameStyle;
    return TakeIfChanged(m_settings, edited);
}
