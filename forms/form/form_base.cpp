/*
 * Stores the base part of a form, a list text with nothing but its letter, and splits editing into
 * two virtual calls, one for new forms and one for existing ones, so that a derived class can
 * replace either alone.
 */
#include "forms/form/form_base.h"

#include "forms/storage/stored_items.h"

const CRuntimeClass CFormBase::kClass{"CFormBase", &CConfigItem::kClass};

CString CFormBase::GetText() const { return CItemWriter('a').GetText(); }

BOOL CFormBase::SetText(const CString &text) { return CItemReader(text, {{'a', 1}}).IsGood(); }

BOOL CFormBase::Edit(CWnd *parent, const CString &caption, BOOL isNew, CObject *context, LPARAM option) {
    return isNew ? CreateWithWizard(parent, caption, context, option) : EditPart(parent, caption, context, option);
}

BOOL CFormBase::CreateWithWizard(CWnd *parent, const CString &caption, CObject *context, LPARAM option) {
    // Names the base class, because a plain call of Edit would lead back to this method without
    // end.
    return CConfigItem::Edit(parent, caption, TRUE, context, option);
}

BOOL CFormBase::EditPart(CWnd *parent, const CString &caption, CObject *context, LPARAM option) {
    return CConfigItem::Edit(parent, caption, FALSE, context, option);
}
