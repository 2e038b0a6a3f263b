/*
 * Gives one row of a record page its way to the control, the field and the schema. The control is
 * looked up through the page at each call, so whatever touches it needs the page's window to
 * exist.
 */
#include "recordui/window/field_binding.h"

#include "core/texts/texts.h"
#include "db/register.h"
#include "recordui/window/record_page.h"

CRecord &CFieldBinding::GetRecord() const { return m_page.GetRecord(); }
CWnd &CFieldBinding::GetControl() const { return *m_page.GetDlgItem(m_controlId); }
CString CFieldBinding::GetFieldLabel() const { return GetRecord().GetRegister().GetFieldLabel(m_fieldId); }
bool CFieldBinding::HasFieldFlag(unsigned flag) const { return GetRecord().GetSchema().FieldFlags(m_fieldId) & flag; }

void CFieldBinding::Declare(CHintToolTipCtrl &hints) { hints.SetHint(&GetControl(), GetFieldHelpText(m_fieldId)); }

void CFieldBinding::Label() {
    if (CWnd *label = GetControl().GetPreviousWindow())
        LabelWindow(*label);
}

// An ampersand in the label is doubled, or Windows would take it for a shortcut mark: "R&D" is set
// as "R&&D". A colon that ended the old text is kept.
void CFieldBinding::LabelWindow(CWnd &window) const {
    if (HasFieldFlag(kUserField))
        window.SetWindowText(ReplaceChar(GetFieldLabel(), '&', "&&") +
                             (window.GetWindowText().View().ends_with(':') ? ":" : ""));
}
