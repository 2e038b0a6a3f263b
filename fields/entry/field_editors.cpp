// The dialog in which a value of each type is edited.

#include "fields/entry/field_editors.h"
#include "fields/base/field_register.h"
#include "fields/boolean/boolean_field_value.h"
#include "fields/date/date_field_value.h"
#include "fields/entry/amount_entry.h"
#include "fields/entry/date_entry.h"
#include "fields/entry/edit_field_dlg.h"
#include "fields/entry/int_entry.h"
#include "fields/entry/time_entry.h"
#include "fields/money/currency_field_value.h"
#include "fields/number/int_field_value.h"
#include "fields/text/text_field_value.h"
#include "fields/time/time_field_value.h"

#include <algorithm>

namespace {

// Returns the result of the modal run; the editors below take FALSE as cancelled and then leave
// the value unchanged.
BOOL Run(CMyDialog &dialog) {
    dialog.SetTitle("Edit Field");
    return dialog.RunModal();
}

// The dialog works on its own copy of the text, which starts empty if the field has no value.
BOOL EditText(CTextFieldValue &value, const CFieldRegister &reg, CWnd *parent) {
    CEditFieldDlg dialog(parent, CTextFieldValue::IsMultilineField(reg, value.m_fieldId));
    if (value.HasValue())
        dialog.m_text = value.m_text;
    if (!Run(dialog))
        return FALSE;
    value.SetText(dialog.m_text);
    // Text that was emptied counts as no value, so clearing the box and confirming clears the
    // field.
    value.m_noValue = dialog.m_text.IsEmpty();
    return TRUE;
}

BOOL EditBoolean(CBooleanFieldValue &value, const CFieldRegister &reg, CWnd *parent) {
    CEditBooleanFieldDlg dialog(parent, reg.Schema().ChoiceTexts(value.m_fieldId));
    // Without a value the dialog keeps its initial kNotSet; otherwise true and false become the
    // button indices 1 and 0.
    if (value.HasValue())
        dialog.m_state = value.IsTrue();
    if (!Run(dialog))
        return FALSE;
    // "Not set" passes through SetFlag as false, so only m_noValue, written after it, tells it
    // from a real "no".
    value.SetFlag(dialog.m_state == TRUE);
    value.m_noValue = dialog.m_state == CEditBooleanFieldDlg::kNotSet;
    return TRUE;
}

BOOL EditCurrency(CCurrencyFieldValue &value, const CFieldRegister &, CWnd *parent) {
    CAmountDlg dialog(parent);
    if (value.HasValue())
        dialog.m_amount = value.m_value;
    if (!Run(dialog))
        return FALSE;
    value.SetCurrency(dialog.m_amount);
    return TRUE;
}

BOOL EditDate(CDateFieldValue &value, const CFieldRegister &reg, CWnd *parent) {
    // Whether a date may lack parts depends on the field, so the register is asked before the
    // dialog is built.
    CDateDlg dialog(parent, MayDateBePartial(reg, value.m_fieldId));
    if (value.HasValue())
        dialog.m_date = value.m_value;
    if (!Run(dialog))
        return FALSE;
    value.SetDate(dialog.m_date);
    return TRUE;
}

BOOL EditTime(CTimeOfDayFieldValue &value, const CFieldRegister &, CWnd *parent) {
    CTimeDlg dialog(parent);
    if (value.HasValue())
        dialog.m_time = value.m_value;
    if (!Run(dialog))
        return FALSE;
    value.SetTime(dialog.m_time);
    return TRUE;
}

BOOL EditInt(CIntFieldValue &value, const CFieldRegister &, CWnd *parent) {
    CEditIntFieldDlg dialog(parent, 0, 1000);
    if (value.HasValue())
        dialog.m_number = value.m_value;
    if (!Run(dialog))
        return FALSE;
    value.SetNumber(dialog.m_number);
    return TRUE;
}

// Gives each typed editor the same signature, so that plain function pointers fit into one table.
// The editor is a template argument, hence every pairing has a function of its own.
template <class Value, BOOL (*edit)(Value &, const CFieldRegister &, CWnd *)>
BOOL EditAs(CFieldValue &value, const CFieldRegister &reg, CWnd *parent) {
    // The cast relies on the table below, which must pair each field class with its own value
    // type.
    return edit(checked_cast<Value &>(value), reg, parent);
}

// A link has none: its record is picked.
constexpr struct CFieldEditor {
    // The key of the search in EditFieldValue; a class without an entry cannot be edited there.
    FieldClass type;
    BOOL (*edit)(CFieldValue &value, const CFieldRegister &reg, CWnd *parent);
} kEditors[] = {
    {FieldClass::Text, EditAs<CTextFieldValue, EditText>},
    {FieldClass::Boolean, EditAs<CBooleanFieldValue, EditBoolean>},
    {FieldClass::Currency, EditAs<CCurrencyFieldValue, EditCurrency>},
    {FieldClass::Date, EditAs<CDateFieldValue, EditDate>},
    {FieldClass::TimeOfDay, EditAs<CTimeOfDayFieldValue, EditTime>},
    {FieldClass::Int, EditAs<CIntFieldValue, EditInt>},
};

} // namespace

// FALSE means either that the class has no editor or that the user cancelled. The test against the
// end must come first, as there is no entry to call otherwise.
BOOL EditFieldValue(CFieldValue &value, const CFieldRegister &reg, CWnd *parent) {
    const auto editor = std::ranges::find(kEditors, value.GetClass(), &CFieldEditor::type);
    return editor != std::end(kEditors) && editor->edit(value, reg, parent);
}
